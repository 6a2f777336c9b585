/*
 * Fills and sorts the book of animals. A button, the dropdown or the arrow picks an attribute and
 * a direction, UpdateSorting stores both, and UpdateAnimalItemInfo builds the list anew from them:
 * the unlocked ones sorted by Order, then the locked ones that can still come. Each entry becomes
 * an AnimalItemData, whose text is worked out before AnimalItem shows it on a card. Events about
 * levels, stars and attributes run the same rebuild, so the order follows the values while the
 * page is enabled.
 */
#include "animals/AnimalEncyclopediaWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "animals/StarInfo.h"
#include "animals/AnimalInfoWindow.h"
#include "config/progress/LevelCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/GachaModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/UIRarityColorSettings.h"
#include "ui/lists/ChosenLook.h"
#include "ui/widgets/AdvancedDropdown.h"

DESCRIBE(AnimalItem, PlaySelectItemUI, starInfo, animalAvatar, tagTypeIconUI, bgImg, avatarGroup, animalAttributesValue,
    animalName, notUnlockIcon, redPointItem);
DESCRIBE(AnimItemSelectUI, BaseScrollSelectUIAT);
DESCRIBE(AnimalAttributeSortBtn, BaseObject, attributesType, look);
DESCRIBE(AnimalEncyclopediaUI, BaseObject, animItemSelectUI, comprehensive, power, speed, skill, dropdown, sortIcon,
    ClickAttribute, ClickSort);

using Attribute = AnimalAttributeType;

// ---- a friend's card

void AnimalItemData::Init(const string& unitId, const string& name, int starLevel, int mostStars) {
    npcUnit = unitId;
    animalName = name;
    currentStarLevel = starLevel;
    maxStarLevel = mostStars;
}
Ref<Sprite> AnimalItemData::GetIcon() const { return SceneUnitCfg::Instance()->GetData(npcUnit)->GetIcon(); }
Ref<AnimData> AnimalItemData::GetAnimData() const { return AnimalModule->GetAnimalData(npcUnit); }
// Writes the line for the attribute that the book is sorted by. The building types have no case of
// their own and show the comprehensive value, which is also what ranks the friends within such a
// group.
void AnimalItemData::UpdateShowAnimalAttributesValue(const Ref<AnimData>& animal, AnimalAttributeType type) {
    if (animal->SceneUnitVO()->IsNPC) {
        showAnimalAttributesValue = Localized("其他角色");
        return;
    }
    // Looks up npcUnit, so Init has to run first. For a locked animal the number becomes a
    // question mark, while the label in front of it stays.
    const auto line = [&](const char* prefix, float value) {
        return Localized(prefix) + (AnimalModule->CheckIsUnlockAnimal(npcUnit) ? Text(ToInt(value)) : "?");
    };
    switch (type) {
    case Attribute::Power: showAnimalAttributesValue = line("力量：", animal->GetAttributeValue(type)); break;
    case Attribute::Speed: showAnimalAttributesValue = line("速度：", animal->GetAttributeValue(type)); break;
    case Attribute::Skill: showAnimalAttributesValue = line("技巧：", animal->GetAttributeValue(type)); break;
    case Attribute::Produce: showAnimalAttributesValue = line("生产：", animal->GetAttributeValue(type)); break;
    case Attribute::Level: showAnimalAttributesValue = line("等级：", float(animal->Level())); break;
    case Attribute::StarLevel: showAnimalAttributesValue = line("星级：", float(animal->StarLevel())); break;
    case Attribute::Rarity: showAnimalAttributesValue = GachaModule->GetRarityName(animal->SceneUnitVO()->Rarity); break;
    default: showAnimalAttributesValue = line("综合能力：", animal->GetAttributeValue(Attribute::Comprehensive));
    }
}

