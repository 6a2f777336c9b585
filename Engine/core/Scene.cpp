/*
 * Keeps the tree of entities and drives the hooks of their components. A change of parent,
 * liveness or switch flows through Entity::UpdateActive to Component::Refresh, which wakes a
 * component and queues it as a newcomer; RunStarts then moves it into the update lists. Ending
 * takes two steps: RunDestruction runs the last hooks and marks objects destroyed, and
 * ForgetTheDead later cuts their references. Instantiate builds a copy aside from the live scene
 * and joins it once it is complete. Hooks may change the tree and the lists while they are walked,
 * so many loops go over copies or by index.
 */
#include "core/SceneLoop.h"

static PerGame<std::unique_ptr<SceneLoop>> loop;
// Above zero while an Entity::Aside exists on this thread. It is a count and not a flag, so that
// an inner Aside which ends doesn't end the outer one.
static thread_local int asideDepth = 0;

SceneLoop& SceneLoop::Get() {
    auto& known = loop.Get();
    if (!known) known = std::make_unique<SceneLoop>();
    return *known;
}

SceneLoop::~SceneLoop() { isClearing = true; }

// ---- the frame's part

void SceneLoop::RunStarts() {
    for (size_t i = 0; i < newcomers.size(); ++i) {    // a start may bring further ones
        // A copy of the reference, because a Start that adds a component may make the vector move
        // its storage.
        const Ref<Component> component = newcomers[i];
        // A component switched off and on again before its start stands here twice; hasStarted
        // skips the second entry. One that is off now is dropped, and Refresh queues it again when
        // it comes back on.
        if (!component || !component->isOn || component->hasStarted) continue;
        // Set before the call, so that a Start which switches the component off and on goes
        // straight to Enter instead of queueing a second start.
        component->hasStarted = true;
        Guard([&] { component->Start(); });
        if (component->isOn) Enter(*component);
    }
    newcomers.clear();
}

// Runs one step for the components in its list: 0 is fixed, 1 normal, 2 late. Leave only empties a
// slot during the walk, so the indices of the others hold, and the gaps are closed after the loop.
void SceneLoop::RunUpdates(int kind) {
    auto& list = updates[kind];
    const size_t count = list.size();    // who comes now begins with the next frame
    for (size_t i = 0; i < count; ++i) {
        Component* component = list[i];
        if (!component) continue;
        // Caught for each component, so that one which throws doesn't keep the rest from their
        // step.
        try {
            if (kind == 0) component->FixedUpdate();
            else if (kind == 1) component->Update();
            else component->LateUpdate();
        } catch (const std::exception& error) { LogException(error, component->entity ? component->Name() : ""); } catch (...) {
            Core::LogCurrentException();
        }
    }
    if (!std::exchange(hasGaps[kind], false)) return;
    // Closes the gaps in order: {A, null, C} becomes {A, C}, and C's place goes from 2 to 1. The
    // places must follow, because Leave empties the slot they name.
    size_t kept = 0;
    for (auto* component : list)
        if (component) {
            component->places[kind] = int(kept);
            list[kept++] = component;
        }
    list.resize(kept);
}

// Bit 0, 1 or 2 of steps asks for the list of that kind: 5 is binary 101 and means fixed and late.
// A place of -1 means "not in this list", so a second Enter adds nothing.
void SceneLoop::Enter(Component& component) {
    for (int kind = 0; kind < 3; ++kind)
        if (component.steps >> kind & 1 && component.places[kind] < 0) {
            component.places[kind] = int(updates[kind].size());
            updates[kind].push_back(&component);
        }
}

void SceneLoop::Leave(Component& component) {
    for (int kind = 0; kind < 3; ++kind)
        if (component.places[kind] >= 0) {
            // The slot is emptied and not erased, because RunUpdates may be walking this list
            // right now.
            updates[kind][size_t(std::exchange(component.places[kind], -1))] = nullptr;
            hasGaps[kind] = true;
        }
}

