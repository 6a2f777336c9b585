/*
 * Measures three costs of the interface and sets a budget for each: showing characters not asked
 * for before, a frame in which nothing changes, and scrolling a long list against a short one. The
 * list benchmarks build a canvas and a list first, then time a loop that steps one frame and draws
 * it into a fresh DrawList. Show, hooked to the scroll bar's onChange, hands the six row objects
 * to the entries now in sight.
 */
#include "Tests/Budget.h"
#include "graphics/Screen.h"
#include "text/TextBlock.h"
#include "ui/CanvasPainter.h"
#include "ui/BasicControls.h"

namespace {

Ref<Entity> MakeCanvas() {
    Core::BeginFreshGame();
    Screen::SetSize(1920, 1080);
    auto root = New<Entity>("canvas");
    root->AddComponent<CanvasScaler>();
    root->AddComponent<Canvas>();
    return root;
}

/// A long list as players see it: rows with a picture and two texts. Only those in sight exist; they move where the
/// next one is needed.
struct LongList : Component {
    static constexpr float Row = 128;
    static constexpr int InSight = 6;
    void Show(float) {
        // At y = 300 the first entry is int(300 / 128) = 2, so entries 2 to 7 are shown. The clamp
        // stops at the last six entries; it needs a `count` of at least InSight.
        const int first = std::clamp(int(content->AnchoredPosition().y / Row), 0, count - InSight);
        if (first == shown) return;
        shown = first;
        for (int i = first; i < first + InSight; ++i) {
            // Six neighbours have six different remainders, so each object gets one entry. When
            // `first` goes from 3 to 4, object 3 moves from entry 3 to entry 9 and the others keep
            // theirs.
            auto& entry = entries[i % InSight];
            entry->rect->AnchoredPosition({0, -Row * float(i)});
            for (auto& text : entry->FindComponents<SdfText>()) text->text = Format("第{0}位好友", i);
        }
    }
    int count = 0, shown = -1;
    Ref<RectTransform> content;
    List<Ref<Entity>> entries;
};

Ref<LongList> MakeList(const Ref<Entity>& root, int count) {
    auto frame = New<Entity>("list", root);
    RectTransform::Of(frame)->Size({1500, 500});
    frame->AddComponent<Image>()->sprite = Load<Sprite>("skin/card");
    auto view = New<Entity>("view", frame), content = New<Entity>("parent", view);
    RectTransform::Of(view)->Fill();
    view->AddComponent<Mask>();
    // Hangs from the top edge, as wide as the view and as high as the whole list: 100 entries give
    // 12,800.
    RectTransform::Of(content)->Place(
        {.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .sizeDelta = {0, LongList::Row * float(count)}});
    auto list = frame->AddComponent<LongList>();
    list->count = count;
    list->content = content->rect;
    for (int i = 0; i < LongList::InSight; ++i) {
        auto entry = New<Entity>("entry", content);
        RectTransform::Of(entry)->Place(
            {.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .sizeDelta = {0, LongList::Row}});
        entry->AddComponent<Image>()->sprite = Load<Sprite>("skin/row");
        list->entries.Add(entry);
        for (float x : {-500.0f, 0.0f, 400.0f}) {
            auto part = New<Entity>("part", entry);
            RectTransform::Of(part)->AnchoredPosition({x, 0});
            if (x < 0) part->AddComponent<Image>()->sprite = Load<Sprite>("icons/gift");
            else part->AddComponent<SdfText>()->wraps = false;
        }
    }
    auto scroll = frame->AddComponent<ScrollView>();
    scroll->viewport = view->rect;
    scroll->content = content->rect;
    scroll->bar = New<Entity>("bar", frame)->AddComponent<ScrollBar>();
    scroll->bar->onChange += {Weak(list), &LongList::Show};
    // `shown` starts at -1, so this call gets past the early return and fills the rows.
    list->Show(1);
    // The first frame is run here, before the timed loops of the callers begin.
    Frame::Step();
    return list;
}

void Picture() {
    DrawList list;
    CanvasPainter::Draw(list);
    benchmark::DoNotOptimize(list.quads.data());
}

void Scroll(benchmark::State& state, int count) {
    auto list = MakeList(MakeCanvas(), count);
    float place = 0;
    for (auto _ : state) {
        // Steps of 7 bring a new row about every 18 frames. Wrapping at 9000 stays within the
        // 12,800 of the short list, so both lengths scroll over the same stretch.
        list->content->AnchoredPosition({0, place = std::fmod(place + 7, 9000.0f)});
        Frame::Step();
        Picture();
    }
    Core::BeginFreshGame();
}
void ScrollFew(benchmark::State& state) { Scroll(state, 100); }
void ScrollMany(benchmark::State& state) { Scroll(state, 10000); }
/// Nothing changes in a window with a list.
void Rest(benchmark::State& state) {
    MakeList(MakeCanvas(), 20);
    for (auto _ : state) {
        Frame::Step();
        Picture();
    }
    Core::BeginFreshGame();
}

/// Letters that nobody has seen yet: each round asks for other ones.
void NewLetters(benchmark::State& state) {
    Fonts::Find("regular", false);
    MakeCanvas()->AddComponent<Image>();
    static char32_t next = 0x4E00;    // it is called several times
    static float size = 32;
    for (auto _ : state) {
        std::u32string text;
        while (text.size() < 300) {
            text += next++;
            // The range holds 20,737 characters, enough for 69 full rounds of 300. Then it starts
            // again one size larger, so a pair of character and size does not come back.
            if (next > 0x9F00) next = 0x4E00, size += 1;
        }
        const auto shaped = Shape({.text = FromCharacters(text), .size = size});
        const auto block = Flow(shaped, {.width = 1200});
        DrawList list;
        DrawText(list, Brush(), shaped, block, {});
        benchmark::DoNotOptimize(list.quads.data());
        // The frame and the capture belong between two rounds and are kept out of the measured
        // time.
        state.PauseTiming();
        Frame::Step();
        Screen::Capture(0, 0, 8, 8);    // the device takes them, as after each frame
        state.ResumeTiming();
    }
}

const Budget letters{"300 Chinese characters shown for the first time", {.work = NewLetters, .seconds = 0.010}};
const Budget resting{"interface frame without a change", {.work = Rest, .seconds = 0.000015}};
const Budget scrolling{"a list of 10,000 entries scrolls as one of 100", {.work = ScrollMany, .rival = ScrollFew, .times = 0.5}};

}    // namespace
