/*
 * Simulates a rope by Verlet integration. The points of a line become particles, neighbours are
 * joined by sticks, and each fixed step moves the particles and then pulls the sticks back towards
 * their length. The late update writes the particles back into the same line.
 */
#include "devtools/workbench/Cable.h"
#include "graphics/Camera.h"
#include "graphics/Lines.h"
#include "input/Input.h"

DESCRIBE(Cable, BaseObject, gravity, stiffness, startPointLock, endPointLock, isHair, (cam));

void Cable::OnStart() {
    BaseObject::OnStart();
    Initialization();
}
void Cable::Initialization() {
    lineRenderer = GetComponent<LineRenderer>();
    for (auto& point : lineRenderer->points) particles.Add({Vector2(point), Vector2(point)});
    for (int i = 0; i + 1 < particles.Count(); ++i)
        sticks.Add({i, i + 1, glm::distance(particles[i].position, particles[i + 1].position)});
    if (particles.IsEmpty()) return;
    particles.First().locked = startPointLock || isHair;
    if (endPointLock) particles.Last().locked = true;
}

void Cable::Simulation() {
    for (auto& one : particles) {
        if (one.locked) continue;
        // No speed is stored: it is the way covered since the last step, and the exchange keeps
        // the present position as the next old one.
        const Vector2 way = one.position - std::exchange(one.oldPosition, one.position);
        one.position += way + Vector2(0, -gravity * Frame::FixedStep * Frame::FixedStep);
    }
    for (int round = 0; round < stiffness; ++round)
        for (auto& stick : sticks) {
            auto &a = particles[stick.particleA], &b = particles[stick.particleB];
            const Vector2 way = b.position - a.position;
            const float distance = glm::length(way);
            if (distance == 0) continue;    // no way to push them
            // Each end takes half the error. A stick of length 1 stretched to 3 gives a third of
            // the way, so both ends move by 1.
            const Vector2 half = way * ((distance - stick.length) / distance * 0.5f);
            if (!a.locked) a.position += half;
            if (!b.locked) b.position -= half;
        }
    if (!isHair || particles.IsEmpty()) return;
    const Vector3 finger = cam ? cam->ScreenToWorld(Vector3(Input::MousePosition(), 0)) : Vector3(Input::MousePosition(), 0);
    particles.First().position = Vector2(lineRenderer->isWorld ? finger : entity->ToLocal(finger));
}
void Cable::Rendering() {
    lineRenderer->points = particles.Select([](auto& one) { return Vector3(one.position, 0); });
}
