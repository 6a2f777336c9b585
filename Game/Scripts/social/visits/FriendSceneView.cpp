#include "social/visits/FriendSceneView.h"
#include "online/LCUserData.h"
#include "online/TellSilence.h"
#include "social/FriendModule.h"
#include "units/PlayModule.h"

DESCRIBE(FriendHeadUI, FriendUIViewSelectItemUI);
DESCRIBE(BackHomeButton, BuildingHideUI, OnClick);
DESCRIBE(FriendSceneView, VokView);

void FriendHeadUI::OnEnable() {
    FriendUIViewSelectItemUI::OnEnable();
    Listen(PlayModule->PlayEventCenter, PlayEventName::OutingChanged, {this, &FriendHeadUI::ShowHost});          // he may go on to the next one
    ShowHost();
}
void FriendHeadUI::ShowHost() {
    const auto host = FriendModule->GetFriendData();
    if (!host || (IData && IData->UserData == host)) return;
    auto data = New<FriendUIViewSelectData>();
    data->UserData = host;
    Init(data);
}
/// Nobody waits for what only the services know: the way home must stay open.
void FriendHeadUI::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    TellSilence(Load(IData));
    child->SetActive(true);
}

void BackHomeButton::OnClick() { FriendModule->BackHome(); }
