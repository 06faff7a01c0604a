#pragma once

#include <cstdint>

namespace engine {

// Something that others may refer to safely: a scene object or a component. Main thread only.
class Referable {
public:
    Referable();
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

    static Referable* Find(std::uint32_t slot, std::uint32_t generation);
    std::uint32_t Slot() const { return _slot; }
    std::uint32_t Generation() const { return _generation; }

protected:
    ~Referable();

private:
    std::uint32_t _slot;
    std::uint32_t _generation;
};

// A pointer that turns empty when its object is destroyed. Keep a plain pointer only to what you own.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(T* target) { *this = target; }
    Ref& operator=(T* target) {
        _slot = target ? target->Slot() : 0;
        _generation = target ? target->Generation() : 0;
        return *this;
    }

    T* Get() const { return _generation ? static_cast<T*>(Referable::Find(_slot, _generation)) : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

private:
    std::uint32_t _slot = 0;
    std::uint32_t _generation = 0;  // 0 refers to nothing
};
}
