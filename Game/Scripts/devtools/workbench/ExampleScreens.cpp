/*
 * Runs a small set of screens that try out the framework: a menu leads to audio, slot and option
 * screens. Handlers are hung on buttons when a screen is initialized, and a press then goes to the
 * services behind Visitor, which hold the volumes, language, slots and saved data. The option
 * window and the slot view read those services again when shown. Handlers for slot changes and
 * reloads are added on display and taken off on hiding. The slot manager has to be set up before
 * slot items are refreshed, as SlotsPage does by hand.
 */
#include "devtools/workbench/ExampleScreens.h"
#include "frame/CameraFade.h"
#include "frame/DriverManager.h"
#include "frame/GameCenter.h"
#include "frame/LevelManager.h"
#include "frame/Supply.h"
#include "graphics/Screen.h"
#include "graphics/Texture.h"
#include "save/SaveDataForFile.h"
#include "save/SaveDataManager.h"
#include "save/SaveSlotManager.h"
#include "save/UserData.h"
#include "sound/AudioSystem.h"
#include "ui/Controls.h"
#include "ui/ReferenceCollector.h"
#include "ui/WindowManager.h"
#include "util/FileControll.h"

DESCRIBE(SampleFrameWork, FrameWork);
DESCRIBE(ExampleMenuView, VokView);
DESCRIBE(ExampleGameView, VokView);
DESCRIBE(ExampleLoadingView, VokView);
DESCRIBE(ExampleAudioView, VokView);
DESCRIBE(ExampleOptionWindow, VokWindow);
DESCRIBE(ExampleSaveSlot, VokView);
DESCRIBE(ExampleTestWindow, VokWindow);
DESCRIBE(ExampleBgmLogic, VokComponent);
DESCRIBE(ExampleSaveSlotItem, VokComponent);
DESCRIBE(ExampleSaveSlotModule, VokComponent);
DESCRIBE(SlotsPage, BaseObject, slots);
DESCRIBE(ExampleSaveSlotItemSlotParam, void, time, slotName);

static const Supply<LevelViews> sampleViews([] {
    auto views = New<LevelViews>();
    views->menu = ExampleMenuView::Instance();
    views->loading = ExampleLoadingView::Instance();
    views->game = ExampleGameView::Instance();
    return views;
});

// Loading begins before the store is handed back. On failure the file is moved to the backup path,
// which leaves the usual path free for the next save.
Ref<BaseSaveData> FileLoginFlow::CreateSaveData(const string& fileName, bool) {
    auto store = New<SaveDataForFile>(string(), SaveFolderPath(), fileName, New<SaveSettingForFile>());
    store->LoadData({}, {store, [store](const string&, const string& reason) {    // it is put aside, and he begins anew
        LogWarning("{0}", reason);
        FileControll::MoveFile(store->GetFilePath(), store->BackupFilePath());
    }});
    return store;
}
void SampleFrameWork::OnInitialized() {
    LoginFlow::CreateCustomLoginFlow<FileLoginFlow>(true);
    FrameWork::OnInitialized();
}

void ExampleView::Change(const Ref<VokView>& view) {
    Visitor::CameraFade->DarkToLight(0.5f);
    Visitor::View->ChangeView(view);
}
void ExampleView::Press(string_view path, const Action<>& action) { GetComponent<Button>(path)->onClick += action; }

void ExampleMenuView::OnInitialize() {
    ExampleView::OnInitialize();
    Press("Layout/StartBtn", [] { Visitor::Level()->LoadScene("TestLevel"); });
    Press("Layout/AudioBtn", [] { Change(ExampleAudioView::Instance()); });
    Press("Layout/OptionBtn", [] { Visitor::Window->Open(ExampleOptionWindow::Instance(), New<FallUIMotion>(0.5f)); });
    Press("Layout/SaveBtn", [] { Change(ExampleSaveSlot::Instance()); });
    Press("Layout/ExitBtn", [] {
        Visitor::GameCenter->Quit();
        Log("退出");
    });
}
void ExampleGameView::OnInitialize() {
    ExampleView::OnInitialize();
    Press("BackBtn", [] { Visitor::Level()->BackToMenu(); });
}

// ---- sounds

static constexpr const char* Tunes[] = {"Bgm1", "Bgm2"};

