/*
 * Turns one line of a script into a ScriptStep, and tells whether found values meet what such a
 * step expects. Cut makes words of the line and notes which were quoted; Reader then takes them
 * from left to right and fills the step as its verb demands. What does not fit is refused by an
 * Error with a sentence for the writer of the script. Whether the things named in a step exist is
 * not checked here.
 */
#include "script/Step.h"

DESCRIBE(ScriptTarget, void, kind, text, detail, inside, isInsideText);
DESCRIBE(ScriptStep, void, verb, targets, words, comparison, text, isQuoted, amount, within, isDisturbed);
DESCRIBE(Turn, void, order, clock, frames, isNew, isWatching, hasNews, step, habits, text);
DESCRIBE(TurnReply, void, isDone, played, hasQuit, hasSpoken, error, text);

namespace {

// The quotes are gone from the text, so the flag must remember them: a bare in or to belongs to
// the grammar, the same word in quotes is plain text.
struct Word {
    string text;
    bool isQuoted = false;
};

// A # ends the line unless it stands in quotes. A quote also ends a bare word, so ab"c d" gives
// two words, ab and the quoted c d.
List<Word> Cut(const string& line) {
    List<Word> words;
    for (size_t place = 0; place < line.size();) {
        const char sign = line[place];
        if (sign == '#') break;
        if (sign == ' ' || sign == '\t' || sign == '\r') {
            ++place;
            continue;
        }
        Word word{"", sign == '"'};
        if (word.isQuoted) {
            for (++place; place < line.size() && line[place] != '"'; ++place) {
                // A backslash takes the next sign as it is, except that \n becomes a line break:
                // "a\"b" gives a"b and does not end at the inner quote.
                if (line[place] == '\\' && place + 1 < line.size()) word.text += line[++place] == 'n' ? '\n' : line[place];
                else word.text += line[place];
            }
            if (place++ == line.size()) throw Error("the text \"{0} has no end", word.text);
        } else
            while (place < line.size() && !std::strchr(" \t\r#\"", line[place])) word.text += line[place++];
        words.Add(word);
    }
    return words;
}

bool IsPoint(const string& text) {
    auto parts = Split(text, ",");
    return parts.size() == 2 && ParseNumber<float>(parts[0]) && ParseNumber<float>(parts[1]);
}
bool IsComparison(const Word& word) {
    return !word.isQuoted && List<string>{"=", "!=", "<", "<=", ">", ">="}.Contains(word.text);
}

// Reads with a cursor: Next demands a word and moves on, Take moves only past the bare word it
// names. The step is filled along the way, so after an Error it is half done; Parse returns it
// only when Read has come to its end.
struct Reader {
    bool HasMore() const { return place < words.Count(); }
    const Word& Next(const char* wanted) {
        if (!HasMore()) throw Error("\"{0}\" needs {1}", step.verb, wanted);
        return words[place++];
    }
    bool Take(const char* word) {
        const bool isNext = HasMore() && !words[place].isQuoted && words[place].text == word;
        place += isNext;
        return isNext;
    }
    /// A bare word that names a place of the kind before it.
    bool IsDetail() const {
        if (!HasMore() || words[place].isQuoted) return false;
        const string& text = words[place].text;
        // These words are left for whoever reads next: hold LoginBtn 2s needs 2s as its time, and
        // drag A to B needs the to.
        return text != "to" && text != "in" && !ScriptStep::ParseSeconds(text) && !IsComparison(words[place]);
    }
    void Target(const char* wanted) {
        ScriptTarget target;
        const Word word = Next(wanted);
        target.text = word.text;
        // The order of the cases decides. "900,500" in quotes is a text, the bare 900,500 a point.
        // In cell 60,38 the first word is no point, so the second becomes its detail. In LoginBtn
        // in LoginWindow the in is refused as a detail, which leaves a Name.
        if (word.isQuoted) target.kind = ScriptTargetKind::Text;
        else if (IsPoint(word.text)) {
            target.kind = ScriptTargetKind::Point;
            target.detail = word.text;
        } else if (IsDetail()) {
            target.kind = ScriptTargetKind::Place;
            target.detail = words[place++].text;
        } else target.kind = ScriptTargetKind::Name;
        if (Take("in")) {
            const Word& inside = Next("a name after \"in\"");
            target.inside = inside.text;
            target.isInsideText = inside.isQuoted;
        }
        step.targets.Add(target);
    }
    float Seconds(const char* wanted) {
        auto seconds = ScriptStep::ParseSeconds(Next(wanted).text);
        if (!seconds) throw Error("\"{0}\" needs {1}, not {2}", step.verb, wanted, words[place - 1].text);
        return *seconds;
    }
    float Number(const char* wanted) {
        auto number = ParseNumber<float>(Next(wanted).text);
        if (!number) throw Error("\"{0}\" needs {1}, not {2}", step.verb, wanted, words[place - 1].text);
        return *number;
    }
    /// item 5001 = 480
    void Comparison() {
        while (HasMore() && !IsComparison(words[place])) step.words.Add(words[place++].text);
        // item 5001 = 480 has now given the words item and 5001; the comparison = and the text 480
        // follow. A quoted "=" would have counted as one more word.
        if (step.words.IsEmpty()) throw Error("\"{0}\" needs to know what", step.verb);
        step.comparison = Next("a comparison, as = 3").text;
        const Word value = Next("a value after the comparison");
        step.text = value.text;
        step.isQuoted = value.isQuoted;
    }
    void Rest(int least, int most, const char* wanted) {
        while (HasMore()) step.words.Add(words[place++].text);
        if (step.words.Count() < least || step.words.Count() > most) throw Error("\"{0}\" needs {1}", step.verb, wanted);
    }

