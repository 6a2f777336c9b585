#pragma once
#include "ui/Canvas.h"
#include "ui/Graphic.h"

/// A place on the screen: where a unit to the right and one up lead, and where the pivot is.
struct Affine {
    Vector2 x{1, 0}, y{0, 1}, at{0};
    Vector2 operator()(Vector2 point) const { return at + x * point.x + y * point.y; }
    Affine operator*(const Affine& inner) const {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, (*this)(inner.at)};
    }
    optional<Vector2> Back(Vector2 point) const;    // none when it is flat
    Rect Around(const Rect& rect) const;
    Matrix4 ToMatrix() const { return {Vector4(x, 0, 0), Vector4(y, 0, 0), Vector4(0, 0, 1, 0), Vector4(at, 0, 1)}; }
    bool operator==(const Affine&) const = default;
    static Affine Of(const Matrix4& matrix) { return {Vector2(matrix[0]), Vector2(matrix[1]), Vector2(matrix[3])}; }
    static Affine Of(const Entity& entity);    // in its parent
};

/// Walks through all canvases, for pictures and for pointers.
struct CanvasPainter {
    /// What objects hand down to those below.
    struct State {
        Affine place;
        float alpha = 1;
        float factor = 1;    // pixels of a unit at rest
        bool blocks = true;
        bool isSpent = false;
        optional<Rect> clip;    // pixels
    };
    struct Item {
        Graphic* graphic;
        State state;
        Vector2 size;
    };
    struct Sheet {
        Canvas* canvas;
        int mode, layer, order;
        std::vector<Item> items;
    };

    /// All active graphics, the lowest first. Those far outside are left out.
    static std::vector<Sheet> Gather();
    static void Draw(DrawList& list);
    static void Settle();
    static List<Ref<Canvas>>& Roots();

private:
    static void Walk(Entity& entity, State state, size_t sheet, std::vector<Sheet>& sheets);
    static void DrawOne(DrawList& list, const Item& item);
};
