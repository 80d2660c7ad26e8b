namespace Client;

/// The pets. Levels and stars count from 1; what a pet's row does not say has a default.
public sealed class ZERER_ConfigPetInfo : TConfigList<ZERER_ConfigPetInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigPetInfoItem> m_petInfoDic = [];
    readonly Dictionary<int, List<Vector3>> m_dicFollowPos = [];
    readonly Dictionary<int, List<int>> m_dicUpStarPiece = [];

    protected override void LoadContentEnd()
    {
        foreach (var row in EachUnique(m_petInfoDic, row => row.petId))
        {
            m_dicFollowPos[row.petId] = Positions.FloorPoints(row.followPos);
            m_dicUpStarPiece[row.petId] = row.upStarPiece.Ints();
        }
    }

    ZERER_ConfigPetInfoItem? Of(int petId) => m_petInfoDic.GetValueOrDefault(petId);

    public bool HasPet(int iPetId) => m_petInfoDic.ContainsKey(iPetId);
    public int GetPetPower(int petId, int petLevel) => Of(petId)?.petPower.At(petLevel - 1)?.intValue ?? 1;
    public int GetAttackCD(int petId, int petLevel) => Of(petId)?.attackCD.At(petLevel - 1)?.intValue ?? 1;
    public int GetAttackRate(int petId, int petLevel) => Of(petId)?.attackRate.At(petLevel - 1)?.intValue ?? 0;
    public float GetMoveSpeed(int petId) => Of(petId)?.moveSpeed ?? 1;
    public float GetMoveAnimSpeed(int petId) => Of(petId)?.moveAnimSpeed ?? 1;
    public float GetFollowDistance(int petId) => Of(petId)?.followDistance ?? 1;
    public float GetShotSpeed(int petId) => Of(petId)?.shotSpeed ?? 1;
    public List<Vector3>? GetFollowPos(int petId) => m_dicFollowPos.GetValueOrDefault(petId);
    public float GetMoveTime(int petId, int iNo) => Of(petId)?.randomMoveTime.At(iNo)?.floatValue ?? 100;
    public string GetPetName(int petId) => Of(petId)?.petName ?? "";
    public List<int>? GetPetUpStarPiece(int petId) => m_dicUpStarPiece.GetValueOrDefault(petId);
    public int GetPetPieceId(int petId) => Of(petId)?.pieceId ?? 0;
    public int GetPetQuality(int petId) => Of(petId)?.quality ?? 1;
    public List<ZERER_ConfigPetInfoItem> GetConfigPetInfoItemList() => [.. values];
}

public sealed class ZERER_ConfigPetInfoItem : ConfigRowAutoParse
{
    public int petId;
    public string petName = "";
    public StringList petPower = new(); // these begin with level 1
    public StringList attackCD = new(), attackRate = new();
    public float moveSpeed, moveAnimSpeed, followDistance;
    public StringList followPos = new();
    public StringList randomMoveTime = new(); // shortest, longest
    public float shotSpeed;
    public StringList upStarPiece = new();
    public int pieceId, unlockType, unlockParam;
    public string des = "";
    public int starLimit;
    public bool isChipUnlock, isPetPackage;
    public int packageId;
    public ConfigMaterialList repeatCompensate = new();
    public int quality;
    public StringList showExternal = new(), showExternalDes = new(), unlockStar = new(), petFunc = new(), petFuncUnlock = new();
    public StringList propSource = new(), petFuncEffect = new(), access = new();
    public int groupId;

    public int GetShowExternalUnlockStar(int index) => unlockStar.At(index)?.intValue ?? 999;
    public string? GetShowExternalDesc(int index) => unlockStar.At(index) == null ? null : showExternalDes.At(index)?.content;
    public List<int> GetPropSource() => propSource.Ints();
    public List<int> GetAccess() => access.Ints();

    /// Past the last level that is listed, the last one counts.
    public int GetLevelAttack(int level) => level <= 0 ? 0 : petPower.At(Math.Min(level, petPower.variables.Count) - 1)?.intValue ?? 0;
}

public sealed class ZERER_ConfigPetSkillInfo : TConfigList<ZERER_ConfigPetSkillInfoItem>
{
    const float UsualTriggerTime = .5f;

    readonly Dictionary<int, ZERER_ConfigPetSkillInfoItem> m_petSkillInfoDic = [], byRow = [];
    readonly Dictionary<int, List<ZERER_ConfigPetSkillInfoItem>> m_petSkillInfoDicByPetId = [];

