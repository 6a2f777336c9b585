#include "Tests/Budget.h"
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {
struct Entry {
    string what;
    Budget::Limits limits;
};
std::vector<Entry>& Entries() {
    static std::vector<Entry> entries;
    return entries;
}

/// Why it gave up; empty when it didn't. Each Debian's library has names of its own.
const string& FaultOf(const auto& run) {
    if constexpr (requires { run.error_message; }) return run.error_message;
    else return run.skip_message;
}

/// Keeps the best round of each name, in what it has worked: whatever else the machine does only makes a round slower.
struct BestRounds : benchmark::BenchmarkReporter {
    bool ReportContext(const Context&) override { return true; }
    void ReportRuns(const std::vector<Run>& runs) override {
        for (auto& run : runs) {
            const string& fault = FaultOf(run);
            if (!fault.empty()) errors[run.run_name.function_name] = fault;
            if (run.run_type != Run::RT_Iteration || !fault.empty()) continue;
            const double round = run.cpu_accumulated_time / double(run.iterations);
            auto [best, isNew] = seconds.try_emplace(run.run_name.function_name, round);
            if (!isNew) best->second = std::min(best->second, round);
        }
    }
    std::map<string, double> seconds;
    std::map<string, string> errors;
};
}

Budget::Budget(const string& what, const Limits& limits) { Entries().push_back({what, limits}); }

static string Duration(double seconds) {
    for (auto [unit, name] : {std::pair(1.0, "s"), std::pair(1e-3, "ms"), std::pair(1e-6, "µs")})
        if (seconds >= unit) return Format("{0:0.##} {1}", seconds / unit, name);
    return Format("{0:0.##} ns", seconds / 1e-9);
}

/// One line for a budget; false when it is not kept. That is only told when there is no other try.
static bool Judge(const Entry& entry, BestRounds& measured, bool isLast) {
    auto& [what, limits] = entry;
    string found;
    bool isWithin = false;
    if (limits.figure) {
        double figure = limits.figure();
        isWithin = figure <= limits.most;
        found = Format("{0:0.###}, at most {1:0.###}", figure, limits.most);
    } else if (string error = measured.errors[what] + measured.errors[what + ", rival"]; !error.empty()) {
        found = error;
    } else if (double seconds = measured.seconds[what]; limits.rival) {
        double times = measured.seconds[what + ", rival"] / seconds;
        isWithin = times >= limits.times;
        found = Format("{0}, {1:0.0} times as fast as its rival, at least {2:0.#}", Duration(seconds), times, limits.times);
    } else {
        isWithin = seconds <= limits.seconds;
        found = Format("{0}, at most {1}", Duration(seconds), Duration(limits.seconds));
    }
    if (isWithin || isLast) std::printf("%-7s %s: %s\n", isWithin ? "within" : "OVER", what.c_str(), found.c_str());
    std::fflush(stdout);
    return isWithin;
}

static bool Measure(const Entry& entry, bool isLast) {
    std::thread([] {}).join();    // the game has workers: without any thread a rival's pointers count faster than in play
    try {
        if (entry.limits.work) benchmark::RegisterBenchmark(entry.what.c_str(), entry.limits.work);
        if (entry.limits.rival) benchmark::RegisterBenchmark((entry.what + ", rival").c_str(), entry.limits.rival);
        BestRounds measured;
        if (entry.limits.work) benchmark::RunSpecifiedBenchmarks(&measured);
        return Judge(entry, measured, isLast);
    } catch (const std::exception& error) {
        if (isLast) std::printf("OVER    %s: %s\n", entry.what.c_str(), error.what());
    }
    std::fflush(stdout);
    return false;
}

/// In a process of its own: what was measured before would leave its traces in memory.
static bool MeasureAlone(const Entry& entry, bool isLast) {
    std::fflush(stdout);
    const pid_t child = fork();
    if (child < 0) throw Error("no process for {0}", entry.what);
    if (child == 0) {
        const bool isWithin = Measure(entry, isLast);
        Core::BeginFreshGame();    // its game ends while all else still stands
        std::exit(isWithin ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (WIFSIGNALED(status) && isLast) std::printf("OVER    %s: it ended by signal %d\n", entry.what.c_str(), WTERMSIG(status));
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

/// bench [WORD] [--benchmark_..]: a figure and its rival take turns, five rounds each.
int main(int count, char** values) {
    std::vector<char*> arguments{values[0], (char*)"--benchmark_repetitions=5", (char*)"--benchmark_min_time=0.05",
        (char*)"--benchmark_enable_random_interleaving=true"};
    arguments.insert(arguments.end(), values + 1, values + count);
    int left = int(arguments.size());
    benchmark::Initialize(&left, arguments.data());
    const string word = left > 1 ? arguments[1] : "";

    int within = 0, over = 0;
    for (auto& entry : Entries()) {
        if (!Contains(ToLower(entry.what), ToLower(word))) continue;
        bool isWithin = false;
        for (int tries = 3; tries > 0 && !isWithin; --tries)
            isWithin = MeasureAlone(entry, tries == 1);    // where things lie in memory is luck
        ++(isWithin ? within : over);
    }
    std::printf("%d within, %d over\n", within, over);
    return over > 0 || within == 0;
}
