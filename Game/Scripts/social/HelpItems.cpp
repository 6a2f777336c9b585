#include "social/HelpItems.h"

DESCRIBE(HelpUserItemCount, Object, userUId, itemId, count, helpUserUIdList);
DESCRIBE(HelpItems, Object, helpId, userUId, itemId, itemCount, helpCount, receiveCount, isComplete, isReceived, helpUserItems);
DESCRIBE(HelpItems_Ship, HelpItems, shipIndex, propIndex);

static const LCRow<LCHelpItems> rows(LCClassName::HelpItems);
static const LCRow<LCHelpItems_Ship> shipRows(LCClassName::HelpItems_Ship);

void LCHelpItems::LoadHelpItems(const Ref<HelpItems>& lcObject) {
    helpId(lcObject->helpId);
    userUId(lcObject->userUId);
    itemId(lcObject->itemId);
    itemCount(lcObject->itemCount);
    helpCount(lcObject->helpCount);
    receiveCount(lcObject->receiveCount);
    IsComplete(lcObject->isComplete);
    IsReceived(lcObject->isReceived);
    helpUserItems(lcObject->helpUserItems);
}
void LCHelpItems::SetValueToHelpItems(const Ref<HelpItems>& helpItems) const {
    helpItems->helpId = helpId();
    helpItems->userUId = userUId();
    helpItems->itemId = itemId();
    helpItems->itemCount = itemCount();
    helpItems->helpCount = helpCount();
    helpItems->receiveCount = receiveCount();
    helpItems->isComplete = IsComplete();
    helpItems->isReceived = IsReceived();
    helpItems->helpUserItems = helpUserItems();
}
Ref<HelpItems> LCHelpItems::ToHelpItems() const {
    auto items = New<HelpItems>();
    SetValueToHelpItems(items);
    return items;
}

void LCHelpItems_Ship::LoadHelpItems_Ship(const Ref<HelpItems_Ship>& lcObject) {
    LoadHelpItems(lcObject);
    shipIndex(lcObject->shipIndex);
    propIndex(lcObject->propIndex);
}
Ref<HelpItems_Ship> LCHelpItems_Ship::ToHelpItems_Ship() const {
    auto items = New<HelpItems_Ship>();
    SetValueToHelpItems(items);
    items->shipIndex = shipIndex();
    items->propIndex = propIndex();
    return items;
}
