#pragma once
#include "ui/messages/BaseMessage.h"

struct VokPlayTween;

struct UIBubblesMessageData {
    Vector3 point{0};    // of the interface
    string message;
    Vector2 offset{0};    // in the strip's own units
};
struct UIBubblesMessageItemUI : TextUI {
    void Play(const UIBubblesMessageData& data, const Action<>& ended);
    Ref<VokPlayTween> playTween;
};

/// Words that rise from a place for a moment: UIBubblesMessage::Instance()->ShowMessage({point, "效率 +5%", {0, 50}})
struct UIBubblesMessage : BaseMessageOf<UIBubblesMessageData> {
    static Ref<UIBubblesMessage> Instance();
    void OnShowMessage(UIBubblesMessageData data) override;
    Ref<UIBubblesMessageItemUI> bubblesMessageItemPrefab;
    Ref<Entity> child;
};
