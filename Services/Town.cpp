/*
 * Answers the calls of game clients, operators and browsers out of two databases, world and
 * accounts. A list of doors ties paths to methods, and Answer takes a call through fixed steps:
 * find the door, check the signature, read the statement, take a fault, identify the caller, run
 * the method inside world.Atomically, wrap the result. A Refusal thrown on the way becomes a reply
 * with its code, another exception a general 500. Messages go through AnswerMessage instead, and
 * Commit writes out both databases. A password may be prepared ahead of Answer and is then found,
 * already hashed, in call.password.
 */
#include "Town.h"
#include "GameInfo.h"
#include "GuildWeeks.h"
#include "Keeping.h"
#include "Limits.h"
#include "Log.h"
#include "Pages.h"
#include "People.h"
#include "Rights.h"
#include "Rules.h"
#include "Secrets.h"
#include "Seeds.h"
#include "Words.h"
#include <cstring>
#include <filesystem>
#include <fstream>

// These paths have names because ReadPassword, ChecksPassword and SendsCode compare with them,
// too: they must stay the same as in the list of doors.
static constexpr const char *PathOfSignIn = "/wendle/playerLogin", *PathOfRegister = "/wendle/register",
                            *PathOfOperator = "/wendle/userAdminLogin", *PathOfCodes = "/wendle/sendSms";

/// How a path is answered.
struct Town::Door {
    // The order of the values counts: Answer demands a token for whatever is greater than Joined.
    enum Needs { Nothing, Joined, SignIn, Operator };    // each also what stands before it
    enum Shape { Envelope, Bare };                       // most replies put their data into an envelope with a code

    string path;
    string kind;    // of fault; empty for none
    Needs needs;
    json::value (Town::*answer)(Visit&);
    Shape shape = Envelope;
    string method = "POST";
};

// The list is made once, at the first call, and never changed afterwards. FindDoor hands out
// pointers into it, so it must stay that way.
const vector<Town::Door>& Town::Doors() {
    static const vector<Door> doors = [] {
        vector<Door> all{
            {PathOfRegister, "login", Door::Joined, &Town::Register},
            {PathOfSignIn, "login", Door::Joined, &Town::SignIn},
            {"/wendle/loginByPhone", "login", Door::Joined, &Town::SignInByPhone},
            {"/wendle/getUserInfoByToken", "login", Door::Joined, &Town::SignInByToken},
            {PathOfCodes, "login", Door::Joined, &Town::SendCode},
            {"/wendle/updatePhone", "login", Door::SignIn, &Town::ChangePhone},
            {"/wendle/user/getAccountInfo", "login", Door::SignIn, &Town::AccountInfo},
            {"/wendle/deletePlayer", "login", Door::SignIn, &Town::DeletePlayer},
            {PathOfOperator, "login", Door::Joined, &Town::SignInOperator},
            {"/wendle/logout", "", Door::SignIn, &Town::SignOut},
            {"/wendle/replaceSensitiveWords", "message", Door::SignIn, &Town::CleanWords},
            {"/wendle/checkSensitiveWords", "message", Door::SignIn, &Town::CleanWords},
            {"/cloud-storage/common/server/getServerTimestamp", "time", Door::Joined, &Town::ServerTime},
            {"/cloud-storage/application/config/customInfo", "config", Door::Joined, &Town::Configuration},
            {"/cloud-storage/admin/application/config/updateConfig", "config", Door::Operator, &Town::ChangeConfiguration},
            {"/plat/track/data/submitTrackData", "", Door::Nothing, &Town::Track},
            {"/wendle/projectAntiAddictionSetting", "rules", Door::Nothing, &Town::RulesForMinors},
            {"/wendle/isHoliday", "rules", Door::Nothing, &Town::Holiday, Door::Bare, "GET"},
            {"/wendle/verifyRealName", "rules", Door::Nothing, &Town::VerifyRealName, Door::Bare},
            {"/cloud-storage/1.1/classes/", "query", Door::Joined, &Town::Classes, Door::Bare, "GET"},
            {"/keeper/", "keeper", Door::Operator, &Town::Keep},
        };
        // Execute takes the verb from the end of the path and looks it up in its own map. A verb
        // added here has to be added there as well.
        for (auto* verb : {"query", "create", "update", "delete"})
            all.push_back({string("/cloud-storage/execute/") + verb, "rows", Door::SignIn, &Town::Execute});
        // Known paths without a feature behind them. They still ask for the signature and appear
        // in the log under their own name, unlike an unknown path.
        for (auto* later : {"getEmail", "postEmailAlready", "getZirnNotice", "userRegister", "modifyUserInfo", "ModifyUser",
                 "changeThirdAccountBinding", "thirdPartLogin", "bindThirdAccount"})
            all.push_back({string("/wendle/") + later, "login", Door::Joined, &Town::NotYet});
        all.push_back({"/source/querySingleProjectData", "config", Door::Joined, &Town::NotYet});
        return all;
    }();
    return doors;
}

