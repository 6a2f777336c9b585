/*
 * Fills a two-row grid according to a count.
 */
#include "ui/widgets/GridUIElements.h"

DESCRIBE(GridUIElementsItem, BaseObject);
DESCRIBE(GridUIElementsContainer, BaseContainer);
DESCRIBE(GridUIElements, BaseObject, rawCount, columnCount, container);

void GridUIElements::Build(int count) {
    if (rawCount != 2 || columnCount != 0) return;
    // For 4 it makes 4 + 2 + 3 = 9 places.
    container.SetDatas(count == 0 ? List<int>() : List<int>(size_t(count + (count + 1) / 2 + 3), count));
}
