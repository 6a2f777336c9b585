/*
 * Keeps each node in two structures at once: a doubly linked list in the order of insertion and a
 * chain picked by its hash. Up to eight nodes share a single chain; the ninth brings a table of 32
 * chains, the 33rd one of 128. Nodes are neither made nor deleted here, which is left to the
 * caller.
 */
#include "core/Core.h"

namespace Core {

void NodeTable::Enter(Node* node) {
    node->previous = last;
    (last ? last->next : first) = node;
    last = node;
    ++count;
    if (const size_t size = table ? mask + 1 : 8; size_t(count) > size) return Grow(size * 4);
    // Not reached after growing: the node is in the list by then, so Grow has chained it with the
    // others.
    Node*& chain = Chain(node->hash);
    node->chained = chain;
    chain = node;
}

void NodeTable::Grow(size_t size) {
    delete[] std::exchange(table, new Node*[size]());
    mask = size - 1;
    for (auto* node = first; node; node = node->next) {
        Node*& chain = Chain(node->hash);
        node->chained = chain;
        chain = node;
    }
}

void NodeTable::Leave(Node* node) {
    (node->previous ? node->previous->next : first) = node->next;
    (node->next ? node->next->previous : last) = node->previous;
    --count;
    Node** place = &Chain(node->hash);
    while (*place != node) place = &(*place)->chained;
    *place = node->chained;
}

Node* NodeTable::LeaveAll() noexcept {
    Node* const all = first;
    delete[] table;
    first = last = few = nullptr;
    table = nullptr;
    count = 0;
    return all;
}

void NodeTable::Swap(NodeTable& other) noexcept {
    std::swap(first, other.first);
    std::swap(last, other.last);
    std::swap(count, other.count);
    std::swap(few, other.few);
    std::swap(table, other.table);
    std::swap(mask, other.mask);
}

}    // namespace Core
