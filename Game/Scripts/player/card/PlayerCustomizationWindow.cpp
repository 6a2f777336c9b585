/*
 * Runs the designer around the card: opens it, switches pages, saves, resets and asks before
 * changes are lost. The JSON in saved is the look last known to be stored, and OnClose compares
 * the card with it. Save and Reset both go through Send and share one task, so a second one can't
 * start while the first is running.
 */
#include "player/card/PlayerCustomizationWindow.h"
#include "player/PlayerModule.h"
#include "player/card/PlayerPortraitPanel.h"
#include "ui/AlertWindow.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "ui/lists/TabPages.h"

DESCRIBE(PlayerCustomizationUIControl, BaseObject, card, tagSelectUI, stickerDisplayPanel, bottomBtnsRect, ClickSave, ClickReset,
    OnClose);

void PlayerCustomizationUIControl::Open() {
    card->Show(PlayerModule->GetCardLook());
    // Read back from the card, so that anything Show itself alters doesn't count as a change by
    // the player.
    saved = ToJson(card->Look());
    tagSelectUI->OnChangedSelectHandle = {Weak(this), &PlayerCustomizationUIControl::OnChangeTagIndex};
    tagSelectUI->OpenFirst();
}
/// Backgrounds are wide: there the list of stickers gives them its room.
void PlayerCustomizationUIControl::OnChangeTagIndex(int index) {
    static constexpr int Backgrounds = 1;
    static constexpr float ListWidth = 165;
    stickerDisplayPanel->SetActive(index != Backgrounds);
    // The right edge goes to 0 without the list and to -165 beside it; the top stays as it is.
    bottomBtnsRect->rect->OffsetMax({index == Backgrounds ? 0 : -ListWidth, bottomBtnsRect->rect->OffsetMax().y});
}

void PlayerCustomizationUIControl::ClickSave() {
    if (saving.IsDone()) saving = Save();
}
void PlayerCustomizationUIControl::ClickReset() {
    AlertWindow::Show({.content = "重置会将贴纸、背景和动物全部还原，是否重置？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {Weak(this),
            [this] {
        // Asked when the player confirms, since that may be long after the tap.
        if (saving.IsDone()) saving = Reset();
    }},
        .tipKey = "重置贴纸"});
}
Task<> PlayerCustomizationUIControl::Save() {
    if (co_await Send(card->Look())) TopMiddleMessage::Show("保存成功");
}
Task<> PlayerCustomizationUIControl::Reset() {
    // The card is shown anew only once the reset is stored; if that fails, his changes stay.
    if (co_await Send(CardLook::Usual())) card->Show(PlayerModule->GetCardLook());
}
// Takes the look by value, so the coroutine has its own copy while it waits.
Task<bool> PlayerCustomizationUIControl::Send(CardLook look) {
    const ShortLoadJob waiting(ShortLoadKey::SavePlayerCard, "保存中……");
    if (!co_await PlayerModule->SaveCard(look)) co_return TopMiddleMessage::Refuse("暂时联系不上，请稍后再试。");
    // Reached only after success: a refused save leaves the old value, and OnClose still asks.
    saved = ToJson(look.Sound());
    co_return true;
}
void PlayerCustomizationUIControl::OnClose() {
    const auto close = [] { PlayerCustomizationWindow::Instance()->Close(); };
    if (ToJson(card->Look()) == saved) return close();
    // The action captures nothing of this control, so it needs no owner.
    AlertWindow::Show({.content = "改动未储存，是否退出编辑？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {nullptr, close}});
}
