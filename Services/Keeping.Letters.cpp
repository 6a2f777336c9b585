/*
 * Sends, lists and corrects letters and puts up news. A request comes as a form of named options:
 * it is checked first, then `Tell` gathers what would happen, `Agree` stands before the write, and
 * `Add` or `Change` does it. What a keeper doesn't write himself comes from the design tables,
 * which one lookup searches for letters and news alike. After a letter is stored, the callbacks in
 * `tables` are called for its named receivers or for everybody, if they are set.
 */
#include "Keeping.h"
#include "Design.h"
#include "Letters.h"
#include "Rights.h"
#include "Seasons.h"
#include <sstream>

// The rows stay in a static map, so the reference handed back is good after the call. The map goes
// by the pointer, not by the text, so callers pass the same constant for the same table. When
// nothing matches, `known` has gathered the keys and the refusal lists them.
static const Design::Row& FindDesign(const char* table, const char* key, const string& wanted) {
    static map<const char*, vector<Design::Row>> tables;
    auto& rows = tables.try_emplace(table, Design::Rows(table)).first->second;
    string known;
    for (auto& row : rows) {
        if (row.at(key) == wanted) return row;
        known += (known.empty() ? "" : ", ") + row.at(key);
    }
    throw Refusal("404", (wanted.empty() ? "Say which: " : "There is no \"" + wanted + "\", but ") + known + ".");
}

/// "600 Coins, 5 Biscuits"
static string ItemNames(const string& items) {
    string text;
    for (auto& item : Lists::Entries(TextOf(Lists::Members(items), "itemList"))) {
        if (!item.is_object()) continue;
        auto id = TextOf(item.get_object(), "ItemId"), name = Design::English("item_Name_" + id);
        // A name that still ends in its own key has no English text, so the bare id is shown:
        // "item_Name_77" becomes "77".
        text += (text.empty() ? "" : ", ") + TextOf(item.get_object(), "Count") + " " + (name.ends_with("_" + id) ? id : name);
    }
    return text.empty() ? "no presents" : text;
}

/// What a keeper types, as in the design tables: "5001#100;5301#2".
static json::value ReadItems(const string& text) {
    json::array items;
    std::istringstream entries(text);
    for (string entry; std::getline(entries, entry, ';');) {
        // Without a `#` the mark falls on the last character, so the count comes out empty and the
        // entry is refused: "5001" splits into "500" and "". An empty entry ends the same way, as
        // `size() - 1` wraps round to npos and both parts are empty.
        auto mark = std::min(entry.find('#'), entry.size() - 1);
        auto id = entry.substr(0, mark), count = entry.substr(mark + 1);
        // Seven digits at most, so `atoi` cannot overflow; its result is the last test and turns
        // down a count of 0.
        bool isNumber =
            !count.empty() && count.size() < 8 && count.find_first_not_of("0123456789") == string::npos && atoi(count.c_str());
        if (!isNumber || Design::English("item_Name_" + id) == "item_Name_" + id)
            throw Refusal("400", "\"" + entry + "\" is no present. Write them like 5001#100;5301#2: 100 coins and 2 biscuits.");
        items.push_back({{"ItemId", id}, {"Count", atoi(count.c_str())}});
    }
    return json::value(json::serialize(json::object{{"itemList", items}}));
}

// ---- letters

vector<string> Keeping::Receivers(const string& to) {
    vector<string> players;
    // Keeps the order and drops repeats, so a player given once by name and once by number is in
    // the list once.
    auto add = [&](const string& id) {
        if (std::find(players.begin(), players.end(), id) == players.end()) players.push_back(id);
    };
    if (to == "testers")
        for (auto& row : database.Read("SELECT objectId FROM LastTestUser ORDER BY objectId")) add(TextOf(row[0]));
    std::istringstream names(to);
    for (string name; to != "testers" && std::getline(names, name, ',');) add(OwnerOf(Player(name)));
    if (players.empty()) throw Refusal("404", "That is nobody.");
    return players;
}

