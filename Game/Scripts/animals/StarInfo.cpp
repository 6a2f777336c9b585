/*
 * Colours the first starLevel images as lit and the rest as default, looking the images up only
 * once.
 */
#include "animals/StarInfo.h"
#include "ui/Graphic.h"

DESCRIBE(StarInfo, BaseObject, startLightUpColor, startDefaultColor);

void StarInfo::UpdateStarInfo(int starLevel) {
    if (startCount.IsEmpty()) startCount = entity->FindComponents<Image>(true);
    for (int i = 0; i < startCount.Count(); ++i) startCount[i]->color = i < starLevel ? startLightUpColor : startDefaultColor;
}
