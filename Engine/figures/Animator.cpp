/*
 * Reads .anim texts into states and plays one state at a time on the parts of an object. Play
 * picks the state, looks up a part for each of its lines and shows the first pose; Update then
 * moves the time on, shows the values and runs the calls that came due. `parts` runs beside the
 * lines of the current state, so the two must change together. A called method may start another
 * state, replace `states` or switch the animator off, and Update has to be ready for that after
 * every call.
 */
#include "figures/Animator.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "graphics/Renderer.h"

DESCRIBE(Animator, Component, (states), speed);

// A faulty line is noted and skipped, so that one error names them all by number. Empty lines
// count too, which keeps the numbers those of the file.
void AnimatorStates::Read(string_view text) {
    List<string> faults;
    int number = 0;
    for (auto& line : Split(text, "\n")) {
        ++number;
        try {
            const auto words = WordsOf(line);
            if (words.empty()) continue;
            if (words[0] != "state") {
                // Keys go to the state begun last, so a text can't start with them.
                if (states.empty()) throw Error("these keys belong to no state");
                states.back().Read(words);
                continue;
            }
            if (words.size() < 3) throw Error("a state needs a name and its seconds");
            State state;
            state.name = words[1];
            state.seconds = NumberOf(words[2]);
            state.loop = words.size() > 3 && words[3] == "loop";
            states.push_back(state);
        } catch (const std::exception& error) { faults.Add(Format("line {0}: {1}", number, error.what())); }
    }
    if (!faults.IsEmpty()) throw Error("{0}", Join(faults, "; "));
}
static const ResourceKind<AnimatorStates> files({".anim"}, [](const string& path, const string& file) {
    auto made = New<AnimatorStates>();
    made->path = path;
    made->Read(LoadText(path, ".anim").value_or(""));
    return made;
});

// Begins again from the start each time the animator is switched on.
void Animator::OnEnable() {
    if (states && !states->states.empty()) Play(states->states[0].name);
}

bool Animator::Play(const string& name, int, float start) {
    if (!states) return false;
    for (size_t i = 0; i < states->states.size(); ++i) {
        auto& state = states->states[i];
        if (state.name != name) continue;
        current = int(i);
        // The start is a share: 0.6 of a state of 2 seconds begins at 1.2.
        time = state.seconds * Clamp01(start);
        isNew = true;
        hasEnded = false;
        parts.clear();
        for (auto& line : state.lines) {
            const Ref<Entity> part = line.target == "." ? Ref<Entity>(entity) : entity->Find(line.target);
            // A missing part still gets its empty place in the list, or the lines after it would
            // move the wrong parts. Show skips it.
            if (!part) LogWarning("{0}.anim: {1} has no part {2}", states->path, entity->Path(), line.target);
            parts.push_back(part);
        }
        // Puts the parts in place at once, without waiting for Update. The calls are left to
        // Update.
        Show();
        return true;
    }
    return false;
}

const string& Animator::StateName() const {
    // A reference is returned, so the empty name has to outlive the call.
    static const string none;
    return current < 0 ? none : states->states[size_t(current)].name;
}

void Animator::Update() {
    if (current < 0 || hasEnded) return;
    // Holds the states while methods run, because `state` and its calls lie inside them and a
    // method may put others in.
    const Ref<AnimatorStates> kept = states;
    const auto& state = kept->states[size_t(current)];
    const int playing = current;
    // `from` itself is left out below, so a fresh state starts just before its time, and a call
    // exactly there still runs. Calls from before the start share stay silent.
    float from = std::exchange(isNew, false) ? std::nextafter(time, -1.0f) : time;
    time += Frame::deltaTime * speed;
    auto call = [&](float to) {    // what comes after `from`, up to `to`
        for (auto& call : state.calls) {
            if (call.time <= from || call.time > to) continue;
            Guard([&] {
                if (!CallByName(entity, call.name, call.argument))
                    LogWarning("{0}.anim calls {1}, which {2} has not", kept->path, call.name, entity->Path());
            });
            // `isNew` also shows that the same state was begun again. The remaining calls belong
            // to what was left, so they are dropped.
            if (current != playing || isNew || !IsActiveAndEnabled()) return false;    // it began another one
        }
        return true;
    };
    // Runs each round to its end. With 0.5 seconds and a time of 1.1 it goes round twice and
    // leaves 0.1. A loop of 0 seconds must stay out, as its time would never get smaller.
    while (state.loop && state.seconds > 0 && time >= state.seconds) {
        if (!call(state.seconds)) return;
        time -= state.seconds;
        // Lets a call at 0 run in every new round.
        from = -1e-5f;
    }
    hasEnded = !state.loop && time >= state.seconds;
    if (hasEnded) time = state.seconds;
    // Comes before the calls: a method sees the parts in place, and after it may have changed the
    // state nothing here reads the old one.
    Show();
    call(time);
}

void Animator::Show() {
    const auto& state = states->states[size_t(current)];
    for (size_t i = 0; i < state.lines.size(); ++i) {
        const Ref<Entity> part = parts[i];
        if (!part) continue;
        const auto& line = state.lines[i];
        // Picture lines have texts and no values, and At would reach into an empty list.
        const Vector4 value = line.keys.texts.empty() ? line.keys.At(time) : Vector4(0);
        const auto graphic = part->GetComponent<Graphic>();
        const auto renderer = part->GetComponent<SpriteRenderer>();
        switch (line.channel) {
        case Channel::Rotation: part->localRotation.z = value.x; break;
        case Channel::Position: part->localPosition = Vector3(value); break;
        case Channel::Scale: part->localScale = {value.x, value.y, part->localScale.z}; break;
        // Takes the last key that has come, without easing. With 0:1 0.5:0 0.8:1 the part is off
        // from 0.5 until 0.8.
        case Channel::Active: part->SetActive(line.keys.values[size_t(line.keys.IndexAt(time))].x > 0); break;
        case Channel::Color:
            if (graphic) graphic->color = {value.x, value.y, value.z, value.w};
            if (renderer) renderer->color = {value.x, value.y, value.z, value.w};
            break;
        case Channel::Alpha:
            // The first of these that the part has takes the alpha, the group before the graphic
            // and the renderer.
            if (auto group = part->GetComponent<CanvasGroup>()) group->alpha = value.x;
            else if (graphic) graphic->color.a = value.x;
            else if (renderer) renderer->alpha = value.x;
            break;
        case Channel::Picture: {
            const auto sprite = Load<Sprite>(line.keys.texts[size_t(line.keys.IndexAt(time))]);
            if (auto image = As<Image>(graphic)) image->sprite = sprite;
            if (renderer) renderer->sprite = sprite;
        }
        }
    }
}
