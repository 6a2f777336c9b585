#pragma once
#include "localization/LocalizationManager.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

/// Tells the player what he waits for as long as it lives; and if the work around it breaks off, that it has failed.
struct GuildJob {
    GuildJob(const char* key, const string& tips) : key(key) { ShortLoadWindow::Instance()->StartLoading(key, Localized(tips)); }
    ~GuildJob() {
        ShortLoadWindow::Instance()->EndLoading(key);
        if (std::uncaught_exceptions() > exceptions) TopMiddleMessage::Show(problem);
    }
    GuildJob(const GuildJob&) = delete;
    string problem = "暂时联系不上，请稍后再试。";
private:
    const char* key;
    int exceptions = std::uncaught_exceptions();
};
