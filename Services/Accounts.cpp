/*
 * Keeps accounts and their sessions in one database and limits how often a caller may try. A
 * password passes through three steps: PasswordOf or NewPassword checks the limits and prepares
 * the salts, Password::Hash does the slow work without the database, and SignIn, SignInOperator or
 * Register uses the result. Signing in by password or code ends in Start, which ends older
 * sessions and writes a new token. Identify later turns that token back into a Caller. The token's
 * digest serves as the session id, also towards onEnded.
 */
#include "Accounts.h"
#include "Secrets.h"
#include "Words.h"
#include <algorithm>
#include <regex>

// A token's life counts from its last recorded use, a code's from its sending. Farewell is how
// long the token of a closed account still gets an answer of its own.
constexpr int64_t TokenLife = 30 * Clock::Day, CodeLife = 5 * Clock::Minute, Farewell = 10 * Clock::Minute;
constexpr int TriesOfCode = 5;
// Expired codes are not removed by a timer: SendCode sweeps them out once this many are waiting.
constexpr size_t MostCodes = 10'000;
// In lower case, because NewPassword looks names up here after Lower.
static const set<string> Reserved{"gm001", "operator"};

static bool IsLike(const string& text, const char* pattern) {
    // The length is checked first, since std::regex_match may recurse with the length of its text
    // and run out of stack.
    return text.size() < 100 && std::regex_match(text, std::regex(pattern));
}
static bool IsAccount(const string& text) { return IsLike(text, "[a-zA-Z0-9_]{5,15}"); }
static bool IsPassword(const string& text) { return IsLike(text, "[a-zA-Z0-9_]{8,15}"); }
// Eleven digits: 13800000000 passes as 1, 38 and eight more, while 12345 already fails at its
// second digit.
static bool IsPhone(const string& text) {
    return IsLike(text, "1(3[0-9]|4[01456879]|5[0-35-9]|6[2567]|7[0-8]|8[0-9]|9[0-35-9])[0-9]{8}");
}

Accounts::Accounts(const string& file, bool asksRealNames) : database(file), asksRealNames(asksRealNames) {
    database.Atomically([&] {
        // NOCASE holds for the uniqueness and for every "name = ?" below, so RUSSET01 and russet01
        // are one account.
        database.Write(
            "CREATE TABLE IF NOT EXISTS Accounts (id TEXT PRIMARY KEY, name TEXT UNIQUE COLLATE NOCASE, salt TEXT, hash TEXT, "
            "nickName TEXT, phone TEXT, birthday TEXT, isOperator INTEGER)");
        // Leaves out empty phones, so many accounts may have none, while a phone that is given
        // belongs to one account. A second one raises Duplicate.
        database.Write("CREATE UNIQUE INDEX IF NOT EXISTS Phones ON Accounts (phone) WHERE phone != ''");
        // ended is empty while the session is open, and otherwise 'elsewhere', 'left' or
        // 'deleted', which decides what Identify answers.
        database.Write(
            "CREATE TABLE IF NOT EXISTS Tokens (hash TEXT PRIMARY KEY, account TEXT, used INTEGER, address TEXT, ended TEXT)");
        database.Write("CREATE INDEX IF NOT EXISTS TokensOfAccount ON Tokens (account)");
        database.Write("CREATE INDEX IF NOT EXISTS TokensByUse ON Tokens (used)");
    });
}

static string Lower(string text) {
    std::transform(text.begin(), text.end(), text.begin(), ::tolower);
    return text;
}

// ---- passwords

void Password::Hash() {
    // A hash made with several lanes begins with their number, so "2$..." gives 2; one without a
    // "$" was made with a single lane.
    int lanes = known.find('$') == string::npos ? 1 : atoi(known.c_str());
    // Skipped only for a new account, which has nothing to compare with. For an unknown name both
    // salts' conditions still lead here, so the work is done although it can't match.
    if (newSalt.empty() || !known.empty()) hash = Secrets::Hash(text, salt, known.empty() ? Secrets::lanes : lanes);
    if (!newSalt.empty()) newHash = Secrets::Hash(text, newSalt, Secrets::lanes);
}