    protected override void LoadContentEnd()
    {
        byRow.Clear();
        m_petSkillInfoDicByPetId.Clear();
        foreach (var row in EachUnique(m_petSkillInfoDic, row => row.skillId))
        {
            AddUnique(byRow, row.id, row);
            Append(m_petSkillInfoDicByPetId, row.petId, row);
        }
    }

    public ZERER_ConfigPetSkillInfoItem? GetSkillInfoById(int skillId) => m_petSkillInfoDic.GetValueOrDefault(skillId);
    public string GetSkillNameById(int skillId) => GetSkillInfoById(skillId)?.skillName ?? "";

    /// By the row's id, not by the skill's.
    public float GetSkillStarRateById(int skillId, int iStar) => byRow.GetValueOrDefault(skillId)?.skillStarRate.At(iStar - 1)?.floatValue ?? 0;

    public List<ZERER_ConfigPetSkillInfoItem> GetSkillInfoListByPetId(int petId) => [.. m_petSkillInfoDicByPetId.GetValueOrDefault(petId) ?? []];
    public ZERER_ConfigPetSkillInfoItem? GetSkillInfo(int iPetId, int iSkillType) => m_petSkillInfoDicByPetId.GetValueOrDefault(iPetId)?.Find(row => row.skillType == iSkillType);
    public float GetSkillDataIndex(int iPetId, int iSkillType, int index) => GetSkillInfo(iPetId, iSkillType)?.skillData.At(index)?.floatValue ?? 0;

    // When in its animation an attack strikes: 0 at its beginning, 1 at its end
    public float GetNormalAttackTriggerTime(int iPetId) => GetSkillInfo(iPetId, 1)?.attackTriggerTime ?? UsualTriggerTime;
    public float GetSkillAttackTriggerTime(int iPetId) => m_petSkillInfoDicByPetId.GetValueOrDefault(iPetId)?.Find(row => row.skillType >= 2)?.attackTriggerTime ?? UsualTriggerTime;
}

public sealed class ZERER_ConfigPetSkillInfoItem : ConfigRowAutoParse
{
    public int skillId, petId;
    public string skillName = "", skillDes = "";
    public int skillType = 1;
    public StringList skillData = new();
    public int unlockStar = 1;
    public StringList skillStarRate = new(); // begins with star 1
    public float attackTriggerTime;
    public string skillContent = "";
    public StringList skillConsume = new(); // begins with level 1
    public int passiveSkillRate, killMonsterGrade;
    public bool skillFix;

    public string GetSkillFullDesc(int level) => skillStarRate.At(level - 1) is { } rate && skillConsume.At(level - 1) is { } consume
        ? skillDes.Replace("{0}", $"{rate.floatValue}").Replace("{1}", $"{consume.floatValue}") : "";
}

/// What pets are told to do: each has a few lines of tasks, one task of a line after the other.
public sealed class ZERER_ConfigPetTaskInfo : TConfigList<ZERER_ConfigPetTaskInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigPetTaskInfoItem> m_petTaskInfoDic = [];
    readonly Dictionary<int, List<int>> m_dicPetTaskParam = [], m_dicPetTaskLineCount = [];
    readonly Dictionary<int, int> m_dicPetTaskLineLength = [];

    protected override void LoadContentEnd()
    {
        m_dicPetTaskLineLength.Clear();
        m_dicPetTaskLineCount.Clear();
        foreach (var row in EachUnique(m_petTaskInfoDic, row => row.id))
        {
            int line = GetPetTaskLineLengthKey(row.petId, row.taskLine);
            m_dicPetTaskLineLength[line] = m_dicPetTaskLineLength.GetValueOrDefault(line) + 1;
            m_dicPetTaskParam[row.id] = row.taskParam.Ints();
            if (!m_dicPetTaskLineCount.TryGetValue(row.petId, out var lines)) m_dicPetTaskLineCount[row.petId] = lines = [];
            if (!lines.Contains(row.taskLine)) lines.Add(row.taskLine);
        }
    }

    public int GetPetTaskLineLengthKey(int petId, int petTaskLine) => petId * 100 + petTaskLine;
    public int GetPetTaskLineLength(int petId, int petTaskLine) => m_dicPetTaskLineLength.GetValueOrDefault(GetPetTaskLineLengthKey(petId, petTaskLine));
    public List<int> GetPetTaskParam(int petTaskId) => m_dicPetTaskParam.GetValueOrDefault(petTaskId) ?? [];
    public List<int> GetPetTaskLine(int petId) => m_dicPetTaskLineCount.GetValueOrDefault(petId) ?? [];

    /// Past its end a line stays at its last task.
    public PetTaskInfoVo? GetPetTaskInfoByPetId(int petId, int taskLine, int taskLineIndex)
    {
        var length = GetPetTaskLineLength(petId, taskLine);
        var wanted = Math.Min(taskLineIndex, length - 1);
        var row = values.Find(row => row.petId == petId && row.taskLine == taskLine && row.taskLineIndex == wanted);
        return row == null ? null : new PetTaskInfoVo { petTaskInfo = row, petTaskParam = GetPetTaskParam(row.id), petTaskLineLength = length };
    }

    /// How far the pet has come on each line, from line 0 on.
    public Dictionary<int, PetTaskInfoVo> GetPetTaskInfoListByPetId(int petId, List<int> taskLineIndex)
    {
        var tasks = new Dictionary<int, PetTaskInfoVo>();
        for (var line = 0; line < taskLineIndex.Count; line++)
            if (GetPetTaskInfoByPetId(petId, line, taskLineIndex[line]) is { } task) tasks[line] = task;
        return tasks;
    }
}

