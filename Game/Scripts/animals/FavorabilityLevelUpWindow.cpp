/*
 * Announces for a few seconds that one friend, or the whole town, likes the player more. Open
 * shows one of two panels by isNpcLevelUp and starts End, which closes the window after 2.5
 * seconds for a friend or 6 for the town. A tap can close it sooner through OnClickBox, though not
 * at once.
 */
#include "animals/FavorabilityLevelUpWindow.h"
#include "animals/AnimalModule.h"
#include "animals/Favorability.h"
#include "animals/FriendFigure.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(FavorabilityLevelUpUIControl, BaseObject, NPCShow, allLevelShow, npcHeadIcon, npcLevelUpTipLabel,
    relationshipBeforeLabel, relationshipAfterLabel, orderCoinBeforeLabel, orderCoinAfterLabel, orderExpBeforeLabel,
    orderExpAfterLabel, specialOrderBeforeLabel, specialOrderAfterLabel, favorability, OnClickBox);

void FavorabilityLevelUpUIControl::Open(Ref<FavorabilityLevelUpParam> shown) {
    param = std::move(shown);
    // OnClickBox measures from this moment.
    showTime = Frame::time;
    NPCShow->SetActive(param->isNpcLevelUp);
    allLevelShow->SetActive(!param->isNpcLevelUp);
    if (param->isNpcLevelUp) {
        npcHeadIcon->Show(param->npcUnit, "act_emoji_heart");
        npcLevelUpTipLabel->ChangeText(
            Format(Localized("{0}更喜欢你了！"), SceneUnitCfg::Instance()->GetData(param->npcUnit)->SceneUnitName));
        favorability->UpdateFavorability(param->npcUnit);
    } else ShowTown();
    // A countdown from an earlier opening would otherwise go on and close this one too soon.
    ending.Stop();
    ending = StartRoutine(End(param->isNpcLevelUp ? 2.5f : 6));
}
void FavorabilityLevelUpUIControl::ShowTown() {
    const int level = param->level;
    const auto rowOf = [](int at) {
        // The row for a level is asked for as the one that follows the level below. For a town at
        // level 5, "before" asks for what follows 3 and "after" for what follows 4.
        const auto row = AnimalFavorabilityBonusCfg::Instance()->GetNextLevel(at - 1);
        // Where there is no such row, a new one with its default values stands in, so the labels
        // below need no null checks.
        return row ? row : New<AnimalFavorabilityBonusVO>();
    };
    const auto before = rowOf(level - 1), after = rowOf(level);
    relationshipBeforeLabel->ChangeText(level - 1);
    relationshipAfterLabel->ChangeText(level);
    orderCoinBeforeLabel->ChangeText(Format("{0}%", before->AddOrderCoinPersents));
    orderCoinAfterLabel->ChangeText(Format("{0}%", after->AddOrderCoinPersents));
    orderExpBeforeLabel->ChangeText(Format("{0}%", before->AddOrderExperiencePersents));
    orderExpAfterLabel->ChangeText(Format("{0}%", after->AddOrderExperiencePersents));
    specialOrderBeforeLabel->ChangeText(before->AddSpecialOrderCount);
    specialOrderAfterLabel->ChangeText(after->AddSpecialOrderCount);
}
Routine FavorabilityLevelUpUIControl::End(float seconds) {
    co_await Seconds(seconds);
    FavorabilityLevelUpWindow::Instance()->Close();
}
void FavorabilityLevelUpUIControl::OnClickBox() {
    static constexpr float SeenFor = 1.5f;
    // Taps in the first 1.5 seconds are ignored, so one made just as the window appears doesn't
    // close it. For a friend that leaves about a second in which a tap counts.
    if (Frame::time - showTime >= SeenFor) FavorabilityLevelUpWindow::Instance()->Close();
}
