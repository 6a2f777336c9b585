/*
 * Fills one small picture with a product's sprite and shows its mark only when that product is
 * complete.
 */
#include "production/ProductPreview.h"
#include "ui/Graphic.h"

DESCRIBE(ProductPreviewItemUI, BaseObject, image, isCompleteActive);
DESCRIBE(ProductPreview, BaseContainer);

void ProductPreviewItemUI::SetData(const Ref<ProductPreviewData>& data) {
    image->sprite = data->sprite;
    isCompleteActive->SetActive(data->isComplete);
}
