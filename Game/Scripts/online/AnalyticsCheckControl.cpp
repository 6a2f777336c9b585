/*
 * Reports a level-up to analytics. From OnEnable() on it listens to the player's events; at each
 * LevelUp it gathers eight figures from the player, time and statistics modules, describes each,
 * and hands both to TriggerEvent(), which adds three fields of its own.
 */
#include "online/AnalyticsCheckControl.h"
#include "config/items/ItemCfg.h"
#include "online/AnalyticsModule.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TimeModule.h"

DESCRIBE(AnalyticsEventParam_LevelUp, WendleGameService::EventParam, level, playGameTime, Shell_Cost, Shell_Get, Coin_Get,
    Coin_Cost, loginDays, playGameStartDay);
DESCRIBE(AnalyticsCheckControl, BaseObject);

void AnalyticsCheckControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::LevelUp, {this, &AnalyticsCheckControl::OnLevelUp});
}
void AnalyticsCheckControl::OnLevelUp() {
    auto figures = New<AnalyticsEventParam_LevelUp>();
    figures->level = PlayerModule->GetLevel();
    figures->playGameTime = TimeModule->GetStartGameTime();
    figures->playGameStartDay = TimeModule->GetPlayGameStartDay();
    figures->loginDays = GameStatisticsModule->GetNumber(GameStatisticsKey::Login_Days);
    figures->Shell_Cost = GameStatisticsModule->GetNumber(GameStatisticsKey::Item_Cost, ItemId::Shell);
    figures->Shell_Get = GameStatisticsModule->GetNumber(GameStatisticsKey::Item_Get, ItemId::Shell);
    figures->Coin_Cost = GameStatisticsModule->GetNumber(GameStatisticsKey::Item_Cost, ItemId::Coin);
    figures->Coin_Get = GameStatisticsModule->GetNumber(GameStatisticsKey::Item_Get, ItemId::Coin);

    ::AnalyticsModule::Descriptions fields;
    // The keys must match the field names in DESCRIBE, or a figure goes out without its
    // description. The first entry is spelled as a pair because the type of the whole list is
    // deduced from it.
    for (auto& [name, description] : {std::pair("level", "等级"), {"playGameTime", "游玩时间"}, {"Shell_Cost", "消耗贝壳"},
             {"Shell_Get", "获得贝壳"}, {"Coin_Cost", "消耗金币"}, {"Coin_Get", "获得金币"},
             {"playGameStartDay", "游玩游戏的第几天"}, {"loginDays", "累计登录天数"}})
        fields[name] = ::AnalyticsModule::Describe(FieldTypeInfoTypeName::Number, description);
    // Here the plain name is the slot from ModuleControl; ::AnalyticsModule above is the class.
    AnalyticsModule->TriggerEvent(AnalyticsEventName::LevelUp, figures, fields);
}
