#pragma once
// What can be tweened with one call, a line each: its name, whose it is, its value, the kind of its tween, how `it` is
// read and set to `value`.
//   VALUE    any value
//   VECTOR   one that may keep to whole numbers
//   AXIS     one axis of a vector; the others are left alone
//   ANGLES   a turn in degrees, on the shortest way
//   ALPHA    the alpha of a colour, whatever the rest becomes meanwhile

#define SCENE_PROPERTIES(VALUE, VECTOR, AXIS, ANGLES)                                                                            \
    VALUE(Aspect, Camera, float, cameraAspect, it->Aspect(), it->aspect = value)                                                 \
    VALUE(Color, Camera, Color, cameraColor, it->background, it->background = value)                                             \
    VALUE(FarClipPlane, Camera, float, farClipPlane, it->farPlane, it->farPlane = value)                                         \
    VALUE(NearClipPlane, Camera, float, nearClipPlane, it->nearPlane, it->nearPlane = value)                                     \
    VALUE(FieldOfView, Camera, float, fieldOfView, it->fieldOfView, it->fieldOfView = value)                                     \
    VALUE(OrthoSize, Camera, float, orthoSize, it->orthographicSize, it->orthographicSize = value)                               \
    VALUE(PixelRect, Camera, Rect, pixelRect, Scaled(it->viewport, it->PixelSize()),                                             \
        it->viewport = Scaled(value, 1.0f / it->PixelSize()))                                                                    \
    VALUE(Rect, Camera, Rect, cameraRect, it->viewport, it->viewport = value)                                                    \
    VALUE(Volume, AudioSource, float, volume, it->volume, it->volume = value)                                                    \
    VALUE(Pitch, AudioSource, float, pitch, it->pitch, it->pitch = value)                                                        \
    VALUE(Color, Light, Color, color, it->color, it->color = value)                                                              \
    VALUE(Intensity, Light, float, intensity, it->intensity, it->intensity = value)                                              \
    VALUE(ShadowStrength, Light, float, shadowStrength, it->ShadowStrength(), it->ShadowStrength(value))                         \
    VALUE(Color, LineRenderer, Color2, color, (Color2{it->startColor, it->endColor}),                                            \
        (it->startColor = value.ca, it->endColor = value.cb))                                                                    \
    VALUE(Time, TrailRenderer, float, time, it->time, it->time = value)                                                          \
    VALUE(Fade, VokCanvasGroup, float, alpha, it->Alpha(), it->SetAlpha(value))                                                  \
    VALUE(Fade, VokRendererGroup, float, alpha, it->Alpha(), it->SetAlpha(value))                                                \
    VALUE(Color, VokRendererGroup, Color, color, it->colour, it->SetColour(value))                                               \
    VECTOR(Move, Entity, Vector3, position, it->Position(), it->Position(value))                                                 \
    AXIS(MoveX, Entity, Vector3, X, positionX, it->Position(), it->Position(value))                                              \
    AXIS(MoveY, Entity, Vector3, Y, positionY, it->Position(), it->Position(value))                                              \
    AXIS(MoveZ, Entity, Vector3, Z, positionZ, it->Position(), it->Position(value))                                              \
    VECTOR(LocalMove, Entity, Vector3, localPosition, it->localPosition, it->localPosition = value)                              \
    AXIS(LocalMoveX, Entity, Vector3, X, localPositionX, it->localPosition, it->localPosition = value)                           \
    AXIS(LocalMoveY, Entity, Vector3, Y, localPositionY, it->localPosition, it->localPosition = value)                           \
    AXIS(LocalMoveZ, Entity, Vector3, Z, localPositionZ, it->localPosition, it->localPosition = value)                           \
    VALUE(RotateQuaternion, Entity, Quaternion, rotation, TurnFrom(it->Rotation()), it->Rotation(DegreesFrom(value)))            \
    VALUE(LocalRotateQuaternion, Entity, Quaternion, localRotation, TurnFrom(it->localRotation),                                 \
        it->localRotation = DegreesFrom(value))                                                                                  \
    ANGLES(Rotate, it->Rotation())                                                                                               \
    ANGLES(LocalRotate, it->localRotation)                                                                                       \
    AXIS(RotateX, Entity, Vector3, X, rotationX, it->Rotation(), it->Rotation(value))                                            \
    AXIS(RotateY, Entity, Vector3, Y, rotationY, it->Rotation(), it->Rotation(value))                                            \
    AXIS(RotateZ, Entity, Vector3, Z, rotationZ, it->Rotation(), it->Rotation(value))                                            \
    AXIS(LocalRotateX, Entity, Vector3, X, localRotationX, it->localRotation, it->localRotation = value)                         \
    AXIS(LocalRotateY, Entity, Vector3, Y, localRotationY, it->localRotation, it->localRotation = value)                         \
    AXIS(LocalRotateZ, Entity, Vector3, Z, localRotationZ, it->localRotation, it->localRotation = value)                         \
    VALUE(Scale, Entity, Vector3, scale, it->localScale, it->localScale = value)                                                 \
    AXIS(ScaleX, Entity, Vector3, X, scaleX, it->localScale, it->localScale = value)                                             \
    AXIS(ScaleY, Entity, Vector3, Y, scaleY, it->localScale, it->localScale = value)                                             \
    AXIS(ScaleZ, Entity, Vector3, Z, scaleZ, it->localScale, it->localScale = value)

