#pragma once
#include "town/links/WishBuildingInteractLinkAnim.h"

/// Friends at play. When the player looks at a swing, the friend who strolls about vanishes and the one on the swing is there;
/// when he has played enough it is the other way round again.
struct InteractiveUnits : BaseSceneBuildLinkObject {
    void OnAwake() override;
    void OnEnable() override;
    void OnDestroy() override;
    void OnInit() override;
    void OnUpdateState() override;
    Ref<Entity> ActiveChild() const override { return activeChild; }

    void AddUnit(const Ref<WishBuildingInteractLinkAnim>& unit);
    void InitUnits(const List<string>& unitIds) { npcIds = unitIds; }
    void UpdateIsActiveInStoryMode(string buildingId);
    void UpdateIsActiveInGachaCGMode() { SetActiveChild(true); }
    void SetActiveChild(bool isActive);
    bool CheckIsPlaying() const { return activeChild && activeChild->IsActive(); }
    List<string> GetInteractiveSceneUnits() const { return GetInteractiveSceneUnits(ownerCellObject); }
    static List<string> GetInteractiveSceneUnits(const Ref<CellObject>& building);

    Ref<Entity> activeChild;    // who plays stands below it
    List<string> npcIds;
    List<Ref<SceneUnit>> staticCharacters;    // the same friends, where they are otherwise
    List<Ref<WishBuildingInteractLinkAnim>> sceneUnits;
    List<Ref<BehaviorTree>> behaviorTrees;
private:
    void OnTreeEnd(Ref<BehaviorTree> tree);
    void OnPlayEnd();
    void ShowCharacters(bool isShown);
    bool MayReturn() const;
    void AddCharacter(const Ref<SceneUnit>& unit);
    void CheckHaningAnimals();
    void CheckNoBuildLinkUnits();
    void OnAddNotBuildLinkSceneUnit(Ref<SceneUnit> unit);
    void CheckFarmNPC();
    bool areAway = false;    // the characters, for this building
    bool isEnding = false;
};
