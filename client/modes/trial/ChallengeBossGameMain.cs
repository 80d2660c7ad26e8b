namespace Client;

/// One boss after another.
public sealed class ChallengeBossGameMain : LocalGameMain
{
    public override string GetLevelStartorLuaScriptName() => "ChallengeBossLevelStartor";
}
