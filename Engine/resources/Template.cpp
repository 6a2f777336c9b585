/*
 * Builds trees of objects from markup, keeps them aside as templates to be copied, and fills
 * settings objects from XML. LoadTemplate finds the piece for a path and gives it to a Builder,
 * which first makes the objects and components and then connects references and events, because
 * these may name something written further down. The result goes into a table per game, with the
 * owner counts of its objects, from which it is later told whether anybody still uses it. Parts of
 * an interface that are marked for later are built when a copy wakes their place. Each build runs
 * while an Entity::Aside stands.
 */
#include "resources/Template.h"
#include "resources/FieldReader.h"
#include "resources/Place.h"
#include "ui/RectTransform.h"

namespace {

/// A piece that was built.
struct Node {
    // Points into the markup, which has to outlive the builder.
    const Piece* piece;
    Ref<Entity> entity;
    Node* above;    // of what was kept aside: where it was written
    // Such an entity gets no parent, so `above` is the only way outward from it.
    bool isKept;
    string missing;    // a component that the game does not have
};

/// An event written in something kept aside, for a component around the place where its copies will hang.
struct OuterCall {
    // Class of the component found while building; around a copy, one of this class or derived
    // from it will do.
    const Class* type;
    const MethodInfo* method;
    std::shared_ptr<void> argument;

    // Stands in for the real method. It walks from the component that owns the event outward and
    // calls the method on the first fitting component, then stops. When nothing fits, a warning is
    // all that happens.
    static const MethodInfo& Method() {
        static const MethodInfo method{"outer", nullptr, [](void* object, const void* argument) {
            auto& call = *static_cast<const OuterCall*>(argument);
            // BindOne refuses owners that are no components, so this cast finds one.
            auto* component = dynamic_cast<Component*>(static_cast<Object*>(object));
            for (auto place = Ref<Entity>(component->entity); place; place = place->Parent())
                for (auto& known : place->Components())
                    if (known && Class::Of(*known).Is(*call.type)) return call.method->call(known.pointer, call.argument.get());
            LogWarning("{0}: nothing around it has the method {1}", component->Name(), call.method->name);
        }};
        return method;
    }
};

/// A part of a template that is built when a copy first shows it. From then on all copies have it.
struct LaterPart {
    // The piece is a reference into the markup, so the part shares ownership of the markup. This
    // needs a markup that is already held by a shared_ptr.
    LaterPart(const Markup& markup, const Piece& piece) : markup(markup.shared_from_this()), piece(piece) {}
    const Ref<Entity>& Root();

    const std::shared_ptr<const Markup> markup;
    const Piece& piece;
    // Without roots until Root is first called.
    BuiltTemplates built;
};

/// Stands where the part will be.
struct LaterPlace : Component {
    void Awake() override {
        if (part) Instantiate(part->Root(), entity);
    }
    // The part is no described field, so it is handed on here. All copies get the same pointer,
    // which is why the part is built once for them together.
    void OnCopied(const Component& original) override { part = static_cast<const LaterPlace&>(original).part; }
    std::shared_ptr<LaterPart> part;
};

struct Builder {
    Builder(const Markup& markup, FaultList& faults)
        : markup(markup), isInterface(markup.kind == "ui"), isSketch(markup.isSketch), faults(faults),
          reader(faults, true, isInterface) {}

    // Can be called for several pieces in turn; each one adds a root.
    void Build(const Piece& piece, BuiltTemplates& built) { built.roots.Add(BuildOne(piece, built)); }

