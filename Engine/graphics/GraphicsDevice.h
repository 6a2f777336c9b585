#pragma once
// The graphics device below the drawing. Only Engine/graphics/*.cpp includes this.
#include <GLES3/gl3.h>
#include "graphics/DrawList.h"

struct SDL_Window;

/// One OpenGL ES context: a window's, or one without any display. It opens when something is drawn first.
struct GraphicsDevice {
    static GraphicsDevice& Get();    // opens it
    static bool IsOpen();
    static int Life();    // grows when a context ends: all its names are void then
    static void OpenWindow(SDL_Window* window);
    static void Close();
    static bool IsLost();    // the system took it away

    /// The view for all that is drawn next, into the active target.
    struct View {
        Matrix4 matrix{1};
        Color light;
        double time = 0;
        Vector2 size{1};    // of the target, in pixels
    };
    void Begin(const View& view);
    void Stream(std::span<const Quad> quads);    // what DrawQuads counts in
    /// Quads with one texture and material; without them those of the pages.
    void DrawQuads(int first, int count, const Ref<Texture>& texture = nullptr, const Ref<Material>& material = nullptr,
        const Ref<PropertyBlock>& block = nullptr);

    /// The common shader; one that reads its run's texture; with code of its own, which gives the colour.
    unsigned Program(bool hasOwnTexture, const string& code = {}, const string& file = {});

    int calls = 0, quads = 0;    // since somebody set them to 0

private:
    void Start();
    std::map<std::pair<bool, string>, unsigned> programs;
    std::unordered_map<unsigned, int> views;    // which view a program has been told
    View view;
    int viewCount = 0;
    unsigned vertices = 0, indices = 0, layout = 0;
    int indexed = 0;
};

/// The texture that holds the pages, uploaded.
unsigned PagesHandle();
/// The place of plain white, for areas without a picture.
Vector3 WhitePlace();
