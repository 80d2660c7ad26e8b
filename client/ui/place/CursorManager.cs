/*
 * Gives the display its cursor picture on the first frame; without a PC or a picture, SetCursor
 * changes nothing.
 */
namespace Client;

/// The mouse's own picture.
public sealed class CursorManager : SingletonObject<CursorManager>
{
    public Texture2D? platform_PC_Cursor;

    public override void OnFirstFrame() => SetCursor();

    public void SetCursor()
    {
        if (Util.IsPC() && platform_PC_Cursor != null) World.Current.Display.SetCursor(platform_PC_Cursor, new(12, 0));
    }
}