    /// A part that was left out: what was written of its place counts for the object where it will hang.
    Ref<Entity> BuildLater(const Piece& piece, BuiltTemplates& built) {
        const auto root = BuildOne(piece, built);
        // The place has already taken over the written position and visibility. If the root kept
        // them too, a hidden part would stay hidden after its place is shown, and its offset would
        // count twice.
        root->SetActive(true);
        root->rect->Fill();
        return root;
    }
    /// For checks: all of them, each by itself.
    void BuildLater(BuiltTemplates& built) {
        // Counts by index because a part may contain further later parts, which are appended to
        // this list during the loop.
        for (size_t i = 0; i < later.size(); ++i) built.kept.Add(BuildLater(*later[i], built));
    }

private:
    Ref<Entity> BuildOne(const Piece& piece, BuiltTemplates& built) {
        const auto root = Make(piece, nullptr, false).entity;
        for (auto& node : nodes) {
            // Kept objects have no parent, so without this reference they would be gone once the
            // nodes are cleared.
            if (node.isKept) built.kept.Add(node.entity);
            built.lines.emplace(node.entity.pointer, node.piece->line);
        }
        // Only now does every object of the piece exist, so a reference may point forward as well
        // as back.
        Connect();
        Placer::FitBoxes(*root, piece);
        // The names point to nodes, so both go together. The next piece starts empty and can't
        // find names of this one.
        nodes.clear();
        byName.clear();
        return root;
    }

    struct Part {
        Ref<Component> component;
        Node* node;
        const Element* element;
    };

    // Names from the outermost object inward, for messages. Objects without a name are skipped:
    // Row in an unnamed object in Window gives "Window/Row".
    static string PathOf(const Node& node) {
        const string front = node.above ? PathOf(*node.above) : "";
        return front.empty() || node.entity->name.empty() ? front + node.entity->name : front + "/" + node.entity->name;
    }

    // Makes the object of a piece with its components, then goes on to its children and to what it
    // keeps aside. References are only noted in the reader here.
    Node& Make(const Piece& piece, Node* above, bool isKept) {
        Node& node = nodes.emplace_back(
            Node{&piece, New<Entity>(piece.name, above && !isKept ? above->entity : nullptr), above, isKept, {}});
        byName[piece.name].push_back(&node);
        auto& entity = *node.entity;
        // In an interface each object has a rectangle; elsewhere only those below an object that
        // has one.
        if (isInterface || (above && above->entity->rect.pointer)) RectTransform::Of(node.entity);
        // The root of a build has nothing above it and is made in full. Otherwise building a later
        // part would only give another place for it. What is inside a later part gets no nodes
        // here, so names in it can't be found from outside.
        if (above && isInterface && piece.IsLater()) {
            later.push_back(&piece);
            entity.AddComponent<LaterPlace>()->part = std::make_shared<LaterPart>(markup, piece);
            Placer::Place(entity, piece, above->piece, faults);
            return node;
        }
        const string path = PathOf(node);
        for (auto& element : piece.components) {
            auto* type = Class::Find(element.name);
            // Three faults end here: an unknown class, one that is no component, and one that
            // can't be made itself. The object stays, without this component.
            if (!type || !type->Is(Class::Of<Component>()) || !type->make) {
                if (!type) faults.AddMissing(element.line, path, "component", node.missing = element.name, ComponentNames());
                else
                    faults.Add(element.line, path,
                        type->make ? "{0} is no component" : "{0} can't be made: name one of its kinds", element.name);
                continue;
            }
            // The rectangle may have been made above already, so it is asked for and not added
            // once more.
            auto component =
                type == &Class::Of<RectTransform>() ? Ref<Component>(RectTransform::Of(node.entity)) : entity.AddComponent(*type);
            // Fill may note any number of references. Each gets its node at the same index: with 3
            // noted before and 5 after, this node is entered for numbers 3 and 4.
            const size_t before = reader.late.size();
            reader.Fill(*component, element, path);
            parts.push_back({component, &node, &element});
            for (size_t i = before; i < reader.late.size(); ++i) lateNodes.push_back(&node);
        }
        Placer::Place(entity, piece, above ? above->piece : nullptr, faults);
        for (auto& child : piece.children) Make(*child, &node, false);
        for (auto& kept : piece.kept) Make(*kept, &node, true);
        return node;
    }

