#pragma once
#include "minigames/match/MatchThreeGridData.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "ui/Events.h"

struct Group;
struct Image;
struct MatchThreeItemCreator;
struct MatchThreeRound;
struct TweenScale;
namespace Vokworks {
struct SceneObjectPool;
}

/// A piece of the board. Wherever it moves, it comes to rest on its cell.
struct MatchThreeItem : BaseObject {
    static constexpr float Cell = 115;
    static Vector2 PlaceOf(MatchIndex index) { return {float(index.indexY - 4) * Cell, float(4 - index.indexX) * Cell}; }

    void InitItemData(const MatchThreeGridData& piece, const MatchThreeItemCreator& looks);
    void ChangType(MatchThreeGridType type, const MatchThreeItemCreator& looks);
    void SetSelect(bool isSelected) { Select->SetActive(isSelected); }
    void MoveToItem(MatchIndex to, bool matchSucceed);                    // there; and back, when nothing came of it
    void StartMoving(const MatchThreeGridData& piece, bool isNewItem);    // it falls; a new one from above its first cell
    void PointTween();                                                    // it hops
    void PlayMoveTip(Vector2 direction);
    bool IsAdjacent(const MatchThreeItem& other) const {
        return std::abs(index.indexX - other.index.indexX) + std::abs(index.indexY - other.index.indexY) == 1;
    }
    bool IsMoving() const { return age < duration && !isTip; }    // not for a hint: that never keeps anybody waiting
    void Update() override;

    MatchIndex index;
    MatchThreeGridType gridType{};
    Ref<Image> imageShow, imageEdgeBg, imageEdge;
    Ref<Entity> edge, Select;
    Ref<TweenScale> DropDownTweenPosition;
    Ref<Group> group;
private:
    using Way = float (*)(float);    // how much of it is left, from the start at 0 to the end at 1
    void Move(Vector2 from, float seconds, Way left, float delay = 0);
    void Place();
    Vector2 away{0};
    float age = 0, duration = 0;
    Way left = nullptr;
    bool isFalling = false, isNewItem = false, isTip = false;
};

/// The board as it is seen: its pieces, and the finger that moves them.
struct MatchThreeItemCreator : BaseObject, PointerHandler, ModuleControl {
    void CreateInitItem(const MatchThreeRound& round);
    Ref<MatchThreeItem> CreateItem(const MatchThreeGridData& piece);
    void Fall(const MatchThreeGridData& piece);
    void ReleadeItem(int id);
    Ref<MatchThreeItem> GetMatchThreeItem(MatchIndex index) const;
    bool isMoveEnd() const;
    Ref<Sprite> GetImageShow(MatchThreeGridType type) const { return pictures[int(type)]; }
    static Color GetEdgeColor(MatchThreeGridType type);

    bool Hears(PointerKind kind) const override {
        return kind == PointerKind::Down || kind == PointerKind::Click || kind == PointerKind::BeginDrag ||
               kind == PointerKind::Drag;
    }
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnPointerClick(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;

    Action<Ref<MatchThreeItem>> onDown, onClick;
    Action<Ref<MatchThreeItem>, Ref<MatchThreeItem>> onDrag;    // onto its neighbour
    Ref<Entity> itemParent, itemUI;
    Dictionary<int, Ref<MatchThreeItem>> itemDic;    // by the pieces' ids
private:
    void LoadPictures();
    Ref<Vokworks::SceneObjectPool> matchItemPool;
    List<Ref<Sprite>> pictures;         // by type
    Ref<MatchThreeItem> currentItem;    // under the finger, until it has moved
    int finger = 0;                     // the last one that came down: others only rest there
};
