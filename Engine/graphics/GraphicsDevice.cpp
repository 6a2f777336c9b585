/*
 * Opens a single OpenGL ES 3 context, either on an SDL window or hidden through EGL, and draws
 * streamed quads with it. Get opens a hidden context if none is there and builds the device on
 * first use; Close drops device and context together, so a reference from Get must not be kept
 * across it. To draw, call Begin with the view, Stream with the quads, then DrawQuads for each run
 * of them. Programs are compiled when first asked for and kept by their code. Colours are
 * multiplied by their alpha throughout, which the blending set in Start relies on.
 */
#include "graphics/GraphicsDevice.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL2/SDL.h>

namespace {
// Holds either a hidden EGL context or a window's SDL context; OpenWindow closes the one before it
// opens the other. The defaults mean closed, and Close returns to them by assigning an empty
// Context.
struct Context {
    EGLDisplay display = EGL_NO_DISPLAY;
    EGLSurface surface = EGL_NO_SURFACE;
    EGLContext hidden = EGL_NO_CONTEXT;
    SDL_Window* window = nullptr;
    SDL_GLContext visible = nullptr;
    bool IsOpen() const { return hidden != EGL_NO_CONTEXT || visible; }
} context;
int life = 0;
std::unique_ptr<GraphicsDevice> device;
}

bool GraphicsDevice::IsOpen() { return context.IsOpen(); }
int GraphicsDevice::Life() { return life; }

// Tries one display and returns false when it cannot serve, so that OpenHidden can try the next.
// With hasSurface false the context is made current without any surface, and the surface type 0
// asks nothing of the config; left out, EGL would ask for one that can draw to windows.
static bool OpenOn(EGLDisplay display, bool hasSurface) {
    if (display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr)) return false;
    eglBindAPI(EGL_OPENGL_ES_API);
    const EGLint wanted[] = {
        EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, hasSurface ? EGL_PBUFFER_BIT : 0, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE}, one[] = {EGL_WIDTH, 1, EGL_HEIGHT, 1, EGL_NONE};
    EGLConfig config{};
    EGLint count = 0;
    if (!eglChooseConfig(display, wanted, &config, 1, &count) || !count) return false;
    context.hidden = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
    if (context.hidden == EGL_NO_CONTEXT) return false;
    if (hasSurface) context.surface = eglCreatePbufferSurface(display, config, one);
    // Set before eglMakeCurrent, because the Close below needs the display to destroy what was
    // just created.
    context.display = display;
    if (eglMakeCurrent(display, context.surface, context.surface, context.hidden)) return true;
    GraphicsDevice::Close();
    return false;
}

static void OpenHidden() {
    const auto forPlatform = reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    // The entry point is null where EGL lacks the extension. A display without any surface is
    // tried first; the default display with a buffer of 1 x 1 pixel is the second choice.
    if (forPlatform && OpenOn(forPlatform(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr), false)) return;
    if (OpenOn(eglGetDisplay(EGL_DEFAULT_DISPLAY), true)) return;
    throw Error("Nothing can be drawn here: there is no OpenGL ES 3. On Debian, apt-get install libgl1-mesa-dri brings one that "
                "needs no graphics card.");
}

void GraphicsDevice::OpenWindow(SDL_Window* window) {
    // The old context goes first. If creating the new one fails, the device stays closed and the
    // next Get opens a hidden one.
    Close();
    context.visible = SDL_GL_CreateContext(window);
    if (!context.visible)
        throw Error("The window cannot draw with OpenGL ES 3 ({0}). On Debian, apt-get install libgl1-mesa-dri brings one that "
                    "needs no graphics card.",
            SDL_GetError());
    context.window = window;
}

