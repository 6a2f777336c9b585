/*
 * Declares the saved record of currency movements and the views on it. The disk data holds one
 * summary per currency id, plus an optional, limited list of single movements. Recording works
 * through the private Summary and Keep, while the const getters read. The helper has no state of
 * its own and works on the disk data of the running game.
 */
#pragma once
#include "items/ItemModule.h"
#include "save/BaseDiskData.h"

/// One row of a top list.
struct CurrencyFlowItem : Object {
    string Name;
    int Amount = 0;
    float Percentage = 0;
};
/// Where a currency came from and went to, in the player's whole life.
struct CurrencyFlowSummary : Object {
    // Below zero when more was spent than came in: 500 gained and 620 spent gives -120.
    int NetFlow() const { return totalSource - totalConsumption; }
    List<Ref<CurrencyFlowItem>> TopSources() const;    // the five largest
    List<Ref<CurrencyFlowItem>> TopConsumptions() const;

    string currencyId;
    // Each total is the sum of the matching dictionary below; whoever changes one by hand must
    // change the other.
    int totalSource = 0, totalConsumption = 0;
    Dictionary<CurrencySourceType, int> sourceSummary;
    Dictionary<CurrencyConsumptionType, int> consumptionSummary;
};
// One single movement. isSource tells which of the two types counts; the other stays Unknown.
struct CurrencyFlowRecord : Object {
    string currencyId;
    int amount = 0;
    bool isSource = false;
    CurrencySourceType sourceType = CurrencySourceType::Unknown;
    CurrencyConsumptionType consumptionType = CurrencyConsumptionType::Unknown;
    // Seconds since the Unix epoch, in UTC.
    long long timestamp = 0;
    string relatedId;
};

struct CurrencyFlowDiskData : BaseDiskData {
    const List<string>& TrackedItemIds();
    void AddTrackedItem(const string& itemId) {
        // Fills the list from the item table before adding. Otherwise the added id would make the
        // list look filled already, and the currencies of the table would never get in.
        TrackedItemIds();
        _trackedItemIds.AddOnce(itemId);
    }
    // Not const, because the first question may fill the list.
    bool IsTrackedItem(const string& itemId) { return TrackedItemIds().Contains(itemId); }
    void RecordSource(const string& currencyId, int amount, CurrencySourceType sourceType, const string& relatedId);
    void RecordConsumption(
        const string& currencyId, int amount, CurrencyConsumptionType consumptionType, const string& relatedId);
    Ref<CurrencyFlowSummary> GetSummary(const string& currencyId) const;
    // Returns a copy of the dictionary, so the caller can change it without touching the save.
    Dictionary<CurrencySourceType, int> GetSourceStatistics(const string& currencyId) const {
        return GetSummary(currencyId)->sourceSummary;
    }
    Dictionary<CurrencyConsumptionType, int> GetConsumptionStatistics(const string& currencyId) const {
        return GetSummary(currencyId)->consumptionSummary;
    }
    void ClearAllStatistics();
    void ClearStatistics(const string& currencyId);

    Dictionary<string, Ref<CurrencyFlowSummary>> currencyFlowSummaries;
    List<Ref<CurrencyFlowRecord>> detailedRecords;    // the oldest first
    // Off by default: the summaries still grow, but no single movements are kept.
    bool enableDetailedRecords = false;
    int maxDetailedRecords = 1000;
    List<string> _trackedItemIds;
private:
    // Creates the summary if it is missing, unlike the public GetSummary; meant for writing.
    CurrencyFlowSummary& Summary(const string& currencyId);
    // Expects the record with its direction and type already set and fills in the rest.
    void Keep(const Ref<CurrencyFlowRecord>& record, int amount, const string& currencyId, const string& relatedId);
};

/// The same for people: names, and a report in the log.
struct CurrencyFlowHelper {
    static string GetSourceTypeName(CurrencySourceType type);
    static string GetConsumptionTypeName(CurrencyConsumptionType type);
    static Dictionary<string, int> GetSourceStatisticsWithName(const string& currencyId);
    static Dictionary<string, int> GetConsumptionStatisticsWithName(const string& currencyId);
    static Ref<CurrencyFlowSummary> GetSummary(const string& currencyId);
    static int GetNetFlow(const string& currencyId) { return GetSummary(currencyId)->NetFlow(); }
    static const Dictionary<string, Ref<CurrencyFlowSummary>>& GetAllSummaries();
    static void PrintReport(const string& currencyId);
    static void PrintAllReports();
};
