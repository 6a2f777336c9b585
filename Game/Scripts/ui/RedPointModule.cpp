#include "ui/RedPointModule.h"

static string CheckPath(const string& path) { return path.ends_with('/') ? path.substr(0, path.size() - 1) : path; }

void RedPointModule::SetRedPointActive(const string& path, bool isActive) {
    const string node = CheckPath(path);
    if (isActive == active.contains(node)) return;
    if (isActive) active.insert(node);
    else active.erase(node);
    OnRedPointStateChanged(path);
}
bool RedPointModule::GetRedPointActive(const string& path) const {
    const string node = CheckPath(path);
    if (node.empty()) return false;
    const auto below = active.lower_bound(node + "/");
    return active.contains(node) || (below != active.end() && below->starts_with(node + "/"));
}
void RedPointModule::ClearRedPointActive(const string& path) {
    const string node = CheckPath(path);
    if (std::erase_if(active, [&](auto& one) { return one == node || one.starts_with(node + "/"); })) OnRedPointStateChanged(node);
}
