/*
 * Lines of the log pass through a queue of their thread and then go to the terminal and the
 * listeners, one after the other. Exceptions are turned into such lines, with the stack that an
 * Error recorded. The lists of listeners are shared by all threads and guarded by one mutex.
 */
#include "core/Log.h"
#include "core/GivenUp.h"
#include <cstdio>
#include <cxxabi.h>
#include <execinfo.h>
#include <thread>

// Set while the program's statics are built, which happens on the thread that starts it.
static const std::thread::id mainThread = std::this_thread::get_id();
static std::mutex listenersMutex;
// Made at first use, so statics elsewhere can add listeners early. The caller holds the mutex.
static Action<LogLine>& Listeners(bool fromMainThreadOnly) {
    static Action<LogLine> lists[2];
    return lists[fromMainThreadOnly];
}

bool LogSink::IsMainThread() { return std::this_thread::get_id() == mainThread; }

void LogSink::Add(const Action<LogLine>& listener, bool fromMainThreadOnly) {
    std::lock_guard lock(listenersMutex);
    Listeners(fromMainThreadOnly) += listener;
}

void LogSink::Remove(const Action<LogLine>& listener, bool fromMainThreadOnly) {
    std::lock_guard lock(listenersMutex);
    Listeners(fromMainThreadOnly) -= listener;
}

static void Deliver(const LogLine& line) {
    // Only lines of type Log fall silent without isVerbose; warnings still print. The marks follow
    // the numbers of LogType, so a new type needs its mark at the same position.
    if (line.type != LogType::Log || LogSink::isVerbose) {
        static constexpr const char* marks[] = {"ERROR ", "ASSERT ", "warning ", "", "ERROR "};
        std::fprintf(
            stderr, "%s%s\n", line.IsError() && LogSink::judges > 0 ? "(heard) " : marks[int(line.type)], line.text.c_str());
    }
    // Copies are taken under the lock and called without it, so a listener may add or remove
    // listeners without a deadlock. One removed meanwhile may still get this line.
    Action<LogLine> everyThread, mainOnly;
    {
        std::lock_guard lock(listenersMutex);
        everyThread = Listeners(false);
        mainOnly = LogSink::IsMainThread() ? Listeners(true) : Action<LogLine>();
    }
    for (auto& list : {everyThread, mainOnly})
        for (auto& listener : list.Each()) {
            try {
                listener(line);
            } catch (const std::exception& error) {
                // Written directly, since logging it would call the failing listener again. The
                // others still get the line.
                std::fprintf(stderr, "ERROR a listener of the log failed: %s\n", error.what());
            }
        }
}

void Core::WriteLog(LogType type, string text, Object* context, string stack) {
    static thread_local std::deque<LogLine> waiting;
    waiting.push_back({type, std::move(text), std::move(stack), context});
    // A line stays at the front while it is delivered, so a second one means that a call further
    // up on this thread is busy and will take it along.
    if (waiting.size() > 1) return;    // a listener logs: its line comes after this one
    for (int told = 0; !waiting.empty(); waiting.pop_front())
        if (++told <= 100) Deliver(waiting.front());    // one that answers each line would never end
}

void LogException(const std::exception& error, string_view where) {
    if (dynamic_cast<const Core::Ended*>(&error)) return;
    auto* known = dynamic_cast<const Error*>(&error);
    string text = where.empty() ? string(error.what()) : string(where) + ": " + error.what();
    // Other exceptions often say little by themselves, so their type goes in front; they carry no
    // stack either.
    if (!known) text = Class::NameOf(typeid(error)) + ": " + text;
    Core::WriteLog(LogType::Exception, std::move(text), nullptr, known ? known->StackText() : "");
}

void Core::LogCurrentException() {
    try {
        // Throws the current exception again to learn its type, so this may only be called while
        // one is being handled.
        throw;
    } catch (const std::exception& error) { LogException(error); } catch (const GivenUp&) {
    } catch (...) { LogError("an unknown exception"); }
}

void Error::Trace() {
    frames.resize(32);
    // Cut down to the frames really found, 32 at most.
    frames.resize(size_t(backtrace(frames.data(), int(frames.size()))));
}

string Error::StackText() const {
    string text;
    char** lines = backtrace_symbols(frames.data(), int(frames.size()));
    // The first two frames are left out. Without symbols the text stays empty.
    for (size_t i = 2; lines && i < frames.size(); ++i) text += string(lines[i]) + "\n";
    std::free(lines);
    return text;
}

string Core::ReadableName(const std::type_info& type) {
    int status = 0;
    // Gives null for a name it can't read; then the raw one serves. The memory comes from malloc,
    // hence free.
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    string name = readable ? readable : type.name();
    std::free(readable);
    name = Replace(std::move(name), "(anonymous namespace)::", "");
    return Replace(std::move(name), "std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "string");
}