    static const std::vector<string_view>& ComponentNames() {
        // Gathered at the first fault and then kept, since it only serves suggestions.
        static const std::vector<string_view> names = [] {
            std::vector<string_view> found;
            for (auto* type : Class::Of<Component>().Subclasses()) found.push_back(type->name);
            return found;
        }();
        return names;
    }

    /// What a component would have had that is missing here is missing because of it.
    void Complain(int line, const Node& node, const string& text) {
        // Add may leave the count as it was; then the last fault is another one and must not be
        // marked.
        const int before = faults.Count();
        faults.Add(line, PathOf(node), "{0}", text);
        // Goes outward until an object with a missing component turns up, and notes the name of
        // that class in the fault.
        for (auto* place = &node; place && faults.Count() > before && faults.Last().missingClass.empty(); place = place->above)
            faults.Last().missingClass = place->missing;
    }

    // ---- references

    void Connect() {
        std::unordered_set<const void*> written;
        for (size_t i = 0; i < reader.late.size(); ++i) {
            auto& late = reader.late[i];
            // Remembers what was written, even as none. Such a field is empty on purpose, and
            // FillOmitted must not fill it by name.
            if (late.value) written.insert(late.value);
            if (late.type->kind == ValueKind::Callback) Bind(late, *lateNodes[i]);
            else Assign(late, *lateNodes[i]);
        }
        if (!isSketch)
            for (auto& part : parts)
                FillOmitted(*part.component, Class::Of(*part.component), part.component.pointer, part, written);
        // These lists belong together by index and point to nodes that are about to be cleared.
        reader.late.clear();
        lateNodes.clear();
        parts.clear();
    }

    /// An omitted reference takes the nearest object below that bears the field's name.
    void FillOmitted(
        Object& owner, const Class& type, void* record, const Part& part, const std::unordered_set<const void*>& written) {
        for (auto* field : type.AllFields()) {
            // Without an offset there is no memory in the object that could be filled directly.
            if (field->offset < 0) continue;
            void* value = static_cast<char*>(record) + field->offset;
            // Fields of a record lie inside its owner, so the search goes on at their address with
            // the same component.
            if (field->type->kind == ValueKind::Record) {
                FillOmitted(owner, field->type->Record(), value, part, written);
                continue;
            }
            if (field->type->kind != ValueKind::Reference || written.contains(value)) continue;
            const auto known = field->type->object(value);
            if (!FieldReader::IsSceneReference(*field->type)) {
                // Looks into plain objects that the component holds. Assets are left alone, since
                // others share them, and the owner itself would lead round in a circle.
                if (known.pointer && !Core::IsResource(*field->type->info) && known.pointer != &owner)
                    FillOmitted(*known, Class::Of(*known), known.pointer, part, written);
                continue;
            }
            // A reference that is already set stays.
            if (known.pointer || field->name == "entity") continue;
            string problem;
            // Below tries candidates out in the field itself and empties it again, so the one that
            // is found has to be put in afterwards.
            if (auto* found = Below(*part.node, field->name, field->type, value, problem)) {
                Take(*found, *field->type, value);
                continue;
            }
            // The order is: an object below of that name, then a component around it, then a
            // fault. Fields that are not required stay empty without a word.
            if (problem.empty() && field->isSaved && FieldReader::IsRequired(*field->type)) {
                if (TakeOwner(*part.node, *field->type, value, *part.component)) continue;
                problem = Format("no object below is called {0}", field->name);
            }
            if (!problem.empty())
                Complain(part.element->line, *part.node,
                    Format("{0}.{1}: {2}", Class::Of(*part.component).name, field->name, problem));
        }
    }

    /// A part may want what it belongs to: the nearest component of that class on its own object or around it.
    static bool TakeOwner(const Node& from, const ValueType& type, void* value, const Component& self) {
        // Nearly anything would fit these two, so the nearest one would mean nothing.
        if (*type.info == typeid(Entity) || *type.info == typeid(Component)) return false;
        // Ends at the object that is kept aside, because its copies will hang somewhere else.
        for (auto* node = &from; node; node = node->isKept ? nullptr : node->above)
            for (auto& component : node->entity->Components())
                if (component.pointer != &self && type.assign(value, component)) return true;
        return false;
    }

