/*
 * Turns sprites into meshes in two ways. A single sprite becomes a flat strip with corners at each
 * fold line, whose outer parts are then turned about those lines; the editor component keeps the
 * lines, can generate them in mirrored pairs, and shows the result on a child entity. A list of
 * sprites is packed into one atlas and joined into one mesh in world space, reusing the folded
 * strip where a sprite has an editor. Both ways rely on the same ring of corners, lower side
 * first, and on texture coordinates from 0 to 1 within the picture.
 */
#include "devtools/workbench/SpriteToMesh.h"
#include "graphics/Mesh.h"
#include "util/Triangulator.h"
#include <stb_rect_pack.h>

DESCRIBE(OffsetData, void, xAnchor, rotateAngle, yOffset, xOffset, meshOffsetType);
DESCRIBE(OffsetDataRangeBuild, void, rangeBuildMode, baseOffset, baseOffsetData, linkOffsetToY, subdivision_RotateAngle,
    subdivision_YOffset, subdivision_XOffset, count, autoUpdate);
DESCRIBE(SpriteToMeshEditor, BaseObject, offsetDatas, offsetDataRangeBuild, LoadSpriteToMesh);
DESCRIBE(BuildingCombiner, BaseObject, CombineBuildingSprites);

/// Where a sprite lies around its pivot, in units of the scene.
static Rect AreaOf(const Sprite& sprite) {
    // The pivot is a fraction of the size: 200 x 100 pixels at 100 per unit with pivot (0.5, 0.5)
    // give low = (-1, -0.5) and a size of 2 x 1.
    const Vector2 size = sprite.size / sprite.pixelsPerUnit, low = -sprite.pivot * size;
    return {low.x, low.y, size.x, size.y};
}
static Rect PartOf(Sprite& sprite) {
    auto texture = sprite.Texture();
    // A rect without width stands for the whole texture.
    return sprite.rect.width > 0 ? sprite.rect : Rect{0, 0, float(texture->Width()), float(texture->Height())};
}

// ---- strips

Ref<Mesh> SpriteToMeshTool::SpriteToMesh(const Ref<Sprite>& sprite, const List<OffsetData>& offsetDatas) {
    const Rect area = AreaOf(*sprite);
    List<Vector2> below{area.Min()};
    for (auto& data : offsetDatas) below.Add({data.xAnchor, area.y});
    below.Add({area.Max().x, area.y});
    // The upper corners are added from right to left, so corner k of the lower side faces corner
    // Count - 1 - k. One fold line gives 6 corners: 0, 1, 2 below and 5, 4, 3 above them.
    auto ring = below;
    for (int i = below.Count() - 1; i >= 0; --i) ring.Add({below[i].x, area.Max().y});

    auto mesh = New<Mesh>();
    mesh->vertices = ring.Select([](Vector2 point) { return Vector3(point, 0); });
    // Taken while the strip is still flat; folding then moves the vertices but leaves their place
    // in the picture alone.
    mesh->uv = mesh->uv2 = GameUtils::TA::GetAutoUV(mesh->vertices);
    mesh->normals = List<Vector3>(ring.size(), Vector3(0, 0, -1));
    mesh->triangles = GetVertices(ring);
    const auto isLeft = [](const OffsetData& data) { return data.xAnchor < 0 || data.meshOffsetType == MeshOffsetType::Left; };
    auto right = offsetDatas.Where([&](auto& data) { return !isLeft(data); });
    // Both sides are folded from the outermost line inwards; the left lines already come in that
    // order. LoadOffsetDatas compares vertices with the unfolded xAnchor, so an outer part must be
    // turned before an inner fold moves it. The inner fold then carries the turned part along.
    right.Reverse();
    LoadOffsetDatas(offsetDatas.Where(isLeft), mesh->vertices);
    LoadOffsetDatas(right, mesh->vertices);
    mesh->RecalculateBounds();
    return mesh;
}
List<int> SpriteToMeshTool::GetVertices(const List<Vector2>& ring) {
    List<int> triangles;
    for (int k = 0; k + 1 < ring.Count(); ++k) {
        // In a ring of 6, k = 0 has above = 5 and next = 4, which gives the triangles 0, 5, 1 and
        // 5, 4, 1: the piece between the left edge and the first line.
        const int above = ring.Count() - 1 - k, next = GameUtils::LoopIndex(above - 1, ring.Count());
        for (int place : {k, above, k + 1, above, next, k + 1}) triangles.Add(place);
    }
    return triangles;
}
void SpriteToMeshTool::LoadOffsetDatas(const List<OffsetData>& offsetDatas, List<Vector3>& vertices) {
    for (auto& data : offsetDatas) {
        const float a = data.xAnchor;
        if (a == 0) continue;
        const bool isLeft = data.meshOffsetType == MeshOffsetType::Auto ? a < 0 : data.meshOffsetType == MeshOffsetType::Left;
        // The angle is negated on the left so that a positive one turns both sides towards +z. At
        // 90 degrees a vertex at x = 3 beyond a line at 1 lands at x = 1, z = 2, and one at -3
        // beyond a line at -1 lands at x = -1, z = 2.
        const float angle = glm::radians(isLeft ? -data.rotateAngle : data.rotateAngle), c = std::cos(angle), s = std::sin(angle);
        for (auto& vertex : vertices) {
            // The margin of 0.01 keeps the vertices on the line itself in place, so they act as
            // the hinge.
            if (isLeft ? vertex.x >= a - 0.01f : vertex.x <= a + 0.01f) continue;
            const float x = vertex.x - a, z = vertex.z;
            vertex = {x * c - z * s + data.xOffset + a, vertex.y + data.yOffset, x * s + z * c};
        }
    }
}

