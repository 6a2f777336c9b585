/*
 * Opens the windows of the game one after another and compares what can be seen or read in them,
 * to find anything left over from an earlier use. Contents supplies two differing parameters per
 * window, Windows picks the classes that can be opened for the current player, and Open and Show
 * bring them up. Look turns a window into a list of text lines, which ExpectSame compares. Each
 * test first calls SettleIn, which leaves the friend signed in, and then EnterTown, which changes
 * to the player and prepares the town, animals and fishing that the contents refer to.
 */
#include "Tests/OnlineGame.h"
#include "Tests/Shots.h"
#include "Tests/Town.h"
#include "animals/AnimalCultivateAttributeDetailWindow.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalInfoLevelUpWindow.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "animals/AnimalStoryWindow.h"
#include "animals/FavorabilityLevelUpWindow.h"
#include "config/animals/AnimalInfoCfg.h"
#include "config/minigames/ExpeditionCfg.h"
#include "config/minigames/MuseumPuzzleCfg.h"
#include "config/tasks/AchievementCfg.h"
#include "fishing/FishingModule.h"
#include "fishing/tank/FishingPoolWindow.h"
#include "fishing/windows/FishingCatalogWindow.h"
#include "fishing/windows/FishingEquipmentWindow.h"
#include "fishing/windows/FishingStorageWindow.h"
#include "frame/TumbroLevelManager.h"
#include "guild/GuildInfoWindow.h"
#include "guild/GuildItemInfo.h"
#include "guild/GuildModule.h"
#include "input/Input.h"
#include "items/BuffInstituteWindow.h"
#include "items/DetailItemWindow.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemCountWindow.h"
#include "items/ItemInfoWindow.h"
#include "items/ItemModule.h"
#include "items/JumpTimeWindow.h"
#include "items/PropAlertWindow.h"
#include "items/RequiredItemWindow.h"
#include "items/SelectPackWindow.h"
#include "items/StoreWindow.h"
#include "items/fountain/GachaCGScene.h"
#include "items/shop/BaseShopItemDetailWindow.h"
#include "items/shop/ShopWindow.h"
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeGameEndWindow.h"
#include "minigames/match/MatchThreeGameSettingWindows.h"
#include "minigames/match/MatchThreeGameWindow.h"
#include "minigames/match/MatchThreeRound.h"
#include "minigames/match/MatchThreeStartGameDataPrefab.h"
#include "minigames/museum/MuseumShopWindow.h"
#include "minigames/museum/PuzzleMiniGameWindow.h"
#include "minigames/walks/ExpeditionGoalsWindow.h"
#include "outings/VitalityWindow.h"
#include "online/LCUserData.h"
#include "player/PlayerModule.h"
#include "player/profile/OtherPlayerWindow.h"
#include "player/profile/PlayerInfoItemSourceWindow.h"
#include "production/views/TownHallWindow.h"
#include "progress/TreasureRewardWindow.h"
#include "progress/UniqueRandomPackWindow.h"
#include "progress/UnlockFunctionTipWindow.h"
#include "progress/UnlockNewNPCWindow.h"
#include "progress/tutorial/TutorialPages.h"
#include "scene/RestWindow.h"
#include "social/FriendModule.h"
#include "social/chat/ChatWindow.h"
#include "story/TextCGWindow.h"
#include "story/dialogue/DialogueCGWindow.h"
#include "story/dialogue/DialogueWindow.h"
#include "tasks/AchievementModule.h"
#include "tasks/album/AchievementInfoWindow.h"
#include "text/Label.h"
#include "town/build/CleanObstacleWindow.h"
#include "town/build/ui/BuildSkinUI.h"
#include "town/build/ui/BuildingLevelUpTipsWindow.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/designs/LandscapingInfoWindow.h"
#include "town/designs/LandscapingModule.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokTweener.h"
#include "ui/AlertWindow.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"
#include "ui/InGameTipsWindow.h"
#include "ui/InputTextWindow.h"
#include "ui/LogicManager.h"
#include "ui/WindowManager.h"
#include "util/CheckActionList.h"
#include "views/LevelSceneView.h"
#include <regex>