    /// Puts the object into the field, or its component: the first on or below it that the field's type takes.
    static bool Take(const Node& node, const ValueType& type, void* value) { return Take(node.entity, type, value); }
    static bool Take(const Ref<Entity>& entity, const ValueType& type, void* value) {
        if (type.assign(value, entity)) return true;
        for (auto& component : entity->Components())
            if (type.assign(value, component)) return true;
        // Depth first: all below the first child is tried before the second child.
        for (auto& child : entity->Children())
            if (Take(child, type, value)) return true;
        return false;
    }

    // Steps from `from` down to the node, 0 for itself, -1 when it is not below or lies inside
    // something kept aside. With Window, List and Row in each other, Row is 2 below Window; if
    // List is kept aside it is -1, but if only Row is, still 2.
    static int DepthBelow(const Node& node, const Node& from) {
        int depth = 0;
        for (auto* place = &node; place; place = place->above, ++depth) {
            if (place == &from) return depth;
            if (place->isKept && place != &node) return -1;    // names inside an item are its own
        }
        return -1;
    }

    /// The nearest one below of that name. Those without the component asked for count only when there is no other.
    Node* Below(const Node& from, string_view name, const ValueType* type, void* scratch, string& problem) {
        auto known = byName.find(name);
        if (known == byName.end()) return nullptr;
        Node* nearest = nullptr;
        int least = std::numeric_limits<int>::max();
        bool isDouble = false, isUnfit = false;
        for (auto* node : known->second) {
            const int depth = DepthBelow(*node, from);
            // Leaves out the start itself, what is not below it, what is farther than the best so
            // far, and names of a scope that the start does not see.
            if (depth <= 0 || depth > least || !from.piece->inside->Sees(node->piece->scope)) continue;
            if (type && !Take(*node, *type, scratch)) {
                isUnfit = true;
                continue;
            }
            // Must come before `least` changes. Depths 3, 2, 2 end as double; 2, 2, 1 do not,
            // because the nearer one settles it.
            isDouble = depth == least;
            least = depth;
            nearest = node;
        }
        // The trials have left their last match in the field; a double name must not leave one of
        // the two there.
        if (type) type->assign(scratch, nullptr);
        if (isDouble) {
            problem = Format("two objects called {0} are equally near", name);
            return nullptr;
        }
        if (!nearest && isUnfit) problem = Format("{0} has no {1}", name, Class::NameOf(*type->info));
        return nearest;
    }

    /// A written path begins at the own object and goes outward.
    Node* Find(Node& from, string_view path, string& problem) {
        if (path == ".") return &from;
        const auto steps = Split(path, "/");
        Node* found = nullptr;
        bool isOutside = false;
        for (auto* place = &from; place && !found && problem.empty(); place = place->above) {
            // At each place outward its own name is tried first, then what is below it. A double
            // name sets `problem` and ends the search.
            if (place != &from && place->piece->name == steps[0] && from.piece->inside->Sees(place->piece->scope)) found = place;
            else found = Below(*place, steps[0], nullptr, nullptr, problem);
            // Nothing was found up to this border, so from here on the search is outside of what
            // is kept aside.
            if (!found) isOutside |= place->isKept;
        }
        if (!found && problem.empty())
            problem = Format("there is no object {0}{1}", steps[0], DidYouMean(steps[0], VisibleNames(from)));
        // The further steps only go down. Each may skip levels, so "Panel/Title" also finds a
        // Title deep inside Panel.
        for (size_t i = 1; found && i < steps.size(); ++i) {
            found = Below(*found, steps[i], nullptr, nullptr, problem);
            if (!found && problem.empty()) problem = Format("{0} has no {1}", steps[i - 1], steps[i]);
        }
        // Beyond the border only something that is kept aside itself can be named.
        if (found && isOutside && !IsKept(*found)) {
            problem = Format("{0} stands outside of what is kept aside, so copies can't know it", path);
            return nullptr;
        }
        return found;
    }
    static bool IsKept(const Node& node) {
        for (auto* place = &node; place; place = place->above)
            if (place->isKept) return true;
        return false;
    }
    std::vector<string_view> VisibleNames(const Node& from) const {
        std::vector<string_view> names;
        for (auto& [name, found] : byName)
            for (auto* node : found)
                if (!name.empty() && from.piece->inside->Sees(node->piece->scope)) {
                    names.push_back(name);
                    break;
                }
        return names;
    }

