#pragma once
// The engine's controls, and the label that shows the game's texts.
#include "ui/BasicControls.h"
#include "ui/LocalizationLabel.h"
