/*
 * Keeps the window's size, screen mode, frame rate and vertical synchronization for the running
 * game and hands each change on to Device or Screen. InitGameWindow sends the saved values through
 * the same setters that later changes use, so both meet the same range checks. Stepping through
 * resolutions goes over a list that is built on first use with the default size in front.
 */
#include "settings/WindowSettingsControl.h"
#include "graphics/Screen.h"
#include "resources/Device.h"
#include "util/GameUtils.h"

namespace {
struct WindowState {
    ResolutionPair size;
    GameScreenMode fullScreenMode = GameScreenMode::FullWindow;
    FPSMode fpsMode = FPSMode::F_30;
    VerticalSynchronizationMode synchronizationMode = VerticalSynchronizationMode::Close;
};
}
static PerGame<WindowState> state;
static ResolutionPair ScreenSize() { return {Screen::Width(), Screen::Height()}; }

// Counts on the device listing its sizes in ascending order. With 1280x720, 1920x1080 and
// 3840x2160 the last is taller than 1080, so 1920x1080 is chosen; if no size is exactly 1080 high,
// the last one is taken.
ResolutionPair ResolutionSizeValue::DefaultSizeValue() {
    const auto reported = Device::Resolutions().Select([](auto& size) { return ResolutionPair{int(size.x), int(size.y)}; });
    if (reported.IsEmpty()) return ScreenSize();
    const int fullHD = reported.Last().y > 1080 ? reported.FindIndex([](auto& size) { return size.y == 1080; }) : -1;
    return fullHD < 0 ? reported.Last() : reported[fullHD];
}
const List<ResolutionPair>& ResolutionSizeValue::Sizes() {
    static PerGame<List<ResolutionPair>> sizes;
    if (sizes->IsEmpty()) {
        // Goes in before the others so that index 0 is the default; AddOnce then skips it when the
        // device's list reaches it. The list therefore has at least one entry, even if the device
        // reports none.
        sizes->Add(DefaultSizeValue());
        for (auto& size : Device::Resolutions()) sizes->AddOnce({int(size.x), int(size.y)});
    }
    return sizes.Get();
}

void WindowSettingsControl::InitGameWindow(
    ResolutionPair size, GameScreenMode fullScreenMode, FPSMode fpsMode, VerticalSynchronizationMode synchronizationMode) {
    // The values go in as they come; the setters below then replace or refuse those out of range.
    state = {size, fullScreenMode, fpsMode, synchronizationMode};
    SetResolution(size);
    SetFullScreenMode(fullScreenMode);
    SetFPSMode(fpsMode);
    SetVerticalSynchronizationMode(synchronizationMode);
}
void WindowSettingsControl::SetFullScreenMode(GameScreenMode fullScreenMode) {
    Log("切换全屏模式：{0}", fullScreenMode);
    if (int(fullScreenMode) < 0) throw Error("out of range: fullScreenMode");
    // A value beyond Window becomes FullWindow, while a negative one has already thrown and
    // changed nothing.
    state->fullScreenMode = fullScreenMode > GameScreenMode::Window ? GameScreenMode::FullWindow : fullScreenMode;
    Device::Resolution(Screen::Width(), Screen::Height(), GetFullType() == GameScreenMode::FullWindow);
}
void WindowSettingsControl::SetResolution(ResolutionPair size) {
    Log("切换分辨率：{0}", size);
    state->size = size;
    // Changes the size and keeps the device's present full-screen state; SetFullScreenMode does
    // the reverse.
    Device::Resolution(size.x, size.y, Device::IsFullScreen());
}
void WindowSettingsControl::SetFPSMode(FPSMode fpsMode) {
    state->fpsMode = fpsMode >= FPSMode::F_30 && fpsMode <= FPSMode::F_120 ? fpsMode : FPSMode::F_60;
    // Reads the corrected mode back. The shift needs the modes numbered from 0: 30 << 0 is 30, 30
    // << 1 is 60, 30 << 2 is 120.
    Screen::FrameCap(30 << int(GetFPSMode()));
}
void WindowSettingsControl::SetVerticalSynchronizationMode(VerticalSynchronizationMode synchronizationMode) {
    if (synchronizationMode != VerticalSynchronizationMode::Close && synchronizationMode != VerticalSynchronizationMode::Open)
        throw Error("out of range: synchronizationMode");
    state->synchronizationMode = synchronizationMode;
    Device::VerticalSync(synchronizationMode == VerticalSynchronizationMode::Open ? 1 : -1);
}
ResolutionPair WindowSettingsControl::GetResolutionSize() {
    // A default-made pair means that no size was set yet. The default is remembered here but not
    // sent to the device.
    if (state->size == ResolutionPair()) state->size = ResolutionSizeValue::DefaultSizeValue();
    return state->size;
}
GameScreenMode WindowSettingsControl::GetFullType() { return state->fullScreenMode; }
FPSMode WindowSettingsControl::GetFPSMode() { return state->fpsMode; }
VerticalSynchronizationMode WindowSettingsControl::GetVerticalSynchronizationMode() { return state->synchronizationMode; }
void WindowSettingsControl::StepResolution(int step) {
    // The inner call turns the size into its index, the outer one an index into a size. A size
    // outside the list gives -1, so one step forward leads to 0, the default.
    SetResolution(ResolutionSizeValue::GetSizeByIndex(
        GameUtils::LoopIndex(ResolutionSizeValue::GetSizeByIndex(GetResolutionSize()) + step, ResolutionSizeValue::MaxCount())));
}