    void Assign(const FieldReader::Late& late, Node& node) {
        string problem;
        // Without an address the reference is resolved into a value made here and then passed to
        // the field's own write.
        std::shared_ptr<void> own = late.value ? nullptr : late.type->Make();
        void* value = own ? own.get() : late.value;
        if (late.text == "none" || late.text.empty()) late.type->assign(value, nullptr);
        else if (auto* found = Find(node, late.text, problem)) {
            if (!Take(*found, *late.type, value))
                problem = Format("{0} has no {1}", late.text == "." ? "its object" : late.text, Class::NameOf(*late.type->info));
        }
        // Returns before the write, so such a field is not set from a reference that failed.
        if (!problem.empty()) return Complain(late.line, node, (late.field ? late.field->name + ": " : "") + problem);
        if (own) late.field->write(late.owner, own.get());
    }

    // ---- events

    /// onClick="Open(Shop)": the nearest component around the button that has the method; onClick="Panel#Hide" names the object.
    void Bind(const FieldReader::Late& late, Node& node) {
        for (size_t start = 0; start < late.text.size();) {
            int brackets = 0;
            size_t end = start;
            // A semicolon inside brackets belongs to the value: "Open(a;b); Hide" gives the two
            // calls "Open(a;b)" and "Hide".
            for (; end < late.text.size() && (late.text[end] != ';' || brackets > 0); ++end)
                brackets += (late.text[end] == '(') - (late.text[end] == ')');
            const string call = Trim(string_view(late.text).substr(start, end - start));
            if (!call.empty())
                if (string problem = BindOne(late, node, call); !problem.empty())
                    Complain(late.line, node, (late.field ? late.field->name : "event") + ": " + problem);
            start = end + 1;
        }
    }

    string BindOne(const FieldReader::Late& late, Node& node, string_view call) {
        if (!late.field || !late.value) return "events stand only in components";
        const size_t open = call.find('(');
        const bool hasArgument = open != string_view::npos && call.ends_with(')');
        // For "Open(Shop)" the bracket is at 4 and the size is 10, so the 4 letters from 5 on are
        // taken: "Shop".
        const string_view argument = hasArgument ? call.substr(open + 1, call.size() - open - 2) : string_view();
        string_view name = call.substr(0, open);
        const size_t hash = name.find('#');
        Node* place = &node;
        if (hash != string_view::npos) {
            string problem;
            // In "Panel#Hide" the part before # is looked up like any reference, and only "Hide"
            // is left as the method.
            place = Find(node, name.substr(0, hash), problem);
            if (!place) return problem;
            name.remove_prefix(hash + 1);
        }
        Ref<Component> target;
        const MethodInfo* method = nullptr;
        bool isOutside = false;
        std::vector<string_view> known;
        // Without # the search goes outward until a component has the method. With # only the
        // named object counts.
        for (; place && !method; place = hash == string_view::npos ? place->above : nullptr) {
            for (auto& component : place->entity->Components()) {
                auto& type = Class::Of(*component);
                if ((method = type.Method(name))) {
                    target = component;
                    break;
                }
                for (auto* base = &type; base; base = base->base)
                    for (auto& other : base->methods) known.push_back(other.name);
            }
            if (!method) isOutside |= place->isKept;
        }
        if (!method) return Format("nothing around it has a method {0}{1}", name, DidYouMean(name, known));

        BoundCall bound{target, method, nullptr};
        // Empty brackets are the same as none.
        if (hasArgument && !argument.empty()) {
            if (!method->argument) return Format("{0} takes no value", name);
            bound.argument = method->argument->Make();
            // The value is read now, so a wrong one is told when the template is built and not at
            // the click.
            if (!method->argument->Parse(bound.argument.get(), argument)) return Format("{0} can't take \"{1}\"", name, argument);
        }
        // The method was found outside of what is kept aside, and a copy can't refer there. The
        // event is bound to its own component instead, and OuterCall looks for the target when it
        // is called.
        if (isOutside && !IsKept(NodeOf(target))) {
            bound.argument = std::make_shared<OuterCall>(OuterCall{&Class::Of(*target), method, bound.argument});
            bound.method = &OuterCall::Method();
            bound.target = Ref<Object>(dynamic_cast<Component*>(late.owner));
            if (!bound.target.pointer) return "events stand only in components";
        }
        node.entity->Bind(Ref<Object>(late.owner), *late.field, bound);
        return "";
    }
    // Targets of BindOne come from these nodes, so the loop finds them.
    const Node& NodeOf(const Ref<Component>& component) const {
        for (auto& node : nodes)
            if (node.entity.pointer == component->entity.pointer) return node;
        return nodes.front();
    }

