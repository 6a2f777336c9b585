/*
 * Lists the buildings that have something to study and opens a detail window for the one tapped,
 * with a panel for each of up to two buffs. UpdateList groups the lessons by building, and the ids
 * of one group travel through the row's data and the window's parameter to
 * InstituteBuffDetailPanel. The panel draws the needs and costs, and a tap checks them again, pays
 * and raises the stage. Item and buff events then redraw what is open.
 */
#include "items/BuffInstituteWindow.h"
#include "config/items/BuffInstituteCfg.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "ui/Controls.h"
#include "ui/RedPointItem.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/IdUnlockBtn.h"
#include "ui/widgets/SecondTap.h"

DESCRIBE(BuffInstituteSelectItemUI, SelectItemUI, buffNameLabel, bufStageLabel, buff1LevelLabel, buff1DescLabel, buff2LevelLabel,
    buff2DescLabel, buffIcon, iconLockMask, selectedTip, second, hand, redPointItem);
DESCRIBE(BuffInstituteSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuffInstituteGridUIElementsItem, GridUIElementsItem, target, line);
DESCRIBE(BuffInstituteUIControl, BaseObject, buffInstituteSelectUI, pointLabel, emptyTip, bgStarGridUI);
DESCRIBE(BuffInstituteUnlockItemSelectItemUI, SelectItemUI, enoughColor, notEnoughColor);
DESCRIBE(BuffInstituteUnlockItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(InstituteBuffDetailPanel, BaseObject, nameLabel, descLabel, stageLabel, buffIcon, buffDescGroup_1, buffDescGroup_2,
    needBuildingLabel, needLevelLabel, needLivLabel, preBuffLabel, buildingComplete, levelComplete, livComplete, preBuffReached,
    stageUpDescLabel, currentStageUpCountLabel, nextStageUpCountLabel, levelUpLabel, currentStageDescGos,
    buffInstituteUnlockItemSelectUI, unlockButton, unlockMask, hand, completeLabelColor, missingLabelColor, OnClickUnlockBtn);
DESCRIBE(BuffInstituteUpgradeInfoUI, BaseObject, titleLabel, buffPanel_1, buffPanel_2);

static Ref<BuildingObjectSceneInfoVO> BuildingOf(const BuffVO& buff) {
    // A buff may have several targets; the first one gives the name and the icon.
    return BuildingObjectSceneInfoCfg::Instance()->GetData(buff.HasTarget() ? buff.TargetBuildingId[0] : string());
}
static string LevelText(int stage) { return Format(Localized("{0}级"), stage); }

// ---- what can be studied

void BuffInstituteSelectItemUI::OnLoadData() {
    // There is at least one id, as UpdateList makes a group only when it has a buff to put in. The
    // first id decides the stage, lock and red point of the whole row.
    const auto ids = GetIData<BuffInstituteSelectData>()->buffIds;
    const auto buff = BuffModule->GetBuffVO(ids[0]);
    const auto building = BuildingOf(*buff);
    buffNameLabel->ChangeText(building->BuildingName);
    bufStageLabel->ChangeText(Format("{0}/{1}", BuffModule->GetBuffStage(ids[0]), buff->MaxStage));
    buffIcon->sprite = building->GetIcon();
    redPointItem->SetRedPointPath("InstituteBuff/" + ids[0]);
    iconLockMask->SetActive(!BuffModule->GetBuffIsUnlock(ids[0]));
    // The hand points at the building if either of its studies is the next lesson.
    hand->SetActive(ids.Contains(BuffModule->NextLesson()));
    ShowBuff(ids[0], buff1LevelLabel, buff1DescLabel);
    second->SetActive(ids.Count() > 1);
    // With a single study there is no second id to read, and its half of the row is hidden.
    if (ids.Count() > 1) ShowBuff(ids[1], buff2LevelLabel, buff2DescLabel);
}
void BuffInstituteSelectItemUI::ShowBuff(
    const string& buffId, const Ref<LocalizationLabel>& level, const Ref<LocalizationLabel>& desc) {
    level->ChangeText(LevelText(BuffModule->GetBuffStage(buffId)));
    desc->ChangeText(BuffModule->GetBuffVO(buffId)->GetDescription());
}

void BuffInstituteGridUIElementsItem::SetData(int index, int maxIndex, int referenceCount) {
    // With a single entry the third cell shrinks to nothing. All others are set back to full size,
    // because the same cell may have been shrunk before.
    target->localScale = Vector3(referenceCount == 1 && index == 2 ? 0 : 1);
    // With a maxIndex of 8, cells 3 to 5 show their line and 6 to 8 do not. The first three cells
    // leave theirs as it is.
    if (index >= 3) line->SetActive(maxIndex - index > 2);
}

void BuffInstituteUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(BuffModule->BuffEventCenter, BuffEventName::OnBuffChanged, {this, &BuffInstituteUIControl::UpdateList});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &BuffInstituteUIControl::OnPropChanged});
    buffInstituteSelectUI->ResetIndex();    // a finger may have lain on one as it closed
    UpdateList();
}
void BuffInstituteUIControl::UpdateList() {
    Dictionary<string, List<string>> studies;    // of the buildings that the player has
    for (auto& lesson : BuffInstituteCfg::Instance()->ConfigList()) {
        const auto buff = lesson->BuffVO();
        // Lessons for a, b and a again become a with two buffs and b with one, each in the table's
        // order. A building that the player does not have gets no row, even if it has lessons.
        if (buff->HasTarget() && PlayerModule->GetBuildingObjectCount(buff->TargetBuildingId[0]) > 0)
            studies[buff->TargetBuildingId[0]].Add(buff->BuffId);
    }
    buffInstituteSelectUI->OpenEach(studies.Keys(), [&](const string& building, const Ref<BuffInstituteSelectData>& entry) {
        entry->buffIds = studies[building];
    }, {this, &BuffInstituteUIControl::OnClickBuff});
    emptyTip->SetActive(studies.IsEmpty());
    bgStarGridUI->Build(studies.Count());
    // Called by hand for the first number, since the event comes only when the count changes.
    OnPropChanged(ItemId::BuffPoint);
}
void BuffInstituteUIControl::OnPropChanged(string itemId) {
    // The event comes for other items too, and only the points have a label here.
    if (itemId == ItemId::BuffPoint) pointLabel->ChangeText(ItemModule->GetItemCount(itemId));
}
void BuffInstituteUIControl::OnClickBuff(Ref<BuffInstituteSelectItemUI> item) {
    // The list can report that nothing is chosen, and then there is no window to open.
    if (!item) return;
    auto param = New<BuffInstituteDetailUIParam>();
    param->buffId = item->GetIData<BuffInstituteSelectData>()->buffIds;
    BuffInstituteDetailWindow::Instance()->Show(param);
}

