/*
 * Runs Dear ImGui inside the game's frame. Parts register themselves at construction; ShowConsole
 * then feeds input to the context, builds the font and lets each open part draw, and the sheet
 * later turns the resulting draw data into the game's quads. Everything in between lives in one
 * ConsoleState per game: the context, the letters known so far, the font texture and the places of
 * named items. Input must be taken and the font built before ImGui::NewFrame, and ImGui::Render
 * must run before the sheet has anything to paint.
 */
#include "devtools/console/Console.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "resources/Profile.h"
#include "text/Fonts.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include <imgui_internal.h>

/// The screen-wide sheet that the windows are drawn on.
struct ConsoleSheet : Graphic, RaycastFilter {
    void Draw(DrawList& list, const Brush& brush) override;
    bool IsRaycastLocationValid(Vector2 point, Ref<Camera>) override;
};
DESCRIBE(ConsoleSheet, Graphic);

namespace {

struct ConsolePartEntry {
    bool (*isOpen)();
    void (*draw)();
};
// Parts are static objects in various source files, whose order of construction is not fixed. A
// static inside the function exists from the first call on, whichever part comes first.
std::vector<ConsolePartEntry>& ConsoleParts() {
    static std::vector<ConsolePartEntry> all;
    return all;
}

/// What Dear ImGui remembers in one game.
struct ConsoleState {
    ConsoleState();
    ~ConsoleState() { ImGui::DestroyContext(context); }
    void MakeFont();
    void TakeInput();

