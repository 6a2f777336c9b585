/*
 * Turns XML templates into trees of plain objects with their components and values, with all
 * widgets replaced by their contents. Text is parsed with its line starts kept, then an Unfolder
 * walks the nodes, looks up widgets in a table shared by all templates, and fills in parameters on
 * the way down. What is wrong goes into the fault list of the markup, and the walk goes on with
 * the next node. Finished markups are kept by path and made anew when the file's time or the asset
 * folders change. The same table also holds the palette's colours.
 */
#include "resources/Markup.h"
#include "resources/Template.h"

string ShortFileName(const string& file) {
    // The last such folder counts: /home/Assets/Game/Assets/UI/A.xml becomes Assets/UI/A.xml. A
    // path without one comes back whole.
    const size_t place = file.rfind("/Assets/");
    return place == string::npos ? file : file.substr(place + 1);
}

string AssetFault::ToText() const {
    return Format("{0}:{1}: {2}{3}", ShortFileName(file), line, object.empty() ? "" : object + ": ", text);
}

string FaultList::ToText() const {
    string text;
    // Sorts a copy, so the faults themselves keep the order in which they were found.
    auto sorted = List<AssetFault>(*this).SortCompare([](auto& a, auto& b) { return a.line - b.line; });
    for (auto& fault : sorted) {
        if (!text.empty()) text += '\n';
        text += fault.ToText();
    }
    return text;
}

void FaultList::AddMissing(
    int line, const string& object, string_view wanted, string_view name, const std::vector<string_view>& known) {
    Add(line, object, "there is no {0} {1}{2}", wanted, name, DidYouMean(name, known));
    // Add drops a fault that is known already, so the last one in the list need not be this one.
    // It is looked for by its line and the start of its text.
    for (auto& fault : *this)
        if (fault.line == line && fault.text.starts_with(Format("there is no {0} {1}", wanted, name))) fault.missingClass = name;
}

void FaultList::Log() const {
    // The whole text is the key: the same faults are logged once in each game, and again only when
    // something in them changes.
    static PerGame<std::unordered_set<string>> told;    // one file may hold many templates
    if (const string text = ToText(); !text.empty() && told.Get().insert(text).second) LogError("{0}", text);
}

/// How many letters must change, come, go or trade places.
static size_t Distance(string_view a, string_view b) {
    // costs[i][j] is the price of turning the first i letters of a into the first j letters of b.
    // With one side empty that is the length of the other, which fills the borders.
    std::vector<std::vector<size_t>> costs(a.size() + 1, std::vector<size_t>(b.size() + 1));
    for (size_t i = 0; i <= a.size(); ++i)
        for (size_t j = 0; j <= b.size(); ++j) {
            if (i == 0 || j == 0) {
                costs[i][j] = i + j;
                continue;
            }
            costs[i][j] = std::min({costs[i - 1][j] + 1, costs[i][j - 1] + 1, costs[i - 1][j - 1] + (a[i - 1] != b[j - 1])});
            // Two neighbours that traded places cost 1 instead of two changes: "ab" to "ba" is
            // costs[0][0] + 1.
            if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                costs[i][j] = std::min(costs[i][j], costs[i - 2][j - 2] + 1);
        }
    return costs.back().back();
}

string DidYouMean(string_view wrong, const std::vector<string_view>& known) {
    // A single letter is too little to guess from.
    if (wrong.size() < 2) return "";
    const string meant = ToLower(wrong);
    // The distance must stay below this: with 4 letters the limit is 3, so two changes still pass;
    // with 8 letters it is 4, so three do.
    size_t least = 2 + wrong.size() / 4;    // more changes than that make another word
    string_view nearest;
    for (auto name : known) {
        const string other = ToLower(name);
        // Another first letter counts as one more change. An empty name gets the limit itself and
        // so can't win, which also keeps other[0] from being read. Of equally near names the first
        // stays.
        const size_t distance = other.empty() ? least : Distance(meant, other) + (other[0] != meant[0]);
        if (distance < least) {
            least = distance;
            nearest = name;
        }
    }
    return nearest.empty() ? "" : Format(" (did you mean {0}?)", nearest);
}

// ---- files

