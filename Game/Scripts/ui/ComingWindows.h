#pragma once
// Windows that buttons open already and nobody has written yet: each says so in one friendly sentence.
// Who writes one takes its line out; its own header is then included where it is opened.
#include "config/KeyRecords.h"
#include "ui/VokLogic.h"

struct ComingWindow : Object {
    void Show(Ref<IUIParam> param = nullptr);
};
template <class T> struct ComingWindowOf : ComingWindow {
    static Ref<T> Instance() { return InstanceOf<T>(); }
};

/// Whose card to show.
struct PlayerInfoUIParam : Object, IUIParam {
    string wendleGameSystemId;
};

/// One currency or item for others.
struct ItemConversionUIParam : Object, IUIParam {
    string conversionItemId;
    List<Ref<ItemCount>> targetItems;
    float ratio = 1;
    bool useSlider = false;
};

/// What a building can do more on its new level.
struct BuildingLevelUpTipsParam : Object, IUIParam {
    string buildingId;
    int lastLevel = 0, currentLevel = 0;
    string lastAdditionalDesc, currentAdditionalDesc;
};

struct AchievementWindow : ComingWindowOf<AchievementWindow> {};
struct ActivityWindow : ComingWindowOf<ActivityWindow> {};
struct AdventureWindow : ComingWindowOf<AdventureWindow> {};
struct AnimalEncyclopediaWindow : ComingWindowOf<AnimalEncyclopediaWindow> {};
struct AnimalSportsWindow : ComingWindowOf<AnimalSportsWindow> {};
struct AnnouncementWindow : ComingWindowOf<AnnouncementWindow> {};
struct BattlePassWindow : ComingWindowOf<BattlePassWindow> {};
struct BlacklistWindow : ComingWindowOf<BlacklistWindow> {};
struct BuildingLevelUpTipsWindow : ComingWindowOf<BuildingLevelUpTipsWindow> {};
struct EmailWindow : ComingWindowOf<EmailWindow> {};
struct FeedbackWindow : ComingWindowOf<FeedbackWindow> {};
struct FishingMainWindow : ComingWindowOf<FishingMainWindow> {};
struct FishingWindow : ComingWindowOf<FishingWindow> {};
struct FriendWindow : ComingWindowOf<FriendWindow> {};
struct ItemConversionWindow : ComingWindowOf<ItemConversionWindow> {};
struct OrderWindow : ComingWindowOf<OrderWindow> {};
struct PlayerInfoWindow : ComingWindowOf<PlayerInfoWindow> {};
struct ProductionLeaderboardWindow : ComingWindowOf<ProductionLeaderboardWindow> {};
struct ShopWindow : ComingWindowOf<ShopWindow> {};
struct TodoListWindow : ComingWindowOf<TodoListWindow> {};