/// The world has them, too: with others, all who have joined would stand outside.
static json::object Keys(const string& file, Database& world) {
    constexpr const char* Name = "keys";
    // Gives an empty object unless all three keys are there with some text, so a damaged file
    // counts like a missing one.
    auto read = [](const string& text) {
        boost::system::error_code error;
        auto known = json::parse(text, error);
        bool areWhole = !error && known.is_object();
        // areWhole stands on the left so that get_object is not reached when the text was no
        // object.
        for (auto* name : {"appId", "appKey", "masterKey"}) areWhole = areWhole && !TextOf(known.get_object(), name).empty();
        return areWhole ? known.get_object() : json::object();
    };
    std::ifstream stored(file);
    auto keys = read(string(std::istreambuf_iterator<char>(stored), {}));
    bool isThere = !keys.empty();
    // The file comes first, the copy in the world second. Fresh keys are made only if neither is
    // whole.
    if (!isThere) keys = read(TextOf(world.ReadOne("SELECT value FROM Settings WHERE name = ?", {Name})));
    if (keys.empty())
        keys = {{"appId", Secrets::Token().substr(0, 16)}, {"appKey", Secrets::Token()}, {"masterKey", Secrets::Token()}};
    // Written in each case: keys that came from the file replace the copy in the world, so the two
    // cannot drift apart.
    world.Write("INSERT OR REPLACE INTO Settings VALUES (?, ?)", {Name, json::value(json::serialize(keys))});
    if (isThere) return keys;
    std::ofstream fresh(file + ".new");    // a full disk must not leave half a file behind
    fresh << json::serialize(keys) << std::endl;
    // std::endl has flushed the stream, so a failed write shows here, before the rename could
    // replace the file.
    if (!fresh) throw std::runtime_error("cannot write " + file + "; is the disk full?");
    std::filesystem::rename(file + ".new", file);
    return keys;
}

// Gives back the folder so that it can stand inside the expression for the path of world.db: both
// checks are over before that file is opened. A problem with the holidays stops the start only if
// real names are asked for.
static const string& Whole(const Town::Options& options) {
    if (auto problem = Rules::Holidays(options.folder).problem; options.asksRealNames && !problem.empty())
        throw std::runtime_error(problem);
    Copies::CheckWhole(options.folder);
    return options.folder;
}

/// Higher as soon as older services would misread what lies in the folder.
static void CheckVersion(Database& world) {
    // With Own at 1, a stored "2" is refused, while "1" or nothing at all is overwritten with "1".
    // The check has to come before the tables are prepared, which would already change the world.
    constexpr int64_t Own = 1;
    auto stored = world.ReadOne("SELECT value FROM Settings WHERE name = 'Version'");
    if (!stored.is_null() && atoll(TextOf(stored).c_str()) > Own)
        throw std::runtime_error(
            "this world was last opened by newer services, so nothing was touched. Please update the game, then start it again.");
    world.Write("INSERT OR REPLACE INTO Settings VALUES ('Version', ?)", {json::value(std::to_string(Own))});
}

