/*
 * Keeps pictures as pixels in memory and as textures on the graphics device, and brings the two in
 * line when one is asked for. Writers change the memory side and mark a rectangle, which Upload
 * sends; Handle makes the device texture at first use and again after the device life has changed.
 * Colours in memory are not multiplied by alpha, while those sent are, unless isData is set.
 * Render targets go the other way: the device draws into them and ReadBack fetches the result.
 * Targets that were given back wait in a small pool.
 */
#include "graphics/Texture.h"
#include "graphics/GraphicsDevice.h"

DESCRIBE(Texture, Resource);

static Ref<Texture> LoadTexture(const string& path, const string& file) {
    std::ifstream in(file, std::ios::binary);
    string bytes{std::istreambuf_iterator<char>(in), {}};
    Picture picture;
    if (EndsWith(file, ".svg")) {
        const auto drawing = Drawing::FromSvg(std::move(bytes), file);
        // A drawing has no pixels of its own, so its view sets them: a view 63.6 wide becomes 64
        // pixels.
        picture = drawing.Paint(int(std::lround(drawing.view.width)), int(std::lround(drawing.view.height)));
        picture.Unmultiply();
    } else picture = Picture::FromPng(bytes);
    if (picture.IsEmpty()) throw Error("{0} is no picture that can be read", file);
    return New<Texture>(std::move(picture), path);
}
static const ResourceKind<Texture> textures({".svg", ".png"}, &LoadTexture);

Texture::Texture(int width, int height, const string& name) : Texture(Picture(width, height), name) {}
// Width and height are declared before pixels, so they are read before the picture is moved away.
// The whole area is marked as changed.
Texture::Texture(Picture picture, const string& name) : width(picture.width), height(picture.height), pixels(std::move(picture)) {
    if (width <= 0 || height <= 0) throw Error("a texture of {0} x {1} pixels", width, height);
    path = name;
    Change(0, 0, width, height);
}
// Pixels() may have to read them back from the device and keep them in the other texture, hence
// the cast. The copy starts without a handle and gets its own at first use.
Texture::Texture(const Texture& other) : Texture(const_cast<Texture&>(other).Pixels(), other.path) {
    wrap = other.wrap;
    filter = other.filter;
}
Texture::~Texture() { Release(); }

// Bad bytes give null here, where LoadTexture throws.
Ref<Texture> Texture::FromPng(string_view bytes, const string& name) {
    auto picture = Picture::FromPng(bytes);
    return picture.IsEmpty() ? nullptr : New<Texture>(std::move(picture), name);
}

void Texture::Release() {
    // A handle from an earlier device life is just forgotten: its number may by now belong to
    // another texture.
    if (handle && deviceLife == GraphicsDevice::Life() && GraphicsDevice::IsOpen()) glDeleteTextures(1, &handle);
    handle = 0;
}
void Texture::Destroy() {
    // From here on Handle gives 0, so the device texture is not made again. Width and height stay
    // as they were.
    MarkDestroyed();
    Release();
    pixels = {};
}

void Texture::Change(int x, int y, int wide, int high) {
    // Equal left and right mean that nothing is waiting. Otherwise one rectangle grows around both
    // parts: 2 x 2 at 0,0 and then 4 x 4 at 10,10 make 14 x 14 pixels to send.
    if (changedRight == changedLeft) {
        changedLeft = x, changedBottom = y, changedRight = x + wide, changedTop = y + high;
        return;
    }
    changedLeft = std::min(changedLeft, x);
    changedBottom = std::min(changedBottom, y);
    changedRight = std::max(changedRight, x + wide);
    changedTop = std::max(changedTop, y + high);
}

// ---- pixels

/// The device has no way to read a texture but through a frame buffer.
static Picture ReadTexture(unsigned handle, int width, int height) {
    int before = 0;
    unsigned frame = 0;
    // The frame buffer bound before is put back at the end, so that reading in the middle of a
    // drawing does not redirect it.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    Picture picture(width, height);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(before));
    glDeleteFramebuffers(1, &frame);
    picture.Unmultiply();
    return picture;
}

