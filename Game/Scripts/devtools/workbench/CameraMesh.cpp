/*
 * Maps what a camera sees onto meshes of any outline by taking their UVs from that camera's view.
 * CameraDrawMesh does so again when its camera has moved. TAMashUtils sets up a camera and a mesh
 * around an outline, renders them to a texture and passes both to its callbacks.
 * SpaceDisorderAreaMesh keeps that camera under its own entity and draws its UVs from it.
 */
#include "devtools/workbench/CameraMesh.h"
#include "graphics/Camera.h"
#include "graphics/Mesh.h"
#include "graphics/Particles.h"
#include "physics/Physics2D.h"
#include "util/VectorEx.h"

DESCRIBE(CameraDrawMesh, DrawMesh, isActive, isSetToMain, uvCamera);
DESCRIBE(SpaceDisorderAreaMesh, BasePolygonCollider2DMesh, callMask, (pts));

void CameraDrawMesh::OnUpdateMeshHandle() {
    DrawMesh::OnUpdateMeshHandle();
    UpdateUV();
}
void CameraDrawMesh::OnStart() {
    DrawMesh::OnStart();
    UpdateActive();
    if (isSetToMain) SetToMainCamera();
}
void CameraDrawMesh::SetToMainCamera() {
    uvCamera->entity->SetParent(Camera::Main()->entity);
    uvCamera->entity->localPosition = Vector3(0);
}
void CameraDrawMesh::UpdateActive() {
    rendererEnabled = RendererEnabled();
    GetComponent<MeshRenderer>()->Enabled(rendererEnabled);
    uvCamera->entity->SetActive(rendererEnabled);
}
void CameraDrawMesh::OnEnable() {
    DrawMesh::OnEnable();
    if (isActive) UpdateShow();
}
void CameraDrawMesh::UpdateShow() {
    lastPosition = uvCamera->entity->Position();
    UpdateUV();
    CheckUpdateActive();
}
void CameraDrawMesh::Update() {
    const Vector3 way = uvCamera->entity->Position() - lastPosition;
    // This compares squared lengths, so moves below about 0.00001 units are ignored. The last
    // position is renewed only in UpdateShow, so a slow drift adds up until it counts.
    if (isActive && glm::dot(way, way) >= 9.9999994e-11f) UpdateShow();
}

Ref<Texture> TAMashUtils::BuildImageByPoint(const List<Vector2>& points, const BuildImageByPointAct& buildImageByPointAct,
    const BuildImageByPointAct& buildImageByPointActEnd) {
    constexpr int Size = 2048;
    const Vector2 size = Vector2Ex::GetRightUpAnchor(points) - Vector2Ex::GetLeftDownAnchor(points);
    auto root = New<Entity>("BuildImage"), eye = New<Entity>("Camera", root);
    auto camera = eye->AddComponent<Camera>();
    camera->target = New<RenderTarget>(Size, Size, true);
    camera->isOrthographic = true;
    // The orthographic size is half the visible height, and the target is square, so the longer
    // side decides: an outline of 6 by 4 gives 3, a view of 6 by 6.
    camera->orthographicSize = std::max(size.x, size.y) / 2;
    camera->background = {0, 0, 0, 0};
    const BuildImageByPointData data{
        camera, New<Entity>("Mesh")->AddComponent<MeshObject2D>(), root, Vector3(Vector2Ex::GetCenterAnchor(points), 10)};
    eye->localPosition = data.cameraOffset;
    data.meshObject2D->UpdateMesh(points, root);
    data.meshObject2D->entity->localPosition = {0, 0, 20};
    data.meshObject2D->SetMaterial(New<Material>(Shader::Find("Unlit/Texture")));
    data.meshObject2D->UpdateUVByCamera(camera);
    buildImageByPointAct(data);

    camera->Render();
    Picture image = camera->target->ReadBack();
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            auto& pixel = image.At(x, y);
            if (x == 0 || y == 0 || x == Size - 1 || y == Size - 1) pixel = Pixel(0, 0, 0);    // what lies beyond is black, too
            // The background was cleared with alpha 0, so without this the empty parts of the
            // picture would be transparent.
            pixel.a = 255;
        }
    buildImageByPointActEnd(data);
    return New<Texture>(std::move(image));
}

void SpaceDisorderAreaMesh::OnStart() {
    BasePolygonCollider2DMesh::OnStart();
    EmitFromMesh(pts);
}
void SpaceDisorderAreaMesh::BuildImageByPoint() {
    // Has to come first: it looks up the collider if none was set, and the next line reads its
    // points.
    BuildMesh();
    texture2D = TAMashUtils::BuildImageByPoint(polygonCollider2D->points, {}, {this, &SpaceDisorderAreaMesh::Take});
}
// Runs as the end callback, after the picture has been read back, so the new mask and place of the
// camera no longer affect that picture.
void SpaceDisorderAreaMesh::Take(TAMashUtils::BuildImageByPointData data) {
    if (buildDataParent) DeleteBuildParent();    // of the last time: its camera would go on
    entity->layer = 1;
    data.parent->Position(entity->Position());
    buildDataCamera = data.camera;
    buildDataCamera->mask = callMask;
    auto eye = Ref<Entity>(buildDataCamera->entity);
    eye->Position(Vector3(Vector2(eye->Position()), -10));
    data.meshObject2D->entity->SetActive(false);
    data.parent->SetParent(entity);
    UpdateUVByBuildCamera();
    buildDataParent = data.parent;
}
