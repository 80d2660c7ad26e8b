namespace Client;

/// Lets renderers follow the render queue of a widget.
public class SZUIRenderQueueToWidget : Component, IUISort
{
    /// None is the nearest above that is drawn; a widget's object is named.
    public CanvasElement? widget;
    public int rendererQOffset = 3000;
    public bool runOnlyOnce, IsChangeShareMaterial = true, IsInfectChildren, needFind;

    readonly List<Renderer> m_lisComponentRender = [];
    UIPanel? panel;
    Renderer? r;
    bool m_bGetParentWidget;

    public override void OnFirstFrame() => FindPanel();

    public override void OnFrame()
    {
        if (panel == null) FindPanel();
    }

    void FindPanel()
    {
        panel = gameObject.GetComponentInParent<UIPanel>();
        m_lisComponentRender.Clear();
        m_lisComponentRender.AddRange(gameObject.GetComponentsInChildren<Renderer>(true));
        r = GetComponent<Renderer>();
        if (panel != null) panel.addUISort(this);
    }

    public override void OnDestroy()
    {
        if (panel != null) panel.removeUISort(this);
    }

    public void UpdateSortUI()
    {
        if (!gameObject.ActiveInHierarchy) return;
        if (widget == null && !m_bGetParentWidget) GetParentWidget();
        if (!IsInfectChildren) SetRenerQueue(r);
        else
            foreach (var renderer in m_lisComponentRender) SetRenerQueue(renderer);
    }

    /// The first that is drawn, from the object upwards; else the last that there is.
    public void GetParentWidget()
    {
        m_bGetParentWidget = true;
        for (Transform? t = transform; t != null; t = t.Parent)
        {
            if (t.gameObject.GetComponent<IWidget>() is not { } found) continue;
            widget = (CanvasElement)found;
            if (found.drawCall is not null) return;
        }
    }

    public void SetRenerQueue(Renderer? renderer)
    {
        if (renderer == null || widget == null || ((IWidget)widget).drawCall is not { } call) return;
        var queue = call.renderQueue + rendererQOffset;
        if (queue <= 0) return;
        if (!IsChangeShareMaterial) renderer.material.RenderQueue = queue;
        else if (renderer.sharedMaterial is { } shared) shared.RenderQueue = queue;
    }
}
