/*
 * Rows of the settings window, each joining a list of choices to one value in SettingsModule. When
 * a row is enabled it shows the place given by Stored, and a choice of the player goes through
 * OnChangedSelectHandle to Store. The graphics rows and the quality row also follow each other
 * through SettingsEvent: a new quality makes the graphics rows show their values again, and a
 * change in one of those turns the quality to SelfDefined. The two rows about refusing others must
 * also reach the server, and go back if that fails.
 */
#include "settings/SettingItemUI_Select.h"
#include "account/service/NetDataModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/profile/BlacklistWindow.h"
#include "resources/Device.h"
#include "settings/SettingsModule.h"
#include "sound/AudioModule.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(SettingItemUI_Select, BaseObject, selectUI);
DESCRIBE(SettingItemUI_Graphics, SettingItemUI_Select);
DESCRIBE(SettingItemUI_Shadow, SettingItemUI_Graphics);
DESCRIBE(SettingItemUI_FrameRate, SettingItemUI_Graphics);
DESCRIBE(SettingItemUI_Resolution, SettingItemUI_Graphics);
DESCRIBE(SettingItemUI_VerticalSynchronization, SettingItemUI_Graphics);
DESCRIBE(SettingItemUI_AnimationDetail, SettingItemUI_Graphics);
DESCRIBE(SettingItemUI_SettingItemUI_PlotDetails, SettingItemUI_Graphics);
DESCRIBE(SettingItemUI_Visual, SettingItemUI_Select);
DESCRIBE(SettingItemUI_FriendApplication, SettingItemUI_Select);
DESCRIBE(SettingItemUI_UnknownVisitors, SettingItemUI_Select);
DESCRIBE(SettingItemUI_Language, SettingItemUI_Select);
DESCRIBE(SettingItemUI_Quality, SettingItemUI_Select);
DESCRIBE(SettingItemUI_ToLink, SettingItemUI_Select, URL, OnClickToLink);
DESCRIBE(SettingItemUI_BlacklistShow, BaseObject, OpenWindow);

void SettingItemUI_Select::OnEnable() {
    BaseObject::OnEnable();
    ShowStored();
}
void SettingItemUI_Select::ShowStored() {
    // The handler is taken off while the list opens and moves to the stored place. Otherwise that
    // move could pass for a choice, click and store again.
    selectUI->OnChangedSelectHandle = {};
    selectUI->Open(Action<int>());
    CheckStateInfo();
    selectUI->OnChangedSelectHandle = {this, &SettingItemUI_Select::OnChangedSelectHandle};
}
void SettingItemUI_Select::Click() { AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags); }
void SettingItemUI_Select::OnChangedSelectHandle(int index) {
    Click();
    Store(index);
}

void SettingItemUI_Graphics::OnEnable() {
    SettingItemUI_Select::OnEnable();
    Listen(
        SettingsModule->SettingsEvent, SettingeEvenName::QualityModeChange, {this, &SettingItemUI_Graphics::OnQualityModeChange});
}
void SettingItemUI_Graphics::OnQualityModeChange() {
    // Moving the list can call OnChangedSelectHandle, which uses up the flag. It is cleared
    // afterwards as well, because a list already at the right place may not call, and the player's
    // next choice would then be swallowed.
    changedBy = true;
    CheckStateInfo();
    changedBy = false;
}
void SettingItemUI_Graphics::OnChangedSelectHandle(int index) {
    // The second test also protects values that the list cannot show. With shadows at Dynamic,
    // Stored is 1; choosing 1 again returns here, while Store would turn Dynamic into Static.
    if (std::exchange(changedBy, false) || index == Stored()) return;
    SettingItemUI_Select::OnChangedSelectHandle(index);
    // Comes after the value is stored, because the module copies the current items as the player's
    // own quality.
    SettingsModule->PostQualityItemChange();
}

