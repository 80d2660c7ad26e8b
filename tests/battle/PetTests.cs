/*
 * Runs a pet with a real animator graph behind a hunter who stands still, and checks its statuses
 * and the requests it sends. The constructor packs the prefabs and the graph, gives hunter and
 * prey their bodies, creates the pet and waits for its model. The tests then call Attack,
 * TryAttack or UseWeaponFuncBomb, let Watch move the world on while it notes the statuses, and
 * fetch what was sent with table.Take. Take also empties the list, so each check sees only what
 * came since the last.
 */
using Peers;
using static Client.GameNetProtocolUdp;
using static Client.ZERER_BasePet;

namespace Tests.Battle;

/// A pet with its animator, behind a hunter who does nothing himself.
public sealed class PetTests : IDisposable
{
    sealed class Hunter : ZERER_BaseCharacter
    {
        /// <summary>
        /// Position 3 ties things together: the pet is created for player position 3, and its bomb
        /// request must carry 3 as cPos.
        /// </summary>
        public Hunter() => (m_iPos, m_iVirtualPos, m_bSelf, characterConfigInfo.attackEndDistance) = (3, 1, true, 10);
        public override string GetAssetKey() => "player_1_prefab";
        public override bool IsOutOfAttackEndRange(Vector3 target, float range) => false;
    }

    sealed class Prey : ZERER_BaseMonster
    {
        public override string GetAssetKey() => "player_1_prefab";
        public override bool IsCanBeAttack() => true;
    }

    const string HunterBody = """
        object player_1
          ZERER_MonsterReferenceNode goFollowPos=@Heel centerPos=@Heel
          object Heel
        """;

    const string PetBody = """
        object pet_7
          ZERER_MonsterReferenceNode centerPos=@Centre skillPos=@Centre
          object Centre
        """;

    const string PetModel = """
        object actor_pet_7 active=false
          ActorModel animator=@ bodyList=@Body
          Animator Controller=lizard
          object Body
            SkinnedMeshRenderer
          object Bite
            ModelEventPetAttackShoot state=Skill0 time=.4 attackPrefab=petShot_7_1
          object Bomb
            ModelEventPetAttackShoot state=Skill1 time=.4 attackPrefab=petShot_7_1
        """;

    /// <summary>
    /// A skill state is left only when its bool is cleared and .95 of it has played. The shoot
    /// events of the model, at .4, come before that; set later than the exit, they would be cut
    /// off.
    /// </summary>
    const string Graph = """
        bools = IsRunning, Skill0, Skill1, SpecialIdle, Jump
        floats = IdleRun, BattleMode, RunSpeed
        states
          - name=Idle length=1 loop=true
          - name=SpecialIdle length=1
            behaviours
              - AnimatorState state=SpecialIdle
            transitions
              - to=Idle when=!SpecialIdle
          - name=Jump length=1
            transitions
              - to=Idle when=!Jump
          - name=Skill0 tag=Skill length=1
            behaviours
              - AnimatorStateSkill state=Skill0
            transitions
              - to=Idle when=!Skill0 exit=.95
          - name=Skill1 tag=Skill length=1
            behaviours
              - AnimatorStateSkill state=Skill1
            transitions
              - to=Idle when=!Skill1 exit=.95
        any
          - to=Jump when=Jump
          - to=Skill0 when=Skill0
          - to=Skill1 when=Skill1
          - to=SpecialIdle when=SpecialIdle
        """;

    readonly PackedGame game = new PackedGame(("units/player_1.prefab", HunterBody), ("units/pet_7.prefab", PetBody), ("units/actor_pet_7.prefab", PetModel),
        ("units/lizard.controller", Graph), ("units/petShot_7_1.prefab", "object petShot_7_1\n  Bullet speed=1\n")).Pack().Start();
    readonly Table table;
    readonly Hunter hunter = new();
    readonly Prey prey = new() { m_iType = 3001, m_iMainId = 77 };
    readonly ZERER_BasePet pet;

    public PetTests()
    {
        // The tests count on these numbers: an attackCD of 2, a followDistance of 4, and a
        // followPos of -1,-1 as the pet's place beside the hunter.
        table = new Table(world: game.World, more: [
            ("petInfo", "id petId petPower attackCD attackRate moveSpeed moveAnimSpeed followDistance followPos randomMoveTime shotSpeed\n1 7 3 2 100 5 1 4 -1,-1 8|9 1\n"),
            ("petSkillInfo", "id skillId petId skillType attackTriggerTime skillData\n1 1 7 1 .5 \n2 2 7 3 .5 0|1|6|0|.1\n")]);
        new GameObject("room").AddComponent<NavGround>(g => g.mesh = new NavMesh([[new(-50, 0, -50), new(-50, 0, 50), new(50, 0, 50), new(50, 0, -50)]]));
        var battle = new GameObject("battle");
        battle.AddComponent<GamePetManager>();
        battle.AddComponent<GameShotManager>();
        battle.AddComponent<GameMonsterManager>();
        battle.AddComponent<GameMessageSender>();
        foreach (Actor unit in new Actor[] { hunter, prey })
        {
            Assert.True(unit.InitBody(battle));
            unit.SetBodyActive(true);
        }
        prey.SetBodyPos(new(0, 0, 6));
        (table.Me.m_iCurBetValue, table.Me.m_iCurGoldNum) = (100, 800);
        pet = GamePetManager.Get()!.CreatePet(new PetGeneralInfo { m_iType = 7, m_iPlayerPos = 3 })!;
        pet.SetFollowPlayer(hunter);
        // The model isn't there at once, and a test that began earlier would watch a pet without
        // its animator.
        table.World.Until(pet.IsModelLoaded, "the pet");
    }

