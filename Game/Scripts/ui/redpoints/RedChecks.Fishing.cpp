/*
 * Decides which red points of fishing are lit: catalogue, season score, tasks and weekly rewards.
 * The checks listen for events that can change their answer and ask for a new check through
 * CheckSoon. OnInitRedPoint then walks a whole config table and sets one point for each row, on or
 * off, so a point whose reason has gone is cleared in the same pass. The base adds a shared
 * listener and the unlock condition.
 */
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishTaskEventCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "fishing/FishingActivityModule.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/ObjectStateModule.h"
#include "ui/redpoints/RedPointGameEventListen.h"

// What waits for an angler
namespace {
// The four checks below call this OnStartListenEvent from their own; a new one that doesn't would
// miss the refresh when the interface is enabled.
struct FishingRedCheck : BaseRedCheck {
    void OnStartListenEvent() override {
        Listen(RedPointModule::Instance()->RedPointEventCenter, RedPointEventName::UpdateRedPointOnUIEnabled,
            {this, [this] { CheckSoon(); }});
    }
protected:
    static bool IsUnlocked() { return ObjectUnlockCfg::Instance()->GetData("FishingButton")->IsUnlocked(); }
};

// A fish is lit while it has been hooked but has no catalogue mark yet, so both a finished catch
// and a change of the marks have to lead to a new check.
struct RedPoint_FishingCatalog : FishingRedCheck {
    void OnStartListenEvent() override {
        FishingRedCheck::OnStartListenEvent();
        Listen(ObjectStateModule->OnChangedStateDataHandle, {this, [this](const string& id, int) {
            // CatalogId may stand anywhere in the state's id, so one test covers every id that
            // contains it.
            if (id.find(::FishingModule::CatalogId) != string::npos) CheckSoon();
        }});
        Listen(FishingModule->FishingEvent, FishingEventName::OnEndFishing_UI,
            {this, [this] { CheckSoon(); }});    // by now he has said what becomes of his fish
    }
    void OnInitRedPoint() override {
        for (auto& fish : FishUnitCfg::Instance()->ConfigList())
            SetRedPointActive(RedPath::Fishing_Catalog + fish->FishUnitId,
                FishingModule->HasHookedFish(fish->FishUnitId) && !FishingModule->HasCatalogMarkId(fish->FishUnitId) &&
                    IsUnlocked());
    }
};
// A new score can open a reward and collecting can settle it, so both events ask for a check.
// Whether a row can be collected is left to FishingActivityModule.
struct RedPoint_FishingRewardSeasonScore : FishingRedCheck {
    void OnStartListenEvent() override {
        FishingRedCheck::OnStartListenEvent();
        for (auto& changed : {BuiltInGameEventName::CollectSeasonReward, BuiltInGameEventName::ScoreChanged})
            Listen(BuiltInGameModule->BuiltInGameEvent, changed, {this, [this](const string&) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        for (auto& row : FishRewardCfg::Instance()->ConfigList())
            SetRedPointActive(RedPath::Fishing_Reward_SeasonScore + row->RewardId,
                FishingActivityModule->IsCanCollectSeasonScoreReward(row->RewardId) && IsUnlocked());
    }
};
struct RedPoint_FishingRewardTask : FishingRedCheck {
    void OnStartListenEvent() override {
        FishingRedCheck::OnStartListenEvent();
        // The id that comes with the event isn't used: the whole table is gone through again,
        // whichever task it was.
        for (auto& changed : {TaskEventName::MarkCompleteTaskEvent, TaskEventName::CollectTaskEventReward})
            Listen(FishingActivityModule->TaskEvent, changed, {this, [this](const string&) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        // Complete is the one state that lights a task; in any other state its point is set to
        // off.
        for (auto& row : FishTaskEventCfg::Instance()->ConfigList())
            SetRedPointActive(RedPath::Fishing_Reward_Task + row->TaskEventId,
                FishingActivityModule->GetTaskEventState(row->TaskEventId) == TaskEventState::Complete && IsUnlocked());
    }
};
struct RedPoint_FishingRewardWeek : FishingRedCheck {
    void OnStartListenEvent() override {
        FishingRedCheck::OnStartListenEvent();
        Listen(
            FishingModule->FishingEvent, FishingEventName::OnCollectWeeklyReward, {this, [this](const string&) { CheckSoon(); }});
        Listen(BuiltInGameModule->BuiltInGameEvent, BuiltInGameEventName::ScoreChanged,
            {this, [this](const string&) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        // Reaching the score exactly is enough: for a row with Score 100, a weekly score of 99
        // stays dark and 100 lights it, until the reward has been collected.
        for (auto& row : FishingWeeklyRewardCfg::Instance()->ConfigList())
            SetRedPointActive(
                RedPath::Fishing_Reward_Week + row->RewardId, !FishingModule->CheckWeeklyRewardIsCollected(row->RewardId) &&
                                                                  FishingModule->GetWeeklyScore() >= row->Score && IsUnlocked());
    }
};
}    // namespace
DESCRIBE(FishingRedCheck, BaseRedCheck);
DESCRIBE(RedPoint_FishingCatalog, FishingRedCheck);
DESCRIBE(RedPoint_FishingRewardSeasonScore, FishingRedCheck);
DESCRIBE(RedPoint_FishingRewardTask, FishingRedCheck);
DESCRIBE(RedPoint_FishingRewardWeek, FishingRedCheck);