namespace {
/// What a window is opened with: two contents that differ.
using Content = std::function<Ref<IUIParam>(bool isFirst)>;
// Wraps a filler in a factory that makes a new P at each call, so no opening sees a parameter that
// an earlier window has changed. The filler is captured by value because the factory outlives this
// call.
template <class P, class F> Content With(F fill) {
    return [fill](bool isFirst) {
        auto param = New<P>();
        fill(*param, isFirst);
        return Ref<IUIParam>(param);
    };
}
// Shorthand for a parameter in which one string field is all that differs.
template <class P> Content Wants(string P::* field, const char* one, const char* other) {
    return With<P>([=](P& p, bool isFirst) { p.*field = isFirst ? one : other; });
}
// The first content has three kinds of things and the second only one of them. A row that a window
// forgets to remove therefore shows up when the second follows the first.
List<Ref<ItemCount>> Things(bool isFirst) {
    List<Ref<ItemCount>> things{ItemCount::Of("1101", 3)};
    if (isFirst) things.AddRange(List{ItemCount::Of("5001", 50), ItemCount::Of("5105", 2)});
    return things;
}

// The keys are class names, not template names. The map is built once, but its factories run at
// each opening, so what they ask of the modules belongs to the player who is signed in at that
// moment.
const std::map<string, Content>& Contents() {
    static const std::map<string, Content> known{
        {"AchievementInfoWindow", With<AchievementInfoUIParam>([](auto& p, bool isFirst) {
        // Takes the first two rows of the configuration, which must therefore have at least two.
        p.achievementId = AchievementCfg::Instance()->ConfigList()[isFirst ? 0 : 1]->AchievementId;
        p.tagGroupId = ModuleControl::AchievementModule->GetTagGroupIdByAchievementId(p.achievementId);
    })},
        {"AlertWindow", With<AlertUIParam>([](auto& p, bool isFirst) {
        p.content = isFirst ? "一" : "二";
        // The button text, action and tip key are set in the first content only. The second leaves
        // the defaults, so a window that does not reset them is noticed.
        if (isFirst) p.confirmAction = {nullptr, [] {}}, p.confirmLabelText = "好呀", p.tipKey = "Any";
    })},
        {"AnimalCultivateAttributeDetailWindow", With<AnimalCultivateAttributeDetailUIParam>([](auto& p, bool isFirst) {
        p.unitId = "XiaoHu";
        p.animData = ModuleControl::AnimalModule->GetAnimalData("XiaoHu");
        p.attributeType = isFirst ? AnimalAttributeType::Power : AnimalAttributeType::Produce;
    })},
        {"AnimalGroupSelectWindow", With<AnimalGroupSelectWindowParam>([](auto& p, bool isFirst) {
        p.selectCount = isFirst ? 1 : 2;
        p.unitList = {"XiaoHu", "TanTan", "MuXu"};
        if (isFirst) p.groupUnitList = {"XiaoHu"};
    })},
        {"AnimalInfoLevelUpWindow", With<AnimalInfoLevelUpParam>([](auto& p, bool isFirst) {
        p.levelUpType = AnimalLevelUpType::Level;
        p.animalData = ModuleControl::AnimalModule->GetAnimalData(isFirst ? "XiaoHu" : "TanTan");
        p.lastLevel = 0;
    })},
        {"AnimalInfoWindow", Wants(&AnimalInfoWindowParam::unitId, "XiaoHu", "TanTan")},
        {"AnimalStoryWindow", With<AnimalStoryUIParam>([](auto& p, bool isFirst) {
        p.storyId = isFirst ? "ST_XiaoHu" : "ST_TanTan";
        // The bool becomes an index: 1 for the first content, 0 for the second.
        p.storyIndex = isFirst;
    })},
        {"BaseShopItemDetailWindow", With<BaseShopItemDetailUIParam>([](auto& p, bool isFirst) {
        p.shopItemId = isFirst ? "Diamond_60" : "Start_1";
        p.buyMaxCount = isFirst ? 1 : 9;
        p.showSlider = !isFirst;
    })},
        {"BuffInstituteDetailWindow",
            With<BuffInstituteDetailUIParam>([](auto& p, bool isFirst) { p.buffId = {isFirst ? "Lab_Farm" : "Lab_Oven"}; })},
        {"BuildSkinSelectWindow", With<BuildSkinSelectWindowData>([](auto& p, bool isFirst) {
        // Looks up buildings that stand in the town, so the town has to be built before this
        // factory runs; EnterTown waits for that.
        p.BuildingCellObject = ModuleControl::SceneBuildModule->GetCellObjectByUId(isFirst ? "1" : "2");
    })},
        {"BuildingLevelUpTipsWindow", With<BuildingLevelUpTipsParam>([](auto& p, bool isFirst) {
        p.buildingId = isFirst ? "2021" : "2010";
        p.lastLevel = 1;
        p.currentLevel = 2;
        if (isFirst) p.lastAdditionalDesc = "一", p.currentAdditionalDesc = "二";
    })},
        {"ChatWindow", Wants(&ChatOpenParam::channelId, "IsLand", "Guild")},
        {"CleanObstacleWindow", With<CleanObstacleParam>([](auto& p, bool isFirst) {
        p.title = isFirst ? "废墟" : "钟楼";
        p.content = p.title;
        p.itemCounts = Things(isFirst);
        p.isClean = isFirst;
        p.needTime = isFirst ? 60 : 0;
        // Here the second content is the one with extras, so a window that only ever adds its
        // livability and reward parts is tested the other way round.
        if (!isFirst) p.needLivability = 70, p.rewards = Things(true);
    })},
        {"DetailItemWindow", Wants(&DetailItemUIParam::needPropId, "1101", "5105")},
        {"DialogueCGWindow",
            With<DialogueCGWindowParam>([](auto& p, bool isFirst) { p.Ids = {isFirst ? "Click_Tumbro_1" : "Click_Tumbro_3"}; })},
        {"DialogueWindow",
            [](bool isFirst) { return Ref<IUIParam>(OpenDialogueData::Of(isFirst ? "Click_Tumbro_1" : "Click_Tumbro_3", {})); }},
        {"ExpeditionGoalsWindow", With<ExpeditionGoalsParamData>([](auto& p, bool isFirst) {
        p.LevelId = isFirst ? "1" : "4";
        p.statLevel = {true, isFirst, false};
    })},
        {"FishingCatalogDetailWindow", Wants(&FishingCatalogDetailParam::fishId, "Fish_1101", "Fish_1202")},
        {"FishingPoolSellWindow", With<FishingCountSelectParam>([](auto& p, bool isFirst) {
        p.fishId = isFirst ? "Fish_1101" : "Fish_1104";
        p.count = isFirst ? 9 : 1;
    })},
        {"FavorabilityLevelUpWindow", With<FavorabilityLevelUpParam>([](auto& p, bool isFirst) {
        p.npcUnit = isFirst ? "XiaoHu" : "TanTan";
        p.isNpcLevelUp = isFirst;
        p.level = 1;
    })},
        {"FishingEquipmentWindow", With<FishingEquipmentParam>([](auto& p, bool isFirst) {
        p.equiementType = isFirst ? FishingEquipmentType::Rod : FishingEquipmentType::Prop;
    })},
        {"FishingStorageCountSelectWindow", With<FishingCountSelectParam>([](auto& p, bool isFirst) {
        p.fishId = isFirst ? "Fish_1101" : "Fish_1104";
        p.count = isFirst ? 9 : 2;
    })},
        {"GachaCGWindow", Wants(&GachaCGUIParam::bannerId, "Wish_House", "Wish_Friend")},
        {"GuildInfoWindow", With<GuildUnJoinInfoParam>([](auto& p, bool isFirst) {
        p.guildInfo = New<GuildItemInfo>();
        p.guildInfo->guildName = isFirst ? "栗子会" : "蜗牛社";
        p.guildInfo->guildLabel = isFirst ? "GT1;GT3" : "GT2";
        p.guildInfo->isNeedPermission = isFirst;
    })},
        {"InGameTipsWindow", With<InGameTipsOpenData>([](auto&, bool) {})},
        {"InputContentWindow", With<InputContentParam>([](auto& p, bool isFirst) {
        p.inputType = isFirst ? InputTextWindowType::Signature : InputTextWindowType::GuildDesc;
        p.content = isFirst ? "风很轻" : "";
        p.maxLimit = isFirst ? 30 : 500;
    })},
        {"InputTextWindow", With<InputTextParam>([](auto& p, bool isFirst) {
        p.inputType = isFirst ? InputTextWindowType::Rename : InputTextWindowType::Report;
        p.content = isFirst ? "栗子" : "";
        p.hideCancelButton = isFirst;
        p.downTip = isFirst ? "短一点" : "";
    })},
        {"ItemConversionWindow", With<ItemConversionUIParam>([](auto& p, bool isFirst) {
        p.conversionItemId = "5006";
        p.targetItems = {ItemCount::Of(isFirst ? "5002" : "5001", 12)};
        p.useSlider = isFirst;
        p.sliderMaxCount = 20;
    })},
        {"ItemCountSelectWindow", With<ItemCountSelectOpenData>([](auto& p, bool isFirst) {
        p.itemId = isFirst ? "1101" : "5201";
        p.maxCount = isFirst ? 9 : 2;
        p.type = isFirst ? ItemCountSelectType::Sell : ItemCountSelectType::Self;
    })},
        {"ItemInfoWindow", Wants(&ItemInfoWindowParam::itemId, "1101", "5105")},
        {"JumpTimeWindow", With<JumpTimeWindowParam>([](auto& p, bool isFirst) {
        p.jumpTarget = isFirst ? "面包" : "小麦";
        // The window refers to a running countdown, so one is made in the window container. The
        // parameter holds it only weakly; its place in the container is what keeps it.
        const auto panel =
            Instantiate(New<Entity>("Panel"), Visitor::Window->GetContainer())->AddComponent<JumpTimeCountdownUI>();
        p.panel = Weak(panel);
        panel->remainderTimeMax = 6000;
        // Of the 6000 set above, 3000 leave one half and 900 leave 15 percent, so the two contents
        // differ in any display of the share.
        panel->SetTimeRemainderTime(isFirst ? 3000 : 900);
        p.jumpStepType = isFirst ? JumpStepType::Production : JumpStepType::Build;
    })},
        {"LandscapingInfoWindow", With<LandscapingInfoWindowParam>([](auto& p, bool isFirst) {
        auto& designs = ModuleControl::LandscapingModule->GetMyLandscapingData();
        // Fills the player's own list up to two designs and adds nothing if he already has them,
        // so repeated openings do not make it grow.
        while (designs.Count() < 2) {
            auto design = designs.Add(New<LandscapingData>());
            // The design is already in the list when it is named, so the count includes it: an
            // empty list gets 布景1 and then 布景2.
            design->landscapingUId = design->landscapingName = Format("布景{0}", designs.Count());
            design->buildingSaveData = New<BuildingSaveData>();
        }
        // The bool is the index again, so the first content shows the second design and the other
        // one the first.
        p.landscapingId = designs[isFirst]->landscapingUId;
    })},
        {"MatchThreeGameEndWindow", With<MatchThreeGameEndParamData>([](auto& p, bool isFirst) {
        p.isSuccess = isFirst;
        p.levelId = isFirst ? "1" : "4";
        p.demandScore = 1000;
        // With 1000 demanded, 1500 is a win and 700 a defeat, in keeping with isSuccess.
        p.score = isFirst ? 1500 : 700;
        p.starLevel = isFirst ? 2 : 0;
        p.starStates = {isFirst, isFirst, false};
        p.typeScores = {400, 300, 200, 100};
        if (isFirst) p.rewardedItems = Things(true);
    })},
        {"MatchThreeGameSettingWindows", With<MatchThreeGameSettingParamData>([](auto& p, bool isFirst) {
        p.targetScore = 1000;
        p.score = isFirst ? 120 : 30;
    })},
        {"MatchThreeGameWindow", With<MatchThreeGameParam>([](auto& p, bool isFirst) {
        // The assignment inside the call also stores the level in MiniGameModule, so the module
        // and the round agree on it before the window opens. The row that is found supplies the
        // grid, the steps and the score for Start.
        const auto walk = ExpeditionLevelCfg::RowOf(ModuleControl::MiniGameModule->LevelIdCache = isFirst ? "1" : "4");
        p.round = New<MatchThreeRound>();
        p.round->Start(walk->GetDataPrefab()->GetStartGridDatas(), {20, 20, 20, 20}, walk->StepCount, walk->DemandIntegral, 7);
    })},
        {"MuseumSellCountSelectWindow", With<MuseumSellCountSelectOpenData>([](auto& p, bool isFirst) {
        p.thing = New<MuseumSellItemData>();
        p.thing->sellId = isFirst ? "5601" : "10001";
        p.thing->count = isFirst ? 5 : 2;
        p.thing->unitPrice = isFirst ? 10 : 8;
    })},
        {"PuzzleMiniGameWindow", With<PuzzleMiniGameData>([](auto& p, bool isFirst) {
        p.vo = MuseumPuzzleCfg::Instance()->GetData(isFirst ? "MP1" : "MP2");
    })},
        {"OtherPlayerWindow", With<OtherPlayerData>([](auto& p, bool isFirst) {
        p.playerId = isFirst ? "one" : "other";
        // The user data is filled in by hand under the same id as playerId, so the two players
        // shown need no accounts of their own.
        p.userData = New<LCUserData>();
        p.userData->WendleGameSystemId(p.playerId);
        p.userData->PlayerName(isFirst ? "麦穗" : "贝壳");
        p.userData->UIDNumber(isFirst ? "170" : "280");
    })},
        {"PlayerInfoItemSourceWindow", With<PlayerInfoItemSourceUIParam>([](auto& p, bool isFirst) {
        p.sourceType = isFirst ? PlayerInfoItemSourceType::Sticker : PlayerInfoItemSourceType::Background;
        p.itemId = isFirst ? "ST02" : "BG2";
    })},
        {"PropAlertWindow", With<PropAlertParam>([](auto& p, bool isFirst) {
        p.title = isFirst ? "扩建" : "修理";
        p.content = p.title;
        p.itemCounts = Things(isFirst);
    })},
        {"RepairBridgesWindow", With<CleanObstacleParam>([](auto& p, bool isFirst) {
        p.title = isFirst ? "断桥" : "旧桥";
        p.itemCounts = Things(isFirst);
        p.needLivability = isFirst ? 20 : 70;
    })},
        {"RequiredItemWindow", With<RequiredItemOpenData>([](auto& p, bool isFirst) { p.needProp = Things(isFirst); })},
        {"RestWindow", With<RestWindowUIParam>([](auto& p, bool isFirst) {
        p.isToDay = isFirst;
        if (isFirst) p.rewards = Things(true);
    })},
        {"SelectPackWindow", With<SelectPackUIParam>([](auto& p, bool) { p.packId = "5502"; })},
        {"ShopWindow", Wants(&ShopParam::shopType, "Item", "Diamond")},
        {"StoreWindow", With<StoreWindowParam>([](auto& p, bool isFirst) {
        p.propTagUIType = isFirst ? PropTagUIType::Package : PropTagUIType::Product;
    })},
        {"TextCGWindow", With<TextCGParam>([](auto& p, bool isFirst) { p.cgId = {isFirst ? "很久以前" : "后来呢"}; })},
        {"TownHallBuildingInfoWindow", Wants(&TownHallBuildingInfoWindowParam::buildingId, "2021", "2022")},
        {"TreasureRewardWindow", With<TreasureRewardParam>([](auto& p, bool isFirst) { p.rewards = Things(isFirst); })},
        {"TutorialPageSummaryWindow", With<TutorialPageSummaryUIParam>([](auto& p, bool isFirst) {
        // Two pages come first and a single one after them, so a page that was not cleared would
        // remain visible.
        for (auto* id : isFirst ? std::vector{"Fishing", "Rest"} : std::vector{"Custom"})
            p.tutorials.Add(New<TutorialPageValue>())->tutorialId = id;
    })},
        {"TutorialPageWindow", Wants(&TutorialPageParam::tutorialId, "Fishing", "Rest")},
        {"UniqueRandomPackWindow", With<UniqueRandomPackUIParam>([](auto& p, bool isFirst) {
        p.itemId = "5503";
        p.count = isFirst ? 1 : 4;
    })},
        {"UnlockFunctionTipWindow", With<UnlockFunctionTipUIParam>([](auto& p, bool isFirst) {
        p.funcName = isFirst ? "订单" : "公会";
        p.funcDesc = isFirst ? "送一送" : "";
    })},
        {"UnlockNewNPCWindow", With<UnlockNewNPCParam>([](auto& p, bool isFirst) {
        p.npcId = isFirst ? List<string>{"XiaoHu", "MuXu"} : List<string>{"TanTan"};
    })},
        {"VitalityWindow", Wants(&VITParam::gameId, "Sport", "Fishing")},
    };
    return known;
}

/// All that can be seen of a window, in no order: what it is, where, and how it is coloured. What moves for ever may be anywhere.
struct Sight {
    // Starts practically without bounds. Each mask on the way down replaces it with its own rect,
    // so the nearest mask counts.
    Rect room;    // what no mask hides
    float alpha = 1;
    bool moves = false;
};
// The sight is passed by value: what an object changes in it reaches its children but not its
// siblings. An inactive object ends the walk for everything below it.
void Look(const Ref<Entity>& entity, Sight sight, List<string>& seen) {
    if (!entity->IsActive()) return;
    if (auto group = entity->GetComponent<Group>()) sight.alpha *= group->alpha;
    const Rect own = entity->rect->WorldRect();
    if (auto mask = entity->GetComponent<Mask>(); mask && mask->Enabled()) sight.room = own;
    // A tween that repeats marks the object and all its descendants as moving, and their lines are
    // then written without a place. Otherwise two looks at different moments would never agree.
    sight.moves |= entity->GetComponents<VokTweener>().Any(
        [](auto& one) { return one->Enabled() && one->style != VokTweener::Style::Once; });
    const auto note = [&](const string& what, Color color) {
        // Only the centre decides whether something is in the room, so an object that is cut by a
        // mask still counts while its middle is visible.
        const Vector2 at = own.Center();
        if (color.a * sight.alpha < 0.05f || !sight.room.Contains(at)) return;
        // Places are rounded to steps of 4 units so that tiny shifts do not matter: a centre at
        // 408, 203 is written as 102,51. The opacity is likewise kept to one decimal, 0.81
        // becoming 0.8.
        const string place = sight.moves ? "" : Format(" at {0},{1}", RoundToInt(at.x / 4), RoundToInt(at.y / 4));
        seen.Add(what + place + " " + color.WithAlpha(std::round(color.a * sight.alpha * 10) / 10).ToHex());
    };
    if (auto text = entity->GetComponent<SdfText>(); text && text->Enabled() && !text->text.empty()) {
        // Time goes on between two looks, so numbers before a unit of time are replaced: 3分20秒
        // becomes #分#秒 and 45s becomes #s. A plain count such as x20 stays and is still compared.
        static const std::regex time("[0-9]+(?=时|分|秒|s$)");
        note(std::regex_replace(text->text, time, "#"), text->color);
    }
    if (auto image = entity->GetComponent<Image>(); image && image->Enabled() && image->sprite)
        note(image->sprite->path, image->color);
    // The children are visited even if the object itself gave no line, since they have centres,
    // texts and pictures of their own.
    for (auto& child : entity->Children()) Look(child, sight, seen);
}
List<string> Look(const Ref<VokWindow>& window) {
    List<string> seen;
    // The first rect reaches a million units each way, so nothing is left out until a mask narrows
    // it. A window without an asset gives an empty list.
    if (window->Asset()) Look(window->Asset(), {Rect{-1e6f, -1e6f, 2e6f, 2e6f}}, seen);
    return seen;
}
/// What can be read in it.
List<string> Words(const Ref<Entity>& root) {
    // Unlike Look, this pays no heed to colour, place or masks: a text of the last player counts
    // even where it is too faint or lies outside the visible part.
    List<string> words;
    for (auto& text : root->FindComponents<SdfText>())
        if (text->Enabled() && !text->text.empty()) words.AddOnce(text->text);
    return words;
}

/// What is seen differs each time, or ends by itself.
const std::set<string> ByChance{"GuildSearchWindow"}, Short{"InGameTipsWindow", "RestWindow", "UnlockFunctionTipWindow"};
/// Nothing to show yet.
const std::set<string> Empty{"CGVideoWindow", "DynamicComicsWindow"};

struct EveryWindow : Online {
    void EnterTown(const string& name) {
        Change(name);
        SetLevel(20);
        CheckActionList::AddAction(
            CheckActionKey::TaskList, {nullptr, [](CheckActionEnd) {}}, false);    // nobody talks in between
        Visitor::Level()->LoadScene(TumbroLevelManager::Town);
        // Both conditions are needed: the contents ask for buildings by their id, and these can be
        // looked up only when the town stands.
        ASSERT_TRUE(Wait([] { return Visitor::View->IsCurrentView<LevelSceneView>() && Town::IsBuilt(); }));
        Play(5);
        // These are the animals that Contents names; their data is asked for when the windows
        // open.
        for (auto* id : {"XiaoHu", "TanTan", "MuXu"}) AnimalModule->UnlockAnimal(id);
        FishingModule->GetOrCreateScene();    // whoever looks at his gear has been at sea
        Play(1);
        // Clears away whatever opened on arrival, so that the first window under test does not lie
        // among others.
        Close();
    }
    /// He has a friend, a guild and a name of his own.
    void SettleIn(const string& name, const string& friendName) {
        // Both accounts must exist before the exchange starts, because each side needs the id of
        // the other. The ids are read while their owner is signed in: first the friend's, then the
        // player's own, with which the friend finally accepts.
        for (auto& player : {friendName, name}) SignUp(player);
        Change(friendName);
        OwnServices::Get(PlayerModule->SetPlayerName("蜜桃"));
        const string other = NetModule->GetUserWendleGameSystemId();
        Change(name);
        OwnServices::Get(PlayerModule->SetPlayerName("老栗子"));
        OwnServices::Get(FriendModule->RequestAddFriend(other));
        const string own = NetModule->GetUserWendleGameSystemId();
        auto guild = New<GuildItemInfo>();
        guild->guildName = "蜗牛旧友";
        guild->guildLabel = "GT1";
        OwnServices::Get(GuildModule->CreateGuild(guild));
        // Checked while this player is still the current one; after the change below it would ask
        // about the friend's data.
        EXPECT_TRUE(IsSaved());
        Change(friendName);
        OwnServices::Get(FriendModule->AcceptFriendRequest(own));
        EXPECT_TRUE(IsSaved());
    }

