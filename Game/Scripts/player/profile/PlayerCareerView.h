/*
 * Declares the career page and its two lists. Each list has a data struct, an item that draws one
 * such entry, and a list type that binds the two. PlayerCareerView fills both lists from OnInit.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "player/profile/IPlayerInfoView.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct LocalizationLabel;
struct TabPages;

/// A group of stamps, and how many of them he has.
struct PlayerCareerAchievementSelectData : SelectItemData {
    // The item looks up the group's name, icon and number of tasks by this id.
    string tagGroupId;
    // The total isn't kept here; the item counts the group's tasks itself.
    int completedCount = 0;
};
struct PlayerCareerAchievementSelectItemUI : PlaySelectItemUIAT<PlayerCareerAchievementSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> progressLabel;
    Ref<Image> progressBar;
};
struct PlayerCareerAchievementSelectUI : GameSelectUIAT<PlayerCareerAchievementSelectItemUI, PlayerCareerAchievementSelectData> {
};

/// Something that he has often done.
struct PlayerCareerStatisticsSelectData : SelectItemData {
    string careerName;
    int count = 0;
};
struct PlayerCareerStatisticsSelectItemUI : PlaySelectItemUIAT<PlayerCareerStatisticsSelectData> {
    void OnLoadData() override;
    Ref<LocalizationLabel> countLabel;
};
struct PlayerCareerStatisticsSelectUI : GameSelectUIAT<PlayerCareerStatisticsSelectItemUI, PlayerCareerStatisticsSelectData> {};

/// What a player has done in his life.
struct PlayerCareerView : BaseObject, IPlayerInfoView, ModuleControl {
    void OnInit(const Ref<LCUserData>& user, PlayerInfoType type) override;
    Ref<TabPages> tagSelectUI;
    Ref<LocalizationLabel> achievementsCountLabel;
    Ref<PlayerCareerAchievementSelectUI> achievementSelectUI;
    Ref<PlayerCareerStatisticsSelectUI> careerSelectUI;
private:
    Task<> ShowAchievements(Ref<LCUserData> user);
    // Set by OnInit and compared after waiting, so that a late answer for an earlier player is
    // dropped.
    Ref<LCUserData> userData;
};
