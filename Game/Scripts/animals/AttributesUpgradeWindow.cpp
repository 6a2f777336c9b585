/*
 * Lets the player pick fruit for a friend, see the result beforehand and then pay for it. The
 * picks live in the chosen dictionary, fruit id to count; OnPick and TakeBack change it and call
 * Refresh, which redraws values, fruit lists and coin price from it. Nothing is spent before
 * ConfirmUpgrade, which pays the Costs, empties the picks and passes the sums for each attribute
 * to AnimalModule. Open has to find a friend first, since Refresh reads SelectAnimal unchecked.
 */
#include "animals/AttributesUpgradeWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalAttributeUI.h"
#include "animals/FriendFigure.h"
#include "animals/StarInfo.h"
#include "config/items/ItemCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(AttributesUpMateriaItem, PlaySelectItemUI, icon, countLabel, chosenLabel, selectIcon, ClickLess);
DESCRIBE(AttributesUpMateriaItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(AttributesUpInfo, BaseObject, attributesType, value, attributesUpMateriaItemSelectUI);
DESCRIBE(AttributesUpgradeUI, BaseObject, animalSpine, animalName, upgradeNeedMoney, starInfo, consumptionInfo, attributesUpInfos,
    ConfirmUpgrade);

using Attribute = AnimalAttributeType;

void AttributesUpMateriaItem::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto& materia = *IData->attributesUpMateria;
    icon->sprite = ModuleControl::ItemModule->GetItemIcon(materia.id);
    // Fruit the player has none of is greyed; a pick of it takes the first branch of OnPick.
    icon->color = materia.Count() > 0 ? Color(1, 1, 1, 1) : Color(0.7f, 0.7f, 0.7f, 1);
    countLabel->ChangeText(materia.Count());
    selectIcon->SetActive(IData->chosen > 0);
    chosenLabel->ChangeText(IData->chosen);
}
// The item changes no count itself. Refresh points onLess at TakeBack, which does.
void AttributesUpMateriaItem::ClickLess() { onLess(IData->attributesUpMateria); }

void AttributesUpgradeUI::Open() {
    SelectAnimal = AnimalModule->GetSelectAnimData_UI();
    // With no friend selected, an unlocked one who isn't an NPC is looked for. That can fail too,
    // hence the checks below.
    if (!SelectAnimal)
        SelectAnimal = AnimalModule->GetUnlockAnimlist().Find([](auto& one) { return !one->SceneUnitVO()->IsNPC; });
    // Picks left from an earlier opening must not count for the friend shown now.
    chosen.Clear();
    animalSpine->entity->SetActive(bool(SelectAnimal));
    for (auto& info : attributesUpInfos) info->entity->SetActive(bool(SelectAnimal));
    if (!SelectAnimal) return consumptionInfo->SetActive(false);    // nobody lives here yet
    animalSpine->Show(SelectAnimal->npcUnit, "normal_eager");
    animalName->ChangeText(SelectAnimal->animalName());
    starInfo->UpdateStarInfo(SelectAnimal->StarLevel());
    Refresh();
}

// Adds up what the picks give to one attribute: two fruits with an addValue of 5 and one with 10
// make 20. Fruit for other attributes is passed over.
int AttributesUpgradeUI::AddedTo(Attribute type) const {
    int sum = 0;
    for (auto& [id, count] : chosen)
        if (auto materia = AnimalModule->GetAttributesUpMateriaInfo(id); materia->attributesState == type)
            sum += count * materia->addValue;
    return sum;
}
bool AttributesUpgradeUI::CheckIsCanAddUpgradeMateria(Attribute type) const {
    const auto now = AnimalAttributeData::Of(*SelectAnimal, type);
    // Asks whether there is still room, not whether the next fruit fits whole. At 95 of 100 a
    // fruit worth 10 is accepted; the sum is then 105 and the next one is refused.
    return now->value + float(AddedTo(type)) < now->valueMax;
}
/// The fruit itself, and the coins that go with it.
List<Ref<ItemCount>> AttributesUpgradeUI::Costs() const {
    List<Ref<ItemCount>> costs;
    int coins = 0;
    for (auto& [id, count] : chosen)
        if (count > 0) {
            // TakeBack can leave an id with a count of 0. Such entries are left out, so that
            // ConfirmUpgrade sees an empty list when nothing is picked.
            costs.Add(ItemCount::Of(id, count));
            coins += count * AnimalModule->GetAttributesUpMateriaInfo(id)->useNeedMoney;
        }
    // The coins for all the fruit go into one entry: two at 100 and one at 300 make 500. Refresh
    // looks for this entry to show the price.
    if (coins > 0) costs.Add(ItemCount::Of(ItemId::Coin, coins));
    return costs;
}

