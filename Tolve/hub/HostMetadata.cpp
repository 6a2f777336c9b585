#include "Tolve/hub/HostMetadata.h"
#include "resources/Device.h"
#include "script/Program.h"
#include <ctime>

HostManifestData HostManifestData::Inferred() {
    auto parts = Split(Device::version, ".");
    while (parts.Count() < 4) parts.Add("0");
    const string name = Program::title.empty() ? "UnknownApp" : Program::title;
    return {Device::version, Join(parts, "."), name, name};
}
EnvironmentData EnvironmentData::Inferred() {
    tzset();
    return {string(tzname[0]), Device::System(), Device::Platform()};
}

bool MetadataMutator::Valid() const {
    return EnvironmentData.OSVersion && EnvironmentData.Platform && EnvironmentData.TimeZone && HostManifestData.Identifier &&
           HostManifestData.Name && HostManifestData.ShortVersion && HostManifestData.Version;
}