// ---- one building's studies

void BuffInstituteUpgradeInfoUI::Open(Ref<BuffInstituteDetailUIParam> param) {
    buffIds = param->buffId;
    titleLabel->ChangeText(Format(Localized("{0}升级"), BuildingOf(*BuffModule->GetBuffVO(buffIds[0]))->BuildingName));
    buffPanel_1->Show(buffIds[0]);
    // The window is used for buildings with one study and with two, so the second panel is
    // switched both ways each time.
    buffPanel_2->entity->SetActive(buffIds.Count() > 1);
    if (buffIds.Count() > 1) buffPanel_2->Show(buffIds[1]);
}

void BuffInstituteUnlockItemSelectItemUI::OnLoadData() {
    const auto need = GetIData<BuffInstituteUnlockItemSelectData>();
    SetData(Format("{0:N0}", need->count), ItemModule->GetItemIcon(need->itemId));
    // Having exactly the amount is enough: 50 of 50 gets the enoughColor.
    SetTextColor(ItemModule->GetItemCount(need->itemId) >= need->count ? enoughColor : notEnoughColor);
}

void InstituteBuffDetailPanel::OnEnable() {
    BaseObject::OnEnable();
    // The item's id is not looked at, because any item may be part of the cost.
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { UpdateLater(); }});
    Listen(BuffModule->BuffEventCenter, BuffEventName::OnBuffChanged, {this, &InstituteBuffDetailPanel::UpdateLater});
}
/// Not within a tap: what locks the button then would hear that same tap.
void InstituteBuffDetailPanel::UpdateLater() {
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &InstituteBuffDetailPanel::UpdateInfo});
}

