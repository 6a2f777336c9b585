/*
 * Reads the text of a figure line by line into bones, slots, skins, events and animations. A line
 * that is not indented says by its first word what it defines; indented ones are keys, gathered in
 * a Clip until the next such line or the end of the text turns it into a motion. Names of bones
 * and slots become indices on the way, so a bone must stand above its children and slots, and all
 * of them above the end of an animation that moves them. A faulty line is noted and the rest is
 * still read.
 */
#include "figures/SkeletonData.h"

DESCRIBE(SkeletonData, Resource);

template <class T> static int IndexOf(const std::vector<T>& items, string_view name) {
    for (size_t i = 0; i < items.size(); ++i)
        if (items[i].name == name) return int(i);
    return -1;
}
template <class T> static Ref<T> FindIn(const List<Ref<T>>& items, string_view name) {
    for (auto& item : items)
        if (item->name == name) return item;
    return nullptr;
}

bool SkeletonMotion::Changes(int target, Channel channel) const {
    for (auto& line : lines)
        if (line.target == target && line.channel == channel) return true;
    return false;
}

Ref<SkeletonMotion> SkeletonData::FindAnimation(string_view name) const { return FindIn(animations, name); }
Ref<SkeletonSkin> SkeletonData::FindSkin(string_view name) const { return FindIn(skins, name); }
Ref<SkeletonEvent> SkeletonData::FindEvent(string_view name) const { return FindIn(events, name); }
int SkeletonData::FindBone(string_view name) const { return IndexOf(bones, name); }
int SkeletonData::FindSlot(string_view name) const { return IndexOf(slots, name); }

string SkeletonData::PicturePath(int picture, const SkeletonSkin* skin) const {
    string name = pictures[size_t(picture)];
    // The skin may swap the name first; only then is a path sought. With the folder "cat/" and a
    // skin that has eye=red, the picture "eye" becomes "cat/red", unless "red" has a path of its
    // own.
    if (skin) name = skin->pictures.Get(name, name);
    auto* path = paths.Find(name);
    return path ? *path : folder + name;
}

/// Reads a .skel file into a figure.
struct SkeletonReader {
    SkeletonData& figure;
    optional<Clip> clip;

    // Gives a name its number, adding it when it is new, so numbers handed out before stay valid:
    // "eye" is 0, "mouth" 1, and "eye" again 0. A "-" stands for no picture.
    int PictureOf(const string& name) const {
        if (name == "-") return -1;
        auto& names = figure.pictures;
        const auto place = std::find(names.begin(), names.end(), name);
        if (place != names.end()) return int(place - names.begin());
        names.push_back(name);
        return int(names.size()) - 1;
    }
    int BoneOf(const string& name) const {
        const int bone = figure.FindBone(name);
        if (bone < 0) throw Error("there is no bone {0}", name);
        return bone;
    }
    // A later item of the same name takes the old one's place, which lets a figure replace parts
    // of one it includes.
    template <class T> static void Put(List<Ref<T>>& items, const Ref<T>& item) {
        const int old = items.FindIndex([&](auto& other) { return other->name == item->name; });
        if (old < 0) items.Add(item);
        else items[old] = item;
    }

    void Read(const std::vector<string>& words, bool isInside) {
        if (isInside) {
            // Also met by the keys below an anim line that itself failed.
            if (!clip) throw Error("these keys belong to no animation");
            return clip->Read(words);
        }
        const string& what = words[0];
        // The count includes the first word: 2 means one thing after it.
        auto need = [&](size_t count) {
            if (words.size() < count) throw Error("{0} needs more", what);
        };
        need(2);
        if (what == "include") Include(words[1]);
        else if (what == "pictures") figure.folder = words[1];
        else if (what == "picture") {
            need(3);
            figure.paths[words[1]] = words[2];
        } else if (what == "bone") {
            // Four words make a bone without a parent, as in "bone hip 0 100"; five name it before
            // the numbers, as in "bone leg hip 0 100". The place is thus read from the end. The
            // file's y points down, so it is negated.
            need(4);
            SkeletonData::Bone bone{words[1], words.size() > 4 ? BoneOf(words[2]) : -1,
                Vector2(NumberOf(words[words.size() - 2]), -NumberOf(words.back())) / SkeletonData::PictureUnits};
            const int old = figure.FindBone(bone.name);
            if (old < 0) figure.bones.push_back(bone);
            else figure.bones[size_t(old)].joint = bone.joint;
        } else if (what == "slot") {
            need(4);
            SkeletonData::Slot slot{words[1], BoneOf(words[2]), PictureOf(words[3])};
            const int old = figure.FindSlot(slot.name);
            if (old < 0) figure.slots.push_back(slot);
            else figure.slots[size_t(old)] = slot;
        } else if (what == "skin") {
            auto skin = New<SkeletonSkin>();
            skin->name = words[1];
            for (size_t i = 2; i < words.size(); ++i) {
                auto [name, picture] = Pair(words[i]);
                skin->pictures[name] = picture;
            }
            Put(figure.skins, skin);
        } else if (what == "event") {
            auto event = New<SkeletonEvent>();
            event->name = words[1];
            for (size_t i = 2; i < words.size(); ++i) {
                auto [name, value] = Pair(words[i]);
                if (name == "int") event->intValue = ToInt(NumberOf(value));
                else if (name == "float") event->floatValue = NumberOf(value);
                else if (name == "string") event->stringValue = value;
                else if (name == "audio") event->audioPath = value;
                else if (name == "volume") event->audioVolume = NumberOf(value);
                else if (name == "balance") event->audioBalance = NumberOf(value);
                else throw Error("an event has no {0}", name);
            }
            Put(figure.events, event);
        } else if (what == "anim") {
            need(3);
            if (words[2] != "=") {
                // Only opens the clip; its keys follow on the indented lines, and Finish makes the
                // motion.
                clip = Clip{words[1], NumberOf(words[2]), {}, {}};
                return;
            }
            need(4);
            auto original = figure.FindAnimation(words[3]);
            if (!original) throw Error("there is no animation {0}", words[3]);
            // "anim run = walk" copies walk as it is at this line; a later walk does not change
            // run.
            auto copy = New<SkeletonMotion>(*original);
            copy->name = words[1];
            Put(figure.animations, copy);
        } else throw Error("{0} is unknown here", what);
    }