static std::shared_ptr<const XmlFile> Parse(string text, FaultList& faults) {
    auto made = std::make_shared<XmlFile>();
    made->lineStarts.push_back(0);
    for (size_t i = 0; i < text.size(); ++i)
        if (text[i] == '\n') made->lineStarts.push_back(std::ptrdiff_t(i) + 1);
    // The encoding is fixed so that the parser's offsets are bytes of this very text; a conversion
    // would shift them against lineStarts. The parser works on its own copy, so the text may go
    // afterwards.
    const auto result = made->document.load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8);
    if (result) return made;
    const auto line =
        std::upper_bound(made->lineStarts.begin(), made->lineStarts.end(), result.offset) - made->lineStarts.begin();
    faults.Add(int(line), "", "this is no XML: {0}", ToLower(result.description()));
    return nullptr;
}

std::shared_ptr<const XmlFile> XmlFile::FromText(string text, FaultList& faults) { return Parse(std::move(text), faults); }

std::shared_ptr<const XmlFile> XmlFile::Read(const string& file, FaultList& faults) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) {
        faults.Add(0, "", "the file can't be read");
        return nullptr;
    }
    std::stringstream text;
    text << stream.rdbuf();
    return Parse(std::move(text).str(), faults);
}

int XmlFile::LineOf(const pugi::xml_node& node) const {
    return int(std::upper_bound(lineStarts.begin(), lineStarts.end(), node.offset_debug()) - lineStarts.begin());
}

// Copies the element and all below it without filling in parameters. Attributes get the line of
// their element, even when they are written on a later one. Text between elements is left out.
Element XmlFile::ToElement(const pugi::xml_node& node) const {
    Element element;
    element.name = node.name();
    element.line = LineOf(node);
    for (auto& attribute : node.attributes()) element.attributes.push_back({attribute.name(), attribute.value(), element.line});
    for (auto& child : node.children())
        if (child.type() == pugi::node_element) element.children.push_back(ToElement(child));
    return element;
}

const Attribute* Element::Find(string_view name) const {
    for (auto& attribute : attributes)
        if (attribute.name == name) return &attribute;
    return nullptr;
}
const Attribute* Piece::Place(string_view name) const {
    // From the back, because a widget's own places are pushed first and those of its user after
    // them: the user's value wins.
    for (auto place = places.rbegin(); place != places.rend(); ++place)
        if (place->name == name) return &*place;
    return nullptr;
}
const Piece* Markup::Find(string_view name) const {
    for (auto& piece : pieces)
        if (piece->name == name) return piece.get();
    return nullptr;
}

// ---- widgets and colours

namespace {

struct Widget {
    string name;
    std::shared_ptr<const XmlFile> file;
    pugi::xml_node node;
    // The first element inside, with text and comments passed over. An empty node, which counts as
    // false, when there is none.
    pugi::xml_node Body() const {
        for (auto& child : node.children())
            if (child.type() == pugi::node_element) return child;
        return {};
    }
};

/// All that stands in UI/Widgets/ and Scene/Widgets/ of the folders that count now.
struct WidgetTable {
    static WidgetTable& Get();
    const Widget* Find(string_view name, bool isScene) const {
        // The template's own family comes first and the other one is the fallback, so a scene can
        // use a ui widget unless a scene widget has the same name.
        for (auto* table : {isScene ? &scene : &ui, isScene ? &ui : &scene})
            if (auto found = table->find(string(name)); found != table->end()) return &found->second;
        return nullptr;
    }
    std::vector<string_view> Names() const {
        // These two are no widgets but may stand where one is expected, so they are offered as
        // suggestions too.
        std::vector<string_view> names{"obj", "proto"};
        for (auto* table : {&ui, &scene})
            for (auto& [name, widget] : *table) names.push_back(name);
        return names;
    }
    void Add(const std::shared_ptr<const XmlFile>& read, std::unordered_map<string, Widget>& table, FaultList& faults) {
        for (auto& node : read->Root().children()) {
            const string name = node.attribute("is").value();
            if (string_view(node.name()) == "palette")
                for (auto& color : node.attributes()) {
                    // A later palette replaces a colour of the same name, while for widgets below
                    // the first one stays and the second is a fault.
                    if (auto parsed = Color::Parse(color.value())) palette.insert_or_assign(color.name(), *parsed);
                    else faults.Add(read->LineOf(node), "palette", "{0} is no colour like #4B3347", color.name());
                }
            else if (string_view(node.name()) != "widget") {
                if (node.type() == pugi::node_element)
                    faults.Add(read->LineOf(node), node.name(), "only <widget is=\"name\"> stands here");
            } else if (name.empty()) faults.Add(read->LineOf(node), "", "a widget needs a name: is=\"..\"");
            else if (!table.emplace(name, Widget{name, read, node}).second)
                faults.Add(read->LineOf(node), name, "there are two widgets of this name");
        }
    }