    ImGuiContext* context = ImGui::CreateContext();
    Ref<Texture> font;
    std::set<char32_t> letters;
    ImVector<ImWchar> ranges;    // the font reads them later
    float size = 0;              // of the font, in pixels
    // Learn sets isStale when a letter is new, and MakeFont clears it. isTyping holds what Dear
    // ImGui wanted at the end of the last frame drawn.
    bool isStale = true, isTyping = false;
    Weak<Entity> sheet;
    // Middles of the items on show, in screen pixels counted from the lower edge. Each pass of
    // drawing fills it anew.
    std::map<string, Vector2> named;
    // The name last asked for in Find; Name scrolls to it when it lies outside the visible part.
    string wanted;
};
PerGame<ConsoleState> console;

// Each Debian has a Dear ImGui of its own, and they ask for keys and fonts in different ways.
#if IMGUI_VERSION_NUM < 18700    // Debian 12
constexpr int PadEnter = ImGuiKey_KeyPadEnter;
void TellKey(int known, Key key, bool isDown) {
    // Here Dear ImGui looks keys up by an index of the caller's choosing. The game's own key
    // number is that index, so it must fit into KeysDown.
    ImGui::GetIO().KeyMap[known] = int(key);
    ImGui::GetIO().KeysDown[int(key)] = isDown;
}
void TellHeld(bool control, bool shift) {
    ImGui::GetIO().KeyCtrl = control;
    ImGui::GetIO().KeyShift = shift;
}
#else
constexpr int PadEnter = ImGuiKey_KeypadEnter;
void TellKey(int known, Key, bool isDown) { ImGui::GetIO().AddKeyEvent(ImGuiKey(known), isDown); }
void TellHeld(bool control, bool shift) {
    ImGui::GetIO().AddKeyEvent(ImGuiMod_Ctrl, control);
    ImGui::GetIO().AddKeyEvent(ImGuiMod_Shift, shift);
}
#endif

/// Who throws has left his windows open.
void DrawPart(const ConsolePartEntry& part) {
#if IMGUI_VERSION_NUM < 19130
    Guard([&] { part.draw(); });
    // Closes whatever is still open. That can only be this part's, as the same was done after each
    // part before it.
    ImGui::ErrorCheckEndFrameRecover(nullptr);
#else
    ImGuiErrorRecoveryState before;
    // The depth of the stacks before the part draws is what the recovery returns to.
    ImGui::ErrorRecoveryStoreState(&before);
    Guard([&] { part.draw(); });
    ImGui::ErrorRecoveryTryToRecoverState(&before);
#endif
}

const std::pair<int, Key> knownKeys[] = {{ImGuiKey_Tab, Key::Tab}, {ImGuiKey_LeftArrow, Key::Left},
    {ImGuiKey_RightArrow, Key::Right}, {ImGuiKey_UpArrow, Key::Up}, {ImGuiKey_DownArrow, Key::Down}, {ImGuiKey_Home, Key::Home},
    {ImGuiKey_End, Key::End}, {ImGuiKey_Delete, Key::Delete}, {ImGuiKey_Backspace, Key::Backspace}, {ImGuiKey_Enter, Key::Return},
    {PadEnter, Key::PadEnter}, {ImGuiKey_Escape, Key::Escape}, {ImGuiKey_A, Key::A}, {ImGuiKey_Z, Key::Z}, {ImGuiKey_Y, Key::Y}};

ConsoleState::ConsoleState() {
    // CreateContext makes the new context current only if there was none, so a second game would
    // otherwise style the first one's.
    ImGui::SetCurrentContext(context);
    auto& io = ImGui::GetIO();
    // Without a file name Dear ImGui neither loads nor saves the places of windows.
    io.IniFilename = nullptr;
#if IMGUI_VERSION_NUM >= 18700
    io.ConfigInputTrickleEventQueue = false;    // all that happened in a frame counts in it
#endif
#if IMGUI_VERSION_NUM >= 19130
    io.ConfigErrorRecoveryEnableAssert = io.ConfigErrorRecoveryEnableTooltip = false;    // the log has it already
#endif
    for (char32_t letter = 32; letter < 127; ++letter) letters.insert(letter);
    auto& colors = ImGui::GetStyle().Colors;
    colors[ImGuiCol_WindowBg] = {0.12f, 0.10f, 0.13f, 0.94f};
    colors[ImGuiCol_TitleBg] = colors[ImGuiCol_TitleBgActive] = colors[ImGuiCol_Header] = {0.36f, 0.48f, 0.42f, 1};
    colors[ImGuiCol_HeaderHovered] = {0.45f, 0.59f, 0.51f, 1};
}

/// Chinese has too many letters to paint them all: only those that somebody shows.
void ConsoleState::MakeFont() {
    // A rebuild for size needs a change in whole pixels. On a screen of 1280 by 720 the unit is
    // 0.667, so 26 becomes 17.33 and then 17.
    const float now = std::round(26 * Console::Unit());
    if (!isStale && now == size) return;
    isStale = false;
    size = now;
    // The atlas reads these bytes without owning them, so they are kept for the whole run.
    static const string file = ReadFile(Fonts::Find("regular", false).file).value_or("");
    ImFontGlyphRangesBuilder builder;
    for (auto letter : letters)
        if (letter <= IM_UNICODE_CODEPOINT_MAX) builder.AddChar(ImWchar(letter));
    // BuildRanges appends, so the ranges of the last font have to go first.
    ranges.clear();
    builder.BuildRanges(&ranges);
    ImFontConfig config;
    config.FontDataOwnedByAtlas = false;
    config.FontNo = 2;    // the face for simplified Chinese
    config.OversampleH = 1;
    config.PixelSnapH = true;
    auto& atlas = *ImGui::GetIO().Fonts;
    atlas.Clear();
    atlas.AddFontFromMemoryTTF(const_cast<char*>(file.data()), int(file.size()), size, &config, ranges.Data);
    unsigned char* pixels = nullptr;
    int width = 0, height = 0;
    atlas.GetTexDataAsAlpha8(&pixels, &width, &height);
    Picture picture(width, height);
    // Dear ImGui's first row is the top one, the picture's is the bottom one: with a height of 64,
    // row 0 goes to row 63. QuadsOf turns the texture coordinates to match. The pixels are white
    // with the coverage as alpha, so that the corners' colours tint them.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) picture.At(x, height - 1 - y) = {255, 255, 255, pixels[y * width + x]};
    font = New<Texture>(std::move(picture), "console");
    auto& style = ImGui::GetStyle();
#if IMGUI_VERSION_NUM >= 19200
    style.FontSizeBase = size;
#endif
    style.WindowPadding = {12 * Console::Unit(), 10 * Console::Unit()};
    style.FramePadding = {10 * Console::Unit(), 7 * Console::Unit()};
    style.ItemSpacing = {10 * Console::Unit(), 9 * Console::Unit()};
    style.ScrollbarSize = 22 * Console::Unit();
    style.WindowRounding = style.FrameRounding = 8 * Console::Unit();
}

void ConsoleState::TakeInput() {
    auto& io = ImGui::GetIO();
    io.DisplaySize = {Screen::Size().x, Screen::Size().y};
    // Dear ImGui demands a positive time step, also when no time has passed.
    io.DeltaTime = std::max(Frame::unscaledDeltaTime, 0.001f);
    Vector2 point = Input::MousePosition();
    // A press that ended within the same frame still counts as held for this one; otherwise quick
    // clicks would be lost.
    for (int button = 0; button < 3; ++button) io.MouseDown[button] = Input::MouseIsDown(button) || Input::MouseWentDown(button);
    // The first touch takes the place of the mouse. Its button is held in the phases ordered
    // before Ended.
    if (!Input::Touches().IsEmpty()) {
        const auto& touch = Input::Touches().First();
        point = touch.position;
        io.MouseDown[0] = touch.phase < TouchPhase::Ended;
    }
    io.MousePos = {point.x, io.DisplaySize.y - point.y};
    io.MouseWheel = Input::Wheel();
    for (auto& [known, key] : knownKeys) TellKey(known, key, Input::IsDown(key) || Input::WentDown(key));
    TellHeld(Input::IsDown(Key::LeftControl) || Input::IsDown(Key::RightControl),
        Input::IsDown(Key::LeftShift) || Input::IsDown(Key::RightShift));
    // Text counts only if a field had the keys in the last frame. Its letters are learned before
    // MakeFont runs, so the font has them when the field shows them.
    for (auto& event : Input::Events())
        if (event.kind == InputKind::Text && isTyping) {
            Console::Learn(event.text);
            io.AddInputCharactersUTF8(event.text.c_str());
        }
}

Ref<Entity> MakeSheet() {
    auto sheet = New<Entity>("Console");
    sheet->SurviveLevels();
    sheet->AddComponent<Canvas>()->order = 32000;
    auto paper = New<Entity>("Paper", sheet);
    paper->AddComponent<ConsoleSheet>();
    RectTransform::Of(paper)->Place({.anchorMin = Vector2(0), .anchorMax = Vector2(1), .sizeDelta = Vector2(0)});
    return sheet;
}

void CloseSheet(ConsoleState& now) {
    // The text area is given back only if the console had asked for it.
    if (std::exchange(now.isTyping, false)) Input::TextArea(std::nullopt);
    if (auto sheet = now.sheet.Lock()) sheet->Destroy();
    now.sheet = {};
    now.named.clear();
}

void ShowConsole() {
    static PerGame<bool> isShown;
    auto parts = ConsoleParts();    // those that are open now: one may close itself and open another
    std::erase_if(parts, [](auto& part) { return !part.isOpen(); });
    if (parts.empty()) {
        // Closing happens once, in the first frame without an open part.
        if (std::exchange(isShown.Get(), false)) CloseSheet(console);
        return;
    }
    isShown = true;
    auto& now = console.Get();
    ImGui::SetCurrentContext(now.context);
    // The sheet is held weakly, so one that was destroyed elsewhere is made again.
    if (!now.sheet.Lock()) now.sheet = MakeSheet();
    now.TakeInput();
    // A part may draw several times in one frame. If the first pass shows "内存" as its only new
    // letters, the second builds a font with 95 + 2 letters, learns nothing more, and the loop
    // ends.
    do {    // once more when letters were missing: nobody sees a box in their place
        now.MakeFont();
        now.named.clear();
        ImGui::NewFrame();
        // Asked again, since a part drawn just before may have closed this one.
        for (auto& part : parts)
            if (part.isOpen()) DrawPart(part);
        ImGui::Render();
    } while (now.isStale);
    const bool wasTyping = std::exchange(now.isTyping, ImGui::GetIO().WantTextInput);
    if (now.isTyping) Input::TextArea(Rect{Screen::Size().x / 2, Screen::Size().y / 2, 1, now.size});
    else if (wasTyping) Input::TextArea(std::nullopt);
    for (auto& paper : now.sheet.Lock()->FindComponents<ConsoleSheet>()) paper->SetDirty();
}
const Core::InFrame showingConsole(Phase::Input, &ShowConsole, 100);

}    // namespace

