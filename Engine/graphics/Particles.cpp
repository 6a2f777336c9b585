/*
 * Moves many small pictures and draws each as a turned rectangle. Play starts a round, LateUpdate
 * calls Simulate once a frame, and that moves the living, removes the finished and lets Add make
 * new ones; Draw only reads the result. All chance comes from `dice`, so the order of rolls in Add
 * decides how a seeded system looks. Positions are in the world or in the object's own space,
 * depending on staysInWorld, and Add and Draw have to agree on that.
 */
#include "graphics/Particles.h"
#include "core/Whim.h"
#include "graphics/Camera.h"

DESCRIBE(Between, void, from, to);
DESCRIBE(ParticleSystem, Renderer, (playsOnAwake), (isLooping), (emitting), (duration), (delay), (rate), (burst), (maxCount),
    (seed), (sprites), (lifetime), (speed), (startSize), (rotation), (spin), (startColor), (startColor2), (gravity), (drag),
    (force), (sizeOverLife), (colorOverLife), (shape), (shapePosition), (shapeScale), (angle), (staysInWorld), (facing),
    (killPlane), (ceiling), Play, Stop, Clear, Emit);

Curve ParticleSystem::Constant() {
    Curve curve;
    curve.keys = {{0, 1, 0, 0}};
    return curve;
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    // A fixed seed is set only while the state is 1; a system enabled again after some rolls goes
    // on with its numbers instead of repeating them.
    if (seed == 0) {
        const Whim whim;
        dice.state = Dice::Next();
    } else if (dice.state == 1) dice.state = seed;
    if (playsOnAwake) Play();
}
void ParticleSystem::OnDisable() {
    isPlaying = false;
    particles.clear();
    Renderer::OnDisable();
}

// Does nothing during a round. Once its time is over a new one begins, even if particles of the
// last still fly; those stay.
void ParticleSystem::Play() {
    if (isPlaying && age < delay + duration) return;
    isPlaying = true;
    hasBurst = false;
    age = debt = 0;
    if (delay <= 0) Simulate(0);    // who asks in this frame finds some alive
}
void ParticleSystem::Stop(bool alsoClears) {
    isPlaying = false;
    if (alsoClears) Clear();
}
void ParticleSystem::Clear() {
    particles.clear();
    Redraw();
}
// Works without Play as well. A place that mayBegin refuses uses up its turn, so fewer than
// `count` may appear.
void ParticleSystem::Emit(int count) {
    for (int i = 0; i < count && LiveCount() < maxCount; ++i) Add();
    Redraw();
}

void ParticleSystem::Add() {
    Particle one{};
    Vector3 way{0, 1, 0};
    switch (shape) {
    case ParticleShape::Point: break;
    case ParticleShape::Box:
        one.position = Vector3(dice.Roll(-0.5f, 0.5f), dice.Roll(-0.5f, 0.5f), dice.Roll(-0.5f, 0.5f)) * shapeScale;
        break;
    case ParticleShape::Circle: {
        // The root spreads them evenly over the disc: a roll of 0.25 gives half the radius, which
        // encloses a quarter of the area.
        const float turn = dice.Roll(0.0f, 6.2832f);
        way = {std::cos(turn), std::sin(turn), 0};
        one.position = way * (shapeScale.x * std::sqrt(dice.Roll(0.0f, 1.0f)));
        break;
    }
    case ParticleShape::Cone: {
        // Leans away from the y axis by at most `angle` degrees. The start lies out on the same
        // side, at 25 degrees up to 0.42 of the radius.
        const float turn = dice.Roll(0.0f, 6.2832f), lean = glm::radians(angle) * std::sqrt(dice.Roll(0.0f, 1.0f));
        way = {std::sin(lean) * std::cos(turn), std::cos(lean), std::sin(lean) * std::sin(turn)};
        one.position = Vector3(way.x, 0, way.z) * shapeScale.x;
        break;
    }
    }
    one.position += shapePosition;
    one.velocity = way * speed.Pick(dice);
    if (staysInWorld) {
        const Matrix4 place = entity->Matrix();
        // With 1 as the fourth number the position is moved along with the object; with 0 the
        // velocity is only turned and scaled.
        one.position = Vector3(place * Vector4(one.position, 1));
        one.velocity = Vector3(place * Vector4(one.velocity, 0));
    }
    // Never 0, as Draw divides the age by it.
    one.life = std::max(lifetime.Pick(dice), 0.01f);
    one.size = startSize.Pick(dice);
    one.rotation = rotation.Pick(dice);
    one.spin = spin.Pick(dice);
    const float share = dice.Roll(0.0f, 1.0f);
    // One share for all channels keeps the mixture on the line between both colours. A second
    // colour left at its default means there is none.
    one.color = startColor2 == Color() ? startColor : startColor + (startColor2 - startColor) * share;
    one.sprite = sprites.IsEmpty() ? -1 : dice.Roll(0, sprites.Count());
    if (!mayBegin || mayBegin(one.position, one.size)) particles.push_back(one);
}

