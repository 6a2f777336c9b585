/*
 * Keeps marks as a tree with one node for each step of a path, and tells listeners when marks
 * change. pathToNode reaches the same nodes by their full path. Each node counts the active marks
 * below it, so whether a path shows is known without a walk; changes to IsActive go through
 * Switch, which keeps these counts right up to the root. Setting creates missing nodes, while the
 * queries only look them up.
 */
#include "ui/RedPointModule.h"
#include "script/Script.h"

// expect marks Activity/SevenDayLogin = 1
static const ScriptEye marks(
    "marks", [](const string& path) -> Value { return RedPointModule::Instance()->GetRedPointCount(path); });

Ref<RedPointNode> RedPointModule::GetOrCreateNode(const string& path) {
    const string wanted = CheckPath(path);
    if (wanted.empty()) throw Error("a red mark needs a path");
    if (auto* known = pathToNode.Find(wanted)) return *known;
    auto node = root;
    // For "Chat/Slate" the steps are 0 to 4 and 5 to 10; at the last one min turns npos into the
    // length, and begin = 11 ends the loop.
    for (size_t begin = 0; begin <= wanted.size();) {
        const size_t end = std::min(wanted.find('/', begin), wanted.size());
        const string name = wanted.substr(begin, end - begin), full = wanted.substr(0, end);
        auto& child = node->Children[name];
        if (!child) {
            child = New<RedPointNode>();
            child->Name = name;
            child->FullPath = full;
            child->Parent = node;
            pathToNode[full] = child;
        }
        node = Ref<RedPointNode>(child);
        begin = end + 1;
    }
    return node;
}

void RedPointModule::Switch(const Ref<RedPointNode>& node, bool isActive) {
    // Counting the same mark twice would leave the nodes above showing after it has gone.
    if (node->IsActive == isActive) return;
    node->IsActive = isActive;
    for (auto above = node->Parent.Lock(); above; above = above->Parent.Lock()) above->ActiveChildrenCount += isActive ? 1 : -1;
}
void RedPointModule::SetRedPointActive(const string& path, bool isActive) {
    const auto node = GetOrCreateNode(path);
    if (node->IsActive == isActive) return;
    Switch(node, isActive);
    OnRedPointStateChanged(path);
}
// Needs the closing "/" in path, as ids are joined on directly: "Chat" and "Slate" would make
// "ChatSlate". Ids that already have their mark cause no event.
void RedPointModule::SetRedPointsBelow(const string& path, const List<string>& ids) {
    for (auto& id : GetOrCreateNode(path)->Children.Keys())
        if (!ids.Contains(id)) SetRedPointActive(path + id, false);
    for (auto& id : ids) SetRedPointActive(path + id, true);
}
void RedPointModule::SetRedPointCount(const string& path, int count) {
    const auto node = GetOrCreateNode(path);
    const bool isSame = node->CountValue == count && node->IsActive == (count > 0);
    node->CountValue = count;
    // From 3 to 4 the mark stays as it is, but listeners still hear of the new number. Zero on an
    // unmarked node is silent.
    if (isSame || (!node->IsActive && count <= 0)) return;
    Switch(node, count > 0);
    OnRedPointStateChanged(path);
}

static int CountOf(const RedPointNode& node) {
    // A number includes the node's own mark: 3 here and two plain marks below make 5.
    int count = node.CountValue > 0 ? node.CountValue : node.IsActive ? 1 : 0;
    for (auto& [name, child] : node.Children) count += CountOf(*child);
    return count;
}
int RedPointModule::GetRedPointCount(const string& path) const {
    const auto node = pathToNode.Get(CheckPath(path));
    return node ? CountOf(*node) : 0;
}

// Each mark is taken off through Switch, so the counts above the cleared branch fall as well. The
// nodes themselves stay for later marks.
void RedPointModule::Clear(const Ref<RedPointNode>& node) {
    Switch(node, false);
    node->CountValue = 0;
    for (auto& [name, child] : node->Children) Clear(child);
}
void RedPointModule::ClearRedPointActive(const string& path) {
    const string known = CheckPath(path);
    const auto node = pathToNode.Get(known);
    if (!node) return;
    Clear(node);
    // One event stands for the whole branch, without the closing "/", even if nothing was marked.
    OnRedPointStateChanged(known);
}
void RedPointModule::ClearAll() {
    for (auto& name : root->Children.Keys()) ClearRedPointActive(name);
}

bool RedPointModule::GetRedPointActive(const string& path, const List<string>& linkPaths) const {
    const auto shows = [this](const string& one) {
        const auto node = pathToNode.Get(CheckPath(one));
        return node && node->IsShown();
    };
    return shows(path) || linkPaths.Any(shows);
}
Dictionary<string, Ref<RedPointNode>> RedPointModule::GetRedPointDatas() const {
    Dictionary<string, Ref<RedPointNode>> shown;
    for (auto& [name, node] : root->Children)
        if (node->IsShown()) shown[name] = node;
    return shown;
}
List<string> RedPointModule::GetAllActivePaths() const {
    return pathToNode.Keys().Where([this](auto& path) { return GetRedPointActive(path); });
}