// Empty pixels with a width mean that ForgetPixels or Destroy dropped them. A destroyed texture
// has no handle and gives clear pixels. The reference is to the member itself, so a later
// ForgetPixels empties what the caller holds.
const Picture& Texture::Pixels() {
    if (pixels.IsEmpty() && width > 0) {
        if (const unsigned known = Handle()) pixels = ReadTexture(known, width, height);
        else pixels = Picture(width, height);
    }
    return pixels;
}

void Texture::ForgetPixels() {
    // Changes must go first, since Handle returns an existing texture without sending them. If
    // there is none yet, Upload does nothing and Handle sends the whole picture. Without a handle
    // the pixels are kept, as nothing else has them.
    Upload();
    if (Handle()) pixels = {};
}

List<Color> Texture::GetPixels(int x, int y, int wide, int high) {
    if (x < 0 || y < 0 || wide < 0 || high < 0 || x + wide > width || y + high > height)
        throw Error("pixels {0},{1} to {2},{3} of a texture of {4} x {5}", x, y, x + wide, y + high, width, height);
    auto& all = Pixels();
    List<Color> colors;
    colors.reserve(size_t(wide) * size_t(high));
    for (int row = 0; row < high; ++row)
        for (int column = 0; column < wide; ++column) colors.push_back(all.At(x + column, y + row));
    return colors;
}

// Colours come row by row, `wide` to a row: with 4 to a row, row 2, column 1 is colors[9]. Too few
// are an error, those beyond the part are ignored.
void Texture::SetPixels(int x, int y, int wide, int high, const List<Color>& colors) {
    if (x < 0 || y < 0 || wide < 0 || high < 0 || x + wide > width || y + high > height)
        throw Error("pixels {0},{1} to {2},{3} of a texture of {4} x {5}", x, y, x + wide, y + high, width, height);
    if (colors.Count() < wide * high) throw Error("{0} colours for {1} x {2} pixels", colors.Count(), wide, high);
    // Brings back forgotten pixels; without it the loop would write into an empty picture.
    Pixels();
    for (int row = 0; row < high; ++row)
        for (int column = 0; column < wide; ++column) pixels.At(x + column, y + row) = colors[row * wide + column];
    // An empty part must not reach Change, which would stretch a waiting rectangle to its corner.
    if (wide && high) Change(x, y, wide, high);
}

void Texture::SetPixels(int x, int y, const Picture& part) {
    // The part may hang over any side. 8 x 8 pixels at -3,2 of a 16 x 16 texture cover columns 0
    // to 4 and rows 2 to 9, and each row is copied from column 3 of the part.
    const int left = std::max(x, 0), bottom = std::max(y, 0), right = std::min(width, x + part.width),
              top = std::min(height, y + part.height);
    if (left >= right || bottom >= top) return;
    Pixels();
    for (int row = bottom; row < top; ++row) std::copy_n(&part.At(left - x, row - y), right - left, &pixels.At(left, row));
    Change(left, bottom, right - left, top - bottom);
}

string Texture::RawData() {
    auto& all = Pixels();
    return {reinterpret_cast<const char*>(all.pixels.data()), all.pixels.size() * sizeof(Pixel)};
}
bool Texture::LoadRawData(string_view bytes) {
    if (bytes.size() != size_t(width) * size_t(height) * sizeof(Pixel)) return false;
    // Nothing is read back from the device, because all of it is overwritten next.
    if (pixels.IsEmpty()) pixels = Picture(width, height);
    std::memcpy(pixels.pixels.data(), bytes.data(), bytes.size());
    Change(0, 0, width, height);
    return true;
}

// ---- on the device

