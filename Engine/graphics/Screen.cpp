/*
 * Runs the picture side of a frame: it opens the window, turns SDL's events into input, paces
 * frames and composes cameras, blur and interface into one picture. DrawFrame runs in the draw
 * phase and leaves all work to Paint; Present swaps the window later, and only if Paint has
 * stamped the current frame. Without a window the same path ends in a render target, from which
 * Capture can read. The window and its frame cap outlive a game, while sizes, targets and blur
 * materials belong to the state of one game.
 */
#include "graphics/Screen.h"
#include "core/GivenUp.h"
#include "graphics/Camera.h"
#include "graphics/GraphicsDevice.h"
#include "graphics/Pages.h"
#include "graphics/SceneDrawing.h"
#include "graphics/Volume.h"
#include "graphics/windowsystem/WindowSystem.h"
#include "input/Input.h"
#include "resources/Device.h"
#include "resources/Resources.h"
#include "script/Program.h"

#include <SDL2/SDL.h>
#include <thread>

namespace {

/// What stays for the whole run of the program.
struct WindowState {
    SDL_Window* window = nullptr;
    // Zero means no cap of our own: the display's sync then sets the pace, with Limit a little
    // above it.
    int cap = 0;
    std::chrono::steady_clock::time_point lastFrame = std::chrono::steady_clock::now(), lastPicture;
} window;

/// What begins anew with each game.
struct ScreenState {
    int width = 1920, height = 1080;
    float sceneScale = 1, blur = 0;
    bool needsPicture = false, isHurrying = false;
    // Compared with Frame::count by Present and Capture. Setting it to -1 makes the last picture
    // count as stale, so it is neither swapped nor read without being painted again.
    int paintedIn = -1;    // which frame
    optional<Rect> safeArea;
    // The picture stands in for the window when there is none. The scene is the sharp picture
    // before it is enlarged or mixed with the blur, and the last two are the pair between which
    // Soften goes back and forth.
    Ref<RenderTarget> picture, scene, soft, softer;
    Ref<Material> blurring, smoothing;
    DrawList interface;
    Screen::Figures figures;
};
PerGame<ScreenState> state;

struct Source {
    void (*draw)(DrawList&);
    int order;
};
// Kept inside a function because InterfaceSource objects may be constructed before this file's own
// globals; the first caller builds the list.
std::vector<Source>& Sources() {
    static std::vector<Source> sources;
    return sources;
}

}    // namespace

// The upper bound keeps the list sorted by order and puts equal ones after those already there.
// With orders 0, 10 and 20 present, a new 10 lands at index 2, so it is drawn over the older 10
// and under the 20.
InterfaceSource::InterfaceSource(void (*draw)(DrawList& list), int order) {
    auto& all = Sources();
    all.insert(
        std::upper_bound(all.begin(), all.end(), order, [](int value, const Source& other) { return value < other.order; }),
        {draw, order});
}

// ---- window

Vector2 Screen::SizeIn(Vector2 wanted, Vector2 room) {
    // The smallest share wins, so the proportions stay and nothing is enlarged. Wanted 1920 x 1080
    // in a room of 1920 x 580 leaves 540 for the height, a share of 0.5, and gives 960 x 540. A
    // room too small for the title still ends at one pixel.
    constexpr float Frame = 40;    // the window's own title, which its size doesn't count
    const float share = std::min({1.0f, room.x / wanted.x, (room.y - Frame) / wanted.y});
    return glm::max(glm::floor(wanted * share), Vector2(1));
}

static void ShowIcon(const string& path) {
    constexpr int Size = 128;
    const auto drawing = LoadText(path, ".svg");
    if (!drawing) return;
    auto picture = Drawing::FromSvg(*drawing, path).Paint(Size, Size);
    // Painting leaves colours multiplied by their alpha, while SDL's icon surface expects them
    // straight.
    picture.Unmultiply();
    // Rows 0 to 63 trade places with 127 down to 64. Going through all 128 rows would swap each
    // pair twice and turn the picture back.
    for (int y = 0; y < Size / 2; ++y)    // SDL counts from the top
        std::swap_ranges(&picture.At(0, y), &picture.At(0, y) + Size, &picture.At(0, Size - 1 - y));
    // The surface borrows the pixels instead of owning them, so the picture has to outlive it. SDL
    // keeps its own copy of the icon, which is why the surface can be freed right after.
    auto* icon = SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), Size, Size, 32, Size * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window.window, icon);
    SDL_FreeSurface(icon);
}

