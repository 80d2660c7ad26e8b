namespace Client;

/// The tutorial.
public sealed class BattleGuideGameMain : LocalGameMain
{
    public override string GetLevelStartorLuaScriptName() => "GuideGameMainLevelStartor";
}