Town::Town(const Options& options)
    : folder(options.folder), world(Whole(options) + "/world.db"),
      accounts(options.folder + "/accounts.db", options.asksRealNames), tables(world), messages(tables),
      leaving(accounts, tables, messages), copies(options.folder, {&accounts.database, &world}) {
    // Settings has to be made first, because CheckVersion and Keys read it, and the tables have to
    // be there before Seeds fills them.
    world.Atomically([&] {
        world.Write("CREATE TABLE IF NOT EXISTS Settings (name TEXT PRIMARY KEY, value TEXT)");
        CheckVersion(world);
        tables.Prepare();
        messages.Prepare();
        Seeds::Sow(tables, messages);
        keys = Keys(options.folder + "/keys.json", world);
    });
    // These functions hold this, so the town must stay at the address where it was made.
    accounts.onEnded = [this](const string& session) { tables.Forget(session); };
    // The ban is checked first: if that throws, a leaving that has begun is not ended.
    accounts.checkEntry = [this](const string& account) {
        People::CheckBan(world, account);
        leaving.End(account);
    };
    copies.onNewDay = [this] { leaving.CountDay(); };
}

// Path and method must both fit, otherwise there is no door. A path with a slash at its end takes
// one more part: "/keeper/x" fits "/keeper/", but "/keeper/x/y" does not.
const Town::Door* Town::FindDoor(const Call& call) {
    for (auto& door : Doors()) {
        bool isFolder = door.path.back() == '/';    // of things that have a name, and nothing below them
        if (door.method == call.method &&
            (isFolder ? call.path.starts_with(door.path) && call.path.find('/', door.path.size()) == string::npos
                      : call.path == door.path))
            return &door;
    }
    return nullptr;
}

void Town::Commit() {
    // Asked before the commits, because they settle the very changes it asks about.
    bool hasChanges = HasChanges();
    world.Commit();
    accounts.database.Commit();
    // So Look runs only after a commit that had something to write.
    if (!hasChanges) return;
    try {
        copies.Look();
        accounts.database.Commit();            // a new day is written there, and nothing is copied meanwhile
    } catch (const std::exception& error) {    // what players did is stored all the same
        Log::Write(string("failed: a new day: ") + error.what());
    }
}

// Goes by the path alone, since the statement has not been read yet. Each rows call of somebody
// signed in therefore gets the room of a save, and Execute applies the limit of the table itself
// later.
size_t Town::MostBytes(const Call& call, bool isSignedIn) {
    auto* door = FindDoor(call);    // what a table takes is asked later; around a save stand a few words more
    return door && door->kind == "rows" && isSignedIn ? Limits::LargestSave * 3 / 2 : Limits::LongestCall;
}

// A missing token and a refused one both give an empty id. Other exceptions pass through to
// whoever asked.
string Town::WhoCalls(const Call& call) {
    if (call.token.empty()) return "";
    try {
        return accounts.Identify(call.token).id;
    } catch (const Refusal&) { return ""; }
}

bool Town::SendsCode(const Call& call) { return call.path == PathOfCodes; }
// An unsigned call gives false even on these paths, so no hashing is spent on what Answer will
// refuse anyway.
bool Town::ChecksPassword(const Call& call) {
    return (call.path == PathOfSignIn || call.path == PathOfRegister || call.path == PathOfOperator) && IsSigned(call);
}

Password Town::ReadPassword(const Call& call, const json::object& form, const Caller& caller) {
    if (call.path == PathOfRegister) return accounts.NewPassword(form, caller);
    return accounts.PasswordOf(TextOf(form, "account"), TextOf(form, "password"), call.path == PathOfOperator, caller);
}

