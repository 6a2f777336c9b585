/*
 * Colours, turns, curves and gradients are worked out here and changed to and from text. The
 * readers give nullopt for text that doesn't fit instead of throwing. Curves and gradients hold
 * keys over time and keep their end values outside them.
 */
#include "core/Core.h"

optional<Color> Color::Parse(string_view hex) {
    if (hex.starts_with('#')) hex.remove_prefix(1);
    if (hex.size() == 3) {
        // Each digit is doubled: f80 becomes ff8800.
        const char wide[] = {hex[0], hex[0], hex[1], hex[1], hex[2], hex[2]};
        return Parse(string_view(wide, 6));
    }
    if (hex.size() != 6 && hex.size() != 8) return std::nullopt;
    // Six digits leave the alpha at 255, which is opaque.
    unsigned parts[4] = {0, 0, 0, 255};
    for (size_t i = 0; i * 2 < hex.size(); ++i) {
        auto [end, problem] = std::from_chars(hex.data() + i * 2, hex.data() + i * 2 + 2, parts[i], 16);
        // Both digits must be used up; for "1g" reading stops after the 1, and the colour is
        // refused.
        if (end != hex.data() + i * 2 + 2) return std::nullopt;
    }
    return Color(float(parts[0]) / 255, float(parts[1]) / 255, float(parts[2]) / 255, float(parts[3]) / 255);
}

string Color::ToHex() const {
    // Shares outside 0 to 1 are cut off, so each part fits two digits: 1.5 gives FF.
    auto byte = [](float share) { return std::clamp(RoundToInt(share * 255), 0, 255); };
    return a >= 1 ? Format("#{0:X2}{1:X2}{2:X2}", byte(r), byte(g), byte(b))
                  : Format("#{0:X2}{1:X2}{2:X2}{3:X2}", byte(r), byte(g), byte(b), byte(a));
}

// Each rotation is multiplied on the right, so a point is turned about z first, then x, then y.
// DegreesOf relies on this order.
Matrix4 TurnOf(Vector3 degrees) {
    const Vector3 angle = glm::radians(degrees);
    Matrix4 turn(1);
    if (angle.y != 0) turn = glm::rotate(turn, angle.y, {0, 1, 0});
    if (angle.x != 0) turn = glm::rotate(turn, angle.x, {1, 0, 0});
    if (angle.z != 0) turn = glm::rotate(turn, angle.z, {0, 0, 1});
    return turn;
}

Vector3 WithinCircle(Vector3 degrees) {
    for (int i = 0; i < 3; ++i) {
        // fmod keeps the sign, hence the added circle: -90 becomes 270, and 450 becomes 90.
        degrees[i] = std::fmod(std::fmod(degrees[i], 360.0f) + 360.0f, 360.0f);
        // A hair below the full circle counts as 0, so rounding doesn't make two angles of one
        // direction.
        if (degrees[i] > 359.9999f) degrees[i] = 0;
    }
    return degrees;
}

Vector3 DegreesOf(const Matrix4& m) {    // m = Y * X * Z
    // Rounding can push the value just past 1, where asin would give no number.
    const float sine = std::clamp(-m[2][1], -1.0f, 1.0f);
    Vector3 angle;
    angle.x = std::asin(sine);
    if (std::abs(sine) < 0.99999f) {
        // Both arguments carry the same factor, the cosine of x, which drops out of the angle.
        // Near the poles it is almost 0 and leaves only noise, hence the other branch.
        angle.y = std::atan2(m[2][0], m[2][2]);
        angle.z = std::atan2(m[0][1], m[1][1]);
    } else {    // looking straight up or down, y and z turn the same way
        angle.y = std::atan2(-m[0][2], m[0][0]);
        angle.z = 0;
    }
    return WithinCircle(glm::degrees(angle));
}

string glm::ToText(const vec2& v) { return Format("({0:0.##}, {1:0.##})", v.x, v.y); }
string glm::ToText(const vec3& v) { return Format("({0:0.##}, {1:0.##}, {2:0.##})", v.x, v.y, v.z); }
string glm::ToText(const vec4& v) { return Format("({0:0.##}, {1:0.##}, {2:0.##}, {3:0.##})", v.x, v.y, v.z, v.w); }

