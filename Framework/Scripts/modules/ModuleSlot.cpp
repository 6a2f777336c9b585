#include "modules/ModuleSlot.h"

void SlotRow::Fill() {
    isFilled = true;    // first: those that are still empty read as none meanwhile
    for (auto* slot = first; slot; slot = slot->next) Guard([&] { slot->Fill(); });
}