    std::unordered_map<string, Widget> ui, scene;
    std::map<string, Color, std::less<>> palette;
};

WidgetTable& WidgetTable::Get() {
    // One table for each version of the folders. It is filled once, and going back to an earlier
    // version finds it again. Entries of an unordered_map don't move when it grows, so the pointer
    // to the last one stays good and spares the lookup.
    static std::unordered_map<int, WidgetTable> tables;
    static int lastVersion = -1;
    static WidgetTable* last = nullptr;
    const int version = AssetFolders::Version();
    if (lastVersion == version) return *last;
    auto [place, isNew] = tables.try_emplace(version);
    last = &place->second;
    lastVersion = version;
    if (!isNew) return *last;
    for (auto* family : {"UI/Widgets", "Scene/Widgets"})
        for (auto& path : FilesBelow(family, ".xml")) {
            const string file = *FindFile(path, ".xml");
            // A list for each file, so that every fault names the file it comes from.
            FaultList faults(file);
            if (auto read = XmlFile::Read(file, faults))
                last->Add(read, string_view(family) == "UI/Widgets" ? last->ui : last->scene, faults);
            faults.Log();
        }
    return *last;
}

}    // namespace

optional<Color> PaletteColor(string_view name) {
    auto& palette = WidgetTable::Get().palette;
    auto found = palette.find(name);
    return found == palette.end() ? std::nullopt : optional(found->second);
}
std::vector<string_view> PaletteNames() {
    std::vector<string_view> names;
    for (auto& [name, color] : WidgetTable::Get().palette) names.push_back(name);
    return names;
}
string WithPaletteColors(string_view text) {
    string result;
    // Takes a run of letters at a time, or one other character. In "0:white" the 0 and the colon
    // are copied, then white is looked up.
    for (size_t i = 0; i < text.size();) {
        size_t end = i;
        while (end < text.size() && std::isalpha((unsigned char)text[end])) ++end;
        // A name begins the text or follows a colon or a space. The letters in #ffaa00 follow a #
        // and stay as they are.
        const bool isWord = end > i && (i == 0 || text[i - 1] == ':' || text[i - 1] == ' ');
        auto color = isWord ? PaletteColor(text.substr(i, end - i)) : std::nullopt;
        if (end == i) ++end;
        result += color ? color->ToHex() : string(text.substr(i, end - i));
        i = end;
    }
    return result;
}

bool HasPicture(string_view path) { return FindFile(path, ".svg") || FindFile(path, ".png"); }

/// Also in the widgets that it uses, each looked at once.
static bool HasClasses(const pugi::xml_node& node, std::set<string_view>& seen) {
    const string_view name = node.name();
    // A name is entered before its widget is searched, so a widget that contains itself ends here
    // instead of going round forever. The children below are looked at even for a known name, as
    // each use may hold others.
    if (seen.insert(name).second) {
        if (std::isupper((unsigned char)name[0]) && !Class::Find(name)) return false;
        if (auto* widget = WidgetTable::Get().Find(name, false); widget && !HasClasses(widget->node, seen)) return false;
    }
    for (auto& child : node.children())
        if (child.type() == pugi::node_element && !HasClasses(child, seen)) return false;
    return true;
}
bool HasWholeTemplate(string_view path) {
    const auto file = FindFile(path, ".xml");
    // These faults are never logged: the question is only whether the template can be used, and an
    // unreadable file simply means no.
    FaultList faults(file.value_or(""));
    const auto read = file ? XmlFile::Read(*file, faults) : nullptr;
    std::set<string_view> seen;
    return read && HasClasses(read->Root(), seen);
}

// ---- unfolding

