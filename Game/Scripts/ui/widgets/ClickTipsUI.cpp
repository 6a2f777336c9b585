#include "ui/widgets/ClickTipsUI.h"
#include "units/SceneUnit.h"

DESCRIBE(BaseClickTips, BaseObject);
DESCRIBE(ClickTipsUI, BaseClickTips, (targetTransform));

void BaseClickTips::OnEnable() {
    BaseObject::OnEnable();
    isHide = false;
}
void BaseClickTips::OnDisable() {
    BaseObject::OnDisable();
    isHide = true;
}
void BaseClickTips::OnDestroy() {
    isDestroy = true;
    BaseObject::OnDestroy();
}

void ClickTipsUI::LinkUnit(const Ref<SceneUnit>& unit) {
    linkSceneUnit = unit;
    targetTransform = unit->GetTalkTransform();
}
void ClickTipsUI::Update() { if (targetTransform) entity->Position(targetTransform->Position()); }
