#pragma once
#include "ui/RectTransform.h"

ENUM(LayoutKind, Wrap = 0, Row = 1, Column = 2, Grid = 3);
ENUM(LayoutAlign, Start = 0, Middle = 1, End = 2);
ENUM(GridConstraint, Flexible = 0, Columns = 1, Rows = 2);

/// Inner margins. A template writes all; sides and top-bottom; or left right top bottom.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    float Along(int axis) const { return axis == 0 ? left + right : top + bottom; }
    static optional<Padding> Parse(string_view text);
    string ToText() const;
    bool operator==(const Padding&) const = default;
};

/// What an object wants of the layout around it: smallest, fitting, and a share of the room that is left.
struct LayoutWish {
    float minimum = 0, preferred = 0, flexible = 0;
    bool isFixed = false;    // it does not stretch across a row or column
    float lean = 0.5f;       // where it stands then: 0 left, 1 right
};

/// A component that knows how large its object would like to be: texts, pictures, layouts.
struct LayoutSource {
    virtual ~LayoutSource() = default;
    virtual LayoutWish Wish(int axis) = 0;    // 0 width; 1 height, asked when the width is settled
    virtual size_t LayoutKey() const = 0;     // another one when the wish may have changed
};

/// Places the children: one around its content, a row, a column or a grid. Disabled it leaves them where they are.
struct Layout : Component, LayoutSource {
    LayoutWish Wish(int axis) override;
    size_t LayoutKey() const override;

    LayoutKind kind = LayoutKind::Wrap;
    float spacing = 0;
    float lineSpacing = -1;                     // of a grid, between its lines; less than 0: as spacing
    string padding;                             // "24", "16 0", "left right top bottom"
    LayoutAlign align = LayoutAlign::Start;     // along a row or column
    float cellWidth = 100, cellHeight = 100;    // of a grid
    int columns = 0;                            // a fixed number; 0: as many as fit
    int rows = 0;
    LayoutKind startAxis = LayoutKind::Column;    // a grid that scrolls up and down; Row: one that scrolls sideways

    Padding Margins() const;
    void Margins(const Padding& value);
    Vector2 CellSize() const { return {cellWidth, cellHeight}; }
    Vector2 Spacing() const { return {spacing, lineSpacing < 0 ? spacing : lineSpacing}; }
    GridConstraint Constraint() const {
        return columns > 0 ? GridConstraint::Columns : rows > 0 ? GridConstraint::Rows : GridConstraint::Flexible;
    }
    int ConstraintCount() const { return columns > 0 ? columns : rows > 0 ? rows : 0; }

private:
    friend struct LayoutPass;
    int ColumnsIn(Vector2 room, int count) const;
    mutable string readPadding;
    mutable Padding margins;
    int lastRun = 0;
};

/// What one object tells the layout around it. Values below 0 leave the question to the object's content.
struct LayoutItem : Component {
    bool ignore = false;    // it stands free
    float minWidth = -1, minHeight = -1;
    float width = -1, height = -1;            // preferred; a fixed size in templates
    float growWidth = -1, growHeight = -1;    // shares of the room that is left
    float grow = -1;                          // along the row or column around it
};

/// Makes an object as large as its content.
struct Fitter : Component {
    bool width = false, height = false;
};

/// Layouts settle at the end of each frame. Who needs the sizes at once asks for it.
struct LayoutTool {
    static void Rebuild(const Ref<Entity>& root);               // now, this object and all below
    static Vector2 PreferredSize(const Ref<Entity>& object);    // of its content
};