    const Markup& markup;
    bool isInterface;
    bool isSketch;    // names that only a user gives may be missing
    FaultList& faults;
    FieldReader reader;
    // A deque, because Make adds nodes while references and pointers to earlier ones are in use;
    // adding at the end does not move them.
    std::deque<Node> nodes;
    // The keys are views of names in the markup.
    std::unordered_map<string_view, std::vector<Node*>> byName;
    std::vector<Part> parts;
    std::vector<Node*> lateNodes;    // whose component each late value belongs to
    // Not cleared with the nodes: BuildAll goes through it after all pieces.
    std::vector<const Piece*> later;
};

const Ref<Entity>& LaterPart::Root() {
    // A second call gives what the first one built. Faults in the part are therefore logged once,
    // when it is first needed.
    if (!built.roots.IsEmpty()) return built.roots[0];
    FaultList faults(markup->faults.file);
    Entity::Aside aside;
    built.roots.Add(Builder(*markup, faults).BuildLater(piece, built));
    faults.Log();
    return built.roots[0];
}

// ---- templates that are in use

struct KeptTemplate {
    BuiltTemplates built;
    std::vector<std::pair<const Object*, int>> owners;    // as many as the template itself has
    // Any reference from outside raises a count: a component with 2 owners after building has 3
    // once a copy refers to it. Objects and components of the template are looked at, not only its
    // root.
    bool IsUsed() const {
        return std::any_of(owners.begin(), owners.end(), [](auto& entry) { return entry.first->Owners() != entry.second; });
    }
};

// Takes plain references, so that counting adds no owner itself.
void CountAll(const Entity& entity, std::vector<std::pair<const Object*, int>>& owners) {
    owners.emplace_back(&entity, entity.Owners());
    for (auto& component : entity.Components()) owners.emplace_back(component.pointer, component->Owners());
    for (auto& child : entity.Children()) CountAll(*child, owners);
}

}    // namespace

DESCRIBE(LaterPlace, Component);

using TemplateTable = std::unordered_map<string, std::unique_ptr<KeptTemplate>>;
// An entry without a template marks a path that is being built.
static PerGame<TemplateTable> keptTemplates;
static TemplateTable& Templates() { return keptTemplates; }

/// One that no path leads to.
static KeptTemplate* Keep(std::unique_ptr<KeptTemplate> kept) {
    // Keys are #1, #2 and so on. Under these the template is still found when unused ones are
    // cleared.
    static PerGame<int> count;
    auto* known = kept.get();
    Templates()[Format("#{0}", ++*count)] = std::move(kept);
    return known;
}

