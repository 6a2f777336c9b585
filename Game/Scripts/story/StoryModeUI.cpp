/*
 * Shows or hides parts of the screen by the play module's CG mode: two parts belong to it, one of
 * them only with texts below, and the third shows outside it. Two of them listen for
 * OnSetStoryMode once enabled, so that a change of mode updates them at once.
 */
#include "story/StoryModeUI.h"
#include "modules/ModuleControl.h"
#include "units/PlayModule.h"

DESCRIBE(StoryModeUI, BaseActiveEffectUI);
DESCRIBE(NotPlayingCGShow, BaseActiveEffectUI);
DESCRIBE(StoryModeShowToDownLineUI, BaseActiveEffectUI);

static const Ref<::PlayModule>& Play() { return ModuleControl::PlayModule; }

bool StoryModeUI::OnUpdateIsActive(bool) { return Play()->IsPlayCGMode(); }
bool NotPlayingCGShow::OnUpdateIsActive(bool) { return !Play()->IsPlayCGMode(); }
bool StoryModeShowToDownLineUI::OnUpdateIsActive(bool) { return Play()->IsPlayCGMode() && Play()->ShowToDownLine(); }

void StoryModeUI::OnEnable() {
    // The base goes first, then the listening starts; the weak reference doesn't keep the part
    // alive.
    BaseActiveEffectUI::OnEnable();
    Listen(Play()->PlayEventCenter, PlayEventName::OnSetStoryMode, {Weak(this), &StoryModeUI::UpdateIsActive});
}
void NotPlayingCGShow::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(Play()->PlayEventCenter, PlayEventName::OnSetStoryMode, {Weak(this), &NotPlayingCGShow::UpdateIsActive});
}
