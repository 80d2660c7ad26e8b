namespace Client;

/// The monsters, by their type.
public sealed class ZERER_ConfigMonsterInfo : TConfigList<ZERER_ConfigMonsterInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMonsterInfoItem> m_dicMonsterAttri = [];

    protected override void LoadContentEnd() => Unique(m_dicMonsterAttri, row => row.monsterType);

    ZERER_ConfigMonsterInfoItem? Of(int iMonsterType) => m_dicMonsterAttri.GetValueOrDefault(iMonsterType);

    public ZERER_ConfigMonsterInfoItem? FindMonsterInfo(int monsterType) => Of(monsterType);
    public ZERER_ConfigMonsterInfoItem? GetMonsterInfoByType(int iMonsterType) => Of(iMonsterType);
    public bool IfExistMonsterInfo(int iMonsterType) => m_dicMonsterAttri.ContainsKey(iMonsterType);
    public int GetClassType(int iMonsterType) => Of(iMonsterType)?.classType ?? 0;
    public int GetBaseMonsterType(int iMonsterType) => Of(iMonsterType)?.baseMonsterType ?? 0;
    public int GetMonsterGoldNum(int iMonsterType) => Of(iMonsterType)?.goldNum ?? 0;
    public int GetMonsterGoldInLockStatus(int iMonsterType) => GetMonsterGoldNum(iMonsterType);
    public int GetMonsterGoldNumWithTax(int iMonsterType) => Of(iMonsterType)?.GetMonsterGoldNumWithTax() ?? 0;
    public int GetMonsterMinGoldNum(int iMonsterType) => Of(iMonsterType)?.goldNumShow.At(1)?.intValue ?? 0;
    public int GetMonsterMinGoldNumShow(int iMonsterType) => Of(iMonsterType)?.goldNumShow.variables.Take(2).LastOrDefault()?.intValue ?? 0;
    public int GetMonsterGrade(int iMonsterType) => Of(iMonsterType)?.monsterGrade ?? 0;
    public int GetMonsterBossLevel(int iMonsterType) => Of(iMonsterType)?.bossLevel ?? 0;
    public float GetMonsterMoveSpeed(int iMonsterType) => Of(iMonsterType)?.moveSpeed ?? 0;
    public float GetMonsterMoveAnimSpeed(int iMonsterType) => Of(iMonsterType)?.moveAnimSpeed ?? 1;
    public string GetMonsterName(int iMonsterType) => Of(iMonsterType)?.monsterName ?? "";
    public float GetMonsterHpHeight(int iMonsterType) => Of(iMonsterType)?.hpHeight ?? 0;
    public Vector2 GetMonsterSelectOffset(int iMonsterType) => Of(iMonsterType)?.GetSelectedOffset() ?? default;
    public int GetMonsterAddMoneyEff(int iMonsterType) => Of(iMonsterType)?.addMoneyEff ?? 0;
    public int GetSpeakRate(int iMonsterType) => Of(iMonsterType)?.speakRate ?? 0;
    public int GetSpeakTime(int iMonsterType) => Of(iMonsterType)?.speakTime ?? 100;
    public int GetMonsterBetLevel(int iMonsterType) => Of(iMonsterType)?.betLevel ?? 1;
    public int GetMonsterBombGoldUIGrade(int iMonsterType) => Of(iMonsterType)?.bombGoldUI ?? 1;
    public int GetMonsterBombUIEffectGrade(int iMonsterType) => Of(iMonsterType)?.bombUIEffect ?? 0;
    public int GetBossPerformType(int iMonsterType) => Of(iMonsterType)?.bossPerformType ?? 0;
    public string GetMonsterDescribe(int iMonsterType) => Of(iMonsterType)?.describe.Lines() is { Length: > 0 } lines ? lines : $"{iMonsterType}";
    public bool HasAppearAnime(int iMonsterType) => Of(iMonsterType)?.hasAppearAnime == 1;
    public bool HasAttackAnime(int iMonsterType) => Of(iMonsterType)?.hasAttackAnime == 1;
    public bool HasHurtAnime(int iMonsterType) => Of(iMonsterType)?.hasHurtAnime == 1;
    public bool IsStopAutoAttack(int iMonsterType) => Of(iMonsterType)?.deathStopAutoAttack == 1;
    public bool CanUseBossSkill(int iMonsterType) => Of(iMonsterType)?.CanUseBossSkill() == true;

    public bool IsRandMonster(int iMonsterType) => GetMonsterGrade(iMonsterType) == 3;
    public bool IsSpecialMonster(int iMonsterType) => GetMonsterGrade(iMonsterType) > 4;
    public bool IsAvoidBombDamageMonster(int iMonsterType) => GetMonsterGrade(iMonsterType) > 2;
    public bool IsBulletMonster(int iMonsterType) => GetMonsterGrade(iMonsterType) == 7;
    public bool IsBossMonster(int iMonsterType) => GetMonsterGrade(iMonsterType) == 8;
    public bool IsUIMonster(int iMonsterType) => GetMonsterGrade(iMonsterType) == 6;
    public bool IsPerformMonster(int iMonsterType) => GetMonsterGrade(iMonsterType) == 5;
    public bool NeedExtraGoldMonester(int iMonsterType) => GetMonsterGrade(iMonsterType) is 8 or 3;

    public int CheckGradeByName(string monsterName) => values.Find(row => row.monsterName == monsterName)?.monsterGrade ?? 0;
    public int GetTypeByName(string monsterName) => values.Find(row => row.monsterName == monsterName)?.monsterType ?? 0;

    // Lists for the panels, each made anew

    static int Shown(ZERER_ConfigMonsterInfoItem row) => row.goldNumShow.At(0)?.intValue ?? 0;

    public List<ZERER_ConfigMonsterInfoItem> GetNormalMonsterList() => [.. values.Where(row => row.IsNormalMonster()).OrderByDescending(row => row.goldNum)];
    public List<ZERER_ConfigMonsterInfoItem> GetAwardMonsterList() => [.. values.Where(row => row.IsAwardMonster()).OrderByDescending(row => row.goldNum)];
    public List<ZERER_ConfigMonsterInfoItem> GetEliteMonsterList() => [.. values.Where(row => row.IsEliteMonster()).OrderBy(row => row.goldNum).ThenByDescending(Shown)];
    public List<ZERER_ConfigMonsterInfoItem> GetPerformMonsterList() => [.. values.Where(row => row.IsPerformMonster()).OrderByDescending(Shown)];
    public List<ZERER_ConfigMonsterInfoItem> GetSpecialMonsterList() => [.. values.Where(row => row.monsterGrade is 6 or 7).OrderByDescending(Shown)];
    public List<ZERER_ConfigMonsterInfoItem> GetBossMonsterList() => [.. values.Where(row => row.monsterGrade > 7).OrderByDescending(Shown)];
    public List<ZERER_ConfigMonsterInfoItem> GetAllMonsterList() => [.. values];
    public List<ZERER_ConfigMonsterInfoItem> GetAllMonsterListOrderBy() => [.. values.OrderByDescending(row => row.monsterType)];

    public List<ZERER_ConfigMonsterInfoItem> GetRoomMonsterList(int iRoomId, int minGrade) =>
        [.. (ZERER_Config.Get()?.roomInfo.GetFishList(iRoomId) ?? []).Select(Of).OfType<ZERER_ConfigMonsterInfoItem>().Where(row => row.monsterGrade >= minGrade)
            .OrderByDescending(row => row.monsterGrade).ThenByDescending(row => row.goldNum).ThenByDescending(Shown)];

    /// Of 50 and more a tenth goes.
    internal static int AfterTax(int gold) => gold < ZERER_GameGlobalParam.m_iNeedTaxFishGold ? gold : gold - gold / ZERER_GameGlobalParam.m_iTaxFishPercent;
}