    // Finds the template by the class name, with a suffix for the two whose template is called
    // differently, such as AnimalInfoLevelUpWindowV2. The result is null if the class cannot be
    // made or has no template, and Windows leaves such classes out.
    static Ref<VokWindow> Window(const Class& type) {
        string path = type.name;
        if (path == "AnimalInfoLevelUpWindow") path += "V2";
        if (path == "FavorabilityLevelUpWindow") path += "_V3";
        path = VokWindow::PathOf(path);
        return type.make && FindFile(path, ".xml") ? As<VokWindow>(Core::ScreenOf(type.name, path, type.make)) : nullptr;
    }
    /// All that can open. Whoever adds a window that needs to be told something adds two contents for it above.
    static List<const Class*> Windows() {
        return Class::Of<VokWindow>().Subclasses().Where([](auto* type) {
            auto window = Window(*type);
            // The guild window is only listed for a member of a guild. The list thus depends on
            // who is signed in and has to be asked for after EnterTown.
            if (!window || Empty.contains(type->name) || (type->name == "GuildMainWindow" && !GuildModule->IsJoinGuild()))
                return false;
            const bool isTold = !window->NeedsParam() || Contents().contains(type->name);
            // A window that needs a parameter and has no entry fails the test here but is left out
            // of the list, so the others are still examined.
            EXPECT_TRUE(isTold) << type->name << " has no contents here";
            return isTold;
        });
    }
    static Ref<VokWindow> Open(const Class& type, bool isFirst) {
        auto window = Window(type);
        auto content = Contents().find(type.name);
        // A window without an entry is opened with null; Windows has made sure that it does not
        // need a parameter.
        const auto param = content == Contents().end() ? nullptr : content->second(isFirst);
        // Popups show themselves, while the others are opened by the window manager. The window is
        // returned in both cases so that the caller can look at it.
        if (auto popup = As<BaseGamePopupWindow>(window)) popup->Show(param);
        else Visitor::Window->Open(window, nullptr, param);
        return window;
    }
    static void Close() {
        Visitor::Window->CloseAll(false);
        Play(0.3f);
    }
    static List<string> Show(const Class& type, bool isFirst) {
        auto window = Open(type, isFirst);
        Play(1.5f);
        // The look comes before the cross is pressed, as the window may be gone afterwards. Later
        // checks may use the list but no longer an open window.
        auto seen = Look(window);
        auto cross = window->Asset() ? window->Asset()->Find("Close") : nullptr;
        // A window without a cross, or with one that is hidden, gives null here and is only closed
        // by Close below.
        if (auto button = cross && cross->IsActiveInScene() ? cross->GetComponent<Button>() : nullptr) {
            button->Click();
            Play(0.3f);
            EXPECT_FALSE(window->IsOpen()) << "its cross does nothing";
        }
        Close();
        return seen;
    }
    /// As a player leaves it behind.
    static void Use(const Ref<VokWindow>& window, const string& words) {
        // Leaves the traces that the next opening must not show: typed words, sliders at their
        // maximum, flipped toggles and moved scroll views.
        if (!window->Asset()) return;
        for (auto& field : window->Asset()->FindComponents<InputField>()) {
            field->Text(words);
            if (field->label) EXPECT_LT(field->label->color.g, 0.6f) << field->Name() << " writes light letters on light paper";
        }
        for (auto& slider : window->Asset()->FindComponents<Slider>()) slider->Value(slider->maximum);
        const bool keepsThem = ClassOf(window).name == "GroundTextureTestWindow";    // a developer paints on with them
        for (auto& toggle : keepsThem ? List<Ref<Toggle>>() : window->Asset()->FindComponents<Toggle>())
            toggle->IsOn(!toggle->IsOn());
        for (auto& view : window->Asset()->FindComponents<ScrollView>()) view->VerticalPosition(0);
    }
    // Compares in both directions, so a missing line is reported as well as an additional one.
    // Only the presence of a line counts: order does not matter, and a line that occurs twice
    // equals one that occurs once.
    static void ExpectSame(const List<string>& seen, const List<string>& expected, const char* when) {
        for (auto& line : seen) EXPECT_TRUE(expected.Contains(line)) << "only " << when << ": " << line;
        for (auto& line : expected) EXPECT_TRUE(seen.Contains(line)) << "not " << when << ": " << line;
    }
};
}    // namespace

