/*
 * Tells the player what a new level has unlocked. ShowLevelUP puts an action into the task list's
 * queue, and ShowAfterRewards holds it back until reward windows are done, then shows the window.
 * Opening it makes LevelUpInfoUI collect the news with OfLevel and split them into buildings and
 * products. Closing the window runs the parameter's OnEnd, which clears the untold mark and ends
 * the queued action, so that what waits behind it can go on.
 */
#include "player/LevelUpTipsWindow.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "outings/Outing.h"
#include "player/NextLevelRewardWindow.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TreasureRewardWindow.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"

DESCRIBE(LevelUpTipsSelectData, SelectItemData, icon, name, count, type, voId);
DESCRIBE(LevelUpTipsSelectItemUI, PlaySelectItemUI, (itemCount), (typeLabel));
DESCRIBE(LevelUpTipsSelectUI, BaseGameSelectUIAT);
DESCRIBE(LevelUpInfoUI, BaseObject, levelText, levelUpTipsSelectUI_Building, levelUpTipsSelectUI_Prop, newBuildingPanel,
    newPropPanel, nextLevelBtn, ClickClose, ClickNextLevel);

static LevelUpUnlockType TypeOf(BuildingObjectType type) {
    // Whatever is neither a building nor a farm counts as nature.
    return type == BuildingObjectType::Building ? LevelUpUnlockType::Building
           : type == BuildingObjectType::Farm   ? LevelUpUnlockType::Farm
                                                : LevelUpUnlockType::Nature;
}

List<Ref<LevelUpTipsSelectData>> LevelUpTipsSelectData::OfLevel(int level) {
    List<Ref<LevelUpTipsSelectData>> news;
    const auto add = [&](const string& id, const Ref<Sprite>& icon, const string& name, LevelUpUnlockType type) {
        auto data = news.Add(New<LevelUpTipsSelectData>());
        data->icon = icon;
        data->name = name;
        data->type = type;
        data->voId = id;
    };
    for (auto& row : BuildingObject_UnlockCfg::Instance()->ConfigList()) {
        // Only an exact match counts, so unlocks of lower levels are not repeated. Buildings still
        // marked as coming are held back.
        if (row->UnlockLevel != level || BuildingObjectSceneInfoCfg::Instance()->GetData(row->UnlockBuildingId)->IsComing())
            continue;
        // Several rows for one building become one entry. Three rows take its count from 0 to 2 to
        // 3 and show x3, while a single row stays at 0 and shows no number.
        if (auto known = news.Find([&](auto& data) { return data->voId == row->UnlockBuildingId; })) known->AddNum();
        else if (auto icon = row->GetUnlockIcon())
            add(row->UnlockBuildingId, icon, row->GetUnlockName(),
                TypeOf(BuildingObjectSceneInfoCfg::Instance()->GetData(row->UnlockBuildingId)->BuildingObjectType));
    }
    for (auto& recipe : BuildingObject_CombineCfg::Instance()->ConfigList()) {
        if (recipe->UnlockLevel != level) continue;
        // Checked before the product is asked for, since a recipe without one has no first item to
        // show. It is logged and the rest go on.
        if (recipe->Production.IsEmpty()) LogError("找不到产品配方：{0}", recipe->CombineId);
        else if (auto icon = recipe->GetProductionIcon())
            add(recipe->GetFirstPropsId(), icon, recipe->GetProductionName(), LevelUpUnlockType::Prop);
    }
    return news;
}

void LevelUpTipsSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    // The order must match LevelUpUnlockType, whose value is the index: Farm is 2 and picks the
    // third pair. A new type needs a pair here, too.
    static constexpr std::pair<const char*, const char*> Types[] = {
        {"建筑", "UI_Kind_Building"}, {"自然", "UI_Kind_Nature"}, {"农田", "UI_Kind_Farm"}, {"产物", "UI_Kind_Product"}};
    const auto data = GetIData<LevelUpTipsSelectData>();
    SetData(data->name, data->icon);
    imageUI->entity->localScale = data->type == LevelUpUnlockType::Prop ? Vector3(0.8f, 0.8f, 1) : Vector3(1);
    if (itemCount) itemCount->ChangeText(data->count > 0 ? Format("x{0}", data->count) : string());
    const auto& [type, key] = Types[int(data->type)];
    if (typeLabel) typeLabel->ChangeText(LocalizationManager::Instance()->CheckLocalization(type, key));
}
string LevelUpTipsSelectItemUI::GteInfo() const {
    // voId is an item id for products and a building id otherwise, so the type decides which table
    // is asked.
    const auto data = GetIData<LevelUpTipsSelectData>();
    return data->type == LevelUpUnlockType::Prop ? ItemCfg::Instance()->GetData(data->voId)->Desc
                                                 : BuildingObjectSceneInfoCfg::Instance()->GetData(data->voId)->Desc;
}

void LevelUpInfoUI::Open() {
    // The level is read when the window opens, not when it was queued, so the news are those of
    // the level reached by then.
    const int level = PlayerModule->GetLevel();
    levelText->ChangeText(LocalizationManager::Instance()->CheckLocalizationReplace(
        "升至<color=#FF6A00>{level}</color>级！", "UI_LevelUp_Reached", "{level}", Text(level)));
    const auto news = LevelUpTipsSelectData::OfLevel(level);
    auto buildings = news.Where([](auto& data) { return data->type != LevelUpUnlockType::Prop; });
    // False sorts before true, which moves farms behind buildings and nature.
    buildings.SortBy([](auto& data) { return data->type == LevelUpUnlockType::Farm; });
    const auto products = news.Where([](auto& data) { return data->type == LevelUpUnlockType::Prop; });
    newBuildingPanel->SetActive(!buildings.IsEmpty());
    newPropPanel->SetActive(!products.IsEmpty());
    nextLevelBtn->SetActive(!PlayerModule->IsMaxLevel());
    levelUpTipsSelectUI_Building->Open(buildings);
    levelUpTipsSelectUI_Prop->Open(products);
}
void LevelUpInfoUI::ClickClose() {
    if (LevelUpTipsWindow::Instance()->IsOpen()) LevelUpTipsWindow::Instance()->Close();
}
void LevelUpInfoUI::ClickNextLevel() { NextLevelRewardWindow::Instance()->Show(); }
bool LevelUpInfoUI::CheckOutRange(const Ref<ScrollView>& scroll) {
    // True as soon as the content exceeds the view in one direction; an equal size still fits.
    const Vector2 content = scroll->content->Size(), view = scroll->viewport->Size();
    return content.x > view.x || content.y > view.y;
}

static Task<> ShowAfterRewards(CheckActionEnd end) {
    // What has brought the level often brings rewards, too, one after the other: they are seen first
    const auto isRewarded = [] { return Visitor::Window->IsOpened<TreasureRewardWindow>() || Visitor::Window->HasWaiting(); };
    // Three quiet frames in a row are needed, because the next reward may open a moment after the
    // last one closes. After two quiet frames a reward sets the count back to 0, and three more
    // must follow.
    for (int quiet = 0; quiet < 3; quiet = isRewarded() ? 0 : quiet + 1) co_await NextFrame();
    if (CheckActionList::CheckActionEnd(CheckActionKey::TaskList)) co_return;    // the player has left
    if (!Outing::IsAway()) Visitor::Window->CloseAll(false);                     // elsewhere that would lead him home
    auto param = New<LevelUpTipsWindowParam>();
    // Runs when the window closes. Until then the level stays marked as untold and the queued
    // action stays unfinished.
    param->OnEnd = {nullptr, [end] {
        ModuleControl::ObjectStateModule->UnMark(StateMarkId::LevelUntold);
        end();
    }};
    LevelUpTipsWindow::Instance()->Show(param);
    ModuleControl::AudioModule->PlayEffect(AudioKey::Effect_Upgrade);
}
void LevelUpTipsWindow::ShowLevelUP() {
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [](CheckActionEnd end) { ShowAfterRewards(end); }});
}
