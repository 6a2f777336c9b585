/*
 * Registers a graphic whose onClick listeners hear presses.
 */
#include "ui/widgets/ClickThroughUI.h"

DESCRIBE(ClickThroughUI, Graphic, (onClick));
