#pragma once
#include "core/Math.h"
#include "core/Routine.h"

struct Entity;
struct RectTransform;

/// A part of a scene object. Hooks run in this order: Awake, OnEnable, Start; each frame FixedUpdate, Update,
/// LateUpdate; OnDisable, OnDestroy.
struct Component : Object {
    ~Component() override;
    virtual void Awake() {}    // once, inside the call that makes it; when it is first active
    virtual void OnEnable() {}
    virtual void Start() {}    // once, before its first step
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnApplicationPause(bool) {}
    virtual void OnApplicationFocus(bool) {}
    virtual void OnApplicationQuit() {}
    virtual void OnAdded() {}                     // it sits on its object; also in templates
    virtual void OnCopied(const Component&) {}    // this copy has got the described fields of its original

    bool Enabled() const { return isEnabled; }
    void Enabled(bool value);
    bool IsActiveAndEnabled() const { return isOn; }
    void Destroy();                  // this component alone, late in the frame
    int Id() const { return id; }    // stable, also after the end

    Ref<Entity> Object_() const { return entity; }
    const string& Name() const;
    template <class T> Ref<T> GetComponent() const;
    template <class T> Ref<T> GetOrAdd() const;
    template <class T> Ref<T> AddComponent() const;
    template <class T> Ref<T> FindComponent(bool withInactive = false) const;
    template <class T> List<Ref<T>> FindComponents(bool withInactive = false) const;
    template <class T> Ref<T> FindComponentAbove(bool withInactive = false) const;
    Ref<Entity> Find(string_view path) const;

    RunningRoutine StartRoutine(Routine routine) { return Core::StartRoutine(std::move(routine), this); }
    void StopRoutine(const RunningRoutine& routine) { routine.Stop(); }
    void StopRoutine(string_view name);    // all of this component's that were written as a method of that name
    void StopAllRoutines();

    /// Calls a described method after scaled seconds; again every `repeat` seconds if that is more than 0.
    void Invoke(const string& method, float seconds, float repeat = 0);
    void CancelInvoke(string_view method = {});    // without a name: all
    bool IsInvoking(string_view method) const;

    Back<Entity> entity;

private:
    friend struct Entity;
    friend struct SceneLoop;
    friend struct Core::Strand;
    friend struct TreeCopy;
    friend RunningRoutine Core::StartRoutine(Routine routine, Component* host);
    friend void Core::Begin(Component* made, unsigned char steps, Ref<Object> (*make)());
    void Refresh();    // switches on or off as its object and its own switch say
    void EndHooks();
    bool isEnabled = true;
    bool isAwake = false;
    bool isOn = false;    // OnEnable has run and OnDisable has not
    bool hasStarted = false;
    unsigned char steps = 0;    // which of the three updates its class has
    int id = 0;
    Ref<Object> (*make)() = nullptr;    // another one of its class
    int places[3] = {-1, -1, -1};       // in the lists of those updates
    std::vector<Core::Strand*> routines;
};

/// An object of the scene: a place, a name, components, and objects below it.
struct Entity : Object {
    explicit Entity(string name = {}, Ref<Entity> parent = nullptr);
    ~Entity() override;
    void Created() override;

    string name;
    string tag;
    int layer = 0;    // its children keep theirs
    Vector3 localPosition{0};
    Vector3 localRotation{0};    // degrees
    Vector3 localScale{1};
    Ref<RectTransform> rect;    // of interface objects

    // In the world. Rotation in degrees, each in [0, 360)
    Vector3 Position() const;
    void Position(Vector3 position);
    Vector3 Rotation() const;
    void Rotation(Vector3 degrees);
    Vector3 WorldScale() const;
    Matrix4 LocalMatrix() const;
    Matrix4 Matrix() const;
    Vector3 ToWorld(Vector3 point) const;
    Vector3 ToLocal(Vector3 point) const;