    public void Dispose()
    {
        // The table uses the game's world, so it goes first.
        table.Dispose();
        game.Dispose();
    }

    /// The statuses that it goes through in so many seconds.
    string Watch(double seconds)
    {
        // Only changes are noted, looked at before each frame. What the last frame brings is left
        // out here and opens the list of the next call.
        var seen = new List<PetStatusEnum> { pet.Status };
        for (double end = Time.Game + seconds; Time.Game < end; table.World.Frame())
            if (pet.Status != seen[^1]) seen.Add(pet.Status);
        return string.Join(' ', seen);
    }

    [Fact]
    public void It_runs_behind_its_hunter_and_has_a_life_of_its_own()
    {
        hunter.SetBodyPos(new(10, 0, 0));
        Assert.Equal("IDLE MOVE IDLE", Watch(4));
        // The hunter's place plus followPos: 10 - 1 and 0 - 1.
        Assert.InRange(Vector3.Distance(pet.GetBodyPos(), new(9, 0, -1)), 0, .3f);
        Assert.Equal("IDLE SpecialIdle IDLE", Watch(5));

        pet.TransferToStart();
        Assert.False(pet.GetBodyVisible());
        hunter.SetBodyPos(new(-20, 0, 0));
        pet.TransferToEnd(pet.GetPetInitPos());
        // It is set down and doesn't walk: no frame has passed, and it stands exactly at -20 - 1
        // and 0 - 1.
        Assert.Equal((true, new Vector3(-21, 0, -1)), (pet.GetBodyVisible(), pet.GetBodyPos()));

        // When the hunter's body goes, the pet must leave the manager's list and lose its own body
        // without being told.
        ResLoader.DestroyObject(hunter.m_pBodyInfo);
        table.World.Run(.1);
        Assert.Empty(GamePetManager.Get()!.m_lisPet);
        Assert.True(pet.IsBodyNull());
    }

    [Fact]
    public void It_asks_strikes_and_reports_whom_it_hit()
    {
        Watch(2.2);                                             // its first cooldown
        table.Take();
        // At a bet of 100, 800 coins are just enough to ask for an attack and 799 are not.
        table.Me.m_iCurGoldNum--;
        pet.TryAttack(prey);                                    // one coin short
        Assert.Empty(table.Take());
        table.Me.m_iCurGoldNum++;
        pet.TryAttack(prey);
        pet.TryAttack(prey);
        var wish = table.Take();
        // Two tries make one request, the wish followed by the entry for the prey; the second try
        // sends nothing while the first is open.
        Assert.Equal((7, 77u, 2), (((NewPetWantAtkReq)wish[0]).usPetID, ((UdpShotDeadFishInfoDef)wish[1]).iFishMainID, wish.Length));

        pet.Attack([prey]);
        pet.Attack([prey]);                                     // dropped: it is at it already
        Assert.Equal("ATTACK IDLE", Watch(1.5));
        var hit = table.Take();
        // Again one report for two calls, with the bet of 100 and the id of the prey.
        Assert.Equal((7, 100u, 77u, 2), (((NewPetAtkReq)hit[0]).usPetID, ((NewPetAtkReq)hit[0]).uiBetValue, ((UdpShotDeadFishInfoDef)hit[1]).iFishMainID, hit.Length));
        pet.Attack([null]);                                     // died meanwhile
        Assert.Equal("IDLE", Watch(.2));
    }

    [Fact]
    public void A_bomb_waits_for_the_attack_and_is_thrown_once()
    {
        pet.Attack([prey]);
        Watch(.2);
        hunter.attackTarget = prey;
        // The attack is only .2 seconds old, so the bomb has to be kept until it is over. Once
        // thrown, it leaves no bomb money behind, which the check for 0 shows.
        pet.UseWeaponFuncBomb(5, 2000);
        Assert.Equal("ATTACK SKILL IDLE", Watch(3));
        var bomb = Assert.Single(table.Take().OfType<WeaponFuncBombFishReq>());
        Assert.Equal((5, 3, 1, 0L), (bomb.cWeaponFuncID, bomb.cPos, bomb.cType, pet.m_iWeaponFuncBombMoney));

        pet.UseWeaponFuncBomb(5, 2000);
        Assert.Equal("Jump SKILL IDLE MOVE IDLE", Watch(3));     // back to its hunter
        Assert.Single(table.Take().OfType<WeaponFuncBombFishReq>());
        // After two bombs a plain attack must send its own report and no third bomb.
        pet.Attack([prey]);
        Assert.Equal("ATTACK IDLE", Watch(2));
        // Take empties the list, so both counts have to read the same batch; the pattern binds it
        // to `sent` inside the expression.
        Assert.Equal((1, 0), (table.Take() is var sent ? sent.OfType<NewPetAtkReq>().Count() : 0, sent.OfType<WeaponFuncBombFishReq>().Count()));
        // One end for each bomb, none for the attacks.
        Assert.Equal(2, table.Told.Count(e => e.Name == "petPassiveEnd"));
    }
}
