/*
 * Works out when an activity runs, whether the player's level opens it, and what a day is called.
 * Dates stay text in the rows and are parsed at each call. A date that fails comes back with zero
 * ticks, which the status check tests before it compares.
 */
#include "config/tasks/ActivityCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "resources/Resources.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(ActivityVO, Object, ActivityId, ActivityName, Description, RewardsPreview, Resource, StartDate, EndDate, LinkUnlockId);
DESCRIBE(ActivityCfg, BaseConfig);
DESCRIBE(Activity_SevenDayLoginVO, Object, SevenDayId, Day, Rewards);
DESCRIBE(Activity_SevenDayLoginCfg, BaseConfig);

/// The first day of the calendar when it can't be read.
static DateTime ReadDate(const string& text, const char* failure) {
    int year = 0, month = 0, day = 0, length = 0;
    // %n stores how many characters were read, so leftover text fails: "2026/5/1" reads 8 of 8,
    // "2026/5/1x" 8 of 9. The month is checked before DaysInMonth needs it.
    if (std::sscanf(text.c_str(), "%4d/%2d/%2d%n", &year, &month, &day, &length) == 3 && size_t(length) == text.size() &&
        year >= 1 && month >= 1 && month <= 12 && day >= 1 && day <= DateTime::DaysInMonth(year, month))
        return DateTime(year, month, day);
    LogError("{0}{1}, 错误: yyyy/M/d", failure, text);
    return {};
}

Ref<Entity> ActivityVO::GetResourceView() const { return LoadTemplate("DynamicActivities/" + Resource); }
DateTime ActivityVO::GetStartDateTime() const { return ReadDate(StartDate, "解析开始时间失败: "); }
DateTime ActivityVO::GetEndDateTime() const { return HasEnd() ? ReadDate(EndDate, "解析结束时间失败: ") : DateTime(9999, 1, 1); }
DateTime ActivityVO::GetOverDateTime() const {
    const auto lastDay = GetEndDateTime();
    // A failed date stays at zero ticks, so the failure still shows. An end of 2026/5/1 becomes
    // 2026/5/2.
    return lastDay.ticks ? lastDay.AddDays(1) : lastDay;
}
string ActivityVO::GetDates() const {
    if (!HasEnd() || StartDate.empty()) return Localized("一直都在");
    // From 2026/5/1, an end on 2027/4/30 prints 05/01-04/30, while one on 2027/5/1 prints the
    // years too.
    if (GetEndDateTime() < GetStartDateTime().AddMonths(12)) return Format("{0}-{1}", GetStartTimeDisplay(), GetEndTimeDisplay());
    return Format("{0}-{1}", GetStartDateTime().ToText("yyyy/M/d"), GetEndDateTime().ToText("yyyy/M/d"));
}
bool ActivityVO::CheckActivityDateStatus(const DateTime& now) const {
    const auto start = GetStartDateTime(), over = GetOverDateTime();
    // A failed start would lie before any real date and make the activity count as begun.
    if (!start.ticks || !over.ticks) {
        LogError("活动 [{0}] {1} 日期解析失败，无法进行日期检测", ActivityId, ActivityName);
        return false;
    }
    if (now < start) TopMiddleMessage::Show("活动暂未开启");
    else if (now >= over) TopMiddleMessage::Show("活动已经结束");
    // The start belongs to the activity, the over date no longer does.
    return start <= now && now < over;
}
// Without a linked unlock the level is 0, so the activity asks for no progress.
int ActivityVO::GetUnlockLevel() const {
    return LinkUnlockId.empty() ? 0 : ObjectUnlockCfg::Instance()->GetData(LinkUnlockId)->GetUnlockLevel();
}
bool ActivityVO::CheckIsUnlocked() const { return ModuleControl::PlayerModule->GetLevel() >= GetUnlockLevel(); }

string Activity_SevenDayLoginVO::GetDay() const {
    // NameOfDay goes on to fourteen, so the limit of seven is set here; days below 1 are refused
    // there.
    if (Day > 7) throw Error("out of range: day {0} of seven", Day);
    return NameOfDay(Day);
}
string NameOfDay(int day) {
    static constexpr const char* names[] = {"第一天", "第二天", "第三天", "第四天", "第五天", "第六天", "第七天", "第八天",
        "第九天", "第十天", "第十一天", "第十二天", "第十三天", "第十四天"};
    if (day < 1 || day > int(std::size(names))) throw Error("out of range: day {0}", day);
    return Localized(names[day - 1]);
}
