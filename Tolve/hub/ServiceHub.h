#pragma once
#include "core/Core.h"

struct ICacheController;
struct IServiceHub;
struct MetadataController;
struct ServerConnectionData;
struct TolveAnalyticsController;
struct TolveCloudCodeController;
struct TolveCommandRunner;
struct TolveConfigurationController;
struct TolveCurrentInstallationController;
struct TolveCurrentUserController;
struct TolveDataDecoder;
struct TolveFileController;
struct TolveInstallationCoder;
struct TolveInstallationController;
struct TolveInstallationDataFinalizer;
struct TolveObjectClassController;
struct TolveObjectController;
struct TolvePushChannelsController;
struct TolvePushController;
struct TolveQueryController;
struct TolveSessionController;
struct TolveUserController;
struct UniversalWebClient;
struct ConcurrentUserServiceHubCloner;

/// Hands out the connection data and every controller: whoever needs another one asks the hub for it. The client is a hub, too.
struct IServiceHub : Object {
    virtual Ref<Object> Find(const Class& member) = 0;    // none: this hub has none
    template <class T> Ref<T> Get() { return As<T>(Find(Class::Of<T>())); }

    Ref<::ServerConnectionData> ServerConnectionData();
    Ref<::MetadataController> MetadataController();
    Ref<ConcurrentUserServiceHubCloner> Cloner();
    Ref<UniversalWebClient> WebClient();
    Ref<ICacheController> CacheController();
    Ref<TolveObjectClassController> ClassController();
    Ref<TolveDataDecoder> Decoder();
    Ref<TolveInstallationController> InstallationController();
    Ref<TolveCommandRunner> CommandRunner();
    Ref<TolveCloudCodeController> CloudCodeController();
    Ref<TolveConfigurationController> ConfigurationController();
    Ref<TolveFileController> FileController();
    Ref<TolveObjectController> ObjectController();
    Ref<TolveQueryController> QueryController();
    Ref<TolveSessionController> SessionController();
    Ref<TolveUserController> UserController();
    Ref<TolveCurrentUserController> CurrentUserController();
    Ref<TolveAnalyticsController> AnalyticsController();
    Ref<TolveInstallationCoder> InstallationCoder();
    Ref<TolvePushChannelsController> PushChannelsController();
    Ref<TolvePushController> PushController();
    Ref<TolveCurrentInstallationController> CurrentInstallationController();
    Ref<TolveInstallationDataFinalizer> InstallationDataFinalizer();
};

/// A hub that is being put together: hub->Set<UniversalWebClient>(New<StoreDouble>())
struct IMutableServiceHub : IServiceHub {
    virtual void Put(const Class& member, Ref<Object> value) = 0;
    template <class T> void Set(std::type_identity_t<Ref<T>> value) { Put(Class::Of<T>(), value); }
};

/// Changes a hub while it is put together; it may also put another one in its place.
struct IServiceHubMutator {
    virtual ~IServiceHubMutator() = default;
    virtual bool Valid() const = 0;
    virtual void Mutate(Ref<IMutableServiceHub>& target, const Ref<IServiceHub>& composedHub) = 0;
};
struct IServiceHubComposer {
    virtual ~IServiceHubComposer() = default;
    virtual Ref<IServiceHub> BuildHub(
        Ref<IMutableServiceHub> target, Ref<IServiceHub> extension, const List<Ref<IServiceHubMutator>>& configurators) = 0;
};

/// Makes a member when it is first asked for. One that turned out to be none stays none.
struct LateInitializer {
    Ref<Object> GetValue(const Class& member, const std::function<Ref<Object>()>& generator);
    bool SetValue(const Class& member, Ref<Object> value, bool initialize = true);
    bool ClearValue(const Class& member) { return storage && storage->Remove(&member); }
    bool Reset();
    bool Used() const { return storage.has_value(); }
private:
    optional<Dictionary<const Class*, Ref<Object>>> storage;
};

/// The usual hub: makes every member itself, all but the connection data.
struct ServiceHub : IServiceHub {
    explicit ServiceHub(Ref<::ServerConnectionData> connection = nullptr) : connection(std::move(connection)) {}
    Ref<Object> Find(const Class& member) override;
    bool Reset() { return members.Reset(); }    // all are made anew
    Ref<::ServerConnectionData> connection;
private:
    LateInitializer members;
};

/// Has what it was given.
struct MutableServiceHub : IMutableServiceHub {
    Ref<Object> Find(const Class& member) override { return members.Get(&member); }
    void Put(const Class& member, Ref<Object> value) override { members[&member] = value; }
    Ref<MutableServiceHub> SetDefaults(const Ref<::ServerConnectionData>& connection = nullptr);    // for what is missing
private:
    Dictionary<const Class*, Ref<Object>> members;
};

/// Has what it was given, and makes the rest itself.
struct LateInitializedMutableServiceHub : IMutableServiceHub {
    Ref<Object> Find(const Class& member) override;
    void Put(const Class& member, Ref<Object> value) override { members.SetValue(member, value); }
private:
    LateInitializer members;
};

/// Two layers: what the upper one lacks comes from the lower one.
struct OrchestrationServiceHub : IServiceHub {
    OrchestrationServiceHub(Ref<IServiceHub> custom, Ref<IServiceHub> otherwise)
        : Custom(std::move(custom)), Default(std::move(otherwise)) {}
    Ref<Object> Find(const Class& member) override;
    Ref<IServiceHub> Custom, Default;
};

/// Passes every question on.
struct CustomServiceHub : IServiceHub {
    Ref<Object> Find(const Class& member) override { return Services->Find(member); }
    Ref<IServiceHub> Services;
};

/// Derives hubs that share all but the current user. Theirs is forgotten at the end.
struct ConcurrentUserServiceHubCloner : Object, IServiceHubMutator {
    bool Valid() const override { return true; }
    Ref<IServiceHub> BuildHub(
        const Ref<IServiceHub>& reference, IServiceHubComposer& composer, List<Ref<IServiceHubMutator>> requestedMutators = {});
    void Mutate(Ref<IMutableServiceHub>& target, const Ref<IServiceHub>& composedHub) override;
};
