#pragma once
#include "util/VokMath.h"

ENUM(VokGridArrangement, Horizontal, Vertical, CellSnap);    // in rows; in columns; each to the nearest cell
ENUM(VokGridSorting, None, Alphabetic, Horizontal, Vertical, Custom);

/// Puts its children into rows, columns or cells, sorted, and around a pivot. It works once at its start, and when asked.
struct VokGrid : Component {
    using Arrangement = VokGridArrangement;
    using Sorting = VokGridSorting;

    virtual void Init() {}
    virtual void Sort(List<Ref<Entity>>& items) {}    // for Custom, without onCustomSort
    virtual void Reposition();
    virtual void ResetPosition(const List<Ref<Entity>>& items);
    void Reposition(bool useSmoothAnimation);
    void repositionNow(bool value) {
        if (value) Enabled(true);
    }    // in its next step

    List<Ref<Entity>> GetChildList();
    Ref<Entity> GetChild(int index);
    int GetIndex(const Ref<Entity>& item) { return GetChildList().IndexOf(item); }
    void AddChild(const Ref<Entity>& item);
    bool RemoveChild(const Ref<Entity>& item);    // the others close the gap; whoever takes it moves it away

    static int SortByName(const Ref<Entity>& a, const Ref<Entity>& b) { return a->name.compare(b->name); }
    static int SortHorizontal(const Ref<Entity>& a, const Ref<Entity>& b) {
        return Sign(a->localPosition.x - b->localPosition.x);
    }
    static int SortVertical(const Ref<Entity>& a, const Ref<Entity>& b) { return Sign(b->localPosition.y - a->localPosition.y); }

    void Start() override;
    void Update() override;

    Vector2 offset{0};
    Arrangement arrangement = Arrangement::Horizontal;
    Sorting sorting = Sorting::None;
    VokPivot pivot = VokPivot::TopLeft;
    int maxPerLine = 0;    // 0: any number
    float cellWidth = 1, cellHeight = 1;
    bool animateSmoothly = false, hideInactive = false;
    Action<> onReposition;
    Func<int, Ref<Entity>, Ref<Entity>> onCustomSort;
private:
    static int Sign(float value) { return (value > 0) - (value < 0); }
    bool mInitDone = false;
};
