/*
 * Groups the tutorial steps by lesson and finds the steps of the fishing lessons. TutorialCfg
 * builds its lists once the table is parsed. A fishing row gets its StepStateId from GetStateId
 * while it is decoded, and the Find methods then search the rows by that value.
 */
#include "config/progress/TutorialCfg.h"

DESCRIBE(TutorialVO, Object, TutorialId, Description, Index, Npc, ResetOnBroken, TutorialBaseId, TriggerType, UnlockButton,
    PageWindowId, IsStep, NotToNext);
DESCRIBE(TutorialCfg, BaseConfig);
DESCRIBE(TutorialResetVO, Object, TutorialId, TutorialName, ResetOnBroken, PauseTime, UnSkippable, ForbidAutoHideUI);
DESCRIBE(TutorialResetCfg, BaseConfig);
DESCRIBE(TutorialPageVO, Object, TutorialId, Description);
DESCRIBE(TutorialPageCfg, BaseConfig);
DESCRIBE(BaseTutorialVO, Object, TutorialId, TutorialName, (StepStateId), StepIndex, StepName, StepDescription, UnlockButton,
    DelayStep, NPCAvatar);
DESCRIBE(FishingTutorialVO, BaseTutorialVO);
DESCRIBE(FishingTutorialCfg, BaseConfig);
DESCRIBE(GameTutorialVO, Object, ID, Desc, Name);
DESCRIBE(GameTutorialCfg, BaseConfig);

void TutorialCfg::OnParserEndHandle() {
    // Cleared first, so that reading the table again doesn't list its steps twice.
    subTutorialVOs.Clear();
    subTutorialMaxIndex.Clear();
    for (auto& row : ConfigList()) {
        subTutorialVOs[row->TutorialBaseId].Add(row);
        // A new lesson starts from 0; the highest Index is sought because the rows needn't come in
        // its order.
        int& most = subTutorialMaxIndex[row->TutorialBaseId];
        most = std::max(most, row->Index);
    }
}

string FishingTutorialVO::GetStateId() const {
    // The first that fits counts
    static constexpr std::pair<string_view, string_view> States[] = {{"Fishing_Tutorial", "FishingTutorial"},
        {"Fishing_Check_Rod", "Tutorial_Fishing_Check_Rod"}, {"Fishing_Check_Bait", "Tutorial_Fishing_Check_Bait"},
        {"Fishing_Quest", "Tutorial_Fishing_Quest"}, {"Fishing_Check_Slot", "Tutorial_Fishing_Check_Slot"},
        {"Fishing_Check_Temp", "Tutorial_Fishing_Check_Temp"}, {"Fishing_Check_Line", "Tutorial_Fishing_Check_Line"},
        {"Fishing_Check_Ship", "Tutorial_Fishing_Check_Ship"}, {"Fishing_Check_Aquarium", "Tutorial_Fishing_Check_Aquarium"}};
    // Only the beginning is compared, so an id Fishing_Check_Rod_2 gives
    // Tutorial_Fishing_Check_Rod. An entry that extends another has to stand before it in the
    // table.
    for (auto& [beginning, state] : States)
        if (TutorialId.starts_with(beginning)) return string(state);
    // Such a row keeps an empty StepStateId, so only a search for the empty state finds it.
    return {};
}
List<Ref<FishingTutorialVO>> FishingTutorialCfg::FindEqualsStateIdVOs(const string& stateId) {
    return ConfigList().Where([&](auto& row) { return row->StepStateId == stateId; });
}
Ref<FishingTutorialVO> FishingTutorialCfg::FindEqualsStepVO(const string& stateId, const string& stepName) {
    // The name is matched together with the state, since another state may use the same name; the
    // first match counts.
    return ConfigList().Find([&](auto& row) { return row->StepStateId == stateId && row->StepName == stepName; });
}
Ref<FishingTutorialVO> FishingTutorialCfg::FindEqualsIndexVO(const string& stateId, int index) {
    return ConfigList().Find([&](auto& row) { return row->StepStateId == stateId && row->StepIndex == index; });
}
