#pragma once
#include "graphics/Picture.h"
#include "resources/Resources.h"

ENUM(TextureFormat, RGBA32, RGB24, ARGB32, RGBAHalf, RGBAFloat, DXT1, DXT5, ETC_RGB4, ETC2_RGB, ETC2_RGBA1, ETC2_RGBA8, ASTC_4x4,
    ASTC_5x5, ASTC_6x6, ASTC_8x8, ASTC_10x10, ASTC_12x12);
ENUM(WrapMode, Clamp, Repeat);
ENUM(FilterMode, Smooth, Point);

/// A picture that code reads and writes. Pixels go to the graphics device with Upload, and only what changed.
/// It loads from .png and .svg: Load<Texture>("Scene/DefaultGround/DefaultGround_0_0"). A name of its own is written into `path`.
struct Texture : Resource {
    Texture() = default;
    Texture(int width, int height, const string& name = {});    // clear pixels
    explicit Texture(Picture picture, const string& name = {});
    Texture(const Texture& other);    // pixels and settings
    ~Texture() override;
    static Ref<Texture> FromPng(string_view bytes, const string& name = {});    // none when they are no picture

    int Width() const { return width; }
    int Height() const { return height; }
    virtual TextureFormat Format() const { return TextureFormat::RGBA32; }
    bool IsReadable() const { return true; }

    virtual const Picture& Pixels();                               // read back from the device if only that has them
    List<Color> GetPixels(int x, int y, int width, int height);    // a part outside is an error
    List<Color> GetPixels() { return GetPixels(0, 0, width, height); }
    void SetPixels(int x, int y, int width, int height, const List<Color>& colors);
    void SetPixels(const List<Color>& colors) { SetPixels(0, 0, width, height, colors); }
    void SetPixels(int x, int y, const Picture& part);    // clipped at the rim
    Pixel GetPixel(int x, int y) { return Pixels().At(x, y); }
    string RawData();                       // four bytes a pixel
    bool LoadRawData(string_view bytes);    // false when their number is wrong

    void Upload();
    void ForgetPixels();    // only the device keeps them; the next reader gets them back
    void Destroy();         // at once; whoever still shows it shows nothing

    WrapMode wrap = WrapMode::Clamp;
    FilterMode filter = FilterMode::Smooth;
    bool isData = false;    // no colours: alpha is a value like the others

    /// For the drawing: the device's name of it, uploaded.
    virtual unsigned Handle();

protected:
    void Change(int x, int y, int width, int height);    // what the next upload has to send
    void Release();
    int width = 0, height = 0;
    Picture pixels;    // may be empty: see ForgetPixels
    int changedLeft = 0, changedBottom = 0, changedRight = 0, changedTop = 0;
    unsigned handle = 0;
    int deviceLife = 0;    // of which device life the handle is
};

/// A texture that the device draws into.
struct RenderTarget : Texture {
    RenderTarget(
        int width, int height, bool hasDepth = false, TextureFormat format = TextureFormat::RGBA32, const string& name = {});
    ~RenderTarget() override;
    TextureFormat Format() const override { return format; }
    static bool Supports(TextureFormat format);
    void Resize(int width, int height);    // forgets what it showed
    unsigned Handle() override;
    const Picture& Pixels() override;    // read back each time
    Picture ReadBack();
    unsigned Frame();    // the device's frame buffer

    /// Pictures are drawn into it until the next call; none: the screen.
    static void Activate(const Ref<RenderTarget>& target);
    static Ref<RenderTarget> Active();
    /// Copies the pixels of the active target into a texture.
    static void Read(const Ref<Texture>& into, int x = 0, int y = 0);

    /// One from a pool, of that size; ReleaseTemporary gives it back.
    static Ref<RenderTarget> Temporary(
        int width, int height, bool hasDepth = false, TextureFormat format = TextureFormat::RGBA32);
    static void ReleaseTemporary(const Ref<RenderTarget>& target);

private:
    void ReleaseFrame();
    TextureFormat format;
    bool hasDepth;
    unsigned frame = 0, depth = 0;
};