// First gathers the numbers of the due calls, then looks each up again, because a called method
// may add or cancel calls and so shift the vector. A call added meanwhile waits for the next run,
// even with a delay of 0.
void SceneLoop::RunInvokes() {
    if (calls.empty()) return;
    std::erase_if(calls, [](auto& call) { return !call.component; });
    std::vector<int> due;
    for (auto& call : calls)
        if (IsTimeFor(call.time)) due.push_back(call.number);
    for (int number : due) {
        const auto place = std::find_if(calls.begin(), calls.end(), [&](auto& call) { return call.number == number; });
        if (place == calls.end() || !place->component) continue;    // one before it has cancelled it
        // Copied, because the erase below or the method itself can make place invalid.
        const Call call = *place;
        // The next time counts from the planned one, not from now: due at 1.0 with a repeat of 0.5
        // and run at 1.2, it comes again at 1.5. It is moved before the method runs, so the method
        // can still cancel its own repeat.
        if (call.repeat > 0) place->time += call.repeat;
        else calls.erase(place);
        if (auto* method = Class::Of(*call.component).Method(call.method))
            Guard([&] { method->call(call.component.pointer, nullptr); });
        else LogError("{0} has no described method {1}", Class::Of(*call.component).name, call.method);
    }
}

void SceneLoop::RunDestruction() {
    // The index stays put after an erase, since the next entry slides into its place. Timed
    // objects that are due join dying first and so end in this same run.
    for (size_t i = 0; i < dyingLater.size();) {
        if (!IsTimeFor(dyingLater[i].time)) {
            ++i;
            continue;
        }
        dying.push_back(dyingLater[i].object);
        dyingLater.erase(dyingLater.begin() + long(i));
    }
    // The size is read anew on each pass: what a hook destroys is appended to dying and ends in
    // this run too. That is also why the reference is copied out of the vector.
    for (size_t i = 0; i < dying.size(); ++i) {
        const Ref<Object> object = dying[i];
        if (auto entity = As<Entity>(object)) entity->DestroyNow();
        else if (auto component = As<Component>(object); component && component->entity) {
            // The hooks come first, while the component still belongs to its entity and isn't
            // marked, so they can use both.
            component->EndHooks();
            component->entity->components.Remove(component);
            component->MarkDestroyed();
            dead.push_back(object);
            // Holds the entity as well, because ForgetTheDead still looks through
            // component->entity.
            dead.push_back(Ref<Object>(component->entity.pointer));
        }
    }
    dying.clear();
}

static void LetGoOfFields(const Class& type, void* owner);

// Empties one value by its kind: a reference becomes null, a list of references or records is
// cleared, a record is walked field by field. Lists of plain values stay as they are, since they
// hold no object.
static void LetGoOf(const ValueType& type, void* value) {
    if (type.kind == ValueKind::Reference) type.assign(value, nullptr);
    else if (type.kind == ValueKind::List &&
             (type.element->kind == ValueKind::Reference || type.element->kind == ValueKind::Record))
        type.clear(value);
    else if (type.kind == ValueKind::Record) LetGoOfFields(type.Record(), value);
    else if (type.kind == ValueKind::Callback && type.construct) {
        // Destroyed and built again in place, so that the owner's destructor later finds a valid,
        // empty callback.
        type.destroy(value);
        type.construct(value);
    }
}
static void LetGoOfFields(const Class& type, void* owner) {
    // A negative offset marks a field that has no memory of its own in the object, so there is
    // nothing to empty.
    for (auto* field : type.AllFields())
        if (field->offset >= 0) LetGoOf(*field->type, static_cast<char*>(owner) + field->offset);
}
/// Lets go of what the described fields refer to, so that objects which point to each other can end.
static void LetGo(Object& object) { LetGoOfFields(Class::Of(object), &object); }

void SceneLoop::ForgetTheDead() {
    // Taken out first: what joins dead while fields are emptied lands in a fresh list and waits
    // for the next call. The objects stay held by gone until the end of this function.
    auto gone = std::exchange(dead, {});
    for (auto& object : gone)
        if (auto* component = dynamic_cast<Component*>(object.pointer)) {
            LetGo(*object);
            // A component that died with its entity is still in the entity's list, and ~Entity
            // clears the link there.
            if (component->entity.pointer && !component->entity->components.Contains(component))
                component->entity = {};    // it was destroyed alone, so its object would not tell it its end
        }
}

// Walks a copy, because DestroyNow takes the root out of roots. Only the flag of a root counts; a
// survivor further down would end with its root.
void SceneLoop::Clear(bool alsoSurvivors) {
    for (auto& root : List(roots))
        if (alsoSurvivors || !root->survives) root->DestroyNow();
}

// ---- components

void Core::Begin(Component* made, unsigned char steps, Ref<Object> (*make)()) {
    made->steps = steps;
    made->make = make;
    Begin(made);
}

