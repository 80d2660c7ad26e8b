namespace Client;

/// Aims: a press on a monster orders the hunter to shoot it, a second one soon after his clones, too.
public sealed class TouchManager : SingletonObject<TouchManager>
{
    const string ClickEffect = "eff_UI_dianji_common_prefab", ClickAmongWidgets = "eff_UI_dianji_commonSmallGame_prefab";
    const float Reach = 100, SecondTapWithin = 2;

    /// Whoever stands before a monster, a hunter or a pet, is no obstacle.
    static readonly int gameLayers = Layers.Mask("GameFish", "GameBoss", "GameExtra");

    [NotAuthored] public Actor? previousAttackActor;
    [NotAuthored] public double previousAttackTime = double.MinValue;

    public override void OnFrame() => PollTap();

    /// The press itself counts, not its release: he answers in this very frame.
    void PollTap()
    {
        var input = World.Current.Input;
        if (!input.PointerPressed()) return;
        ShowClickEffect(new Vector3(input.PointerPosition, 20));
        if (ZERER_GlobalData.isStopControl) return;
        if (EventSystem.Current is { } events && events.IsPointerOverObject() && events.firstSelected.Live?.Name != "imgMask") return;
        ScreenPointToRay(default);
    }

    /// Always through the pointer.
    public void ScreenPointToRay(Vector3 point)
    {
        if (LevelStartor.Get()?.domain is not (LevelStartor.EDomain.Battle or LevelStartor.EDomain.BattleGuide or LevelStartor.EDomain.TeamUpGuide or LevelStartor.EDomain.ChallengeBoss)) return;
        if (Camera.Main is not { } camera || !Space.Cast(camera.ScreenToRay(World.Current.Input.PointerPosition), out var hit, Reach, gameLayers)) return;
        if (hit.gameObject.GetComponentInParent<ZERER_MonsterReferenceNode>() is not { } node) return;
        var monster = node.actor as ZERER_BaseMonster;
        if (monster?.m_bHasDead == true || CheckMatchRoom()) return;
        TellPanel();
        if (GamePlayerManager.Get()?.GetSelfCharacter() is { } hunter)
        {
            hunter.AttackMonster(monster);
            if (Time.Game - previousAttackTime < SecondTapWithin && ReferenceEquals(previousAttackActor, node.actor))
                foreach (var clone in hunter.Clones) clone.AttackMonster(monster);
        }
        (previousAttackTime, previousAttackActor) = (Time.Game, node.actor);
    }

    /// Without shots left, the ranking opens instead.
    public bool CheckMatchRoom()
    {
        if (GDUtil.globalParams is not ZERER_GameGlobalParam room || GDUtil.myPlayerNode is not { m_iMatchLeftShotNum: <= 0 }) return false;
        string? window = room.IsMatchRoom() ? "UIBattleMatchRankWindow" : room.IsDreadLordRoom() ? "UIBattleDreadLordRankWindow" : null;
        if (window is null) return false;
        UIManager.Get()?.FindWindow(window)?.CallFunc("ShowWindow", true);
        return true;
    }

    static void TellPanel()
    {
        if ((GDUtil.globalParams as ZERER_GameGlobalParam)?.IsDreadLordRoom() == true) UIManager.Get()?.FindWindow("UIBattleDreadLordTopWindow")?.CallFunc("OnSkill");
        else UIManager.Get()?.FindWindow("UIBattleWindow")?.CallFunc("OnAutoBaseAtk", true);
    }

    /// The effect's template ends it.
    public void ShowClickEffect(Vector3 point) => Tasks.Watch(ShowClick(point));

    static async Task ShowClick(Vector3 point)
    {
        bool amongWidgets = Camera.Main?.GetComponent<WidgetCamera>() is not null;
        if (!amongWidgets && LevelStartor.Get()?.domain == LevelStartor.EDomain.MiniGame) return;
        string effect = amongWidgets ? ClickAmongWidgets : ClickEffect;
        if ((amongWidgets ? Camera.Main : UIManager.UI_CAMERA) is not { } camera || !ResLoader.ContainsKey(effect)) return;
        var place = camera.ScreenToWorld(point);
        if (await ResLoader.LoadPrefabInstanceAsync(effect) is not { } answer) return;
        if (!amongWidgets) answer.transform.LocalScale = new Vector3(.02f);
        answer.transform.Position = amongWidgets ? place with { Z = 0 } : place;
    }
}

/// What the pointer does and what is under it, in the interface or else in the scene.
public sealed class InteractiveManager : SingletonObject<InteractiveManager>
{
    public enum MouseButtonState { NONE, DOWN, KEEP, UP }

    const int LowerLeftSquare = 400;

    [NotAuthored] public Camera? m_uiCamera, m_gameCamera;
    [NotAuthored] public int m_gameLayerMask;
    [NotAuthored] public Vector2 m_mouseDownPos;

    public MouseButtonState MOUSE_BUTTON_STATE { get; private set; }
    public bool B_DRAG { get; private set; }

    // Asked for in few frames, and a ray meets a whole crowd: so it is cast when somebody asks, once a frame.
    public GameObject? HIT_UI_GO => Under.Widget;
    public GameObject? HIT_3D_GO => Under.Thing;
    public Vector3 HIT_3D_POINT => Under.Point;

    (GameObject? Widget, GameObject? Thing, Vector3 Point) under;
    long lookedIn = -1;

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
    }

    (GameObject? Widget, GameObject? Thing, Vector3 Point) Under
    {
        get
        {
            long frame = World.Current.Clock.FrameCount;
            if (lookedIn == frame) return under;
            lookedIn = frame;
            return under = Look();
        }
    }

    (GameObject?, GameObject?, Vector3) Look()
    {
        var pointer = World.Current.Input.PointerPosition;
        if (m_uiCamera != null && Space.Cast(m_uiCamera.ScreenToRay(pointer), out var widget, float.PositiveInfinity, m_uiCamera.cullingMask)) return (widget.gameObject, null, under.Point);
        if (m_gameCamera != null && Space.Cast(m_gameCamera.ScreenToRay(pointer), out var thing, 500, m_gameLayerMask)) return (null, thing.gameObject, thing.Point);
        return (null, null, under.Point);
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
    public static readonly Dictionary<Key, double> s_keyCodeDownDic = [], s_keyCodeUpDic = [];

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
