/*
 * Holds the small parts of the screens about the rules for minors: the play time, passing
 * messages, buttons, a panel to drag, anchors by orientation and a picture animation. The play
 * time and the dark cover keep no copy of the rules; they listen to AntiAddictionSystem and ask it
 * again at each event. Messages are put on that system's own layer. The panel, the anchors and the
 * animation work only on their own entity.
 */
#include "account/anti/AntiWidgets.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/AntiGUIControl.h"
#include "account/anti/AntiTween.h"
#include "graphics/Screen.h"
#include "localization/LocalizationManager.h"
#include "resources/Device.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"

DESCRIBE(AntiTimeUI, Component, contentText, child);
DESCRIBE(AntiMessageBoard, Component, contentText, bgImg, normalColor, errorColor);
DESCRIBE(ContactInformationBtn, NoticeButton);
DESCRIBE(GameUrlBtn, BaseObject);
DESCRIBE(ShowIfAddictionBusy, BaseObject, dark);
DESCRIBE(AntiDragContent, Component);
DESCRIBE(AnchorData, void, anchorMin, anchorMax);
DESCRIBE(AntiUIAutoFix, Component, horizontalData, verticalData, isHorizontal);
DESCRIBE(AntiLoadingAnimation, Component, FPS, SpriteFrames, AutoPlay, Loop);

// ---- play time and messages

void AntiTimeUI::Create(const Ref<Entity>& parent) {
    if (parent->FindComponent<AntiTimeUI>(true)) return;    // one is enough
    if (auto made = LoadTemplate("AntiTimeUI")) Instantiate(made, parent);
}
// Events that came while this was disabled went unheard, so text and visibility are brought up to
// date here at once, without a fade. OnDisable has to take off the same two handlers.
void AntiTimeUI::OnEnable() {
    auto system = AntiAddictionSystem::Instance();
    system->OnPlayTimeChanged += {Weak(this), &AntiTimeUI::UpdateTime};
    system->OnTimeUIStateChanged += {Weak(this), &AntiTimeUI::OnStateChanged};
    UpdateTime();
    UpdateState(false);
}
void AntiTimeUI::OnDisable() {
    auto system = AntiAddictionSystem::Instance();
    system->OnPlayTimeChanged -= {Weak(this), &AntiTimeUI::UpdateTime};
    system->OnTimeUIStateChanged -= {Weak(this), &AntiTimeUI::OnStateChanged};
}
void AntiTimeUI::OnStateChanged() {
    UpdateState(true);
    UpdateTime();
}
void AntiTimeUI::UpdateTime() {
    auto system = AntiAddictionSystem::Instance();
    const int allowed = system->AllowPlayMinutes();
    // The played time is capped: after 95 of 90 minutes it shows 90 of 90.
    contentText->text = Format(AntiSetting::playTimeText(), std::min(system->PlayedMinutes(), allowed), allowed);
}
void AntiTimeUI::UpdateState(bool useFade) {
    const bool isShown = AntiAddictionSystem::Instance()->IsCanShowTimeUI();
    // Ends here when nothing has changed, so a repeated event starts no second fade. _isShow
    // begins as true, which lets the first call hide the child.
    if (std::exchange(_isShow, isShown) == isShown) return;
    if (!useFade) return child->SetActive(isShown);
    child->SetActive(true);
    // After fading out the child stays active with alpha 0, so it must stop catching touches, or
    // it would block what lies beneath it unseen.
    child->GetComponent<Group>()->blocksRaycasts = isShown;
    AntiTweenAlpha::Begin(child, 0.3f, isShown ? 1 : 0);
}

// Each call makes a strip of its own, so messages don't replace each other. Without a layer or a
// template the message is dropped silently.
void AntiMessageBoard::ShowMessage(const string& message, MessageBoardType messageType) {
    auto layer = AntiAddictionSystem::Instance()->AntiUILayer();
    auto made = layer ? LoadTemplate(loadPrefabName) : nullptr;
    if (made) Instantiate(made, layer)->GetComponent<AntiMessageBoard>()->Show(message, messageType);
}
void AntiMessageBoard::Show(const string& message, MessageBoardType messageType) {
    contentText->text = message;
    bgImg->color = messageType == MessageBoardType::Error ? errorColor : normalColor;
    StartRoutine(ComeAndGo());
}
// Three seconds in all: the first pause includes the half second of fading in, which leaves two
// seconds at full strength, and the strip is destroyed once it has faded out.
Routine AntiMessageBoard::ComeAndGo() {
    const Ref<Entity> strip = entity;
    AntiTweenAlpha::Begin(strip, 0.5f, 1)->from = 0;
    co_await Seconds(2.5f);
    AntiTweenAlpha::Begin(strip, 0.5f, 0);
    co_await Seconds(0.5f);
    strip->Destroy();
}
// The comma expression gives the static something to be initialised with, so the handler is in
// place from program start. The address is copied before the message says that it has been.
static const bool tellsWithoutBrowser = (Device::noBrowser = [](const string& address) {
    Device::Clipboard(address);
    AntiMessageBoard::ShowMessage(Localized("没有找到浏览器。网址已经复制好，可以粘到别处打开。"), MessageBoardType::Normal);
}, true);

