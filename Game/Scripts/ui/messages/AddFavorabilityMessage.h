#pragma once
#include "ui/messages/CardMessage.h"

struct Image;
struct VokPlayTween;

struct AddFavorabilityData : Object {
    string unitId;
    float favorability = 0;
    string overrideName;    // in place of the friend's name and face: "队伍"
};
struct AddFavorabilityItem : BaseTopMessage {
    void SetData(const Ref<AddFavorabilityData>& data);
    Ref<Image> unitIcon;
    Ref<LocalizationLabel> unitName, addValue, overrideName;
    Ref<Entity> unitShow, overrideShow;
    Ref<VokPlayTween> showEffect;
};
struct AddFavorabilityItemContainer : CardContainer<AddFavorabilityItem, AddFavorabilityData> {};

/// Friends who like the player more than before: AddFavorabilityMessage::Show(gain)
struct AddFavorabilityMessage : CardMessageOf<AddFavorabilityMessage, AddFavorabilityItemContainer, AddFavorabilityData> {
    static constexpr float StaySeconds = 3;
};
