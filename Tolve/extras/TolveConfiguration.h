#pragma once
#include "Tolve/hub/ServiceHub.h"
#include "Tolve/wire/Conversion.h"
#include "Tolve/wire/TolveValues.h"

/// What the store's owner sets for all copies of the game.
struct TolveConfiguration : Object, IJsonConvertible {
    explicit TolveConfiguration(Value::Fields properties = {}) : Properties(std::move(properties)) {}
    static Ref<TolveConfiguration> Create(
        const Value::Fields& configurationData, const TolveDataDecoder& decoder, const Ref<IServiceHub>& hub);
    Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;

    const Value& operator[](const string& key) const { return Properties.At(key); }
    template <class T> T Get(const string& key) const {
        auto* value = Properties.Find(key);
        if (!value) throw Error("The key '{0}' was not found in the configuration.", key);
        try {
            return Conversion::To<T>(*value);
        } catch (const std::exception& error) {
            throw Error("Error converting value for key '{0}' to type '{1}'.", key, TypeOf<T>().name).Because(error);
        }
    }
    template <class T> optional<T> TryGetValue(const string& key) const { return Conversion::As<T>(Properties.Get(key)); }

    const Value::Fields Properties;
};

/// The one that was fetched last, also before a restart.
struct TolveCurrentConfigurationController : Object {
    TolveCurrentConfigurationController(Ref<ICacheController> storageController, Ref<TolveDataDecoder> decoder)
        : storageController(std::move(storageController)), decoder(std::move(decoder)) {}
    virtual Task<Ref<TolveConfiguration>> GetCurrentConfigAsync(Ref<IServiceHub> hub);    // an empty one if none was fetched yet
    virtual Task<> SetCurrentConfigAsync(Ref<TolveConfiguration> configuration, Ref<IServiceHub> hub);
    virtual Task<> ClearCurrentConfigAsync();
    virtual void ClearCurrentConfigInMemory() { currentConfiguration = nullptr; }
private:
    const Ref<ICacheController> storageController;
    const Ref<TolveDataDecoder> decoder;
    Ref<TolveConfiguration> currentConfiguration;
};

struct TolveConfigurationController : Object {
    TolveConfigurationController(
        Ref<TolveCommandRunner> commandRunner, Ref<ICacheController> storageController, Ref<TolveDataDecoder> decoder);
    virtual Task<Ref<TolveConfiguration>> FetchConfigAsync(string sessionToken, Ref<IServiceHub> hub);
    const Ref<TolveCurrentConfigurationController> CurrentConfigurationController;
private:
    const Ref<TolveCommandRunner> CommandRunner;
    const Ref<TolveDataDecoder> Decoder;
};

struct ConfigurationServiceExtensions {
    static Ref<TolveConfiguration> BuildConfiguration(const Ref<IServiceHub>& hub, const Value::Fields& data) {
        return TolveConfiguration::Create(data, *hub->Decoder(), hub);
    }
    static Task<Ref<TolveConfiguration>> GetCurrentConfiguration(const Ref<IServiceHub>& hub) {
        return Current(hub)->GetCurrentConfigAsync(hub);
    }
    static Task<Ref<TolveConfiguration>> GetConfigurationAsync(Ref<IServiceHub> hub);    // asks the store
    static void ClearCurrentConfig(const Ref<IServiceHub>& hub) { Current(hub)->ClearCurrentConfigAsync(); }
    static void ClearCurrentConfigInMemory(const Ref<IServiceHub>& hub) { Current(hub)->ClearCurrentConfigInMemory(); }
private:
    static Ref<TolveCurrentConfigurationController> Current(const Ref<IServiceHub>& hub) {
        return hub->ConfigurationController()->CurrentConfigurationController;
    }
};