    void Read() {
        // This ending must go first, because Rest would take it for words of the verb. tap
        // LoginBtn within 60s has four words: within becomes 60, and two words stay. Asking for
        // more than two keeps a word before it for the verb.
        if (words.Count() > 2 && words[words.Count() - 2].text == "within" && !words[words.Count() - 2].isQuoted) {
            auto seconds = ScriptStep::ParseSeconds(words.Last().text);
            if (!seconds) throw Error("\"within\" needs a time, as 60s");
            step.within = *seconds;
            words = words.Range(0, words.Count() - 2);
        }
        step.isDisturbed = Take("disturbed");
        const string& verb = step.verb = Next("a verb").text;
        if (verb == "tap" || verb == "see" || verb == "gone" || verb == "habit") Target("a text or a name");
        else if (verb == "type") {
            if (words.Count() > 2) Target("the name of a field");
            step.text = Next("what to type").text;
        } else if (verb == "drag") {
            Target("a start");
            // At least one end is needed, and each further one needs its own to: drag A to B to C
            // gives three targets, the start first.
            do {
                if (!Take("to")) throw Error("\"drag\" needs \"to\" and an end");
                Target("an end");
            } while (HasMore());
        } else if (verb == "hold") {
            Target("a text or a name");
            step.amount = Seconds("a time, as 2s");
        } else if (verb == "wheel") {
            step.amount = Number("a number of notches");
            if (HasMore()) Target("a place");
        } else if (verb == "pinch") {
            step.amount = Number("how far apart the fingers end, as 0.5");
            if (step.amount <= 0) throw Error("\"pinch\" needs a number above 0");
            if (HasMore()) Target("a place");
        } else if (verb == "finger") {
            step.amount = Number("its number");
            const string what = Next("down, to or up").text;
            // One comparison tests both range and wholeness: 2.5 rounds to 3 and 7 is clamped to
            // 5, so both differ from what was written and are refused.
            if (step.amount != std::clamp(std::round(step.amount), 0.0f, 5.0f) ||
                !List<string>{"down", "to", "up"}.Contains(what))
                throw Error("write: finger 1 down PLACE, finger 1 to PLACE, finger 1 up; up to 5, and 0 is the mouse");
            step.words.Add(what);
            if (what != "up") Target("a place");
        } else if (verb == "key") step.text = Next("the name of a key").text;
        else if (verb == "monkey") {
            step.amount = Seconds("a time, as 15m");
            Rest(0, 32, "names that it must not press");
        } else if (verb == "follow") {
            step.amount = Seconds("a time, as 5m");
            if (Take("until")) Comparison();
        } else if (verb == "remember" || verb == "tell") Rest(1, 4, "to know what, as: remember item 5001");
        else if (verb == "wait") {
            if (Take("event")) step.text = Next("the name of an event").text;
            else step.amount = Seconds("a time, as 30s");
        } else if (verb == "expect") Comparison();
        else if (verb == "row") {
            Comparison();
            if (step.words.Count() != 2 || step.comparison != "=") throw Error("write: row TABLE COLUMN = VALUE");
            if (!step.isQuoted && step.text == "file") step.words.Add(Next("the name of a file").text);
        } else if (verb == "config") {
            Comparison();
            if (step.words.Count() != 1 || step.comparison != "=") throw Error("write: config NAME = VALUE");
        } else if (verb == "clock") {
            if (Take("services") || Take("device")) {
                step.text = words[place - 1].text;
                if (!Take("right")) {
                    const bool isAhead = Take("ahead");
                    if (!isAhead && !Take("behind")) throw Error("write: clock {0} ahead 40d, behind 2h, or right", step.text);
                    // The sign holds the direction: clock device behind 2h gives -7200, clock
                    // services ahead 1d gives 86400. With right, amount keeps its 0.
                    step.amount = Seconds("a time, as 40d") * (isAhead ? 1 : -1);
                }
            } else {
                Rest(1, 2, "a date and a time, as 2026-05-01 10:00");
                const string text = Join(step.words, " ");
                const bool isSleep = text.starts_with('+') && ScriptStep::ParseSeconds(text.substr(1));
                if (text != "tomorrow" && !isSleep && !DateTime::Parse(text))
                    throw Error("{0} is no date and time", Join(step.words, " "));
            }
        } else if (verb == "seed" || verb == "client") {
            Rest(1, 1, "a number");
            if (!ParseNumber<int>(step.words[0]) || *ParseNumber<int>(step.words[0]) < 1)
                throw Error("\"{0}\" needs a number from 1 on", verb);
        } else if (verb == "shot") {
            Rest(1, 1, "a name");
            if (Contains(step.words[0], "/")) throw Error("a picture's name has no folder in it");
        } else if (verb == "include") Rest(1, 1, "a file");
        else if (verb == "arguments") Rest(1, 16, "what the game is started with, as --gallery");
        else if (verb == "program") Rest(1, 1, "which one is played, as: program release");
        else if (verb == "let") Rest(2, 2, "what, and how, as: let weather Drizzle");
        else if (verb == "display") {
            Rest(1, 1, "how quick it is, as 144Hz");
            const string& what = step.words[0];
            // 144Hz loses its last two signs and gives 144. What is no number becomes 0, which the
            // limit of 4 then refuses.
            if (what.ends_with("Hz")) step.amount = ParseNumber<float>(what.substr(0, what.size() - 2)).value_or(0);
            if (what != "uneven" && what != "any" && (step.amount < 4 || step.amount > 1000))
                throw Error("write: display 144Hz, from 4Hz on, display uneven or display any");
        } else if (verb == "restart" || verb == "kill") Rest(0, 0, "nothing more");
        else if (verb == "zone") Rest(1, 1, "a time zone, as CET-1CEST,M3.5.0,M10.5.0/3");
        else if (verb == "error") step.text = Next("a part of what the log will say").text;
        else if (verb == "keeper") Rest(1, 32, "a command, as: keeper letter Storm --to all");
        else if (verb == "damage") Rest(1, 1, "how the name of a file begins");
        else if (verb == "services") {
            Rest(1, 4, "down, up, or a fault, as: services refuse save 1");
            const string& what = step.words[0];
            // late and slow need a time at the end, so services late save 1 5s has four words
            // where the other faults have three. The count is tested before words[2] and words[3]
            // are read, since they may not be there.
            const bool isDelay = what == "late" || what == "slow",
                       isFault = isDelay || what == "refuse" || what == "hang" || what == "garble",
                       isOption = what.starts_with("--");
            // Passed on as they are: neither an option nor the date after restore is checked here.
            // restore alone goes on to the list below and is refused.
            if (isOption || (what == "restore" && step.words.Count() == 2)) {
            } else if (isFault ? step.words.Count() != 3 + isDelay || !ParseNumber<int>(step.words[2]) ||
                                     (isDelay && ScriptStep::ParseSeconds(step.words[3]).value_or(0) <= 0)
                               : step.words.Count() != 1 || !List<string>{"down", "up", "full", "room", "spare"}.Contains(what))
                throw Error(
                    "write: services down or up, services restore 2026-05-01, services full or room (on the disk), services "
                    "refuse|hang|garble KIND COUNT, services late|slow KIND COUNT 5s, or an option of theirs, as --real-names");
        } else throw Error("there is no step \"{0}\"", verb);
        // Catches what a branch has left over: in key Enter now, the word now is refused.
        if (HasMore()) throw Error("\"{0}\" does not belong to \"{1}\"", words[place].text, verb);
    }

