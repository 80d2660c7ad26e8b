namespace Tests;

/// Names that packages of a later day may use, though nothing here does: each is there for a script, and does what it says.
public class PromisedNameTests
{
    /// What is read, and what comes of it. `bomb` is a bomb monster, `show` its show, `shot` flies towards `crab`.
    static readonly (string Script, string Answer)[] promised =
    [
        ("Client.GDUtil.dicPlayerNode[Client.LevelStartor.Get().gameObject.Scene.Name] == Client.GDUtil.myPlay", "true"),
        ("Client.GameNetProtocolHttp.AppLoginReqDef().iUserID", "0"),
        ("Client.CSV('t', 'id\\tname\\n7\\t\"x\"', '\\t'):GetRowValue(0, 1)", "x"),
        ("Client.ZERER_Config.Get().matchConfigInfo.m_matchConfAttribute.m_iMaxShotNum", "200"),
        ("Client.ClassObjectPoolMgr() ~= nil", "true"),
        ("sender.player == Client.GDUtil.myPlay and sender.globalParams == Client.GDUtil.globalParams", "true"),
        ("select(2, mediator.messgeHandlerUdp:HandleChangeBetReq(bet), Client.GDUtil.myPlay.m_iCurBetValue)", "200"),
        ("select(2, mediator.messageHandlerInside:HandleSetPauseFire(true), me.m_bPause)", "true"),
        ("select(2, room.mMessageHandlerHttpNet:HandlePlayerDailyRankInfo(rank, #rank), Client.GDUtil.myPlay.m_bRankOpen)", "true"),
        ("select(2, room.mMessageHandlerHttpInside:HandleLoginClipRoom(rooms), Client.ZERER_GlobalData.m_iServerID)", "8"),
        ("server(Client.RoleExperienceMediator, Client.RoleExperienceGameMain).mRoleExperienceGameMain.gameObject.Name", "trial"),
        ("server(Client.ChallengeBossMediator, Client.ChallengeBossGameMain).mChallengeBossGameMain.gameObject.Name", "trial"),
        ("crab.mModel.arrCollider.Length > 0", "true"),
        ("spitter.attackType", "1"),
        ("Client.ModelEventLoadPrefab.EViolentMode.OnlyViolent", "2"),
        ("Client.ZERER_BaseCharacterSkill.CharacterSkillID.ArrowRain", "302"),
        ("Client.ZERER_GamePlayerNode.PendingGoldInfo().goldCount + Client.ZERER_GamePlayerNode.PendingEnergyInfo().energyCount", "0"),
        ("Client.ZERER_GamePlayerNode.ShotInfo().m_iShotID + Client.ZERER_GamePlayerNode.LotteryAwardInfo().iAwardID + Client.ZERER_GamePlayerNode.UserRevelation().iExpNum", "0"),
        ("Client.ZERER_PropManage.Int2Str(3000000000)", "30亿"),
        ("Client.GrabTexToTargetPass.GrabTexDownSampleScale.X8", "8"),
        ("Engine.GameObject('a'):AddComponent(Client.ActorHittedRenderFeature) ~= nil and Client.DistanceFadePostProcessing() ~= nil", "true"),
        ("set(Engine.GameObject('mirror'):AddComponent(Client.PlanarReflection2), '_downsample', 1.5)", "1.5"),
        ("set(Client.GDUtil.myPlay, 'm_bAutoFightFromSpecialMonsterPrivate', true) and Client.GDUtil.myPlay.m_bAutoFightFromSpecialMonster", "true"),
        ("set(Client.GDUtil.myPlay, 'm_bAutoFightFromSpecialMonsterPrivate', false)", "false"),

        // The shows of kills
        ("show.mMonster == bomb and show.mMonsterInfo.monsterType", "3100"),
        ("show.m_iMainId == bomb.m_iMainId and show.m_iSubId == bomb.m_iSubId and show.m_lLocalMonsterId == bomb.m_lLocalMonsterId", "true"),
        ("set(show, 'm_iDeadPos', 3) and bomb.m_iDeadPos", "3"),
        ("set(show, 'totalScore', 7) + set(show, 'addTotalScore', 8)", "15"),
        ("show:HideTopUI(true), show:HideTopUI(false), show:ResetCamera()", ""),
        ("show:GetExplosionFinalAims(0).Count", "0"),
        ("select(2, bomb:SetVisible(false), Engine.Camera.Main.cullingMask)", "0"),
        ("select(2, bomb:SetVisible(true), Engine.Camera.Main.cullingMask ~= 0)", "true"),
        ("bomb:LoadPerformShowCamera()", ""),
        ("set(Client.ZERER_BaseBossMonster(), 'm_Camera', Engine.Camera.Main) == Engine.Camera.Main", "true"),
        ("Client.AudioItemController():Release()", ""),

        // The field
        ("select(3, field:ShowSelectEff(crab, true), field:ShowSelectEff(crab, false), field.mSelectEff.ActiveSelf)", "false"),
        ("field:Destroy(), Client.GamePropManager.Get():Destroy()", ""),        // does nothing

        // Shots and their effects
        ("shot:OnCollision()", ""),
        ("shot.mOnCollision", "true"),
        ("Client.ZERER_BaseHitEff():GetStatus() == Client.ZERER_BaseHitEff.HITEFF_STATUS.NORMAL", "true"),

        // Panels
        ("set(Client.UIManager.Get(), 'guideExcludeWindowList', Client.UIManager.Get().guideExcludeWindowList).Count >= 0", "true"),
        ("set(Client.UIManager.Get(), 'guideStarterList', Client.UIManager.Get().guideStarterList).Count >= 0", "true"),
        ("set(panel, 'excludeWindowNameSet', panel.excludeWindowNameSet).Count", "0"),

        // The channel
        ("Client.RPG_SdkManager.Get().apiModule", ""),
        ("set(Client.RPG_SdkManager.Get(), 'apiModule', Client.DefaultSDK()):GetMac()", "testMac"),
        ("Client.RPG_SdkManager.Get().pppyModule.centerOrderNo .. type(Client.RPG_SdkManager.Get().pppyModule.requestUrl)", "string"),
        ("Client.RPG_SdkManager.Get().pppyModule.mPppyRequest.itemId", "0"),
        ("order(Client.TessaraSDK(), 'A1')", "A1"),
        ("Client.TessaraSDK().OnTessaraSDKLoginResult ~= nil and Client.TessaraSDK_IOS().OnTessaraSDKLoginResult ~= nil", "true"),

        // The trap; see below what its buttons do
        ("Client.MOXA_MessageBox.g_gameTips", ""),
        ("Engine.GameObject('bar'):AddComponent(Client.MOXA_FreeSpins).domove", ""),
    ];

