using System.Collections;

namespace Client;

/// Owns what lies on the field until it has flown to its seat. Drops count the battle's frames; what flies moves once in each
/// frame of the screen, after its seat has.
[Place(Places.Ordinary + 1)]
public sealed class GamePropManager : GameContainManager<GamePropManager>
{
    public const int m_iInteralFrame = 20;

    public readonly ClassObjectPool<ZERER_Gold3D> mClassGoldPool = new();
    public readonly ClassObjectPool<ZERER_Prop3D> mClassItemPool = new();
    public readonly ClassObjectPool<PropGeneralInfo> classPropGeneralInfoPool = new();
    public readonly List<PropGeneralInfo> killPropList = [];
    public readonly List<ZERER_PropBase> mPropList = [];
    [NotAuthored] public int m_iCheckUpdate;
    bool picturesAsked;

    /// The local player's heaps of gold so far, and of how many the first coin has come to him.
    [NotAuthored] public int ownGoldThrown, ownGoldCome;

    public GameObject m_propContain { get; private set; } = null!;
    public readonly GoldFlights flights = new();
    internal int propCount => mPropList.Count;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        m_propContain = new GameObject("propContain", transform);
    }

    // ---- drops

    public PropGeneralInfo GetIdlePropGeneralInfo()
    {
        var record = classPropGeneralInfoPool.New();
        record.Rest();
        return record;
    }

    public void CreateProp(PropGeneralInfo record)
    {
        ZERER_PropBase drop = record.iPropId == 0 ? mClassGoldPool.New() : mClassItemPool.New();
        mPropList.Add(drop);
        drop.SetDropPropInfo(record);
    }

    /// For scripts that want several to begin together.
    public void AddKillDrop(PropGeneralInfo record) => killPropList.Add(record);

    public void ReleaseKillDrop()
    {
        foreach (var record in killPropList) CreateProp(record);
        killPropList.Clear();
    }

    /// For developers: a pile at a fixed place of the beach.
    public void ShowDropTest()
    {
        var record = GetIdlePropGeneralInfo();
        (record.position, record.iPropNum, record.m_iGoldNumWithoutTax, record.iBetValue) = (new(-26, 0, 16), 225, 225, 10000);
        (record.iMonsterType, record.iMainID, record.iSubID, record.m_bIsDelayShow, record.m_iExtraData) = (315, 17, 3, false, 0);
        CreateProp(record);
    }

    /// For scripts. It ends with its scene.
    public void Destroy() { }

    public override string ToString() =>
        $"goldPool:{mClassGoldPool.count};itemPool={mClassItemPool.count};propGenPool={classPropGeneralInfoPool.count};killProp={killPropList.Count}";

    public void ResetPropTarget(int seat)
    {
        foreach (var drop in mPropList)
            if (drop.generalInfo.iPos == seat) drop.ResetTarget(seat);
    }

    public override void OnUpdate()
    {
        bool pickAll = ++m_iCheckUpdate % m_iInteralFrame == 0;
        for (int i = 0; i < mPropList.Count; i++)
        {
            var drop = mPropList[i];
            drop.Update();
            if (pickAll) drop.PickUp();
            if (drop.m_iDropPropStatus != ZERER_PropBase.PROP_STATUS.DESTROY) continue;
            mPropList.RemoveAt(i--);
            classPropGeneralInfoPool.Release(drop.generalInfo);
            if (drop is ZERER_Gold3D gold) mClassGoldPool.Release(gold);
            else mClassItemPool.Release((ZERER_Prop3D)drop);
        }
    }

    public override void OnLateFrame()
    {
        flights.Advance(Time.Delta);
        if (flights.Count > 0 && !picturesAsked)
        {
            picturesAsked = true;
            if (ResLoader.TryLoadPrefabInstance("GoldFlights_prefab", m_propContain.transform, false) is { } pictures) flights.Show(pictures);
        }
        flights.Draw(Time.Delta);
    }

    // ---- what explosions leave

    /// A pile of coins. `onlyShow`: the money is told of elsewhere.
    public void AddDropColdEff(int seat, int monsterType, int effectType, int num, int bet, bool onlyShow, bool displayGoldNum, Vector3 position, bool showEffect)
    {
        var record = GetIdlePropGeneralInfo();
        (record.position, record.iPos, record.iPropNum, record.m_iGoldNumWithoutTax, record.iBetValue) = (position, seat, num, num, bet);
        (record.m_bDisplayGoldNum, record.m_iExtraData, record.m_iShowLayer, record.iMonsterType) = (displayGoldNum, onlyShow ? 6 : 0, 3, monsterType);
        CreateProp(record);
        if (showEffect) GameHitEffectManager.Get()?.AddMoneyEff(position, effectType, seat);
    }

    /// Piles in a ring, one a frame.
    public void RandomAddDropColdEff(int seat, int monsterType, int effectType, int fishBet, int bet, bool onlyShow, int pileCount, Vector3 center)
    {
        if (pileCount > 0) StartRoutine(AddDropGoldWait(seat, monsterType, effectType, Piles((long)fishBet * bet, pileCount), fishBet > 0 && bet > 0, onlyShow, center));
    }

    /// Whole hundreds of about the same size; the last takes the rest. Without money to share they are piles of 20.
    internal static int[] Piles(long total, int count)
    {
        var piles = new int[count];
        Array.Fill(piles, 20);
        if (total <= 0) return piles;
        double share = 1;
        long rest = total;
        for (int i = 0; i < count - 1; i++)
        {
            double part = share / (count - i) * World.Current.Random.Range(.5f, 1.5f);
            piles[i] = (int)Math.Min((long)(total / 100 * part) * 100, int.MaxValue);
            rest -= piles[i];
            share -= part;
        }
        piles[^1] = (int)Math.Clamp(rest, 0, int.MaxValue);
        return piles;
    }

    public IEnumerator AddDropGoldWait(int seat, int monsterType, int effectType, int[] piles, bool displayGoldNum, bool onlyShow, Vector3 center)
    {
        var random = World.Current.Random;
        float start = random.Range(0, MathF.Tau), step = MathF.Tau / piles.Length;
        for (int i = 0; i < piles.Length; i++)
        {
            int radius = random.Range(3, 6);
            float angle = start + step * i + random.Range(0, step / 2);
            AddDropColdEff(seat, monsterType, effectType, piles[i], 1, onlyShow, displayGoldNum, center + new Vector3(MathF.Cos(angle) * radius, 0, MathF.Sin(angle) * radius), true);
            yield return WaitEndOfFrame.Instance;
        }
    }

    /// Coins burst somewhere over the picture, and the battle's window writes how much.
    public void RandomAddUIBombEff(int effectType, int monsterType, int bet) => Tasks.Watch(AddUIBombEff(effectType, monsterType, bet));

    static async Task AddUIBombEff(int effectType, int monsterType, int bet)
    {
        var burst = await ResLoader.LoadPrefabInstanceAsync($"eff_jinbi_baokai_{effectType}_UI_prefab", null, true);
        if (burst == null) return;
        var random = World.Current.Random;
        var place = new Vector3(random.Range(-660, 660), random.Range(-440, 440), 0);
        burst.transform.SetParent(UIManager.UI_CAMERA_EFFECT_CANVAS, keepWorld: false);
        (burst.transform.LocalPosition, burst.transform.LocalScale) = (place, Vector3.One);
        int betLevel = ZERER_Config.Get()?.monsterInfo.GetMonsterBetLevel(monsterType) ?? 0;
        UIManager.Get()?.FindWindow("UIBattleWindow")?.CallFunc("ShowGoldAppearUIPosEfx", random.Range(1, 10) * 10, place, betLevel, bet);
    }
}
