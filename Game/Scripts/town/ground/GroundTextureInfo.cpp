/*
 * Lists the channels that count as valid and makes picture records from sprites or renderers, with
 * scale and offset measured in cells.
 */
#include "town/ground/GroundTextureInfo.h"
#include "graphics/Renderer.h"
#include "graphics/Sprite.h"

DESCRIBE(GroundTextureInfo, Object, channel, sprite, uvScale, uvOffset);

List<string> GroundTextureChannels::GetAllChannels() {
    return {MainTex, BlendMask, OffsetUp, OffsetDown, OffsetLeft, OffsetRight, OffsetUpLeft, OffsetUpRight, OffsetDownLeft,
        OffsetDownRight, BlendOffsetUp, BlendOffsetDown, BlendOffsetLeft, BlendOffsetRight, BlendOffsetUpLeft, BlendOffsetUpRight,
        BlendOffsetDownLeft, BlendOffsetDownRight};
}

Ref<GroundTextureInfo> GroundTextureInfo::CreateWithCalculatedScale(
    const Ref<Sprite>& sprite, Vector2 spriteSize, Vector2 cellSize, Vector2 uvOffset) {
    // An empty record is returned instead of null, so a caller can ask IsValid at once.
    if (!sprite) return New<GroundTextureInfo>();
    const bool hasCell = cellSize.x > 0 && cellSize.y > 0;
    // A sprite of 3 by 1.5 on a cell of 1.5 by 1.5 gets the scale (2, 1). The channel is left
    // empty, a name that IsValidChannel refuses.
    return New<GroundTextureInfo>("", sprite, hasCell ? spriteSize / cellSize : Vector2(1), uvOffset);
}
Ref<GroundTextureInfo> GroundTextureInfo::CreateFromSpriteRenderer(
    const Ref<SpriteRenderer>& renderer, Vector2 cellSize, Vector3 positionOffset) {
    if (!renderer || !renderer->sprite) return New<GroundTextureInfo>();
    // A renderer with no size of its own takes the sprite's: 256 pixels at 100 per unit make 2.56.
    const Vector2 size = renderer->size != Vector2(0) ? renderer->size : renderer->sprite->size / renderer->sprite->pixelsPerUnit;
    const bool hasCell = cellSize.x > 0 && cellSize.y > 0;
    return CreateWithCalculatedScale(renderer->sprite, size, cellSize, hasCell ? Vector2(positionOffset) / cellSize : Vector2(0));
}
string GroundTextureInfo::ToText() const {
    return Format(
        "GroundTextureInfo(Sprite: {0}, UVScale: {1}, UVOffset: {2})", sprite ? sprite->path : "null", uvScale, uvOffset);
}
