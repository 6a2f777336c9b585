#pragma once
#include "ui/layout/InstanceList.h"
#include "ui/widgets/VokDragInput.h"

struct DragAreaF0A;
struct DrawLine;

ENUM(StateF0AItemType, empty, disable, full);

/// The cells of a board, row by row.
struct GameF0ACfg {
    List<StateF0AItemType> itemTypes;
    int columns = 0;
};

/// A lamp of the board, or a stone on it.
struct StateF0A : BaseObject {
    bool IsFull() const { return itemType == StateF0AItemType::full; }
    void ChangeType(StateF0AItemType type);
    Ref<Entity> child;    // where lines meet
    StateF0AItemType itemType = StateF0AItemType::empty;
    Ref<Entity> bg, lightItem;
    VokPoint2 currentIndex;
};

struct ItemListF0A : VokInstanceList<StateF0A> {
    void ReadyCreat() override;
    void IsCreated(const Ref<Entity>& cell, int column, int row) override;
    Ref<StateF0A> GetSelctItem(VokPoint2 cell) const { return GetCellObject(cell); }
    Ref<StateF0A> HeadItem() const { return headItem; }
    int EmptyCount() const { return emptyCount; }    // lamps, with the first one
    List<StateF0AItemType> itemTypes;
private:
    Ref<StateF0A> headItem;
    int index = 0, emptyCount = 0;
};

/// One line through all lamps of a board, from the one that is lit already. Touching a lamp of the line cuts it back to there.
struct GameF0A : BaseObject {
    void OnStart() override;
    void UpdateCfg() {
        if (gameIndex < cfgs.Count()) UpdateCfg(selectCfg = cfgs[gameIndex]);
    }    // from its start
    void UpdateCfg(const GameF0ACfg& layout);
    void OnPress(Vector3 world) { Step(world); }
    void DragBegin(Vector3) {}
    void DragMove(Vector3 world) { Step(world); }
    void DragEnd(Vector3) {}

    List<GameF0ACfg> cfgs;
    Ref<DrawLine> drawLine;
    Ref<ItemListF0A> itemList;
    Ref<DragAreaF0A> dragArea;
    int gameIndex = 0;
    GameF0ACfg selectCfg;
    List<Ref<StateF0A>> currentItems;    // the line, its first lamp first
    Action<> onChanged;
private:
    void Step(Vector3 world);
    void CutBackTo(const Ref<StateF0A>& item);
    void Redraw();
};

/// Where the finger draws.
struct DragAreaF0A : VokDragArea {
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Down || VokDragArea::Hears(kind); }
    void OnPointerDown(Ref<PointerEvent> event) override {
        if (IsLeftMouse(event)) game->OnPress(ExchangePosition(event->position));
    }
    void OnDragBeginHandle(Vector2 finger, Vector2) override { game->DragBegin(Inside(finger)); }
    void OnDragMoveHandle(Vector2 finger, Vector2 delta) override;
    void OnDragEndHandle(Vector2 finger) override { game->DragEnd(ExchangePosition(finger)); }
    Ref<GameF0A> game;
private:
    Vector3 Inside(Vector2 finger) const;
};
