/*
 * Tests signing in through the calls a client makes, against a town that keeps its files in a
 * folder of the test. Meet gives a player with an account and a token, Nobody a caller without
 * either, at a chosen address if need be. Pass moves the clock, so limits and lifetimes end
 * without waiting. Many expected numbers follow from the constants and Tries in Accounts, and have
 * to change with them.
 */
#include "Log.h"
#include "Visitors.test.h"
#include <fstream>

struct SigningIn : TownTest {};

TEST_F(SigningIn, TheLaterSignInEndsTheEarlierOne) {
    // The copy keeps the first token, while SignIn gives a new one to russet alone.
    auto russet = Meet("russet01"), thief = russet;
    SignIn(russet);
    auto reply = thief.Ask("/wendle/user/getAccountInfo", nullptr);
    EXPECT_EQ(reply.status, 401);
    EXPECT_EQ(TextOf(json::parse(reply.body).as_object(), "code"), "450");
    EXPECT_EQ(russet.Code("/wendle/user/getAccountInfo"), "200");
}

TEST_F(SigningIn, TokensEndAMonthAfterTheirLastUse) {
    auto russet = Meet("russet01");
    // Eight weeks are well past the 30 days, so the token lasts only because each call moves its
    // last use.
    for (int week = 0; week < 8; ++week) {
        Pass(7 * Clock::Day);
        EXPECT_EQ(russet.Code("/wendle/user/getAccountInfo"), "200");
    }
    // One day more than a token lives without use.
    Pass(31 * Clock::Day);
    EXPECT_EQ(russet.Ask("/wendle/user/getAccountInfo", nullptr).status, 401);
    EXPECT_EQ(russet.Code("/wendle/getUserInfoByToken", {{"token", russet.token}}), "720");
    russet.token = "made-up";
    EXPECT_EQ(russet.Code("/wendle/user/getAccountInfo"), "720");
    EXPECT_EQ(russet.Code("/cloud-storage/common/server/getServerTimestamp"), "200") << "a stale token does not matter there";
}

TEST_F(SigningIn, WrongPasswordsAreRefusedUnheardAfterSome) {
    auto russet = Meet("russet01");
    auto thief = Nobody("127.9.9.9");
    auto guess = [&](const char* password) {
        // The capital letter is intended: sign-in and limits treat both spellings as one name.
        return thief.Code("/wendle/playerLogin", {{"account", "Russet01"}, {"password", password}});
    };
    // Five failures fill the count for this address and name, so the next try is refused before
    // its password is looked at.
    for (int i = 0; i < 5; ++i) EXPECT_EQ(guess("password_2"), "401");
    EXPECT_EQ(guess("password_1"), "429") << "now not even the right one counts";
    // The count covers five minutes, so after six the right password is heard again.
    Pass(6 * Clock::Minute);
    EXPECT_EQ(guess("password_1"), "200");
    // Many names from one address stop as well, and so do calls that only cost us hashes.
    int refused = 0;
    // Each name is new, so only the limits of the address apply. It may fail 50 times, which
    // leaves about 20 of 70 refused; 15 allows some play.
    for (int i = 0; i < 70; ++i)
        refused += thief.Code("/wendle/playerLogin", {{"account", "nobody" + std::to_string(i)}, {"password", "x"}}) == "429";
    EXPECT_GE(refused, 15);
}

TEST_F(SigningIn, ManyAddressesOfOneComputerHelpNobody) {
    auto russet = Meet("russet01");
    auto guess = [&](const string& address, const char* password) {
        return Nobody(address).Code("/wendle/playerLogin", {{"account", "russet01"}, {"password", password}});
    };
    int heard = 0;
    // Each address guesses once and never reaches its own limit of five. What stops them is the
    // count of 20 that strangers share for one name.
    for (int i = 0; i < 40; ++i) heard += guess("10.0.0." + std::to_string(i), "password_2") == "401";
    EXPECT_EQ(heard, 20) << "all strangers together";
    EXPECT_EQ(guess(russet.address, "password_1"), "200") << "she herself comes in where she always plays";

    // From here the local addresses are expected to count as one computer, so the limit of five
    // per computer and name comes first.
    Limits::isEachLocalAddressAnother = false;
    // Strangers' failures are kept for an hour, so two hours clear them.
    Pass(2 * 60 * Clock::Minute);
    heard = 0;
    for (int i = 0; i < 40; ++i) heard += guess("127.9.1." + std::to_string(i), "password_2") == "401";
    EXPECT_EQ(heard, 5);
    heard = 0;
    // The name is taken, so a call that is heard gets 409. After 20 questions in ten minutes the
    // limit answers instead, and the caller learns nothing about the name.
    for (int i = 0; i < 40; ++i)
        heard += Nobody("127.9.2." + std::to_string(i))
                     .Code("/wendle/register", {{"account", "russet01"}, {"password", "password_1"}}) == "409";
    EXPECT_EQ(heard, 20) << "nor can names be found out";
}

