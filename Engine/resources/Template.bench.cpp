/*
 * Measures how long a list window takes to open, against a budget of 1 ms for the first time and
 * 0.2 ms for each later time. The first case reads the text, builds the template and copies it;
 * the second only copies one that is ready. Taking the window down is not timed.
 */
#include "Tests/Budget.h"
#include "resources/Template.h"

/// A list window: about 100 objects, texts, pictures and buttons.
static string Window() {
    string rows;
    for (int i = 0; i < 11; ++i)
        rows += Format(R"(<row name="row{0}" gap="16"><picture sprite="icons/gift" size="96 96"/>
        <column grow="1"><heading name="title{0}" text="{0}"/><caption name="text{0}" text="小麦"/></column><button text="领取"/><round icon="gift"/></row>)",
            i);
    return "<ui><obj name=\"Window\"><Image sprite=\"skin/panel\"/><column left=\"40\" right=\"40\" top=\"88\" bottom=\"40\">" +
           rows + "</column></obj></ui>";
}

static void OpenFirst(benchmark::State& state) {
    const string xml = Window();
    Instantiate(TemplateFromText(xml))->DestroyNow();    // reads the widgets
    for (auto _ : state) {
        auto made = TemplateFromText(xml);
        auto window = Instantiate(made);
        state.PauseTiming();
        window->DestroyNow();
        Frame::Step();
        window = nullptr;
        // Hands over the last reference along with the call. If `made` still held one, the
        // template would count as used and be kept, one more in each round.
        UnloadTemplate(std::exchange(made, nullptr));
        state.ResumeTiming();
    }
}
static void OpenAgain(benchmark::State& state) {
    auto made = TemplateFromText(Window());
    for (auto _ : state) {
        auto window = Instantiate(made);
        state.PauseTiming();
        window->DestroyNow();
        Frame::Step();
        state.ResumeTiming();
    }
}
static const Budget first{"a window of 100 objects opened for the first time", {.work = OpenFirst, .seconds = 0.001}};
static const Budget again{"a window of 100 objects opened again", {.work = OpenAgain, .seconds = 0.0002}};
