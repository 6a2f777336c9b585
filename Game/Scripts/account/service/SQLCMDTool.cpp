/*
 * Builds the statement that inserts or updates one row, with the values kept beside the text as
 * "?" parameters, after ConvertToDbValue has given them a form that can be stored.
 */
#include "account/service/SQLCMDTool.h"

Value SQLCMDTool::ConvertToDbValue(Value value) {
    if (auto* date = std::get_if<DateTime>(&value.content)) return date->ToUtc();
    const bool isCollection = std::holds_alternative<std::shared_ptr<const Value::Items>>(value.content) ||
                              std::holds_alternative<std::shared_ptr<const Value::Fields>>(value.content);
    if (isCollection) return ToJson(value);
    return value;
}

SQLCMDData SQLCMDTool::SaveTableDataCMD(const string& table, const string& objectId, Dictionary<string, Value> columns) {
    const bool isNew = objectId.empty();
    SQLCMDData command;
    // Parameters must stand in the order of their marks: objectId comes first in an INSERT, and
    // last in an UPDATE, where WHERE uses it.
    if (isNew) command.placeholderParamList.Add(objectId);
    List<string> names, marks;
    for (auto& [column, value] : columns) {
        if (column == "objectId") continue;
        names.Add(isNew ? column : column + " = ?");
        marks.Add(", ?");
        command.placeholderParamList.Add(ConvertToDbValue(std::move(value)));
    }
    // Columns a and b give "(objectId, a, b) VALUES (?, ?, ?)"; each mark brings its own comma.
    if (isNew)
        command.sql = "INSERT INTO " + table + " (objectId" + (names.IsEmpty() ? "" : ", ") + Join(names, ", ") + ") VALUES (?" +
                      Join(marks, "") + ")";
    else {
        command.sql = "UPDATE " + table + " SET " + Join(names, ", ") + " WHERE objectId = ?";
        command.placeholderParamList.Add(objectId);
    }
    return command;
}