void GraphicsDevice::Close() {
    device = nullptr;
    if (!context.IsOpen()) return;
    // Counted only when a context was really open, so closing twice raises it once. Whoever keeps
    // GL names can compare Life with the number noted at their creation.
    ++life;
    if (context.visible) SDL_GL_DeleteContext(context.visible);
    if (context.hidden != EGL_NO_CONTEXT) {
        // The context is released first: EGL puts off destroying a context or surface for as long
        // as it is current.
        eglMakeCurrent(context.display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        if (context.surface != EGL_NO_SURFACE) eglDestroySurface(context.display, context.surface);
        eglDestroyContext(context.display, context.hidden);
    }
    context = {};
}

bool GraphicsDevice::IsLost() {
    constexpr GLenum contextLost = 0x0507;
    if (!context.IsOpen()) return false;
    // A window's context that can no longer be made current counts as lost. This call also leaves
    // it current for the glGetError below.
    if (context.visible && SDL_GL_MakeCurrent(context.window, context.visible) != 0) return true;
    // Reads the queue of errors until it is empty or the loss turns up. Other errors are swallowed
    // here, so a later glGetError will not report them.
    for (GLenum error; (error = glGetError()) != GL_NO_ERROR;)
        if (error == contextLost) return true;
    return false;
}

GraphicsDevice& GraphicsDevice::Get() {
    if (!context.IsOpen()) OpenHidden();
    // Runs after every Close too: the new device starts with no programs and no buffers, since the
    // old names ended with their context.
    if (!device) {
        device = std::make_unique<GraphicsDevice>();
        device->Start();
    }
    return *device;
}

// ---- quads

void GraphicsDevice::Start() {
    glGenVertexArrays(1, &layout);
    // The layout is bound before the buffers because it records the index buffer and the
    // attributes. Later, binding the layout alone brings both back.
    glBindVertexArray(layout);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    constexpr int size = sizeof(Vertex);
    auto attribute = [](unsigned place, int count, GLenum type, size_t offset) {
        glEnableVertexAttribArray(place);
        // Bytes arrive in the shader as 0 to 1, so 255 becomes 1.0. Place 3, the page, is left as
        // a whole number because it picks a layer of the texture array.
        glVertexAttribPointer(place, count, type, type != GL_FLOAT && place != 3, size, reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    attribute(3, 1, GL_UNSIGNED_BYTE, offsetof(Vertex, page));
    attribute(4, 3, GL_UNSIGNED_BYTE, offsetof(Vertex, lit));
    attribute(5, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, flash));
    // Without a depth test the order of the quads decides what covers what. Culling is off, so
    // quads may be turned or mirrored.
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Fits colours already multiplied by alpha: the source is added whole, and the target is
    // dimmed by the source's alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
}

// The wind bytes have two meanings. With a speed above 0 the corner sways by up to half of wind.y.
// With speed 0 and wind.y above 0 it is a shadow: a corner with wind.z 0 stays in place, and one
// with 1 moves by sun.xy * wind.y * 12.
static constexpr const char* VertexCode = R"(#version 300 es
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in float page;
layout(location = 4) in vec3 looks;             // lit, grey, worn
layout(location = 5) in vec4 wind;              // flash, sway, phase, speed
uniform mat4 matrix;
uniform vec4 light;
uniform float time;
uniform vec4 sun;                               // how much longer shadows are, how far they turn; how violet, how strong
uniform vec4 shade;                             // their colour
out vec3 at;
out vec4 tint;
out vec4 style;
void main() {
    at = vec3(uv, page);
    style = vec4(looks, wind.x);
    tint = vec4(color.rgb * mix(vec3(1), light.rgb, looks.x) * color.a, color.a);
    vec3 place = position;
    if (wind.w > 0.0) place.x += wind.y * 0.5 * sin(time * wind.w * 8.0 + wind.z * 6.2832);
    else if (wind.y > 0.0) {                    // a shadow
        place.xz += sun.xy * wind.y * 12.0 * wind.z;
        tint = vec4(tint.rgb * (1.0 + shade.rgb + sun.z * vec3(1.4, 0.0, 0.9)), tint.a) * sun.w * shade.a;
        tint *= 1.0 - 0.85 * sun.z * wind.z;    // long ones fade towards their end
    }
    gl_Position = matrix * vec4(place, 1);
}
)";

// Has no version line, since Program puts that in front: it must come before all else. Whatever
// follows has to define vec4 Shade(vec4), which main calls with the texture's pixel.
static constexpr const char* FragmentCode = R"(
precision highp float;
precision highp sampler2DArray;
uniform sampler2DArray pages;
uniform sampler2D own;
uniform vec4 light;                             // of the hour
uniform float time;
uniform vec2 size;                              // of the target
in vec3 at;                                     // where on the page, and which one
in vec4 tint;                                   // in this light, multiplied by its alpha
in vec4 style;                                  // lit, grey, worn, flash
out vec4 result;
)";