Password Accounts::PasswordOf(const string& account, const string& text, bool isOperator, const Caller& caller) {
    // Registered names have at most 15 characters, so cutting at 20 can't turn a longer text into
    // somebody's name, and the keys of the counters stay short.
    string name = Lower(account.substr(0, 20)), who = caller.address + "/" + name;
    // Failures are only looked at here and counted in Owner, once the hash is known. Whoever is
    // over a limit is refused before any hashing is spent on him.
    failures.Check(who);
    failuresOfAddress.Check(caller.address);
    // Strangers share one count per name, whatever their address, so guessing from many addresses
    // doesn't help. Who has a session from this address is left out of it.
    if (!isOperator && !Knows(name, caller)) failuresOfStrangers.Check(name);
    hashes.Take(caller.address);
    // The role is part of the search: an operator is unknown to the players' sign-in, and a player
    // to the operators'.
    auto rows = database.Read("SELECT id, salt, hash FROM Accounts WHERE name = ? AND isOperator = ?", {name, isOperator});
    Password password{
        .text = text.substr(0, 100), .account = name, .salt = "nobody", .isOperator = isOperator};    // as slow for unknown names
    if (rows.empty()) return password;
    password.salt = TextOf(rows[0][1]);
    password.known = TextOf(rows[0][2]);
    // With two lanes, a hash that doesn't begin with "2$" gets a new salt here. Hash then fills
    // newHash too, and Owner stores the pair once the password has proved right.
    if (Secrets::lanes > 1 && !password.known.starts_with(std::to_string(Secrets::lanes) + "$"))
        password.newSalt = Secrets::Token();
    return password;
}

Password Accounts::NewPassword(const json::object& form, const Caller& caller) {
    auto name = TextOf(form, "account"), text = TextOf(form, "password");
    if (!IsAccount(name)) throw Refusal("400", "账号为5到15位字母、数字或下划线。");
    if (!IsPassword(text)) throw Refusal("400", "密码为8到15位字母、数字或下划线。");
    names.Take(caller.address);                       // else somebody could ask for all names that there are
    bool isLikeId = IsLike(name, "0[0-9a-f]{11}");    // he would be taken for another player
    // Find looks for ids as well as names, which is why a name shaped like an id is refused. The
    // name can still be taken before Register runs; its INSERT catches that.
    if (isLikeId || Reserved.contains(Lower(name)) || !Find(name).empty()) throw Refusal("409", "该账号已被注册。");
    hashes.Take(caller.address);
    return {.text = text, .newSalt = Secrets::Token()};
}

// Ended sessions count as well. A row is forgotten when Start clears out what was unused for 60
// days, and it moves along when SignInByToken stores a new address.
bool Accounts::Knows(const string& account, const Caller& caller) {
    return !database
                .ReadOne("SELECT 1 FROM Tokens JOIN Accounts ON id = account WHERE name = ? AND address = ?",
                    {account, caller.address})
                .is_null();
}

string Accounts::Owner(const Password& password, const Caller& caller) {
    // For an unknown name known is empty, and that alone refuses it.
    if (!password.known.empty() && Secrets::AreEqual(password.hash, password.known)) {
        // The account is read again by name and hash, because others may have been served while
        // the hash was made. If it was erased or its password replaced meanwhile, no id comes back
        // and the attempt fails.
        auto id =
            TextOf(database.ReadOne("SELECT id FROM Accounts WHERE name = ? AND hash = ?", {password.account, password.known}));
        if (!id.empty() && !password.newHash.empty())
            database.Write("UPDATE Accounts SET salt = ?, hash = ? WHERE id = ?", {password.newSalt, password.newHash, id});
        if (!id.empty()) return id;
    }
    // These keys must be built as in PasswordOf, or it would check counts that nobody raises.
    failures.Count(caller.address + "/" + password.account);
    failuresOfAddress.Count(caller.address);
    if (!password.isOperator && !Knows(password.account, caller)) failuresOfStrangers.Count(password.account);
    throw Refusal("401", "账号或密码错误。");
}