TEST_F(SigningIn, WhoSignsOutLeavesNoTokenBehind) {
    auto russet = Meet("russet01");
    EXPECT_EQ(russet.Code("/wendle/logout", json::object()), "200");
    EXPECT_EQ(russet.Ask("/wendle/user/getAccountInfo", nullptr).status, 401);
    // Signing out ends the session, not the account: the password still opens a new one.
    SignIn(russet);
    EXPECT_EQ(russet.Code("/wendle/user/getAccountInfo"), "200");
}

TEST_F(SigningIn, OldHashesAreRenewed) {
    auto russet = Meet("russet01");
    auto hash = [&] {
        // Opens the file on its own, to see what is really stored.
        Database accounts(folder.path + "/accounts.db");
        return TextOf(accounts.ReadOne("SELECT hash FROM Accounts WHERE name = 'russet01'"));
    };
    // One lane gives a bare hash, without a number and "$" in front.
    EXPECT_EQ(hash().size(), 64u);
    // The password must first match the old hash of one lane; only then is the one of two lanes
    // stored.
    Secrets::lanes = 2;
    SignIn(russet);
    EXPECT_TRUE(hash().starts_with("2$"));
    // Signing in once more shows that the renewed salt and hash belong together.
    SignIn(russet);
    EXPECT_FALSE(russet.token.empty());
}

TEST_F(SigningIn, FormsAreChecked) {
    // Must exist first, as RUSSET01 below is refused only because this name is taken.
    Meet("russet01");
    struct {
        // Each row is meant to break one rule: names too short, with wrong characters, taken,
        // reserved or like an id, a short password, a bad phone, and last a good phone with a code
        // that was never sent.
        const char *account, *password, *phone, *code;
    } cases[] = {{"russ", "password_1", "", ""}, {"russet 01", "password_1", "", ""}, {"russet'--", "password_1", "", ""},
        {"russet02", "short", "", ""}, {"RUSSET01", "password_1", "", ""}, {"GM001", "password_1", "", ""},
        {"019de143a54b", "password_1", "", ""},    // the id of another player
        {"Operator", "password_1", "", ""}, {"russet02", "password_1", "12345", ""},
        {"russet02", "password_1", "13800000000", "123456"}};
    for (auto& [account, password, phone, code] : cases)
        EXPECT_NE(Nobody().Code(
                      "/wendle/register", {{"account", account}, {"password", password}, {"phone", phone}, {"captcha", code}}),
            "200")
            << account << phone;
}

