/*
 * Gives each entry of the pad its action and, for buildings, its lock. A press reaches
 * RightPadItemUI_Button, which either handles the locked case or raises onClick, to which
 * BaseRightPadItemUI has tied Click. Most simple entries are made by the OPENS macro. Building
 * entries hand the button two callbacks, one that works out the lock and one that returns the
 * words CheckLock left in info. The others refresh the player's card, follow the current banner or
 * send save data with a report.
 */
#include "views/hud/RightPadItemUI.h"
#include "animals/AnimalEncyclopediaWindow.h"
#include "config/items/BannerCfg.h"
#include "config/progress/LevelCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "fishing/windows/FishingMainWindow.h"
#include "frame/Visitor.h"
#include "items/StoreWindow.h"
#include "items/shop/ShopWindow.h"
#include "localization/LocalizationManager.h"
#include "modules/BaseModule.h"
#include "online/LCGameSaveData.h"
#include "online/NetModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "save/DataFactory.h"
#include "settings/GameSettingWindow.h"
#include "social/FeedbackWindow.h"
#include "social/FriendWindow.h"
#include "social/mail/AnnouncementWindow.h"
#include "social/ranking/ProductionLeaderboardWindow.h"
#include "tasks/activities/ActivityWindow.h"
#include "tasks/album/AchievementWindow.h"
#include "tasks/pass/BattlePassWindow.h"
#include "tasks/todo/TodoListWindow.h"
#include "town/build/InputControlModule.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Controls.h"
#include "ui/InputTextWindow.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "views/LevelSceneView.h"
#include "views/hud/LevelSceneViewMenu.h"

DESCRIBE(RightPadItemUI_Button, IdUnlockBtn, (onClick));
DESCRIBE(BaseRightPadItemUI, BaseObject, Click);
DESCRIBE(RightPadItemUI_Building, BaseRightPadItemUI, buildingId, autoClose);
DESCRIBE(RightPadItemUI_GuildUI, RightPadItemUI_Building);
DESCRIBE(RightPadItemUI_Order, RightPadItemUI_Building);
DESCRIBE(RightPadItemUI_Trade, RightPadItemUI_Building);
DESCRIBE(RightPadItemUI_Gacha, RightPadItemUI_Building, (bg), (rewardIcon));
DESCRIBE(RightPadItemUI_SendSaveData, BaseRightPadItemUI);
DESCRIBE(RightPadItemUI_PlayerInfo, BaseRightPadItemUI, (playerNameLabel), (levelProgress), (livabilityLabel), (levelLabel));

void RightPadItemUI_Button::OnAwake() {
    IdUnlockBtn::OnAwake();
    AddDynamicClickEvent({this, &RightPadItemUI_Button::OnClick});
}
void RightPadItemUI_Button::OnClick() {
    // A locked entry never reaches onClick, so the entries' own OnClick code need not test the
    // lock.
    if (IsLock()) OnClickUnlockBtn();
    else onClick();
}
void RightPadItemUI_Button::CheckIsLockData(Ref<::CheckIsLockData> value) {
    checkIsLockData = value;
    // The mask is refreshed at once, because the lock data is handed over only after the button
    // exists.
    UpdateIsActiveMask();
}

void BaseRightPadItemUI::OnAwake() {
    BaseObject::OnAwake();
    rightPadItemUIButton = GetComponent<RightPadItemUI_Button>();
    // An entry without this button component stays unconnected here.
    if (rightPadItemUIButton) rightPadItemUIButton->onClick += {this, &BaseRightPadItemUI::Click};
}
void BaseRightPadItemUI::ClosePad() { LevelSceneView::Instance()->ClosePadMode(); }

/// Opens a window; some close the pad.
#define OPENS(Button, Window, ...)                                                                                               \
    DESCRIBE(Button, BaseRightPadItemUI);                                                                                        \
    void Button::OnClick() {                                                                                                     \
        Window::Instance()->Show();                                                                                              \
        __VA_ARGS__;                                                                                                             \
    }