/// One of the design table's, or his own.
static Design::Row LetterOf(const json::object& form) {
    constexpr const char *Own[]{"title", "text", "sender", "items", "days", "code"}, *UsualDays = "14";
    // `until` isn't among these, so it can go with a letter of the table as well.
    bool isOwn = std::any_of(std::begin(Own), std::end(Own), [&](auto* option) { return form.contains(option); });
    if (!isOwn) return FindDesign(Design::Mail, "MailId", TextOf(form, "letter"));
    if (form.contains("letter"))
        throw Refusal(
            "400", TextOf(form, "letter") + " says already what stands in it. `correct` changes a letter that was sent.");
    if (TextOf(form, "title").empty() || TextOf(form, "text").empty()) throw Refusal("400", "A letter needs --title and --text.");
    // His own letter gets the column names of the table, so that `Letter` handles both alike.
    // Without --sender it borrows the sender of the Welcome letter.
    return {{"Title", TextOf(form, "title")}, {"Info", TextOf(form, "text")},
        {"Sender", form.contains("sender") ? TextOf(form, "sender") : FindDesign(Design::Mail, "MailId", "Welcome").at("Sender")},
        {"Items", TextOf(form, "items")}, {"EffectDayCount", form.contains("days") ? TextOf(form, "days") : UsualDays},
        {"RedeemCode", TextOf(form, "code")}};
}

/// For so long it lies in the box of who has got it.
static int ReadDays(const string& text) {
    constexpr int Most = 10'000;
    // Five digits at most keep `atoi` from overflowing, and what is no number becomes 0, below the
    // lower bound. So "-3" is refused as 0 and "12345" for being more than `Most`.
    bool isNumber = !text.empty() && text.size() < 6 && text.find_first_not_of("0123456789") == string::npos;
    int days = isNumber ? atoi(text.c_str()) : 0;
    if (days < 1 || days > Most) throw Refusal("400", "\"" + text + "\" is no number of days, as 14.");
    return days;
}

/// Who types a code gets one letter.
void Keeping::CheckCode(const string& code, const string& letter) {
    // `letter` leaves out the one that is being corrected, which would otherwise block its own
    // code. An end that can't be read counts as 0, long past, so such a letter doesn't hold the
    // code.
    for (auto& row : database.Read("SELECT objectId, ExpirationDate FROM LCEmailData WHERE RedeemCode = ? AND objectId != ?",
             {json::value(code), json::value(letter)}))
        if (Seasons::Read(TextOf(row[1])).value_or(0) > Clock::Milliseconds())
            throw Refusal(
                "409", "The code " + code + " is still good, by letter " + TextOf(row[0]) + ". `correct` changes that one.");
}

void Keeping::Letter(const json::object& form) {
    auto letter = LetterOf(form);
    // Fitted to the column before it is shown, so the keeper agrees to the text that is stored,
    // and a code is compared in the form it is stored in.
    auto fit = [](const char* column, const string& text) {
        return TextOf(Tables::Fit(Table::Get("LCEmailData"), column, json::value(text)));
    };
    auto to = TextOf(form, "to"), code = fit("RedeemCode", letter["RedeemCode"]), title = fit("Title", letter["Title"]);
    // Either `to` or `code` decides who gets the letter; neither and both are refused.
    if (code.empty() && to.empty())
        throw Refusal("400", "Say who gets it: --to all, --to testers, or --to russet01,8 with names and numbers.");
    if (!code.empty() && !to.empty()) throw Refusal("400", "This letter comes to whoever types its code; leave out --to.");
    if (!code.empty()) CheckCode(code);
    bool isToAll = to == "all";
    auto players = isToAll || !code.empty() ? vector<string>() : Receivers(to);
    int days = ReadDays(letter["EffectDayCount"]);
    // Counted from the start of today with one day more, so that the last day is whole: 14 days
    // from 1 March run to the start of 16 March.
    auto until = form.contains("until") ? ReadDay(TextOf(form, "until"))
                                        : *Clock::ReadLocal(Clock::LocalText("%Y-%m-%d")) + (days + 1) * Clock::Day;

    Tell("Send the letter " + Quoted(title) + " to " +
         (isToAll            ? "all players"
             : !code.empty() ? "whoever types the code " + code
                             : std::to_string(players.size()) + (players.size() == 1 ? " player" : " players")));
    for (auto& player : players) {
        auto user = tables.User(player);
        Tell("  " + (user ? NameOf("UserData", *user) : player));
    }
    TellWords(fit("Info", letter["Info"]));
    Tell("  with " + ItemNames(TextOf(ReadItems(letter["Items"]))) + ", until " + DayText(until));
    // Looks among the letters without a maker, where `FindLetter` looks too. A match is told and
    // not refused, so the same letter can be sent again on purpose.
    for (auto& row :
        database.Read("SELECT objectId, createdAt FROM LCEmailData WHERE createUserId = '' AND Info = ? ORDER BY objectId",
            {json::value(letter["Info"])}))
        Tell("  It was sent before: on " + DayText(Clock::Read(TextOf(row[1])).value_or(0)) + ", as " + TextOf(row[0]));
    Agree();
    auto id = Add("LCEmailData",
        {{"Title", json::value(title)}, {"Sender", json::value(fit("Sender", letter["Sender"]))},
            {"Info", json::value(fit("Info", letter["Info"]))}, {"Items", ReadItems(letter["Items"])},
            {"EffectDayCount", json::value(std::to_string(days))}, {"ExpirationDate", json::value(Seasons::Text(until))},
            {"InfoMembers", json::value(json::serialize(json::value_from(players)))}, {"IsToAll", isToAll},
            {"RedeemCode", json::value(code)}});
    // A letter with a code calls neither: `isToAll` is false and `players` is empty.
    if (isToAll && tables.onAllAsked) tables.onAllAsked();
    for (auto& player : players)
        if (tables.onAsked) tables.onAsked(player);
}

