#pragma once
#include "core/Core.h"

/// The approval number under which the game was published.
struct PublishInformation {
    static string querySingleProjectDataPath();
    /// Keys and values by turns, as one JSON object.
    static string SendJson(const List<string>& str);
    /// A number goes to `success`. A later question takes the place of one that still waits.
    static Task<> GetRequestData(string json, Action<string> success, Action<> fail);
};
