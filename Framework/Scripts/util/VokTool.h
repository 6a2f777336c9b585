#pragma once
#include "util/ListEx.h"

struct Bounds;
struct Camera;
struct Collider2D;
struct PolygonCollider2D;
struct Renderer;
struct Texture;
struct TriggerObject;
enum class EncodingType : int;

/// The framework's tools: small functions that everybody needs.
struct VokTool {
    // Times
    static string IntToTime(int seconds);    // "1h 5m "
    static void SecondsToTime(int seconds, int& hours, int& minutes, bool ceilMinus = false);
    static void SecondsToTime(int seconds, int& hours, int& minutes, int& rest);
    static double GetTimeStamp() { return GetTimeStamp(DateTime::Now()); }    // by the clock on the wall, not UTC
    static double GetTimeStamp(const DateTime& time) { return time.SecondsSince(DateTime(1970, 1, 1)); }
    /// A stopwatch for the log.
    struct TimeTool {
        static void BeginCountTime(const string& message = {});
        static void EndCountTime(const string& message);
        static double GetTimeStamp() { return VokTool::GetTimeStamp(); }
    };

    // Texts
    static string FillZero(int number, int width);
    static string GetFuncName(const Ref<Object>& object, const string& method);
    static string GetCurrentStack() { return Error("").StackText(); }
    static string RemoveRichTags(const string& text);

    // Flags: bits counted from 1; IsEnumValueInMask counts from 0
    static bool BitCheck(int state, int pos) { return (state & Bit(pos - 1)) != 0; }
    static int BitAdd(int state, int pos) { return state | Bit(pos - 1); }
    static int BitDel(int state, int pos) { return state & ~Bit(pos - 1); }
    static bool IsEnumValueInMask(int mask, int value) { return (mask & Bit(value)) != 0; }
    static bool IsValueInMask(int mask, int value) { return (mask & value) == value; }

    // Random numbers: the same seed gives the same value; 0 stands for the clock
    static int RandomRange(int min, int max, int seed = 0);
    static float RandomRange(float min, float max, int seed = 0);
    static int DefaultSeed();
    template <class T> static T GetRandomValueFromList(const List<T>& list, int seed = 0) {
        return seed == 0 || list.IsEmpty() ? ListEx::GetRandom(list) : list[RandomRange(0, list.Count(), seed)];
    }
    template <class T> static T GetRandomValueFromIList(const List<T>& list, int seed = 0) {
        return GetRandomValueFromList(list, seed);
    }
    /// So many different ones.
    template <class T> static List<T> GetRandomValuesFromList(const List<T>& list, int count) {
        return ListEx::GetRandoms(list, count);
    }
    template <class T> static T GetValueFromArray(const List<T>& list, int index) {
        return index < 0 || index >= list.Count() ? T() : list[index];
    }

    // Pages of a list, from 0
    template <class T> static int GetListPageCount(const List<T>& list, int coungPerPage) {
        return int(std::ceil(float(list.Count()) / float(coungPerPage)));
    }
    template <class T> static List<T> GetListFromPage(const List<T>& list, int page, int countPerPage) {
        page = std::clamp(page, 0, GetListPageCount(list, countPerPage));
        return list.Range(page * countPerPage, countPerPage);
    }

    // Copies
    template <class T> static T Copy(const T& value) { return JsonUtil::FromJson<T>(JsonUtil::ToJson(value)); }
    static void CopyFields(const Ref<Object>& target, const Ref<Object>& source);    // described ones of the same names

    // Objects on and off
    static void Activate(const Ref<Entity>& object, bool compatibilityMode = false);    // then also children that are all off
    static void Deactivate(const Ref<Entity>& object) { object->SetActive(false); }
    static void SetActive(const Ref<Entity>& object, bool state, bool compatibilityMode = true);
    static void SetActiveSelf(const Ref<Entity>& object, bool state) { object->SetActive(state); }
    static void SetActiveChildren(const Ref<Entity>& object, bool state);
    static bool IsActive(const Ref<Component>& component) { return component && component->IsActiveAndEnabled(); }
    static bool IsActive(const Ref<Entity>& object) { return object && object->IsActiveInScene(); }

