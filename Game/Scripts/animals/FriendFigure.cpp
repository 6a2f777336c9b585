/*
 * Shows a unit as an animated figure and changes its motions. Show picks the skeleton, skin and
 * first motion and builds the figure; until it has a state, Play and Stand do nothing. Both work
 * on track 0, so a new motion takes the place of the running one.
 */
#include "animals/FriendFigure.h"
#include "animals/AnimalModule.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonGraphic.h"
#include "graphics/Sprite.h"
#include "ui/Graphic.h"

DESCRIBE(FriendFigure, BaseObject, figure, (land));

void FriendFigure::Show(const string& unitId, const string& motion) {
    const auto row = SceneUnitCfg::Instance()->GetData(unitId);
    figure->skeletonData = SceneUnitCfg::Instance()->GetSceneUnitAni(unitId);
    figure->initialSkinName = row->SkinName;
    figure->startingAnimation = motion;
    // A row without a positive size gets scale 1; a scale of 0 would make the figure vanish.
    figure->entity->localScale = Vector3(row->ExpeditionSize > 0 ? row->ExpeditionSize : 1);
    // Has to follow the lines above, because the figure is built from the skeleton, skin and
    // motion set there.
    figure->Initialize(true);
    if (land)
        land->sprite =
            Load<Sprite>("Icon/SelectUnitInfoUI/" + string(NameOf(ModuleControl::AnimalModule->GetSceneUnitRarity(unitId))));
}
void FriendFigure::Play(const string& motion) {
    if (!figure->state || !figure->skeletonData->FindAnimation(motion)) return;
    figure->state->Set(0, motion, false);
    // A skeleton that has no idle motion gets nothing queued after the one just set.
    if (figure->skeletonData->FindAnimation(Idle)) figure->state->Queue(0, Idle, true);
}
void FriendFigure::Stand(const string& motion) {
    if (!figure->state || !figure->skeletonData->FindAnimation(motion)) return;
    // A motion that is already running is left alone, so repeated calls don't start its loop over.
    if (auto now = figure->state->Current(0); !now || now->animation->name != motion) figure->state->Set(0, motion, true);
}