/// Who logs out takes the display away without a word. What he did last is kept as if he had closed the window.
static void EndWithDisplay() {
    // Cleared before anything else, so that Close, Poll and Present see no window and don't touch
    // one whose display is gone.
    window.window = nullptr;
    Program::Quit();
    throw GivenUp();    // SDL would go on with the display that it has lost, and crash
}

void Screen::Open(const Window& wanted) {
    Close();
    // The last argument keeps a value that the player's environment already has. This and the
    // hints below have to come before the video system starts, since it reads them while starting.
    setenv("SDL_VIDEO_X11_WMCLASS", wanted.title.c_str(), 0);    // else the desktop's bar calls it after the program's file
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");    // else of a long sentence only the end comes
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");    // as the hidden screen: the two ways to a context do not mix
    if (!std::getenv("XDG_RUNTIME_DIR"))
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11");    // without it Wayland can't be there, but complains
    // The result of the start is tested first: after a failure there is no current driver, and its
    // name would be null. SDL can also succeed with drivers that show nothing, and these count as
    // having no display.
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || string_view(SDL_GetCurrentVideoDriver()) == "dummy" ||
        string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
        throw Error("There is no display to open a window on. Start the game from a desktop, or let it play a script: ./play "
                    "--script FILE");
    // The attributes describe the context of the next window, so they have to stand before
    // SDL_CreateWindow.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                           (wanted.isFullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    int x = 0, y = 0;
    SDL_GetGlobalMouseState(&x, &y);    // it opens where the player is
    const SDL_Point mouse{x, y};
    // A negative index means that no display was found for the mouse; the first one is taken then.
    const int display = std::max(SDL_GetPointDisplayIndex(&mouse), 0);
    // Begins with the wanted size, so that a failed question for the bounds still leaves a usable
    // room.
    SDL_Rect room{0, 0, wanted.width, wanted.height};
    SDL_GetDisplayUsableBounds(display, &room);
    const bool isWayland = string_view(SDL_GetCurrentVideoDriver()) == "wayland";
    if (isWayland) room.h -= 60;    // which says nothing of the desktop's panels
    const Vector2 size = SizeIn({float(wanted.width), float(wanted.height)}, {float(room.w), float(room.h)});
    window.window = SDL_CreateWindow(wanted.title.c_str(), int(SDL_WINDOWPOS_CENTERED_DISPLAY(display)),
        int(SDL_WINDOWPOS_CENTERED_DISPLAY(display)), int(size.x), int(size.y), flags);
    if (!window.window) throw Error("The window does not open: {0}", SDL_GetError());
    if (isWayland)
        SDL_SetWindowSize(window.window, int(size.x), int(size.y));    // the greater scale of another display would shrink it
    ShowIcon(wanted.icon);
    GraphicsDevice::OpenWindow(window.window);
    // The swap interval belongs to the context that was just made, so the cap kept from before has
    // to be applied again.
    FrameCap(window.cap);
    // SDL may begin with text input switched on. FollowTextArea switches it on when a field wants
    // it.
    SDL_StopTextInput();
    WatchHeldKeys();
    WhenDisplayGoes(window.window, &EndWithDisplay);
}

void Screen::Close() {
    if (!window.window) return;
    Guard([] {
        // The device goes first, because its context draws into the window that is destroyed next.
        GraphicsDevice::Close();
        SDL_DestroyWindow(window.window);
    });
    window.window = nullptr;
}
bool Screen::HasWindow() { return window.window; }
// With a window the device is opened on it again, otherwise it is closed. What was painted before
// is gone with it, so this frame's stamp is withdrawn too.
void Screen::LoseDevice() {
    window.window ? GraphicsDevice::OpenWindow(window.window) : GraphicsDevice::Close();
    state.Get().paintedIn = -1;
}

