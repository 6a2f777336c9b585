#include "ui/widgets/UVOffsetPlayer.h"
#include "graphics/Material.h"
#include "graphics/Renderer.h"
#include "ui/Graphic.h"

DESCRIBE(UVOffsetPlayer, BaseObject, shaderName, speed, isPlaying, SetPlay, ResetOffset);

Ref<Material> UVOffsetPlayer::Target() const {
    if (auto renderer = GetComponent<Renderer>()) return renderer->OwnMaterial();
    auto image = GetComponent<Image>();
    return image ? image->material : nullptr;
}
void UVOffsetPlayer::Show() { if (auto material = Target()) material->SetFloat(shaderName, offset); }
void UVOffsetPlayer::Update() {
    if (!isPlaying) return;
    offset += speed * Frame::deltaTime;
    Show();
}
void UVOffsetPlayer::ResetOffset() {
    isPlaying = false;
    offset = 0;
    Show();
}
List<string> UVOffsetPlayer::ShaderValueNames() const {
    auto material = Target();
    return material ? material->Names() : List<string>();
}
