/*
 * Runs the box game as a chain of one-shot timers and two countdowns. ShowBaoHe stores the prizes
 * and starts the chain, whose steps deal the cards, play the shuffle and open the pick. OnBtnCard,
 * from a button or the expired clock, moves the awarded prize under the chosen card; RevealOthers
 * then shows the rest, and OnBtnContinue reports the prize to the game view. MOXA_BaoHeCard draws
 * a single card and turns it over, perhaps after a delay. The prize arrays and the card list share
 * their indices, from 0.
 */
using System.Globalization;

namespace Client;

/// The treasure box of the last level: five prizes are shown, turned over and shuffled, and the player draws one. Which one
/// he gets the server has said; whatever card he takes, it lies there.
public sealed class MOXA_BaoHe : Component, IGCTimerEvent
{
    /// <summary>
    /// The values serve as timer numbers in the GCTimer on this object, so other timers set there
    /// need different ones.
    /// </summary>
    public enum TM_ID { TM_SHOW_CARDS, TM_FLUSH_CARD, TM_SELECT_REQ, TM_SHOW_CARDS2 }

    const int Cards = 5, SecondsToPick = 15, SecondsToContinue = 5;

    public GameObject bg_03_normal = null!, bg_03 = null!;
    [NotAuthored] public ClipPlayer? m_bg03Animation;
    public UILabel m_lbClock = null!;
    /// Visible while a pick is awaited, and only then.
    public GameObject m_objClock = null!;
    public UIButton m_btnContine = null!;
    public GameObject m_objPerson = null!;
    [NotAuthored] public List<MOXA_BaoHeCard> m_listBtnCard = [];
    /// <summary>
    /// Seconds left to pick; 0 means that this countdown is not running.
    /// </summary>
    [NotAuthored] public int m_iSelectClock;
    [NotAuthored] public float m_fTime;
    [NotAuthored] public int m_iSelectIndex, m_iContinueClock;
    [NotAuthored] public bool m_bContinueEnable;
    [NotAuthored] public int[] m_iPropID = new int[Cards];
    [NotAuthored] public long[] m_iPropNum = new long[Cards];
    /// <summary>
    /// Where the awarded prize lies in m_iPropID and m_iPropNum; it has to move along when that
    /// entry is swapped.
    /// </summary>
    [NotAuthored] public int m_iAwardIndex;
    [NotAuthored] public GCTimer m_gcTimer = null!;

    public override void OnCreate()
    {
        m_bg03Animation = bg_03.GetComponent<ClipPlayer>();
        m_gcTimer = gameObject.Require<GCTimer>();
        m_gcTimer.AddListen(this);
        for (int n = 1; n <= Cards; n++)
        {
            if (transform.Find($"bg_03/bg_04/baohe_card{n}") is not { } place) continue;
            var card = place.gameObject.Require<MOXA_BaoHeCard>();
            // The number in the object's name, from 1; the card builds the name of its clip from
            // it.
            card.m_iCardIndex = n;
            m_listBtnCard.Add(card);
            if (place.GetComponent<UIButton>() is { } button) button.defaultColor = Color.White;
        }
    }

    void After(TM_ID step, float seconds) => m_gcTimer.SetTimer((int)step, seconds, 1);

    // ---- the show

