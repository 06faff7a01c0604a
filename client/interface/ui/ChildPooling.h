#pragma once

#include <algorithm>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/documents/Clone.h"
#include "engine/objects/SceneObject.h"

// Keeps one node for each thing of a list, where things of different kinds need nodes of different classes. A node
// serves again for another thing of its kind; only missing ones are made.
namespace UIUtility {

// `selectTemplate(thing)` answers the node to copy, `initialize(node, thing, index)` fills one in. Nodes behind the
// last thing stay as they are.
template <class Node, class Things, class Select, class Initialize>
void DoPooling(std::vector<Node*>& nodes, const Things& things, engine::SceneObject& parent, Select selectTemplate,
               Initialize initialize) {
    std::size_t index = 0;
    for (const auto& thing : things) {
        Node& pattern = *selectTemplate(thing);
        const auto fits = [&](const Node* node) { return typeid(*node) == typeid(pattern); };
        if (index >= nodes.size() || !fits(nodes[index])) {
            const auto later = nodes.begin() + std::min(index + 1, nodes.size());
            const auto spare =
                std::find_if(std::make_reverse_iterator(nodes.end()), std::make_reverse_iterator(later), fits);
            if (spare.base() != later) {
                std::swap(nodes[index], *spare);
            } else {
                nodes.push_back(engine::Clone(pattern.Object(), &parent).template Get<Node>());
                std::swap(nodes[index], nodes.back());
            }
        }
        nodes[index]->Object().SetActive(true);
        initialize(*nodes[index], thing, static_cast<int>(index));
        ++index;
    }
}

// The same for a parent that holds nothing but nodes: those that are left over are hidden, and the objects stand in the
// order of the list. An empty `nodes` takes on what the parent holds already.
template <class Node, class Things, class Select, class Initialize>
void DoPoolAsMethod(std::vector<Node*>& nodes, const Things& things, engine::SceneObject& parent, Select selectTemplate,
                    Initialize initialize) {
    if (nodes.empty())
        nodes = parent.GetAllInChildren<Node>(true);
    DoPooling(nodes, things, parent, std::move(selectTemplate), std::move(initialize));
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (i >= std::size(things))
            nodes[i]->Object().SetActive(false);
        nodes[i]->Object().SetSiblingIndex(static_cast<int>(i));
    }
}
}
