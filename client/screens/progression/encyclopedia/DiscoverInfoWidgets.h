#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"
#include "net/Pair.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Widget;
}
namespace Messages {
struct DiscoveryInfo;
}
class Selectable;

// What lives on an island besides animals, each with a check once the player has found it.
class DiscoverBiocomInfoWidget : public engine::Component {
public:
    void Set(const Messages::DiscoveryInfo& info);

    REFLECTED_COMPONENT(DiscoverBiocomInfoWidget)

private:
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<engine::SceneObject> _node;
    ListObjectPool<engine::SceneObject> _nodes;
};

// The animals of an island: portraits of those that the player has met, question marks for the others. A tap tells the
// name.
class DiscoverAnimalInfoWidget : public engine::Component {
public:
    void Set(const Messages::DiscoveryInfo& info);

    REFLECTED_COMPONENT(DiscoverAnimalInfoWidget)

private:
    void ShowName(Selectable& node);

    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<engine::ui::Widget> _nodesWidget;
    engine::Ref<Selectable> _node;
    engine::Ref<engine::ui::Widget> _selector;  // around the one that was tapped
    ListObjectPool<Selectable> _nodes;
    std::vector<Pair<std::uint16_t, bool>> _animals;
};