    public void ShowBaoHe(int iAwardIndex, int[] iPropID, int[] iPropNum)
    {
        if (iAwardIndex is < 0 or >= Cards)
        {
            Log.Error($"ShowBaoHe: there is no card {iAwardIndex}");
            iAwardIndex = 0;
        }
        var view = MOXA_GameView.GetInstance()!;
        if (view.m_freeSpins != null) view.m_freeSpins.gameObject.SetActive(false);
        // The prizes are stored in reverse order, so the index is mirrored as well: award 1
        // becomes 3, and m_iPropID[3] holds iPropID[1].
        m_iAwardIndex = Cards - 1 - iAwardIndex;
        for (int i = 0; i < Cards; i++)
        {
            (m_iPropID[i], m_iPropNum[i]) = (iPropID[Cards - 1 - i], iPropNum[Cards - 1 - i]);
            Log.Info($"ShowBaoHe:PropID[{m_iPropID[i]}],PropNum[{m_iPropNum[i]}]");
        }
        // Has to follow the loop, which fills the arrays for this show. TellScripts formats the
        // numbers invariantly, so the script text does not depend on the player's culture.
        TellScripts($"CascadeWay.HideGift({m_iPropID[m_iAwardIndex]}, {m_iPropNum[m_iAwardIndex]})");
        bg_03_normal.SetActive(false);
        bg_03.SetActive(true);
        m_btnContine.gameObject.SetActive(false);
        view.HideUIAnim(true);
        LetPersonLeave();
        m_objClock.SetActive(false);
        m_iSelectClock = m_iContinueClock = 0;
        // Dealing begins after 3 seconds, the shuffle 3.5 later and the pick 2 after that, so the
        // player can choose after about 8.5 seconds.
        After(TM_ID.TM_SHOW_CARDS, 3);
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BAOHE_MOVE, 0);
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BAOHE_SHOW_CARD, 1.5f);
    }

    void LetPersonLeave()
    {
        var walk = MoveTween.On(m_objPerson);
        walk.from = m_objPerson.transform.LocalPosition;
        walk.to = walk.from + new Vector3(800, 0, 0);
        walk.duration = .5f;
        walk.PlayForward();
    }

    public void OnTimer(int iTimerID)
    {
        // The GCTimer reports its other timers here too; numbers without a case are ignored.
        switch ((TM_ID)iTimerID)
        {
            case TM_ID.TM_SHOW_CARDS: Deal(); break;
            case TM_ID.TM_FLUSH_CARD: Shuffle(); break;
            case TM_ID.TM_SELECT_REQ: AwaitPick(); break;
            case TM_ID.TM_SHOW_CARDS2: RevealOthers(); break;
        }
    }

    void Deal()
    {
        for (int i = 0; i < m_listBtnCard.Count; i++)
        {
            m_listBtnCard[i].SetPropInfo(m_iPropID[i], m_iPropNum[i]);
            // Five cards open at 0, .5, 1, 1.5 and 2 seconds. The 3.5 seconds below leave the last
            // one open for 1.5 before the shuffle closes it.
            m_listBtnCard[i].OpenCard(.5f * i, true);
            MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BAOHE_FAN, .5f * i);
        }
        After(TM_ID.TM_FLUSH_CARD, 3.5f);
    }

    void Shuffle()
    {
        foreach (var card in m_listBtnCard)
        {
            // The shuffle is a clip and no more: the prize arrays stay as they are until OnBtnCard
            // rearranges them.
            card.CloseCard();
            card.SetCardGlowActive(true);
        }
        if (m_bg03Animation != null) m_bg03Animation.Play("eff_bg_03_2");
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BAOHE_SHOW_CUO, 0);
        After(TM_ID.TM_SELECT_REQ, 2);
    }

    void AwaitPick()
    {
        (m_iSelectClock, m_fTime) = (SecondsToPick, 0);
        // Written before the clock becomes visible, so that it does not show the text of the last
        // round.
        ShowClock();
        m_objClock.SetActive(true);
    }

    void ShowClock() => m_lbClock.text = m_iSelectClock.ToString(CultureInfo.InvariantCulture);

    void RevealOthers()
    {
        for (int i = 0; i < m_listBtnCard.Count; i++)
        {
            // The chosen card has already been opened by OnBtnCard and stays unshaded.
            if (i == m_iSelectIndex) continue;
            m_listBtnCard[i].ShowBlackBg(true);
            m_listBtnCard[i].OpenCard(0, false);
        }
        m_btnContine.gameObject.SetActive(true);
        // m_fTime is not reset here, so the first of the five seconds may be cut short.
        m_iContinueClock = SecondsToContinue;
        m_bContinueEnable = true;
    }

    // ---- the clocks

    public override void OnFrame()
    {
        m_fTime += Time.Delta;
        if (m_fTime < 1) return;
        // Taking off 1 instead of setting 0 carries the rest over: 1.02 leaves .02, and the clock
        // does not fall behind.
        m_fTime -= 1;
        if (m_iSelectClock > 0)
        {
            m_iSelectClock--;
            ShowClock();
            // When time runs out, a random card is picked through the same path as a click.
            if (m_iSelectClock == 0) OnSelectClockEnd();
        }
        if (m_iContinueClock > 0 && --m_iContinueClock == 0) OnBtnContinue();
    }

    public void OnSelectClockEnd() => OnBtnCard(World.Current.Random.Range(0, Cards));

    // ---- the pick

    public void OnBtnCard1() => OnBtnCard(0);
    public void OnBtnCard2() => OnBtnCard(1);
    public void OnBtnCard3() => OnBtnCard(2);
    public void OnBtnCard4() => OnBtnCard(3);
    public void OnBtnCard5() => OnBtnCard(4);

    public void OnBtnCard(int iIndex)
    {
        // The visible clock is the permission to pick. It is hidden below, so a second click finds
        // it inactive and changes nothing.
        if (!m_objClock.ActiveInHierarchy || iIndex >= m_listBtnCard.Count) return;
        TellScripts($"CascadeWay.ShowGift()");
        m_objClock.SetActive(false);
        m_iSelectIndex = iIndex;
        m_iSelectClock = 0;
        // With the award at 3 and a click on 1, entries 3 and 1 change places, so the chosen card
        // holds the award. The index follows, as OnBtnContinue reads the prize through it.
        Swap(m_iAwardIndex, iIndex);
        m_iAwardIndex = iIndex;
        // Needs m_iSelectIndex set, since it leaves that card out.
        MixOthers();
        // The cards still show the prizes from the deal; they have to be redrawn before one is
        // opened.
        for (int i = 0; i < m_listBtnCard.Count; i++) m_listBtnCard[i].SetPropInfo(m_iPropID[i], m_iPropNum[i]);
        m_listBtnCard[iIndex].OpenCard(0, true);
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BAOHE_SHOW_OPEN, 0);
        After(TM_ID.TM_SHOW_CARDS2, 1.5f);
    }

    void MixOthers()
    {
        var random = World.Current.Random;
        for (int i = 0; i < 20; i++)
        {
            int a = random.Range(0, Cards), b = random.Range(0, Cards);
            // A pair that touches the chosen card is dropped, so the award stays there and fewer
            // than 20 swaps may take place.
            if (a != m_iSelectIndex && b != m_iSelectIndex) Swap(a, b);
        }
    }

    void Swap(int a, int b)
    {
        // Number and amount of a prize belong together, so both arrays are swapped alike.
        MOXA_Define.SwapTwo(ref m_iPropID[a], ref m_iPropID[b]);
        MOXA_Define.SwapTwo(ref m_iPropNum[a], ref m_iPropNum[b]);
    }

    public void OnBtnContinue()
    {
        if (!m_bContinueEnable) return;
        // Cleared before the report, so that a click and the expiring countdown cannot both
        // deliver the prize.
        m_bContinueEnable = false;
        m_iContinueClock = 0;
        MOXA_GameView.GetInstance()?.CallBackBaoHeGameEnd(m_iPropID[m_iAwardIndex], m_iPropNum[m_iAwardIndex]);
    }

    /// The prize is his before he sees it, and he may leave meanwhile.
    static void TellScripts(FormattableString call) => LuaManager.Get()?.Try(lua => lua.LuaEnv.Run(FormattableString.Invariant(call), "chunk"));
}

