/*
 * Reads JSON into an object whose class is known only at run time.
 */
#include "util/JsonUtil.h"

Ref<Object> JsonUtil::FromJson(string_view json, const Class& type) {
    return Told([&] {
        // A copy, so that setting the class leaves the shared description alone.
        auto wanted = TypeOf<Ref<Object>>();
        wanted.info = type.type;
        Ref<Object> result;
        Core::ReadJson(json, wanted, &result);
        return result;
    });
}
