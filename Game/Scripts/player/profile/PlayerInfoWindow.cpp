/*
 * Opens a player's card and keeps it up to date. Open settles whose card it is, LoadData numbers
 * each attempt and handles silence, and Load fetches the player, his relation and his look before
 * it hands them to the picture and to the views that implement IPlayerInfoView. An attempt that a
 * newer one has overtaken draws nothing.
 */
#include "player/profile/PlayerInfoWindow.h"
#include "account/service/NetDataModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokIMSystem.h"
#include "player/PlayerModule.h"
#include "player/card/PlayerPortraitPanel.h"
#include "player/profile/IPlayerInfoView.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "ui/lists/TabPages.h"

DESCRIBE(PlayInfoControl, BaseObject, content, noAnswer, tagSelectUI, card);

void PlayInfoControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnPlayerInfoChanged, {this, [this] { LoadData(); }});
    Listen(VokIMSystem::Intance()->OnLinkedAgain, {this, [this] {
        // After a lost connection a card that is already shown stays; just the one without an
        // answer is asked for again.
        if (noAnswer->IsActive()) LoadData();
    }});
    if (content->IsActive() && shownId == NetModule->SystemId())
        card->Show(PlayerModule->GetCardLook());    // he comes from the designer
}
void PlayInfoControl::Open(Ref<PlayerInfoUIParam> param) {
    // An empty id is replaced by the player's own here, so the comparisons with shownId work on a
    // real id.
    shownId = param->wendleGameSystemId.empty() ? NetModule->SystemId() : param->wendleGameSystemId;
    tagSelectUI->OpenFirst();
    LoadData();
}
Task<> PlayInfoControl::LoadData() {
    const ShortLoadJob waiting(ShortLoadKey::GetPlayerInfo, "加载中……");
    // If a second load starts while the first waits, loads is 2 and the first still has 1, so it
    // stops at its next comparison.
    const int asked = ++loads;
    noAnswer->SetActive(false);
    try {
        co_await Load(shownId, asked);
    } catch (const WendleGameService::NoAnswer& silence) {
        LogWarning("{0}", silence.what());
        // The notice is for an empty window. If a reload fails, the card from before remains.
        if (asked == loads) noAnswer->SetActive(!content->IsActive());
    }
}
Task<> PlayInfoControl::Load(string id, int asked) {
    const bool isOwn = id == NetModule->SystemId();
    const auto user = isOwn ? co_await NetModule->GetReCachePlayerLC() : co_await NetModule->ReFindUserData(id);
    // Compared before the missing player is dealt with, or an overtaken load could close the
    // window of the next one.
    if (asked != loads) co_return;
    // His own missing record counts as silence, so LoadData can offer the notice; for somebody
    // else the account is reported as expired and the window closes.
    if (!user && isOwn) throw WendleGameService::NoAnswer("nobody is signed in");
    if (!user) {
        TopMiddleMessage::Show(Format(Localized("该账号信息已过期： {0}"), id));
        co_return PlayerInfoWindow::Instance()->Close();
    }
    const auto type = co_await PlayerModule->UpdatePlayerInfoType(user);
    const auto look = isOwn ? PlayerModule->GetCardLook() : co_await PlayerModule->FindCardLook(id);
    if (asked != loads) co_return;
    card->Show(look);
    // The content becomes visible after the views have been filled, so the player before is not
    // seen in between.
    for (auto& page : FindComponents<IPlayerInfoView>(true)) page->OnInit(user, type);
    content->SetActive(true);
}

void PlayerInfoWindow::ShowCard(const string& playerId) {
    if (Instance()->IsOpen()) {
        if (Instance()->Control()->shownId == playerId) return;
        Instance()->Close(false);
    }
    auto param = New<PlayerInfoUIParam>();
    param->wendleGameSystemId = playerId;
    Instance()->Show(param);
}
// With the content hidden, a failed load for the next player brings up the notice again, since
// LoadData looks at just that.
void PlayerInfoWindow::OnClosed() {
    WindowOf::OnClosed();
    Control()->content->SetActive(false);    // the next one sees nothing of him
}
