/*
 * Hides its entity during the rest state, asking again on OnChangeRestState; outside that state
 * the base class decides.
 */
#include "views/hud/RestStateNotShow.h"
#include "scene/EveningPartyModule.h"

DESCRIBE(RestStateNotShow, BaseActiveEffectUI);

void RestStateNotShow::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(EveningPartyModule->EveningPartyEvent, EveningPartyEventName::OnChangeRestState,
        {Weak(this), &RestStateNotShow::UpdateIsActive});
}
bool RestStateNotShow::OnUpdateIsActive(bool isActive) {
    return !EveningPartyModule->GetIsInRestState() && BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
