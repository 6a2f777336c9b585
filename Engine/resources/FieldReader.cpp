/*
 * Fills the described fields of an object from a markup element. FillRecord walks through
 * attributes and children, SetField follows a dotted name to one value and Read parses its text;
 * ReadElement and ReadRecordObject take values that are written as elements, and all of them call
 * each other as deep as the markup nests. A Target travels beside the raw pointer, so that a value
 * can still be named as a field of its owner. What has to wait for the whole tree collects in late
 * for the caller to fill, and problems collect in faults while reading goes on.
 */
#include "resources/FieldReader.h"

static std::vector<string_view> FieldNames(const Class& type) {
    std::vector<string_view> names;
    for (auto* field : type.AllFields()) names.push_back(field->name);
    return names;
}

static std::vector<string_view> ClassNames(const Class& base) {
    std::vector<string_view> names{base.name};
    for (auto* known : base.Subclasses()) names.push_back(known->name);
    return names;
}

// The order counts: IsSceneReference takes everything up to Unsure, so Scene and Unsure must stay
// in front.
enum class Pointee { Scene, Unsure, Resource, Record };
static Pointee PointeeOf(const ValueType& type) {
    static std::unordered_map<const std::type_info*, Pointee> known;
    // The new entry holds a mere default until the last line of the function overwrites it.
    auto [place, isNew] = known.try_emplace(type.info);
    if (!isNew) return place->second;
    auto& target = Class::Of(*type.info);
    Pointee answer = Pointee::Unsure;    // an interface, or a class without description
    // The first match wins: a described class that is also a resource counts as a Resource, and
    // Record is left for described classes that are neither.
    if (target.Is(Class::Of<Entity>()) || target.Is(Class::Of<Component>())) answer = Pointee::Scene;
    else if (Core::IsResource(*type.info)) answer = Pointee::Resource;
    else if (target.isDescribed) answer = Pointee::Record;
    return place->second = answer;
}
// Unsure belongs here too: behind an interface there may be a component, which only the finished
// tree can show. IsRequired leaves it out, as nobody can be certain of it.
bool FieldReader::IsSceneReference(const ValueType& type) {
    return type.kind == ValueKind::Reference && PointeeOf(type) <= Pointee::Unsure;
}
bool FieldReader::IsRequired(const ValueType& type) {
    return type.kind == ValueKind::Reference && PointeeOf(type) == Pointee::Scene;
}

// A field at 4 in a record at 24 becomes a copy with offset 28. The copies stay in a static map,
// whose nodes don't move, so the pointer holds as long as the program and the same question gives
// the same pointer.
const FieldInfo* FieldInside(const FieldInfo& field, int offset) {
    if (field.offset == offset) return &field;
    static std::map<std::pair<const FieldInfo*, int>, FieldInfo> moved;
    auto [place, isNew] = moved.try_emplace({&field, offset}, field);
    place->second.offset = offset;
    return &place->second;
}

void FieldReader::Fill(Object& object, const Element& element, const string& where) {
    place = where;
    FillRecord(Class::Of(object), &object, {&object, 0}, element);
}

void FieldReader::Unknown(const Class& type, string_view name, int line) {
    faults.Add(line, place, "{0} has no field {1}{2}", type.name, name, DidYouMean(name, FieldNames(type)));
}

// Attributes come first, so a child element for the same field has the last word. The attribute
// named by except is passed over; a dictionary entry keeps its key there.
void FieldReader::FillRecord(const Class& type, void* record, Target target, const Element& element, string_view except) {
    for (auto& attribute : element.attributes)
        if (attribute.name != except) SetField(type, record, target, attribute.name, attribute);
    for (auto& child : element.children) {
        auto* field = type.Field(child.name);
        if (!field) {
            Unknown(type, child.name, child.line);
            continue;
        }
        // Offsets add up on the way down: a record at 24 with a field at 8 gives 32. Once the
        // target is -1, everything inside it stays -1.
        if (field->offset >= 0)
            ReadElement(*field->type, static_cast<char*>(record) + field->offset,
                {target.owner, target.offset < 0 ? -1 : target.offset + field->offset}, child);
        else if (field->write) {
            // A property has no memory to fill, so the value is built aside, starting from a fresh
            // one, and handed over whole.
            auto value = field->type->Make();
            ReadElement(*field->type, value.get(), {target.owner, -1}, child);
            field->write(record, value.get());
        }
    }
}