// The update lists hold bare pointers, so a component that ends while still placed must empty its
// slots, or RunUpdates would call into freed memory.
Component::~Component() {
    if (places[0] >= 0 || places[1] >= 0 || places[2] >= 0) SceneLoop::Get().Leave(*this);
}

void Component::Enabled(bool value) {
    isEnabled = value;
    Refresh();
}

// Brings the component in line with its entity and its own switch. Awake needs only an active
// entity: a disabled component gets Awake, but no OnEnable until it is enabled. Flags are set
// before their hooks, so a hook that leads back here doesn't run the same one again.
void Component::Refresh() {
    const bool isPlaced = entity.pointer && entity->isActive && !IsDestroyed();
    const Ref<Component> self = this;    // a hook may end it
    if (isPlaced && !isAwake) {
        isAwake = true;
        Guard([&] { Awake(); });
    }
    // Worked out anew, because Awake may have disabled or destroyed the component or switched its
    // entity off.
    const bool should = entity.pointer && entity->isActive && !IsDestroyed() && isEnabled;
    if (should == isOn) return;
    isOn = should;
    auto& scene = SceneLoop::Get();
    if (should) {
        // The first time goes through newcomers, so that Start comes before the first update;
        // later times enter the lists at once.
        if (hasStarted) scene.Enter(*this);
        else scene.newcomers.push_back(self);
        Guard([&] { OnEnable(); });
    } else {
        // Does nothing for a component that still waits for its start, as its places are -1;
        // RunStarts then skips it because isOn is false.
        scene.Leave(*this);
        Guard([&] { OnDisable(); });
    }
}

// The last hooks, in order: OnDisable if it was on, then routines and planned calls stop, then
// OnDestroy. One that never woke gets no OnDestroy.
void Component::EndHooks() {
    const Ref<Component> self = this;
    if (isOn) {
        isOn = false;
        SceneLoop::Get().Leave(*this);
        Guard([&] { OnDisable(); });
    }
    StopAllRoutines();
    CancelInvoke();
    if (isAwake) Guard([&] { OnDestroy(); });
}

void Component::Destroy() { SceneLoop::Get().dying.push_back(Ref<Object>(this)); }
const string& Component::Name() const { return entity->name; }
Ref<Entity> Component::Find(string_view path) const { return entity->Find(path); }

void Component::StopRoutine(string_view name) {
    // Goes over a copy of routines, so that ending a strand may change the list itself.
    for (auto* strand : std::vector(routines))
        if (strand->name == name) strand->End();
}
void Component::StopAllRoutines() {
    for (auto* strand : std::vector(routines)) strand->End();
}

// Plans a call by name at the frame's time plus seconds; a repeat of 0 or less means once. The
// number from nextCall tells calls apart even when component and method are the same.
void Component::Invoke(const string& method, float seconds, float repeat) {
    auto& scene = SceneLoop::Get();
    scene.calls.push_back({this, method, Frame::time + seconds, repeat, scene.nextCall++});
}
// An empty name cancels every planned call of this component.
void Component::CancelInvoke(string_view method) {
    std::erase_if(SceneLoop::Get().calls,
        [&](auto& call) { return call.component.pointer == this && (method.empty() || call.method == method); });
}
bool Component::IsInvoking(string_view method) const {
    auto& calls = SceneLoop::Get().calls;
    return std::any_of(
        calls.begin(), calls.end(), [&](auto& call) { return call.component.pointer == this && call.method == method; });
}

// ---- entities

Entity::Aside::Aside() { ++asideDepth; }
Entity::Aside::~Aside() { --asideDepth; }

Entity::Entity(string name, Ref<Entity> parent) : name(std::move(name)), parent(parent.pointer) {}

// Components and children can outlive the entity when something else holds them, so their links
// back to it are cut here.
Entity::~Entity() {
    for (auto& component : components)
        if (component.pointer) component->entity = {};
    for (auto& child : children)
        if (child.pointer) child->parent = {};
}

void Entity::Created() {
    auto& scene = SceneLoop::Get();
    id = scene.nextId++;
    // Live means part of the running scene: made outside any Aside, and below a live parent if
    // there is one.
    isLive = asideDepth == 0 && (!parent.pointer || parent->isLive);
    if (isLive) ++scene.liveCount;
    // A root made aside joins no list, so the scene doesn't see it; a child joins its parent's
    // list either way.
    if (isLive || parent.pointer) Siblings().Add(this);
    UpdateActive();
}