TEST_F(SigningIn, CodesAreGuessedInVain) {
    auto russet = Meet("russet01");
    const char* phone = "13800000000";
    // Returns the code only to a caller on the host's machine; others get an empty text.
    auto send = [&](const Player& who) { return TextOf(who.Say("/wendle/sendSms", {{"phone", phone}}), "data"); };
    auto take = [&](const Player& who, const string& code) {
        return TextOf(
            json::parse(who.Ask("/wendle/updatePhone", nullptr, "POST", "captcha=" + code + "&phone=" + phone).body).as_object(),
            "code");
    };
    // Picks a code that surely differs from the real one, even if that happens to be all zeros.
    auto wrong = [](const string& code) { return code == "000000" ? "111111" : "000000"; };
    auto code = send(russet);
    EXPECT_EQ(send(Nobody("192.168.1.9")), "") << "another machine does not read it in the reply";
    // More than the five tries that erase a code, but they hit only the code of this other
    // address.
    for (int i = 0; i < 6; ++i) EXPECT_NE(take(Nobody("192.168.1.9"), wrong(code)), "200");
    // The code is right, but no account has the phone yet: 404 instead of 400 shows that it was
    // still valid. It is now spent, so the next step asks for another.
    EXPECT_EQ(Nobody(russet.address).Code("/wendle/loginByPhone", {{"phone", phone}, {"captcha", code}}), "404")
        << "strangers can't spoil hers";
    code = send(russet);
    ASSERT_EQ(code.size(), 6u);
    // The fifth wrong try erases the code, so the right one comes too late.
    for (int i = 0; i < 5; ++i) EXPECT_NE(take(russet, wrong(code)), "200");
    EXPECT_NE(take(russet, code), "200") << "five tries";
    code = send(russet);
    // A minute longer than a code lives.
    Pass(6 * Clock::Minute);
    EXPECT_NE(take(russet, code), "200") << "five minutes";
    code = send(russet);
    EXPECT_EQ(take(russet, code), "200");
    EXPECT_NE(take(russet, code), "200") << "once";

    // The phone is proved, so it signs in, and no other account can have it.
    code = send(Nobody());
    // A single wrong try doesn't use the code up; the next line still signs in with it.
    EXPECT_EQ(Nobody().Code("/wendle/loginByPhone", {{"phone", phone}, {"captcha", wrong(code)}}), "400");
    EXPECT_EQ(Nobody().Code("/wendle/loginByPhone", {{"phone", phone}, {"captcha", code}}), "200");
    auto slate = Meet("slate01");
    // Slate's code is right, so it is the unique phone that refuses, with a code of its own.
    EXPECT_EQ(take(slate, send(slate)), "1906");
}

TEST_F(SigningIn, SecretsAreNeitherStoredNorLogged) {
    // The log is written into the folder too, so the search below covers it.
    Log::Open(folder.path + "/log.txt", true);
    auto russet = Meet("russet01");
    russet.Say("/wendle/getUserInfoByToken", {{"token", russet.token}});
    // The token travels in a query here and in the path of an unknown call next, places from which
    // a log could easily pick it up.
    russet.Ask("/im/ws", nullptr, "GET", "token=" + russet.token);
    russet.Ask("/wendle/nowhere?token=" + russet.token, {{"password", "password_1"}});
    auto operatorPassword = town->accounts.NewOperatorPassword();
    // Closes the town first, so that its files are complete when they are read.
    town.reset();
    int files = 0;
    for (auto& file : std::filesystem::directory_iterator(folder.path)) {
        std::ifstream in(file.path());
        string text(std::istreambuf_iterator<char>(in), {});
        for (auto& secret : {string("password_1"), russet.token, operatorPassword})
            EXPECT_EQ(text.find(secret), string::npos) << file.path();
        ++files;
    }
    // Makes sure that the loop had something to search; an empty folder would pass it as well.
    EXPECT_GE(files, 4);
    // Takes the log out of this test's folder again.
    Log::Open("/dev/null", false);
}

TEST_F(SigningIn, AClockThatIsAheadErasesNobody) {
    auto russet = Meet("russet01");
    Close(russet);
    for (int i = 0; i < 3; ++i) {    // somebody plays while it is wrong, and again when it is right
        // Each round leaps far past the 15 days that a closed account waits, and back. In sum it
        // moves one day, so after three rounds the account must still be there.
        Pass(40 * Clock::Day);
        PassDays(1);
        Pass(-41 * Clock::Day);
        PassDays(1);
    }
    SignIn(russet);
    EXPECT_EQ(TextOf(UserOf(russet, russet), "PlayerName"), "russet cat");
}

