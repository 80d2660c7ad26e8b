namespace Client;

/// What models and weapons share: their animator, their unit, and how they are marked.
public abstract class UnitModel : Component
{
    public Animator animator;
    public GameObject goEffCure;

    protected Actor? mActor;
    protected ZERER_AnimConrtoller? mAnimatorController;
    protected AnimatorState? mCurState;
    protected Material? mProjShadowMaterial;

    public Actor? actor => mActor;
    public ZERER_AnimConrtoller? controller => mAnimatorController.Live;
    public Material? projShadowMaterial => mProjShadowMaterial.Live;

    public AnimatorState? curState { get => mCurState; set => mCurState = value; }
}
