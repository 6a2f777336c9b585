/*
 * Sizes its rectangle to the root canvas plus expandX and expandY, at the start, at enabling or in
 * each update, as excuteCondition chooses.
 */
#include "ui/layout/FullSizeFitter.h"
#include "frame/AdaptionModule.h"
#include "frame/Visitor.h"
#include "ui/Canvas.h"

DESCRIBE(FullSizeFitter, BaseObject, excuteCondition, expandX, expandY);

void FullSizeFitter::OnStart() {
    BaseObject::OnStart();
    if (excuteCondition == ExcuteCondition::onStart) UpdateSize();
}
void FullSizeFitter::OnEnable() {
    BaseObject::OnEnable();
    if (excuteCondition == ExcuteCondition::onEnable) UpdateSize();
}
void FullSizeFitter::UpdateSize() {
    if (!Visitor::Adaption) return;
    const auto own = RectTransform::Of(entity);
    const Vector2 wanted = RectTransform::Of(Visitor::Adaption->RootCanvas()->entity)->Size() + Vector2(expandX, expandY),
                  rest = wanted - own->Size();
    // Differences shorter than 0.00001 are ignored, so the check in each update seldom writes a
    // size.
    if (glm::dot(rest, rest) >= 1e-10f) own->Size(wanted);
}
