#include "ui/UIColorSettings.h"

Color UIColorSettings::GetColorByHex(const string& hexColor) {
    if (auto color = Color::Parse(hexColor)) return *color;
    LogError("无法解析颜色代码：{0}", hexColor);
    return {0, 0, 0, 0};
}