// Counts real pixels, whereas SDL_GetWindowSize counts the desktop's units; on a dense display 800
// units can be 1600 pixels. At least 1 each way, since callers divide by it.
static Vector2 WindowSize() {
    int width = 1, height = 1;
    SDL_GL_GetDrawableSize(window.window, &width, &height);
    return {float(std::max(width, 1)), float(std::max(height, 1))};
}
int Screen::Width() { return window.window ? int(WindowSize().x) : state.Get().width; }
int Screen::Height() { return window.window ? int(WindowSize().y) : state.Get().height; }
void Screen::SetSize(int width, int height) {
    if (window.window) SDL_SetWindowSize(window.window, std::max(width, 1), std::max(height, 1));
    // Kept even while a window is open, though Width and Height ask the window then. The limit of
    // 8192 holds for this stored size, not for the window.
    state.Get().width = std::clamp(width, 1, 8192);
    state.Get().height = std::clamp(height, 1, 8192);
    state.Get().paintedIn = -1;
}
Rect Screen::SafeArea() { return state.Get().safeArea.value_or(Rect{0, 0, float(Width()), float(Height())}); }
void Screen::SafeArea(optional<Rect> area) { state.Get().safeArea = area; }

/// A letter is where the player's keyboard has it, for Ctrl+A; all others go by their place.
static Key KeyOf(const SDL_Keysym& pressed) {
    // On a French keyboard the key in the place of Q yields an A here. A layout without Latin
    // letters falls through to the rows below, where the same key goes by its place and yields Q.
    if (pressed.sym >= SDLK_a && pressed.sym <= SDLK_z) return Key(int(Key::A) + pressed.sym - SDLK_a);
    const SDL_Scancode code = pressed.scancode;
    static const std::unordered_map<int, Key> others{{SDL_SCANCODE_ESCAPE, Key::Escape}, {SDL_SCANCODE_RETURN, Key::Return},
        {SDL_SCANCODE_SPACE, Key::Space}, {SDL_SCANCODE_TAB, Key::Tab}, {SDL_SCANCODE_BACKSPACE, Key::Backspace},
        {SDL_SCANCODE_DELETE, Key::Delete}, {SDL_SCANCODE_INSERT, Key::Insert}, {SDL_SCANCODE_HOME, Key::Home},
        {SDL_SCANCODE_END, Key::End}, {SDL_SCANCODE_PAGEUP, Key::PageUp}, {SDL_SCANCODE_PAGEDOWN, Key::PageDown},
        {SDL_SCANCODE_LEFT, Key::Left}, {SDL_SCANCODE_RIGHT, Key::Right}, {SDL_SCANCODE_UP, Key::Up},
        {SDL_SCANCODE_DOWN, Key::Down}, {SDL_SCANCODE_LCTRL, Key::LeftControl}, {SDL_SCANCODE_RCTRL, Key::RightControl},
        {SDL_SCANCODE_LSHIFT, Key::LeftShift}, {SDL_SCANCODE_RSHIFT, Key::RightShift}, {SDL_SCANCODE_LALT, Key::LeftAlt},
        {SDL_SCANCODE_RALT, Key::RightAlt}, {SDL_SCANCODE_GRAVE, Key::Backquote}, {SDL_SCANCODE_MINUS, Key::Minus},
        {SDL_SCANCODE_EQUALS, Key::Equals}, {SDL_SCANCODE_0, Key::Number0}, {SDL_SCANCODE_KP_0, Key::Pad0},
        {SDL_SCANCODE_KP_PLUS, Key::PadPlus}, {SDL_SCANCODE_KP_MINUS, Key::PadMinus},
        {SDL_SCANCODE_KP_MULTIPLY, Key::PadMultiply}, {SDL_SCANCODE_KP_DIVIDE, Key::PadDivide},
        {SDL_SCANCODE_KP_PERIOD, Key::PadPoint}, {SDL_SCANCODE_KP_ENTER, Key::PadEnter}, {SDL_SCANCODE_AC_BACK, Key::Escape}};
    // Needs the keys of a row to follow one another in Key just as in SDL: F3 is two after F1 in
    // both. The zeros are in the table above because SDL puts them after the nine.
    auto inRow = [&](SDL_Scancode first, SDL_Scancode last, Key start) {
        return code >= first && code <= last ? optional(Key(int(start) + code - first)) : std::nullopt;
    };
    if (auto key = inRow(SDL_SCANCODE_A, SDL_SCANCODE_Z, Key::A)) return *key;
    if (auto key = inRow(SDL_SCANCODE_1, SDL_SCANCODE_9, Key::Number1)) return *key;
    if (auto key = inRow(SDL_SCANCODE_KP_1, SDL_SCANCODE_KP_9, Key::Pad1)) return *key;
    if (auto key = inRow(SDL_SCANCODE_F1, SDL_SCANCODE_F12, Key::F1)) return *key;
    auto found = others.find(code);
    return found == others.end() ? Key::None : found->second;
}

