/*
 * Carries an object's pending changes to the store and merges the answers back. Saves, deletes and
 * queued fetches take their place in the object's TaskQueue. A save splits off the current
 * operation set through TolveSaveAttempt, saves children, sends the set and ends in HandleSave; if
 * it does not get that far, the attempt's destructor calls HandleFailedSave and the changes
 * return. Answers from saves and fetches both reach MergeFromServer, which leaves newer pending
 * changes on top.
 */
#include "Tolve/objects/FieldOperations.h"
#include "Tolve/objects/ObjectController.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/objects/TolveObject.h"
#include "Tolve/users/TolveUser.h"

// ---- saving

Task<> TolveObject::SaveAsync() {
    return TaskQueue.Enqueue<void>({this, [this](Task<> before) { return SaveAsync(before); }});
}

/// In turn, or a new object that is saved twice becomes two rows.
Task<> TolveObject::SaveAsync(Task<> toAwait) {
    co_await toAwait;
    while (IsSaving()) co_await NextFrame();    // together with its parents
    // Asked only after the wait: of two saves in a row, the second usually finds its changes
    // already sent and ends here without a request.
    if (!IsDirty()) co_return;
    // Takes the changes before the next wait, so edits made while the save is under way land in a
    // fresh set. The attempt lives as long as this coroutine, which is what brings the changes
    // back on an error or a cancellation.
    const auto attempt = New<TolveSaveAttempt>(this);
    // Services is a weak reference; this one keeps the hub alive across the waits.
    const Ref<IServiceHub> hub = Services;
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    try {
        co_await ObjectServiceExtensions::DeepSaveAsync(hub, EstimatedData, sessionToken, this);
        const auto serverState = co_await hub->ObjectController()->SaveAsync(State, attempt->operations, sessionToken, hub);
        if (!serverState) throw Error("SaveAsync returned a null state.");
        HandleSave(serverState);
        if (HasDirtyChildren())
            co_await ObjectServiceExtensions::DeepSaveAsync(hub, EstimatedData, sessionToken);    // those that had to wait for it
    } catch (const std::exception& error) { Log("Error during save: {0}", error.what()); }
}

Ref<OperationSet> TolveObject::StartSave() {
    const auto toSave = CurrentOperations();
    // The set that is sent stays in the queue, so [A] becomes [A, empty]: IsSaving() turns true
    // and EstimatedData still counts A.
    OperationSetQueue.Add(New<OperationSet>());
    OnPropertyChanged("IsDirty");
    return toSave;
}
void TolveObject::HandleSave(const Ref<IObjectState>& serverState) {
    if (!serverState) throw Error("Server state cannot be null in HandleSave.");
    if (!IsSaving()) throw Error("no save is under way");
    // The set must leave the queue before MutateState rebuilds the estimate, or its operations
    // would count twice: an increment of 1 on a confirmed 5 would show 7 instead of 6.
    const auto saved = OperationSetQueue.TakeAt(0);
    MutateState([&](auto& state) { state.Apply(*saved); });
    // The answer comes after the sent operations, so where both give a value the store's wins.
    MergeFromServer(serverState);
}
void TolveObject::HandleFailedSave(const Ref<OperationSet>& operationsBeforeSave) {
    const int place = OperationSetQueue.IndexOf(operationsBeforeSave);
    // Not in the queue means HandleSave has taken it; in last place it is still the collecting
    // set. Either way there is nothing to give back.
    if (place < 0 || place == OperationSetQueue.Count() - 1) return;
    auto& next = *OperationSetQueue[place + 1];
    const bool wasClean = next.operations.IsEmpty();
    PutBeneath(next, *operationsBeforeSave);
    OperationSetQueue.RemoveAt(place);
    // Announced only if the collecting set went from empty to filled and no other save is left in
    // the queue.
    if (wasClean && !IsSaving() && !next.operations.IsEmpty()) OnPropertyChanged("IsDirty");
}
// Makes each older operation the predecessor of the newer one for the same key; a key that only
// the older set has is taken over as it is.
void TolveObject::PutBeneath(OperationSet& newer, const OperationSet& older) const {
    for (auto& [key, operation] : older.operations) {
        auto& change = newer.operations[key];
        try {
            change = change ? change->MergeWithPrevious(operation) : operation;
        } catch (const std::exception&) {
            // After a failed save the estimate already contains both changes, so setting its value
            // stands for the pair.
            change = New<TolveSetOperation>(EstimatedData.Get(key));
        }    // two kinds of changes that don't become one
    }
}

// ---- what the store says

