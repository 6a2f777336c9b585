/*
 * Counts what the player does with others and sends him to the window or building where he can go
 * on. AmountCondition adds the number an event carries, while the phase conditions add one for an
 * event that fits. The constructors hand a statistics key, and some a building id, to
 * TimesCondition and may set `opens`; TimesCondition::OnJumpToTarget chooses between window and
 * building from these. Joining a guild counts no events: it asks the guild module when its value
 * is read.
 */
#include "tasks/conditions/SocialConditions.h"
#include "config/town/BuildingObjectCfg.h"
#include "guild/GuildModule.h"
#include "items/BuffInstituteWindow.h"
#include "items/shop/MarketWindow.h"
#include "progress/GameStatisticsModule.h"
#include "social/FriendWindow.h"
#include "tasks/NextStep.h"

// The table finds them by these names
DESCRIBE(AmountCondition, TimesCondition);
DESCRIBE(PhaseCondition, TimesCondition);
DESCRIBE(EventCompletionParameter_Socializing_Watering, AmountCondition);
DESCRIBE(EventCompletionParameter_Socializing_GivingProps, AmountCondition);
DESCRIBE(EventCompletionParameter_Socializing_UseShipHelp, AmountCondition);
DESCRIBE(EventCompletionParameter_Gacha, AmountCondition);
DESCRIBE(EventCompletionParameter_GuildAssistance, AmountCondition);
DESCRIBE(EventCompletionParameter_MarketPurchase, AmountCondition);
DESCRIBE(EventCompletionParameter_ScientificResearch, AmountCondition);
DESCRIBE(EventCompletionParameter_JoinTheGuild, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_Friend, PhaseCondition);
DESCRIBE(EventCompletionParameter_GuildMission, PhaseCondition);

// Replaces the plain count of one and does not ask Fits, so the phase in the cell sorts out no
// events here. With a progress of 2, an event that says 3 leaves 5.
bool AmountCondition::CheckTrigger(const List<Value>& values) {
    const int more = NumberAt(values, 0);
    // An amount of zero or less must not move the progress, and is answered like an event that
    // does not fit.
    if (more <= 0) return false;
    Progress(Progress() + more);
    return true;
}

using Statistic = GameStatisticsKey;
EventCompletionParameter_Socializing_Watering::EventCompletionParameter_Socializing_Watering()
    : AmountCondition(Statistic::Socializing_Watering) {
    // `opens` is a plain function pointer, so this lambda may not capture anything.
    opens = [] { FriendWindow::Instance()->Show(); };
}
EventCompletionParameter_Socializing_GivingProps::EventCompletionParameter_Socializing_GivingProps()
    : AmountCondition(Statistic::Socializing_GivingProps) {
    opens = [] { FriendWindow::Instance()->Show(); };
}
EventCompletionParameter_Socializing_UseShipHelp::EventCompletionParameter_Socializing_UseShipHelp()
    : AmountCondition(Statistic::Socializing_UseShipHelp, BuildingObjectId::Ships) {}
EventCompletionParameter_Gacha::EventCompletionParameter_Gacha()
    : AmountCondition(Statistic::Gacha, BuildingObjectId::Fountain) {}
EventCompletionParameter_GuildAssistance::EventCompletionParameter_GuildAssistance()
    : AmountCondition(Statistic::GuildAssistance) {
    opens = [] { GuildModule->ShwoGuildPanel(); };
}
EventCompletionParameter_MarketPurchase::EventCompletionParameter_MarketPurchase() : AmountCondition(Statistic::MarketPurchase) {
    opens = [] { MarketWindow::Instance()->Show(); };
}
EventCompletionParameter_ScientificResearch::EventCompletionParameter_ScientificResearch()
    : AmountCondition(Statistic::ScientificResearch, BuildingObjectId::Institute) {
    // As a building id is set too, the window opens only once the institute is complete; until
    // then the jump goes to the building.
    opens = [] { BuffInstituteWindow::Instance()->Show(); };
}
NextStep EventCompletionParameter_ScientificResearch::OnNextStep() { return NextStep::Study(); }
EventCompletionParameter_Friend::EventCompletionParameter_Friend() : PhaseCondition(Statistic::Friends) {
    opens = [] {
        auto param = New<FriendWindowData>();
        param->FriendUITagType = FriendUITagType::Find;
        FriendWindow::Instance()->Show(param);
    };
}
// Neither a window nor a building is given, so OnIsCanJump stays false.
EventCompletionParameter_GuildMission::EventCompletionParameter_GuildMission() : PhaseCondition(Statistic::GuildMission) {}

void EventCompletionParameter_JoinTheGuild::OnJumpToTarget() { GuildModule->ShwoGuildPanel(); }
// Reading the value also writes the progress.
int EventCompletionParameter_JoinTheGuild::GetCheckValue() {
    if (GuildModule->IsJoinGuild()) Progress(1);    // and stays done if he leaves before he takes his reward
    return Progress();
}
