/*
 * Counts how often each pair of kind and name has been noted, both in memory and in a text file of
 * the profile. Each note raises its count and appends one line, so the counts can be built again
 * from the file in the next run. The eye at the end compares these counts with the registered
 * kinds and lists what is still missing.
 */
#include "script/Diary.h"
#include "resources/Profile.h"
#include "script/Script.h"

namespace {
struct KindOfSights {
    string name;
    List<string> (*all)();
    List<string> (*met)();
};
std::vector<KindOfSights>& Kinds() {
    static std::vector<KindOfSights> kinds;
    return kinds;
}

string DiaryFile() { return Profile::Path("diary.txt"); }
std::map<string, int>& Pages() {
    static std::map<string, int> pages = [] {
        std::map<string, int> read;
        for (auto& line : Split(ReadFile(DiaryFile()).value_or(""), "\n"))
            if (!line.empty()) ++read[line];
        return read;
    }();
    return pages;
}
}    // namespace

void Diary::Note(string_view kind, const string& name) {
    if (!ScriptNews::isWanted || name.empty()) return;
    const string line = Format("{0} {1}", kind, name);
    // The count comes first: the first call of Pages reads the file, and a line already appended
    // would then count twice.
    ++Pages()[line];
    std::ofstream(DiaryFile(), std::ios::app) << line << '\n';
}
int Diary::Times(string_view kind, const string& name) {
    auto page = Pages().find(Format("{0} {1}", kind, name));
    return page == Pages().end() ? 0 : page->second;
}
DiaryKind::DiaryKind(const char* kind, List<string> (*all)(), List<string> (*met)()) { Kinds().push_back({kind, all, met}); }

static const ScriptEye unmet("unmet", [](const string&) -> Value {
    List<string> names;
    for (auto& kind : Kinds()) {
        const auto met = kind.met ? kind.met() : List<string>();
        for (auto& name : kind.all())
            if (!met.Contains(name) && !Diary::Times(kind.name, name)) names.Add(kind.name + " " + name);
    }
    return names.IsEmpty() ? Value() : Value(Join(names, "; "));
});
