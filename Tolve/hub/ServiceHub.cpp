#include "Tolve/hub/ServiceHub.h"
#include "Tolve/TolveClient.h"
#include "Tolve/device/CacheController.h"
#include "Tolve/device/TolveInstallation.h"
#include "Tolve/device/TolveInstallationController.h"
#include "Tolve/device/TolvePush.h"
#include "Tolve/extras/CloudCode.h"
#include "Tolve/extras/TolveConfiguration.h"
#include "Tolve/extras/TolveFile.h"
#include "Tolve/hub/HostMetadata.h"
#include "Tolve/objects/ObjectController.h"
#include "Tolve/objects/ObjectState.h"
#include "Tolve/queries/QueryController.h"
#include "Tolve/users/TolveACL.h"
#include "Tolve/users/UserControllers.h"
#include "Tolve/wire/UniversalWebClient.h"

Ref<ServerConnectionData> IServiceHub::ServerConnectionData() { return Get<::ServerConnectionData>(); }
Ref<MetadataController> IServiceHub::MetadataController() { return Get<::MetadataController>(); }
Ref<ConcurrentUserServiceHubCloner> IServiceHub::Cloner() { return Get<ConcurrentUserServiceHubCloner>(); }
Ref<UniversalWebClient> IServiceHub::WebClient() { return Get<UniversalWebClient>(); }
Ref<ICacheController> IServiceHub::CacheController() { return Get<ICacheController>(); }
Ref<TolveObjectClassController> IServiceHub::ClassController() { return Get<TolveObjectClassController>(); }
Ref<TolveDataDecoder> IServiceHub::Decoder() { return Get<TolveDataDecoder>(); }
Ref<TolveInstallationController> IServiceHub::InstallationController() { return Get<TolveInstallationController>(); }
Ref<TolveCommandRunner> IServiceHub::CommandRunner() { return Get<TolveCommandRunner>(); }
Ref<TolveCloudCodeController> IServiceHub::CloudCodeController() { return Get<TolveCloudCodeController>(); }
Ref<TolveConfigurationController> IServiceHub::ConfigurationController() { return Get<TolveConfigurationController>(); }
Ref<TolveFileController> IServiceHub::FileController() { return Get<TolveFileController>(); }
Ref<TolveObjectController> IServiceHub::ObjectController() { return Get<TolveObjectController>(); }
Ref<TolveQueryController> IServiceHub::QueryController() { return Get<TolveQueryController>(); }
Ref<TolveSessionController> IServiceHub::SessionController() { return Get<TolveSessionController>(); }
Ref<TolveUserController> IServiceHub::UserController() { return Get<TolveUserController>(); }
Ref<TolveCurrentUserController> IServiceHub::CurrentUserController() { return Get<TolveCurrentUserController>(); }
Ref<TolveAnalyticsController> IServiceHub::AnalyticsController() { return Get<TolveAnalyticsController>(); }
Ref<TolveInstallationCoder> IServiceHub::InstallationCoder() { return Get<TolveInstallationCoder>(); }
Ref<TolvePushChannelsController> IServiceHub::PushChannelsController() { return Get<TolvePushChannelsController>(); }
Ref<TolvePushController> IServiceHub::PushController() { return Get<TolvePushController>(); }
Ref<TolveCurrentInstallationController> IServiceHub::CurrentInstallationController() {
    return Get<TolveCurrentInstallationController>();
}
Ref<TolveInstallationDataFinalizer> IServiceHub::InstallationDataFinalizer() { return Get<TolveInstallationDataFinalizer>(); }

// ---- who works with whom

