/*
 * Plays scenes between a few named players against the town of TownTest, to pin down who may open,
 * read and write a channel, which notices are accepted, and how events wait. Requests go through a
 * player's Message and come back as JSON; Join, Say, Ask and Hear shorten the usual ones to an id,
 * a code or the text heard. Pass moves the clock, which matters because both typed lines and the
 * game's notices are held to a pace. The last test checks Words::Clean directly, without a town.
 */
#include "Visitors.test.h"
#include "Words.h"

struct Chat : TownTest {
    // An empty string stands for any refusal, so a test can compare ids and refusals alike.
    string Join(const Player& who, const string& name) {
        auto reply = who.Message("JOIN_CHANNEL", {{"channelName", name}});
        return TextOf(reply, "code") == "200" ? TextOf(reply.at("data").as_object(), "channelId") : "";
    }
    // The text goes out twice, as content and as Value, with -1 as the type of a typed line. The
    // code alone comes back, so refusals by right (403) and by length (413) stay distinguishable.
    string Say(const Player& who, const string& channel, const string& text, int type = -1) {
        return TextOf(
            who.Message("SEND_MESSAGE", {{"conversationType", "CHANNEL"}, {"conversationId", channel}, {"channelName", ""},
                                            {"content", text}, {"param", {{"MessageType", type}, {"Value", text}}}}),
            "code");
    }
    json::object Ask(const Player& who, const string& channel, const string& cursor = "") {
        return who.Message("QUERY_MESSAGE", {{"conversationType", "CHANNEL"}, {"conversationId", channel}, {"cursorId", cursor}});
    }
    // Contents are joined in the order received, with a space after each. A silent channel gives
    // an empty string, which is not the same as "refused".
    string Hear(const Player& who, const string& channel, const string& cursor = "") {
        auto reply = Ask(who, channel, cursor);
        if (TextOf(reply, "code") != "200") return "refused";
        string all;
        for (auto& message : reply.at("data").at("result").as_array()) all += TextOf(message.as_object(), "content") + " ";
        return all;
    }
};

TEST_F(Chat, GoesByCursorOldestFirst) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto name = "Island_" + russet.id;
    EXPECT_TRUE(russet.Message("QUERY_CHANNEL_INFO", {{"channelName", name}}).at("data").as_object().empty());
    auto island = Join(russet, name);
    EXPECT_EQ(Join(slate, name), island);
    for (int i = 0; i < 105; ++i) {
        EXPECT_EQ(Say(slate, island, std::to_string(i)), "200");
        // Typed lines have a pace per player, so the clock must move for all 105 to be accepted.
        Pass(5 * Clock::Second);
    }
    Say(slate, island, "4#", 4);    // hidden: raises no badge
    // Without a cursor the newest 100 of 106 messages come, oldest first: index 0 holds "6", index
    // 98 "104" and index 99 the hidden "4#". The total of 105 leaves the hidden one out.
    auto latest = Ask(russet, island);
    auto& messages = latest.at("data").at("result").as_array();
    ASSERT_EQ(messages.size(), 100u);
    EXPECT_EQ(TextOf(messages[98].as_object(), "content"), "104");
    EXPECT_EQ(TextOf(messages[0].as_object(), "senderId"), slate.id);
    EXPECT_EQ(latest.at("additionalData").at("totalmessagelount"), 105);
    // The cursor is the id of "103", at index 97, and is itself excluded: what follows it is "104"
    // and the hidden notice.
    EXPECT_EQ(Hear(russet, island, TextOf(messages[97].as_object(), "id")), "104 4# ");
    auto contacts = russet.Message("QUERY_CONTACT_LIST", json::object()).at("data").as_array();
    ASSERT_EQ(contacts.size(), 1u);
    EXPECT_EQ(contacts[0].at("count"), 105) << "the same total";
    EXPECT_EQ(contacts[0].at("newest"), messages[99].at("id")) << "hidden ones, too: who listens asks only then";
}