/// Where the input method writes: it follows the focused field.
static void FollowTextArea() {
    const auto area = Input::HasLeftComposing() ? std::nullopt : Input::TextArea();
    const bool isOn = SDL_IsTextInputActive();
    // Switches only when the wish and SDL's state differ, so that a field that stays focused
    // doesn't start text input anew at each poll.
    if (bool(area) != isOn) area ? SDL_StartTextInput() : SDL_StopTextInput();
    if (!area) return;
    int wide = 1, high = 1;
    SDL_GetWindowSize(window.window, &wide, &high);
    const Vector2 scale = Vector2(float(wide), float(high)) / WindowSize();
    // From pixels counted from below to window units counted from above. In a window 600 high at
    // scale 1, a field at y 100 with height 30 has its upper edge at 600 - 130 = 470.
    const SDL_Rect place{int(area->x * scale.x), int(float(high) - (area->y + area->height) * scale.y),
        int(area->width * scale.x), int(area->height * scale.y)};
    SDL_SetTextInputRect(&place);
}

void Screen::HasFocus(bool value) {
    if (!value) Input::LetGo();
    Scene::TellFocus(value);
}

static void TakeEvents() {
    LookForDisplay();
    int wide = 1, high = 1;
    SDL_GetWindowSize(window.window, &wide, &high);
    const Vector2 size = WindowSize(), scale = size / Vector2(float(std::max(wide, 1)), float(std::max(high, 1)));
    // Mouse positions come in window units from above and leave in pixels from below. With 800 x
    // 600 units on 1600 x 1200 pixels, (100, 50) becomes (200, 1100).
    auto at = [&](int x, int y) { return Vector2(float(x) * scale.x, size.y - float(y) * scale.y); };
    // Mouse buttons get negative numbers, left -1, right -2, middle -3, so they can't collide with
    // fingers, which count from 0.
    auto button = [](int number) { return number == SDL_BUTTON_RIGHT ? -2 : number == SDL_BUTTON_MIDDLE ? -3 : -1; };
    static std::map<SDL_FingerID, int> fingers;    // the system's numbers are large
    static std::map<SDL_Scancode, Key> held;       // a key comes up as what it went down, also in another layout
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT: Program::Quit(); break;
        case SDL_APP_LOWMEMORY: Device::LowMemory()(); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Screen::HasFocus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Screen::HasFocus(false);
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Scene::TellPause(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) Scene::TellPause(false);
            break;
        case SDL_MOUSEMOTION:
            Input::Feed({.kind = InputKind::PointerMove, .position = at(event.motion.x, event.motion.y)});
            break;
        case SDL_MOUSEBUTTONDOWN:
            // Leaves out the side buttons, whose numbers are higher: the mapping above would turn
            // them into a left click.
            if (event.button.button <= SDL_BUTTON_RIGHT)
                Input::Feed({.kind = InputKind::PointerDown,
                    .pointer = button(event.button.button),
                    .position = at(event.button.x, event.button.y)});
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button <= SDL_BUTTON_RIGHT)
                Input::Feed({.kind = InputKind::PointerUp,
                    .pointer = button(event.button.button),
                    .position = at(event.button.x, event.button.y)});
            break;
        case SDL_MOUSEWHEEL:
            Input::Feed({.kind = InputKind::Wheel,
                .position = at(event.wheel.mouseX, event.wheel.mouseY),
                .amount = event.wheel.preciseY});
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            auto known = fingers.find(event.tfinger.fingerId);
            // A finger that moves or lifts without having gone down here is unknown and ignored.
            if (known == fingers.end()) {
                if (event.type != SDL_FINGERDOWN) break;
                // Takes the smallest free number: while 0 and 2 are down, the next finger becomes
                // 1. A number is free again once its finger has lifted.
                int number = 0;
                while (std::any_of(fingers.begin(), fingers.end(), [&](auto& finger) { return finger.second == number; }))
                    ++number;
                known = fingers.emplace(event.tfinger.fingerId, number).first;
            }
            const auto kind = event.type == SDL_FINGERDOWN ? InputKind::PointerDown
                              : event.type == SDL_FINGERUP ? InputKind::PointerUp
                                                           : InputKind::PointerMove;
            Input::Feed(
                {.kind = kind, .pointer = known->second, .position = {event.tfinger.x * size.x, (1 - event.tfinger.y) * size.y}});
            if (event.type == SDL_FINGERUP) fingers.erase(known);
            break;
        }
        case SDL_KEYDOWN: {
            // A held key repeats its down event. The entry from the first press stays, so a change
            // of layout meanwhile doesn't change which key is released.
            const auto known = held.try_emplace(event.key.keysym.scancode, KeyOf(event.key.keysym)).first;
            Input::Feed({.kind = InputKind::KeyDown, .key = known->second});
            break;
        }
        case SDL_KEYUP:
            Input::Feed({.kind = InputKind::KeyUp, .key = held[event.key.keysym.scancode]});
            held.erase(event.key.keysym.scancode);
            break;
        case SDL_TEXTINPUT: Input::Feed({.kind = InputKind::Text, .text = event.text.text}); break;
        case SDL_TEXTEDITING: Input::Feed({.kind = InputKind::TextEditing, .text = event.edit.text}); break;
        case SDL_TEXTEDITING_EXT:
            Input::Feed({.kind = InputKind::TextEditing, .text = event.editExt.text});
            // For this kind of event SDL allocates the text and leaves it to the receiver to free;
            // the two kinds above carry theirs inside the event.
            SDL_free(event.editExt.text);
            break;
        default: break;
        }
    }
    FollowTextArea();
}

