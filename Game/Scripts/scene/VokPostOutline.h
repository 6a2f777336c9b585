#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Camera;
struct Renderer;

/// Marks a building that the player has in hand: it is drawn once more over all others, with a soft rim of light.
struct VokPostOutline : BaseObject, ModuleControl {
    void SetOutlineActive(bool isActive);
    bool IsActiveOutline() const { return isActiveOutline; }
    const List<Ref<Renderer>>& GetRenderList() const { return renderers; }
    void UpdateRenderList();    // neither shadows nor lights nor tips

    void OnEnable() override;
    void OnDisable() override;
private:
    bool HasRim(const Ref<Renderer>& renderer) const;
    bool isActiveOutline = false;
    List<Ref<Renderer>> renderers;
};

/// All rims together.
struct VokPostOutlineControl : Object {
    static Ref<VokPostOutlineControl> Instance() { return InstanceOf<VokPostOutlineControl>(); }
    void Add(const Ref<VokPostOutline>& outline);
    void Remove(const Ref<VokPostOutline>& outline);
    void UpdateRenderList();
    const List<Ref<Renderer>>& GetRenderList();
    bool IsActiveOutline() const { return !renderers.IsEmpty(); }
    static void Draw(Camera& camera);
private:
    List<Ref<VokPostOutline>> vokPostOutlines;
    List<Ref<Renderer>> renderers;
};
