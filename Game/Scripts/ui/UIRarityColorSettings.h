#pragma once
#include "config/KeyRecords.h"
#include "ui/BaseObject.h"

struct Image;
struct Sprite;

ENUM(UIRarityColorType, R, SR, SSR, UR, NPC);    // in the order of Rarity
ENUM(RarityType, Auto, Unit);                    // whose rarity it is: what the fountain gives; a friend

struct UIRarityColorItemConfig : Object {
    UIRarityColorType type = UIRarityColorType::R;
    Color color;
};
/// How precious things and neighbours look: Config/UIRarityColorSettings.asset
struct UIRarityColorSettings : BaseScriptableObject {
    static Ref<UIRarityColorSettings> Instance();
    Color GetColor(UIRarityColorType type) const;    // white if there is none
    Color GetColor(Rarity rarity) const { return GetColor(GetType(rarity)); }
    static UIRarityColorType GetType(Rarity rarity) {
        return rarity == Rarity::NPC ? UIRarityColorType::R : UIRarityColorType(int(rarity));
    }
    static Ref<Sprite> GetSlot(Rarity rarity);    // the frame of its card
    List<Ref<UIRarityColorItemConfig>> colorConfigs;
};

/// Paints the image of its object by how precious something is.
struct UIRarityColorItem : BaseObject {
    void OnAwake() override;
    void UpdateColor(const string& shownId, ::Color toColor = {0, 0, 0, 0});    // or in a colour of its own
    void UpdateColorByUnit(const string& unitId, ::Color toColor = {0, 0, 0, 0});
    void Color(::Color value);
    string id;
    ::Rarity rarity = ::Rarity::White;
    UIRarityColorType type = UIRarityColorType::R;
    RarityType rarityType = RarityType::Auto;
    Ref<Image> image;
};
