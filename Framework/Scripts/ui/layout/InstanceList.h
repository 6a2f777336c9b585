#pragma once
#include "ui/BaseObject.h"

/// A cell of a grid, or a place between cells.
struct VokPoint2 : Vector2 {
    using Vector2::Vector2;
    VokPoint2() : Vector2(0) {}
    VokPoint2(Vector2 place) : Vector2(place) {}
    VokPoint2(Vector3 place) : Vector2(place) {}
    int IntX() const { return ToInt(x); }
    int IntY() const { return ToInt(y); }
    string ToText() const { return Format("{0},{1}", x, y); }
};
enum class VokDirection : int;

/// Copies of one template in columns and rows below their own object, to the right and downwards.
/// A cell is {column, row}. Those around it may lie outside: FixIndex gives the nearest one inside.
struct BaseInstanceList : BaseObject {
    virtual void ReadyCreat() {}
    virtual void OnCreat(int column, int row);
    virtual void IsCreated(const Ref<Entity>& cell, int column, int row) {}
    virtual void CreatComplete() {}
    void ReCreat();    // all anew: nothing else may lie below it
    virtual void SetCellObject(const Ref<Entity>& cell, int column, int row) { instances[row * hCount + column] = cell; }
    void SetCellObject(const Ref<Entity>& object, VokPoint2 cell) { SetCellObject(object, cell.IntX(), cell.IntY()); }

    Vector3 GetLocalPosition(VokPoint2 cell, bool fixOutSide = true) const;
    Vector3 GetPosition(VokPoint2 cell, bool fixOutSide = true) const {
        return {Vector2(entity->ToWorld(GetLocalPosition(cell, fixOutSide))), 0};
    }
    void SetLocalPosition(VokPoint2 cell, const Ref<Entity>& object) const { object->localPosition = GetLocalPosition(cell); }
    VokPoint2 GetIndexByPosition(
        Vector3 world, bool fixIndex = true) const;    // the cell under a place; fixIndex: or the nearest one
    VokPoint2 GetFloatIndexByPosition(Vector3 world, bool fixIndex = true) const;    // and where in it

    VokPoint2 GetLeft(VokPoint2 cell) const { return {cell.IntX() - 1, cell.IntY()}; }
    VokPoint2 GetRight(VokPoint2 cell) const { return {cell.IntX() + 1, cell.IntY()}; }
    VokPoint2 GetUp(VokPoint2 cell) const { return {cell.IntX(), cell.IntY() - 1}; }
    VokPoint2 GetDown(VokPoint2 cell) const { return {cell.IntX(), cell.IntY() + 1}; }
    VokPoint2 GetLeftMost(VokPoint2 cell) const { return {0, cell.IntY()}; }
    VokPoint2 GetRightMost(VokPoint2 cell) const { return {hCount - 1, cell.IntY()}; }
    VokPoint2 GetUpMost(VokPoint2 cell) const { return {cell.IntX(), 0}; }
    VokPoint2 GetDownMost(VokPoint2 cell) const { return {cell.IntX(), vCount - 1}; }
    VokPoint2 GetPointByDirection(VokPoint2 cell, VokDirection direction) const;
    VokPoint2 FixIndex(VokPoint2 cell) const { return Fix({cell.IntX(), cell.IntY()}); }
    bool CheckOutSide(VokPoint2 cell) const { return FixIndex(cell) != VokPoint2(cell.IntX(), cell.IntY()); }
    void OnStart() override;
    void Update() override;

    int hCount = 1, vCount = 1;
    Vector2 size{1}, space{0.1f};
    Ref<Entity> prefab;
    bool autoCreate = true, UpdateNow = false;    // at the start; in the next frame
    Action<> On_CreateCompleteHandle;
protected:
    Ref<Entity> CellAt(int column, int row) const;
    List<Ref<Entity>> instances;    // row by row
private:
    VokPoint2 Fix(VokPoint2 cell) const { return glm::clamp(Vector2(cell), Vector2(0), Vector2(hCount - 1, vCount - 1)); }
};

/// The same, and each cell is known by a component of its copy.
template <class T> struct VokInstanceList : BaseInstanceList {
    using BaseInstanceList::SetCellObject;
    void SetCellObject(const Ref<Entity>& cell, int column, int row) override {
        if (cell && !Known(cell)) LogError("在该对象未找到组件{0}", Class::NameOf(typeid(T)));
        else BaseInstanceList::SetCellObject(cell, column, row);
    }
    Ref<T> GetCellObject(int column, int row) const { return Known(CellAt(column, row)); }
    Ref<T> GetCellObject(VokPoint2 cell) const { return GetCellObject(cell.IntX(), cell.IntY()); }
private:
    static Ref<T> Known(const Ref<Entity>& cell) {
        if constexpr (__is_same(T, Entity)) return cell;
        else return cell ? cell->template GetComponent<T>() : nullptr;
    }
};
struct InstanceList : VokInstanceList<Entity> {};
