#pragma once
#include "ui/Canvas.h"
#include "ui/Events.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"

struct SdfText;

/// The base of all that can be pressed.
struct Selectable : Component, PointerHandler {
    bool Hears(PointerKind kind) const override;
    void OnPointerEnter(Ref<PointerEvent> event) override;
    void OnPointerExit(Ref<PointerEvent> event) override;
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnPointerUp(Ref<PointerEvent> event) override;
    void OnDisable() override;
    void LateUpdate() override;
    bool IsInteractable() const;       // its own switch, and the groups above
    Ref<Image> TargetImage() const;    // the one set, or that on its object

    bool interactable = true;
    bool transition = true;    // it shows hover, press and rest
    Ref<Image> target;
    Ref<Sprite> disabledSprite;    // none: skin/button_disabled for those buttons, else it pales

protected:
    bool isOver = false, isPressed = false;
private:
    void ShowRest(bool isResting);
    bool showsRest = false;
};

struct Button : Selectable {
    bool Hears(PointerKind kind) const override;
    void OnPointerClick(Ref<PointerEvent> event) override;
    void OnSubmit(Ref<PointerEvent> event) override { Click(); }
    void Click();    // as a player does: nothing while it is not interactable
    EventList<> onClick;
};

/// On or off. Its picture of the name "..._on" or "..._off" changes with it, and `mark` shows only while it is on.
struct Toggle : Selectable {
    bool Hears(PointerKind kind) const override;
    void Awake() override;
    void OnPointerClick(Ref<PointerEvent> event) override;
    void OnSubmit(Ref<PointerEvent> event) override;
    bool IsOn() const { return isOn; }
    void IsOn(bool value);    // tells onChange if it is new
    void SetWithoutNotice(bool value);
    EventList<bool> onChange;
    Ref<Entity> mark;
    bool isOn = false;    // for templates; code uses the functions
private:
    void Show();
};

struct Slider : Selectable {
    Slider() { transition = false; }
    bool Hears(PointerKind kind) const override;
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void LateUpdate() override;
    float Value() const { return value; }
    void Value(float next);    // clamped; tells onChange on every real change
    void SetWithoutNotice(float next);
    EventList<float> onChange;
    float minimum = 0, maximum = 1;
    float value = 0;    // for templates; code uses the functions
    bool wholeNumbers = false;
    Ref<Image> fill;    // cut at the value
    Ref<RectTransform> handle;
private:
    float Clamped(float next) const;
    void DragTo(const PointerEvent& event);
    float shownValue = -1e30f;
    float grip = 0;
};

struct ScrollView;

/// Shows and moves a position between 0 and 1: vertical ones have 1 at the top. While a list is over-pulled the value
/// leaves 0..1.
struct ScrollBar : Selectable {
    ScrollBar() { transition = false; }
    bool Hears(PointerKind kind) const override;
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void LateUpdate() override;
    bool IsPulled() const { return isPressed; }
    float Value() const { return value; }
    void Value(float next);
    void SetWithoutNotice(float next) { value = next; }
    EventList<float> onChange;
    float value = 1;    // for templates; code uses the functions
    float size = 1;     // of the handle, 0..1
    bool isHorizontal = false;
    Ref<RectTransform> handle;
private:
    friend struct ScrollView;
    void DragTo(const PointerEvent& event);
    Weak<ScrollView> view;    // moves first, then the others hear of it
    float grip = 0;
};

/// A window onto larger content, moved by finger, wheel and bars. It glides on, and can be pulled a little too far.
struct ScrollView : Component, PointerHandler {
    bool Hears(PointerKind kind) const override;
    void OnInitializePotentialDrag(Ref<PointerEvent> event) override;
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent> event) override;
    void OnScroll(Ref<PointerEvent> event) override;
    void Awake() override;
    void OnDisable() override;
    void LateUpdate() override;

    /// x: 1 is right, y: 1 is the top.
    Vector2 NormalizedPosition() const;
    void NormalizedPosition(Vector2 value);
    float VerticalPosition() const { return NormalizedPosition().y; }
    void VerticalPosition(float value);
    float HorizontalPosition() const { return NormalizedPosition().x; }
    void HorizontalPosition(float value);
    void StopMovement() { velocity = Vector2(0); }
    bool IsDragging() const { return bool(holder); }
    Ref<RectTransform> Viewport() const;
    Ref<ScrollBar> VerticalBar() const { return vertical ? bar : nullptr; }
    Ref<ScrollBar> HorizontalBar() const { return horizontalBar || vertical ? horizontalBar : bar; }

    Ref<RectTransform> viewport, content;
    Ref<ScrollBar> bar;    // the vertical one, or that of a list which only scrolls sideways
    Ref<ScrollBar> horizontalBar;
    bool vertical = true, horizontal = false;
    float sensitivity = 50;    // half the way that a notch of the wheel moves
    bool inertia = true;
    bool elastic = true;    // can be pulled too far
    EventList<Vector2> onChange;
    Vector2 velocity{0};

