#pragma once
#include "modules/BaseModule.h"
#include "resources/Resources.h"

/// Packages of assets that come over the network. Without them all is built in.
struct VokAssetModule : BaseModule {
    void Initialize(Action<> completed) { completed(); }
    template <class T> void Load(const string& path, Action<Ref<T>> completed, bool waitInit = true, bool fromResource = false) { completed(::Load<T>(path)); }
};
