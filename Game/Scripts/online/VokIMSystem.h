#pragma once

/// The line on which the services send news.
struct VokIMSystem : Object {
    static Ref<VokIMSystem> Intance() { return InstanceOf<VokIMSystem>(); }
    void CheckConfermEvent() {}
};
