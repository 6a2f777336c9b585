/*
 * Registers the module through SUPPLY; its one method stands in the header.
 */
#include "online/AntiCheatingModule.h"

SUPPLY(AntiCheatingModule);
