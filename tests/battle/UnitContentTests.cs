namespace Tests;

/// Whoever adds a monster hears here what the battle will miss.
public class UnitContentTests
{
    const int Crowd = 500, Boss = 1200, Hunter = 760;

    /// A status alone moves nobody.
    [Fact]
    public void Who_has_nothing_to_do_shows_it()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -4);
        battle.Run(1);
        crab.ChangeStatus(ZERER_BaseMonster.MonsterStatusEnum.SPECIALIDLE);
        battle.Game.Until(() => crab.IsAnimatorCurrentName("SpecialIdle"), "the crab's little scene");
        battle.Game.Until(() => crab.GetStatus() == ZERER_BaseMonster.MonsterStatusEnum.IDLE, "its end");
        battle.Me.UpdatePetEquipState(1, 1, 1);
        battle.Game.Until(() => battle.Self!.m_followPet?.IsAnimatorCurrentName("SpecialIdle") == true, "the pet's scratching");
    }

    /// The leader of a school has begun to strike.
    [Fact]
    public void Who_is_called_while_he_flinches_does_not_go_on_flinching()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -4);
        battle.Game.Until(() => crab.IsModelLoaded(), "his figure");
        crab.ChangeStatus(ZERER_BaseMonster.MonsterStatusEnum.HURT);
        battle.Game.Until(() => crab.IsAnimatorCurrentName("Hurt"), "his flinch");
        crab.ChangeStatus(ZERER_BaseMonster.MonsterStatusEnum.IDLE);
        battle.Run(2);
        Assert.True(crab.IsAnimatorCurrentName("Idle"));
    }

    [Fact]
    public void The_cold_falls_off_who_is_slow_no_longer()
    {
        using var battle = new BattleWorld();
        var snail = battle.Monster(3004, 3, -4);
        battle.Game.Until(() => snail.IsModelLoaded(), "his figure");
        var cold = snail.FindSlot("effPart/eff_slowDown")!.GetComponent<ParticleSystem>()!;
        snail.AddStatus(EFishSpeStatus.ICE_FISH_STATUS);
        battle.Run(5);
        Assert.InRange(cold.ParticleCount, 3, 12);
        snail.RemoveStatus(EFishSpeStatus.ICE_FISH_STATUS);
        battle.Run(1.5);
        Assert.Equal(0, cold.ParticleCount);
    }

    /// A status that begins, a ninja or a bomb that has fallen to him.
    [Fact]
    public void What_comes_over_a_hunter_is_seen_in_its_colour()
    {
        using var battle = new BattleWorld();
        for (var colour = Actor.EActorShortBuffType.Blue; colour <= Actor.EActorShortBuffType.Gold; colour++)
        {
            battle.Self!.ShowShortBuff(colour, true);
            battle.Game.Until(() => battle.Self.m_dicShortBuffEff[(int)colour].Now != null, $"{colour} light");
        }
    }

    [Fact]
    public void Every_monster_of_the_tables_has_a_body_with_its_places_and_a_figure_that_can_fight()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        var missing = new List<string>();
        foreach (var row in ZERER_Config.Need().monsterInfo.values)
        {
            var body = ResLoader.TryLoadPrefabInstance($"monster_{row.monsterType}_prefab", null, false);
            var places = body.Live?.GetComponent<ZERER_MonsterReferenceNode>();
            if (places == null) missing.Add($"{row.monsterType}: no body");
            else if (places.centerPos == null || places.skillPos == null || places.attackPos0 == null || places.attackPos1 == null || places.bulletTargetSlot == null) missing.Add($"{row.monsterType}: a place");
            Figure($"actor_monster_{row.monsterType}_prefab", row.IsBossMonster() ? Boss : Crowd, "Idle", "Hurt", "Dead", "Exit", "Appear", "Skill0");
        }
        Figure("actor_player_1_prefab", Hunter, "Idle", "Skill0", "Skill3", "Skill4", "Skill5", "Jump", "Dead", "Revive");
        Figure("actor_player_2_prefab", Hunter, "Idle", "Skill0");
        Figure("actor_pet_1_prefab", Crowd, "Idle", "Skill0", "Skill1", "Jump", "SpecialIdle");
        Assert.Equal("", string.Join("\n", missing));

        void Figure(string key, int triangles, params string[] states)
        {
            var go = ResLoader.TryLoadPrefabInstance(key, null, false);
            var model = go.Live?.GetComponent<ActorModel>();
            if (go == null || model == null || model.animator == null || go.ActiveSelf) { missing.Add($"{key}: no figure, or one that wakes before it is told who it is"); return; }
            if (model.GetRendererList().Count == 0) missing.Add($"{key}: nothing throws a shadow");
            missing.AddRange(states.Where(state => !model.animator.HasState(state)).Select(state => $"{key}: no state {state}"));
            int drawn = go.GetComponentsInChildren<MeshRenderer>(true).Sum(r => r.mesh.Live?.TriangleCount ?? 0) + go.GetComponentsInChildren<SkinnedMeshRenderer>(true).Sum(r => r.mesh.Live?.TriangleCount ?? 0);
            if (drawn > triangles) missing.Add($"{key}: {drawn} triangles are too many for a crowd");
        }
    }
}