// A refusal is not thrown from here but carried inside the Password. Hashed throws it later,
// within Answer, where it becomes an ordinary reply. A body that is no JSON object gives nothing.
// The password comes back unhashed.
optional<Password> Town::PreparePassword(const Call& call) {
    try {
        auto form = Limits::Parse(call.body);
        if (!form || !form->is_object()) return std::nullopt;
        return ReadPassword(call, form->get_object(), {.address = Limits::ComputerOf(call.address)});
    } catch (const Refusal& refusal) { return Password{.refusal = refusal}; }
}

/// Both keys are in every client, and in the code to join: this shows that the call means us and comes from the house,
/// not who makes it.
bool Town::IsSigned(const Call& call) {
    bool isMaster = call.sign.ends_with(",master");
    auto key = TextOf(keys, isMaster ? "masterKey" : "appKey");
    // The end of the sign chooses the key and is part of the compared text, too. For the timestamp
    // 1000 the right text is the digest of "1000" followed by the key, then ",1000", and with the
    // master key also ",master".
    auto right = Secrets::Md5(call.timestamp + key) + "," + call.timestamp + (isMaster ? ",master" : "");
    return call.appId == TextOf(keys, "appId") && Secrets::AreEqual(call.sign, right);
}

/// Games from before there were signatures show the sentence as it stands here, whatever their language.
static Refusal NotOfTheHouse(const Call& call) {
    // No sign at all means an old game, which is asked to update. A sign that does not fit gets
    // the advice to ask the host for a new code to join.
    if (call.sign.empty())
        return Refusal(
            "426", "这里的游戏版本旧了，更新之后就能回来啦。\nThis game is too old. Please update it, then come back.");
    return Refusal("4030", "小岛不认得这份加入码了，请向主人要一份新的，再加入一次。自己玩的话，重新打开游戏就好。");
}

static json::object Envelope(const string& code, const string& message, json::value data) {
    return {{"code", code}, {"message", message}, {"data", std::move(data)}};
}

Reply Town::Failure() { return {.body = json::serialize(Envelope("500", "服务出了点问题，请稍后再试。", nullptr))}; }

Reply Town::Refuse(const Refusal& refusal) { return {.body = json::serialize(Envelope(refusal.code, refusal.what(), nullptr))}; }

