#pragma once
#include "frame/Supply.h"

/// The slots of one registry in the order of their definition, which is the order in which their objects are made.
struct SlotRow {
    struct Slot {
        virtual void Fill() = 0;
        virtual Ref<Object> Content() = 0;    // none while nothing has been made
        Slot* next = nullptr;
    protected:
        ~Slot() = default;
    };
    void Add(Slot& slot) {
        *last = &slot;
        last = &slot.next;
    }
    void Fill();
    constexpr SlotRow() : last(&first) {}
    Slot* first = nullptr;
    Slot** last;
    PerGame<bool> isFilled;
};
template <class Registry> inline SlotRow SlotsOf;

/// A module's place in a registry. The first touch of any makes them all, so no constructor may use another module.
/// Who writes a module supplies it, beside the class: SUPPLY(ItemModule);
template <class T, class Registry> struct ModuleSlot : SlotRow::Slot {
    ModuleSlot() { SlotsOf<Registry>.Add(*this); }
    Ref<T>& Get() const {
        if (!SlotsOf<Registry>.isFilled) [[unlikely]]
            SlotsOf<Registry>.Fill();
        return value.Get();
    }
    ModuleSlot& operator=(Ref<T> module) {
        Get() = std::move(module);
        return *this;
    }    // a test's own in its place
    operator Ref<T>&() const { return Get(); }
    Ref<T>& operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return bool(Get()); }
private:
    void Fill() override { value = Supply<T>::Make(); }
    Ref<Object> Content() override { return Ref<Object>(value.Get().owner); }
    mutable PerGame<Ref<T>> value;
};
