/*
 * Drives the settings window through its real controls and then looks at SettingsModule and at the
 * other rows. The fixture opens the window for each test, and helpers turn to a page or choose in
 * a row, letting frames pass so that events and views can follow. Whether something was saved is
 * checked with a newly made module, which has no record yet and must read the stored one.
 */
#include "settings/GameSettingWindow.h"
#include <gtest/gtest.h>
#include "Tests/Shots.h"
#include "frame/Visitor.h"
#include "settings/BaseSettingItemUI_Volume.h"
#include "settings/GameSettingControl.h"
#include "settings/SettingItemUI_Select.h"
#include "settings/SettingsModule.h"
#include "ui/WindowManager.h"

namespace {
struct SettingWindow : testing::Test, ModuleControl {
    SettingWindow() {
        Visitor::Window.Get();
        GameSettingWindow::Instance()->Show();
        Frame::Run(0.5f);
    }
    static void Page(int index) {
        Content<GameSettingControl>()->tagSelect->LoopIndex(index);
        Frame::Run(0.2f);
    }
    // The type is hidden by the member of the same name from ModuleControl, which is why the tests
    // write "struct SettingsModule" when they make a new one.
    template <class T> static Ref<T> Content() { return GameSettingWindow::Instance()->Asset()->FindComponent<T>(true); }
    template <class T> static void Choose(int index) {
        Content<T>()->selectUI->LoopIndex(index);
        Frame::Step();
    }
};
}    // namespace

TEST_F(SettingWindow, ShowsOnePageAtATime) {
    auto control = Content<GameSettingControl>();
    for (int i = 0; i < control->preferenceSettingViews.Count(); ++i) {
        Page(i);
        // Every page is checked against every tab, so a page that stays open behind the new one
        // fails too.
        for (int other = 0; other < control->preferenceSettingViews.Count(); ++other)
            EXPECT_EQ(control->preferenceSettingViews[other]->IsActive(), other == i);
        Shots::KeepSizes(Format("settings_{0}", i));
    }
}

TEST_F(SettingWindow, ASwitchSilencesAndTheSliderWakes) {
    auto music = Content<SettingItemUI_AudioVolume>();
    music->volumeSlider->Value(0.4f);
    EXPECT_FLOAT_EQ(SettingsModule->GetAudioVolume_BGM(), 0.4f);
    EXPECT_EQ(music->volumeLabel->CurrentText(), "40%");
    // Silencing sets the volume to 0 but leaves 0.4 in the cache for the way back.
    music->isOffVolume->IsOn(true);
    EXPECT_FLOAT_EQ(music->volumeSlider->Value(), 0);
    EXPECT_FLOAT_EQ(SettingsModule->GetAudioVolume_BGM(), 0);
    music->isOffVolume->IsOn(false);
    EXPECT_FLOAT_EQ(music->volumeSlider->Value(), 0.4f);    // as loud as before
    music->isOffVolume->IsOn(true);
    // Moving the slider while silenced has to lift the silence by itself.
    music->volumeSlider->Value(0.7f);
    EXPECT_FALSE(music->isOffVolume->IsOn());
    Visitor::Window->CloseAll(false);
    Frame::Run(0.5f);
    EXPECT_FLOAT_EQ(New<struct SettingsModule>()->GetAudioVolume_BGM(), 0.7f);    // kept with the window's end
}

TEST_F(SettingWindow, QualityAndItsItemsFollowEachOther) {
    Page(1);
    // The shadow row has only off and on, so it shows 1 for Dynamic as it would for Static.
    Choose<SettingItemUI_Quality>(int(QualityMode::High));
    EXPECT_EQ(Content<SettingItemUI_Shadow>()->selectUI->SelectIndex(), 1);
    // This must differ from the frame rate that High brings, as a choice equal to the stored value
    // is ignored and would leave the quality at High.
    Choose<SettingItemUI_FrameRate>(int(FPSMode::F_30));
    EXPECT_EQ(Content<SettingItemUI_Quality>()->selectUI->SelectIndex(), int(QualityMode::SelfDefined));
    EXPECT_EQ(SettingsModule->GetFPSMode(), FPSMode::F_30);
    EXPECT_EQ(SettingsModule->GetShadowMode(), ShadowMode::Dynamic);    // the others stay
}

TEST_F(SettingWindow, KeepsWhatIsSetThoughTheGameEndsBeforeItCloses) {
    Page(1);
    Choose<SettingItemUI_FrameRate>(int(FPSMode::F_120));
    // The window is still open, so OnClosed has not saved anything.
    Scene::TellQuit();
    EXPECT_EQ(New<struct SettingsModule>()->GetFPSMode(), FPSMode::F_120);
}
