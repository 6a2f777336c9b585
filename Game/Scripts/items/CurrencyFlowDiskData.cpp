/*
 * Keeps lifetime totals of what came in and went out for each currency, split by reason, and turns
 * them into named rows and log reports. RecordSource and RecordConsumption first update the
 * currency's summary, then hand a half-filled record to Keep, which completes and stores it if
 * detailed records are on and marks the save dirty either way. Reading goes through GetSummary,
 * which leaves the saved data unchanged. The helper's reports use the same summaries, with type
 * numbers replaced by display names.
 */
#include "items/CurrencyFlowDiskData.h"

DESCRIBE(CurrencyFlowSummary, Object, currencyId, totalSource, totalConsumption, sourceSummary, consumptionSummary);
DESCRIBE(CurrencyFlowRecord, Object, currencyId, amount, isSource, sourceType, consumptionType, timestamp, relatedId);
DESCRIBE(CurrencyFlowDiskData, BaseDiskData, currencyFlowSummaries, detailedRecords, enableDetailedRecords, maxDetailedRecords,
    (_trackedItemIds));

// ---- names

string CurrencyFlowHelper::GetSourceTypeName(CurrencySourceType type) {
    // The position in this table is the number of the type, so a new name must go where its enum
    // value points; inserting one in the middle would rename those after it.
    static constexpr const char* names[] = {"未知来源", "订单奖励", "船只贸易", "活动奖励", "每日活跃度任务奖励", "战令奖励",
        "充值购买", "货币兑换", "卖道具", "好友赠送", "邮件奖励", "成就奖励", "抽卡补偿", "任务奖励", "公会奖励", "钓鱼奖励",
        "晚会奖励", "运动会奖励", "冒险奖励", "生产收获", "挖矿奖励", "博物馆奖励", "三消游戏奖励", "月卡奖励", "社交帮助奖励",
        "抽卡获得", "系统初始化", "使用礼包获得"};
    // Answered before the table is looked at, so this type needs no slot there.
    if (type == CurrencySourceType::GMCommand) return "GM指令";
    // A number past the end falls back to entry 0, the unknown name. The cast to size_t turns a
    // negative number into a huge one, so that lands on entry 0 too.
    return names[size_t(type) < std::size(names) ? int(type) : 0];
}
string CurrencyFlowHelper::GetConsumptionTypeName(CurrencyConsumptionType type) {
    static constexpr const char* names[] = {"未知消耗", "商店购买", "货币兑换", "加速", "升级建筑", "抽卡", "科研升级",
        "移除障碍", "购买体力", "扩展背包", "购买建造槽", "钓鱼消耗", "改名", "解锁功能", "购买装饰", "订单消耗", "培养消耗"};
    return names[size_t(type) < std::size(names) ? int(type) : 0];
}
// Two overloads under one name let the templates below serve both enums; the compiler picks the
// right table from the type of the dictionary's key.
static string NameOfType(CurrencySourceType type) { return CurrencyFlowHelper::GetSourceTypeName(type); }
static string NameOfType(CurrencyConsumptionType type) { return CurrencyFlowHelper::GetConsumptionTypeName(type); }

// Builds one row per type, the largest amount first. The total is passed in rather than summed
// here, so the percentages are right only if it matches the amounts.
template <class T> static List<Ref<CurrencyFlowItem>> Sorted(const Dictionary<T, int>& amounts, int total) {
    List<Ref<CurrencyFlowItem>> rows;
    for (auto& [type, amount] : amounts) {
        auto row = rows.Add(New<CurrencyFlowItem>());
        row->Name = NameOfType(type);
        row->Amount = amount;
        // A total of zero would divide by zero, so the share is then 0. Otherwise 30 out of 120
        // gives 0.25 * 100 = 25.
        row->Percentage = total < 1 ? 0 : float(amount) / float(total) * 100;
    }
    // Stable, so types with equal amounts keep the order in which the dictionary gave them.
    std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a->Amount > b->Amount; });
    return rows;
}
template <class T> static Dictionary<string, int> Named(const Dictionary<T, int>& amounts) {
    Dictionary<string, int> named;
    // Added up rather than assigned, because several types can share a name: two numbers outside
    // the table both become the unknown entry, and amounts of 10 and 5 there must show as 15.
    for (auto& [type, amount] : amounts) named[NameOfType(type)] += amount;
    return named;
}
List<Ref<CurrencyFlowItem>> CurrencyFlowSummary::TopSources() const {
    const auto all = Sorted(sourceSummary, totalSource);
    // With fewer than five rows the count is the limit, so the range stays inside the list; an
    // empty summary gives an empty list.
    return all.Range(0, std::min(5, all.Count()));
}
List<Ref<CurrencyFlowItem>> CurrencyFlowSummary::TopConsumptions() const {
    const auto all = Sorted(consumptionSummary, totalConsumption);
    return all.Range(0, std::min(5, all.Count()));
}

// ---- the record

