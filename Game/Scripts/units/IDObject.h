#pragma once
#include "ui/BaseObject.h"

struct SceneUnit;

ENUM(IDType, None, Point, SceneUnit, LockObject, Tween, Spine, Fishing, StateObject, UI);

/// Ids of things in the scene.
struct GameMath {
    /// "Shop_3", or with the level's name in front: "Town_Shop_3", "Town_3".
    static string AssignId(const string& prefix, const string& id, bool linksToLevel = true);
    static string AssignId(const string& prefix, int id) { return AssignId(prefix, Text(id)); }
    static string GetLevelPrefix();
};

/// A place or thing in the scene that stories find by its id, such as LevelScene_GridSystem_P_12.
struct IDObject : BaseObject {
    void OnAwake() override;
    void OnDestroy() override;
    virtual string AssignId(const string& shortId) const;    // the whole id for such an object; it isn't kept
    virtual void OnIDTypeChanged() {}
    virtual string PrefixName() const { return Prefix(); }
    virtual string ExpPrefix() const { return {}; }

    const string& ID() const { return id; }
    string Prefix() const;
    string GetIdWithoutFix() const;     // what stands after the last "_"
    void SetId(const string& value);    // it is found by another one from now on
    IDType IdType() const { return idType; }
    void IdType(IDType value);

    string id;
    IDType idType = IDType::Point;
};

/// Leads from a friend's id to the friend.
struct SceneUnitIDObject : IDObject {
    void OnEnable() override;
    Ref<::SceneUnit> sceneUnit;
};

/// A named place: LevelScene_GridSystem_P_12.
struct ActionPoint : IDObject {};
