/*
 * Answers whether a thing fitted to the rod is in force, and tells listeners when one has just
 * helped. The named getters each pass one item id to GetSkillStatus, so the condition stands in a
 * single place. No answer is stored: it is worked out at each call and can change when the gear
 * does.
 */
#pragma once
#include "events/EventCenter.h"
#include "fishing/FishingRecords.h"
#include "modules/BaseModule.h"

/// What the things fitted to the rod can do.
struct FishingSkillModule : BaseModule {
    bool GetSkillStatus(const string& itemId) const;    // fitted means on
    void OnSkillEffected(const string& itemId);         // it has just helped

    bool GetLargeHookStatus() const { return GetSkillStatus(FishingFuncItemId::LargeHook); }
    bool GetBaitGroupStatus() const { return GetSkillStatus(FishingFuncItemId::BaitGroup); }
    bool GetBarbStatus() const { return GetSkillStatus(FishingFuncItemId::Barb); }
    bool GetBulbStatus() const { return GetSkillStatus(FishingFuncItemId::Bulb); }
    bool GetHugeHookStatus() const { return GetSkillStatus(FishingFuncItemId::HugeHook); }
    bool GetProtectedHookStatus() const { return GetSkillStatus(FishingFuncItemId::ProtectedHook); }
    bool GetAttractHookStatus() const { return GetSkillStatus(FishingFuncItemId::AttractHook); }
    bool GetRepelHookStatus() const { return GetSkillStatus(FishingFuncItemId::RepelHook); }
    bool GetFishRangeDisplayerStatus() const { return GetSkillStatus(FishingFuncItemId::FishRangeDisplayer); }
    bool GetAutoTakeUpDeviceStatus() const { return GetSkillStatus(FishingFuncItemId::AutoTakeUpDevice); }
    bool GetQuickTakeUpDeviceStatus() const { return GetSkillStatus(FishingFuncItemId::QuickTakeUpDevice); }
    bool GetHeavyDeviceStatus() const { return GetSkillStatus(FishingFuncItemId::HeavyDevice); }

    // Made together with the module, so listeners can join before the first effect.
    // OnSkillEffected posts the item's id with the event.
    Ref<EventCenter> FishingSkillEvent = New<EventCenter>();
};