void AttributesUpgradeUI::Refresh() {
    for (auto& info : attributesUpInfos) {
        const auto type = info->attributesType;
        auto shown = AnimalAttributeData::Of(*SelectAnimal, type);
        // The inner min stops the preview at the maximum: 95 plus 10 shows 100 of 100. The outer
        // max keeps a value that is already above it, say 120, from being shown as 100.
        shown->value = std::max(shown->value, std::min(shown->value + float(AddedTo(type)), shown->valueMax));
        info->value->SetData(shown);
        info->attributesUpMateriaItemSelectUI->OpenEach(AnimalModule->GetOrderedAttributesUpMateria(type),
            [this](const string& id, const Ref<AttributesUpMateriaItemData>& entry) {
            entry->attributesUpMateria = AnimalModule->GetAttributesUpMateriaInfo(id);
            entry->chosen = chosen.Get(id);
        }, {Weak(this), &AttributesUpgradeUI::OnPick});
        // The items are taken from the list, so this comes after OpenEach has filled it.
        for (auto& item : info->attributesUpMateriaItemSelectUI->GetListAT())
            item->onLess = {Weak(this), &AttributesUpgradeUI::TakeBack};
    }
    const auto costs = Costs();
    const auto coins = costs.Find([](auto& cost) { return cost->ItemId == ItemId::Coin; });
    // Without coins to pay, the whole price panel is hidden.
    consumptionInfo->SetActive(bool(coins));
    if (coins) upgradeNeedMoney->ChangeText(coins->Count);
}
void AttributesUpgradeUI::OnPick(Ref<AttributesUpMateriaItem> item) {
    const auto materia = item->GetIData()->attributesUpMateria;
    if (materia->Count() == 0) {    // where it grows
        auto missing = New<RequiredItemOpenData>();
        missing->needProp = {ItemCount::Of(materia->id, 1)};
        return ItemModule->ShowRequiredItemWindow(missing);
    }
    // Picking doesn't lower the stock, so the picks are compared with all that is owned: with
    // three fruits the fourth tap does nothing.
    if (chosen.Get(materia->id) >= materia->Count()) return;
    if (!CheckIsCanAddUpgradeMateria(materia->attributesState)) return TopMiddleMessage::Show("升级数值已达上限，无法添加材料");
    AudioModule->PlayEffect(AudioKey::AnimalInfo_AutoAdd);
    ++chosen[materia->id];
    Refresh();
}
void AttributesUpgradeUI::TakeBack(Ref<AttributesUpMateria> materia) {
    if (chosen.Get(materia->id) > 0) --chosen[materia->id];
    Refresh();
}

void AttributesUpgradeUI::ConfirmUpgrade() {
    const auto costs = Costs();
    if (costs.IsEmpty()) return TopMiddleMessage::Show("先挑一个果子吧");
    // When the payment fails the picks stay, and the player can change them or try again.
    if (!ItemModule->Pay(costs)) return;
    // These sums are read from the picks, so they must be taken before Clear; afterwards all three
    // would be 0.
    const int power = AddedTo(Attribute::Power), speed = AddedTo(Attribute::Speed), skill = AddedTo(Attribute::Skill);
    chosen.Clear();
    AnimalModule->UpgradeAttributes(SelectAnimal->npcUnit, power, speed, skill);
    AudioModule->PlayEffect(AudioKey::AnimalInfo_AutoAddConfirm);
    animalSpine->Play("normal_win");
    // Comes after the upgrade and the Clear, so the values are read anew and no picks are added to
    // them.
    Refresh();
}