private:
    friend struct ScrollBar;
    Vector2 Scrolled() const;    // how far from its start
    Vector2 Range() const;       // how far it can go
    Vector2 ViewSize() const { return Viewport()->Size(); }
    void ScrollTo(Vector2 place);    // moves the content and tells
    void Tell();
    void TakeBar(const ScrollBar& from, float value);
    Vector2 margin{0};    // the content keeps it at both ends
    Vector2 grip{0}, dragged{0}, lastTold{-1e30f}, lastRange{-1}, wheelLeft{0};
    Ref<PointerEvent> holder;    // the finger that drags it, the last one that has begun to
};

/// A choice from a list that opens below it.
struct Dropdown : Selectable {
    bool Hears(PointerKind kind) const override;
    void Awake() override;
    void OnDisable() override;
    void OnPointerClick(Ref<PointerEvent> event) override;
    void OnSubmit(Ref<PointerEvent> event) override { Open(); }
    void OnCancel(Ref<PointerEvent> event) override { Close(); }
    void OnDeselect(Ref<PointerEvent> event) override;
    int Value() const { return value; }
    void Value(int next);
    void SetWithoutNotice(int next);
    void Options(const List<string>& texts);
    void Open();
    void Close();
    bool IsOpen() const { return bool(list); }
    EventList<int> onChange;
    List<string> options;
    int value = 0;         // for templates; code uses the functions
    Ref<SdfText> label;    // shows the choice
    Ref<Entity> item;      // what an entry looks like: a button with a text; none: a plain one
private:
    void Show();
    void Pick(int index);
    Ref<Entity> list;
};

ENUM(ContentType, Standard = 0, Password = 1, Integer = 2);

/// A field to type in.
struct InputField : Selectable {
    InputField() { transition = false; }
    bool Hears(PointerKind kind) const override;
    void Awake() override;
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnPointerClick(Ref<PointerEvent> event) override;
    void OnBeginDrag(Ref<PointerEvent> event) override {}
    void OnDrag(Ref<PointerEvent> event) override;
    void OnSelect(Ref<PointerEvent> event) override;
    void OnDeselect(Ref<PointerEvent> event) override;
    void OnDisable() override;
    void LateUpdate() override;

    const string& Text() const { return text; }
    void Text(const string& value);    // tells onChange if it is new
    void SetWithoutNotice(const string& value);
    void Activate();    // takes the keyboard
    void Deactivate();
    bool IsFocused() const { return isFocused; }
    bool IsComposing() const { return !composing.empty(); }
    void Take(const struct InputEvent& event);    // a key or a text, while it has the focus
    int Caret() const { return caret; }
    void Caret(int position);    // in characters

    /// Sees the text, the place and each typed character; gives the character to insert, or 0 to refuse it.
    Func<char32_t, string, int, char32_t> validator;
    EventList<string> onChange;
    EventList<string> onEndEdit;
    EventList<string> onSubmit;    // Return in a field of one line
    string text;                   // for templates; code uses the functions
    int limit = 0;                 // UTF-16 units; 0: none
    int lineLimit = 1;             // 0: any number of lines
    ContentType contentType = ContentType::Standard;
    float caretWidth = 3;
    Ref<SdfText> label;    // always holds the typed text
    Ref<SdfText> hint;     // shows while that is empty

private:
    friend struct CaretMark;
    void TakeKey(const struct InputEvent& event);
    void Insert(const string& typed);
    void Erase(int from, int to);
    void Change(std::u32string next);
    void MoveCaret(int position, bool keepsAnchor);
    bool IsOneLine() const { return lineLimit == 1; }
    void Show();
    void ShowCaret();
    int PlaceAt(Vector2 screenPoint);
    Rect CaretBox(int position);    // in the label's rectangle
    std::u32string characters;      // of the text
    std::u32string composing;       // by an input method, not yet part of the text
    int caret = 0, anchor = 0;      // the selection lies between them
    bool isFocused = false;
    double blinkStart = 0;
    float shift = 0;               // of a text longer than the field
    Ref<struct CaretMark> mark;    // draws caret and selection
};