    bool IsActive() const { return isSelfActive; }       // its own switch
    bool IsActiveInScene() const { return isActive; }    // and those of all above it
    void SetActive(bool value);
    bool IsLive() const { return isLive; }    // part of the scene, no template

    Ref<Entity> Parent() const { return parent; }
    void SetParent(const Ref<Entity>& parent, bool keepsWorldPlace = true);
    const List<Ref<Entity>>& Children() const { return children; }
    int ChildCount() const { return children.Count(); }
    int SiblingIndex() const;
    void SiblingIndex(int index);    // others shift; beyond the end is last
    void SetFirst() { SiblingIndex(0); }
    void SetLast() { SiblingIndex(std::numeric_limits<int>::max()); }
    Ref<Entity> Root() const;
    string Path(string_view separator = "/") const;    // names from the root down
    bool IsBelow(const Entity* other) const;           // also true for itself

    /// "coinLabel": the nearest below of that name, also a hidden one; "Panel/Close" goes on from there.
    Ref<Entity> Find(string_view path) const;
    /// Step by step from child to child.
    Ref<Entity> Child(string_view path) const;
    Ref<Entity> Child(int index) const { return children[index]; }

    const List<Ref<Component>>& Components() const { return components; }
    template <class T> Ref<T> AddComponent() {
        auto made = New<T>();
        Add(made);
        return made;
    }
    Ref<Component> AddComponent(const Class& type);
    template <class T> Ref<T> GetComponent() const {    // a class, a base or an interface
        for (auto& component : components)
            if (auto* found = Fitting<T>(component)) return Ref<T>(found, component.owner);
        return nullptr;
    }
    template <class T> List<Ref<T>> GetComponents() const {
        List<Ref<T>> found;
        for (auto& component : components)
            if (auto* fitting = Fitting<T>(component)) found.Add(Ref<T>(fitting, component.owner));
        return found;
    }
    template <class T> Ref<T> GetOrAdd() {
        auto found = GetComponent<T>();
        return found ? found : AddComponent<T>();
    }
    /// Here or below, depth first; hidden ones only when asked for.
    template <class T> Ref<T> FindComponent(bool withInactive = false) const {
        if (!withInactive && !isSelfActive && isLive) return nullptr;
        if (auto found = GetComponent<T>()) return found;
        for (auto& child : children)
            if (auto found = child->template FindComponent<T>(withInactive)) return found;
        return nullptr;
    }
    template <class T> List<Ref<T>> FindComponents(bool withInactive = false) const {
        List<Ref<T>> found;
        Collect(found, withInactive);
        return found;
    }
    /// Here or above.
    template <class T> Ref<T> FindComponentAbove(bool withInactive = false) const {
        for (auto* place = this; place; place = place->parent.Get())
            if (withInactive || place->isActive || !place->isLive)
                if (auto found = place->GetComponent<T>()) return found;
        return nullptr;
    }

    /// Binds a method to a callback field of one of its components, or of a record there; copies of the object do the same.
    void Bind(const Ref<Object>& owner, const FieldInfo& field, const BoundCall& call);
    /// Clears what the described fields refer to, here and below: a template that nobody needs any more holds itself otherwise.
    void Dissolve();

    void Destroy();                 // with all below, late in the frame; until then it exists
    void Destroy(float seconds);    // scaled
    void DestroyNow();
    void SurviveLevels();    // it becomes a root and lives until the game ends
    int Id() const { return id; }

    /// While one lives on the stack, new objects stay out of the scene: templates are built so.
    struct Aside {
        Aside();
        ~Aside();
    };

private:
    friend struct Component;
    friend struct SceneLoop;
    friend struct Level;
    template <class T> static T* Fitting(const Ref<Component>& component) {
        if (!component) return nullptr;
        if constexpr (__is_same(T, Component)) return component.pointer;
        else return dynamic_cast<T*>(component.pointer);
    }
    template <class T> void Collect(List<Ref<T>>& found, bool withInactive) const {
        if (!withInactive && !isSelfActive && isLive) return;
        found.AddRange(GetComponents<T>());
        for (auto& child : children) child->Collect(found, withInactive);
    }
    friend struct TreeCopy;
    struct Binding {
        Ref<Object> owner;
        const FieldInfo* field;
        BoundCall call;
    };
    void Add(const Ref<Component>& component);
    void UpdateActive();
    void UpdateLive(bool value);
    List<Ref<Entity>>& Siblings();
    void EndTree();