Reply Town::Answer(const Call& call) {
    // Pages are looked up before the doors, so they need no signature, take no fault and leave no
    // line in the log.
    if (call.method == "GET") {
        if (auto page = Pages::Find(call.path)) return {.body = *page, .type = "text/html;charset=utf-8"};
        if (call.path == "/wendle/privacy") return {.body = Rules::Privacy(), .type = "text/plain;charset=utf-8"};
    }
    auto* door = FindDoor(call);
    if (!door) {
        Log::Call(call.method + " an unknown path: 404");
        return {.status = 404, .body = json::serialize(Envelope("404", "没有这个功能。", nullptr))};
    }

    Reply reply;
    json::object answer;
    string what = door->path;
    Faults::Fault fault;
    try {
        json::value parsed;
        // An empty body is allowed, a broken one is refused. JSON that is no object, such as [1],
        // passes, and the method then sees an empty object.
        if (!call.body.empty() && call.method == "POST") {
            auto body = Limits::Parse(call.body);
            if (!body) throw Refusal("400", "无法理解的请求。");
            parsed = std::move(*body);
        }
        static const json::object none;
        Visit visit{call, parsed.is_object() ? parsed.get_object() : none, {}, {}};
        string kind = door->kind;
        // A copy, because reading certain tables lowers it below.
        auto needs = door->needs;
        if (needs != Door::Nothing && !IsSigned(call)) throw NotOfTheHouse(call);
        // The statement has to be read before the fault is taken, since the kind of fault depends
        // on its table and verb.
        if (kind == "rows") {
            auto* values = visit.body.if_contains("placeholderParamList");
            visit.statement = Statement::Read(TextOf(visit.body, "sql"), values ? *values : json::value());
            auto& statement = *visit.statement;
            if (auto* version = visit.body.if_contains("version"); version && version->is_int64())
                statement.version = version->get_int64();
            what += " " + Table::Get(statement.table).name;
            bool isSave = statement.table == "GameSaveData", isRead = statement.verb == Statement::Select;
            // A save that is read counts as "load", and any write to it as "save". In other tables
            // reading is "query", while insert, update and delete all count as "insert".
            kind = isSave ? (isRead ? "load" : "save") : isRead ? "query" : "insert";
            if (isRead && (statement.table == "ParticipateAnimal" || statement.table == "Announcement"))
                needs = Door::Joined;    // are there before anybody signs in
        }
        if (kind == "keeper" && TextOf(visit.body, "seen").empty()) kind.clear();    // only what he has said yes to
        // A call that has waited takes no new fault. Otherwise a slow one could be put off again
        // each time it came back.
        if (!call.hasWaited) fault = faults.Take(kind);
        if (fault.kind == Faults::Hang) return {.isHeld = true};
        // Returned before anything is done, so the call has to be given to Answer again. A late
        // fault falls through instead: the call takes effect now and only its reply carries the
        // delay.
        if (fault.kind == Faults::Slow) return {.delay = fault.delay, .isUndone = true};
        if (fault.kind == Faults::Refuse) throw Refusal("503", "服务暂时繁忙，请稍后再试。");

        // Identify throws a Refusal for a token it does not accept, which here ends the call.
        if (needs > Door::Joined) {
            if (call.token.empty()) throw Refusal("401", "请先登录。");
            visit.caller = accounts.Identify(call.token);
            if (needs == Door::Operator && !visit.caller.isOperator) throw Refusal("401", "没有权限。");
        } else if ((visit.statement || door->answer == &Town::VerifyRealName) && !call.token.empty()) {
            try {
                visit.caller = accounts.Identify(call.token);    // players find their own team, and tell their own age
            } catch (const Refusal&) {}                          // a stale token is nobody's
        }
        // Set after Identify, whose result replaces the whole caller.
        visit.caller.address = Limits::ComputerOf(call.address);
        visit.caller.isLocal = call.isLocal;

        json::value data;
        bool concernsRows = visit.statement || door->answer == &Town::Classes;
        // Done ahead of the method, so that it already works on rows that are up to date.
        if (concernsRows && !world.isFull) GuildWeeks::CatchUp(tables);    // without room players can still read
        world.Atomically([&] { data = (this->*door->answer)(visit); });
        // Reached only if the method has not thrown.
        messages.Spread();
        // A method behind a Bare door has to return an object: for anything else as_object throws,
        // and the reply becomes a 500.
        answer = door->shape == Door::Bare ? data.as_object() : Envelope("200", "", std::move(data));
    } catch (const Refusal& refusal) {
        answer = Envelope(refusal.code, refusal.what(), nullptr);
        reply.status = refusal.status;
    } catch (const std::exception& error) {
        // The cause goes into the log only; the client gets a general sentence.
        Log::Write("failed: " + what + ": " + error.what());
        answer = Envelope("500", "服务出了点问题，请稍后再试。", nullptr);
    }
    answer["requestId"] = std::to_string(++requests);
    // Replies of Bare doors may have no code and are then logged as 200.
    Log::Call(call.method + " " + what + ": " + (answer.contains("code") ? TextOf(answer, "code") : "200"));
    // By now the call has taken effect; only its reply is made unreadable.
    reply.body = fault.kind == Faults::Garble ? "<<< nonsense" : json::serialize(answer);
    reply.delay = fault.delay;
    return reply;
}

