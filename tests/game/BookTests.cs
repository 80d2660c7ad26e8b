using Tests.Battle;
using static Client.GameNetProtocolUdp;
using static Client.ZERER_BaseCharacter;
using static Client.ZERER_BaseMonster;

namespace Tests;

/// Orders that cross: whatever the server says, and whenever, there is nobody on the field who should not be, and nothing is paid twice.
public class BookTests
{
    static GameMonsterManager Field => GameMonsterManager.Need();

    static MonsterCreateNoticeDef Comes(int id, uint sub = 0, uint group = 0, ushort type = 3001) =>
        new() { sFishType = type, iMainID = (uint)id, iSubID = sub, iGroupID = group, iX = 500, iZ = 500, sNowHp = 10, sMaxHp = 10, iRemainExitFrames = 6000 };

    static void Kill(BattleWorld battle, uint id, uint sub = 0, int gold = 0, ushort shot = 0, ushort type = 3001) =>
        battle.Receive(UDP_SHOT_NET_REQ_MSG, new UdpShotNetReqDef { cFishNum = 1, usBetValue = 10, cShotID = shot }, new UdpShotDeadFishInfoDef { sFishType = type, iFishMainID = id, cFishSubID = (byte)sub, iRewardGold = gold });

    [Fact]
    public void Who_is_killed_or_removed_before_he_has_come_never_comes()
    {
        using var battle = new BattleWorld();
        for (int id = 1; id <= 4; id++) battle.Receive(160, Comes(id));
        Kill(battle, 1);
        battle.Receive(175, new MonsterExitsNotice { cTemp = 1, iMainID = 2 });
        battle.Game.Until(() => Field.GetMonster(3, 0) != null && Field.GetMonster(4, 0) != null, "the others");
        battle.Run(1);
        Assert.Equal([4, 3], Field.m_lisMonsters.Select(monster => (int)monster.m_iMainId));
    }

    [Fact]
    public void A_school_is_frozen_for_its_time_whoever_of_it_goes()
    {
        using var battle = new BattleWorld();
        foreach (uint id in new uint[] { 5, 6 })
            for (uint sub = 0; sub < 3; sub++) battle.Receive(160, Comes((int)id, sub, group: 1));
        battle.Game.Until(() => Field.monsterCount == 6, "the schools");
        battle.Run(4);
        foreach (uint id in new uint[] { 5, 6 }) battle.Receive(55, new FishStatusAppearNoticeDef { iMainID = id, cContinuedTime = 4, iExtraData = (uint)EFishSpeStatus.FREEZE_FISH_STATUS << 25 });
        battle.Run(.5);
        Kill(battle, 5);
        battle.Receive(175, new MonsterExitsNotice { cTemp = 1, iMainID = 6 });
        battle.Run(1);
        ZERER_BaseMonster[] left = [.. new uint[] { 5, 6 }.SelectMany(id => new uint[] { 1, 2 }.Select(sub => Field.GetMonster(id, sub)!))];
        Assert.All(left, fish => Assert.Equal(MonsterStatusEnum.FREEZE, fish.GetStatus()));
        battle.Run(3.5);
        Assert.All(left, fish => Assert.NotEqual(MonsterStatusEnum.FREEZE, fish.GetStatus()));
    }