// Used when a shader brings no code. The steps lie over one another: grey first, then worn, then
// flash, which at 1 gives plain white at the pixel's own alpha.
static constexpr const char* CommonCode = R"(
vec4 Shade(vec4 pixel) {
    pixel *= tint;
    float grey = dot(pixel.rgb, vec3(0.3, 0.59, 0.11));
    vec3 worn = (pixel.rgb * 0.55 + grey * 0.45) * vec3(0.94, 0.9, 0.82) + pixel.a * 0.05;
    pixel.rgb = mix(mix(mix(pixel.rgb, vec3(grey), style.y), worn, style.z), vec3(pixel.a), style.w);
    return pixel;
}
)";

static unsigned Compile(GLenum kind, const string& text, const string& file) {
    const unsigned shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (isGood) return shader;
    char words[2000] = {};
    glGetShaderInfoLog(shader, sizeof(words) - 1, nullptr, words);
    glDeleteShader(shader);
    throw Error("the shader {0} is no good: {1}", file.empty() ? "of all pictures" : file, words);
}

unsigned GraphicsDevice::Program(bool hasOwnTexture, const string& code, const string& file) {
    // The entry is made as 0 and filled only at the end, so a program that failed to compile or
    // link is tried again at the next call. The file is not part of the key: equal code shares one
    // program, and the name serves the error texts.
    auto& known = programs[{hasOwnTexture, code}];
    if (known) return known;
    const string fragment = string("#version 300 es\n") + FragmentCode + (code.empty() ? CommonCode : code) +
                            (hasOwnTexture ? "void main() { result = Shade(texture(own, at.xy)); }"
                                           : "void main() { result = Shade(texture(pages, at, -0.5)); }");
    const unsigned first = Compile(GL_VERTEX_SHADER, VertexCode, file), second = Compile(GL_FRAGMENT_SHADER, fragment, file);
    const unsigned program = glCreateProgram();
    glAttachShader(program, first);
    glAttachShader(program, second);
    glLinkProgram(program);
    // Only marks them: a shader lives on while it is attached to a program.
    glDeleteShader(first);
    glDeleteShader(second);
    int isGood = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isGood);
    if (!isGood) {
        glDeleteProgram(program);
        throw Error("the shader {0} does not fit together", file);
    }
    glUseProgram(program);
    // Units are fixed once per program: 0 for the pages, 1 for the run's own texture, 2 and up for
    // a material's textures in SetValues. glUniform1i writes to the program in use, hence
    // glUseProgram before it.
    glUniform1i(glGetUniformLocation(program, "pages"), 0);
    glUniform1i(glGetUniformLocation(program, "own"), 1);
    return known = program;
}

void GraphicsDevice::Begin(const View& next) {
    view = next;
    // Makes every program's note in views out of date. Both start at 0, so Begin has to come
    // before the first DrawQuads, or no matrix is sent.
    ++viewCount;
}

void GraphicsDevice::Stream(std::span<const Quad> stream) {
    glBindVertexArray(layout);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(stream.size_bytes()), stream.data(), GL_STREAM_DRAW);
    // The indices are the same for any quads, so they are rebuilt only when more are needed. 300
    // quads make room for 1024, 1500 for 2048. Quad 2 gets the corners 8, 9, 10 and 8, 10, 11.
    if (int(stream.size()) <= indexed) return;
    indexed = int(std::bit_ceil(std::max<size_t>(stream.size(), 1024)));
    std::vector<unsigned> corners;
    corners.reserve(size_t(indexed) * 6);
    for (unsigned i = 0; i < unsigned(indexed); ++i)
        for (unsigned corner : {0u, 1u, 2u, 0u, 2u, 3u}) corners.push_back(i * 4 + corner);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(unsigned)), corners.data(), GL_STATIC_DRAW);
}

