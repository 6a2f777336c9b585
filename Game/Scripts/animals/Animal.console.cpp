/*
 * Builds the debug console page for animals, with entries to lock and unlock them, raise levels
 * and favour, hand out items and looks, and preview motions. LoadKeyDebugTool binds the page to
 * Fill, which adds the general entries and then calls AddFriend for each unlocked animal. Labels
 * and amounts are worked out while the page is filled, but the actions run later, so their lambdas
 * capture what they need by value.
 */
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "animals/SeeAllAnimalAnimation.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/items/BannerCfg.h"
#include "config/progress/AvatarFrameCfg.h"
#include "config/progress/PlayerInfoCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "devtools/console/GameDebugUI.h"
#include "graphics/Screen.h"
#include "items/ItemModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "scene/CameraModule.h"
#include "town/grid/GridSystem.h"

/// Who lives here, how far each has come, and how their motions look.
struct DebugDropdown_Animal : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("动物管理", KeyCode::Keypad6, {this, &DebugDropdown_Animal::Fill});
    }
    void Fill(Ref<DebugEntries> page);
    void AddFriend(DebugEntries& page, const Ref<AnimData>& animal);
    void LoadAllUnitForPreview();
    void CloseAnimationPreview();
    PlayAnimalAnimationPreviewContainer playAnimalAnimationPreviewContainer;
};
DESCRIBE(DebugDropdown_Animal, BaseDebugDropdown);

// Static, so it reaches the module through ModuleControl; each gift is booked under the GMCommand
// source.
static void GiveItem(const string& itemId, int count) {
    ModuleControl::ItemModule->AddItem(itemId, count, CurrencySourceType::GMCommand, "");
}
static string LabelOf(const AnimData& animal) {
    return Format("{0}({1}){2}", animal.animalName(), animal.npcUnit, animal.SceneUnitVO()->IsNPC ? "(Npc)" : "");
}
/// Until he begins that level.
static int ExpTo(const AnimData& animal, int level) {
    // Starts below zero by what he has already gathered. At level 3 with 40 exp, and prices of 100
    // and 150, level 5 takes 210.
    int exp = -animal.exp;
    for (int step = animal.Level(); step < level; ++step) exp += ToInt(AnimalLevelCfg::Instance()->GetData(step)->LevelUpNeedExp);
    return exp;
}
/// Stickers and backgrounds of the player's card are items.
static void GiveLook(const string& id) {
    // Ids missing from the item table are passed over, and so are items already owned, so a second
    // use adds no duplicate.
    if (ItemCfg::Instance()->HasData(id) && !ModuleControl::ItemModule->HasItem(id)) GiveItem(id, 1);
}

void DebugDropdown_Animal::AddFriend(DebugEntries& page, const Ref<AnimData>& animal) {
    const string id = animal->npcUnit, name = animal->animalName();
    // This helper captures by reference because it is used only during this call; the inner lambda
    // outlives it and copies id and value.
    const auto favour = [&](const string& path, float value) {
        page.Add("好感度/" + path, {this, [id, value] { AnimalModule->AddFavorability(id, value); }});
    };
    page.Dangerous("解锁或锁定/锁定动物/" + LabelOf(*animal), {this, [id] { AnimalModule->LockAnimal(id); }});
    // Characters marked IsNPC get no level entries, and further down no star items either.
    if (!animal->SceneUnitVO()->IsNPC) {
        const auto raise = [&](const string& to, int exp) {
            // The Ref keeps the animal alive for as long as the entry does. Passing true lets him
            // cross stage limits without paying items.
            page.Add("等级/提升至等级/" + name + "/" + to, {this, [animal, exp] { animal->AddExp(exp, true); }});
        };
        // CheckLevelUp stops at the maximum level, and whatever is left over stays in exp.
        if (!animal->IsMaxLevel()) raise("满级", 999999);
        for (int level = animal->Level() + 1; level <= AnimData::AnimalMaxLevel(); ++level)
            raise(Text(level), ExpTo(*animal, level));
    }
    page.Add("培养道具/获得经验道具", {this, [] {
        for (auto* badge : {ItemId::AdventureBadge1, ItemId::AdventureBadge2, ItemId::AdventureBadge3, ItemId::AdventureBadge4})
            GiveItem(badge, 1000);
    }});
    page.Add("培养道具/获得神奇菌菇", {this, [] { GiveItem(ItemId::Mushroom, 1000); }});
    if (!animal->SceneUnitVO()->IsNPC)
        page.Add("培养道具/获得升星道具/" + name,
            {this, [id] { GiveItem(AnimalStarLevelUpCfg::Instance()->GetData(id)->NeedItem, 300); }});

    const float level = animal->FavorabilityLevel(), most = float(AnimData::FavorabilityMaxLevel());
    if (level < most) favour("增加好感度/" + name + "/满好感度", 1000);
    // One entry for each half level still open, in steps of 50: at level 4 of 5 these are 50 and
    // 100.
    for (int step = 1; float(step - 1) < 2 * (most - level); ++step)
        favour(Format("增加好感度/{0}/{1}", name, 50 * step), float(50 * step));
    // The same downwards, with a started half counted too: level 1.2 offers -50, -100 and -150.
    for (int step = 1; float(step - 1) < 2 * level; ++step)
        favour(Format("减少好感度/{0}/{1}", name, -50 * step), float(-50 * step));

    page.Add("解锁全部贴纸", {this, [] {
        for (auto& sticker : PlayerInfoStickerCfg::Instance()->ConfigList()) GiveLook(sticker->StickerId);
        for (auto& background : PlayerInfoBackgroundCfg::Instance()->ConfigList()) {
            GiveLook(background->BackgroundId);
            // Recorded in the player data whether or not GiveLook had an item to give.
            BaseModule::PlayerDiskData()->AddPlayerInfoBackground(background->BackgroundId);
        }
    }});
    page.Add("解锁全部头像框", {this, [] {
        for (auto& frame : AvatarFrameCfg::Instance()->ConfigList()) PlayerModule->AddAvatarFrame(frame->FrameId);
    }});
}

