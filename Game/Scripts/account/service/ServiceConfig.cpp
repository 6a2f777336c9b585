#include "account/service/ServiceConfig.h"
#include "net/Web.h"
#include "resources/Credentials.h"
#include "resources/Profile.h"
#include "script/Program.h"
#include <regex>

using namespace WendleGameService;

DESCRIBE(WendleGameService::ServiceURL, void, name, url);
DESCRIBE(WendleGameService::ServiceConfig, SettingsAsset, url, projectName, responseCode_Success, ignoreTokenMethods, showLog, codePostName, emilPostName,
    emilAlreadyPostName, noticePostName, testModeInEditor, testUrl, privateKey, publicKey, urls);
DESCRIBE(WendleGameService::ServiceFormatConfig, SettingsAsset, phoneRegex, captchaRegex, mailRegex, idCardRegex, postalRegex, accountRegex, passwordRegex);
DESCRIBE(WendleGameService::ServicePlace, void, url, appId, appKey, masterKey, certificate);

template <class T> static Ref<T> Kept(const char* name) {
    static PerGame<Ref<T>> asset;
    if (!asset) asset = Load<T>(name);
    return asset;
}
Ref<ServiceConfig> ServiceConfig::Instance() { return Kept<ServiceConfig>("ServiceConfig"); }
Ref<ServiceFormatConfig> ServiceFormatConfig::Instance() { return Kept<ServiceFormatConfig>("ServiceFormatConfig"); }

bool ServiceFormatConfig::IsMatch(const string& text, const string& pattern) {
    constexpr size_t Longest = 200;                      // nothing that is asked for is longer, and patterns take their time
    return text.size() <= Longest && std::regex_search(text, std::regex(pattern));
}

static string FromBase64(string_view text) {
    static constexpr string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    string bytes;
    unsigned bits = 0;
    int count = 0;
    for (char letter : text) {
        const size_t value = letters.find(letter);
        if (value == string_view::npos) return {};
        bits = bits << 6 | unsigned(value);
        if ((count += 6) >= 8) bytes += char(bits >> (count -= 8) & 255);
    }
    return bytes;
}

ServicePlace ServicePlace::FromCode(const string& code) {
    try {
        auto place = FromJson<ServicePlace>(FromBase64(code));
        if (place.url.starts_with("https://") && !place.certificate.empty()) return place;
    } catch (const std::exception&) {}
    LogError("这个加入码无法使用，请让房主再发一次。");
    return {};
}

/// The host's place, if this player has joined one. "--join none" leaves it again.
static ServicePlace Joined() {
    static constexpr const char* JoinKey = "WendleGame_Join";
    const string given = Program::Option("--join");
    if (!given.empty()) Credentials::Store(JoinKey, given == "none" ? "" : given);
    const string code = given.empty() ? Credentials::Read(JoinKey) : given;
    if (code.empty() || code == "none") return {};
    const auto place = ServicePlace::FromCode(code);
    if (!place.url.empty()) Web::Trust(place.certificate);
    return place;
}

ServicePlace ServicePlace::Here() {
    static PerGame<ServicePlace> known;
    auto& place = known.Get();
    if (place.url.empty()) {
        if (!Program::services.empty()) place.url = Program::services;
        else if (Frame::isVirtual) return place;         // tests reach only services that they have started
        else if (place = Joined(); place.url.empty()) if (auto config = ServiceConfig::Instance()) place.url = config->url;
    }
    if (place.appId.empty()) {                           // they write them with their first start, which may be now
        if (auto keys = ReadFile(Program::servicesFolder + "/keys.json")) {
            const auto made = FromJson<ServicePlace>(*keys);
            place.appId = made.appId, place.appKey = made.appKey, place.masterKey = made.masterKey;
        }
    }
    return place;
}
