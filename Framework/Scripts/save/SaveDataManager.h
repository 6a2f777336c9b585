/*
 * Keeps stores by role, default, local and global, and a dispatcher for each role. Setting a store
 * moves that role's dispatcher to it, while the listeners stay on the dispatcher. The short calls
 * for data work on the default store and choose the typed call from the C++ type of the value.
 */
#pragma once
#include "save/BaseSaveData.h"

/// Passes on the news of the store that has a role, whichever that is at the moment.
struct SaveEventDispatcher : Object {
    using SuccessHandle = Action<>;
    using ErrorHandle = Action<string>;    // reason
    SuccessHandle OnReloadHandle;
    ErrorHandle OnLoadFailHandle;
    SuccessHandle OnSavingHandle, OnSaveEndHandle, OnSaveSuccessHandle;
    ErrorHandle OnSaveFailHandle;
    SuccessHandle OnDeleteSuccessHandle;
    ErrorHandle OnDeleteErrorHandle;

    void Internal_Register(Ref<BaseSaveData> saveData);
    void AddListener(Ref<BaseSaveData> saveData);
    void RemoveListener(Ref<BaseSaveData> saveData);
private:
    // The store's events carry a string first, which is dropped here; only failures pass something
    // on, their reason.
    void OnReload(string) { OnReloadHandle(); }
    void OnLoadFail(string, string reason) { OnLoadFailHandle(reason); }
    void OnSaving(string) { OnSavingHandle(); }
    void OnSaveEnd(string) { OnSaveEndHandle(); }
    void OnSaveSuccess(string) { OnSaveSuccessHandle(); }
    void OnSaveFail(string, string reason) { OnSaveFailHandle(reason); }
    void OnDeleteSuccess(string) { OnDeleteSuccessHandle(); }
    void OnDeleteError(string, string reason) { OnDeleteErrorHandle(reason); }
    // The store now subscribed to, kept so that the next Internal_Register can unhook from it.
    Ref<BaseSaveData> _saveData;
};

/// The stores that the application works with. One that nobody has set lies in the preferences.
struct SaveDataManager : Object {
    Ref<BaseSaveData> Default();
    void Default(Ref<BaseSaveData> value) { Exchange(m_defalut, value, defaultEvent); }
    Ref<BaseSaveData> Local();
    void Local(Ref<BaseSaveData> value) { Exchange(m_local, value, localEvent); }
    // The fallback is looked up at each call and not stored, so until a global store is set this
    // follows every change of the default one.
    Ref<BaseSaveData> Global() { return m_global ? m_global : Default(); }
    void Global(Ref<BaseSaveData> value) { Exchange(m_global, value, globalEvent); }
    static string DefaultSaveFolderPath();

    // On the default store
    template <class T> void SetData(const string& key, const T& value) {
        // bool comes first because it is an integral type too; further down it would go to SetInt.
        // What fits no branch, such as a string literal, goes to SetString.
        if constexpr (std::same_as<T, bool>) Default()->SetBool(key, value);
        else if constexpr (std::is_enum_v<T>) Default()->SetEnum(key, value);
        else if constexpr (std::integral<T>) Default()->SetInt(key, value);
        else if constexpr (std::floating_point<T>) Default()->SetFloat(key, value);
        else Default()->SetString(key, value);
    }
    // The type of otherwise picks the getter, so ask with the kind that was written: 1 reads
    // through GetInt, 1.0f through GetFloat.
    template <class T> auto GetData(const string& key, const T& otherwise) {
        if constexpr (std::same_as<T, bool>) return Default()->GetBool(key, otherwise);
        else if constexpr (std::is_enum_v<T>) return Default()->GetEnum(key, otherwise);
        else if constexpr (std::integral<T>) return Default()->GetInt(key, otherwise);
        else if constexpr (std::floating_point<T>) return Default()->GetFloat(key, otherwise);
        else return Default()->GetString(key, otherwise);
    }
    bool HasData(const string& key) { return Default()->HasKey(key); }
    void DeleteData(const string& key) { Default()->DeleteKey(key); }
    void DeleteAllData() { Default()->DeleteAll(); }
    void SaveNow() { Default()->SaveDataNow(); }
    void Save() { SaveNow(); }
    void DeleteSaveFile() { Default()->DeleteSaveFile(); }

    // Made together with the manager, so listeners can join before a store is set.
    Ref<SaveEventDispatcher> localEvent = New<SaveEventDispatcher>(), defaultEvent = New<SaveEventDispatcher>(),
                             globalEvent = New<SaveEventDispatcher>();
private:
    static void Exchange(Ref<BaseSaveData>& role, Ref<BaseSaveData> value, const Ref<SaveEventDispatcher>& event);
    Ref<BaseSaveData> m_local, m_defalut, m_global;
};
