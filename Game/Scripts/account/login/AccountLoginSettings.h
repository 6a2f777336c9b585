#pragma once
#include "resources/Resources.h"

namespace WendleGameService {

ENUM(LoginChannel, OFFICAL = 0, TAPTAP = 1, OPEN3839 = 2);

/// How players sign in: AccountLoginSettings.asset.
struct AccountLoginSettings : SettingsAsset {
    static Ref<AccountLoginSettings> Instance();
    static void ChangeLoginChannel(LoginChannel value) {
        if (auto settings = Instance()) settings->loginChannel = value;
    }
    static constexpr bool supportAccountLoginSystem = true;

    string projectName;              // under which the account service knows the game
    string textFont, fontAssetUI;    // of plain and of rich texts; empty: as their templates have it
    int caretWidth = 3;
    LoginChannel loginChannel = LoginChannel::OFFICAL;

    // For developers
    void StartAntiSystem();
    void Register();
    void Login();
};

}    // namespace WendleGameService
