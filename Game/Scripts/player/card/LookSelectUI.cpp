/*
 * Shows one thing to choose with its marks, and decides what a tap does. An unlocked one hands its
 * id to onPick, so the same cell serves different pages; a locked one opens the window about its
 * source.
 */
#include "player/card/LookSelectUI.h"
#include "graphics/Sprite.h"

DESCRIBE(LookSelectItemUI, PlaySelectItemUI, usedTip, selectedTip, lockPanel);
DESCRIBE(LookSelectUI, BaseGameSelectUIAT);

void LookSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->picture);
    usedTip->SetActive(IData->isUsed);
    selectedTip->SetActive(IData->isPicked);
    lockPanel->SetActive(IData->isLocked);
}
void LookSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    if (!IData->isLocked) return IData->onPick(IData->id);
    auto param = New<PlayerInfoItemSourceUIParam>();
    param->sourceType = IData->source;
    param->itemId = IData->id;
    PlayerInfoItemSourceWindow::Instance()->Show(param);
}
