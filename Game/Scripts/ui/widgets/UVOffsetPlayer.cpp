/*
 * Adds to an offset in each frame while it plays, and writes it into a named float of the object's
 * materials. A Renderer is preferred to an Image, and the materials are looked up anew each time,
 * so one exchanged meanwhile is reached too.
 */
#include "ui/widgets/UVOffsetPlayer.h"
#include "graphics/Material.h"
#include "graphics/Renderer.h"
#include "ui/Graphic.h"

DESCRIBE(UVOffsetPlayer, BaseObject, shaderName, speed, isPlaying, SetPlay, ResetOffset);

List<Ref<Material>> UVOffsetPlayer::Targets() const {
    List<Ref<Material>> all;
    if (auto renderer = GetComponent<Renderer>()) all = renderer->OwnMaterials();
    else if (auto image = GetComponent<Image>()) all.Add(image->material);
    return all.Where([](auto& material) { return bool(material); });
}
void UVOffsetPlayer::Show() {
    for (auto& material : Targets()) material->SetFloat(shaderName, offset);
}
void UVOffsetPlayer::Update() {
    if (!isPlaying) return;
    offset += speed * Frame::deltaTime;
    Show();
}
void UVOffsetPlayer::ResetOffset() {
    // Stopped first, so the next Update leaves the offset at zero.
    isPlaying = false;
    offset = 0;
    Show();
}
List<string> UVOffsetPlayer::ShaderValueNames() const {
    List<string> names;
    for (auto& material : Targets())
        for (auto& name : material->Names()) names.AddOnce(name);
    return names;
}
