#pragma once
#include "util/GameUtils.h"

/// Copies of a template below a parent. Those that nobody needs are parked there, and the last one parked is used first.
struct InstancePool {
    static constexpr int CHECK_INTERVAL = 1000, Most = 10000;
    static string KeyOf(const Ref<Entity>& pattern, const Ref<Entity>& parent) {
        return Format("{0}_{1}", pattern->name, parent->Id());
    }
    static InstancePool& Of(const Ref<Entity>& pattern, const Ref<Entity>& parent);    // templates of one name share it

    Ref<Entity> Take(int index);    // last among its siblings, and shown
    template <class T> Ref<T> Take(int index) {
        auto item = Take(index)->template FindComponent<T>(true);
        if (!item) throw Error("the template {0} has no {1}", pattern->name, Class::NameOf(typeid(T)));
        return item;
    }
    void Park(const Ref<Entity>& item);

    string key;
    Ref<Entity> pattern;
    Weak<Entity> parent, holder;    // the parked ones lie below the holder
    List<Ref<Entity>> parked;
    bool hasParked = false;    // ever
};

/// Where the items of a list come from, and where they stand.
struct BaseContainer {
    virtual ~BaseContainer() = default;
    Ref<Entity> Parent() const { return parent; }
    void Parent(const Ref<Entity>& value) { parent = value; }
    void SetActive(bool active) { parent->SetActive(active); }
    explicit operator bool() const { return true; }

    Ref<Entity> pattern;    // "template" in the files, where nobody sees it
    Ref<Entity> parent;
protected:
    bool IsReady() const;    // else it says what is missing
    Ref<Entity> Copy() const { return ::Instantiate(pattern, parent); }
    template <class T> Ref<T> ItemOn(const Ref<Entity>& object) const {
        auto item = object->template FindComponent<T>(true);
        if (!item) throw Error("the template {0} has no {1}", object->name, Class::NameOf(typeid(T)));
        return item;
    }
};

/// One item for each of some data. It is a plain value of the component that shows them:
/// struct RewardContainer : InstanceContainer<RewardItem, Ref<ItemCount>> {
///     void OnSetData(Ref<RewardItem> item, Ref<ItemCount> data) override { .. } };
template <class TItem, class TData> struct InstanceContainer : BaseContainer {
    InstanceContainer() = default;
    InstanceContainer(const InstanceContainer& other) : BaseContainer(other) {}    // a copy makes items of its own
    InstanceContainer& operator=(const InstanceContainer& other) {
        BaseContainer::operator=(other);
        return *this;
    }

    virtual void OnSetDataComplete() {}
    virtual void OnSetData(Ref<TItem> item, TData data, int index) { OnSetData(item, data); }
    virtual void OnSetData(Ref<TItem> item, TData data) {}
    virtual Ref<TItem> AddData(TData data) {
        auto item = objects.Add(CreateInstance());
        OnSetData(item, data, Count() - 1);
        return item;
    }

    Ref<TItem> Template() const { return pattern ? pattern->template FindComponent<TItem>(true) : nullptr; }
    void Template(const Ref<TItem>& value) { pattern = value ? Ref<Entity>(value->entity) : nullptr; }
    const List<Ref<TItem>>& Objects() const { return objects; }
    int Count() const { return objects.Count(); }
    Ref<TItem> CreateInstance() const { return this->template ItemOn<TItem>(Copy()); }

    void SetDatas(const List<TData>& datas) {
        if (!IsReady()) return;
        GameUtils::SetInstancesNumber(objects, pattern, datas.Count(), parent);
        for (int i = 0; i < Count() && i < datas.Count(); ++i) OnSetData(objects[i], datas[i], i);
        OnSetDataComplete();
    }
    /// So many new ones in each frame; the owner's component runs it and keeps this container alive.
    Routine SetDatasAsyn(Ref<Component> owner, List<TData> datas, int asynStep = 0) { return Fill(owner, this, datas, asynStep); }
    void SetData(const Ref<TItem>& item, TData data, int index) { OnSetData(item, data, index); }
    Ref<TItem> Insert(int i, TData data) {
        auto item = CreateInstance();
        if (i < Count()) item->entity->SiblingIndex(objects[i]->entity->SiblingIndex());
        objects.Insert(i, item);
        OnSetData(item, data, i);
        return item;
    }
    Ref<TItem> GetRandomItem() const { return GameUtils::GetRandomItem(objects); }
    void Clear() {
        RemoveObject([](auto&) { return true; });
    }
    template <class F> void RemoveObject(F match) {
        for (auto& item : List<Ref<TItem>>(objects))
            if (match(item)) {
                objects.Remove(item);
                if (item) Ref<Entity>(item->entity)->Destroy();
            }
    }

    List<Ref<TItem>> objects;    // in the order of the data

private:
    static Routine Fill(Ref<Component> owner, InstanceContainer* self, List<TData> datas, int step) {
        co_await GameUtils::SetInstancesNumber_Asyn(owner, &self->objects, self->pattern, datas.Count(), self->parent, step,
            {owner, [self, datas](int i) { self->OnSetData(self->objects[i], datas[i], i); }});
        self->OnSetDataComplete();
    }
};

/// Parks what is too much and forgets what was destroyed.
template <class T> InstancePool& GameUtils::CheckCount(
    List<Ref<T>>& list, const Ref<Entity>& pattern, int number, const Ref<Entity>& parent) {
    auto& pool = InstancePool::Of(pattern, parent);
    list.RemoveWhere([](auto& item) { return !item; });
    while (list.Count() > number) pool.Park(list.TakeAt(list.Count() - 1)->entity);
    return pool;
}
template <class T> void GameUtils::SetInstancesNumber(
    List<Ref<T>>& list, const Ref<Entity>& pattern, int number, const Ref<Entity>& parent) {
    auto& pool = CheckCount(list, pattern, number, parent);
    for (auto& item : List<Ref<T>>(list)) item->entity->SetActive(true);
    while (list.Count() < number) list.Add(pool.template Take<T>(list.Count()));
}
template <class T> Routine GameUtils::SetInstancesNumber_Asyn(Ref<Component> owner, List<Ref<T>>* list, Ref<Entity> pattern,
    int number, Ref<Entity> parent, int asynStep, Action<int> onInitIndex) {
    auto* pool = &CheckCount(*list, pattern, number, parent);
    for (int i = 0; i < list->Count(); ++i) {
        (*list)[i]->entity->SetActive(true);
        onInitIndex(i);
    }
    while (list->Count() < number) {
        if (asynStep > 0 && list->Count() % asynStep == 0) {
            co_await NextFrame();
            pool = &InstancePool::Of(pattern, parent);
        }
        list->Add(pool->template Take<T>(list->Count()));
        onInitIndex(list->Count() - 1);
    }
}
template <class T> bool GameUtils::SetInstancesNumber_Init(List<Ref<T>>& list, const Ref<Entity>& pattern, int number) {
    if (!pattern) return false;
    list.RemoveWhere([](auto& item) { return !item; });
    if (list.Count() == number) return false;
    while (list.Count() > number) Ref<Entity>(list.TakeAt(list.Count() - 1)->entity)->Destroy();
    return true;
}
