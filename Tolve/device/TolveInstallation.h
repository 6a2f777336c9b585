#pragma once
#include "Tolve/objects/ObjectCurrentController.h"
#include "Tolve/objects/TolveObject.h"
#include "Tolve/wire/TolveValues.h"

template <class T> struct TolveQuery;

/// What the store knows of one copy of the game on one machine. It says so itself when it is saved; others choose its channels.
struct TolveInstallation : TolveObject {
    using TolveObject::SaveAsync;
    using TolveObject::TolveObject;
    static const TolveObjectClass Declared;
    const TolveObjectClass& Type() const override { return Declared; }

    string InstallationId() const { return GetProperty<string>("InstallationId"); }
    string DeviceType() const { return GetProperty<string>("DeviceType"); }
    string AppName() const { return GetProperty<string>("AppName"); }
    string AppVersion() const { return GetProperty<string>("AppVersion"); }
    string AppIdentifier() const { return GetProperty<string>("AppIdentifier"); }
    string TimeZone() const { return GetProperty<string>("TimeZone"); }
    string LocaleIdentifier() const { return GetProperty<string>("LocaleIdentifier"); }    // zh-CN
    string TolveVersion() const { return GetProperty<string>("TolveVersion"); }
    List<string> Channels() const { return GetProperty<List<string>>("Channels"); }
    void Channels(const List<string>& channels) { SetProperty(List<Value>(channels), "Channels"); }
protected:
    Task<> SaveAsync(Task<> toAwait) override;
    bool CheckKeyMutable(const string& key) const override;
private:
    void DescribeMachine(const Ref<IServiceHub>& hub);
    static string GetLocaleIdentifier();
};

/// An installation as the cache has it.
struct TolveInstallationCoder : Object {
    TolveInstallationCoder(Ref<TolveDataDecoder> decoder, Ref<TolveObjectClassController> classController)
        : Decoder(std::move(decoder)), ClassController(std::move(classController)) {}
    virtual Value::Fields Encode(const Ref<TolveInstallation>& installation) const;
    virtual Ref<TolveInstallation> Decode(const Value::Fields& data, const Ref<IServiceHub>& hub) const;
private:
    const Ref<TolveDataDecoder> Decoder;
    const Ref<TolveObjectClassController> ClassController;
};

/// The last word on an installation before it is saved.
struct TolveInstallationDataFinalizer : Object {
    virtual Task<> FinalizeAsync(Ref<TolveInstallation>) { co_return; }
};

/// The installation of this machine. It comes into the cache with its first save.
struct TolveCurrentInstallationController : ITolveObjectCurrentController<TolveInstallation> {
    TolveCurrentInstallationController(Ref<TolveInstallationController> installationIdController,
        Ref<ICacheController> storageController, Ref<TolveInstallationCoder> installationCoder,
        Ref<TolveObjectClassController> classController);
    Task<Ref<TolveInstallation>> SetAsync(Ref<TolveInstallation> installation) override;    // only in the cache
    Task<Ref<TolveInstallation>> GetAsync(Ref<IServiceHub> hub) override;
protected:
    Ref<TolveInstallation> Decode(const Value::Fields& entry, const Ref<IServiceHub>& hub) override {
        return InstallationCoder->Decode(entry, hub);
    }
private:
    Task<Ref<TolveInstallation>> SetInTurn(Task<> before, Ref<TolveInstallation> installation);
    Task<Ref<TolveInstallation>> GetInTurn(Task<> before, Ref<IServiceHub> hub);

    const Ref<TolveInstallationController> InstallationController;
    const Ref<TolveInstallationCoder> InstallationCoder;
    const Ref<TolveObjectClassController> ClassController;
};

struct InstallationServiceExtensions {
    static Ref<TolveQuery<TolveInstallation>> GetInstallationQuery(const Ref<IServiceHub>& hub);    // whom a push shall reach
    static Task<Ref<TolveInstallation>> GetCurrentInstallation(const Ref<IServiceHub>& hub) {
        return hub->CurrentInstallationController()->GetAsync(hub);
    }
    static void ClearInMemoryInstallation(const Ref<IServiceHub>& hub) {
        hub->CurrentInstallationController()->ClearFromMemory();
    }
};