namespace {

// All that may be written on an object, or on a widget besides its parameters. Anything else is
// told as a fault by Places.
constexpr string_view PlaceNames[] = {"name", "active", "later", "tag", "layer", "width", "height", "size", "grow", "left",
    "right", "top", "bottom", "fill", "pos", "at", "on", "scale", "rot", "mirror"};
bool IsPlace(string_view name) { return std::find(std::begin(PlaceNames), std::end(PlaceNames), name) != std::end(PlaceNames); }
// The first letter decides: a capital means a component, anything else an object, a widget or a
// special element.
bool IsComponent(const pugi::xml_node& node) { return std::isupper((unsigned char)node.name()[0]); }

/// One use of a widget: its parameters, and what its user put inside.
struct Use {
    // Following this leads out to the template's author, whose own Use has no outer and no widget.
    const Use* outer = nullptr;    // in which it was written
    const Widget* widget = nullptr;
    pugi::xml_node node;
    const XmlFile* file = nullptr;    // of its body
    std::vector<std::pair<string_view, string>> values;
    const NameScope* scope = nullptr;
    int line = 0;    // the author's
    bool hasSlot = false;
};

struct Unfolder {
    Markup& markup;
    bool isScene;
    int depth = 0;

    // A deque doesn't move its entries when more are added at the end. Pieces and elements keep
    // bare pointers to the scopes, which live as long as the markup.
    NameScope* NewScope(const NameScope* outer) { return &markup.scopes.emplace_back(NameScope{outer}); }
    // Inside a widget every node gets the line of its use, because the faults are told under the
    // name of the author's file and not the widget's.
    int LineOf(const pugi::xml_node& node, const Use& use) const { return use.widget ? use.line : use.file->LineOf(node); }

    /// Puts the parameters in. None when one of them is empty: then the whole attribute counts as left out.
    optional<string> Fill(string_view text, const Use& use, int line) {
        // Goes through the text once, from one $ to the next. What has been put in is not searched
        // again, so a $ within a value stays.
        size_t dollar = text.find('$');
        if (dollar == string_view::npos) return string(text);
        string result;
        size_t start = 0;
        for (; dollar != string_view::npos; dollar = text.find('$', start)) {
            result += text.substr(start, dollar - start);
            const string_view rest = text.substr(dollar + 1);
            // The longest fitting name wins: with the parameters w and width, "$width" takes width
            // and not w followed by "idth".
            const std::pair<string_view, string>* found = nullptr;
            for (auto& value : use.values)
                if (rest.starts_with(value.first) && (!found || value.first.size() > found->first.size())) found = &value;
            if (!found) {
                // Only a letter after the $ looks like a parameter, so "$5" in a widget is plain
                // text. Outside of widgets there are no parameters and each $ stays.
                if (use.widget && !rest.empty() && std::isalpha((unsigned char)rest[0]))
                    markup.faults.Add(line, use.widget->name, "the widget has no parameter for {0}", text);
                result += '$';
                start = dollar + 1;
                continue;
            }
            if (found->second.empty()) return std::nullopt;
            result += found->second;
            start = dollar + 1 + found->first.size();
        }
        return result + string(text.substr(start));
    }

    bool IsWanted(const pugi::xml_node& node, const Use& use) {
        // Without the attribute the node is wanted; with an empty value or "false" it is not. A
        // value with a slash is taken as a path, and then a picture or a template with known
        // classes must exist there.
        const auto when = node.attribute("when");
        if (!when) return true;
        const auto value = Fill(when.value(), use, LineOf(node, use));
        if (!value || value->empty() || *value == "false") return false;
        return value->find('/') == string::npos || HasPicture(*value) || HasWholeTemplate(*value);
    }

    Element ToElement(const pugi::xml_node& node, const Use& use) {
        Element element;
        element.name = node.name();
        element.line = LineOf(node, use);
        element.scope = use.scope;
        for (auto& attribute : node.attributes()) {
            const string_view name = attribute.name();
            if (auto value = Fill(attribute.value(), use, element.line); value && name != "when")
                element.attributes.push_back({string(name), std::move(*value), element.line});
        }
        for (auto& child : node.children())
            if (child.type() == pugi::node_element && IsWanted(child, use)) element.children.push_back(ToElement(child, use));
        return element;
    }