// Sets the slider without raising onChange, which would only write the stored volume back.
static void ShowVolume(const Ref<Slider>& slider, bool isMusic) {
    slider->SetWithoutNotice(isMusic ? Visitor::UserData()->MusicVolume() : Visitor::UserData()->SoundVolume());
}
static void KeepVolume(const Ref<Slider>& slider, bool isMusic) {
    slider->onChange += {nullptr,
        [isMusic](float value) { isMusic ? Visitor::UserData()->MusicVolume(value) : Visitor::UserData()->SoundVolume(value); }};
}

void ExampleAudioView::OnInitialize() {
    ExampleView::OnInitialize();
    Press("Container/BackBtn", {Weak(this), &ExampleAudioView::OnBack});
    Press("Container/Sound/PlayBtn", [] { Visitor::Audio->Sound()->Play("Click"); });
    Press("Container/Sound/StopAllBtn", [] { Visitor::Audio->Sound()->StopAll(); });
    Press("Container/Bgm/PlayBtn", [] { Visitor::Audio->Music()->PlayBgm(Tunes[0]); });
    Press("Container/Bgm/SwitchBtn", {Weak(this), &ExampleAudioView::SwitchBgm});
    Press("Container/Bgm/StopBtn", [] { Visitor::Audio->Music()->StopBgm(); });
    for (bool isMusic : {false, true}) {
        const auto slider = GetComponent<Slider>(isMusic ? "Container/BgmSlider/Slider" : "Container/SoundSlider/Slider");
        ShowVolume(slider, isMusic);
        KeepVolume(slider, isMusic);
    }
    // Each tune's name serves as audio id, track name and name of the child object, so Bgm1 is
    // bound to Container/Bgm1.
    for (auto* tune : Tunes) {
        auto track = New<ExampleBgmLogic>();
        track->_audioId = track->_trackName = tune;
        Visitor::Logic->BindAsset(track, GetChild(Format("Container/{0}", tune)));
        tracks.Add(track);
    }
}
void ExampleAudioView::SwitchBgm() {
    // The 2 is the length of Tunes and has to change with it; the index goes 0, 1, 0.
    _bgmIndex = (_bgmIndex + 1) % 2;
    Visitor::Audio->Music()->FadeChangeBgm(Visitor::Audio->RawGetter()->GetClipByAudioId(Tunes[_bgmIndex]), 1, 1, true);
}
void ExampleAudioView::OnBack() {
    ExampleView::OnBack();
    Change(ExampleMenuView::Instance());
}

void ExampleBgmLogic::Press(string_view path, const Action<>& action) { GetComponent<Button>(path)->onClick += action; }
void ExampleBgmLogic::OnInitialize() {
    VokComponent::OnInitialize();
    // Each press replaces the remembered track, so Stop, Pause and UnPause reach the latest one.
    // Before the first press there is none, hence their checks.
    Press("PlayBtn", {Weak(this), [this] { _soundTrack = Visitor::Audio->Music()->Play(_audioId, true, _trackName); }});
    Press("StopBtn", {Weak(this), [this] {
        if (_soundTrack) _soundTrack->Stop();
    }});
    Press("PauseBtn", {Weak(this), [this] {
        if (_soundTrack) _soundTrack->Pause();
    }});
    Press("UnPauseBtn", {Weak(this), [this] {
        if (_soundTrack) _soundTrack->UnPause();
    }});
}

// ---- options

void ExampleOptionWindow::OnInitialize() {
    VokWindow::OnInitialize();
    const auto parts = GetComponent<ReferenceCollector>();
    parts->Get<Button>("CloseBtn")->onClick += {Weak(this), [this] { Close(false); }};
    KeepVolume(musicSlider = parts->Get<Slider>("MusicSlider"), true);
    KeepVolume(audioSlider = parts->Get<Slider>("SoundSlider"), false);
    const auto button = parts->Get<Button>("LanguageBtn");
    button->onClick += {Weak(this), &ExampleOptionWindow::NextLanguage};
    languageText = button->FindComponent<LocalizationLabel>(true);
    languageIds = LanguageCfg::Instance()->ConfigList().Select([](auto& row) { return row->languageId; });
}
// The audio view changes the same volumes, so the sliders are read anew on each display instead of
// once.
void ExampleOptionWindow::OnActiveDisplay() {
    VokWindow::OnActiveDisplay();
    ShowVolume(musicSlider, true);
    ShowVolume(audioSlider, false);
    ShowLanguage();
}
void ExampleOptionWindow::ShowLanguage() {
    const auto current = Visitor::Localization()->CurrentLanguage();
    // A language missing from the table gives -1, which is lifted to 0 so that it can serve as an
    // index.
    curIndex = std::max(0, languageIds.IndexOf(current));
    const auto row = LanguageCfg::Instance()->GetLanguageData(current);
    languageText->ChangeText(row ? row->displayName : string());
}
void ExampleOptionWindow::NextLanguage() {
    // Wraps round at the end: with 3 languages, 2 is followed by 0. The language is changed before
    // ShowLanguage, which asks the localization for the current one.
    curIndex = (curIndex + 1) % languageIds.Count();
    Visitor::Localization()->ChangeLanguage(languageIds[curIndex]);
    ShowLanguage();
}

