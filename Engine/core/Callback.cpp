#include "core/Core.h"

namespace Core {

void Handlers::Set(Handler handler) {
    if (!handler.target.link && handler.self) throw Error("a callback's object must be made by New");
    items = std::make_shared<Items>(1, std::move(handler));
}

/// A list that nobody else holds, so no call runs on it, may change in place: thousands come to some, one after the other.
static Handlers::Items* OnlyOwned(const std::shared_ptr<const Handlers::Items>& items) {
    if (items.use_count() != 1) return nullptr;
    std::atomic_thread_fence(std::memory_order_acquire);     // another thread may just have let go of it
    return const_cast<Handlers::Items*>(items.get());
}

/// Those whose object has gone make room.
static void DropGone(Handlers::Items& own) {
    Handlers::Items there, gone;                             // what the gone ones held ends last
    for (auto& handler : own) (KeptTarget(handler).isThere ? there : gone).push_back(std::move(handler));
    own = std::move(there);
}

void Handlers::Add(const Handlers& other) {
    if (!other.items) return;
    if (!items) { items = other.items; return; }
    if (auto* own = OnlyOwned(items); own && this != &other) {
        const bool isFull = own->size() == own->capacity();
        own->insert(own->end(), other.items->begin(), other.items->end());
        if (isFull) DropGone(*own);
        return;
    }
    auto joined = std::make_shared<Items>();
    joined->reserve(items->size() + other.items->size());
    joined->insert(joined->end(), items->begin(), items->end());
    joined->insert(joined->end(), other.items->begin(), other.items->end());
    items = std::move(joined);
}

void Handlers::Remove(const Handlers& other) {
    if (!items || !other.items) return;
    const auto place = std::find_end(items->begin(), items->end(), other.items->begin(), other.items->end());
    if (place == items->end()) return;
    if (auto* own = OnlyOwned(items); own && own->size() > other.items->size()) {
        const auto first = own->begin() + (place - items->begin()), last = first + other.Count();
        const Items gone(std::make_move_iterator(first), std::make_move_iterator(last));      // what they held ends last: it may come back here
        own->erase(first, last);
        return;
    }
    auto rest = std::make_shared<Items>(items->begin(), place);
    rest->insert(rest->end(), place + other.Count(), items->end());
    items = rest->empty() ? nullptr : std::move(rest);
}

bool Handlers::operator==(const Handlers& other) const { return items == other.items || (items && other.items && *items == *other.items); }

Ref<Object> Handlers::FirstTarget() const {
    if (!items) return nullptr;
    const KeptTarget kept(items->front());
    return Ref<Object>(kept.object);
}

size_t Handlers::HashCode() const {
    if (!items) return 0;
    auto& first = items->front();
    return size_t(first.self) ^ size_t(first.closure.get()) ^ size_t(first.call);
}

}  // namespace Core