BuiltTemplates::~BuiltTemplates() {
    // Parts may refer to their own object or to each other, and such circles would outlast the
    // list that held them. A root that is live by now is left alone.
    for (auto& root : roots)
        if (root.pointer && !root->IsLive()) root->Dissolve();
    for (auto& root : kept)
        if (root.pointer && !root->IsLive()) root->Dissolve();
}

// "Things/Cup" gives "Things/". Without a slash rfind gives npos, and npos + 1 is 0, so the folder
// is empty and NameIn gives the whole path.
static string Folder(string_view path) { return string(path.substr(0, path.rfind('/') + 1)); }
static string NameIn(string_view path) { return string(path.substr(path.rfind('/') + 1)); }

/// The unfolded file of a path and the piece that is meant: NAME.xml, or one of many in templates.xml.
static std::pair<std::shared_ptr<const Markup>, const Piece*> PieceAt(string_view path) {
    const string name = NameIn(path);
    if (auto file = FindFile(path, ".xml")) {
        auto markup = Markup::Of(*file);
        if (auto* piece = markup->Find(name)) return {markup, piece};
        // The first piece stands in when none bears the name of the file; LoadTemplate then
        // complains and renames the root.
        return {markup, markup->pieces.empty() ? nullptr : markup->pieces.front().get()};
    }
    if (auto file = FindFile(Folder(path) + "templates", ".xml")) {
        auto markup = Markup::Of(*file);
        return {markup, markup->Find(name)};
    }
    return {};
}

// Reads the markup but builds nothing.
bool HasTemplate(string_view path) { return PieceAt(path).second != nullptr; }

List<string> TemplatesIn(string_view path) {
    List<string> names;
    if (auto file = FindFile(path, ".xml"))
        for (auto& piece : Markup::Of(*file)->pieces) names.Add(piece->name);
    return names;
}

Ref<Entity> LoadTemplate(string_view path) {
    // The empty entry is made before anything is read, so that a template that leads back to
    // itself gets none instead of building for ever.
    auto [place, isNew] = Templates().try_emplace(string(path));
    if (!isNew)
        return place->second ? place->second->built.roots.First() : nullptr;    // null: it is being built, so it contains itself
    auto [markup, piece] = PieceAt(path);
    if (!piece) {
        // Only a file that exists and holds no object is a fault. Where there is no such file,
        // none is given in silence.
        if (FindFile(path, ".xml")) {
            FaultList faults = markup->faults;
            if (faults.IsEmpty()) faults.Add(1, "", "the template has no object");
            faults.Log();
        }
        // Removes the mark, so that the next call looks for the file again.
        Templates().erase(string(path));
        return nullptr;
    }
    auto kept = std::make_unique<KeptTemplate>();
    // A copy, since the markup is shared and must not collect the faults of this build.
    FaultList faults = markup->faults;
    try {
        Entity::Aside aside;
        Builder(*markup, faults).Build(*piece, kept->built);
    } catch (...) {
        // If the mark stayed, the path would give none from now on, as if it were still being
        // built.
        Templates().erase(string(path));
        throw;
    }
    if (auto& root = kept->built.roots.First(); root->name != NameIn(path)) {
        if (FindFile(path, ".xml"))
            faults.Add(piece->line, root->name, "the outermost object is called like its file: {0}", NameIn(path));
        root->name = NameIn(path);
    }
    faults.Log();
    // Counted when the tree is complete and before a reference is given out. Whoever holds the
    // returned one therefore counts as a user.
    for (auto& root : kept->built.roots) CountAll(*root, kept->owners);
    for (auto& root : kept->built.kept) CountAll(*root, kept->owners);
    // Looks the path up again: building may have loaded other templates, and a table that grows
    // makes `place` invalid.
    return (Templates()[string(path)] = std::move(kept))->built.roots.First();
}

void UnloadUnusedTemplates() {
    // Passes go on until one removes nothing. Entries still being built are skipped.
    for (bool isAgain = true; std::exchange(isAgain, false);)    // one may use another
        std::erase_if(Templates(), [&](auto& entry) { return entry.second && !entry.second->IsUsed() ? isAgain = true : false; });
}

