#pragma once

/// The base of each record of the save. Whoever changes one says SetDirty; what may wait for the next save says SetMinorDirty.
struct BaseDiskData : Object {
    void SetDirty(bool saveNow = false);
    void SetMinorDirty() { _isMinorDirty = true; }
    void MarkDirty() { _isDirty = true; }
    void ClearDirty() { _isDirty = _isMinorDirty = false; }
    bool GetDirty() const { return _isDirty; }
    bool GetMinorDirty() const { return _isMinorDirty; }
    /// Brings an older record up to date, one version after the other.
    void CheckUpdateDataVer();
    void OnLoadAfter() { OnLoadAfterHandle(); }
    void OnSaveDataBefore() { OnSaveDataBeforeHandle(); }
    void OnSaveDataAfter() { OnSaveDataAfterHandle(); }

    virtual int NowSaveDataVer() const { return 0; }
    virtual void OnUpdateDataVer(int version) {}
    virtual void OnSetDirty() {}
    virtual void OnLoadAfterHandle() {}
    virtual void OnSaveDataBeforeHandle() {}
    virtual void OnSaveDataAfterHandle() {}

    int SaveDataVer = 0;    // that of its content

    static inline void (*whenChanged)() = nullptr;    // the store of all records hears it
private:
    bool _isDirty = true;
    bool _isMinorDirty = false;
};
