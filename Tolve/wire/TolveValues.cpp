#include "Tolve/wire/TolveValues.h"
#include "Tolve/TolveClient.h"
#include "Tolve/extras/TolveFile.h"
#include "Tolve/objects/FieldOperations.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/objects/ObjectState.h"
#include "Tolve/objects/TolveObject.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/users/TolveACL.h"
#include "Tolve/wire/Conversion.h"
#include "net/Base64.h"

Value TolveBytes::ConvertToJSON(const Ref<IServiceHub>&) const {
    return Value::Fields{{"__type", "Bytes"}, {"base64", ToBase64(bytes)}};
}

Value TolveAuthData::ConvertToJSON(const Ref<IServiceHub>& hub) const {
    return PointerOrLocalIdEncoder::Instance.Encode(dataByType, hub);
}

// ---- places

static double Within(double degrees, double most, const char* name) {
    if (std::abs(degrees) <= most) return degrees;
    throw Error("{0} must be within the range [-{1}, {1}]", name, most);
}
TolveGeoPoint::TolveGeoPoint(double latitude, double longitude)
    : Latitude(Within(latitude, 90, "Latitude")), Longitude(Within(longitude, 180, "Longitude")) {}

TolveGeoDistance TolveGeoPoint::DistanceTo(const TolveGeoPoint& point) const {
    constexpr double Radian = std::numbers::pi / 180;
    const double north = std::sin((Latitude - point.Latitude) * Radian / 2),
                 east = std::sin((Longitude - point.Longitude) * Radian / 2);
    const double part = north * north + std::cos(Latitude * Radian) * std::cos(point.Latitude * Radian) * east * east;
    return {2 * std::asin(std::sqrt(std::min(1.0, part)))};
}
Value TolveGeoPoint::ConvertToJSON(const Ref<IServiceHub>&) const {
    return Value::Fields{{"__type", "GeoPoint"}, {"latitude", Latitude}, {"longitude", Longitude}};
}

// ---- to the store

const PointerOrLocalIdEncoder PointerOrLocalIdEncoder::Instance;
const NoObjectsEncoder NoObjectsEncoder::Instance;

static const Value::Fields* FieldsOf(const Value& value) {
    auto* fields = std::get_if<std::shared_ptr<const Value::Fields>>(&value.content);
    return fields ? fields->get() : nullptr;
}
static const Value::Items* ItemsOf(const Value& value) {
    auto* items = std::get_if<std::shared_ptr<const Value::Items>>(&value.content);
    return items ? items->get() : nullptr;
}

bool TolveDataEncoder::Validate(const Value& value) {
    const auto object = value.To<Ref<Object>>();
    return !object || As<TolveObject>(object) || As<TolveACL>(object) || As<TolveFile>(object) || As<TolveRelationBase>(object) ||
           As<TolveGeoPoint>(object) || As<TolveBytes>(object) || As<TolveAuthData>(object);
}

Value::Fields TolveDataEncoder::EncodeDate(const DateTime& date) {
    return {{"iso", date.ToText(TolveClient::DateFormat)}, {"__type", "Date"}};
}

Value TolveDataEncoder::Encode(const Value& value, const Ref<IServiceHub>& hub) const {
    if (auto* date = std::get_if<DateTime>(&value.content)) return EncodeDate(*date);
    if (const auto object = value.To<Ref<Object>>()) {
        if (const auto stored = As<TolveObject>(object)) return EncodeObject(stored);
        if (const auto convertible = As<IJsonConvertible>(object)) return convertible->ConvertToJSON(hub);
        throw Error("Unsupported type for encoding: {0}", ClassOf(object).name);
    }
    if (auto* fields = FieldsOf(value)) {
        Value::Fields encoded;
        for (auto& [key, item] : *fields) encoded[key] = Encode(item, hub);
        return encoded;
    }
    if (auto* items = ItemsOf(value))
        return items->Select([&](auto& item) {
            if (!Validate(item))
                throw Error("Invalid type for value in list: {0}", ClassOf(item.template To<Ref<Object>>()).name);
            return Encode(item, hub);
        });
    return value;
}

Value::Fields PointerOrLocalIdEncoder::EncodeObject(const Ref<TolveObject>& value) const {
    if (value->ObjectId().empty()) throw Error("Cannot create a pointer to an object without an objectId.");
    return {{"__type", "Pointer"}, {"className", value->ClassName()}, {"objectId", value->ObjectId()}};
}
Value::Fields NoObjectsEncoder::EncodeObject(const Ref<TolveObject>&) const { throw Error("TolveObjects not allowed here."); }

// ---- from the store

optional<DateTime> TolveDataDecoder::ParseDate(const string& input) {
    const auto date = DateTime::Parse(input);
    return date && date->ToText(TolveClient::DateFormat) == input ? date : std::nullopt;
}

