/*
 * Changes the well's record and tells its listeners; a purchase takes its price through AddCoins,
 * too, with a negative count.
 */
#include "well/WellModule.h"
#include "well/WellDiskData.h"

SUPPLY(WellModule);
DESCRIBE(Wish, Object, text, price);
DESCRIBE(WellDiskData, BaseDiskData, coins, mood, wishes, (lastThrow));    // in brackets: not saved

constexpr int WishPrice = 10;

void WellModule::AddCoins(int count) {
    const auto data = WellDiskData();
    data->coins += count;
    data->mood = data->coins < WishPrice ? WellMood::Calm : WellMood::Merry;
    data->lastThrow = Frame::time;
    data->SetDirty();
    WellEvent->PostEvent(WellEventName::CoinsChanged, data->coins);
}

Ref<Wish> WellModule::BuyWish(const string& text) {
    if (text.empty()) throw Error("a wish needs a text");
    if (WellDiskData()->coins < WishPrice) return nullptr;
    auto wish = New<Wish>();
    wish->text = text;
    wish->price = WishPrice;
    WellDiskData()->wishes.Add(wish);
    // Comes after the wish is stored, so listeners to the event find it in the list. 12 coins
    // become 2, and the mood turns Calm.
    AddCoins(-WishPrice);
    return wish;
}
