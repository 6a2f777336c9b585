/*
 * Checks that bytes survive the way to letters and back, and that malformed texts give nothing.
 */
#include <gtest/gtest.h>
#include "net/Base64.h"

TEST(Base64, ReadsWhatItWroteInEveryDress) {
    const string all("\0\xfb\xff\x80 text", 9);
    EXPECT_EQ(ToBase64(all), "APv/gCB0ZXh0");
    // Lengths 0 to 9 cover each possible padding.
    for (size_t length = 0; length <= all.size(); ++length)
        EXPECT_EQ(FromBase64(ToBase64(all.substr(0, length))), all.substr(0, length)) << length;
    EXPECT_EQ(FromBase64("APv_gCB0ZXh0\n"), all);
    EXPECT_EQ(FromBase64("APv_gA"), all.substr(0, 4));
    for (auto wrong : {"A", "AP v", "AP=v", "小雷"}) EXPECT_FALSE(FromBase64(wrong)) << wrong;
}