TEST_F(Chat, IsForThoseWhoBelongThere) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    auto two = "Friend_" + russet.id + "_" + slate.id;
    EXPECT_EQ(Join(russet, two), "") << "only friends talk alone";
    Befriend(russet, slate);
    auto channel = Join(russet, two);
    EXPECT_EQ(Join(slate, two), channel);
    // The two ids may stand in either order in the name and still lead to the same channel id.
    EXPECT_EQ(Join(slate, "Friend_" + slate.id + "_" + russet.id), channel) << "both may open it at once";
    EXPECT_TRUE(thief.Message("QUERY_CHANNEL_INFO", {{"channelName", two}}).at("data").as_object().empty())
        << "who talks with whom is their affair";
    Say(russet, channel, "secret");
    EXPECT_EQ(Join(thief, two), "");
    EXPECT_EQ(Hear(thief, channel), "refused");
    EXPECT_EQ(Say(thief, channel, "x"), "403");
    EXPECT_EQ(TextOf(thief.Message("DISBAND_CHANNEL", {{"channelId", channel}}), "code"), "403");
    for (auto* name : {"World", "Friend_", "Guild_nowhere", "Tokens"}) EXPECT_EQ(Join(thief, name), "") << name;
    EXPECT_EQ(Say(russet, channel, string(3000, 'x')), "413");

    auto island = Join(russet, "Island_" + russet.id);
    // BlockedList is a column that holds JSON as text, hence the serialized array. The block works
    // on channels that are already open: thief loses the island he could otherwise visit, and
    // slate can't write to russet although they are still friends.
    russet.Change("UserData", UserId(russet),
        {{"BlockedList", json::serialize(json::array{json::value(slate.id), json::value(thief.id)})}});
    EXPECT_EQ(Join(thief, "Island_" + russet.id), "");
    EXPECT_EQ(Hear(thief, island), "refused");
    EXPECT_EQ(Say(slate, channel, "x"), "403");

    // Lifts the block and closes the island in one change, so that the refusal below comes from
    // RefusesVisitors and no longer from the list.
    russet.Change("UserData", UserId(russet), {{"BlockedList", "[]"}, {"RefusesVisitors", true}});
    EXPECT_EQ(Hear(thief, island), "refused") << "who may not come hears nothing";
    EXPECT_NE(Hear(slate, island), "refused") << "a friend";
}

TEST_F(Chat, TellsTheRemovedWhatHappened) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    auto list = [](std::initializer_list<string> ids) { return json::serialize(json::value_from(vector<string>(ids))); };
    auto guild = russet.Add("LCGuildData", {{"GuildName", "Reds"}, {"IsNeedPermission", false}});
    slate.Row("LCGuildData", guild);
    // The guild asks for no permission, so slate enters by writing the member list himself.
    slate.Change("LCGuildData", guild, {{"GuildMembers", list({russet.id, slate.id})}});
    auto channel = Join(russet, "Guild_" + guild);
    Join(slate, "Guild_" + guild);
    EXPECT_EQ(Hear(thief, channel), "refused");

    // Notices that move things on others' screens need the right to do so.
    EXPECT_EQ(Say(slate, channel, "2#" + russet.id, 4), "403");
    EXPECT_EQ(Say(slate, channel, "4#" + russet.id + "##", 3), "403") << "another's name";
    EXPECT_EQ(Say(slate, channel, "3#" + slate.id + "##", 3), "200");

    Say(russet, channel, "before");
    // Time passes on both sides of the removal, so that "before", the removal and the notice of it
    // don't fall on the same moment.
    Pass(1000);
    russet.Row("LCGuildData", guild);
    EXPECT_EQ(russet.Change("LCGuildData", guild, {{"GuildMembers", list({russet.id})}}), "200");
    Pass(1000);
    EXPECT_EQ(Say(russet, channel, "2#" + slate.id, 4), "200");
    Say(russet, channel, "after");
    // Slate still reads up to the notice that names him, and nothing later: "after" is missing.
    // Thief, who never was a member, was refused altogether.
    EXPECT_EQ(Hear(slate, channel), "3#" + slate.id + "## before 2#" + slate.id + " ");
    EXPECT_EQ(Say(slate, channel, "x"), "403");

    EXPECT_EQ(russet.Remove("LCGuildData", guild), "200");
    EXPECT_EQ(Say(russet, channel, "3#" + russet.id, 4), "200") << "the guild is gone, its members still hear of it";
    EXPECT_EQ(TextOf(russet.Message("DISBAND_CHANNEL", {{"channelId", channel}}), "code"), "200");
    // Disbanding ends the channel but leaves it readable to russet.
    EXPECT_NE(Hear(russet, channel), "refused");
}