    // Copies of templates
    static Ref<Entity> Instance(const Ref<Entity>& prefab, const Ref<Entity>& parent);
    template <class T> static Ref<T> Instance(const Ref<Entity>& prefab, const Ref<Entity>& parent) {
        return Instance(prefab, parent)->GetComponent<T>();
    }
    static void ResetTransform(const Ref<Entity>& current, const Ref<Entity>& other);
    static void ResetRectTransformOffset(const Ref<Entity>& object);
    static void DestroyObject(const Ref<Entity>& object) { object->Destroy(); }
    static void DestroyObject(const Ref<Component>& component) { component->Destroy(); }
    static void DestroyObjects(const List<Ref<Entity>>& objects) {
        for (auto& object : List(objects)) DestroyObject(object);
    }
    static void CleanChildren(const Ref<Entity>& object);
    static bool IsChild(const Ref<Entity>& parent, const Ref<Entity>& child) {
        return parent && child && child->IsBelow(parent.pointer);
    }
    template <class T> static Ref<T> FindInParents(const Ref<Entity>& object) {
        return object ? object->FindComponentAbove<T>(true) : nullptr;
    }

    // What lies under a point of the screen. Without a camera: the main one
    static Ref<Entity> PickObject(Vector2 point, Ref<Camera> camera = nullptr, int mask = -1);
    static List<Ref<Entity>> PickObjects(Vector2 point, Ref<Camera> camera = nullptr, int mask = -1);
    static Ref<Entity> PickObject2D(Vector2 point, Ref<Camera> camera = nullptr, int mask = -1);
    static List<Ref<Entity>> PickObjects2D(Vector2 point, Ref<Camera> camera = nullptr, int mask = -1);
    static Ref<Entity> PickObjectUI(Vector2 point);
    static bool IsTouchedUI(Vector2 point);
    static Ref<Entity> GetPickByFinger(Vector2 point, int mask);
    static Ref<Entity> GetPickByFinger(Vector2 point, const string& layer) { return GetPickByFinger(point, MaskOf(layer)); }
    static List<Ref<Entity>> GetPicksByFinger(Vector2 point, int mask);
    static List<Ref<Entity>> GetPicksByFinger(Vector2 point, const string& layer) {
        return GetPicksByFinger(point, MaskOf(layer));
    }

    // Angles in degrees, counter-clockwise; directions and plane shapes in x and y. VokTool.Geometry.cpp
    static float Rotation2Radian(float degrees) { return degrees * 3.1415927f / 180; }
    static float Radian2Rotation(float radians) { return radians * 180 / 3.1415927f; }
    static Vector2 Rotation2Point(Vector2 point, float degrees);    // turned about 0, 0
    static Vector3 Vector3FromAngle(float degrees, float magnitude);
    static float RotationBetween360(float degrees);
    static float PointToAnger(Vector2 from, Vector2 to);     // left 0, down 90, right 180, up 270
    static float GetZAngleByDirection(Vector2 direction);    // up 0, right -90, left 90, down -180
    static void LookAtDirection(const Ref<Entity>& object, Vector2 direction, float zOffset = 0);
    static float GetRotationZ(Vector2 normal);                     // 180 to 540
    static float GetNearestRotation(float current, float goal);    // the goal, so that the way there is short
    static Vector3 GetNearestRotation(Vector3 current, Vector3 goal);

    // Points of the screen and of the world. Without a camera: the main one, and from the screen that of the interface
    static Vector3 WorldToScreenPos(Vector3 point, Ref<Camera> camera = nullptr);
    static Vector3 WorldToUGUIPosition(Vector3 point) { return WorldToScreenPos(point); }
    static Vector3 ScreenToWorldPos(Vector2 point, Ref<Camera> camera = nullptr);
    static Vector3 UGUIToWorldPosition(Vector3 point) { return ScreenToWorldPos(Vector2(point)); }
    static Vector2 GetCameraSizeInPixel(const Ref<Camera>& camera);    // at 100 pixels a unit
    static Vector2 GetCameraSizeInPixel(float orthographicSize);

