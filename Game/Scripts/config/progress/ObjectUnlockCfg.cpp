#include "config/progress/ObjectUnlockCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/OrderDiskData.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/TownConditions.h"
#include "util/DictionaryEx.h"

DESCRIBE(ObjectUnlockVO, Object, UnlockId, UnlockInfo, LinkBuilding, UnlockTaskId, UnlockLevel, Description, IconRes);
DESCRIBE(ObjectUnlockCfg, BaseConfig);
DESCRIBE(NoviceTradeVO, Object, TradeIndex, NeedItemList, RewardList, Time);
DESCRIBE(NoviceTradeCfg, BaseConfig);
DESCRIBE(NoviceTradeWithMiningToolVO, Object, RewardIndex, RewardList, Weight, Level);
DESCRIBE(NoviceTradeWithMiningToolCfg, BaseConfig);
DESCRIBE(BasePointsRewardsVO, Object, RewardsID, DemandPoints, GetItem);
DESCRIBE(ProductionPointsRewardsVO, BasePointsRewardsVO);
DESCRIBE(ProductionPointsRewardsCfg, BaseConfig);

Ref<Sprite> ObjectUnlockVO::GetIcon() const { return Load<Sprite>(IconRes); }
int ObjectUnlockVO::GetUnlockLevel() const {
    const string taskId = TaskEventCfg::Instance()->GetUnlockBtnLinkTaskId(UnlockId);
    return taskId.empty() ? UnlockLevel : TaskEventCfg::Instance()->GetData(taskId)->Level;
}
bool ObjectUnlockVO::IsUnlocked() const {
    if (ModuleControl::ObjectStateModule->IsUnlock(UnlockId)) return true;
    if (ModuleControl::PlayerModule->GetLevel() < GetUnlockLevel()) return false;
    if (!LinkBuilding.empty() && !ModuleControl::PlayerModule->HasBuildingById(LinkBuilding)) return false;
    string taskId = TaskEventCfg::Instance()->GetUnlockBtnLinkTaskId(UnlockId);
    if (taskId.empty()) taskId = UnlockTaskId;
    return taskId.empty() || ModuleControl::TaskModule->IsTaskCompleted(taskId);
}
string ObjectUnlockVO::GetMissingBuilding() const {
    if (ModuleControl::ObjectStateModule->IsUnlock(UnlockId)) return {};
    string buildingId = LinkBuilding;
    const string taskId = TaskEventCfg::Instance()->GetUnlockBtnLinkTaskId(UnlockId);
    const auto wanted = taskId.empty() ? nullptr : TaskEventCfg::Instance()->GetData(taskId)->TaskEventValue;
    if (auto task = wanted ? As<EventCompletionParameter_Build>(wanted->EventCompletionParameter) : nullptr) buildingId = task->BuildId;
    return ModuleControl::PlayerModule->IsBuildingCompleteById(buildingId) ? string() : buildingId;
}
void ObjectUnlockCfg::OnParserEndHandle() {
    UnlockObjectByLevel.Clear();
    for (auto& row : ConfigList()) UnlockObjectByLevel[row->UnlockLevel].Add(row);
}

List<Ref<OrderItemData>> NoviceTradeVO::GetOrderItemDatas() const {
    return NeedItemList.Select([](auto& item) {
        auto goods = New<OrderItemData>();
        goods->itemId = item->ItemId;
        goods->itemCount = item->Count;
        return goods;
    });
}

void NoviceTradeWithMiningToolCfg::OnParserEndHandle() {
    rewardByLevelDict.Clear();
    for (auto& row : ConfigList()) DictionaryEx::AddCEList(rewardByLevelDict, row->Level, row->RewardIndex);
    rewardSortLevelKeyList = rewardByLevelDict.Keys().Sort();
}
List<Ref<ItemCount>> NoviceTradeWithMiningToolCfg::GteRewardListByLevel(int level) {
    const auto reached = rewardSortLevelKeyList.Where([&](int from) { return from <= level; });
    if (reached.IsEmpty()) return {};
    const auto rows = rewardByLevelDict[reached.Last()].Select([&](auto& key) { return GetData(key); });
    int left = Random(0, std::max(0, rows.Sum([](auto& row) { return row->Weight; })));
    for (auto& row : rows) if ((left -= row->Weight) < 0) return row->RewardList;
    return rows[0]->RewardList;
}

string ProductionPointsRewardsCfg::GetNextId() {
    for (auto& row : ConfigList()) if (!ModuleControl::SLGModule->IsCollectReward(row->RewardsID)) return row->RewardsID;
    return {};
}
