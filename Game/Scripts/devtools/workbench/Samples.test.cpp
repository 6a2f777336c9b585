/*
 * Tries the workbench's samples the way a user meets them: a crop frame, the window that names a
 * design, account forms, save slots and a window with a param. A test builds a small screen, loads
 * a page or opens a window, then drags, clicks or types. Frames are run before results are read,
 * because pages start and windows open and close over time. Where a failure is provoked, HeardLog
 * is given the messages that belong to it.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/SmallDisk.h"
#include "devtools/workbench/AccountForms.h"
#include "devtools/workbench/CropAreaController.h"
#include "devtools/workbench/ExampleScreens.h"
#include "devtools/workbench/NewLandscapingWindow.h"
#include "frame/Visitor.h"
#include "graphics/Texture.h"
#include "resources/Profile.h"
#include "save/SaveDataManager.h"
#include "town/designs/BlueprintWindow.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/designs/LandscapingModule.h"
#include "town/map/BuildingSaveData.h"
#include "ui/Controls.h"
#include "ui/InputTextWindow.h"
#include "ui/WindowManager.h"

static Ref<RectTransform> Sheet(const string& name, Vector2 size, const Ref<Entity>& parent) {
    auto sheet = RectTransform::Of(New<Entity>(name, parent));
    sheet->Size(size);
    return sheet;
}

TEST(CropArea, KeepsItsLimits) {
    auto screen = New<Entity>("screen");
    screen->AddComponent<Canvas>();
    auto sheet = Sheet("sheet", {1000, 600}, screen);
    sheet->AddComponent<Canvas>();
    // Off until the frame and its four corners are set, so that the controller doesn't start
    // without them.
    sheet->entity->SetActive(false);
    auto crop = sheet->AddComponent<CropAreaController>();
    crop->cropFrame = Sheet("frame", {10, 10}, sheet->entity);
    for (int i = 0; i < 4; ++i) crop->cornerHandles.Add(Sheet("corner", {10, 10}, crop->cropFrame->entity));
    sheet->entity->SetActive(true);
    Frame::Step();

    const struct {
        int corner;
        // Each pull starts from 300 by 300 in the middle. The size stops at 100 and 800, while the
        // centre moves by half of the whole pull: 290 to the right on corner 0 leaves a width of
        // 100 and a centre at 145.
        Vector2 way, size, place;
    } pulls[] = {{0, {50, 20}, {250, 280}, {25, 10}}, {1, {50, 20}, {350, 280}, {25, 10}}, {2, {50, 20}, {250, 320}, {25, 10}},
        {3, {600, 0}, {800, 300}, {300, 0}}, {0, {290, 0}, {100, 300}, {145, 0}}};
    for (auto& pull : pulls) {
        crop->ResetCropArea();
        // Begins away from zero, so the test notices if the finger's place were used instead of
        // its way.
        crop->StartCornerDrag(pull.corner, {7, 7});
        crop->OnCornerDrag(pull.corner, Vector2(7, 7) + pull.way);
        crop->EndCornerDrag();
        EXPECT_EQ(crop->CropSize(), pull.size) << pull.corner;
        EXPECT_EQ(crop->CropPosition(), pull.place) << pull.corner;
        // Corner 3 sits half the size from the centre, at 125 and 140 for a frame of 250 by 280.
        EXPECT_EQ(crop->cornerHandles[3]->AnchoredPosition(), pull.size / 2.0f);
    }
    const auto move = [&](Vector2 way) {
        auto event = New<PointerEvent>();
        // Places are given in the sheet's own units and turned into screen positions, as a real
        // finger would send them. The result is rounded because that way there and back can leave
        // small fractions.
        const auto at = [&](Vector2 place) { event->position = RectTool::ToScreen(sheet->entity->ToWorld(Vector3(place, 0))); };
        at({0, 0});
        crop->OnPointerDown(event);
        at(way);
        crop->OnDrag(event);
        crop->OnPointerUp(event);
        return Vector2(glm::round(crop->CropPosition()));
    };
    crop->ResetCropArea();
    // Half the sheet is 500 and half the frame 150, so the centre can go no farther than 350. The
    // 20 downwards is within its room.
    EXPECT_EQ(move({900, -20}), Vector2(350, -20));
    crop->ResetCropArea();
    crop->cropFrame->Size({1000, 300});
    // No room is left sideways, but upwards there is 150, so only the 50 in y remains.
    EXPECT_EQ(move({50, 50}), Vector2(0, 50)) << "it is as wide as the sheet";
}

struct NewLandscaping : testing::Test, ModuleControl {};
TEST_F(NewLandscaping, GetsItsNameAndIsKept) {
    const auto show = [] {
        auto param = New<NewLandscapingWindowParam>();
        param->landscapingData->buildingSaveData = New<BuildingSaveData>();
        NewLandscapingWindow::ShowWindow(param);
        Frame::Run(0.6f);
        return NewLandscapingWindow::Instance()->uiControl;
    };
    Visitor::View.Get();    // brings the launcher
    // Three designs are there first, which makes the suggested name 布景4.
    for (int i = 0; i < 3; ++i) LandscapingModule->CreateLandscapingFromSelection("", "", New<BuildingSaveData>(), "", 8, 8);
    auto window = show();
    EXPECT_EQ(window->landscapingNameLabel->CurrentText(), "名称: 布景4");
    window->UpdateLandscapingName("小路");
    window->setNameButton->Click();
    Frame::Run(0.6f);
    // The question suggests the counted name and not 小路; it is then closed without an answer, so
    // 小路 must survive.
    EXPECT_EQ(InputTextWindow::Instance()->Asset()->FindComponent<InputField>(true)->Text(), "布景4");
    InputTextWindow::Instance()->Close();
    Frame::Run(0.6f);
    // Two clicks must add just one design to the three.
    for (int i = 0; i < 2; ++i) window->confirmButton->Click();
    Frame::Run(0.6f);
    EXPECT_EQ(LandscapingModule->GetMyLandscapingData().Count(), 4);
    EXPECT_EQ(LandscapingModule->GetMyLandscapingData().Last()->landscapingName, "小路");
    // The book of designs comes back once the naming window has closed.
    EXPECT_TRUE(Visitor::Window->IsOpened<BlueprintWindow>());

    // Filled up to ten, where the next creation is refused.
    while (LandscapingModule->GetMyLandscapingData().Count() < 10)
        LandscapingModule->CreateLandscapingFromSelection("", "", New<BuildingSaveData>(), "", 8, 8);
    const HeardLog log{"布景创建失败"};
    show()->confirmButton->Click();
    Frame::Run(0.6f);
    // The window closes after a failure too, and the count stays at ten.
    EXPECT_FALSE(Visitor::Window->IsOpened<NewLandscapingWindow>());
    EXPECT_EQ(LandscapingModule->GetMyLandscapingData().Count(), 10);
}

/// The gallery's page, by itself.
static Ref<Entity> PageOf(const string& name) {
    auto screen = New<Entity>("screen");
    screen->AddComponent<Canvas>();
    // The page is put under a canvas and given a frame, so that it has started when a test gets
    // it.
    auto page = Instantiate(LoadTemplate("UI/Gallery/" + name), screen);
    Frame::Step();
    return page;
}
TEST(AccountForms, KnowWhatIsWrong) {
    auto page = PageOf("Forms");
    page->FindComponent<UI_LoginBack>()->ToRegisterBack();
    Frame::Step();
    auto panel = page->FindComponent<UI_RegisterBack>();
    auto mode = Cast<UI_AccountRegister>(panel->modeArr[0]);
    const auto tip = [](auto& form) { return form->text_Tips->CurrentText(); };
    // Names of 5 and 16 signs pass, 4 and 17 don't; passwords of 8 and 12 pass, 7 and 13 don't.
    // That the repeated password differs is told when name and password are right, but not in the
    // rows where both are wrong. Five Chinese characters are long enough for a name.
    const struct {
        const char *name, *password, *again, *tips;
    } cases[] = {{"1234", "1234567", "other", "账号名需5至16位密码需8至12位"}, {"12345", "12345678", "12345678", ""},
        {"1234567890123456", "123456789012", "other", "密码不一致"},
        {"12345678901234567", "1234567890123", "other", "账号名需5至16位密码需8至12位"},
        {"小岛的居民", "12345678", "12345678", ""}};
    for (auto& c : cases) {
        mode->accountInput->input_Account->Text(c.name);
        mode->passwordInput->input_Password->Text(c.password);
        mode->confirmPasswordInput->input_ConfirmPassword->Text(c.again);
        Frame::Step();
        // The three tips are joined in the order of the fields, so one text shows which of them
        // spoke.
        EXPECT_EQ(tip(mode->accountInput) + tip(mode->passwordInput) + tip(mode->confirmPasswordInput), c.tips) << c.name;
        EXPECT_EQ(panel->button_Action->interactable, string(c.tips).empty());
    }
    panel->SwitchMode(false);
    EXPECT_TRUE(panel->modeArr[1]->entity->IsActive() && !mode->entity->IsActive());
    // The same argument leads back to the first mode, so the call switches over and doesn't name a
    // mode.
    panel->SwitchMode(false);
    EXPECT_TRUE(mode->entity->IsActive());

    mode->ShowTips("one");
    // The second tip comes at 2 seconds and takes the place of the first. By 3.1 it must be gone,
    // 1.1 after it was shown.
    Frame::Run(2);
    mode->ShowTips("two");
    EXPECT_EQ(mode->tipsText->CurrentText(), "two");
    Frame::Run(1.1f);
    EXPECT_EQ(mode->tipsText->CurrentText(), "");
}

TEST(SaveSlots, StayAsTheyWereOnAFullDisk) {
    // A fixed local time makes the words on the slot predictable.
    WallClock::Set(DateTime(2026, 5, 1, 10, 8, 0, TimeZone::Local));
    auto page = PageOf("Slots");
    // Slots are numbered from 1, children from 0.
    const auto slot = [&](int number) { return page->Find("SlotParent")->Child(number - 1); };
    const auto words = [&](int number) {
        return slot(number)->Find("DescText")->GetComponent<LocalizationLabel>()->CurrentText();
    };
    const auto press = [&](int number, const char* button) {
        slot(number)->Find(button)->GetComponent<Button>()->Click();
        Frame::Run(0.1f);
    };
    for (int i = 1; i <= 4; ++i) EXPECT_EQ(words(i), "空空如也");
    EXPECT_FALSE(slot(2)->Find("Button-Load")->IsActive());
    press(2, "Button-Save");
    EXPECT_EQ(words(2), "Slot2_2026-05-01T10:08:00");
    // Saving to one slot leaves its neighbour empty.
    EXPECT_EQ(words(1), "空空如也");
    const string photo = Profile::Path("savedatas/capture/Slot2.png"), save = Profile::Path("savedatas/savedata_Slot2.sav");
    const auto oldPhoto = ReadFile(photo), oldSave = ReadFile(save);
    // Stops here if either file is missing, for two missing files would compare as equal later on.
    ASSERT_TRUE(oldPhoto && oldSave);

    // The clock and the coins both change, so a second save that did get through would show in the
    // slot's words or after loading.
    WallClock::Set(DateTime(2026, 5, 1, 11, 0, 0, TimeZone::Local));
    Visitor::SaveData()->Default()->SetInt("coins", 7);
    {
        // The block ends the small disk and the listening before the slot is looked at again.
        const HeardLog log{"can't be written", "存储失败:Slot2==="};
        const SmallDisk disk;
        press(2, "Button-Save");
    }
    // The old time stays, with a line about the failure below it.
    EXPECT_EQ(words(2), "Slot2_2026-05-01T10:08:00\n<color=#B5363A>这次没有存成。</color>");
    EXPECT_TRUE(ReadFile(photo) == oldPhoto && ReadFile(save) == oldSave);
    press(2, "Button-Load");
    // Loading brings back the first save, made before there were any coins.
    EXPECT_FALSE(Visitor::SaveData()->Default()->HasKey("coins"));
    press(2, "Button-Delete");
    EXPECT_EQ(words(2), "空空如也");
}

TEST(ExampleTestWindow, ShowsWhatItWasGiven) {
    auto window = ExampleTestWindow::Instance();
    // Each call of Instance gives another window here, so the test keeps the one it opens.
    EXPECT_NE(window, ExampleTestWindow::Instance());
    Visitor::Window->Open(window, nullptr, New<ExampleTestWindowTestParam>("贝壳"));
    Frame::Run(0.2f);
    EXPECT_EQ(window->paramText->CurrentText(), "接受到传参：贝壳");
    window->closeBtn->Click();
    Frame::Run(0.2f);
    EXPECT_FALSE(Visitor::Window->IsOpened(window));
}
