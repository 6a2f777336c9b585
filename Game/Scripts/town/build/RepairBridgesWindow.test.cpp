/*
 * Checks the text and colour of GetCountText for items and coins, with enough, too little and a
 * price of 0.
 */
#include "town/build/RepairBridgesWindow.h"
#include "Tests/Tests.h"
#include "items/ItemModule.h"

TEST(RepairBridges, SaysInShortWhatIsThere) {
    ModuleControl::ItemModule->AddItem("5105", 3);
    // Coins are cleared first so that exactly 40 are there. The 3 expected for the other item
    // likewise need none to be held beforehand.
    ModuleControl::ItemModule->ClearItem(ItemId::Coin);
    ModuleControl::ItemModule->AddItem(ItemId::Coin, 40);
    const struct {
        const char* item;
        int need;
        bool showsStorage;
        const char* text;
    } costs[]{{"5105", 5, true, "<color=#ed5a5a>3</color>/5"}, {"5105", 3, false, "<color=#3aca47>3</color>/3"},
        {ItemId::Coin, 30, true, "<color=#3aca47>40</color>/30"}, {ItemId::Coin, 50, false, "<color=#ed5a5a>50</color>"},
        {ItemId::Coin, 0, true, "<color=#3aca47>免费</color>"}, {ItemId::Coin, 0, false, "<color=#3aca47>免费</color>"}};
    for (auto& [item, need, showsStorage, text] : costs)
        EXPECT_EQ(RepairBridgesPropAlertSelectItemUI::GetCountText(item, need, showsStorage), text);
}
