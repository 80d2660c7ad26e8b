namespace Client;

/// Keeps the orders that authors gave to what lies inside a panel, and adds them to the order that the panel gets.
public sealed class UICanvasGroup : Component
{
    UIBasePanel? mParentPanel;
    Canvas? mParentCanvas;
    List<Canvas> mChildCanvasList = [];
    List<int> mChildCanvasDepthList = [];
    List<SortingGroup> mSortingGroupList = [];
    List<int> mSortingGroupDepthList = [];
    List<SpriteMask> mSpriteMaskList = [];
    List<int> mSpriteMaskBackDepthList = [], mSpriteMaskFrontDepthList = [];
    List<Renderer> mMeshRendererList = [];
    List<int> mMeshRendererDepthList = [];
    int mMaxLocalLayer;

    /// The highest order inside; the next panel begins above it.
    public int maxLocalLayer => mMaxLocalLayer;

    public void Init(Canvas? parent, GameObject root)
    {
        mParentCanvas = parent;
        if (parent == null) return;
        parent.overrideSorting = false;
        mChildCanvasList = root.GetComponentsInChildren<Canvas>(includeInactive: true).FindAll(c => !ReferenceEquals(c, parent));
        mChildCanvasDepthList = mChildCanvasList.ConvertAll(c => c.sortingOrder);
        mSortingGroupList = root.GetComponentsInChildren<SortingGroup>(includeInactive: true);
        mSortingGroupDepthList = mSortingGroupList.ConvertAll(g => g.sortingOrder);
        mSpriteMaskList = root.GetComponentsInChildren<SpriteMask>(includeInactive: true);
        mSpriteMaskBackDepthList = mSpriteMaskList.ConvertAll(m => m.backSortingOrder);
        mSpriteMaskFrontDepthList = mSpriteMaskList.ConvertAll(m => m.frontSortingOrder);
        mMeshRendererList = root.GetComponentsInChildren<Renderer>(includeInactive: true);
        mMeshRendererDepthList = mMeshRendererList.ConvertAll(r => r.sortingOrder);
        mMaxLocalLayer = mChildCanvasDepthList.Concat(mSortingGroupDepthList).Concat(mSpriteMaskFrontDepthList).Concat(mMeshRendererDepthList).Append(0).Max();
    }

    /// Follows another panel from now on, with the orders that it had from its author.
    public void MoveTo(Canvas? parent)
    {
        if (ReferenceEquals(mParentCanvas, null)) Init(parent, gameObject);
        else if (parent != null) mParentCanvas = parent;
    }

    public void UpdateDepth()
    {
        if (mParentCanvas == null) return;
        var order = mParentCanvas.sortingOrder;
        for (var i = 0; i < mChildCanvasList.Count; i++)
            if (mChildCanvasList[i] != null) mChildCanvasList[i].sortingOrder = order + mChildCanvasDepthList[i];
        for (var i = 0; i < mSortingGroupList.Count; i++)
            if (mSortingGroupList[i] != null) mSortingGroupList[i].sortingOrder = order + mSortingGroupDepthList[i];
        for (var i = 0; i < mSpriteMaskList.Count; i++)
            if (mSpriteMaskList[i] is var mask && mask != null)
                (mask.backSortingOrder, mask.frontSortingOrder) = (order + mSpriteMaskBackDepthList[i], order + mSpriteMaskFrontDepthList[i]);
        for (var i = 0; i < mMeshRendererList.Count; i++)
            if (mMeshRendererList[i] != null) mMeshRendererList[i].sortingOrder = order + mMeshRendererDepthList[i];
    }

    public override void OnEnable()
    {
        mParentPanel = GetComponentInParent<UIBasePanel>();
        if (mParentPanel != null) mParentPanel.AddCanvasGroup(this);
    }

    public override void OnDisable()
    {
        if (mParentPanel != null) mParentPanel.RemoveCanvasGroup(this);
    }
}
