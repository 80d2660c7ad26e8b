using System.Runtime.CompilerServices;

namespace Client;

/// All tables of the game. Each is loaded when somebody first asks for it and then stays.
public sealed class ZERER_Config : GlobalSingletonObject<ZERER_Config>
{
    public ZERER_HotfixInfoList HotfixSetting = new();

    ZERER_ConfigTextInfo? mText;
    readonly Dictionary<string, ZERER_ConfigOverrideAnimationList?> mOverrideAnimationList = [];

    /// The table is kept before it loads: tables that read each other meanwhile find it, and one that fails is not tried again.
    static T Table<T>(ref T? holder, [CallerMemberName] string name = "") where T : class, IConfigList, new()
    {
        if (holder != null) return holder;
        var table = holder = new T();
        table.Load(name);
        return table;
    }

    public ZERER_ConfigCharacterInfo characterInfo => Table(ref field);
    public ZERER_ConfigRoomInfo roomInfo => Table(ref field);
    public ZERER_ConfigHeroClientInfo heroClientInfo => Table(ref field);
    public ZERER_ConfigSkillExtraInfo skillExtraInfo => Table(ref field);
    public ZERER_ConfigMonsterGroupInfo monsterGroupInfo => Table(ref field);
    public ZERER_ConfigMonsterInfo monsterInfo => Table(ref field);
    public ZERER_NewPlayerRoomInfo newPlayerRoomInfo => Table(ref field);
    public ZERER_ConfigMonsterAttackAreaInfo monsterAttackAreaInfo => Table(ref field);
    public ZERER_ConfigMonsterSoundInfo monsterSoundInfo => Table(ref field);
    public ZERER_ConfigMonsterAttackInfo monsterAttackInfo => Table(ref field);
    public ZERER_ConfigSpecialSummonInfo specialSummonInfo => Table(ref field);
    public ZERER_ConfigPetInfo petInfo => Table(ref field);
    public ZERER_ConfigPetSkillInfo petSkillInfo => Table(ref field);
    public ZERER_ConfigMonsterBombInfo monsterBombInfo => Table(ref field);
    public ZERER_ConfigTextInfo GetText() => Table(ref mText, "text");
    public ZERER_ConfigUIMonsterInfo uiMonsterInfo => Table(ref field);
    public ZERER_ConfigFungousTreeManConfig fungousTreeManConfig => Table(ref field);
    public ZERER_ConfigMonsterBetInfo monsterBetInfo => Table(ref field);
    public ZERER_ConfigLevelUpInfo levelUpInfo => Table(ref field);
    public ZERER_ConfigBetInfo betInfo => Table(ref field);
    public ZERER_ConfigBetForgeInfo betForgeInfo => Table(ref field);
    public ZERER_ConfigPropInfo propInfo => Table(ref field);
    public ZERER_ConfigSkillInfo skillInfo => Table(ref field);
    public ZERER_ConfigShopInfo shopInfo => Table(ref field);
    public ZERER_ConfigLotteryInfo lotteryInfo => Table(ref field);
    public ZERER_ConfigRoomExtraInfo roomExtraInfo => Table(ref field);
    public ZERER_ConfigAudioKeyValue audioKeyValue => Table(ref field);
    public ZERER_ConfigPetTaskInfo petTaskInfo => Table(ref field);
    public ZERER_ConfigPetDispatchInfo petDispatchInfo => Table(ref field);
    public ZERER_ConfigPetDispatchTeamInfo petDispatchTeamInfo => Table(ref field);
    public ZERER_ConfigTaskInfo taskInfo => Table(ref field);
    public ZERER_ConfigHelpDesInfo helpDesInfo => Table(ref field);
    public ZERER_ConfigRevelationTaskInfo revelationTaskInfo => Table(ref field);
    public ZERER_ConfigRevelationLevelInfo revelationLevelInfo => Table(ref field);
    public ZERER_ConfigAchievementInfo achievementInfo => Table(ref field);
    public ZERER_ConfigAchievementStepInfo achievementStepInfo => Table(ref field);
    public ZERER_ConfigShopTagInfo shopTagInfo => Table(ref field);
    public ZERER_ConfigShopItemInfo shopItemInfo => Table(ref field);
    public ZERER_ConfigVipInfo vipInfo => Table(ref field);
    public ZERER_ConfigArtifactCardInfo artifactCardInfo => Table(ref field);
    public ZERER_ConfigArtifactItemInfo artifactItemInfo => Table(ref field);
    public ZERER_ConfigChatInfo chatInfo => Table(ref field);
    public ZERER_ConfigBossSkillInfo bossSkillInfo => Table(ref field);
    public ZERER_ConfigWorldParamInfo worldparamInfo => Table(ref field);
    public ZERER_ConfigGameServerList gameServerList => Table(ref field);
    public ZERER_ConfigGameServerPortList gameServerPortList => Table(ref field);
    public ZERER_ConfigLobbyServerList lobbyServerList => Table(ref field);
    public ZERER_ConfigDialogueInfo dialogueInfo => Table(ref field);
    public ZERER_ConfigDialogueGroupInfo dialogueGroupInfo => Table(ref field);
    public ZERER_ConfigGuideTextInfo guideTextInfo => Table(ref field);
    public ZERER_ConfigGuideTeamRoomRobotInfo guideTeamRoomRobot => Table(ref field);
    public ZERER_ConfigArtifactResuscitationSeries artifactResuscitationSeries => Table(ref field);
    public ZERER_ConfigArtifactResuscitation artifactResuscitation => Table(ref field);
    public ZERER_ConfigWeaponClientInfo weaponClientInfo => Table(ref field);
    public ZERER_ConfigWingClientInfo wingClientInfo => Table(ref field);
    public ZERER_ConfigSeasonSupplyAwardInfo seasonSupplyAwardInfo => Table(ref field);
    public ZERER_ConfigSeasonSupplyTreasureBoxInfo seasonSupplyTreasureBoxInfo => Table(ref field);
    public ZERER_ConfigSeasonSupplySeasonChallengeTaskInfo seasonSupplyChallengeTaskInfo => Table(ref field);
    public ZERER_ConfigSeasonSupplyActiveChallengeTaskInfo seasonSupplyActiveTaskInfo => Table(ref field);
    public ZERER_ConfigSeasonSupplyWeekChallengeTaskInfo seasonSupplyWeekTaskInfo => Table(ref field);
    public ZERER_ConfigSeasonSupplySeasonActiveInfo seasonSupplySeasonActiveInfo => Table(ref field);
    public ZERER_ConfigSkinInfo skin => Table(ref field);
    public ZERER_ConfigPrivilegePackageInfo privilegePackageInfo => Table(ref field);
    public ZERER_ConfigPrivilegePackageBoxInfo privilegePackageBoxInfo => Table(ref field);
    public ZERER_ConfigPrivilegePackageAwardInfo privilegePackageAwardInfo => Table(ref field);
    public ZERER_ConfigSeasonSupplyShowInfo seasonSupplyShowInfo => Table(ref field);
    public ZERER_ConfigAchievementTitleInfo achievementTitle => Table(ref field);
    public ZERER_ConfigCharacterAppearInfo characterAppearInfo => Table(ref field);
    public ZERER_ConfigRoomGuide roomGuide => Table(ref field);
    public ZERER_ConfigLoadingTips loadingTips => Table(ref field);
    public ZERER_ConfigSeasonSupplyTreasureBoxDisplay seasonSupplyTreasureBoxDisplay => Table(ref field);
    public ZERER_ConfigRandomNickName randomNickName => Table(ref field);
    public ZERER_ConfigGeneralEffectInfo generalEffectGold => Table(ref field);
    public ZERER_ConfigGeneralEffectInfo generalEffect => Table(ref field);
    public ZERER_ConfigReportEventInfo reportEventInfo => Table(ref field);
    public ZERER_ConfigFunctionUnlock functionUnlock => Table(ref field);
    public ZERER_ConfigSeasonSupplyVerifyIdInfo verifyIdInfo => Table(ref field);
    public ZERER_ConfigSevenDayHappyTaskAwardInfo rpg_seven_day_happy_task_award_pool_config => Table(ref field);
    public ZERER_ConfigSevenDayHappyTaskInfo rpg_seven_day_happy_task_pool_config => Table(ref field);
    public ZERER_ConfigSevenDayHappyTaskAwardInfo fourteenDayHappy1TaskAwardPoolConfig => Table(ref field);
    public ZERER_ConfigSevenDayHappyTaskInfo fourteenDayHappy1TaskPoolConfig => Table(ref field);
    public ZERER_ConfigSevenDayHappyTaskAwardInfo fourteenDayHappy2TaskAwardPoolConfig => Table(ref field);
    public ZERER_ConfigSevenDayHappyTaskInfo fourteenDayHappy2TaskPoolConfig => Table(ref field);
    public ZERER_SkillLevelUpItemInfo skillLevelInfo => Table(ref field);
    public ZERER_ConfigFairyDragonScoresInfo fairyDragonScoresInfo => Table(ref field);
    public ZERER_ConfigFairyDragonScoresCombinationInfo fairyDragonScoresCombinationInfo => Table(ref field);
    public ZERER_ConfigLadonBottleInfo ladonBottleInfo => Table(ref field);
    public ZERER_ConfigMonsterLineboss monsterLineboss => Table(ref field);
    public ZERER_ConfigMonsterThor ThorScoreInfo => Table(ref field);
    public ZERER_ConfigMonsterSunDisc monsterSunDisc => Table(ref field);
    public ZERER_ConfigMonsterPuppet monsterPuppet => Table(ref field);
    public ZERER_ConfigMonsterFortuneTeller monsterFortuneTeller => Table(ref field);
    public ZERER_ConfigPrivilegeSource privilegeSource => Table(ref field);
    public ZERER_ConfigPrivilegeInfo privilegeInfo => Table(ref field);
    public ZERER_ConfigFundInfo fundInfo => Table(ref field);
    public ZERER_ConfigMonsterGoldSacrificeRound monsterGoldSacrificeRound => Table(ref field);
    public ZERER_ConfigMonsterGoldSacrificeRateInfo monsterGoldSacrificeRateInfo => Table(ref field);
    public ZERER_ConfigPropTipsItemInfo propTipsInfo => Table(ref field);
    public ZERER_ConfigTitleInfo titleInfo => Table(ref field);
    public ZERER_ConfigMonsterAnubisGuardRound monsterAnubisGuardRound => Table(ref field);
    public ZERER_ConfigMonsterAnubisGuardBaseScoreInfo monsterAnubisGuardBaseScoreInfo => Table(ref field);
    public ZERER_ConfigAchiCardAtt achiCardAtt => Table(ref field);
    public ZERER_ConfigAchiCardLevelUp achiCardLevelUp => Table(ref field);
    public ZERER_ConfigMusselPointInfo musselPointInfo => Table(ref field);
    public ZERER_ConfigMusselPathInfo musselPathInfo => Table(ref field);
    public ZERER_HeadInfo headInfo => Table(ref field);
    public ZERER_ConfigMatchWeekAwardInfo matchWeekAwardInfo => Table(ref field);
    public ZERER_ConfigMatchPrivilegeInfo matchPrivilegeInfo => Table(ref field);
    public ZERER_ConfigMatchConfigInfo matchConfigInfo => Table(ref field);
    public ZERER_ConfigMatchAwardInfo matchAwardInfo => Table(ref field);
    public ZERER_ConfigPropSkillInfo propSkillInfo => Table(ref field);
    public ZERER_ConfigSkillIndexInfo skillIndexInfo => Table(ref field);
    public ZERER_ConfigHelpDesSubtabInfo helpDesSubtabInfo => Table(ref field);
    public ZERER_ConfigGroupInfo groupInfo => Table(ref field);
    public ZERER_ConfigEnterRoomBannerItemInfo enterRoomBanner => Table(ref field);
    public ZERER_ConfigOpalisGuideInfo opalisConfig => Table(ref field);
    public ZERER_ConfigMonsterLadonBrushRound monsterLadonBrushRound => Table(ref field);
    public ZERER_ConfigDreadLordConfigInfo dreadLordConfigInfo => Table(ref field);
    public ZERER_ConfigDreadLordAwardInfo dreadLordAwardInfo => Table(ref field);
    public ZERER_ConfigDreadLordSignUpInfo dreadLordSignUpInfo => Table(ref field);
    public ZERER_ConfigSevenDayHappyBubbleInfo seven_day_happy_bubble_content => Table(ref field);
    public ZERER_ConfigSeasonName seasonName => Table(ref field);
    public ZERER_UIMonsterPaladinInfo monsterPaladinInfo => Table(ref field);
    public ZERER_PushInfo pushInfo => Table(ref field);
    public ZERER_BountyRoomInfo bountyroomInfo => Table(ref field);
    public ZERER_newPlayerRoomKVTRInfo newPlayerRoomKVTRInfo => Table(ref field);
    public ZERER_HuntingGiftInfo huntingGiftInfo => Table(ref field);
    public ZERER_TalentInfo talentInfo => Table(ref field, "clientTalentInfo");
    public ZERER_ConfigElephantChariotConfig elephantChariotConfig => Table(ref field);
    public ZERER_ConfigBossChallenge bossChallenge => Table(ref field);
    public ZERER_WindowConfig windowConfig => Table(ref field);
    public ZERER_ConfigBossChallengeMonsterWaveInfo bossChallengeMonsterWave => Table(ref field);
    public ZERER_ConfigBossChallengeUIMonsterInfo bossChallengeUIMonsterInfo => Table(ref field);
    public ZERER_AudioQueue audioQueue => Table(ref field);
    public ZERER_QualitySetting qualitySetting => Table(ref field);
    public ZERER_ConfigGraphicDeviceLevel graphicDeviceLevel => Table(ref field);
    public ZERER_ConversionInfo conversionInfo => Table(ref field);
    public ZERER_UIMonsterNymphInfo monsterNymphInfo => Table(ref field);

    /// The animations that a model replaces, by "<model>_AnimationList"; most models have no such table.
    public ZERER_ConfigOverrideAnimationList? GetOverrideAnimationList(string key)
    {
        if (mOverrideAnimationList.TryGetValue(key, out var known)) return known;
        ZERER_ConfigOverrideAnimationList? table = null;
        if (TableSource.TryLoad(key + "_txt") is { } asset) (table = new()).LoadContent(key, asset.text);
        return mOverrideAnimationList[key] = table;
    }

    /// The binary tables among the public fields: there are none.
    public List<string> GetBinaryConfig() => [];

    /// Asking for the owner has made it; tables load by themselves.
    public void Load() { }

    public System.Collections.IEnumerator CoLoad(object? slider)
    {
        yield return null;
    }
}