    ScriptStep& step;
    List<Word> words;
    int place = 0;
};

}    // namespace

string ScriptTarget::ToText() const {
    string result = kind == ScriptTargetKind::Text    ? "\"" + text + "\""
                    : kind == ScriptTargetKind::Place ? text + " " + detail
                                                      : text;
    if (!inside.empty()) result += isInsideText ? " in \"" + inside + "\"" : " in " + inside;
    return result;
}

// The last sign is the unit, so 2m gives 2 * 60 = 120. An unknown unit, a negative number or a
// text of fewer than two signs gives nothing instead of an Error, because IsDetail asks here too,
// just to learn whether a word is a time.
optional<float> ScriptStep::ParseSeconds(const string& text) {
    if (text.size() < 2) return std::nullopt;
    const float unit = text.back() == 's'   ? 1
                       : text.back() == 'm' ? 60
                       : text.back() == 'h' ? 3600
                       : text.back() == 'd' ? 86400
                                            : 0;
    auto number = ParseNumber<float>(string_view(text).substr(0, text.size() - 1));
    return number && unit > 0 && *number >= 0 ? optional(*number * unit) : std::nullopt;
}

// A blank line or a mere comment has no words and gives a step with an empty verb, not an Error.
ScriptStep ScriptStep::Parse(const string& line) {
    ScriptStep step;
    Reader reader{step, Cut(line)};
    if (!reader.words.IsEmpty()) reader.Read();
    return step;
}

