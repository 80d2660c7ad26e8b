namespace Client;

/// What the whole battle shares: its frame, where its camera stands, and when the server was last heard.
[Place(Places.BattleManagers)]
public sealed class GameManager : SingletonObject<GameManager>
{
    /// What counts frames counts these, sixty a second of game time, whatever the screen does.
    internal const double FrameTime = 1 / 60.0;

    const int MostFrames = 4;
    const float SilenceOfALostServer = 60;

    public static Vector3 m_vec3CameraPos = new(0, 17, 19), m_vec3CameraRot = new(40, 180, 0);
    public static GameObject? sceneMainCameraObj;

    /// Since the scene began, at the last heartbeat.
    public float gameStartTime;
    public bool isMonsterPerforming;
    public float mHandleHeartBeatNoticeMsgReceiveTime;

    public override void OnFirstFrame()
    {
        isMonsterPerforming = false;
        OnReceiveHandleHeartBeatNoticeMsg();
    }

    // ---- the battle's frame

    double left;
    long frames;

    /// Those that are due: one in a frame of the screen that lasts about as long, else none, or several. After a stall the rest is dropped.
    public override void OnFrame()
    {
        left += Time.Delta;
        int due = (int)Math.Round(left / FrameTime, MidpointRounding.ToZero);
        if (due == 0 && left > FrameTime * .9) due = 1;
        left = due > MostFrames ? 0 : left - due * FrameTime;
        for (int i = Math.Min(due, MostFrames); i > 0; i--) Frame();
    }

    /// Everything that happens in a battle frame, in this order. Who fails is logged; the others go on.
    void Frame()
    {
        frames++;
        Run(GameMonsterManager.Get(), static (monsters, frame) => monsters.TickFrame(frame));
        Run(GameHitEffectManager.Get(), static (effects, _) => effects.TickFrame());
        Run(GamePropManager.Get(), static (drops, _) => drops.TickFrame());
    }

    void Run<T>(T? manager, Action<T, long> step) where T : class
    {
        if (manager is null) return;
        try
        {
            step(manager, frames);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    // ---- the server

    public void OnReceiveHandleHeartBeatNoticeMsg()
    {
        mHandleHeartBeatNoticeMsgReceiveTime = (float)Time.Real;
        gameStartTime = (float)Time.SinceScene;
    }

    public bool IsNetDisconnected() => mHandleHeartBeatNoticeMsgReceiveTime > 0 && Time.Real - mHandleHeartBeatNoticeMsgReceiveTime > SilenceOfALostServer;

    public void StartGame() { }

    [ResetStatics]
    static void Reset()
    {
        (m_vec3CameraPos, m_vec3CameraRot) = (new(0, 17, 19), new(40, 180, 0));
        sceneMainCameraObj = null;
    }
}