void AnimalItem::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& unitId = IData->npcUnit;
    const auto unit = SceneUnitCfg::Instance()->GetData(unitId);
    // NPCs can be unlocked too, but stars and talent are shown for a friend only, so the two flags
    // are kept apart.
    const bool isUnlock = AnimalModule->CheckIsUnlockAnimal(unitId), isFriend = isUnlock && !unit->IsNPC;
    animalName->ChangeText(isUnlock ? IData->animalName : "?????");
    animalAttributesValue->ChangeText(isUnlock ? IData->showAnimalAttributesValue : HowHeComes());
    animalAvatar->sprite = IData->GetIcon();
    avatarGroup->alpha = isUnlock ? 1 : 0.35f;
    notUnlockIcon->SetActive(!isUnlock);
    redPointItem->SetRedPointPath(string(RedPath::AnimalStarLevelUp) + "/" + unitId);

    bgImg->sprite =
        isUnlock ? UIRarityColorSettings::GetSlot(AnimalModule->GetSceneUnitRarity(unitId)) : Load<Sprite>("skin/field");
    starInfo->entity->SetActive(isFriend);
    starInfo->UpdateStarInfo(IData->currentStarLevel);
    // AnimData is asked for only when isFriend holds. For all others info stays null and the
    // talent icon is hidden.
    const auto info = isFriend ? IData->GetAnimData()->AnimalInfoVO() : nullptr;
    const bool hasTalent = info && info->TagType != Attribute::None;
    tagTypeIconUI->entity->SetActive(hasTalent);
    if (hasTalent) tagTypeIconUI->sprite = info->GetTalentIcon();
}
string AnimalItem::HowHeComes() const {
    // A locked animal that is linked to a building names that building as the way to get him.
    // Without one the card falls back to the sorting line, for example the label for power with a
    // question mark.
    const auto houses = BuildingObjectSceneInfoCfg::Instance();
    const string house = houses->GetUnitLinkBuildingId(IData->npcUnit);
    return house.empty() ? IData->showAnimalAttributesValue
                         : Format(Localized("造好{0}就来"), houses->GetData(house)->BuildingName);
}
void AnimalItem::OnClick() {
    if (!AnimalModule->CheckIsUnlockAnimal(IData->npcUnit)) return;
    AudioModule->PlayEffect(AudioKey::AnimalEncyclopedia_Click);
    auto param = New<AnimalInfoWindowParam>();
    param->unitId = IData->npcUnit;
    AnimalInfoWindow::Instance()->Show(param, false);
}

// ---- their order

/// Who is good at work in such houses stands in front.
static const char* HouseOf(Attribute type) {
    // Gives the BuildingTag that belongs to a building type, or null for an attribute that is a
    // plain number. KeyOf tells the two kinds apart by that null.
    return type == Attribute::Ingredients  ? "YuanLiao"
           : type == Attribute::Processing ? "JiaGong"
           : type == Attribute::Production ? "XiaoFei"
                                           : nullptr;
}
static float KeyOf(const AnimData& animal, Attribute type) {
    // Lifts friends with the right tag over all the others while the comprehensive values stay
    // below it. With the tag, 120 becomes 100120 and stands before an untagged 300; among the
    // tagged ones the value still decides.
    static constexpr float AboveAll = 100000;
    if (type == Attribute::StarLevel) return float(animal.StarLevel());
    const char* house = HouseOf(type);
    if (!house) return animal.GetAttributeValue(type);
    return animal.GetAttributeValue(Attribute::Comprehensive) + (animal.AnimalInfoVO()->BuildingTag == house ? AboveAll : 0);
}
// Compares for largest first: a negative result puts a in front. NPCs go behind the friends and
// are not compared by value.
static int Order(const AnimData& a, const AnimData& b, Attribute type) {
    const auto x = a.SceneUnitVO(), y = b.SceneUnitVO();
    if (x->IsNPC != y->IsNPC) return x->IsNPC ? 1 : -1;
    // The key of b comes first in the subtraction, so the larger one wins: 80 for a and 95 for b
    // give 15 and return 1, which puts b in front. Only the sign is passed on, since a difference
    // of 0.4 would turn into 0 as an int.
    if (!x->IsNPC)
        if (const float difference = KeyOf(b, type) - KeyOf(a, type); difference != 0) return difference > 0 ? 1 : -1;
    // Equal keys fall back to Index, the lower one first, so that ties do not change places from
    // one rebuild to the next.
    return x->Index - y->Index;
}

void AnimalEncyclopediaUI::OnAwake() {
    BaseObject::OnAwake();
    // The page holds the dropdown, so the dropdown gets only a weak hold on the page; otherwise
    // the two would keep each other alive.
    dropdown->onChangedValue = {Weak(this), &AnimalEncyclopediaUI::OnDropdown};
}
void AnimalEncyclopediaUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(AnimalModule->AnimalEvent, AnimalEventName::AnimalStarLevelUp, {this, &AnimalEncyclopediaUI::UpdateAnimalItemInfo});
    // These events hand over a string, which Refresh takes and drops: one changed value can move a
    // card anywhere, so the whole list is sorted again.
    for (auto name : {AnimalEventName::LevelUp, AnimalEventName::UpgradeAttributes})
        Listen(AnimalModule->AnimalEvent, name, {this, &AnimalEncyclopediaUI::Refresh});
    if (currentShowSortAccording != Attribute::None) UpdateAnimalItemInfo();    // another window has covered it
}
void AnimalEncyclopediaUI::Open() {
    dropdown->DeleteAllOptions();    // the language may have changed
    // The places must match AnimalEncycloPediaSortingType, because OnDropdown turns the chosen
    // index into that enum.
    for (auto* name : {"综合", "稀有度", "等级", "星级", "原料建筑", "加工建筑", "消费建筑"})
        dropdown->AddOptions(Localized(name));
    dropdown->defaultText = Localized("其他排序");
    UpdateSorting(Attribute::Comprehensive, true);
    animItemSelectUI->ScrollRect()->NormalizedPosition({0, 1});
}

