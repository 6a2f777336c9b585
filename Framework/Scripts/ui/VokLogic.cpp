/*
 * Takes a scene object's driver from template to asset to its end, and parks the wishes that come
 * before the asset does. SetAsset runs the hooks in a fixed order and finishes in Complete, which
 * carries out what was parked; Destroy ends it once. The VokScreen part passes on the stages of a
 * showing, first to the screen's own hook and then to the listeners.
 */
#include "ui/VokLogic.h"
#include "resources/Template.h"
#include "ui/View.h"

DESCRIBE(VokLogic, Object);
DESCRIBE(VokComponent, VokLogic);
DESCRIBE(VokScreen, VokComponent);
DESCRIBE(PoolComponent, VokComponent);

static const string Active = "_Active_", Parent = "_Parent_", WorldPositionStays = "_WorldPositionStays_";

void VokLogic::SetPrefab(Ref<Entity> prefab) {
    _prefab = prefab;
    _isPrefabComplete = true;
    DispatchEvent(EventName::UI_LOAD_COMPLETE);
}

void VokLogic::SetAsset(Ref<Entity> asset) {
    if (!asset) LogError("资源为空");
    if (_isDistroyed) return;
    _prefab = nullptr;
    _asset = asset;
    _isCreateComplete = true;
    if (asset) ConnectByName(*this, asset);
    OnAssetComplete();
    OnBindAsset(asset);
    OnCreationComplete();
    OnInitialize();
    // Set before Complete, or SetActive and SetParent would park the replayed wishes again. A wish
    // made inside the hooks above is still parked and gets carried out there.
    _isInitComplete = true;
    Complete();
}
void VokLogic::Complete() {
    if (_isDistroyed) return;    // a hook may have ended it
    // Must come before the parked wish: SetActive compares with _activated, so for an asset that
    // arrives active a parked false would look fulfilled already and leave it on.
    if (_asset->IsActiveInScene()) ActiveDisplay();
    AutoGetCache<bool>(Active, {this, &VokLogic::SetActive});
    AutoGetCache<Ref<Entity>>(Parent, {this, [this](Ref<Entity> parent) {
        bool stays = true;
        AutoGetCache<bool>(WorldPositionStays, {this, [&](bool value) { stays = value; }});
        SetParent(parent, stays);
    }});
    DispatchEvent(EventName::UI_CREATE_COMPLETE);
}

void VokLogic::SetActive(bool active) {
    // Wishes share one key: true followed by false leaves just the false.
    if (!_isInitComplete) return PushCache(Active, active);
    if (active == _activated) return;
    _asset->SetActive(active);
    active ? ActiveDisplay() : DeactiveDisplay();
}
void VokLogic::SetParent(Ref<Entity> parent, bool worldPositionStays) {
    if (_isInitComplete) return _asset->SetParent(parent, worldPositionStays);
    PushCache(Parent, Ref<Object>(parent));
    PushCache(WorldPositionStays, worldPositionStays);
}
void VokLogic::ActiveDisplay() {
    if (_activated) return;
    _activated = true;
    OnActiveDisplay();
    DispatchEvent(EventName::UI_ACTIVATE);
}
void VokLogic::DeactiveDisplay() {
    if (!_activated) return;
    _activated = false;
    OnDeActiveDisplay();
    DispatchEvent(EventName::UI_DEACTIVATE);
}
// The flag comes first, so a listener that calls Destroy again changes nothing. UI_DESTROY has to
// go out before RemoveAllEvent, and OnDestroy runs when Asset() is already null.
void VokLogic::Destroy() {
    if (_isDistroyed) return;
    _isDistroyed = true;
    if (auto asset = std::exchange(_asset, nullptr)) asset->Destroy();
    _isCreateComplete = _activated = _isPrefabComplete = false;
    DispatchEvent(EventName::UI_DESTROY);
    RemoveAllEvent();
    OnDestroy();
}

Ref<Component> VokComponent::GetComponent(string_view path, const string& typeName) const {
    auto child = GetChild(path);
    auto* type = Class::Find(typeName);
    if (!child || !type) return nullptr;
    return child->Components().Find([&](auto& component) { return component && Class::Of(*component).Is(*type); });
}

void VokScreen::OnDestroy() { _owner = nullptr; }
void VokScreen::Internal_Init(Ref<View> view) { _owner = view; }
void VokScreen::Internal_Showing(Ref<IUIParam> param) {
    OnShowing(param);
    DispatchEvent(Event<Ref<IUIParam>>(EventName::SHOW), param);
}
void VokScreen::Internal_Showed() {
    OnShowed();
    DispatchEvent(EventName::SHOWED);
}
void VokScreen::Internal_Closing() {
    _owner = nullptr;    // a second wish to close it is none
    OnClosing();
    DispatchEvent(EventName::CLOSE);
}
void VokScreen::Internal_Closed() {
    OnClosed();
    DispatchEvent(EventName::CLOSED);
}
void VokScreen::Internal_Hide() {
    OnHide();
    DispatchEvent(EventName::HIDE);
}
void VokScreen::Internal_UnHide() {
    OnUnHide();
    DispatchEvent(EventName::UNHIDE);
}
// False as soon as closing begins, since Internal_Closing drops the owner, even if the view still
// counts as open.
bool VokScreen::IsOpen() const {
    auto owner = _owner.Lock();
    return owner && owner->IsOpen();
}
bool VokScreen::IsShowed() const {
    auto owner = _owner.Lock();
    return owner && owner->IsShowed();
}

void PoolComponent::Recycle() { DispatchEvent(Event<Ref<PoolComponent>>(EventName::RECYCLE), Ref<PoolComponent>(this)); }