// Each line writes both the description and OnClick. The optional last argument runs after Show,
// so ClosePad() comes once the window has been asked for; without it that place is an empty
// statement.
OPENS(RightPadItemUI_Achievement, AchievementWindow)
OPENS(RightPadItemUI_Activity, ActivityWindow, ClosePad())
OPENS(RightPadItemUI_Announcement, AnnouncementWindow)
OPENS(RightPadItemUI_BattlePass, BattlePassWindow, ClosePad())
OPENS(RightPadItemUI_Feedback, FeedbackWindow)
OPENS(RightPadItemUI_Fishing, FishingMainWindow, ClosePad())
OPENS(RightPadItemUI_Friend, FriendWindow)
OPENS(RightPadItemUI_GameSeting, GameSettingWindow)
OPENS(RightPadItemUI_ProductionLeaderboard, ProductionLeaderboardWindow)
OPENS(RightPadItemUI_Shop, ShopWindow)
OPENS(RightPadItemUI_SportsMeeting, AnimalEncyclopediaWindow)
OPENS(RightPadItemUI_Store, StoreWindow)
OPENS(RightPadItemUI_TodoList, TodoListWindow)

void RightPadItemUI_Feedback::OnAwake() {
    BaseRightPadItemUI::OnAwake();
    // Where there is no contact to write to, the whole entry disappears instead of being locked.
    entity->SetActive(FeedbackContact::IsThere());
}

void RightPadItemUI_Building::OnAwake() {
    BaseRightPadItemUI::OnAwake();
    if (!rightPadItemUIButton) return;
    // The callbacks hold the entry weakly, as the button keeps this object.
    auto lock = New<::CheckIsLockData>();
    lock->checkIsLock = {Weak(this), &RightPadItemUI_Building::CheckLock};
    lock->getLockInfo = {Weak(this), [this] { return info; }};
    rightPadItemUIButton->CheckIsLockData(lock);
}
// Finds the first reason for a lock and keeps its words in info; no words means unlocked. If the
// first row asks for level 5, a player of level 4 without the building reads that level and the
// building's name. At level 5 the entry opens although nothing is built yet, so that a press can
// lead there. A building that is owned but not finished locks it again until one is complete.
bool RightPadItemUI_Building::CheckLock() {
    auto words = Visitor::Localization();
    const string closed = words->CheckLocalization("该功能暂未解锁", "UI_BuildButton_Locked");
    const string building = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingName;
    // Words from the last check must go first, since anything left in info counts as a lock.
    info.clear();
    if (!ObjectStateModule->IsUnlock("BuildButton")) info = closed;
    else if (!PlayerModule->HasBuildingById(buildingId)) {
        // For a building the player lacks, no row means there is no level to name, so the general
        // words are used.
        auto rows = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingId);
        if (rows.IsEmpty()) info = closed;
        else if (PlayerModule->GetLevel() < rows[0]->UnlockLevel)
            info = Format(words->CheckLocalization("该功能需小岛升至{0}级，且建造{1}后解锁", "UI_BuildButton_NeedsLevel"),
                rows[0]->UnlockLevel, building);
    } else if (!PlayerModule->GetBuildingObjectCompleteCount(buildingId))
        info = Format(words->CheckLocalization("建造{0}后解锁", "UI_BuildButton_NeedsBuilding"), building);
    isLock = !info.empty();
    return isLock;
}
void RightPadItemUI_Building::OnClick() {
    // The pad goes first, then the view moves to the building. Entries with autoClose off leave it
    // open.
    if (autoClose) ClosePad();
    InputControlModule->CheckJumpToBuildingObject(buildingId);
}
void RightPadItemUI_Gacha::OnStart() {
    RightPadItemUI_Building::OnStart();
    const string& bannerId = BannerCfg::Instance()->rightPadShowingBanner;
    // Without a configured banner the entry keeps the pictures it was laid out with.
    if (bannerId.empty()) return Log("未在Banner表中配置当前需要展示的许愿背景");
    const auto banner = BannerCfg::Instance()->GetData(bannerId);
    if (bg) {
        bg->sprite = banner->GetBannerInfoBg();
        bg->color = Color();
    }
    if (rewardIcon) rewardIcon->sprite = banner->GetBannerTagBg();
}
/// The fountain waits in ruins until it is mended.
void RightPadItemUI_Gacha::OnClick() {
    // The ruins are the goal only while the player lacks the building and ruins stand on the map.
    // In every other case this acts like an ordinary building entry.
    if (PlayerModule->HasBuildingById(buildingId) || SceneBuildModule->GetCellObjects(BuildingObjectId::FountainRuins).IsEmpty())
        return RightPadItemUI_Building::OnClick();
    if (autoClose) ClosePad();
    InputControlModule->JumpToBuildingObject(BuildingObjectId::FountainRuins);
}
void RightPadItemUI_Trade::OnClick() {
    RightPadItemUI_Building::OnClick();
    InputControlModule->JumpToBuildingObject(BuildingObjectId::Ships);
}

