/*
 * Plays the end of a round as a small state machine. ShowResult stores the caller's info, picks
 * one of three words by the size of the win and sets state 1; OnFrame then carries m_iState
 * through waiting, word, coins and closing, with m_fTime as the clock of the waiting states. The
 * caller hears back twice: when the first coin lands, and when the shower is over, just before the
 * word shrinks away. Disabling the object puts the machine to rest and clears the coins in the
 * air.
 */
using System.Globalization;

namespace Client;

/// What a round brought: a word, the sum, then coins that fly into the purse.
public sealed class MOXA_Result : Component
{
    public sealed class MOXA_ResultInfo
    {
        /// <summary>
        /// Seconds before the word opens. With 0 it still opens on the second frame, since passing
        /// the wait takes one of its own.
        /// </summary>
        public float fDelayTime;
        /// The first coin is in the purse.
        public Action? callBackMoneyFly;
        /// <summary>
        /// Called at state 60, before the word has left the screen.
        /// </summary>
        public Action? callBackEnd;
        public long iAllWinMoney;
        /// In hundredths of the bet.
        public int iAllWinTimes;
        /// Where the purse is in the world.
        public Vector3 ptSelfMoney;
    }

    const int Coins = 20;
    /// From the first coin in the air to the end.
    const float Shower = 2.5f;

    [NotAuthored] public MOXA_ResultInfo m_resultInfo = new();
    /// <summary>
    /// 0 to 2: the index into m_objEffect and the offset from EFT_BIG_WIN_0, so both must keep the
    /// same order.
    /// </summary>
    [NotAuthored] public int m_iGradeLv;
    [NotAuthored] public GameObject?[] m_objEffect = new GameObject?[3];
    /// 0 rests; 1 waits, 20 opens the word, 30 shows it, 40 throws the coins, 50 watches them, 60 closes.
    [NotAuthored] public int m_iState;
    /// <summary>
    /// Seconds spent in the current wait. WaitFor does not clear it; whoever enters a waiting state
    /// sets it to 0.
    /// </summary>
    [NotAuthored] public float m_fTime;
    [NotAuthored] public GameObject? m_animMoney;

    /// <summary>
    /// The coins still in the air, kept so that OnDisable can destroy them.
    /// </summary>
    readonly List<GameObject> flying = [];
    AlphaTween? dusk;

    GameObject? Effect => m_objEffect[m_iGradeLv].Live;

    /// While coins fly: how long until the end is told.
    internal float TimeLeft => m_iState == 50 ? Shower - m_fTime : 0;

    public override void OnCreate()
    {
        string[] names = ["great", "excell", "perfect"];
        for (int i = 0; i < names.Length; i++)
        {
            var effect = TransforUtil.GetBone(names[i], transform, false)?.gameObject;
            if (effect != null) effect.Require<ActManager>();
            m_objEffect[i] = effect;
        }
        if (TransforUtil.GetBone("Dusk", transform, false) is { } shade)
        {
            dusk = AlphaTween.On(shade.gameObject);
            (dusk.from, dusk.to, dusk.duration) = (0, 1, .4f);
        }
        HideEffects();
    }

    public override void OnFirstFrame() => m_animMoney = MOXA_Asset.GetAsset("anim_money_prefab");

    /// Who leaves in the middle finds no coins in the air when he is back.
    public override void OnDisable()
    {
        foreach (var coin in flying) Destroy(coin);
        flying.Clear();
        // At rest, OnFrame does nothing more, so callBackEnd is not called for a round that was
        // cut short.
        m_iState = 0;
    }

    void HideEffects()
    {
        foreach (var effect in m_objEffect)
        {
            if (effect == null) continue;
            effect.GetComponent<ActManager>()?.RemoveAllAction();
            effect.SetActive(false);
        }
    }

    public void ShowResult(MOXA_ResultInfo resultInfo)
    {
        gameObject.SetActive(true);
        // This also drops the closing sequence of the last word, whose final step would hide the
        // whole object in the middle of the new show.
        HideEffects();
        Darken();
        m_resultInfo = resultInfo;
        m_iGradeLv = Grade(resultInfo.iAllWinTimes);
        // Written while the word is still hidden, so it opens with the right sum.
        if (Effect is { } effect && TransforUtil.GetBone("num", effect.transform, false)?.GetComponent<UILabel>() is { } sum)
            sum.text = (resultInfo.iAllWinMoney * ZERER_GlobalData.CLIENT_BET).ToString(CultureInfo.InvariantCulture);
        (m_iState, m_fTime) = (1, 0);
    }

