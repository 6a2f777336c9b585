/*
 * Builds the data a game needs to limit minors' playing time and spending: a settings document, a
 * verdict for today and a privacy text. All fills the fixed settings with addresses under the
 * caller's url. Today answers by weekday first and turns to the holiday list only when the weekday
 * does not decide. That list is read again on every such lookup, so an edited holidays.csv counts
 * without a restart.
 */
#include "Rules.h"
#include "Clock.h"
#include "Design.h"
#include "Log.h"
#include <algorithm>
#include <ctime>
#include <fstream>
#include <regex>
#include <sstream>

// Minors play one hour, from eight to nine in the evening, on Fridays, weekends and holidays.
constexpr int NoPlay = 0, OneHour = 1;

// The notices and the figures below state the same rules twice, so change them together: 50元 in
// payText is limitValue 5000, and 20时至21时 is startTime 20, endTime 21 and 3600 seconds.
// Placeholders such as {0} are passed on unfilled. An ASCII closing bracket right before a double
// quote would end this raw string early.
static const char* Settings = R"({
  "projectSettingData": {"aboveAge": 0, "ageTipContent": "", "hasPayContent": false},
  "generalSettingData": {
    "supportAntiAddictionSystem": true,
    "privacyTips": "欢迎来到小岛！开始之前，请阅读并同意我们的隐私政策。我们只保存游戏需要的数据：你的账号、小岛的进度，以及你发给其他岛民的消息。",
    "registerTips": "根据国家新闻出版署的规定，请填写真实姓名和身份证号完成实名认证。我们只保留你的出生日期。",
    "warningText": "{0}\n\n{1}",
    "timeLimitText": "未满18周岁的玩家，仅可在周五、周六、周日和法定节假日的20时至21时游玩1小时。",
    "payText": "未满8周岁不可付费；8至16周岁单次不超过50元，每月累计不超过200元；16至18周岁单次不超过100元，每月累计不超过400元。",
    "noPayText": "本游戏没有付费内容。",
    "timeEndText": "今天的游玩时间还剩{0}分钟。小岛会等你回来，早点休息吧！",
    "noDataText": "今天没有可以游玩的时间，我们下次再见！",
    "limitHourText": "现在不在可以游玩的时间内。请在20时至21时再来小岛吧！",
    "registerSuccessText_UnderAge": "实名认证成功。\n{0}",
    "registerSuccessText": "实名认证成功！",
    "playTimeText": "{0}/{1} 分钟",
    "limitTimeTextRate": 0,
    "paySetting": {"limitSettings": [
      {"minAge": 0, "maxAge": 8, "payDatas": {"datas": [{"payLimitType": 0, "limitValue": 0}]}},
      {"minAge": 8, "maxAge": 16, "payDatas": {"datas": [{"payLimitType": 0, "limitValue": 5000}, {"payLimitType": 3, "limitValue": 20000}]}},
      {"minAge": 16, "maxAge": 18, "payDatas": {"datas": [{"payLimitType": 0, "limitValue": 10000}, {"payLimitType": 3, "limitValue": 40000}]}}
    ]},
    "timeLimitSetting": {"settings": [
      {"limitMode": [0], "limitCondition": 0, "weekLimitData": {"weekDataList": []},
       "dayLimitData": {"setting": {"isLimitAccumulative": true, "limitAccumulativeValue": 0, "isLimitTimePeriod": false,
         "startTime": {"hour": 0, "minute": 0, "second": 0}, "endTime": {"hour": 0, "minute": 0, "second": 0}}}},
      {"limitMode": [1], "limitCondition": 0, "weekLimitData": {"weekDataList": []},
       "dayLimitData": {"setting": {"isLimitAccumulative": true, "limitAccumulativeValue": 3600, "isLimitTimePeriod": true,
         "startTime": {"hour": 20, "minute": 0, "second": 0}, "endTime": {"hour": 21, "minute": 0, "second": 0}}}}
    ]}
  }
})";

json::value Rules::All(const string& url, bool asksRealNames, const string& contact) {
    // Parsed once, on the first call. Each call then changes its own copy, so one caller's url and
    // contact never reach another's answer.
    static const json::value settings = json::parse(Settings);
    json::value all = settings;
    auto& general = all.at("generalSettingData").get_object();
    general["showPrivacy"] = asksRealNames;    // elsewhere the tick at the sign-in is enough
    general["isHolidayUrl"] = url + "/wendle/isHoliday";
    general["isRealIdUrl"] = url + "/wendle/verifyRealName";
    general["isPrivacyUrl"] = url + "/wendle/privacy";
    general["isContactInformation"] = contact;    // without one the game has no such line
    general["isGameUrl"] = url + "/home/";
    general["isGameEnUrl"] = url + "/en/home/";
    return all;
}