// For "size.x" this finds size, then calls itself with "x" on the value inside. The attribute goes
// along unchanged for its text and line.
void FieldReader::SetField(const Class& type, void* record, Target target, string_view path, const Attribute& text) {
    const size_t dot = path.find('.');
    auto* field = type.Field(path.substr(0, dot));
    if (!field) return Unknown(type, path.substr(0, dot), text.line);
    if (field->offset < 0 && !field->write)
        return faults.Add(text.line, place, "{0}.{1} can only be read", type.name, field->name);

    std::shared_ptr<void> own;    // of a property
    void* value = field->offset >= 0 ? static_cast<char*>(record) + field->offset : (own = field->type->Make()).get();
    const Target inner{target.owner, field->offset < 0 || target.offset < 0 ? -1 : target.offset + field->offset};
    // A property is changed in a copy: read here, altered, written back at the end. Without the
    // read, setting "size.x" would reset the other parts of size.
    if (own) field->read(record, value);

    if (dot != string_view::npos) {
        // A record goes on in the same memory with the same owner. A reference goes on in the
        // object it points to, which becomes the new owner with offsets from 0; an empty reference
        // has no parts to set.
        if (field->type->kind == ValueKind::Record) SetField(field->type->Record(), value, inner, path.substr(dot + 1), text);
        else if (auto object = field->type->kind == ValueKind::Reference ? field->type->object(value) : nullptr; object.pointer)
            SetField(Class::Of(*object), object.pointer, {object.pointer, 0}, path.substr(dot + 1), text);
        else return faults.Add(text.line, place, "{0}.{1} has no parts", type.name, field->name);
    } else if (field->type->kind == ValueKind::Callback ||
               (isTree && IsSceneReference(*field->type) && !text.value.starts_with("res:"))) {
        // The copy of a property dies with this call, so no pointer to it may be kept: the entry
        // has the field and a null value. A field in memory gives its address, and a field counted
        // from the owner if it has a place there. Events wait even outside a tree.
        if (own) late.push_back({target.owner, field, field->type, nullptr, text.value, text.line});
        else
            late.push_back({target.owner, inner.offset < 0 ? nullptr : FieldInside(*field, inner.offset), field->type, value,
                text.value, text.line});
        return;
    } else {
        string problem;
        // A failure leaves before the write below, so a property keeps its old value.
        if (!Read(*field->type, value, inner, text.value, text.line, problem))
            return faults.Add(text.line, place, "{0}.{1}: {2}", type.name, field->name,
                problem.empty() ? Format("\"{0}\" is no {1}", text.value, field->type->name) : problem);
    }
    if (own) field->write(record, value);
}

static string ColorProblem(string_view text) {
    return Format("there is no colour {0}{1}", text, DidYouMean(text, PaletteNames()));
}