void Screen::Poll() {
    if (!window.window) return;
    Guard(&TakeEvents);
    Device::WatchMemory();
}

void Screen::FrameCap(int framesPerSecond) {
    window.cap = std::max(0, framesPerSecond);
    // With a cap the swap must not wait for the display as well, or both waits would add up.
    // Without one the display's sync is asked for.
    if (window.window) SDL_GL_SetSwapInterval(window.cap ? 0 : 1);
}
int Screen::FrameCap() { return window.cap; }

/// Frames a second at most. A display that sets the pace itself does so before: but some drivers don't wait for it, and
/// none for a hidden window.
static int Limit() {
    constexpr int Hidden = 10, Usual = 60;
    // Comes before the cap, so a hidden game runs at 10 even if it may run at 144.
    if (Device::IsHidden()) return Hidden;
    if (window.cap) return window.cap;
    SDL_DisplayMode mode{};
    if (window.window) Guard([&] { SDL_GetWindowDisplayMode(window.window, &mode); });
    // A tenth above the display's rate, so that this sleep doesn't compete with its sync: 60 gives
    // 66. A rate that is unknown or zero counts as 60.
    return (mode.refresh_rate > 0 ? mode.refresh_rate : Usual) * 11 / 10;
}
float Screen::WaitForFrame() {
    using namespace std::chrono;
    // At a limit of 66 the wake-up is 15151 microseconds after the last frame. If that moment has
    // passed, there is no sleep at all. Hurrying skips the wait, except while hidden.
    if (!state->isHurrying || Device::IsHidden())
        std::this_thread::sleep_until(window.lastFrame + microseconds(1000000 / Limit()));
    const auto now = steady_clock::now();
    // The next wait counts from now and not from the planned moment, so a slow frame isn't made up
    // for by a burst of short ones. Returns the seconds since the previous call.
    return duration<float>(now - std::exchange(window.lastFrame, now)).count();
}

// ---- pictures

