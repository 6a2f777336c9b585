/*
 * Asks the service for the approval number of the game and hands it to one of two callbacks. The
 * reply is JSON with a second JSON text inside, so it is parsed twice. Whatever goes wrong on the
 * way ends in the fail callback, without a reason; errors of the connection and code 741 are also
 * logged.
 */
#include "account/anti/PublishInformation.h"
#include "account/service/RequestManager.h"

namespace {
struct PlateNumberData {
    string plateNumber;
};
struct PublishedData : Object {
    string copyrightMsg;
};    // JSON again
struct PublishedResponse {
    int code = 0;
    Ref<PublishedData> data;    // none in a refusal
    string message;
};
}    // namespace
DESCRIBE(PlateNumberData, void, plateNumber);
DESCRIBE(PublishedData, Object, copyrightMsg);
DESCRIBE(PublishedResponse, void, code, data, message);

// Kept outside the request and looked up when a reply arrives, so a caller whose question was
// replaced hears nothing more.
static PerGame<Action<string>> successHandle;
static PerGame<Action<>> failHandle;

string PublishInformation::querySingleProjectDataPath() {
    return WendleGameService::RequestManager::ServerUrl() + "/source/querySingleProjectData";
}

string PublishInformation::SendJson(const List<string>& str) {
    Dictionary<string, string> members;
    // A last key without a value is left out, and a repeated key keeps its later value: a, 1, b
    // gives only a with 1.
    for (int i = 0; i + 1 < str.Count(); i += 2) members[str[i]] = str[i + 1];
    return ToJson(members);
}

Task<> PublishInformation::GetRequestData(string json, Action<string> success, Action<> fail) {
    successHandle = success;
    failHandle = fail;
    auto request = New<WebRequest>("POST", querySingleProjectDataPath(), json);
    request->headers["Content-Type"] = "application/json;charset=utf-8";
    const auto reply = co_await request->Send();
    if (!reply.IsOk()) {
        LogError("{0}", reply.error);
        co_return failHandle.Get()();
    }
    const auto published = FromJson<PublishedResponse>(reply.body);
    // Only logged here; the code is not 200, so it goes on to the fail callback below.
    if (published.code == 741) LogError("访问错误 741，检查参数是否正确，联系后端下后端程序");
    const auto plate =
        published.code == 200 && published.data ? FromJson<PlateNumberData>(published.data->copyrightMsg) : PlateNumberData();
    // A refusal, a reply without data and an empty number all arrive here as an empty text.
    if (plate.plateNumber.empty()) failHandle.Get()();
    else successHandle.Get()(plate.plateNumber);
}
