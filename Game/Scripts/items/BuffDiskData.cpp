/*
 * Keeps the player's buffs in the save and works out how long each still lasts. Both public ways
 * to ask for the time end in one calculation and differ only in the clock: the time module's, or
 * the network's.
 */
#include "items/BuffDiskData.h"
#include "config/items/BuffCfg.h"
#include "online/NetModule.h"
#include "progress/TimeModule.h"

DESCRIBE(BuffValueData, Object, buffId, stage, startTime, currentValue);
DESCRIBE(BuffDiskData, BaseDiskData, buffDic, buffResearchDic, buffResearchUnlockedSlots);

void BuffDiskData::AddBuffData(const Ref<BuffValueData>& data) {
    // A buff that is already there is replaced, not added to.
    buffDic[data->buffId] = data;
    Log("【Buff】更新Buff状态: {0} 数值：{1} 阶段: {2} 开始时间: {3}", data->buffId,
        BuffCfg::Instance()->GetData(data->buffId)->ValueDesc(), data->stage, data->startTime);
    SetDirty();
}
void BuffDiskData::SetBuffStage(const string& buffId, int stage) {
    if (auto data = buffDic.Get(buffId)) data->stage = stage;
    SetDirty();
}
float BuffDiskData::GetBuffRemainTime(const string& buffId, DateTime now) const {
    auto data = buffDic.Get(buffId);
    if (!data) return 0;
    const int duration = BuffCfg::Instance()->GetData(buffId)->Duration_S();
    // A duration below 1 means that the buff does not run out.
    if (duration < 1) return std::numeric_limits<float>::max();
    // Of 60 seconds, a start 45 ago leaves 15 and one 80 ago leaves 0. A start 30 ahead gives 90,
    // which is how a buff is made longer.
    return std::max(float(duration) - float(now.SecondsSince(data->startTime)), 0.0f);
}
/// By the clock that told when it began: this device's own may be wrong.
float BuffDiskData::GetBuffRemainTime(const string& buffId) const {
    return GetBuffRemainTime(buffId, ModuleControl::TimeModule->GetDateTime());
}
// The id is taken by value, as the caller's string may be gone when the network answers.
Task<float> BuffDiskData::GetBuffRemainTimeAsync(string buffId) {
    co_return GetBuffRemainTime(buffId, co_await ModuleControl::NetModule->GetNetWorkTime());
}