// ---- accounts

void Accounts::Register(const json::object& form, const Password& password, const Caller& caller) {
    auto name = TextOf(form, "account"), phone = TextOf(form, "phone"), code = TextOf(form, "captcha");
    if (!phone.empty() && !IsPhone(phone)) throw Refusal("400", "手机号格式不正确。");
    if (phone.empty() && !code.empty()) throw Refusal("400", "请输入手机号。");
    bool isProved = !code.empty();
    if (isProved) TakeCode(phone, code, caller);
    // Asked only after the code has been accepted, so the answer tells nothing about phones the
    // caller hasn't proved.
    if (isProved && !Owner(phone).empty()) throw Refusal("409", "该手机号已绑定其他账号。");
    try {    // a phone that was never proved is not kept: nobody can sign in with it
        database.Atomically([&] {
            // The values go by position, so they must keep the order of the columns in the
            // constructor.
            database.Write("INSERT INTO Accounts VALUES (?, ?, ?, ?, ?, ?, '', 0)",
                {database.NewId(), name, password.newSalt, password.newHash, Words::Clean(TextOf(form, "nickName").substr(0, 60)),
                    isProved ? phone : ""});
        });
    } catch (const Duplicate&) { throw Refusal("409", "该账号已被注册。"); }    // twice at the same moment
}

string Accounts::Owner(const string& phone) {    // "!= ''" is what the index asks for
    return TextOf(database.ReadOne("SELECT id FROM Accounts WHERE phone = ? AND phone != '' AND isOperator = 0", {phone}));
}

// The account must exist: at(0) throws when there is no row.
json::value Accounts::Welcome(const string& account, const string& token) {
    auto row = database.Read("SELECT nickName, birthday FROM Accounts WHERE id = ?", {account}).at(0);
    auto birthday = TextOf(row[1]);
    // This date goes only into the answer. The column stays empty, so VerifyRealName still sees an
    // account without a birthday.
    if (birthday.empty() && !asksRealNames) birthday = "1990-01-01";
    // The client gets JSON as text inside the JSON, such as {"Anti_BirthDay":"1949-12-31"}, or
    // null without a birthday.
    json::value identity =
        birthday.empty() ? json::value() : json::value(json::serialize(json::object{{"Anti_BirthDay", birthday}}));
    return {{"token", token}, {"data", {{"nickName", row[0]}, {"userId", account}, {"platformId", ""}, {"identity", identity}}}};
}

json::value Accounts::Start(const string& account, const Caller& caller) {
    // Comes before any change, so whoever is refused here doesn't end the session he has
    // elsewhere.
    if (checkEntry) checkEntry(account);
    auto token = Secrets::Token();
    vector<string> ended;
    database.Atomically([&] {
        auto now = Clock::Milliseconds();
        // Collected before the UPDATE, after which they could not be told from sessions that ended
        // earlier.
        for (auto& row : database.Read("SELECT hash FROM Tokens WHERE account = ? AND ended = ''", {account}))
            ended.push_back(TextOf(row[0]));
        database.Write("UPDATE Tokens SET ended = 'elsewhere' WHERE account = ? AND ended = ''", {account});
        // Rows outlive their tokens, 60 days against 30, so Identify can still say why one ended
        // and Knows still finds the address.
        database.Write("DELETE FROM Tokens WHERE used < ?", {now - 2 * TokenLife});
        database.Write("INSERT INTO Tokens VALUES (?, ?, ?, ?, '')", {Secrets::Digest(token), account, now, caller.address});
    });
    // Told after the transaction, when the ends are already written.
    if (onEnded)
        for (auto& session : ended) onEnded(session);
    return Welcome(account, token);
}