void OffsetDataRangeBuild::CreateBuild() {
    // The owner is set by RangeBuild(), so get this object through that method before building.
    auto editor = owner.Lock();
    List<OffsetData> lines;
    const auto add = [&](float x, float angle, float y, float aside, MeshOffsetType type) {
        lines.Add({-x, angle, y, -aside, type});
        lines.Add({x, angle, y, aside, type});
    };
    for (int i = 0; i < count; ++i) {
        auto& base = baseOffsetData;
        // Normal mode starts at baseOffset and steps by xAnchor: 1 and 0.5 with a count of 3 give
        // lines at ±1, ±1.5 and ±2. With linkOffsetToY the first pair gets no y offset, as i is 0.
        // The other mode divides half the sprite's width evenly: a width of 4 and a count of 2
        // give ±0.01 and ±1.01. The added 0.01 keeps the first pair off 0, where LoadOffsetDatas
        // skips a line.
        if (IsNormalMode())
            add(baseOffset + base.xAnchor * float(i), base.rotateAngle, linkOffsetToY ? base.yOffset * float(i) : base.yOffset,
                base.xOffset, base.meshOffsetType);
        else
            add(AreaOf(*editor->GetComponent<SpriteRenderer>()->sprite).width / 2 / float(count) * float(i) + 0.01f,
                subdivision_RotateAngle, subdivision_YOffset / float(count), subdivision_XOffset, MeshOffsetType::Auto);
    }
    // SpriteToMesh needs the lines from left to right, while the pairs are added from the middle
    // outwards.
    editor->offsetDatas = lines.SortBy([](auto& line) { return line.xAnchor; });
    editor->LoadSpriteToMesh();
}

void SpriteToMeshEditor::OnStart() {
    BaseObject::OnStart();
    LoadSpriteToMesh();
}
OffsetDataRangeBuild& SpriteToMeshEditor::RangeBuild() {
    offsetDataRangeBuild.owner = this;
    return offsetDataRangeBuild;
}
Ref<Mesh> SpriteToMeshEditor::SpriteToMesh(const Ref<Sprite>& sprite) {
    return SpriteToMeshTool::Instance()->SpriteToMesh(sprite, offsetDatas);
}

