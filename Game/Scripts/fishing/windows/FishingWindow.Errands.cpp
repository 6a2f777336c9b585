/*
 * Leads the player from one quest to the next on the fishing screen. A finished or reset quest
 * starts a routine that shows the reward, slides the old quest away and offers the following one.
 * The offer is taken without a tap: SetUndertakeQuestBtn plays its motion, and TakeQuest runs when
 * that ends.
 */
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingHudLists.h"
#include "fishing/windows/FishingWindow.h"
#include "config/fishing/FishingQuestCfg.h"
#include "frame/Visitor.h"
#include "progress/ObjectStateModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/TipsModule.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"

void FishingUI::SetUndertakeQuestBtn() {
    const bool isThereOne = FishingModule->IsQuestUnlocked() && !FishingModule->IsQuestAllFinished();
    undertakeQuestTween->entity->SetActive(isThereOne);
    if (isThereOne) OnClickUndertakeQuest();
}
void FishingUI::OnClickUndertakeQuest() {
    if (FishingModule->GetRunningQuestVO()) return TakeQuest();    // he has seen it
    undertakeQuestTween->SetOnFinished({Weak(this), &FishingUI::TakeQuest});
    undertakeQuestTween->PlayForward(true);
}
void FishingUI::TakeQuest() {
    // Otherwise a later run of this motion would take a quest again.
    undertakeQuestTween->RemoveAllOnFinished();
    undertakeQuestTween->entity->SetActive(false);
    FishingModule->SetRunningQuest(FishingModule->GetNextQuestId());
    RefreshQuests();
    ShowQuest(true);
}
void FishingUI::RefreshQuests() {
    // With no quest running the list keeps its former entry.
    if (auto quest = FishingModule->GetRunningQuestVO())
        fishingQuestSelectUI->OpenEach(List{quest}, [](auto& one, auto& entry) { entry->questId = one->QuestId; });
}
void FishingUI::ShowQuest(bool isShown) {
    if (isShown) questTween->PlayForward();
    else questTween->SetupToBeginning();
}

void FishingUI::OnQuestOver(const Ref<ItemCount>& reward) {
    // A second call while the first still waits replaces it, so one routine at most leads to the
    // next quest.
    nextQuest.Stop();
    nextQuest = StartRoutine(ShowUndertakeQuest(reward));
}
/// He sees what he has done and what it has brought, then what comes next.
Routine FishingUI::ShowUndertakeQuest(Ref<ItemCount> reward) {
    // Holds the reward back while the buttons are hidden or another window covers this one.
    co_await Until([this] { return showChild->IsActiveInScene() && Visitor::Window->IsTopWindow<FishingWindow>(); });
    if (reward) TipsModule->ShowGetItemTips(reward, questTween->entity->Position());
    co_await Seconds(1.5f);
    questTween->PlayReverse();
    co_await Seconds(0.5f);
    SetUndertakeQuestBtn();
}
void FishingUI::OnChangedUnlock(string unlockId, bool) {
    if (unlockId == FishingModule::FishingQuest) SetUndertakeQuestBtn();
    // Runs for any unlock, not just the quest one.
    debugArrow->SetActive(ObjectStateModule->IsUnlock(UnlockId::Fishing_Debug) && !PlayModule->IsVersionDeploymentPackage());
}
