/*
 * Leads an adventure event through three panels: the places to pick from, a question with two
 * answers, and the outcome. A tap on a place stores its event and hands over to the scene, whose
 * callback runs ShowEvent; an answer runs Choose, and closing the outcome lets the scene end the
 * event and call Wait again. Two members keep this order: event is set from the tap until the
 * answer, isAnswered from the answer until the outcome is closed. A tap that comes at the wrong
 * step finds them unset and does nothing.
 */
#include "minigames/adventure/AdventureWindow.h"
#include "localization/LocalizationManager.h"
#include "minigames/adventure/AdventureDiskData.h"
#include "minigames/adventure/AdventureModule.h"
#include "minigames/adventure/AdventureScene.h"
#include "outings/Outing.h"
#include "progress/PeriodicRefreshModule.h"
#include "scene/CameraModule.h"
#include "scene/EffectModule.h"
#include "tweens/Tweeners.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(AdventureUI, BaseObject, adventureEventItemClick, waitSelectPanel, selectPanel, getRewardPanel, selectPanelTitle,
    selectPaneldesc, chooseA, chooseB, getRewardPanelTitle, getRewardPaneldesc, rewardBtn, awardParent, adventureSchedule,
    ClickAdventureEventItem, ClickChooseA, ClickChooseB, ClickEndAdventureEventBtn, ClickBackBtn);

void AdventureUI::Open() {
    event = nullptr;
    isAnswered = false;
    // The window may have been closed at any step, so all three panels go back to their start
    // before Wait plays the first one forward.
    for (auto& panel : {waitSelectPanel, selectPanel, getRewardPanel}) panel->SetupToBeginning();
    UpdateAdventureSchedule();
    // Wait uses the scene without asking, so it may only run while there is one.
    if (AdventureScene::Instance()) Wait();
}
void AdventureUI::OnEnable() {
    BaseObject::OnEnable();
    const auto& periods = PeriodicRefreshModule->PeriodicRefreshEvent;
    Listen(periods, PeriodicRefreshEventName::UpdateRefreshTime, {this, [] {
        AdventureModule->CheckIsRefreshAddSchedule();
        AdventureModule->CheckIsRefreshLimitTriggerCount();
    }});
    Listen(AdventureModule->adventureModuleEvent, AdventureModuleEventName::ResetAdventureCount,
        {this, &AdventureUI::UpdateAdventureSchedule});
}
void AdventureUI::UpdateAdventureSchedule() {
    // The casts keep the fraction: 3 of 5 fills 0.6 of the bar, where whole numbers would give 0.
    adventureSchedule->Fill(float(AdventureModule->GetAdventureCount()) / float(AdventureModule->maxAdventureCount));
}

// ---- where to

void AdventureUI::Wait() {
    const auto fork = AdventureScene::Instance();
    fork->UpdateAdventureItemInfo();
    waitSelectPanel->PlayForward();
    // Buttons, event data and scene items share one index, so the two other lists need at least as
    // many entries as there are buttons.
    for (int i = 0; i < adventureEventItemClick.Count(); i++) {
        adventureEventItemClick[i]->SetActive(AdventureModule->GetAdventureEventItemDatas()[i]->isActiveAdventureEvent);
        adventureEventItemClick[i]->Position(
            CameraModule->WorldToCanvasPoint(fork->adventureEventItems[i]->icon->entity->Position()));
    }
}
void AdventureUI::ClickAdventureEventItem(int place) {
    if (event || !AdventureModule->CheckIsCanStart()) return;
    event = AdventureModule->GetAdventureEventItemDatas()[place];
    waitSelectPanel->PlayReverse();
    for (auto& area : adventureEventItemClick) area->SetActive(false);
    AdventureScene::Instance()->SelectAdventureItem(place, {Weak(this), &AdventureUI::ShowEvent});
}

// ---- what he finds there

void AdventureUI::ShowEvent() {
    const auto row = AdventureEventItemCfg::Instance()->GetAdventureEventItemVO(*event);
    // An event without a second answer skips the question and counts as A. Choose gets through
    // because event is still set.
    if (row->Options_B.empty()) return Choose(true);
    selectPanelTitle->ChangeText(row->Title);
    selectPaneldesc->ChangeText(row->Desc);
    chooseA->ChangeText(row->Options_A);
    chooseB->ChangeText(row->Options_B);
    selectPanel->PlayForward();
}
void AdventureUI::Choose(bool isOptionA) {
    if (!event) return;    // a second tap
    // Emptied before anything else, so that a second tap ends above; chosen holds the event for
    // the rest of the call.
    const auto chosen = std::exchange(event, nullptr);
    const auto row = AdventureEventItemCfg::Instance()->GetAdventureEventItemVO(*chosen);
    // Has to be set before the completion below: if that is refused, ClickEndAdventureEventBtn is
    // called directly and would otherwise return at once.
    isAnswered = true;
    selectPanel->PlayReverse();
    if (!AdventureModule->CompleteAdventureEvent(chosen, isOptionA)) return ClickEndAdventureEventBtn();
    UpdateAdventureSchedule();
    const auto& rewards = isOptionA ? row->Reward_A : row->Reward_B;
    const string& leave = isOptionA ? row->Subsequent_A : row->Subsequent_B;
    getRewardPanelTitle->ChangeText(row->Title);
    getRewardPaneldesc->ChangeText(isOptionA ? row->Desc_A : row->Desc_B);
    awardParent->Show(rewards);
    // The parting words appear only when there is nothing to take; with a reward, or without such
    // words, the button offers to take it.
    rewardBtn->ChangeText(rewards.IsEmpty() && !leave.empty() ? leave : Localized("收下", "UI_Reward_Take"));
    getRewardPanel->PlayForward();
}
void AdventureUI::ClickEndAdventureEventBtn() {
    if (!std::exchange(isAnswered, false)) return;
    getRewardPanel->PlayReverse();
    AdventureScene::Instance()->EndAdventureEvent({Weak(this), &AdventureUI::Wait});
}
void AdventureUI::ClickBackBtn() {
    EffectModule->PlayCutToEffect(CutToEffectId::CutToEffect_Ring, 1, {nullptr, [] {
        // Asked again when the effect calls back, since the scene may be gone by then.
        if (AdventureScene::Instance()) Outing::GoHome();
    }});
}
