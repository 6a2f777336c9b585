#include "input/Input.h"
#include "resources/Device.h"
#include "text/Label.h"
#include "ui/Canvas.h"
#include "ui/BasicControls.h"

DESCRIBE(InputField, Selectable, text, limit, lineLimit, contentType, caretWidth, label, (hint), (onChange), (onEndEdit),
    (onSubmit), Activate);

/// Draws the caret, the selected part and the line under what an input method composes.
struct CaretMark : Graphic {
    CaretMark() { raycast = false; }
    struct Bar {
        Rect place;
        Color color;
        bool operator==(const Bar&) const = default;
    };
    void Draw(DrawList& list, const Brush& brush) override {
        for (auto& bar : bars) {
            Brush own = brush;
            own.color = bar.color * brush.color;
            list.Add(own, bar.place);
        }
    }
    void Set(std::vector<Bar> next) {
        if (next == bars) return;
        bars = std::move(next);
        SetDirty();
    }
    std::vector<Bar> bars;
};

constexpr Color Selected{0.137f, 0.435f, 0.471f, 0.25f};
constexpr float BlinkTime = 0.55f;

bool InputField::Hears(PointerKind kind) const {
    switch (kind) {
    case PointerKind::Click:
    case PointerKind::Select:
    case PointerKind::Deselect: return true;
    case PointerKind::Drag: return isFocused;    // else a list around it may be pulled
    default: return Selectable::Hears(kind);
    }
}

void InputField::Awake() {
    characters = ToCharacters(text);
    caret = anchor = int(characters.size());
    if (label) {
        label->richText = false;
        label->shrink = false;
        label->wraps = !IsOneLine();
        label->isWritten = true;
        if (!IsOneLine()) label->place = TextPlace::Top;
        auto window = GetOrAdd<Mask>();
        window->inset = 20;
        auto object = New<Entity>("caret", entity);
        object->layer = entity->layer;
        object->SetFirst();    // under the letters
        mark = object->AddComponent<CaretMark>();
    }
    Show();
}

// ---- the text

void InputField::SetWithoutNotice(const string& value) {
    text = value;
    characters = ToCharacters(value);
    composing.clear();
    caret = anchor = int(characters.size());
    Show();
}
void InputField::Text(const string& value) {
    if (value == text) return;
    SetWithoutNotice(value);
    onChange(text);
}

void InputField::Change(std::u32string next) {
    characters = std::move(next);
    const string now = FromCharacters(characters);
    blinkStart = Frame::unscaledTime;
    if (now == text) return Show();
    text = now;
    Show();
    onChange(text);
}

void InputField::Erase(int from, int to) {
    if (from == to) return;
    auto next = characters;
    next.erase(size_t(from), size_t(to - from));
    caret = anchor = from;
    Change(std::move(next));
}

void InputField::Insert(const string& typed) {
    auto next = characters;
    int place = std::min(caret, anchor);
    next.erase(size_t(place), size_t(std::abs(caret - anchor)));
    for (char32_t one : ToCharacters(typed)) {
        if (one == '\r') continue;
        if (one == '\n' && (IsOneLine() || (lineLimit > 0 && std::count(next.begin(), next.end(), U'\n') + 1 >= lineLimit)))
            continue;
        if ((one < ' ' && one != '\n') || one == 0x7F) continue;
        if (contentType == ContentType::Integer && !(one >= '0' && one <= '9') && !(one == '-' && place == 0)) continue;
        if (limit > 0 && Utf16Length(FromCharacters(next)) + (one > 0xFFFF ? 2 : 1) > limit) break;
        if (validator) one = validator(FromCharacters(next), place, one);
        if (one == 0) continue;
        next.insert(next.begin() + place++, one);
    }
    caret = anchor = place;
    Change(std::move(next));
}

void InputField::Show() {
    if (!label) return;
    std::u32string shown = characters;
    shown.insert(size_t(std::min(caret, int(shown.size()))), composing);
    if (contentType == ContentType::Password) std::fill(shown.begin(), shown.end(), U'●');
    label->text = FromCharacters(shown);
    if (hint) hint->Enabled(shown.empty());
}

// ---- the keyboard

