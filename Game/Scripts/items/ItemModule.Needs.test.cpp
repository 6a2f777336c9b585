/*
 * Checks GetNeedFor against the item and shop tables and a hand-kept list of items that are used
 * up for ever. The fixture splits that list into used, and ReachAll brings the player to the end
 * of the progress that needs are counted from; after that an item must be needed exactly when it
 * is in used, and shop offers must be refused to match. Further tests pin numbers for offers at a
 * given stock, the level that opens an offer, and the cap on trading mushrooms for badges.
 */
#include <gtest/gtest.h>
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalSportShopCfg.h"
#include "config/fishing/GearCfg.h"
#include "config/guild/GuildCfg.h"
#include "config/items/BuffInstituteCfg.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "frame/Visitor.h"
#include "items/BuffModule.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemModule.h"
#include "items/shop/ShopModule.h"
#include "player/PlayerDiskData.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "save/DataFactory.h"
#include "ui/Controls.h"

namespace {
/// What is used up for ever, and by what. All other things are good for something that ends, and ItemModule.Needs.cpp knows
/// how many of them that takes.
const struct {
    // SetUp splits items on single spaces, and an id missing here fails the first test if ReachAll
    // leaves it needed.
    const char *use, *items;
} uses[] = {
    {"is eaten, worn and sold", "1101 1102 1103 1104 1105 1106 1201 1202 1203 1204 1205 1206 1207 1208 1301 1302 1303 1304 1305 "
                                "1306 1307 1308"},
    {"pays", "5001 5002 5005 5006 5010 5207 5208 5224 5225 5226 9401"},
    {"builds, and is traded for what does", "5104 5105 5106 5107 5108"},
    {"is counted, never owned", "5003 5004 5013 5016"},
    {"makes time pass", "5201"},
    {"ends after a while", "5007"},
    {"is a wish", "5202 5203"},
    {"breaks in the mine", "5218 5219 5220 5221 5222 5223"},
    {"is eaten before a race, a walk or a cast", "5211 5301 5302"},
    {"is given to a friend", "5331 5332 5333"},
    {"goes into the water", "8301 8303 8304 8401 8402 8403"},
    {"opens the aquarium", "8510"},
    {"is opened", "5501 5502 5503 10001 10011 10012"},
    {"is put together, again and again", "5601 5602 5603 5604 5605 5606 5611 5612 5613 5614 5615 5616"},
};

// Deriving from ModuleControl lets the tests name the modules directly. A new fixture is built for
// each test, so used starts empty and SetUp fills it once.
struct Needs : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        Visitor::IsReady(true);
        AnimalModule->Init();
        for (auto& [use, items] : uses) used.AddRange(Split(items, " "));
    }
    static int Need(const string& itemId) { return ItemModule->GetNeedFor(itemId); }
    static void GrowUp(AnimData& animal) {
        animal.AddExp(999999, true);
        animal.starLevelUPCount = animal.maxStarLevel();
        animal.fruitPower = animal.fruitSpeed = animal.fruitSkill = 9999;
    }
    /// All friends are grown up, all is learned, built and open.
    static void ReachAll() {
        // Check takes only two answers as a refusal, so an unused offer still closed by its level
        // would be reported as a failure; the level has to be at its maximum.
        BaseModule::PlayerDiskData()->SetLevel(GlobalSettingCfg::Instance()->GetGlobalSettingData()->LevelMax);
        for (auto& row : AnimalAttributesCfg::Instance()->ConfigList()) {
            AnimalModule->UnlockAnimal(row->NpcUnit);
            GrowUp(*AnimalModule->GetAnimalData(row->NpcUnit));
        }
        for (auto& seat : FishingAnimalSlotCfg::Instance()->ConfigList())
            DataFactory::Instance()->FishingDiskData->SetUnlockedAnimalSlot(seat->SlotId, "");
        for (auto& lesson : BuffInstituteCfg::Instance()->ConfigList()) {
            ObjectStateModule->SetUnlock(lesson->BuffId, true);
            BuffModule->UpdateBuff(lesson->BuffId, BuffModule->GetBuffMaxStage(lesson->BuffId), TimeModule->GetDateTime());
        }
        // Comes last, when friends, seats and lessons should ask for nothing more: a need of 1 is
        // then that of things owned once, such as gear, and one of each ends it.
        for (auto& item : ItemCfg::Instance()->ConfigList())
            if (Need(item->ItemId) == 1) ItemModule->AddItem(item->ItemId, 1);
    }
    template <class Cfg> void Check(const char* shop) {
        for (auto& row : Cfg::Instance()->ConfigList()) {
            // One used item is enough to keep an offer of several things open.
            const bool isUsed = row->ShopItems.Any([this](auto& item) { return used.Contains(item->ItemId); });
            const string whyNot = row->WhyClosed();
            // Tests both directions: an offer with nothing used must be refused, and one with
            // something used must not be.
            EXPECT_EQ(whyNot == "已拥有" || whyNot == "用不上了", !isUsed) << shop << " " << row->ShopItemId << " " << whyNot;
        }
    }
    List<string> used;
};
}    // namespace

