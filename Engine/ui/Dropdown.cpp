/*
 * Keeps one chosen index into a list of texts and shows it in a label. While open, it owns a list
 * of buttons built anew each time under its own entity, and closing destroys that list. A press on
 * an entry goes through Pick, which closes the list and then sets the value. Changes of value end
 * in SetWithoutNotice, which clamps and redraws; only Value tells the listeners.
 */
#include "text/Label.h"
#include "ui/BasicControls.h"

DESCRIBE(Dropdown, Selectable, options, value, (label), (item), (onChange), Open, Close);

bool Dropdown::Hears(PointerKind kind) const {
    return kind == PointerKind::Click || kind == PointerKind::Submit || kind == PointerKind::Cancel ||
           kind == PointerKind::Select || kind == PointerKind::Deselect || Selectable::Hears(kind);
}
void Dropdown::Awake() {
    // The item is a pattern to copy: it stays switched off, and Open switches on each copy.
    if (item) item->SetActive(false);
    Show();
}
void Dropdown::OnDisable() {
    Selectable::OnDisable();
    Close();
}
void Dropdown::OnPointerClick(Ref<PointerEvent> event) {
    if (event->button != 0 || !IsInteractable()) return;
    if (IsOpen()) Close();
    else Open();
}
void Dropdown::OnDeselect(Ref<PointerEvent>) { Close(); }    // a press elsewhere

void Dropdown::Options(const List<string>& texts) {
    options = texts;
    // Without options the range shrinks to 0..0, so value becomes 0 and Show writes an empty text.
    value = std::clamp(value, 0, std::max(0, options.Count() - 1));
    Show();
}
void Dropdown::SetWithoutNotice(int next) {
    value = std::clamp(next, 0, std::max(0, options.Count() - 1));
    Show();
}
void Dropdown::Value(int next) {
    const int before = value;
    SetWithoutNotice(next);
    // Compared after clamping: with three options and value 2, Value(9) ends at 2 again and nobody
    // is told.
    if (value != before) onChange(value);
}
void Dropdown::Show() {
    auto shown = label ? label : FindComponent<SdfText>(true);
    if (shown) shown->text = value >= 0 && value < options.Count() ? options[value] : "";
}

static Ref<Entity> PlainItem(const Ref<Entity>& parent) {
    auto made = New<Entity>("item", parent);
    made->layer = Scene::LayerOf("UI");
    made->AddComponent<Image>()->sprite = Load<Sprite>("skin/row");
    auto place = made->AddComponent<LayoutItem>();
    place->height = 96;
    auto text = New<Entity>("label", made)->AddComponent<SdfText>();
    text->color = *Color::Parse("#4B3347");
    text->raycast = false;
    text->shrink = true;
    auto rect = RectTransform::Of(text->entity);
    rect->Fill();
    rect->OffsetMin({24, 0});
    rect->OffsetMax({-24, 0});
    return made;
}

void Dropdown::Open() {
    if (IsOpen() || options.IsEmpty()) return;
    constexpr float Gap = 8, Most = 5.5f;    // entries in sight: the cut one shows that more follow
    list = New<Entity>("DropdownList", entity);
    list->layer = Scene::LayerOf("UI");
    auto frame = RectTransform::Of(list);
    auto canvas = list->AddComponent<Canvas>();
    canvas->overrideSorting = true;
    canvas->order = 30000;
    list->AddComponent<Image>()->sprite = Load<Sprite>("skin/card");
    auto window = New<Entity>("view", list);
    auto page = New<Entity>("parent", window);
    auto view = RectTransform::Of(window), content = RectTransform::Of(page);
    view->Fill();
    view->OffsetMin({12, 3});
    view->OffsetMax({-12, -3});
    window->AddComponent<Mask>();
    // Anchor and pivot lie at the top edge, so the content grows downwards when the Fitter sets
    // its height.
    content->Place({.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .anchoredPosition = {0, -9}});
    auto column = page->AddComponent<Layout>();
    column->kind = LayoutKind::Column;
    column->spacing = Gap;
    page->AddComponent<Fitter>()->height = true;
    float height = 0;
    for (int i = 0; i < options.Count(); ++i) {
        auto entry = item ? Instantiate(item, page) : PlainItem(page);
        entry->SetActive(true);
        if (auto text = entry->FindComponent<SdfText>(true)) text->text = options[i];
        entry->GetOrAdd<Button>()->onClick += {this, [this, i] { Pick(i); }};
        height = RectTransform::Of(entry)->Size().y;
        // The layout is only rebuilt at the end, so a height asked for by the LayoutItem counts
        // before the present size. The last entry stands for all rows.
        if (auto own = entry->GetComponent<LayoutItem>(); own && own->height > 0) height = own->height;
    }
    auto scroll = list->AddComponent<ScrollView>();
    scroll->viewport = view;
    scroll->content = content;
    scroll->Awake();    // now it knows its content
    // The last gap is taken off, and 24 is the margin around the rows. With plain rows of 96,
    // three options give 3 * 104 - 8 + 24 = 328, and ten are cut at 5.5 rows, 588.
    const float high = std::min(float(options.Count()), Most) * (height + Gap) - Gap + 24;
    // Pixels divided by the scale give units, to compare with high: a corner at 300 pixels and a
    // factor of 0.5 leave 600 units below.
    const float below = entity->rect->WorldCorners()[0].y / std::max(0.01f, canvas->ScaleFactor());
    const bool opensUp = below < high + 8;    // no room below
    frame->Place({.anchorMin = {0, opensUp ? 1.0f : 0.0f},
        .anchorMax = {1, opensUp ? 1.0f : 0.0f},
        .pivot = {0.5f, opensUp ? 0.0f : 1.0f},
        .anchoredPosition = {0, opensUp ? 8.0f : -8.0f},
        .sizeDelta = {0, high}});
    LayoutTool::Rebuild(list);
    // Being selected is what lets a press elsewhere close the list through OnDeselect.
    EventSystem::Select(entity);
}

void Dropdown::Close() {
    // The member is emptied before Destroy, so a second Close on the way finds nothing to do.
    if (auto open = std::exchange(list, nullptr)) open->Destroy();
}

void Dropdown::Pick(int index) {
    Close();
    Value(index);
}
