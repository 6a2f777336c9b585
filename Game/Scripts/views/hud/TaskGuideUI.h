#pragma once
#include "modules/ModuleControl.h"
#include "tweens/Tweeners.h"

struct BaseProduceDrawSelectItemUI;
struct CellObject;

/// A finger that shows the way from a window's control to where it belongs.
struct TaskGuideUI : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    void Update() override;
    void FirstSelectSpecifyBuilding(string buildingObjectId);
    void SelectFarm();
    void SelectCombine();
    void ShowTaskGuide(Vector3 start, Vector3 end);
    void HideTaskGuide();
    Ref<RectTransform> iconParent;
    Ref<TweenPosition> tweenPosition;
    Vector3 startPos{0};
private:
    void OnCellViewChanged(const string& buildingObjectId);
    void OnDraw();
    Routine ShowSoon(string buildingObjectId);
    RunningRoutine waits;
    Weak<CellObject> shownField;    // to which it leads
    Ref<BaseProduceDrawSelectItemUI> WantedRecipe(const Ref<Component>& view) const;
};