public sealed class ZERER_ConfigMonsterInfoItem : ConfigRowAutoParse
{
    public int monsterType, baseMonsterType;
    public int classType; // 4: a world boss
    public int goldNum;
    public string monsterName = "";
    public int monsterGrade; // 1 normal, 2 award, 3 elite, 5 perform, 6 window, 7 bullet, 8 boss
    public float moveSpeed;
    public int hasAppearAnime, hasAttackAnime;
    public int hasHurtAnime; // without it the monster never flinches
    public int addMoneyEff;
    public float hpHeight;
    public StringList selectOffset = new(); // "x,y,z"
    public StringList goldNumShow = new(); // the usual value, then the least
    public float moveAnimSpeed = 1;
    public StringList describe = new();
    public int speakRate; // percent
    public int speakTime = 30; // in units of 20 logic steps
    public int isBossMonster, isUIMonster, isBombMonster;
    public int isBulletMonster; // 1: counts as one when targets are switched
    public int bombGoldUI, bombUIEffect, betLevel;
    public int deathDelayDestroy; // frames
    public int deathStopAutoAttack; // 1: with the same flag of the room
    public int hurtCount; // flinches at every n-th hit; 0: never
    public int weakCount; // the same for hits by skills
    public float appearTipDistance, appearIntervalTime, appearTipTime;
    public int appearTipPriority, deathSoundEff;
    public int exitTime; // frames
    public int exitEffLevel, appearTipUILevel, appearEffLevel, bossPerformType, hpNum, broadcastLevel, fragmentDrop;
    public int appearSound, specialIdleSound, specialIdleInterval, TurnTableSoundIndex;
    public float hurtMove, hurtHigh, weakMove, weakHigh;
    public List<float> deadPlay = []; // how the dead body flies off
    public int bossLevel; // 0: no boss
    public int canUseBossSkill;

