#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct AvatarHeadUI;
struct LookSelectUI;
struct TabPages;

struct AvatarSelectControl : BaseObject, ModuleControl {
    void Open();
    void OnClickUse();
    Ref<TabPages> tagSelectUI;
    Ref<LookSelectUI> selectUI, selectFrameUI;
    Ref<Entity> useButton, useingButton;
    Ref<AvatarHeadUI> avatarHeadUI;
private:
    void Show();
    Task<> Use();
    string currentAvatarId, currentFrameId;    // picked, not yet worn
    Task<> busy;
};
/// The player chooses his face and the ring around it.
struct AvatarSelectWindow : WindowOf<AvatarSelectWindow, AvatarSelectControl> {};
