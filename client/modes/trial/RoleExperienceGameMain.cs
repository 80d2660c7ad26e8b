namespace Client;

/// A hero to try.
public sealed class RoleExperienceGameMain : LocalGameMain
{
    public override string GetLevelStartorLuaScriptName() => "RoleExperienceLevelStartor";
}
