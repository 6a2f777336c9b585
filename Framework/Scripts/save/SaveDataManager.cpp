/*
 * Hands each role its store and moves the role's dispatcher along with it. A setter goes through
 * Exchange, which disposes of the old store, puts the new one in place and lets the dispatcher
 * change its subscriptions, so listeners of the dispatcher needn't follow the change themselves.
 * Default and Local make a preferences store when none is set.
 */
#include "save/SaveDataManager.h"
#include "resources/Profile.h"

// Unhooks from the old store first, so registering the same store twice doesn't deliver its news
// twice. Null is accepted and leaves the dispatcher without a source.
void SaveEventDispatcher::Internal_Register(Ref<BaseSaveData> saveData) {
    RemoveListener(_saveData);
    _saveData = saveData;
    AddListener(saveData);
}
void SaveEventDispatcher::AddListener(Ref<BaseSaveData> saveData) {
    if (!saveData) return;
    saveData->OnLoadSuccessHandle += {Weak(this), &SaveEventDispatcher::OnReload};
    saveData->OnLoadErrorHandle += {Weak(this), &SaveEventDispatcher::OnLoadFail};
    saveData->OnSavingHandle += {Weak(this), &SaveEventDispatcher::OnSaving};
    saveData->OnSaveEndHandle += {Weak(this), &SaveEventDispatcher::OnSaveEnd};
    saveData->OnSaveSuccessHandle += {Weak(this), &SaveEventDispatcher::OnSaveSuccess};
    saveData->OnSaveErrorHandle += {Weak(this), &SaveEventDispatcher::OnSaveFail};
    saveData->OnDeleteSuccessHandle += {Weak(this), &SaveEventDispatcher::OnDeleteSuccess};
    saveData->OnDeleteErrorHandle += {Weak(this), &SaveEventDispatcher::OnDeleteError};
}
// Must mirror AddListener pair by pair; a subscription forgotten here would go on passing news
// from a store that has lost its role.
void SaveEventDispatcher::RemoveListener(Ref<BaseSaveData> saveData) {
    if (!saveData) return;
    saveData->OnLoadSuccessHandle -= {Weak(this), &SaveEventDispatcher::OnReload};
    saveData->OnLoadErrorHandle -= {Weak(this), &SaveEventDispatcher::OnLoadFail};
    saveData->OnSavingHandle -= {Weak(this), &SaveEventDispatcher::OnSaving};
    saveData->OnSaveEndHandle -= {Weak(this), &SaveEventDispatcher::OnSaveEnd};
    saveData->OnSaveSuccessHandle -= {Weak(this), &SaveEventDispatcher::OnSaveSuccess};
    saveData->OnSaveErrorHandle -= {Weak(this), &SaveEventDispatcher::OnSaveFail};
    saveData->OnDeleteSuccessHandle -= {Weak(this), &SaveEventDispatcher::OnDeleteSuccess};
    saveData->OnDeleteErrorHandle -= {Weak(this), &SaveEventDispatcher::OnDeleteError};
}

// The dispatcher holds its own reference to the old store, so it can still unhook after role has
// been overwritten.
void SaveDataManager::Exchange(Ref<BaseSaveData>& role, Ref<BaseSaveData> value, const Ref<SaveEventDispatcher>& event) {
    if (role) role->Dispose();
    role = value;
    event->Internal_Register(value);
}
Ref<BaseSaveData> SaveDataManager::Default() {
    if (!m_defalut) m_defalut = New<SaveDataForPrefs>();
    return m_defalut;
}
Ref<BaseSaveData> SaveDataManager::Local() {
    if (!m_local) m_local = New<SaveDataForPrefs>();
    return m_local;
}
string SaveDataManager::DefaultSaveFolderPath() { return Profile::Folder(); }
