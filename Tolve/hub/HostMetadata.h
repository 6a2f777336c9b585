#pragma once
#include "Tolve/hub/ServiceHub.h"

/// The application that asks.
struct HostManifestData {
    optional<string> Version, ShortVersion, Identifier, Name;
    bool IsDefault() const { return !Version && !ShortVersion && !Identifier && !Name; }
    bool CanBeUsedForInference() const { return ShortVersion && !Trim(*ShortVersion).empty(); }
    static HostManifestData Inferred();
};

/// The machine that it runs on.
struct EnvironmentData {
    optional<string> TimeZone, OSVersion, Platform;
    static EnvironmentData Inferred();
};

struct MetadataController : Object {
    explicit MetadataController(::HostManifestData host = {}, ::EnvironmentData environment = {})
        : HostManifestData(std::move(host)), EnvironmentData(std::move(environment)) {}
    ::HostManifestData HostManifestData;
    ::EnvironmentData EnvironmentData;
};

/// Given to a client it speaks for the application, once all is filled in.
struct MetadataMutator : MetadataController, IServiceHubMutator {
    using MetadataController::MetadataController;
    bool Valid() const override;
    void Mutate(Ref<IMutableServiceHub>& target, const Ref<IServiceHub>& composedHub) override {
        target->Set<MetadataController>(this);
    }
};
