/*
 * Fills two windows about the town's livability: one lists the buildings that add to it with a
 * total, the other offers ways to get more. The list is built anew from PlayerModule on Open:
 * copies of one building are folded into a row with a count, and the row multiplies that count by
 * LivabilityOf when it loads. The jump buttons share two helpers that tell whether the jump could
 * start, and a window is closed only after a yes, so a refused player keeps it and sees the
 * message.
 */
#include "player/LivabilityWindow.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "player/LivabilityTaskWindow.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "town/build/JumpTo.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"

DESCRIBE(LivabilityItemSelectItemUI, PlaySelectItemUI, livabilityLabel, (jumpToUIBtn), (jumpToFountainBtn), OnClickJumpToUI,
    OnClickJumpToFountain);
DESCRIBE(LivabilityItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(LivabilityUIControl, BaseObject, livabilityItemSelectUI, totalLivLabel, emptyTip, OnClickDetailInfo);
DESCRIBE(LivabilityDetailUIControl, BaseObject, wishBoardBtn, gachaBtn, wishBoardTipLabel, gachaTipLabel, OnClickJumpToUI,
    OnClickLivabilityTaskWindow, OnClickJumpToFountain);

int LivabilityWindow::LivabilityOf(const string& buildingId) {
    // What a friend has found is not known here
    if (buildingId == BuildingObjectId::Museum)
        return ModuleControl::SceneBuildModule->IsFriendMode() ? 0 : ModuleControl::MiniGameModule->GetLivability();
    // Apart from the museum, an id is expected to have a row in this table.
    return BuildingObject_DataCfg::Instance()->GetData(buildingId)->Livability;
}
// The answer tells the caller whether to close its window; on false the message has already been
// shown.
static bool OpenBuildings(const string& tag) {
    const bool mayBuild = ModuleControl::ObjectStateModule->IsUnlock(UnlockId::BuildButton);
    if (mayBuild) LevelSceneView::Instance()->JumpToBuildingUIByTag(tag);
    else TopMiddleMessage::Show("该功能暂未解锁");
    return mayBuild;
}
static bool JumpToFountain() {
    const bool isThere = JumpTo::Building(BuildingObjectId::Fountain);
    if (!isThere) TopMiddleMessage::Show("许愿池暂未修复！");
    return isThere;
}

void LivabilityItemSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto data = GetIData<LivabilityItemSelectData>();
    const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(data->buildingId);
    SetData(data->count > 1 ? ItemCfg::Several(row->BuildingName, data->count) : row->BuildingName, row->GetIcon());
    // Worth of one copy times the copies in the row: three copies at 5 show 15.
    livabilityLabel->ChangeText(LivabilityWindow::LivabilityOf(data->buildingId) * data->count);
}
void LivabilityItemSelectItemUI::OnClickJumpToUI() {
    if (OpenBuildings(BuildingTagId::XinYuan)) LivabilityWindow::Instance()->Close();
}
void LivabilityItemSelectItemUI::OnClickJumpToFountain() {
    if (JumpToFountain()) LivabilityWindow::Instance()->Close();
}

void LivabilityUIControl::Open() {
    List<Ref<LivabilityItemSelectData>> rows;
    for (auto& [uid, counts] : PlayerModule->GetUnlockLivabilityBuildings()) {
        // An entry whose flag is false leaves the id empty and is skipped below, before any table
        // is asked for it.
        const string buildingId = counts ? PlayerModule->GetLinkBuildingId(uid) : string();
        // The larger of the present and the configured worth decides. A museum that now gives 0
        // but has 1 in the table keeps its row and shows 0; a building with 0 in both gets none.
        if (buildingId.empty() || std::max(LivabilityWindow::LivabilityOf(buildingId),
                                      BuildingObject_DataCfg::Instance()->GetData(buildingId)->Livability) < 1)
            continue;
        // A new row starts with a count of 1, so three copies of one building end as one row with
        // 3.
        if (auto same = rows.Find([&](auto& row) { return row->buildingId == buildingId; })) ++same->count;
        else rows.Add(New<LivabilityItemSelectData>())->buildingId = buildingId;
    }
    // The key is the table's worth of a single copy, so four copies at 5 are ranked by 5 and not
    // by 20.
    rows.SortBy([](auto& row) { return BuildingObject_DataCfg::Instance()->GetData(row->buildingId)->Livability; });
    livabilityItemSelectUI->Open(rows);
    emptyTip->SetActive(rows.IsEmpty());
    // The total is PlayerModule's own figure, not a sum of the rows above.
    totalLivLabel->ChangeText(PlayerModule->GetLivability());
}
void LivabilityUIControl::OnClickDetailInfo() {
    AudioModule->PlayEffect(AudioKey::Effect_ClickUIHelp);
    LivabilityDetailWindow::Instance()->Show();
}

void LivabilityDetailUIControl::Open() {
    const auto show = [level = PlayerModule->GetLevel()](const string& buildingId, const Ref<Entity>& button,
                          const Ref<LocalizationLabel>& tip, const char* text, const char* key) {
        auto texts = LocalizationManager::Instance();
        // If the first unlock is at level 8, a player of level 7 sees the tip with 8 and no
        // button; at 8 the button appears with the usual text.
        const int from = BuildingObject_UnlockCfg::Instance()->GetFirstUnlockLevel(buildingId);
        button->SetActive(level >= from);
        tip->ChangeText(level < from ? texts->CheckLocalizationReplace(
                                           "{unlockLevel}级解锁", "UI_Livability_FromLevel", "{unlockLevel}", Text(from))
                                     : texts->CheckLocalization(text, key));
    };
    show(BuildingObjectId::WishBoard, wishBoardBtn, wishBoardTipLabel, "建造心愿建筑", "UI_Livability_WishText");
    show(BuildingObjectId::Fountain, gachaBtn, gachaTipLabel, "获得许愿建筑", "UI_Livability_FountainText");
}
void LivabilityDetailUIControl::OnClickJumpToUI() {
    // LivabilityWindow is not closed when it opens this window, so all windows are closed here and
    // not just this one.
    if (OpenBuildings(BuildingTagId::XinYuan)) Visitor::Window->CloseAll(false);
}
void LivabilityDetailUIControl::OnClickLivabilityTaskWindow() {
    // If the jump to the wish board fails, the build menu is opened at the tag below instead.
    // After a jump that worked, this method closes nothing.
    if (JumpTo::Building(BuildingObjectId::WishBoard)) return LivabilityTaskWindow::Instance()->Show();
    if (OpenBuildings(BuildingTagId::GongNeng)) Visitor::Window->CloseAll(false);
}
void LivabilityDetailUIControl::OnClickJumpToFountain() {
    if (JumpToFountain()) Visitor::Window->CloseAll(false);
}