void Screen::NeedsPicture(bool value) { state.Get().needsPicture = value; }
bool Screen::NeedsPictureNow() {
    constexpr auto Seldom = std::chrono::milliseconds(33);    // a moving bar needs no more
    // Without a window a picture is made only on request. With one each frame gets its picture,
    // except while hurrying, when 33 milliseconds have to pass between two.
    return state->needsPicture ||
           (window.window && (!state->isHurrying || std::chrono::steady_clock::now() - window.lastPicture >= Seldom));
}
Action<>& Screen::BeforePicture() {
    static PerGame<Action<>> all;
    return all.Get();
}
void Screen::Hurry(bool value) {
    // Only at the moment when hurrying ends; repeating the call with false does nothing more here.
    if (window.window && state->isHurrying && !value) Pages::KeepSpare();
    state->isHurrying = value;
}
void Screen::SceneScale(float scale) { state.Get().sceneScale = std::clamp(scale, 0.1f, 1.0f); }
float Screen::SceneScale() { return state.Get().sceneScale; }
void Screen::SceneBlur(float amount) { state.Get().blur = Clamp01(amount); }
float Screen::SceneBlur() { return state.Get().blur; }
Screen::Figures Screen::LastPicture() { return state.Get().figures; }

Ref<RenderTarget> Screen::Target() {
    // Null stands for the window itself: Bind turns it into frame buffer 0.
    if (window.window) return nullptr;
    auto& picture = state.Get().picture;
    if (!picture) picture = New<RenderTarget>(Width(), Height(), false, TextureFormat::RGBA32, "Screen");
    picture->Resize(Width(), Height());
    return picture;
}

static void Bind(const Ref<RenderTarget>& target) {
    glBindFramebuffer(GL_FRAMEBUFFER, target ? target->Frame() : 0);
    // The viewport doesn't change along with the frame buffer, so it is set at each binding;
    // otherwise a small target would leave its size to the next one.
    glViewport(0, 0, target ? target->Width() : Screen::Width(), target ? target->Height() : Screen::Height());
}

/// Fills what is bound with a texture.
static void Show(const Ref<Texture>& texture, float alpha = 1, const Ref<Material>& material = nullptr) {
    DrawList list;
    Brush brush;
    brush.color.a = alpha;
    brush.material = material;
    // With the identity matrix, this rectangle from -1 to 1 is exactly the whole of clip space,
    // whatever size the target has.
    list.Add(brush, texture, {-1, -1, 2, 2});
    list.Draw(Matrix4(1));
}

static Ref<RenderTarget> Sized(Ref<RenderTarget>& target, int width, int height) {
    if (!target) target = New<RenderTarget>(width, height);
    target->Resize(width, height);
    return target;
}

static Ref<Material> MaterialOf(const string& name, const string& code) {
    auto shader = New<Shader>();
    shader->path = name;
    shader->defaults.SetColor("_Step", {0, 0, 0, 0});
    // The uniform is declared here, so the code handed in can use _Step without declaring it. It
    // holds the size of one pixel as a share of the texture.
    shader->code = "uniform vec4 _Step;\n" + code;
    return New<Material>(shader);
}

/// One direction after the other, over a picture of an eighth of the size: soft, and cheaper than a sharp one.
static void Soften(ScreenState& screen) {
    if (!screen.blurring) {
        // The weights add up to one, 0.1964 + 2 * (0.2969 + 0.0945 + 0.0104), so blurring neither
        // brightens nor darkens. Both materials are made at the first blur and then kept.
        screen.blurring = MaterialOf("Blur", R"(
vec4 Shade(vec4 pixel) {
    vec4 sum = pixel * 0.1964;
    for (int i = 1; i <= 3; ++i) {
        float share = i == 1 ? 0.2969 : i == 2 ? 0.0945 : 0.0104;
        float far = i == 1 ? 1.411 : i == 2 ? 3.294 : 5.176;
        sum += (texture(own, at.xy + _Step.xy * far) + texture(own, at.xy - _Step.xy * far)) * share;
    }
    return sum * tint;
}
)");
        // Enlarged eight times, straight lines between pixels would show as a grid
        screen.smoothing = MaterialOf("Smooth", R"(
vec4 Shade(vec4 pixel) {
    vec2 a = _Step.xy * 0.5, b = vec2(a.x, -a.y);
    return (texture(own, at.xy + a) + texture(own, at.xy - a) + texture(own, at.xy + b) + texture(own, at.xy - b)) * 0.25 * tint;
}
)");
    }
    auto& soft = screen.soft;
    auto softer = Sized(screen.softer, soft->Width(), soft->Height());
    // Each round goes across from soft into softer and then down from softer into soft, since a
    // texture can't be read while it is being drawn into. The result therefore ends in soft, where
    // DrawScene looks for it. The second round widens the blur.
    for (int round = 0; round < 2; ++round) {
        screen.blurring->SetVector("_Step", {1.0f / float(soft->Width()), 0, 0, 0});
        Bind(softer);
        Show(soft, 1, screen.blurring);
        screen.blurring->SetVector("_Step", {0, 1.0f / float(soft->Height()), 0, 0});
        Bind(soft);
        Show(softer, 1, screen.blurring);
    }
}