void InputField::Activate() {
    if (IsInteractable()) EventSystem::Select(entity);
}
void InputField::Deactivate() {
    if (EventSystem::Selected() == entity) EventSystem::Select(nullptr);
}
void InputField::OnSelect(Ref<PointerEvent>) {
    if (!IsInteractable()) return;
    isFocused = true;
    blinkStart = Frame::unscaledTime;
    ShowCaret();
}
void InputField::OnDeselect(Ref<PointerEvent>) {
    Take({.kind = InputKind::TextEditing, .isLost = true});    // he sees it there, and presses "send"
    if (!std::exchange(isFocused, false)) return;
    anchor = caret;
    Input::TextArea(std::nullopt);
    Show();
    if (mark) mark->Set({});
    onEndEdit(text);
}
void InputField::OnDisable() {
    Selectable::OnDisable();
    Deactivate();
    if (isFocused) OnDeselect(nullptr);
}

void InputField::MoveCaret(int position, bool keepsAnchor) {
    caret = std::clamp(position, 0, int(characters.size()));
    if (!keepsAnchor) anchor = caret;
    blinkStart = Frame::unscaledTime;
}
void InputField::Caret(int position) { MoveCaret(position, false); }

void InputField::Take(const InputEvent& event) {
    if (!isFocused) return;
    if (event.kind == InputKind::TextEditing && event.isLost) {
        if (composing.empty()) return;
        Input::LeaveComposing();
        if (std::ranges::max(composing) < 0x300)    // Latin letters alone are syllables: nobody has typed the blanks between them
            std::erase(composing, U' ');
        Insert(FromCharacters(std::exchange(composing, {})));
    } else if (event.kind == InputKind::TextEditing) {
        if (composing.empty() && caret != anchor && !event.text.empty()) Erase(std::min(caret, anchor), std::max(caret, anchor));
        composing = ToCharacters(event.text);
        Show();
    } else if (event.kind == InputKind::Text) {
        composing.clear();
        Insert(event.text);
    } else if (event.kind == InputKind::KeyDown && composing.empty()) TakeKey(event);
}

/// The fields that a finger could choose now, in the order of their window, and round again.
static void ChooseNext(const InputField* field, int way) {
    const auto fields = FindAllInScene<InputField>().Where([&](auto& other) {
        const auto corners = other->entity->rect->WorldCorners();
        return other == field || (other->IsInteractable() &&
                                     EventSystem::ReceiverOf(UIRaycast::First(Vector2(corners[0] + corners[2]) * 0.5f).object,
                                         PointerKind::Select) == other->entity);
    });
    const int place = fields.FindIndex([&](auto& other) { return other == field; }), count = fields.Count();
    fields[(place + way + count) % count]->Activate();
}

void InputField::TakeKey(const InputEvent& event) {
    const bool isShift = event.isShift;
    const int low = std::min(caret, anchor), high = std::max(caret, anchor), end = int(characters.size());
    auto chosen = [&] { return FromCharacters(std::u32string_view(characters).substr(size_t(low), size_t(high - low))); };
    if (event.isControl) {
        const bool isOpen = contentType != ContentType::Password;
        if (event.key == Key::A) {
            anchor = 0;
            caret = end;
        } else if ((event.key == Key::C || event.key == Key::X) && low < high && isOpen) {
            Device::Clipboard(chosen());
            if (event.key == Key::X) Erase(low, high);
        } else if (event.key == Key::V) Insert(Device::Clipboard());
        return;
    }
    switch (event.key) {
    case Key::Backspace: return low < high ? Erase(low, high) : caret > 0 ? Erase(caret - 1, caret) : void();
    case Key::Delete: return low < high ? Erase(low, high) : caret < end ? Erase(caret, caret + 1) : void();
    case Key::Left: return MoveCaret(low < high && !isShift ? low : caret - 1, isShift);
    case Key::Right: return MoveCaret(low < high && !isShift ? high : caret + 1, isShift);
    case Key::Home: return MoveCaret(0, isShift);
    case Key::End: return MoveCaret(end, isShift);
    case Key::Up:
    case Key::Down: {
        if (IsOneLine() || !label) return;
        const Rect box = CaretBox(caret);
        const Matrix4 matrix = label->entity->Matrix();
        const float way = label->size * label->lineHeight * (event.key == Key::Up ? 1.0f : -1.0f);
        return MoveCaret(PlaceAt(Vector2(matrix * Vector4(box.x, box.Center().y + way, 0, 1))), isShift);
    }
    case Key::Return:
    case Key::PadEnter:
        if (!IsOneLine()) return Insert("\n");
        onSubmit(text);
        return Deactivate();
    case Key::Tab: return ChooseNext(this, isShift ? -1 : 1);
    case Key::Escape: return Deactivate();
    default: return;
    }
}

// ---- finger and caret

