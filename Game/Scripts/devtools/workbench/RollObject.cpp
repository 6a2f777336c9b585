/*
 * Rolls a column by moving its parent towards moveToPosi, while items that leave one end are put
 * back at the other. The chosen index is worked out from the target, not from the present place,
 * so it runs ahead of what is seen. Changes go out through OnRollObjectEvent, which is passed on
 * to rollObjectEvent while the component is enabled.
 */
#include "devtools/workbench/RollObject.h"
#include "util/GameUtils.h"

DESCRIBE(RollObject, Component, index, spacing, (bg), bgReSetSize, digiParent, (rollObjectEvent), Next, Last);

void RollObject::Start() {
    digiParent->localPosition = moveToPosi = Vector3(0);
    digiList = digiParent->Children();
    for (int i = 0; i < digiList.Count(); ++i) digiList[i]->localPosition = {-0.08f, spacing * float(i - 1), 0};
    SetIndex(index);
}
void RollObject::OnEnable() { OnRollObjectEvent += {this, &RollObject::Forward}; }
void RollObject::OnDisable() { OnRollObjectEvent -= {this, &RollObject::Forward}; }

void RollObject::Update() {
    auto& place = digiParent->localPosition;
    // The clamp keeps a long frame from overshooting the target.
    place = Lerp(place, moveToPosi, Clamp01(Frame::deltaTime * 10));
    if (bg) bg->localPosition = {0, std::fmod(place.y, float(bgReSetSize)), 0.05f};
    UpdateItemPosition();
}

void RollObject::SetIndex(int value) {
    index = value;
    // Item 3 lies at 2 spacings and the column goes to -1, so the item stands at 1, one above the
    // middle.
    digiParent->localPosition = moveToPosi = {0, float(2 - index) * spacing, 0};
    UpdateItemPosition();
}
void RollObject::UpdateItemPosition() {
    const float length = spacing * float(digiList.Count()), middle = digiParent->localPosition.y;
    for (auto& item : digiList) {
        float& y = item->localPosition.y;
        // With ten items at spacing 1, one below -5 moves up by 10.
        if (y + middle < -length / 2) y += length;
        else if (y + middle > length / 2) y -= length;
    }
    // Turns the target back into an index. Sums of floats may leave 2.9999, which has to count as
    // 3.
    const float place = 2 - moveToPosi.y / spacing, whole = std::nearbyint(place);
    SetIndexData(ToInt(std::abs(place - whole) < 0.001f ? whole : place));
}
RollObjectState RollObject::RollObjectStateing() const {
    return index == digiList.Count() - 1 ? RollObjectState::Max : index == 0 ? RollObjectState::Min : RollObjectState::Normal;
}
void RollObject::SetIndexData(int i) {
    const int last = digiList.Count() - 1;
    i = GameUtils::LoopIndex(i, digiList.Count());
    if (i == index) return;
    const bool isBack = index == 0 && i == last, isOn = i == 0 && index == last;
    // From the last to the first counts as Next, and the reverse as Last. Listeners still see the
    // old index.
    OnRollObjectEvent(!isBack && (isOn || index < i) ? RollObjectEventType::Next : RollObjectEventType::Last);
    index = i;
}
void RollObject::OnEnd() {
    // Halves go up, below zero too: -2.5 becomes -2. The index is settled before End is sent.
    moveToPosi.y = std::floor(moveToPosi.y / spacing + 0.5f) * spacing;
    UpdateItemPosition();
    OnRollObjectEvent(RollObjectEventType::End);
}
