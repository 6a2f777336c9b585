#pragma once
#include "resources/Resources.h"
#include <pugixml.hpp>

/// What is wrong in a file, told to its author.
struct AssetFault {
    string file;
    int line = 0;
    string object;    // where in the tree: "FriendWindow/Panel"
    string text;
    string missingClass;    // the fault is that the game has no such class
    string ToText() const;
};

/// All faults of a file. The game tells them at once and goes on; the checks of assets refuse them.
struct FaultList : List<AssetFault> {
    explicit FaultList(string file) : file(std::move(file)) {}
    template <class... A> void Add(int line, const string& object, string_view pattern, const A&... values) {
        AssetFault fault{file, line, object, Format(pattern, values...)};
        if (!Any([&](auto& known) { return known.line == line && known.text == fault.text; })) push_back(std::move(fault));
    }
    /// The game has no such class, or it can't stand there.
    void AddMissing(int line, const string& object, string_view wanted, string_view name, const std::vector<string_view>& known);
    string ToText() const;    // one line each
    void Log() const;
    string file;
};

/// The name that was probably meant: " (did you mean spacing?)", or nothing.
string DidYouMean(string_view wrong, const std::vector<string_view>& known);

// How a template is written stands in Assets/UI/README.md. Here its widgets are unfolded, so that only objects with their
// components and values are left. Nothing is built yet.

/// Names inside a widget are its own: whoever uses it sees what the outermost object is called, and the names that he
/// has given himself.
struct NameScope {
    const NameScope* outer = nullptr;
    bool Sees(const NameScope* other) const {
        for (auto* place = this; place; place = place->outer)
            if (place == other) return true;
        return false;
    }
};

struct Attribute {
    string name, value;
    int line = 0;
};

/// A component, or a part of one that is too long for an attribute.
struct Element {
    const Attribute* Find(string_view name) const;
    string name;
    int line = 0;
    std::vector<Attribute> attributes;
    std::vector<Element> children;
    const NameScope* scope = nullptr;
};

struct Piece {
    string name;
    int line = 0;
    std::vector<Attribute> places;    // width, left, active ..: the last of a name counts
    std::vector<Element> components;
    std::vector<std::unique_ptr<Piece>> children;
    std::vector<std::unique_ptr<Piece>> kept;    // what stood in <proto>
    const NameScope* scope = nullptr;            // where its name was given
    const NameScope* inside = nullptr;           // what its components see
    const Attribute* Place(string_view name) const;
    /// Built when it is first shown: later="true"
    bool IsLater() const {
        auto* later = Place("later");
        return later && later->value == "true";
    }
};

/// A file of templates, unfolded.
struct Markup : std::enable_shared_from_this<Markup> {
    explicit Markup(string file) : faults(std::move(file)) {}
    string kind;              // ui or scene
    bool isSketch = false;    // a file of widgets, each taken by itself: what their users add is missing
    std::vector<std::unique_ptr<Piece>> pieces;
    std::deque<NameScope> scopes;
    FaultList faults;

    const Piece* Find(string_view name) const;
    /// Read once as long as the file stays the same.
    static std::shared_ptr<const Markup> Of(const string& file);
    static std::shared_ptr<const Markup> FromText(string_view text, const string& name);
};

/// An XML file that knows its lines.
struct XmlFile {
    static std::shared_ptr<const XmlFile> Read(const string& file, FaultList& faults);
    static std::shared_ptr<const XmlFile> FromText(string text, FaultList& faults);
    int LineOf(const pugi::xml_node& node) const;
    pugi::xml_node Root() const { return document.document_element(); }
    Element ToElement(const pugi::xml_node& node) const;    // as it stands, for settings assets
    pugi::xml_document document;
    std::vector<std::ptrdiff_t> lineStarts;
};

/// A colour of the palette; none when it has no such name.
optional<Color> PaletteColor(string_view name);
std::vector<string_view> PaletteNames();
/// Colours by name inside a longer text, as a gradient has them: "0:white 1:clear".
string WithPaletteColors(string_view text);
/// A picture of this path exists.
bool HasPicture(string_view path);
/// Shorter than a full path: "Assets/UI/Window/ShopWindow.xml".
string ShortFileName(const string& file);