// Like Answer, but a message that cannot be read or that fails inside gets no reply at all: isHeld
// is set, just as for the fault Hang.
Reply Town::AnswerMessage(const string& text, const Caller& caller, bool isTooMuch, bool hasWaited) {
    boost::system::error_code error;
    auto request = json::parse(text, error);
    auto fault = hasWaited ? Faults::Fault() : faults.Take("message");
    if (fault.kind == Faults::Hang || error || !request.is_object()) return {.isHeld = true};
    if (fault.kind == Faults::Slow) return {.delay = fault.delay, .isUndone = true};
    json::object answer;
    try {
        // A planted refusal and too many messages share one flag, so messages.Answer words the
        // refusal in both cases.
        answer = messages.Answer(request.get_object(), caller, fault.kind == Faults::Refuse || isTooMuch);
    } catch (const std::exception& problem) {
        Log::Write(string("failed: message: ") + problem.what());
        return {.isHeld = true};
    }
    Log::Call("MESSAGE " + TextOf(answer, "originalEventType") + ": " + TextOf(answer, "code"));
    return {.body = fault.kind == Faults::Garble ? "<<< nonsense" : json::serialize(answer), .delay = fault.delay};
}

// ---- accounts

static Password Hashed(const optional<Password>& before, const std::function<Password()>& read) {
    // A password that was prepared must arrive hashed: it is taken as it is, and only one that is
    // read here gets hashed here. A refusal kept from the preparation is thrown now.
    if (before && before->refusal) throw *before->refusal;
    auto password = before ? *before : read();
    if (!before) password.Hash();
    return password;
}

json::value Town::Register(Visit& visit) {
    auto password = Hashed(visit.call.password, [&] { return ReadPassword(visit.call, visit.body, visit.caller); });
    accounts.Register(visit.body, password, visit.caller);
    return nullptr;
}

json::value Town::SignIn(Visit& visit) {
    return accounts.SignIn(
        Hashed(visit.call.password, [&] { return ReadPassword(visit.call, visit.body, visit.caller); }), visit.caller);
}

json::value Town::SignOut(Visit& visit) {
    accounts.SignOut(visit.caller);
    return nullptr;
}

json::value Town::SignInByPhone(Visit& visit) {
    return accounts.SignInByPhone(TextOf(visit.body, "phone"), TextOf(visit.body, "captcha"), visit.caller);
}

json::value Town::SignInByToken(Visit& visit) { return accounts.SignInByToken(TextOf(visit.body, "token"), visit.caller); }

json::value Town::SignInOperator(Visit& visit) {
    return accounts.SignInOperator(
        Hashed(visit.call.password, [&] { return ReadPassword(visit.call, visit.body, visit.caller); }), visit.caller);
}

json::value Town::SendCode(Visit& visit) {
    return json::value(accounts.SendCode(TextOf(visit.body, "phone"), TextOf(visit.body, "account"), visit.caller));
}

static string Unescape(const string& text) {
    string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        // A sign of percent without two hex digits behind it stays as it is: "a%20b+5%" becomes "a
        // b 5%". Each escape gives one byte, so letters of several bytes come together again one
        // by one.
        if (text[i] == '%' && i + 2 < text.size() && isxdigit(text[i + 1]) && isxdigit(text[i + 2])) {
            plain += char(std::stoi(text.substr(i + 1, 2), nullptr, 16));
            i += 2;
        } else plain += text[i] == '+' ? ' ' : text[i];
    }
    return plain;
}

// Splits first and unescapes afterwards, so an escaped & or = stays inside its value. From
// "a=1&b&a=2" come a as "2", since the last one wins, and b as an empty text.
static map<string, string> Parameters(const string& query) {
    map<string, string> all;
    for (size_t start = 0; start < query.size();) {
        auto end = std::min(query.find('&', start), query.size());
        auto one = query.substr(start, end - start);
        // Only the first = cuts: "x=1=2" gives x the value "1=2".
        auto cut = std::min(one.find('='), one.size());
        all[Unescape(one.substr(0, cut))] = cut < one.size() ? Unescape(one.substr(cut + 1)) : "";
        start = end + 1;
    }
    return all;
}

