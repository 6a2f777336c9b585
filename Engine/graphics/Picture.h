#pragma once
#include "core/Core.h"

/// One pixel as it is stored.
struct Pixel {
    unsigned char r = 0, g = 0, b = 0, a = 0;
    constexpr Pixel() = default;
    constexpr Pixel(int r, int g, int b, int a = 255)
        : r((unsigned char)r), g((unsigned char)g), b((unsigned char)b), a((unsigned char)a) {}
    Pixel(const Color& color);
    operator Color() const { return {float(r) / 255, float(g) / 255, float(b) / 255, float(a) / 255}; }
    bool operator==(const Pixel&) const = default;
};

/// Pixels in memory, rows from the bottom up. Their colours are not multiplied by alpha unless a function says so.
struct Picture {
    Picture() = default;
    Picture(int width, int height, Pixel fill = {})
        : width(width), height(height), pixels(size_t(std::max(width, 0)) * size_t(std::max(height, 0)), fill) {}
    bool IsEmpty() const { return pixels.empty(); }
    Pixel& At(int x, int y) { return pixels[size_t(y) * size_t(width) + size_t(x)]; }
    const Pixel& At(int x, int y) const { return pixels[size_t(y) * size_t(width) + size_t(x)]; }

    void Premultiply();
    void Unmultiply();
    /// The part inside a rectangle; what lies outside the picture is clear.
    Picture Cut(int x, int y, int width, int height) const;

    static Picture FromPng(string_view bytes);    // empty when they are no picture
    string ToPng(bool hasAlpha = true) const;     // quick rather than small
    string ToSmallPng() const;                    // with the 256 colours that suit it best, without alpha
    void Save(const std::filesystem::path& file, bool hasAlpha = true) const;

    int width = 0, height = 0;
    std::vector<Pixel> pixels;
};

/// A drawing in lines and shapes, which can be painted at any size. Painting is safe on every thread.
struct Drawing {
    static Drawing FromSvg(string text, const string& file);    // reports what it cannot paint, with the file's name

    Picture Paint(int width, int height) const;    // the whole view; colours multiplied by alpha

    string svg;
    Rect view;    // its viewBox, y down
};