json::value Accounts::SignIn(const Password& password, const Caller& caller) { return Start(Owner(password, caller), caller); }

json::value Accounts::SignInByPhone(const string& phone, const string& code, const Caller& caller) {
    TakeCode(phone, code, caller);
    auto account = Owner(phone);
    if (account.empty()) throw Refusal("404", "该手机号尚未绑定账号。");
    return Start(account, caller);
}

json::value Accounts::SignInByToken(const string& token, const Caller& caller) {
    auto who = Identify(token);
    if (who.isOperator) throw Forbidden();
    if (checkEntry) checkEntry(who.id);
    // The token stays the same. Its row takes the new address, by which Knows will recognise the
    // player, and its life starts anew.
    database.Write(
        "UPDATE Tokens SET address = ?, used = ? WHERE hash = ?", {caller.address, Clock::Milliseconds(), who.session});
    return Welcome(who.id, token);
}

void Accounts::SignOut(const Caller& caller) {
    // 'left' leads to 720 in Identify, not to the 450 of a sign-in elsewhere.
    database.Write("UPDATE Tokens SET ended = 'left' WHERE hash = ?", {caller.session});
    if (onEnded) onEnded(caller.session);
}

void Accounts::SignOutEverywhere(const string& account) {
    auto sessions = database.Read("SELECT hash FROM Tokens WHERE account = ? AND ended = ''", {account});
    database.Write("UPDATE Tokens SET ended = 'left' WHERE account = ? AND ended = ''", {account});
    if (onEnded)
        for (auto& session : sessions) onEnded(TextOf(session[0]));
}

// The password must come from PasswordOf with isOperator set. That search sees only operators, so
// a player's name arrives without a known hash and Owner refuses it.
json::value Accounts::SignInOperator(const Password& password, const Caller& caller) {
    auto id = Owner(password, caller);
    auto token = Start(id, caller).at("token");
    return {{"token", token}, {"data", {{"administrator", true}, {"loginTime", Clock::Now()}, {"nickName", "operator"},
                                           {"roleList", {"operator"}}, {"userId", id}}}};
}

string Accounts::NewOperatorPassword() {
    auto password = Secrets::Password(), salt = Secrets::Token();
    database.Atomically([&] {
        // The first call adds a row without a password, and the UPDATE below fills it just as it
        // does on later calls. The name can't collide, since NewPassword keeps it reserved.
        if (!HasOperator())
            database.Write("INSERT INTO Accounts VALUES (?, 'operator', '', '', '', '', '', 1)", {database.NewId()});
        database.Write(
            "UPDATE Accounts SET salt = ?, hash = ? WHERE isOperator = 1", {salt, Secrets::Hash(password, salt, Secrets::lanes)});
        // Whoever signed in with the earlier password has to sign in again.
        database.Write("DELETE FROM Tokens WHERE account IN (SELECT id FROM Accounts WHERE isOperator = 1)");
    });
    return password;
}

bool Accounts::HasOperator() { return !database.ReadOne("SELECT 1 FROM Accounts WHERE isOperator = 1").is_null(); }