Ref<TolveObject> TolveDataDecoder::DecodePointer(
    const string& className, const string& objectId, const Ref<IServiceHub>& hub) const {
    return ObjectServiceExtensions::CreateObjectWithoutData(ClassController, className, objectId, hub);
}

Value TolveDataDecoder::Decode(const Value& data, const Ref<IServiceHub>& hub) const {
    if (auto* items = ItemsOf(data)) return items->Select([&](auto& item) { return Decode(item, hub); });
    auto* fields = FieldsOf(data);
    if (!fields) return data;
    if (fields->Contains("__op")) return TolveFieldOperations::Decode(*fields);

    const string type = Conversion::As<string>(fields->Get("__type")).value_or("");
    auto need = [&](const char* key) -> const Value& {
        if (auto* value = fields->Find(key)) return *value;
        throw Error("Missing '{0}' for {1} type", key, type);
    };
    auto text = [&](const char* key) { return Conversion::As<string>(need(key)).value_or(""); };
    if (type == "Date") return ParseDate(text("iso"));
    if (type == "Bytes") {
        const auto bytes = FromBase64(text("base64"));
        if (!bytes) throw Error("these bytes are no Base64");
        return New<TolveBytes>(*bytes);
    }
    if (type == "Pointer") {
        const string className = text("className");
        return DecodePointer(className, text("objectId"), hub);
    }
    if (type == "File") {
        const string name = text("name"), url = text("url");
        FileState::GetSecureUri(url);    // no address: it would pass for one that is still to be uploaded
        return New<TolveFile>(name, url);
    }
    if (type == "GeoPoint") {
        const double latitude = Conversion::To<double>(need("latitude"));
        return New<TolveGeoPoint>(latitude, Conversion::To<double>(need("longitude")));
    }
    if (type == "Object") {
        const string className = text("className");
        return ObjectServiceExtensions::GenerateObjectFromState(hub, TolveObjectCoder::Decode(data, *this, hub), className);
    }
    if (type == "Relation") return RelationServiceExtensions::CreateRelation(hub, nullptr, "", text("className"));

    Value::Fields decoded;
    for (auto& [key, item] : *fields) decoded[key] = Decode(item, hub);
    return decoded;
}

Ref<MutableObjectState> TolveObjectCoder::Decode(
    const Value& data, const TolveDataDecoder& decoder, const Ref<IServiceHub>& hub) {
    auto* given = FieldsOf(data);
    if (!given) throw Error("a row of the store is no object");
    Value::Fields rest = *given;
    auto take = [&](const char* key) {
        const Value value = rest.Get(key);
        rest.Remove(key);
        return value;
    };
    auto takeText = [&](const char* key) { return Conversion::As<string>(take(key)); };
    auto takeDate = [&](const char* key) { return TolveDataDecoder::ParseDate(takeText(key).value_or("")); };

    auto state = New<MutableObjectState>();
    state->ObjectId = takeText("objectId").value_or("");
    const auto email = takeText("email"), username = takeText("username"), sessionToken = takeText("sessionToken"),
               error = takeText("error");
    Value code = take("code");
    if (const auto number = code ? Conversion::As<int>(code) : optional(0)) code = *number;
    else code = decoder.Decode(code, hub);    // a field of the row's own, such as a voucher's
    const Value verified = take("emailVerified");
    const bool emailVerified =
        std::holds_alternative<bool>(verified.content) && verified.To<bool>();    // a text "true" proves nothing
    state->CreatedAt = takeDate("createdAt");
    state->UpdatedAt = takeDate("updatedAt");
    if (!state->UpdatedAt) state->UpdatedAt = state->CreatedAt;
    state->SessionToken = sessionToken.value_or("");
    const Value rights = take("ACL");
    if (auto* entries = FieldsOf(rights)) state->ServerData["ACL"] = New<TolveACL>(*entries);
    for (auto& [key, value] : rest)
        if (key != "__type" && key != "className") state->ServerData[key] = decoder.Decode(value, hub);
    for (auto& [key, value] : Value::Fields{{"username", username}, {"email", email}, {"sessionToken", sessionToken},
             {"error", error}, {"code", code}, {"emailVerified", emailVerified}})
        if (value) state->ServerData.Add(key, value);
    return state;
}

Value::Fields TolveObjectCoder::Encode(const Dictionary<string, Ref<ITolveFieldOperation>>& operations,
    const TolveDataEncoder& encoder, const Ref<IServiceHub>& hub) {
    Value::Fields encoded;
    for (auto& [key, operation] : operations) encoded[key] = encoder.Encode(operation, hub);
    return encoded;
}
