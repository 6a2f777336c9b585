/*
 * Decides which diagnostic lines are written and keeps the newest entries of the log in memory.
 * Plain lines depend on isShowLog, a single switch from the settings, which errors bypass; lines
 * of a category depend on IsOpenLog, which joins the table of categories with the preferences.
 * What passes goes to Core::WriteLog. Collecting is separate: a callback registered with LogSink
 * stores the texts under a lock.
 */
#include "frame/TestDebugLog.h"
#include "core/Log.h"
#include "frame/Visitor.h"
#include "frame/VokSetting.h"
#include "resources/Preferences.h"

// The table has two uses: its keys are the valid categories, and its values hold while no
// preference is stored. BuffLog is thus on until SetOpen turns it off, and StateLog is off until
// it is turned on.
const Dictionary<string, bool>& TestDebugLog::debugSettings() {
    static const Dictionary<string, bool> settings{{DebugLogType::BehaviorLog, true}, {DebugLogType::StateLog, false},
        {DebugLogType::EquipmentSystemLog, false}, {DebugLogType::InjectHitLog, false}, {DebugLogType::InjectLog, false},
        {DebugLogType::DataLog, false}, {DebugLogType::ActionLog, false}, {DebugLogType::LogAI, false},
        {DebugLogType::AudioLog, false}, {DebugLogType::BuffLog, true}, {DebugLogType::SceneLog, false},
        {DebugLogType::Dungeons, false}, {DebugLogType::PlayAni, false}, {DebugLogType::AreaTriggerLog, false},
        {DebugLogType::ShaderLog, false}, {DebugLogType::SceneTips, false}, {DebugLogType::TaskLog, false},
        {DebugLogType::MiniGameLog, false}, {DebugLogType::UILog, true}, {DebugLogType::NetServiceLog, false},
        {DebugLogType::IMLog, false}};
    return settings;
}
static string KeyOf(const string& type) { return "TestDebugLog_" + type; }
bool TestDebugLog::GetOpen(const string& type) {
    return Preferences::Get(KeyOf(type), int(debugSettings().Get(type, false))) == 1;
}
void TestDebugLog::SetOpen(const string& type, bool isOn) { Preferences::Set(KeyOf(type), int(isOn)); }
// Checks the table as well, because SetOpen stores a switch under any name and GetOpen would then
// report it as on.
bool TestDebugLog::IsOpenLog(const string& type) { return debugSettings().Contains(type) && GetOpen(type); }
Dictionary<string, bool> TestDebugLog::GetDebugSettings() {
    Dictionary<string, bool> settings;
    for (auto& type : debugSettings().Keys()) settings[type] = IsOpenLog(type);
    return settings;
}
bool TestDebugLog::isShowLog() {
    static PerGame<optional<bool>> isOn;    // as it was at the first use
    // The optional tells "not yet read" from "read as off". Missing settings at the first use
    // count as off, and that answer is kept too.
    if (!isOn.Get()) {
        auto settings = Visitor::Settings();
        isOn.Get() = settings && settings->isDebugShowLog;
    }
    return *isOn.Get();
}

void TestDebugLog::Log(const string& message, const Ref<Object>& context) {
    if (isShowLog()) Core::WriteLog(LogType::Log, message, context.pointer);
}
void TestDebugLog::LogWarning(const string& message, const Ref<Object>& context) {
    if (isShowLog()) Core::WriteLog(LogType::Warning, message, context.pointer);
}
void TestDebugLog::LogException(const std::exception& error, const Ref<Object>& context) {
    if (isShowLog()) Core::WriteLog(LogType::Exception, error.what(), context.pointer);
}
void TestDebugLog::LogError(const string& message, const Ref<Object>& context) {
    Core::WriteLog(LogType::Error, message, context.pointer);
}
void TestDebugLog::LogErrorWithException(const string& message, const std::exception& error, const Ref<Object>& context) {
    LogError(message + ": " + error.what(), context);
    Core::WriteLog(LogType::Exception, error.what(), context.pointer);
}
void TestDebugLog::Write(LogType kind, const string& type, const string& message, const Ref<Object>& context) {
    // Type "X" with the message "done" is written as "#X# done".
    if (IsOpenLog(type)) Core::WriteLog(kind, "#" + type + "# " + message, context.pointer);
}
void TestDebugLog::LogErrorWithException(
    const string& type, const string& message, const std::exception& error, const Ref<Object>& context) {
    // Write makes this check itself, but the direct call below does not; without it the exception
    // line would appear even with the category off.
    if (!IsOpenLog(type)) return;
    Write(LogType::Error, type, message + ": " + error.what(), context);
    Core::WriteLog(LogType::Exception, error.what(), context.pointer);
}

// Any thread may log
static std::mutex lock;
// A deque, since at the limit each new entry pushes the oldest out at the front.
static std::deque<string> logTexts;

void TestDebugLog::LogCallback(LogLine line) {
    // The text is built before the lock is taken, so other threads wait only while it is stored.
    string text = Format("\t{0}: {1}\n", line.type, line.text);
    if (line.type == LogType::Error) text += line.stack + "\n";
    std::lock_guard guard(lock);
    logTexts.push_back(std::move(text));
    if (logTexts.size() > 1000) logTexts.pop_front();
}
string TestDebugLog::GetAllLogText() {
    std::lock_guard guard(lock);
    string all;
    // Each text already ends in a line break, so the one added here leaves an empty line between
    // entries.
    for (auto& text : logTexts) all += (all.empty() ? "" : "\n") + text;
    return all;
}
// This constant exists for its initialiser, which registers the callback during static
// initialisation without a call from the game. It must stay below lock and logTexts: statics in
// one source file are initialised in order, and a line may arrive as soon as the callback is
// registered.
static const bool isCollecting = [] {
    LogSink::Add(&TestDebugLog::LogCallback);
    LogSink::Add(&TestDebugLog::LogCallback, true);
    return true;
}();