static Ref<RenderTarget> SoftTarget(ScreenState& screen) {
    // A screen of 1920 x 1080 gives 240 x 135.
    return Sized(screen.soft, std::max(1, Screen::Width() / 8), std::max(1, Screen::Height() / 8));
}
// Hands out the target without painting it: it holds what the last Soften left there.
Ref<Texture> Screen::SoftPicture() { return SceneBlur() > 0 ? SoftTarget(state.Get()) : nullptr; }

static void DrawCameras(const Ref<RenderTarget>& into) {
    Bind(into);
    // A camera would otherwise fill the picture; with none at all, the remains of the last one
    // would stay.
    if (Camera::All().IsEmpty()) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    // Goes through a copy, so cameras may come or go while one is drawn.
    for (auto& camera : List(Camera::All()))
        if (!camera->target)
            Guard([&] {
                Bind(into);
                camera->Draw(into);
            });
}

static void DrawScene(ScreenState& screen, const Ref<RenderTarget>& picture) {
    // Cameras with a target of their own come first, so that those drawn to the screen can show
    // this frame's content of it.
    for (auto& camera : List(Camera::All()))
        if (camera->target)
            Guard([&] {
                Bind(camera->target);
                camera->Draw(camera->target);
            });
    const int width = Screen::Width(), height = Screen::Height();
    const bool isScaled = screen.sceneScale < 0.999f;
    // At full blur the soft picture covers everything, so the sharp one isn't drawn at all. In
    // between, the sharp one is laid down first and the soft one over it: blur 0.3 gives the soft
    // one an alpha of 0.3.
    if (screen.blur < 1) {
        const auto into = isScaled || screen.blur > 0 ? Sized(screen.scene, std::max(1, int(float(width) * screen.sceneScale)),
                                                            std::max(1, int(float(height) * screen.sceneScale)))
                                                      : picture;
        DrawCameras(into);
        if (into != picture) {
            Bind(picture);
            Show(into);
        }
    }
    if (screen.blur > 0) {
        DrawCameras(SoftTarget(screen));
        Soften(screen);
        Bind(picture);
        screen.smoothing->SetVector("_Step", {1.0f / float(screen.soft->Width()), 1.0f / float(screen.soft->Height()), 0, 0});
        Show(screen.soft, screen.blur, screen.smoothing);
    }
}

static void Paint() {
    const auto start = std::chrono::steady_clock::now();
    auto& screen = state.Get();
    if (GraphicsDevice::IsLost()) {
        LogWarning("the graphics device was lost; everything is drawn anew");
        if (window.window) GraphicsDevice::OpenWindow(window.window);
        else GraphicsDevice::Close();
    }
    auto& device = GraphicsDevice::Get();
    Sprite::Finish(0.0f);
    // Runs before the scene looks for changes, so what the listeners alter is already in this
    // picture.
    Guard([] { Screen::BeforePicture()(); });

    // All pictures that it needs: a window waits a moment for the painters, one that is looked at waits for all.
    auto& scene = SceneDrawing::Get();
    // Each round gathers scene and interface again, because finished sprites can change both. It
    // ends early when nothing waits or nothing is pending. A window gets at most two rounds, a
    // picture without one up to four.
    for (int round = 0; round < 4; ++round) {
        bool isWaiting = scene.Update(window.window);
        screen.interface.Clear();
        for (auto& source : Sources()) Guard([&] { source.draw(screen.interface); });
        isWaiting |= screen.interface.HoldsUpThePicture();
        if (!isWaiting || Sprite::Pending() == 0 || (window.window && round > 0)) break;
        PagesHandle();    // room for what is being painted, meanwhile
        Sprite::Finish(window.window ? optional(0.008f) : std::nullopt);
    }

    device.calls = device.quads = 0;
    const auto picture = Screen::Target();
    DrawScene(screen, picture);
    // Takes the scene's calls and restarts the count for the interface. The quads aren't
    // restarted, so their figure covers both.
    screen.figures.sceneCalls = std::exchange(device.calls, 0);
    screen.figures.seen = scene.seen;

    Bind(picture);
    const float width = float(Screen::Width()), height = float(Screen::Height());
    // One unit is one pixel, with the origin at the lower left, as in the positions that
    // TakeEvents hands on.
    screen.interface.Draw(glm::ortho(0.0f, width, 0.0f, height, -1000.0f, 1000.0f));
    screen.figures.interfaceCalls = device.calls;
    screen.figures.quads = device.quads;
    screen.paintedIn = Frame::count;
    window.lastPicture = std::chrono::steady_clock::now();
    screen.figures.seconds = std::chrono::duration<float>(std::chrono::steady_clock::now() - start).count();
}