public sealed class PetTaskInfoVo
{
    public required ZERER_ConfigPetTaskInfoItem petTaskInfo;
    public required List<int> petTaskParam;
    public required int petTaskLineLength;
}

public sealed class ZERER_ConfigPetTaskInfoItem : ConfigRowAutoParse
{
    public int petId;
    public int taskLine; // from 0
    public int taskLineIndex; // from 0
    public int taskId;
    public StringList taskParam = new();
    public int taskAward;
}

/// Where pets can be sent for a while, and what each is worth there.
public sealed class ZERER_ConfigPetDispatchInfo : TConfigList<ZERER_ConfigPetDispatchInfoItem>
{
    public const int DEAULT_ID = 1001;

    readonly Dictionary<int, ZERER_ConfigPetDispatchInfoItem> m_petDispatchInfoDic = [];

    protected override void LoadContentEnd() => Unique(m_petDispatchInfoDic, row => row.id);

    public ZERER_ConfigPetDispatchInfoItem? GetDispatchInfoById(int id) => m_petDispatchInfoDic.GetValueOrDefault(id);
    public int GetDispatchTimeById(int id) => GetDispatchInfoById(id)?.dispatchTime ?? 0;

    public int GetDispatchValue(int petLevel, int petQuality, int id) =>
        GetDispatchInfoById(id)?.petQualityScore.At(petQuality - 1) is { } scores ? CellText.Int(scores.content.Split('-').ElementAtOrDefault(petLevel - 1)) : 0;
}

public sealed class ZERER_ConfigPetDispatchInfoItem : ConfigRowAutoParse
{
    public int dispatchTime;
    public StringList petQualityScore = new(); // for each quality "level 1-level 2-..."
    public int bigRewardTime;
}

public sealed class ZERER_ConfigPetDispatchTeamInfo : TConfigList<ZERER_ConfigPetDispatchTeamInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigPetDispatchTeamInfoItem> m_petDispatchTeamInfoDic = [];

    protected override void LoadContentEnd() => Unique(m_petDispatchTeamInfoDic, row => row.id);

    public ZERER_ConfigPetDispatchTeamInfoItem? GetDispatchInfoById(int id) => m_petDispatchTeamInfoDic.GetValueOrDefault(id);
    public ZERER_ConfigPetDispatchTeamInfoItem? GetDispatchInfoByExploreValue(int value) =>
        values.Find(row => row.score.variables is [var lowest, var highest, ..] && lowest.intValue <= value && value <= highest.intValue);
}

public sealed class ZERER_ConfigPetDispatchTeamInfoItem : ConfigRowAutoParse
{
    public int star;
    public StringList score = new();
    public ConfigMaterialList freeReward = new();
    public float bigRewardRate, showBigRewardRate;
    public ConfigMaterialList bigReward = new(), loseReward = new();
    public float openRateLow, openRateHigh;
    public int openMoneyNumLow, openMoneyNumHigh;
}
