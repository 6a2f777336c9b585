/*
 * Shows guild tags in two ways: ShowTags lists given ids, with remove buttons if it is handed an
 * action, and GuildLabelUI lets the player choose among all configured tags. There OnSelect keeps
 * selectedTags and each entry's isSelected in step, and CheckTagState then refreshes the tips. The
 * choice leaves the window only through OnClickConfirm.
 */
#include "guild/GuildLabelWindow.h"
#include "config/guild/GuildCfg.h"

DESCRIBE(GuildLabelItem, PlaySelectItemUI, (selectTip), (fullTip), (removeBtn), OnRemoveClick);
DESCRIBE(GuildLabelSelectUI, BaseGameSelectUIAT);
DESCRIBE(GuildLabelUI, BaseObject, selectorUI, OnClickConfirm);

// ---- tags

Ref<GuildTagVO> GuildLabelItemData::TagVO() const {
    const auto table = GuildTagCfg::Instance();
    // An id that the table does not know gives null, and OnLoadData then hides the row.
    return table->HasData(tagId) ? table->GetData(tagId) : nullptr;
}

void GuildLabelItem::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto tag = IData->TagVO();
    SetData(tag ? tag->TagName : string());
    entity->SetActive(bool(tag));
    SetSelected(IData->isSelected);
    if (fullTip) fullTip->SetActive(false);
    if (removeBtn) removeBtn->SetActive(IData->showRemoveBtn);
}
void GuildLabelItem::OnClick() {
    PlaySelectItemUIAT::OnClick();
    IData->OnClick(this);
}
void GuildLabelItem::SetSelected(bool isSelected) {
    IData->isSelected = isSelected;
    if (selectTip) selectTip->SetActive(isSelected);
}

void GuildLabelSelectUI::ShowTags(const List<string>& tagIds, const Action<Ref<GuildLabelItem>>& remove) {
    OpenEach(tagIds, [&](const string& id, const Ref<GuildLabelItemData>& entry) {
        entry->tagId = id;
        entry->showRemoveBtn = bool(remove);
        entry->OnRemove = remove;
    });
}
void GuildLabelSelectUI::CheckTagState(const List<string>& chosen) {
    // With two tags chosen, each unchosen one shows its fullTip; with one or none, no row does.
    for (auto& item : GetListAT())
        if (item->fullTip) item->fullTip->SetActive(chosen.Count() > 1 && !item->GetIData()->isSelected);
}

// ---- choosing them

void GuildLabelUI::Open(Ref<GuildLabelParam> param) {
    selectedTags = param->guildLaberList;
    onConfirm = param->confirmAction;
    selectorUI->OpenEach(
        GuildTagCfg::Instance()->ConfigList(), [&](const Ref<GuildTagVO>& row, const Ref<GuildLabelItemData>& entry) {
        entry->tagId = row->GuildTagID;
        entry->isSelected = param->IsSelected(row->GuildTagID);
        entry->OnClick = {Weak(this), &GuildLabelUI::OnSelect};
    });
    // Comes after the rows are opened, because OnLoadData switches each fullTip off.
    selectorUI->CheckTagState(selectedTags);
}
void GuildLabelUI::OnSelect(Ref<GuildLabelItem> item) {
    const auto entry = item->GetIData();
    // At the limit only a further tag is refused; a chosen one can still be taken away.
    if (!entry->isSelected && selectedTags.Count() >= Most) return;
    item->SetSelected(!entry->isSelected);
    // SetSelected has just flipped the entry, so this reads the new state.
    if (entry->isSelected) selectedTags.AddOnce(entry->tagId);
    else selectedTags.Remove(entry->tagId);
    selectorUI->CheckTagState(selectedTags);
}
void GuildLabelUI::OnClickConfirm() {
    if (!GuildLabelWindow::Instance()->IsOpen()) return;    // a second tap, while it closes
    GuildLabelWindow::Instance()->Close();
    // Emptied before the call, so the callback runs once for each opening.
    std::exchange(onConfirm, {})(selectedTags);
}
