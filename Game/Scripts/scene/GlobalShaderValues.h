#pragma once
#include "graphics/Material.h"

struct Camera;

/// A colour that all pictures of the scene know while it is enabled, as far as the Volume on its object counts.
struct BaseGlobalShaderValue : Component {
    void OnEnable() override;
    void OnDisable() override;
    virtual PropertyName Property() const = 0;
    virtual Color Own() const = 0;
    virtual Color Usual() const = 0;    // while there is none
    float Weight() const;
    static void Execute(Camera& camera);
};

/// The light of lamps and windows at night.
struct VokLightColor : BaseGlobalShaderValue {
    PropertyName Property() const override { return "_RoomNightLight"; }
    Color Own() const override { return roomNightLight; }
    Color Usual() const override { return {}; }
    Color roomNightLight{0.89f, 0.35f, 0.17f, 1};
};
/// What shadows have of a colour, and with its alpha how dark they are.
struct VokGlobalShadowColor : BaseGlobalShaderValue {
    PropertyName Property() const override { return "_GlobalShadowColor"; }
    Color Own() const override { return shadowColor; }
    Color Usual() const override { return {0, 0, 0, 1}; }
    Color shadowColor{0, 0, 0, 1};
};
