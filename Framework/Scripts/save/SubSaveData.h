#pragma once
#include "save/BaseSaveData.h"
#include "util/JsonUtil.h"

/// The one instance of a class, made on first use.
template <class T> struct Singleton : Object {
    static Ref<T> Instance() { return InstanceOf<T>(); }
};

/// What all that lives in a store has in common. Each step goes on to the children.
struct BaseSubSaveData : ISubSaveData {
    void Internal_Init(Ref<BaseSaveData> owner) override;
    void Internal_SaveDataBefore(const string& slotName) override;
    void Internal_SaveDataAfter(const string& slotName) override;
    void Internal_LoadDataAfter(const string& slotName) override;
    void Internal_DataDeleted() override;
    bool IsDirty() const override;

    void SetDirty();
    void SetDirty(bool value) { isDirty = value; }
    void SaveNow();
    void CreateChildren(Ref<ISubSaveData> child) { children.AddOnce(child); }
    Ref<BaseSaveData> Owner() const { return owner; }
    template <class T> static string ToJson(const T& data) { return JsonUtil::ToJson(data); }
    template <class T> static T FromJson(const string& json) { return JsonUtil::FromJson<T>(json); }

    virtual void OnInitHandle() {}
    virtual void OnSaveBeforeHandle(const string& slotName) {}
    virtual void OnSaveAfterHandle(const string& slotName) {}
    virtual void OnLoadAfterHandle(const string& slotName) {}
    virtual void OnDataDeletedHandle() {}
    virtual void OnDirtyHandle() {}

    List<Ref<ISubSaveData>> children;
private:
    bool isDirty = false;
    Weak<BaseSaveData> owner;
};

/// A part of a store: struct GameSubSaveData : SubSaveData<GameSubSaveData>
template <class T> struct SubSaveData : Singleton<T>, BaseSubSaveData {};