    public bool IsNormalMonster() => monsterGrade == 1;
    public bool IsAwardMonster() => monsterGrade == 2;
    public bool IsEliteMonster() => monsterGrade == 3;
    public bool IsPerformMonster() => monsterGrade == 5;
    public bool IsUIMonster() => monsterGrade == 6;
    public bool IsBulletMonster() => monsterGrade == 7;
    public bool IsBossMonster() => monsterGrade == 8;
    public bool IsSpecialMonster() => monsterGrade > 4;
    public bool IsWorldBoss() => classType == 4;
    public bool IsShowBulletMonster() => isBulletMonster == 1;
    public bool IsHasHurtAnim() => hasHurtAnime == 1;
    public bool IsHasAppearAnimation() => hasAppearAnime == 1;
    public bool CanUseBossSkill() => canUseBossSkill == 1 && bossLevel > 0;
    public int GetBossLevel() => bossLevel;
    public int GetMonsterGoldNumWithTax() => ZERER_ConfigMonsterInfo.AfterTax(goldNum);
    public int GetSpeakTimeByFrameCount() => speakTime * 20;
    public Vector2 GetSelectedOffset() => selectOffset.At(0)?.vectorValue is { } offset ? new(offset.X, offset.Y) : default;
}

/// One explosion of a monster: the kind of its area and that one's sizes.
public sealed class MonsterBombInfo
{
    public int type; // 0 circle, 1 sector, 2 rectangle
    public float data1, data2, data3, attractSpeed;
    public int uiBombEffLevel;
}

/// Monsters whose death explodes, once or several times.
public sealed class ZERER_ConfigMonsterBombInfo : TConfigList<ZERER_ConfigMonsterBombInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMonsterBombInfoItem> m_dicMonsterBombInfo = [];
    readonly Dictionary<int, List<MonsterBombInfo>> m_dicBombInfoList = [];

    protected override void LoadContentEnd()
    {
        m_dicBombInfoList.Clear();
        foreach (var row in EachUnique(m_dicMonsterBombInfo, row => row.monsterType))
        {
            var (size1, size2) = (row.bombData1.Floats(), row.bombData2.Floats());
            var (size3, speed, level) = (row.bombData3.WholeNumbers(), row.attractSpeed.WholeNumbers(), row.uiBombEffLevel.WholeNumbers());
            m_dicBombInfoList[row.monsterType] = [.. row.bombType.WholeNumbers().Select((type, i) => new MonsterBombInfo
            {
                type = type, data1 = size1.ElementAtOrDefault(i), data2 = size2.ElementAtOrDefault(i), data3 = size3.ElementAtOrDefault(i),
                attractSpeed = speed.ElementAtOrDefault(i), uiBombEffLevel = level.ElementAtOrDefault(i),
            })];
        }
    }

    public ZERER_ConfigMonsterBombInfoItem? FindBombInfoItem(int monsterType) => m_dicMonsterBombInfo.GetValueOrDefault(monsterType);
    public List<MonsterBombInfo>? GetBombInfoList(int iMonsterType) => m_dicBombInfoList.GetValueOrDefault(iMonsterType);

    // As they stand in their columns, also those beyond the last explosion.
    public List<int> GetBombTypeData(int iMonsterType) => FindBombInfoItem(iMonsterType)?.bombType.WholeNumbers() ?? [];
    public List<int> GetUIBombEffLevel(int iMonsterType) => FindBombInfoItem(iMonsterType)?.uiBombEffLevel.WholeNumbers() ?? [];
    public List<float> GetBombData1(int iMonsterType) => FindBombInfoItem(iMonsterType)?.bombData1.Floats() ?? [];
    public List<float> GetBombData2(int iMonsterType) => FindBombInfoItem(iMonsterType)?.bombData2.Floats() ?? [];
    public List<float> GetBombData3(int iMonsterType) => FindBombInfoItem(iMonsterType)?.bombData3.WholeNumbers().ConvertAll(size => (float)size) ?? [];
    public float GetAttractSpeed(int iMonsterType, int bombIndex) => GetBombInfoList(iMonsterType)?.ElementAtOrDefault(bombIndex)?.attractSpeed ?? 2;

    public int GetDestoryTime(int iMonsterType) => FindBombInfoItem(iMonsterType)?.destroyTime ?? 0;
    public int GetCardIDTime(int iMonsterType) => FindBombInfoItem(iMonsterType)?.cardID ?? 0;
    public int GetAbnormalType(int iMonsterType) => FindBombInfoItem(iMonsterType)?.abnormalType ?? 0;
    public bool HasAbnormal(int iMonsterType) => GetAbnormalType(iMonsterType) != 0;
    public int GetBombEffLevel(int iMonsterType) => FindBombInfoItem(iMonsterType)?.bombEffLevel ?? 1;
    public int GetAppearType(int iMonsterType) => FindBombInfoItem(iMonsterType)?.appearType ?? 0;
    public float GetPerformCameraTime(int iMonsterType) => FindBombInfoItem(iMonsterType)?.performCameraTime ?? 3.5f;
    public int GetSettleShowType(int iMonsterType) => FindBombInfoItem(iMonsterType)?.settleShowType ?? 0;
    public bool IsUIBombEffect(int iMonsterType) => FindBombInfoItem(iMonsterType)?.uiBombEffect == 1;
    public int GetMidMultipleBet(int iMonsterType) => FindBombInfoItem(iMonsterType)?.midMultipleBet ?? 0;
    public int GetFinalMultiple(int iMonsterType) => FindBombInfoItem(iMonsterType)?.finalMultipleBet ?? 0;

    public void GetBombNumRange(int iMonsterType, out int min, out int max) =>
        (min, max) = FindBombInfoItem(iMonsterType)?.bombNumRange switch { [var least, var most, ..] => (least, most), [var one] => (one, one), _ => (0, 0) };
}

