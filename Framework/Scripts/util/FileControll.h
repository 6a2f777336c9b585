#pragma once
#include "util/TextUtil.h"

/// What becomes of the file that is there already.
ENUM(FileMode, Create = 2, Append = 6);

/// Files and folders by their paths. Lists are in the order of the names.
struct FileControll {
    static bool FileExist(const string& path);
    static bool FolderExist(const string& path);
    static bool CreateFile(const string& path);      // an empty one; false when it is there already
    static bool CreateFolder(const string& path);    // with those above it; false when it is there already
    static void DeleteFile(const string& path);
    static void DeleteFolder(const string& path, bool recursive = true);

    static string MakePathPerfect(const string& path) { return Replace(path, "\\", "/"); }
    static string GetFileFolder(const string& path);                                // whole
    static string CombineFilePath(const string& folder, const string& fileName);    // empty when there is no such folder
    static string GetRelativePath(const string& path, const string& basePath);      // "/below/file"
    /// The folder itself and all below it, each before its own, with "/" at the end.
    static List<string> GetSubFolders(const string& folder);
    static List<string> GetFolderFiles(const string& folder, const string& endWith = {});
    static List<string> GetFolderFiles(const string& folder, std::same_as<bool> auto recursive, const string& endWith = {}) {
        return recursive ? AllFiles(folder, endWith) : GetFolderFiles(folder, endWith);
    }

    // None when there is no such file
    static optional<string> ReadFile(const string& path);
    static optional<string> ReadTxtFile(const string& path, EncodingType encoding = EncodingType::UTF8);
    static optional<List<string>> ReadTxtFileLine(const string& path);

    // The first two tell the log what went wrong, the last one throws. Whatever happens, the old file or the new one is
    // there whole
    static void WriteFile(const string& path, const string& bytes, FileMode mode = FileMode::Create);
    static void WriteFile(const string& path, std::same_as<bool> auto append, const List<string>& lines) {
        WriteFile(path, lines.IsEmpty() ? string() : Join(lines, "\n") + "\n", append ? FileMode::Append : FileMode::Create);
    }
    static void WriteTxtFile(const string& path, const string& content,
        optional<EncodingType> encoding = std::nullopt);    // one that is named gets its byte order mark
    /// Makes a table's file UTF-8; false when it was.
    static bool CheckAndCollectCSVFormat(const string& path, optional<EncodingType> fileEncoding = std::nullopt);

    static bool CopyFile(const string& path, const string& targetPath, bool overwrite);
    static bool CopyFolder(const string& from, const string& to);    // false: some files are missing there
    static void MoveFile(const string& from, const string& to);      // a folder, too. What could not be copied stays
private:
    static List<string> AllFiles(const string& folder, const string& endWith);
};
