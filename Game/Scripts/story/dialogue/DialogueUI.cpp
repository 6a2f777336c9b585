/*
 * Draws the panel of a talk: the speaker's head, name and colours, and the bubble that stands by
 * him. The base class runs the talk and calls in here when a line starts and when the marker has
 * been set to a point. A starting line picks and fills a head, then the bubble takes the look of
 * speech or thought. A new point decides on which side of the marker the bubble lies, and then
 * both are pushed back into view. Colours come from a shared settings object with defaults for
 * unlisted speakers.
 */
#include "story/dialogue/DialogueUI.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Camera.h"
#include "graphics/Material.h"
#include "graphics/Screen.h"
#include "scene/CameraModule.h"
#include "story/DialogueData.h"
#include "story/dialogue/PlayTextUI.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/RectTransform.h"
#include "ui/lists/GameSelectUI.h"

DESCRIBE(DialogueUI, BaseTextSceneModule, headUI);
DESCRIBE(DialogueUIV2, DialogueUI, rotateTransform, pointTransform, talkBG, mindBG, tip, thought, (skip));
DESCRIBE(DialogueHeadUI, TextUI, showName, (showPlay), (nameBgImg));
DESCRIBE(DialogueNameColorMap, Object, sceneUnitId, nameTextColor, nameBgColor);
DESCRIBE(DialogueNameColorSO, BaseScriptableObject, defaultBgColor, defaultTextColor, DialogueNameColorMap);

// ---- heads

void DialogueUI::OnShowIng(const Ref<DialogueData>& dialogue, const Action<>& closed) {
    BaseTextSceneModule::OnShowIng(dialogue, closed);
    // Asked after the base call: if a line is being typed by now, its speaker's head must stay.
    if (!textUI->IsPlaying())
        for (auto& head : headUI) head->ShowNull();
}
void DialogueUI::OnStartShowTextHandle() {
    const string named = Dialogue() ? Dialogue()->SceneUnitId : string();
    SelectHead(0, named.empty() ? followedUnitId : named);    // by the fire any guest may say a line
}

void DialogueUI::SelectHead(int index, const string& unitId) {
    for (int i = 0; i < headUI.Count(); ++i) {
        auto& head = headUI[i];
        // This only lights or dims the head. Whether it is seen at all is decided by the image and
        // name set below, so a former speaker stays in view, greyed.
        head->SetActive(i == index);
        const bool isAll = unitId == DialogueObjectId::All;
        if (i == index || isAll) head->SetHeadData(unitId);    // the island stands for all
        // The name comes after the head data, which has filled the same text with the head's own
        // name.
        if (isAll) head->SetText(Localized("全员"), {});
        else if (i == index)
            head->SetText(unitId.empty() ? string() : SceneUnitCfg::Instance()->GetData(unitId)->SceneUnitName, unitId);
    }
    OnSelectHead(index, unitId);
}
void DialogueUI::OnAxisMoveHandle(bool, bool, bool up, bool down) {
    if (!selectDataUI->IsOpen()) return;
    if (up) selectDataUI->LoopIndex(selectDataUI->GetSelectIndex() - 1);
    if (down) selectDataUI->LoopIndex(selectDataUI->GetSelectIndex() + 1);
}

void DialogueHeadUI::SetActive(bool isLit) {
    showName->SetActive(isLit);
    if (showPlay) showPlay->Play(isLit);
    SetImageColor(isLit ? Color(1, 1, 1, 1) : Color(0.67f, 0.67f, 0.67f, 1));
}
void DialogueHeadUI::SetData(const Ref<Sprite>& headImage, const string& headName) {
    SetData(headImage);
    SetData(headName);
    // The size is taken from the sprite, so the sprite has to be set first.
    imageUI->SetNativeSize();
}
void DialogueHeadUI::SetHeadData(const string& id) {
    auto speakers = DialogueObjectCfg::Instance();
    const string effect = id.empty() ? string() : speakers->GetData(id)->HeadImageEffect;
    // Set back to null where there is no effect, or the head would keep the material of the one
    // who spoke before.
    imageUI->material = effect.empty() ? nullptr : Load<Material>("Head_" + effect);
    SetData(speakers->GetHeadImage(id), speakers->GetHeadName(id));
    entity->SetActive(!id.empty());
}
void DialogueHeadUI::SetText(const string& sceneUnitName, const string& sceneUnitId) {
    const auto colors = DialogueNameColorSO::Instance();
    SetData(sceneUnitName);
    SetTextColor(colors->GetNameTextColor(sceneUnitId));
    if (nameBgImg) nameBgImg->color = colors->GetNameBgColor(sceneUnitId);
    entity->SetActive(!sceneUnitName.empty());
}

// ---- the bubble

void DialogueUIV2::OnEnable() {
    DialogueUI::OnEnable();
    textUI->SetTextSpeed(100);
}
void DialogueUIV2::OnShowIng(const Ref<DialogueData>& dialogue, const Action<>& closed) {
    DialogueUI::OnShowIng(dialogue, closed);
    ShowKind();
}
void DialogueUIV2::OnStartShowTextHandle() {
    DialogueUI::OnStartShowTextHandle();
    ShowKind();    // a thought may follow something said
}
void DialogueUIV2::ShowKind() {
    if (!Dialogue()) return;
    // A line of any kind other than these two gets neither background, but still the tip.
    talkBG->SetActive(Dialogue()->dialogueType == DialogueType::Talk);
    const bool isThought = Dialogue()->dialogueType == DialogueType::Mind;
    mindBG->SetActive(isThought);
    thought->SetActive(isThought);
    tip->SetActive(!isThought);
}
// All together have no single place to point at, so the pointer is hidden.
void DialogueUIV2::OnSelectHead(int, const string& unitId) { rotateTransform->SetActive(unitId != DialogueObjectId::All); }

