using static Client.GameNetProtocolUdp;
using static Client.ZERER_BaseCharacter;

namespace Tests;

/// The player's hunter on the beach, with the game's own content: he answers at once, shoots in time, and comes and goes cleanly.
public class HunterTests
{
    static void Press(BattleWorld battle, Vector3 at)
    {
        var point = Camera.Main!.WorldToScreen(at);
        battle.Game.World.World.Input.PushPointer(InputKind.PointerMove, new(point.X, point.Y));
        battle.Game.World.World.Input.PushPointer(InputKind.PointerDown, new(point.X, point.Y));
        battle.Game.World.Frame();
        battle.Game.World.World.Input.PushPointer(InputKind.PointerUp, new(point.X, point.Y));
    }

    static float AngleTo(ZERER_BaseCharacter hunter, Vector3 aim)
    {
        var way = aim - hunter.GetBodyPos();
        return MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(way with { Y = 0 }), hunter.GetBodyTransform()!.Forward), -1, 1)) * 180 / MathF.PI;
    }

    [Fact]
    public void A_press_turns_him_in_the_same_frame_and_the_arrow_flies_to_where_the_monster_is()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 6, -6);
        battle.Run(1);
        var me = battle.Self!;
        Assert.True(AngleTo(me, crab.GetBodyPos()) > 30);
        Press(battle, crab.GetBodyPos() + new Vector3(0, .8f, 0));
        Assert.Equal((CharacterStatusEnum.ATTACK, crab), (me.GetStatus(), me.attackTarget));
        Assert.True(AngleTo(me, crab.GetBodyPos()) < 2);
        battle.Game.Until(() => battle.SentAs<UdpShotNetReqDef>(UDP_SHOT_NET_REQ_MSG).Any(), "the hit");
        Assert.Single(battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG));
        battle.Run(2);
        Assert.Equal(CharacterStatusEnum.IDLE, me.GetStatus());             // one press, one round
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void He_runs_to_a_monster_that_is_too_far_and_shoots_it_there()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 0, -21);
        battle.Run(1);
        battle.Self!.AttackMonster(crab);
        Assert.Equal(CharacterStatusEnum.PURSUE, battle.Self!.GetStatus());
        battle.Game.Until(() => battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG).Any(), "the shot");
        Assert.InRange(battle.Self!.GetBodyPos().Z, -15, -1);
    }

    [Theory]
    [InlineData(0, -5, false, true)]
    [InlineData(.9f, -7, false, true, 1 / 15.0)]        // only brushes him, in a slow picture
    [InlineData(0, -5, true, false)]                    // his arrows know their way
    [InlineData(0, -10.5f, false, false)]               // he stands beside the one that is meant
    public void An_arrow_strikes_who_stands_in_its_way(float x, float z, bool knows, bool strikesHim, double frame = 1 / 60.0)
    {
        using var battle = new BattleWorld(frame);
        ZERER_BaseMonster near = battle.Monster(3038, x, z), far = battle.Monster(3025, 0, -13);
        battle.Run(1);
        if (knows) battle.Me.ClientForceSetGunStatus(true, new() { iGunStatus = (int)EGunStatus.GUNBASE_LOCKFISH_STATUS });
        battle.Self!.AttackMonster(far);
        Assert.Equal(strikesHim ? near : far, Struck(battle));
    }

    static ZERER_BaseMonster? Struck(BattleWorld battle)
    {
        battle.Game.Until(() => battle.Sent.Exists(sent => sent.Type == UDP_SHOT_NET_REQ_MSG), "the hit");
        var hit = battle.Sent.Find(sent => sent.Type == UDP_SHOT_NET_REQ_MSG).Bytes;
        int offset = 0;
        XConvert.ToObject<UdpShotNetReqDef>(hit, ref offset, true);
        return GameMonsterManager.Need().GetMonster(XConvert.ToObject<UdpShotDeadFishInfoDef>(hit, ref offset, true).iFishMainID, 0);
    }

    /// Then he attacks the other one, and no arrow may be lost on the fallen.
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_arrow_strikes_who_still_stands(bool nearFalls)
    {
        using var battle = new BattleWorld();
        ZERER_BaseMonster near = battle.Monster(3025, 0, -5), far = battle.Monster(3025, 0, -13);
        battle.Run(1);
        battle.Self!.AttackMonster(far);
        battle.Game.Until(() => battle.Sent.Exists(sent => sent.Type == UDP_SHOT_REQ_MSG), "the shot");
        var (falls, stands) = nearFalls ? (near, far) : (far, near);
        battle.Receive(6, new UdpShotNetReqDef { cPos = 1, cFishNum = 1, usBetValue = 1, cType = 1 }, UdpShotDeadFishInfoDef.Of(falls));
        battle.Self.AttackMonster(stands);
        Assert.Equal(stands, Struck(battle));
    }

    [Fact]
    public void A_press_on_the_sea_leads_him_to_the_shore()
    {
        using var battle = new BattleWorld();
        battle.Self!.SetPos(new(18, 0, 8));
        battle.Run(2);
        Press(battle, new(30, 0, 8));
        battle.Run(4);
        Assert.Equal(CharacterStatusEnum.IDLE, battle.Self!.GetStatus());
        Assert.InRange(battle.Self!.GetBodyPos().X, 24.5f, 26);
    }

    [Fact]
    public void His_steps_are_heard_while_he_walks()
    {
        using var battle = new BattleWorld();
        battle.Run(1);
        bool Steps() => Sounds.Current.Playing.Any(sound => sound.audioID.StartsWith("step_", StringComparison.Ordinal));
        Assert.False(Steps());
        battle.Self!.StartMove(new(8, 0, 0));
        battle.Game.Until(Steps, "a step");
    }

    [Fact]
    public void A_crab_that_is_shot_from_near_runs_to_him_and_strikes()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 0, -5.5f, hp: 1_000_000);
        battle.Run(1);
        var me = battle.Self!;
        battle.Me.m_bAutoFight = true;
        int heard = 0;
        battle.Game.Until(() =>
        {
            for (; heard < battle.Sent.Count; heard++)                      // the server allows whatever is proposed
                if (battle.Sent[heard].Type == UDP_MONSTER_WANT_PURSUE_REQ) crab.DoPursue(me);
                else if (battle.Sent[heard].Type == UDP_MONSTER_WANT_ATTACK_REQ) crab.DoAttack(me, 0);
            return battle.Sent.Any(message => message.Type == UDP_RPG_UNION_MSG && message.Bytes[1] == UDP_RPG_MONSTER_WANT_DAMAGE_REQ);
        }, "the blow");
        Assert.InRange(Vector3.Distance(crab.GetBodyPos(), me.GetBodyPos()), .1f, 2.5f);
    }

    [Fact]
    public void Automatic_fire_steps_out_of_most_marks_of_a_boss_and_goes_on_before_him()
    {
        const int Blows = 12;
        using var battle = new BattleWorld();
        var boss = battle.Monster(3403, 0, -14, hp: 1_000_000);
        battle.Run(7);
        var me = battle.Self!;
        Assert.True(Wounds() >= Blows - 1, "he stood still, and was hardly struck");
        battle.Me.m_bAutoFight = true;
        Assert.InRange(Wounds(), 0, Blows / 2);
        Assert.InRange(Vector3.Distance(boss.GetBodyPos(), me.GetBodyPos()), 8, 13.5f);
        Assert.Contains(battle.Sent, message => message.Type == UDP_SHOT_REQ_MSG);

        int Wounds()
        {
            battle.Sent.Clear();
            for (int blow = 0; blow < Blows; blow++)
            {
                me.SetPos(boss.GetBodyPos() + new Vector3(0, 0, 12));
                boss.DoAttack(me, 0);
                battle.Run(3);
            }
            return battle.Sent.Count(message => message.Type == UDP_RPG_UNION_MSG && message.Bytes[1] == UDP_RPG_MONSTER_WANT_DAMAGE_REQ);
        }
    }

    [Theory]
    [InlineData(30), InlineData(60), InlineData(144)]
    public void Automatic_fire_shoots_as_often_at_any_frame_rate(int rate)
    {
        using var battle = new BattleWorld(1.0 / rate);
        battle.Monster(3025, 3, -6, hp: 1_000_000);
        battle.Run(1);
        battle.Me.m_bAutoFight = true;
        battle.Run(2);
        battle.Sent.Clear();
        battle.Run(10);
        int shots = battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG).Count();
        Assert.InRange(shots, Expected - 1, Expected + 1);
    }

    /// The length of the bow's clip at the speed that characterInfo gives him.
    const int Expected = 15;

    [Fact]
    public void What_he_may_not_do_he_is_told()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -6);
        battle.Run(1);
        var (me, node) = (battle.Self!, battle.Me);
        node.m_iCurGoldNum = 0;
        battle.Sent.Clear();
        me.AttackMonster(crab);
        Assert.Equal(CharacterStatusEnum.IDLE, me.GetStatus());
        Assert.Single(battle.SentAs<BrokeReq>(UDP_BROKE_REQ));
        node.m_iCurGoldNum = 1000;
        me.SetPause(true);
        me.AttackMonster(crab);
        Assert.Null(me.attackTarget);
        me.SetPause(false);
        me.AttackMonster(crab);
        Assert.Equal(CharacterStatusEnum.ATTACK, me.GetStatus());
    }

    [Fact]
    public void However_a_skill_ends_he_can_walk_and_shoot_afterwards()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -6, hp: 1_000_000);
        battle.Run(1);
        var me = battle.Self!;
        me.AttackMonster(crab);
        me.OnSkill(CharacterSkillID.AccurateArrow);
        Assert.Equal((CharacterStatusEnum.SKILL, true), (me.GetStatus(), me.m_bOnSkillUsed));
        me.ChangeStatus(CharacterStatusEnum.IDLE);                          // as the tutorial does after a kill
        me.AttackMonster(crab);
        Assert.Equal(CharacterStatusEnum.ATTACK, me.GetStatus());
        me.Move(new(4, 0, 4));
        battle.Run(2);
        Assert.True(Vector3.Distance(me.GetBodyPos(), new(4, 0, 4)) < .5f);
    }

    /// Whatever moment of his shooting it comes in.
    [Fact]
    public void A_granted_arrow_flies_in_the_middle_of_a_fight()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -6, hp: 1_000_000);
        battle.Run(1);
        battle.Me.m_bAutoFight = true;
        battle.Self!.AttackMonster(crab);
        for (int i = 0; i < 8; i++)
        {
            battle.Run(1.1);
            battle.Sent.Clear();
            battle.Self!.OnSkill(CharacterSkillID.AccurateArrow);
            battle.Game.World.Until(() => battle.Sent.Exists(sent => sent.Type == UDP_BY_UNION_MSG && sent.Bytes[1] == UDP_USE_NEW_SKILL_REQ), $"arrow {i} to strike", 10);
            battle.Game.World.Until(() => !battle.Self!.m_bOnSkillUsed, "its end", 10);
        }
    }

    [Fact]
    public void A_press_on_the_way_is_answered_at_its_end()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -6, hp: 1_000_000);
        battle.Run(1);
        battle.Self!.Move(new(4, 0, 0));
        battle.Run(.1);
        battle.Self!.AttackMonster(crab);
        Assert.Equal(CharacterStatusEnum.MOVE, battle.Self!.GetStatus());
        battle.Game.Until(() => battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG).Any(), "the shot");
        Assert.InRange(battle.Self!.GetBodyPos().X, 3.5f, 4.5f);
    }

    [Fact]
    public void Whatever_happened_to_him_he_shoots_again()
    {
        using var battle = new BattleWorld(1 / 30.0);
        var random = new Random(1);
        var me = battle.Self!;
        ZERER_BaseMonster? crab = null;
        Action[] happenings =
        [
            () => me.AttackMonster(crab), () => me.Move(new(random.Next(-6, 7), 0, random.Next(-6, 7))), () => me.OnRockerMove(1, 1), me.ForceAttackMonster,
            () => me.OnSkill(CharacterSkillID.AccurateArrow), () => me.OnSkill(CharacterSkillID.ArrowRain), () => me.OnSkill(CharacterSkillID.SplitArrow),
            me.Transmit, me.Idle, me.SpecialIdle, () => me.ChangeStatus(CharacterStatusEnum.IDLE), () => me.SetPause(true), () => me.SetPause(false),
            () => crab!.ChangeStatus(ZERER_BaseMonster.MonsterStatusEnum.DESTROY), () => me.ChangeAttackTarget(null),
        ];
        for (int sequence = 0; sequence < 40; sequence++)
        {
            if (crab?.IsCanBeAttack() != true) crab = battle.Monster(3025, 3, -6, hp: 1_000_000);
            string told = "";
            for (int i = random.Next(1, 7); i > 0; i--)
            {
                int happening = random.Next(happenings.Length);
                told += $" {happening}";
                happenings[happening]();
                battle.Run(random.NextDouble() * .8);
            }
            me.SetPause(false);
            if (crab.IsDestroyStatus()) crab = battle.Monster(3025, -3, -6, hp: 1_000_000);
            battle.Me.m_bAutoFight = true;
            battle.Sent.Clear();
            battle.Game.Until(() => battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG).Any(), $"a shot after{told}, now {me.GetStatus()}");
            battle.Me.m_bAutoFight = false;
        }
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void His_own_skills_are_as_strong_as_the_scripts_say()
    {
        using var battle = new BattleWorld();
        LuaManager.Need().LuaEnv.Run("function DataCenterHeroSystem:FindSkillLevel(skill) return self.FindSkillLevel and skill - 298 or 0 end", "test");
        Assert.Equal([3, 4, 5], new[] { 301, 302, 303 }.Select(battle.Me.GetSkillLevel));
    }

    // ---- who comes and goes

    static ZERER_GamePlayerNode Seat(BattleWorld battle, int seat, int user)
    {
        var node = new ZERER_GamePlayerNode { m_iTableNumExtra = seat, m_iUserID = user, m_iCurRoleId = 1, m_iRpgCurHp = 100, m_iRpgMaxHp = 100 };
        node.m_userRole.usRoleID = 1;
        node.m_equipmentWeapons.Add(new UserWeapon { sPropID = 30000 });
        GDUtil.tableItem.m_ArrSPlayers[seat] = node;
        return node;
    }

    static void Bring(ZERER_GamePlayerNode node, int virtualPos = 1, bool self = false) => GamePlayerManager.Need().AddCharacterGeneralInfo(new()
    {
        m_iUserId = node.m_iUserID, m_iPos = node.m_iTableNumExtra, m_iVirtualPos = virtualPos, m_iMaxBlood = 100, m_iBlood = 100, m_iRoleId = 1, m_iRoleLevel = 1, m_bSelfControl = self,
    });

    [Fact]
    public void Whose_looks_are_still_on_their_way_comes_with_them()
    {
        using var server = new Peers.ContentServer(RealGame.Served);
        using var battle = new BattleWorld(server: server.Url);
        server.Delay = .3;
        var node = Seat(battle, 5, 55);
        node.m_userRole.usRoleID = 2;
        Bring(node);
        battle.Game.Until(() => GamePlayerManager.Need().GetCharacterByPos(5) is not null, "the other hunter");
        var other = GamePlayerManager.Need().GetCharacterByPos(5)!;
        Assert.Equal("player_4_prefab", other.GetAssetKey());
        Assert.True(other.GetStatus() == CharacterStatusEnum.IDLE && !other.IsBodyNull());
    }

    [Fact]
    public void Who_leaves_while_his_body_loads_leaves_no_ghost()
    {
        using var battle = new BattleWorld();
        var players = GamePlayerManager.Need();
        Bring(Seat(battle, 5, 55));
        battle.Receive(UDP_BY_UNION_MSG, new WantUseNewSkillReq { cSubMsgType = UDP_WANT_USE_NEW_SKILL_REQ, cPos = 5, usSkillId = 301, ucSkillLv = 1 });
        Assert.Equal("", battle.Game.Errors);                               // that his skill came before him is none
        battle.Game.World.Frames(4);
        GDUtil.tableItem.m_ArrSPlayers[5] = null;
        players.RemoveOtherPlayer(5);
        battle.Run(2);
        Assert.Equal([battle.Self!], players.m_lisCharacters);

        var unarmed = Seat(battle, 6, 66);
        unarmed.m_equipmentWeapons[0].sPropID = 32000;                      // of which there is none
        battle.Game.World.ForgetLog();
        Bring(unarmed);
        battle.Run(1);
        players.OnMove(6, 1, new(1, 0, 1), new(2, 0, 2));
        players.RemoveOtherPlayer(6);
        battle.Run(1);
        Assert.Equal([battle.Self!], players.m_lisCharacters);
        Assert.Single(battle.Game.World.Complaints);                        // it names the weapon, once
    }

    [Fact]
    public void Another_hero_takes_the_place_of_the_first_in_the_middle_of_a_fight()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -6);
        battle.Run(1);
        var former = battle.Self!;
        former.AttackMonster(crab);
        GamePlayerManager.Need().RemovePlayerWithOutAvatar(former.m_iPos);
        Assert.True(former.IsBodyNull() && crab.m_iIsOnLock == 0);
        Bring(battle.Me, self: true);
        battle.Game.Until(() => battle.Self != null, "the new one");
        battle.Run(.5);
        Assert.NotSame(former, battle.Self);
        battle.Self!.AttackMonster(crab);
        Assert.Equal(CharacterStatusEnum.ATTACK, battle.Self!.GetStatus());
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    /// Scripts write to whatever they see. No count of theirs is believed.
    [Fact]
    public void A_number_that_a_script_has_spoilt_holds_up_no_frame()
    {
        const int Many = 5_000_000;
        using var battle = new BattleWorld();
        var me = battle.Self!;
        me.m_iRoleLevel = me.roleModelLevel = Many;
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.NotNull(ResLoader.GetAssetPrefab(me.GetAssetKey()));
        Assert.NotNull(ResLoader.GetAssetPrefab(me.GetModelAssetKey()));
        Assert.Equal([0, 1, 0], KillShow.Order(Many, 2)[..3]);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10_000_000);
    }

    [Fact]
    public void Where_he_changed_his_hero_is_forgotten_in_the_next_hunt()
    {
        using var battle = new BattleWorld();
        var entry = battle.Self!.GetBodyPos();
        ZERER_GlobalData.posForChangeHero[battle.Self!.m_iPos] = entry + new Vector3(6, 0, 0);
        var before = LevelStartor.Need();
        ResLoader.LoadBattleGuide();
        battle.Game.Until(() => LevelStartor.CheckInstance() && LevelStartor.Need() != before && battle.Self != null && !UILoadingWindow.Need().IsVisible(), "the next hunt");
        Assert.True(Vector3.Distance(battle.Self!.GetBodyPos(), entry) < 1, $"he stands at {battle.Self!.GetBodyPos()}, not at {entry}");
    }

    [Fact]
    public void Clones_come_shoot_travel_along_and_go_with_their_status()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -6, hp: 1_000_000);
        battle.Run(1);
        var me = battle.Self!;
        battle.Run(1);
        Assert.NotEmpty(battle.SentAs<PlayerSysnchInfo>(UDP_PLAYER_SYSNCH_INFO));
        Assert.All(battle.SentAs<PlayerSysnchInfo>(UDP_PLAYER_SYSNCH_INFO), report => Assert.Equal((report.iX, report.iZ), (report.iTargetX, report.iTargetZ)));
        me.OnAddStatus((int)EGunStatus.GUNBASE_LOCKFISH_STATUS);
        const int fourShots = (int)EGunStatus.GUNBASE_FOURSHOT_STATUS;
        battle.Me.m_dicLogicGunStatus[fourShots] = new() { iGunStatus = fourShots, iSeconds = 99 };
        foreach (int place in new[] { 0, 2, 3 }) Bring(battle.Me, place, self: true);
        battle.Game.Until(() => me.Clones.Count() == 3, "the clones");
        battle.Run(1);
        battle.Me.m_bAutoFight = true;
        battle.Run(4);
        Assert.Equal([0, 1, 2, 3], battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG).Select(shot => shot.cPosAndShotPos & 15).Distinct().Order());

        battle.Me.m_bAutoFight = false;
        battle.Run(2);
        var from = me.GetBodyPos();
        me.Transmit();
        battle.Run(5);
        Assert.True(Vector3.Distance(from, me.GetBodyPos()) > 3);
        Assert.All(me.Clones, clone => Assert.InRange(Vector3.Distance(clone.GetBodyPos(), me.GetBodyPos()), .1f, 5));

        battle.Me.m_dicLogicGunStatus.Remove(fourShots);
        GamePlayerManager.Need().RemoveStatus(me.m_iPos, fourShots);
        battle.Run(1);
        Assert.Equal([me], GamePlayerManager.Need().m_lisCharacters);
        Assert.True(me.m_bIsOnLock);                                        // that status is not over
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }
}
