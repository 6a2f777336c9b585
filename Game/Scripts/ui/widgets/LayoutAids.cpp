/*
 * Helps templates with their layout: one component rebuilds what is below it when enabled and when
 * a label changes, another takes its size from a shared table by type. Where rebuilding components
 * are nested, a call on an inner one returns early, and the outermost runs CheckLayout for the
 * active ones below and then for itself.
 */
#include "ui/widgets/LayoutAids.h"
#include "flow/BehaviorActionModule.h"
#include "ui/RectTransform.h"
#include "ui/UIExtensionModule.h"
#include "util/VokTool.h"

DESCRIBE(EnableForceRebuildLayout, BaseObject, waitOneFrame);
DESCRIBE(LockUIScale, Component, scale);
DESCRIBE(RectSetData, Object, rectType, rectSize);
DESCRIBE(RectSetByTypeConfig, BaseScriptableObject, rectSetDatas);
DESCRIBE(RectSetByType, BaseObject, rectType);

void EnableForceRebuildLayout::OnEnable() {
    BaseObject::OnEnable();
    ForceRebuildLayoutImmediate();
    Listen(UIExtensionModule->UIEvent, UIEventName::OnLocalizationLabelChanged,
        {Weak(this), &EnableForceRebuildLayout::ForceRebuildLayoutImmediate});
}
void EnableForceRebuildLayout::ForceRebuildLayoutImmediate() {
    const auto parent = entity->Parent();
    if (parent && parent->FindComponentAbove<EnableForceRebuildLayout>(true)) return;
    for (auto& below : entity->FindComponents<EnableForceRebuildLayout>())
        if (below.Get() != this && below->IsActiveAndEnabled()) below->CheckLayout();
    CheckLayout();    // the outermost last
}
void EnableForceRebuildLayout::CheckLayout() {
    if (!waitOneFrame) return VokTool::ForceRebuildLayoutImmediate(entity);
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        // A frame later the object may have been switched off, so this is asked again; the weak
        // reference covers its being gone.
        if (IsActiveAndEnabled()) VokTool::ForceRebuildLayoutImmediate(entity);
    }});
}

Ref<RectSetByTypeConfig> RectSetByTypeConfig::Instance() { return SettingsOf<RectSetByTypeConfig>("Config/RectSetByTypeConfig"); }
Vector2 RectSetByTypeConfig::GetRectSizeByType(RectType type) const {
    const auto row = rectSetDatas.Find([=](auto& one) { return one->rectType == type; });
    // A type without a row yields 0 by 0; HasRectSizeByType tells that from a row whose size is
    // zero.
    return row ? row->rectSize : Vector2(0);
}
void RectSetByType::OnStart() {
    BaseObject::OnStart();
    OnRectTypeChanged();
}
void RectSetByType::OnRectTypeChanged() {
    // None leaves the size from the template as it is.
    if (rectType != RectType::None)
        RectTransform::Of(entity)->SizeDelta(RectSetByTypeConfig::Instance()->GetRectSizeByType(rectType));
}
