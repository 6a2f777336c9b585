/*
 * Fills two pages about a friend: OrderInfo with his description, favourite gifts and stories, and
 * AttributesbBuff with the buffs his level unlocks. Both take the friend from AnimalData() and
 * read the rest anew from AnimalModule and the config tables whenever UpdateUiInfo runs. A story's
 * list entry carries just an id and an index; the item works out for itself whether it is empty,
 * locked, unlocked or collected. Events for a given gift and a collected reward tell the page and
 * the story items when something has changed.
 */
#include "animals/OrderInfo.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "animals/AnimalStoryWindow.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "ui/widgets/IdUnlockBtn.h"

DESCRIBE(GiftUnlockStateItem, BaseObject, idealGift, idealGiftName, unlcockObj, lockObj);
DESCRIBE(IdealGift, BaseObject, giftItems);
DESCRIBE(AnimalStorySelectItemUI, PlaySelectItemUI, storyIndexLabel, favorabilityLabel, lockPanelMask, lockPanel, rewardIcon,
    readTip, emptyShows, OnClickStory, OnClickReward);
DESCRIBE(AnimalStorySelectUI, BaseGameSelectUIAT);
DESCRIBE(
    OrderInfo, AnimalInfoWindowSelectItemUI, desc, hobby, idealGift, loves, giveGiftBtn, storySelectUI, OpenAnimalGiftWindow);
DESCRIBE(AttributesbBuffLevelItem, BaseObject, activeColor, notActiveColor, bgIcon, levelLabel);
DESCRIBE(AttributesbBuffItem, BaseObject, attributesbBuffName, descLabel, icon, lock, levelItem);
DESCRIBE(AttributesbBuff, AnimalInfoWindowSelectItemUI, attributesbBuffItems);

// ---- gifts

void GiftUnlockStateItem::UpdateGiftItem(const string& itemId, bool isFound) {
    // The icon is set even for a gift not yet found; only the name is held back.
    idealGift->sprite = ItemModule->GetItemIcon(itemId);
    idealGiftName->ChangeText(isFound ? ItemModule->GetItemName(itemId) : Localized("未发现"));
    unlcockObj->SetActive(isFound);
    lockObj->SetActive(!isFound);
}
void IdealGift::UpdateUnlockIdealGift(const Ref<AnimData>& animal) {
    // Cells are switched off first, so that none from the previous friend remains when this one
    // has fewer gifts or no archive.
    for (auto& cell : giftItems) cell->entity->SetActive(false);
    const auto archive = AnimalModule->GetAnimalArchive(animal->npcUnit);
    if (!archive) return;
    // The shorter of the two lists sets the limit: with three cells and five gifts the last two
    // gifts aren't shown, and with five cells and three gifts two cells stay off.
    for (int i = 0; i < std::min(giftItems.Count(), archive->HobbyItemList.Count()); ++i) {
        const string& itemId = archive->HobbyItemList[i]->ItemId;
        giftItems[i]->entity->SetActive(true);
        giftItems[i]->UpdateGiftItem(itemId, AnimalModule->IsUnlockIdealGift(animal->npcUnit, itemId));
    }
}

// ---- stories

void AnimalStorySelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    // The same reward can be taken in AnimalStoryWindow too, so the item listens for the event and
    // doesn't rely on its own button alone.
    Listen(
        AnimalModule->AnimalEvent, AnimalEventName::OnCollectStoryReward, {this, &AnimalStorySelectItemUI::OnCollectStoryReward});
}
string AnimalStorySelectItemUI::GetStoryIndexName() const {
    static constexpr const char* Names[] = {"故事一", "故事二", "故事三"};
    // The limit of 3 must match the length of Names; an index outside it gives an empty label.
    return IData->storyIndex >= 0 && IData->storyIndex < 3 ? Localized(Names[IData->storyIndex]) : string();
}
void AnimalStorySelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = AnimalStoryCfg::Instance()->GetData(IData->storyId);
    const auto story = row->GetAnimalStoryDataByIndex(IData->storyIndex);
    // A story counts as empty when the table has none at this index or when its text is blank. A
    // null story is therefore always empty, which the last line of this method relies on.
    const bool isEmpty = !story || story->Story_Desc.empty(),
               isUnlocked = AnimalModule->IsStoryUnlocked(IData->storyId, IData->storyIndex);
    const bool isCollected = AnimalModule->CheckStoryRewardIsCollected(IData->storyId, IData->storyIndex);
    const int need = story ? story->Story_Favorability : 0;
    storyIndexLabel->ChangeText(GetStoryIndexName());
    for (auto& object : emptyShows) object->SetActive(!isEmpty);
    // The message is needed at a later tap, when this method has long returned, so isEmpty and
    // need are captured by value.
    lockPanelMask->InitLockState(!isUnlocked,
        {Weak(this),
            [isEmpty, need] {
        TopMiddleMessage::Show(isEmpty ? Localized("暂未解锁") : Format(Localized("好感度{0}解锁"), need));
    }},
        Action<>());
    lockPanel->SetActive(!isUnlocked);
    // Three cases: an empty story says it isn't open yet, an unlocked one says nothing, and a
    // locked one shows the level it needs, such as "4".
    favorabilityLabel->ChangeText(isEmpty ? Localized("暂未解锁") : isUnlocked ? string() : Text(need));
    // A locked story shows neither the reward nor the read mark; an unlocked one shows exactly one
    // of them.
    rewardIcon->SetActive(isUnlocked && !isCollected);
    readTip->SetActive(isUnlocked && isCollected);
    SetData(story ? story->Story_Name : string());
    // An empty story shows the friend's avatar instead. StoryReward is read only in the other
    // case, where the story can't be null.
    SetData(isEmpty ? AnimalModule->GetAvatar(row->NpcUnit) : story->StoryReward->GetIcon());
}
void AnimalStorySelectItemUI::OnClickStory() {
    auto param = New<AnimalStoryUIParam>();
    param->storyId = IData->storyId;
    param->storyIndex = IData->storyIndex;
    AnimalStoryWindow::Instance()->Show(param);
}
void AnimalStorySelectItemUI::OnClickReward() { AnimalModule->CollectStoryReward(IData->storyId, IData->storyIndex); }