bool ScriptStep::Fits(const List<string>& found) const {
    const bool wantsNone = !isQuoted && text == "none";
    // None has no order, so < and its like do not fit here. = needs nothing found and none
    // expected; != fits in the other cases: nothing found fits != 5, and a found 3 fits != none.
    if (found.IsEmpty() || wantsNone)
        return (comparison == "=") == (found.IsEmpty() && wantsNone) && (comparison == "=" || comparison == "!=");
    auto fits = [&](const string& one) {
        // Numbers are compared as numbers when both sides are some: 9 is below 10, though as text
        // it would come after it.
        auto a = ParseNumber<double>(one), b = ParseNumber<double>(text);
        const auto order = a && b ? (*a < *b ? -1 : *a > *b) : one.compare(text);
        const bool isFlag = one == "True" || one == "False";
        if (comparison == "=" || comparison == "!=") return order == 0 || (isFlag && ToLower(one) == ToLower(text));
        return comparison == "<" ? order < 0 : comparison == "<=" ? order <= 0 : comparison == ">" ? order > 0 : order >= 0;
    };
    // For != the lambda still says whether a value is equal, and the answer is turned round here.
    // So = needs one match among the values, but != needs that none matches: a and b do not fit !=
    // a.
    return found.Any(fits) != (comparison == "!=");
}
