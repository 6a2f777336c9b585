#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

/// Lays out anew what is below whenever it appears or a text there changes. Of several within each other the outermost
/// does the work.
struct EnableForceRebuildLayout : BaseObject, ModuleControl {
    void ForceRebuildLayoutImmediate();
    void CheckLayout();
    void OnEnable() override;
    bool waitOneFrame = true;
};

/// Keeps its scale, whatever its parents do at the moment it is shown.
struct LockUIScale : Component {
    void Apply() { entity->localScale = scale; }
    void OnEnable() override { Apply(); }
    Vector3 scale{1};
};

ENUM(RectType, None, ItemIcon_Tocuh, ItemIcon_Tocuh_Kettle);
struct RectSetData : Object {
    RectType rectType = RectType::None;
    Vector2 rectSize{0};
};
/// Sizes that many templates share: Config/RectSetByTypeConfig.asset
struct RectSetByTypeConfig : BaseScriptableObject {
    static Ref<RectSetByTypeConfig> Instance();
    Vector2 GetRectSizeByType(RectType type) const;
    bool HasRectSizeByType(RectType type) const {
        return rectSetDatas.Any([=](auto& row) { return row->rectType == type; });
    }
    List<Ref<RectSetData>> rectSetDatas;
};
struct RectSetByType : BaseObject {
    void OnStart() override;
    void OnRectTypeChanged();
    RectType rectType = RectType::None;
};
