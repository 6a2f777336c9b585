/*
 * Fills the window that explains the selected banner: first its odds, then its rules. Open() puts
 * the banner as a single entry into the odds list; that entry makes a section for each of the
 * banner's odds, and each section makes an icon for every reward of its rarity. The rules form a
 * second list with one entry for each text. Data flows downwards through SetData and OnLoadData,
 * and GachaModule supplies names and pictures.
 */
#include "items/fountain/BannerDetailWindow.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/PropTipTriggers.h"

DESCRIBE(DetailIconContainer, BaseContainer);
DESCRIBE(DetailIconUI, BaseObject, icon, bg, countGo, countLabel, UITrigger);
DESCRIBE(DetailTIUIContainer, BaseContainer);
DESCRIBE(DetailTIUI, BaseObject, header, detailIconContainer, rarityImg);
DESCRIBE(DetailSelectItemUI_TI, SelectItemUI, detailTIUIContainer);
DESCRIBE(BannerDetailUI_TI, BaseGameSelectUIAT);
DESCRIBE(DetailSelectItemUI_TD, SelectItemUI, description);
DESCRIBE(BannerDetailUI_TD, BaseGameSelectUIAT);
DESCRIBE(BannerDetailUIControl, BaseObject, detailHeader, bannerDetailUI_TI, bannerDetailUI_TD, scrollRect);

void DetailIconUI::SetData(const Ref<DetailIconData>& shown) {
    data = shown;
    const auto& reward = *shown->rewardsVO;
    icon->sprite = reward.GetIcon();
    bg->sprite = GachaModule->GetRarityRollIcon(reward.Rarity);
    // The number is hidden for a single piece and shown from 2 on.
    countGo->SetActive(reward.Parameter_Num > 1);
    countLabel->ChangeText(reward.Parameter_Num);
    UITrigger->SetData(reward.GetRewardName(), reward.GetRewardDesc());
    if (auto finger = UITrigger->Trigger()) finger->DragControl_Open();    // the list scrolls all the same
}

void DetailTIUI::SetData(const Ref<DetailTIData>& shown) {
    const auto& odds = *shown->rewardOdds;
    // The percentage goes into the text as it stands: 3 reads as 3%, and 0.03 would read as 0.03%.
    header->ChangeText(Format(Localized("{0}基础出现概率{1}%"), GachaModule->GetRarityName(odds.rarity), odds.percent));
    rarityImg->sprite = GachaModule->GetRarityDetailIcon(odds.rarity);
    // The rewards come from the module's BannerId and not from the data passed in, so that id must
    // still be the banner whose odds are shown.
    const auto rewards =
        GachaModule->GetBannerRewards(GachaModule->BannerId).Where([&](auto& reward) { return reward->Rarity == odds.rarity; });
    detailIconContainer.SetDatas(rewards.Select([](auto& reward) {
        auto entry = New<DetailIconData>();
        entry->rewardsVO = reward;
        return entry;
    }));
}

void DetailSelectItemUI_TI::OnLoadData() {
    SelectItemUI::OnLoadData();
    SetData(Localized("概率公示"));
    detailTIUIContainer.SetDatas(GetIData<DetailSelectData_TI>()->banner->Odds.Select([](auto& odds) {
        auto entry = New<DetailTIData>();
        entry->rewardOdds = odds;
        return entry;
    }));
}
void DetailSelectItemUI_TD::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto rule = GetIData<DetailSelectData_TD>();
    // The title has a place only in some layouts, so a missing text is passed over. The
    // description is required.
    if (textUI) SetData(rule->title);
    description->ChangeText(rule->description);
}

void BannerDetailUIControl::Open() {
    const auto banner = GachaModule->GetSelectBanner();
    // Without a selected banner everything stays as it was.
    if (!banner) return;
    detailHeader->ChangeText(Format(Localized("{0}详情"), banner->Name));
    bannerDetailUI_TI->OpenEach(List{banner}, [](auto& one, auto& entry) { entry->banner = one; });
    bannerDetailUI_TD->OpenEach(BannerCfg::Instance()->GetDetails(*banner), [&](auto& rule, auto& entry) {
        // Every rule gets the same title, made from the banner's name; only the descriptions
        // differ.
        entry->title = Format(Localized("{0}说明"), banner->Name);
        entry->description = rule;
    });
    // Comes after both lists are filled, so that the window opens at its top.
    scrollRect->VerticalPosition(1);
}
