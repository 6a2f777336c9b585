#pragma once
#include "ui/BaseObject.h"

/// Copies of one template in columns and rows below their own object, to the right and downwards.
struct BaseInstanceList : BaseObject {
    virtual void ReadyCreat() {}
    virtual void OnCreat(int column, int row);
    virtual void IsCreated(const Ref<Entity>& cell, int column, int row) {}
    virtual void CreatComplete() {}
    void ReCreat();                                          // all anew: nothing else may lie below it
    Vector3 GetLocalPosition(int column, int row) const { return {float(column) * (size.x + space.x), -float(row) * (size.y + space.y), 0}; }
    bool CheckOutSide(int column, int row) const { return column < 0 || column >= hCount || row < 0 || row >= vCount; }
    void OnStart() override;
    void Update() override;

    int hCount = 1, vCount = 1;
    Vector2 size{1}, space{0.1f};
    Ref<Entity> prefab;
    bool autoCreate = true, UpdateNow = false;               // at the start; in the next frame
    Action<> On_CreateCompleteHandle;
protected:
    Ref<Entity> CellAt(int column, int row) const;
private:
    List<Ref<Entity>> cells;                                 // row by row
};

/// The same, and each cell is known by a component of its copy.
template <class T> struct VokInstanceList : BaseInstanceList {
    Ref<T> GetCellObject(int column, int row) const {
        auto cell = CellAt(column, row);
        if constexpr (__is_same(T, Entity)) return cell;
        else return cell ? cell->template GetComponent<T>() : nullptr;
    }
};
struct InstanceList : VokInstanceList<Entity> {};