/// <summary>
/// Draws one card and turns it over. Its parts are looked up by name in OnCreate and may be
/// missing, which is why their uses check for null.
/// </summary>
public sealed class MOXA_BaoHeCard : Component
{
    [NotAuthored] public GameObject? baohe_card_bk, baohe_card_face;
    [NotAuthored] public UISprite? prop_name, prop_icon;
    [NotAuthored] public UILabel? prop_num;
    [NotAuthored] public UISprite? black_bg;
    [NotAuthored] public GameObject? card_glow;
    [NotAuthored] public int m_iPropID;
    [NotAuthored] public long m_iPropNum;
    /// <summary>
    /// Seconds until the card opens; at 0 or less nothing is waiting.
    /// </summary>
    [NotAuthored] public float m_fDelayTimeOpenAnim;
    [NotAuthored] public bool m_bOpenUseAnim;
    /// From 1.
    [NotAuthored] public int m_iCardIndex;

    public override void OnCreate()
    {
        baohe_card_bk = Part("baohe_card_bk");
        baohe_card_face = Part("baohe_card_face");
        prop_name = Part("prop_name")?.GetComponent<UISprite>();
        prop_icon = Part("prop_icon")?.GetComponent<UISprite>();
        prop_num = Part("prop_num")?.GetComponent<UILabel>();
        black_bg = Part("black_bg")?.GetComponent<UISprite>();
        card_glow = Part("card_glow");

        GameObject? Part(string name) => TransforUtil.GetBone(name, transform, false)?.gameObject;
    }

