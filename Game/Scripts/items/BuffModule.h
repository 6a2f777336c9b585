/*
 * Holds the rules for buffs that other modules ask for: what a buff is worth, how far it has come,
 * and how it is started, raised and ended. Values follow from the config's value per stage times
 * the stage reached, which is 0 while locked. Progress is read from the disk data and the unlock
 * flags, and changes are announced through BuffEventCenter. Upgrades are marked in a set while
 * they run, so that a buff is not paid for twice.
 */
#pragma once
#include "config/items/BuffCfg.h"
#include "config/items/BuffParam.h"
#include "events/EventCenter.h"
#include "items/BuffDiskData.h"
#include "modules/BaseModule.h"

struct BuffResearchLabUnlockData;
struct ItemCount;
struct ItemVO;

// Tells UpdateBuff what to renew: Stage sets a new stage and keeps the start, Duration keeps the
// stage and starts the time again.
ENUM(UpdateBuffType, Stage, Duration);
// Lock means that the player's level is too low for the slot, CanUnlock that only the unlocking is
// left. Idle and Running are for slots already unlocked.
ENUM(BuffResearchSlotState, None, Lock, CanUnlock, Idle, Running);
/// What a town hall's helpers give a building: this and its id.
NAMES(BuffId, (BuildingBuff, "BuildingBuff_"));

struct BuffEventName {
    static constexpr Event<> OnBuffChanged = "OnBuffChanged", DrawingTempBuff = "DrawingTempBuff",
                             EndDrawingTempBuff = "EndDrawingTempBuff", UnlockSlot = "UnlockSlot";
};

/// What makes the player's work easier: faster, richer, roomier. Callers give a value and get the one that counts.
struct BuffModule : BaseModule {
    // What counts: BuffModule.Values.cpp
    float GetBuffValueByType(BuffType type, float baseValue, const List<string>& buildingIds = {}) const;    // no buildings: any
    float GetBuffValueByType(BuffType type) const;
    float GetBuffPercentageByType(BuffType type, const string& buildingId) const;
    int CheckDoubleProducePercentage(BuffType type, const string& buildingId, int baseCount) const;
    // The name decides the formula: types that begin with this word shrink a time, others raise an
    // amount. Renaming a type, or naming a new one, can therefore turn its effect around.
    static bool IsAccelerateType(BuffType type) { return StartsWith(NameOf(type), "Accelerate"); }
    static bool IsProbabilityTypes(BuffType type) { return type == BuffType::DoubleProduce_Build; }
    bool IsReachedPercentLimit(const string& buffId) const {
        // Only a chance has a ceiling: 20 percent per stage reaches it at stage 5. Other types are
        // never reported as full.
        return IsMatchedBuffType(buffId, BuffType::DoubleProduce_Build) && GetStageValue(buffId, false) >= 100;
    }
    // Grows evenly: 5 per stage gives 15 at stage 3 and 0 while locked. With forShow it is 5 in
    // all cases.
    float GetStageValue(const string& buffId, bool forShow) const {
        return GetBuffVO(buffId)->PerValue * float(GetBuffStage(buffId, forShow));
    }
    float GetNextStageValue(const string& buffId) const { return GetBuffVO(buffId)->PerValue * float(GetNextStage(buffId)); }
    string GetBuffValueDescById(const string& buffId, bool forShow) const {
        return ValueText(buffId, GetStageValue(buffId, forShow));
    }
    string GetBuffPercentageDescById(const string& buffId, bool forShow) const {
        return Format("{0:0}%", GetStageValue(buffId, forShow));
    }
    string GetNextBuffValueDescById(const string& buffId) const { return ValueText(buffId, GetNextStageValue(buffId)); }
    string GetNextBuffPercentageDescById(const string& buffId) const { return Format("{0:0}%", GetNextStageValue(buffId)); }
    // Stage values are whole percents, but this sum is a fraction, hence the factor: 0.15 becomes
    // 15%.
    string GetBuffPercentageDescByType(BuffType type) const { return Format("{0:0}%", GetBuffPercentageByType(type, {}) * 100); }

    // How far it is
    bool GetBuffIsUnlock(const string& buffId) const;
    // Asks for a record, not for the effect: a buff whose time has run out can still have one.
    // GetBuffIsUnlock tells whether it counts now.
    bool HasBuff(const string& buffId) const { return BuffDiskData()->HasBuff(buffId); }
    Ref<BuffVO> GetBuffVO(const string& buffId) const { return BuffCfg::Instance()->GetData(buffId); }
    BuffType GetBuffType(const string& buffId) const { return GetBuffVO(buffId)->BuffType; }
    bool IsMatchedBuffType(const string& buffId, BuffType type) const { return GetBuffType(buffId) == type; }
    int GetBuffStage(const string& buffId, bool forShow = false) const;
    // Writes the stage alone and posts no event, so open views do not hear of it. UpdateBuff goes
    // the full way.
    void SetBuffStage(const string& buffId, int stage) { BuffDiskData()->SetBuffStage(buffId, stage); }
    int GetBuffMaxStage(const string& buffId) const { return GetBuffVO(buffId)->MaxStage; }
    bool IsReachedMaxStage(const string& buffId) const;
    // Stops at the highest stage: with a maximum of 5, stage 2 leads to 3 and 5 stays 5.
    int GetNextStage(const string& buffId) const { return std::min(GetBuffStage(buffId) + 1, GetBuffMaxStage(buffId)); }
    float GetBuffValue(const string& buffId) const { return BuffDiskData()->GetBuffValue(buffId); }
    float GetBuffRemainTime(const string& buffId) const { return BuffDiskData()->GetBuffRemainTime(buffId); }
    bool IsResearchBuff(const string& buffId) const;
    bool IsCanUnlockBuff(const string& buffId) const;
    bool IsTargetBuilt(const string& buffId) const;    // it stands there, not in his storage
    string NextLesson() const;    // of the academy: the lowest that is open and can be paid. Empty: none
    bool CheckIsInstituteLevelUpItem(const string& itemId) const;
    List<Ref<ItemVO>> GetLinkedItems(const string& buffId) const;
    List<Ref<ItemCount>> GetBuffItems() const;
    List<Ref<BuffVO>> GetActiveBuffList() const;
    // Builds a new list from the whole config on each call, so keep the result rather than ask
    // again in a loop.
    List<Ref<BuffVO>> GetActiveBuffListByType(BuffType type) const {
        return GetActiveBuffList().Where([=](auto& buff) { return buff->BuffType == type; });
    }
    List<Ref<BuffVO>> GetActiveTempBuffList() const {
        return GetActiveBuffList().Where([](auto& buff) { return buff->Duration_S() > 0; });
    }

