/*
 * Declares the window of a banner's odds and rules as nested lists. BannerDetailUIControl holds
 * one list for the odds and one for the rules; an odds entry holds a container of rarities, and
 * each rarity holds a container of reward icons. Every level has its own small data type, which
 * the level above creates and hands down.
 */
#pragma once
#include "config/items/BannerCfg.h"
#include "items/GachaModule.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct Image;
struct LocalizationLabel;
struct PropDowingTipsUITrigger;
struct ScrollView;

/// Something that one may win, small. A long press tells what it is.
struct DetailIconUI : BaseObject, ModuleControl {
    void SetData(const Ref<DetailIconData>& shown);
    Ref<Image> icon, bg;
    Ref<Entity> countGo;
    Ref<LocalizationLabel> countLabel;
    // The data shown last, kept by SetData.
    Ref<DetailIconData> data;
    Ref<PropDowingTipsUITrigger> UITrigger;
};
// Hands each piece of data to its icon. The using line keeps the base's other OnSetData overloads
// visible, which the override would otherwise hide.
struct DetailIconContainer : InstanceContainer<DetailIconUI, Ref<DetailIconData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<DetailIconUI> item, Ref<DetailIconData> data) override { item->SetData(data); }
};

/// A rarity: how likely it is, and what belongs to it.
struct DetailTIData : Object {
    // Its rarity also picks the rewards listed beneath the header.
    Ref<RewardOdds> rewardOdds;
};
struct DetailTIUI : BaseObject, ModuleControl {
    void SetData(const Ref<DetailTIData>& shown);
    Ref<LocalizationLabel> header;
    // Held by value, so it lives and ends with this section.
    DetailIconContainer detailIconContainer;
    Ref<Image> rarityImg;
};
struct DetailTIUIContainer : InstanceContainer<DetailTIUI, Ref<DetailTIData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<DetailTIUI> item, Ref<DetailTIData> data) override { item->SetData(data); }
};

struct DetailSelectData_TI : SelectItemData {
    // The whole banner, because the entry builds its sections from the banner's Odds.
    Ref<BannerVO> banner;
};
struct DetailSelectItemUI_TI : SelectItemUI {
    void OnLoadData() override;
    DetailTIUIContainer detailTIUIContainer;
};
struct BannerDetailUI_TI : GameSelectUIAT<DetailSelectItemUI_TI, DetailSelectData_TI> {};

struct DetailSelectData_TD : SelectItemData {
    // The title is already localized and formatted when it is put here.
    string title, description;
};
struct DetailSelectItemUI_TD : SelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> description;
};
struct BannerDetailUI_TD : GameSelectUIAT<DetailSelectItemUI_TD, DetailSelectData_TD> {};

struct BannerDetailUIControl : BaseObject, ModuleControl {
    void Open();
    Ref<LocalizationLabel> detailHeader;
    Ref<BannerDetailUI_TI> bannerDetailUI_TI;
    Ref<BannerDetailUI_TD> bannerDetailUI_TD;
    Ref<ScrollView> scrollRect;
};
/// The odds and the rules of the selected banner.
struct BannerDetailWindow : WindowOf<BannerDetailWindow, BannerDetailUIControl> {
    bool UnUseCloseTween() const override { return true; }
};
