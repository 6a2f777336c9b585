#pragma once
#include "account/anti/AgeTip.h"
#include "ui/BaseObject.h"
#include "ui/Events.h"

struct Image;
struct SdfText;

/// How long a minor has played today, and may.
struct AntiTimeUI : Component {
    static void Create(const Ref<Entity>& parent);
    void OnEnable() override;
    void OnDisable() override;
    void UpdateTime();
    void OnStateChanged();
    Ref<SdfText> contentText;
    Ref<Entity> child;
private:
    void UpdateState(bool useFade);
    bool _isShow = true;
};

ENUM(MessageBoardType, Normal = 0, Error = 1);

/// A short message that comes and goes by itself.
struct AntiMessageBoard : Component {
    static constexpr const char* loadPrefabName = "AntiMessageBoard";
    static void ShowMessage(const string& message, MessageBoardType messageType = MessageBoardType::Error);
    void Show(const string& message, MessageBoardType messageType);
    Ref<SdfText> contentText;
    Ref<Image> bgImg;
    Color normalColor{1, 1, 1, 1}, errorColor{1, 0, 0, 1};
private:
    Routine ComeAndGo();
};

/// Tells how to reach us.
struct ContactInformationBtn : NoticeButton {
    void OnAwake() override;
    void Check() override;    // in every language
    bool IsWanted() const override;
};
/// Opens the game's page.
struct GameUrlBtn : BaseObject {
    void OnAwake() override;
};

/// Darkens a screen while a notice about the rules is open.
struct ShowIfAddictionBusy : BaseObject {
    void OnStart() override;
    void OnDestroy() override;
    void UpdateState();
    Ref<Entity> dark;
};

/// A panel that can be pulled away; it comes back when it is let go beyond the edge of the screen.
struct AntiDragContent : Component, PointerHandler {
    bool Hears(PointerKind kind) const override {
        return kind == PointerKind::BeginDrag || kind == PointerKind::Drag || kind == PointerKind::EndDrag;
    }
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent>) override { CheckOut(); }
    void CheckOut();
private:
    Vector2 _offset{0};
};

struct AnchorData {
    Vector2 anchorMin{0.5f}, anchorMax{0.5f};
};

/// Other anchors on an upright screen.
struct AntiUIAutoFix : Component {
    void Start() override { UpdateSize(); }
    void UpdateSize();
    AnchorData horizontalData, verticalData;
    bool isHorizontal = true;
};

/// Pictures one after another.
struct AntiLoadingAnimation : Component {
    void Start() override;
    void Update() override;
    void Play() { Turn(true); }
    void PlayReverse() { Turn(false); }
    void Pause() { IsPlaying = false; }
    void Resume() { IsPlaying = true; }
    void Stop();
    void Rewind();
    void SetSprite(int idx);
    int FrameCount() const { return SpriteFrames.Count(); }

    int mCurFrame = 0;
    float FPS = 5;
    List<Ref<Sprite>> SpriteFrames;
    bool IsPlaying = false, Foward = true, AutoPlay = false, Loop = false;
private:
    void Turn(bool forward) {
        IsPlaying = true;
        Foward = forward;
    }
    float mDelta = 0;    // since the last picture
};