    [Theory]
    [InlineData(0, true)]           // at once
    [InlineData(2, true)]           // after a countdown
    [InlineData(2, false)]          // and killed while he leaves
    public void A_boss_that_was_killed_goes_with_his_show(int how, bool killedFirst)
    {
        using var battle = new BattleWorld();
        LuaManager.Need().LuaEnv.Run("BattleScene.OpenPanels()", "test");
        var boss = battle.Monster(3403, 0, -14);
        battle.Run(5);
        var place = boss.GetBodyPos();
        if (killedFirst) battle.Kill(boss);
        battle.Receive(175, new MonsterExitsNotice { cTemp = (byte)how, iMainID = (int)boss.m_iMainId });
        if (!killedFirst)
        {
            battle.Run(9.5);                                                // of ten
            battle.Kill(boss);
        }
        battle.Run(1.5);
        BattleLink.Tell("bossDeathImpactCount", new object[] { 2, 3403 });
        battle.Game.Until(() => World.Current.FindComponents<ActorBossPerform>().Count == 1, "the show");
        Assert.Equal(place, boss.GetBodyPos());
        battle.Game.Until(() => World.Current.FindComponents<ActorBossPerform>().Count == 0, "its end");
        battle.Run(.1);
        Assert.DoesNotContain(boss, Field.m_lisMonsters);
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    // ---- clones

    static void Status(BattleWorld battle, int seat, int status, byte seconds = 60) => battle.Receive(34, new GunStatusAppearNoticeDef { cPos = (byte)seat, cContinuedTime = seconds, iExtraData = (uint)status << 23 });
    static void EndStatus(BattleWorld battle, int seat, int status) => battle.Receive(33, new GunStatusDisappearNoticeDef { cPos = (byte)seat, cRemoveGunStatus = (byte)status });
    static string Places(int seat) => string.Join(' ', GamePlayerManager.Need().m_lisCharacters.Where(body => body.m_iPos == seat && body.IsNormal()).Select(body => body.m_iVirtualPos).Order());

    [Fact]
    public void One_body_stands_at_each_place_and_as_many_as_the_gate_counts()
    {
        using var battle = new BattleWorld();
        battle.Run(1);
        int seat = battle.Me.m_iTableNumExtra;
        void Stand(string places)
        {
            battle.Run(1.5);
            Assert.Equal((places, places.Split(' ').Length), (Places(seat), battle.Me.GetAvatarShotMultiplier()));
        }
        Status(battle, seat, 2);
        Status(battle, seat, 2);
        Stand("0 1");
        Status(battle, seat, 4);
        Status(battle, seat, 11);
        Stand("0 1 2 3");
        EndStatus(battle, seat, 11);
        Stand("0 1 2");
        EndStatus(battle, seat, 2);
        Stand("0 1 2");
        Status(battle, seat, 9);                                            // violent shots keep nobody
        Status(battle, seat, 4);
        EndStatus(battle, seat, 4);
        Stand("1");
        Status(battle, seat, 11);                                           // over while they load
        EndStatus(battle, seat, 11);
        Stand("1");
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void His_company_rests_while_he_lies_and_he_walks_again_whatever_he_did()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 0, -7, hp: 1_000_000);
        battle.Run(1);
        var me = battle.Self!;
        Status(battle, me.m_iPos, 11);
        battle.Run(1.5);
        Assert.Equal(3, me.Clones.Count());
        Action[] deeds = [() => me.AttackMonster(crab), () => me.Move(new(4, 0, 4)), me.SpecialIdle, () => me.OnSkill(CharacterSkillID.AccurateArrow), () => me.Pursue(crab), () => { }];
        foreach (var deed in deeds)
        {
            battle.Me.m_bAutoFight = true;
            battle.Run(1);
            battle.Me.m_bAutoFight = false;
            battle.Run(1);
            deed();
            battle.Run(.15);
            battle.Me.m_bAutoFight = true;
            me.PlayDead();
            battle.Sent.Clear();
            battle.Run(2);
            Assert.Empty(battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG));
            me.SetReviveParam();
            battle.Run(.1);
            me.PlayDead();                                                  // while he gets up
            battle.Run(2);
            Assert.True(me.isDead && me.IsAnimatorCurrentName("Dead"));
            me.SetReviveParam();
            battle.Me.m_bAutoFight = false;
            battle.Run(1);
            var to = new Vector3(-me.GetBodyPos().X - 1, 0, 3);
            me.Move(to);
            battle.Run(3);
            Assert.True((me.GetBodyPos() - to).Length() < .5f, $"{Array.IndexOf(deeds, deed)}: {me.GetBodyPos()}, not {to}");
        }
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void A_new_hero_has_what_the_last_one_had_and_the_last_choice_counts()
    {
        using var battle = new BattleWorld();
        battle.Run(1);
        var me = battle.Self!;
        Status(battle, me.m_iPos, 6);
        Assert.True(me.m_bIsOnLock);
        foreach (ushort hero in new ushort[] { 2, 1, 2 })
            battle.Receive(252, new EquipRoleRes { cSubMsgType = 82, cPos = (byte)me.m_iPos, usRoleID = hero, usWeaponID = 30000, ucRoleLevel = 1 });
        battle.Game.Until(() => battle.Self is { m_iRoleId: 2 }, "the second hero");
        battle.Run(1);
        Assert.Equal((2, true), (battle.Self!.m_iRoleId, battle.Self.m_bIsOnLock));
        Assert.Single(GamePlayerManager.Need().m_lisCharacters);
    }

