#pragma once
#include "ui/BaseObject.h"

/// The red dot of a button or an entry. It shows while its path is switched on; the tree of all dots joins it later.
struct RedPointItem : BaseObject {
    void SetRedPointPath(const string& path);
    void CheckRedPoint();
    void SetIsShowRedPoint(bool isShow);
    bool GetIsActive() const;
    void OnEnable() override;
    string redPointPath;
    Ref<Entity> child;
};
