/*
 * Finds the folder for a player's files and writes them so that a failure leaves the old content
 * whole. Profile::Open checks the name, makes the folder, locks it and tries a write; its last
 * step sets `opened`, which Folder() and IsForTests() go by. Until then files land in a temporary
 * folder and aren't forced to the disk. WriteFileSafely hands the bytes to WriteWhole and turns an
 * error number into a sentence with Explain.
 */
#include "resources/Profile.h"
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

static string opened, openedName;

/// Of a test that has opened no profile: gone with the game.
struct TemporaryFolder {
    TemporaryFolder() {
        path = (std::filesystem::temp_directory_path() / "game-XXXXXX").string();
        if (!mkdtemp(path.data()))
            throw Error(
                "no folder can be made in {0}: {1}", std::filesystem::temp_directory_path().string(), std::strerror(errno));
    }
    ~TemporaryFolder() {
        // The form with an error code doesn't throw for a failed removal, which a destructor must
        // not do.
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    string path;
};
static PerGame<TemporaryFolder> temporary;

/// What went wrong with a file, in a sentence for players, with the way out.
static string Explain(const string& path, int problem) {
    const string folder = std::filesystem::path(path).parent_path().string();
    switch (problem) {
    case ENOSPC:
    case EDQUOT: return Format("There is no room left on the disk for {0}. Please free some space, then try again.", path);
    case EROFS:
        return Format(
            "{0} lies on a disk that can only be read. Please choose another folder with --profile /some/folder.", folder);
    case EACCES:
    case EPERM:
        return Format(
            "You may not write in {0}. Please change its rights, or choose another folder with --profile /some/folder.", folder);
    default:
        return Format(
            "{0} can't be written: {1}. Please choose another folder with --profile /some/folder.", path, std::strerror(problem));
    }
}

static int WriteWhole(const string& path, string_view content, bool lasts, unsigned mode) {    // 0, or what went wrong
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
    if (file < 0) return errno;
    int problem = 0;
    // write may take just a part, so the rest goes round again. An interrupted call leaves
    // `problem` at 0 and repeats; a write of 0 bytes counts as a full disk, or the loop would not
    // end.
    while (!content.empty() && !problem) {
        const auto written = write(file, content.data(), content.size());
        if (written > 0) content.remove_prefix(size_t(written));
        else if (written == 0) problem = ENOSPC;
        else if (errno != EINTR) problem = errno;
    }
    // Forced out before the rename, or a power cut could leave the new name with lost content.
    if (!problem && lasts && fsync(file) != 0) problem = errno;
    // close can report a late write error; an earlier problem is kept, as it came first.
    if (close(file) != 0 && !problem) problem = errno;
    return problem;
}

bool WriteFileSafely(const string& path, string_view content, string* problem, unsigned mode) {
    static std::atomic<int> count = 0;    // several threads may write the same file: the last one wins, whole
    // In the same folder, since rename can't cross file systems.
    const string beside = Format("{0}.new{1}", path, ++count);
    std::error_code folderProblem;
    // An error here isn't looked at: opening the file then fails and tells why.
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), folderProblem);
    const bool lasts = !Profile::IsForTests();    // what a test writes need not survive a power cut
    int fault = WriteWhole(beside, content, lasts, mode);
    if (!fault && std::rename(beside.c_str(), path.c_str()) != 0) fault = errno;
    if (!fault) {
        // The rename itself lasts once the folder is synced. The new file is in place by now, so a
        // failure here changes nothing in the result.
        if (const int folder =
                lasts ? open(std::filesystem::path(path).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC) : -1;
            folder >= 0) {
            fsync(folder);
            close(folder);
        }
        return true;
    }
    unlink(beside.c_str());
    const string sentence = Explain(path, fault);
    if (problem) *problem = sentence;
    LogError("{0}", sentence);
    return false;
}

optional<string> ReadFile(const string& path) {
    std::ifstream file(path, std::ios::binary);
    // A folder can be opened as a stream on Linux, so it is asked for apart.
    if (!file || std::filesystem::is_directory(path)) return std::nullopt;
    std::stringstream content;
    content << file.rdbuf();
    return file.bad() ? std::nullopt : optional(std::move(content).str());
}

string Profile::ApplicationFolder(const string& application) {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // A relative XDG_DATA_HOME is passed over, as its standard demands.
    if (data && *data == '/') return string(data) + "/" + ToLower(application);
    if (!home || !*home)
        throw Error(
            "It is unknown where your files belong: HOME is not set. Please choose a folder with --profile /some/folder.");
    return string(home) + "/.local/share/" + ToLower(application);
}

void Profile::Open(const string& application, const string& nameOrPath) {
    const bool isPath = Contains(nameOrPath, "/");
    // A name mustn't begin with a dot, so ".." can't lead out of players/. The sign is unsigned,
    // or letters beyond ASCII could count as control characters.
    if (nameOrPath.empty() || (!isPath && (nameOrPath.starts_with('.') || std::any_of(nameOrPath.begin(), nameOrPath.end(),
                                                                              [](unsigned char sign) { return sign < ' '; }))))
        throw Error("\"{0}\" can't be the name of a profile. Please choose a simple one, as in --profile anna.", nameOrPath);
    const string folder = isPath ? std::filesystem::absolute(nameOrPath).lexically_normal().string()
                                 : ApplicationFolder(application) + "/players/" + nameOrPath;

    std::error_code problem;
    std::filesystem::create_directories(folder, problem);
    // With the slash at the end, Explain takes the folder itself for the parent.
    if (problem) throw Error("{0}", Explain(folder + "/", problem.value()));
    const string lockPath = folder + "/lock";
    const int lock = open(lockPath.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (lock < 0) throw Error("{0}", Explain(lockPath, errno));
    // The descriptor stays open on success and is kept nowhere: closing it would free the lock.
    if (flock(lock, LOCK_EX | LOCK_NB) != 0) {    // held until this process ends
        close(lock);
        throw Error("The game is already running for \"{0}\". Please go on there, or start a second player with --profile NAME.",
            isPath ? folder : nameOrPath);
    }
    const string probe = folder + "/probe";    // an empty file would fit on a full disk
    const int fault = WriteWhole(probe, string(65'536, ' '), true, 0600);
    unlink(probe.c_str());
    if (fault) {
        close(lock);
        throw Error("{0}", Explain(folder + "/", fault));
    }
    // Set last, so an Open that throws leaves the profile as it was.
    opened = folder;
    openedName = isPath ? std::filesystem::path(folder).filename().string() : nameOrPath;
}

const string& Profile::Folder() { return opened.empty() ? temporary.Get().path : opened; }
const string& Profile::Name() { return openedName; }
bool Profile::IsForTests() { return isForTests || opened.empty(); }
