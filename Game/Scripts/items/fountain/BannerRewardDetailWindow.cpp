/*
 * Shows the reward that GachaModule currently has selected, large and by itself, and reports back
 * to the caller once it is closed. Open wraps that reward in a list of at most one entry, and
 * OnLoadData fills the entry. OnShowing starts the delay that ends in LetClose, and OnClosed hands
 * control back through onShowEnd. The reward must be selected in GachaModule before the window
 * opens, because the param carries only the time and the callback.
 */
#include "items/fountain/BannerRewardDetailWindow.h"
#include "config/items/BannerCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonGraphic.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "items/GachaModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(OneRewardSelectItemUI, SelectItemUI, rarityIcon, livGo, livability, descLabel, animal);
DESCRIBE(OneRewardDetailUI, BaseGameSelectUIAT);
DESCRIBE(BannerRewardDetailUIControl, BaseObject, oneRewardDetailUI);

void OneRewardSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto& reward = *GetIData<OneRewardSelectItemData>()->rewardsVO;
    SetData(reward.GetRewardName(), reward.GetIcon());
    rarityIcon->sprite = GachaModule->GetRarityRollIcon(reward.Rarity);
    // A friend is drawn as an animated figure and the rest as a flat icon, so exactly one of the
    // two is active.
    const bool isFriend = reward.Type == RewardType::Character;
    imageUI->entity->SetActive(!isFriend);
    animal->entity->SetActive(isFriend);
    if (isFriend) {
        animal->skeletonData = SceneUnitCfg::Instance()->GetSceneUnitAni(reward.Parameter);
        animal->startingAnimation = "normal_win";
        animal->Initialize(true);
    }
    // The lookup runs for every reward type. A reward whose Parameter matches no building gets
    // comfort 0, which hides the livability panel just as a building with Livability 0 does.
    const auto house =
        BuildingObject_DataCfg::Instance()->ConfigList().Find([&](auto& row) { return row->BuildingId == reward.Parameter; });
    const int comfort = house ? house->Livability : 0;
    livGo->SetActive(comfort > 0);
    livability->ChangeText(comfort > 0 ? Text(comfort) : string());
    descLabel->ChangeText(reward.Desc);
    descLabel->entity->Parent()->SetActive(!reward.Desc.empty());
}

void BannerRewardDetailUIControl::Open(Ref<BannerRewardDetaiUIParam>) {
    List<Ref<DetailIconData>> shown;
    if (auto reward = GachaModule->GetSelectDetailIconData()) shown.Add(reward);
    oneRewardDetailUI->OpenEach(shown, [](auto& reward, auto& entry) { entry->rewardsVO = reward->rewardsVO; });
}

void BannerRewardDetailWindow::OnShowing(Ref<IUIParam> param) {
    WindowOf::OnShowing(param);
    // One action value serves both calls below, so that the stop finds what an earlier showing has
    // planned. Otherwise, with a showTime of 3 and a reopening after 1 second, the old delay would
    // unlock the new showing after 2.
    const Action<> letClose{Weak(this), &BannerRewardDetailWindow::LetClose};
    ::BehaviorActionModule::Instance()->StopWaitDelay(letClose);
    uiParam = As<BannerRewardDetaiUIParam>(param);
    // Without a param there is no time to wait for, so the window can be closed at once.
    canClose = !uiParam;
    if (uiParam) ::BehaviorActionModule::Instance()->WaitDelay(uiParam->showTime, letClose);
}
void BannerRewardDetailWindow::OnClosed() {
    WindowOf::OnClosed();
    canClose = false;
    // The param is taken out of the field before the call, so onShowEnd runs once per showing and
    // may open the window again without its new param being wiped.
    if (auto param = std::exchange(uiParam, nullptr)) param->onShowEnd();
}
