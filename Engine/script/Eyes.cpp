/*
 * Answers what a player could see, read or press at this moment, and what values the game's
 * records hold. Other code registers words, finders, checks, watches and callers in tables, and
 * the methods of Eyes look there when they are asked. A target is turned into a list of
 * candidates, which Press tests with raycasts until one gives a point. Ask goes to a registered
 * eye or follows a dotted path into a record. Nothing here waits, so a caller asks again in a
 * later frame. The counts of news are shared: Tell raises them and HasHeard uses them up.
 */
#include "script/Eyes.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "net/Web.h"
#include "script/Script.h"
#include "script/ScriptCall.h"
#include "text/Label.h"
#include "ui/CanvasPainter.h"
#include "ui/BasicControls.h"

namespace {

/// Words that features have added. They enter before main(), so the lists are made on first use.
template <class F> std::map<string, F>& WordsFor() {
    static std::map<string, F> words;
    return words;
}
using Looker = Value (*)(const string&);
using Finder = optional<Vector2> (*)(const string&, bool);
/// The last to enter is asked first: a program of its own comes before the game that it is built from.
std::vector<Ref<Object> (*)(const string&)>& RecordFinders() {
    static std::vector<Ref<Object> (*)(const string&)> all;
    return all;
}
std::vector<bool (*)()>& SavedChecks() {
    static std::vector<bool (*)()> all;
    return all;
}
Dictionary<string, int> news;    // how often each event has come since fingers did something

// ---- what is on the screen

Rect Common(const Rect& a, const Rect& b) {
    // Rectangles that lie apart give a negative size, which IsEmpty takes as empty. Spans of 0 to
    // 10 and 20 to 30 give left = 20 and a width of 10 - 20 = -10.
    const float left = std::max(a.x, b.x), low = std::max(a.y, b.y);
    return {left, low, std::min(a.x + a.width, b.x + b.width) - left, std::min(a.y + a.height, b.y + b.height) - low};
}
bool IsEmpty(const Rect& rect) { return rect.width < 1 || rect.height < 1; }

Rect ScreenRect(const Ref<RectTransform>& rect, const Ref<Camera>& camera) {
    // The start values lie far outside of any screen, so the first corner replaces both. The
    // result is the upright box around the corners; for a turned object it is larger than the
    // object itself.
    Vector2 least(1e9f), most(-1e9f);
    for (auto& corner : rect->WorldCorners()) {
        const Vector2 point = RectTool::ToScreen(corner, camera);
        least = glm::min(least, point);
        most = glm::max(most, point);
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

/// The part of an interface object that shows: inside the screen and all masks above it. Empty when it is clear.
Rect VisibleRect(const Ref<Entity>& entity) {
    auto canvas = Canvas::Of(entity);
    if (!canvas || !entity->rect || !entity->IsActiveInScene()) return {};
    auto camera = canvas->Root()->EventCamera();
    Rect seen = Common(ScreenRect(entity->rect, camera), {0, 0, Screen::Size().x, Screen::Size().y});
    float alpha = 1;
    bool countsGroups = true;
    for (Ref<Entity> above = entity; above && !IsEmpty(seen); above = above->Parent()) {
        // The alpha of a group that ignores its parents still counts, but no group above it does.
        // That is why the flag changes after the multiplication.
        if (auto group = above->GetComponent<Group>(); group && group->Enabled() && countsGroups) {
            alpha *= group->alpha;
            countsGroups = !group->ignoreParentGroups;
        }
        // A mask cuts what lies below it, not the object that carries it, so the walk leaves out
        // the entity's own mask.
        if (above != entity && above->rect)
            if (auto mask = above->GetComponent<Mask>(); mask && mask->Enabled())
                seen = Common(seen, ScreenRect(above->rect, camera));
    }
    // The alphas of nested groups multiply: two groups of 0.1 give 0.01, and the object counts as
    // unseen although neither group hides it alone.
    return alpha > 0.02f && !IsEmpty(seen) ? seen : Rect{};
}

/// As players read it: without tags, and only as far as it is typed out.
string ShownText(SdfText& label) {
    string text = label.text;
    if (label.richText && text.find('<') != string::npos) {
        string plain;
        for (size_t place = 0; place < text.size();) {
            // A '<' that no '>' follows is kept as a plain character; otherwise the text jumps
            // behind the tag. "a <b>c" becomes "a c", and "1 < 2" stays as it is.
            const size_t end = text[place] == '<' ? text.find('>', place) : string::npos;
            if (end == string::npos) plain += text[place++];
            else place = end + 1;
        }
        text = plain;
    }
    // A negative count means that the whole text shows. Otherwise it counts characters, not bytes,
    // and tags are already gone, so a letter of several bytes is not cut in two.
    return label.shown < 0 ? text : FromCharacters(ToCharacters(text).substr(0, size_t(label.shown)));
}

struct SeenText {
    Ref<Entity> entity;
    string text;
    Rect rect;
};
/// All texts on the screen that pass a test.
List<SeenText> SeenTexts(const std::function<bool(const string&)>& test) {
    List<SeenText> found;
    Eyes::Walk([&](auto& entity) {
        if (!entity->rect.pointer) return;
        for (auto* graphic : entity->rect->Parts().graphics) {
            auto* label = dynamic_cast<SdfText*>(graphic);
            // These cheap checks come before VisibleRect, which climbs through all parents and
            // projects corners.
            if (!label || !label->Enabled() || label->text.empty() || label->color.a < 0.02f) continue;
            const string text = ShownText(*label);
            if (text.empty() || !test(text)) continue;
            const Rect rect = VisibleRect(entity);
            if (!IsEmpty(rect)) found.Add({entity, text, rect});
        }
    });
    auto camera = Camera::Main();
    for (auto& label : camera ? TextMesh::All() : List<Ref<TextMesh>>()) {
        if (label->text.empty() || !test(label->text)) continue;
        // A text in the scene is judged by its position alone: a box of 20 x 20 around that point
        // must reach into the screen. At x = -5 the box covers -15 to 5, of which 5 are left. A z
        // of 0 or less lies behind the camera and does not count.
        const Vector3 point = camera->WorldToScreen(label->entity->Position());
        const Rect rect = Common({point.x - 10, point.y - 10, 20, 20}, {0, 0, Screen::Size().x, Screen::Size().y});
        if (point.z > 0 && !IsEmpty(rect)) found.Add({label->entity, label->text, rect});
    }
    return found;
}

// Parents are told before their children, and a child that is switched off takes its whole branch
// out of the walk. The entity that it starts with is not checked.
void WalkBelow(const Ref<Entity>& entity, const std::function<void(const Ref<Entity>&)>& each) {
    each(entity);
    for (auto& child : entity->Children())
        if (child->IsActive()) WalkBelow(child, each);
}

/// How far up from an object the thing is that it has to be inside of; none when it is not.
optional<int> StepsInside(const Ref<Entity>& entity, const ScriptTarget& target, const List<SeenText>& labels) {
    if (target.inside.empty()) return 0;
    // The object itself is step 0. With a text, the search climbs to the first object that also
    // holds a label with that text: for a button beside a label in the same row this is the row, 1
    // step up.
    int steps = 0;
    for (Ref<Entity> above = entity; above; above = above->Parent(), ++steps)
        if (target.isInsideText ? labels.Any([&](auto& label) { return label.entity->IsBelow(above.Get()); })
                                : above->name == target.inside)
            return steps;
    return std::nullopt;
}

/// The objects that a text or a name may mean, the most fitting first.
List<Ref<Entity>> Candidates(const ScriptTarget& target) {
    List<Ref<Entity>> found;
    if (target.kind == ScriptTargetKind::Text) {
        const auto seen = SeenTexts([&](const string& text) { return Contains(text, target.text); });
        // Two passes over the same list put whole matches before partial ones. For "Play", a label
        // "Play" comes before "Play again", even if the walk met it later.
        for (const bool isWhole : {true, false})
            for (auto& one : seen)
                if ((Trim(one.text) == target.text) == isWhole) found.Add(one.entity);
    } else
        Eyes::Walk([&](const Ref<Entity>& entity) {
            if (entity->name == target.text) found.Add(entity);
        });
    if (target.inside.empty()) return found;
    const auto labels =
        target.isInsideText ? SeenTexts([&](const string& text) { return Contains(text, target.inside); }) : List<SeenText>();
    // This must come before the sorting, which reads the steps of each entity without asking
    // whether there are any.
    found.RemoveWhere([&](auto& entity) { return !StepsInside(entity, target, labels); });
    // Fewer steps come first, so the object nearest to what it has to be inside of is tried before
    // others.
    return found.SortCompare([&](auto& a, auto& b) { return *StepsInside(a, target, labels) - *StepsInside(b, target, labels); });
}

// ---- what can be pressed

Ref<Entity> ReceiverOf(const Ref<Entity>& entity) {
    // The first kind of press that somebody takes decides. An object that takes only a drag can
    // still be reached, but a receiver of clicks goes first.
    for (auto kind : {PointerKind::Click, PointerKind::Down, PointerKind::Drag})
        if (auto receiver = EventSystem::ReceiverOf(entity, kind)) return receiver;
    return nullptr;
}

// Either the point is set, or the problem says why there is none, in words that Explain puts into
// its report.
struct Pressable {
    optional<Vector2> point;
    string problem;
};

// Works out whether a press would arrive at this object, not just whether it is drawn. Find takes
// the point, Explain the problem. Scene objects are tested at one point, interface objects at up
// to ten.
Pressable Press(const Ref<Entity>& entity) {
    if (!entity->rect) {    // it stands in the scene
        auto camera = Camera::Main();
        if (!camera) return {{}, "no camera shows it"};
        const Vector3 point = camera->WorldToScreen(entity->Position());
        if (point.z <= 0 || !Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(point))
            return {{}, "it is not on the screen"};
        // An interface object at that point would take the press before the scene gets it.
        if (auto hit = UIRaycast::First(point).object) return {{}, Format("{0} lies over it", hit->Path())};
        return {Vector2(point), ""};
    }
    Ref<Entity> receiver = ReceiverOf(entity);
    if (!receiver)
        for (auto& below : entity->FindComponents<Selectable>())
            if (!receiver) receiver = below->entity;    // a widget around its button
    if (!receiver) return {{}, "nothing there can be pressed"};
    // This is asked before the rays, so that the report names the real cause and not something
    // that happens to lie on top.
    if (auto control = receiver->GetComponent<Selectable>(); control && !control->IsInteractable())
        return {{}, "it is switched off"};
    constexpr float Sliver = 8;    // at the rim of the screen nobody sees it
    string cover;
    // The receiver is tried first, then the object that was asked for, as a small label may lie in
    // the open while its large button is mostly covered. If both are too thin, no cover is found
    // and the problem is that it is not on the screen.
    for (auto& part : {receiver, entity}) {
        const Rect rect = VisibleRect(part);
        if (std::min(rect.width, rect.height) < Sliver) continue;
        // The middle goes first, then four points halfway to the edges, so a button that is partly
        // covered can still be pressed. A rectangle from x = 100 with a width of 200 is tried at x
        // = 200, 150 and 250.
        for (auto share : {Vector2(.5f, .5f), Vector2(.25f, .5f), Vector2(.75f, .5f), Vector2(.5f, .25f), Vector2(.5f, .75f)}) {
            const Vector2 point = rect.Min() + rect.Size() * share;
            auto hit = UIRaycast::First(point).object;
            // The ray may hit a child such as the label of a button. What counts is who would
            // receive the press, so receivers are compared and not the objects hit.
            if (hit && ReceiverOf(hit) == receiver) return {point, ""};
            if (cover.empty()) cover = hit ? Format("{0} lies over it", hit->Path()) : "it lets pointers through";
        }
    }
    return {{}, cover.empty() ? "it is not on the screen" : cover};
}

/// Scripts count on a screen of 1920 x 1080 from the upper left, as one reads it off a picture.
Vector2 PointOf(const string& text) {
    auto parts = Split(text, ",");
    const Vector2 size = Screen::Size();
    // Expects two numbers with a comma between. The second is turned over, since y goes up from
    // the bottom here: on a screen of 2560 x 1440, "960,270" becomes x = 1280 and y = 1440 - 360 =
    // 1080.
    return {*ParseNumber<float>(parts[0]) * size.x / 1920, size.y - *ParseNumber<float>(parts[1]) * size.y / 1080};
}

Finder FinderOf(const ScriptTarget& target) {
    auto& words = WordsFor<Finder>();
    auto place = words.find(target.text);
    if (place == words.end()) throw Error("the game knows no place of the kind \"{0}\"", target.text);
    return place->second;
}

// ---- records

/// A value inside a record, and what keeps it alive.
struct Found {
    // No type means that nothing is there. The value is a bare pointer into other memory, so
    // holder and object have to travel along with it.
    const ValueType* type = nullptr;
    const void* value = nullptr;
    std::shared_ptr<void> holder;
    Ref<Object> object;
};

// Peels off what only wraps a value, as often as needed: an optional that holds a Value with a
// list ends as that list. An empty optional, a null Value or a null reference ends as nothing, so
// later code can read the value at once.
Found Unwrap(Found found) {
    while (found.type) {
        if (found.type->kind == ValueKind::Optional) {
            if (!found.type->count(found.value)) return {};
            found.value = found.type->item(const_cast<void*>(found.value), 0);
            found.type = found.type->element;
        } else if (found.type->kind == ValueKind::Any) {
            auto* any = static_cast<const Value*>(found.value);
            if (any->IsNull()) return {};
            if (auto* items = std::get_if<std::shared_ptr<const Value::Items>>(&any->content))
                found = {&TypeOf<Value::Items>(), items->get(), found.holder, found.object};
            else if (auto* fields = std::get_if<std::shared_ptr<const Value::Fields>>(&any->content))
                found = {&TypeOf<Value::Fields>(), fields->get(), found.holder, found.object};
            else return found;
        } else if (found.type->kind == ValueKind::Reference && !found.type->object(found.value)) return {};
        else return found;
    }
    return found;
}

Found FieldOf(const Class& known, const void* record, const string& name, const Found& from) {
    auto* field = known.Field(name);
    if (!field)
        throw Error("a {0} has no \"{1}\"; it has {2}", known.name, name,
            Join(known.AllFields().Select([](auto* one) { return one->name; }), ", "));
    // A field with an offset is read in place, and what kept the record alive goes on doing so.
    // Without one, the value is first read into a new object, which then becomes the holder, or
    // the pointer would dangle after the return.
    if (field->offset >= 0) return {field->type, static_cast<const char*>(record) + field->offset, from.holder, from.object};
    auto value = field->type->Make();
    field->read(record, value.get());
    return {field->type, value.get(), value, from.object};
}

Found Enter(const Found& from, const string& name) {
    const auto& type = *from.type;
    switch (type.kind) {
    case ValueKind::Reference: {
        // The object goes into the result because the fields found next point into its memory.
        auto object = type.object(from.value);
        return FieldOf(Class::Of(*object), object.pointer, name, {nullptr, nullptr, from.holder, object});
    }
    case ValueKind::Record: return FieldOf(type.Record(), from.value, name, from);
    case ValueKind::List: {
        auto index = ParseNumber<int>(name);
        if (!index) throw Error("a list has .0, .1 and so on, and .count, but no \"{0}\"", name);
        // An index outside of the list is no error but an empty answer, so a script can wait for
        // an entry that is still to come. A word that is no number throws.
        if (*index < 0 || *index >= type.count(from.value)) return {};
        return {type.element, type.item(const_cast<void*>(from.value), *index), from.holder, from.object};
    }
    case ValueKind::Dictionary: {
        // The walk takes a plain function and a context pointer, so the lambda can't capture and
        // gets its data through this struct. Keys are compared as printed text, which lets a path
        // name numbers or enumerators as well; the first match stays.
        struct Search {
            const ValueType& type;
            const string& name;
            const void* found = nullptr;
        } search{type, name};
        type.walk(from.value, [](void* context, const void* key, const void* value) {
            auto& search = *static_cast<Search*>(context);
            if (!search.found && search.type.key->Print(key) == search.name) search.found = value;
        }, &search);
        return search.found ? Found{type.element, search.found, from.holder, from.object} : Found();
    }
    default: throw Error("there is nothing inside a {0}", type.name);
    }
}

List<string> AskRecord(const Ref<Object>& record, const List<string>& path) {
    // The first value found is a pointer to this reference, so it has to live until the loop is
    // done.
    const Ref<Object> holder = record;
    Found found = Unwrap({&TypeOf<Ref<Object>>(), &holder, nullptr, record});
    // The first part of the path named the record itself and was used up by Ask.
    for (size_t i = 1; i < path.size(); ++i) {
        if (!found.type) return {};
        const bool isMany = found.type->kind == ValueKind::List || found.type->kind == ValueKind::Dictionary;
        // It counts only as the last part, as in "bag.items.count". A dictionary entry with the
        // key "count" is therefore hidden at the end of a path, but can be entered when more parts
        // follow.
        if (isMany && path[i] == "count" && i + 1 == path.size()) return {Text(found.type->count(found.value))};
        found = Unwrap(Enter(found, path[i]));
    }
    if (!found.type) return {};
    // Both texts are given so that a script may compare with either one. The value is read as an
    // int.
    if (found.type->kind == ValueKind::Enumeration)
        return {found.type->Print(found.value), Text(*static_cast<const int*>(found.value))};
    return {found.type->Print(found.value)};
}

string Several(List<string> texts, int most) {
    List<string> once;
    for (auto& text : texts) once.AddOnce(text);
    // Repeated texts are dropped before counting: 25 texts with 23 different ones and a limit of
    // 20 end in "and 3 more".
    const int rest = once.Count() - most;
    return Join(once.Range(0, most), ", ") + (rest > 0 ? Format(" and {0} more", rest) : "");
}
string Shortened(const string& text) { return "\"" + (Utf16Length(text) > 40 ? Utf16Cut(text, 0, 40) + "…" : text) + "\""; }

}    // namespace

// One look belongs to a word: if the same word is registered again, the later one replaces the
// earlier.
ScriptEye::ScriptEye(const char* word, Value (*look)(const string&)) { WordsFor<Looker>()[word] = look; }

/// expect minutes < 15: since the game began
static const ScriptEye minutes("minutes", [](const string&) -> Value { return Frame::time / 60; });
ScriptPlace::ScriptPlace(const char* word, optional<Vector2> (*find)(const string&, bool)) { WordsFor<Finder>()[word] = find; }
ScriptRecords::ScriptRecords(Ref<Object> (*find)(const string&)) { RecordFinders().insert(RecordFinders().begin(), find); }
ScriptSaved::ScriptSaved(bool (*isSaved)()) { SavedChecks().push_back(isSaved); }
static std::vector<string (*)()>& Watches() {
    static std::vector<string (*)()> watches;
    return watches;
}
static std::map<string, void (*)(const string&)>& Wishes() {
    static std::map<string, void (*)(const string&)> wishes;
    return wishes;
}
ScriptWish::ScriptWish(const char* word, void (*grant)(const string&)) { Wishes()[word] = grant; }
void Eyes::Grant(const string& wish, const string& what) {
    const auto known = Wishes().find(wish);
    if (known == Wishes().end()) throw Error("nobody can let {0}", wish);
    known->second(what);
}
ScriptWatch::ScriptWatch(string (*problem)()) { Watches().push_back(problem); }
string Eyes::Problem() {
    // The first watch with something to say ends the round, so one problem is reported at a time.
    for (auto* watch : Watches())
        if (const string problem = watch(); !problem.empty()) return problem;
    return {};
}
static std::multimap<int, List<Vector2> (*)()>& Callers() {
    // The map keeps callers sorted by their turn, the lowest first, and those of the same turn in
    // the order in which they were added.
    static std::multimap<int, List<Vector2> (*)()> callers;
    return callers;
}
ScriptCall::ScriptCall(int turn, List<Vector2> (*look)()) { Callers().emplace(turn, look); }
// Milliseconds of thread time spent inside Call, which Worked takes off again.
static double searched = 0;
double Eyes::Worked() {
    // This clock counts the processor time of the calling thread, so two readings can be compared
    // only when they come from the same thread.
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return double(used.tv_sec) * 1e3 + double(used.tv_nsec) * 1e-6 - searched;
}
List<Vector2> Eyes::Call(const std::function<bool(const List<Vector2>&)>& test) {
    // The destructor books the time on both ways out. If Worked gives 100 before and 130 after the
    // search, 30 is added to `searched`, and Worked gives 100 again.
    struct Search {
        ~Search() { searched += Worked() - before; }
        double before = Worked();
    } search;
    for (auto& [turn, look] : Callers())
        if (auto way = look(); !way.IsEmpty() && test(way)) return way;
    return {};
}
optional<Vector2> Eyes::PointOn(const Ref<Entity>& control) { return Press(control).point; }
List<Vector2> Eyes::Pressable(const List<string>& except) {
    List<Vector2> points;
    for (auto& control : FindAll<Selectable>())
        if (!except.Contains(control->Name()))
            if (auto press = Press(control->entity); press.point) points.Add(*press.point);
    return points;
}

void Eyes::Walk(const std::function<void(const Ref<Entity>&)>& each) {
    // A nested canvas is reached through its parents. Starting there too would tell its objects
    // twice.
    for (auto& canvas : CanvasPainter::Roots())
        if (canvas->IsRoot()) WalkBelow(canvas->entity, each);
}

void ScriptNews::Tell(string_view event) {
    if (isWanted) ++news[string(event)];
}

void Eyes::ForgetNews() { news.Clear(); }
bool Eyes::HasHeard(const string& event) {
    auto* count = news.Find(event);
    // An event whose count went down to 0 keeps its key, so it has to be told apart from one that
    // can still be heard. Explain goes by the keys and still lists it.
    if (!count || *count == 0) return false;
    --*count;
    return true;
}
bool Eyes::IsAllSaved() {
    // The network must be idle and each registered check must agree; with no checks the network
    // alone decides.
    return !Web::IsBusy() && std::all_of(SavedChecks().begin(), SavedChecks().end(), [](auto* isSaved) { return isSaved(); });
}

// Points and places bypass the candidates. Only a place gets to know whether the camera may move;
// for texts and names the first candidate that can be pressed wins, even if a better match stands
// covered.
optional<Vector2> Eyes::Find(const ScriptTarget& target, bool mayMoveCamera) {
    if (target.kind == ScriptTargetKind::Point) return PointOf(target.detail);
    if (target.kind == ScriptTargetKind::Place) return FinderOf(target)(target.detail, mayMoveCamera);
    for (auto& candidate : Candidates(target))
        if (auto point = Press(candidate).point) return point;
    return std::nullopt;
}

bool Eyes::Sees(const ScriptTarget& target) {
    // Candidates for a text have already passed VisibleRect, while those for a name come straight
    // from the walk and may be clear, masked or outside. That is why only names are tested again
    // below.
    if (target.kind == ScriptTargetKind::Text) return !Candidates(target).IsEmpty();
    if (target.kind != ScriptTargetKind::Name) throw Error("only texts and names can be looked for, not {0}", target.ToText());
    return Candidates(target).Any([](auto& entity) { return !entity->rect || !IsEmpty(VisibleRect(entity)); });
}

Ref<Entity> Eyes::FindField(const ScriptTarget& target) {
    for (auto& candidate : Candidates(target)) {
        // The field may lie below the candidate, as in a named row, or above it, as with the text
        // inside a field. One that can't be pressed is passed over for the next candidate.
        auto field = candidate->FindComponent<InputField>();
        if (!field) field = candidate->FindComponentAbove<InputField>();
        if (field && Press(field->entity).point) return field->entity;
    }
    return nullptr;
}

List<string> Eyes::Ask(const List<string>& words) {
    auto& eyes = WordsFor<Looker>();
    // Needs at least one word. An eye goes before a record of the same name and gets the remaining
    // words, joined by spaces, as its argument.
    if (auto eye = eyes.find(words[0]); eye != eyes.end()) {
        const Value value = eye->second(Join(words.Range(1, words.Count()), " "));
        return value.IsNull() ? List<string>() : List<string>{value.ToText()};
    }
    const auto path = Split(words[0], ".");
    // The first finder that knows the name decides, even when the path then leads to nothing.
    for (auto* find : RecordFinders())
        if (auto record = find(path[0])) return AskRecord(record, path);
    // A dot shows that a record was meant, so the list of known words would not help.
    if (path.size() > 1) throw Error("there is no record \"{0}\"", path[0]);
    List<string> known;
    for (auto& [word, look] : eyes) known.Add(word);
    throw Error("nobody can tell \"{0}\"; known are {1}", words[0], known.IsEmpty() ? "records only" : Join(known, ", "));
}

string Eyes::Explain(const ScriptStep& step) {
    if (step.verb == "expect") {
        const auto found = Ask(step.words);
        if (found.Count() == 1 && step.text.size() > 60) {    // two long texts: only where they part
            const auto& there = found[0];
            // Measures how far both texts agree and starts 30 bytes before they part: if the first
            // 100 are the same, both excerpts begin at 70 and show up to 90. The limits below
            // matter when one text is the beginning of the other.
            const size_t same = size_t(
                             std::mismatch(there.begin(), there.end(), step.text.begin(), step.text.end()).first - there.begin()),
                         from = same > 30 ? same - 30 : 0;
            return Format("it is .. {0} .. instead of .. {1} ..", there.substr(std::min(from, there.size()), 90),
                step.text.substr(std::min(from, step.text.size()), 90));
        }
        return "it is " + (found.IsEmpty() ? "none" : Join(found.Select(Shortened), " or "));
    }
    if (step.verb == "wait") return "heard so far: " + (news.IsEmpty() ? "nothing" : Several(news.Keys(), 20));
    if (step.verb == "saved") return Web::IsBusy() ? "the network is still busy" : "something is still not saved";
    if (step.verb == "gone") return "it still stands there";
    string text;
    for (auto& target : step.targets) {
        if (target.kind == ScriptTargetKind::Point) continue;
        if (target.kind == ScriptTargetKind::Place) {
            // A report must not move the camera, or it would change the very picture that it
            // describes.
            if (!Find(target, false)) text += Format("{0} does not come into view. ", target.ToText());
            continue;
        }
        const auto candidates = Candidates(target);
        if (candidates.IsEmpty()) text += Format("there is no {0}. ", target.ToText());
        else if (step.verb != "see") {
            // Just the best candidate is explained. Steps other than `see` need a press, so for
            // them the hindrance matters more than whether it shows.
            if (auto press = Press(candidates[0]); !press.point)
                text += Format("{0} can't be pressed: {1}. ", target.ToText(), press.problem);
        } else if (!Sees(target)) text += Format("{0} is not on the screen. ", target.ToText());
    }
    // What stands there is listed even when the targets gave no complaint, as this may be the only
    // hint why the step failed.
    const auto texts = SeenTexts([](auto&) { return true; }).Select([](auto& one) { return Shortened(one.text); });
    text += texts.IsEmpty() ? "No text stands on the screen" : "On the screen: " + Several(texts, 40);
    List<string> buttons;
    for (auto& control : FindAll<Selectable>())
        if (Press(control->entity).point) buttons.Add(control->Name());
    return text + (buttons.IsEmpty() ? "; nothing can be pressed" : "; can be pressed: " + Several(buttons, 40));
}