/// What every stranger of the house may hear: when minors play.
TEST_F(SigningIn, WithoutTheCodeToJoinNobodyGetsIn) {
    auto russet = Meet("russet01");
    // Swaps the keys and keeps the old ones, which russet's calls fit and which are put back at
    // the end.
    auto keys = std::exchange(town->keys, {{"appId", "a"}, {"appKey", "b"}, {"masterKey", "c"}});
    auto stranger = Nobody("192.168.1.9");
    string phones;
    town->accounts.showCode = [&](const string& phone, const string&, const string&) { phones += phone; };
    string sign;
    auto code = [&](const string& path, const json::object& form) {
        // Built by hand, so that the sign can be missing or wrong while the token is russet's
        // valid one.
        Call call{.method = "POST",
            .path = path,
            .body = json::serialize(form),
            .token = russet.token,
            .sign = sign,
            .address = stranger.address};
        // Otherwise a caller without the code to join could make the town spend time on hashes.
        EXPECT_FALSE(town->ChecksPassword(call)) << "nobody waits behind him";
        return TextOf(json::parse(town->Answer(call).body).as_object(), "code");
    };
    for (auto* path :
        {"register", "playerLogin", "loginByPhone", "getUserInfoByToken", "sendSms", "userAdminLogin", "replaceSensitiveWords"})
        EXPECT_EQ(
            code(string("/wendle/") + path, {{"account", "russet01"}, {"password", "password_1"}, {"phone", "13812345678"}}),
            "426")
            << path;
    sign = "of an older code";
    // With a sign that doesn't fit, these calls answer 4030, not the 426 of the ones above.
    EXPECT_EQ(code("/cloud-storage/common/server/getServerTimestamp", {}), "4030");
    EXPECT_EQ(phones, "") << "nothing appears on the host's screen";
    // The one call here that is answered without a fitting sign.
    EXPECT_EQ(code("/wendle/projectAntiAddictionSetting", {}), "200");
    town->keys = keys;
    // Back with the old keys, russet's session goes on: none of the refused calls has ended it.
    EXPECT_EQ(russet.Code("/wendle/user/getAccountInfo"), "200");
}

TEST_F(SigningIn, StrangersDontLockTheKeeperOut) {
    auto password = town->accounts.NewOperatorPassword();
    auto keeper = [&](const string& address, const string& text) {
        return Nobody(address).Code("/wendle/userAdminLogin", {{"account", "operator"}, {"password", json::value(text)}});
    };
    // Twice the 20 failures that would close a player's name to strangers. Operators are left out
    // of that count, so the right password is still heard from a further address.
    for (int i = 0; i < 40; ++i) keeper("10.0.0." + std::to_string(i), "guessed_it");
    EXPECT_EQ(keeper("127.0.0.1", password), "200");
}

/// All who had joined would stand outside.
TEST_F(SigningIn, KeysOutliveTheirFile) {
    auto keys = town->keys;
    auto file = folder.path + "/keys.json";
    // An empty file, one cut off in the middle, and one that is valid JSON but lacks keys.
    for (auto* text : {"", "{\"appId\":", "{\"appId\":\"x\"}"}) {
        std::ofstream(file) << text;
        // Starts the town anew over the damaged file; it must come up with the keys it had.
        Open();
        EXPECT_EQ(town->keys, keys) << text;
    }
    // Not only the town but the file too must have the old keys again.
    std::ifstream stored(file);
    EXPECT_EQ(json::parse(string(std::istreambuf_iterator<char>(stored), {})), json::value(keys)) << "the game reads them there";
}

TEST_F(SigningIn, AClosedAccountWaits15DaysForItsPlayer) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    const json::object save{{"DataFactory_ItemDiskData", "{}"}};
    EXPECT_EQ(russet.Change("GameSaveData", russet.id, save), "200");
    Close(russet);
    // Compares the HTTP status, not the code: a token just closed is refused without the 401 that
    // other ended ones get.
    EXPECT_EQ(russet.Ask("/wendle/user/getAccountInfo", nullptr).status, 200) << "the client still says goodbye";
    EXPECT_EQ(russet.Code("/wendle/deletePlayer", json::object()), "410") << "so a lost answer can be asked for again";
    EXPECT_EQ(russet.Code("/wendle/getUserInfoByToken", {{"token", russet.token}}), "410") << "only the password opens it";
    // One day before the end, so the player must still be found.
    Pass(14 * Clock::Day);
    auto look = [&] {
        town->copies.Look();
        town->copies.Finish();
        return TextOf(UserOf(slate, russet), "PlayerName");
    };
    EXPECT_EQ(look(), "russet cat");
    SignIn(russet);
    EXPECT_EQ(TextOf(russet.Row("GameSaveData", russet.id), "DataFactory_ItemDiskData"), "{}");
    // Now 16 days after closing. If signing in had not stopped the wait, the account would be
    // gone.
    Pass(2 * Clock::Day);
    EXPECT_EQ(look(), "russet cat") << "he is back for good";

    Close(russet);
    // Closed again, and this time nobody comes back for the full 15 days.
    PassDays(15);
    EXPECT_EQ(look(), "");
    // The saved game must go with the account, not just the name.
    EXPECT_EQ(town->world.ReadOne("SELECT count(*) FROM GameSaveData WHERE objectId = ?", {russet.id}), 0);
    EXPECT_EQ(Nobody().Code("/wendle/playerLogin", {{"account", "russet01"}, {"password", "password_1"}}), "401");
    Meet("russet01");    // the name is free again
}

