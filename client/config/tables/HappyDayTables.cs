namespace Client;

/// The task pools of the seven-day event and of the two fourteen-day events.
public sealed class ZERER_ConfigSevenDayHappyTaskInfo : TConfigList<ZERER_ConfigSevenDayHappyTaskInfoItem>;

public sealed class ZERER_ConfigSevenDayHappyTaskInfoItem : ConfigRowAutoParse
{
    public int dataId, taskType;
    public StringList taskParams = new(), extraParams = new();
}

/// The award pools of the same events.
public sealed class ZERER_ConfigSevenDayHappyTaskAwardInfo : TConfigList<ZERER_ConfigSevenDayHappyTaskAwardInfoItem>;

public sealed class ZERER_ConfigSevenDayHappyTaskAwardInfoItem : ConfigRowAutoParse
{
    public StringList propIdList = new(), propNumList = new();
}

/// The bubble texts of the event pages; {0} stands for what is still needed.
public sealed class ZERER_ConfigSevenDayHappyBubbleInfo : TConfigList<ZERER_ConfigSevenDayHappyBubbleInfoItem>;

public sealed class ZERER_ConfigSevenDayHappyBubbleInfoItem : ConfigRowAutoParse
{
    public int day;
    public string taskBubbleDes = "", activeBubbleDes = "";
    public StringList nextDayBubbleItemId = new();
}
