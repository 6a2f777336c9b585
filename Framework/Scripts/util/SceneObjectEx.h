#pragma once
#include "ui/BaseObject.h"
#include "ui/EventList.h"

struct Image;
struct Renderer;
struct Sprite;

struct SceneObjectEx {
    static void Destroy(const Ref<Entity>& owner) { owner->Destroy(); }
    /// Level by level. With activeSelf an object that is off and has the component is left out with all below it.
    template <class T> static Ref<T> GetComponentInChildrenByBFS(const Ref<Entity>& owner, bool activeSelf = false) {
        Ref<T> first;
        Walk<T>(owner, activeSelf, [&](const Ref<T>& found) {
            first = found;
            return false;
        });
        return first;
    }
    template <class T> static List<Ref<T>> GetComponentsInChildrenByBFS(const Ref<Entity>& owner, bool activeSelf = false) {
        List<Ref<T>> all;
        Walk<T>(owner, activeSelf, [&](const Ref<T>& found) {
            all.Add(found);
            return true;
        });
        return all;
    }
private:
    template <class T> static void Walk(
        const Ref<Entity>& owner, bool activeSelf, const std::function<bool(const Ref<T>&)>& takes) {
        std::deque<Ref<Entity>> queue{owner};
        for (; !queue.empty(); queue.pop_front()) {
            const auto object = queue.front();
            if (auto found = object->GetComponent<T>()) {
                if (activeSelf && !object->IsActiveInScene()) continue;
                if (!takes(found)) return;
            }
            queue.insert(queue.end(), object->Children().begin(), object->Children().end());
        }
    }
};

struct SceneObjectExtension {
    template <class T, class Where> static Ref<T> GetOrAddComponent(const Ref<Where>& where) {
        return where->template GetOrAdd<T>();
    }
    /// If there is none, one of another class is added: none when that is no T.
    template <class T, class Where> static Ref<T> GetOrAddComponent(const Ref<Where>& where, const Class& objectType) {
        if (auto found = where->template GetComponent<T>()) return found;
        if constexpr (__is_same(Where, Entity)) return As<T>(where->AddComponent(objectType));
        else return As<T>(where->entity->AddComponent(objectType));
    }
};

struct ImageEx {
    static void SetSprite(const Ref<Image>& image, const Ref<Sprite>& sprite);    // without one the image is switched off
};

/// Tells when a camera begins to see the renderer beside it, and when none does any more.
struct RendererEvent : BaseObject {
    void LateUpdate() override;
    void OnDisable() override;
    EventList<> On_BecameVisible, On_BecameInvisible;
private:
    bool isVisible = false;
};
