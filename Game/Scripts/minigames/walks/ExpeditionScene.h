#pragma once
#include "minigames/MiniGameModule.h"
#include "ui/BaseObject.h"

struct ExpeditionLevelObject;
struct ExpeditionLevelUIControl;
struct SceneExpeditionDailyLevel;
struct SceneUnit;
struct Sprite;
struct SpriteRenderer;
struct VirtualCamera;
struct VokPlayTween;

/// Things that pass by without end: what has gone past one edge comes back at the other.
struct SceneMoveControl : BaseObject {
    void Update() override;
    float speed = 0;    // a second
    Ref<Entity> edgL, edgR;
    List<Ref<Entity>> childs;
    bool isMoving = false;
};

/// The map of the walks, and the strip where four friends walk while their board is open.
struct ExpeditionScene : BaseObject, ModuleControl {
    static Ref<ExpeditionScene> Instance();    // none while he is elsewhere
    void OnAwake() override;
    void OnEnable() override;

    // The map
    void UpdateSceneLevel();                                    // its places show what is open and won
    void FocusToPoint(RolePlace place);                         // he stands there already
    void OnClickLevel(int index, bool isStartPoint = false);    // by its row in the table
    void OnClickDailyLevel(int index);
    void OnClick(Vector2 screenPoint);
    void Drag(Vector2 pixels);
    void Zoom(float value);    // away, or closer
    void CloseInfo();
    void ContinueNextGame(bool isDailyLevel);    // on to the next place
    void CheckDailyLevelFirstShow();
    List<RolePlace> CheckPath(RolePlace to) const;    // from where he stands, or is going
    Vector3 PosOf(RolePlace place) const;
    RolePlace Place() const { return rolePlace; }
    bool IsMoving() const { return bool(walk); }

    // The strip: ExpeditionScene.Strip.cpp
    void LoadGameAni();    // the friends walk in
    void WalkTweenEnd();
    void SetIngameLightActive(bool isActive);
    void PlayAnimalGetStar();             // all are glad
    void PlayAnimalGetStar(int index);    // one is
    void StopWalking();                   // the walk is over
    bool IsWalkedIn() const { return walkIn; }

    Ref<ExpeditionLevelUIControl> levelUI;      // what lies over it
    List<Ref<ExpeditionLevelObject>> levels;    // the start, then a place for each walk
    List<Ref<SceneExpeditionDailyLevel>> dailyLevels;
    Ref<SceneUnit> player;
    Ref<Entity> maps, focus;    // what lies there, and what the view follows
    Ref<VirtualCamera> mapView;
    Vector2 mapSize{0};
    float minZ = 0, maxZ = 0;    // how close one can look, in pixels of the map: 100 are 1

    Ref<Entity> inGameLight;       // the view of the strip
    List<Ref<SceneUnit>> units;    // the team
    Ref<SceneMoveControl> sceneMoveControl;
    List<Ref<SpriteRenderer>> ground;    // the land that passes by
    List<Ref<Sprite>> lands;             // and its looks, in the order of BarrierType
    Ref<VokPlayTween> walkInSceneTween;
private:
    void SetRolePlace(RolePlace place);
    Vector2 BelowPanel() const;
    void LookAt(Vector2 point, float damping);
    void MoveTo(RolePlace place, const Action<>& onMoveEnd = {});
    Routine Walk(List<RolePlace> path, Action<> onMoveEnd);
    void CheckReWalke();
    void SetWalking(bool isWalking);

    RolePlace rolePlace, goal;
    RunningRoutine walk;
    float farthest = 0, depth = 0;    // the view's distance; how much closer it is now
    bool walkIn = false, isOver = false;
    List<bool> animalsPlayingState = List<bool>(4, false);    // who is glad just now
};
