/*
 * Fills the crest picker from the configured rows, marks and preselects the one in use, and hands
 * the chosen name back to whoever opened it. The selection drives the confirm button through
 * UpdateButtonState, and confirming closes the window before the callback runs.
 */
#include "guild/GuildAvatarWindow.h"
#include "config/guild/GuildCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildModule.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"

DESCRIBE(GuildAvatarItem, PlaySelectItemUI, guildAvatarIcon, guildAvatarIconBG, currentUseMark, selectBgColor, cancleBgColor);
DESCRIBE(GuildAvatarItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(GuildAvatarUI, BaseObject, guildAvatarItemSelectUI, updateGuildAvataBtn, OnClickConfirm);

void GuildAvatarItem::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    guildAvatarIcon->sprite = GuildModule->GetGuildAvatar(IData->avatarItemName);
    currentUseMark->SetActive(IData->isInUse);
}
void GuildAvatarItem::OnChangeSelectState(bool isSelected) {
    BaseDragPlaySelectItemUI::OnChangeSelectState(isSelected);
    guildAvatarIconBG->color = isSelected ? selectBgColor : cancleBgColor;
}

void GuildAvatarUI::Open(Ref<GuildAvatarParam> param) {
    onConfirm = param->onConfirm;
    const auto rows = GuildAvatarItemCfg::Instance()->ConfigList();
    guildAvatarItemSelectUI->OpenEach(rows, [&](const Ref<GuildAvatarItemVO>& row, const Ref<GuildAvatarItemData>& entry) {
        entry->avatarItemName = row->AvatarName;
        entry->isInUse = row->AvatarName == param->avatarId;
    });
    guildAvatarItemSelectUI->OnChangedIndex = {Weak(this), [this](Ref<GuildAvatarItem>) { UpdateButtonState(); }};
    guildAvatarItemSelectUI->SetSelectIndex(rows.FindIndex([&](auto& row) { return row->AvatarName == param->avatarId; }));
    // Set here as well, so the button does not depend on SetSelectIndex raising OnChangedIndex.
    UpdateButtonState();
}
void GuildAvatarUI::UpdateButtonState() {
    const auto chosen = guildAvatarItemSelectUI->SelectDataAT();
    // Hidden while nothing is chosen or the choice is the crest already in use, so there is no
    // confirming without a change.
    updateGuildAvataBtn->entity->SetActive(chosen && !chosen->isInUse);
}
void GuildAvatarUI::OnClickConfirm() {
    const auto chosen = guildAvatarItemSelectUI->SelectDataAT();
    if (!chosen || !GuildAvatarWindow::Instance()->IsOpen()) return;    // a second tap, while it closes
    GuildAvatarWindow::Instance()->Close();
    // The exchange empties onConfirm before the call, so one opening yields one answer, and the
    // callback may open this window again with a new one.
    std::exchange(onConfirm, {})(chosen->avatarItemName);
}