// ---- buttons

bool ContactInformationBtn::IsWanted() const { return !AntiSetting::isContactInformation().empty(); }
void ContactInformationBtn::Check() { entity->SetActive(IsWanted()); }
void ContactInformationBtn::OnAwake() {
    NoticeButton::OnAwake();
    // The contact text is read at the click, not here, so an answer of the service that comes
    // later still counts.
    entity->FindComponent<Button>(true)->onClick +=
        {nullptr, [] { AntiMessageBoxWindow::Open(Localized("联系方式"), AntiSetting::isContactInformation()); }};
}
void GameUrlBtn::OnAwake() {
    entity->FindComponent<Button>(true)->onClick += {nullptr, [] { Device::OpenUrl(AntiSetting::isGameUrl()); }};
}

// Listens from its start until it is destroyed. The first update is needed because a notice may be
// open already.
void ShowIfAddictionBusy::OnStart() {
    AntiAddictionSystem::Instance()->OnBusyStateChanged += {Weak(this), &ShowIfAddictionBusy::UpdateState};
    UpdateState();
}
void ShowIfAddictionBusy::OnDestroy() {
    AntiAddictionSystem::Instance()->OnBusyStateChanged -= {Weak(this), &ShowIfAddictionBusy::UpdateState};
}
void ShowIfAddictionBusy::UpdateState() { dark->SetActive(AntiAddictionSystem::IsBusy()); }

// ---- panels and pictures

void AntiDragContent::OnBeginDrag(Ref<PointerEvent> event) { _offset = Vector2(entity->Position()) - event->position; }
// The offset from the beginning of the drag keeps the panel from jumping to the finger: with the
// panel at 400 and the finger at 500 it is -100, so a finger at 620 puts the panel at 520.
void AntiDragContent::OnDrag(Ref<PointerEvent> event) { entity->Position({event->position + _offset, 0}); }
// Takes the position as the middle of the panel and moves it in on each axis by itself. A panel
// 200 wide on a screen of 1920 goes from x 1900 to 1820, and from 60 to 100; one that is inside
// keeps its place.
void AntiDragContent::CheckOut() {
    const auto area = entity->rect->WorldRect();
    const Vector2 screen = Screen::Size(), half(area.width / 2, area.height / 2);
    Vector3 place = entity->Position();
    for (int axis : {0, 1}) {
        if (place[axis] - half[axis] < 0) place[axis] = half[axis];
        else if (place[axis] + half[axis] > screen[axis]) place[axis] = screen[axis] - half[axis];
    }
    AntiTweenPosition::Begin(entity, 0.2f, place, true);
}

// Start calls this once. When the screen turns later, it must be called again for the anchors to
// follow.
void AntiUIAutoFix::UpdateSize() {
    isHorizontal = AntiAddictionSystem::IsLandscape();
    const auto& anchors = isHorizontal ? horizontalData : verticalData;
    entity->rect->AnchorMin(anchors.anchorMin);
    entity->rect->AnchorMax(anchors.anchorMax);
}

void AntiLoadingAnimation::Start() {
    if (AutoPlay) Play();
}
void AntiLoadingAnimation::Update() {
    if (!IsPlaying || FrameCount() == 0) return;
    mDelta += Frame::deltaTime;
    // At 5 pictures a second one stays for just over 0.2 seconds. The surplus is dropped and a
    // frame moves on by one picture at most, so after a long frame none are skipped.
    if (mDelta <= 1 / FPS) return;
    mCurFrame += Foward ? 1 : -1;
    mDelta = 0;
    if (mCurFrame < 0 || mCurFrame >= FrameCount()) {
        // Without Loop the last picture stays on screen, but mCurFrame is then one beyond the end,
        // 3 of 3 or -1 when going backwards. Don't use it as an index before Stop or Rewind has
        // set it to 0.
        if (!Loop) return Pause();
        mCurFrame = Foward ? 0 : FrameCount() - 1;
    }
    SetSprite(mCurFrame);
}
// idx must lie within SpriteFrames, and an Image must be on the same entity. The size is taken
// after the sprite is set, as it depends on the picture.
void AntiLoadingAnimation::SetSprite(int idx) {
    auto picture = GetComponent<Image>();
    picture->sprite = SpriteFrames[idx];
    picture->SetNativeSize();
}
void AntiLoadingAnimation::Stop() {
    SetSprite(mCurFrame = 0);
    Pause();
}
// Goes through Play, so it runs forward even after PlayReverse.
void AntiLoadingAnimation::Rewind() {
    SetSprite(mCurFrame = 0);
    Play();
}