    static bool IsPointInTriangle(Vector3 point, Vector3 a, Vector3 b, Vector3 c) {
        return pointInTriangle(a.x, a.y, b.x, b.y, c.x, c.y, point.x, point.y);
    }
    static bool pointInTriangle(float x1, float y1, float x2, float y2, float x3, float y3, float x, float y);
    static bool IsPositionInPoly(const List<Vector2>& polygon, Vector2 point);
    static bool IsPointInArea(Vector3 point, Vector3 center, Vector3 size, float threshold = 0);
    static bool IsPointInArea(Vector2 point, Vector2 center, Vector2 size) {
        return IsPointInArea(Vector3(point, 0), Vector3(center, 0), Vector3(size, 0));
    }
    /// The collider's outline, and its corner that is nearest in the world.
    static List<Vector2> GetNearestPaths(Vector2 point, const PolygonCollider2D& collider) {
        Vector2 nearest;
        return GetNearestPaths(point, collider, nearest);
    }
    static List<Vector2> GetNearestPaths(Vector2 point, const PolygonCollider2D& collider, Vector2& nearest);
    /// One curve that begins and ends at the outer points and is drawn by all others; smoothness times as many points.
    static List<Vector3> ExchangeSmoothCurve(const List<Vector3>& points, float smoothness);

    // Layers. The last one, 31, is never found in a mask
    static bool IsInLayerMask(const Ref<Entity>& object, const string& layer) { return IsInLayerMask(object->layer, layer); }
    static bool IsInLayerMask(int index, const string& layer) { return IsInLayerMask(index, Bit(Scene::LayerOf(layer))); }
    static bool IsInLayerMask(const Ref<Entity>& object, int mask) { return IsInLayerMask(object->layer, mask); }
    static bool IsInLayerMask(int index, int mask) { return (Bit(index) & mask) > 0; }
    static int AddToLayerMask(int mask, int index) { return mask | Bit(index); }
    static int RemoveFromLayerMask(int mask, int index) { return mask & ~Bit(index); }
    static Ref<Camera> FindCameraForLayer(int layer);

    // Names, sizes, layouts, messages
    static string GetHierarchy(const Ref<Entity>& object) { return object ? object->Path("\\") : string(); }
    static string GetUIHierarchy(const Ref<Entity>& object, const Ref<Entity>& root);
    static Bounds GetRendersBounds(const Ref<Entity>& parent, bool includeInactive = false);    // with its flat colliders
    static Bounds GetRendersBounds(const List<Ref<Renderer>>& renderers);
    static Bounds GetCollider2DBounds(const List<Ref<Collider2D>>& colliders);
    static Bounds CombineBounds(const List<Bounds>& boxes);
    static void ForceRebuildLayoutImmediate(const Ref<Entity>& object);
    static void ForceRebuildLayoutImmediate(const List<Ref<Entity>>& objects) {
        for (auto& object : objects) ForceRebuildLayoutImmediate(object);
    }
    static void TurnTriggers(const List<Ref<TriggerObject>>& triggers, bool on);    // written beside that class
    static void EngineSendMessage(const string& objectName, const string& method, const string& parameter);
    static void SetColliderTrigger(const Ref<Entity>& object, bool isTrigger, bool includeChildren = false);

    // The machine
    static void Quit();
    static void OpenURL(const string& url);    // only web addresses
    static void CopyToClipboard(const string& text);
    static Ref<Texture> CaptureScreenshot(const Rect& area);    // in pixels of the screen

    // Commands of developers: VokTool.Host.cpp. What a program says is UTF-8 or else GBK, unless somebody knows better
    static void ProcessCommand(const string& command, const string& argument, const string& workingDirectory = {},
        bool waitForExit = true, const Action<>& OnExitAction = {});    // by the shell. With an action nobody waits
    static string ProcessCommandWithOutput(
        const string& command, const List<string>& arguments, const string& workingDirectory = {}, EncodingType encoding = {});
    static std::pair<string, string> ProcessCommandWithOutputAndError(const string& command, const List<string>& arguments,
        const Action<int>& onProcessStarted = {}, const string& workingDirectory = {}, EncodingType encoding = {});
    static std::pair<string, string> ProcessCommandWithRealtimeOutput(const string& command, const List<string>& arguments,
        const Action<string>& onOutputLine, const Action<int>& onProcessStarted = {}, const string& workingDirectory = {},
        EncodingType encoding = {});

private:
    static int Bit(int place) { return int(1u << (unsigned(place) & 31)); }
    static int MaskOf(const string& layer) { return layer.empty() ? -1 : Bit(Scene::LayerOf(layer)); }
};
