#pragma once
#include "ui/BaseObject.h"

/// Marks over things of the town: copies of one template that are used again and again.
struct BaseSceneBuildLinks : BaseObject {
    void OnAwake() override;
    Ref<Entity> GetObject();
    void ReleaseObject(const Ref<Entity>& item);    // hides it until somebody needs one
    Ref<Entity> itemPrefab, parent;                 // without a parent they stand below this object
private:
    List<Ref<Entity>> itemPool;    // those that wait
};

/// The template stands hidden in the scene: what a level keeps aside ends once it is built.
/// struct HouseMarks : BaseSceneBuildLink<ClickTipsUI> {};    DESCRIBE(HouseMarks, BaseSceneBuildLinks);
/// T is the component that matters, or Entity.
template <class T> struct BaseSceneBuildLink : BaseSceneBuildLinks {
    Ref<T> Get() {
        if constexpr (std::same_as<T, Entity>) return GetObject();
        else return GetObject()->template FindComponent<T>(true);
    }
    void Release(const Ref<T>& item) {
        if constexpr (std::same_as<T, Entity>) ReleaseObject(item);
        else ReleaseObject(ItemOf(item->entity));
    }
private:
    Ref<Entity> ItemOf(Ref<Entity> part) const {    // the component may sit below the copy
        while (part && part->Parent() != parent) part = part->Parent();
        return part;
    }
};