    [Fact]
    public void Scripts_find_every_name_that_was_promised()
    {
        using var battle = new BattleWorld();
        var (crab, bomb) = (battle.Monster(3025, 3, -4), battle.Monster(3100, -3, -4));
        var globals = LuaManager.Need().LuaEnv.Globals;
        var show = new GameObject("show").AddComponent<ActorTimeLinePerform>(s => s.mMonster = bomb);
        globals.Set("crab", crab);
        globals.Set("spitter", battle.Monster(3002, 0, -9));
        globals.Set("bomb", bomb);
        globals.Set("show", show);
        globals.Set("field", GameMonsterManager.Need());
        globals.Set("sender", GameMessageSender.Need());
        globals.Set("mediator", battle.Server);
        globals.Set("room", new ZERER_GameLogicMediator("ZERER_GameLogicMediator"));
        globals.Set("panel", new GameObject("panel", UIManager.ANCHOR, new RectTransform()).AddComponent<UIBasePanel>());
        globals.Set("me", battle.Self);
        globals.Set("bet", XConvert.ToByte(new ChangeBetReq { cPos = (byte)battle.Me.m_iTableNumExtra, cBetValue = 200 }));
        globals.Set("rank", XConvert.ToByte(new PlayerDailyRankInfoNotice { cOpenFlag = 1 }));
        globals.Set("rooms", new[] { 7, 8 });
        LuaManager.Need().LuaEnv.Run("""
            function set(what, name, value) what[name] = value return what[name] end
            function order(sdk, number) sdk:CheckOrderStatus(number) return sdk.replaceOrderNo end
            function server(mediator, main)
              local home = Engine.GameObject("trial")
              home:SetActive(false)
              return mediator("ZERER_GameUdpMediator", home:AddComponent(main))
            end
            """, "test");
        battle.Game.Until(() => crab.mModel != null, "its model");
        globals.Set("shot", GameShotManager.Need().Create(new() { owner = battle.Self, target = crab, m_start = battle.Self!.GetBodyPos() }));

        List<string> broken = [];
        foreach (var (script, answer) in promised)
        {
            string found;
            try { found = $"{RealGame.Ask(script)}"; }
            catch (LuaException e) { found = e.Text; }
            if (!found.Equals(answer, StringComparison.OrdinalIgnoreCase)) broken.Add($"{script}: {found}");
        }
        Assert.True(broken.Count == 0, string.Join('\n', broken));
        battle.Run(.1);
        Assert.True(GameMonsterManager.CheckInstance() && GamePropManager.CheckInstance());
    }