json::value Town::ChangePhone(Visit& visit) {
    auto given = Parameters(visit.call.query);
    // These come in the query, not in the body. The brackets give an empty text for what is
    // missing.
    accounts.ChangePhone(given["phone"], given["captcha"], visit.caller);
    return nullptr;
}

json::value Town::AccountInfo(Visit& visit) { return accounts.Info(visit.caller); }

json::value Town::DeletePlayer(Visit& visit) {
    if (visit.caller.isOperator) throw Forbidden();
    // This only begins the leaving. The constructor ties the rest to callbacks: CountDay runs with
    // each new day, and End when checkEntry is called for the account.
    leaving.Begin(visit.caller);
    return nullptr;
}

// ---- small things

json::value Town::CleanWords(Visit& visit) {
    constexpr size_t Longest = 100'000;    // bytes: no field of the game takes more
    auto text = TextOf(visit.body, "content");
    if (text.size() > Longest) throw Limits::TooLong();
    auto clean = Words::Clean(text);
    // Dirty means just that cleaning has changed something in the text.
    return {{"isDirty", clean != text}, {"content", clean}};
}

json::value Town::ServerTime(Visit&) { return Clock::Milliseconds() / Clock::Second; }

json::value Town::Configuration(Visit& visit) { return GameInfo::Read(world, visit.call.url + "/download/"); }

json::value Town::ChangeConfiguration(Visit& visit) {
    auto* value = visit.body.if_contains("value");
    if (TextOf(visit.body, "key") != GameInfo::Name || !value || !value->is_object()) throw Refusal("400", "无法理解的请求。");
    GameInfo::Write(world, value->get_object());
    return nullptr;
}

json::value Town::Keep(Visit& visit) {
    // What stands behind the last slash names the task. FindDoor has made sure that nothing else
    // stands between it and "/keeper/".
    return Keeping(tables, accounts).Do(visit.call.path.substr(visit.call.path.rfind('/') + 1), visit.body);
}

/// Usage is not kept: nobody reads it. The client only wants its tag.
json::value Town::Track(Visit& visit) {
    auto& known = visit.call.clientTag;
    // A tag of up to 40 characters, digits and small a to f, is sent back as it came. With
    // anything else, such as "3FA" or no tag, the client gets a new one of 24 characters.
    bool isOurs = !known.empty() && known.size() <= 40 && known.find_first_not_of("0123456789abcdef") == string::npos;
    return {{"clientTag", isOurs ? known : Secrets::Digest(Secrets::Token()).substr(0, 24)}};
}

json::value Town::RulesForMinors(Visit& visit) {
    return Rules::All(
        visit.call.url, accounts.asksRealNames, TextOf(world.ReadOne("SELECT value FROM Settings WHERE name = 'contact'")));
}
json::value Town::Holiday(Visit&) { return Rules::Today(folder); }

// The door asks for no token. If a valid one came along, Answer has filled in the caller;
// otherwise only the address and isLocal are set.
json::value Town::VerifyRealName(Visit& visit) {
    return accounts.VerifyRealName(TextOf(visit.body, "cardNo"), TextOf(visit.body, "realName"), visit.caller);
}

json::value Town::NotYet(Visit&) { throw Refusal("404", "这个功能还没有开放。"); }

// ---- rows

