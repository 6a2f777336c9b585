#pragma once
#include "config/progress/PointsRewardsCfg.h"
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct LocalizationLabel;
struct RewardSelectUI;
struct VokPlayTween;

/// So many points bring a gift. Those of the harvest, unless a derived one names another table.
struct BaseRewardSelectData : SelectItemData {
    virtual Ref<BasePointsRewardsVO> VO() const;
    virtual bool IsNext() const;    // the first one whose gift is not taken
    int demandPoints() const { return VO()->DemandPoints; }
    string RewardsID;
    int currentPoints = 0;
};

/// A step on the way of the points. A tap takes its gift.
struct BaseRewardSelectItemUI : PlaySelectItemUIAT<BaseRewardSelectData>, ModuleControl {
    virtual void OnCollectRewardInData();    // notes that it is taken
    virtual void UpdateCollectRewardState();
    void OnLoadData() override;
    void OnClick() override;

    Ref<Image> bgColor;
    Color canGetRewardColor, notGetRewardColor;
    Ref<LocalizationLabel> needSubmitOrderCountLabel;
    Ref<Entity> getCollectEnd, outline, canGetTip;    // taken; the next one; it waits to be taken
    Ref<RewardSelectUI> gifts;
    Ref<VokPlayTween> canGetRewardTween;
    bool isCollectReward = false;
private:
    void UpdateCanGetRewardEffect();
};

/// All steps, and a bar that has come as far as the points: UpdataValue(points).
struct BaseRewardSelectUI : GameSelectUIAT<BaseRewardSelectItemUI, BaseRewardSelectData> {
    virtual void UpdataValue(int points);
    void SetRewardPos();      // each as high on the bar as its points
    bool unSetPos = false;    // they stay where the template has them
    Ref<Entity> upPosition, downPosition;
    Ref<Image> processImage;
    Ref<LocalizationLabel> pointsLabel;
protected:
    virtual List<Ref<BaseRewardSelectData>> Steps() const;
    template <class T, class Cfg> static List<Ref<BaseRewardSelectData>> StepsOf() {
        return Cfg::Instance()->ConfigList().Select([](auto& row) {
            Ref<BaseRewardSelectData> step = New<T>();
            step->RewardsID = row->RewardsID;
            return step;
        });
    }
};