Rules::Holidays::Holidays(const string& folder) {
    std::ifstream file(folder + "/holidays.csv");
    string own((std::istreambuf_iterator<char>(file)), {}), line;
    // A missing file reads as empty, and then the built-in list stands in. A file with any content
    // replaces that list entirely rather than adding to it.
    std::istringstream lines(own.empty() ? Design::Holidays : own);
    for (int number = 1; std::getline(lines, line); ++number) {
        static const std::regex Date(R"((\d{4})([-/.])(\d\d?)\2(\d\d?))");    // each spreadsheet saves it in its own way
        // Skips comments, blank lines and headings without digits. An empty line is fine here,
        // since line[0] is then the terminating null.
        if (line[0] == '#' || line.find_first_of("0123456789") == string::npos) continue;
        vector<string> ends;
        for (std::sregex_iterator date(line.begin(), line.end(), Date), end; date != end; ++date) {
            char day[16];
            // Padding makes text order equal date order, which IsHoliday relies on: 2026/5/1
            // becomes 2026-05-01.
            snprintf(day, sizeof day, "%s-%02d-%02d", date->str(1).c_str(), stoi(date->str(3)), stoi(date->str(4)));
            ends.push_back(day);
        }
        // A bad line is left out while the good ones still count; with several bad lines, problem
        // names the last.
        if (ends.size() == 2) days.emplace_back(ends[0], ends[1]);
        else problem = "holidays.csv, line " + std::to_string(number) + ": write two days, such as 2026-05-01,2026-05-05";
    }
}

static bool IsHoliday(const string& date, const string& folder) {
    Rules::Holidays known(folder);
    string last, problem = known.problem;
    for (auto& [from, to] : known.days) {
        // Both ends belong to the holiday, so a single day off is written as the same date twice.
        if (from <= date && date <= to) return true;
        last = std::max(last, to);
    }
    if (problem.empty() && last < date) problem = "no holidays are known after " + last + ": write them into holidays.csv";
    static string told;
    // Since told holds date and problem together, a repeated problem is logged once a day, not at
    // each request.
    if (!problem.empty() && std::exchange(told, date + problem) != date + problem) Log::Write(problem);
    return false;
}
json::value Rules::Today(const string& folder) {
    time_t seconds = Clock::Milliseconds() / Clock::Second;
    tm day;
    localtime_r(&seconds, &day);
    char date[16], now[32];
    strftime(date, sizeof date, "%Y-%m-%d", &day);
    strftime(now, sizeof now, "%Y-%m-%d %H:%M:%S", &day);
    // Sunday is 0, Friday 5 and Saturday 6, so the holiday list is read, and its problems logged,
    // only from Monday to Thursday. The hour plays no part in the result.
    bool isFree = day.tm_wday == 0 || day.tm_wday >= 5 || IsHoliday(date, folder);
    return {
        {"result", isFree ? OneHour : NoPlay}, {"msg", isFree ? "今天20时至21时可以游玩。" : "今天是上学的日子。"}, {"now", now}};
}

// Returns a literal that callers must not free. The periods of fifteen and seven days are plain
// words here, so a change to deletion or backups must be repeated in this text.
const char* Rules::Privacy() {
    return R"(隐私政策

我们保存什么
· 你的账号、昵称和经过加密处理的密码；如果你绑定了手机，还有手机号。
· 小岛的进度：建筑、物品、伙伴和统计数据。
· 你写给别人的话：聊天、留言、签名，还有好友关系和公会。
· 如果进行了实名认证，只保存出生日期，不保存姓名和身份证号。

这些数据放在哪里
数据保存在运行这项服务的电脑上，不会出售，也不会交给广告商。

其他岛民能看到什么
你的昵称、编号、头像、等级、签名、名片、成就、公会，和小岛的样子。用昵称里的几个字就能找到你。登录账号、好友名单和黑名单只有你自己能看到。

你的权利
你可以随时在设置中注销账号。十五天内重新登录，一切都还在；过了十五天（没人上岛的日子不算），你的进度和资料会永久删除，且无法恢复；每日备份里的那一份，再过七天也没有了。
不想让别人留言？在留言板上选“仅好友”或“禁止”。
)";
}
