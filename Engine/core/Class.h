#pragma once
#include "core/Callback.h"
#include "core/Dictionary.h"

struct ValueType;

/// A described field, or a property: a value of an object, by its name.
struct FieldInfo {
    string name;
    const ValueType* type = nullptr;
    bool isSaved = true;                                         // names in brackets are not, and templates may leave them empty
    int offset = -1;                                             // of a plain field
    void (*read)(const void* object, void* value) = nullptr;     // of a property
    void (*write)(void* object, const void* value) = nullptr;    // none: it can only be read
};

/// A described method that templates, clips and delayed calls reach by its name. It takes one value at most.
struct MethodInfo {
    string name;
    const ValueType* argument = nullptr;
    void (*call)(void* object, const void* argument) = nullptr;    // none as argument: an empty value
    Action<> (*handler)(void* object) = nullptr;    // equal to {this, &Tips::Close}; none if it takes a value or time
};

/// A class as data: its name, its base, what DESCRIBE lists.
struct Class {
    static const Class& Of(const std::type_info& type);
    static const Class& Of(const Object& object) { return Of(typeid(object)); }
    template <class T> static const Class& Of() {
        static const Class& known = Of(typeid(T));
        return known;
    }
    static const Class* Find(string_view name);          // described ones only
    static string NameOf(const std::type_info& type);    // without namespace

    bool Is(const Class& other) const;
    /// All described classes that come from this one and can be made, by name.
    List<const Class*> Subclasses() const;
    /// Own ones and those of its bases.
    const FieldInfo* Field(string_view name) const;
    const MethodInfo* Method(string_view name) const;
    const List<const FieldInfo*>& AllFields() const;    // those of the bases first

    string name;        // short: it is written into saves and templates
    string fullName;    // with its namespace
    const std::type_info* type = nullptr;
    const std::type_info* baseType = nullptr;
    const Class* base = nullptr;
    bool isDescribed = false;
    Ref<Object> (*make)() = nullptr;    // none for abstract classes and plain values
    List<FieldInfo> fields;
    List<MethodInfo> methods;

private:
    friend struct ClassTable;
    mutable List<const FieldInfo*> allFields;
    mutable std::atomic<bool> isReady = false;
};

/// "None: nothing is described here" is also an answer.
inline const Class& ClassOf(const Ref<Object>& object) { return Class::Of(*object); }