ConsolePart::ConsolePart(bool (*isOpen)(), void (*draw)()) { ConsoleParts().push_back({isOpen, draw}); }

// The smaller ratio counts, so a layout of 1920 by 1080 fits on any shape of screen: 2560 by 1080
// gives 1, not 1.33. The lower bound keeps sizes above zero for an empty screen.
float Console::Unit() { return std::max(std::min(Screen::Size().x / 1920, Screen::Size().y / 1080), 0.001f); }
bool Console::IsTyping() { return console->isTyping; }
// ImGui::End has to follow whatever this returns; false only means that the contents can be left
// out.
bool Console::Begin(const string& title, Rect place) {
    const float unit = Unit();
    Learn(title);
    ImGui::SetNextWindowPos({place.x * unit, place.y * unit}, ImGuiCond_Appearing);
    // A height of 0 lets Dear ImGui fit the window to its contents. That is asked for in each
    // frame, so the window follows them as they change.
    ImGui::SetNextWindowSize({place.width * unit, place.height * unit}, place.height ? ImGuiCond_Appearing : ImGuiCond_Always);
    return ImGui::Begin(title.c_str(), nullptr, ImGuiWindowFlags_NoCollapse);
}
bool Console::Button(const string& text) {
    Learn(text);
    const bool isPressed = ImGui::Button(text.c_str());
    Name(text);
    return isPressed;
}
void Console::Learn(string_view text) {
    auto& now = console.Get();
    // The second value of insert is true only for a letter that was not there yet.
    for (auto letter : ToCharacters(text)) now.isStale |= now.letters.insert(letter).second;
}