Caller Accounts::Identify(const string& token) {
    auto hash = Secrets::Digest(token);
    // The LEFT JOIN keeps a token whose account is gone; its id is then null, and it is refused
    // below.
    auto rows = database.Read(
        "SELECT id, name, isOperator, used, ended FROM Tokens LEFT JOIN Accounts ON id = account WHERE Tokens.hash = ?", {hash});
    auto now = Clock::Milliseconds();
    if (rows.empty()) throw Refusal("720", "登录已过期，请重新登录。", 401);
    auto& row = rows[0];
    auto used = row[3].get_int64();
    auto ended = TextOf(row[4]);
    // Close puts its own time into used, so this measures the time since closing. Ten minutes
    // later the token gets 720 like other ended ones.
    if (ended == "deleted" && std::abs(now - used) < Farewell)
        throw Refusal("410", "账号已注销。");    // the client still has to say goodbye
    if (ended == "elsewhere") throw Refusal("450", "账号已在其他设备登录。", 401);
    if (!ended.empty() || row[0].is_null() || used < now - TokenLife) throw Refusal("720", "登录已过期，请重新登录。", 401);
    // Written only when the stored time is over a day off, so other calls just read. A token may
    // thus end up to a day early: used at day 0 and again at day 0.9, it still ends at day 30. The
    // absolute value also repairs a time stored while the clock was ahead.
    if (std::abs(now - used) > Clock::Day) {
        try {
            database.Write("UPDATE Tokens SET used = ? WHERE hash = ?", {now, hash});
        } catch (const DiskFull&) {}    // he can still look at his town
    }
    return {.id = TextOf(row[0]), .name = TextOf(row[1]), .session = hash, .isOperator = row[2] == 1};
}

// Takes the digest, as Caller::session holds it, not the token, and doesn't prolong anything.
bool Accounts::IsSignedIn(const string& session) {
    return !database
                .ReadOne("SELECT 1 FROM Tokens WHERE hash = ? AND ended = '' AND used > ?",
                    {session, Clock::Milliseconds() - TokenLife})
                .is_null();
}

string Accounts::SendCode(const string& phone, const string& account, const Caller& caller) {
    // Taken before the lookup, so requests that are refused below count too.
    sentToAll.Take(caller.address);
    auto to = phone.empty() ? TextOf(database.ReadOne("SELECT phone FROM Accounts WHERE name = ? AND isOperator = 0", {account}))
                            : phone;
    if (!IsPhone(to)) throw Refusal("400", phone.empty() ? "该账号尚未绑定手机号。" : "手机号格式不正确。");
    auto place = to + "/" + caller.address;
    sent.Take(place);
    auto now = Clock::Milliseconds();
    // An end more than five minutes ahead can't come from this clock: it was set back since, and
    // the code would live too long.
    if (codes.size() >= MostCodes)
        std::erase_if(codes, [&](auto& entry) { return entry.second.until < now || entry.second.until > now + CodeLife; });
    if (codes.size() >= MostCodes) throw Refusal("503", "服务暂时繁忙，请稍后再试。");
    auto code = Secrets::Code();
    // Replaces an earlier code of the same phone and computer, and its tries start at zero again.
    codes[place] = {code, now + CodeLife};
    if (caller.isLocal) return code;
    if (showCode) showCode(to, code, caller.address);
    return "";
}

void Accounts::TakeCode(const string& phone, const string& code, const Caller& caller) {
    failuresOfAddress.Check(caller.address);
    auto found = codes.find(phone + "/" + caller.address);
    auto now = Clock::Milliseconds();
    // The address is part of the key, so a code works only from the computer that asked for it.
    if (found == codes.end() || found->second.until < now || found->second.until > now + CodeLife ||
        !Secrets::AreEqual(found->second.code, code)) {
        failuresOfAddress.Count(caller.address);
        // The fifth wrong try erases the code, so even the right one fails afterwards.
        if (found != codes.end() && ++found->second.tries >= TriesOfCode) codes.erase(found);
        throw Refusal("400", "验证码错误或已过期。");
    }
    // Spent from here on, even if the caller then refuses for another reason, such as a phone
    // without an account.
    codes.erase(found);
}

void Accounts::ChangePhone(const string& phone, const string& code, const Caller& caller) {
    TakeCode(phone, code, caller);
    try {
        // No search beforehand: the unique index on phones decides, also between two calls at
        // once.
        database.Write("UPDATE Accounts SET phone = ? WHERE id = ?", {phone, caller.id});
    } catch (const Duplicate&) { throw Refusal("1906", "该手机号已绑定其他账号。"); }
}

