/*
 * Shows one step of a lesson: its words, the friend who says them and a hand that follows a target
 * on the screen. Texts and numbers come from the step's table row, read on waking and again each
 * time it is enabled; Init then supplies the target. A step of the page type has no hand to place
 * and opens its help page when it is enabled.
 */
#include "progress/tutorial/SubTutorial.h"
#include "config/progress/TutorialCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Screen.h"
#include "progress/TutorialModule.h"
#include "ui/Controls.h"
#include "units/IDObject.h"
#include "units/UnitModule.h"

DESCRIBE(AvatarDescTutorialPanel, BaseObject, avatar, leftArrow, rightArrow, descPanel);
DESCRIBE(SubTutorial, BaseObject, tutorialBaseId, tutorialId, description, tutorialType, index, npcId, guideFinishType,
    ignoreAnchor, (anchorTransform), (avatarDescTutorialPanel), (descLabel), (avatar), (arrow), actionIdPoint, onClickEvent,
    showArrow, tutorialArrowType);

// Mirrors position and picture and swaps the two arrows. It toggles, so a second call restores the
// first state, and it relies on exactly one arrow being active beforehand.
void AvatarDescTutorialPanel::FlipAvatar() {
    auto& head = avatar->entity;
    head->localPosition = {-head->localPosition.x, head->localPosition.y, 0};
    head->localScale.x *= -1;
    for (auto& tip : {leftArrow, rightArrow}) tip->SetActive(!tip->IsActive());
}

void SubTutorial::OnAwake() {
    BaseObject::OnAwake();
    ReadRow();
}
void SubTutorial::ReadRow() {
    // Templates are named as their rows, so the name serves as the id where none is set.
    if (tutorialId.empty()) tutorialId = Name();
    const auto row = TutorialModule->GetTutorialVO(tutorialId);
    tutorialBaseId = row->TutorialBaseId;
    description = row->Description;
    npcId = row->Npc;
    index = row->Index;
    // Other rows leave the type as the template has it.
    if (row->HasPageWindowId()) tutorialType = TutorialType::PageWindow;
}

void SubTutorial::OnEnable() {
    BaseObject::OnEnable();
    ReadRow();    // the language may be another one now
    if (descLabel) descLabel->ChangeText(description);
    ResetArrowPos();
    UpdatePageWindow();
}
/// The hint goes with its target.
void SubTutorial::LateUpdate() { ResetArrowPos(); }
void SubTutorial::UpdateHolder() {
    const auto target = GetUIPointTransform();
    if (!target || !anchorTransform || ignoreAnchor) return;
    const auto corners = target->WorldCorners();
    // Corners 0 and 2 lie opposite each other, so their mean is the centre, wherever the pivot is.
    const Vector3 middle = (corners[0] + corners[2]) * 0.5f;
    // Called every frame, so a target at rest causes no write.
    if (glm::distance(middle, anchorTransform->entity->Position()) > 1e-5f) anchorTransform->entity->Position(middle);
}

void SubTutorial::Init(const Ref<RectTransform>& target, bool showAnchorImmediate, bool ignoresAnchor) {
    if (tutorialType == TutorialType::PageWindow) return;
    // Once set, this stays set: a later Init with false does not bring the pointing back.
    ignoreAnchor |= ignoresAnchor;
    // A null target keeps the earlier anchor.
    if (target) anchor = target;
    if (descLabel) descLabel->ChangeText(description);
    if (avatar && !npcId.empty()) {
        avatar->sprite = SceneUnitCfg::Instance()->GetData(npcId)->GetIcon();
        avatar->entity->SetActive(true);
    } else if (avatarDescTutorialPanel)
        for (auto& part : {Ref<Entity>(avatarDescTutorialPanel->avatar->entity), avatarDescTutorialPanel->leftArrow,
                 avatarDescTutorialPanel->rightArrow})
            part->SetActive(false);
    if (avatarDescTutorialPanel) avatarDescTutorialPanel->descPanel->SetActive(!description.empty());
    if (anchorTransform) anchorTransform->entity->SetActive(showAnchorImmediate || target || ignoreAnchor);
    ResetArrowPos();
    OnInit();
}

/// The hand stands at the edge of its target and points inward: from below if there is no room above.
void SubTutorial::ResetArrowPos() {
    if (!arrow) return;
    arrow->SetActive(showArrow);
    const auto target = GetUIPointTransform();
    if (!target || ignoreAnchor) {
        if (ignoreAnchor) arrow->localPosition = Vector3(0);
        return;
    }
    UpdateHolder();
    constexpr float Hand = 200;
    const Vector2 half = target->Size() * 0.5f;
    const Rect onScreen = target->WorldRect();
    // Hand is in the target's own units and is scaled to the screen. A target 100 high and drawn
    // 50 high has scale 0.5, so the hand takes 100; with the top edge at 1000 on a screen 1080
    // high, 1100 is too much and the hand goes below.
    const bool isHigh = onScreen.Max().y + Hand * onScreen.height / target->Size().y > Screen::Size().y;
    // Only Top gives way like this; the other sides are taken as set.
    switch (tutorialArrowType == TutorialArrowType::Top && isHigh ? TutorialArrowType::Bottom : tutorialArrowType) {
    case TutorialArrowType::Top:
        arrow->localPosition = {0, half.y, 0};
        arrow->localRotation = {0, 0, 0};
        break;
    case TutorialArrowType::Bottom:
        arrow->localPosition = {0, -half.y, 0};
        arrow->localRotation = {0, 0, 180};
        break;
    case TutorialArrowType::Left:
        arrow->localPosition = {-half.x, 0, 0};
        arrow->localRotation = {0, 0, 90};
        break;
    case TutorialArrowType::Right:
        arrow->localPosition = {half.x, 0, 0};
        arrow->localRotation = {0, 0, -90};
        break;
    }
}

Ref<ActionPoint> SubTutorial::GetActionPoint() const {
    // No id is a normal case and gives null quietly; an id that finds nothing is logged.
    if (actionIdPoint.empty()) return nullptr;
    auto point = UnitModule->GetIdObject<ActionPoint>(actionIdPoint);
    if (!point) LogError("未找到对应Id的UI组件[ActionPoint]：{0}", actionIdPoint);
    return point;
}
// The anchor is held weakly, so this is null once the target is gone, and callers have to test it.
Ref<RectTransform> SubTutorial::GetUIPointTransform() const { return anchor.Lock(); }
Ref<Button> SubTutorial::GetButton() const {
    const auto target = GetUIPointTransform();
    return target ? target->FindComponentAbove<Button>(true) : nullptr;
}
void SubTutorial::UpdatePageWindow() {
    // Enabling alone is not enough: the page opens only if the lesson stands at this very step.
    if (tutorialType != TutorialType::PageWindow || TutorialModule->GetTutorialIndex(tutorialBaseId) != index) return;
    TutorialModule->OpenWindowInTutorial(tutorialBaseId, TutorialModule->GetTutorialVO(tutorialId)->PageWindowId,
        {Weak(this), [this] { entity->SetActive(false); }});
}
