namespace Tests;

public class SkillButtonTests
{
    [Fact]
    public void Violent_shots_and_clones_are_counted_down_on_their_buttons()
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        var world = game.World.World;
        var change = world.ChangeScene("a hunt", () =>
        {
            EngineObject.Instantiate(BuiltIn.Load<GameObject>("UIRoot")!);
            new GameObject("LevelStartor").AddComponent<LevelStartor>(s => s.domain = LevelStartor.EDomain.Battle);
        });
        game.Until(() => change.IsDone && GDUtil.myPlayerNode is not null, "the scene");
        LuaManager.Need().LuaEnv.Run("Windows.Show(UIBattleSkillWindow)", "test");
        game.Until(() => game.Shows("UIBattleSkillWindow"), "the buttons");
        var me = GDUtil.myPlayerNode!;
        foreach (var (status, seconds) in new[] { (9, 10), (4, 4) })
            me.ClientForceSetGunStatus(true, new LogicGunStatus { iGunStatus = status, iSeconds = seconds, iCurTimes = Time.Real });
        string Says(string button) => world.FindComponents<Text>().Single(text => text.Name == "Seconds" && text.transform.Parent!.Name == button).text;
        game.World.Run(1.5);
        Assert.Equal(("9", "3", ""), (Says("Violent"), Says("Clone"), Says("Freeze")));
        me.RemoveStatus(4);
        game.World.Frames(2);
        Assert.Equal(("9", ""), (Says("Violent"), Says("Clone")));
    }
}
