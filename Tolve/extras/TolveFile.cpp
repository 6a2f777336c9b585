#include "Tolve/extras/TolveFile.h"
#include "Tolve/users/TolveUser.h"

// ---- where it lies

namespace {
/// "http://u@a.example:80/b" has "u@", "a.example" and "/b".
struct Address {
    string user, host, rest;
};
}
static Address Divided(const string& location) {
    const size_t start = location.find("://");
    if (start == string::npos || start == 0) throw Error("\"{0}\" is no address", location);
    const size_t end = std::min(location.size(), location.find_first_of("/?#", start + 3));
    const string place = location.substr(start + 3, end - start - 3);
    const string host = place.substr(place.rfind('@') + 1);
    return {place.substr(0, place.size() - host.size()), host.substr(0, host.find(':')), location.substr(end)};
}
string& FileState::HostedFileSuffix() {
    static PerGame<string> suffix;
    return suffix;
}
bool FileState::IsTolveHostedFile(const string& location) {
    return !HostedFileSuffix().empty() && ToLower(Divided(location).host).ends_with(ToLower(HostedFileSuffix()));
}
string FileState::GetSecureUri(const string& location) {
    const auto [user, host, rest] = Divided(location);
    return "https://" + user + host + rest;
}
string FileState::SecureLocation() const {
    if (Location.empty()) throw Error("Location is not set.");
    return IsTolveHostedFile(Location) ? GetSecureUri(Location) : Location;
}
Value TolveFile::ConvertToJSON(const Ref<IServiceHub>&) const {
    if (IsDirty()) throw Error("TolveFile must be saved before it can be serialized.");
    return Value::Fields{{"__type", "File"}, {"name", Name()}, {"url", Url()}};
}

// ---- uploading

Task<FileState> TolveFileController::SaveAsync(
    FileState state, Ref<TolveBytes> data, string sessionToken, Action<DataTransferLevel> progress) {
    if (!state.Location.empty()) co_return state;
    const auto command = New<TolveCommand>("files" + TolveCommand::PlainSegment(state.Name), "POST", sessionToken,
        Dictionary<string, string>(), optional<string>(data->bytes), state.MediaType);
    const auto reply = co_await CommandRunner->RunCommandAsync(command, progress);
    reply.Check(false);
    const auto fields = reply.data.value_or({});
    const auto name = Conversion::As<string>(fields.Get("name")), url = Conversion::As<string>(fields.Get("url"));
    if (!name || !url) throw Error("Incomplete result: missing 'name' or 'url'.");
    Divided(*url);    // throws if it is no address
    co_return FileState{*name, state.MediaType, *url};
}

/// In turn: one that two objects refer to is uploaded once.
static Task<> Upload(Task<> before, Ref<IServiceHub> hub, Ref<TolveFile> file, Action<DataTransferLevel> progress) {
    co_await before;
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    file->State = co_await hub->FileController()->SaveAsync(file->State, file->Data, sessionToken, progress);
}
Task<> FileServiceExtensions::SaveFileAsync(
    const Ref<IServiceHub>& hub, const Ref<TolveFile>& file, const Action<DataTransferLevel>& progress) {
    return file->TaskQueue.Enqueue<void>(
        {file, [hub, file, progress](Task<> before) { return Upload(before, hub, file, progress); }});
}
