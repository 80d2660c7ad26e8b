/*
 * Supplies the texts that players read: interface texts, chat phrases, dialogues, guide hints,
 * help pages and random nicknames. The chat, help and nickname tables prepare their lookups in
 * LoadContentEnd, and the guide hints are searched row by row. A dialogue group stores only ids
 * and fetches the dialogues from the dialogue table through ZERER_Config when first asked, so that
 * table must be loaded by then. Missing chat and help texts come back as empty strings, missing
 * rows as null.
 */
namespace Client;

/// Fixed texts of the interface.
public sealed class ZERER_ConfigTextInfo : TConfigList<ZERER_ConfigTextInfoItem>;

public sealed class ZERER_ConfigTextInfoItem : ConfigRowAutoParse
{
    public string text = "";
}

/// The phrases of the quick chat.
public sealed class ZERER_ConfigChatInfo : TConfigList<ZERER_ConfigChatInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigChatInfoItem> m_dicChatInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicChatInfo, row => row.id);

    /// <summary>
    /// The table's own dictionary, not a copy: changes to it also reach GetContent.
    /// </summary>
    public Dictionary<int, ZERER_ConfigChatInfoItem> GetChatDic() => m_dicChatInfo;
    public string GetContent(int iId) => m_dicChatInfo.GetValueOrDefault(iId)?.content ?? "";
}

public sealed class ZERER_ConfigChatInfoItem : ConfigRowAutoParse
{
    public string content = "";
}

public sealed class ZERER_ConfigDialogueInfo : TConfigList<ZERER_ConfigDialogueInfoItem>;

public sealed class ZERER_ConfigDialogueInfoItem : ConfigRowAutoParse
{
    public int dialogueId;
    public string dialogueContent = "";
    public int speakerId;
    public string speakerName = "", audioFileName = "";

    /// <summary>
    /// The key is the dialogue's own number, not the row's `id`; dialogue groups refer to dialogues
    /// by such numbers.
    /// </summary>
    public override int GetKeyID() => dialogueId;
}

/// Dialogues in the order in which they are spoken.
public sealed class ZERER_ConfigDialogueGroupInfo : TConfigList<ZERER_ConfigDialogueGroupInfoItem>;

public sealed class ZERER_ConfigDialogueGroupInfoItem : ConfigRowAutoParse
{
    public int dialogueGroupId;
    public StringList dialogueIdList = new();

    /// <summary>
    /// Null until GetDialogueInfoList is first called. After that the same list goes to every
    /// caller, so none may change it, and later changes to the ids or to the dialogue table are not
    /// seen.
    /// </summary>
    List<ZERER_ConfigDialogueInfoItem>? dialogues;

    public override int GetKeyID() => dialogueGroupId;

    /// Looked up once; ids without a dialogue are left out.
    public List<ZERER_ConfigDialogueInfoItem> GetDialogueInfoList() =>
        dialogues ??= [.. dialogueIdList.variables.Select(id => ZERER_Config.Need().dialogueInfo.Find(id.intValue)).OfType<ZERER_ConfigDialogueInfoItem>()];
}

/// Texts that stand beside what a guide points at.
public sealed class ZERER_ConfigGuideTextInfo : TConfigList<ZERER_ConfigGuideTextInfoItem>
{
    /// <summary>
    /// Type and index together pick the row; the first match in table order counts.
    /// </summary>
    public ZERER_ConfigGuideTextInfoItem? FindGuideAnchorText(string type, int index) => values.Find(row => row.guideType == type && row.guideIndex == index);
    public ZERER_ConfigGuideTextInfoItem? FindGuideText(string guideName) => values.Find(row => row.guideName == guideName);
}

public sealed class ZERER_ConfigGuideTextInfoItem : ConfigRowAutoParse
{
    public string guideType = "", guideName = "";
    public int guideIndex;
    public EGuideAnchorSide side = EGuideAnchorSide.NULL;
    public float offsetX, offsetY;
    public int dialogueId;
}

public sealed class ZERER_ConfigHelpDesInfo : TConfigList<ZERER_ConfigHelpDesInfoItem>
{
    readonly Dictionary<string, ZERER_ConfigHelpDesInfoItem> m_helpPanelDesInfoDic = [];

    protected override void LoadContentEnd() => Unique(m_helpPanelDesInfoDic, row => row.helpPanelName);

    /// <summary>
    /// An unknown panel gives an empty text, so the caller can show the result without a null
    /// check.
    /// </summary>
    public string GetHelpPanelDes(string helpPanelName) => m_helpPanelDesInfoDic.GetValueOrDefault(helpPanelName)?.helpPanelDes ?? "";
}

public sealed class ZERER_ConfigHelpDesInfoItem : ConfigRowAutoParse
{
    public string helpPanelName = "", helpPanelDes = "";
}

public sealed class ZERER_ConfigHelpDesSubtabInfo : TConfigList<ZERER_ConfigHelpDesSubtabInfoItem>
{
    readonly Dictionary<string, ZERER_ConfigHelpDesSubtabInfoItem> m_helpPanelDesSubtabInfoDic = [];

    protected override void LoadContentEnd() => Unique(m_helpPanelDesSubtabInfoDic, row => row.helpPanelName);

    public ZERER_ConfigHelpDesSubtabInfoItem? GetHelpPanelSubtab(string helpPanelName) => m_helpPanelDesSubtabInfoDic.GetValueOrDefault(helpPanelName);
}

public sealed class ZERER_ConfigHelpDesSubtabInfoItem : ConfigRowAutoParse
{
    public string helpPanelName = "", helpDesPanelTitle = "";
    public string subtab = ""; // '|' between them
    public string subtabTitle = ""; // '|' between them

    /// <summary>
    /// Empty parts are kept: "a||b" gives three entries, the middle one empty. Nothing here
    /// compares the count with GetSubtabTitle, so both texts need the same number of parts to be
    /// paired by place.
    /// </summary>
    public string[] GetSubtab() => subtab.Split('|');
    public string[] GetSubtabTitle() => subtabTitle.Split('|');
}

/// First and second halves of the names that a newcomer is offered.
public sealed class ZERER_ConfigRandomNickName : TConfigList<ZERER_ConfigRandomNickNameItem>
{
    readonly Dictionary<int, ZERER_ConfigRandomNickNameItem> m_dicRandomNickName = [];
    /// <summary>
    /// Filled separately, so the two can differ in length and halves from the same row need not end
    /// up together.
    /// </summary>
    readonly List<string> m_FirstNames = [], m_SecondNames = [];
    readonly RandomSource mRand = new();

    protected override void LoadContentEnd()
    {
        foreach (var row in EachUnique(m_dicRandomNickName, row => row.id, row => row.id != 0))
        {
            // A row may carry only one half; blank halves are left out so that they can't be
            // drawn.
            if (row.firstName != "") m_FirstNames.Add(row.firstName);
            if (row.secondName != "") m_SecondNames.Add(row.secondName);
        }
    }

    /// <summary>
    /// Draws each half independently: 3 first and 4 second halves make 12 possible names. If either
    /// list is empty there is nothing to index, and the name is an empty string, not a lone half.
    /// </summary>
    public string GetRandomNickName() => m_FirstNames.Count == 0 || m_SecondNames.Count == 0 ? ""
        : m_FirstNames[mRand.Range(0, m_FirstNames.Count)] + m_SecondNames[mRand.Range(0, m_SecondNames.Count)];
}

public sealed class ZERER_ConfigRandomNickNameItem : ConfigRowAutoParse
{
    public string firstName = "", secondName = "";
}
