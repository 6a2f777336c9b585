#pragma once
#include "ui/BaseObject.h"
#include "ui/Controls.h"

/// Arrows at the edges of a scroll view. Each shows while there is more on its side, and moves the content by one entry.
struct ScrollOutRangeArrow : BaseObject {
    bool CheckOutRange_Left(Vector2 position) const { return !Fits() && position.x > Edge; }
    bool CheckOutRange_Right(Vector2 position) const { return !Fits() && position.x < 1 - Edge; }
    bool CheckOutRange_Up(Vector2 position) const { return !Fits() && position.y < 1 - Edge; }    // 1 is the top
    bool CheckOutRange_Down(Vector2 position) const { return !Fits() && position.y > Edge; }
    void OnClickLeft() { Move(0, 1); }
    void OnClickRight() { Move(0, -1); }
    void OnClickUp() { Move(1, -1); }
    void OnClickDown() { Move(1, 1); }
    void OnEnable() override;
    void OnStart() override;
    void LateUpdate() override;

    Ref<ScrollView> scrollRect;
    float layoutSpacing = 0;
    Ref<Button> leftArrow, rightArrow, upArrow, downArrow;    // each may be missing
private:
    static constexpr float Edge = 0.05f;
    bool Fits() const;
    void Move(int axis, float direction);
};