// Must directly follow the item that it names, because it reads the last item's rectangle. Across,
// the middle is that of the visible part: an item from 0 to 400 in a view that ends at 300 is
// found at 150. Downwards the item's true middle has to be in view.
void Console::Name(const string& name) {
    auto& now = console.Get();
    const ImVec2 least = ImGui::GetItemRectMin(), most = ImGui::GetItemRectMax();
    const ImRect seen = ImGui::GetCurrentWindow()->InnerClipRect;
    const ImVec2 middle((std::max(least.x, seen.Min.x) + std::min(most.x, seen.Max.x)) / 2, (least.y + most.y) / 2);
    if (seen.Contains(middle)) now.named[name] = {middle.x, ImGui::GetIO().DisplaySize.y - middle.y};
    else if (name == now.wanted) ImGui::SetScrollHereY();
}
// A name that is out of view yields nothing at first, but it is remembered, so the next drawing
// scrolls there and a later call can find it.
optional<Vector2> Console::Find(const string& name) {
    auto& now = console.Get();
    now.wanted = name;
    const auto known = now.named.find(name);
    return known == now.named.end() ? std::nullopt : optional(known->second);
}

// ---- drawing

bool ConsoleSheet::IsRaycastLocationValid(Vector2 point, Ref<Camera>) {
    // Only places under a visible window catch the pointer; elsewhere the sheet lets it through to
    // what lies below.
    const ImVec2 place(point.x, Screen::Size().y - point.y);
    for (auto* window : console->context->Windows)
        if (window->WasActive && !window->Hidden && window->Rect().Contains(place)) return true;
    return false;
}

/// The triangles of a command; two with a common side are one quad.
static std::vector<Quad> QuadsOf(const ImDrawList& drawn, const ImDrawCmd& command, float height) {
    auto corner = [&](unsigned index) {
        const auto& from = drawn.VtxBuffer[int(index)];
        Vertex made;
        made.position = {from.pos.x, height - from.pos.y, 0};
        made.uv = {from.uv.x, 1 - from.uv.y};
        // Dear ImGui packs red into the lowest byte: 0xFF804020 is red 32, green 64, blue 128 and
        // alpha 255.
        made.color = Pixel(int(from.col & 255), int(from.col >> 8 & 255), int(from.col >> 16 & 255), int(from.col >> 24));
        made.page = Vertex::NoPage;
        return made;
    };
    std::vector<Quad> quads;
    const auto* index = &drawn.IdxBuffer[int(command.IdxOffset)];
    for (const auto* end = index + command.ElemCount; index < end; index += 3) {
        const unsigned a = index[0], b = index[1], c = index[2];
        unsigned d = c;
        // Indices 0 1 2, 0 2 3 share the side from 0 to 2, so d is 3; 0 1 2, 2 3 0 give the same
        // by the other test. The corners then go round as 3 0 1 2.
        if (index + 3 < end && index[3] == a && index[4] == c) d = index[5];
        else if (index + 3 < end && index[3] == c && index[5] == a) d = index[4];
        // Without a partner the triangle becomes a quad whose last corner is doubled.
        if (d == c) {
            quads.push_back({{corner(a), corner(b), corner(c), corner(c)}});
            continue;
        }
        quads.push_back({{corner(d), corner(a), corner(b), corner(c)}});
        // Skips the second triangle, on top of the loop's own step.
        index += 3;
    }
    return quads;
}

void ConsoleSheet::Draw(DrawList& list, const Brush& brush) {
    ImGui::SetCurrentContext(console->context);
    const auto* data = ImGui::GetDrawData();
    if (!data) return;
    const float height = data->DisplaySize.y;
    Brush own = brush;
    own.matrix = Matrix4(1);    // places are pixels of the screen already
    for (int number = 0; number < data->CmdListsCount; ++number)
        for (auto& command : data->CmdLists[number]->CmdBuffer) {
            const auto& clip = command.ClipRect;
            // Dear ImGui gives left, top, right and bottom from the upper edge. With a height of
            // 1080, (100, 200, 500, 600) becomes x 100, y 480 and 400 by 400.
            own.clip = Rect{clip.x, height - clip.w, clip.z - clip.x, clip.w - clip.y};
            list.Add(own, QuadsOf(*data->CmdLists[number], command, height), console->font);
        }
}
