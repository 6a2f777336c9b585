#include "devtools/console/VokDebugger.h"
#include "devtools/console/Console.h"
#include "devtools/console/GUILayoutEX.h"
#include "graphics/Screen.h"
#include "resources/Device.h"
#include "script/Program.h"
#include "settings/SettingsModule.h"
#include <imgui.h>
#include <malloc.h>

static PerGame<bool> hasDebugger;

void VokDebugger::Count() {
    ++_frameNumber;
    const double passed = Frame::RealTime() - _lastShowFPSTime;
    if (passed < 1) return;
    _fps = FrameRate(_frameNumber, passed);
    _frameNumber = 0;
    _lastShowFPSTime += passed;
}

void VokDebugger::Draw() {
    const float unit = Console::Unit();
    const ImVec2 size(_expansion ? 1100 * unit : 200 * unit, _expansion ? 650 * unit : 100 * unit);
    ImGui::SetNextWindowPos({800 * unit, 20 * unit}, ImGuiCond_Appearing);
    ImGui::SetNextWindowSize(size);
    if (ImGui::Begin("DEBUGGER", nullptr, ImGuiWindowFlags_NoCollapse | ImGuiWindowFlags_NoResize)) {
        if (ImGui::Button(Format("FPS:{0}###FPS", _fps).c_str())) _expansion = !_expansion;
        Console::Name("FPS");
        if (_expansion) {
            for (auto& [type, name] :
                std::initializer_list<std::pair<DebugType, const char*>>{{DebugType::Memory, "内存"}, {DebugType::System, "系统"},
                    {DebugType::Screen, "分辨率"}, {DebugType::Quality, "质量"}, {DebugType::Environment, "系统环境"}}) {
                ImGui::SameLine();
                ImGui::PushStyleColor(ImGuiCol_Text, type == _debugType ? ImVec4(1, 1, 1, 1) : ImVec4(0.5f, 0.5f, 0.5f, 1));
                if (Console::Button(name)) _debugType = type;
                ImGui::PopStyleColor();
            }
            ImGui::Text("%s Information", NameOf(_debugType).c_str());
            ImGui::BeginChild("page", {0, 0}, true);
            constexpr void (VokDebugger::* Pages[])() = {&VokDebugger::DrawMemory, &VokDebugger::DrawSystem,
                &VokDebugger::DrawScreen, &VokDebugger::DrawQuality, &VokDebugger::DrawEnvironment};
            (this->*Pages[int(_debugType)])();
            ImGui::EndChild();
        }
    }
    ImGui::End();
}

static void ShowFact(const string& text) {
    Console::Learn(text);
    ImGui::TextUnformatted(text.c_str());
}

void VokDebugger::DrawMemory() {
    const auto memory = mallinfo2();
    const size_t used = memory.uordblks + memory.hblkhd;
    for (auto& [name, bytes] : std::initializer_list<std::pair<const char*, size_t>>{
             {"总内存：", memory.arena + memory.hblkhd}, {"已占用内存：", used}, {"空闲中内存：", memory.fordblks}})
        ShowFact(Format("{0}{1}MB", name, bytes / 1'000'000));
    if (Console::Button("卸载未使用的资源")) Device::LowMemory()();
    if (Console::Button("使用GC垃圾回收")) malloc_trim(0);
}
void VokDebugger::DrawSystem() {
    ShowFact("操作系统：" + Device::System());
    ShowFact(Format("系统内存：{0}MB", Device::MemoryMegabytes()));
    ShowFact("处理器：" + Device::Processor());
    ShowFact(Format("处理器数量：{0}", Device::ProcessorCount()));
    ShowFact("显卡：" + Device::Graphics());
    ShowFact("设备模式：" + Device::Model());
    ShowFact("设备名称：" + Device::Name());
    ShowFact("设备类型：" + Device::Platform());
}
void VokDebugger::DrawScreen() {
    ShowFact(Format("DPI：{0}", Device::Dpi()));
    ShowFact(Format("分辨率：{0} x {1}", Screen::Width(), Screen::Height()));
    if (Console::Button("全屏")) Device::Resolution(Screen::Width(), Screen::Height(), !Device::IsFullScreen());
    const auto sizes = Device::Resolutions();
    GUILayoutEX::GridGUIShow(5, sizes.Count(), [&](int i) {
        if (Console::Button(Format("{0}x{1}", sizes[i].x, sizes[i].y)))
            Device::Resolution(int(sizes[i].x), int(sizes[i].y), Device::IsFullScreen());
    });
}

string VokDebugger::QualityText(int level, const List<string>& names) {
    return names[level] + (level == 0 ? " [最低]" : level == names.Count() - 1 ? " [最高]" : "");
}
void VokDebugger::DrawQuality() {
    const int level = int(SettingsModule->GetQualityMode()), most = int(QualityMode::High);
    ShowFact("图形质量：" + (level > most ? NameOf(QualityMode(level)) : QualityText(level, {"Low", "Medium", "High"})));
    const bool isLower = Console::Button("降低一级图形质量"), isHigher = Console::Button("提升一级图形质量");
    if (isLower || isHigher)
        SettingsModule->SetQualityMode(QualityMode(std::clamp(std::min(level, most + 1) + (isHigher ? 1 : -1), 0, most)), false);
}
void VokDebugger::DrawEnvironment() {
    ShowFact("项目名称：" + Program::title);
    ShowFact("项目版本：" + Device::version);
    ImGui::Spacing();
    if (Console::Button("关闭Debugger")) AllowDebugging = false;
    ImGui::Spacing();
    if (Console::Button("退出程序")) Program::Quit();
}

static bool IsDebuggerShown() { return *hasDebugger && VokDebugger::Instance()->AllowDebugging; }
void VokDebugger::Toggle() {
    hasDebugger = true;
    AllowDebugging = !AllowDebugging;
}
static const ConsolePart debuggerPart(&IsDebuggerShown, [] { VokDebugger::Instance()->Draw(); });
static const Core::InFrame countingFrames(Phase::Update, [] {
    if (IsDebuggerShown()) VokDebugger::Instance()->Count();
});
