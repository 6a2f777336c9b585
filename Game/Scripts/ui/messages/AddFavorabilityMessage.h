#pragma once
#include "ui/messages/BaseMessage.h"
#include "util/InstanceContainer.h"

struct Image; struct VokPlayTween;

struct AddFavorabilityData : Object {
    string unitId;
    float favorability = 0;
    string overrideName;                             // in place of the friend's name and face: "队伍"
};
struct AddFavorabilityItem : BaseTopMessage {
    void SetData(const Ref<AddFavorabilityData>& data);
    Ref<Image> unitIcon;
    Ref<LocalizationLabel> unitName, addValue, overrideName;
    Ref<Entity> unitShow, overrideShow;
    Ref<VokPlayTween> showEffect;
};
struct AddFavorabilityItemContainer : InstanceContainer<AddFavorabilityItem, Ref<AddFavorabilityData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<AddFavorabilityItem> item, Ref<AddFavorabilityData> data) override { item->SetData(data); }
};

/// Friends who like the player more than before: AddFavorabilityMessage::Show(gain)
struct AddFavorabilityMessage : BaseMessageOf<Ref<AddFavorabilityData>> {
    static void Show(const Ref<AddFavorabilityData>& data);
    void OnShowMessage(Ref<AddFavorabilityData> data) override;
    AddFavorabilityItemContainer create;
};