TEST_F(Chat, NobodyTalksUntilTheWordsOfOthersAreGone) {
    auto russet = Meet("russet01"), thief = Meet("thief01");
    auto island = Join(russet, "Island_" + russet.id);
    for (int i = 0; i < 3; ++i) Say(russet, island, "mine" + std::to_string(i));
    // Counts in the table itself, since a query returns just the newest part of a channel.
    auto kept = [&] {
        return town->world.ReadOne("SELECT count(*) FROM ChatMessages WHERE sender = ?", {json::value(russet.id)});
    };
    int said = 0;
    // The clock stands still here, so what gets through is the reserve of the pace, far less than
    // the 1100 tried.
    for (int i = 0; i < 1100; ++i) said += Say(thief, island, "0#x", 4) == "200";
    EXPECT_LT(said, 100) << "what the game says has its pace, too";
    // Now two seconds pass before each notice, which keeps within the pace and lets thief pour in
    // far more than russet's three lines. Those three must survive it.
    for (int i = 0; i < 1100; ++i) {
        Pass(2 * Clock::Second);
        Say(thief, island, "0#x", 4);
    }
    EXPECT_EQ(kept(), 3);

    // Whatever the game says in its own name is true.
    auto line = TextOf(Ask(russet, island).at("data").at("result").as_array()[0].as_object(), "id");
    auto mine = TextOf(town->world.ReadOne("SELECT id FROM ChatMessages WHERE content = 'mine0'"));
    // Each row is a text, its type, who says it and the code expected. A notice must fit its
    // sender and the place, and match its form to the end: "1#" + id + "##" passes as type 3, but
    // the same with words behind it does not.
    for (auto& [text, type, who, code] :
        vector<std::tuple<string, int, const Player*, const char*>>{{"1#" + mine, 4, &thief, "403"},    // hides another's line
            {"1#" + mine, 4, &russet, "200"}, {"1#" + line, 4, &russet, "200"},                         // it is his island
            {"{1}#" + mine, 4, &thief, "403"},                               // the game reads it without the braces
            {"8#" + thief.id + "#" + russet.id + "#1", 3, &thief, "403"},    // there is no guild here
            {"1#" + thief.id + "##", 3, &thief, "200"},                      // he has come
            {"1#" + thief.id + "##and says more", 3, &thief, "403"}, {russet.id + "_Help", 1, &thief, "403"}}) {
        // Keeps the pace out of the result, so that a 403 is about what was said.
        Pass(2 * Clock::Second);
        EXPECT_EQ(Say(*who, island, text, type), code) << text;
    }
    EXPECT_EQ(Join(thief, "Island_nobody"), "") << "there are as many channels as islands";
}

