#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct ItemCount;

struct ShowProductionPointsTipsData : Object {
    int Count = 0;
    Vector3 ScreenPoint{0};
};
struct TipsEventName {
    static constexpr Event<Ref<ShowProductionPointsTipsData>> ShowProductionPointsTips = "ShowProductionPointsTips";
};

/// Small pictures and words that rise from where something was won.
struct TipsModule : BaseModule {
    void ShowGetItemTips(const Ref<ItemCount>& item, Vector3 point);
    void ShowProductionPointsTips(int count, Vector3 point);
    void ShowBubbleMessage(const string& message, Vector3 point);
    Ref<EventCenter> TipsEvent = New<EventCenter>();
private:
    void Rise(const char* templateName, const string& text, const Ref<ItemCount>& item, Vector3 point);
    Dictionary<int, int> risingNow;                  // several from one place follow each other
};