void Keeping::AllLetters(const json::object& form) {
    // Without a player the maker is empty, which picks the letters no player made; with one, those
    // of that player.
    auto who = TextOf(form, "player"), maker = who.empty() ? "" : OwnerOf(Player(who));
    for (auto& cells :
        database.Read("SELECT objectId FROM LCEmailData WHERE createUserId = ? ORDER BY objectId DESC LIMIT 30", {maker})) {
        auto row = *Row("LCEmailData", TextOf(cells[0]));
        auto code = TextOf(row, "RedeemCode");
        // For a letter with a code this list holds those who have typed it.
        auto count = Lists::Texts(TextOf(row, "InfoMembers")).size();
        auto to = row["IsToAll"] == true ? "all"
                  : !code.empty()        ? "the code " + code + ", typed by " + std::to_string(count)
                                         : std::to_string(count) + " players";
        // An end more than 10,000 days ahead is not shown, as it is as good as none.
        auto until = Seasons::Read(TextOf(row, "ExpirationDate")).value_or(0);
        Tell(TextOf(row, "objectId") + "  " + Quoted(TextOf(row, "Title")) + " to " + to + ", with " +
             ItemNames(TextOf(row, "Items")) +
             (until > Clock::Milliseconds() + 10'000 * Clock::Day ? "" : ", until " + DayText(until)));
    }
    if (told.empty()) Tell("No letters.");
}

/// By its id, or the last one that was sent of the design table's.
json::object Keeping::FindLetter(const string& which) {
    if (auto row = tables.Row(Table::Get("LCEmailData"), which)) return *row;
    auto& letter = FindDesign(Design::Mail, "MailId", which);
    // Text or title is enough, so a letter whose text was corrected is still found by its title.
    // The highest id is taken for the last one sent; `max` over no rows gives null.
    auto id = database.ReadOne("SELECT max(objectId) FROM LCEmailData WHERE createUserId = '' AND (Info = ? OR Title = ?)",
        {letter.at("Info"), letter.at("Title")});
    if (id.is_null()) throw Refusal("404", "The letter " + which + " was never sent. `letters` lists those that were.");
    return *tables.Row(Table::Get("LCEmailData"), TextOf(id));
}

/// Only what he names changes: the letter stays the same one, for the same people, and nobody gets it twice.
void Keeping::Correct(const json::object& form) {
    auto letter = FindLetter(TextOf(form, "letter"));
    auto id = TextOf(letter, "objectId");
    bool isForAll = letter["IsToAll"] == true;
    map<string, json::value> values;
    for (auto& [option, column] : map<string, string>{{"title", "Title"}, {"text", "Info"}, {"sender", "Sender"}})
        if (form.contains(option)) values[column] = json::value(TextOf(form, option));
    if (form.contains("items")) values["Items"] = ReadItems(TextOf(form, "items"));
    if (form.contains("until")) values["ExpirationDate"] = json::value(Seasons::Text(ReadDay(TextOf(form, "until"))));
    if (form.contains("days")) values["EffectDayCount"] = json::value(std::to_string(ReadDays(TextOf(form, "days"))));
    if (form.contains("code")) {
        if (TextOf(letter, "RedeemCode").empty()) throw Refusal("400", "This letter came without a code.");
        if (TextOf(form, "code").empty()) throw Refusal("400", "Without a code nobody could get this letter.");
        values["RedeemCode"] = Tables::Fit(Table::Get("LCEmailData"), "RedeemCode", json::value(TextOf(form, "code")));
    }
    // The code as it will be: the new one if it changes, else the letter's. A later --until can
    // bring an expired code back to life, which is why it is checked then too.
    auto code = TextOf(values.contains("RedeemCode") ? values["RedeemCode"] : letter["RedeemCode"]);
    if (!code.empty() && (form.contains("code") || form.contains("until"))) CheckCode(code, id);    // another may have it by now
    if (form.contains("to")) {
        if (isForAll || !TextOf(letter, "RedeemCode").empty()) throw Refusal("400", "Everybody can have this letter already.");
        // `--to` only adds: a letter for A and B with --to B,C goes to A, B and C.
        auto members = Lists::Texts(TextOf(letter, "InfoMembers"));
        for (auto& player : Receivers(TextOf(form, "to")))
            if (std::find(members.begin(), members.end(), player) == members.end()) members.push_back(player);
        values["InfoMembers"] = json::value(json::serialize(json::value_from(members)));
    }
    if (values.empty())
        throw Refusal("400", "Say what is to change: --title, --text, --sender, --items, --until, --days, --code or --to.");
    // Comes after the check for an empty form, so that naming nothing is refused, while naming
    // what the letter says already only gets an answer.
    std::erase_if(values, [&](auto& entry) { return TextOf(letter, entry.first) == TextOf(entry.second); });
    if (values.empty()) return Tell("The letter " + Quoted(TextOf(letter, "Title")) + " says that already.");

    Tell("Correct the letter " + Quoted(TextOf(letter, "Title")) + " (" + id + ")");
    for (auto& [column, value] : values) {
        auto shown = [&](const string& text) {
            if (column == "Items") return ItemNames(text);
            if (column == "ExpirationDate") return DayText(Seasons::Read(text).value_or(0));
            if (column == "InfoMembers") return std::to_string(Lists::Texts(text).size()) + " players";
            return Quoted(text);
        };
        Tell("  " + column + ": " + shown(TextOf(letter, column)) + " -> " + shown(TextOf(value)));
    }
    if (values.contains("Items")) Tell("  Who has taken its presents keeps them, and gets no others.");
    Agree();
    auto before = Lists::Texts(TextOf(letter, "InfoMembers"));
    Change("LCEmailData", id, values);
    // Called only for those who weren't in the list before: when A and B become A, B and C, that
    // is C.
    if (values.contains("InfoMembers") && tables.onAsked)
        for (auto& player : Lists::Without(Lists::Texts(TextOf(values["InfoMembers"])), before)) tables.onAsked(player);
}

// ---- news

void Keeping::News(const json::object& form) {
    map<string, json::value> values;
    if (form.contains("title")) {
        bool hasPage = form.contains("page");
        // Equal flags mean that both options are given or neither, and one is needed.
        if (hasPage == form.contains("text")) throw Refusal("400", "News have either --text or --page.");
        auto pages = Design::Pages();
        if (auto page = TextOf(form, "page"); hasPage && std::find(pages.begin(), pages.end(), page) == pages.end())
            throw Refusal("404", "There is no page \"" + page + "\" in Assets/UI/Announcement.");    // players would see nothing
        values = {{"Title", json::value(TextOf(form, "title"))},
            {hasPage ? "PathInfo" : "AnnouncementInfo", json::value(TextOf(form, hasPage ? "page" : "text"))},
            {"IsInfoTypeAnnouncement", !hasPage}};
    } else {
        auto& news = FindDesign(Design::News, "NewsId", TextOf(form, "news"));
        values = {{"Title", json::value(news.at("Title"))}, {"AnnouncementInfo", json::value(news.at("AnnouncementInfo"))},
            {"IsInfoTypeAnnouncement", news.at("IsInfoTypeAnnouncement") == "1"}};
    }
    Tell("Put up the news " + Quoted(TextOf(values["Title"])) + " for everybody");
    if (values.contains("PathInfo")) Tell("  the page " + TextOf(values["PathInfo"]));
    else TellWords(TextOf(values["AnnouncementInfo"]));
    // The same title doesn't keep the news from going up; it is told before `Agree`, while he can
    // still say no.
    for (auto& row : database.Read("SELECT createdAt FROM Announcement WHERE Title = ?", {values["Title"]}))
        Tell("  They hang there already, since " + DayText(Clock::Read(TextOf(row[0])).value_or(0)));
    Agree();
    Add("Announcement", values);
}