// ---- slots

void ExampleSaveSlotItem::OnInitialize() {
    VokComponent::OnInitialize();
    const auto parts = GetComponent<ReferenceCollector>();
    saveBtn = parts->Get<Button>("Button-Save");
    loadBtn = parts->Get<Button>("Button-Load");
    deleteBtn = parts->Get<Button>("Button-Delete");
    iconImg = parts->Get<RawImage>("Icon");
    infoText = parts->Get<LocalizationLabel>("DescText");
    // slotName is read when a button is pressed, not here, because the module sets it only after
    // the item was made. Saving runs as a routine since it has to wait for the end of the frame.
    saveBtn->onClick += {Weak(this), [this] { Visitor::Driver()->StartOneRoutine(Save()); }};
    loadBtn->onClick += {Weak(this), [this] { Visitor::SaveSlot()->LoadSlot(slotName); }};
    deleteBtn->onClick += {Weak(this), [this] { Visitor::SaveSlot()->DeleteSlot(slotName); }};
}
void ExampleSaveSlotItem::OnActiveDisplay() {
    VokComponent::OnActiveDisplay();
    // Listens only while displayed. OnDeActiveDisplay must name the same owner and method to take
    // the handler off again.
    Visitor::SaveSlot()->OnSlotChangedHandle += {Weak(this), &ExampleSaveSlotItem::OnSlotChanged};
}
void ExampleSaveSlotItem::OnDeActiveDisplay() {
    VokComponent::OnDeActiveDisplay();
    Visitor::SaveSlot()->OnSlotChangedHandle -= {Weak(this), &ExampleSaveSlotItem::OnSlotChanged};
}

// An item may be destroyed while displayed, so the handler is taken off here too.
void ExampleSaveSlotItem::OnDestroy() { OnDeActiveDisplay(); }

// Without a description the slot counts as empty: loading and deleting are hidden, the icon is
// cleared and the text says so. The save button is left alone, because an empty slot can be
// filled.
void ExampleSaveSlotItem::Refresh() {
    const auto known = Visitor::SaveSlot()->SlotDescriptionData()->GetSlotParamData(slotName);
    loadBtn->entity->SetActive(bool(known));
    deleteBtn->entity->SetActive(bool(known));
    iconImg->texture = known ? known->icon : nullptr;
    iconImg->entity->SetActive(bool(iconImg->texture));
    if (!known) return infoText->ChangeText("空空如也");
    const auto info = FromJson<ExampleSaveSlotItemSlotParam>(known->info);
    infoText->ChangeText(info.slotName + "_" + info.time);
}

Routine ExampleSaveSlotItem::Save() {
    // The picture is captured only after the frame is complete, so the icon shows the whole
    // screen.
    co_await EndOfFrame();
    auto slot = New<SlotParamData>();
    slot->icon = New<Texture>(Screen::Capture());
    slot->info = ToJson(ExampleSaveSlotItemSlotParam{DateTime::Now().ToText("yyyy-MM-ddTHH:mm:ss"), slotName});
    Visitor::SaveSlot()->SaveSlot(slotName, slot, {nullptr, [](const string& name) { Log("存储成功:{0}", name); }},
        {Weak(this), [this](const string& name, const string& reason) {
        LogError("存储失败:{0}==={1}", name, reason);
        // Refresh comes first because it overwrites the text; the red line is then added below
        // what the slot is known to hold.
        Refresh();
        infoText->ChangeText(infoText->CurrentText() + "\n<color=#B5363A>这次没有存成。</color>");
    }});
}

