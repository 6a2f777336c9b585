#pragma once
#include "account/service/Asker.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

/// Tells the player what he waits for as long as it lives; and if the work around it breaks off, that it has failed.
struct GuildJob {
    GuildJob(const char* key, const string& tips) : waiting(key, tips) {}
    ~GuildJob() {
        if (std::uncaught_exceptions() > exceptions && asker.IsHere()) TopMiddleMessage::Show(problem);
    }
    string problem = "暂时联系不上，请稍后再试。";
private:
    const ShortLoadJob waiting;
    const WendleGameService::Asker asker;    // whoever plays after him has asked for nothing
    const int exceptions = std::uncaught_exceptions();
};
