/*
 * Declares the sample screens and the parts they are made of, with a login flow that keeps stores
 * in files. Views share one way of changing screens and hooking buttons through ExampleView, while
 * windows derive from VokWindow directly. Slot items live in a module that is used both by the
 * slot view and by the gallery page, and whichever made the module has to destroy it.
 */
#pragma once
#include "frame/BaseFrameWork.h"
#include "frame/LoginFlow.h"
#include "pools/EngineObjectPool.h"
#include "ui/VokWindow.h"

struct Button;
struct InputField;
struct LocalizationLabel;
struct RawImage;
struct Slider;
enum class LanguageId : int;

// The framework's sample screens, by themselves: ./play --samples
// They show how views, windows, sounds, languages and slots are used.

/// All stores in files, with slots.
struct FileLoginFlow : DefaultLoginFlow {
    // The slot flag goes unused, so main and other stores are made the same way.
    Ref<BaseSaveData> CreateSaveData(const string& fileName, bool isMainSlot) override;
};
struct SampleFrameWork : FrameWork {
    void OnInitialized() override;
};

struct ExampleView : VokView {
    static void Change(const Ref<VokView>& view);    // while the curtain opens
protected:
    // Adds to the button's actions, so call it once per button, from OnInitialize.
    void Press(string_view path, const Action<>& action);
};

struct ExampleMenuView : ExampleView {
    static string PathOf(const string&) { return "Test/TestMenuView"; }
    static Ref<ExampleMenuView> Instance() { return InstanceOf<ExampleMenuView>(); }
    void OnInitialize() override;
};
struct ExampleGameView : ExampleView {
    static string PathOf(const string&) { return "Test/TestGameView"; }
    static Ref<ExampleGameView> Instance() { return InstanceOf<ExampleGameView>(); }
    void OnInitialize() override;
};
struct ExampleLoadingView : ExampleView {
    static string PathOf(const string&) { return "Test/TestLoadingView"; }
    static Ref<ExampleLoadingView> Instance() { return InstanceOf<ExampleLoadingView>(); }
};

/// A piece of music on a track of its own.
struct ExampleBgmLogic : VokComponent {
    void OnInitialize() override;
    // Both have to be set before Play is pressed, since the handler reads them at that moment.
    string _audioId, _trackName;
private:
    void Press(string_view path, const Action<>& action);
    // Empty until the first Play; later it holds the latest track started, on which the other
    // buttons act.
    Ref<SoundTrack> _soundTrack;
};
struct ExampleAudioView : ExampleView {
    static string PathOf(const string&) { return "Test/TestAudioView"; }
    static Ref<ExampleAudioView> Instance() { return InstanceOf<ExampleAudioView>(); }
    void OnInitialize() override;
    void OnBack() override;
private:
    void SwitchBgm();
    int _bgmIndex = 0;
    List<Ref<ExampleBgmLogic>> tracks;
};

struct ExampleOptionWindow : VokWindow {
    static string PathOf(const string&) { return "Test/TestOptionWindow"; }
    static Ref<ExampleOptionWindow> Instance() { return InstanceOf<ExampleOptionWindow>(); }
    bool CloseIfTouchOutside() const override { return true; }
    void OnInitialize() override;
    void OnActiveDisplay() override;
    Ref<Slider> musicSlider, audioSlider;
    Ref<LocalizationLabel> languageText;
private:
    void NextLanguage();
    void ShowLanguage();
    // In the order of the language table, read once when the window is initialized.
    List<LanguageId> languageIds;
    // Place of the current language in languageIds, or 0 if it is not listed.
    int curIndex = 0;
};

/// What a slot says of itself.
struct ExampleSaveSlotItemSlotParam {
    // Travels as JSON in the slot's info: Save writes it and Refresh reads it back.
    string time, slotName;
};
struct ExampleSaveSlotItem : VokComponent {
    void OnInitialize() override;
    void OnActiveDisplay() override;
    void OnDeActiveDisplay() override;
    void OnDestroy() override;
    void Refresh();
    Routine Save();
    Ref<Button> saveBtn, loadBtn, deleteBtn;
    Ref<RawImage> iconImg;
    Ref<LocalizationLabel> infoText;
    // Set by the module before Refresh, because it is the key for looking up, saving, loading and
    // deleting.
    string slotName;
private:
    // The handler is told a slot's name, and items for other slots leave themselves as they are.
    void OnSlotChanged(string changed) {
        if (changed == slotName) Refresh();
    }
};
struct ExampleSaveSlotModule : VokComponent {
    void OnInitialize() override;
    void OnDestroy() override;
    void Refresh();
    Ref<Entity> slotItemPrefab, slotParent;
private:
    // Made on the first Refresh, as it needs the prefab and parent found in OnInitialize.
    Ref<Vokworks::ComponentPool<ExampleSaveSlotItem>> slotPool;
};
struct ExampleSaveSlot : ExampleView {
    static string PathOf(const string&) { return "Test/TestSaveSlotView"; }
    static Ref<ExampleSaveSlot> Instance() { return InstanceOf<ExampleSaveSlot>(); }
    bool IsCache() const override { return false; }
    void OnInitialize() override;
    void OnActiveDisplay() override;
    void OnDeActiveDisplay() override;
    void OnDestroy() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnBack() override;
    Ref<InputField> inputField;
    Ref<LocalizationLabel> textField;
private:
    void ShowData();
    Ref<ExampleSaveSlotModule> _slotModule;
};

/// The slots by themselves, in the gallery.
struct SlotsPage : BaseObject {
    void OnStart() override;
    void OnDestroy() override;
    Ref<Entity> slots;
private:
    Ref<ExampleSaveSlotModule> module;
};

struct ExampleTestWindowTestParam : Object, IUIParam {
    explicit ExampleTestWindowTestParam(string content = {}) : content(std::move(content)) {}
    string content;
};
/// Shows what it was given.
struct ExampleTestWindow : VokWindow {
    static Ref<ExampleTestWindow> Instance();    // a new one each time
    bool IsCache() const override { return false; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    Ref<Button> closeBtn;
    Ref<LocalizationLabel> paramText;
};