void ExampleSaveSlotModule::OnInitialize() {
    VokComponent::OnInitialize();
    const auto parts = GetComponent<ReferenceCollector>();
    slotItemPrefab = parts->Get<Entity>("ExampleSaveSlotItem");
    slotParent = parts->Get<Entity>("SlotParent");
}
void ExampleSaveSlotModule::Refresh() {
    if (!slotPool) slotPool = New<Vokworks::ComponentPool<ExampleSaveSlotItem>>(slotItemPrefab, slotParent);
    for (int i = 0; i < 4; ++i) {
        auto item = slotPool->Spawn(Text(i));
        // The name must be set before Refresh, which looks the slot up by it: i = 0 becomes Slot1
        // and i = 3 Slot4.
        item->slotName = Format("Slot{0}", i + 1);
        item->Refresh();
    }
}

void ExampleSaveSlotModule::OnDestroy() {
    if (slotPool) slotPool->DespawnAllActiveObjects(true);
}

void ExampleSaveSlot::OnInitialize() {
    ExampleView::OnInitialize();
    const auto parts = GetComponent<ReferenceCollector>();
    inputField = parts->Get<InputField>("InputField");
    textField = parts->Get<LocalizationLabel>("DataText");
    _slotModule = Visitor::Logic->Instance<ExampleSaveSlotModule>(parts->Get<Entity>("SlotModule"));
    parts->Get<Button>("BackBtn")->onClick += {Weak(this), &ExampleSaveSlot::OnBack};
    parts->Get<Button>("SaveBtn")->onClick += {Weak(this), [this] {
        // ShowData reads the value back from the store instead of taking it from the field, so the
        // label shows what was kept.
        Visitor::SaveData()->SetData("Test", inputField->Text());
        ShowData();
    }};
}
void ExampleSaveSlot::OnActiveDisplay() {
    ExampleView::OnActiveDisplay();
    // A reload replaces the data under the label, so it is read again then, though only while the
    // view is displayed.
    Visitor::SaveData()->defaultEvent->OnReloadHandle += {Weak(this), &ExampleSaveSlot::ShowData};
}
void ExampleSaveSlot::OnDeActiveDisplay() {
    ExampleView::OnDeActiveDisplay();
    Visitor::SaveData()->defaultEvent->OnReloadHandle -= {Weak(this), &ExampleSaveSlot::ShowData};
}
void ExampleSaveSlot::OnShowing(Ref<IUIParam> param) {
    ExampleView::OnShowing(param);
    _slotModule->Refresh();
    ShowData();
}
void ExampleSaveSlot::OnDestroy() {
    ExampleView::OnDestroy();
    if (_slotModule) _slotModule->Destroy();
}
void ExampleSaveSlot::ShowData() {
    textField->ChangeText(Format("{0}{1}", "测试数据：", Visitor::SaveData()->GetData("Test", string())));
}
void ExampleSaveSlot::OnBack() {
    ExampleView::OnBack();
    Change(ExampleMenuView::Instance());
}

void SlotsPage::OnStart() {
    BaseObject::OnStart();
    // The page sets up the file stores itself. This has to precede the module, whose items ask the
    // slot manager for their descriptions while refreshing.
    auto files = New<FileLoginFlow>();
    files->Init(true);
    files->StartLogin({}, {});
    module = Visitor::Logic->Instance<ExampleSaveSlotModule>(slots);
    module->Refresh();
}
void SlotsPage::OnDestroy() {
    BaseObject::OnDestroy();
    // The module goes first, as its items take their handlers off the slot manager's event while
    // they are destroyed. Then the slot manager and the global and default stores are let go.
    if (module) module->Destroy();
    Visitor::SaveSlot()->Init(nullptr);
    Visitor::SaveData()->Global(nullptr);
    Visitor::SaveData()->Default(nullptr);
}

// ---- a window with a parameter

Ref<ExampleTestWindow> ExampleTestWindow::Instance() {
    return Visitor::Logic->Instance<ExampleTestWindow>("Test/TestWindow", false);
}
void ExampleTestWindow::OnInitialize() {
    VokWindow::OnInitialize();
    closeBtn = GetComponent<Button>("Button-close");
    paramText = GetComponent<LocalizationLabel>("ParamText");
    closeBtn->onClick += {Weak(this), [this] { Close(false); }};
}
void ExampleTestWindow::OnShowing(Ref<IUIParam> param) {
    VokWindow::OnShowing(param);
    // The cast gives null for no parameter or one of another type, and the label then keeps its
    // text.
    if (auto given = As<ExampleTestWindowTestParam>(param)) paramText->ChangeText("接受到传参：" + given->content);
}