    // Changes wait for the network's time
    void UnlockBuff(const string& buffId);
    // A value of zero or less removes the buff instead, whatever the type.
    void UpdateBuff(const string& buffId, int toValue, UpdateBuffType type);
    void UpgradeBuff(const string& buffId, int addStage);
    // Ask before taking payment: the set only remembers the id and does not stop a second
    // UpgradeBuff by itself.
    bool IsUpgrading(const string& buffId) const { return upgrading.contains(buffId); }    // paid, and not yet there
    // Unlike the one above, writes at once with the start it is given. It does not set the unlock
    // flag, so a locked buff remains without effect.
    void UpdateBuff(const string& buffId, int toStage, DateTime startTime);
    void AddBuff(const Ref<BuffValueData>& data);
    bool CheckIsCanUpdateBuff(const string& buffId, float toValue);
    void RemoveBuff(string buffId);
    void CheckTempBuffTimeCountdown();    // those that have ended rest: should the clock have been wrong, they go on

    // One that the player drags into a device
    void DrawingTempBuff(const string& buffId);
    const string& GetDrawingTempBuff() const { return drawingTempBuffId; }
    // The id itself is the state: as long as it is not empty, something is being dragged.
    bool IsDrawingTempBuff() const { return !drawingTempBuffId.empty(); }
    List<Ref<ItemCount>> GetDrawingBuffNeedItems() const;
    bool IsTempBuffNeedItemEnough() const;
    void RemoveBuffNeedItems();

    // Research
    int GetBuffResearchSlotCount() const { return BuffDiskData()->GetUnlockedSlotCount(); }
    int GetResearchBufSlotfMaxCount() const { return GetBuffResearchSlotInfo().Count(); }
    List<Ref<BuffResearchLabUnlockData>> GetBuffResearchSlotInfo() const;
    void UnlockBuffResearchSlot();
    bool CheckIsBuffResearchSlotUnlocked(int slotIndex) const { return true; }
    int GetResearchingBuffCount() const { return BuffDiskData()->GetResearchingBuffCount(); }
    Ref<BuffValueData> GetResearchingBuff(int slotIndex) const;
    List<string> GetBuffResearchRunningBuffIds() const { return BuffDiskData()->GetResearchingBuffIds(); }
    // Measured against all slots there are, while the next one counts only those unlocked. With 3
    // slots, 1 unlocked and 1 buff running, this is false, yet no slot is free.
    bool IsResearchingSlotFull() const { return GetResearchingBuffCount() >= GetResearchBufSlotfMaxCount(); }
    bool HasUnoccupiedResearchSlot() const { return GetResearchingBuffCount() < GetBuffResearchSlotCount(); }
    bool NotUnlockAnySlot() const { return GetBuffResearchSlotCount() == 0; }
    BuffResearchSlotState GetBuffResearchSlotState(const string& buffId, int slotIndex) const;
    void AddResearchBuff(string buffId);
    // Frees the place in the laboratory only. The buff stays unlocked and no event is posted.
    void RemoveResearchBuff(const string& buffId) { BuffDiskData()->RemoveResearchBuff(buffId); }

    /// Asks the talents of those who work there.
    void TriggerBuffEvent(BuffEventType type, const string& buildUId, const Ref<BaseCombineData>& produceSequenceData,
        const string& triggerUnitId = {});

    // Made with the module, so that others can listen before the first buff is there. Events carry
    // no id: listeners read the state again.
    Ref<EventCenter> BuffEventCenter = New<EventCenter>();
private:
    // Percentages are shown without decimals, plain values as they are.
    string ValueText(const string& buffId, float value) const {
        return GetBuffVO(buffId)->IsPercent ? Format("{0:0}%", value) : Format("{0}", value);
    }
    Ref<BuffValueData> StateOf(const string& buffId, int stage, DateTime start) const;
    Task<> Activate(string buffId);
    Task<> Update(string buffId, int toValue, UpdateBuffType type, bool isNew);
    Task<> Upgrade(string buffId, int addStage);
    // Ends the effect but keeps the record; RemoveBuff does both.
    void Rest(const string& buffId);
    string drawingTempBuffId;
    // Lives in memory only. An id is in it from the start of Upgrade to its end, waits included.
    std::set<string> upgrading;
};
