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

    internal override IReadOnlyList<string> Panels => panels;
    ZERER_BaseBombMonster Bomb => (ZERER_BaseBombMonster)Monster;
    static ZERER_ConfigMonsterBombInfo Table => ZERER_Config.Need().monsterBombInfo;
    int Type => Monster.m_iType;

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

    // ---- explosions

    public void OnStartPerform()
    {
        if (mIsKilledBySelf && mBombIndex < m_iExplosionOrder.Length)
            SoundManager.Get()?.PlayAudioItem($"sound_monster_attack_{Monster.monsterInfo.baseMonsterType}_{m_iExplosionOrder[mBombIndex]}");
        Bomb.SetExplosionPos(new(transform.Position.X, transform.Position.Z));
        GoOnStage(mPerformPos);
        GetPerformOrientation();
    }

    public void Explosion()
    {
        if (!mIsKilledBySelf || mBombIndex >= m_iExplosionOrder.Length || m_iExplosionOrder[mBombIndex] > mBombMonsterList.Count) return;
        if (m_iExplosionOrder[mBombIndex] is var entry && entry < mBombMonsterList.Count)
        {
            Log.Info("Explosion bomb!!!!!!!" + mBombIndex);
            var area = mBombMonsterList[entry];
            BombReport.Explode(Bomb, Bomb.GetExplosionPos(), area, gameObject, () => ShowCoins(area.uiBombEffLevel));
        }
        mBombIndex++;
        SoundManager.Get()?.PlayAudioItem("sound_eff_explosion_2");
    }

    void ShowCoins(int level)
    {
        if (!Table.IsUIBombEffect(Type)) return;
        Table.GetBombNumRange(Type, out int min, out int max);
        StartRoutine(AddRandomUIBombEffDelay(level, World.Current.Random.Range(min, max + 1), mBombInfo?.uiBombInterval ?? 0));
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
        if (m_iExplosionOrder.ElementAtOrDefault(step) is var entry && entry >= mBombMonsterList.Count) return;
        GameMessageSender.Get()?.SendMonsterAttractedNotice(Monster.m_iDeadPos, Monster.m_iMainId, Monster.m_iSubId, mBombMonsterList[entry].attractSpeed,
            GetExplosionFinalAims(mBombMonsterList[entry]).FindAll(monster => monster.monsterInfo.monsterGrade <= 2));
    }

    public List<ZERER_BaseMonster> GetExplosionFinalAims(MonsterBombInfo area) =>
        BombReport.Find(Bomb.GetExplosionPos(), area, area.type == BombReport.Rectangle ? Monster.GetSlotSkillPos()?.gameObject : gameObject);

    // ---- bets

    public void CalculateShowFinishBet()
    {
        showFinishBet = Table.GetFinalMultiple(Type) != 0;
        long total = showFinishBet ? bets.Take(m_iExplosionOrder.Length - 1).Sum() : 0;
        finishBet = total > SharedFrom ? (int)Math.Ceiling((float)total / SharedFrom) : 1;
    }

    public void OnStartBet() => CalculateMultipleBet();

    public void CalculateMultipleBet()
    {
        if (mBombIndex >= bets.Count) return;                   // the final step has none of its own
        int multiple = 0;
        long bet = 0;
        if (Table.GetMidMultipleBet(Type) != 0)
        {
            bet = bets[mBombIndex];
            if (showFinishBet && finishBet > 1) bet = (long)Math.Ceiling((float)bet / finishBet);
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
