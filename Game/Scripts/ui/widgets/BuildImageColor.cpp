/*
 * Samples a gradient into a list of colours and hands them to a container that shows one picture
 * for each.
 */
#include "ui/widgets/BuildImageColor.h"
#include "ui/Graphic.h"

DESCRIBE(BuildImageColorItem, BaseObject);
DESCRIBE(BuildImageColorContainer, BaseContainer);
DESCRIBE(BuildImageColor, BaseObject, buildImageColorContainer, colorGrading, buildCount, remainCache, BuildImage);

void BuildImageColorItem::SetData(Color color) { GetComponent<Image>()->color = color; }

void BuildImageColor::BuildImage() {
    List<Color> colors;
    // Samples the middle of each stretch: 10 pictures take 0.05, 0.15 and so on up to 0.95.
    for (int i = 0; i < buildCount; ++i) colors.Add(colorGrading.Evaluate((float(i) + 0.5f) / float(buildCount)));
    if (remainCache) colorCache = colors;
    SetInitColor(colors);
}
void BuildImageColor::SetInitColor(const List<Color>& colors) {
    buildImageColorContainer.SetDatas(colors.IsEmpty() && remainCache ? colorCache : colors);
}
