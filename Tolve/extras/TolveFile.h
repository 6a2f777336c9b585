#pragma once
#include "Tolve/hub/ServiceHub.h"
#include "Tolve/objects/TaskQueue.h"
#include "Tolve/wire/TolveCommand.h"
#include "Tolve/wire/TolveValues.h"

struct FileState {
    string Name, MediaType;
    string Location;    // the address where it can be read; none until it is uploaded

    string SecureLocation() const;    // by https if the store itself has it
    static bool IsTolveHostedFile(const string& location);
    static string GetSecureUri(const string& location);
    static string& HostedFileSuffix();    // how the store's own hosts end; none: it has none
};

/// A file of the store, or one that is still to be uploaded.
struct TolveFile : Object, IJsonConvertible {
    TolveFile(string name, string url, string mediaType = {}) : State{std::move(name), std::move(mediaType), std::move(url)} {}
    TolveFile(string name, Ref<TolveBytes> content, string mediaType = {})
        : State{std::move(name), std::move(mediaType), {}}, Data(std::move(content)) {}
    bool IsDirty() const { return State.Location.empty(); }
    string Name() const { return State.Name; }
    string MimeType() const { return State.MediaType; }
    string Url() const { return State.SecureLocation(); }
    Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;

    FileState State;
    const Ref<TolveBytes> Data;    // none for one that was there already
    ::TaskQueue TaskQueue;
};

struct TolveFileController : Object {
    explicit TolveFileController(Ref<TolveCommandRunner> commandRunner) : CommandRunner(std::move(commandRunner)) {}
    virtual Task<FileState> SaveAsync(
        FileState state, Ref<TolveBytes> data, string sessionToken, Action<DataTransferLevel> progress);
private:
    const Ref<TolveCommandRunner> CommandRunner;
};

struct FileServiceExtensions {
    static Task<> SaveFileAsync(const Ref<IServiceHub>& hub, const Ref<TolveFile>& file,
        const Action<DataTransferLevel>& progress = {});    // does nothing for one that is there
};