void ParticleSystem::Simulate(float seconds) {
    const Vector3 pull = force + Vector3(0, -gravity * 9.81f, 0);
    constexpr float Endless = std::numeric_limits<float>::infinity();
    // Drag 2 over 0.1 seconds leaves 0.8 of the speed. The limit of 0 makes strong drag stop a
    // particle rather than throw it back.
    const float slow = std::max(0.0f, 1 - drag * seconds), floor = killPlane ? killPlane->Position().y : -Endless,
                top = ceiling ? ceiling->Position().y : Endless;
    for (auto& one : particles) {
        one.age += seconds;
        one.velocity = (one.velocity + pull * seconds) * slow;
        one.position += one.velocity * seconds;
        one.rotation += one.spin * seconds;
    }
    std::erase_if(particles, [&](auto& one) { return one.age >= one.life || one.position.y < floor || one.position.y > top; });
    if (isPlaying) {
        age += seconds;
        if (isLooping && age >= delay + duration) {
            // The delay counts only before the first round: with delay 1 and duration 2, an age of
            // 3.1 becomes 1.1. The lower limit avoids a remainder by 0.
            age = delay + std::fmod(age - delay, std::max(duration, 0.01f));
            hasBurst = false;
        }
        if (age >= delay && age <= delay + duration && emitting) {
            if (!std::exchange(hasBurst, true))
                for (int i = 0; i < burst && LiveCount() < maxCount; ++i) Add();
            // Fractions are carried over: a rate of 10 at 60 frames a second adds 1/6 each time,
            // one particle every sixth frame.
            debt += rate.Pick(dice) * seconds;
            // The debt is paid even when all places are taken, so that no flood follows once some
            // are free.
            for (; debt >= 1; --debt)
                if (LiveCount() < maxCount) Add();
        }
        if (!isLooping && age > delay + duration && particles.empty()) isPlaying = false;
    }
    Redraw();
}

void ParticleSystem::LateUpdate() {
    if (isPlaying || !particles.empty()) Simulate(Frame::deltaTime);
}

void ParticleSystem::Draw(DrawList& list, const Brush& brush) {
    // The axes of each picture before its own turn. Standing leans by 30 degrees, Lying is flat on
    // the ground, and without a main camera these defaults stay.
    Vector3 right{1, 0, 0}, up{0, 1, 0};
    if (isInInterface) {
    } else if (facing == ParticleFacing::Standing) up = {0, 0.8660254f, 0.5f};
    else if (facing == ParticleFacing::Lying) up = {0, 0, 1};
    else if (facing == ParticleFacing::Camera) {
        if (auto camera = Camera::Main()) {
            const Matrix4 turn = TurnOf(camera->entity->Rotation());
            right = Vector3(turn[0]);
            up = Vector3(turn[1]);
        }
    } else {
        // The tiny addition keeps an axis scaled to 0 from being divided by its length of 0.
        right = glm::normalize(Vector3(brush.matrix[0]) + Vector3(1e-9f, 0, 0));
        up = glm::normalize(Vector3(brush.matrix[1]) + Vector3(0, 1e-9f, 0));
    }
    // In a window particles that stay where they are stay on the screen: the world's unit is a pixel there
    const float unit = isInInterface ? glm::length(Vector3(brush.matrix[0])) : 1;
    Brush own = brush;
    for (auto& one : particles) {
        const float share = one.age / one.life, size = one.size * unit * sizeOverLife.Evaluate(share),
                    turn = glm::radians(one.rotation);
        if (size <= 0) continue;
        const Vector3 place = staysInWorld ? one.position : Vector3(brush.matrix * Vector4(one.position, 1));
        own.color = brush.color * one.color * colorOverLife.Evaluate(share);
        // Columns: the turned right and up, scaled, then the normal and the place. At 90 degrees
        // the first is `up` and the second is minus `right`.
        own.matrix = Matrix4(Vector4((right * std::cos(turn) + up * std::sin(turn)) * size, 0),
            Vector4((up * std::cos(turn) - right * std::sin(turn)) * size, 0), Vector4(glm::cross(right, up), 0),
            Vector4(place, 1));
        // The list may have become shorter since the particle was made.
        const auto sprite = one.sprite >= 0 && one.sprite < sprites.Count() ? sprites[one.sprite] : nullptr;
        float wide = 1, high = 1;
        if (sprite) {    // the size counts for its longer side
            // A sprite of 64 x 32 becomes 1 x 0.5, centred on the particle.
            const float longer = std::max(sprite->size.x, sprite->size.y);
            wide = sprite->size.x / longer, high = sprite->size.y / longer;
            own.pixels = isInInterface ? size : Sprite::SceneScale() * longer;
        }
        list.Add(own, sprite, {-wide / 2, -high / 2, wide, high});
    }
}
