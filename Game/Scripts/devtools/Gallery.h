#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct LocalizationLabel; struct SkeletonGraphic;

/// Shows every piece of the interface, every friend and every sound: ./play --gallery
/// Whoever draws, writes or lays out something looks at it here.
struct Gallery : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnStart() override;
    void ShowPage(string name);
    void ShowFrame(string name);
    void NextMotion();
    void PlaySound(string audioId);

    List<Ref<Entity>> pages, frames;
    Ref<Entity> friendTemplate, soundTemplate, iconTemplate;
    Ref<LocalizationLabel> motionLabel;
private:
    Ref<Entity> AddTo(const Ref<Entity>& pattern) const;
    void AddFriends();
    void AddSounds();
    void AddIcons();
    void ShowMotion();
    List<Ref<SkeletonGraphic>> friends;
    List<string> motions;
    int motion = 0;
};
