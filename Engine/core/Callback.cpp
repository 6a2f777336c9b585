/*
 * Keeps the handlers of a callback in a shared list that is either missing or has at least one
 * entry. Copies of a callback share the list, and adding or removing makes a new one unless this
 * callback is its only holder. Whoever still holds the old list, such as a call in progress, thus
 * sees it unchanged.
 */
#include "core/Core.h"

namespace Core {

Handlers::Handlers() noexcept = default;
Handlers::Handlers(const Handlers&) noexcept = default;
Handlers::Handlers(Handlers&&) noexcept = default;
Handlers& Handlers::operator=(const Handlers&) noexcept = default;
Handlers& Handlers::operator=(Handlers&&) noexcept = default;
Handlers::~Handlers() = default;

void Handlers::Set(Handler handler) { items = std::make_shared<Items>(1, std::move(handler)); }

void Handlers::SetMethod(Object* owner, bool keepsAlive, void* self, const void* method, size_t size, Handler::Caller call) {
    if (!owner && self) throw Error("a callback's object must be made by New");
    Handler handler{Target(owner, keepsAlive), call, self};
    // The method pointer is copied byte by byte into a field of fixed size, so a longer one must
    // be refused first.
    if (size > sizeof(handler.method)) throw Error("this pointer to a method is too long");
    std::memcpy(handler.method, method, size);
    Set(std::move(handler));
}

void Handlers::SetClosure(Object* owner, bool keepsAlive, void* closure, void (*end)(void*), Handler::Caller call) {
    Handler handler{Target(), call};
    // The closure gets its owner before the target is made: if a later step throws, end still
    // releases it.
    handler.closure = std::shared_ptr<void>(closure, end);
    handler.target = Target(owner, keepsAlive);
    Set(std::move(handler));
}

/// A list that nobody else holds, so no call runs on it, may change in place: thousands come to some, one after the other.
static List<Handler>* OnlyOwned(const std::shared_ptr<const List<Handler>>& items) {
    if (items.use_count() != 1) return nullptr;
    std::atomic_thread_fence(std::memory_order_acquire);    // another thread may just have let go of it
    return const_cast<List<Handler>*>(items.get());
}

/// Those whose object has gone make room. Only when many are left does the list grow: else it would double for ever.
static void MakeRoom(List<Handler>& own) {
    // Runs when the list is full. Of 8 entries with room for 8, 3 left need no growth, while 6
    // left raise the room to 16.
    own.RemoveWhere([](auto& handler) { return !KeptTarget(handler).isThere; });
    if (own.size() > own.capacity() / 2) own.reserve(2 * own.capacity());
}

void Handlers::Add(const Handlers& other) {
    if (!other.items) return;
    if (!items) {
        items = other.items;
        return;
    }
    // Adding a callback to itself goes the long way, as the list would otherwise grow while it is
    // being read.
    if (auto* own = OnlyOwned(items); own && this != &other) {
        if (own->size() == own->capacity()) MakeRoom(*own);
        own->AddRange(*other.items);
        return;
    }
    auto joined = std::make_shared<Items>();
    joined->reserve(items->size() + other.items->size());
    joined->AddRange(*items);
    joined->AddRange(*other.items);
    items = std::move(joined);
}

void Handlers::Remove(const Handlers& other) {
    if (!items || !other.items) return;
    // Looks for the last place where all of other stands in one piece and in order: A B A without
    // A leaves A B, but A B C without A C stays as it is.
    const auto place = std::find_end(begin(), end(), other.begin(), other.end());
    if (place == end()) return;
    // If nothing would be left, the way below sets items to null instead of keeping an empty list,
    // on which First and Last rely.
    if (auto* own = OnlyOwned(items); own && own->size() > other.items->size()) {
        own->erase(place, place + other.Count());
        return;
    }
    auto rest = std::make_shared<Items>(begin(), place);
    rest->AddRange(List<Handler>(place + other.Count(), end()));
    items = rest->empty() ? nullptr : std::move(rest);
}

// Takes the entries out one by one, so their order does not matter: A B C without C A leaves B.
void Handlers::RemoveEach(const Handlers& others) {
    for (int i = 0; i < others.Count(); ++i) Remove(others.Single(i));
}

Handlers Handlers::Single(int index) const {
    Handlers one;
    one.Set((*items)[index]);
    return one;
}

const Handler& Handlers::Last() const {
    if (!items) throw Error("an empty callback has no result");
    return items->Last();
}

bool Handlers::operator==(const Handlers& other) const {
    return items == other.items || (items && other.items && *items == *other.items);
}

Ref<Object> Handlers::FirstTarget() const {
    if (!items) return nullptr;
    const KeptTarget kept(items->First());
    return Ref<Object>(kept.object);
}

// Only the first entry counts. Callbacks that begin alike share a hash, and the comparison has to
// tell them apart.
size_t Handlers::HashCode() const {
    if (!items) return 0;
    auto& first = items->First();
    return size_t(first.self) ^ size_t(first.closure.get()) ^ size_t(first.call);
}

void ThrowTargetGone() { throw Error("the object of this callback has gone"); }

}    // namespace Core
