namespace Client;

/// Names for the numbers and texts that panels, tables and the update protocol agree on.
public static class Constant
{
    // Screen
    public const int RESOLUTION_WIDTH = 1920, RESOLUTION_HEIGHT = 1080;

    // Shop, item and currency identifiers
    public const int DIAMOND_TO_CRYSTAL_SHOP_ID = 11000, DIAMOND_TO_STRENGTH_SHIP_ID = 11101,
        DIAMOND_TO_MAGIC_CHIP_ID = 11201, EXP_ID = 4, MAGIC_CHIP_ID = 70, ONCE_CHEST_ID = 31100, THREE_TIMES_CHEST_ID = 31101,
        TEN_TIMES_CHEST_ID = 31102, MAGIC_CRYSTAL_ID = 5, MAGIC_DIAMOND_ID = 1, GOLDEN_COIN_ID = 5, BLOOD_COIN_ID = 20,
        MAGIC_STONE_ID = 21, LAND_STONE_ID = 101, STAR_HUNT_COIN = 102, ASSISTANT_COIN = 107, SMALL_CURSE_ID = 22,
        BIG_CURSE_ID = 23, ENERGY_ID = 26, ADD_FAVOR_ID = 28, STRENGTH_ID = 61, ITEM_TYPE_SKIN = 5, ITEM_TYPE_PET = 7,
        TIME_DELAY_SKILL_ID = 30001, RACING_STATUE_ID = 1081, GUARD_STATUE_ID = 1080, LEVEL_NPC_BUILD_ITEM_ID = 27,
        CRYSTAL_CORE = 31, CRYSTAL_INTENSIFY_ITEM_TYPE = 27, GEM_MATERIALS = 18, TALEN_MATERIALS = 19,
        PET_INTENSIFY_PRISTINE = 8, STATUE_ITEM_GRAY = -1, ITEM_MAX_DURATION = 2147483647;

    // Tutorial levels
    public const int GUIDE_SINGLE_BATTLE_ID = 101, GUIDE_MULTI_BATTLE_ID = 106, GUIDE_LEVEL_ID = 100;

    // Counts and layout
    public const int SELECTED_SKILL_COUNT = 6, SKILL_COUNT = 10, EQUIP_COUNT = 6, TALENT_COUNT = 10, GEM_SLOT_LENGTH = 6,
        CRYSTAL_EQUIP_COUNT = 6, LIST_MAXSIZE_ACTOR = 20, RANK_PAGE_COUNT = 5, MAX_PET_COUNT = 2, PET_STARTING_CTRL_INDEX = 1,
        INVENTORY_FULLSCREEN_COLUMNS = 6, INVENTORY_NOT_FULLSCREEN_COLUMNS = 5, INVENTORY_FULLSCREEN_X_POS = -666,
        INVENTORY_NOT_FULLSCREEN_X_POS = -477, ACHIEVEMENT_DEFAULT_SUBTYPE = 0, ACHIEVEMENT_DEFAULT_CHAPTERID = 90;

    // Skill slots
    public const int BOUNCE_SKILL_SLOT = 0, PET_SKILL_SLOT = 1, SUPER_SKILL_SLOT = 2, SUPER_SKILL_INDEX = 4,
        SUPER_SKILL_LAYER = 3;

    // Times, angles and distances
    public const float POWER_INC_NUMBER_DELTA = 0.1f, MONSTER_DISAPPEAR_TIME = 3, AUTO_FIGHT_DIS_SCALE = 1,
        NET_MOVE_SENDTIMER = 0.2f, WINDOW_FADE_TIME = 0.5f, MSG_DURATION = 3, HALF_BOUNCE_ANGLE = 30, BOUNCE_ANGLE = 60,
        BOUNCE_MIN_DISTANCE = 2, BOUNCE_MAX_DISTANCE = 8, TIME_SLOW_SCALE = 0.3f, HIT_EFFECT_TIME = 5,
        BATTLE_PET_SWITCH_CD = 5, BATTLE_PET_REFILLMP_CD = 5;
    public const int ANNOUNCEMENT_PLAY_TIME = 15, DAY_SECONDS = 86400, WEEK_SECONDS = 604800, HOUR_SECONDS = 3600;

    // Colour texts
    public const string BOON_White = "#ABD2EA", BOON_GREEN = "#75E289", BOON_BLUE = "#11CAFF", BOON_PURPLE = "#EB5BF8",
        BOON_ORANGE = "#FFE60F", BOON_STATUE_WHITE = "#E1D3EC", BOON_STATUE_GREEN = "#54D77D", BOON_STATUE_BLUE = "#13ECFF",
        BOON_STATUE_PURPLE = "#EB5BF8", BOON_STATUE_ORANGE = "#FFE60F";