json::value Town::Execute(Visit& visit) {
    auto& statement = *visit.statement;
    auto& caller = visit.caller;
    static const map<string, Statement::Verb> verbs{{"query", Statement::Select}, {"create", Statement::Insert},
        {"update", Statement::Update}, {"delete", Statement::Delete}};
    // The path and the statement have to agree: an update sent to ".../query" is refused. The map
    // covers each verb that Doors leads here, so at() finds it.
    if (verbs.at(visit.call.path.substr(visit.call.path.rfind('/') + 1)) != statement.verb)
        throw Refusal("400", "无法理解的请求。");
    // The finer limit behind MostBytes. A table that takes 100000 bytes allows a body of 150000,
    // or LongestCall if that is more.
    if (visit.call.body.size() > std::max(Limits::LongestCall, Table::Get(statement.table).mostBytes * 3 / 2))
        throw Limits::TooLong();
    // Somebody banned can still read; only writes are checked, and operators are exempt.
    if (statement.verb != Statement::Select && !caller.isOperator) People::CheckBan(world, caller.id);

    switch (statement.verb) {
    case Statement::Select: {
        // Only misses are counted: a query for a gift code that finds no row. Check comes before
        // Find, so a refusal there does not depend on whether the code exists.
        auto code = Rights::GiftCode(statement);
        if (!code.empty() && !caller.isOperator) giftCodes.Check(caller.id);
        auto rows = tables.Find(statement, caller);
        if (!code.empty() && rows.empty()) giftCodes.Count(caller.id);
        return rows;
    }
    case Statement::Insert: {
        json::array rows;
        rows.push_back(tables.Insert(statement, caller));
        return rows;
    }
    case Statement::Update: {
        json::array rows;
        // Nothing to tell gives an empty list, not a list with an empty row.
        if (auto told = tables.Update(statement, caller); !told.empty()) rows.push_back(std::move(told));
        return rows;
    }
    case Statement::Delete: tables.Delete(statement, caller); break;
    }
    return json::array();
}

/// Counts a table, or finds players and guilds by a part of their name or number.
json::value Town::Classes(Visit& visit) {
    auto given = Parameters(visit.call.query);
    // The length is taken from a copy of the door's path, so both must be changed together.
    auto name = Unescape(visit.call.path.substr(strlen("/cloud-storage/1.1/classes/")));
    auto& table = Table::Get(name);
    if (given.contains("count"))
        return {{"code", "200"}, {"message", ""}, {"count", tables.Count(table)}, {"results", json::array()}};

    // Whatever is listed here can be searched without signing in, since the door asks only for the
    // signature. Think of that before adding a column.
    static const map<string, set<string>> searched{
        {"UserData", {"PlayerName", "UIDNum"}}, {"LCGuildData", {"GuildName", "UIDNum"}}};
    auto where = Lists::Members(given["where"]);
    auto columns = searched.find(name);
    // Exactly one condition is taken, which also makes sure that begin() points at something
    // below.
    if (columns == searched.end() || where.size() != 1) throw Refusal("404", "没有这个功能。");
    string column(where.begin()->key());
    auto pattern = TextOf(where.begin()->value().is_object() ? where.begin()->value().get_object() : json::object(), "$regex");
    // The pattern has to be one quoted text: \Qann\E has 7 characters, of which the 3 in the
    // middle are searched. At least 4 keeps the subtraction below from wrapping around.
    if (!columns->second.contains(column) || !pattern.starts_with("\\Q") || !pattern.ends_with("\\E") || pattern.size() < 4)
        throw Refusal("404", "没有这个功能。");

    string text = pattern.substr(2, pattern.size() - 4);    // always a plain text: no pattern is ever run
    // A text that itself contains \E has its quotation closed and opened again around it:
    // a\E\\E\Qb stands for a\Eb. Going on by 2 steps over the \E just put in, so it is not taken
    // for the start of another match.
    const string end = "\\E\\\\E\\Q";
    for (size_t place = 0; (place = text.find(end, place)) != string::npos; place += 2) text.replace(place, end.size(), "\\E");
    int64_t most = given.contains("limit") ? atoll(given["limit"].c_str()) : 100;
    return {{"code", "200"}, {"message", ""}, {"results", tables.Search(table, column, text, most)}};
}
