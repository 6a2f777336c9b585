/*
 * Fills a progress bar so that its end matches evenly spaced nodes, measured from the layout.
 */
#include "ui/widgets/GeneralProgressBarUI.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"
#include "ui/RectTransform.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(GeneralProgressBarUI, BaseObject, bar, (valueList), (currentValue), layout, nodePrefab);

void GeneralProgressBarUI::SetFirstNodeRatio() {
    const bool isRow = layout->kind == LayoutKind::Row;
    const float node = isRow ? nodePrefab->SizeDelta().x : nodePrefab->SizeDelta().y,
                before = isRow ? layout->Margins().left : layout->Margins().top;
    // Node 100, left margin 10 and spacing 20 give (50 + 10) / 120 = 0.5. A step of 0 or less
    // cannot divide, so it counts as 1.
    firstNodeWeight = node + layout->spacing > 0 ? (node * 0.5f + before) / (node + layout->spacing) : 1;
}
float GeneralProgressBarUI::CalculateFillAmount(const List<int>& values, int current, float firstNodeRatio) {
    return UIExtensionModule::CalculateFillAmountByValue(values, current, firstNodeRatio);
}
void GeneralProgressBarUI::BuildBar(const List<int>& values, int current) {
    // Measured first, as the fill depends on it.
    SetFirstNodeRatio();
    bar->fill = CalculateFillAmount(values, current, firstNodeWeight);
}