    void Darken()
    {
        if (dusk == null) return;
        // Close leaves the tween running backwards, so it is turned forward before it is rewound.
        dusk.PlayForward();
        dusk.ResetToBeginning();
    }

    /// <summary>
    /// In hundredths of the bet: 399 gives 0, 400 (four times the bet) gives 1, 999 still 1, and
    /// 1000 gives 2.
    /// </summary>
    internal static int Grade(int times) => times < 400 ? 0 : times < 1000 ? 1 : 2;

    public override void OnFrame()
    {
        switch (m_iState)
        {
            case 1: WaitFor(m_resultInfo.fDelayTime, 20); break;
            case 20:
                Open();
                (m_iState, m_fTime) = (30, 0);
                break;
            case 30: WaitFor(1, 40); break;
            case 40:
                ThrowCoins();
                (m_iState, m_fTime) = (50, 0);
                break;
            case 50: WaitFor(Shower, 60); break;
            case 60:
                // Set before Close, so that it runs once and its callback finds the machine at
                // rest.
                m_iState = 0;
                Close();
                break;
        }
    }

    void WaitFor(float seconds, int next)
    {
        m_fTime += Time.Delta;
        if (m_fTime >= seconds) m_iState = next;
    }

    void Open()
    {
        if (Effect is { } effect)
        {
            // A closing sequence that was cut short leaves the scale somewhere between 1.3 and 0.
            effect.transform.LocalScale = Vector3.One;
            effect.SetActive(true);
        }
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BIG_WIN_0 + m_iGradeLv, 0);
    }

    void ThrowCoins()
    {
        // Only the first coin carries the callback. Without a template no coin is thrown and
        // callBackMoneyFly is not called, but callBackEnd still comes.
        for (int i = 0; i < Coins && m_animMoney != null; i++) ThrowCoin(m_animMoney, i == 0 ? m_resultInfo.callBackMoneyFly : null);
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_MONEY_FLY, 0);
    }

    void ThrowCoin(GameObject template, Action? arrived)
    {
        var random = World.Current.Random;
        var coin = Instantiate(template, transform);
        flying.Add(coin);
        coin.SetActive(true);
        coin.transform.LocalPosition = new(random.Range(-70, 70), random.Range(-100, -50), 0);
        var picture = coin.GetComponent<UISprite>();
        // Unseen until its random delay is over, so the coins seem to appear one after another.
        Tint(0);

        var moves = coin.Require<ActManager>();
        moves.RemoveAllAction();
        // At most about .5 + .8 + .3 + .3 = 1.9 seconds, which is under Shower, so the coins
        // normally land before state 60. The purse is given in the world and the coin is a child
        // of this object, hence the conversion to local space.
        moves.AddToSequnce(
        [
            new ActDelayTime(random.Range(0, 50) / 100f),
            new ActCallBack(null, (_, _) => Tint(1)),
            new ActParabolaMove(.8f, new(0, -1300, 0), new(random.Range(-200, 200), random.Range(1000, 1100), 0), true),
            new ActDelayTime(.3f),
            new ActMoveTo(.3f, transform.InverseTransformPoint(m_resultInfo.ptSelfMoney), true),
            new ActCallBack(null, (_, _) =>
            {
                // Out of the list before the callback runs, so a callback that disables this
                // object does not meet the coin again.
                flying.Remove(coin);
                Destroy(coin);
                arrived?.Invoke();
            }),
        ]);

        void Tint(float alpha)
        {
            if (picture != null) picture.color = new(1, 1, 1, alpha);
        }
    }

    /// The round goes on while the word leaves.
    void Close()
    {
        m_resultInfo.callBackEnd?.Invoke();
        // The callback may have destroyed or hidden the panel, and then there is nothing left to
        // animate.
        if (IsDestroyed || !IsActiveAndEnabled) return;
        if (Effect is not { } effect)
        {
            gameObject.SetActive(false);
            return;
        }
        // The shade fades for .4 seconds, as long as the two scale steps below take together.
        if (dusk != null) dusk.PlayReverse();
        var moves = effect.Require<ActManager>();
        moves.RemoveAllAction();
        moves.AddToSequnce(
        [
            new ActScaleTo(.2f, new(1.3f, 1.3f, 1)),
            new ActScaleTo(.2f, new(0, 0, 1)),
            new ActCallBack(null, (_, _) =>
            {
                effect.transform.LocalScale = Vector3.One;
                gameObject.SetActive(false);
            }),
        ]);
    }
}