    /// A component that the widget has already is changed, not doubled; so is one that only refines it.
    void AddComponent(const pugi::xml_node& node, const Use& use, Piece& piece) {
        Element added = ToElement(node, use);
        const Class* type = Class::Find(added.name);
        for (auto& known : piece.components) {
            // Two components of one scope were both written on purpose and stay two. Only one that
            // comes from another scope, such as the widget's body, is changed.
            if (known.scope == added.scope) continue;
            const Class* old = known.name == added.name ? type : Class::Find(known.name);
            // The new class may also be derived from the old one. The component then takes the new
            // name and keeps the attributes that the user has not given again.
            if (known.name != added.name && !(type && old && type->Is(*old))) continue;
            known.name = added.name;
            known.line = added.line;
            // It now belongs to the user's scope, so a second one of the same kind from there
            // becomes a component of its own.
            known.scope = added.scope;
            for (auto& attribute : added.attributes) {
                std::erase_if(known.attributes, [&](auto& old) { return old.name == attribute.name; });
                known.attributes.push_back(attribute);
            }
            for (auto& child : added.children) {
                std::erase_if(known.children, [&](auto& old) { return old.name == child.name; });
                known.children.push_back(child);
            }
            return;
        }
        piece.components.push_back(std::move(added));
    }

    /// What stands inside an object: components, objects, what is kept aside, the place for the user's own.
    void Content(const pugi::xml_node& parent, Use& use, Piece& piece) {
        for (auto& node : parent.children())
            if (node.type() == pugi::node_element) Inside(node, use, piece, piece.children);
    }
    // The list is passed apart from the piece because the same steps fill its children or, below a
    // proto, what it keeps aside. Components go to the piece in both cases.
    void Inside(const pugi::xml_node& node, Use& use, Piece& piece, std::vector<std::unique_ptr<Piece>>& children) {
        const string_view name = node.name();
        if (IsComponent(node)) {
            if (IsWanted(node, use)) AddComponent(node, use, piece);
        } else if (name == "proto") {
            for (auto& kept : node.children())
                if (kept.type() == pugi::node_element) Inside(kept, use, piece, piece.kept);
        } else if (name == "slot") Slot(node, use, piece, children);
        else Objects(node, use, children);
    }
    void Slot(const pugi::xml_node& slot, Use& use, Piece& piece, std::vector<std::unique_ptr<Piece>>& children) {
        if (!use.widget) return markup.faults.Add(LineOf(slot, use), piece.name, "a slot stands only in a widget");
        use.hasSlot = true;
        // What the user put inside is unfolded with the user's own parameters and scope, not the
        // widget's. It must be changeable, since a slot passed on from there marks the outer
        // widget as having one.
        auto& user = const_cast<Use&>(*use.outer);
        bool isFilled = false;
        for (auto& node : use.node.children())
            if (node.type() == pugi::node_element && !IsComponent(node)) {
                const size_t before = children.size() + piece.kept.size();
                Inside(node, user, piece, children);
                // A slot that is passed on counts only if it brought something: with nothing from
                // the outer user the sum stays the same and the default content below is used. An
                // object that its condition leaves out still counts as filling.
                isFilled |= string_view(node.name()) != "slot" || children.size() + piece.kept.size() > before;
            }
        if (!isFilled)
            for (auto& node : slot.children())
                if (node.type() == pugi::node_element) Inside(node, use, piece, children);
    }

    /// An element makes one object, or one of each name in `for`.
    void Objects(const pugi::xml_node& node, Use& use, std::vector<std::unique_ptr<Piece>>& pieces) {
        if (!IsWanted(node, use)) return;
        // for="Left Right" makes two objects from one element, each with its own name. When a
        // parameter in it is empty, none is made.
        const auto names = node.attribute("for");
        if (!names) {
            if (auto made = Object(node, use, {})) pieces.push_back(std::move(made));
            return;
        }
        if (auto all = Fill(names.value(), use, LineOf(node, use)))
            for (auto& name : Split(*all, " ", true))
                if (auto made = Object(node, use, name)) pieces.push_back(std::move(made));
    }

