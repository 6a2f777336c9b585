/*
 * Asks the player which of two diverged saves to go on with. Ask shows both in one window, each
 * button runs Choose, and the callback then lets the caller load again. Choose puts the unchosen
 * save aside before it settles anything else.
 */
#include "online/TwoSaves.h"
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/KeptSave.h"
#include "player/PlayerDiskData.h"
#include "save/DataFactory.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"
#include "views/PlayGameDiskData.h"

/// By what he knows it again.
static string Describe(const Dictionary<string, string>& save) {
    const auto player = DataFactory::GetDataFromSaveMap<PlayerDiskData>(save);
    const auto items = DataFactory::GetDataFromSaveMap<ItemDiskData>(save);
    // A save that lacks these parts shows as level 1 with 0 coins.
    return Format(Localized("{0}级，{1}金币", "UI_NetWork_TwoSaves_Save"), player ? player->GetLevel() : 1,
        items ? items->GetItemCount(ItemId::Coin) : 0);
}
static string LastPlay(const Dictionary<string, string>& save) {
    const auto play = DataFactory::GetDataFromSaveMap<PlayGameDiskData>(save);
    // A missing or unreadable time counts as 0 seconds, the beginning of 1970.
    return DateTime::FromUnixSeconds(ParseNumber<double>(play ? play->GetSaveGameTime() : "").value_or(0))
        .ToLocal()
        .ToText("MM-dd HH:mm:ss");
}

void TwoSaves::Ask(Action<> decided) const {
    const auto choose = [&](bool isOwn) -> Action<> {
        // The window outlives this call, so each button holds its own copy of both saves and of
        // the callback.
        return {nullptr, [saves = *this, isOwn, decided] {
            saves.Choose(isOwn);
            decided();
        }};
    };
    // Two saves at level 12 with 300 coins would look the same, so then the times of last play are
    // shown.
    const auto describe = Describe(own) == Describe(other) ? &LastPlay : &Describe;
    const string question = Localized(
        "你在两台设备上都玩过，接着玩哪一份？\n这台设备：{0}\n别的设备：{1}\n另一份会在这里留七天。", "UI_NetWork_TwoSaves");
    AlertWindow::Show({.content = Format(question, describe(own), describe(other)),
        .buttonType = AlertButtonType::onlyConfirmAndCancel,
        .confirmAction = choose(true),
        .cancleAction = choose(false),
        .confirmLabelText = Localized("这台设备", "UI_NetWork_TwoSaves_Own"),
        .cancleLabelText = Localized("别的设备", "UI_NetWork_TwoSaves_Other")});
}
void TwoSaves::Choose(bool isOwn) const {
    if (!KeptSave::PutAside(isOwn ? other : own))    // the question comes again
        return TopMiddleMessage::Show(Localized("磁盘满了，另一份没有地方放。先腾一点出来吧。", "UI_NetWork_TwoSaves_Full"));
    if (isOwn) KeptSave::LetContinue(playerId, stamp);
    else KeptSave::Remove(playerId);
}
