/*
 * Carries out the counted lives behind Ref and Weak. An object holds the count of its owners,
 * while a separate Link, made at the first request, holds the way back to it and outlives it.
 * Lock, the bonds and Dispose all take the link's busy flag, so an object isn't deleted while one
 * of them reads it through the link.
 */
#include "core/Core.h"
#include <thread>

namespace Core {

struct Guarded {
    explicit Guarded(std::atomic_flag& flag) : flag(flag) {
        while (flag.test_and_set(std::memory_order_acquire)) std::this_thread::yield();
    }    // held for a moment only
    ~Guarded() { flag.clear(std::memory_order_release); }
    std::atomic_flag& flag;
};

Object* Link::Lock() noexcept {
    Guarded guard(busy);
    if (!object) return nullptr;
    int count = object->owners.load(std::memory_order_relaxed);
    while (count > 0)
        if (object->owners.compare_exchange_weak(count, count + 1, std::memory_order_acq_rel)) return object;
    return nullptr;    // its destructor is on the way
}

void Link::AddBond() {
    Guarded guard(busy);
    if (bonds++ == 0 && object && !object->IsDestroyed()) object->AddOwner();
}

void Link::RemoveBond() {
    Object* released = nullptr;
    {
        Guarded guard(busy);
        if (--bonds == 0 && object && !object->IsDestroyed()) released = object;
    }
    // Only after the flag is free: losing the last owner runs Dispose, which would spin on the
    // same flag forever.
    if (released) released->RemoveOwner();
}

}    // namespace Core

Object::~Object() {
    if (auto* known = link.load(std::memory_order_acquire)) known->Drop();
}

void Object::Dispose() noexcept {
    if (auto* known = link.load(std::memory_order_acquire)) {
        Core::Guarded guard(known->busy);
        known->object = nullptr;
    }
    delete this;
}

Core::Link* Object::GetLink() {
    auto* known = link.load(std::memory_order_acquire);
    if (known) return known;
    auto* made = new Core::Link;
    made->object = this;
    // Two threads may both get here. The loser deletes its own link and returns the winner's,
    // which the failed exchange has put into known.
    if (link.compare_exchange_strong(known, made, std::memory_order_acq_rel)) return made;
    delete made;
    return known;
}

void Object::MarkDestroyed() {
    if (isDestroyed) return;
    bool isBound = false;
    if (auto* known = link.load(std::memory_order_acquire)) {
        Core::Guarded guard(known->busy);
        isBound = known->bonds > 0;
        // Set under the flag, so that the one owner behind the bonds is given back once: by
        // RemoveBond if it came first, else by this method.
        isDestroyed = true;
    }
    isDestroyed = true;
    if (isBound) RemoveOwner();
}

void Core::Begin(Object* made) {
    try {
        made->Created();
    } catch (...) {
        made->RemoveOwner();
        throw;
    }
}

void ThrowMissing(const std::type_info* wanted) {
    if (wanted) throw Error("missing object: {0}", Class::NameOf(*wanted));
    throw Error("missing object");
}
