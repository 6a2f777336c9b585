/*
 * Reads a script into one flat list of steps, with included scripts put in where they are named.
 * Faults are gathered along the way rather than thrown at the first, and ReadStory throws them
 * together, so a caller gets either a whole story or none.
 */
#include "script/conductor/Story.h"
#include "resources/Profile.h"

// `readers` is a copy, the chain from the first script down to this one: a file may be included
// twice, but not from within itself.
static void Read(const string& file, List<StoryLine>& story, List<string>& faults, List<string> readers) {
    if (readers.Contains(file)) {
        faults.Add(Format("{0} includes itself", file));
        return;
    }
    readers.Add(file);
    const auto content = ReadFile(file);
    if (!content) {
        faults.Add(Format("there is no script {0}", file));
        return;
    }
    int number = 0;
    for (auto& text : Split(*content, "\n")) {
        StoryLine line{file, ++number, Trim(text), {}};
        try {
            line.step = ScriptStep::Parse(text);
        } catch (const Error& error) {
            faults.Add(line.Place() + ": " + error.message);
            continue;
        }
        if (line.step.verb == "include") {
            const int before = faults.Count();
            Read((std::filesystem::path(file).parent_path() / line.step.words[0]).string(), story, faults, readers);
            // A missing script is the first fault its reading adds, and gets the place of the
            // include.
            if (faults.Count() > before && faults[before].starts_with("there is no"))
                faults[before] = line.Place() + ": " + faults[before];
        } else if (!line.step.verb.empty()) story.Add(line);
    }
}

List<StoryLine> ReadStory(const string& file) {
    List<StoryLine> story;
    List<string> faults;
    Read(file, story, faults, {});
    if (faults.IsEmpty() && story.IsEmpty()) faults.Add(Format("there is no step in {0}", file));
    if (!faults.IsEmpty()) throw Error("{0}", Join(faults, "\n"));
    return story;
}
