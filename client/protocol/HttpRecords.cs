namespace Client;

// Records of the HTTP game channel. Requests begin with the three fields of `RPGMsgHeadDef`.

/// Reply 8, read by scripts.
public class AskAccountInfoRes
{
    public byte cPos, cResult, cVipType, cActivity;
    public uint uiMoneyHigh, uiMoneyLow, uiRedGem, uiServerTotalPppyNum, iEquipmentNum;
}

public class RPG_ResetPwdReqDef
{
    public int userId;
    [My(32)] public string token = "";
    [My(20)] public string mac = "";
    public int actionType;
}

/// Read by the general rules, so its text stays empty; `HandleMsgJsonRes` brings one.
public class CommonRes
{
    public int ret, lenOfJson;
    [My(0)] public string jsonStr = "";
}

public class GetRpgInfoRes
{
    public int res { get; set; }
    public string error { get; set; } = "";
    public string bundleKey { get; set; } = "";
}

public class MermaidGameOpenNotice
{
    public byte cMsgType, cSubMsgType, cPos, cTmp;
    [My(3)] public uint[] uiPrices = new uint[3];
}
