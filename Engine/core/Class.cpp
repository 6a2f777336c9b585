/*
 * Keeps the table of classes and answers questions about them: by type, by name, by kinship, by
 * field or method. Descriptions link themselves into a list as they are constructed, and the first
 * call of ClassTable::Get turns that list into Class objects; one linked later is not taken in.
 * Class::Of adds a bare entry for a type that nobody described. Two locks divide the work: mutex
 * guards the maps and the list of classes, filling guards the late listing of fields and methods.
 */
#include "core/Core.h"
#include <shared_mutex>

// Null before any constructor runs, so descriptions can link themselves in whatever order their
// files are initialized.
static Core::Description* firstDescription = nullptr;

Core::Description::Description(
    const char* name, const std::type_info& type, const std::type_info* base, Ref<Object> (*make)(), void (*fill)(Class&))
    : name(name), type(type), base(base), make(make), fill(fill), next(std::exchange(firstDescription, this)) {}

/// All classes that were described or asked for.
struct ClassTable {
    std::shared_mutex mutex;
    std::unordered_map<const std::type_info*, Class*> byType;
    std::unordered_map<string, Class*> byName;
    std::vector<std::unique_ptr<Class>> all;

    static ClassTable& Get() {
        static ClassTable table;
        return table;
    }

    ClassTable() {
        for (auto* line = firstDescription; line; line = line->next) {
            Class& added = Add(line->type, line->name);
            added.isDescribed = true;
            added.make = line->make;
            added.baseType = line->base;
            fills[&added] = line->fill;
        }
        // A second pass, since a derived class may stand before its base in the list. A base that
        // has no entry leaves base null.
        for (auto& known : all)
            if (known->baseType) {
                auto base = byType.find(known->baseType);
                if (base != byType.end()) known->base = base->second;
            }
        // Moves the owning pointers, not the classes, so the addresses in both maps stay good.
        // Entries that Of adds later stand unsorted at the end, but Subclasses skips them: they
        // have no make.
        std::sort(all.begin(), all.end(), [](auto& a, auto& b) { return a->name < b->name; });
    }

    Class& Add(const std::type_info& type, string fullName) {
        auto added = std::make_unique<Class>();
        added->fullName = std::move(fullName);
        added->name = ShortName(added->fullName);
        added->type = &type;
        auto [place, isNew] = byName.emplace(added->fullName, added.get());
        if (!isNew) throw Error("two classes are named {0}: give one of them another name", added->fullName);
        byType[&type] = added.get();
        all.push_back(std::move(added));
        return *all.back();
    }

    static string ShortName(const string& fullName) {
        const size_t bracket = fullName.find('<');
        // Searches backwards from the bracket, so that colons within template arguments don't
        // count: "Game::Box<Game::Item>" gives "Box<Game::Item>".
        const size_t colon = fullName.rfind("::", bracket);
        return colon == string::npos ? fullName : fullName.substr(colon + 2);
    }

    /// The fields of a class are listed when they are first needed, so a start costs nothing for those that are not.
    void Prepare(const Class& known) {
        // Recursive, because a class prepares its base while it holds the lock. It is not mutex,
        // so a fill function may call Class::Of.
        std::lock_guard lock(filling);
        if (known.isReady) return;
        auto& writable = const_cast<Class&>(known);
        if (auto fill = fills.find(&known); fill != fills.end()) fill->second(writable);
        for (auto& field : writable.fields)
            if (field.name.ends_with('_')) field.name.pop_back();    // template_ is known as template
        if (known.base) {
            Prepare(*known.base);
            known.allFields = known.base->allFields;
        }
        // These point into the lists of fields, so no field may be added afterwards: a list that
        // grows may move its items.
        for (auto& field : known.fields) known.allFields.Add(&field);
        // Set last: AllFields reads it without a lock, and whoever sees true must find whole
        // lists.
        known.isReady = true;
    }

    std::recursive_mutex filling;
    std::unordered_map<const Class*, void (*)(Class&)> fills;
};

const Class& Class::Of(const std::type_info& type) {
    auto& table = ClassTable::Get();
    {
        std::shared_lock lock(table.mutex);
        auto place = table.byType.find(&type);
        if (place != table.byType.end()) return *place->second;
    }
    // A shared lock can't become an exclusive one, so another thread may add the type in between.
    // Without a second look, Add would throw over the name.
    std::unique_lock lock(table.mutex);
    auto place = table.byType.find(&type);
    return place != table.byType.end() ? *place->second : table.Add(type, Core::ReadableName(type));
}

const Class* Class::Find(string_view name) {
    auto& table = ClassTable::Get();
    std::shared_lock lock(table.mutex);
    if (auto place = table.byName.find(string(name)); place != table.byName.end() && place->second->isDescribed)
        return place->second;
    for (auto& known : table.all)
        if (known->isDescribed && known->name == name) return known.get();
    return nullptr;
}

string Class::NameOf(const std::type_info& type) { return ClassTable::ShortName(Core::ReadableName(type)); }

bool Class::Is(const Class& other) const {
    for (auto* place = this; place; place = place->base)
        if (place == &other) return true;
    return false;
}

List<const Class*> Class::Subclasses() const {
    auto& table = ClassTable::Get();
    std::shared_lock lock(table.mutex);
    List<const Class*> found;
    for (auto& known : table.all)
        if (known.get() != this && known->make && known->Is(*this)) found.Add(known.get());
    return found;
}

const List<const FieldInfo*>& Class::AllFields() const {
    if (!isReady) ClassTable::Get().Prepare(*this);
    return allFields;
}

const FieldInfo* Class::Field(string_view name) const {
    auto& known = AllFields();
    // Backwards, since the bases come first: a field of the derived class hides one of the same
    // name in its base.
    for (auto place = known.rbegin(); place != known.rend(); ++place)
        if ((*place)->name == name) return *place;
    return nullptr;
}

const MethodInfo* Class::Method(string_view name) const {
    // Called for its effect: it also fills the methods of this class and its bases.
    AllFields();
    for (auto* place = this; place; place = place->base)
        for (auto& method : place->methods)
            if (method.name == name) return &method;
    return nullptr;
}

void Core::AddField(Class& type, const FieldInfo& field) { type.fields.Add(field); }
void Core::AddField(Class& type, const char* name, bool isSaved, const ValueType& value, size_t offset) {
    AddField(type, {name, &value, isSaved, int(offset)});
}
void Core::AddMethod(Class& type, const MethodInfo& method) { type.methods.Add(method); }

template const ValueType& TypeOf<bool>();
template const ValueType& TypeOf<int>();
template const ValueType& TypeOf<float>();
template const ValueType& TypeOf<string>();
template const ValueType& TypeOf<List<string>>();
