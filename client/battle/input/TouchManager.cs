namespace Client;

/// Turns a short tap into a click effect. What a tap aims at comes with the battle.
public sealed class TouchManager : SingletonObject<TouchManager>
{
    const string ClickEffect = "eff_UI_dianji_common_prefab";

    public override void OnFrame() => PollTap();

    void PollTap()
    {
        var input = World.Current.Input;
        if (input.PointerPressed()) ShowClickEffect(new Vector3(input.PointerPosition, 20));
    }

    /// The effect's template ends it.
    public async void ShowClickEffect(Vector3 point)
    {
        try
        {
            if (LevelStartor.Get()?.domain == LevelStartor.EDomain.MiniGame) return;        // those scenes draw with their own toolkit
            if (UIManager.UI_CAMERA is not { } camera || !ResLoader.ContainsKey(ClickEffect)) return;
            var place = camera.ScreenToWorld(point);
            if (await ResLoader.LoadPrefabInstanceAsync(ClickEffect) is not { } effect) return;
            effect.transform.LocalScale = new Vector3(.02f);
            effect.transform.Position = place;
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}

/// What the pointer does and what is under it, in the interface or else in the scene.
public sealed class InteractiveManager : SingletonObject<InteractiveManager>
{
    public enum MouseButtonState { NONE, DOWN, KEEP, UP }

    const int LowerLeftSquare = 400;

    Camera? m_uiCamera, m_gameCamera;
    int m_gameLayerMask;
    Vector2 m_mouseDownPos;

    public MouseButtonState MOUSE_BUTTON_STATE { get; private set; }
    public bool B_DRAG { get; private set; }
    public GameObject? HIT_UI_GO { get; private set; }
    public GameObject? HIT_3D_GO { get; private set; }
    public Vector3 HIT_3D_POINT { get; private set; }

    /// From now on the interface's camera draws on top of the game's.
    public void Init(Camera? uiCamera, Camera? gameCamera, int gameLayerMask)
    {
        (m_uiCamera, m_gameCamera, m_gameLayerMask) = (uiCamera, gameCamera, gameLayerMask);
        if (uiCamera == null || gameCamera == null) return;
        uiCamera.kind = CameraKind.Overlay;
        gameCamera.Stack.Add(uiCamera);
    }

    public override void OnFrame() => TickFrame();

    void TickFrame()
    {
        var input = World.Current.Input;
        if (input.PointerPressed()) (MOUSE_BUTTON_STATE, m_mouseDownPos, B_DRAG) = (MouseButtonState.DOWN, input.PointerPosition, false);
        else if (input.PointerReleased()) MOUSE_BUTTON_STATE = MouseButtonState.UP;
        else if (input.PointerHeld())
        {
            MOUSE_BUTTON_STATE = MouseButtonState.KEEP;
            B_DRAG |= Vector2.DistanceSquared(m_mouseDownPos, input.PointerPosition) > 1;
        }
        else MOUSE_BUTTON_STATE = MouseButtonState.NONE;

        HIT_UI_GO = HIT_3D_GO = null;
        if (m_uiCamera != null && Space.Cast(m_uiCamera.ScreenToRay(input.PointerPosition), out var ui, float.PositiveInfinity, -1)) HIT_UI_GO = ui.Collider.gameObject;
        if (HIT_UI_GO != null || m_gameCamera == null) return;
        if (!Space.Cast(m_gameCamera.ScreenToRay(input.PointerPosition), out var hit, 500, m_gameLayerMask)) return;
        HIT_3D_GO = hit.Collider.gameObject;
        HIT_3D_POINT = hit.Point;
    }

    public bool IsTouchMonster()
    {
        var pointer = World.Current.Input.PointerPosition;
        if (pointer.X < LowerLeftSquare && pointer.Y < LowerLeftSquare || m_gameCamera == null) return false;
        return Space.Cast(m_gameCamera.ScreenToRay(pointer), out _, 200, m_gameLayerMask);
    }

    public bool IfMousePositionOnScreenLeftBottom()
    {
        var pointer = World.Current.Input.PointerPosition;
        return pointer.X < World.Current.Display.Width / 2f && pointer.Y < World.Current.Display.Height / 2f;
    }
}

/// Keys pressed twice in a row.
public static class InputUtil
{
    static readonly Dictionary<Key, double> s_keyCodeDownDic = [], s_keyCodeUpDic = [];

    public static bool GetKeyDown(Key key) => Note(s_keyCodeDownDic, key, World.Current.Input.Pressed(key));
    public static bool GetKeyUp(Key key) => Note(s_keyCodeUpDic, key, World.Current.Input.Released(key));

    public static bool GetDoubleKeyDown(Key key, double validPeriod)
    {
        double before = s_keyCodeDownDic.GetValueOrDefault(key);
        return GetKeyDown(key) && Time.Real - before <= validPeriod;
    }

    public static bool GetDoubleKeyUp(Key key, double validPeriod)
    {
        double before = s_keyCodeUpDic.GetValueOrDefault(key);
        return GetKeyUp(key) && Time.Real - before <= validPeriod;
    }

    /// Nobody shakes a desktop.
    public static bool GetShake(float threshold) => false;

    static bool Note(Dictionary<Key, double> times, Key key, bool happened)
    {
        if (happened) times[key] = Time.Real;
        return happened;
    }

    [ResetStatics]
    static void Reset()
    {
        s_keyCodeDownDic.Clear();
        s_keyCodeUpDic.Clear();
    }
}