    Back<Entity> parent;
    List<Ref<Entity>> children;
    List<Ref<Component>> components;
    std::vector<Binding> bindings;
    bool isSelfActive = true;
    bool isActive = false;
    bool isLive = false;
    bool survives = false;
    int id = 0;
};

/// A copy of a template or of any object, with the template's own name. References inside the copied tree point into the copy.
/// Under an active parent the hooks run before it returns.
Ref<Entity> Instantiate(const Ref<Entity>& original, const Ref<Entity>& parent = nullptr);
template <class T>
    requires Core::Is<T, Component>
Ref<T> Instantiate(const Ref<T>& original, const Ref<Entity>& parent = nullptr) {
    return Instantiate(Ref<Entity>(original->entity), parent)->template GetComponent<T>();
}

/// The running scene.
struct Scene {
    static const List<Ref<Entity>>& Roots();
    static Ref<Entity> Find(string_view name);    // active ones
    static Ref<Entity> FindWithTag(string_view tag);
    static int Count();                      // all live objects
    static inline unsigned moves = 0;        // how often one of them got another parent
    static int LayerOf(string_view name);    // -1 when unknown
    static string LayerName(int layer);
    static void Clear(bool alsoSurvivors);    // with their hooks, now
    static void TellPause(bool isPaused);
    static void TellFocus(bool hasFocus);
    static void TellQuit();
};

template <class T> Ref<T> FindInScene(bool withInactive = false) {
    for (auto& root : List(Scene::Roots()))
        if (auto found = root->template FindComponent<T>(withInactive)) return found;
    return nullptr;
}
template <class T> List<Ref<T>> FindAllInScene(bool withInactive = false) {
    List<Ref<T>> found;
    for (auto& root : List(Scene::Roots())) found.AddRange(root->template FindComponents<T>(withInactive));
    return found;
}

template <class T> Ref<T> Component::GetComponent() const { return entity->GetComponent<T>(); }
template <class T> Ref<T> Component::GetOrAdd() const { return entity->GetOrAdd<T>(); }
template <class T> Ref<T> Component::AddComponent() const { return entity->AddComponent<T>(); }
template <class T> Ref<T> Component::FindComponent(bool withInactive) const { return entity->FindComponent<T>(withInactive); }
template <class T> List<Ref<T>> Component::FindComponents(bool withInactive) const {
    return entity->FindComponents<T>(withInactive);
}
template <class T> Ref<T> Component::FindComponentAbove(bool withInactive) const {
    return entity->FindComponentAbove<T>(withInactive);
}

namespace Core {

enum Steps : unsigned char { HasFixedUpdate = 1, HasUpdate = 2, HasLateUpdate = 4 };
template <class M> constexpr bool IsOwnHook = !__is_same(M, void (Component::*)());

/// Which updates a class overrides: the others never cost a call.
template <class T> consteval unsigned char StepsOf() {
    unsigned char steps = 0;
    if constexpr (requires { TakesPointer(&T::FixedUpdate); }) steps |= IsOwnHook<decltype(&T::FixedUpdate)> ? HasFixedUpdate : 0;
    else steps |= HasFixedUpdate;
    if constexpr (requires { TakesPointer(&T::Update); }) steps |= IsOwnHook<decltype(&T::Update)> ? HasUpdate : 0;
    else steps |= HasUpdate;
    if constexpr (requires { TakesPointer(&T::LateUpdate); }) steps |= IsOwnHook<decltype(&T::LateUpdate)> ? HasLateUpdate : 0;
    else steps |= HasLateUpdate;
    return steps;
}

}    // namespace Core
