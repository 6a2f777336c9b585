#pragma once
#include "Tolve/objects/ObjectCurrentController.h"
#include "Tolve/wire/TolveValues.h"

struct OperationSet;
struct TolveCommand;
struct TolveUser;

/// Signs users of the store up and in. Whom the store refuses gets a TolveFailureException, and is no user.
struct TolveUserController : Object {
    TolveUserController(Ref<TolveCommandRunner> commandRunner, Ref<TolveDataDecoder> decoder)
        : CommandRunner(std::move(commandRunner)), Decoder(std::move(decoder)) {}
    virtual Task<Ref<IObjectState>> SignUpAsync(Ref<OperationSet> operations, Ref<IServiceHub> hub);
    virtual Task<Ref<IObjectState>> LogInAsync(string username, string password, Ref<IServiceHub> hub);
    virtual Task<Ref<IObjectState>> LogInAsync(string authType, Value::Fields data, Ref<IServiceHub> hub);
    virtual Task<Ref<IObjectState>> GetUserAsync(string sessionToken, Ref<IServiceHub> hub);
    virtual Task<> RequestPasswordResetAsync(string email);
    bool RevocableSessionEnabled = false;    // each request says so
private:
    Task<Ref<MutableObjectState>> AskForUser(Ref<TolveCommand> command, Ref<IServiceHub> hub);

    const Ref<TolveCommandRunner> CommandRunner;
    const Ref<TolveDataDecoder> Decoder;
};

/// Who is signed in. The cache keeps the id and the dates, never the session.
struct TolveCurrentUserController : ITolveObjectCurrentController<TolveUser> {
    TolveCurrentUserController(
        Ref<ICacheController> storageController, Ref<TolveObjectClassController> classController, Ref<TolveDataDecoder> decoder);
    Task<Ref<TolveUser>> SetAsync(Ref<TolveUser> user) override;
    Task<Ref<TolveUser>> GetAsync(Ref<IServiceHub> hub) override;
    Task<> RenewAsync(Ref<TolveUser> user);    // keeps what is new of the current user; does nothing for any other
    virtual Task<string> GetCurrentSessionTokenAsync(Ref<IServiceHub> hub);
    virtual Task<> LogOutAsync() { return ClearFromDiskAsync(); }
    const Ref<TolveUser>& CurrentUser() const { return current; }
protected:
    Ref<TolveUser> Decode(const Value::Fields& entry, const Ref<IServiceHub>& hub) override;
private:
    bool IsKnown() const;
    Task<Ref<TolveUser>> SetInTurn(Task<> before, Ref<TolveUser> user);
    Task<> RenewInTurn(Task<> before, Ref<TolveUser> user);
    Task<Ref<TolveUser>> GetInTurn(Task<> before, Ref<IServiceHub> hub);
    static string GenerateTolveObjectId();

    const Ref<TolveObjectClassController> ClassController;
    const Ref<TolveDataDecoder> Decoder;
};