// False means that the text does not fit. The problem may then still be empty, and the caller
// words a general message. The value may already be changed in part.
bool FieldReader::Read(const ValueType& type, void* value, Target target, string_view text, int line, string& problem) {
    switch (type.kind) {
    // A backslash and an n, two characters in the markup, become one line break.
    case ValueKind::Text: *static_cast<string*>(value) = Replace(string(text), "\\n", "\n"); return true;
    case ValueKind::Reference: return ReadReference(type, value, target, text, line, problem);
    // The value inside an optional is no described field, so it has no offset in the owner; the
    // same goes for the items of lists and dictionaries.
    case ValueKind::Optional: return Read(*type.element, type.add(value), {target.owner, -1}, text, line, problem);
    case ValueKind::Enumeration: {
        if (type.Parse(value, text)) return true;
        std::vector<string_view> names;
        for (auto& [name, number] : type.members->members) names.push_back(name);
        problem = Format("there is no {0} {1}{2}", type.members->name, text, DidYouMean(text, names));
        return false;
    }
    case ValueKind::Record:
        // A letter in front means a name from the palette; other texts go on to the parser.
        if (*type.info == typeid(Color) && !text.empty() && std::isalpha((unsigned char)text[0])) {
            auto color = PaletteColor(text);
            if (color) *static_cast<Color*>(value) = *color;
            else problem = ColorProblem(text);
            return color.has_value();
        }
        if (*type.info == typeid(Color) && wantsColorNames) {
            problem = Format("write the colour's name, not {0}", text);
            // Parsed in spite of the fault, so a field in memory still gets its colour.
            type.Parse(value, text);
            return false;
        }
        // The names are replaced within the text first, as the gradient's own parser gets it
        // whole.
        if (*type.info == typeid(Gradient)) return type.Parse(value, WithPaletteColors(text));
        return type.Parse(value, text);
    case ValueKind::List: {
        // Only references, enumerations and records need this reader for each item; lists of other
        // kinds are parsed in one go.
        if (type.element->kind != ValueKind::Reference && type.element->kind != ValueKind::Record &&
            type.element->kind != ValueKind::Enumeration)
            return type.Parse(value, text);
        type.clear(value);
        const auto parts = Split(text, ";", true);
        for (size_t i = 0; i < parts.size(); ++i) type.add(value);    // first all, as a growing list moves its items
        // A reference may note the address of its item in late, another reason why the list must
        // not grow from here on. The first part that does not fit ends the loop, and the items
        // after it stay as they were added.
        for (size_t i = 0; i < parts.size(); ++i)
            if (!Read(*type.element, type.item(value, int(i)), {target.owner, -1}, Trim(parts[i]), line, problem)) return false;
        return true;
    }
    case ValueKind::Dictionary:
        type.clear(value);
        for (auto& part : Split(text, ";", true)) {    // a=1; b=2
            // Only the first sign divides: "a=x=y" has the key a and the value "x=y".
            const size_t equals = part.find('=');
            auto key = type.key->Make();
            if (equals == string::npos || !type.key->Parse(key.get(), Trim(part.substr(0, equals)))) return false;
            if (!Read(
                    *type.element, type.put(value, key.get()), {target.owner, -1}, Trim(part.substr(equals + 1)), line, problem))
                return false;
        }
        return true;
    default: return type.Parse(value, text);
    }
}

bool FieldReader::ReadReference(const ValueType& type, void* value, Target target, string_view text, int line, string& problem) {
    // Both clear the reference. An asset that is really called none can still be asked for as
    // "res:none".
    if (text.empty() || text == "none") {
        type.assign(value, nullptr);
        return true;
    }
    const bool isResource = text.starts_with("res:");
    // SetField puts off plain fields itself, so this catches references inside lists, optionals
    // and dictionaries. They are no fields, so only the address is noted. True means noted here,
    // not found.
    if (isTree && !isResource && IsSceneReference(type)) {
        late.push_back({target.owner, nullptr, &type, value, string(text), line});
        return true;
    }
    const string_view path = isResource ? text.substr(4) : text;
    Ref<Object> asset;
    // Such an object belongs to its field and has no path to load it from. Only "none" is possible
    // as text, and was handled above.
    if (PointeeOf(type) == Pointee::Record) {
        problem = "its fields need an element of their own";
        return false;
    }
    // The template's object itself is tried first, then its components in order; the first that
    // the field accepts is taken.
    if (IsSceneReference(type)) {    // another template, or its component
        if (auto made = LoadTemplate(path)) {
            if (type.assign(value, made)) return true;
            for (auto& component : made->Components())
                if (type.assign(value, component)) return true;
        }
    } else {
        asset = Core::LoadResource(*type.info, path);
        if (!asset && path.find('/') == string_view::npos)    // material="Shadow" stands in Materials/
            asset = Core::LoadResource(*type.info, Format("{0}s/{1}", Class::NameOf(*type.info), path));
        if (asset && type.assign(value, asset)) return true;
    }
    // Also said when something was loaded but the field can't hold it.
    problem = Format("there is no {0} {1}", Class::NameOf(*type.info), path);
    return false;
}

