#pragma once

/// The line on which the services send news. Nobody talks on it yet.
struct VokIMSystem : Object {
    static Ref<VokIMSystem> Intance() { return InstanceOf<VokIMSystem>(); }
    Task<> StartLink() { co_return; }
    Task<> StopLink() { co_return; }
    void CheckConfermEvent() {}
};
