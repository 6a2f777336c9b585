#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "units/SceneUnit.h"
#include "util/InstanceContainer.h"

struct DebugEntries;

/// All friends in rows, to see how one motion looks on each.
struct PlayAnimalAnimationPreviewContainer : InstanceContainer<SceneUnit, string> {
    static Vector3 PlaceOf(int index, int count);    // four thirds as wide as high, around the middle
    void OnSetData(Ref<SceneUnit> unit, string id) override;
    void OnSetDataComplete() override;
    void ShowAll(Vector3 middle);    // once more: they come to the new place
    List<Ref<PlayUnitAnimationData>> CanPlayAnimationNames() const;
    void Play() const;
    void AddEntries(DebugEntries& page, const Action<>& open, const Action<>& close);
    string playAniamtion;
private:
    List<Ref<SceneUnit>> Figures() const;    // also those of groups
};

/// Offers them in the console wherever it stands, beside what it follows.
struct SeeAllAnimalAnimation : BaseObject {
    void OnAwake() override;
    void LoadAllUnit() { playAnimalAnimationPreviewContainer.ShowAll(followTarget->Position()); }
    PlayAnimalAnimationPreviewContainer playAnimalAnimationPreviewContainer;
    Ref<Entity> followTarget;
};
