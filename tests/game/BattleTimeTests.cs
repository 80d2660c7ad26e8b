namespace Tests;

public class BattleTimeTests
{
    const string AnswersHits = """
        function GuideGameMainLevelStartor:HandleInterceptObjListMsg(list, type)
          if type == self.HIT then self.server:ShotMonster(list, type) end
        end
        function GuideGameMainLevelStartor:IncreaseDeadMonsterAmount() end
        """;

    /// Whatever the screen does, everybody at a table sees the same hunt.
    [Fact]
    public void A_fight_takes_as_long_at_every_frame_rate()
    {
        var usual = Fight(60);
        foreach (int frames in new[] { 30, 144 })
            Assert.All(Fight(frames).Zip(usual), both => Assert.InRange(both.First - both.Second, -.1, .1));
    }

    /// Seconds until the first shot, the death, and until the last coin has come.
    static double[] Fight(int frames)
    {
        using var battle = new BattleWorld(1.0 / frames, script: AnswersHits);
        var crab = battle.Monster(3025, 0, -7, hp: 150);
        battle.Game.Until(crab.IsModelVisible, "its model");
        battle.Run(1);
        double began = Time.Game;
        battle.Me.m_bAutoFight = true;
        battle.Self!.AttackMonster(crab);
        return [After(() => GameShotManager.Need().shotCount > 0), After(() => crab.IsDeadStatus()), After(() => GamePropManager.Need().propCount == 0)];

        double After(Func<bool> happened)
        {
            battle.Game.Until(happened, "the fight");
            return Time.Game - began;
        }
    }
}
