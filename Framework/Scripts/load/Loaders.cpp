/*
 * Carries out the loading: a routine on the driver polls the request once a frame, reports
 * progress and then completion or failure. The custom loaders await a supplied function instead,
 * and the level one goes on to the normal level routine afterwards.
 */
#include "load/Loaders.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"

void UILoader::OnStartImplement() { _cacheCor = Visitor::Driver()->StartOneRoutine(Load()); }
Routine UILoader::Load() {
    auto request = LoadAsync<Entity>(_path);
    while (!request.IsDone()) {
        ProgressCallBack(request.Progress());
        co_await NextFrame();
    }
    co_await NextFrame();    // never within the call that started it
    _resourceRequest = request.Asset();
    FinishCallBack();
}
void UILoader::OnDisposeHandle() {
    BaseLoader::OnDisposeHandle();
    // Empties the handle before stopping, so whatever Stop sets off already finds no running
    // routine.
    std::exchange(_cacheCor, {}).Stop();
}

void SceneLoader::OnStartImplement() { _cacheCor = Visitor::Driver()->StartOneRoutine(Load()); }
Routine SceneLoader::Load() {
    auto level = Level::Load(_sceneName, _loadMode);
    while (!level->isDone) {
        ProgressCallBack(level->progress);
        co_await NextFrame();
    }
    co_await NextFrame();
    if (level->error.empty()) FinishCallBack();
    else FailCallBack(level->error);
}
void SceneLoader::OnDisposeHandle() {
    BaseLoader::OnDisposeHandle();
    std::exchange(_cacheCor, {}).Stop();
}

Task<> CustomUILoader::Load() {
    const auto loaded = co_await _startHandle(_path);
    // The awaited function may end after the loader was stopped; without this check it would still
    // store the asset and report completion.
    if (!IsBusy()) co_return;    // nobody wants it any more
    _asset = loaded;
    FinishCallBack();
}
Task<> CustomSceneLoader::Prepare() {
    co_await _startHandle(_sceneName);
    if (IsBusy()) SceneLoader::OnStartImplement();
}
