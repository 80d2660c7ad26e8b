namespace Client;

/// The tutorial with others at the table.
public sealed class TeamUpBattleGuideGameMain : LocalGameMain
{
    public override string GetLevelStartorLuaScriptName() => "TeamUpGuideGameLevelStartor";
}