// Follows the present parent, so whoever changes parent must remove from this list before the
// change and add after it.
List<Ref<Entity>>& Entity::Siblings() { return parent.pointer ? parent->children : SceneLoop::Get().roots; }

// The link, the id and the place in the list are set before OnAdded, so the hook can use them.
// With an inactive entity Awake waits for UpdateActive.
void Entity::Add(const Ref<Component>& component) {
    component->entity = this;
    component->id = SceneLoop::Get().nextId++;
    components.Add(component);
    component->OnAdded();
    if (isActive) component->Refresh();
}

Ref<Component> Entity::AddComponent(const Class& type) {
    if (!type.make) throw Error("{0} can't be made", type.name);
    auto component = Cast<Component>(type.make());
    Add(component);
    return component;
}

void Entity::SetActive(bool value) {
    isSelfActive = value;
    UpdateActive();
}

// Active means live, switched on, below an active parent and not destroyed. If the result is
// unchanged the walk stops here, since nothing changes for the children either.
void Entity::UpdateActive() {
    const bool should = isLive && isSelfActive && (!parent.pointer || parent->isActive) && !IsDestroyed();
    if (should == isActive) return;
    const Ref<Entity> self = this;
    isActive = should;
    if (!components.IsEmpty()) {
        const List<Ref<Component>> own = components;    // hooks may add or take away
        // Awake runs for the whole entity before the first OnEnable, so a component can count on
        // its awake neighbours there. The checks are repeated for each, because a hook may switch
        // the entity off again or take a component away.
        if (should)
            for (auto& component : own)
                if (isActive && !component->isAwake && component->entity.pointer == this) {
                    component->isAwake = true;
                    Guard([&] { component->Awake(); });
                }
        for (auto& component : own)
            if (isActive == should && component->entity.pointer == this) component->Refresh();
        // Routines stop when the entity goes inactive, also those of components that were disabled
        // before. Disabling just a component leaves its routines running.
        if (!should)
            for (auto& component : own) component->StopAllRoutines();
    }
    if (children.IsEmpty()) return;
    // Parents come before children. A child that a hook has moved elsewhere, or a state that has
    // flipped back meanwhile, is left to that other call.
    for (auto& child : List(children))
        if (isActive == should && child->parent.pointer == this) child->UpdateActive();
}

// Keeps liveCount in step: an aside tree of 3 entities that joins the scene adds 3.
void Entity::UpdateLive(bool value) {
    if (isLive == value) return;
    isLive = value;
    SceneLoop::Get().liveCount += value ? 1 : -1;
    for (auto& child : children) child->UpdateLive(value);
}

void Entity::SetParent(const Ref<Entity>& next, bool keepsWorldPlace) {
    // IsBelow counts the entity itself, so this also refuses it as its own parent. It throws
    // before anything is changed.
    if (next && next->IsBelow(this)) throw Error("{0} can't go below itself", name);
    const Ref<Entity> self = this;
    // Must be taken while the old parent is still in place.
    const Matrix4 world = keepsWorldPlace ? Matrix() : Matrix4(1);
    Siblings().Remove(self);
    parent = next.pointer;
    if (isLive) ++Scene::moves;
    // Below a parent it takes over the parent's state. Without one, a live entity stays live and
    // an aside one becomes live unless an Aside is open.
    UpdateLive(next.pointer ? next->isLive : isLive || asideDepth == 0);
    if (isLive || parent.pointer) Siblings().Add(self);
    if (keepsWorldPlace) {
        // World is parent times local, so local is the inverse of the parent times world. Under an
        // unturned parent at x 2 with scale 2, a child at world x 8 gets local x 3.
        const Matrix4 local = next.pointer ? glm::inverse(next->Matrix()) * world : world;
        localPosition = Vector3(local[3]);
        Matrix4 turn(1);
        for (int i = 0; i < 3; ++i) {
            const float length = glm::length(Vector3(local[i]));
            // A length can't tell a mirrored axis, so the old sign is kept: an old scale of -2 and
            // a new length of 3 give -3, and the axis is divided by -3. An axis of length 0 keeps
            // its default direction, which avoids a division by zero.
            localScale[i] = localScale[i] < 0 ? -length : length;
            if (length > 0) turn[i] = Vector4(Vector3(local[i]) / localScale[i], 0);
        }
        localRotation = DegreesOf(turn);
    }
    // Comes last, so that the hooks it runs see the final parent and place.
    UpdateActive();
}