// Each window goes through the second content, a first content that is cut off, a first content
// that is used, and the second content again. That last sight is compared with the one after
// ForgetClosed.
TEST_F(EveryWindow, LooksAsNewWhateverItShowedBefore) {
    SettleIn(Russet, Slate);
    EnterTown(Russet);
    for (auto* type : Windows()) {
        SCOPED_TRACE(type->name);
        Show(*type, false);
        Open(*type, true);
        Play(0.1f);    // cut off while it opens
        Close();
        auto window = Open(*type, true);
        Play(1);
        Use(window, type->name == "ChatWindow" ? "" : "何其有幸");    // a line that is not sent yet waits for its player
        Close();

        window = Open(*type, false);
        Play(1.5f);
        const auto again = Look(window);
        // The alert laid on top would replace the content of AlertWindow itself, and the short
        // ones end by themselves before the second look, so neither can be compared here.
        if (type->name != "AlertWindow" && !Short.contains(type->name)) {
            AlertWindow::Tell("喂？");
            Play(0.5f);
            AlertWindow::Instance()->Close();
            Play(1);
            ExpectSame(Look(window), again, "after another window lay over it");
        }
        Close();
        // Without this the comparison would be between two openings of the same kept window, and
        // what both carry along would go unnoticed.
        Visitor::Window->ForgetClosed();
        const auto fresh = Show(*type, false);
        if (!ByChance.contains(type->name)) ExpectSame(again, fresh, "the second time");
    }
}

