/*
 * Ties optional tweens to the life of an entry: one as it is loaded, one as its chosen state
 * changes, one while it is pressed. A tween that isn't set is skipped.
 */
#include "ui/lists/PlaySelectItemUI.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"

DESCRIBE(PlaySelectItemUI, SelectItemUI, (changePlay), (showPlay), (pointDownPlay), showPlayDelay);

void PlaySelectItemUI::OnStart() {
    SelectItemUI::OnStart();
    if (!pointDownPlay) return;
    AddEventTrigger(PointerKind::Down, {Weak(this), [this](Ref<PointerEvent>) { pointDownPlay->PlayForward(); }});
    AddEventTrigger(PointerKind::Up, {Weak(this), [this](Ref<PointerEvent>) { pointDownPlay->PlayReverse(); }});
    pointDownPlay->SetupToBeginning();
}
void PlaySelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    if (!showPlay) return;
    // The delay grows with the index: at 0.1, entry 3 starts after 0.3.
    if (showPlayDelay > 0) showPlay->SetTweenDelay(showPlayDelay * float(index));
    showPlay->SetupToBeginning();
    showPlay->PlayForward();
}
void PlaySelectItemUI::OnChangeSelectState(bool isSelected) {
    SelectItemUI::OnChangeSelectState(isSelected);
    if (changePlay) changePlay->Play(isSelected);
}
