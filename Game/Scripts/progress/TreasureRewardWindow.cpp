/*
 * Shows rewards as cards in one shared window. ShowRewards wraps the list in a param, Open adds up
 * equal ids and fills the cards, and a click closes the window, after which the param's OnClosed
 * calls OnEnd. ShowLeft first collects gifts in SceneActionModule and shows them together once the
 * player is home.
 */
#include "progress/TreasureRewardWindow.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "units/SceneActionModule.h"

DESCRIBE(BuildingCount, Object, buildingId, count);
DESCRIBE(TreasureRewardSelectItemUI, PlaySelectItemUI, countText);
DESCRIBE(TreasureRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(TreasureRewardUIControl, BaseObject, treasureRewardSelectUI, scrollView, OnClickBox);

void TreasureRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto data = GetIData<TreasureRewardSelectData>();
    SetData(data->name, data->icon);
    // A count of 0 or less clears the text, so a card that is filled again does not keep an old
    // number.
    countText->ChangeText(data->count > 0 ? Format("x{0}", data->count) : string());
    entity->localPosition.z = 0;
    entity->localRotation = Vector3(0);
    entity->localScale = Vector3(1);
}

void TreasureRewardUIControl::Open(Ref<TreasureRewardParam> param) {
    showTime = Frame::time;
    Dictionary<string, int> items, buildings;    // each kind once
    // Two entries of one id with 5 and 3 become a single card with x8.
    for (auto& item : param->rewards) items[item->ItemId] += item->Count;
    for (auto& building : param->buildings) buildings[building->buildingId] += building->count;
    List<Ref<TreasureRewardSelectData>> cards;
    const auto add = [&](const Ref<Sprite>& icon, const string& name, const string& desc, int count) {
        auto card = cards.Add(New<TreasureRewardSelectData>());
        card->icon = icon;
        card->name = name;
        card->desc = desc;
        card->count = count;
    };
    // An id without a row in its table gets no card.
    for (auto& [id, count] : items)
        if (auto row = ItemCfg::Instance()->GetData(id)) add(row->GetIcon(), row->Name, row->Desc, count);
    for (auto& [id, count] : buildings)
        if (auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(id))
            add(row->GetIcon(), row->BuildingName, row->Desc, count);
    treasureRewardSelectUI->Open(cards);
    if (!param->disableDefaultAudio) AudioModule->PlayEffect(AudioKey::Effect_Giftpackage);
}
void TreasureRewardUIControl::OnClickBox() {
    // Clicks do nothing for half a second, so a tap meant for the screen before cannot close the
    // rewards unseen.
    if (std::abs(Frame::time - showTime) >= 0.5f) TreasureRewardWindow::Instance()->Close();
}
// True if the cards need more room than the view in either direction; an equal size still fits.
bool TreasureRewardUIControl::CheckOutRange() const {
    const Vector2 content = scrollView->content->Size(), view = scrollView->viewport->Size();
    return content.x > view.x || content.y > view.y;
}

void TreasureRewardWindow::ShowRewards(const List<Ref<ItemCount>>& rewards, const CheckActionEnd& end) {
    auto param = New<TreasureRewardParam>();
    param->rewards = rewards;
    param->OnEnd = end;
    Instance()->Show(param);
}
void TreasureRewardWindow::ShowLeft(const List<Ref<ItemCount>>& rewards) {
    if (rewards.IsEmpty()) return;
    ModuleControl::SceneActionModule->unseenGifts.AddRange(rewards);
    ModuleControl::SceneActionModule->WhenHome({nullptr, [] {
        CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [](CheckActionEnd end) {
            // Taking the whole list leaves nothing for actions queued by other calls. If 2 and 3
            // gifts came in before the first action runs, it shows all 5, and the second one just
            // ends.
            const auto gifts = std::exchange(ModuleControl::SceneActionModule->unseenGifts, {});
            if (gifts.IsEmpty()) return end();    // he has seen them with the first ones
            TopMiddleMessage::Show("上次没领的礼物，都替你收好了！");
            ShowRewards(gifts, end);
        }});
    }});
}
void TreasureRewardWindow::OnShowing(Ref<IUIParam> param) {
    // The one instance still holds the value of the last show, and IsUseBlur answers from it.
    isUseBlur = Cast<TreasureRewardParam>(param)->isUseBlur;    // before the base looks at it
    WindowOf::OnShowing(param);
}
void TreasureRewardWindow::OnClosing() {
    WindowOf::OnClosing();
    AudioModule->PlayEffect(AudioKey::Effect_CloseGiftpackage);
}
