#include "util/VokRendererGroup.h"
#include "figures/SkeletonAnimation.h"

DESCRIBE(VokRendererGroup, BaseObject, colour, LockRanderGroup, canCheckRenderer, TweenDeltaAlpha, LayersAlpha, CheckRenders);

void VokRendererGroup::OnAwake() {
    BaseObject::OnAwake();
    CheckRenders();
}
void VokRendererGroup::CheckRenders() {
    if (!canCheckRenderer || LockRanderGroup) return;
    rendererList = entity->FindComponents<Renderer>().Where([](auto& one) { return one->entity->IsActiveInScene(); });
    skeletonList.Clear();
    for (auto& one : rendererList)
        if (auto figure = As<SkeletonAnimation>(one)) skeletonList.Add(figure);
    _alpha = colour.a;
}

Color VokRendererGroup::GetColor(const Ref<Renderer>& one) {
    auto picture = As<SpriteRenderer>(one);
    return picture ? picture->color : Color();
}
Color VokRendererGroup::GetColor(const Ref<SkeletonAnimation>& figure) {
    return figure && figure->skeleton ? figure->skeleton->color : Color();
}
void VokRendererGroup::SetColour(const Ref<Renderer>& one, Color value) {
    if (auto picture = As<SpriteRenderer>(one)) picture->color = value;
}
void VokRendererGroup::SetColour(const Ref<SkeletonAnimation>& figure, Color value) {
    if (!figure || !figure->skeleton) return;
    figure->skeleton->color = value;
    figure->UpdateMesh();
}
void VokRendererGroup::SetColour(Color value) {
    for (auto& one : rendererList) SetColour(one, value);
}

float VokRendererGroup::Alpha() const {
    if (!skeletonList.IsEmpty()) return GetColor(skeletonList[0]).a;
    return rendererList.IsEmpty() ? 0 : GetColor(rendererList[0]).a;
}
void VokRendererGroup::UpdateAlpha() {
    const float alpha = CalculationAlpha();
    for (auto& one : rendererList) {
        Color shown = GetColor(one);
        shown.a = alpha;
        SetColour(one, shown);
    }
    for (auto& figure : skeletonList) SetColour(figure, Color(alpha, alpha, alpha, alpha));
}
Bounds VokRendererGroup::RenderBound() const {
    if (rendererList.IsEmpty() || !rendererList[0]) return {};
    Bounds all = rendererList[0]->WorldBounds();
    for (auto& one : rendererList)
        if (one) {
            const Bounds own = one->WorldBounds();
            all.Include(own.min);
            all.Include(own.max);
        }
    return all;
}