/// Two fingers rest on it, or pull at it, as it goes.
TEST_F(EveryWindow, LooksAsNewAfterItWentUnderFingers) {
    // Windows are closed while two fingers are still down, and are then expected to look as usual
    // at the next opening.
    SettleIn(Russet, Slate);
    EnterTown(Russet);
    const auto touch = [](InputKind kind, int finger, Vector2 at) {
        Input::Feed({.kind = kind, .pointer = finger, .position = at});
        // One frame passes after every event, so that a press, a move and a release are handled
        // one after the other and not all together.
        Frame::Step();
    };
    for (auto* type : Windows()) {
        SCOPED_TRACE(type->name);
        Show(*type, false);
        // The sight of the second opening is the measure, because the openings compared with it
        // later are repeated ones too.
        const auto usual = Show(*type, false);
        for (const float pull : {0.0f, 60.0f}) {
            auto window = Open(*type, false);
            Play(1);
            if (!window->Asset()) continue;
            List<Vector2> places;
            for (auto& one : window->Asset()->FindComponents<Selectable>()) {
                const Vector2 at = one->entity->rect->WorldRect().Center();
                // A control counts only if the ray at its centre meets something that belongs to
                // it. One that is covered by another object would not feel the finger.
                if (auto hit = UIRaycast::First(at).object; hit && hit->IsBelow(one->entity.Get())) places.Add(at);
            }
            if (places.IsEmpty()) continue;
            // Picks two places spread over the list: of 7 these are numbers 2 and 4, counted from
            // 0. With a single place both fingers rest on the same control.
            const Vector2 held[] = {places[places.Count() / 3], places[places.Count() * 2 / 3]};
            for (int finger : {0, 1}) touch(InputKind::PointerDown, finger, held[finger]);
            // The pull goes in two steps, to 30 and then to 60, so that the controls see a
            // movement and not one jump.
            if (pull > 0)
                for (int finger : {0, 1})
                    for (float share : {0.5f, 1.0f})
                        touch(InputKind::PointerMove, finger, held[finger] + Vector2(0, pull * share));
            Play(0.3f);
            // The order is the point of the test: the window goes first, and the fingers are
            // lifted only when it is closed.
            Close();
            for (int finger : {0, 1}) touch(InputKind::PointerUp, finger, held[finger]);
            if (!ByChance.contains(type->name) && !Short.contains(type->name))
                ExpectSame(Show(*type, false), usual, pull > 0 ? "after it was pulled" : "after it was held");
        }
    }
}

