/*
 * Photographs the scene with a temporary camera, saves a small copy and an original, and shows the
 * original for a moment. A click sets inputLock, PtEnd releases it after 1.5 seconds, and Hide
 * follows 0.25 seconds later.
 */
#include "town/photo/ShareUI.h"
#include "graphics/Camera.h"
#include "graphics/Sprite.h"
#include "resources/Device.h"
#include "scene/CameraModule.h"
#include "sound/AudioModule.h"
#include "town/photo/HomeConfig.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "util/PhotoFiles.h"

DESCRIBE(ShareUI, BaseObject, photographPlay, imageEffect, PtEnd, Hide);
DESCRIBE(RightPadItemUI_Photo, BaseRightPadItemUI);

static PerGame<Weak<ShareUI>> currentShareUI;
Ref<ShareUI> ShareUI::Instance() { return currentShareUI.Get().Lock(); }
void ShareUI::OnAwake() {
    BaseObject::OnAwake();
    currentShareUI = Weak<ShareUI>(this);
}
string ShareUI::ImageRootPath() { return Device::PicturesFolder() + "/Drumel"; }

void ShareUI::ClickPhotograph() {
    constexpr int NotInPhotos = 0x3020;    // the interface, and two layers of helpers
    constexpr float SmallCopy = 0.3f, Shown = 1.5f;
    // Tests and locks in one step, so clicks during a running photo are dropped.
    if (std::exchange(inputLock, true)) return;
    // Scheduled before the capture, so the lock is released even when the method leaves early on
    // failure.
    Invoke("PtEnd", Shown);
    auto place = New<Entity>("PhotoCamera");
    auto camera = place->AddComponent<Camera>();
    camera->CopyFrom(*CameraModule->MainCamera());
    // 0x3020 has bits 5, 12 and 13 set; only these are cleared from the copied mask.
    camera->mask &= ~NotInPhotos;
    const auto tell = [](const ImageIOEventData& file) {
        TopMiddleMessage::Show(!file.bytes.empty() ? "照片放进你的图片文件夹了" : "照片没能存下来，请看看磁盘还有没有地方。");
    };
    const string name = DateTime::Now().ToText("yyyy_MM_dd") + "_" + GameUtils::NewGuid() + ".png", root = ImageRootPath(),
                 text = ToJson(New<ExtendedData>());
    Ref<Texture> photo;
    const bool isTaken = Guard([&] {
        GameUtils::IO::SaveCaptureImageAsyn(camera, root + "/" + name, text, {}, SmallCopy);
        // Only this save is given tell, so the small copy adds no second message.
        photo = GameUtils::IO::SaveCaptureImageAsyn(camera, root + "/Original/" + name, text, {nullptr, tell});
    });
    place->Destroy();
    if (!isTaken || !photo) return tell({});
    imageEffect->sprite = Sprite::Create(photo);
    photographPlay->entity->SetActive(true);
    photographPlay->PlayForward(true);
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
}
void ShareUI::PtEnd() {
    photographPlay->PlayReverse();
    inputLock = false;
    Invoke("Hide", 0.25f);
}
void ShareUI::Hide() {
    // A new click within those 0.25 seconds has locked again, and its photo must stay visible.
    if (!inputLock) photographPlay->entity->SetActive(false);
}

void RightPadItemUI_Photo::OnClick() {
    ClosePad();
    if (auto photos = ShareUI::Instance()) photos->ClickPhotograph();
}
