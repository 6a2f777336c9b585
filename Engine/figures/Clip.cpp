/*
 * Reads the lines that .skel and .anim files share and answers what their keys say at a given
 * time. WordsOf cuts a line up, and Clip::Read makes a call or keys of the words; whatever is
 * wrong is thrown, so that the reader of the file can add the line's number. Keys::At and IndexAt
 * rely on what Read ensures: at least one key, and times that strictly rise. CallByName runs the
 * methods such calls name.
 */
#include "figures/Clip.h"

// Looks for the first key later than `time` and takes the one before it. With keys at 0, 0.5 and
// 0.8, a time of 0.5 gives 1.
int Keys::IndexAt(float time) const {
    const auto after = std::upper_bound(times.begin(), times.end(), time);
    return after == times.begin() ? 0 : int(after - times.begin()) - 1;
}

// Outside the keys the first or last value holds. The search below needs this, as it stops only
// because a later key exists.
Vector4 Keys::At(float time) const {
    const size_t count = times.size();
    if (time <= times[0]) return values[0];
    if (time >= times[count - 1]) return values[count - 1];
    size_t i = 1;
    while (times[i] <= time) ++i;
    const float share = (time - times[i - 1]) / (times[i] - times[i - 1]);
    // The easing is slow at both keys: a quarter of the time gives 0.0625 * 2.5, about 0.16 of the
    // way. Evenly it would be 0.25.
    return values[i - 1] + (values[i] - values[i - 1]) * (isEven ? share : share * share * (3 - 2 * share));
}

std::vector<string> WordsOf(string_view line) {
    std::vector<string> words;
    for (size_t i = 0; i < line.size();) {
        if (std::isspace((unsigned char)line[i])) {
            ++i;
            continue;
        }
        // A # before a hex digit begins a colour and not a remark, so a remark is best written
        // with a space after it.
        const bool isColor = line[i] == '#' && i + 1 < line.size() && std::isxdigit((unsigned char)line[i + 1]);
        // Looked at only where a word begins, so a path with // inside stays whole.
        if ((line[i] == '#' && !isColor) || line.substr(i).starts_with("//")) break;
        size_t end;
        if (line[i] == '"') {
            end = line.find('"', ++i);
            if (end == string_view::npos) throw Error("a quote has no end");
            words.emplace_back(line.substr(i, end - i));
            ++end;
        } else {
            end = i;
            while (end < line.size() && !std::isspace((unsigned char)line[end])) ++end;
            words.emplace_back(line.substr(i, end - i));
        }
        i = end;
    }
    return words;
}

float NumberOf(string_view word) {
    auto number = ParseNumber<float>(word);
    // Words for infinity or no number may parse as floats, but would spoil every value mixed with
    // them.
    if (!number || !std::isfinite(*number)) throw Error("{0} is no number", word);
    return *number;
}

static Vector4 ReadValue(Channel channel, const string& text) {
    if (channel == Channel::Color) {
        auto color = Color::Parse(text);
        if (!color) throw Error("{0} is no colour", text);
        return {color->r, color->g, color->b, color->a};
    }
    const auto parts = Split(text, ",");
    if (parts.size() > 4) throw Error("{0} has too many numbers", text);
    Vector4 value(0);
    for (size_t i = 0; i < parts.size(); ++i) value[int(i)] = NumberOf(parts[i]);
    // A single number scales both ways: "2" becomes 2,2. In other channels numbers left out stay
    // 0.
    if (channel == Channel::Scale && parts.size() == 1) value.y = value.x;
    return value;
}

// Expects at least one word; empty lines are for the caller to skip.
void Clip::Read(const std::vector<string>& words) {
    if (words[0].starts_with('@')) {
        const bool isCall = words.size() > 1 && words[1] == "call";
        if (words.size() < (isCall ? 3u : 2u)) throw Error("what happens at {0}?", words[0]);
        const size_t name = isCall ? 2 : 1;
        // "@0.4 ShootInject fx01" has its name right after the time and is an event. With "call"
        // in between, name and value stand one word further on.
        KeyedCall call{NumberOf(words[0].substr(1)), words[name], words.size() > name + 1 ? words[name + 1] : string(), !isCall};
        // Goes in behind those of the same time, so these run in the order they were written.
        calls.insert(std::upper_bound(calls.begin(), calls.end(), call.time,
                         [](float time, const KeyedCall& other) { return time < other.time; }),
            call);
        return;
    }
    static const std::map<string, Channel, std::less<>> channels{{"rot", Channel::Rotation}, {"pos", Channel::Position},
        {"move", Channel::Position}, {"scale", Channel::Scale}, {"show", Channel::Picture}, {"sprite", Channel::Picture},
        {"color", Channel::Color}, {"alpha", Channel::Alpha}, {"active", Channel::Active}};
    const size_t first = words.size() > 2 && words[2] == "even" ? 3 : 2;    // of the keys
    if (words.size() <= first) throw Error("a line of keys needs a part, what changes, and keys");
    const auto channel = channels.find(words[1]);
    if (channel == channels.end())
        throw Error("{0} can't be changed: rot, pos, move, scale, show, color, alpha, active can", words[1]);
    KeyLine line{words[0], channel->second, {}};
    line.keys.isEven = first == 3;
    for (size_t i = first; i < words.size(); ++i) {
        const size_t colon = words[i].find(':');
        if (colon == string::npos) throw Error("{0} is no key: time:value", words[i]);
        const float time = NumberOf(words[i].substr(0, colon));
        // Equal times are refused too: At divides by the distance between two keys.
        if (!line.keys.times.empty() && time <= line.keys.times.back())
            throw Error("the key {0} comes after a later one", words[i]);
        line.keys.times.push_back(time);
        if (line.channel == Channel::Picture) line.keys.texts.push_back(words[i].substr(colon + 1));
        else line.keys.values.push_back(ReadValue(line.channel, words[i].substr(colon + 1)));
    }
    if (words[1] != "move") {
        lines.push_back(std::move(line));
        return;
    }
    // A move becomes two lines. "0:-20,3,0" turns to -20, as a rotation uses only the first
    // number, and the position gets 3,0.
    KeyLine turn{words[0], Channel::Rotation, line.keys};
    for (auto& value : line.keys.values) value = {value.y, value.z, 0, 0};
    lines.push_back(std::move(turn));
    // A move that only turns gets no position line, and so leaves the place to other motions.
    if (std::any_of(line.keys.values.begin(), line.keys.values.end(), [](Vector4 value) { return value != Vector4(0); }))
        lines.push_back(std::move(line));
}

bool CallByName(const Ref<Entity>& object, string_view name, string_view argument) {
    for (Ref<Entity> place = object; place; place = place->Parent())
        for (auto& component : List(place->Components())) {
            const MethodInfo* method = component ? ClassOf(component).Method(name) : nullptr;
            if (!method) continue;
            std::shared_ptr<void> value;
            // Without a text the method is called with no value. A text for a method that takes
            // none is passed over.
            if (method->argument && !argument.empty()) {
                value = method->argument->Make();
                if (!method->argument->Parse(value.get(), argument)) throw Error("{0} can't take {1}", name, argument);
            }
            method->call(component.pointer, value.get());
            return true;
        }
    return false;
}