void DebugDropdown_Animal::Fill(Ref<DebugEntries> page) {
    const auto friends = AnimalModule->GetUnlockAnimlist();
    const auto lockAll = [&](const char* path, const List<Ref<AnimData>>& animals) {
        // Picks out the ids now, so the entry locks those who lived here when the page was filled
        // and does not hold on to their records.
        page->Dangerous(path, {this, [ids = animals.Select([](auto& animal) { return animal->npcUnit; })] {
            for (auto& id : ids) AnimalModule->LockAnimal(id);
        }});
    };
    page->Add("解锁或锁定/解锁动物/解锁所有动物", {this, [] { AnimalModule->UnlockAllAnimal(); }});
    // Strangers are labelled here, while the lambda keeps only the id.
    for (auto& stranger : AnimalModule->GetNotUnlockAnimlist())
        page->Add(
            "解锁或锁定/解锁动物/" + LabelOf(*stranger), {this, [id = stranger->npcUnit] { AnimalModule->UnlockAnimal(id); }});
    page->Add("好感度/设置所有动物好感度为满值", {this, [friends] {
        for (auto& animal : friends) AnimalModule->AddFavorability(animal->npcUnit, 1000);
    }});
    // The two ids named here are left out, so they stay unlocked when all others are locked.
    lockAll("解锁或锁定/锁定动物/锁定所有动物",
        friends.Where([](auto& animal) { return animal->npcUnit != "Tumbro" && animal->npcUnit != "XiaoHu"; }));
    // Only animals whose id is the parameter of a banner reward are taken.
    lockAll("解锁或锁定/锁定动物/锁定所有抽卡动物",
        friends.Where([](auto& animal) { return bool(BannerRewardsCfg::Instance()->GetVOByParameter(animal->npcUnit)); }));
    for (auto& animal : friends) AddFriend(*page, animal);
    playAnimalAnimationPreviewContainer.AddEntries(
        *page, {this, &DebugDropdown_Animal::LoadAllUnitForPreview}, {this, &DebugDropdown_Animal::CloseAnimationPreview});
}

void DebugDropdown_Animal::LoadAllUnitForPreview() {
    auto& preview = playAnimalAnimationPreviewContainer;
    // The parent is made on first use and kept until the preview closes, so loading again reuses
    // it.
    if (!preview.Parent())
        preview.Parent(New<Entity>("AnimalAnimationPreviewParent", GridSystem::Instance()->dynamicObjectParent));
    // Half the screen size is its centre: 1920 by 1080 gives the point 960, 540.
    preview.ShowAll(CameraModule->ScreenToWorldPoint(Screen::Size() * 0.5f));
}
// Clears the shown animals before their parent is destroyed; closing without a parent does no
// harm, as it is checked first.
void DebugDropdown_Animal::CloseAnimationPreview() {
    playAnimalAnimationPreviewContainer.Clear();
    if (auto parent = playAnimalAnimationPreviewContainer.Parent()) parent->Destroy();
    // Without this the next load would find the old parent still set and make no new one.
    playAnimalAnimationPreviewContainer.Parent(nullptr);
}
