#pragma once
#include "ui/BaseObject.h"

struct LocalizationLabel;

/// The three stars of a walk, with what each asks for.
struct LevelStarList : BaseObject {
    void SetLevelId(const string& id);
    void UpdataActiveStar();    // those he has won
    void SetStarLevel(const List<bool>& states);
    void SetActive(bool isActive);

    string levelId;
    List<Ref<Entity>> starList;
    Ref<LocalizationLabel> oneStarScore, towStarScore, threeStarScore;
};
