/*
 * Snaps a scroll view to pages. Enabling counts the active children of Content and turns them into
 * page positions between 0 and 1. The end of a drag picks the nearest of these as m_targetPos, and
 * OnFrame eases the view towards it while no drag is on.
 */
namespace Client;

/// Lets a horizontal list come to rest at whole pages.
public sealed class UGUIScrollPaginationHelper : Component, IBeginDrag, IEndDrag
{
    public SingleIntEvent OnChangeTabFinish = new();
    public float smooting, normalSpeed = 3, highSpeed = 10;
    /// Items on a page.
    public int pageCount = 1;
    public GameObject? Content;
    /// How far a drag carries on, as a share of the whole way.
    public float sensitivity = .15f;
    public int onePageCount = 8;

    readonly List<float> listPageValue = [];
    ScrollView? sRect;
    bool isDrag;
    float m_targetPos, beginDragPos;
    int nowindex;

    public override void OnCreate() => sRect = GetComponent<ScrollView>();

    public override void OnEnable()
    {
        FindPages();
        smooting = normalSpeed;
        isDrag = false;                         // hidden in mid-drag, it hears of no end
    }

    void FindPages()
    {
        var items = 0;
        if (Content != null)
            foreach (var child in Content.transform.Children)
                if (child.gameObject.ActiveSelf) items++;
        // 24 active items at 8 a page give last = 2 and the positions 0, .5 and 1. With one page
        // or none the loop is skipped and 0 alone remains.
        var last = (pageCount == 0 ? 0 : items / pageCount) - 1;
        listPageValue.Clear();
        listPageValue.Add(0);
        for (var page = 1; page <= last; page++) listPageValue.Add(page / (float)last);
    }

    public override void OnFrame()
    {
        // Capped at 1, or a long frame would overshoot the page.
        if (!isDrag && sRect != null)
            sRect.horizontalNormalizedPosition = float.Lerp(sRect.horizontalNormalizedPosition, m_targetPos, Math.Min(Time.Delta * smooting, 1));
    }

    public void OnBeginDrag(PointerData data)
    {
        isDrag = true;
        if (sRect != null) beginDragPos = sRect.horizontalNormalizedPosition;
    }

    public void OnEndDrag(PointerData data)
    {
        isDrag = false;
        if (sRect == null) return;
        var now = sRect.horizontalNormalizedPosition;
        // With pages at 0, .5 and 1, a drag from 0 to .12 counts as .27 and goes on to .5; one to
        // .08 counts as .23 and falls back to 0.
        var endDragPos = now + (now > beginDragPos ? sensitivity : -sensitivity);
        nowindex = 0;
        for (var i = 1; i < listPageValue.Count; i++)
            if (Math.Abs(listPageValue[i] - endDragPos) < Math.Abs(listPageValue[nowindex] - endDragPos)) nowindex = i;
        m_targetPos = listPageValue[nowindex];
        OnChangeTabFinish.Invoke(nowindex);
    }

    public void BackToStart()
    {
        // The target goes back too, or OnFrame would pull the view to the old page again.
        m_targetPos = 0;
        if (sRect != null) sRect.horizontalNormalizedPosition = 0;
    }
}