int Entity::SiblingIndex() const {
    auto& siblings = const_cast<Entity*>(this)->Siblings();
    return siblings.FindIndex([this](auto& sibling) { return sibling.pointer == this; });
}

void Entity::SiblingIndex(int index) {
    auto& siblings = Siblings();
    const Ref<Entity> self = this;
    // The count is read after the removal: of 3 siblings 2 remain, so an index of 9 becomes 2, the
    // end. An entity that is in no list stays out.
    if (siblings.Remove(self)) siblings.Insert(std::clamp(index, 0, siblings.Count()), self);
}

Ref<Entity> Entity::Root() const {
    auto* place = this;
    while (place->parent.pointer) place = place->parent.pointer;
    return const_cast<Entity*>(place);
}

string Entity::Path(string_view separator) const {
    return parent.pointer ? parent->Path(separator) + string(separator) + name : name;
}

bool Entity::IsBelow(const Entity* other) const {
    for (auto* place = this; place; place = place->parent.pointer)
        if (place == other) return true;
    return false;
}

// Searches level by level, so the nearest match wins, inactive ones included, and never returns
// the entity itself. For "a/b" it finds an "a" at any depth and then a "b" at any depth below it;
// if that fails, it goes on with other places.
Ref<Entity> Entity::Find(string_view path) const {
    const size_t slash = path.find('/');
    const string_view first = path.substr(0, slash);
    std::vector<const Entity*> level{this}, below;
    while (!level.empty()) {
        below.clear();
        for (auto* place : level)
            for (auto& child : place->children) {
                if (child->name == first && child) {
                    auto found = slash == string_view::npos ? child : child->Find(path.substr(slash + 1));
                    if (found) return found;
                }
                below.push_back(child.pointer);
            }
        level.swap(below);
    }
    return nullptr;
}

// Unlike Find, each part of the path must be a direct child. If the rest isn't below the first
// child of that name, the next one with the same name is tried.
Ref<Entity> Entity::Child(string_view path) const {
    const size_t slash = path.find('/');
    for (auto& child : children)
        if (child->name == path.substr(0, slash)) {
            if (slash == string_view::npos) return child;
            if (auto found = child->Child(path.substr(slash + 1))) return found;
        }
    return nullptr;
}

// ---- places

Matrix4 Entity::LocalMatrix() const {
    Matrix4 matrix = localRotation == Vector3(0) ? Matrix4(1) : TurnOf(localRotation);
    // Scales the columns of the turn, so a point is scaled first, then turned, then moved.
    for (int i = 0; i < 3; ++i) matrix[i] *= localScale[i];
    matrix[3] = Vector4(localPosition, 1);
    return matrix;
}
// Multiplied up to the root on each call and stored nowhere, so a changed place needs no notice to
// the children.
Matrix4 Entity::Matrix() const {
    Matrix4 matrix = LocalMatrix();
    for (auto* place = parent.pointer; place; place = place->parent.pointer) matrix = place->LocalMatrix() * matrix;
    return matrix;
}
Vector3 Entity::ToWorld(Vector3 point) const { return Vector3(Matrix() * Vector4(point, 1)); }
// Needs scales other than 0 on the way up, because a matrix flattened by a zero scale has no
// inverse.
Vector3 Entity::ToLocal(Vector3 point) const { return Vector3(glm::inverse(Matrix()) * Vector4(point, 1)); }
Vector3 Entity::Position() const { return parent.pointer ? parent->ToWorld(localPosition) : localPosition; }
void Entity::Position(Vector3 position) { localPosition = parent.pointer ? parent->ToLocal(position) : position; }

