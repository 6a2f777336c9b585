#pragma once
#include "flow/BehaviorActionModule.h"
#include "ui/messages/BaseMessage.h"
#include "util/InstanceContainer.h"

template <class TCard, class TData> struct CardContainer : InstanceContainer<TCard, Ref<TData>> {
    using InstanceContainer<TCard, Ref<TData>>::OnSetData;
    void OnSetData(Ref<TCard> card, Ref<TData> data) override { card->SetData(data); }
};

/// A card for each message, which goes by itself:
/// struct GainMessage : CardMessageOf<GainMessage, GainCards, Gain> { static constexpr float StaySeconds = 3; };
/// GainMessage::Show(gain)      GainCards is a CardContainer.
template <class Self, class TContainer, class TData> struct CardMessageOf : BaseMessageOf<Ref<TData>> {
    static void Show(const Ref<TData>& data) {
        if (auto strip = StripOf<Self>()) strip->AddMessage(data);
    }
    void OnShowMessage(Ref<TData> data) override {
        auto card = create.CreateInstance();
        create.SetData(card, data, 0);
        BehaviorActionModule::Instance()->WaitDelay(Self::StaySeconds, {Weak(card), [card = Weak(card)] {
            if (auto shown = card.Lock()) Ref<Entity>(shown->entity)->Destroy();
        }});
    }
    TContainer create;
};