void UnloadTemplate(Ref<Entity> root) {
    for (auto place = Templates().begin(); place != Templates().end(); ++place) {
        if (!root || !place->second || place->second->built.roots.First().pointer != root.pointer) continue;
        // Taken out of the table first, so the path is free and the next load reads the file
        // again.
        auto kept = std::move(place->second);
        Templates().erase(place);
        // This parameter is an owner too. It has to go before the counts are compared, or the
        // template would look used each time.
        root = nullptr;
        if (kept->IsUsed()) Keep(std::move(kept));    // until nobody uses it any more
        return;
    }
}

Ref<Entity> TemplateFromText(string_view xml, const string& name, FaultList* list) {
    auto markup = Markup::FromText(xml, name);
    FaultList faults = markup->faults;
    auto kept = std::make_unique<KeptTemplate>();
    // Only the first piece of the text is built; without any, the result is none.
    if (!markup->pieces.empty()) {
        Entity::Aside aside;
        Builder(*markup, faults).Build(*markup->pieces.front(), kept->built);
    }
    // Replaces what the list held, and nothing is logged then.
    if (list) *list = faults;
    else faults.Log();
    if (kept->built.roots.IsEmpty()) return nullptr;
    return Keep(std::move(kept))->built.roots.First();
}

BuiltTemplates BuildAll(const string& file, FaultList& faults) {
    auto markup = Markup::Of(file);
    faults.AddRange(markup->faults);
    BuiltTemplates built;
    Entity::Aside aside;
    Builder builder(*markup, faults);
    for (auto& piece : markup->pieces) builder.Build(*piece, built);
    // Later parts are built here as well, so their faults show without a copy being made. The
    // result belongs to the caller and is not entered in the table.
    builder.BuildLater(built);
    return built;
}

// ---- settings assets, windows

Ref<Object> ReadAsset(const string& file, const std::function<void(const Ref<Object>&)>& made, FaultList* list) {
    FaultList own(file);
    FaultList& faults = list ? *list : own;
    Ref<Object> object;
    if (auto read = XmlFile::Read(file, faults)) {
        // The outermost element names the class to make.
        const Element element = read->ToElement(read->Root());
        auto* type = Class::Find(element.name);
        if (!type || !type->make) {
            std::vector<string_view> names;
            for (auto* known : Class::Of<Resource>().Subclasses()) names.push_back(known->name);
            faults.AddMissing(element.line, "", "class", element.name, names);
        } else {
            object = type->make();
            // Tells of the object before its fields are read. Two assets that refer to each other
            // can then find the first one instead of reading in a circle.
            if (made) made(object);
            FieldReader(faults, false, false).Fill(*object, element, element.name);
        }
    }
    if (!list) faults.Log();
    // Wrong fields still give an object; none comes only from a file that can't be read or a class
    // that can't be made.
    return object;
}

// Fills an object that exists already. False means that the file gave no XML; wrong fields are
// logged and still give true.
bool FillFromFile(Object& object, const string& file) {
    FaultList faults(file);
    auto read = XmlFile::Read(file, faults);
    if (read) FieldReader(faults, false, false).Fill(object, read->ToElement(read->Root()), read->Root().name());
    faults.Log();
    return read != nullptr;
}

void ConnectByName(Object& object, const Ref<Entity>& tree) {
    for (auto* field : Class::Of(object).AllFields()) {
        if (field->offset < 0 || !FieldReader::IsSceneReference(*field->type)) continue;
        void* value = reinterpret_cast<char*>(&object) + field->offset;
        // What is set already stays.
        if (field->type->object(value)) continue;
        const auto found = tree->Find(field->name);
        // A name that is not found leaves the field empty without a complaint. A field for the
        // object itself is done here; otherwise the first component that fits is taken.
        if (!found || field->type->assign(value, found)) continue;
        for (auto& component : found->FindComponents<Component>(true))
            if (field->type->assign(value, component)) break;
    }
}
