/*
 * Turns additions to and removals from a relation into an operation on the parent object, which
 * needs a living parent, and picks the type a relation is made as.
 */
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/objects/FieldOperations.h"

void TolveRelationBase::EnsureParentAndKey(const Ref<TolveObject>& parent, const string& key) {
    // Fills in only what is missing; a key that is already set stays.
    if (!Parent) Parent = parent;
    if (Key.empty()) Key = key;
}
Value TolveRelationBase::ConvertToJSON(const Ref<IServiceHub>&) const {
    return Value::Fields{{"__type", "Relation"}, {"className", TargetClassName.empty() ? Value() : Value(TargetClassName)}};
}
Ref<TolveObject> TolveRelationBase::NeedParent() const {
    // The parent is held weakly, so it may be gone by now.
    if (const auto parent = Parent.Lock()) return parent;
    throw Error("the relation \"{0}\" belongs to no object", Key);
}
void TolveRelationBase::Change(const List<Ref<TolveObject>>& additions, const List<Ref<TolveObject>>& removals) {
    const auto parent = NeedParent();
    const auto operation = New<TolveRelationOperation>(parent->Services->ClassController(), additions, removals);
    parent->PerformOperation(Key, operation);
    // The operation works out the class from its objects. Taken over last, so it stays as it was
    // if the parent refuses the change.
    TargetClassName = operation->TargetClassName;
}
Ref<TolveRelationBase> RelationServiceExtensions::CreateRelation(const Ref<TolveObjectClassController>& classController,
    const Ref<TolveObject>& parent, const string& key, const string& targetClassName) {
    // A target without a registered type gets a relation of plain objects.
    const auto* known = classController->GetType(targetClassName);
    return (known ? *known : TolveObject::Declared).CreateRelation(parent, key, targetClassName);
}
