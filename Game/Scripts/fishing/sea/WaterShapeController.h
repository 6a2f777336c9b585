#pragma once
#include "graphics/Renderer.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

/// A point of an outline. The way to the next one leaves along its right tangent and arrives along the other's left one.
struct ShapePoint {
    Vector3 position{0}, leftTangent{0}, rightTangent{0};
};

/// A picture that lies along the upper edge of a shape, from point to point, and bends with it.
struct WaterShape : Renderer {
    void Draw(DrawList& list, const Brush& brush) override;
    std::vector<ShapePoint> spline;        // lower left corner, upper edge from left to right, lower right corner
    Vector2 size{0};                       // of the shape at rest
    Ref<Sprite> edge;                      // its middle third is the piece from one point to the next, so that pieces join
    float edgeHeight = 1, edgeRise = 0;    // in units: of the picture; of its part above the edge
    float shore = -1e6f;                   // left of it is land
};

/// A point of the surface. It swings up and down until it is at rest again.
struct WaterSpring : BaseObject {
    void Init(const Ref<WaterShape>& shape);
    void WaveSpringUpdate(float stiffness, float dampening);
    void WavePointUpdate();
    Weak<WaterShape> spriteShapeController;
    float velocity = 0, force = 0, height = 0, target_height = 0;
    int waveIndex = 0;    // of its point in the shape
};

/// The surface of the sea: a chain of springs that pass their motion on. It goes along with the view.
struct WaterShapeController : BaseObject, ModuleControl {
    void SetWaves();    // anew, all at rest
    void Smoothen(std::vector<ShapePoint>& spline, int index);
    void UpdateSprings();
    void Splash(int index, float speed);
    void OnEnable() override;
    void FixedUpdate() override;
    void LateUpdate() override;

    Ref<WaterShape> spriteShapeController;
    Ref<Entity> wavePointPref, wavePoints;    // a point of the surface; where they all are
    int CorsnersCount = 2;                    // points at both ends of the outline that stay as they are
    int WavesCount = 0;                       // points between the upper corners
    float springStiffness = 0.1f, dampening = 0.03f, spread = 0.006f;    // by physics step
    List<Ref<WaterSpring>> springs;                                      // from left to right
private:
    Routine BeginAnew();
    void OnHookTouchedWater();
    int PointAt(float x) const;    // of the world
    float Spacing() const;
};
