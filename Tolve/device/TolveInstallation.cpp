#include "Tolve/device/TolveInstallation.h"
#include "Tolve/TolveClient.h"
#include "Tolve/device/TolveInstallationController.h"
#include "Tolve/hub/HostMetadata.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/queries/QueryController.h"

const TolveObjectClass TolveInstallation::Declared =
    TolveObjectClass::Of<TolveInstallation>("_Installation", &TolveObject::Declared,
        {{"InstallationId", "installationId"}, {"DeviceType", "deviceType"}, {"AppName", "appName"}, {"AppVersion", "appVersion"},
            {"AppIdentifier", "appIdentifier"}, {"TimeZone", "timeZone"}, {"LocaleIdentifier", "localeIdentifier"},
            {"TolveVersion", "tolveVersion"}, {"Channels", "channels"}});

bool TolveInstallation::CheckKeyMutable(const string& key) const {
    static const List<string> ImmutableKeys{"deviceType", "deviceUris", "installationId", "timeZone", "localeIdentifier",
        "tolveVersion", "appName", "appIdentifier", "appVersion", "pushType"};
    return !ImmutableKeys.Contains(key);
}

string TolveInstallation::GetLocaleIdentifier() {
    string name;
    for (auto* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = name.empty() ? std::getenv(variable) : nullptr;
        if (value) name = value;
    }
    name = name.substr(0, name.find_first_of(".@"));    // zh_CN.UTF-8
    return name == "C" || name == "POSIX" ? "" : Replace(name, "_", "-");
}
void TolveInstallation::DescribeMachine(const Ref<IServiceHub>& hub) {
    const auto metadata = hub->MetadataController();
    const string locale = GetLocaleIdentifier();
    SetIfDifferent("deviceType", metadata->EnvironmentData.Platform);
    SetIfDifferent("timeZone", metadata->EnvironmentData.TimeZone);
    SetIfDifferent("localeIdentifier", locale.empty() ? Value() : Value(locale));
    SetIfDifferent("tolveVersion", string(TolveClient::Version));
    SetIfDifferent("appVersion", metadata->HostManifestData.Version);
    SetIfDifferent("appIdentifier", metadata->HostManifestData.Identifier);
    SetIfDifferent("appName", metadata->HostManifestData.Name);
}
Task<> TolveInstallation::SaveAsync(Task<> toAwait) {
    const Ref<IServiceHub> hub = Services;
    const auto installations = hub->CurrentInstallationController();
    if (installations->IsCurrent(this)) DescribeMachine(hub);
    const auto finalizing = TolveClient::Instance()->InstallationDataFinalizer()->FinalizeAsync(this);
    try {
        co_await finalizing;
        co_await TolveObject::SaveAsync(toAwait);
        if (installations->IsCurrent(this)) co_await installations->SetAsync(this);
    } catch (const std::exception& error) { LogWarning("the installation is not saved: {0}", error.what()); }
}

// ---- the one of this machine

Value::Fields TolveInstallationCoder::Encode(const Ref<TolveInstallation>& installation) const {
    auto data = installation->ServerDataToJSONObjectForSerialization();
    data["objectId"] = installation->ObjectId().empty() ? Value() : Value(installation->ObjectId());
    if (const auto date = installation->CreatedAt()) data["createdAt"] = date->ToText(TolveClient::DateFormat);
    if (const auto date = installation->UpdatedAt()) data["updatedAt"] = date->ToText(TolveClient::DateFormat);
    return data;
}
Ref<TolveInstallation> TolveInstallationCoder::Decode(const Value::Fields& data, const Ref<IServiceHub>& hub) const {
    return ObjectServiceExtensions::GenerateObjectFromState<TolveInstallation>(
        ClassController, TolveObjectCoder::Decode(data, *Decoder, hub), "_Installation", hub);
}

TolveCurrentInstallationController::TolveCurrentInstallationController(Ref<TolveInstallationController> installationIdController,
    Ref<ICacheController> storageController, Ref<TolveInstallationCoder> installationCoder,
    Ref<TolveObjectClassController> classController)
    : ITolveObjectCurrentController(std::move(storageController), "CurrentInstallation"),
      InstallationController(std::move(installationIdController)), InstallationCoder(std::move(installationCoder)),
      ClassController(std::move(classController)) {}

Task<Ref<TolveInstallation>> TolveCurrentInstallationController::GetAsync(Ref<IServiceHub> hub) {
    if (current) co_return current;
    co_return co_await TaskQueue.Enqueue<Ref<TolveInstallation>>(
        {this, [this, hub](Task<> before) { return GetInTurn(before, hub); }});
}
Task<Ref<TolveInstallation>> TolveCurrentInstallationController::GetInTurn(Task<> before, Ref<IServiceHub> hub) {
    co_await before;
    if (current) co_return current;
    auto found = co_await Recall(hub);
    if (!found) found = Cast<TolveInstallation>(ClassController->Instantiate("_Installation", hub));
    found->SetIfDifferent(
        "installationId", co_await InstallationController->GetAsync());    // the cache lacks it if the first save has failed
    co_return current = found;
}
Task<Ref<TolveInstallation>> TolveCurrentInstallationController::SetAsync(Ref<TolveInstallation> installation) {
    return TaskQueue.Enqueue<Ref<TolveInstallation>>(
        {this, [this, installation](Task<> before) { return SetInTurn(before, installation); }});
}
Task<Ref<TolveInstallation>> TolveCurrentInstallationController::SetInTurn(Task<> before, Ref<TolveInstallation> installation) {
    co_await before;
    if (installation) co_await Keep(InstallationCoder->Encode(installation));
    else co_await Drop();
    co_return installation;
}

Ref<TolveQuery<TolveInstallation>> InstallationServiceExtensions::GetInstallationQuery(const Ref<IServiceHub>& hub) {
    return New<TolveQuery<TolveInstallation>>(hub, "_Installation");
}
