/*
 * Lists what the player has drawn, newest first, for the selected banner's window. Open() orders
 * the records and hands them to the list, where each entry looks up its reward and falls back on
 * what the record itself holds.
 */
#include "items/fountain/BannerRecordWindow.h"
#include "config/items/BannerCfg.h"
#include "graphics/Sprite.h"
#include "items/GachaDiskData.h"
#include "items/GachaModule.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(RecordSelectItemUI, SelectItemUI, type, time, icon, goldPanel);
DESCRIBE(BannerRecordListUI, BaseGameSelectUIAT, (scrollRect));
DESCRIBE(BannerRecordUIControl, BaseObject, detailHeader, bannerRecordListUI, emptyTip);

void RecordSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto record = GetIData<RecordSelectData>()->recordData;
    const auto rewards = BannerRewardsCfg::Instance();
    const auto reward =
        rewards->HasData(record->rewardId) ? rewards->GetData(record->rewardId) : nullptr;    // the table may have changed since
    // Skins, and rewards that the table no longer has, go by the name saved in the record. Rarity
    // comes from the record too, so it needs no table row.
    SetData(reward && reward->Type != RewardType::Skin ? reward->GetRewardName() : record->name,
        GachaModule->GetRarityRollIcon(record->rarity));
    icon->sprite = reward ? reward->GetIcon() : nullptr;
    type->ChangeText(GachaModule->GetTypeName(record->type));
    time->ChangeText(record->Time().ToText("yyyy-MM-dd HH:mm"));
    goldPanel->SetActive(record->rarity == Rarity::Gold);
}
void BannerRecordListUI::OnEnable() {
    GameSelectUIAT::OnEnable();
    // Each time the list is enabled it starts at the top, with the latest records.
    if (scrollRect) scrollRect->VerticalPosition(1);
    else LogError("scrollRect is null");
}

void BannerRecordUIControl::Open() {
    const auto banner = GachaModule->GetSelectBanner();
    if (!banner) return;
    detailHeader->ChangeText(Format(Localized("{0}记录"), banner->Name));
    auto records = GachaModule->GetRecords();
    records = List<Ref<RecordsListData>>(records.rbegin(), records.rend());    // of one call all have the same time
    // The sort must be stable to keep the reversed order among equal times. If A and B were saved
    // in one call and C later, reversing gives C, B, A, and the sort leaves B before A.
    std::stable_sort(records.begin(), records.end(), [](auto& a, auto& b) { return a->time > b->time; });
    bannerRecordListUI->OpenEach(records, [](auto& record, auto& entry) { entry->recordData = record; });
    emptyTip->SetActive(records.IsEmpty());
}
