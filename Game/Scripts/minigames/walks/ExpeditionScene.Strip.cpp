/*
 * Plays the strip in which the team walks along while a walk is played. LoadGameAni sets up the
 * animals and the ground and starts their entrance; WalkTweenEnd then lets the ground move. A star
 * makes an animal cheer and halts the walking, which resumes when the last one has finished,
 * unless StopWalking has ended it. Walking poses and moving ground are switched together in
 * SetWalking.
 */
#include "config/minigames/ExpeditionCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Renderer.h"
#include "graphics/VirtualCamera.h"
#include "minigames/walks/ExpeditionLevelWindow.h"
#include "minigames/walks/ExpeditionScene.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tweens/VokPlayTween.h"
#include "units/SceneUnit.h"

DESCRIBE(SceneMoveControl, BaseObject, speed, edgL, edgR, childs);

void SceneMoveControl::Update() {
    if (!isMoving) return;
    for (auto& child : childs) {
        child->localPosition.x -= speed * Frame::deltaTime;
        // A piece that leaves on the left returns at the right edge, so a few pieces make an
        // endless ground.
        if (child->localPosition.x < edgL->localPosition.x) child->localPosition.x = edgR->localPosition.x;
    }
}

void ExpeditionScene::SetIngameLightActive(bool isActive) {
    inGameLight->SetActive(isActive);
    levelUI->SetShown(!isActive);
}
void ExpeditionScene::LoadGameAni() {
    AudioModule->PlayEffect(AudioKey::MatchThree_AnimalIn);
    const auto& team = MiniGameModule->GetMatchThreeAnimalList();
    for (int i = 0; i < units.Count(); i++) {
        const auto place = units[i]->entity->Parent();
        place->SetActive(i < team.Count());
        // Places beyond the size of the team have no entry in it, so they must be skipped before
        // team[i] is read.
        if (!place->IsActive()) continue;
        const float size = SceneUnitCfg::RowOf(team[i])->ExpeditionSize;
        // A size of zero or less in the table counts as 1, or the animal would vanish.
        place->localScale = Vector3(size > 0 ? size : 1);
        units[i]->sceneUnitId = team[i];
        units[i]->Init(false);
    }
    const auto view = inGameLight->GetComponent<VirtualCamera>();
    const Vector2 half = view->HalfView(0);
    // At 16:9, say half 16 by 9, the offset is 0. A wider half of 20 by 9 gives 4.
    view->offset.x = half.x - half.y * 16 / 9;    // they keep to the left edge, however wide the screen is
    // A half of 12 by 9 gives 12 / 9 * 9 / 16 = 0.75; from 16:9 upward the scale stays 1.
    walkInSceneTween->entity->Parent()->localScale =
        Vector3(std::min(1.0f, half.x / half.y * 9 / 16));    // on a narrow one the board would hide the last of them
    for (auto& part : ground) part->sprite = lands[int(MiniGameModule->LevelVO()->BarrierType)];
    animalsPlayingState = List<bool>(units.size(), false);
    isOver = walkIn = false;
    SetWalking(true);
    // SetWalking has just set this to true, so it is taken back afterwards: the animals step while
    // the ground rests.
    sceneMoveControl->isMoving = false;    // they come to us first
    walkInSceneTween->PlayForward(true);
}
void ExpeditionScene::WalkTweenEnd() {
    walkIn = true;
    CheckReWalke();
}
void ExpeditionScene::StopWalking() {
    isOver = true;
    SetWalking(false);
}
void ExpeditionScene::CheckReWalke() {
    // One animal that is still cheering holds up the whole team.
    if (!isOver && !animalsPlayingState.Contains(true)) SetWalking(true);
}
void ExpeditionScene::SetWalking(bool isWalking) {
    for (auto& unit : units) unit->animCtl->SetAction(isWalking ? AvatarActionType::Move : AvatarActionType::Idle);
    sceneMoveControl->isMoving = isWalking;
}

void ExpeditionScene::PlayAnimalGetStar() {
    for (int i = 0; i < units.Count(); i++) PlayAnimalGetStar(i);
}
void ExpeditionScene::PlayAnimalGetStar(int index) {
    // Stars that come before the entrance is over, or while this animal is still cheering, start
    // nothing new.
    if (!walkIn || std::exchange(animalsPlayingState[index], true)) return;
    if (sceneMoveControl->isMoving) SetWalking(false);    // who is glad already goes on being it
    units[index]->PlayAnimation(SpineAnimationName::act_emoji_happy, {Weak(this), [this, index] {
        // The flag must fall before the check, or this animal would itself keep the team standing.
        animalsPlayingState[index] = false;
        CheckReWalke();
    }});
}