    std::unique_ptr<Piece> Object(const pugi::xml_node& node, Use& use, const string& givenName) {
        const int line = LineOf(node, use);
        const string_view kind = node.name();
        if (kind == "obj") {
            auto piece = std::make_unique<Piece>();
            piece->line = line;
            // Kept apart from scope, which Places may later set to that of a user: the components
            // go on seeing the names that were around them when they were written.
            piece->inside = use.scope;
            // Before the content, so that faults found inside can tell the name of the object.
            Places(node, use, givenName, *piece, nullptr);
            Content(node, use, *piece);
            return piece;
        }
        const Widget* widget = WidgetTable::Get().Find(kind, isScene);
        if (!widget) {
            markup.faults.Add(line, node.attribute("name").value(), "there is no widget {0}{1}", kind,
                DidYouMean(kind, WidgetTable::Get().Names()));
            return nullptr;
        }
        if (!widget->Body()) {
            markup.faults.Add(line, string(kind), "the widget is empty");
            return nullptr;
        }
        // Counts widget bodies that are being unfolded within each other. Depths 0 to 40 pass; a
        // body that leads back to itself would otherwise never end.
        if (depth > 40) {
            markup.faults.Add(line, string(kind), "the widget contains itself");
            return nullptr;
        }

        Use inner;
        inner.outer = &use;
        inner.widget = widget;
        inner.node = node;
        inner.file = widget->file.get();
        inner.line = line;
        inner.scope = NewScope(use.scope);
        for (auto& parameter : widget->node.attributes()) {
            const string_view name = parameter.name();
            if (name == "is") continue;
            // A name from a list goes to the widget's own name parameter, if it has one.
            if (name == "name" && !givenName.empty()) inner.values.emplace_back(name, givenName);
            else if (auto given = node.attribute(parameter.name()))
                inner.values.emplace_back(name, Fill(given.value(), use, line).value_or(""));
            else inner.values.emplace_back(name, Fill(parameter.value(), inner, line).value_or(""));
        }

        ++depth;
        auto piece = IsComponent(widget->Body()) ? nullptr : Object(widget->Body(), inner, {});
        --depth;
        if (!piece) {
            // Told only outside of all other widgets, so a chain of widgets that fail one after
            // the other adds it once.
            if (depth == 0) markup.faults.Add(line, string(kind), "the widget has no object");
            return nullptr;
        }
        // After the body, so that the user's places come last in the list and win over the
        // widget's.
        Places(node, use, givenName, *piece, widget);
        for (auto& child : node.children()) {
            if (child.type() != pugi::node_element) continue;
            // hasSlot is known only now that the body is unfolded. With a slot the objects already
            // stand in it; without one they go to the end of the outermost object.
            if (IsComponent(child) || !inner.hasSlot) Inside(child, use, *piece, piece->children);
        }
        return piece;
    }

    /// A name that comes as a parameter belongs to him who has written it.
    static const NameScope* WhoNames(string_view text, const Use& use) {
        // Follows "$title" out to the use that gave title, and on from there while that is a
        // parameter again. A name that is only partly a parameter, like "Row$title", stays with
        // the widget.
        const auto given =
            text.starts_with('$') && use.outer ? use.node.attribute(string(text.substr(1)).c_str()) : pugi::xml_attribute();
        return given ? WhoNames(given.value(), *use.outer) : use.scope;
    }

