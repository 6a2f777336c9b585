#include "ui/widgets/VokCanvasGroup.h"
#include "figures/SkeletonGraphic.h"
#include "ui/Canvas.h"

DESCRIBE(VokCanvasGroup, BaseObject, (Alpha), SetAlpha);

void VokCanvasGroup::SetAlpha(float alpha) {
    currentAlpha = alpha;
    // The parts of a figure overlap: it fades by its own colour, and no group may fade it once more
    for (auto& figure : entity->FindComponents<SkeletonGraphic>(true)) {
        auto own = figure->GetOrAdd<CanvasGroup>();
        own->ignoreParentGroups = own->interactable = true;
        figure->color.a = alpha;
    }
    if (auto group = entity->FindComponent<CanvasGroup>(true)) group->alpha = alpha;
}
