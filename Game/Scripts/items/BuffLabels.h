#pragma once
#include "config/items/BuffCfg.h"
#include "modules/ModuleControl.h"
#include "ui/BubbleTips.h"
#include "ui/lists/GameSelectUIAT.h"

struct LocalizationLabel;

/// A buff that acts on the building that the player has tapped. A tap unfolds what it does.
struct BuffLabelSelectData : SelectItemData {
    string buffId;
};
struct BuffLabelSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    Ref<Entity> descPanel;
    Ref<LocalizationLabel> sourceLabel, descLabel;
};
struct BuffLabelSelectUI : GameSelectUIAT<BuffLabelSelectItemUI, BuffLabelSelectData> {};

/// All of them that are of these kinds.
struct BuffLabelUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdateData();
    void OnChangeSelectBuff(Ref<BuffLabelSelectItemUI> tapped);
    List<BuffType> buffTypes;
    Ref<BuffLabelSelectUI> buffLabelSelectUI;
private:
    void UpdateLater();
};

/// Over the academy: there is enough for the next step of some study.
struct BuffLevelUpTipUI : StaticBubbleTip {
    void OnEnable() override;
    bool UpdateIsActive() override { return CheckItemEnoughToUnlockBuff() && StaticBubbleTip::UpdateIsActive(); }
    bool CheckItemEnoughToUnlockBuff() const;
    void OnClick() override;
private:
    void OnPropChanged(string itemId);
};
