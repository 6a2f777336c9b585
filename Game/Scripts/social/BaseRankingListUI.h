#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AvatarHeadUI; struct Image; struct LocalizationLabel; struct RankingData;

/// What all rankings share: who stands where, with how many points. Their own entries derive from these.
struct BaseRankingData : SelectItemData {
    Ref<::RankingData> rankingData;
    bool isSelf = false;                             // below the list, where the player finds himself
    Color rankBgColor;
};
struct BaseRankingSelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> scoreLabel, rankLevelLabel;
    Ref<Image> rankBg;                               // of the first three
    Ref<Entity> otherBg, rankBgParent;
    Ref<AvatarHeadUI> avatarHeadUI;
};
struct BaseRankingListUI : BaseObject, ModuleControl {
    Color GetRankBgColor(int rankLevel) const;
    List<Color> rankLevelBgColors;                   // from the first place on; the last one serves all others
};