/// Also of what wishes, passes and gifts bring: all of it stands in this table.
TEST_F(Needs, EachThingIsGoodForSomethingOrRefused) {
    // Has to run ahead of ReachAll, which ends the needs that this loop expects.
    for (auto& item : ItemCfg::Instance()->ConfigList())
        EXPECT_GT(Need(item->ItemId), 0) << item->ItemId << " is good for nothing";
    ReachAll();
    for (auto& item : ItemCfg::Instance()->ConfigList())
        EXPECT_EQ(Need(item->ItemId) > 0, used.Contains(item->ItemId))
            << item->ItemId << " " << item->Name << ": what uses it up?";
    Check<ShopItemCfg>("shop");
    Check<MuseumShopCfg>("museum");
    Check<BuildingMaterialsExcCfg>("materials");
    Check<GuildShopCfg>("guild");
    Check<AnimalSportShopCfg>("sports");
    Check<FishingShopItemCfg>("tackle");
}

/// He may have bought too many before: they stay his, and no more are sold.
TEST_F(Needs, NoMoreIsSoldThanThatTakes) {
    // The number in most is what may still be sold at the stock in held: one piece of gear is
    // wanted, so 7 held give 0 and not -6.
    const struct {
        const char* shopItemId;
        int held, most;
        const char* whyNot;
    } cases[] = {{"Stone_XiaoHu", 0, 165, ""}, {"Stone_XiaoHu", 160, 5, ""}, {"Stone_XiaoHu", 300, 0, "已拥有"},
        {"Shore_4", 0, 3, ""}, {"Shore_4", 3, 0, "已拥有"}, {"Gear_8302", 0, 1, ""}, {"Gear_8302", 7, 0, "已拥有"},
        {"Sport_9", 0, 12, ""}, {"Guild_4", 1, 0, "已拥有"}};
    for (auto& [id, held, most, whyNot] : cases) {
        const auto type = string_view(id).starts_with("Sport")   ? CfgShopType::AnimalSportShop
                          : string_view(id).starts_with("Guild") ? CfgShopType::GuildShop
                                                                 : CfgShopType::NormalShop;
        const auto row = ShopModule->GetShopItemVO(id, type);
        // Without this the stock of the case before would count as well: 160 and then 300 would
        // make 460.
        ItemModule->RemoveAllItem(row->GetItemId());
        if (held > 0) ItemModule->AddItem(row->GetItemId(), held);
        EXPECT_EQ(row->GetMostUseful(), most) << id << " " << held;
        // For sports offers only the number is compared, so whyNot in that case has no effect.
        if (type != CfgShopType::AnimalSportShop) EXPECT_EQ(row->WhyClosed(), whyNot) << id << " " << held;
    }
}

TEST_F(Needs, EachOfferWaitsForItsLevel) {
    for (auto& row : ShopItemCfg::Instance()->ConfigList()) {
        // An offer for level 1 has no lower level to be closed at. One for level 5 must name its
        // level at 4 and answer nothing at 5.
        if (row->UnlockLevel < 2) continue;
        BaseModule::PlayerDiskData()->SetLevel(row->UnlockLevel - 1);
        EXPECT_EQ(row->WhyClosed(), Format("{0}级解锁", row->UnlockLevel)) << row->ShopItemId;
        BaseModule::PlayerDiskData()->SetLevel(row->UnlockLevel);
        EXPECT_EQ(row->WhyClosed(), "") << row->ShopItemId;
    }
}

/// 250 badges for all his mushrooms would be too many.
TEST_F(Needs, NoMoreIsTradedThanThatTakes) {
    ItemModule->AddItem(ItemId::Mushroom, 1000);
    ItemConversionWindow::Instance()->Show(ItemModule->GetConversionWindowParam(ItemId::AdventureBadge1, {}, true));
    const auto trade = ItemConversionWindow::Instance()->Control();
    // At 4 mushrooms for a badge the slider asks for all that 1000 can pay. The trade must stop at
    // 12 and leave 1000 - 48 = 952.
    trade->slider->Value(250);
    trade->OnConfirm();
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::AdventureBadge1), 12) << "one for each friend";
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Mushroom), 1000 - 12 * 4);
}
