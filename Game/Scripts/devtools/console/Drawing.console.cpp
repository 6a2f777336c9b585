/*
 * Two pages for judging what drawing costs. One hides a share of the things in the town, kind by
 * kind, using the renderers it gathered while its page was filled; the other changes the scale at
 * which the scene is painted.
 */
#include "devtools/console/GameDebugUI.h"
#include "graphics/Renderer.h"
#include "graphics/Screen.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"

/// Thins out what stands in the town, to see what drawing it costs.
struct DebugDropdown_PerformanceOptimization : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override;
    void InitializePELinkRenderer();
    void AdjustRenderersVisibility(float ratio);
    Dictionary<string, List<List<Ref<Renderer>>>> peLinkRenderer;    // of each thing, by its kind, as the list was opened
};
DESCRIBE(DebugDropdown_PerformanceOptimization, BaseDebugDropdown);

Ref<KeyDebugTool> DebugDropdown_PerformanceOptimization::LoadKeyDebugTool() {
    return KeyDebugTool::Page("性能优化与多平台", KeyCode::Keypad8, {this, [this](Ref<DebugEntries> page) {
        InitializePELinkRenderer();
        page->Add("还原", {this, [this] { AdjustRenderersVisibility(1); }});
        for (auto& [name, ratio] : std::initializer_list<std::pair<const char*, float>>{
                 {"隐藏 2-3", 0.6666667f}, {"隐藏 1-3", 0.33333334f}, {"隐藏 1-4", 0.25f}})
            page->Add(name, {this, [this, ratio] { AdjustRenderersVisibility(ratio); }});
    }});
}
// Starts from nothing each time, so that things removed since the last filling are dropped and
// none is listed twice.
void DebugDropdown_PerformanceOptimization::InitializePELinkRenderer() {
    peLinkRenderer.Clear();
    for (auto& object : SceneBuildModule->GetCellObjects())
        peLinkRenderer[object->buildingObjectId].Add(object->FindComponents<Renderer>());
}
void DebugDropdown_PerformanceOptimization::AdjustRenderersVisibility(float ratio) {
    for (auto& [kind, things] : peLinkRenderer) {
        // The ratio is the share that stays visible, rounded up: of 10 things, 0.25 keeps 3. So
        // each kind keeps at least one, and a ratio of 1 turns all of them on again. Renderers
        // that have gone since the gathering are skipped.
        const int kept = int(std::ceil(float(things.Count()) * ratio));
        for (int i = 0; i < things.Count(); ++i)
            for (auto& renderer : things[i])
                if (renderer) renderer->Enabled(i < kept);
    }
}

/// How finely the scene is painted.
struct DebugDropdown_Resolution : BaseDebugDropdown {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("设置分辨率倍率", KeyCode::Keypad3,
            {nullptr,
                [](Ref<DebugEntries> page) {
            // Ten entries, from 10% to 100%; 70% sets a scale of 0.7.
            for (int percent = 10; percent <= 100; percent += 10)
                page->Add(
                    Format("设置分辨率倍率/{0}%", percent), {nullptr, [percent] { Screen::SceneScale(float(percent) / 100); }});
        }},
            true);
    }
};
DESCRIBE(DebugDropdown_Resolution, BaseDebugDropdown);