    // Sound names
    public const string SOUND_出场 = "出场", SOUND_受击 = "受击", SOUND_攻击 = "攻击", SOUND_复活 = "复活", SOUND_失败 = "失败", SOUND_胜利 = "胜利",
        SOUND_警示 = "警示", SOUND_待机 = "待机";

    // File and folder names
    public const string FILE_SYSTEM_NAME_FOR_VIDEO = "FileSystemForVideo.dorv", STREAMING_ASSETS_FILElIST = "filelist.dorv",
        FILE_SYSTEM_NAME = "FileSystem.dorv", FILE_SYSTEM_NAME_MD5 = "FileSystemMd5.dorv", VERSION_NAME = "version.dorv",
        UPDATE_INFO_NAME = "updateinfo.dorv", APK_PATCH_NAME = "dorv.apk", APK_PATCH_VERSION_NAME = "dorv_path_version.txt",
        CACHE_DIR_NAME = "___Cache", INVITATION_DIR_NAME = "Invitation", INVITATION_FILE_NAME = "invitation";

    // Chapter kinds
    public const string CHAPTER_TYPE_RANDOM = "DriftCopy", CHAPTER_TYPE_MAIN = "MainLine",
        CHAPTER_TYPE_CONTRACT = "ContractCopy", CHAPTER_TYPE_ACTIVITY = "ActivityCopy", CHAPTER_TYPE_SPECIAL = "special";

    // Story trigger texts
    public const string EXPLORE_LEVEL_MAX = "信号已满", START_LEVEL_STORY = "进入场景", END_LEVEL_STORY = "战斗结束",
        MONSTER_EVENT_STORY = "刷出指定怪物时", NPC_EVENT_STORY = "场景中出现指定NPC", BOON_EVENT_STORY = "获得祝福",
        BLOOD_EVENT_STORY = "角色血量变化", BUFF_EVENT_STORY = "获得buff", SKILL_EVENT_STORY = "角色释放技能", GETITEM_EVENT_STORY = "获得道具",
        ACCITEM_EVENT_STORY = "累计获得道具", PETSKILL_EVENT_STORY = "宠物释放指定技能", ACTORHALL_EVENT_STORY = "大厅互动角色",
        PETHALL_EVENT_STORY = "大厅互动宠物", COMPLETELEVEL_EVENT_STORY = "通关完成", PLAYERLEVEL_EVENT_STORY = "玩家达到等级",
        UNLOCKNEWAREA_EVENT_STORY = "解锁新区域", COMPLETEEVENT_EVENT_STORY = "完成事件", BOSS_APPEAR = "指定BOSS出场动画播放";

    // Battle stories
    public const int BATTLESTORY_ANYCHAPTERID = 0, BATTLESTORY_ANYROLE = 0, BATTLESTORY_INTERACTE_ROLE = 0,
        BATTLESTORY_MAX_PROBABILITY = 10000, BATTLESTORY_MIN_PROBABILITY = 0, BATTLESTORY_INFINITE_PLAYCOUNT = -1;
    public const string BATTLESTORY_NEXTCONTENT_NOTHING = "0";

    // Display words
    public const string BUTTON_IN_CD_TIP = "请勿频繁操作", LEVEL_FIGHT_EXPLORE = "探索", LEVEL_FIGHT_EVENT = "事件",
        LEVEL_FIGHT_DAILY = "日常", LEVEL_FIGHT_CONTRACT = "刻度", LEVEL_FIGHT_ACTIVITY = "活动", ITEM_HERO = "角色", ITEM_PYX = "圣器",
        ITEM_WING = "翅膀", ITEM_WEAPON = "武器", ITEM_PET = "宠物", ITEM_Title = "称号";

    // Keys, switches and addresses
    public const string BOSS_PENDING_GOLD = "bossPendingGold", PERFORM_MONSTER_PENDING_GOLD = "performMonsterPendingGold",
        LINK_SERVER_TIME = "?utctime=";
    public const bool CHECK_RES_LOG_ENABLED = false;

    // The announcement page of the test entry server.
    public const string ANNOUNCEMENT_HTTP_PATH = "http://localhost/entry/notice/notice.php";

    // Scripts may change it.
    public static Color HIT_EFFECT_COLOR = new(0.91f, 0.91f, 0.91f, 0.7f);

    [ResetStatics] static void Reset() => HIT_EFFECT_COLOR = new(0.91f, 0.91f, 0.91f, 0.7f);
}
