namespace Client;

/// Owns what players call to their help: fire from the sky, ice, a gourd.
public sealed class GameSupportManager : GameContainManager<GameSupportManager>
{
    public override void OnStep() => TickFrame();

    public SupportGeneralInfo GetidleSupportGeneral() => new();
    public void AddSupportGeneralInfo(SupportGeneralInfo record) { }
}

public enum ESupportClassType { SUPPORT_BASE, SUPPORT_GUARD = 4, SUPPORT_NUCLEAR = 6, SUPPORT_BULLET }

public sealed class SupportGeneralInfo
{
    public Vector3 position;
    public ESupportClassType supportType;
    public int iPos, iPropId, iPropNum, iPower, iAimFishType, iAimFishMainID, iAimFishSubID;
    public uint uiSkillIceInfo;
    public byte cUsetype;
}
