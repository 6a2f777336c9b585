#pragma once
#include "config/KeyRecords.h"
#include "ui/BaseObject.h"

ENUM(UIRarityColorType, R, SR, SSR, UR, NPC);                // in the order of Rarity

struct UIRarityColorItemConfig : Object {
    UIRarityColorType type = UIRarityColorType::R;
    Color color;
};
/// How precious things and neighbours look: Config/UIRarityColorSettings.asset
struct UIRarityColorSettings : BaseScriptableObject {
    static Ref<UIRarityColorSettings> Instance();
    Color GetColor(UIRarityColorType type) const;            // white if there is none
    Color GetColor(Rarity rarity) const { return GetColor(GetType(rarity)); }
    static UIRarityColorType GetType(Rarity rarity) { return rarity == Rarity::NPC ? UIRarityColorType::R : UIRarityColorType(int(rarity)); }
    List<Ref<UIRarityColorItemConfig>> colorConfigs;
};
