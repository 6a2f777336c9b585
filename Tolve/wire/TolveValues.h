#pragma once
#include "core/Core.h"

struct IServiceHub;
struct ITolveFieldOperation;
struct MutableObjectState;
struct TolveObject;
struct TolveObjectClassController;
using IObjectState = const MutableObjectState;    // nobody edits one that he was given

/// What writes its own form.
struct IJsonConvertible {
    virtual ~IJsonConvertible() = default;
    virtual Value ConvertToJSON(const Ref<IServiceHub>& hub) const = 0;
};

// Kinds of values that Value lacks are objects in it: these two, TolveObject, TolveFile, TolveACL, TolveRelationBase.

struct TolveBytes : Object, IJsonConvertible {
    explicit TolveBytes(string bytes = {}) : bytes(std::move(bytes)) {}
    Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;
    string bytes;
};

struct TolveGeoDistance {
    static constexpr double EarthMeanRadiusKilometers = 6371.0, EarthMeanRadiusMiles = 3958.8;
    static TolveGeoDistance FromMiles(double miles) { return {miles / EarthMeanRadiusMiles}; }
    static TolveGeoDistance FromKilometers(double kilometers) { return {kilometers / EarthMeanRadiusKilometers}; }
    static TolveGeoDistance FromRadians(double radians) { return {radians}; }
    double Miles() const { return Radians * EarthMeanRadiusMiles; }
    double Kilometers() const { return Radians * EarthMeanRadiusKilometers; }
    double Radians = 0;
};

/// A place on the globe.
struct TolveGeoPoint : Object, IJsonConvertible {
    TolveGeoPoint(double latitude, double longitude);    // throws when there is no such place
    TolveGeoDistance DistanceTo(const TolveGeoPoint& point) const;
    Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;
    const double Latitude, Longitude;
};

/// The accounts elsewhere that a user has linked here, by their kinds. What a reply says of them is a plain dictionary.
struct TolveAuthData : Object, IJsonConvertible {
    explicit TolveAuthData(Value::Fields dataByType) : dataByType(std::move(dataByType)) {}
    Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;
    const Value::Fields dataByType;
};

/// Turns values into what JSON can carry. Kinds of stored objects differ in how they appear.
struct TolveDataEncoder {
    virtual ~TolveDataEncoder() = default;
    Value Encode(const Value& value, const Ref<IServiceHub>& hub) const;
    virtual Value::Fields EncodeObject(const Ref<TolveObject>& value) const = 0;
    static bool Validate(const Value& value);    // whether the store has such a kind of value
    static Value::Fields EncodeDate(const DateTime& date);
};
/// They appear as pointers.
struct PointerOrLocalIdEncoder : TolveDataEncoder {
    static const PointerOrLocalIdEncoder Instance;
    Value::Fields EncodeObject(const Ref<TolveObject>& value) const override;
};
/// They are refused.
struct NoObjectsEncoder : TolveDataEncoder {
    static const NoObjectsEncoder Instance;
    Value::Fields EncodeObject(const Ref<TolveObject>& value) const override;
};

/// Turns replies back into values.
struct TolveDataDecoder : Object {
    explicit TolveDataDecoder(Ref<TolveObjectClassController> classController) : ClassController(std::move(classController)) {}
    virtual Value Decode(const Value& data, const Ref<IServiceHub>& hub) const;
    virtual Ref<TolveObject> DecodePointer(const string& className, const string& objectId, const Ref<IServiceHub>& hub) const;
    static optional<DateTime> ParseDate(const string& input);
    const Ref<TolveObjectClassController> ClassController;
};

/// A row of the store as the state of an object, and an object's changes as a row.
struct TolveObjectCoder {
    static Ref<MutableObjectState> Decode(const Value& data, const TolveDataDecoder& decoder, const Ref<IServiceHub>& hub);
    static Value::Fields Encode(const Dictionary<string, Ref<ITolveFieldOperation>>& operations, const TolveDataEncoder& encoder,
        const Ref<IServiceHub>& hub);
};
