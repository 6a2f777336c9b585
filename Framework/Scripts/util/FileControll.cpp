/*
 * Does file work on top of std::filesystem: paths, listings, reading, writing in an encoding,
 * copying and moving. Listings build on Within, which GetSubFolders repeats down the tree;
 * AllFiles and CopyFolder start from its result. Contents are written through WriteWholeFile.
 * Failures show in different ways: reading returns none, WriteFile logs, WriteTxtFile throws, and
 * the copies return false when a file can't be copied.
 */
#include "util/FileControll.h"
#include "resources/Profile.h"
#include <iconv.h>

namespace fs = std::filesystem;

bool FileControll::FileExist(const string& path) { return fs::is_regular_file(path); }
bool FileControll::FolderExist(const string& path) { return fs::is_directory(path); }
bool FileControll::CreateFile(const string& path) {
    // Anything of that name stops it, a folder too. Opening the stream on an existing file would
    // empty it.
    if (fs::exists(path)) return false;
    std::ofstream file(path);
    return FileExist(path);
}
bool FileControll::CreateFolder(const string& path) {
    if (FolderExist(path)) return false;
    // Missing parents are made as well.
    fs::create_directories(path);
    return FolderExist(path);
}
void FileControll::DeleteFile(const string& path) {
    if (FileExist(path)) fs::remove(path);
}
void FileControll::DeleteFolder(const string& path, bool recursive) {
    if (!FolderExist(path)) return;
    if (recursive) fs::remove_all(path);
    else fs::remove(path);
}

// ---- paths

static string WholePath(const string& path) { return fs::absolute(path).lexically_normal().string(); }
// With the slash, names can be appended, and a comparison of beginnings stops at the border of a
// folder.
static string Ended(const string& folder) { return folder.ends_with('/') ? folder : folder + "/"; }

string FileControll::GetFileFolder(const string& path) { return fs::path(WholePath(path)).parent_path().string(); }
string FileControll::CombineFilePath(const string& folder, const string& fileName) {
    if (FolderExist(folder)) return Ended(WholePath(folder)) + fileName;
    LogError("目录不存在：{0}", folder);
    return {};
}
string FileControll::GetRelativePath(const string& path, const string& basePath) {
    string base = MakePathPerfect(WholePath(basePath));
    // Without its slash the base leaves one at the front of the result: "/a/b/c.txt" seen from
    // "/a/b" gives "/c.txt".
    if (base.ends_with('/')) base.pop_back();
    return Replace(MakePathPerfect(WholePath(path)), base, "");
}

/// A link may lead back up: it is no folder below this one.
static List<string> Within(const string& folder, bool wantsFolders) {
    List<string> found;
    if (fs::is_directory(folder))
        for (auto& entry : fs::directory_iterator(folder))
            if (wantsFolders ? entry.is_directory() && !entry.is_symlink() : entry.is_regular_file())
                found.Add(Ended(folder) + entry.path().filename().string());
    // directory_iterator promises no order, so sorting keeps the listings the same from run to
    // run.
    return found.SortBy([](auto& path) { return path; });
}
// The folder itself comes first, then each one below it followed by its own. CopyFolder relies on
// that first place.
List<string> FileControll::GetSubFolders(const string& folder) {
    List<string> found{Ended(folder)};
    for (auto& below : Within(folder, true)) found.AddRange(GetSubFolders(below));
    return found;
}
List<string> FileControll::GetFolderFiles(const string& folder, const string& endWith) {
    return Within(folder, false).Where([&](auto& path) { return path.ends_with(endWith); });
}
List<string> FileControll::AllFiles(const string& folder, const string& endWith) {
    List<string> found;
    for (auto& below : GetSubFolders(folder)) found.AddRange(GetFolderFiles(below, endWith));
    return found;
}

// ---- reading and writing

optional<string> FileControll::ReadFile(const string& path) { return ::ReadFile(path); }
optional<string> FileControll::ReadTxtFile(const string& path, EncodingType encoding) {
    const auto bytes = ReadFile(path);
    return bytes ? optional(TextUtil::Decode(*bytes, encoding)) : std::nullopt;
}
optional<List<string>> FileControll::ReadTxtFileLine(const string& path) {
    const auto text = FileExist(path) ? ReadTxtFile(path) : std::nullopt;
    if (!text) {
        // A missing file gives none silently; only one that is there and can't be read is logged.
        if (FileExist(path)) LogError("文件未能读取{0}", path);
        return std::nullopt;
    }
    auto lines = Split(Replace(*text, "\r\n", "\n"), "\n");
    // A closing line break leaves an empty piece behind it: "a\nb\n" is two lines, not three.
    if (lines.Last().empty()) lines.RemoveAt(lines.Count() - 1);
    return lines;
}

static void WriteWholeFile(const string& path, const string& content) {
    string problem;
    // Made absolute first, because a bare file name has an empty parent, which is no directory.
    if (!fs::is_directory(fs::absolute(path).parent_path()))
        throw Error("目录不存在：{0}", fs::path(path).parent_path().string());
    if (!WriteFileSafely(path, content, &problem)) throw Error("{0}", problem);
}
void FileControll::WriteFile(const string& path, const string& bytes, FileMode mode) {
    try {
        // Appending reads the old content and writes everything anew, so its cost grows with the
        // file. A file not there yet counts as empty.
        WriteWholeFile(path, mode == FileMode::Append ? ReadFile(path).value_or("") + bytes : bytes);
    } catch (const std::exception& error) { LogError("文件写入失败{0}:{1}", path, error.what()); }
}

