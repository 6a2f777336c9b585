/*
 * Fills a page of the debug menu with commands that change the player's belongings, level, stamina
 * and buffs. Fill builds the entries, partly through the Add methods, and each entry pairs a path,
 * divided by slashes, with an action that runs when it is chosen. Labels and captured numbers come
 * from the moment of filling, while actions work on the state at the time of the click. Items go
 * through Give, which books them as a debug command.
 */
#include "config/minigames/MuseumPuzzleCfg.h"
#include "config/minigames/VitalityCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "devtools/console/GameDebugUI.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/TownHallModule.h"
#include "progress/ObjectStateModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "tasks/DailyActivityModule.h"
#include "ui/InputTextWindow.h"
#include "ui/TopMiddleMessage.h"

/// What the player has, and how far he has come.
struct DebugDropdown_GameItem : BaseDebugDropdown, ModuleControl {
    // Hands over Fill without calling it, so the entries are made when the tool asks for them.
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("游戏内容相关", KeyCode::Keypad7, {this, &DebugDropdown_GameItem::Fill});
    }
    void Fill(Ref<DebugEntries> page);
    void AddBuffs(DebugEntries& page);
    void AddLevels(DebugEntries& page);
    void AddItems(DebugEntries& page);
    void AddStamina(DebugEntries& page);
    void AddPieces();

    static void Give(const string& itemId, int count) { ItemModule->AddItem(itemId, count, CurrencySourceType::GMCommand, ""); }
    void AskNumber(InputTextWindowType type, int most, const Action<int>& confirmed);
};
DESCRIBE(DebugDropdown_GameItem, BaseDebugDropdown);

/// 1, 10, 20 .. 100, 1100, 1200 ..
static int StepOf(int step) { return step == 0 ? 1 : step <= 10 ? step * 10 : step * 100; }

/// More than that, and his row among the players couldn't be stored any more.
void DebugDropdown_GameItem::AskNumber(InputTextWindowType type, int most, const Action<int>& confirmed) {
    auto param = New<InputTextParam>();
    param->inputType = type;
    // Runs when the player confirms, long after AskNumber has returned, so it holds copies of the
    // limit and the action. Text that is no number is refused first, as there would be no value to
    // compare. Both 1 and the limit itself are accepted.
    param->confirmAction = {this, [most, confirmed](const string& text) {
        const auto number = ParseNumber<int>(text);
        if (!number) TopMiddleMessage::Show("请输入数字");
        else if (*number < 1 || *number > most) TopMiddleMessage::Show(Format("请输入数字：1 到 {0}", most));
        else confirmed(*number);
    }};
    InputTextWindow::Instance()->Show(param);
}

void DebugDropdown_GameItem::AddBuffs(DebugEntries& page) {
    for (auto& buff : BuffCfg::Instance()->ConfigList()) {
        // Decides which entries a buff gets. A dynamic one can be stacked at any time, another
        // only be added while inactive, and removal is offered only for active ones. An active
        // dynamic buff thus has two entries.
        const bool isActive = ObjectStateModule->IsUnlock(buff->BuffId);
        const Action<> upgrade{this, [id = buff->BuffId] { BuffModule->UpgradeBuff(id, 1); }};
        if (buff->IsDynamic) page.Add("叠加buff/" + buff->BuffName, upgrade);
        else if (!isActive) page.Add("添加buff/" + buff->BuffName, upgrade);
        if (isActive) page.Add("移除buff/" + buff->BuffName, {this, [id = buff->BuffId] { BuffModule->RemoveBuff(id); }});
    }
}

void DebugDropdown_GameItem::AddLevels(DebugEntries& page) {
    page.Dangerous("等级相关/清空等级经验", {this, [] {
        // Asks for the amount on the click, and leaves the item alone if there is nothing to
        // remove.
        if (const int count = ItemModule->GetItemCount(ItemId::Exp); count > 0) ItemModule->RemoveItem(ItemId::Exp, count);
    }});
    page.Add("等级相关/设置等级/输入等级", {this, [this] {
        AskNumber(InputTextWindowType::SetLevel, 100, {this, [](int level) { PlayerModule->SetLevel(level); }});
    }});
    const int now = PlayerModule->GetLevel();
    // Grows over the loop, so each entry holds the sum of all levels up to its own. From level 7,
    // the first entry adds what 7 needs and leads to 8, the second what 7 and 8 need together and
    // leads to 9.
    int exp = 0;
    for (int step = 1; step <= 21; ++step) {
        // Gives 1, 5, 10 and so on to 100. Without the special case the first would be level 0.
        const int level = step == 1 ? 1 : 5 * (step - 1);
        page.Add(Format("等级相关/设置等级/{0}", level), {this, [level] { PlayerModule->SetLevel(level); }});
        exp += PlayerModule->GetLevelUpNeedExp(now + step - 1);
        page.Add(Format("等级相关/提升至等级/{0}", now + step), {this, [exp] { PlayerModule->AddExp(exp); }});
    }
    // Powers of two, from 2 to 524,288.
    for (int step = 1; step <= 19; ++step)
        page.Add(Format("增加经验值/{0}", 1 << step), {this, [exp = 1 << step] { PlayerModule->AddExp(exp); }});
    for (int points = 20; points <= 180; points += 20)
        page.Add(Format("增加每日活跃度/{0}", points), {this, [points] { DailyActivityModule->AddDailyAward(points); }});
}