// Lets the sources fill a list that is thrown away. Nothing reaches the screen; what counts is
// that they run while the sprites' rehearsal flag is set.
void Screen::Rehearse() {
    Sprite::isRehearsal = true;
    DrawList interface;
    for (auto& source : Sources()) Guard([&] { source.draw(interface); });
    Sprite::isRehearsal = false;
}

static void DrawFrame() {
    if (!Screen::NeedsPictureNow()) return;
    // Cleared before painting, so a request made meanwhile stays for the next frame.
    state.Get().needsPicture = false;
    Paint();
}
static const Core::InFrame drawing(Phase::Draw, &DrawFrame);

/// After the routines that still read the picture.
static void Present() {
    // A frame without a new picture isn't swapped: after a swap the back buffer's content is
    // undefined, and the window could show anything.
    if (!window.window || state->paintedIn != Frame::count) return;
    LookForDisplay();
    SDL_GL_SwapWindow(window.window);
}
static const Core::InFrame presenting(Phase::EndOfFrame, &Present, 1000);

Picture Screen::Capture(int x, int y, int width, int height) {
    // Paints only if this frame has no picture yet. In a window the back buffer is read, so it has
    // to happen before Present swaps it away.
    if (state.Get().paintedIn != Frame::count) Paint();
    Picture picture(width, height);
    Bind(Target());
    // Only the part on the screen is read. With x = -10 and width 100, columns 0 to 89 are read
    // and land from column 10 on; the rest stays as the new picture began.
    const int left = std::max(x, 0), bottom = std::max(y, 0), right = std::min(x + width, Width()),
              top = std::min(y + height, Height());
    if (left >= right || bottom >= top) return picture;
    Picture seen(right - left, top - bottom);
    glReadPixels(left, bottom, seen.width, seen.height, GL_RGBA, GL_UNSIGNED_BYTE, seen.pixels.data());
    // What blending left in the alpha says nothing about the finished picture, so it is made
    // opaque.
    for (auto& pixel : seen.pixels) pixel.a = 255;
    if (seen.width == width && seen.height == height) return seen;
    for (int row = 0; row < seen.height; ++row)
        std::copy_n(&seen.At(0, row), seen.width, &picture.At(left - x, bottom - y + row));
    return picture;
}
Picture Screen::Capture() { return Capture(0, 0, Width(), Height()); }

// ---- light

DESCRIBE(Light, Component, (color), (intensity), (ShadowStrength));
static PerGame<List<Ref<Light>>> lights;
static PerGame<Color> lightOfTheHour;
void Light::OnEnable() { lights.Get().AddOnce(this); }
void Light::OnDisable() { lights.Get().Remove(this); }
void Light::ShadowStrength(float value) {
    shadowStrength = Clamp01(value);
    // All lights share this one material, so the strength set last holds for every shadow that
    // uses it.
    if (auto shadows = Load<Material>("Materials/Shadow")) shadows->SetFloat("_Alpha", shadowStrength);
}
Color SceneLight::Get() {
    // The light of the hour counts only while no light is enabled. Otherwise the first in the list
    // decides alone: a red of 0.5 at intensity 1.2 gives 0.6, before the volume's share.
    if (lights.Get().IsEmpty()) return lightOfTheHour * Volume::Light();
    auto& first = lights.Get().First();
    return (first->color * first->intensity * Volume::Light()).WithAlpha(1);
}
void SceneLight::Set(Color color) { lightOfTheHour = color; }
