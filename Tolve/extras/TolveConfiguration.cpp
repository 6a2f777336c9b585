#include "Tolve/extras/TolveConfiguration.h"
#include "Tolve/device/CacheController.h"
#include "Tolve/users/TolveUser.h"
#include "Tolve/wire/JsonUtilities.h"
#include "Tolve/wire/TolveCommand.h"

static constexpr const char* CurrentConfigurationKey = "CurrentConfig";

Ref<TolveConfiguration> TolveConfiguration::Create(
    const Value::Fields& configurationData, const TolveDataDecoder& decoder, const Ref<IServiceHub>& hub) {
    return New<TolveConfiguration>(
        Conversion::As<Value::Fields>(decoder.Decode(configurationData.At("params"), hub)).value_or({}));
}
Value TolveConfiguration::ConvertToJSON(const Ref<IServiceHub>& hub) const {
    return Value::Fields{{"params", NoObjectsEncoder::Instance.Encode(Properties, hub)}};
}

Task<Ref<TolveConfiguration>> TolveCurrentConfigurationController::GetCurrentConfigAsync(Ref<IServiceHub> hub) {
    if (currentConfiguration) co_return currentConfiguration;
    const auto cache = co_await storageController->LoadAsync();
    if (currentConfiguration) co_return currentConfiguration;    // fetched meanwhile
    const auto text = Conversion::As<string>(cache->Get(CurrentConfigurationKey));
    try {
        if (text)
            currentConfiguration =
                TolveConfiguration::Create(Conversion::To<Value::Fields>(JsonUtilities::Parse(*text)), *decoder, hub);
    } catch (const std::exception& error) { LogWarning("the configuration in the cache is damaged: {0}", error.what()); }
    if (!currentConfiguration) currentConfiguration = New<TolveConfiguration>();
    co_return currentConfiguration;
}
Task<> TolveCurrentConfigurationController::SetCurrentConfigAsync(Ref<TolveConfiguration> configuration, Ref<IServiceHub> hub) {
    currentConfiguration = configuration;
    const auto cache = co_await storageController->LoadAsync();
    co_await cache->AddAsync(CurrentConfigurationKey, JsonUtilities::Encode(configuration->ConvertToJSON(hub)));
}
Task<> TolveCurrentConfigurationController::ClearCurrentConfigAsync() {
    currentConfiguration = nullptr;
    const auto cache = co_await storageController->LoadAsync();
    co_await cache->RemoveAsync(CurrentConfigurationKey);
}

TolveConfigurationController::TolveConfigurationController(
    Ref<TolveCommandRunner> commandRunner, Ref<ICacheController> storageController, Ref<TolveDataDecoder> decoder)
    : CurrentConfigurationController(New<TolveCurrentConfigurationController>(storageController, decoder)),
      CommandRunner(std::move(commandRunner)), Decoder(std::move(decoder)) {}

Task<Ref<TolveConfiguration>> TolveConfigurationController::FetchConfigAsync(string sessionToken, Ref<IServiceHub> hub) {
    const auto reply = co_await CommandRunner->RunCommandAsync(New<TolveCommand>("config", "GET", sessionToken));
    reply.Check();
    const auto fetched = TolveConfiguration::Create(*reply.data, *Decoder, hub);
    co_await CurrentConfigurationController->SetCurrentConfigAsync(fetched, hub);
    co_return fetched;
}
Task<Ref<TolveConfiguration>> ConfigurationServiceExtensions::GetConfigurationAsync(Ref<IServiceHub> hub) {
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    co_return co_await hub->ConfigurationController()->FetchConfigAsync(sessionToken, hub);
}
