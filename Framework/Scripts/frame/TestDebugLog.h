#pragma once

/// What can be logged by itself. Each has a switch in the preferences of this device.
NAMES(DebugLogType, BehaviorLog, StateLog, EquipmentSystemLog, InjectHitLog, InjectLog, DataLog, ActionLog, LogAI, AudioLog,
    BuffLog, SceneLog, Dungeons, PlayAni, AreaTriggerLog, ShaderLog, SceneTips, TaskLog, MiniGameLog, UILog, NetServiceLog,
    IMLog);

/// Diagnostic lines. The text of a category's line is only made when the category is on:
/// TestDebugLog::BuffLog([&] { return Format("buff {0} ends", id); });
struct TestDebugLog {
    static bool GetOpen(const string& type);
    static void SetOpen(const string& type, bool isOn);
    static bool IsOpenLog(const string& type);    // false for what is no category
    static Dictionary<string, bool> GetDebugSettings();
    static const Dictionary<string, bool>& debugSettings();    // the categories, and what holds without a switch

    // Plain lines print while the settings say so, errors always
    static void Log(const string& message, const Ref<Object>& context = nullptr);
    static void LogWarning(const string& message, const Ref<Object>& context = nullptr);
    static void LogException(const std::exception& error, const Ref<Object>& context = nullptr);
    static void LogError(const string& message, const Ref<Object>& context = nullptr);
    static void LogErrorWithException(const string& message, const std::exception& error, const Ref<Object>& context = nullptr);

    // A category and a ready text
    static void Log(const string& type, const string& message, const Ref<Object>& context = nullptr) {
        Write(LogType::Log, type, message, context);
    }
    static void LogWarning(const string& type, const string& message, const Ref<Object>& context = nullptr) {
        Write(LogType::Warning, type, message, context);
    }
    static void LogError(const string& type, const string& message, const Ref<Object>& context = nullptr) {
        Write(LogType::Error, type, message, context);
    }
    static void LogException(const string& type, const string& message, const Ref<Object>& context = nullptr) {
        Write(LogType::Exception, type, message, context);
    }
    static void LogErrorWithException(
        const string& type, const string& message, const std::exception& error, const Ref<Object>& context = nullptr);

    /// A category and a text that is made on demand. Warnings and asserts write nothing.
    template <class F>
        requires std::invocable<F>
    static void Log(const string& type, F message, const Ref<Object>& context = nullptr, LogType kind = LogType::Log) {
        if (!IsOpenLog(type)) return;
        if (int(kind) < 0 || int(kind) > 4) throw Error("out of range: logType");
        if (kind == LogType::Error || kind == LogType::Log || kind == LogType::Exception)
            Core::WriteLog(kind, Format("#{0}# {1}", kind, message()), context.pointer);
    }
#define LOG_OF_TYPE(name, type)                                                                                                  \
    template <class F> static void name(F message, const Ref<Object>& context = nullptr) {                                       \
        Log(DebugLogType::type, message, context);                                                                               \
    }
    LOG_OF_TYPE(BehaviorLog, BehaviorLog)
    LOG_OF_TYPE(StateLog, StateLog)
    LOG_OF_TYPE(EquipmentSystemLog, EquipmentSystemLog)
    LOG_OF_TYPE(InjectHitLog, InjectHitLog)
    LOG_OF_TYPE(InjectLog, InjectHitLog)
    LOG_OF_TYPE(DataLog, DataLog)
    LOG_OF_TYPE(BuildingLog, DataLog)
    LOG_OF_TYPE(ActionLog, ActionLog)
    LOG_OF_TYPE(AILog, LogAI)
    LOG_OF_TYPE(AudioLog, AudioLog)
    LOG_OF_TYPE(BuffLog, BuffLog)
    LOG_OF_TYPE(SceneLog, SceneLog)
    LOG_OF_TYPE(DungeonsLog, Dungeons)
    LOG_OF_TYPE(PlayAniLog, PlayAni)
    LOG_OF_TYPE(AreaTriggerLog, AreaTriggerLog)
    LOG_OF_TYPE(ShaderLog, ShaderLog)
    LOG_OF_TYPE(MiniGameLog, MiniGameLog)
    LOG_OF_TYPE(UILog, UILog)
    LOG_OF_TYPE(IMLog, IMLog)
#undef LOG_OF_TYPE
    template <class F> static void NetServiceLog(F message, LogType kind = LogType::Log) {
        Log(DebugLogType::NetServiceLog, message, nullptr, kind);
    }
    template <class P, class F, class Q> static void ShowSceneTips(P, F message, Q, const Ref<Object>& context = nullptr) {
        Log(DebugLogType::SceneTips, message, context);
    }

    // For the design tools; nothing in the game
    template <class... A> static void EditorLog(const A&...) {}
    template <class... A> static void EditorErrorLog(const A&...) {}

    /// The last 1000 lines of the whole log. Lines of the main thread stand there twice.
    static string GetAllLogText();
    static void LogCallback(LogLine line);
private:
    static void Write(LogType kind, const string& type, const string& message, const Ref<Object>& context);
    static bool isShowLog();
};