json::value Accounts::Info(const Caller& caller) {
    auto phone = TextOf(database.ReadOne("SELECT phone FROM Accounts WHERE id = ?", {caller.id}));
    return {{"account", caller.name}, {"phone", phone}, {"phoneBindStatus", !phone.empty()}};
}

void Accounts::Close(const Caller& caller) {
    database.Write("UPDATE Tokens SET ended = 'deleted', used = ? WHERE hash = ?", {Clock::Milliseconds(), caller.session});
    if (onEnded) onEnded(caller.session);
}

void Accounts::Erase(const string& account) {
    // The account goes first: if the second statement fails, the tokens left over find no account
    // and Identify refuses them.
    database.Write("DELETE FROM Accounts WHERE id = ?", {account});
    database.Write("DELETE FROM Tokens WHERE account = ?", {account});
}

string Accounts::Find(const string& idOrName) {
    // An id wins over a name that looks the same: "id = ?1" is 1 for it and 0 for the name, sorted
    // downwards.
    return TextOf(
        database.ReadOne("SELECT id FROM Accounts WHERE id = ?1 OR name = ?1 ORDER BY id = ?1 DESC LIMIT 1", {idOrName}));
}

string Accounts::Latest() {
    // The rowid decides between sessions used in the same millisecond, in favour of the later row.
    return TextOf(database.ReadOne("SELECT account FROM Tokens JOIN Accounts ON id = account WHERE ended = '' AND isOperator = 0 "
                                   "ORDER BY used DESC, Tokens.rowid DESC LIMIT 1"));
}

/// An identity number of GB 11643 with its check character; the birthday in it, or empty.
static string Birthday(const string& card) {
    if (!IsLike(card, "[1-9][0-9]{16}[0-9Xx]")) return "";
    constexpr int weights[] = {7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2};
    int sum = 0;
    // For 11010519491231002 the sum is 167, and 167 % 11 is 2. Place 2 of the string below is X,
    // so the card must end in X or x.
    for (int i = 0; i < 17; ++i) sum += (card[size_t(i)] - '0') * weights[i];
    if ("10X98765432"[sum % 11] != toupper(card[17])) return "";
    string day = card.substr(6, 4) + "-" + card.substr(10, 2) + "-" + card.substr(12, 2);
    auto time = Clock::Read(day + "T00:00:00Z");
    // Written back and compared, so a day that the calendar lacks can't pass as another one. A day
    // still to come is refused as well.
    return time && Clock::Text(*time).starts_with(day) && *time < Clock::Milliseconds() ? day : "";
}

json::value Accounts::VerifyRealName(const string& card, const string& name, const Caller& caller) {
    auto answer = [&](const char* result, bool isRight, const char* reason) {
        return json::value{{"result", result}, {"isok", isRight}, {"realname", name}, {"idcard", card},
            {"error_code", isRight ? "0" : "1"}, {"reason", reason}};
    };
    if (caller.id.empty()) return answer("2", false, "请先登录。");
    auto& player = caller.id;
    if (!TextOf(database.ReadOne("SELECT birthday FROM Accounts WHERE id = ?", {player})).empty())
        return answer("2", false, "该账号已完成实名认证。");
    // The prefix keeps these counts apart from those of passwords, which share the same Tries:
    // five wrong cards in five minutes.
    failures.Check("card/" + player);
    auto birthday = Birthday(card);
    // The size is in bytes: two Chinese characters of UTF-8 make six, the least that is accepted.
    if (birthday.empty() || name.size() < 6) {
        failures.Count("card/" + player);
        return answer("2", false, "姓名与身份证号不匹配。");
    }
    database.Write("UPDATE Accounts SET birthday = ? WHERE id = ?", {birthday, player});
    return answer("1", true, "");
}
