#pragma once
#include "ui/LocalizationLabel.h"

struct Image;

/// An item's icon inside a text, a little higher than its letters: "<Icon=Item#5001>".
struct IconLaberPrefab : BaseLaberPrefab {
    void LoadData(const List<string>& values, float fontSize) override;
    Ref<Image> Icon;
};
