#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "tweens/VokTweenMath.h"

struct GetItemTips;
struct ItemCount;
struct Sprite;

/// Something that was won, on its way to where it belongs.
struct ShowGetItemTipsData : Object {
    string ItemId;
    int Count = 0, MaxCount = -1;
    Vector3 ScreenPoint{0}, ToPoint{0};    // without an end, the item finds its place by its kind
    bool isWait = true;                    // behind those that are shown already
    float Scale = 1;
    Ref<Sprite> icon;    // in place of the item's own
    int startCount = 0;
    bool jumpShow = false;
    string targetUIPath;
    Vector2 iconSize{0};
};
struct ShowProductionPointsTipsData : Object {
    int Count = 0;
    Vector3 ScreenPoint{0};
};

ENUM(ShowGetItemTips_UIEndEffect, None = 0, Bounce = 1);
/// A piece of the interface that flies to a named place itself.
struct ShowGetItemTipsData_UI : Object {
    Ref<Entity> selfUI, TweenFrom;
    string targetUIPath;
    ShowGetItemTips_UIEndEffect endEffect = ShowGetItemTips_UIEndEffect::None;
};
struct ShowGetItemTips_UIPath {
    static constexpr const char *Fishing_Store = "Fishing/Store",
                                *Fishing_ChestUI = "Fishing/ChestUI/";    // the second one goes on with the chest's number
};

struct TipsEventName {
    static constexpr Event<Ref<ShowGetItemTipsData>> ShowGetItemTips = "ShowGetItemTips";
    static constexpr Event<> ShowTaskCompleteTips = "ShowTaskCompleteTips";
    static constexpr Event<Ref<ShowProductionPointsTipsData>> ShowProductionPointsTips = "ShowProductionPointsTips";
    static constexpr Event<string> ShowGetItemTips_UI = "ShowGetItemTips_UI";    // the place where something has arrived
};

/// Whatever the player wins flies from there to where it belongs. Features say what and where; GetItemTips shows it.
struct TipsModule : BaseModule {
    void ShowGetItemTips(
        const string& itemId, int count, Vector3 screenPoint, Vector3 toPoint = Vector3(0), bool isWait = true, float scale = 1);
    void ShowGetItemTips(const Ref<ItemCount>& item, Vector3 screenPoint);
    void ShowGetItemTips(const Ref<ShowGetItemTipsData>& data);
    void ShowGetItemTipsJump(
        const string& itemId, int count, Vector3 screenPoint, Vector3 toPoint = Vector3(0), bool isWait = true, float scale = 1);
    void ShowGetItemTipsByWorldPoint(
        const string& itemId, int count, Vector3 worldPoint, Vector3 toPoint = Vector3(0), bool isWait = true, float scale = 1);
    void ShowProductionPointsTips(int count, Vector3 screenPoint);
    void ShowGetItemTips_UI(const Ref<ShowGetItemTipsData_UI>& data, EaseMethod ease);
    void OnPlayerLeft() override;

    Ref<EventCenter> TipsEvent = New<EventCenter>();
    Dictionary<string, Ref<Entity>> tipUIMap;    // the places that have a name
private:
    void NeedStrip();
    Ref<GetItemTips> strip;
};