void AnimalEncyclopediaUI::OnDropdown() {
    // The two enums are joined by name, not by number: index 2 is Level in the list's enum, and
    // "Level" is then looked up among the attributes. A new entry needs the same name in both and
    // a label at the same place in Open. An index below 0 means that nothing is chosen.
    if (dropdown->value >= 0) UpdateSorting(*ValueOf<Attribute>(NameOf(AnimalEncycloPediaSortingType(dropdown->value))), true);
}
void AnimalEncyclopediaUI::ClickAttribute(string attribute) {
    AudioModule->PlayEffect(AudioKey::AnimalEncyclopedia_Sort);
    const auto type = ValueOf<Attribute>(attribute).value_or(Attribute::Comprehensive);
    // Another attribute starts with the largest first; the same one turns round. Power pressed
    // three times in a row gives largest, smallest, largest. Text that names no attribute counts
    // as Comprehensive.
    UpdateSorting(type, type != currentShowSortAccording || !unRise);
}
void AnimalEncyclopediaUI::ClickSort() {
    AudioModule->PlayEffect(AudioKey::AnimalEncyclopedia_Sort);
    UpdateSorting(currentShowSortAccording, !unRise);
}

void AnimalEncyclopediaUI::UpdateSorting(AnimalAttributeType type, bool largestFirst) {
    currentShowSortAccording = type;
    unRise = largestFirst;
    bool isButton = false;
    for (auto& button : {comprehensive, power, speed, skill}) {
        button->look->Show(button->attributesType == type);
        isButton |= button->attributesType == type;
    }
    // When one of the four buttons stands for the type, the dropdown goes back to its default
    // caption, so that it does not name an order that no longer holds.
    if (isButton) dropdown->SetDefaultText();
    sortIcon->localScale = {1, unRise ? 1 : -1, 1};
    UpdateAnimalItemInfo();
}
// Locked animals are added after the sorting and the turning, so they stay at the end in either
// direction.
void AnimalEncyclopediaUI::UpdateAnimalItemInfo() {
    const auto type = currentShowSortAccording;
    auto residents = AnimalModule->GetUnlockAnimlist();
    residents.SortCompare([=](auto& a, auto& b) { return Order(*a, *b, type); });
    if (!unRise) residents.Reverse();
    AnimalInfoWindow::UnlockAnim(residents);    // its arrows go the same way
    auto strangers = AnimalModule->GetNotUnlockAnimlist();
    // Keeps NPCs and animals with an AnimalInfoCfg entry, unless they unlock above LevelMax. With
    // a LevelMax of 30, one who unlocks at 30 stays and one at 31 is left out.
    strangers.RemoveWhere([](auto& one) {
        const bool isKnown =
            SceneUnitCfg::Instance()->GetData(one->npcUnit)->IsNPC || AnimalInfoCfg::Instance()->HasData(one->npcUnit);
        return !isKnown || LevelCfg::Instance()->GetSceneUnitUnlockLevel(one->npcUnit) >
                               GlobalSettingCfg::Instance()->GetGlobalSettingData()->LevelMax;
    });
    residents.AddRange(strangers);
    animItemSelectUI->OpenEach(residents, [=](const Ref<AnimData>& animal, const Ref<AnimalItemData>& entry) {
        // An NPC passes the filter above even without an AnimalInfoCfg entry, so maxStarLevel is
        // asked for only where there is one.
        entry->Init(animal->npcUnit, animal->animalName(), animal->StarLevel(),
            AnimalInfoCfg::Instance()->HasData(animal->npcUnit) ? animal->maxStarLevel() : 0);
        entry->UpdateShowAnimalAttributesValue(animal, type);
    });
}

void AnimalEncyclopediaWindow::SetHideShow(bool hides) {
    // AutoHideOtherWindow answers with this flag, so it is set before Show. It keeps its value
    // until the next call.
    hidesOthers = hides;
    Show();
}
