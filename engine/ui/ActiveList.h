#pragma once

#include <vector>

namespace engine::ui {

// The active components of one class, in the order in which they became active. They enter and leave by themselves in
// OnEnable and OnDisable.
template <class T>
class ActiveList {
public:
    static const std::vector<T*>& All() { return List(); }
    static void Enter(T& component) { List().push_back(&component); }
    static void Leave(T& component) { std::erase(List(), &component); }

private:
    static std::vector<T*>& List() {
        static auto* list = new std::vector<T*>;  // some end with the process
        return *list;
    }
};
}
