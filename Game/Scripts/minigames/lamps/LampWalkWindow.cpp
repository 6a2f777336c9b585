/*
 * Shows one lamp board with its texts, progress and reward, and runs the bubble in the town that
 * opens it. ShowWalk fills the labels, fits the board into its room and gives it to GameF0A, whose
 * onChanged leads to OnLineChanged for the fresh board and for each change of the line. When the
 * last lamp is lit, the walk is booked as lit and Celebrate plays with the reward that came back.
 * Meanwhile Update waits for a rest on the first board and then shows the next step.
 */
#include "minigames/lamps/LampWalkWindow.h"
#include "config/minigames/LampWalkCfg.h"
#include "figures/SkeletonGraphic.h"
#include "input/Input.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "minigames/lamps/GameF0A.h"
#include "progress/PeriodicRefreshModule.h"
#include "scene/DayNightModule.h"
#include "sound/AudioModule.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/ShortcutExtensions.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/widgets/RewardSelectUI.h"
#include "views/hud/TaskGuideUI.h"

DESCRIBE(LampWalkUIControl, BaseObject, game, grid, middle, walker, earlier, later, confetti, wonShow, nightLabel, walkName,
    wordsLabel, litLabel, litBar, rewardList, owl, guide, ShowEarlier, ShowLater, OnClickAgain, CloseWindow);
DESCRIBE(LampWalkTipUI, StaticBubbleTip);

void LampWalkUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(game->onChanged, {this, &LampWalkUIControl::OnLineChanged});
}
void LampWalkUIControl::Update() {
    constexpr float Rests = 0.5f;
    BaseObject::Update();
    const bool isFirst = walk && place == 0 && !MiniGameModule->IsLampWalkLit(walk->WalkId);
    if (!isFirst || Input::MouseIsDown(0) || !Input::Touches().IsEmpty()) {
        // The clock is pushed on as long as a finger is down or no hint is due, so half a second
        // of rest must follow before the hand appears.
        restsSince = Frame::time;
        guide->HideTaskGuide();
    } else if (Frame::time >= restsSince + Rests && !guide->iconParent->entity->IsActive()) ShowNextLamp();
}
/// Each dark neighbour is right: the first board is a ring.
void LampWalkUIControl::ShowNextLamp() {
    const auto last = game->currentItems.Last();
    for (const auto& side : {Vector2(1, 0), Vector2(0, 1), Vector2(-1, 0), Vector2(0, -1)})
        if (auto next = grid->GetSelctItem(last->currentIndex + side); next && next->itemType == StateF0AItemType::empty)
            return guide->ShowTaskGuide(last->child->Position(), next->child->Position());
}
// Opens the newest known board: with 3 known, that is index 2.
void LampWalkUIControl::Open() { ShowWalk(MiniGameModule->LampWalkCount() - 1); }

void LampWalkUIControl::ShowWalk(int index) {
    place = index;
    restsSince = Frame::time;
    walk = LampWalkCfg::Instance()->ConfigList()[index];
    nightLabel->ChangeText(Format(Localized("第 {0} 晚", "UI_Lamp_Night"), index + 1));
    walkName->ChangeText(walk->WalkName);
    wordsLabel->ChangeText(walk->Desc);
    earlier->SetActive(index > 0);
    ShowWaysOn();
    rewardList->Show(walk->Reward);
    rewardList->entity->SetActive(!MiniGameModule->IsLampWalkLit(walk->WalkId));
    confetti->SetActive(false);
    owl->state->Set(0, "normal_idle", true);

    constexpr float Room = 708, Largest = 1.45f;
    const auto layout = walk->Layout();
    // Each cell brings its size and one gap, and the gap after the last is taken off: 5 cells of
    // 100 with gaps of 10 measure 540.
    const Vector2 size = Vector2(layout.columns, walk->Rows.Count()) * (grid->size + grid->space) - grid->space;
    // The longer side decides. 540 is scaled by 708 / 540, about 1.31; a board of 320 would get
    // 2.21 and is held at 1.45.
    middle->localScale = Vector3(std::min(Room / std::max(size.x, size.y), Largest));
    // Half the width to the left and half the height up, which centres a grid that grows right and
    // down from its origin.
    grid->entity->localPosition = Vector3(size * Vector2(-0.5f, 0.5f), 0);
    // Must be 0 before UpdateCfg, which reports the new line at once: OnLineChanged then takes the
    // first lamp for a fresh board and plays neither sound nor tween.
    litCount = 0;
    game->UpdateCfg(layout);
}
/// "See you tomorrow" only when nothing waits tonight, and something comes tomorrow.
void LampWalkUIControl::ShowWaysOn() {
    const int known = MiniGameModule->LampWalkCount();
    later->SetActive(place + 1 < known);
    wonShow->SetActive(!MiniGameModule->HasDarkLampWalk());
    const bool isMore = known < LampWalkCfg::Instance()->ConfigList().Count();
    wonShow->FindComponent<LocalizationLabel>(true)->ChangeText(
        isMore ? Localized("明晚见", "UI_Lamp_Tomorrow") : Localized("全都亮了", "UI_Lamp_AllLit"));
}
void LampWalkUIControl::OnClickAgain() { ShowWalk(place); }
void LampWalkUIControl::CloseWindow() { LampWalkWindow::Instance()->Close(); }

