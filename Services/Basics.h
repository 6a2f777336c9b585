#pragma once
#include <boost/json.hpp>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace json = boost::json;
using std::map;
using std::optional;
using std::set;
using std::string;
using std::string_view;
using std::vector;

/// Ends a call with nothing done. The client knows some of the codes; the sentence is what the player reads.
struct Refusal : std::runtime_error {
    Refusal(const string& code, const string& sentence, int status = 200) : runtime_error(sentence), code(code), status(status) {}
    string code;
    int status;    // 401 signs the client out, everything else is 200
};

/// He may not do this.
struct Forbidden : Refusal {
    Forbidden() : Refusal("403", "没有权限。") {}
};

/// Somebody else has changed the row: the client reads it again and repeats its step.
struct Stale : Refusal {
    Stale() : Refusal("1310", "数据已被其他设备修改，请重试。") {}
};

/// Who makes a call. Empty when nobody is signed in.
struct Caller {
    string id;               // of the account
    string name;             // to sign in with; nobody else may see it
    string session;          // one for each sign-in
    string address;          // of the machine
    bool isLocal = false;    // it is this machine
    bool isOperator = false;
};

/// The text under a key; empty when there is none.
inline string TextOf(const json::object& object, string_view key) {
    auto* value = object.if_contains(key);
    if (!value || value->is_null()) return "";
    return value->is_string() ? string(value->get_string()) : json::serialize(*value);
}
inline string TextOf(const json::value& value) {
    return value.is_null() ? "" : value.is_string() ? string(value.get_string()) : json::serialize(value);
}
