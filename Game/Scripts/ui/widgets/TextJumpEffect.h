#pragma once
#include "ui/BaseObject.h"

struct SdfText;

/// Lets the letters of the label on its object hop, one after the other.
struct TextJumpEffect : BaseObject {
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;

    Ref<SdfText> text;
    float jumpAmount = 7;
    float jumpInterval = 0.1f, loopInterval = 1;    // seconds after each letter; after the last one
private:
    Routine Hop();
    void Lift(float height);    // the letter that hops; 0: back to its place
    bool IsSameText() const;
    int letter = -1;    // its first corner
    std::array<Vector2, 4> originalVertices;
    string hoppingText;
    Vector2 hoppingSize{0};
};
