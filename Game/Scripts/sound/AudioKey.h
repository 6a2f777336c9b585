/*
 * Gives code checked names for the ids of sounds and pieces of music, so that a misspelt one fails
 * to compile instead of staying silent. The names are handed to AudioModule as text: sounds to
 * PlayEffect(), music through FittingBgm() to ChangeBgm(). Both look the id up in the audio table
 * and log an error when it has no row, so a name and its row must be changed together. An entry in
 * brackets carries its id separately, as with "Effect_Bubblingpopmark-full", whose hyphen can't
 * stand in a C++ name.
 */
#pragma once
#include "events/EventCenter.h"

/// The sounds that code plays by name: rows of Config/AudiosData.
NAMES(AudioKey, Effect_Open_Building, Effect_Close_Building, Effect_Click_Building, Effect_Obtain_Rops, Effect_Upgrade,
    Effect_Coins, Effect_Experience, Effect_Pick_Up, Effect_Pick_Down, Effect_Farmland_Planting, Effect_Harvesting,
    Effect_Fill_Parcels, Effect_Fill_Water, Effect_Accelerate, Effect_Start_Production, Effect_Departure_Dock, Effect_Set_Off,
    Effect_Storage, Effect_Build, Effect_Ribbon_Cutting, Effect_Select_Props, Effect_Delivery, Effect_Refresh, Effect_Unlock,
    Effect_Giftpackage, Effect_CloseGiftpackage, Effect_AchievementTag, Effect_click_mud, Building_Start,
    Building_ConstructionEndFirework, Effect_ClickAnimal, Effect_Seagull, Gacha_Tag, Gacha_Details, Gacha_Once, Gacha_MoreOne,
    Gacha_Insufficient, BattlePass_Reward, RemoveObstacles, FriendButtonClick, CloseWindow, Left_Flip, TodoList_SwitchTags,
    TodoList_ClaimTheReward, TodoList_Jump, TodoList_UnlockReward, DailyLogin_ClickDay, DailyLogin_ClickComplete,
    AnimalEncyclopedia_Click, AnimalEncyclopedia_Sort, AlertWindow_Cancle, AlertWindow_Confirm, Button_NormalClick, Effect_Dialog,
    AnimalInfo_AutoAdd, AnimalInfo_AutoAddConfirm, Mining_SimpleDig, AnimalSelect_Save, AnimalSelect_TeamFull, AnimalSelect_Click,
    Building_ConstructionEnd, Effect_Ocean_Game, Effect_Ocean_Game_UI_Error,
    (Effect_Bubblingpopmarkfull, "Effect_Bubblingpopmark-full"), Effect_CardboardCrunch,
    (Effect_ClickUIHelp, "Effect_clickyvibeconfirmfull"), Effect_Jumping, Effect_BuildingLevelUp, Effect_CutTo,
    MatchThree_AnimalIn, MatchThree_MatchFail, MatchThree_MatchSuccess, MatchThree_MatchSuccess_Continue, MatchThree_ToolOne,
    MatchThree_ToolTwo, MatchThree_ToolThree, MatchThree_ToolH, MatchThree_ToolV, MatchThree_ToolR, MatchThree_ToolB1,
    MatchThree_ToolB2, MatchThree_ToolFly, MatchThree_ToolFly2, MatchThree_FallUnToDown, MatchThree_StepToTool,
    MatchThree_GameSuccess_Tip, MatchThreeEnd_Success, MatchThreeEnd_Success_ShowScore, MatchThreeEnd_Fail,
    MatchThreeEnd_AlertEnter, Effect_CountDown, Effect_StarLevelUp, MatchThreeEnd_OneStar, MatchThreeEnd_TwoStar,
    MatchThreeEnd_ThreeStar, Fishing_ClickButon, Fishing_Rod_Out, Fishing_Rod_Back, Fishing_HookFish, Fishing_GetFish,
    Fishing_ShipMove, Fishing_ToolLevelUp, Fishing_GetWoodBox, Fishing_NewFishType, Spot_Start, Spot_Rush, Spot_Cheer, Spot_Dsp,
    Spot_Run, Spot_ButtonDown, Spot_ButtonUp, Spot_Relay, Spot_GameClickLow, Spot_GameClickHigh, Spot_GameUnClickDown,
    Spot_EndShow, Spot_Win, Spot_Fail);

/// The pieces of music.
NAMES(BGMId, BGM_MainMenu, BGM_Loading, BGM_GameScene_DayM, BGM_GameScene_Day1, BGM_GameScene_Day2, BGM_GameScene_Day3,
    BGM_GameScene_SunSet, BGM_GameScene_Night1, BGM_GameScene_Night2, BGM_GameScene_Night3, BGM_MatchThreeGame,
    BGM_MatchThreeScene, BGM_Gacha, BGM_Fishing, BGM_FishingPool, BGM_Sport, BGM_MiningScene);

// Tells listeners that a volume may have changed. The events carry no value, so a listener has to
// ask AudioModule for the new one. EffectVolumeChange is posted for sounds and for ambience alike,
// BGMVolumeChange by CheckBgmVolume(), which also runs when the music changes.
struct AudioEventName {
    static constexpr Event<> BGMVolumeChange = "BGMVolumeChange", EffectVolumeChange = "EffectVolumeChange";
};