const List<string>& CurrencyFlowDiskData::TrackedItemIds() {
    // Filled from the item table at the first request. An empty list stands for "not filled yet",
    // which is why AddTrackedItem has to come through here first.
    if (_trackedItemIds.IsEmpty()) {
        for (auto& item : ItemCfg::Instance()->ConfigList())
            if (item->ItemType == ItemType::Currency) _trackedItemIds.AddOnce(item->ItemId);
        Log("[CurrencyFlow] 初始化完成，共 {0} 个道具需要统计流向", _trackedItemIds.Count());
    }
    return _trackedItemIds;
}
CurrencyFlowSummary& CurrencyFlowDiskData::Summary(const string& currencyId) {
    // The reference is to the dictionary's own slot, which the index creates empty for a new
    // currency. Assigning through it below is what stores the new summary.
    auto& summary = currencyFlowSummaries[currencyId];
    if (!summary) (summary = New<CurrencyFlowSummary>())->currencyId = currencyId;
    return *summary;
}
// Adds the same amount to the share of its type and to the total; the two must move together, as
// the percentages divide one by the other. Whether the currency is tracked is not asked here.
void CurrencyFlowDiskData::RecordSource(
    const string& currencyId, int amount, CurrencySourceType sourceType, const string& relatedId) {
    auto& summary = Summary(currencyId);
    summary.sourceSummary[sourceType] += amount;
    summary.totalSource += amount;
    auto record = New<CurrencyFlowRecord>();
    record->isSource = true;
    record->sourceType = sourceType;
    Keep(record, amount, currencyId, relatedId);
}
// The mirror of RecordSource. The amount is added as a positive figure, since NetFlow does the
// subtraction; isSource keeps its default of false.
void CurrencyFlowDiskData::RecordConsumption(
    const string& currencyId, int amount, CurrencyConsumptionType consumptionType, const string& relatedId) {
    auto& summary = Summary(currencyId);
    summary.consumptionSummary[consumptionType] += amount;
    summary.totalConsumption += amount;
    auto record = New<CurrencyFlowRecord>();
    record->consumptionType = consumptionType;
    Keep(record, amount, currencyId, relatedId);
}
void CurrencyFlowDiskData::Keep(
    const Ref<CurrencyFlowRecord>& record, int amount, const string& currencyId, const string& relatedId) {
    // With detailed records off the record is simply dropped when the caller lets go of it.
    if (enableDetailedRecords) {
        record->currencyId = currencyId;
        record->amount = amount;
        record->relatedId = relatedId;
        record->timestamp = (long long)DateTime::UtcNow().ToUnixSeconds();
        detailedRecords.Add(record);
        // The new one goes to the end and the oldest leaves from the front: with a limit of 1000,
        // the 1001st record pushes out the first.
        if (detailedRecords.Count() > maxDetailedRecords) detailedRecords.RemoveAt(0);
    }
    // Outside the condition, because the caller has already changed the summary, with or without a
    // detailed record.
    SetDirty();
}
// A known currency yields the stored object itself, so changing it changes the save data. An
// unknown one yields a fresh, zeroed summary that is not stored, so callers need no null check and
// a mere look adds no entry.
Ref<CurrencyFlowSummary> CurrencyFlowDiskData::GetSummary(const string& currencyId) const {
    if (auto known = currencyFlowSummaries.Get(currencyId)) return known;
    auto none = New<CurrencyFlowSummary>();
    none->currencyId = currencyId;
    return none;
}
// The tracked ids and the settings for detailed records are left as they are.
void CurrencyFlowDiskData::ClearAllStatistics() {
    currencyFlowSummaries.Clear();
    detailedRecords.Clear();
    SetDirty();
    Log("[CurrencyFlow] 已清空所有货币流向统计数据");
}
// Takes away the summary alone; detailed records of this currency stay in the list. Without a
// summary nothing changes and the save is not marked.
void CurrencyFlowDiskData::ClearStatistics(const string& currencyId) {
    if (!currencyFlowSummaries.Contains(currencyId)) return;
    currencyFlowSummaries.Remove(currencyId);
    SetDirty();
    Log("[CurrencyFlow] 已清空货币 {0} 的统计数据", currencyId);
}

// ---- reports

Ref<CurrencyFlowSummary> CurrencyFlowHelper::GetSummary(const string& currencyId) {
    return BaseModule::CurrencyFlowDiskData()->GetSummary(currencyId);
}
// Hands out the live dictionary, not a copy: it changes with the next recording.
const Dictionary<string, Ref<CurrencyFlowSummary>>& CurrencyFlowHelper::GetAllSummaries() {
    return BaseModule::CurrencyFlowDiskData()->currencyFlowSummaries;
}
Dictionary<string, int> CurrencyFlowHelper::GetSourceStatisticsWithName(const string& currencyId) {
    return Named(GetSummary(currencyId)->sourceSummary);
}
Dictionary<string, int> CurrencyFlowHelper::GetConsumptionStatisticsWithName(const string& currencyId) {
    return Named(GetSummary(currencyId)->consumptionSummary);
}

// Writes the whole breakdown to the log, not just the top five.
void CurrencyFlowHelper::PrintReport(const string& currencyId) {
    const auto summary = GetSummary(currencyId);
    const auto print = [](const List<Ref<CurrencyFlowItem>>& rows) {
        for (auto& row : rows) Log("  {0}: {1} ({2:0.0}%)", row->Name, row->Amount, row->Percentage);
    };
    // The name is looked up only once the id is known to the item table; otherwise the id stands
    // in for it.
    Log("========== {0}({1}) 货币流向报告 ==========",
        ItemCfg::Instance()->HasData(currencyId) ? ItemCfg::Instance()->GetData(currencyId)->Name : currencyId, currencyId);
    Log("累计获得: {0}", summary->totalSource);
    Log("累计消耗: {0}", summary->totalConsumption);
    Log("净流入: {0}", summary->NetFlow());
    Log("--- 来源明细 ---");
    print(Sorted(summary->sourceSummary, summary->totalSource));
    Log("--- 消耗明细 ---");
    print(Sorted(summary->consumptionSummary, summary->totalConsumption));
    Log("{0}", string(46, '='));
}
void CurrencyFlowHelper::PrintAllReports() {
    // PrintReport reads through GetSummary, which adds no entries, so the dictionary is not
    // altered during the walk.
    for (auto& currencyId : GetAllSummaries().Keys()) PrintReport(currencyId);
}
