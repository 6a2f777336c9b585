#pragma once
#include "resources/Markup.h"

/// Turns the texts of a template or an asset into the values of described fields. What needs other objects of the tree,
/// references and events, is only noted: it can be filled when all objects are there.
struct FieldReader {
    struct Late {    // a reference or an event
        Object* owner = nullptr;
        const FieldInfo* field = nullptr;    // counted from the owner, also inside a record
        const ValueType* type = nullptr;
        void* value = nullptr;    // none: a property
        string text;
        int line = 0;
    };

    FieldReader(FaultList& faults, bool isTree, bool wantsColorNames)
        : faults(faults), isTree(isTree), wantsColorNames(wantsColorNames) {}

    /// All attributes and inner elements of an element that stands for an object.
    void Fill(Object& object, const Element& element, const string& place);
    static bool IsSceneReference(const ValueType& type);    // to an object or a component
    static bool IsRequired(const ValueType& type);          // a class that is surely one of those

    std::vector<Late> late;
    FaultList& faults;

private:
    struct Target {
        Object* owner;
        int offset;
    };    // of a value inside the owner; -1: it has no place there
    void FillRecord(const Class& type, void* record, Target target, const Element& element, string_view except = {});
    void SetField(const Class& type, void* record, Target target, string_view path, const Attribute& text);
    bool Read(const ValueType& type, void* value, Target target, string_view text, int line, string& problem);
    bool ReadReference(const ValueType& type, void* value, Target target, string_view text, int line, string& problem);
    void ReadElement(const ValueType& type, void* value, Target target, const Element& element);
    void ReadRecordObject(const ValueType& type, void* value, const Element& element);
    void Unknown(const Class& type, string_view name, int line);

    bool isTree;    // else every reference is a resource
    bool wantsColorNames;
    string place;
};

/// A record's field as one of the object around it.
const FieldInfo* FieldInside(const FieldInfo& field, int offset);
