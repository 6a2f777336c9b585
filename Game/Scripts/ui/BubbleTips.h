#pragma once
#include "production/views/CombineSceneTips.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "ui/BaseObject.h"

struct Button;
struct Canvas;

/// A small canvas over a building. It is only seen while the player looks at his town and has nothing else in hand.
struct BaseWorldCanvas : BaseSceneBuildLinkObject {
    void OnAwake() override;
    void OnInit() override;
    void OnEnable() override;
    void OnUpdateState() override;
    virtual Vector3 GetPosition() const { return Vector3(0); }
    virtual void OnShow() {}
    virtual bool UpdateIsActive();
    Ref<Entity> ShowChild() const { return Child(); }
    void SetChildActive(bool isShown);
    Ref<Canvas> worldCanvas;
    bool isOpen = false;
private:
    void OnWindowsChanged();
};

/// What the player taps.
struct StaticBubbleTipItem : BaseObject {
    void OnAwake() override;
    void OnEnable() override;
    virtual void OnClick() { onClickAction(); }
    void AddListener(const Action<>& action) { onClickAction += action; }
    void RemoveListener(const Action<>& action) { onClickAction -= action; }
    Ref<Button> button;
    Action<> onClickAction;
};
/// The base of all bubbles: each says when it is there, and what a tap does.
struct StaticBubbleTip : BaseWorldCanvas {
    void OnInit() override;
    void OnDestroy() override;
    Vector3 GetPosition() const override;
    virtual void OnClick() {}
    Ref<StaticBubbleTipItem> bubble;
};

/// Something that this workshop has made is ready.
struct CombineBubbleTip : BaseWorldCanvas {
    Vector3 GetPosition() const override;
    void OnShow() override;
    Ref<CombineSceneTipsUI> tips;    // the pattern
    Ref<Entity> tipsPlace;
    CombineSceneTipsContainer combineSceneTipsContainer;
};

struct StaticBubbleToBuilding : Object {
    string buildingId;
    Ref<Entity> bubbleCanvas;
};
/// Config/StaticBubbleTipSO.asset: which bubbles belong to which buildings.
struct StaticBubbleTipSO : BaseScriptableObject {
    static Ref<StaticBubbleTipSO> Instance();
    List<string> GetBubbleBuildings() const {
        return bubbles.Select([](auto& entry) { return entry->buildingId; });
    }
    List<Ref<Entity>> GetBubbleCanvas(const string& buildingId) const;
    List<Ref<StaticBubbleToBuilding>> bubbles;
};
