#include "account/service/ServiceConfig.h"
#include "resources/Profile.h"
#include "script/Program.h"
#include <fcntl.h>
#include <regex>
#include <sys/file.h>
#include <unistd.h>

DESCRIBE(WendleGameService::ServiceURL, void, name, url);
DESCRIBE(WendleGameService::ServiceConfig, SettingsAsset, url, projectName, responseCode_Success, ignoreTokenMethods, showLog,
    codePostName, emilPostName, emilAlreadyPostName, noticePostName, testModeInEditor, testUrl, privateKey, publicKey, urls);
DESCRIBE(WendleGameService::ServiceFormatConfig, SettingsAsset, phoneRegex, captchaRegex, mailRegex, idCardRegex, postalRegex,
    accountRegex, passwordRegex);
DESCRIBE(WendleGameService::ServicePlace, void, url, appId, appKey, masterKey);

namespace WendleGameService {

template <class T> static Ref<T> Kept(const char* name) {
    static PerGame<Ref<T>> asset;
    if (!asset) asset = Load<T>(name);
    return asset;
}
Ref<ServiceConfig> ServiceConfig::Instance() { return Kept<ServiceConfig>("ServiceConfig"); }
Ref<ServiceFormatConfig> ServiceFormatConfig::Instance() { return Kept<ServiceFormatConfig>("ServiceFormatConfig"); }

bool ServiceFormatConfig::IsMatch(const string& text, const string& pattern) {
    constexpr size_t Longest = 200;    // nothing that is asked for is longer, and patterns take their time
    return text.size() <= Longest && std::regex_search(text, std::regex(pattern));
}

/// Several users of a computer have services of their own. Whoever else listens at the usual port must not get a password.
static string OwnServices() {
    const int lock = open((Program::servicesFolder + "/lock").c_str(), O_RDWR | O_CLOEXEC);
    const bool areRunning = lock >= 0 && flock(lock, LOCK_SH | LOCK_NB) != 0;
    if (lock >= 0) close(lock);
    return areRunning ? Trim(ReadFile(Program::servicesFolder + "/address").value_or("")) : string();
}

ServicePlace ServicePlace::Here() {
    static PerGame<ServicePlace> known;
    auto& place = known.Get();
    if (place.url.empty()) {
        if (!Program::services.empty()) place.url = Program::services;
        else if (Frame::isVirtual) return place;    // tests reach only services that they have started
        else if (auto config = ServiceConfig::Instance()) place.url = config->url.empty() ? OwnServices() : config->url;
    }
    if (place.appId.empty()) {    // they write them with their first start, which may be now
        const auto keys = Program::hostKeys.empty() ? ReadFile(Program::servicesFolder + "/keys.json") : Program::hostKeys;
        if (keys) {
            const auto made = FromJson<ServicePlace>(*keys);
            place.appId = made.appId, place.appKey = made.appKey, place.masterKey = made.masterKey;
        }
    }
    return place;
}

}    // namespace WendleGameService