/// On a screen that stands upright the rim cuts nothing that can be pressed.
TEST_F(EveryWindow, FitsAnUprightScreen) {
    SettleIn(Russet, Slate);
    EnterTown(Russet);
    // The old size is remembered because the screen is shared with the tests that follow, and it
    // is set back at the end. The checks in the loop are EXPECTs, which do not leave the test
    // early.
    const int width = Screen::Width(), height = Screen::Height(), narrow = 1080;
    Screen::SetSize(narrow, 1920);
    for (auto* type : Windows()) {
        auto window = Open(*type, false);
        Play(1);
        Shots::Keep("Upright_" + string(type->name));
        for (auto& one : window->Asset() ? window->Asset()->FindComponents<Selectable>() : List<Ref<Selectable>>()) {
            const Rect place = one->entity->rect->WorldRect();
            // The larger overhang of the left and right side, negative if the control lies inside.
            // With a width of 100, x = 1000 gives 20 beyond the edge at 1080; a tenth of the
            // width, 10, is the limit, so this one fails.
            const float beyond = std::max(-place.x, place.x + place.width - float(narrow));
            if (place.width > float(narrow) || one->FindComponentAbove<ScrollView>())
                continue;    // a backdrop; it can be scrolled
            EXPECT_LT(beyond, place.width * 0.1f) << type->name << ": " << one->Name();
        }
        Close();
    }
    Screen::SetSize(width, height);
}

