#pragma once

/// The levels of what a reader of texts reports.
ENUM(TraceLevel, Off, Error, Warning, Info, Verbose);

/// Tells the log about texts that could not be read.
struct JsonErrorLog {
    static constexpr TraceLevel LevelFilter = TraceLevel::Error;
    static void Trace(TraceLevel level, const string& message) { LogError("[{0}]{1}", level, message); }
};

/// Records as JSON and back. What does not fit is logged, then thrown.
struct JsonUtil {
    template <class T> static string ToJson(const T& data) {
        return Told([&] { return ::ToJson(data); });
    }
    template <class T> static T FromJson(string_view json) {
        return Told([&] { return ::FromJson<T>(json); });
    }
    static Ref<Object> FromJson(string_view json, const Class& type);
private:
    template <class F> static auto Told(F work) {
        try {
            return work();
        } catch (const std::exception& error) {
            JsonErrorLog::Trace(TraceLevel::Error, error.what());
            throw;
        }
    }
};

/// A dictionary as a list of pairs: [{"Key":"a","Value":1}]
template <class K, class V> struct CustomDictionaryConverter {
    static bool CanConvert(const std::type_info& type) { return type == typeid(Dictionary<K, V>); }
    static string WriteJson(const Dictionary<K, V>& value) {
        string text = "[";
        for (auto& [key, item] : value)
            text += (text.size() > 1 ? ",{\"Key\":" : "{\"Key\":") + ToJson(key) + ",\"Value\":" + ToJson(item) + "}";
        return text + "]";
    }
    static Dictionary<K, V> ReadJson(string_view json) {
        Dictionary<K, V> result;
        for (auto& pair : FromJson<List<Dictionary<string, UnreadJson>>>(json))
            if (!result.Add(FromJson<K>(pair.Get("Key").text), FromJson<V>(pair.Get("Value").text)))
                throw Error("the key {0} stands twice", pair.Get("Key").text);
        return result;
    }
};
