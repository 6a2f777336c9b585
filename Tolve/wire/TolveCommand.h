#pragma once
#include "core/Core.h"

struct IServiceHub;
struct MetadataController;
struct ServerConnectionData;
struct TolveInstallationController;
struct UniversalWebClient;

ENUM(ErrorCode, OtherCause = -1, InternalServerError = 1, ConnectionFailed = 100, ObjectNotFound, InvalidQuery, InvalidClassName,
    MissingObjectId, InvalidKeyName, InvalidPointer, InvalidJSON, CommandUnavailable, NotInitialized, IncorrectType = 111,
    InvalidChannelName, PushMisconfigured = 115, ObjectTooLarge, OperationForbidden = 119, CacheMiss, InvalidNestedKey,
    InvalidFileName, InvalidACL, Timeout, InvalidEmailAddress, DuplicateValue = 137, InvalidRoleName = 139, ExceededQuota,
    ScriptFailed, ValidationFailed, FileDeleteFailed = 153, RequestLimitExceeded = 155, InvalidEventName = 160,
    UsernameMissing = 200, PasswordMissing, UsernameTaken, EmailTaken, EmailMissing, EmailNotFound, SessionMissing,
    MustCreateUserThroughSignup, AccountAlreadyLinked, InvalidSessionToken, LinkedIdMissing = 250, InvalidLinkedSession,
    UnsupportedService, ERROR404 = 404);

struct TolveFailureException : Error {
    TolveFailureException(ErrorCode code, const string& message) : Error("{0}", message), Code(code) {}
    ErrorCode Code;
};

using DataTransferLevel = float;    // 0 to 1

/// One request: New<TolveCommand>("classes/UserData?limit=5", "GET")
struct TolveCommand : Object {
    TolveCommand(string relativeUri, string method, string sessionToken = {}, Dictionary<string, string> headers = {},
        optional<Value::Fields> data = {});
    /// With bytes as they are. Without a type none is told.
    TolveCommand(string relativeUri, string method, string sessionToken, Dictionary<string, string> headers,
        optional<string> bytes, string contentType);

    /// A step of a path. Names and ids come from outside: none of them may lead elsewhere.
    static string Segment(const string& name);
    static string PlainSegment(const string& name);    // keeps all signs that may stand there: photo(1).png
    string Target() const;                             // the whole address
    const optional<string>& Data();                    // what is sent; none: nothing
    void AddHeader(const string& name, const string& value);

    string Resource, Path, Method;
    Dictionary<string, string> Headers;    // in the order in which they are sent
    optional<Value::Fields> DataObject;
private:
    optional<string> data;
};

/// The reply of the store. None as data: it was empty, or no object.
struct TolveReply {
    void Check(bool needsData = true) const;    // throws what the store refuses: it does so with status 200, too
    int status = 0;
    optional<Value::Fields> data;
};

/// Signs and sends each request. What stands in a reply is for the one who asked; only lost pages and broken stores throw.
struct TolveCommandRunner : Object {
    TolveCommandRunner(Ref<UniversalWebClient> webClient, Ref<TolveInstallationController> installationController,
        Ref<MetadataController> metadataController, Ref<ServerConnectionData> serverConnectionData, Weak<IServiceHub> hub);
    virtual Task<TolveReply> RunCommandAsync(
        Ref<TolveCommand> command, Action<DataTransferLevel> uploaded = {}, Action<DataTransferLevel> downloaded = {});
    Ref<UniversalWebClient> GetWebClient() const { return webClient; }
    /// Lower-case hex MD5 of timestamp and key, then the timestamp.
    static string createSign(const string& key, bool isMasterMode, const string& timestamp);
private:
    Task<Ref<TolveCommand>> PrepareCommand(Ref<TolveCommand> command);

    const Ref<UniversalWebClient> webClient;
    const Ref<TolveInstallationController> installationController;
    const Ref<MetadataController> metadataController;
    const Ref<ServerConnectionData> serverConnectionData;
    const Weak<IServiceHub> hub;    // knows the user controller, which needs this runner
};
