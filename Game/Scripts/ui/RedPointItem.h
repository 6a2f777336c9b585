#pragma once
#include "ui/BaseObject.h"

struct LocalizationLabel;

/// The red dot of a button or an entry. It shows while there is a mark at its path, below it, or at one of the others.
struct RedPointItem : BaseObject {
    void SetRedPointPath(const string& path);
    void CheckRedPoint();
    void SetIsShowRedPoint(bool isShow);
    void CheckRedPointToTrueActive();
    bool GetIsActive() const;
    void OnEnable() override;
    string redPointPath;
    List<string> linkPath;                // "FriendButton@Friend/FriendApplication/": only once that feature is unlocked
    string unlockPreId, buildingPreId;    // the feature that must be unlocked, the building that must stand
    Ref<Entity> child;
    bool isShowRedPointCount = false;
    Ref<LocalizationLabel> redPointCountLabel;
private:
    bool IsOpen() const;
    void OnChanged(const string&) { CheckRedPoint(); }
};
