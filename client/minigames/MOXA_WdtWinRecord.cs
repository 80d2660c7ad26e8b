/*
 * Shows a scrolling list of won clusters and counts them. AddRecord copies the hidden template,
 * fills the copy, puts it at the head of m_listShow and lets Roll slide the entries to their
 * lines; Clean empties the list and sets the count back. An entry fills itself in SetRecordInfo
 * and can throw itself off the screen in FlyAway. The list's order is the order on screen, index 0
 * on top.
 */
using System.Globalization;

namespace Client;

/// What the running round has won so far: its last clusters, the newest on top, and how many there were.
public sealed class MOXA_WdtWinRecord : Component
{
    public static readonly int MAX_SHOW_ITERM = 6;
    const int LineHeight = 40;

    public GameObject m_objRecordIterm = null!, m_objCaromNum = null!;
    [NotAuthored] public List<MOXA_RecordIterm> m_listShow = [];
    public UILabel m_pCaromNum = null!;
    [NotAuthored] public int m_iCaromCnt;
    [NotAuthored] public SpriteAtlas? m_fontNum12;

    public override void OnCreate()
    {
        // The template is only copied and never shown itself, which is why NewIterm has to switch
        // each copy on.
        m_objRecordIterm.SetActive(false);
        // Stays null when the asset or its label is missing; entries then keep the font they have.
        m_fontNum12 = MOXA_Asset.GetAsset("moxa_num_12_prefab").Live?.GetComponent<UILabel>()?.bitmapFont;
    }

    /// <summary>
    /// One line above the template's place, so that a new entry slides in from above.
    /// </summary>
    public Vector3 GetNewItermShowPos() => m_objRecordIterm.transform.LocalPosition + new Vector3(0, LineHeight, 0);
    public Vector3 GetNewItermShowPosWord() => m_objRecordIterm.transform.Position;
    /// <summary>
    /// With the template at y = 100, entry 0 stands at 100 and entry 2 at 100 - 40 * 2 = 20.
    /// </summary>
    public Vector3 GetItermPos(int i) => new(0, m_objRecordIterm.transform.LocalPosition.Y - LineHeight * i, 0);

    /// An entry of its own, here or on its way.
    internal MOXA_RecordIterm NewIterm(Transform parent)
    {
        var item = Instantiate(m_objRecordIterm, parent);
        item.SetActive(true);
        return item.GetComponent<MOXA_RecordIterm>()!;
    }

    public void AddRecord(int iCurLv, int iStoneType, int iLineNum, long iWinMoney, int iWinTimes)
    {
        var item = NewIterm(transform);
        item.SetRecordInfo(iCurLv, iStoneType, iLineNum, iWinTimes, iWinMoney, 0, m_fontNum12);
        item.transform.LocalPosition = GetNewItermShowPos();
        // Must come before Roll, which takes each entry's target from its index.
        m_listShow.Insert(0, item);
        Roll();
        // Counts on after old entries have left the list, so it can exceed the number shown.
        SetCaromNum(++m_iCaromCnt);
    }

    void Roll()
    {
        // The new entry is already counted here: the sixth pushes out the oldest, and five remain.
        if (m_listShow.Count >= MAX_SHOW_ITERM)
        {
            Destroy(m_listShow[^1].gameObject);
            m_listShow.RemoveAt(m_listShow.Count - 1);
        }
        for (int i = 0; i < m_listShow.Count; i++)
        {
            // Starts from where the entry is now, so one that is still sliding goes on from there
            // without a jump.
            var tween = MoveTween.On(m_listShow[i].gameObject);
            (tween.from, tween.to, tween.duration) = (m_listShow[i].transform.LocalPosition, GetItermPos(i), .5f);
            tween.PlayForward();
            tween.ResetToBeginning();
        }
    }

    public void Clean(bool bAnim)
    {
        foreach (var item in m_listShow)
        {
            if (bAnim) item.FlyAway();
            // With the animation the object lives on for just the length of its flight. The list
            // is emptied at once all the same, so Roll no longer touches entries that are flying
            // off.
            Destroy(item.gameObject, bAnim ? MOXA_RecordIterm.FlightAway : 0);
        }
        m_listShow.Clear();
        SetCaromNum(m_iCaromCnt = 0);
    }

    public void SetCaromNum(int iNum)
    {
        // A count of zero hides the counter altogether.
        m_objCaromNum.SetActive(iNum != 0);
        m_pCaromNum.text = iNum.ToString(CultureInfo.InvariantCulture);
    }
}

/// One cluster: its stone and how many there were.
public sealed class MOXA_RecordIterm : Component
{
    internal const float FlightAway = 1.5f;

    public UILabel m_lbNumLine = null!;
    public UISprite m_spriStone = null!;
    /// 1 on its way, 0 in the list.
    [NotAuthored] public byte m_cType;
    [NotAuthored] public int m_iStoneType, m_iLineNum, m_iWinTimes;
    [NotAuthored] public long m_iWinMoney;
    [NotAuthored] public GameObject? m_effFlyStoneTail;
    [NotAuthored] public ActManager m_actManager = null!;

    public override void OnCreate() => m_actManager = gameObject.Require<ActManager>();

    public void SetRecordInfo(int iCurLv, int iStoneType, int iLineNum, int iWinTimes, long iWinMoney, byte cType, SpriteAtlas? font12)
    {
        (m_iStoneType, m_iLineNum, m_iWinTimes, m_iWinMoney, m_cType) = (iStoneType, iLineNum, iWinTimes, iWinMoney, cType);
        // Ten numbers to a level: type 2 on level 3 gives 2 + 30 - 10 = 22.
        m_spriStone.spriteName = $"moxa_obj_{iStoneType + 10 * iCurLv - 10}";
        m_lbNumLine.text = "x" + iLineNum.ToString(CultureInfo.InvariantCulture);
        // An entry on its way shows the stone alone, centred, and never gets the font for big
        // wins.
        if (cType == 1)
        {
            m_lbNumLine.gameObject.SetActive(false);
            m_spriStone.transform.LocalPosition = Vector3.Zero;
        }
        else if (iWinTimes >= MOXA_Define.WIN_TIME_LV2 && font12 != null) m_lbNumLine.bitmapFont = font12;
    }

    public void ResetDepth(int iDepth)
    {
        if (GetComponent<IWidget>() is { } widget) widget.depth = iDepth;
        m_lbNumLine.depth = m_spriStone.depth = iDepth;
    }

    internal void FlyAway()
    {
        var random = World.Current.Random;
        // Pending actions go first, lest they pull at the entry during its flight.
        m_actManager.RemoveAllAction();
        // The random vector scatters the entries: x from -200 to about 200, y from 500 to about
        // 1500.
        m_actManager.AddToSequnce(new ActParabolaMove(FlightAway, new(0, -3000, 0), new(random.Range(0, 400) - 200, random.Range(0, 1000) + 500, 0), true));
    }
}