namespace {

/// How a hub makes a member.
struct Wiring {
    const Class* member;
    Ref<Object> (*make)(IServiceHub& hub);
};
template <class T, class... Needs> Wiring Wire() {
    return {&Class::Of<T>(), [](IServiceHub& hub) -> Ref<Object> { return New<T>(hub.Get<Needs>()...); }};
}

/// Everything stands behind what it needs.
const List<Wiring>& Wirings() {
    static const List<Wiring> all{
        {&Class::Of<MetadataController>(),
            [](IServiceHub&) -> Ref<Object> {
        return New<MetadataController>(HostManifestData::Inferred(), EnvironmentData::Inferred());
    }},
        Wire<ConcurrentUserServiceHubCloner>(),
        Wire<UniversalWebClient>(),
        {&Class::Of<ICacheController>(), [](IServiceHub&) -> Ref<Object> { return New<CacheController>(); }},
        Wire<TolveObjectClassController>(),
        Wire<TolveDataDecoder, TolveObjectClassController>(),
        Wire<TolveInstallationController, ICacheController>(),
        {&Class::Of<TolveCommandRunner>(),
            [](IServiceHub& hub) -> Ref<Object> {
        return New<TolveCommandRunner>(
            hub.WebClient(), hub.InstallationController(), hub.MetadataController(), hub.ServerConnectionData(), &hub);
    }},
        Wire<TolveCloudCodeController, TolveCommandRunner, TolveDataDecoder>(),
        Wire<TolveConfigurationController, TolveCommandRunner, ICacheController, TolveDataDecoder>(),
        Wire<TolveFileController, TolveCommandRunner>(),
        Wire<TolveObjectController, TolveCommandRunner, TolveDataDecoder, ServerConnectionData>(),
        Wire<TolveQueryController, TolveCommandRunner, TolveDataDecoder>(),
        Wire<TolveSessionController, TolveCommandRunner, TolveDataDecoder>(),
        Wire<TolveUserController, TolveCommandRunner, TolveDataDecoder>(),
        Wire<TolveCurrentUserController, ICacheController, TolveObjectClassController, TolveDataDecoder>(),
        Wire<TolveAnalyticsController, TolveCommandRunner>(),
        Wire<TolveInstallationCoder, TolveDataDecoder, TolveObjectClassController>(),
        Wire<TolvePushController, TolveCommandRunner, TolveCurrentUserController>(),
        Wire<TolveCurrentInstallationController, TolveInstallationController, ICacheController, TolveInstallationCoder,
            TolveObjectClassController>(),
        Wire<TolvePushChannelsController, TolveCurrentInstallationController>(),
        Wire<TolveInstallationDataFinalizer>(),
    };
    return all;
}

Ref<Object> Make(IServiceHub& hub, const Class& member) {
    for (auto& wiring : Wirings())
        if (wiring.member == &member) return wiring.make(hub);
    return nullptr;
}

}    // namespace

// ---- the hubs

Ref<Object> LateInitializer::GetValue(const Class& member, const std::function<Ref<Object>()>& generator) {
    if (storage)
        if (auto* known = storage->Find(&member)) return *known;
    auto made = generator();    // it may ask for others meanwhile
    SetValue(member, made);
    return made;
}
bool LateInitializer::SetValue(const Class& member, Ref<Object> value, bool initialize) {
    if (!initialize && !(storage && storage->Contains(&member))) return false;
    if (!storage) storage.emplace();
    (*storage)[&member] = value;
    return true;
}
bool LateInitializer::Reset() {
    if (storage) storage->Clear();
    return storage.has_value();
}

Ref<Object> ServiceHub::Find(const Class& member) {
    if (&member == &Class::Of<::ServerConnectionData>()) return connection;
    return members.GetValue(member, [&] { return Make(*this, member); });
}
Ref<Object> LateInitializedMutableServiceHub::Find(const Class& member) {
    return members.GetValue(
        member, [&] { return &member == &Class::Of<ConcurrentUserServiceHubCloner>() ? nullptr : Make(*this, member); });
}
Ref<MutableServiceHub> MutableServiceHub::SetDefaults(const Ref<::ServerConnectionData>& connection) {
    if (!ServerConnectionData()) Set<::ServerConnectionData>(connection);
    for (auto& wiring : Wirings())
        if (!Find(*wiring.member)) Put(*wiring.member, wiring.make(*this));
    return this;
}
Ref<Object> OrchestrationServiceHub::Find(const Class& member) {
    auto found = Custom->Find(member);
    return found ? found : Default->Find(member);
}

Ref<IServiceHub> ConcurrentUserServiceHubCloner::BuildHub(
    const Ref<IServiceHub>& reference, IServiceHubComposer& composer, List<Ref<IServiceHubMutator>> requestedMutators) {
    requestedMutators.Add(this);
    return composer.BuildHub(nullptr, reference, requestedMutators);
}
void ConcurrentUserServiceHubCloner::Mutate(Ref<IMutableServiceHub>& target, const Ref<IServiceHub>& composedHub) {
    target->Set<ConcurrentUserServiceHubCloner>(this);
    target->Set<TolveCurrentUserController>(
        New<TolveCurrentUserController>(New<TransientCacheController>(), composedHub->ClassController(), composedHub->Decoder()));
}
