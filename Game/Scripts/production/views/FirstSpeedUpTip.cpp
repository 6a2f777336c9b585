#include "production/views/FirstSpeedUpTip.h"
#include "progress/ObjectStateModule.h"

DESCRIBE(FirstSpeedUpTip, BaseObject, speedUpType, child);

void FirstSpeedUpTip::OnEnable() {
    BaseObject::OnEnable();
    Listen(ObjectStateModule->OnChangedStateHandle, {this, [this](const string&, int) { Check(); }});
    Check();
}
void FirstSpeedUpTip::Check() { child->SetActive(!ObjectStateModule->HasMark(speedUpType)); }