TEST_F(EveryWindow, ShowsNothingOfTheLastPlayer) {
    // The friend is a third account. Slate gets no friend and no guild here, so these names can
    // reach his windows only through Russet.
    SettleIn(Russet, "amber03");
    SignUp(Slate);
    const auto walk = [&](const string& player) {
        EnterTown(player);
        std::map<string, List<string>> words;    // from the first moment on
        for (auto* type : Windows())
            for (bool isFirst : {true, false}) {
                auto window = Open(*type, isFirst);
                // The first look comes before any time has passed, the next after 0.04 and the
                // last after 1.04 seconds, so an old text that is soon overwritten is found too.
                for (float seconds : {0.0f, 0.04f, 1.0f}) {
                    if (seconds > 0) Play(seconds);
                    if (window->Asset())
                        for (auto& word : Words(window->Asset())) words[type->name].AddOnce(word);
                }
                // Types the player's own name into the fields, which makes a leftover draft
                // recognizable in the next player's walk.
                Use(window, player + "?");
                Close();
            }
        return words;
    };
    // The walks run in this order. Slate's first one shows what he sees anyway, and his second one
    // what has been added since Russet played.
    auto before = walk(Slate), his = walk(Russet), after = walk(Slate);
    // Proves that the names do appear for their owner; without this the search below could succeed
    // merely because they are never shown.
    EXPECT_TRUE(his["FriendWindow"].Contains("蜜桃"));
    EXPECT_TRUE(his["GuildMainWindow"].Contains("蜗牛旧友"));
    for (auto& [window, words] : after)
        for (auto& word : words) {
            const bool isOffered = ByChance.contains(window);    // his guild is open: everybody may find it
            const bool isPersonal = Contains(word, "蜜桃") || Contains(word, "老栗子") ||
                                    (Contains(word, "蜗牛旧友") && !isOffered) || Contains(word, Russet);
            // Words that Slate saw before Russet played are no leftovers. A window missing from
            // his first walk gets an empty list here, so each personal word in it counts.
            EXPECT_FALSE(isPersonal && !before[window].Contains(word)) << window << ": " << word;
        }
}