#define UI_PROPERTIES(VALUE, VECTOR, AXIS, ALPHA)                                                                                \
    VALUE(Fade, Group, float, alpha, it->alpha, it->alpha = value)                                                               \
    VALUE(Color, Graphic, Color, color, it->color, it->color = value)                                                            \
    ALPHA(Fade, Graphic, it->color, it->color = value)                                                                           \
    VALUE(UVRect, RawImage, Rect, uvRect, it->uv, it->uv = value)                                                                \
    VALUE(UVRectX, RawImage, float, uvRectX, it->uv.x, it->uv.x = value)                                                         \
    VALUE(UVRectY, RawImage, float, uvRectY, it->uv.y, it->uv.y = value)                                                         \
    VALUE(UVRectW, RawImage, float, uvRectW, it->uv.width, it->uv.width = value)                                                 \
    VALUE(UVRectH, RawImage, float, uvRectH, it->uv.height, it->uv.height = value)                                               \
    VECTOR(FlexibleSize, LayoutItem, Vector2, flexible, Vector2(it->growWidth, it->growHeight),                                  \
        (it->growWidth = value.x, it->growHeight = value.y))                                                                     \
    VECTOR(MinSize, LayoutItem, Vector2, minSize, Vector2(it->minWidth, it->minHeight),                                          \
        (it->minWidth = value.x, it->minHeight = value.y))                                                                       \
    VECTOR(PreferredSize, LayoutItem, Vector2, preferredSize, Vector2(it->width, it->height),                                    \
        (it->width = value.x, it->height = value.y))                                                                             \
    VALUE(Color, Outline, Color, color, it->color, (it->color = value, it->SetDirty()))                                          \
    ALPHA(Fade, Outline, it->color, (it->color = value, it->SetDirty()))                                                         \
    VALUE(EffectDistance, Outline, Vector2, scale, it->distance, (it->distance = value, it->SetDirty()))                         \
    VECTOR(AnchorPos, RectTransform, Vector2, anchoredPosition, it->AnchoredPosition(), it->AnchoredPosition(value))             \
    AXIS(AnchorPosX, RectTransform, Vector2, X, anchorPosX, it->AnchoredPosition(), it->AnchoredPosition(value))                 \
    AXIS(AnchorPosY, RectTransform, Vector2, Y, anchorPosY, it->AnchoredPosition(), it->AnchoredPosition(value))                 \
    VECTOR(AnchorPos3D, RectTransform, Vector3, anchorPos3D, it->AnchoredPosition3D(), it->AnchoredPosition3D(value))            \
    AXIS(AnchorPos3DX, RectTransform, Vector3, X, anchorPos3DX, it->AnchoredPosition3D(), it->AnchoredPosition3D(value))         \
    AXIS(AnchorPos3DY, RectTransform, Vector3, Y, anchorPos3DY, it->AnchoredPosition3D(), it->AnchoredPosition3D(value))         \
    AXIS(AnchorPos3DZ, RectTransform, Vector3, Z, anchorPos3DZ, it->AnchoredPosition3D(), it->AnchoredPosition3D(value))         \
    VECTOR(AnchorMax, RectTransform, Vector2, anchorMax, it->AnchorMax(), it->AnchorMax(value))                                  \
    VECTOR(AnchorMin, RectTransform, Vector2, anchorMin, it->AnchorMin(), it->AnchorMin(value))                                  \
    VECTOR(SizeDelta, RectTransform, Vector2, sizeDelta, it->SizeDelta(), it->SizeDelta(value))                                  \
    VECTOR(NormalizedPos, ScrollView, Vector2, normalizedPos, it->NormalizedPosition(), it->NormalizedPosition(value))           \
    VALUE(HorizontalNormalizedPos, ScrollView, float, horizontalNormalizedPos, it->HorizontalPosition(),                         \
        it->HorizontalPosition(value))                                                                                           \
    VALUE(VerticalNormalizedPos, ScrollView, float, verticalNormalizedPos, it->VerticalPosition(), it->VerticalPosition(value))  \
    VALUE(Value, ScrollBar, float, scrollValue, it->Value(), it->Value(value))                                                   \
    VALUE(Size, ScrollBar, float, scrollValue, it->size, it->size = value)                                                       \
    VALUE(Value, Slider, float, sliderValue, it->Value(), it->Value(value))                                                      \
    VALUE(Value, VokUIProgressBar, float, sliderValue, it->currentValue, it->value(value))