void InstituteBuffDetailPanel::Show(const string& id) {
    // Set first, since UpdateInfo reads it. Name and icon stay the same through all stages and are
    // drawn only here; the rest is drawn anew with every change.
    buffId = id;
    const auto buff = BuffModule->GetBuffVO(id);
    nameLabel->ChangeText(buff->BuffName);
    buffIcon->sprite = buff->GetIcon();
    UpdateInfo();
}

bool InstituteBuffDetailPanel::ShowNeed(
    const Ref<LocalizationLabel>& label, const Ref<Entity>& mark, const string& text, bool isMet) {
    label->ChangeText(text);
    label->ChangeColor(isMet ? completeLabelColor : missingLabelColor);
    mark->SetActive(isMet);
    // Handed back so that a caller can draw a need and test it in one go.
    return isMet;
}
// Draws what the next step asks for and tells whether it is met; costs are not part of it. A
// lesson with unlock conditions asks for a stage of another buff, one without them for the
// building, the player's level and livability. Each kind has its own group of labels, and only one
// group shows.
bool InstituteBuffDetailPanel::ShowNeeds(const BuffInstituteVO& lesson) {
    const string building = BuildingOf(*lesson.BuffVO())->BuildingName;
    const auto& steps = lesson.UnlockCondition;
    buffDescGroup_1->SetActive(steps.IsEmpty());
    buffDescGroup_2->SetActive(!steps.IsEmpty());
    if (!steps.IsEmpty()) {
        const auto before = BuffModule->GetBuffVO(steps[0]->ItemId);
        // The buff's own stage picks the condition, and the last one serves for all stages beyond.
        // With conditions of 1, 3 and 5, stage 0 asks for 1, stage 1 for 3, and stage 4 is held at
        // the last and asks for 5.
        const int stage = steps[std::min(BuffModule->GetBuffStage(buffId), steps.Count() - 1)]->Count;
        // The effect's text names the study where there is one, else the buff's name does.
        const string study = before->BuffEffectDesc.empty() ? before->BuffName : before->BuffEffectDesc;
        const bool isKnown = ShowNeed(preBuffLabel, preBuffReached, Format(Localized("{0}{1}达到{2}级"), building, study, stage),
            BuffModule->GetBuffStage(before->BuffId) >= stage);
        // The earlier buff alone is not enough: this one must also be unlocked already or be free
        // to unlock.
        return isKnown && (BuffModule->GetBuffIsUnlock(buffId) || BuffModule->IsCanUnlockBuff(buffId));
    }
    // The three needs are worked out one by one and joined only at the end. In a single chain of
    // && the first unmet one would stop the rest from being drawn.
    const bool hasBuilding = ShowNeed(
        needBuildingLabel, buildingComplete, Format(Localized("建造{0}"), building), BuffModule->IsTargetBuilt(lesson.BuffId));
    const bool hasLevel = ShowNeed(needLevelLabel, levelComplete, Format(Localized("等级达到{0}级"), lesson.UnlockLevel),
        PlayerModule->GetLevel() >= lesson.UnlockLevel);
    const bool hasComfort = ShowNeed(needLivLabel, livComplete, Format(Localized("宜居度达到{0}"), lesson.UnlockLiv),
        PlayerModule->GetLivability() >= lesson.UnlockLiv);
    // A lesson that asks for no livability hides the whole line, not just its text.
    needLivLabel->entity->Parent()->SetActive(lesson.UnlockLiv > 0);
    return hasBuilding && hasLevel && hasComfort;
}

