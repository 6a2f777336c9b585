/*
 * Keeps a tip's hidden and destroyed flags in step with its life, and moves a linked tip along
 * with its target.
 */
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
    // No unit clears the target too, and the tip stays where it is.
    targetTransform = unit ? unit->GetTalkTransform() : nullptr;
}
void ClickTipsUI::Update() {
    static const Vector3 OverHisEars(0, 2.3f, 0);    // a roof may be touched, a face may not
    if (targetTransform) entity->Position(targetTransform->Position() + (linkSceneUnit.Lock() ? OverHisEars : Vector3(0)));
}