// Leaves scales out, so the result is a pure turn; the setter of Rotation relies on that when it
// uses the transpose as the inverse.
static Matrix4 TurnInWorld(const Entity* place) {
    Matrix4 turn(1);
    for (; place; place = place->Parent().pointer) turn = TurnOf(place->localRotation) * turn;
    return turn;
}
/// The way over a matrix gives another name to the same turn beyond 90 degrees: most parents stand straight and need none.
static bool IsTurned(const Entity* place) {
    for (; place; place = place->Parent().pointer)
        if (place->localRotation != Vector3(0)) return true;
    return false;
}
Vector3 Entity::Rotation() const { return IsTurned(parent.pointer) ? DegreesOf(TurnInWorld(this)) : WithinCircle(localRotation); }
void Entity::Rotation(Vector3 degrees) {
    // World is the parent's turn times local, so the parent's turn is taken off from the left: a
    // parent at 90 degrees and a wish for 120 about the same axis give 30.
    localRotation = IsTurned(parent.pointer) ? DegreesOf(glm::transpose(TurnInWorld(parent.pointer)) * TurnOf(degrees))
                                             : WithinCircle(degrees);
}
Vector3 Entity::WorldScale() const {
    const Matrix4 matrix = Matrix();
    const Vector3 lengths{glm::length(Vector3(matrix[0])), glm::length(Vector3(matrix[1])), glm::length(Vector3(matrix[2]))};
    // Lengths are never negative, so the signs are gathered separately along the parents: two
    // mirrored scales cancel out.
    Vector3 signs = glm::sign(localScale);
    for (auto* place = parent.pointer; place; place = place->parent.pointer) signs *= glm::sign(place->localScale);
    return lengths * signs;
}

// ---- the end

void Entity::Destroy() { SceneLoop::Get().dying.push_back(Ref<Object>(this)); }
void Entity::Destroy(float seconds) { SceneLoop::Get().dyingLater.push_back({Ref<Object>(this), Frame::time + seconds}); }

void Entity::DestroyNow() {
    if (IsDestroyed()) return;
    // The sibling list may hold the last reference, so this one keeps the entity until EndTree is
    // through.
    const Ref<Entity> self = this;
    Siblings().Remove(self);
    EndTree();
}

// Children end first, then the entity's own hooks run, and only after that is anything here marked
// destroyed, so hooks can still reach the neighbours.
void Entity::EndTree() {
    auto& scene = SceneLoop::Get();
    for (auto& child : List(children))
        if (child->parent.pointer == this) child->EndTree();
    for (auto& component : List(components)) component->EndHooks();
    // The count is fixed before the loop, so children added while it runs don't prolong it; the
    // minimum guards against a list that has shrunk.
    for (int i = 0, count = children.Count(); i < std::min(count, children.Count()); ++i)
        if (const Ref<Entity> late = children[i]) late->EndTree();    // made by those hooks
    for (auto& component : components) {
        // Components stay in the list, which is how ForgetTheDead tells them from one destroyed
        // alone.
        component->MarkDestroyed();
        scene.dead.push_back(component);
    }
    if (isLive) --scene.liveCount;
    // Set directly instead of through UpdateActive, because EndHooks has already run OnDisable.
    isActive = isLive = false;
    MarkDestroyed();
    bindings.clear();
    scene.dead.push_back(Ref<Object>(this));
}

void Entity::SurviveLevels() {
    // Clear looks at the flag on roots alone, so the entity has to become one.
    if (parent.pointer) SetParent(nullptr);
    survives = true;
}

void Entity::Bind(const Ref<Object>& owner, const FieldInfo& field, const BoundCall& call) {
    field.type->bind(reinterpret_cast<char*>(owner.pointer) + field.offset, call);
    // Noted besides being bound, so that TreeCopy can bind the same call for a copy.
    bindings.push_back({owner, &field, call});
}

// Cuts the references in the components of the whole tree without running hooks or marking
// anything destroyed.
void Entity::Dissolve() {
    for (auto& component : components) LetGo(*component);
    bindings.clear();
    for (auto& child : children) child->Dissolve();
}

// ---- copies

/// Copies a tree. What pointed to a part of the original points to the same part of the copy.
struct TreeCopy {
    std::unordered_map<const Object*, Ref<Object>> copies;
    // Filled by Make and worked through only when the whole tree exists, because a field may point
    // to a part that is copied later.
    std::vector<std::pair<Component*, Component*>> components;
    std::unordered_set<const Object*> listeners;    // whose events call parts of the original