void SpriteToMeshEditor::LoadSpriteToMesh() {
    auto flat = GetComponent<SpriteRenderer>();
    flat->Enabled(false);
    // Made once and reused, so a rebuild swaps the mesh instead of adding another child.
    if (!meshFilter) meshFilter = New<Entity>(entity->name + "_mesh", entity)->AddComponent<MeshFilter>();
    meshFilter->OwnMesh(SpriteToMesh(flat->sprite));
    meshRenderer = meshFilter->GetOrAdd<MeshRenderer>();
    // A copy, because the texture, scale and offset set below would otherwise change the sprite's
    // own material.
    meshRenderer->OwnMaterial(flat->material ? New<Material>(*flat->material) : New<Material>());
    meshRenderer->material->MainTexture(flat->sprite->Texture());
    meshRenderer->Enabled(true);    // the flat one may have been shown meanwhile
    UpdateMaterialOffset();
}
void SpriteToMeshEditor::UpdateMaterialOffset() {
    if (!meshRenderer) return LogError("meshRenderer is null,请先添加MeshRenderer组件");
    auto material = meshRenderer->material;
    if (!material) return LogError("renderer的材质为空");
    auto sprite = GetComponent<SpriteRenderer>()->sprite;
    const Vector2 size(sprite->Texture()->Width(), sprite->Texture()->Height());
    // For a part at (64, 128) of 64 x 64 pixels in a 256 x 256 texture, the scale is 0.25 and the
    // offset (0.25, 0.5).
    material->mainTextureScale = PartOf(*sprite).Size() / size;
    material->mainTextureOffset = PartOf(*sprite).Min() / size;
    meshRenderer->Redraw();
}
void SpriteToMeshEditor::SetShowMode(bool isMeshMode) {
    // Needs the renderer that LoadSpriteToMesh creates.
    meshRenderer->Enabled(isMeshMode);
    GetComponent<SpriteRenderer>()->Enabled(!isMeshMode);
}

// ---- many pictures as one

optional<SpriteToMeshInfo> SpriteToMeshTool::GenerateMeshAndMaterial(
    const List<Ref<SpriteRenderer>>& srs, const string& name, const Ref<Shader>& shader, int maxSpriteRenderers) {
    if (srs.Count() > maxSpriteRenderers)
        LogError("超过最大支持的 SpriteRenderer 数量：{0}，将只处理前 {0} 个。", maxSpriteRenderers);
    const auto merged = srs.Range(0, maxSpriteRenderers);
    List<Rect> places;
    auto atlas = MergeSpritesToAtlas(merged, places);
    if (!atlas) {
        LogError("{0} 原生合图失败，精灵数量过多或尺寸过大", name);
        return {};
    }
    auto mesh = New<Mesh>();
    for (int i = 0; i < merged.Count(); ++i) {
        auto& renderer = merged[i];
        // One material will draw all the pictures, so their own colour, alpha and material tints
        // are multiplied into the vertex colours.
        Color color = renderer->color.WithAlpha(renderer->color.a * renderer->alpha);
        for (auto* tint : {"_Color", "_ShapeColor"})
            if (renderer->material && renderer->material->Has(tint)) color = color * renderer->material->GetColor(tint);
        auto editor = renderer->GetComponent<SpriteToMeshEditor>();
        auto part = editor ? editor->SpriteToMesh(renderer->sprite) : SpriteToMesh(renderer->sprite, {});
        // Without fold lines the ring has just 4 corners, and two triangles cover it.
        if (!editor) part->triangles = {0, 2, 1, 0, 3, 2};
        const int first = mesh->vertices.Count();
        const Matrix4 matrix = renderer->entity->Matrix();
        // World positions are baked in, so whoever shows the mesh has to cancel its entity's own
        // placement, as StripsPage::Merge does.
        for (auto& vertex : part->vertices) mesh->vertices.Add(Vector3(matrix * Vector4(vertex, 1)));
        for (auto& uv : part->uv) mesh->uv.Add(places[i].Min() + places[i].Size() * uv);
        for (int place : part->triangles) mesh->triangles.Add(first + place);
        mesh->colors.resize(mesh->vertices.size(), color);
    }
    mesh->RecalculateNormals();
    mesh->RecalculateBounds();
    // An empty list gets this far too, with an atlas of the least size, so there may be no first
    // picture to take a shader from.
    auto first = merged.IsEmpty() ? nullptr : merged[0]->material;
    auto material = New<Material>(shader                        ? shader
                                  : first && first->GetShader() ? first->GetShader()
                                                                : Shader::Find("TumbroSimpleLit"));
    material->MainTexture(atlas);
    return SpriteToMeshInfo{mesh, atlas, material};
}

