#pragma once
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/SelectItemUI.h"
#include "ui/messages/CardMessage.h"

struct Sprite;
struct VokPlayTween;

struct AchievementTipData : Object {
    string achievementId, showingTaskId;    // the step that has just been done
    Action<> onShowEnd;
};

/// One step of an achievement: a stamp, or its empty place.
struct AchievementTipItemProgressSelectData : SelectItemData {
    bool isRunning = false, isComplete = false;    // done just now; done
    Color bgColor;
    Ref<Sprite> stamp;
};
struct AchievementTipItemProgressSelectItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<Image> runningIcon;
    Ref<Entity> completeIcon;
    Ref<VokPlayTween> completeRunningTween;
};
struct AchievementTipItemProgressSelectUI
    : GameSelectUIAT<AchievementTipItemProgressSelectItemUI, AchievementTipItemProgressSelectData> {};

struct AchievementTipItem : BaseTopMessage {
    void SetData(const Ref<AchievementTipData>& data);
    void OnDestroy() override;
    Ref<Image> icon;
    Ref<LocalizationLabel> achievementName;
    Ref<AchievementTipItemProgressSelectUI> progress;
    Ref<VokPlayTween> showEffect;
    Ref<AchievementTipData> messageData;
};
struct AchievementTipItemContainer : CardContainer<AchievementTipItem, AchievementTipData> {};

/// The player has achieved something, or one step of it: AchievementMessage::Show(done)
struct AchievementMessage : CardMessageOf<AchievementMessage, AchievementTipItemContainer, AchievementTipData> {
    static constexpr float StaySeconds = 3.5f;
};
