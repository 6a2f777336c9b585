#pragma once
#include "core/Core.h"

/// Where the data service does what.
struct NetAPIKey {
    static constexpr const char *SQLHasTable = "cloud-storage/1.1/schemas", *FindCount = "cloud-storage/1.1/classes",
                                *SQLQuery = "cloud-storage/execute/query", *SQLCreate = "cloud-storage/execute/create",
                                *SQLUpdate = "cloud-storage/execute/update", *SQLDelete = "cloud-storage/execute/delete";
};

/// A statement, and the value of each "?" in it.
struct SQLCMDData {
    string sql;
    List<Value> placeholderParamList;
};

/// Writes the statements that save and delete a row.
struct SQLCMDTool {
    /// A new row when there is no id yet, else the columns of that row.
    static SQLCMDData SaveTableDataCMD(const string& table, const string& objectId, Dictionary<string, Value> columns);
    static SQLCMDData DeleteTableDataCMD(const string& table, const string& objectId) {
        return {"DELETE FROM " + table + " WHERE objectId = ?", {objectId}};
    }
    /// Lists and dictionaries travel as JSON texts, dates in UTC.
    static Value ConvertToDbValue(Value value);
};
