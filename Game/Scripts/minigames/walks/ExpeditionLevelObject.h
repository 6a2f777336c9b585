#pragma once
#include "minigames/MiniGameModule.h"
#include "ui/BaseObject.h"

struct Sprite;
struct SpriteRenderer;
struct TweenAlpha;
struct TweenScale;
struct VokPlayTween;

/// A place on the map that one can tap.
struct BaseSceneLevelObject : BaseObject, ModuleControl {
    virtual void LoadData() {}    // shows how things stand
    virtual void OnClick();
    void UpdateLevelState(int index);
    Ref<SpriteRenderer> state;
    Ref<TweenScale> tweenScale;
    int levelIndex = 0;    // of its walk: in the table, or among those of the day
};

/// A walk's place, or the start of all.
struct ExpeditionLevelObject : BaseSceneLevelObject {
    void LoadData() override;
    void OnClick() override;
    void OnEnable() override;
    Ref<Sprite> normalState, halfState, succeedState, lockedState, halfFlag, fullFlag;
    Ref<SpriteRenderer> flag;
    Ref<TweenAlpha> tweenAlpha;    // the flag makes way for who stands there
    bool isStartPoint = false;
private:
    void CheckRolePosUIShow(RolePlace place);
    bool isHide = false;
};

/// The place of a walk of the day. It shows itself with a small hop the first time.
struct SceneExpeditionDailyLevel : BaseSceneLevelObject {
    void LoadData() override;
    void OnClick() override;
    void CheckPlayFirstShow();
    Ref<VokPlayTween> playTween;
private:
    string Mark() const { return Format("DailyLevel_{0}", levelIndex); }
    bool waitPlayTween = false;
};
