/*
 * Fills one bubble with either words or a row of items, puts it over a point and keeps its box
 * within the width of the parent. KeepOnScreen comes last in both ways of showing, because the box
 * has its final width only when its content is set.
 */
#include "ui/messages/PropDowningTip.h"
#include "ui/Layout.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "ui/UIExtensionModule.h"
#include "ui/messages/BaseMessage.h"

DESCRIBE(PropDowningTipsSelectItemUI, SelectItemUI);
DESCRIBE(PropDowningTipsSelectUI, BaseGameSelectUIAT, title, message, messageBox, textPart, listPart);
DESCRIBE(PropDowningTip, BaseObject, propTipInfo);

void PropDowningTipsSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto item = GetIData<PropDowningTipsSelectData>()->item;
    SetData(Text(item->Count), item->GetIcon());
}

void PropDowningTipsSelectUI::ShowTip(const string& name, const string& words, Vector3 position) {
    title->ChangeText(name);
    message->ChangeText(words);
    ShowAt(position, true);
    KeepOnScreen();
}
void PropDowningTipsSelectUI::ShowPropsTip(const List<Ref<ItemCount>>& items, Vector3 position) {
    ShowAt(position, false);
    OpenEach(items, [](auto& item, auto& entry) { entry->item = item; });
    KeepOnScreen();
}
void PropDowningTipsSelectUI::ShowAt(Vector3 position, bool isText) {
    // Both parts belong to the same bubble, so each showing must switch off the one that the last
    // may have used.
    textPart->SetActive(isText);
    listPart->SetActive(!isText);
    entity->SetActive(true);
    entity->Position(position);
}
void PropDowningTipsSelectUI::KeepOnScreen() {
    LayoutTool::Rebuild(messageBox);    // as large as what it shows
    const Rect room = entity->Parent()->rect->WorldRect();
    const float half = messageBox->rect->WorldRect().width / 2;
    // Only the box moves sideways, the entity stays at its point. In a room from 0 to 1000 with a
    // box 300 wide, a point at 950 puts the box at 850.
    messageBox->Position(
        {std::clamp(entity->Position().x, room.x + half, room.x + room.width - half), messageBox->Position().y, 0});
}

Ref<PropDowningTip> PropDowningTip::Instance() { return StripOf<PropDowningTip>(); }