float Curve::Evaluate(float time) const {
    // Without keys the curve is the straight line from 0 to 1.
    if (keys.empty()) return Clamp01(time);
    if (time <= keys.front().time) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    // The first key after the time. The checks above leave only times strictly between the ends,
    // so there is a key on either side.
    const auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    const Key &a = next[-1], &b = *next;
    const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    // An infinite tangent holds the earlier value until the next key; in the formula below it
    // would spoil the result.
    if (std::isinf(a.out) || std::isinf(b.in)) return a.value;    // a step
    // A cubic Hermite curve. Tangents are slopes per unit of time, so they are scaled by the
    // length. From 0:0 to 2:4 with both slopes 2, time 1 gives t = 0.5 and 0.5 + 2 - 0.5 = 2.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.out + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * length * b.in;
}

optional<Curve> Curve::Parse(string_view text) {
    Curve curve;
    // A single key without tangents is enough to have them all worked out anew, even those that
    // were given.
    bool hasTangents = true;
    for (auto& word : Split(text, " ", true)) {
        auto parts = Split(word, ":");
        float numbers[4] = {};
        if (parts.size() != 2 && parts.size() != 4) return std::nullopt;
        for (size_t i = 0; i < parts.size(); ++i) {
            auto number = ParseNumber<float>(parts[i]);
            if (!number) return std::nullopt;
            numbers[i] = *number;
        }
        hasTangents = hasTangents && parts.size() == 4;
        curve.keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
    }
    // Times must rise strictly, since Evaluate divides by the distance between keys.
    for (size_t i = 1; i < curve.keys.size(); ++i)
        if (curve.keys[i].time <= curve.keys[i - 1].time) return std::nullopt;
    if (!hasTangents)
        for (size_t i = 0; i < curve.keys.size(); ++i) {    // smooth inside, straight at the ends
            const Key &before = curve.keys[i ? i - 1 : 0], &after = curve.keys[std::min(i + 1, curve.keys.size() - 1)];
            // The slope between both neighbours; an end uses itself as the missing one. For 0:0
            // 1:2 2:2 the slopes are 2, 1 and 0. A lone key gets 0.
            const float slope = after.time > before.time ? (after.value - before.value) / (after.time - before.time) : 0;
            curve.keys[i].in = curve.keys[i].out = slope;
        }
    return curve;
}

string Curve::ToText() const {
    string text;
    // Tangents are always written, so Parse takes them over instead of working them out.
    for (auto& key : keys) text += Format("{0}{1}:{2}:{3}:{4}", text.empty() ? "" : " ", key.time, key.value, key.in, key.out);
    return text;
}

// Expects the keys in order of time. Where two share one time, the value jumps to the later of
// them, and the division never meets a distance of 0.
template <class V> static V Along(const std::vector<std::pair<float, V>>& keys, float time, V otherwise) {
    if (keys.empty()) return otherwise;
    if (time <= keys.front().first) return keys.front().second;
    for (size_t i = 1; i < keys.size(); ++i)
        if (time < keys[i].first)
            return Lerp(keys[i - 1].second, keys[i].second, (time - keys[i - 1].first) / (keys[i].first - keys[i - 1].first));
    return keys.back().second;
}

// Colour and alpha have keys of their own, which may lie at different times, so each is sampled
// separately. Without keys, alpha is 1.
Color Gradient::Evaluate(float time) const { return Along(colors, time, Color()).WithAlpha(Along(alphas, time, 1.0f)); }

optional<Gradient> Gradient::Parse(string_view text) {
    Gradient gradient;
    for (auto& word : Split(text, " ", true)) {
        const size_t colon = word.find(':');
        auto time = ParseNumber<float>(string_view(word).substr(0, colon));
        // A word without a colon has no colour, and the whole text is refused.
        auto color = colon == string::npos ? std::nullopt : Color::Parse(string_view(word).substr(colon + 1));
        if (!time || !color) return std::nullopt;
        // One word makes a key in both lists; the alpha is kept only in the second.
        gradient.colors.emplace_back(*time, color->WithAlpha(1));
        gradient.alphas.emplace_back(*time, color->a);
    }
    return gradient;
}

string Gradient::ToText() const {
    string text;
    // Words follow the colour keys, each with the alpha found at its time.
    for (auto& [time, color] : colors)
        text += Format("{0}{1}:{2}", text.empty() ? "" : " ", time, color.WithAlpha(Along(alphas, time, 1.0f)).ToHex());
    return text;
}