// Places are judged as shares of the screen. A speaker at 0.3 across and 0.9 up is high and to the
// left: the bubble hangs 128 below the marker, moved 72 to the right, with the pointer turned
// over. At 0.5 up it would stand 60 above him, not moved aside.
void DialogueUIV2::OnSetToTargetPoint(Vector3 point) {
    const Vector2 share = Vector2(CameraModule->MainCamera()->WorldToScreen(point)) / Screen::Size();
    const bool isHigh = share.y > 0.8f;
    const float aside = share.x < 0.4f ? (isHigh ? 72.0f : 0.0f) : share.x > 0.6f ? -72.0f : 0.0f;
    pointTransform->Pivot({0.5f, isHigh ? 1.0f : 0.0f});
    pointTransform->AnchoredPosition({aside, isHigh ? -128.0f : 60.0f});
    rotateTransform->localPosition = {aside / -10, isHigh ? -128.0f : 40.0f, 0};
    rotateTransform->localRotation = {0, 0, isHigh ? -90.0f : 90.0f};
    // Has to come last, since it reads the pivot and position set above.
    KeepOnScreen(aside);
}
void DialogueUIV2::SetToDefaultPoint() {
    DialogueUI::SetToDefaultPoint();
    pointTransform->Pivot({0.5f, 0});
    pointTransform->AnchoredPosition({0, 60});
}
/// Who speaks may stand at the rim or beyond it: his words stay in view, above the answers.
void DialogueUIV2::KeepOnScreen(float aside) {
    static constexpr float Margin = 24, Portrait = 90, Cheek = 52,
                           Corner = 60;    // the portrait stands over the bubble's upper left corner
    const Vector2 half = RectTransform::Of(entity)->Size() / 2.0f, bubble = pointTransform->Size();
    // A reference: the clamps below move the marker itself.
    auto& place = setPointToTarget->localPosition;
    place.x = glm::clamp(
        place.x, Margin + Cheek + Corner - half.x, half.x - Margin - Corner);    // the tip stays between the round corners
    // With a half width of 540 and a bubble of 800, sideways is 116 and the middle stays within
    // -64 and 116, which leaves 24 free on the right and 76 on the left for the portrait. The
    // lower bound of Cheek / 2 keeps the clamp's limits in order when the bubble is too wide.
    const float sideways = std::max(half.x - Margin - bubble.x / 2, Cheek / 2), x = place.x + aside,
                middle = glm::clamp(x, Cheek - sideways, sideways);
    const auto topOf = [](const Ref<RectTransform>& part) { return part->entity->localPosition.y + part->Rect().Max().y - 40; };
    float floor = -half.y;
    if (selectDataUI->IsOpen()) floor = topOf(RectTransform::Of(selectDataUI->entity));
    else if (skip && middle + bubble.x / 2 > skip->entity->localPosition.x + skip->Rect().x) floor = topOf(skip);
    // A hanging bubble lies below the marker, so the marker may go up to the edge. A standing one
    // needs room above: with a half height of 960 and a bubble of 300, 960 - 90 - 300 - 60 leaves
    // 510.
    const float ceiling =
        pointTransform->Pivot().y > 0 ? half.y : half.y - Portrait - bubble.y - pointTransform->AnchoredPosition().y;
    // If there is too little room, the floor wins and the answers stay uncovered.
    place.y = glm::clamp(place.y, floor, std::max(floor, ceiling));
    // Slides only the bubble, by as much as its middle was clamped; the marker and its pointer
    // stay with the speaker.
    pointTransform->AnchoredPosition({aside + middle - x, pointTransform->AnchoredPosition().y});
}

// ---- colours

Ref<DialogueNameColorSO> DialogueNameColorSO::Instance() { return SettingsOf<DialogueNameColorSO>("Config/DialogueNameColorSO"); }
// The first entry that lists the id counts; null sends the callers to the defaults.
Ref<DialogueNameColorMap> DialogueNameColorSO::Find(const string& id) const {
    return DialogueNameColorMap.Find([&](auto& map) { return map->sceneUnitId.Contains(id); });
}
Color DialogueNameColorSO::GetNameTextColor(const string& id) const {
    const auto map = Find(id);
    return map ? map->nameTextColor : defaultTextColor;
}
Color DialogueNameColorSO::GetNameBgColor(const string& id) const {
    const auto map = Find(id);
    return map ? map->nameBgColor : defaultBgColor;
}
// Only reports units without an entry, so that a forgotten colour is noticed; nothing is changed.
void DialogueNameColorSO::CheckEffective() const {
    for (auto& unit : SceneUnitCfg::Instance()->ConfigList())
        if (!Find(unit->SceneUnitId)) Log("{0} :未配置对应的对话框颜色数据，使用默认", unit->SceneUnitName);
}