void RightPadItemUI_SendSaveData::OnClick() {
    auto param = New<InputTextParam>();
    param->inputType = InputTextWindowType::UploadBugSaveData;
    // The typed text reaches UploadBugSaveData only through confirmAction; opening the window
    // sends nothing.
    param->tipContent = "Bug描述";
    param->closeWordFiltering = true;
    param->confirmAction = {this, [this](string text) { UploadBugSaveData(text); }};
    InputTextWindow::Instance()->Show(param);
}
// The text is taken by value because the coroutine still exists after its caller has returned.
// Nobody awaits it, so the player learns the result from the message at the end.
Task<> RightPadItemUI_SendSaveData::UploadBugSaveData(string text) {
    auto report = New<LCPlayerBugSaveData>();
    report->BugInfo(text);
    report->WendleGameSystemUserId(NetModule->GetUserWendleGameSystemId());
    // This object lives until the coroutine ends, so it covers both the upload and the closing
    // message, also after an exception.
    const ShortLoadJob waiting(ShortLoadKey::SendPlayerInfoMessage, "上传中...");
    // It becomes true only if TrySave says so. An exception in either step leaves it false, and
    // the player gets the message to try again later.
    bool hasArrived = false;
    try {
        co_await report->SetGameSaveDatas(DataFactory::GetSaveJsonDataMap());
        hasArrived = co_await report->TrySave();
    } catch (const std::exception& problem) { LogError("上传存档失败:{0}", problem.what()); }
    TopMiddleMessage::Show(hasArrived ? "已经收到，谢谢你！" : "暂时联系不上，请稍后再试。");
}

void RightPadItemUI_PlayerInfo::OnEnable() {
    BaseRightPadItemUI::OnEnable();
    // The level table is keyed by text, so the number is converted first. These values are read
    // anew on each enabling, not while the card stays enabled.
    const int level = PlayerModule->GetLevel(), whole = LevelCfg::Instance()->GetData(Text(level))->LevelUpExp;
    if (playerNameLabel) playerNameLabel->ChangeText(PlayerModule->GetPlayerName());
    if (livabilityLabel) livabilityLabel->ChangeText(PlayerModule->GetLivability());
    if (levelLabel) levelLabel->ChangeText(level);
    // With 30 of 120 the bar stands at 0.25. A level whose LevelUpExp is 0 shows a full bar, which
    // also avoids dividing by zero.
    if (levelProgress) levelProgress->Fill(whole > 0 ? PlayerModule->GetExpUIValue() / float(whole) : 1);
}
// Shares the coroutine of the town screen's card, including its handling of a failed request.
void RightPadItemUI_PlayerInfo::OnClick() { LeftTopInfoUI::ShowPlayerInfo(); }
