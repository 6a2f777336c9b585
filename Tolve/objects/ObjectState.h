#pragma once
#include "Tolve/wire/TolveValues.h"

struct OperationSet;
struct TolveRelationBase;
template <class T> struct TolveRelation;

/// What the store has last confirmed about one object.
struct MutableObjectState : Object {
    Value Get(const string& key) const { return ServerData.Get(key); }
    void Set(const string& key, const Value& value);
    bool ContainsKey(const string& key) const { return ServerData.Contains(key); }
    void Apply(const OperationSet& operationSet);    // without those that don't fit
    void Apply(const IObjectState& other);           // what the other one doesn't know stays
    Ref<MutableObjectState> MutableClone() const;
    Ref<IObjectState> MutatedClone(const std::function<void(MutableObjectState&)>& mutator) const;
    static Ref<MutableObjectState> Decode(const Value& data);    // none: it is no state
    static optional<DateTime> DecodeDateTime(const Value& value);

    bool IsNew = false;
    string ClassName, ObjectId;    // empty: none
    optional<DateTime> UpdatedAt, CreatedAt;
    string SessionToken;
    Value::Fields ServerData;
    Action<string> PropertyChanged;    // with the key
};

/// A class of objects: for which rows it stands, and which of its properties are which fields. Each class has one:
/// in its struct      static const TolveObjectClass Declared;
///                    const TolveObjectClass& Type() const override { return Declared; }
/// in its .cpp        #include "Tolve/objects/TolveRelation.h"
///                    const TolveObjectClass TolveRole::Declared =
///                        TolveObjectClass::Of<TolveRole>("_Role", &TolveObject::Declared, {{"Name", "name"}});
struct TolveObjectClass {
    using Mappings = Dictionary<string, string>;
    template <class T> static TolveObjectClass Of(string declaredName, const TolveObjectClass* base, Mappings properties) {
        return {std::move(declaredName), base, std::move(properties), &typeid(T),
            [](const Ref<IServiceHub>& hub) -> Ref<TolveObject> { return New<T>(hub); },
            [](const Ref<TolveObject>& parent, const string& key, const string& targetClassName) -> Ref<TolveRelationBase> {
            return New<TolveRelation<T>>(parent, key, targetClassName);
        }};
    }
    bool Is(const TolveObjectClass& other) const;
    Mappings PropertyMappings() const;    // also those of its bases
    string Name() const { return Class::NameOf(*type); }

    string DeclaredName;    // in the store
    const TolveObjectClass* Base;
    Mappings properties;
    const std::type_info* type;
    Ref<TolveObject> (*Instantiate)(const Ref<IServiceHub>& hub);
    Ref<TolveRelationBase> (*CreateRelation)(const Ref<TolveObject>& parent, const string& key, const string& targetClassName);
};

/// Which class stands for which rows of the store. The most derived one wins.
struct TolveObjectClassController : Object {
    static constexpr const char* ReservedTolveObjectClassName = "_TolveObject";
    TolveObjectClassController();
    string GetClassName(const TolveObjectClass& type) const;
    const TolveObjectClass* GetType(const string& className) const {
        return Classes.Get(className);
    }    // none: it has no class of its own
    bool GetClassMatch(const string& className, const TolveObjectClass& type) const;
    void AddValid(const TolveObjectClass& type);
    void RemoveClass(const TolveObjectClass& type) { Classes.Remove(NeedClassName(type)); }
    void AddRegisterHook(const TolveObjectClass& type, Action<> hook);    // runs whenever a class of that name is added
    Ref<TolveObject> Instantiate(const string& className, const Ref<IServiceHub>& hub) const;
    TolveObjectClass::Mappings GetPropertyMappings(const string& className) const;
    void AddIntrinsic();
private:
    string NeedClassName(const TolveObjectClass& type) const;
    Dictionary<string, const TolveObjectClass*> Classes;
    Dictionary<string, Action<>> RegisterActions;
    bool SDKClassesAdded = false;
};
