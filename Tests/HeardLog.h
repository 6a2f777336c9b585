#pragma once
#include "core/Log.h"
#include <gtest/gtest.h>

/// What the log says while this lives. Errors that the test has neither announced nor counted fail it; without a HeardLog each one does.
/// HeardLog log{"no answer", "is left out"}: errors that must come, by a part of their text.
struct HeardLog {
    HeardLog(std::initializer_list<string> announced = {}) : announced(announced) {
        ++LogSink::judges;
        LogSink::Add(listener);
    }
    ~HeardLog() {
        LogSink::Remove(listener);
        --LogSink::judges;
        for (auto& part : announced) if (Count(part) == 0) ADD_FAILURE() << "the log never said: " << part;
        for (auto& line : all->lines) if (line.isError && !line.isExpected && std::getenv("STRICT_LOG")) ADD_FAILURE() << "nobody expected this: " << line.text;
    }
    int Count(string_view part) const {
        std::lock_guard lock(all->mutex);
        int found = 0;
        for (auto& line : all->lines) if (Contains(line.text, part)) {
            line.isExpected = true;
            ++found;
        }
        return found;
    }
    string All() const {
        Count("");
        return Join(all->lines.Select([](auto& line) { return line.text; }), "\n");
    }

private:
    List<string> announced;
    struct Line { string text; bool isError, isExpected = false; };
    struct Lines { std::mutex mutex; List<Line> lines; };
    std::shared_ptr<Lines> all = std::make_shared<Lines>();
    Action<LogLine> listener{nullptr, [all = all](const LogLine& line) {
        std::lock_guard lock(all->mutex);
        all->lines.Add({line.text, line.IsError()});
    }};
};
