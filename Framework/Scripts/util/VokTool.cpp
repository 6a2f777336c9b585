#include "util/VokTool.h"
#include "graphics/Screen.h"
#include "graphics/Texture.h"
#include "resources/Device.h"
#include "script/Program.h"
#include <regex>

string VokTool::IntToTime(int seconds) {
    if (seconds == 0) return "0s";
    string text;
    int pieces = 0;
    if (seconds >= 3600) {
        text += Format("{0}h ", seconds / 3600);
        ++pieces;
    }
    if (seconds % 3600 >= 60) {
        text += Format("{0}m ", seconds % 3600 / 60);
        ++pieces;
    }
    if (seconds % 60 >= 1 && pieces <= 1) text += Format("{0}s", seconds % 60);
    return text;
}
static void CarryHour(int& hours, int& minutes) {
    if (minutes <= 59) return;
    ++hours;
    minutes = 0;
}
void VokTool::SecondsToTime(int seconds, int& hours, int& minutes, bool ceilMinus) {
    const float all = float(std::max(seconds, 0)) / 60;
    hours = std::max(0, int(all / 60));
    const float rest = all - float(hours * 60);
    minutes = std::max(0, int(ceilMinus ? std::ceil(rest) : rest));
    CarryHour(hours, minutes);
}
void VokTool::SecondsToTime(int seconds, int& hours, int& minutes, int& rest) {
    seconds = std::max(seconds, 0);
    const float all = float(seconds) / 60;
    hours = int(all / 60);
    minutes = std::max(0, int(all - float(hours * 60)));
    rest = seconds - minutes * 60 - hours * 3600;
    CarryHour(hours, minutes);
}

static PerGame<double> timeStamp;
void VokTool::TimeTool::BeginCountTime(const string& message) {
    timeStamp = GetTimeStamp();
    if (!message.empty()) Log("{0}", message);
}
void VokTool::TimeTool::EndCountTime(const string& message) {
    Log("{0} {1:0.000}s", message, GetTimeStamp() - timeStamp);
    BeginCountTime();
}

string VokTool::FillZero(int number, int width) {
    const string text = Text(number);
    return string(size_t(std::max(0, width - int(text.size()))), '0') + text;
}
string VokTool::GetFuncName(const Ref<Object>& object, const string& method) {
    if (!object) return "<null>";
    const string name = ClassOf(object).fullName;
    return name.substr(name.rfind('/') + 1) + (method.empty() ? "" : "/" + method);
}
string VokTool::RemoveRichTags(const string& text) {
    static const std::regex closing("(</[a-zA-Z=^<^>]{1,}>)");
    string result = text;
    for (std::sregex_iterator tag(text.begin(), text.end(), closing), end; tag != end; ++tag) {
        const string name = Replace(Replace(tag->str(), ">", ""), "</", "");
        const std::regex pair("(<" + name + "\\S{0,}>)(\\S*?)(</" + name + ">)");
        const string current = result;
        for (std::sregex_iterator match(current.begin(), current.end(), pair); match != end; ++match)
            result = Replace(Replace(result, match->str(1), ""), match->str(3), "");
    }
    return result;
}

int VokTool::DefaultSeed() {
    const long long ticks = DateTime::Now().ticks;
    return int(ticks) | int(ticks >> 32);
}
static Dice DiceOf(int seed) { return Dice{(unsigned long long)(unsigned(seed != 0 ? seed : VokTool::DefaultSeed()))}; }
int VokTool::RandomRange(int min, int max, int seed) { return DiceOf(seed).Roll(min, max); }
float VokTool::RandomRange(float min, float max, int seed) { return DiceOf(seed).Roll(min, max); }

void VokTool::CopyFields(const Ref<Object>& target, const Ref<Object>& source) {
    auto& to = ClassOf(target);
    auto& from = ClassOf(source);
    for (auto* field : from.AllFields()) {
        auto* other = to.Field(field->name);
        if (!other || field->offset < 0 || other->offset < 0) continue;
        if (other->type != field->type)
            throw Error(
                "{0}.{1} is a {2}, but {3}.{1} a {4}", to.name, field->name, other->type->name, from.name, field->type->name);
        field->type->copy(reinterpret_cast<char*>(target.pointer) + other->offset,
            reinterpret_cast<const char*>(source.pointer) + field->offset);
    }
}

void VokTool::Quit() { Program::Quit(); }
void VokTool::OpenURL(const string& url) { Device::OpenUrl(url); }
void VokTool::CopyToClipboard(const string& text) { Device::Clipboard(text); }
Ref<Texture> VokTool::CaptureScreenshot(const Rect& area) {
    return New<Texture>(Screen::Capture(ToInt(area.x), ToInt(area.y), ToInt(area.width), ToInt(area.height)));
}
