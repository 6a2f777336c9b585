/*
 * Checks that the list grows, shifts, sorts and empties places as its size changes.
 */
#include "util/BetterList.h"

TEST(BetterList, GrowsShiftsAndSorts) {
    auto list = New<BetterList<int>>();
    EXPECT_EQ(list->Pop(), 0);
    for (int i = 0; i < 33; ++i) list->Add(i);
    // The first Add makes 32 places, the 33rd finds them full and doubles them.
    EXPECT_EQ(list->buffer.Count(), 64);
    EXPECT_EQ((*list)[32], 32);

    list->Clear();
    for (int number : {3, 2, 1}) list->Add(number);
    list->Insert(0, 1);
    list->Insert(9, 4);    // beyond the end: the last one
    list->Sort([](int a, int b) { return a - b; });
    EXPECT_EQ(list->ToArray(), (List<int>{1, 1, 2, 3, 4}));
    EXPECT_TRUE(list->Remove(1));
    EXPECT_FALSE(list->Remove(9));
    EXPECT_EQ(list->Pop(), 4);
    EXPECT_EQ(List<int>(list->begin(), list->end()), (List<int>{1, 2, 3}));
    // ToArray cut the buffer to five, so place 3 still exists.
    EXPECT_EQ(list->buffer[3], 0);    // freed places are empty
}
