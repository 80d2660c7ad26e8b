using System.Collections;

namespace Client;

/// The show of a bomb monster. Its timeline says when: each clip start turns it to the thickest crowd, then its bet counts up,
/// and an explosion is reported.
public sealed class ActorTimeLinePerform : TimelineShow
{
    const int UsualBet = 100, SharedFrom = 1000;
    static readonly string[] panels = ["UIBattleHpWindow", "UIBattleTitleWindow", "UIBattleMonsterRewardLabaWindow", "UIBattleBubbleWindow"];

    [NotAuthored] public Vector3 mPerformPos;
    List<long> bets = [];

    /// The last step doubles what was won; until then the bets are shown divided by `finishBet`.
    [NotAuthored] public bool showFinishBet;
    [NotAuthored] public int bombUIMoneyBet, finishBet = 1;
    /// What all steps but the last bring, and what of it has been shown.
    [NotAuthored] public long totalScore, addTotalScore;

    protected override IReadOnlyList<string> TopPanels => panels;
    ZERER_BaseBombMonster Bomb => (ZERER_BaseBombMonster)mMonster;
    static ZERER_ConfigMonsterBombInfo Table => ZERER_Config.Need().monsterBombInfo;
    int Type => mMonster.m_iType;

    public void Init(ZERER_TimeLineBombMonster monster, int bombCount)
    {
        Log.Info("[perform] bomb! count:" + bombCount);
        Take(monster);
        mBombCountMax = bombCount;
        bets = monster.Bets;
        if (monster.ExplosionTransform.Live is { } place) transform.SetPose(place.Position, place.Rotation);
        else transform.SetPose(default, Quaternion.Identity);
        mPerformPos = transform.Position;
        InitExplosionOrder();
        CalculateShowFinishBet();
        ShowStage.Get()?.Enter(this);
        if (Begin((TimeLineEventType.ClipStart, OnStartPerform), (TimeLineEventType.StartBet, OnStartBet), (TimeLineEventType.Explosion, Explosion),
            (TimeLineEventType.Attracted, AddAttractedWrapper), (TimeLineEventType.Finish, OnFinish), (TimeLineEventType.FinalBet, OnFinalBet))) monster.OnCameraEnd();
    }

    public override void InitExplosionOrder()
    {
        int last = mBombMonsterList.Count - 1;
        if (Table.GetFinalMultiple(Type) != 0)
        {
            Log.Info("最后一轮需要翻倍");
            mBombCountMax++;
            last = Math.Max(1, last);
        }
        m_iExplosionOrder = Order(mBombCountMax, last);
    }

    public void OnCameraStart() => Bomb.OnCameraStart();
    public void OnCameraEnd() => Bomb.OnCameraEnd();

    // ---- explosions

    public void OnStartPerform()
    {
        if (mIsKilledBySelf && mBombIndex < m_iExplosionOrder.Length)
            SoundManager.Get()?.PlayAudioItem($"sound_monster_attack_{mMonster.monsterInfo.baseMonsterType}_{m_iExplosionOrder[mBombIndex]}");
        Bomb.SetExplosionPos(new(transform.Position.X, transform.Position.Z));
        GoOnStage(mPerformPos);
        GetPerformOrientation();
    }

    public void Explosion()
    {
        if (!mIsKilledBySelf || mBombIndex >= m_iExplosionOrder.Length || m_iExplosionOrder[mBombIndex] > mBombMonsterList.Count) return;
        if (StepArea is { } area)
        {
            Log.Info("Explosion bomb!!!!!!!" + mBombIndex);
            BombReport.Explode(Bomb, Bomb.GetExplosionPos(), area, gameObject, ShowCoins);
        }
        mBombIndex++;
        SoundManager.Get()?.PlayAudioItem("sound_eff_explosion_2");
    }

    public void Explosion(float x, float z, int type, float data1, float data2, float data3, GameObject? slot) =>
        BombReport.Explode(Bomb, x, z, type, data1, data2, data3, slot, ShowCoins);

    void ShowCoins()
    {
        if (!Table.IsUIBombEffect(Type)) return;
        Table.GetBombNumRange(Type, out int min, out int max);
        StartRoutine(AddRandomUIBombEffDelay(StepArea?.uiBombEffLevel ?? 0, World.Current.Random.Range(min, max + 1), mBombInfo?.uiBombInterval ?? 0));
    }

    public IEnumerator AddRandomUIBombEffDelay(int level, int count, float interval)
    {
        for (int i = 0; i < count; i++)
        {
            yield return new WaitSeconds(interval);
            GamePropManager.Get()?.RandomAddUIBombEff(level, Type, bombUIMoneyBet);
        }
        bombUIMoneyBet = 0;
    }

    public void AddAttractedWrapper() => AddMonsterAttractedType(mBombIndex);

    public void AddMonsterAttractedType(int step)
    {
        if (AreaOf(step) is { } area)
            GameMessageSender.Get()?.SendMonsterAttractedNotice(mMonster.m_iDeadPos, mMonster.m_iMainId, mMonster.m_iSubId, area.attractSpeed,
                GetExplosionFinalAims(step).FindAll(monster => monster.monsterInfo.monsterGrade <= 2));
    }

    public List<ZERER_BaseMonster> GetExplosionFinalAims(int step) => AreaOf(step) is not { } area ? []
        : BombReport.Find(Bomb.GetExplosionPos(), area, area.type == BombReport.Rectangle ? mMonster.GetSlotSkillPos()?.gameObject : gameObject);

    // ---- bets

    public void CalculateShowFinishBet()
    {
        showFinishBet = Table.GetFinalMultiple(Type) != 0;
        (totalScore, addTotalScore) = (showFinishBet ? bets.Take(m_iExplosionOrder.Length - 1).Sum() : 0, 0);
        finishBet = totalScore > SharedFrom ? (int)Math.Ceiling((float)totalScore / SharedFrom) : 1;
    }

    public void OnStartBet() => CalculateMultipleBet();

    public void CalculateMultipleBet()
    {
        int multiple = 0;
        long bet = 0;
        if (mBombIndex < m_iExplosionOrder.Length && Table.GetMidMultipleBet(Type) != 0)
        {
            if (mBombIndex >= bets.Count) return;               // the final step has none of its own
            bet = bets[mBombIndex];
            if (showFinishBet && finishBet > 1) bet = (long)Math.Ceiling((float)bet / finishBet);
            addTotalScore += bet;
            multiple = bombUIMoneyBet = bet >= 2 * UsualBet ? (int)(bet / UsualBet) : 1;
        }
        BattleLink.Tell("bombCalculateBet", new object[] { multiple, bet, showFinishBet, finishBet });
    }

    public void OnFinalBet()
    {
        if (!mIsKilledBySelf || mBombIndex >= m_iExplosionOrder.Length) return;
        mBombIndex++;
        BattleLink.Tell("bombFinalBet", Array.Empty<object>());
    }
}
