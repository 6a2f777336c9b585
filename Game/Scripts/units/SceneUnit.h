#pragma once
#include "town/grid/CellObject.h"

/// Something that lives in the scene and walks there.
struct BaseSceneUnit : BaseObject, ModuleControl {
    bool IsReachable(Vector3 point) const;
    void MoveToPoint(Vector3 point, bool isRecheck);
    void StopMove();
    void SetPosition(Vector3 point, bool look);
};

/// A friend of the island. So far it stands where it was put.
struct SceneUnit : BaseSceneUnit, IOptionalUnit {
    void OnAwake() override;
    void OnDestroy() override;

    Point2D WholeSize() const override { return {1, 1}; }
    ::OptionalUnitType OptionalUnitType() const override { return ::OptionalUnitType::Animal; }
    Ref<CellObject> CellObjectSelf() const override { return nullptr; }
    Ref<Entity> Transform() const override { return entity; }

    void Init(bool overrides) {}
    void StopAI() {}
    void CheckAI() {}
    string GetMark(const string& key) const { return marks.Get(key); }
    void SetMark(const string& key, const string& value) { marks[key] = value; }
    void RemoveMark(const string& key) { marks.Remove(key); }
    void ClickSceneUnit() {}
    void CheckEndPlayAnimation() { std::exchange(onPlayAnimationEnd, {})(); }

    string sceneUnitId;
    bool isLoadAI = true, isCanClick = true;
    Action<> onPlayAnimationEnd;
private:
    Dictionary<string, string> marks;
};
