#pragma once
#include "core/Log.h"

/// What the log says while this lives.
struct HeardLog {
    HeardLog() { LogSink::Add(listener); }
    ~HeardLog() { LogSink::Remove(listener); }
    int Count(string_view part) const { return int(std::count_if(lines->begin(), lines->end(), [&](auto& line) { return Contains(line, part); })); }
    std::shared_ptr<List<string>> lines = std::make_shared<List<string>>();
    Action<LogLine> listener{nullptr, [lines = lines](const LogLine& line) { lines->Add(line.text); }};
};
