namespace Tests;

public class RecordTests
{
    /// Every record and its size on the wire.
    const string Sizes = """
        UdpMsgHeadDef 1 CheckHaveNextByte 1 CheckHaveNextInt 4 UdpLoginReqDef 32 UdpLoginResDef 12 UdpHeartBeatNoticeDef 6
        CurrentPlayerLevel 12 SelectSeatReq 4 PlayerExtraInfoNoticeDef 68 MyselfExtraRes 72 KickOutFishServerDef 3 PlayerSysnchInfo 24
        BrokeReq 2 ForceAccountReq 2 PlayerExpressionReqDef 3 ChatReq 63 ReliefReq 2 ReliefRes 12 UserRoleRes 4 UdpShotReqDef 28
        UdpShotNetReqDef 28 UdpShotDeadFishInfoDef 20 UdpNewShotReqDef 24 UdpShotFailNoticeDef 16 BombFishReq 20 PerformBombReq 12
        WeaponFuncBombFishReq 20 WeaponFuncBombReq 68 WeaponFuncBombRes 36 WeaponFuncEnergyNotice 8 UdpFreezeReqDef 8 UdpFreezeNetReqDef 8
        MonsterCreateNoticeDef 36 MonsterNextAimNoticeDef 16 MonsterPursueAimNoticeDef 8 MonsterAttackAimNoticeDef 8
        MonsterEscapeAimNoticeDef 8 MonsterWantIdleReqDef 8 MonsterWantPatrolReqDef 8 MonsterWantPursueReqDef 8 MonsterWantAttackReqDef 8
        MonsterWantEscapeReqDef 8 AllMonsterSysnchInfo 4 MonsterSyschDetail 48 MonsterExitsNotice 20 MonsterBloodChangeNotice 20
        MonsterWantDamageReq 8 MonsterMakeDamageNotice 20 PlayerHPRecoverNotice 12 MonsterExitSyncNotice 12 MonsterDeadNotice 16
        FishStatusAppearNoticeDef 12 FishStatusDisappearNoticeDef 8 UdpFishExtraDropPropNoticeDef 12 RollerFishNotice 20 RealseMonsterReq 20
        RealseFishReq 8 MonsterAbnormalNotice 12 MonsterAttractedNotice 20 KillSpecialFishNoticeDef 116 UIBulletFinishNotice 40
        UIPerformFinishNotice 16 UseSkillReqDef 4 UseSkillNoticeDef 6 UseSkillPropFailMsg 12 WantUseNewSkillReq 12 UseNewSkillReq 12
        UsePropReq 24 BuyPropReq 12 PickPropReq 4 UseEquipmentReq 24 UseEquipmentNotice 12 EquipRoleReq 8 EquipRoleRes 12 EquipRoleNotice 16
        UnlockWeaponRes 4 GunStatusAppearNoticeDef 16 GunStatusDisappearNoticeDef 3 ChangeBetReq 8 ChangePetBetReqDef 8 NewPetWantAtkReq 12
        NewPetWantAtkRes 5 NewPetAtkReq 12 NewPetAtkRes 12 NewPetEquipedNotice 12 PetEnergyCrgeReqDef 4 PetEnergyCrgeResDef 24
        PetEnergyInfoNoticeDef 136 HBRStatusNoticeDef 16 HBREnergyUpdateNoticeDef 8 ServerJackpotInfoNotice 40 PlayerJackpotUpdateNotice 8
        ServerJackpotLotteryReq 2 ServerJackpotLotteryRes 104 ServerJackpotLotteryItemReq 2 ServerJackpotLotteryItemRes 84
        ServerJackpotRecordReq 2 ServerJackpotRecordRes 2 ServerJPRecordItem 104 LotteryReq 4 LotteryRes 4 LotteryReadyNotice 40
        LotteryChooseReq 16 LotteryChooseRes 28 GetDailyRankInfoReq 3 GetDailyRankInfoRes 284 GetDailyRankLastReq 4 GetDailyRankLastRes 284
        UpdateDailyRankPDNotice 8 GoldSyncRes 12 GroupMatchHurtUpdateNotice 104 RefiningFurnaceNotice 28
        MsgHeadDef 8 GroupMsgHead 8 UlmoMsgHeadDef 12
        AuthenReqDef 84 AuthenResBaseDef 312 PlayerInfoResExtraDef 148 PlayerInfoNoticeDef 12 SitDownReqDef 28 GroupSitDownReq 12
        SitDownResDef 20 ReadyReqDef 12 ReadyNoticeDef 12 KeepAliveDef 12 EscapeReqDef 12 EscapeNoticeDef 24 KickOutServerDef 32
        TestNetMsgDef 20 MiddleSeverNumResDef 12 SeverInfoDef 12 BullNotice 212 ServerUdpInfoRes 20 ServerExtraInfoResDef 32
        PlayerExtraInfoMsg 60 ServerJackPotSyncNotice 32 PlayerDailyRankInfoNotice 12
        UserPropInfoResDef 16 BuYuUserPropInfoResDef 20 PropInfoDef 16 FishMainInfoResDef 20 UserWeaponRes 4 UserWeapon 32
        UserGameExtraInfoDef 8 UserSkillRes 4 UserSkill 16 UserPetRes 4 UserPet 92 UserRevelationRes 92 UserAchievementRes 8
        UserAchievement 164
        AppLoginReqDef 196 AskAccountInfoRes 24 RPG_ResetPwdReqDef 60 MermaidGameOpenNotice 16
        UlmoCommonKeepAliveMsgDef 12 UlmoAuthenReqDef 68 UlmoAuthenResDef 112 UlmoCommonClientResDef 144 UlmoCenterServerResDef 16
        UlmoClientServerInfoDef 16 CommBullMsgDef 188 UlmoAgainLoginResBaseDef 72 UlmoAgainLoginResBaseDef_Lorq 56
        UlmoActivityInfoToClientMsgDef 20 UlmoActivityMsgNoticeClientDef 88 SaveUserInfoReq 12
        RPGMsgHeadDef 40 NewLBMsgHeadDef 36 TempArray 72 RPG_POOK_HEAD 8
        """;

