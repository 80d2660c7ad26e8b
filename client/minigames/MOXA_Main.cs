namespace Client;

/// The cascade's scene: its three connections and its panels.
public class MOXA_Main : LuaSceneMainScript
{
    public static int m_iDebugUserId = 10316;

    /// Root of the game's panels, and the loading picture, which stays until the login is through.
    public GameObject m_uiRootObj, m_loadRoot;
    public Camera _uiCamera, _uguiCamera;
    public GameObject goldObj;

    /// The last message of a login has arrived.
    public void CallBackLoginSuccess()
    {
    }
}