    /// Name, size and place are written on an object itself; on a widget they count for its outermost object, unless it
    /// has such a parameter.
    void Places(const pugi::xml_node& node, const Use& use, const string& givenName, Piece& piece, const Widget* widget) {
        const int line = LineOf(node, use);
        piece.line = line;
        // For a widget this replaces the scope of its body, so the user can see the outermost
        // object by its name.
        piece.scope = use.scope;
        const bool takesName = widget && widget->node.attribute("name");
        if (!givenName.empty() && !takesName) piece.name = givenName;
        for (auto& attribute : node.attributes()) {
            const string_view name = attribute.name();
            // What the widget takes as a parameter has been used already. "is" is no parameter, so
            // on a use it is told as unknown.
            if (name == "when" || name == "for" || (widget && name != "is" && widget->node.attribute(attribute.name()))) continue;
            if (!IsPlace(name)) {
                std::vector<string_view> known(std::begin(PlaceNames), std::end(PlaceNames));
                if (widget)
                    for (auto& parameter : widget->node.attributes()) known.push_back(parameter.name());
                markup.faults.Add(line, piece.name, "{0} has no attribute {1}{2}", node.name(), name, DidYouMean(name, known));
                continue;
            }
            auto value = Fill(attribute.value(), use, line);
            if (!value) continue;
            if (name == "name") {
                // The name from the list has been set above and goes before this one.
                if (!givenName.empty()) continue;
                piece.name = std::move(*value);
                piece.scope = WhoNames(attribute.value(), use);
            } else piece.places.push_back({string(name), std::move(*value), line});
        }
    }
};

struct Kept {
    std::shared_ptr<const Markup> markup;
    std::filesystem::file_time_type time;
    int folders = -1;
};
std::unordered_map<string, Kept>& KeptMarkup() {
    static std::unordered_map<string, Kept> kept;
    return kept;
}

/// A file of widgets: one object of each, with the parameters' own values.
void Sketch(Markup& markup, std::shared_ptr<const XmlFile> file) {
    // A table of its own, only to find the faults in this file. Widgets used inside the bodies are
    // still looked up in the shared one.
    WidgetTable own;
    own.Add(file, own.ui, markup.faults);
    markup.isSketch = true;
    // Both families have the same root element, so the folder tells them apart.
    markup.kind = markup.faults.file.find("/Scene/Widgets/") == string::npos ? "ui" : "scene";
    for (auto& node : file->Root().children()) {
        if (string_view(node.name()) != "widget") continue;
        Unfolder unfolder{markup, markup.kind == "scene"};
        Widget widget{node.attribute("is").value(), file, node};
        // Stands for a user who gave nothing. Its node is empty, so slots show their default
        // content and names stay within the widget.
        Use outside, use;
        outside.file = use.file = file.get();
        outside.scope = unfolder.NewScope(nullptr);
        use.outer = &outside;
        use.widget = &widget;
        use.line = file->LineOf(node);
        use.scope = unfolder.NewScope(outside.scope);
        if (!widget.Body()) {
            markup.faults.Add(use.line, widget.name, "the widget is empty");
            continue;
        }
        for (auto& parameter : node.attributes())
            if (string_view(parameter.name()) != "is")
                use.values.emplace_back(parameter.name(), unfolder.Fill(parameter.value(), use, use.line).value_or(""));
        if (auto piece = unfolder.Object(widget.Body(), use, {})) {
            // So that each widget can be found by its own name in the sketch.
            if (piece->name.empty()) piece->name = widget.name;
            markup.pieces.push_back(std::move(piece));
        }
    }
}

void Unfold(Markup& markup, const std::shared_ptr<const XmlFile>& file) {
    const auto root = file->Root();
    markup.kind = root.name();
    // A file of palettes holds no widgets: its colours are checked and no pieces come out.
    if (markup.kind == "widgets" || markup.kind == "palettes") return Sketch(markup, file);
    if (markup.kind != "ui" && markup.kind != "scene")
        return markup.faults.Add(file->LineOf(root), "", "a template begins with <ui> or <scene>, not with <{0}>", root.name());
    Unfolder unfolder{markup, markup.kind == "scene"};
    Use author;
    author.file = file.get();
    author.scope = unfolder.NewScope(nullptr);
    for (auto& node : root.children()) {
        if (node.type() != pugi::node_element) continue;
        // At the top there is no piece that could take a component.
        if (IsComponent(node))
            markup.faults.Add(file->LineOf(node), "", "{0} is a component: it needs an object around it", node.name());
        else unfolder.Objects(node, author, markup.pieces);
    }
}

}    // namespace

std::shared_ptr<const Markup> Markup::FromText(string_view text, const string& name) {
    auto markup = std::make_shared<Markup>(name);
    // Never null: text that is no XML gives a markup without pieces whose faults say why. Nothing
    // is kept for a second call.
    if (auto read = XmlFile::FromText(string(text), markup->faults)) Unfold(*markup, read);
    return markup;
}

std::shared_ptr<const Markup> Markup::Of(const string& file) {
    auto& kept = KeptMarkup()[file];
    std::error_code ignored;
    // With an error code a file that is gone doesn't throw; the reading below then notes the
    // fault.
    const auto time = std::filesystem::last_write_time(file, ignored);
    const int folders = AssetFolders::Version();
    // The folders count too, since another set of them may bring other widgets while this file
    // stays the same.
    if (kept.markup && kept.time == time && kept.folders == folders) return kept.markup;
    auto markup = std::make_shared<Markup>(file);
    if (auto read = XmlFile::Read(file, markup->faults)) Unfold(*markup, read);
    // Failed readings are kept as well, until the time or the folders change. Whoever still holds
    // the old markup keeps it alive, with its scopes.
    kept = {markup, time, folders};
    return markup;
}