Ref<Texture> SpriteToMeshTool::MergeSpritesToAtlas(const List<Ref<SpriteRenderer>>& srs, List<Rect>& uvRects) {
    constexpr int Padding = 2, Least = 512, Most = 16384;
    uvRects.Clear();
    Ref<Texture> atlas;
    try {
        List<Entry> entries;
        double area = 0;
        for (auto& renderer : srs) {
            const Rect part = PartOf(*renderer->sprite);
            // The index remembers the caller's order. Sorting by height changes the order of
            // entries, and uvRects has to match srs again at the end.
            auto& entry = entries.Add({entries.Count(), renderer, renderer->sprite, GetTextureFromSprite(renderer->sprite),
                RoundToInt(part.width), RoundToInt(part.height)});
            area += double(entry.width + Padding) * (entry.height + Padding);
        }
        entries.SortBy([](auto& entry) { return -entry.height; });
        // Starts at the smallest power of two whose square holds the summed area: ten pictures of
        // 256 x 256 need 665640 pixels, a side of 816, so 1024. Gaps may still make the packing
        // fail, hence the doubling up to Most.
        int size = std::max(Least, int(std::bit_ceil(unsigned(std::ceil(std::sqrt(area))))));
        List<Vector2> places;
        while (size <= Most && !TryPackSprites(entries, size, Padding, places)) size *= 2;
        if (size <= Most) {
            atlas = New<Texture>(size, size);
            uvRects.resize(entries.size());
            for (int i = 0; i < entries.Count(); ++i) {
                auto& entry = entries[i];
                CopyTextureToAtlas(entry.texture, atlas, int(places[i].x), int(places[i].y), entry.width, entry.height);
                uvRects[entry.index] = {places[i].x / float(size), places[i].y / float(size), float(entry.width) / float(size),
                    float(entry.height) / float(size)};
            }
        }
    } catch (const std::exception& error) {
        LogError("原生合图过程中发生错误：{0}", error.what());
        // The error may come while pictures are being copied, and a half-filled atlas must not be
        // returned.
        atlas = nullptr;
    }
    if (atlas) return atlas;
    uvRects.Clear();
    LogError("原生合图失败，精灵过多或尺寸过大");
    return nullptr;
}
bool SpriteToMeshTool::TryPackSprites(const List<Entry>& entries, int atlasSize, int padding, List<Vector2>& places) {
    stbrp_context context;
    std::vector<stbrp_node> nodes(static_cast<size_t>(atlasSize));
    std::vector<stbrp_rect> rects;
    // The padding goes on both sides, so neighbours end up at least 4 pixels apart with a padding
    // of 2. The packer hands the rects back in the order given, so places[i] belongs to
    // entries[i].
    for (auto& entry : entries) rects.push_back({0, entry.width + 2 * padding, entry.height + 2 * padding, 0, 0, 0});
    stbrp_init_target(&context, atlasSize, atlasSize, nodes.data(), atlasSize);
    if (!stbrp_pack_rects(&context, rects.data(), int(rects.size()))) return false;
    places.Clear();
    for (auto& rect : rects) places.Add({float(rect.x + padding), float(rect.y + padding)});
    return true;
}
void SpriteToMeshTool::CopyTextureToAtlas(
    const Ref<Texture>& source, const Ref<Texture>& atlas, int destX, int destY, int width, int height) {
    atlas->SetPixels(
        destX, destY, source->Pixels().Cut(0, 0, std::min(width, source->Width()), std::min(height, source->Height())));
}
Ref<Texture> SpriteToMeshTool::GetTextureFromSprite(const Ref<Sprite>& sprite) {
    const Rect part = PartOf(*sprite);
    return New<Texture>(
        sprite->Texture()->Pixels().Cut(ToInt(part.x), ToInt(part.y), RoundToInt(part.width), RoundToInt(part.height)));
}

Routine BuildingCombiner::HideDrawn() {
    auto filters = FindAllInScene<MeshFilter>();
    // The list was taken before this wait, so meshes made during that frame stay visible; its
    // entries are tested again afterwards.
    co_await NextFrame();
    for (auto& filter : filters)
        if (auto renderer = filter ? filter->GetComponent<MeshRenderer>() : nullptr) renderer->Enabled(false);
}