/// The values that a shader with code of its own asks for.
static void SetValues(unsigned program, const Material& material, const Ref<PropertyBlock>& block) {
    // Units 0 and 1 are taken by the pages and the run's texture.
    int unit = 2;
    for (auto& [id, standard] : material.GetShader()->defaults.values) {
        const PropertyName name(id);
        const int place = glGetUniformLocation(program, name.Text().c_str());
        if (place < 0) continue;
        // The block wins over the material, the material over the globals, and the shader's
        // default comes last. A value of another type than the default is passed over like a
        // missing one.
        const auto* value = block ? block->Find(name) : nullptr;
        if (!value || value->index() != standard.index()) value = material.values.Find(name);
        if (!value || value->index() != standard.index()) value = Material::Globals().Find(name);
        if (!value || value->index() != standard.index()) value = &standard;
        if (auto* number = std::get_if<float>(value)) glUniform1f(place, *number);
        else if (auto* color = std::get_if<Color>(value)) glUniform4f(place, color->r, color->g, color->b, color->a);
        else {
            auto& texture = std::get<Ref<Texture>>(*value);
            const unsigned handle = texture ? texture->Handle() : 0;
            glActiveTexture(GL_TEXTURE0 + unsigned(unit));
            glBindTexture(GL_TEXTURE_2D, handle);
            glActiveTexture(GL_TEXTURE0);
            glUniform1i(place, unit++);
        }
    }
}

void GraphicsDevice::DrawQuads(
    int first, int count, const Ref<Texture>& texture, const Ref<Material>& material, const Ref<PropertyBlock>& block) {
    if (count <= 0) return;
    const bool hasCode = material && material->GetShader() && !material->GetShader()->code.empty();
    const unsigned program = hasCode ? material->GetShader()->Program(bool(texture)) : Program(bool(texture));
    if (!program) return;
    glUseProgram(program);
    // Uniforms belong to a program, so each one is told the view once after a Begin, at its first
    // draw. The globals read here are therefore also fixed until the next Begin.
    if (int& told = views[program]; told != viewCount) {
        told = viewCount;
        glUniformMatrix4fv(glGetUniformLocation(program, "matrix"), 1, GL_FALSE, &view.matrix[0][0]);
        glUniform4f(glGetUniformLocation(program, "light"), view.light.r, view.light.g, view.light.b, view.light.a);
        // Begins anew where no wave leaps: after whole rounds of each speed with two decimals, and of the wind's 255
        constexpr double Rounds = 5100 * 2 * glm::pi<double>();
        // Reduced as a double, before the float loses the fractions of a long time. A wind byte of
        // 1 makes 5100 / 255 * 8 = 160 whole waves until the restart.
        glUniform1f(glGetUniformLocation(program, "time"), float(std::fmod(view.time, Rounds)));
        static const std::pair<const char*, PropertyName> globals[] = {{"sun", "_Sun"}, {"shade", "_GlobalShadowColor"}};
        for (auto& [uniform, name] : globals) {
            const Color value = Material::Globals().GetColor(name, {0, 0, 0, 1});
            glUniform4f(glGetUniformLocation(program, uniform), value.r, value.g, value.b, value.a);
        }
        glUniform2f(glGetUniformLocation(program, "size"), view.size.x, view.size.y);
    }
    if (texture) {
        const unsigned handle = texture->Handle();
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, handle);
        glActiveTexture(GL_TEXTURE0);
    }
    if (hasCode) SetValues(program, *material, block);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, PagesHandle());
    glBindVertexArray(layout);
    // The offset is in bytes: first = 10 skips 60 indices, which is 240 bytes. The run must lie
    // within the quads last given to Stream.
    glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_INT, reinterpret_cast<const void*>(size_t(first) * 6 * sizeof(unsigned)));
    ++calls;
    quads += count;
}