static string Encoded(const string& text, EncodingType encoding) {
    const bool isLittle = encoding == EncodingType::Unicode;
    const char* name = encoding == EncodingType::GBK                ? "GBK"
                       : isLittle                                   ? "UTF-16LE"
                       : encoding == EncodingType::BigEndianUnicode ? "UTF-16BE"
                                                                    : nullptr;
    // UTF-8 needs no conversion, only its mark in front; encodings without a name here leave the
    // text as it is.
    if (!name) return encoding == EncodingType::UTF8 ? "\xEF\xBB\xBF" + text : text;
    const auto converter = iconv_open(name, "UTF-8");
    if (converter == iconv_t(-1)) throw Error("this machine can't write {0}", name);
    // Twice the size is enough: a letter of one UTF-8 byte takes at most 2 bytes, those of two or
    // three take 2, and those of four take 4.
    string bytes(text.size() * 2, '\0');
    char *from = const_cast<char*>(text.data()), *to = bytes.data();
    size_t left = text.size(), room = bytes.size();
    const bool isDone = iconv(converter, &from, &left, &to, &room) != size_t(-1);
    // Closed before the check, so that the throw doesn't leak it.
    iconv_close(converter);
    if (!isDone) throw Error("{0} lacks some of these letters", name);
    // `room` is what iconv left unused.
    bytes.resize(bytes.size() - room);
    // The names with LE and BE make iconv write no mark, so it is put in front here.
    return encoding == EncodingType::GBK ? bytes : (isLittle ? "\xFF\xFE" : "\xFE\xFF") + bytes;
}
void FileControll::WriteTxtFile(const string& path, const string& content, optional<EncodingType> encoding) {
    // Without an encoding the content goes out as it stands, with no mark.
    WriteWholeFile(path, encoding ? Encoded(content, *encoding) : content);
}

// True means that the file was rewritten as UTF-8 with a mark. A file whose encoding can't be
// guessed is read as GBK.
bool FileControll::CheckAndCollectCSVFormat(const string& path, optional<EncodingType> fileEncoding) {
    if (!fileEncoding) fileEncoding = TextUtil::GuessFileEncoding(path);
    if (*fileEncoding == EncodingType::UTF8) return false;
    WriteTxtFile(path, TextUtil::ReadFile(path, *fileEncoding == EncodingType::Unknown ? EncodingType::GBK : *fileEncoding),
        EncodingType::UTF8);
    return true;
}

// ---- copying and moving

bool FileControll::CopyFile(const string& path, const string& targetPath, bool overwrite) {
    std::error_code problem;
    // Without `overwrite` an existing target counts as a failure. The error code keeps copy_file
    // from throwing for it.
    if (fs::copy_file(path, targetPath, overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none, problem))
        return true;
    LogError("拷贝文件失败：{0}", problem.message());
    return false;
}
bool FileControll::CopyFolder(const string& from, const string& to) {
    const auto folders = GetSubFolders(MakePathPerfect(from));    // as it is now: the target may lie in it
    const auto files = folders.Select([](auto& folder) { return GetFolderFiles(folder); });
    bool isWhole = true;
    for (int i = 0; i < folders.Count(); ++i) {
        // folders[0] ends with a slash, so cutting it off leaves the path below: "src/x/y/" copied
        // to "to" becomes "to/x/y/".
        const string target = Ended(MakePathPerfect(to)) + folders[i].substr(folders[0].size());
        CreateFolder(target);
        for (auto& file : files[i]) {
            std::error_code problem;
            if (fs::copy_file(file, target + fs::path(file).filename().string(), fs::copy_options::overwrite_existing, problem))
                continue;
            LogWarning("拷贝失败:{0}", problem.message());
            // The other files are still copied, but the result tells MoveFile to keep the source.
            isWhole = false;
        }
    }
    return isWhole;
}
void FileControll::MoveFile(const string& from, const string& to) {
    const string source = MakePathPerfect(from), target = MakePathPerfect(to);
    // The slashes let "a/b" move to "a/bc" but not to "a/b/c". Moving something onto itself is
    // refused, too; otherwise the source would be deleted after the copy.
    if (Ended(WholePath(target)).starts_with(Ended(WholePath(source)))) throw Error("{0} can't move into itself", from);
    if (FolderExist(source) && FolderExist(target)) {
        // Merges into the target: files of the same name are replaced, others there stay. The
        // source goes only after a whole copy.
        if (CopyFolder(source, target)) DeleteFolder(source);
        Log("覆盖文件夹:{0} ===> {1}", from, to);
    } else if (FileExist(target)) {
        if (CopyFile(source, target, true)) DeleteFile(source);
        Log("覆盖文件:{0} ===> {1}", from, to);
    } else {
        // For a file, a target whose last part has no dot counts as a folder: "a.txt" to "old"
        // becomes "old/a.txt", while to "b.txt" it gets that name.
        const bool isFolder = !FolderExist(source) && (FolderExist(target) || !Contains(fs::path(target).filename().string(),
                                                                                  "."));    // that the file goes into
        // rename makes no folders, so the one it moves into must be there first.
        CreateFolder(isFolder ? target : GetFileFolder(target));
        Log("移动文件:{0} ===> {1}", from, to);
        fs::rename(source, isFolder ? Ended(target) + fs::path(source).filename().string() : target);
    }
}
