#pragma once
#include "frame/Visitor.h"

namespace WendleGameService {

struct FailResponse : Object {
    string code, message;
};
/// Every exchange with the account service.
struct RequestManager {
    static Action<Ref<FailResponse>>& OnGlobalFailResponseHandle() {
        static PerGame<Action<Ref<FailResponse>>> handle;
        return handle;
    }
};

/// The player's account.
struct UserModule : Object {
    const string& Token() const { return token; }
    void Token(const string& value) { token = value; }
    const string& UserId() const { return userId; }
    bool isOnline = false;
    void SaveAccountAndPassWord(const string& account, const string& password) {}
private:
    string token, userId;
};

/// Counts how the game is used.
struct TrackingPointModule : Object {
    void PostChannel(const string& channelName, Action<> success, Action<> fail) { success(); }
    string projectName;
};

/// What the account service remembers on this device.
struct AccountSystemSaveSystem {
    static string GetString(const string& key, const string& otherwise = {}) { return otherwise; }
};

}  // namespace WendleGameService

/// The rules for minors.
struct AntiAddictionSystem : Object {
    static Ref<AntiAddictionSystem> Instance() { return InstanceOf<AntiAddictionSystem>(); }
    void InitSystem() { OnLoadDataFinishHandle(); }
    Action<> OnLoadDataFinishHandle;
};