    static std::pair<string, string> Pair(const string& word) {
        // Splits at the first sign, so "string=a=b" has the value "a=b".
        const size_t sign = word.find('=');
        if (sign == string::npos) throw Error("{0} is no name=value", word);
        return {word.substr(0, sign), word.substr(sign + 1)};
    }

    // Takes over everything from the other figure except its path. What was read before this line
    // is lost, so it belongs at the top.
    void Include(const string& path) {
        auto other = Load<SkeletonData>(path);
        if (!other) throw Error("there is no figure {0}", path);
        const string name = std::move(figure.path);
        static_cast<SkeletonData&>(figure) = *other;
        figure.path = name;
    }

    void Finish() {
        if (!clip) return;
        // Empties clip before anything can throw; otherwise a faulty animation would be tried and
        // reported again at the next line.
        const Clip done = std::move(*std::exchange(clip, {}));
        auto motion = New<SkeletonMotion>();
        motion->name = done.name;
        motion->duration = done.seconds;
        for (auto& line : done.lines) {
            SkeletonMotion::Line made{-1, line.channel, line.keys, {}};
            const bool isOfSlot = line.channel == Channel::Picture || line.channel == Channel::Color;
            if (line.channel == Channel::Alpha || line.channel == Channel::Active)
                throw Error("a part has a color, and shows - when it is hidden");
            // Pictures and colors belong to slots, other channels to bones, so the same name may
            // stand for one of each.
            made.target = isOfSlot ? figure.FindSlot(line.target) : figure.FindBone(line.target);
            if (made.target < 0) throw Error("animation {0}: there is no part {1}", done.name, line.target);
            // Pictures that only an animation shows get a number here as well, so a Skeleton made
            // later has room for them in looks and Dress readies them too.
            for (auto& text : line.keys.texts) made.pictures.push_back(PictureOf(text));
            for (auto& value : made.keys.values) {
                // The mirrored y also mirrors the sense of turning: 30 in the file is kept as -30.
                // Places are negated in y and scaled just like the joints of bones.
                if (line.channel == Channel::Rotation) value = -value;
                if (line.channel == Channel::Position) value = Vector4(value.x, -value.y, 0, 0) / SkeletonData::PictureUnits;
            }
            motion->lines.push_back(std::move(made));
        }
        for (auto& call : done.calls) {
            if (!call.isEvent) {
                motion->calls.push_back(call);
                continue;
            }
            auto known = figure.FindEvent(call.name);
            if (!known) throw Error("animation {0}: there is no event {1}", done.name, call.name);
            // A copy, because the same event can occur several times, each with its own time. Its
            // string gives way only to an argument that is not empty.
            auto event = New<SkeletonEvent>(*known);
            event->time = call.time;
            if (!call.argument.empty()) event->stringValue = call.argument;
            motion->events.Add(event);
        }
        Put(figure.animations, motion);
    }
};

void SkeletonData::Read(string_view text) {
    SkeletonReader reader{*this, {}};
    List<string> faults;
    int number = 0;
    // Turns a failure into a fault with its line number. One from Finish bears the line at which
    // the animation ended, not that of the key at fault.
    auto attempt = [&](auto&& work) {
        try {
            work();
        } catch (const std::exception& error) { faults.Add(Format("line {0}: {1}", number, error.what())); }
    };
    for (auto& line : Split(text, "\n")) {
        ++number;
        attempt([&] {
            const auto words = WordsOf(line);
            const bool isInside = std::isspace((unsigned char)line[0]);
            // Has its own attempt, so a faulty animation does not keep the line after it from
            // being read.
            if (!words.empty() && !isInside) attempt([&] { reader.Finish(); });
            if (!words.empty()) reader.Read(words, isInside);
        });
    }
    // No further line closes the last animation.
    attempt([&] { reader.Finish(); });
    // Done before faults are thrown, so even a figure read in part has the skin that Skeleton
    // starts with and falls back on.
    if (!FindSkin("default")) {
        auto skin = New<SkeletonSkin>();
        skin->name = "default";
        skins.Insert(0, skin);
    }
    if (!faults.IsEmpty()) throw Error("{0}", Join(faults, "; "));
}

static const ResourceKind<SkeletonData> figures({".skel"}, [](const string& path, const string& file) {
    auto figure = New<SkeletonData>();
    figure->path = path;
    try {
        // Read throws only at its end, with all faults in one message, so the figure returned
        // below holds every part that could be read.
        figure->Read(LoadText(path, ".skel").value_or(""));
    } catch (const std::exception& error) {    // what could be read still moves
        LogError("{0}: {1}", file, error.what());
    }
    return figure;
});
