/*
 * Carries help requests between game objects and database rows: the Load methods write an object's
 * fields into the row, and the To methods fill a newly made object from it.
 */
#include "social/HelpItems.h"

DESCRIBE(HelpUserItemCount, Object, userUId, itemId, count, helpUserUIdList);
DESCRIBE(HelpItems, Object, helpId, userUId, itemId, itemCount, helpCount, receiveCount, isComplete, isReceived, helpUserItems);
DESCRIBE(HelpItems_Ship, HelpItems, shipIndex, propIndex);

static const LCRow<LCHelpItems> rows(LCClassName::HelpItems);
static const LCRow<LCHelpItems_Ship> shipRows(LCClassName::HelpItems_Ship);

void LCHelpItems::LoadHelpItems(const Ref<HelpItems>& lcObject) { WriteFrom(*lcObject); }
// Fills an object that the caller already has, so whoever shares it sees the new values.
void LCHelpItems::SetValueToHelpItems(const Ref<HelpItems>& helpItems) const { ReadInto(*helpItems); }
Ref<HelpItems> LCHelpItems::ToHelpItems() const {
    auto items = New<HelpItems>();
    ReadInto(*items);
    return items;
}

void LCHelpItems_Ship::LoadHelpItems_Ship(const Ref<HelpItems_Ship>& lcObject) { WriteFrom(*lcObject); }
Ref<HelpItems_Ship> LCHelpItems_Ship::ToHelpItems_Ship() const {
    auto items = New<HelpItems_Ship>();
    ReadInto(*items);
    return items;
}
