#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct RedPointItem;

/// One of the seven gifts. The whole card is its button.
struct SevenDayLoginSelectData : SelectItemData {
    string sevenDayId;
};
struct SevenDayLoginSelectItemUI : PlaySelectItemUIAT<SevenDayLoginSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<LocalizationLabel> rewardCount;
    Ref<Entity> today, collectBtn, collectedTip, cannnotCollectTip;
    Ref<RedPointItem> redPoint;
private:
    bool IsReached() const;
    bool IsCollected() const;
};
struct SevenDayLoginSelectUI : GameSelectUIAT<SevenDayLoginSelectItemUI, SevenDayLoginSelectData> {};

/// Seven gifts for seven visits, in a window of its own or as a page of the activities.
struct SevenDayLoginUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<SevenDayLoginSelectUI> selectUI;
    Ref<LocalizationLabel> remainTimeLabel;
private:
    Task<> ShowRemainTime();
};
struct SevenDayLoginWindow : WindowOf<SevenDayLoginWindow> {};