public sealed class ZERER_ConfigMonsterBombInfoItem : ConfigRowAutoParse
{
    public int monsterType, cardID;
    public StringList bombType = new(); // these lists have an entry for each explosion
    public StringList bombData1 = new(), bombData2 = new(), bombData3 = new(), attractSpeed = new(), uiBombEffLevel = new();
    public int destroyTime; // frames
    public int abnormalType; // what the hit monsters suffer; 0: nothing
    public List<int> bombNumRange = [];
    public int bombEffLevel, appearType, settleShowType;
    public float performCameraTime;
    public int uiBombEffect; // 1: every explosion shows on screen too
    public int switchBGM;
    public float uiBombInterval;
    public int midMultipleBet, finalMultipleBet;
}

public sealed class ZERER_ConfigMonsterAttackInfo : TConfigList<ZERER_ConfigMonsterAttackInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMonsterAttackInfoItem> m_dicMonsterAttackInfo = [];

    protected override void LoadContentEnd()
    {
        foreach (var row in values) row.OnDataLoaded();
        Unique(m_dicMonsterAttackInfo, row => row.monsterType);
    }

    public ZERER_ConfigMonsterAttackInfoItem? FindAttackInfo(int monaterType) => m_dicMonsterAttackInfo.GetValueOrDefault(monaterType);
    public bool HasAttackInfo(int iMonsterType) => m_dicMonsterAttackInfo.ContainsKey(iMonsterType);
    public float GetMonsterAttackDistance(int iMonsterType) => FindAttackInfo(iMonsterType)?.attackDistance ?? 0;
    public float GetMonsterPursueDistnace(int iMonsterType) => FindAttackInfo(iMonsterType)?.pursueDistance ?? 0;
    public float GetMonsterPursueRange(int iMonsterType) => FindAttackInfo(iMonsterType)?.pursueRange ?? 0;
    public int GetAttackType(int iMonsterType) => FindAttackInfo(iMonsterType)?.attackType ?? 0;
    public float GetAttackTriggerTime(int iMonsterType) => FindAttackInfo(iMonsterType)?.attackTriggerTime ?? 0;
    public int GetNetType(int iMonsterType) => FindAttackInfo(iMonsterType)?.netType ?? 0;
}

