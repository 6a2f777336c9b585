#pragma once
#include "graphics/Renderer.h"

/// Two numbers, or one: each particle gets one between them. Templates write "2" or "1 3".
struct Between {
    float from = 0, to = 0;
    Between() = default;
    Between(float value) : from(value), to(value) {}
    Between(float from, float to) : from(from), to(to) {}
    float Pick(Dice& dice) const { return from == to ? from : dice.Roll(from, to); }
    bool operator==(const Between&) const = default;
};

ENUM(ParticleShape, Point, Box, Circle, Cone);
ENUM(ParticleFacing, Camera, Standing, Lying, Flat);    // Flat: in the object's own plane, as in windows

/// Many small pictures that fly: confetti, sparks, leaves, splashes. It begins with its object unless told otherwise.
struct ParticleSystem : Renderer {
    void OnEnable() override;
    void OnDisable() override;
    void Draw(DrawList& list, const Brush& brush) override;
    void LateUpdate() override;
    bool HasFace() const override { return facing == ParticleFacing::Lying || facing == ParticleFacing::Flat; }

    void Play();
    void Stop(bool alsoClears = false);    // no new ones; those that fly end their way
    void Clear();
    void Emit(int count);
    void Simulate(float seconds);
    bool IsPlaying() const { return isPlaying; }
    bool IsEmitting() const { return isPlaying && emitting && age < delay + duration + 1e-4f; }
    int LiveCount() const { return int(particles.size()); }
    bool IsAlive() const { return isPlaying || LiveCount() > 0; }

    // When
    bool playsOnAwake = true, isLooping = false, emitting = true;
    float duration = 1, delay = 0;
    Between rate = 10;    // new ones a second
    int burst = 0;        // at once, at the start of each round
    int maxCount = 200;
    int seed = 0;    // chance of its own; 0: of the game's. For what players set off all the time
    // Each one
    List<Ref<Sprite>> sprites;    // one of them by chance
    Between lifetime = 1, speed = 1, startSize = 0.3f, rotation = 0, spin = 0;
    Color startColor, startColor2;    // any mixture of the two
    float gravity = 0, drag = 0;
    Vector3 force{0};
    Curve sizeOverLife = Constant();    // times the start size
    Gradient colorOverLife;
    // Where
    ParticleShape shape = ParticleShape::Point;
    Vector3 shapePosition{0}, shapeScale{1};    // Circle and Cone: x is the radius
    float angle = 25;                           // of a cone, around the object's y axis
    bool staysInWorld = true;                   // false: they move with the object
    ParticleFacing facing = ParticleFacing::Camera;
    std::function<bool(Vector3 place, float size)> mayBegin;    // none: everywhere
    Ref<Entity> killPlane, ceiling;                             // what falls below the one or rises above the other ends

private:
    static Curve Constant();
    struct Particle {
        Vector3 position, velocity;
        Color color;
        float age, life, size, rotation, spin;
        int sprite;
    };
    void Add();
    std::vector<Particle> particles;
    Dice dice;
    float age = 0, debt = 0;
    bool isPlaying = false, hasBurst = false;
};
