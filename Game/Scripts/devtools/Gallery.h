#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct BaseQTEUI;
struct BehaviorTree;
struct LocalizationLabel;
struct SpineController;
struct Sprite;

/// Shows every piece of the interface, every friend and sound, and the island by day and by night: ./play --gallery
/// Whoever draws, writes or lays out something looks at it here.
struct Gallery : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnStart() override;
    void ShowPage(string name);
    void ShowFrame(string name);    // a window of that size, over the island
    void CloseFrame();
    void ShowHour(float hour);
    void Rehearse(string tree);    // friends show on the island what trees can do
    void NextMotion();
    void TurnFriends();
    void PlaySound(string audioId);
    void Say(string what);    // what was pressed last
    void ShowValue(float value);
    void Push();    // the bar of the hurdles, as if a race were on

    List<Ref<Entity>> pages, frames;
    Ref<Entity> pieceTemplate, iconTemplate, friendTemplate, soundTemplate, lineTemplate;
    Ref<Entity> paper, veil, hours, rehearsals;
    Ref<LocalizationLabel> motionLabel, said, valueLabel;
    Ref<BaseQTEUI> hurdles;
private:
    Ref<Entity> AddTo(const Ref<Entity>& pattern) const;
    void AddPictures(const string& folder, const Ref<Entity>& pattern) const;
    void AddLines();
    void AddFriends();
    void AddSounds();
    void ShowMotion();
    Routine OpenIsland();
    List<Ref<SpineController>> friends;
    List<string> motions;
    int motion = 0;
    bool hasIsland = false;
    Ref<BehaviorTree> rehearsal;
};