void InputField::OnPointerDown(Ref<PointerEvent> event) {
    Selectable::OnPointerDown(event);
    if (event->button == 0 && isFocused && composing.empty()) MoveCaret(PlaceAt(event->position), false);
}
void InputField::OnPointerClick(Ref<PointerEvent> event) {
    if (event->button == 0) Activate();
}
void InputField::OnDrag(Ref<PointerEvent> event) {
    if (isFocused && event->button == 0 && composing.empty()) MoveCaret(PlaceAt(event->position), true);
}

Rect InputField::CaretBox(int position) {
    auto& all = label->Characters();
    const float size = label->size;
    if (all.IsEmpty()) {
        const Rect rect = label->LocalRect();
        const float middle =
            label->place == TextPlace::Top ? rect.y + rect.height - size * label->lineHeight / 2 : rect.Center().y;
        const float x = label->align == TextAlign::Middle  ? rect.Center().x
                        : label->align == TextAlign::Right ? rect.x + rect.width
                                                           : rect.x;
        return {x, middle - size / 2, 0, size};
    }
    const bool isAfter = position >= all.Count();
    auto& one = all[isAfter ? all.Count() - 1 : position];
    if (isAfter && one.code == '\n') return {label->LocalRect().x, one.bottomLeft.y - size * label->lineHeight, 0, size};
    return {isAfter ? one.bottomRight.x : one.bottomLeft.x, one.bottomLeft.y, 0, one.topLeft.y - one.bottomLeft.y};
}

int InputField::PlaceAt(Vector2 screenPoint) {
    const auto point = label ? RectTool::ToLocal(label->Rectangle(), screenPoint) : std::nullopt;
    if (!point) return caret;
    auto& all = label->Characters();
    int best = 0;
    float nearest = 1e30f;
    for (int i = 0; i <= all.Count(); ++i) {
        const Rect box = CaretBox(i);
        const float away = std::abs(box.Center().y - point->y) * 1000 + std::abs(box.x - point->x);    // the line first
        if (away < nearest) nearest = away, best = i;
    }
    return best;
}

void InputField::ShowCaret() {
    if (!label || !mark) return;
    auto& rect = *label->Rectangle();
    if (IsOneLine()) {    // a long text slides so that the caret stays in sight
        const float room = rect.Size().x, x = CaretBox(caret + int(composing.size())).x - rect.Rect().x;
        const float width = label->PreferredSize().x;
        float next = std::clamp(shift, std::max(0.0f, x - room + caretWidth), std::max(0.0f, x));
        next = std::min(next, std::max(0.0f, width + caretWidth - room));
        if (!isFocused) next = 0;
        if (next != shift) {
            rect.AnchoredPosition(rect.AnchoredPosition() - Vector2(next - shift, 0));
            shift = next;
        }
    }
    auto& place = *mark->Rectangle();
    if (!(place.Place() == rect.Place())) place.Place(rect.Place());
    if (!isFocused) return;
    std::vector<CaretMark::Bar> bars;
    const int low = std::min(caret, anchor), high = std::max(caret, anchor);
    auto& all = label->Characters();
    for (int i = low; i < high && i < all.Count(); ++i)
        bars.push_back({{all[i].bottomLeft.x, all[i].bottomLeft.y, all[i].bottomRight.x - all[i].bottomLeft.x,
                            all[i].topLeft.y - all[i].bottomLeft.y},
            Selected});
    for (int i = caret; i < caret + int(composing.size()) && i < all.Count(); ++i)
        bars.push_back(
            {{all[i].bottomLeft.x, all[i].bottomLeft.y - 2, all[i].bottomRight.x - all[i].bottomLeft.x, 2}, label->color});
    const Rect box = CaretBox(caret + int(composing.size()));
    if (std::fmod(Frame::unscaledTime - blinkStart, 2 * BlinkTime) < BlinkTime)
        bars.push_back({{box.x, box.y, caretWidth, box.height}, label->color});
    mark->Set(std::move(bars));
    const Matrix4 matrix = label->entity->Matrix();
    const Vector2 at(matrix * Vector4(box.x, box.y, 0, 1)), top(matrix * Vector4(box.x, box.y + box.height, 0, 1));
    Input::TextArea(Rect{at.x, at.y, std::max(1.0f, caretWidth), top.y - at.y});
}

void InputField::LateUpdate() {
    Selectable::LateUpdate();
    if (label && composing.empty() && contentType != ContentType::Password && label->text != text) Show();
    if (isFocused || shift != 0) ShowCaret();
}
