"""What the code asks for by its key, or by the name of a row, is there."""
from game.tables import bad, has, tables

KEYS = {
    'Item': '''
        5001 5002 5003 5004 5005 5006 5007 5009 5010 5013 5016 5104 5105 5106 5201 5202 5203 5207 5208 5211 5217 5218 5219 5220 5221 5222 5223 5224 5225 5226
        5300 5321 5322 5323 5324 8510 8601 9301 9302 9303 9401 10001 8001 8002 8101 8201 8202 8203 8204 8205 8206 8216 8301 8302 8303 8304 8305 8306 0000''',
    'BuildingObject_SceneInfo': '''
        2010 2021 3001 3002 3003 3004 3006 3007 3008 3010 3011 3012 3013 3015 3016 3017 3018 3020 3022 3024 3025 3027 3027_F 3028 3030 3107 1119
        Ground_Default Ground_Default_Obstacle Ground_Earth Ground_Grass Ground_Water Ground_Road''',
    'BuildingObject_Tag': 'ShengChan GongNeng ZhuangShi RenGong ZiRan XinYuan WeiLan FeiXu YinCang HuaShi JiaGong XiaoFei YuanLiao DiKuai DiKuai_ZiDingYi ShanShi HuaCao',
    'SceneUnit': 'Tumbro XiaoHu',
    'DialogueObject': 'Hero All',
    'GameStage': '1',
    'TaskEvent': 'SubmitOrder EntertainmentBuildings EGuide_Farm_1 EHarvesting_Wheat EProduction_Flour_1',
    'objectUnlock': '''
        ShopingButton CleanObstacle RestToDay EveningPartyWindow TaskEventListUI FishingButton BattlePass DynamicActivitiesButton GuildTask
        AnimalSportsMeeting TodoList AnimalEncyclopedia Announcement Achievement BuildButton EMailButton FriendButton FishingQuest Fishing_Bait Fishing_Pool
        Fishing_WeeklyDoubleScore GameDebugUI GameDebugLogUI GameDebugExpedition Fishing_Debug TestMode''',
    'PeriodicRefreshInfo': '''
        RefreshDailyAnimalInteraction RefreshAdventureSchedule RefreshFishingPeriodic RefreshDayTask RefreshSportsStore RefreshProductShop
        RefreshLimitTriggerCountEvent RefreshLongTimeNoLogIn RefreshProductSearch RefreshDailyLogin RefreshDailyExpeditionLevel RefreshDailyGuildItemHelp
        RefreshDailyGuildItemDonate GiveGift BuildingMaterialsExchange RefreshDailyGuildTask RefreshFishingWeeklyDoubleScore RefreshSportsPeriodic
        ProductionLeaderboard RefreshDailyGuildRankReset RefreshGuildSeason RefreshBattlePass GachaLimitedCharacter GachaLimitedBuilding RefreshWeek RefreshMonth''',
    'Vitality': 'Sport Expedition Fishing Watering EveningParty',
    'Activity': 'DailyLogin SevenDayLogin Sports Fishing',
    'ShopTag': 'Diamond Discount Item Sport Product BattlePass Debris Fishing_Decorate',
    'ShopItem': 'BuildProp_5111_1',
    'FishingShopTag': 'Rod RodLine RodHook SlotItem TempItem Ship',
    'FishUnit': 'Fish_1108',
    'AnimalSportsItem': 'Skiing MudRunning PumpkinTossing TubPaddling PaperAirplaneThrowing TyreRolling',
    'RankTypeItem': 'Bronze Silver Gold Platinum Diamond',
    'ScenePerformance': 'WishlistBegins WishlistEnds Gacha_SceneUnit_Get EveningParty_Default',
    'Dialogue': 'EveningParty_Default WishDialogueBegins_Default_1 WishDialogueEnds_Default_1 WishDialogueWait_Default_1',
    'TutorialReset': 'Tutorial_Sport_QTE Tutorial_Gacha Tutorial_Fishing_FirstPlay Tutorial_Fishing_GetFirst Tutorial_Fishing_BuyShip Tutorial_Fishing_AnimalHelp',
    'TutorialPage': 'Fishing BattlePass Rest Custom GuildTask ProductionLeaderboard AnimalSport',
    'Inject': 'ClickEffect_Scene ClickEffect_UI FishBloodEffect_Scene FishingUpdateBait_Scene',
    'Buff': 'Favorability_AddExperience Favorability_AddIncome Favorability_AddSpecialOrder',
    'MonthlyCard': '5007',
    'language': 'Chinese English',
    'QualityModeSettings': 'Low Medium High',
    'AudiosData': '''
        Effect_Open_Building Effect_Close_Building Effect_Click_Building Effect_Coins Effect_Experience Effect_Farmland_Planting Effect_Harvesting
        Effect_Start_Production Effect_Build Effect_Ribbon_Cutting Building_Start Building_ConstructionEndFirework RemoveObstacles CloseWindow
        Button_NormalClick AlertWindow_Confirm AlertWindow_Cancle Effect_Fill_Water Effect_Fill_Parcels Effect_Bubblingpopmark-full
        Effect_clickyvibeconfirmfull TodoList_Jump Left_Flip BGM_MainMenu BGM_Loading BGM_GameScene_DayM BGM_GameScene_Day1 BGM_GameScene_Day2
        BGM_GameScene_Day3 BGM_GameScene_SunSet BGM_GameScene_Night1 BGM_GameScene_Night2 BGM_GameScene_Night3 BGM_MatchThreeGame BGM_MatchThreeScene
        BGM_Gacha BGM_Fishing BGM_FishingPool BGM_Sport BGM_MiningScene''',
    'GlobalSetting': '''
        DefaultWarehouseCapacity WarehouseBuildingMaterials WarehouseCapacityByLevel DefaultAvatar DefaultPlayerName AccelerationScrollTime StartGameBehavior
        InitialAnimals WinAddIntegralValue FailSubIntegralValue DrawAddIntegralValue WinAddMedalValue FailSubMedalValue DrawAddMedalValue
        BronzeUpgradeNeedIntegral SilverUpgradeNeedIntegral GoldUpgradeNeedIntegral PlatinumUpgradeNeedIntegral IsRuntimeMode IsTestMode
        ClickAnimalCountRefresh GreetStatQuit NextGreetRefresh UnlockShipLevels DailyRewards1 DailyRewards2 DailyRewards3 DailyRewardsNeedNumber1
        DailyRewardsNeedNumber2 DailyRewardsNeedNumber3 LevelMax UnlockProductFieldsNeedDiamond DefaultUnlockProductFields CameraMode OrderSubmitCD
        OrderRefreshCD IsVersionDeployment ShowClickTipsTaskList MaxDailyRollTimes MapSize MapCellOffset FishingLineDecreaseValue FishingInitialStorage
        FishingLowestThrowSpeed FadeUIInterval AddFriendshipPoints ProductionPointsCoefficient DailyLoginActivityDays RenovateRewardItems NoviceOrder1
        OrderUnlockByLivability FishStruggleParamByType OverrideNetWorkTime EveningPartyBaseReward BattlePassMaxWeekExp BattlePassLevelUpExp
        BattlePassCurrency_Advanced BattlePassCurrency_Top BattlePassTopExp BattlePassLevelDiamond BattlePassMaxLevel
        FishingAquariumLureValue FishingChestProbability FishingChestMaxCount FishingPropMaxCount FishingAquariumMaxFishCount CameraDistanceLerp_Far
        CameraDistanceLerp_Medium CameraDistanceLerp_Close OriginMarketProductCount NotSaveGame SSRToStoneCount URToStoneCount FishingLevelUpNeedScore
        FishingWeeklyDoubleScore IsAlphaMode SpecialOrderReward BuffResearchLabUnlockInfo FishingInitialMedal DayNightTimeSpeed AnimalSportsRefreshOpponentCD
        MoveSensitivity ZoomSensitivity CreateGuildNeedCount StickerMaxCount GuildMemberMaxCount DonateItemMaxTimes DonateItemGetRewardCount ChatInputCount
        ChatLogCount GuildQuitCDHours FriendMaxCount RankingMaxCount GameVersion''',
    'AnimalGlobalSetting': '''
        AnimalMaxLevel ProduceAttenuationMagnification ExpItemList ExpItemListNeedGold AdvancedLevel LevelMaxNeedExp LevelGrowthFactor FavorabilityMaxLevel
        FavorabilityLevelMaxNeedExp IncreaseFavorability_SubmitOrder IncreaseFavorability_FirstInteraction IncreaseFavorability_SportsMeeting
        IncreaseFavorability_Adventure IncreaseFavorability_WishfulBuildings IncreaseFavorability_Gift IncreaseFavorability_GiftSuccess
        IncreaseFavorability_GiftNumber MushroomConversionRatio AdvancedVITToFishRatio FishingAnimalMaxCount''',
}


def what_the_code_asks_for_is_there():
    for table, keys in KEYS.items():
        if table not in tables: bad(table, 'the table is missing')
        for key in keys.split():
            if not has(table, key): bad(table, f'the id {key} is missing; the game asks for it by name')
