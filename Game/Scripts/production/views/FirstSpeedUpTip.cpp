#include "production/views/FirstSpeedUpTip.h"
#include "config/items/ItemCfg.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"

DESCRIBE(FirstSpeedUpTip, BaseObject, speedUpType, child);

void FirstSpeedUpTip::OnEnable() {
    BaseObject::OnEnable();
    Listen(ObjectStateModule->OnChangedStateHandle, {this, [this](const string&, int) { Check(); }});
    Check();
}
/// Without a sandglass it would call him to a closed door.
void FirstSpeedUpTip::Check() {
    child->SetActive(!ObjectStateModule->HasMark(speedUpType) && SLGModule->GetItemFloatValue(ItemId::JumpTime) > 0);
}
