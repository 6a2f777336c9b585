#pragma once
#include "util/JsonUtil.h"

/// What lists are asked for everywhere in the game, beside what List itself can do.
struct ListEx {
    template <class T> static void AddCE(List<T>& list, std::type_identity_t<T> item) { list.AddOnce(std::move(item)); }
    template <class T> static void AddRangeCE(List<T>& list, const List<T>& items) {
        for (auto& item : List<T>(items)) list.AddOnce(item);
    }
    /// Every element that is also in the other list goes.
    template <class T> static void RemoveAllIn(List<T>& list, const List<T>& other) {
        const std::unordered_set<T> gone(other.begin(), other.end());
        list.RemoveWhere([&](auto& item) { return gone.contains(item); });
    }

    /// Empty for an empty list; the same chance for each.
    template <class T> static T GetRandom(const List<T>& list) { return list.IsEmpty() ? T() : list[Random(0, list.Count())]; }
    /// Elements without a weight share what the others leave of maxWeight. Empty when the weights end below the draw.
    template <class T> static T GetRandom(const List<T>& list, float maxWeight, const List<float>& weights) {
        if (list.Count() < 2) return list.IsEmpty() ? T() : list[0];
        const int place = PickByWeight(list.Count(), Random(0.0f, maxWeight), maxWeight, weights);
        return place < 0 ? T() : list[place];
    }
    /// The same with the caller's own dice: a number from 0 to maxWeight.
    template <class T> static T GetRandom(
        const List<T>& list, const Func<int, int, int>& onCheckRandom, int maxWeight, const List<float>& weights) {
        if (list.Count() < 2) return list.IsEmpty() ? T() : list[0];
        const int place = PickByWeight(list.Count(), float(onCheckRandom(0, maxWeight)), float(maxWeight), weights);
        return place < 0 ? T() : list[place];
    }
    /// So many different places of the list, in random order.
    template <class T> static List<T> GetRandoms(const List<T>& list, int count) {
        List<T> pool = list, drawn;
        while (count-- > 0 && !pool.IsEmpty()) drawn.Add(pool.TakeAt(Random(0, pool.Count())));
        return drawn;
    }
    template <class T> static List<T>& RandomSortList(List<T>& list) {
        for (int i = 0; i < list.Count(); ++i) std::swap(list[i], list[Random(0, list.Count())]);
        return list;
    }

    /// Logs a wrong index and gives an empty value.
    template <class T> static T GetValueByIndex(const List<T>& list, int index) {
        if (index >= 0 && index < list.Count()) return list[index];
        LogError("{0} 索引为负或超出长度: {1}/{2}", TypeOf<List<T>>().name, index, list.Count() - 1);
        return T();
    }
    template <class T> static List<T> GetValueByIndexToCount(const List<T>& list, int index, int count) {
        return index < 0 || count < 1 ? List<T>() : list.Range(index, std::min(count, list.Count()));
    }
    template <class T> static bool HasNullReference(const List<Ref<T>>& list) {
        return list.Any([](auto& item) { return !item; });
    }
    template <class T> static void ClearAndDestroySceneObjects(List<Ref<T>>& list) {
        for (int i = list.Count() - 1; i >= 0; --i)
            if (list[i]) list[i]->Destroy();
        list.Clear();
    }

    template <class T> static string ToStringJoin(const List<T>& list, string_view join) {
        return ToStringJoin(list, [](const T& item) { return TextOf(item); }, join);
    }
    template <class T, class F> static string ToStringJoin(const List<T>& list, F select, string_view join) {
        return Join(list.Select(select), join);
    }
    template <class T> static string GetLog(const List<T>& list) { return "{" + ToStringJoin(list, ",") + "}"; }
    template <class T> static string GetJsonLog(const List<T>& list) {
        return "{" + ToStringJoin(list, [](const T& item) { return "[" + JsonUtil::ToJson(item) + "]"; }, ",") + "}";
    }

private:
    static int PickByWeight(int count, float target, float maxWeight, List<float> weights);
    template <class T> static string TextOf(const T& item) {
        if constexpr (requires { item.owner; }) return item ? Text(item) : "";
        else return Text(item);
    }
};
