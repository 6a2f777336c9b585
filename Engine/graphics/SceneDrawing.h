#pragma once
#include "graphics/Camera.h"

/// All renderers of the scene, ready to be drawn. Each keeps its finished corners and its place in the order;
/// before a picture only what moved or changed is made anew.
struct SceneDrawing {
    static SceneDrawing& Get();

    void Enter(Renderer& renderer);
    void Leave(Renderer& renderer);
    void ForgetOrder() { isOrderLost = true; }    // a sorting group came or went

    /// Looks for changes. True when a sprite is still being painted.
    /// While one picture follows the other, what rests out of sight is looked at only in every eighth.
    bool Update(bool isInPlay = false);
    void Gather(Camera& camera);                  // what it sees, in order
    void Draw(Camera& camera, Vector2 pixels);    // into the frame buffer that is bound, of that size

    int seen = 0;    // renderers in the last picture

private:
    /// An object that renderers stand on or below, with the place it had.
    struct Place {
        Ref<Entity> entity;    // none: free
        int users = 0, entry = -1;
        Vector3 position{0}, rotation{0}, scale{0};
        Matrix4 matrix{1};
    };
    /// What tells whether a place has to be looked at. Apart from it: there are tens of thousands, and most of them rest.
    struct Watch {
        int parent = -1;
        unsigned changed = 0, seen = 0;    // the stamps of its last move, and of the last picture with something of it
    };
    /// A renderer with what it drew.
    struct Entry {
        Renderer* renderer = nullptr;    // none: the slot is free
        const Material* material = nullptr;
        unsigned materialVersion = 0, blockVersion = 0;
        SortingLayer layer = SortingLayer::Default;
        int order = 0;
        bool usesNight = false, isWaiting = false;
        DrawList list;
    };
    struct Sphere {
        Vector3 center{0};
        float radius = -1;
    };
    struct Rank {
        unsigned long long outer = 0, inner = 0;    // layer, order, depth; the same within a sorting group
        int id = 0, entry = -1;
        auto operator<=>(const Rank&) const = default;
    };

    int PlaceOf(const Ref<Entity>& entity);
    void LeavePlace(int place);
    void Relocate(int place);
    void RelocateTree(int place, int parent);
    void Pack();
    void UpdatePlaces();
    /// In sight a moment ago, or its block's turn.
    bool IsDue(size_t index, const Watch& watch) const {
        return looksAtAll || stamp - watch.seen <= Turns || (index / Block + stamp) % Turns == 0;
    }
    void Redraw(int entry);
    Rank RankOf(int entry);
    float DepthOf(int place, Vector3 position) const;
    void Rise(int entry);    // its rank has changed, or it ended
    void Sort();

    static constexpr unsigned Turns = 8, Block = 64;    // neighbours in memory have their turn together
    std::vector<Place> places;                          // parents before their children
    std::vector<Watch> watches;                         // one for each place
    std::unordered_map<const Entity*, int> placeOf;
    int freePlaces = 0;
    std::vector<Entry> entries;
    std::vector<int> homes;    // the place of each entry, -1 for free ones
    std::vector<int> freeEntries;
    std::vector<Sphere> spheres;
    std::vector<int> layers;    // bits
    std::vector<Rank> ranks, order;
    std::vector<int> risen;    // whose rank has changed
    std::vector<char> hasRisen;
    Vector3 axis{0, 0.5f, -0.866f};    // what is further along it comes later
    unsigned stamp = 1, moves = 0;
    bool looksAtAll = true;
    int life = -1;
    float night = 0;
    Color rooms;    // the light in them
    bool isOrderLost = false;
    DrawList frame;
    size_t standing = 0;    // its first quad that does not lie: passes come between
};

/// What a material lets the common shader do.
Brush BrushFor(const Material* material, const PropertyBlock* block, bool* usesNight = nullptr);
/// Passes of one's own between two events.
void RunPasses(Camera& camera, int from, int below);
bool HasPasses(int from, int below);
