#pragma once
#include "core/Log.h"
#include <gtest/gtest.h>

/// What the log says during a test. FreshGame judges it at the end: errors that the test has neither announced nor
/// counted fail it.
struct TestLog {
    struct Line {
        string text;
        bool isError, isExpected = false;
    };
    void Begin();
    void End();
    std::mutex mutex;
    List<Line> lines;
    List<string> announced;
    Action<LogLine> listener{nullptr, [this](const LogLine& line) {
        std::lock_guard lock(mutex);
        lines.Add({line.text, line.IsError()});
    }};
    static TestLog& Get() {
        static TestLog log;
        return log;
    }
};

/// What the log has said since this was made: log.Count("no answer").
/// HeardLog log{"no answer", "is left out"}: errors that must come, by a part of their text.
struct HeardLog {
    HeardLog(std::initializer_list<string> announced = {}) : start(TestLog::Get().lines.Count()) {
        TestLog::Get().announced.AddRange(List<string>(announced));
    }
    int Count(string_view part) const { return Lines(part).Count(); }
    string All() const { return Join(Lines(""), "\n"); }
private:
    List<string> Lines(string_view part) const {
        auto& log = TestLog::Get();
        std::lock_guard lock(log.mutex);
        List<string> found;
        for (int i = start; i < log.lines.Count(); ++i)
            if (auto& line = log.lines[i]; Contains(line.text, part)) {
                line.isExpected = true;
                found.Add(line.text);
            }
        return found;
    }
    int start;
};