void Texture::Upload() {
    if (!GraphicsDevice::IsOpen() || !handle || deviceLife != GraphicsDevice::Life()) return;    // the first drawing sends all
    const int wide = changedRight - changedLeft, high = changedTop - changedBottom;
    if (wide <= 0 || high <= 0) return;
    Picture part = pixels.Cut(changedLeft, changedBottom, wide, high);
    // Only the cut copy is multiplied; the pixels in memory stay as their writer gave them.
    if (!isData) part.Premultiply();
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexSubImage2D(GL_TEXTURE_2D, 0, changedLeft, changedBottom, wide, high, GL_RGBA, GL_UNSIGNED_BYTE, part.pixels.data());
    changedLeft = changedRight = changedBottom = changedTop = 0;
}

// Works on the texture that is bound, so callers bind first. The filters use no smaller levels:
// just level 0 is ever filled, and the device's default filter would treat such a texture as
// incomplete.
static void SetSampling(const Texture& texture) {
    const int filter = texture.filter == FilterMode::Point ? GL_NEAREST : GL_LINEAR,
              wrap = texture.wrap == WrapMode::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

unsigned Texture::Handle() {
    if (IsDestroyed()) return 0;
    GraphicsDevice::Get();
    // Changes that still wait are not sent here; that is left to Upload.
    if (handle && deviceLife == GraphicsDevice::Life()) return handle;
    // Pixels lost together with an earlier device life cannot be recovered, so the new texture is
    // clear then.
    Picture all = pixels.IsEmpty() ? Picture(width, height) : pixels;
    if (!isData) all.Premultiply();
    glGenTextures(1, &handle);
    deviceLife = GraphicsDevice::Life();
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, all.pixels.data());
    SetSampling(*this);
    // The whole picture has just gone over, so nothing is left for Upload.
    changedLeft = changedRight = changedBottom = changedTop = 0;
    return handle;
}

// ---- targets

static PerGame<Ref<RenderTarget>> active;
// Targets given back, the longest waiting first, at most eight.
static PerGame<std::vector<Ref<RenderTarget>>> spare;

// Sizes are brought into 1 to 8192, so 0 x 0 becomes 1 x 1. Nothing is made on the device before
// Frame is called.
RenderTarget::RenderTarget(int width, int height, bool hasDepth, TextureFormat format, const string& name)
    : format(format), hasDepth(hasDepth) {
    this->width = std::clamp(width, 1, 8192);
    this->height = std::clamp(height, 1, 8192);
    path = name;
}
RenderTarget::~RenderTarget() { ReleaseFrame(); }

// Must run before the size changes or the object goes. Release takes the colour texture and sets
// the handle to 0, so the base destructor finds nothing more to delete.
void RenderTarget::ReleaseFrame() {
    if (frame && deviceLife == GraphicsDevice::Life() && GraphicsDevice::IsOpen()) {
        glDeleteFramebuffers(1, &frame);
        if (depth) glDeleteRenderbuffers(1, &depth);
    }
    frame = depth = 0;
    Release();
}

void RenderTarget::Resize(int wide, int high) {
    // Clamped before the comparison: asking 8192 for 10000 changes nothing and keeps the picture.
    wide = std::clamp(wide, 1, 8192), high = std::clamp(high, 1, 8192);
    if (wide == width && high == height) return;
    ReleaseFrame();
    width = wide;
    height = high;
    pixels = {};
}

// Formats of eight bits a channel always work, as Frame stores them all as RGBA8. Half floats need
// either extension, full floats the first one, and compressed formats cannot be drawn into.
bool RenderTarget::Supports(TextureFormat format) {
    if (format == TextureFormat::RGBA32 || format == TextureFormat::ARGB32 || format == TextureFormat::RGB24) return true;
    if (format != TextureFormat::RGBAHalf && format != TextureFormat::RGBAFloat) return false;
    GraphicsDevice::Get();
    // The extensions can be asked for only once there is a device, hence the call before.
    const auto* all = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    const string_view extensions = all ? all : "";
    return Contains(extensions, "GL_EXT_color_buffer_float") ||
           (format == TextureFormat::RGBAHalf && Contains(extensions, "GL_EXT_color_buffer_half_float"));
}

// Texture and frame buffer are made together, so the texture is never there without a way to draw
// into it.
unsigned RenderTarget::Handle() {
    Frame();
    return handle;
}

