#pragma once
// The engine's controls, and the label that shows the game's texts.
#include "Engine/ui/Controls.h"
#include "ui/LocalizationLabel.h"
