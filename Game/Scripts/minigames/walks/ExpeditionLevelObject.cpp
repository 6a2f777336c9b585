/*
 * Draws the places on the map of walks and hands taps on them to ExpeditionScene. UpdateLevelState
 * gives a place its index and has it load its picture from MiniGameModule. A walk's flag also
 * fades according to where the walker stands. A walk of the day is prepared in LoadData, and
 * CheckPlayFirstShow later plays its entrance, after which a mark keeps it from being prepared
 * again.
 */
#include "minigames/walks/ExpeditionLevelObject.h"
#include "config/minigames/ExpeditionCfg.h"
#include "graphics/Renderer.h"
#include "minigames/walks/ExpeditionScene.h"
#include "progress/ObjectStateModule.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"

DESCRIBE(BaseSceneLevelObject, BaseObject, state, tweenScale);
DESCRIBE(ExpeditionLevelObject, BaseSceneLevelObject, normalState, halfState, succeedState, lockedState, halfFlag, fullFlag, flag,
    tweenAlpha);
DESCRIBE(SceneExpeditionDailyLevel, BaseSceneLevelObject, playTween);

void BaseSceneLevelObject::OnClick() { tweenScale->Replay(true); }
void BaseSceneLevelObject::UpdateLevelState(int index) {
    // LoadData looks its walk up by this index, so it has to be set first.
    levelIndex = index;
    LoadData();
}

// ---- a walk

void ExpeditionLevelObject::OnEnable() {
    BaseSceneLevelObject::OnEnable();
    Listen(MiniGameModule->MiniGameEventCenter, MiniGameEventName::RoleMoveToLevel,
        {this, &ExpeditionLevelObject::CheckRolePosUIShow});
}
void ExpeditionLevelObject::LoadData() {
    const string levelId = ExpeditionLevelCfg::Instance()->ConfigList()[levelIndex]->LevelId;
    const int stars = MiniGameModule->GetLevelStar(levelId);
    // A lock outweighs stars. For an open walk 0 stars give the normal picture, 1 or 2 the half
    // one, 3 the succeeded one.
    state->sprite = !MiniGameModule->IsUnlockedMatchThreeLevel(levelId) ? lockedState
                    : stars == 0                                        ? normalState
                    : stars < 3                                         ? halfState
                                                                        : succeedState;
    flag->entity->SetActive(stars > 0 && !isStartPoint);
    flag->sprite = stars < 3 ? halfFlag : fullFlag;
}
void ExpeditionLevelObject::CheckRolePosUIShow(RolePlace place) {
    // Rows count from 0 and the walker's places from 1, so row 4 is place 5. A place among the
    // walks of the day does not match, even with the same number.
    const bool isHere = place.isLevel && place.levelIndex == levelIndex + 1;
    // The old value is swapped out and compared, so the fade starts just when the walker comes or
    // goes, not at each move elsewhere.
    if (std::exchange(isHide, isHere) != isHere) tweenAlpha->Play(isHere);
}
void ExpeditionLevelObject::OnClick() {
    BaseSceneLevelObject::OnClick();
    ExpeditionScene::Instance()->OnClickLevel(levelIndex, isStartPoint);
}

// ---- one of the day

void SceneExpeditionDailyLevel::LoadData() {
    entity->SetActive(MiniGameModule->IsRandomActiveLevel(levelIndex));
    // Places that are hidden or already marked as shown need no entrance, and test mode does
    // without it.
    if (!entity->IsActive() || ObjectStateModule->HasMark(Mark()) || MiniGameModule->IsTestMode()) return;
    waitPlayTween = true;
    playTween->SetupToBeginning();
}
void SceneExpeditionDailyLevel::CheckPlayFirstShow() {
    // Taking the flag down here keeps a second call from starting the tween again while it runs.
    if (!entity->IsActive() || !std::exchange(waitPlayTween, false)) return;
    playTween->SetOnFinished({Weak(this), [this] {
        playTween->RemoveAllOnFinished();
        // The mark must be set before the event goes out: the bubble over this place checks for it
        // when it hears the event.
        ObjectStateModule->Mark(Mark());
        MiniGameModule->MiniGameEventCenter->PostEvent(MiniGameEventName::ExpeditionDailyLevelBubbleTip);
    }});
    playTween->PlayForward();
}
void SceneExpeditionDailyLevel::OnClick() {
    BaseSceneLevelObject::OnClick();
    ExpeditionScene::Instance()->OnClickDailyLevel(levelIndex);
}