unsigned RenderTarget::Frame() {
    if (IsDestroyed()) throw Error("this target was destroyed");
    GraphicsDevice::Get();
    if (frame && deviceLife == GraphicsDevice::Life()) return frame;
    int before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    // Names from an earlier device life are dropped without deleting them, as in Release.
    frame = depth = handle = 0;
    deviceLife = GraphicsDevice::Life();
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    const bool isHalf = format == TextureFormat::RGBAHalf, isFloat = format == TextureFormat::RGBAFloat;
    glTexImage2D(GL_TEXTURE_2D, 0,
        isHalf    ? GL_RGBA16F
        : isFloat ? GL_RGBA32F
                  : GL_RGBA8,
        width, height, 0, GL_RGBA,
        isHalf    ? GL_HALF_FLOAT
        : isFloat ? GL_FLOAT
                  : GL_UNSIGNED_BYTE,
        nullptr);
    SetSampling(*this);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    if (hasDepth) {
        glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        // Depth and stencil share one buffer, attached to both points at once.
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
    }
    const GLenum state = glCheckFramebufferStatus(GL_FRAMEBUFFER);
    if (state == GL_FRAMEBUFFER_COMPLETE) {
        // The texture was made without data, so its content is undefined until this clears it.
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    // Put back before the check throws, so that a failure does not leave this target bound.
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(before));
    if (state != GL_FRAMEBUFFER_COMPLETE)
        throw Error("the device cannot draw into a target of {0} x {1}, {2}", width, height, format);
    return frame;
}

void RenderTarget::Activate(const Ref<RenderTarget>& target) { active = target; }
Ref<RenderTarget> RenderTarget::Active() { return active.Get(); }

Picture RenderTarget::ReadBack() {
    Picture picture(width, height);
    int before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    // Frame makes the target if need be, so one that was never drawn into reads as clear.
    glBindFramebuffer(GL_FRAMEBUFFER, Frame());
    if (format == TextureFormat::RGBAHalf || format == TextureFormat::RGBAFloat) {
        // Float targets are read as floats and then narrowed to the bytes of a Pixel, so finer
        // steps are lost.
        std::vector<Vector4> values(picture.pixels.size());
        glReadPixels(0, 0, width, height, GL_RGBA, GL_FLOAT, values.data());
        for (size_t i = 0; i < values.size(); ++i)
            picture.pixels[i] = Pixel(Color(values[i].x, values[i].y, values[i].z, values[i].w));
    } else glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(before));
    picture.Unmultiply();
    return picture;
}
// The device may have drawn since the last call, so nothing is reused. The next call replaces what
// the returned reference shows.
const Picture& RenderTarget::Pixels() { return pixels = ReadBack(); }

void RenderTarget::Read(const Ref<Texture>& into, int x, int y) {
    if (!active.Get()) throw Error("no target is active to be read");
    into->SetPixels(x, y, active.Get()->ReadBack());
}

// Only an exact match in size, depth and format is taken, and it leaves the pool. It still shows
// what its last user drew, so clear it before drawing.
Ref<RenderTarget> RenderTarget::Temporary(int width, int height, bool hasDepth, TextureFormat format) {
    auto& pool = spare.Get();
    for (size_t i = 0; i < pool.size(); ++i)
        if (pool[i]->width == width && pool[i]->height == height && pool[i]->hasDepth == hasDepth && pool[i]->format == format) {
            auto found = pool[i];
            pool.erase(pool.begin() + long(i));
            return found;
        }
    return New<RenderTarget>(width, height, hasDepth, format, "Temporary");
}
void RenderTarget::ReleaseTemporary(const Ref<RenderTarget>& target) {
    auto& pool = spare.Get();
    // A target put in twice would be handed to two users at once.
    if (!target || std::find(pool.begin(), pool.end(), target) != pool.end()) return;
    // The one that has waited longest makes room.
    if (pool.size() >= 8) pool.erase(pool.begin());
    pool.push_back(target);
}
