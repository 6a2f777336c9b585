#pragma once
#include "util/ListEx.h"

struct Camera;
struct InstancePool;
struct ColorWeight {
    float weight = 0;
    Color color;
};

/// Small functions that many features share.
struct GameUtils {
    static int LoopIndex(int i, int max);             // 0 .. max - 1
    static float LoopIndex(float i, float max);       // 0 .. max, both counted
    static int LoopIndex(int i, int min, int max);    // min .. max, both counted: the period is max - min
    static float LoopIndex(float i, float min, float max);
    static float Remap(float inPut, float a, float b, float c, float d) { return (inPut - a) * (d - c) / b + c; }
    static float ZeroToOneExtendValue(float value, float maxLine, float pageLine) {
        return (value - 0.5f) * pageLine / maxLine + value;
    }
    // One side gets a new length, the other follows
    static void ChangeBoxSizeByXSize(int size, int& x, int& y) {
        y = ToInt(float(y) / float(x) * float(size));
        x = size;
    }
    static void ChangeBoxSizeByXSize(float size, float& x, float& y) {
        y = y / x * size;
        x = size;
    }
    static void ChangeBoxSizeByYSize(int height, int& sizeX, int& sizeY) {
        sizeX = ToInt(float(sizeX) / float(sizeY) * float(height));
        sizeY = height;
    }
    static void ChangeBoxSizeByYSize(float height, float& sizeX, float& sizeY) {
        sizeX = std::trunc(sizeX / sizeY * height);
        sizeY = height;
    }
    template <class T> static T GetRandomItem(const List<T>& list) { return ListEx::GetRandom(list); }
    /// The first T of each object below the parent that has one, depth first.
    template <class T> static List<Ref<T>>& GetComponentsInSubset(List<Ref<T>>& list, const Ref<Entity>& parent) {
        for (auto& child : parent->Children()) {
            if (auto found = child->template GetComponent<T>()) list.Add(found);
            GetComponentsInSubset(list, child);
        }
        return list;
    }

    // As many copies of a template below a parent as a list shall hold: util/InstanceContainer.h
    template <class T> static InstancePool& CheckCount(
        List<Ref<T>>& list, const Ref<Entity>& pattern, int number, const Ref<Entity>& parent);
    template <class T> static void SetInstancesNumber(
        List<Ref<T>>& list, const Ref<Entity>& pattern, int number, const Ref<Entity>& parent);
    /// The same with at most so many new ones in a frame. The list is a field of the owner.
    template <class T> static Routine SetInstancesNumber_Asyn(Ref<Component> owner, List<Ref<T>>* list, Ref<Entity> pattern,
        int number, Ref<Entity> parent, int asynStep = 0, Action<int> onInitIndex = {});
    template <class T> static bool SetInstancesNumber_Init(
        List<Ref<T>>& list, const Ref<Entity>& pattern, int number);    // only fewer

    struct Random {
        static int Range(int min, int max) { return ::Random(min, max); }
        static float Range(float min, float max) { return ::Random(min, max); }
        static Vector3 Range(Vector3 min, Vector3 max);
        static Vector3 RangeEdge(Vector3 min, Vector3 max);    // on the rim of the rectangle
    };

    struct TypeInfo {
        static List<const Class*> GetSubTypes(const Class& parentType) { return parentType.Subclasses(); }
        static const Class* GetType(string_view name) { return Class::Find(name); }
        template <class T> static T Copy(const T& variable) { return FromJson<T>(ToJson(variable)); }
        template <Core::Described E> static List<E> GetAllEnum() {
            return List<E>(ValuesOf<E>()).SortBy([](E value) { return unsigned(value); });
        }
    };

    struct ColorTool {
        /// The strong colour that occurs most; throws when all are greyish. The counts stay in weights for the next call.
        static Color GetCollectHeavyColors(const List<Color>& colors, Color cutOut, float difference, List<ColorWeight>& weights);
        static Color GetCollectHeavy(const List<Color>& colors, float difference = 0.01f);
        static Color GetAverageColor(const List<Color>& colors, float a = 1);
    };

    struct TimeTool {
        static double GetTimeStamp();    // seconds since 1970 of the local clock
        static void BeginCountTime(const string& message = {});
        static void EndCountTime(const string& message);
        static int GetTimeGapDay(const DateTime& a, const DateTime& b) { return std::abs(ToInt(a.DaysSince(b))); }
        static string GetTimeFileName() { return DateTime::Now().ToText("yyyyMMdd_HH"); }
    };

    static string NewGuid();    // 36 characters, never the same

    /// From a place in the world: the nearest point on the rim of the screen, and the corner that is farthest. As the
    /// interface has them.
    static std::pair<Vector2, Vector2> GetOutsideScreenPoint(Vector2 pos, const Ref<Camera>& camera = nullptr);

    struct Graphical;    // flat meshes and their pictures: util/Triangulator.h
    struct TA;
    struct IO;    // pictures and photo files: util/PhotoFiles.h
    struct WWWLoad;
    struct ThreadUtils;
};

/// Remembers the component that was asked for last on each object.
struct ComponentPool : Object {
    static Ref<ComponentPool> Instance();
    template <class T, class Place> Ref<T> GetComponent(const Ref<Place>& place) {
        auto& known = Components[place->Id()];
        if (auto found = As<T>(known)) return found;
        return Remember<T>(place);
    }
    template <class T, class Place> Ref<T> GetComponentNotReGet(const Ref<Place>& place) {
        if (auto* known = Components.Find(place->Id())) return As<T>(*known);
        return Remember<T>(place);
    }
    Dictionary<int, Weak<Component>> Components;
private:
    template <class T, class Place> Ref<T> Remember(const Ref<Place>& place) {
        auto found = place->template GetComponent<T>();
        Components[place->Id()] = found;
        return found;
    }
};