    public void SetPropInfo(int iPropID, long iPropNum)
    {
        (m_iPropID, m_iPropNum) = (iPropID, iPropNum);
        if (prop_icon != null)
        {
            if (IconOf(iPropID) is { } icon) prop_icon.spriteName = icon;
            // Comes after the sprite name, as the size is taken from the sprite now set.
            prop_icon.MakePixelPerfect();
        }
        if (prop_name != null)
        {
            prop_name.spriteName = "moxa_baohe_prop_n_" + iPropID.ToString(CultureInfo.InvariantCulture);
            prop_name.MakePixelPerfect();
        }
        // Money is multiplied by CLIENT_BET for display only; m_iPropNum keeps the plain amount.
        if (prop_num != null) prop_num.text = CountText(iPropID == MOXA_PROP_ID.PROP_ID_MONEY ? iPropNum * ZERER_GlobalData.CLIENT_BET : iPropNum);
    }

    /// What has no picture of its own keeps the one it had.
    static string? IconOf(int prop) => prop switch
    {
        MOXA_PROP_ID.PROP_ID_MONEY => "moxa_money_icon_big",
        MOXA_PROP_ID.PROP_ID_SECOND_MONEY => "moxa_diamond_icon_big",
        >= MOXA_PROP_ID.PROP_ID_DT_BAI_JINE and <= MOXA_PROP_ID.PROP_ID_DT_HUANG_JIN => $"moxa_baohe_prop_{prop}",
        _ => null,
    };

    /// <summary>
    /// Whole multiples of ten thousand are shortened: 20000 gives "X2万", while 12345 gives
    /// "X12345".
    /// </summary>
    internal static string CountText(long count) => count % 10000 == 0 ? $"X{count / 10000}万" : $"X{count}";

    // ---- turning over

    public void OpenCard(float fDelayTime, bool bAnim)
    {
        (m_fDelayTimeOpenAnim, m_bOpenUseAnim) = (fDelayTime, bAnim);
        // A positive delay is left to OnFrame; a new call replaces a delay still running.
        if (fDelayTime <= 0) Open();
    }

    public override void OnFrame()
    {
        // The first test stops the count once it has reached 0 or less, so the card opens once for
        // each delay.
        if (m_fDelayTimeOpenAnim > 0 && (m_fDelayTimeOpenAnim -= Time.Delta) <= 0) Open();
    }

    void Open()
    {
        // The clip name carries the card's own number; without animation, hiding the back is
        // enough to show the face.
        if (m_bOpenUseAnim) GetComponent<ClipPlayer>()?.Play($"eff_baohe_card{m_iCardIndex}");
        else if (baohe_card_bk != null) baohe_card_bk.SetActive(false);
    }

    public void CloseCard()
    {
        // Does not cancel a delay still running, so a card waiting to open would open afterwards.
        if (baohe_card_bk != null) baohe_card_bk.SetActive(true);
    }

    public void SetCardGlowActive(bool b)
    {
        if (card_glow != null) card_glow.SetActive(b);
    }

    public void ShowBlackBg(bool b)
    {
        if (black_bg != null) black_bg.gameObject.SetActive(b);
    }
}