void DebugDropdown_GameItem::AddItems(DebugEntries& page) {
    for (auto& item : ItemCfg::Instance()->ConfigList()) {
        const string path = "道具/添加道具/" + item->Name + "/";
        // Ends at 1500: the steps go from 1 through the tens to 100, then from 1100 on in
        // hundreds.
        for (int step = 0; step < 16; ++step)
            page.Add(
                Format("{0}{1}个", path, StepOf(step)), {this, [id = item->ItemId, count = StepOf(step)] { Give(id, count); }});
        // The id is copied into both actions, as the inner one runs only after the window has been
        // confirmed.
        page.Add(path + "自定义数量", {this, [this, id = item->ItemId] {
            AskNumber(InputTextWindowType::AddItem, 1'000'000, {this, [id](int count) { Give(id, count); }});
        }});
    }
    for (auto& held : SLGModule->GetItems()) {
        const string id = held->ItemId, path = "道具/移除道具/" + ItemModule->GetItemName(id) + "/";
        page.Add(path + "移除所有", {this, [id] { ItemModule->RemoveAllItem(id); }});
        for (int step = 0; step <= 20; ++step) {
            // Never more than the player has. With 25 held, the entries are 1, 10, 20 and 25.
            const int rest = std::min(StepOf(step), held->Count);
            page.Add(Format("{0}移除至{1}个", path, rest), {this, [id, rest] {
                // Counts again on the click, since the stock may have changed after the page was
                // filled. If no more than the chosen rest is left, nothing happens.
                if (const int extra = ItemModule->GetItemCount(id) - rest; extra > 0) ItemModule->RemoveItem(id, extra);
            }});
            // All further steps would be cut to the same number and add the same entry again.
            if (rest == held->Count) break;
        }
    }
}

void DebugDropdown_GameItem::AddStamina(DebugEntries& page) {
    for (int count = 1; count <= 10; ++count)
        for (auto& game : VitalityCfg::Instance()->ConfigList()) {
            page.Add(Format("体力/增加体力/{0}/{1}", game->GameName, count),
                {this, [id = game->GameId, count] { BuiltInGameModule->RecoverVITByConst(id, count); }});
            page.Add(Format("体力/扣除体力/{0}/{1}", game->GameName, count),
                {this, [id = game->GameId, count] { BuiltInGameModule->ReduceVITByConst(id, count, true); }});
            // Not all games have an item that restores stamina, and without one there is no id to
            // give.
            if (game->RecoverItem)
                page.Add(Format("体力/添加道具/{0}/{1}", game->VitalityName, count),
                    {this, [id = game->RecoverItem->ItemId, count] { Give(id, count); }});
        }
}

void DebugDropdown_GameItem::AddPieces() {
    int puzzles = 0, pieces = 0;
    for (auto& puzzle : MuseumPuzzleCfg::Instance()->ConfigList()) {
        for (auto& id : puzzle->PuzzleItems) Give(id, 1);
        // Adds one only for a puzzle that has pieces, so empty ones don't appear in the count.
        puzzles += !puzzle->PuzzleItems.IsEmpty();
        pieces += puzzle->PuzzleItems.Count();
    }
    Log("已添加 {0} 种化石的 {1} 个碎片", puzzles, pieces);
}

void DebugDropdown_GameItem::Fill(Ref<DebugEntries> page) {
    AddBuffs(*page);
    page->Dangerous("清除运动会段位", {this, [] { AnimalSportsMeetingModule->ResetRankType(); }});
    page->Dangerous("清除镇公所数据", {this, [] { TownHallModule->ClearAllData(); }});
    AddLevels(*page);
    AddItems(*page);
    page->Add("无限加速", {this, [] { SLGModule->SetIsUnlimitedJumpTime(true); }});
    page->Add("获得钻石", {this, [] { Give(ItemId::Diamond, 10000); }});
    page->Add("充值", {this, [] {
        // One entry for 10,000 of each currency and card that wishing and its exchange use, and
        // more besides.
        for (auto* id : {ItemId::Diamond, ItemId::Shell, ItemId::Coin, ItemId::BuildingCard, ItemId::CharacterCard})
            Give(id, 10000);
    }});
    for (auto& building : BuildingObjectSceneInfoCfg::Instance()->ConfigList())
        page->Add(Format("获得建筑物/{0}/{1}", building->TagData()->BuildingTagName, building->BuildingName),
            {this, [id = building->BuildingId] { PlayerModule->AddBuildingObjectToStorage(id); }});
    AddStamina(*page);
    // These items are in the general list too. Here they are picked out by type, with every count
    // from 1 to 10.
    for (auto& item : ItemCfg::Instance()->ConfigList())
        if (ItemCfg::IsItemType(item->ItemType, ItemType::TimeLimited))
            for (int count = 1; count <= 10; ++count)
                page->Add(
                    Format("添加限时道具/{0}/{1}个", item->Name, count), {this, [id = item->ItemId, count] { Give(id, count); }});
    page->Add("刷新道具过期状态", {this, [] { ItemModule->ResetExpiredItems(); }});
    page->Add("获得所有化石碎片各一个", {this, &DebugDropdown_GameItem::AddPieces});
    for (int comfort = 200; comfort <= 2000; comfort += 200) {
        page->Add(Format("临时宜居度/增加/{0}", comfort), {this, [comfort] { PlayerModule->AddLivabilityCache(comfort); }});
        // Uses the same method as the entry above it, with the sign turned.
        page->Add(Format("临时宜居度/减少/{0}", comfort), {this, [comfort] { PlayerModule->AddLivabilityCache(-comfort); }});
    }
}
