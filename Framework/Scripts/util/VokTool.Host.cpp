#include "util/TextUtil.h"
#include "util/VokTool.h"
#include <csignal>
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// Commands are for developers: what players get is linked without this file.

namespace {
/// A running program, and what it says.
struct HostProcess {
    struct Stream {
        ~Stream() {
            if (handle >= 0) close(handle);
        }
        void Read(const char* problem) {
            char part[4096];
            const ssize_t count = read(handle, part, sizeof(part));
            if (count > 0) text.append(part, size_t(count));
            if (count > 0 || (count < 0 && errno == EINTR)) return;
            if (count < 0) LogError("{0}{1}", problem, std::strerror(errno));
            close(std::exchange(handle, -1));
        }
        int handle = -1;
        string text;
    };
    HostProcess(List<string> words, const string& folder, bool isHeard);
    void Listen(const std::function<void()>& onText = {});
    void Wait() {
        while (waitpid(id, nullptr, 0) < 0 && errno == EINTR) {}
    }

    pid_t id = 0;
    Stream output, errors;
};

HostProcess::HostProcess(List<string> words, const string& folder, bool isHeard) {
    posix_spawn_file_actions_t steps;
    posix_spawn_file_actions_init(&steps);
    if (!folder.empty()) posix_spawn_file_actions_addchdir_np(&steps, folder.c_str());
    List<int> ends;
    if (isHeard) {
        posix_spawn_file_actions_addopen(&steps, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
        for (auto& [stream, number] : {std::pair(&output, STDOUT_FILENO), {&errors, STDERR_FILENO}}) {
            int pipe[2];
            if (pipe2(pipe, O_CLOEXEC) != 0) throw Error("{0}: {1}", words[0], std::strerror(errno));
            stream->handle = pipe[0];
            ends.Add(pipe[1]);
            posix_spawn_file_actions_adddup2(&steps, pipe[1], number);
        }
    }
    std::vector<char*> arguments;
    for (auto& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    const int problem = posix_spawnp(&id, arguments[0], &steps, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&steps);
    for (int end : ends) close(end);
    if (problem) throw Error("{0}: {1}", words[0], std::strerror(problem));
}

/// Both streams together: a program that says much on one of them waits until somebody reads it.
void HostProcess::Listen(const std::function<void()>& onText) {
    while (output.handle >= 0 || errors.handle >= 0) {
        pollfd streams[] = {{output.handle, POLLIN, 0}, {errors.handle, POLLIN, 0}};
        if (poll(streams, 2, -1) < 0) continue;
        if (streams[0].revents) output.Read("读取标准输出异常（可能是进程被终止）: ");
        if (streams[1].revents) errors.Read("读取错误输出异常（可能是进程被终止）: ");
        if (onText) onText();
    }
}
}    // namespace

static string Readable(string_view bytes, EncodingType encoding) {
    if (encoding == EncodingType::Unknown) encoding = TextUtil::IsUtf8WithoutBom(bytes) ? EncodingType::UTF8 : EncodingType::GBK;
    return TextUtil::Decode(bytes, encoding);
}

void VokTool::ProcessCommand(const string& command, const string& argument, const string& workingDirectory, bool waitForExit,
    const Action<>& OnExitAction) {
    Log("执行任务命令行：command ===> {0} {1}", command, argument);
    auto process =
        std::make_shared<HostProcess>(List<string>{"/bin/sh", "-c", command + " " + argument}, workingDirectory, false);
    if (waitForExit && !OnExitAction) process->Wait();
    else
        std::thread([process, OnExitAction] {    // a program that has ended lies there until somebody has asked for it
            process->Wait();
            OnExitAction.CallGuarded();
        })
            .detach();
}

std::pair<string, string> VokTool::ProcessCommandWithOutputAndError(const string& command, const List<string>& arguments,
    const Action<int>& onProcessStarted, const string& workingDirectory, EncodingType encoding) {
    return ProcessCommandWithRealtimeOutput(command, arguments, {}, onProcessStarted, workingDirectory, encoding);
}

std::pair<string, string> VokTool::ProcessCommandWithRealtimeOutput(const string& command, const List<string>& arguments,
    const Action<string>& onOutputLine, const Action<int>& onProcessStarted, const string& workingDirectory,
    EncodingType encoding) {
    List<string> words{command};
    words.AddRange(arguments);
    HostProcess process(words, workingDirectory, true);
    onProcessStarted.CallGuarded(process.id);
    size_t told = 0;
    auto tell = [&](size_t end) {
        onOutputLine.CallGuarded(Readable(string_view(process.output.text).substr(told, end - told), encoding));
        told = end + 1;
    };
    process.Listen([&] {
        for (size_t end; (end = process.output.text.find('\n', told)) != string::npos;) tell(end);
    });
    if (told < process.output.text.size()) tell(process.output.text.size());
    process.Wait();
    return {Trim(Readable(process.output.text, encoding)), Trim(Readable(process.errors.text, encoding))};
}

string VokTool::ProcessCommandWithOutput(
    const string& command, const List<string>& arguments, const string& workingDirectory, EncodingType encoding) {
    const auto [output, errors] = ProcessCommandWithOutputAndError(command, arguments, {}, workingDirectory, encoding);
    if (errors.empty()) return output;
    if (Contains(errors, "svn: warning:") || Contains(errors, "svn: W")) LogWarning("CMD 执行警告: {0}", errors);
    else LogError("CMD 执行出错: {0}", errors);
    return output;
}