/// One line that the game can't read would take all others with it.
TEST_F(Chat, KeepsOnlyWhatTheGameCanRead) {
    auto thief = Meet("thief01");
    auto island = Join(thief, "Island_" + thief.id);
    // A number too large for 32 bits, an unknown one, a text and a null. The line is kept in all
    // four cases, but its type is stored as -1, which the checks below read back.
    for (auto& type : {json::value(5'000'000'000), json::value(77), json::value("x"), json::value(nullptr)}) {
        thief.Message("SEND_MESSAGE", {{"conversationId", island}, {"content", "hello"}, {"param", {{"MessageType", type}}}});
        Pass(5 * Clock::Second);
    }
    auto reply = Ask(thief, island);
    auto& messages = reply.at("data").at("result").as_array();
    EXPECT_EQ(messages.size(), 4u);
    for (auto& message : messages) EXPECT_EQ(message.at("param").at("MessageType"), -1);

    // Line breaks, control characters, nothing at all, blanks alone and a long run of blanks
    // before one letter are turned away, not trimmed into something acceptable.
    for (auto& line : {string(1900, '\n') + "x", string("a\nb"), string("\a"), string(), string("   "), string(200, ' ') + "x"}) {
        Pass(5 * Clock::Second);
        EXPECT_NE(Say(thief, island, line), "200") << "it would fill the window of others: " << line.substr(0, 10);
    }
    // The right id in front doesn't lift the limit on length.
    EXPECT_EQ(Say(thief, island, thief.id + "_" + string(1900, 'x'), 1), "413");
}

TEST_F(Chat, IsNotBuriedUnderWhatNobodySees) {
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto island = Join(russet, "Island_" + russet.id);
    Say(russet, island, "hello");
    // 120 notices are more than the 100 messages of one answer, so "hello" would fall out if they
    // all took a place. Of the whole run just the newest is returned.
    for (int i = 0; i < 120; ++i) {
        Pass(2 * Clock::Second);
        EXPECT_EQ(Say(slate, island, "4#", 4), "200") << "she waters his fields";
    }
    EXPECT_EQ(Hear(russet, island), "hello 4# ") << "the newest tells how far he has read";
}

TEST_F(Chat, EventsWaitUntilTheyAreConfirmed) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), thief = Meet("thief01");
    vector<string> pushed;
    town->messages.onEvent = [&](const string& player, const string& text) {
        pushed.push_back(player);
        EXPECT_NE(text.find("EVENT_MESSAGE"), string::npos);
    };
    Befriend(russet, slate);
    auto two = "Friend_" + russet.id + "_" + slate.id;
    // SenderId is slate's whoever sends, so the event russet sends carries a false name. The check
    // further down finds russet's id in it.
    auto tell = [&](const Player& from, int type, const Player& to) {
        return TextOf(
            from.Message("EVENT_MESSAGE", {{"eventType", type}, {"targetUseridList", json::array{json::value(to.id)}},
                                              {"params", {{"SenderId", slate.id}, {"SendToId", to.id}, {"ChatChannelId", two}}}}),
            "code");
    };
    EXPECT_EQ(tell(thief, 0, russet), "403") << "mail only to oneself";
    EXPECT_EQ(tell(thief, 1, russet), "403") << "their channel, not his";
    EXPECT_EQ(tell(russet, 1, slate), "200");
    // One entry, for the accepted call: the two refused ones have told nobody.
    EXPECT_EQ(pushed, vector{slate.id});
    auto events = json::parse(town->messages.Waiting(slate.id)).at("data").as_array();
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].at("params").at("SenderId").as_string(), russet.id) << "from the token";
    auto id = TextOf(events[0].as_object(), "eventId");
    // Thief knows the right id, but the event is not his, so it goes on waiting for slate.
    thief.Message("EVENT_CONFIRM", {{"eventId", id}});
    EXPECT_NE(town->messages.Waiting(slate.id), "");
    slate.Message("EVENT_CONFIRM", {{"eventId", id}});
    EXPECT_EQ(town->messages.Waiting(slate.id), "");
}

TEST_F(Chat, WhoeverIsAskedHearsOfItOnce) {
    auto russet = Meet("russet01"), slate = Meet("slate01"), amber = Meet("amber01");
    vector<string> told;
    town->messages.onEvent = [&](const string& player, const string&) { told.push_back(player); };
    // Two different players ask the same third one. While the first event is unconfirmed, the
    // second request adds none, so one confirmation empties the list.
    for (auto* one : {&russet, &amber}) {
        auto request = json::object{
            {"WendleGameSystemUserId", one->id}, {"WendleGameSystemUserId_Friend", slate.id}, {"FriendState", "Pending"}};
        EXPECT_GT(one->Add("FriendData", request).size(), 3u) << "no refusal";
    }
    EXPECT_EQ(told, vector{slate.id}) << "her game looks for all of them";
    auto events = json::parse(town->messages.Waiting(slate.id)).at("data").as_array();
    ASSERT_EQ(events.size(), 1u);
    slate.Message("EVENT_CONFIRM", {{"eventId", TextOf(events[0].as_object(), "eventId")}});
    EXPECT_EQ(town->messages.Waiting(slate.id), "");
}

TEST(Words, AreCleanedAndNothingElse) {
    // One star replaces one character, not one byte: the three Chinese characters, nine bytes in
    // UTF-8, become "***". Capitals don't hide a word, and a match inside a longer harmless word
    // is left alone.
    for (auto [text, clean] : {std::pair("你好，小岛！", "你好，小岛！"), std::pair("你这个王八蛋！", "你这个***！"),
             std::pair("FUCK you", "**** you"), std::pair("Scunthorpe shitake", "Scunthorpe shitake"), std::pair("", "")})
        EXPECT_EQ(Words::Clean(text), clean);
}
