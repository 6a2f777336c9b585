#pragma once
#include "ui/BaseObject.h"

/// The red dot of a button or an entry. It shows while there is a mark at its path, below it, or at one of the others.
struct RedPointItem : BaseObject {
    void SetRedPointPath(const string& path);
    void CheckRedPoint();
    void SetIsShowRedPoint(bool isShow);
    bool GetIsActive() const;
    void OnEnable() override;
    string redPointPath;
    List<string> linkPath;
    string unlockPreId;                  // the feature that must be unlocked
    Ref<Entity> child;
private:
    void OnChanged(const string&) { CheckRedPoint(); }
};