    Ref<Entity> Make(const Entity& original, const Ref<Entity>& parent) {
        auto copy = New<Entity>(original.name, parent);
        copy->tag = original.tag;
        copy->layer = original.layer;
        copy->localPosition = original.localPosition;
        copy->localRotation = original.localRotation;
        copy->localScale = original.localScale;
        copy->isSelfActive = original.isSelfActive;
        copies.emplace(&original, copy);
        for (auto& binding : original.bindings) listeners.insert(binding.owner.pointer);
        for (auto& component : original.components) {
            if (!component) continue;
            if (!component->make)
                throw Error("{0} can't be copied: it needs a constructor without values", Class::Of(*component).name);
            auto made = Cast<Component>(component->make());
            // Set directly and before Add, so that the component is never on for a moment when the
            // original is disabled.
            made->isEnabled = component->isEnabled;
            copy->Add(made);
            copies.emplace(component.pointer, made);
            components.emplace_back(component.pointer, made.pointer);
        }
        for (auto& child : original.children)
            if (child) Make(*child, copy);
        return copy;
    }

    // What has no copy lies outside the tree and is shared with the original.
    Ref<Object> Find(const Ref<Object>& original) const {
        auto place = copies.find(original.pointer);
        return place == copies.end() ? original : place->second;
    }

    /// A record that knows parts of the tree, as a template writes them into its lists. Pictures, rows of tables and
    /// the like are shared.
    bool IsWrittenInside(const Ref<Object>& record) const {
        if (!record.pointer || copies.contains(record.pointer) || dynamic_cast<Entity*>(record.pointer) ||
            dynamic_cast<Component*>(record.pointer))
            return false;
        if (listeners.contains(record.pointer)) return true;
        // Looks at direct references and at lists of them, not into nested records or further
        // objects.
        for (auto* field : Class::Of(*record).AllFields()) {
            if (field->offset < 0) continue;
            const void* value = reinterpret_cast<const char*>(record.pointer) + field->offset;
            const auto isPart = [&](const ValueType& type, const void* place) {
                return type.kind == ValueKind::Reference && copies.contains(type.object(place).pointer);
            };
            if (isPart(*field->type, value)) return true;
            if (field->type->kind == ValueKind::List && field->type->element->kind == ValueKind::Reference)
                for (int i = 0, count = field->type->count(value); i < count; ++i)
                    if (isPart(*field->type->element, field->type->item(const_cast<void*>(value), i))) return true;
        }
        return false;
    }
    Ref<Object> CopyRecord(const Ref<Object>& original) {
        auto made = Class::Of(*original).make();
        // Entered before its fields are copied, so that a record which leads back to itself finds
        // this copy instead of being copied without end.
        copies.emplace(original.pointer, made);
        CopyFields(*original, *made);
        return made;
    }

    void CopyFields(const Object& from, Object& to) {
        for (auto* field : Class::Of(from).AllFields()) {
            if (field->offset >= 0)
                CopyValue(*field->type, reinterpret_cast<char*>(&to) + field->offset,
                    reinterpret_cast<const char*>(&from) + field->offset);
            else if (field->read && field->write && field->name != "Enabled") {
                // A field without memory of its own goes through its reader and writer. "Enabled"
                // is left out, since Make has already carried the switch over.
                auto value = field->type->Make();
                field->read(&from, value.get());
                field->write(&to, value.get());
            }
        }
    }

    void CopyValue(const ValueType& type, void* to, const void* from) {
        switch (type.kind) {
        case ValueKind::Callback: break;    // bound anew below
        case ValueKind::Reference: {
            const auto original = type.object(from);
            const auto own = type.object(to);
            const bool isOwnRecord = own.pointer && original.pointer && &Class::Of(*own) == &Class::Of(*original) &&
                                     !dynamic_cast<Entity*>(own.pointer) && !dynamic_cast<Component*>(own.pointer);
            // The second test matters inside records: type.copy has just put the original itself
            // there, which is no object of the copy's own and must go through the branch below.
            if (isOwnRecord && own != original) {    // the component made it for itself: it keeps one of its own
                copies.emplace(original.pointer, own);
                CopyFields(*original, *own);
            } else type.assign(to, IsWrittenInside(original) ? CopyRecord(original) : Find(original));
            break;
        }
        case ValueKind::List:
            if (type.element->kind != ValueKind::Reference && type.element->kind != ValueKind::Record) {
                type.copy(to, from);
                break;
            }
            // Drops what the constructor put into the list, which would otherwise stand before the
            // copied elements.
            type.clear(to);
            for (int i = 0, count = type.count(from); i < count; ++i)
                CopyValue(*type.element, type.add(to), type.item(const_cast<void*>(from), i));
            break;
        case ValueKind::Record: {
            auto& fields = type.Record().AllFields();
            // Copies the record whole for its plain fields; references, lists and inner records
            // are then done again, because they still point into the original.
            if (type.copy) type.copy(to, from);
            for (auto* field : fields)
                if (field->offset >= 0 && (field->type->kind == ValueKind::Reference || field->type->kind == ValueKind::List ||
                                              field->type->kind == ValueKind::Record))
                    CopyValue(
                        *field->type, static_cast<char*>(to) + field->offset, static_cast<const char*>(from) + field->offset);
            break;
        }
        default:
            if (type.copy) type.copy(to, from);
        }
    }

