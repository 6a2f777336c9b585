/*
 * Packs and unpacks an empty, a tiny and a long repetitive text, then damages the packed form in
 * several ways.
 */
#include "net/Gzip.h"
#include <gtest/gtest.h>

TEST(Gzip, GivesBackWhatWasPackedOrNothing) {
    string town;
    for (int i = 0; i < 2000; ++i) town += Format("{\"id\":\"Ground\",\"x\":{0}},面包", i);
    for (auto& text : {string(), string("x"), town}) EXPECT_EQ(Gzip::Unpack(Gzip::Pack(text)), text);
    const string packed = Gzip::Pack(town);
    EXPECT_LT(packed.size(), town.size() / 5);

    string flipped = packed, boasting = packed, modest = packed;
    flipped[packed.size() / 2] ^= 1;
    boasting.back() = '\x7f';    // it says that it is much longer
    // The second lowest byte of the size: too little is promised now, and inflating runs out of
    // room.
    modest[packed.size() - 3] = 1;
    for (auto& damaged : {flipped, boasting, modest, packed.substr(0, packed.size() / 2), string("\x1f\x8b"), town})
        EXPECT_FALSE(Gzip::Unpack(damaged));
}
