#include "util/GameUtils.h"

Ref<ComponentPool> ComponentPool::Instance() { return InstanceOf<ComponentPool>(); }

int GameUtils::LoopIndex(int i, int max) { return max <= 0 ? 0 : (i % max + max) % max; }

template <class T> static T Wrap(T i, T min, T max) {
    const T period = max - min;
    if (period <= 0) return min;
    while (i < min) i += period;
    while (i > max) i -= period;
    return i;
}
float GameUtils::LoopIndex(float i, float max) { return max <= 0 ? 0 : Wrap(i, 0.0f, max); }
int GameUtils::LoopIndex(int i, int min, int max) { return Wrap(i, min, max); }
float GameUtils::LoopIndex(float i, float min, float max) { return Wrap(i, min, max); }

Vector3 GameUtils::Random::Range(Vector3 min, Vector3 max) {
    const float x = Range(min.x, max.x), y = Range(min.y, max.y);    // drawn in this order
    return {x, y, Range(min.z, max.z)};
}
Vector3 GameUtils::Random::RangeEdge(Vector3 min, Vector3 max) {
    Vector3 point;
    const int side = Range(0, 4);
    if (side < 2) point = {Range(min.x, max.x), side == 0 ? max.y : min.y, 0};
    else point = {side == 2 ? min.x : max.x, Range(min.y, max.y), 0};
    point.z = Range(min.z, max.z);
    return point;
}

static float Distance(Color a, Color b) {
    const Color d = a - b;
    return d.r * d.r + d.g * d.g + d.b * d.b + d.a * d.a;
}

Color GameUtils::ColorTool::GetCollectHeavyColors(
    const List<Color>& colors, Color cutOut, float difference, List<ColorWeight>& weights) {
    for (auto& color : colors) {
        const float mean = (color.r + color.g + color.b) / 3;
        const bool isGreyish = std::abs(color.r - mean) <= difference || std::abs(color.g - mean) <= difference ||
                               std::abs(color.b - mean) <= difference;
        if (isGreyish || color.r < cutOut.r || color.g < cutOut.g || color.b < cutOut.b || color.a < cutOut.a) continue;
        const int place = weights.FindIndex([&](auto& known) { return Distance(known.color, color) < 9.9999994e-11f; });
        if (place < 0) weights.Add({1, color});
        else weights[place].weight += 1;
    }
    weights.SortBy([](auto& known) { return -known.weight; });
    if (!weights.IsEmpty()) return weights[0].color;
    LogError("不存在该颜色,需要调整参数");
    throw Error("不存在该颜色,需要调整参数");
}
Color GameUtils::ColorTool::GetCollectHeavy(const List<Color>& colors, float difference) {
    List<ColorWeight> weights;
    return GetCollectHeavyColors(colors, {0, 0, 0, 0}, difference, weights);
}
Color GameUtils::ColorTool::GetAverageColor(const List<Color>& colors, float a) {
    Color sum(0, 0, 0, 0);
    for (auto& color : colors) sum = sum + color;
    return (sum * (1 / float(colors.Count()))).WithAlpha(a);
}

static PerGame<double> countingSince;
/// Its time comes first, then chance: no two are alike, also where the same dice fall.
string GameUtils::NewGuid() {
    static std::atomic<unsigned> made = 0;
    const auto time = (unsigned long long)(DateTime::UtcNow().SecondsSince(DateTime(1970, 1, 1)) * 1000);
    const unsigned order = made++;
    auto part = [] { return unsigned(::Random(0, 0x10000)); };
    char text[40];
    std::snprintf(text, sizeof text, "%08x-%04x-7%03x-%04x-%04x%04x%04x", unsigned(time >> 16), unsigned(time & 0xffff),
        order & 0xfff, 0x8000 | (part() & 0x3fff), part(), part(), part());
    return text;
}

double GameUtils::TimeTool::GetTimeStamp() { return DateTime::Now().SecondsSince(DateTime(1970, 1, 1)); }
void GameUtils::TimeTool::BeginCountTime(const string& message) {
    countingSince = GetTimeStamp();
    if (!message.empty()) Log("{0}", message);
}
void GameUtils::TimeTool::EndCountTime(const string& message) {
    Log("{0} {1:0.000}s", message, GetTimeStamp() - countingSince.Get());
}