public sealed class ZERER_ConfigMonsterAttackInfoItem : ConfigRowAutoParse
{
    public int monsterType;
    public float attackDistance = 0.2f, attackDistanceMin, pursueDistance = 1, pursueRange = 1;
    public int attackType;
    public float attackTriggerTime = 0.6f, attackOffsetX, attackOffsetY;
    public List<int> attackAreaType = [];
    public StringList attackDatas = new(); // for each skill the sizes of its area: "a,b,c"
    public int netType;

    readonly List<List<float>> mAttackDataList = [];

    public Vector2 vec2Offset => new(attackOffsetX, attackOffsetY);

    /// A skill with a size that is no number is left out, and later ones move up.
    public void OnDataLoaded()
    {
        mAttackDataList.Clear();
        foreach (var skill in attackDatas.variables)
        {
            string[] sizes = skill.content.Split(',');
            if (sizes.All(size => CellText.TryFloat(size, out _))) mAttackDataList.Add([.. from size in sizes select CellText.Float(size)]);
        }
    }

    // Skills past the end are like the last one.
    public int GetAttackAreaType(int areaType) => attackAreaType is [] ? 0 : attackAreaType[Math.Min(areaType, attackAreaType.Count - 1)];
    public List<float> GetAttackData(int iSkillIndex) => mAttackDataList is [] ? [] : mAttackDataList[Math.Min(iSkillIndex, mAttackDataList.Count - 1)];
}

public sealed class ZERER_ConfigMonsterAttackAreaInfo : TConfigList<ZERER_ConfigMonsterAttackAreaInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMonsterAttackAreaInfoItem> m_dicMonsterAttackAreaInfo = [];
    readonly Dictionary<int, List<float>> m_dicAttackDatas = [];

    protected override void LoadContentEnd()
    {
        m_dicAttackDatas.Clear();
        foreach (var row in EachUnique(m_dicMonsterAttackAreaInfo, row => row.areaNo))
            m_dicAttackDatas[row.areaNo] = row.attackDatas.Floats();
    }

    ZERER_ConfigMonsterAttackAreaInfoItem? Of(int areaNo) => m_dicMonsterAttackAreaInfo.GetValueOrDefault(areaNo);

    public bool HasAttackInfo(int iAreaNo) => m_dicMonsterAttackAreaInfo.ContainsKey(iAreaNo);
    public Vector2 GetAttackOffset(int iAreaNo) => Of(iAreaNo) is { } row ? new(row.attackOffsetX, row.attackOffsetY) : default;
    public float GetAttackRot(int iAreaNo) => Of(iAreaNo)?.attackRot ?? 0;
    public int GetAttackAreaType(int iAreaNo) => Of(iAreaNo)?.attackAreaType ?? 0;
    public List<float> GetAttackData(int iAreaNo) => m_dicAttackDatas.GetValueOrDefault(iAreaNo) ?? [];
    public float GetAttackData(int iAreaNo, int iNo) => GetAttackData(iAreaNo).ElementAtOrDefault(iNo);
}

public sealed class ZERER_ConfigMonsterAttackAreaInfoItem : ConfigRowAutoParse
{
    public int areaNo;
    public float attackOffsetX, attackOffsetY, attackRot;
    public int attackAreaType = 1;
    public StringList attackDatas = new();
}

/// How monsters that come together stand and move. Members count from 0.
public sealed class ZERER_ConfigMonsterGroupInfo : TConfigList<ZERER_ConfigMonsterGroupInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMonsterGroupInfoItem> m_dicMonsterGroupAttri = [];
    readonly Dictionary<int, List<Vector3>> m_dicOffSet = [];

    protected override void LoadContentEnd()
    {
        foreach (var row in EachUnique(m_dicMonsterGroupAttri, row => row.groupId)) m_dicOffSet[row.groupId] = Positions.FloorPoints(row.offSet);
    }

    public bool HasMonsterGroup(int iGroupId) => m_dicMonsterGroupAttri.ContainsKey(iGroupId);
    public Vector2 GetMonsterOffSet(int iGroupId, int iPos) => (m_dicOffSet.GetValueOrDefault(iGroupId)?.ElementAtOrDefault(iPos) ?? default) is var place ? new(place.X, place.Z) : default;
    public float GetMonsterMoveAnimSpeed(int iGroupId, int iPos) => m_dicMonsterGroupAttri.GetValueOrDefault(iGroupId)?.groupMoveAnimSpeed.At(iPos)?.floatValue ?? -1;
    public int GetMonsterNums(int iGroupId) => m_dicOffSet.GetValueOrDefault(iGroupId)?.Count ?? 0;
    public int GetMonsterOffsetNum(int iGroupId) => GetMonsterNums(iGroupId);
    public float GetGroupMoveSpeed(int iGroupId) => m_dicMonsterGroupAttri.GetValueOrDefault(iGroupId)?.groupMoveSpeed ?? 0;
}