void TolveObject::MergeFromServer(const Ref<IObjectState>& serverState) {
    if (!serverState->ObjectId.empty()) {
        Fetched = true;
        OnPropertyChanged("IsDataAvailable");
    }
    if (serverState->UpdatedAt) OnPropertyChanged("UpdatedAt");
    if (serverState->CreatedAt) OnPropertyChanged("CreatedAt");
    // Collected before MutateState below rebuilds EstimatedData, while the objects known so far
    // can still be found there.
    const auto known = CollectFetchedObjects();
    // Values are exchanged in the loop below, so it works on a copy and leaves the caller's state
    // alone.
    const auto news = serverState->MutableClone();
    for (auto& [key, value] : news->ServerData) {
        const auto object = value.To<Ref<TolveObject>>();
        const auto same = object ? known.Get(object->ObjectId()) : nullptr;
        // Keeps the instance already in use, with its data and pending changes, instead of the one
        // from the answer. The lookup goes by id alone, so HasSameId also compares the class name.
        if (same && same->HasSameId(object)) value = same;
    }
    // Clears only the flag; operations still in the queue keep the object dirty.
    IsDirty(false);
    MutateState([&](auto& state) { state.Apply(*news); });
}
Dictionary<string, Ref<TolveObject>> TolveObject::CollectFetchedObjects() const {
    Dictionary<string, Ref<TolveObject>> fetched;
    for (auto& object : ObjectServiceExtensions::ObjectsIn(EstimatedData))
        if (!object->ObjectId().empty() && object->Fetched) fetched[object->ObjectId()] = object;
    return fetched;
}
void TolveObject::MergeFromObject(const Ref<TolveObject>& other) {
    if (other == this) return;
    if (IsSaving()) throw Error("Attempt to MergeFromObject during save.");
    // From the newest set to the oldest, as each goes beneath the previous one: [A, B] ends up as
    // A, B, then this object's own changes.
    for (int i = other->OperationSetQueue.Count() - 1; i >= 0; --i)
        PutBeneath(*CurrentOperations(), *other->OperationSetQueue[i]);
    // Sharing the state is possible because MutateState replaces it with a changed copy rather
    // than altering it.
    State = other->State;
    RebuildEstimatedData();
}
Value::Fields TolveObject::ServerDataToJSONObjectForSerialization() const {
    // Encodes confirmed data only, without the pending changes.
    return PointerOrLocalIdEncoder::Instance.Encode(State->ServerData, Services).To<Value::Fields>();
}

// ---- fetching and deleting

Task<Ref<TolveObject>> TolveObject::FetchAsync() {
    // Ignores the task before it and begins at once, yet whatever is queued later waits for it.
    return TaskQueue.Enqueue<Ref<TolveObject>>({this, [this](Task<>) { return FetchAsyncInternal(); }});
}

Task<Ref<TolveObject>> TolveObject::FetchAsyncInternal() {
    if (ObjectId().empty()) throw Error("Cannot refresh an object that hasn't been saved to the server.");
    const Ref<IServiceHub> hub = Services;
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    HandleFetchResult(co_await hub->ObjectController()->FetchAsync(State, sessionToken, hub));
    co_return this;
}
Task<Ref<TolveObject>> TolveObject::FetchIfNeededAsync() {
    if (!Fetched) co_return co_await FetchAsyncInternal();
    co_return this;
}
static Task<Ref<TolveObject>> FetchBehind(Ref<TolveObject> object, Task<> before) {
    // Waits only when data is missing, and FetchIfNeededAsync then checks again, since the work
    // ahead may have fetched it.
    if (!object->Fetched) co_await before;
    co_return co_await object->FetchIfNeededAsync();
}
Task<Ref<TolveObject>> TolveObject::FetchIfNeededAsyncInternal() {
    return TaskQueue.Enqueue<Ref<TolveObject>>({this, [this](Task<> before) { return FetchBehind(this, before); }});
}

/// Behind a save that is under way: before it there may be no row yet.
static Task<> DeleteBehind(Ref<TolveObject> object, Task<> before) {
    co_await before;
    // Still no id after the wait means there is no row, so the delete ends quietly.
    if (object->ObjectId().empty()) co_return;
    const Ref<IServiceHub> hub = object->Services;
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    co_await hub->ObjectController()->DeleteAsync(object->State, sessionToken);
    // Reached only when the delete succeeded; a later save then passes its IsDirty() check even
    // without new changes.
    object->IsDirty(true);
}
Task<> TolveObject::DeleteAsync() {
    return TaskQueue.Enqueue<void>({this, [this](Task<> before) { return DeleteBehind(this, before); }});
}
