#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct AnimData;
struct Image;
struct LocalizationLabel;
enum class AnimalAttributeType : int;

/// One thing a friend is good at: now, and after what is being thought about.
struct AnimalAttributeData : Object {
    static Ref<AnimalAttributeData> Of(
        const AnimData& animal, AnimalAttributeType type);    // as he is, and the most that he can ever have
    string unitId;
    float valueBeforeLevelUp = 0, value = 0;
    float valueMax = 0;    // 0: there is none
    AnimalAttributeType attributeType{};
    bool isPercent = false, isSeparator = false;    // "5/8"
};
struct AnimalAttributeUI : BaseObject, ModuleControl {
    void SetData(Ref<AnimalAttributeData> data);
    virtual void OnSetData(Ref<AnimalAttributeData> data) {}
    static void Grow(const Ref<Image>& bar, float share);    // softly, unless it gets shorter
    Ref<Image> attributeBar, barColor, iconBg, icon;
    Ref<LocalizationLabel> attributeNameLabel, attrubuteValueLabel;
};
struct AnimalAttributeUIContainer : InstanceContainer<AnimalAttributeUI, Ref<AnimalAttributeData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<AnimalAttributeUI> item, Ref<AnimalAttributeData> data) override { item->SetData(data); }
};

/// The same where friends grow: it also shows what biscuits would add.
struct AnimalCultivateAttributeUI : AnimalAttributeUI {
    void OnSetData(Ref<AnimalAttributeData> data) override;
    void UpdateInUpgradeMode();
    void OnClickDetail();
    Ref<Entity> upgradePanel, detailBtn;
    Ref<LocalizationLabel> valueAfterAddLabel;
    Ref<AnimalAttributeData> attributeData;
    string unitId;
};

/// Before and after, in a list.
struct AnimalAttributePointsSelectData : SelectItemData {
    AnimalAttributeType attributeType{};
    float beforeValue = 0, newValue = 0;
    bool isPercent = false;
};
struct AnimalAttributePointsSelectItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> beforeValueLabel, newValueLabel;
    Ref<Image> iconBg;
};
struct AnimalAttributePointsSelectUI : GameSelectUIAT<AnimalAttributePointsSelectItemUI, AnimalAttributePointsSelectData> {};

/// The badge of an attribute.
struct AnimalAttributeInfoUI : BaseObject {
    void SetData(AnimalAttributeType type);
    Ref<Image> attributeIcon, attributeBg;
    Ref<LocalizationLabel> attributeName;
};
struct AnimalAttributeInfoUI_IC : InstanceContainer<AnimalAttributeInfoUI, AnimalAttributeType> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<AnimalAttributeInfoUI> item, AnimalAttributeType type) override { item->SetData(type); }
};
