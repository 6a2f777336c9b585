/*
 * Runs the view shown on a host's island: the host's head, the way home, and what going back puts
 * away. FriendHeadUI takes the host from FriendModule when it is enabled and again whenever the
 * outing changes.
 */
#include "social/visits/FriendSceneView.h"
#include "online/LCUserData.h"
#include "online/TellSilence.h"
#include "social/FriendModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "units/PlayModule.h"

DESCRIBE(FriendHeadUI, FriendUIViewSelectItemUI);
DESCRIBE(BackHomeButton, BuildingHideUI, OnClick);
DESCRIBE(FriendSceneView, VokView);

void FriendHeadUI::OnEnable() {
    FriendUIViewSelectItemUI::OnEnable();
    Listen(PlayModule->PlayEventCenter, PlayEventName::OutingChanged,
        {this, &FriendHeadUI::ShowHost});    // he may go on to the next one
    ShowHost();
}
void FriendHeadUI::ShowHost() {
    const auto host = FriendModule->GetFriendData();
    // Without a host, or with the same one as before, the head stays as it is and isn't loaded
    // again.
    if (!host || (IData && IData->UserData == host)) return;
    auto data = New<FriendUIViewSelectData>();
    data->UserData = host;
    Init(data);
}
/// Nobody waits for what only the services know: the way home must stay open.
void FriendHeadUI::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    // Not awaited, so the child is shown before the answer is in.
    TellSilence(Load(IData));
    child->SetActive(true);
}

void FriendSceneView::OnBack() {
    VokView::OnBack();
    const auto& hand = ModuleControl::InputControlModule;
    hand->CheckCancelUseing();
    // The cell view is fetched only after HasCellView has confirmed that there is one.
    if (hand->HasCellView()) hand->GetCellViewSystem()->CloseByUserControl();
}

void BackHomeButton::OnClick() { FriendModule->BackHome(); }