public sealed class ZERER_ConfigMonsterGroupInfoItem : ConfigRowAutoParse
{
    public int groupId;
    public StringList offSet = new();
    public float groupMoveSpeed;
    public StringList groupMoveAnimSpeed = new();
    public string groupName = "";
}

/// The sounds of a monster; "0" is none.
public sealed class ZERER_ConfigMonsterSoundInfo : TConfigList<ZERER_ConfigMonsterSoundInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMonsterSoundInfoItem> m_dicMonsterSoundInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicMonsterSoundInfo, row => row.monsterBaseType);

    public ZERER_ConfigMonsterSoundInfoItem? FindSoundInfo(int monsterBaseType) => m_dicMonsterSoundInfo.GetValueOrDefault(monsterBaseType);
    public bool CheckIsSoundOverride(string? sound) => sound is not (null or "" or "0");

    public bool TryGetSoundAppear(int iMonsterBaseType, out string sSoundName) => Given(FindSoundInfo(iMonsterBaseType)?.appear, out sSoundName);
    public bool TryGetSoundHurt(int iMonsterBaseType, out string sSoundName) => Given(FindSoundInfo(iMonsterBaseType)?.hurt, out sSoundName);
    public bool TryGetSoundDead(int iMonsterBaseType, out string sSoundName) => Given(FindSoundInfo(iMonsterBaseType)?.dead, out sSoundName);
    public bool TryGetSoundExit(int iMonsterBaseType, out string sSoundName) => Given(FindSoundInfo(iMonsterBaseType)?.exit, out sSoundName);

    public bool TryGetSoundAttack(int iMonsterBaseType, int iAttackIndex, out string sSoundName) =>
        Given(FindSoundInfo(iMonsterBaseType)?.AttackOf(iAttackIndex), out sSoundName);

    public bool TryGetSoundAttackNet(int iMonsterBaseType, int iAttackIndex, out string sSoundName) =>
        Given(FindSoundInfo(iMonsterBaseType) is { } row ? iAttackIndex switch { 0 => row.attackNet0, 1 => row.attackNet1, 2 => row.attackNet2, _ => "" } : "", out sSoundName);

    bool Given(string? sound, out string name) => (name = CheckIsSoundOverride(sound) ? sound! : "") != "";
}

public sealed class ZERER_ConfigMonsterSoundInfoItem : ConfigRowAutoParse
{
    public int monsterBaseType;
    public string appear = "", hurt = "", dead = "", exit = "", attack0 = "", attackNet0 = "", attack1 = "", attackNet1 = "";
    public string attack2 = "", attackNet2 = "";

    internal string AttackOf(int index) => index switch { 0 => attack0, 1 => attack1, 2 => attack2, _ => "0" };

    /// Here an empty name counts as a sound; only "0" is none.
    public bool GetAttack(int iAttackIndex, ref string sSoundName)
    {
        if (AttackOf(iAttackIndex) is var sound and not "0") sSoundName = sound;
        else return false;
        return true;
    }
}

/// What monsters are worth in particular rooms.
public sealed class ZERER_ConfigMonsterBetInfo : TConfigList<ZERER_ConfigMonsterBetInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMonsterBetInfoItem> m_dicMonsterBetInfo = [];
    readonly Dictionary<(int Monster, int Room), int> gold = [];

    protected override void LoadContentEnd()
    {
        gold.Clear();
        foreach (var row in EachUnique(m_dicMonsterBetInfo, row => row.monsterType))
            foreach (var (room, worth) in row.roomId.Ints().Zip(row.goldNum.Ints())) AddUnique(gold, (row.monsterType, room), worth, row);
    }

    public int GetMonsterGoldNum(int iMonsterType, int iRoomId) => gold.GetValueOrDefault((iMonsterType, iRoomId), -1);
    public int GetMonsterGoldNumWithTax(int iMonsterType, int iRoomId) => ZERER_ConfigMonsterInfo.AfterTax(GetMonsterGoldNum(iMonsterType, iRoomId));
}

public sealed class ZERER_ConfigMonsterBetInfoItem : ConfigRowAutoParse
{
    public int monsterType;
    public StringList goldNum = new(); // for the room at the same place
    public StringList roomId = new();
}