    // ---- orders and shots

    [Fact]
    public void An_order_to_walk_takes_back_one_to_attack()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 0, -7, hp: 1_000_000);
        battle.Run(1);
        var me = battle.Self!;
        me.Move(new(4, 0, 0));
        battle.Run(.1);
        me.AttackMonster(crab);
        battle.Run(.1);
        foreach (float x in new[] { 2f, -2, 1 })
        {
            me.Move(new(x, 0, 2));
            battle.Run(.2);
        }
        battle.Run(3);
        Assert.Empty(battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG));
    }

    [Fact]
    public void A_pause_of_ten_seconds_is_not_made_up_for()
    {
        using var battle = new BattleWorld();
        battle.Monster(3025, 0, -7, hp: 1_000_000);
        battle.Run(1);
        battle.Me.m_bAutoFight = true;
        battle.Run(2);
        battle.Sent.Clear();
        battle.Game.World.Frame(10);
        battle.Game.World.Frames(2);
        Assert.InRange(battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG).Count(), 0, 1);
    }

    [Fact]
    public void With_money_only_in_the_bank_he_stops_and_is_told_once()
    {
        using var battle = new BattleWorld();
        battle.Monster(3025, 0, -7, hp: 1_000_000);
        battle.Run(1);
        var me = battle.Me;
        (me.m_iCurBetValue, me.m_iBnkMoney, me.m_bAutoFight) = (100, 5000, true);
        me.SetCurGoldNum(50);
        battle.Run(3);
        Assert.False(me.m_bAutoFight);
        Assert.True(battle.Game.Shows("UIAlertWindow"));
        Assert.Equal(true, RealGame.Ask("#Windows.Get(UIAlertWindow).waiting == 0"));
        Assert.Empty(battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG));
    }

    [Fact]
    public void Shows_that_overlap_give_back_what_the_player_wants()
    {
        using var battle = new BattleWorld();
        var me = battle.Me;
        ZERER_BaseMonster first = battle.Monster(3100, 2, -5), second = battle.Monster(3100, -2, -5);
        foreach (bool wanted in new[] { true, false })
        {
            me.m_bAutoFight = wanted;
            me.HoldFire(first);
            me.HoldFire(second);
            Assert.False(me.m_bAutoFight);
            me.FreeFire(first);
            Assert.True(me.m_bAutoFightFromSpecialMonster);
            me.FreeFire(second);
            me.FreeFire(second);
            Assert.Equal((wanted, false), (me.m_bAutoFight, me.m_bAutoFightFromSpecialMonster));
        }
        me.HoldFire(first);
        me.m_bAutoFight = true;                                             // he presses the button
        me.HoldFire(second);
        me.FreeFire(first);
        me.FreeFire(second);
        Assert.True(me.m_bAutoFight);
    }

    [Fact]
    public void What_is_told_twice_pays_once_and_a_prize_waits_for_its_winner()
    {
        using var battle = new BattleWorld();
        var me = battle.Me;
        me.SetCurGoldNum(1000);
        ZERER_BaseMonster rich = battle.Monster(3001, 2, -5), poor = battle.Monster(3001, -2, -5), airship = battle.Monster(3094, 0, -9);
        me.m_dicShotMoneyHistroy[7] = 10;
        for (int times = 0; times < 2; times++)
            battle.Receive(UDP_SHOT_NET_REQ_MSG, new UdpShotNetReqDef { cFishNum = 2, usBetValue = 10, cShotID = 7 }, new UdpShotDeadFishInfoDef { sFishType = 3001, iFishMainID = rich.m_iMainId, iRewardGold = 100 },
                new UdpShotDeadFishInfoDef { sFishType = 3001, iFishMainID = poor.m_iMainId });
        Assert.Equal(1090, me.m_iCurGoldNum);

        airship.m_pAttackMySelf = battle.Self;
        battle.Told.Clear();
        battle.Receive(176, new MonsterBloodChangeNotice { uiMainID = airship.m_iMainId, cVirtualPos = 1 });
        battle.Run(.5);
        Assert.Empty(battle.ToldOf(GameInsideMessageType.ADD_UIMONEY));
        Kill(battle, airship.m_iMainId, gold: 50, type: 3094);
        battle.Run(.5);
        Assert.Equal([me.m_iTableNumExtra], battle.ToldOf(GameInsideMessageType.ADD_UIMONEY).Select(told => ((AddUIMoneyInfo)told!).iPos));

        // More explosions than it has bets for: nobody counts them up.
        var bomb = battle.Monster(3100, 0, -5);
        var notice = new KillSpecialFishNoticeDef { cSubMsgType = 1, cFishKind = 3, iMainID = bomb.m_iMainId };
        notice.iFishValues1[0] = 50_000_000;
        battle.Receive(252, notice);
        Kill(battle, bomb.m_iMainId, type: 3100);
        Assert.Equal(16, Field.currentBombMonsterBet.Count);
    }

    // ---- the bow

    /// One tap, one arrow; and none that nobody asked for.
    [Theory]
    [InlineData(30, 1), InlineData(60, 1), InlineData(144, 1), InlineData(30, 5), InlineData(60, 5), InlineData(144, 5)]
    public void Each_tap_is_an_arrow(int rate, double tapsEachSecond)
    {
        using var battle = new BattleWorld(1.0 / rate);
        var crab = battle.Monster(3025, 0, -7, hp: 1_000_000);
        battle.Run(1);
        battle.Sent.Clear();
        for (int tap = 0; tap < 10; tap++)
        {
            battle.Self!.AttackMonster(crab);
            battle.Run(1 / tapsEachSecond);
        }
        battle.Run(9);
        Assert.Equal(10, battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG).Count());
        Assert.Equal(CharacterStatusEnum.IDLE, battle.Self!.GetStatus());
    }

    [Theory]
    [InlineData(30), InlineData(60), InlineData(144)]
    public void Where_each_arrow_kills_he_shoots_no_faster(int rate)
    {
        using var battle = new BattleWorld(1.0 / rate);
        for (int i = 0; i < 40; i++) battle.Monster(3001, i % 8 * 2 - 7, -6 - i / 8);
        battle.Run(2);
        battle.Me.m_bAutoFight = true;
        battle.Run(1);
        battle.Sent.Clear();
        int heard = 0;
        for (double end = Time.Game + 20; Time.Game < end; battle.Game.World.Frame())
            for (; heard < battle.Sent.Count; heard++)
                if (battle.Sent[heard].Type == UDP_SHOT_NET_REQ_MSG && BitConverter.ToUInt32(battle.Sent[heard].Bytes, 32) is var id and not 0) Kill(battle, id);
        Assert.InRange(battle.SentAs<UdpShotReqDef>(UDP_SHOT_REQ_MSG).Count(), 25, 29);             // 20 s of .7 s each
    }

    /// Where a blow will fall the ground says so first, each time, and who leaves that place is not hurt. The blow itself is heard, too.
    [Theory]
    [InlineData(3025, 1.5f), InlineData(3038, 1.5f), InlineData(3002, 5), InlineData(3403, 12), InlineData(3403, 24)]
    public void Every_blow_is_announced(int type, float far)
    {
        using var battle = new BattleWorld();
        battle.Monster(3025, 9, 9);                                         // another one uses the same mark
        var monster = battle.Monster(type, 0, type == 3403 ? -14 : -far, hp: 1_000_000);
        battle.Run(type == 3403 ? 7 : 2);
        var me = battle.Self!;
        var place = monster.GetBodyPos() + new Vector3(0, 0, far);
        me.SetPos(place);
        battle.Run(.5);
        double marked = 0;
        int heard = battle.Sent.Count, wounds = 0;
        var blows = new HashSet<AudioObject>(ReferenceEqualityComparer.Instance);
        // Which of its blows it strikes is chance, and not each one reaches him.
        for (int attack = 0; attack < (type == 3403 ? 12 : 4) || wounds < 3 && attack < 40; attack++)
        {
            monster.DoAttack(me, 0);
            for (double end = Time.Game + 3; Time.Game < end; battle.Game.World.Frame())
            {
                for (; heard < battle.Sent.Count; heard++)
                {
                    if (!IsWound(battle.Sent[heard])) continue;
                    wounds++;
                    Assert.True(marked > .3, $"the {wounds}. blow came {marked:0.00} s after its mark");
                }
                blows.UnionWith(Sounds.Current.Playing.Where(sound => sound.audioID == $"sound_monster_attack_{type}"));
                marked = World.Current.FindComponents<AutoPlayAudio>().Any(mark => mark.clip == "sound_warning" && mark.gameObject.ActiveInHierarchy) ? marked + Time.Delta : 0;
            }
        }
        Assert.True(wounds >= 3 && blows.Count >= wounds, $"only {wounds} blows, {blows.Count} heard");

        monster.DoAttack(me, 0);
        battle.Run(.3);
        me.SetPos(place + new Vector3(11, 0, type == 3403 ? 12 : 3));
        heard = battle.Sent.Count;
        battle.Run(3);
        Assert.DoesNotContain(battle.Sent.Skip(heard), IsWound);
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    static bool IsWound((int Type, byte[] Bytes) message) => message.Type == UDP_RPG_UNION_MSG && message.Bytes[1] == UDP_RPG_MONSTER_WANT_DAMAGE_REQ;

    [Fact]
    public void While_a_show_has_the_picture_he_neither_pays_nor_suffers()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 0, -1.5f, hp: 1_000_000);
        var bomb = battle.Monster(3100, 5, -8);
        battle.Run(2);
        battle.Me.m_bAutoFight = true;
        battle.Run(2);
        battle.Kill(bomb, 10, 20, 30);
        battle.Game.Until(() => ShowStage.Need().HasPicture, "the show");
        battle.Run(.5);
        int heard = battle.Sent.Count, seconds = 0;
        for (; ShowStage.Need().HasPicture; seconds++)
        {
            crab.DoAttack(battle.Self!, 0);
            battle.Run(1);
        }
        Assert.True(seconds >= 2);
        battle.Sent.RemoveRange(0, heard);
        int during = battle.Sent.FindIndex(message => message.Type == UDP_SHOT_REQ_MSG || IsWound(message));
        battle.Run(3);
        Assert.True(during < 0 || seconds > 0 && battle.Sent.Take(during).Any(message => message.Type == UDP_BY_UNION_MSG), "a shot or a wound during the show");
        Assert.Contains(battle.Sent, message => message.Type == UDP_SHOT_REQ_MSG);
    }

    /// He steps aside, and both stay in the picture; and when the boss has gone, whoever said so, the camera comes back.
    [Fact]
    public void The_camera_keeps_a_boss_and_the_hunter_in_view()
    {
        using var battle = new BattleWorld(.05);
        battle.Run(1);
        float near = CameraCtrl.Need().transform.Position.Y;
        var boss = battle.Monster(3403, 0, -14);
        battle.Run(8);
        foreach (float x in new[] { -20f, 18 })
        {
            battle.Self!.SetPos(new(x, 0, 2));
            battle.Run(4);
            foreach (var point in new[] { battle.Self!.GetBodyPos(), boss.GetBodyPos() + new Vector3(-9, 2, 0), boss.GetBodyPos() + new Vector3(9, 2, 0) })
                Assert.InRange(Camera.Main!.WorldToViewport(point).X, 0, 1);
        }
        battle.Receive(171, new AllMonsterSysnchInfo());
        battle.Run(4);
        Assert.InRange(CameraCtrl.Need().transform.Position.Y, near - .5f, near + .5f);
    }

    [Fact]
    public void Whoever_dies_before_his_blow_does_not_strike()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 0, -1.5f, hp: 1_000_000);
        battle.Run(2);
        int struck = 0;
        for (double killedAfter = .1; killedAfter < 2; killedAfter += .1)
        {
            crab = battle.Monster(3025, 0, -1.5f, hp: 1_000_000);
            battle.Run(2);
            battle.Sent.Clear();
            crab.DoAttack(battle.Self!, 0);
            battle.Run(killedAfter);
            int before = Blows();
            Kill(battle, crab.m_iMainId, type: 3025);
            battle.Run(.1);
            Assert.DoesNotContain(World.Current.FindComponents<MeshRenderer>(), mark => mark.mesh.Live?.Name == "strike_area" && mark.gameObject.ActiveInHierarchy);
            battle.Run(.9);
            Assert.Equal(before, Blows());
            struck += before;
        }
        Assert.True(struck > 0, "nobody ever struck");

        int Blows() => battle.Sent.Count(message => message.Type == UDP_RPG_UNION_MSG && message.Bytes[1] == UDP_RPG_MONSTER_WANT_DAMAGE_REQ);
    }
}
