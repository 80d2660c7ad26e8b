namespace Client;

/// How many pictures a second the player can use.
[NotForScripts]
public sealed class Pace(World world)
{
    /// Seconds in which a list that was let go, or a window that opens, still moves; and at the start the bar.
    const double Rolling = 2;
    /// Seconds without so much as a move of the mouse, after which he looks at something else.
    const double Away = 8;

    double touched, seen;

    /// So few pictures say nothing about the device: a fast one shows no more.
    internal static bool HoldsBack { get; private set; }

    /// Half as many do where little moves by itself, or where nobody looks; a quarter where a processor draws them for
    /// somebody who has left.
    public int PicturesASecond()
    {
        int pictures = Wanted();
        HoldsBack = pictures * SettingManager.Window <= SettingManager.FramesOfAFastDevice;
        return pictures;
    }

    int Wanted()
    {
        double now = world.Clock.Real;
        if (world.Input.Touches.Count > 0 || world.Input.Wheel != 0) touched = now;
        if (world.Input.Events.Count > 0) seen = now;
        if (!IsCalm || now - touched <= Rolling) return App.FrameRate;
        return Device.DrawsInSoftware && now - seen > Away ? App.FrameRate / 4 : App.FrameRate / 2;
    }

    [ResetStatics] static void Reset() => HoldsBack = false;

    bool IsCalm =>
        !world.Display.Focused || LevelStartor.CheckInstance() && LevelStartor.Need().domain is LevelStartor.EDomain.Login or LevelStartor.EDomain.Lobby;
}