    // Runs after CopyFields, because records that own events get their copies only there.
    void Bind(const Entity& original, Entity& copy) {
        for (auto& binding : original.bindings) {
            BoundCall call = binding.call;
            call.target = Find(call.target);
            copy.Bind(Find(binding.owner), *binding.field, call);
        }
        // Counts just the children that Make copied: for {A, empty, C} the copy of C has index 1.
        int index = 0;
        for (auto& child : original.children)
            if (child) Bind(*child, *copy.children[index++]);
    }
};

Ref<Entity> Instantiate(const Ref<Entity>& original, const Ref<Entity>& parent) {
    if (!original) throw Error("nothing to copy");
    TreeCopy tree;
    Ref<Entity> copy;
    {
        // Keeps the copy out of the live scene, so that no Awake runs before fields, events and
        // OnCopied are done.
        Entity::Aside aside;
        copy = tree.Make(*original, nullptr);
        for (auto& [from, to] : tree.components) tree.CopyFields(*from, *to);
        tree.Bind(*original, *copy);
        for (auto& [from, to] : tree.components) to->OnCopied(*from);
    }
    // The Aside has ended, so this makes the copy live and runs its hooks, with its local place
    // kept. Inside an outer Aside, a copy without a parent stays aside.
    if (parent.pointer || asideDepth == 0) copy->SetParent(parent, false);
    return copy;
}

// ---- the scene

const List<Ref<Entity>>& Scene::Roots() { return SceneLoop::Get().roots; }
// Counts live entities, including those that are switched off.
int Scene::Count() { return SceneLoop::Get().liveCount; }
void Scene::Clear(bool alsoSurvivors) { SceneLoop::Get().Clear(alsoSurvivors); }

// Goes depth first, a parent before its children, and skips everything below an inactive entity.
template <class F> static Ref<Entity> FindActive(const List<Ref<Entity>>& places, F test) {
    for (auto& place : places) {
        if (!place->IsActiveInScene()) continue;
        if (test(*place)) return place;
        if (auto found = FindActive(place->Children(), test)) return found;
    }
    return nullptr;
}
Ref<Entity> Scene::Find(string_view name) {
    return FindActive(Roots(), [&](const Entity& entity) { return entity.name == name; });
}
Ref<Entity> Scene::FindWithTag(string_view tag) {
    return FindActive(Roots(), [&](const Entity& entity) { return entity.tag == tag; });
}

static constexpr std::pair<int, const char*> layerNames[] = {{0, "Default"}, {1, "TransparentFX"}, {2, "Ignore"}, {4, "Water"},
    {5, "UI"}, {8, "InputArea"}, {9, "SceneUnit"}, {10, "SceneObjectMask"}, {11, "GachaScene"}, {14, "FeiLong"}};
// Gives -1 for a name that isn't in the table; LayerName gives an empty text for a number without
// an entry, such as 3.
int Scene::LayerOf(string_view name) {
    for (auto& [layer, known] : layerNames)
        if (name == known) return layer;
    return -1;
}
string Scene::LayerName(int layer) {
    for (auto& [known, name] : layerNames)
        if (known == layer) return name;
    return "";
}

template <class F> static void TellAll(F tell) {
    // The list is gathered beforehand, so each component is tested again: a hook of an earlier one
    // may have ended it.
    for (auto& component : FindAllInScene<Component>(true))
        if (component) Guard([&] { tell(*component); });
}
void Scene::TellPause(bool isPaused) {
    TellAll([=](Component& component) { component.OnApplicationPause(isPaused); });
}
void Scene::TellFocus(bool hasFocus) {
    TellAll([=](Component& component) { component.OnApplicationFocus(hasFocus); });
}
void Scene::TellQuit() {
    TellAll([](Component& component) { component.OnApplicationQuit(); });
}