TEST_F(SigningIn, RealNamesCountOnceAndOnlyWhereThePlayerIs) {
    // The first town is closed before another opens the same folder.
    town.reset();
    town = std::make_unique<Town>(Town::Options{.folder = folder.path, .asksRealNames = true});
    auto russet = Meet("russet01");
    auto identity = [&] {
        auto data = russet.Say("/wendle/getUserInfoByToken", {{"token", russet.token}}).at("data").as_object();
        return TextOf(data.at("data").as_object(), "identity");
    };
    auto verify = [&](const Player& who, const char* card) {
        auto reply = who.Say("/wendle/verifyRealName", {{"userId", russet.id}, {"cardNo", card}, {"realName", "张小红"}});
        return reply.at("isok").as_bool() && reply.at("result") == "1";
    };
    // Where real names are asked, no date stands in for a missing birthday.
    EXPECT_EQ(identity(), "");
    // The card is valid, so only the caller can be the reason: he isn't signed in as this player.
    EXPECT_FALSE(verify(Nobody("127.7.7.7"), "11010519491231002X")) << "from elsewhere";
    // The same card as the valid one but for its last character, which should be X.
    EXPECT_FALSE(verify(russet, "110105194912310021")) << "the check character is wrong";
    EXPECT_FALSE(verify(russet, "110105202102300021"));
    EXPECT_TRUE(verify(russet, "11010519491231002X"));
    EXPECT_EQ(identity(), R"({"Anti_BirthDay":"1949-12-31"})");
    // The first success stored a birthday, and a stored one is not replaced.
    EXPECT_FALSE(verify(russet, "11010519491231002X")) << "once";
}

TEST_F(SigningIn, OnlyOperatorsChangeTheConfiguration) {
    auto russet = Meet("russet01");
    json::object change{{"key", "applicationInfo"}, {"value", {{"GameVersion", "2.0.0"}}}};
    const string path = "/cloud-storage/admin/application/config/updateConfig";
    auto version = [&] {
        return TextOf(russet.Say("/cloud-storage/application/config/customInfo").at("data").as_object(), "GameVersion");
    };
    EXPECT_EQ(Nobody().Code(path, change), "401");
    EXPECT_EQ(russet.Code(path, change), "401");
    // Both refused calls must have left the value as it was.
    EXPECT_EQ(version(), "0.0.0");

    auto password = town->accounts.NewOperatorPassword();
    // The password is right, but the players' sign-in doesn't find operators.
    EXPECT_EQ(Nobody().Code("/wendle/playerLogin", {{"account", "operator"}, {"password", password}}), "401")
        << "no way into the game";
    // The other way round: a player's password opens nothing for operators.
    EXPECT_EQ(russet.Code("/wendle/userAdminLogin", {{"account", "russet01"}, {"password", "password_1"}}), "401");
    auto chief = Nobody("127.8.8.8");
    auto data = chief.Say("/wendle/userAdminLogin", {{"account", "operator"}, {"password", password}}).at("data").as_object();
    chief.token = TextOf(data, "token");
    EXPECT_TRUE(data.at("data").at("roleList").is_array());
    // The same call as above, now with an operator's token, so the refusals were about the caller
    // and not the form.
    EXPECT_EQ(chief.Code(path, change), "200");
    EXPECT_EQ(version(), "2.0.0");
}
