#pragma once
#include "config/CSVConfig.h"

ENUM(ItemSourceType, None, Window, ShopWindow, Building, Currency, Conversion, ActivityWindow, FishingRewardWindow,
    FishingShopWindow);

/// A place where the player gets an item.
struct ItemSourceVO : Object {
    ItemSourceType GetSourceType() const { return SourceType; }
    string GetSourceId() const;     // the window, the building, or the item itself
    bool CheckEffective() const;    // he can get there now
    void OnJumpTo() const;          // leads the player there
    string Id, ItemId;
    ItemSourceType SourceType = ItemSourceType::None;
    string SourceParameter, Desc;
};
struct ItemSourceCfg : CSVConfig<ItemSourceVO, ItemSourceCfg> {
    static constexpr const char* File = "Config/Item/ItemSource";
    void OnParserEndHandle() override;
    List<Ref<ItemSourceVO>> GetSourceVos(const string& itemId) const { return sourcesOfItem.Get(itemId); }
    Dictionary<string, List<Ref<ItemSourceVO>>> sourcesOfItem;
};
