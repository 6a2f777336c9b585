/*
 * Draws what a camera sees into a texture, writes pictures as PNG files with a line of text behind
 * them, and reads both back. Saving runs from CaptureImage through SaveImageAsyn to SavePhoto,
 * loading through LoadPhoto; each of the two tasks leaves the file work to InBackground and calls
 * back once that is done. SaveText shares the Write step with photos, and FileCheck and the
 * loading of a folder share FilesOf. The Worker at the end stands apart: one thread that runs
 * queued actions in the order they were added.
 */
#include "util/PhotoFiles.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "graphics/Texture.h"
#include <condition_variable>
#include <filesystem>
#include <fstream>
#include <thread>

namespace fs = std::filesystem;
using IO = GameUtils::IO;

// ---- what a camera sees

Ref<Texture> IO::CaptureImage(const Ref<Camera>& camera, int width, int height, float size) {
    const auto before = camera->target;
    if (before) width = before->Width(), height = before->Height();
    // Each side is at least one pixel: a width of 100 at a size of 0.001 comes to 0 and is raised
    // to 1.
    auto target = New<RenderTarget>(std::max(1, ToInt(float(width) * size)), std::max(1, ToInt(float(height) * size)), true);
    camera->target = target;
    const bool isDrawn = Guard([&] { camera->Render(); });
    // The camera gets its former target back whether or not the drawing succeeded; the picture is
    // read from the local target afterwards.
    camera->target = before;
    return isDrawn ? New<Texture>(target->ReadBack()) : nullptr;
}
Ref<Texture> IO::CaptureImage(const Ref<Camera>& camera, float size) {
    const Vector2 screen = Screen::Size();
    return CaptureImage(camera, ToInt(screen.x), ToInt(screen.y), size);
}
Ref<Texture> IO::SaveCaptureImageAsyn(
    const Ref<Camera>& camera, const string& path, const string& extendedData, const ImageIOEventDataAct& OnSaveEnd, float size) {
    return SaveImageAsyn(CaptureImage(camera, size), path, extendedData, OnSaveEnd);
}

// ---- photo files

/// Beside it first: a full disk leaves no half photo.
static void Write(const string& path, const string& bytes) {
    const string beside = path + ".part";
    std::ofstream file(beside, std::ios::binary);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    // Closing flushes what is still buffered, so the test below must come after it to notice a
    // disk that fills up at the end. A file that could not be opened is caught there too.
    file.close();
    if (!file) {
        // With an error code a failed removal does not throw, and the caller gets the Error below
        // instead.
        std::error_code ignored;
        fs::remove(beside, ignored);
        throw Error("{0} can't be written", path);
    }
    // The rename replaces a file that already has this name; until then the old one stays whole.
    fs::rename(beside, path);
}
static string ReadFile(const string& path) {
    // A file that can't be opened gives an empty string rather than an exception, and LoadPhoto
    // relies on that.
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}
/// The text behind the picture. A last empty line does not count.
static string LastLine(const string& bytes) {
    // For "ab\ncd\r\n" end goes from 7 to 5, the last break before it is at 2, and "cd" comes
    // back. Without a break the whole string is the line.
    size_t end = bytes.size();
    if (end > 0 && bytes[end - 1] == '\n') --end;
    if (end > 0 && bytes[end - 1] == '\r') --end;
    // An empty rest must not reach end - 1, which would wrap round to a huge position.
    const size_t start = end == 0 ? string::npos : bytes.find_last_of("\r\n", end - 1);
    return bytes.substr(start == string::npos ? 0 : start + 1, end - (start == string::npos ? 0 : start + 1));
}

// The parameters are taken by value because the caller's references may be gone when the coroutine
// resumes.
static Task<> SavePhoto(Picture picture, string path, string text, ImageIOEventDataAct onEnd) {
    string bytes;
    try {
        bytes = co_await InBackground<string>({nullptr, [picture = std::move(picture), path, text] {
            // The text must hold no line break, since LastLine returns only what follows the last
            // one.
            string whole = picture.ToPng(false) + "\n" + text;
            Write(path, whole);
            return whole;
        }});
    } catch (const std::exception& error) { LogWarning("照片保存失败：{0}，{1}", path, error.what()); }
    if (!bytes.empty()) Log("照片已放至:{0}", path);
    // This is reached after a failure as well. The bytes are then still empty, because the task
    // returns them only after Write has succeeded.
    onEnd({path, text, std::move(bytes)});
}
Ref<Texture> IO::SaveImageAsyn(
    const Ref<Texture>& screenShot, const string& path, const string& extendedData, const ImageIOEventDataAct& OnSaveEnd) {
    // A failed capture arrives here as null: nothing is written and OnSaveEnd is not called.
    if (!screenShot) return nullptr;
    const size_t end = path.rfind('/');
    if (end == string::npos) throw Error("a photo needs a folder: {0}", path);
    // The folder is made before the task starts, so a failure here throws straight to the caller.
    fs::create_directories(path.substr(0, end));
    SavePhoto(screenShot->Pixels(), path, extendedData, OnSaveEnd);
    return screenShot;
}

