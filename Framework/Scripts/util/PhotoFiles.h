#pragma once
#include "util/GameUtils.h"

struct Camera;
struct Texture;

/// A photo that was written or read: the whole file, and the line of text that lies behind its picture. No bytes: it
/// could not be written.
struct ImageIOEventData {
    string path, data, bytes;
};
using ImageIOEventDataAct = Action<ImageIOEventData>;
using FileCheckCallback = Action<string>;

/// Pictures of what a camera sees, and photos as files: a PNG, a line feed, one line of text. Every viewer shows them,
/// the game finds its text again.
/// Files are written and read beside the game; the answers come in a later frame.
struct GameUtils::IO {
    /// One picture, now. A camera with a target of its own gives its size.
    static Ref<Texture> CaptureImage(const Ref<Camera>& camera, int width, int height, float size = 1);
    static Ref<Texture> CaptureImage(const Ref<Camera>& camera, float size = 1);    // as large as the screen
    static Ref<Texture> SaveCaptureImageAsyn(const Ref<Camera>& camera, const string& path, const string& extendedData,
        const ImageIOEventDataAct& OnSaveEnd = {}, float size = 1);
    static Ref<Texture> SaveImageAsyn(const Ref<Texture>& screenShot, const string& path, const string& extendedData,
        const ImageIOEventDataAct& OnSaveEnd = {});
    static void LoadCaptureImageAsyn(const string& path, const ImageIOEventDataAct& onLoadEnd);
    static void LoadCaptureAllImageAsyn(const string& directory, const ImageIOEventDataAct& onLoadEnd);

    static string Texture2DToBytes(const Ref<Texture>& texture2D);
    static Ref<Texture> BytesToTexture2D(string_view data);    // none when it is no picture
    static Ref<Texture> TextureToTexture2D(const Ref<Texture>& texture, int width, int height);
    static Ref<Texture> TextureToTexture2D(const Ref<Texture>& texture);

    static void Delete(const string& path);
    static void SaveText(const string& saveData, const string& path, const string& name = {});
    /// Tells each file that nobody expects there, then each that is expected and missing.
    static void FileCheck(
        const string& directory, const List<string>& paths, const FileCheckCallback& onLack, const FileCheckCallback& onSurplus);
};

struct GameUtils::WWWLoad {
    static Routine LoadWWWImage(string path, Action<Ref<Texture>, string> onLoadEnd);
};

struct IThreadLink {
    virtual ~IThreadLink() = default;
    virtual void RunActing() = 0;
};
/// One worker for small things in their order. It only gets copies: the game's objects belong to the main thread.
struct GameUtils::ThreadUtils {
    static void AddAction(std::function<void()> action);
    static void AddAction(std::shared_ptr<IThreadLink> link) {
        AddAction([link] { link->RunActing(); });
    }
};