/// A value that is too long for an attribute: <steps><MoveStep to="3 4"/><WaitStep seconds="2"/></steps>
void FieldReader::ReadElement(const ValueType& type, void* value, Target target, const Element& element) {
    switch (type.kind) {
    case ValueKind::Record: return FillRecord(type.Record(), value, target, element);
    case ValueKind::Optional: return ReadElement(*type.element, type.add(value), {target.owner, -1}, element);
    case ValueKind::Reference: {
        // Two forms are possible: a bare element around one child that is named like a class, or
        // the element itself with the fields. In the first the child describes the object.
        const bool isNamed = element.attributes.empty() && element.children.size() == 1 && Class::Find(element.children[0].name);
        return ReadRecordObject(type, value, isNamed ? element.children[0] : element);
    }
    case ValueKind::List: {
        type.clear(value);
        // As in Read, all items are added before one is filled, so that their addresses hold.
        for (size_t i = 0; i < element.children.size(); ++i) type.add(value);
        for (size_t i = 0; i < element.children.size(); ++i) {
            auto& child = element.children[i];
            void* item = type.item(value, int(i));
            // A faulty child is noted and the next one is read, unlike in a text list. Its item
            // stays, so the others keep their positions.
            string problem;
            if (type.element->kind == ValueKind::Reference && PointeeOf(*type.element) == Pointee::Record)
                ReadRecordObject(*type.element, item, child);
            else if (type.element->kind == ValueKind::Record &&
                     (child.attributes.size() != 1 || child.attributes[0].name != "value")) {
                // A record with fields must carry the record's class name. One whose only
                // attribute is "value" is read as text instead, whatever it is called.
                if (child.name != type.element->Record().name)
                    faults.Add(
                        child.line, place, "{0} holds {1}, not {2}", element.name, type.element->Record().name, child.name);
                else FillRecord(type.element->Record(), item, {target.owner, -1}, child);
            } else if (auto* text = child.Find("value");
                !text || !Read(*type.element, item, {target.owner, -1}, text->value, child.line, problem))
                faults.Add(child.line, place, "{0}: {1}", element.name,
                    !text             ? "an entry needs a value"
                    : problem.empty() ? Format("\"{0}\" is no {1}", text->value, type.element->name)
                                      : problem);
        }
        return;
    }
    case ValueKind::Dictionary:
        type.clear(value);
        for (auto& child : element.children) {    // <Entry key="a" value="1"/>, or the record's fields beside the key
            auto* name = child.Find("key");
            auto key = type.key->Make();
            string problem;
            if (!name || !type.key->Parse(key.get(), name->value)) {
                faults.Add(child.line, place, "{0}: an entry needs a key", element.name);
                // Left before put, so an entry without a usable key adds nothing.
                continue;
            }
            void* item = type.put(value, key.get());
            // The attribute "value" goes first; without it a record takes its fields from the same
            // element, passing over the key, and other kinds read the element as a whole.
            if (auto* text = child.Find("value")) {
                if (!Read(*type.element, item, {target.owner, -1}, text->value, child.line, problem))
                    faults.Add(child.line, place, "{0}: \"{1}\" does not fit", element.name, text->value);
            } else if (type.element->kind == ValueKind::Record)
                FillRecord(type.element->Record(), item, {target.owner, -1}, child, "key");
            else ReadElement(*type.element, item, {target.owner, -1}, child);
        }
        return;
    default: faults.Add(element.line, place, "{0} is written as an attribute", element.name);
    }
}

// First settles the class, then makes sure that the field holds an object of it, then fills that
// object.
void FieldReader::ReadRecordObject(const ValueType& type, void* value, const Element& element) {
    auto& base = Class::Of(*type.info);
    const Class* wanted = Class::Find(element.name);
    if (!wanted || !wanted->Is(base)) {
        auto known = type.object(value);
        // A capital in front means that a class was meant, so a wrong one is a fault. Other names
        // are taken for the field's own.
        if (std::isupper((unsigned char)element.name[0]) && type.info) {
            if (wanted) faults.Add(element.line, place, "{0} is no {1}", element.name, base.name);
            else faults.AddMissing(element.line, place, "class", element.name, ClassNames(base));
            return;
        }
        // An object that is already there keeps its class; an empty field gets the declared one.
        wanted = known.pointer ? &Class::Of(*known) : &base;    // <field a="1"/>: the field's own class
    }
    auto object = type.object(value);
    // An object of exactly the wanted class is kept, so fields that the markup does not mention
    // keep their values. Any other is replaced by a new one.
    if (!object.pointer || &Class::Of(*object) != wanted) {
        // Some classes have no way to be made, so the markup must name a subclass.
        if (!wanted->make) return faults.Add(element.line, place, "{0} can't be made: name one of its kinds", wanted->name);
        object = wanted->make();
        if (!type.assign(value, object)) return faults.Add(element.line, place, "{0} is no {1}", wanted->name, base.name);
    }
    // The object is now the owner, and offsets count from its own start. It is assigned already,
    // so a fault in one field does not lose it.
    FillRecord(Class::Of(*object), object.pointer, {object.pointer, 0}, element);
}