static Task<> LoadPhoto(string path, ImageIOEventDataAct onEnd) {
    string bytes = co_await InBackground<string>({nullptr, [path] { return ReadFile(path); }});
    // A missing file and an empty one look the same here, and in both cases onEnd is not called.
    if (bytes.empty()) {
        LogError("图片不存在");
        co_return;
    }
    const string text = LastLine(bytes);
    onEnd({path, text, std::move(bytes)});
}
void IO::LoadCaptureImageAsyn(const string& path, const ImageIOEventDataAct& onLoadEnd) { LoadPhoto(path, onLoadEnd); }

static List<string> FilesOf(const string& directory) {
    List<string> files;
    // With the error code a missing folder gives an empty list instead of an exception. Subfolders
    // are not entered, and the order of the names is unspecified.
    std::error_code missing;
    for (auto& entry : fs::directory_iterator(directory, missing))
        if (entry.is_regular_file()) files.Add(entry.path().string());
    return files;
}
void IO::LoadCaptureAllImageAsyn(const string& directory, const ImageIOEventDataAct& onLoadEnd) {
    const auto files = FilesOf(directory);
    Log("{0};{1}", files.Count(), directory);
    for (auto& file : files) {
        Log("LoadImage:{0}", file);
        LoadCaptureImageAsyn(file, onLoadEnd);
    }
}

// ---- pictures and bytes

string IO::Texture2DToBytes(const Ref<Texture>& texture2D) { return texture2D->Pixels().ToPng(); }
Ref<Texture> IO::BytesToTexture2D(string_view data) { return Texture::FromPng(data); }
Ref<Texture> IO::TextureToTexture2D(const Ref<Texture>& texture, int width, int height) {
    // Takes the nearest source pixel without blending. Multiplying before dividing keeps the
    // fraction: from 2 to 3 pixels, x = 2 reads 2 * 2 / 3 = 1, the last column.
    const Picture& from = texture->Pixels();
    Picture scaled(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) scaled.At(x, y) = from.At(x * from.width / width, y * from.height / height);
    return New<Texture>(std::move(scaled));
}
Ref<Texture> IO::TextureToTexture2D(const Ref<Texture>& texture) { return New<Texture>(texture->Pixels()); }

// ---- plain files

void IO::Delete(const string& path) { fs::remove(path); }
void IO::SaveText(const string& saveData, const string& path, const string& name) {
    const string file = name.empty() ? path : path + "/" + name;
    try {
        fs::create_directories(path);
        Write(file, saveData);
    } catch (const std::exception&) {
        Log("保存文本失败：{0}", file);
        throw;
    }
    Log("保存文本：{0}", file);
}
void IO::FileCheck(
    const string& directory, const List<string>& paths, const FileCheckCallback& onLack, const FileCheckCallback& onSurplus) {
    // Works on a copy from which each file found is struck off. With "d/a" and "d/b" expected and
    // "d/b" and "d/c" present, onLack gets "d/c" and onSurplus gets "d/a". Paths are compared as
    // text, so they must be spelt as FilesOf gives them.
    List<string> expected = paths;
    for (auto& file : FilesOf(directory)) {
        const int place = expected.IndexOf(file);
        if (place >= 0) expected.RemoveAt(place);
        else onLack(file);
    }
    for (auto& file : expected) onSurplus(file);
}

Routine GameUtils::WWWLoad::LoadWWWImage(string path, Action<Ref<Texture>, string> onLoadEnd) {
    const string bytes = co_await InBackground<string>({nullptr, [path] { return ReadFile(path); }});
    if (auto texture = Texture::FromPng(bytes)) onLoadEnd(texture, LastLine(bytes));
    else LogError("图片不存在");
}

// ---- one worker

namespace {
// The mutex guards the queue and the start of the thread.
struct Worker {
    void Add(std::function<void()> action) {
        {
            const std::lock_guard lock(mutex);
            waiting.push_back(std::move(action));
            // The thread starts with the first action. Run then waits for the mutex until Add has
            // let go of it.
            if (!thread.joinable()) thread = std::jthread([this](std::stop_token end) { Run(end); });
        }
        ready.notify_one();
    }
    void Run(std::stop_token end) {
        // After a stop request the wait still returns true while actions are left, so the queue is
        // emptied before the thread ends.
        for (std::unique_lock lock(mutex); ready.wait(lock, end, [this] { return !waiting.empty(); });) {
            auto action = std::move(waiting.front());
            waiting.pop_front();
            // The lock is open while an action runs, so that others, and the action itself, can
            // add more.
            lock.unlock();
            Guard([&] { action(); });
            lock.lock();
        }
    }
    std::mutex mutex;
    std::condition_variable_any ready;
    std::deque<std::function<void()>> waiting;
    std::jthread thread;    // last: it ends before the others go
};
}
void GameUtils::ThreadUtils::AddAction(std::function<void()> action) {
    static Worker worker;
    worker.Add(std::move(action));
}
