/*
 * Shows which building has risen from which level to which, with a sound at once and the effect a
 * second later. Open fills the labels and starts the wait; OnDisable ends it and switches the
 * effect off, so the next showing starts without it.
 */
#include "town/build/ui/BuildingLevelUpTipsWindow.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "localization/LocalizationManager.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"

DESCRIBE(BuildingLevelUpTipsUIControl, BaseObject, (param), headerLabel, buildingIcon, buildingNameLabel, lastLevelLabel,
    currentLevelLabel, effect, additionalPanel, lastAdditionalDescLabel, currentAdditionalDescLabel, OnClickConfirm);

void BuildingLevelUpTipsUIControl::OnEnable() {
    BaseObject::OnEnable();
    AudioModule->PlayEffect(AudioKey::Effect_BuildingLevelUp);
}
void BuildingLevelUpTipsUIControl::OnDisable() {
    BaseObject::OnDisable();
    // Names the same target and method as the wait in Open. Left running, it could light the
    // effect after closing, or too early in the next showing.
    BehaviorActionModule::Instance()->StopWaitDelay({Weak(this), &BuildingLevelUpTipsUIControl::ShowEffect});
    SetEffectActive(false);
}
void BuildingLevelUpTipsUIControl::Open(Ref<BuildingLevelUpTipsParam> levelUp) {
    param = levelUp;
    const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(param->buildingId);
    buildingIcon->sprite = row->GetIcon();
    buildingNameLabel->ChangeText(row->BuildingName);
    headerLabel->ChangeText(Format(Localized("{0}升级"), row->BuildingName));
    lastLevelLabel->ChangeText(Format(Localized("{0}级"), param->lastLevel));
    currentLevelLabel->ChangeText(Format(Localized("{0}级"), param->currentLevel));
    // The old description alone decides: if it is empty, the panel stays hidden even when there is
    // a new one.
    additionalPanel->SetActive(!param->lastAdditionalDesc.empty());
    lastAdditionalDescLabel->ChangeText(param->lastAdditionalDesc);
    currentAdditionalDescLabel->ChangeText(param->currentAdditionalDesc);
    BehaviorActionModule::Instance()->WaitDelay(1, {Weak(this), &BuildingLevelUpTipsUIControl::ShowEffect});
}
void BuildingLevelUpTipsUIControl::OnClickConfirm() { BuildingLevelUpTipsWindow::Instance()->Close(); }
void BuildingLevelUpTipsUIControl::SetEffectActive(bool isActive) { effect->SetActive(isActive); }
