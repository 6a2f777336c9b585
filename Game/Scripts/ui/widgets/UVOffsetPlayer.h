#pragma once
#include "ui/BaseObject.h"

struct Material;

/// Lets a value of the material on its object run: flowing water, moving stripes.
struct UVOffsetPlayer : BaseObject {
    void SetPlay(bool value) { isPlaying = value; }
    void ResetOffset();
    List<string> ShaderValueNames() const;
    void Update() override;
    string shaderName;    // of the value
    float speed = 0;      // a second
    bool isPlaying = false;
    float offset = 0;
private:
    List<Ref<Material>> Targets() const;
    void Show();
};