    [Fact]
    public void Scripts_may_do_what_the_trap_s_buttons_do()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        LuaManager.Need().LuaEnv.Run("""
            local view, help = Client.MOXA_GameView.GetInstance(), Client.MOXA_HelpPanel.GetInstance()
            view:SetFreeSpinGoldNum(12)
            view:OnBtnSound(false)
            help:Display()
            help:ChooseTab(3)
            """, "test");
        Assert.Equal(("12", false, true), (CascadeGame.View.freeSpinScoreNun.text, SettingManager.Need().bEnableBGMusic, MOXA_HelpPanel.GetInstance()!.tex_Help3.gameObject.ActiveInHierarchy));
    }

    [Fact]
    public void A_pet_s_blow_is_aimed_at_whom_it_attacks()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -4);
        GameMessageSender.Need().SendNewPetAtkReq(new ZERER_BasePet { AttackAim = crab }, 5);
        int at = XConvert.GetObjectSize<NewPetAtkReq>();
        byte[] sent = battle.Sent.Last(message => message.Type == UDP_BY_UNION_MSG).Bytes;
        Assert.Equal(crab.m_iMainId, XConvert.ToObject<UdpShotDeadFishInfoDef>(sent, ref at, true).iFishMainID);
    }

    [Fact]
    public void A_show_explodes_where_a_script_says()
    {
        using var battle = new BattleWorld();
        var (crab, bomb) = (battle.Monster(3025, 3, -4), battle.Monster(3100, -3, -4));
        battle.Game.Until(crab.IsCanBeAttack, "the crab");
        bomb.m_iDeadPos = battle.Me.m_iTableNumExtra;
        new GameObject("show").AddComponent<ActorTimeLinePerform>(show => show.mMonster = bomb).Explosion(crab.GetPosV2().X, crab.GetPosV2().Y, 0, 1, 0, 0, null);
        int at = XConvert.GetObjectSize<PerformBombReq>();
        byte[] sent = battle.Sent.Last(message => message.Type == UDP_BY_UNION_MSG).Bytes;
        Assert.Equal((bomb.m_iMainId, crab.m_iMainId), (XConvert.ToObject<PerformBombReq>(sent).iMainID, XConvert.ToObject<UdpShotDeadFishInfoDef>(sent, ref at, true).iFishMainID));
    }

    [Fact]
    public void A_team_s_tutorial_is_where_a_script_says()
    {
        using var battle = new BattleWorld();
        battle.Me.SetCurGoldNum(0);
        Assert.False(battle.Self!.TryShot());
        LuaManager.Need().LuaEnv.Run("Client.ZERER_GlobalData.isTeamUpGuide = true", "test");
        Assert.True(battle.Self.TryShot());
    }

    [Fact]
    public void Only_the_chosen_types_come_while_a_script_has_set_a_filter()
    {
        using var battle = new BattleWorld();
        GameMonsterManager.Need().mMonsterFilter = [3001];
        foreach (int type in new[] { 3025, 3001 }) battle.Server.AddMonster((uint)type, (uint)type, 0, 0, 300, -400, 10, 10, 1000000);
        battle.Run(2);
        Assert.Equal([3001], GameMonsterManager.Need().m_lisMonsters.Select(monster => monster.m_iType));
    }

    [Fact]
    public void A_developer_s_key_freezes_his_hunter_s_look()
    {
        using var battle = new BattleWorld();
        AppSetting.clientSetting!.isRelease = false;
        foreach (bool down in new[] { true, false }) battle.Game.World.World.Input.PushKey(Key.L, down);
        battle.Run(.1);
        Assert.True(battle.Self!.mModel!.mFreezeVisible);
    }

    /// Written as fields, as the callbacks of `SetUpdateCallback` are.
    [Fact]
    public void A_curve_tells_its_steps_and_its_end()
    {
        using var w = new ScriptWorld();
        w.Lua.LuaEnv.Run("""
            steps, over = 0, 0
            local curve = Engine.GameObject("thing"):AddComponent(Client.CustomTweenCurve)
            curve.fDuration, curve.onUpdate, curve.onComplete = .1, function() steps = steps + 1 end, function() over = over + 1 end
            curve:play()
            """, "test");
        w.Run(.3);
        Assert.Equal(true, w.Eval("steps > 2 and over == 1"));
    }
}
