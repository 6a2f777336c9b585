/*
 * Two samples of calls to the service, started from a debug page. One entry shows or hides the map
 * window, whose buttons send forms through MapModule_Example; the replies come back to MapExample
 * and change the result line and the list that Draw shows. The other entry sends one sentence to
 * two methods and logs both answers.
 */
#include "account/service/CaptchaModule.h"
#include "devtools/console/Console.h"
#include "devtools/console/GameDebugUI.h"
#include "frame/Visitor.h"
#include "net/Web.h"
#include <imgui.h>

// How a game calls services of its own, and those for rude words.

namespace WendleGameService {

struct MapPostForm : BasePostForm {
    string mapName;
};
struct MapSearchForm : BasePostForm {
    string mapId, mapName, userId, nickName;
};
struct MapItemData : Object {
    string mapId, mapPath, mapName;
    unsigned updateTime = 0;
};
struct MapSearchSuccessResponse : SuccessResponse {
    List<Ref<MapItemData>> data;
};

/// Maps that players draw and share.
struct MapModule_Example : BaseModule {
    void UploadMapFile(const string& bytes, Ref<MapPostForm> data, const Success<SuccessResponse>& success, const Fail& fail) {
        auto request = New<MultiRequest>();
        // The description travels as JSON text in one part, and the file's bytes go unchanged in
        // another.
        request->fields = {{"json", ToJson(data)}, {"file", bytes}};
        Log("请求：{0}", request->fields["json"]);
        // The cast names the overload: one PostData takes a form and makes JSON of it, this one
        // takes a finished request.
        PostData("uploadMapFileAndMsg", Ref<BaseRequest>(request), success, fail);
    }
    void SearchMap(Ref<MapSearchForm> data, const Success<MapSearchSuccessResponse>& success, const Fail& fail) {
        PostData("selMapMsgBySingle", Ref<BasePostForm>(data), success, fail);
    }
    void DownLoadMapFile(const string& fileName, DownLoadType type, const Success<SuccessResponse>& success, const Fail& fail) {
        // The file name is part of the address, so it is escaped; a "&" or "#" in it would
        // otherwise end the parameter.
        PostData(
            "downloadMapFile?fileName=" + Web::Escape(fileName), Ref<BaseRequest>(New<DownLoadRequest>(type)), success, fail);
    }
};

struct MapExample : Object {
    static Ref<MapExample> Instance() { return InstanceOf<MapExample>(); }
    void Draw();
    string file = "一座小岛，两棵树。", uploadFileName = "测试地图", searchFileName = "测试地图";
private:
    void Upload();
    void Search();
    void Download(const string& path);
    void Tell(const char* what, const string& outcome) {
        result = outcome;
        Log("{0}{1}", what, outcome);
    }
    // The handler keeps only the pointer to the text, so pass a literal or something else that
    // outlives the reply.
    Fail Failing(const char* what) {
        return {this, [this, what](const Ref<FailResponse>& failure) { Tell(what, failure->message); }};
    }
    Ref<MapModule_Example> _mapModuleExample = New<MapModule_Example>();
    string result;
    List<Ref<MapItemData>> _mapItemDatas;
};

void MapExample::Upload() {
    auto form = New<MapPostForm>();
    form->mapName = uploadFileName;
    _mapModuleExample->UploadMapFile(file, form,
        {this, [this](const Ref<SuccessResponse>& reply) { Tell("上传成功：", reply->responseText); }}, Failing("上传失败："));
}
void MapExample::Search() {
    auto form = New<MapSearchForm>();
    form->mapName = searchFileName;
    _mapModuleExample->SearchMap(form,
        {this,
            [this](const Ref<MapSearchSuccessResponse>& reply) {
        // Replaced only on success, so after a failed search the maps found before stay on the
        // screen.
        _mapItemDatas = reply->data;
        Tell("搜索成功：", reply->responseText);
    }},
        Failing("搜索失败："));
}
void MapExample::Download(const string& path) {
    // With ByteArray the content arrives in responseBytes and responseText is empty; with String
    // it is the other way round.
    _mapModuleExample->DownLoadMapFile(path, DownLoadType::ByteArray,
        {this, [this](const Ref<SuccessResponse>& reply) { Tell("下载成功：", reply->responseBytes); }}, Failing("下载失败："));
}

static void ShowLine(const string& text) {
    Console::Learn(text);
    // The text goes in as an argument and not as the format, since a "%" in a reply would be taken
    // for a placeholder.
    ImGui::TextWrapped("%s", text.c_str());
}
void MapExample::Draw() {
    const float unit = Console::Unit();
    if (Console::Begin("地图示例", {700, 200, 700, 500})) {
        const std::pair<const char*, void (MapExample::*)()> buttons[] = {
            {"Upload", &MapExample::Upload}, {"Search", &MapExample::Search}};
        for (auto& [text, act] : buttons) {
            if (ImGui::Button(text, {200 * unit, 100 * unit})) (this->*act)();
            Console::Name(text);
        }
        // Walks a copy, so the loop does not depend on the member staying unchanged while a
        // button's action runs.
        for (auto& map : List(_mapItemDatas)) {
            ShowLine(map->mapName + "===" + map->mapPath);
            ImGui::SameLine();
            // The download buttons share one label, and ImGui tells widgets apart by their id. The
            // map's pointer makes it differ from row to row.
            ImGui::PushID(map.pointer);
            if (Console::Button("下载")) Download(map->mapPath);
            ImGui::PopID();
        }
        ShowLine("请求结果：" + result);
    }
    // Stands outside the if, because ImGui wants End for each window begun, even when its content
    // is not drawn.
    ImGui::End();
}
// Flipped by the map entry of the debug page, and read by the first function of mapExamplePart.
static PerGame<bool> isMapExampleShown;
static const ConsolePart mapExamplePart([] { return *isMapExampleShown; }, [] { MapExample::Instance()->Draw(); });

/// One sentence, asked both ways.
struct SensitiveExample {
    static void Start() {
        const auto sentence = New<SensitiveWordPostForm>("你这个脑残，又把我的花踩坏了。");
        // Serves both questions, so its line in the log does not tell which of them failed.
        const Fail failed{nullptr, [](const Ref<FailResponse>& failure) { Log("请求失败：{0}", failure->message); }};
        Visitor::sensitive->ReplaceSensitiveWords(sentence,
            {nullptr,
                [](const Ref<ReplaceSensitiveResponse>& reply) {
            Log("当前是否有敏感词：{0} 替换后的语句是：{1}", reply->data->isDirty, reply->data->content);
        }},
            failed);
        Visitor::sensitive->CheckSensitiveWords(sentence,
            {nullptr, [](const Ref<CheckSensitiveResponse>& reply) { Log("当前是否有敏感词：{0}", reply->data->isDirty); }},
            failed);
    }
};

}    // namespace WendleGameService
DESCRIBE(WendleGameService::MapPostForm, WendleGameService::BasePostForm, mapName);
DESCRIBE(WendleGameService::MapSearchForm, WendleGameService::BasePostForm, mapId, mapName, userId, nickName);
DESCRIBE(WendleGameService::MapItemData, Object, mapId, mapPath, mapName, updateTime);
DESCRIBE(WendleGameService::MapSearchSuccessResponse, WendleGameService::SuccessResponse, data);

struct DebugDropdown_ServiceSamples : BaseDebugDropdown {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("账号服务示例", KeyCode::Keypad4, {nullptr, [](Ref<DebugEntries> page) {
            page->Add("地图", {nullptr, [] { WendleGameService::isMapExampleShown = !*WendleGameService::isMapExampleShown; }});
            page->Add("敏感词", &WendleGameService::SensitiveExample::Start);
        }});
    }
};
DESCRIBE(DebugDropdown_ServiceSamples, BaseDebugDropdown);
