/*
 * Steers the hole of a tutorial. Step.Excute hands its target, shape and timings to
 * GuideController.Guide, which remembers target and shape, puts the matching material on the
 * sheet's image and leaves the moving and shrinking to the CircleGuide or RectGuide beside it. The
 * same target then decides which presses the sheet lets through. OnCreate must run before Guide,
 * since it finds the image and both shapes.
 */
namespace Client;

/// On the dark sheet of a tutorial: chooses the hole's shape, and lets presses through it alone.
public sealed class GuideController : Component, IRaycastFilter
{
    public Material? rectMat, circleMat;
    /// Its camera turns points of the screen into places.
    public Canvas? canvas;

    [NotAuthored] public CircleGuide? circleGuide;
    [NotAuthored] public RectGuide? rectGuide;
    [NotAuthored] public Image? mask;
    [NotAuthored] public RectTransform? target;
    [NotAuthored] public GuideType guideType;

    GuideBase? Shape => guideType == GuideType.Circle ? circleGuide.Live : rectGuide.Live;

    public Vector3 Center => Shape?.Center ?? default;

    public override void OnCreate()
    {
        mask = GetComponent<Image>() ?? throw new InvalidOperationException("mask 初始化失败!");
        if (rectMat == null || circleMat == null) throw new InvalidOperationException("材质未赋值!");
        (circleGuide, rectGuide) = (GetComponent<CircleGuide>(), GetComponent<RectGuide>());
    }

    public void Guide(RectTransform? target, GuideType guideType)
    {
        (this.target, this.guideType) = (target, guideType);
        if (mask != null) mask.material = guideType == GuideType.Circle ? circleMat : rectMat;
    }

    public void Guide(Canvas canvas, RectTransform? target, GuideType guideType, TranslateType translateType = TranslateType.Direct, float time = 0)
    {
        // Comes first: the shape takes its material from the image, and the choice of Shape
        // depends on guideType.
        Guide(target, guideType);
        Shape?.Guide(canvas, target, translateType, time);
    }

    public void Guide(Canvas canvas, RectTransform? target, GuideType guideType, float scale, float time, TranslateType translateType = TranslateType.Direct, float moveTime = 0)
    {
        Guide(target, guideType);
        Shape?.Guide(canvas, target, scale, time, translateType, moveTime);
    }

    /// The sheet takes what lies outside the hole.
    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera) =>
        target != null && !target.ContainsScreenPoint(screenPoint, canvas != null ? canvas.worldCamera : eventCamera);

    /// <summary>
    /// Tested against the target's rectangle, with a circle too. Without a target the answer is
    /// false, so the sheet holds back no press.
    /// </summary>
    bool IRaycastFilter.AcceptsRaycast(Vector2 screen, Camera? camera) => IsRaycastLocationValid(screen, camera);
}

/// One step of a tutorial that stands in a scene.
public sealed class Step : Component
{
    public string EventName = "";
    public RectTransform? target, targetPos;
    public GuideType guideType;
    public float scale = 1, scaleTime = 1, transTime = 1, delayTime;
    public TranslateType translateType;
    public Button? btn;

    [NotAuthored] public GuideController? guideController;

    public void Excute(GuideController guideController, Canvas canvas)
    {
        this.guideController = guideController;
        gameObject.SetActive(true);
        // Calls a public method without parameters; a name that matches none does nothing. It runs
        // before the fields are read for Guide, so what it changes in them still counts.
        if (EventName != "") GetType().GetMethod(EventName, [])?.Invoke(this, null);
        guideController.Guide(canvas, target, guideType, scale, scaleTime, translateType, transTime);
    }

    public override void OnFrame()
    {
        // The centre is read from the material in each frame, so targetPos follows the hole while
        // it slides.
        if (targetPos != null && guideController != null) targetPos.LocalPosition = guideController.Center;
    }
}