int SettingItemUI_Shadow::Stored() { return SettingsModule->GetShadowMode() != ShadowMode::Off; }
// On gives ShadowMode 1, which is Static. Dynamic comes only with a quality as a whole.
void SettingItemUI_Shadow::Store(int index) { SettingsModule->SetShadowMode(ShadowMode(index > 0)); }
int SettingItemUI_FrameRate::Stored() { return int(SettingsModule->GetFPSMode()); }
void SettingItemUI_FrameRate::Store(int index) { SettingsModule->SetFPSMode(FPSMode(index)); }
int SettingItemUI_Resolution::Stored() { return int(SettingsModule->GetResolutionMode()); }
void SettingItemUI_Resolution::Store(int index) { SettingsModule->SetResolutionMode(ResolutionMode(index)); }
int SettingItemUI_VerticalSynchronization::Stored() { return int(SettingsModule->GetVerticalSynchronizationMode()); }
void SettingItemUI_VerticalSynchronization::Store(int index) {
    SettingsModule->SetVerticalSynchronizationMode(VerticalSynchronizationMode(index > 0));
}
int SettingItemUI_AnimationDetail::Stored() { return SettingsModule->GetFarAnimationDetailState(); }
void SettingItemUI_AnimationDetail::Store(int index) { SettingsModule->SetFarAnimationDetailState(index > 0); }
int SettingItemUI_SettingItemUI_PlotDetails::Stored() { return int(SettingsModule->GetPlotDetailMode()); }
void SettingItemUI_SettingItemUI_PlotDetails::Store(int index) { SettingsModule->SetPlotDetailMode(PlotDetailMode(index > 0)); }
int SettingItemUI_Visual::Stored() { return int(SettingsModule->GetCameraDistanceMode()); }
void SettingItemUI_Visual::Store(int index) { SettingsModule->SetCameraDistanceMode(CameraDistanceMode(index)); }

/// Others read in his row whom he refuses. Without an answer it stays as it was.
static Task<> TellOthers(Ref<SettingItemUI_Select> choice, string column, bool isRefused, Action<bool> store) {
    // The setting changes at once, before the server is asked, and is taken back below if the save
    // fails or no answer comes. The row is held by a Ref of the coroutine's own, since the wait
    // can outlast the call that began it.
    store(isRefused);
    Ref<LCUserData> own;
    try {
        own = co_await ModuleControl::NetModule->GetReCachePlayerLC();
        if (own) own->Set(column, isRefused);
        if (own && co_await own->TrySave()) co_return;
    } catch (const WendleGameService::NoAnswer& silence) { LogWarning("{0}", silence.what()); }
    // The player's data was changed before the save, so it goes back too and agrees with the
    // setting again.
    if (own) own->Set(column, !isRefused);
    store(!isRefused);
    // The window may have closed during the wait. ShowStored moves the list without calling Store,
    // so going back sends no new request.
    if (choice->IsActiveAndEnabled()) choice->ShowStored();
    // Without a SystemId the player is only told to log in; with one, the failure goes on to the
    // caller as NoAnswer.
    if (ModuleControl::NetModule->SystemId().empty()) co_return TopMiddleMessage::Show("登录以后就能选了。");
    throw WendleGameService::NoAnswer("nobody knows whom he refuses");
}
int SettingItemUI_FriendApplication::Stored() { return SettingsModule->GetBlockSocialRequests(); }
void SettingItemUI_FriendApplication::Store(int index) {
    TellSilence(TellOthers(
        this, UserDataKey::RefusesRequests, index > 0, {SettingsModule.Get(), &::SettingsModule::SetBlockSocialRequests}));
}
int SettingItemUI_UnknownVisitors::Stored() { return SettingsModule->GetBlockUnknownVisitors(); }
void SettingItemUI_UnknownVisitors::Store(int index) {
    TellSilence(TellOthers(
        this, UserDataKey::RefusesVisitors, index > 0, {SettingsModule.Get(), &::SettingsModule::SetBlockUnknownVisitors}));
}
int SettingItemUI_Language::Stored() { return int(SettingsModule->GetLanguage()); }
void SettingItemUI_Language::Store(int index) { SettingsModule->SetLanguage(GameLanguageId(index)); }

void SettingItemUI_Quality::OnEnable() {
    SettingItemUI_Select::OnEnable();
    Listen(
        SettingsModule->SettingsEvent, SettingeEvenName::QualityItemChange, {this, &SettingItemUI_Quality::OnQualityItemChange});
}
int SettingItemUI_Quality::Stored() { return int(SettingsModule->GetQualityMode()); }
void SettingItemUI_Quality::OnQualityItemChange() {
    // The quality is already SelfDefined when this event comes. The flag keeps the list's move to
    // that place from being taken for a choice, which would call SetQualityMode.
    changedBy = true;
    CheckStateInfo();
}
void SettingItemUI_Quality::OnChangedSelectHandle(int index) {
    if (std::exchange(changedBy, false)) return;
    Click();
    // There is no comparison with Stored here: with false, SetQualityMode itself returns early
    // when the quality is the same.
    SettingsModule->SetQualityMode(QualityMode(index), false);
}

void SettingItemUI_ToLink::OnAwake() {
    SettingItemUI_Select::OnAwake();
    // A row with nothing to open is not shown.
    if (URL.empty()) entity->SetActive(false);
}
void SettingItemUI_ToLink::OnClickToLink() {
    if (!URL.empty()) Device::OpenUrl(URL);
}
void SettingItemUI_BlacklistShow::OpenWindow() { BlacklistWindow::Instance()->Show(); }