void LampWalkUIControl::OnLineChanged() {
    // The former count is kept to tell a longer line from one that was cut back.
    const int before = std::exchange(litCount, game->currentItems.Count()), all = grid->EmptyCount();
    litBar->Fill(float(litCount) / float(all));
    litLabel->ChangeText(Format("{0}/{1}", litCount, all));
    walker->SetActive(litCount > 0);
    if (litCount == 0) return;
    const auto last = game->currentItems.Last();
    walker->localPosition = middle->ToLocal(last->child->Position()) + Vector3(32, -30, 0);
    // Labels and walker are up to date by now; only a line that has grown goes on. A cut from 6 to
    // 3 stops here.
    if (before == 0 || litCount <= before) return;
    ShortcutExtensions::TweenScale(last->lightItem, 0.15f, 0.6f, 1.0f);
    AudioModule->PlayEffect("Button_NormalClick");
    // LightLampWalk runs as the argument, before the first line of Celebrate, so ShowWaysOn there
    // already asks with this walk booked.
    if (litCount == all) StartRoutine(Celebrate(MiniGameModule->LightLampWalk(walk->WalkId)));
}
/// The reward is in the save already.
Routine LampWalkUIControl::Celebrate(List<Ref<ItemCount>> reward) {
    ShowWaysOn();
    confetti->SetActive(true);
    owl->state->Set(0, "act_emoji_happy", false);
    owl->state->Queue(0, "normal_idle", true);
    AudioModule->PlayEffect("Effect_Unlock");
    // Works on a copy, because another board may be shown during the pauses and would empty the
    // list under the loop. For the same reason each lamp is tested before it is used.
    for (auto& lamp : List(game->currentItems)) {
        if (lamp) ShortcutExtensions::TweenPunchScale(lamp->child, 0.4f, Vector3(1), Vector3(0.15f));
        co_await Seconds(0.04f);
    }
    for (auto& item : reward) TipsModule->ShowGetItemTips(item, rewardList->entity->Position());
}

// ---- over the town

/// The nearest one has the walk. Each lamp of a town asks this after every tap, so it only compares cells.
static Ref<CellObject> LampAtTheWell() {
    const auto middle = [](const CellObject& object) { return object.LeftDownPos() + object.Size() * 0.5f; };
    const auto well = ModuleControl::SceneBuildModule->GetCellObject(BuildingObjectId::Well);
    Ref<CellObject> nearest;
    float least = 0;
    for (auto& lamp : ModuleControl::SceneBuildModule->GetCellObjects(BuildingObjectId::Lamp)) {
        // Without a well each distance is 0, and as an equal distance does not replace the choice,
        // the first lamp has the walk.
        const float far = well ? glm::distance(middle(*lamp), middle(*well)) : 0;
        if (nearest && far >= least) continue;
        nearest = lamp;
        least = far;
    }
    return nearest;
}
void LampWalkTipUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    Listen(DayNightModule->EventCenter, DayNightEventName::DayToNight, {this, [this](bool) { UpdateState(); }});
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, &LampWalkTipUI::UpdateState});
}
bool LampWalkTipUI::UpdateIsActive() {
    // The search through the lamps stands behind the two shorter questions, so it is skipped by
    // day and when no board is dark.
    return !DayNightModule->IsDay() && MiniGameModule->HasDarkLampWalk() && ownerCellObject == LampAtTheWell() &&
           StaticBubbleTip::UpdateIsActive();
}
void LampWalkTipUI::OnClick() {
    StaticBubbleTip::OnClick();
    LampWalkWindow::Instance()->Show();
}