void InstituteBuffDetailPanel::UpdateInfo() {
    const auto lesson = BuffInstituteCfg::Instance()->GetBuffVOByBuffId(buffId);
    // Without a lesson the panel stays as it was drawn last.
    if (!lesson) return;
    const auto buff = lesson->BuffVO();
    const bool isComplete = BuffModule->IsReachedMaxStage(buffId);
    descLabel->ChangeText(buff->GetDescription());
    stageLabel->ChangeText(LevelText(BuffModule->GetBuffStage(buffId)));
    const bool isReady = ShowNeeds(*lesson);
    // The cost belongs to the present stage, so it is read again on every update.
    const auto costs = lesson->GetNeedItemsByStage();
    // Locked while a need is unmet or an item is short. At the last stage there is no lock, as the
    // button itself is hidden below.
    unlockMask->SetIsLock(!isComplete && !(isReady && ItemModule->ItemEnough(costs)));
    hand->SetActive(BuffModule->NextLesson() == buffId);
    // A tap on the locked button takes the same way as one on the open button, so the player is
    // told of an unmet need or led on to pay.
    unlockMask->notUnlockAction = {Weak(this), &InstituteBuffDetailPanel::OnClickUnlockBtn};
    unlockButton->SetActive(!isComplete);
    levelUpLabel->ChangeText(Localized("升级"));
    stageUpDescLabel->ChangeText(buff->BuffEffectDesc.empty() ? Localized(buff->GetBuffTypeName()) : buff->BuffEffectDesc);
    for (auto& part : currentStageDescGos) part->SetActive(!isComplete);
    currentStageUpCountLabel->ChangeText(BuffModule->GetBuffValueDescById(buffId, false));
    // After the last stage there is no next value to ask for, so a fixed text stands in its place.
    nextStageUpCountLabel->ChangeText(isComplete ? Localized("已满级") : BuffModule->GetNextBuffValueDescById(buffId));
    buffInstituteUnlockItemSelectUI->OpenEach(
        costs, [](const Ref<ItemCount>& cost, const Ref<BuffInstituteUnlockItemSelectData>& entry) {
        entry->itemId = cost->ItemId;
        entry->count = cost->Count;
    });
}

/// One step further. Where only something to pay with is missing, the player can get it there and then.
void InstituteBuffDetailPanel::OnClickUnlockBtn() {
    const auto lesson = BuffInstituteCfg::Instance()->GetBuffVOByBuffId(buffId);
    // A tap does nothing at the last stage, while an upgrade of this buff is under way, or when it
    // counts as a second tap.
    if (!lesson || BuffModule->IsReachedMaxStage(buffId) || BuffModule->IsUpgrading(buffId) || SecondTap::Is()) return;
    // Drawn and tested again, because this is also reached from the locked button and from the
    // callback below.
    if (!ShowNeeds(*lesson)) return TopMiddleMessage::Show("未达到解锁条件");
    // This method is handed to Pay as its callback, so a second run goes through every check from
    // the top. The cost has to be read before UpgradeBuff, as it depends on the stage.
    if (!ItemModule->Pay(lesson->GetNeedItemsByStage(), {Weak(this), &InstituteBuffDetailPanel::OnClickUnlockBtn},
            CurrencyConsumptionType::ResearchUpgrade, buffId))
        return;
    SecondTap::Expect();    // the next step costs more
    TopMiddleMessage::Show("升级成功！");
    // Nothing is redrawn here: the panel listens for item and buff changes and updates itself in
    // the next frame.
    BuffModule->UpgradeBuff(buffId, 1);
}