    [Fact]
    public void Every_record_has_its_size()
    {
        var sizes = Sizes.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Chunk(2).ToDictionary(w => w[0], w => int.Parse(w[1]));
        var types = typeof(XConvert).Assembly.GetTypes().Where(t => t.IsPublic || t.IsNestedPublic).ToLookup(t => t.Name);
        Assert.Empty(from s in sizes
                     let size = XConvert.ToByte(Activator.CreateInstance(types[s.Key].Single())!)?.Length
                     where size != s.Value
                     select $"{s.Key} has {size} bytes, not {s.Value}");
        Assert.Empty(from t in typeof(GameNetProtocolUdp).GetNestedTypes()
                     where t.Name != nameof(UserRole) && !sizes.ContainsKey(t.Name)
                     select $"{t.Name} lacks its size in the list above");
    }

    static byte[] Body(string frame)
    {
        var bytes = Convert.FromHexString(frame);
        var packer = new DefaultDataPack();
        Assert.Equal(1, packer.PushData(bytes, bytes.Length));
        return packer.GetData()!;
    }

    [Fact]
    public void Frames_of_the_room_server_read_as_they_should()
    {
        var head = new DefaultLogicPacker();
        var body = Body("030100180300040000000000000000000a00000000000000");
        Assert.Equal(GameNetProtocolHttp.SERVER_UDP_INFO_RES_MSG, head.UnPack(body));
        Assert.Equal(10, XConvert.ToObject<ServerUdpInfoRes>(body).iMaxTableForOnePort);

        body = Body("030100240300050000000000000000005e00000000000000000000000000000000000000");
        Assert.Equal(GameNetProtocolHttp.SERVER_EXTRA_INFO_MSG, head.UnPack(body));
        Assert.Equal(94, XConvert.ToObject<ServerExtraInfoResDef>(body).iGameRoomType);

        body = Body("0301002003004f000000000000000000000000000f0000000000000000000000");
        var child = 0;
        Assert.Equal(GameNetProtocolHttp.RADIUS_FISH_MAIN_INFO_RES, head.UnPack(body));
        Assert.Equal(GameNetProtocolHttp.GET_USER_EXTRA_INFO_RES, XConvert.ToObject<FishMainInfoResDef>(body, ref child, true).cChildTypeMsg);
        Assert.Equal(20, child);
        Assert.Equal(0, XConvert.ToObject<UserGameExtraInfoDef>(body, ref child, true).iProhibitSpeak);

        body = Body("03010018030005fe00000000010000000100000001010000");
        Assert.Equal(FactoryMessage.SITDOWN_RES_MSG, head.UnPack(body));
        var seat = XConvert.ToObject<SitDownResDef>(body);
        Assert.Equal((1, 1, 1, 1), (seat.cResult, seat.iTableNum, seat.cTableNumExtra, seat.cRoomNum));
    }

    [Fact]
    public void Frames_of_the_battle_server_read_as_they_should()
    {
        var head = new ZERER_GameLogicDataPack();
        Assert.Equal(1, XConvert.ToObject<UdpLoginResDef>(Body("03010010020100000000000000000000")).cResutAndTGID);
        Assert.Equal(1, XConvert.ToObject<SelectSeatReq>(Body("0301000862010100")).cSelectSeat);
        Assert.Equal(1, XConvert.ToObject<UdpHeartBeatNoticeDef>(Body("0301000a030001000000")).iFrameInServer);

        var body = Body("03010028a000b90b000000000700000000000000e2040000d4feffff6400000064000000b0040000");
        Assert.Equal(UDP_MONSTER_CREATE_NOTICE, head.UnPack(body));
        var monster = XConvert.ToObject<MonsterCreateNoticeDef>(body);
        Assert.Equal((3001, 7u, 0u, 1250, -300, 100u, 100u, 1200u),
            (monster.sFishType, monster.iMainID, monster.iSubID, monster.iX, monster.iZ, monster.sNowHp, monster.sMaxHp, monster.iRemainExitFrames));

        var aim = XConvert.ToObject<MonsterNextAimNoticeDef>(Body("03010014a700000007000000f4010000f4010000"));
        Assert.Equal((7u, 500, 500), (aim.iMainID, aim.iNextX, aim.iNextZ));

        body = Body("0301003406010100000039306400000000000000000000000000000000000000b90b000007000000d00700000000000000000000");
        var offset = 0;
        var hit = XConvert.ToObject<UdpShotNetReqDef>(body, ref offset, true);
        Assert.Equal((1, 1, 12345, 100u, 28), (hit.cFishNum, hit.cPos, hit.cShotID, hit.usBetValue, offset));
        var killed = XConvert.ToObject<UdpShotDeadFishInfoDef>(body, ref offset, true);
        Assert.Equal((3001, 7u, 2000, 48), (killed.sFishType, killed.iFishMainID, killed.iRewardGold, offset));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0x5555)]
    [InlineData(0xFFFF)]
    public void A_shot_id_of_equal_pairs_is_its_own_check(int id) => Assert.Equal(id, ShotCheckId.Of((ushort)id));

    [Fact]
    public void Every_pair_of_bits_of_a_shot_id_counts_once() =>
        Assert.Equal(0xFFFF, Enumerable.Range(0, 8).Sum(i => ShotCheckId.Of((ushort)(3 << 2 * i))));
}
