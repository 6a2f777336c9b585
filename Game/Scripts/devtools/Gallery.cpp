#include "devtools/Gallery.h"
#include "config/settings/AudiosDataCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonGraphic.h"
#include "graphics/Sprite.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "views/AudioModule.h"

DESCRIBE(Gallery, BaseObject, pages, frames, friendTemplate, soundTemplate, iconTemplate, motionLabel, ShowPage, ShowFrame, NextMotion, PlaySound);

void Gallery::OnAwake() {
    BaseObject::OnAwake();
    for (auto& pattern : {friendTemplate, soundTemplate, iconTemplate}) pattern->SetActive(false);
}

void Gallery::OnStart() {
    BaseObject::OnStart();
    AddIcons();
    AddFriends();
    AddSounds();
    ShowPage("Pieces");
}

Ref<Entity> Gallery::AddTo(const Ref<Entity>& pattern) const {
    auto copy = Instantiate(pattern, pattern->Parent());
    copy->SetActive(true);
    return copy;
}

void Gallery::ShowPage(string name) { for (auto& page : pages) page->SetActive(page->name == name); }
void Gallery::ShowFrame(string name) { for (auto& frame : frames) frame->SetActive(frame->name == name); }

// ---- pieces

void Gallery::AddIcons() {
    for (auto& icon : LoadFolder<Sprite>("icons")) AddTo(iconTemplate)->GetComponent<Image>()->sprite = icon;
}

// ---- friends: all do the same thing

void Gallery::AddFriends() {
    for (auto& unit : SceneUnitCfg::Instance()->ConfigList()) {
        auto data = Load<SkeletonData>(Format("SceneUnit/{0}/{0}_SkeletonData", unit->SkeletonRes));
        if (!data) continue;
        auto card = AddTo(friendTemplate);
        auto figure = card->FindComponent<SkeletonGraphic>(true);
        figure->skeletonData = data;
        figure->Initialize();
        card->Find("textUI")->GetComponent<LocalizationLabel>()->ChangeText(unit->SceneUnitName);
        friends.Add(figure);
        for (auto& one : data->animations) motions.AddOnce(one->name);
    }
    ShowMotion();
}
void Gallery::NextMotion() {
    motion = motions.IsEmpty() ? 0 : (motion + 1) % motions.Count();
    ShowMotion();
}
void Gallery::ShowMotion() {
    if (motions.IsEmpty()) return;
    motionLabel->ChangeText(motions[motion]);
    for (auto& figure : friends) figure->state->Set(0, motions[motion], true);
}

// ---- sounds

void Gallery::AddSounds() {
    for (auto& sound : AudiosDataCfg::Instance()->ConfigList()) {
        auto entry = AddTo(soundTemplate);
        entry->name = sound->AudioId;
        entry->FindComponent<LocalizationLabel>(true)->ChangeText(sound->AudioId);
        entry->GetComponent<Button>()->onClick += {this, [this, id = sound->AudioId] { PlaySound(id); }};
    }
}
void Gallery::PlaySound(string audioId) { AudioModule->PlayEffect(audioId); }