// ---- the page

void OrderInfo::OnEnable() {
    AnimalInfoWindowSelectItemUI::OnEnable();
    Listen(AnimalModule->AnimalEvent, AnimalEventName::GiveGift,
        {this, [this](string) {    // he may like the player enough now for another story
        AnimalInfoWindow::Instance()->CheckStarLevel();
        UpdateUiInfo();
    }});
}
void OrderInfo::UpdateUiInfo() {
    // With no friend to show, the page stays as it is.
    if (!AnimalData()) return;
    const auto archive = AnimalModule->GetAnimalArchive(AnimalData()->npcUnit);
    // A friend without an archive gets blank texts, and the part with his favourite gifts is
    // hidden.
    desc->ChangeText(archive ? archive->Desc : string());
    hobby->ChangeText(archive ? archive->Hobby : string());
    loves->SetActive(archive && !archive->HobbyItemList.IsEmpty());
    giveGiftBtn->SetActive(AnimalModule->CheckIsUnlockAnimal(AnimalData()->npcUnit));
    UpdateFavorabilityInfo();
    UpdateStoryInfo();
}
void OrderInfo::UpdateFavorabilityInfo() {
    if (AnimalData()) idealGift->UpdateUnlockIdealGift(AnimalData());
}
// Reads AnimalData() unchecked; UpdateUiInfo makes sure of it before calling.
void OrderInfo::UpdateStoryInfo() {
    const auto row = AnimalStoryCfg::Instance()->GetStoryVoBySceneUnitId(AnimalData()->npcUnit);
    // A friend with a row gets three entries even if fewer stories are written, and the items show
    // the others as empty. Without a row the list is empty, so there is no entry for which row
    // would be read.
    storySelectUI->OpenEach(row ? List<int>{0, 1, 2} : List<int>(), [&](int index, const Ref<AnimalStorySelectData>& entry) {
        entry->storyId = row->StoryId;
        entry->storyIndex = index;
    });
}
void OrderInfo::OpenAnimalGiftWindow() { UIExtensionModule->ShowWindow("AnimalGiftWindow"); }

// ---- what comes easily to him

void AttributesbBuffLevelItem::Show(int level, bool isReached) {
    bgIcon->color = isReached ? activeColor : notActiveColor;
    levelLabel->ChangeText(Format(Localized("{0}级"), level));
}
void AttributesbBuff::UpdateUiInfo() {
    if (!AnimalData()) return;
    // The keys are the levels and the values the buffs unlocked there. With keys 5 and 10 and
    // three cells, two are filled and the third is hidden; a friend at level 7 has reached the
    // first, and the second is still locked.
    const auto knacks = AnimalAttributesbBuffInfoCfg::Instance()->GetData(AnimalData()->npcUnit)->unlockAttributesbBuff;
    const auto levels = knacks.Keys();
    for (int i = 0; i < attributesbBuffItems.Count(); ++i) {
        const auto& item = attributesbBuffItems[i];
        item->entity->SetActive(i < levels.Count());
        // A hidden cell has no level, and levels[i] would be past the end of the list.
        if (i >= levels.Count()) continue;
        const auto type = knacks.At(levels[i]);
        const auto row = AttributesbBuffInfoCfg::Instance()->GetData(string(NameOf(type)));
        item->attributesbBuffName->ChangeText(row->Name);
        item->descLabel->ChangeText(row->Desc);
        item->icon->sprite = AttributesbBuffInfoCfg::GetAttributesbBuffIcon(type);
        // Reaching the level exactly is enough. The lock and the level's colour both follow this
        // one answer, so they can't disagree.
        const bool isReached = AnimalData()->Level() >= levels[i];
        item->lock->SetActive(!isReached);
        item->levelItem->Show(levels[i], isReached);
    }
}
