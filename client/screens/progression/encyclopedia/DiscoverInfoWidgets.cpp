/*
 * Fills two sections about an island from one DiscoveryInfo: a column of names with check marks
 * and a grid of animal portraits. Each Set hides its section when there is nothing to list, writes
 * the count of finds, and refills a pool of nodes between BeginLoad and EndLoad before laying them
 * out. The animal section also keeps its list, because a later tap finds its animal by the
 * position of the node in the pool.
 */
#include "progression/encyclopedia/DiscoverInfoWidgets.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Animals.h"
#include "messages/world/Discovery.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/Selectable.h"
#include "uikit/popups/WidgetTooltipControl.h"

using L10N::T;

REFLECT_COMPONENT(DiscoverBiocomInfoWidget, engine::Component, FIELDS(_countLabel, _node), CALLS())
REFLECT_COMPONENT(DiscoverAnimalInfoWidget, engine::Component, FIELDS(_countLabel, _nodesWidget, _node, _selector),
                  CALLS())

namespace {
// Counts the pairs whose second value is true, so three finds among eight entries give an
// emphasised 3 followed by /8.
template <class Found>
std::string CountText(const Found& found) {
    return engine::Concat("<em>", std::ranges::count_if(found, [](const auto& entry) { return entry.Item2; }), "</em>/",
                          found.size());
}
}

void DiscoverBiocomInfoWidget::Set(const Messages::DiscoveryInfo& info) {
    Object().SetActive(!info.BiocomNames.empty());
    _countLabel->SetText(CountText(info.BiocomNames));
    _nodes.SetBase(_node);
    _nodes.Init();
    _nodes.BeginLoad();
    for (const auto& [name, isFound] : info.BiocomNames) {
        engine::SceneObject& node = *_nodes.GetNext();
        // An entry not yet found keeps its row but shows a question mark, so the player sees how
        // many are left without their names.
        node.FindBelow("Label")->Get<engine::ui::Label>()->SetText(isFound ? std::string_view(name) : T::_("?"));
        node.FindBelow("Check")->SetActive(isFound);
    }
    _nodes.EndLoad();
    _nodes.Reposition({0, -1, 0}, 6);
}

void DiscoverAnimalInfoWidget::Set(const Messages::DiscoveryInfo& info) {
    constexpr engine::Color Known{0.6f, 0.5f, 0.45f, 1}, Unknown{0, 0, 0, 0.5f};
    // Kept in the order in which the nodes are filled below, so that node n stands for animal n
    // when ShowName looks it up.
    _animals = info.AnimalTypes;
    Object().SetActive(!_animals.empty());
    _selector->Object().SetActive(false);
    _countLabel->SetText(CountText(_animals));
    _nodes.SetBase(_node);
    _nodes.Init([this](Selectable& node) { node.Clicked.Add(*this, [this, &node] { ShowName(node); }); });
    _nodes.BeginLoad();
    std::vector<engine::ui::Widget*> cells;
    for (const auto& [type, isFound] : _animals) {
        engine::SceneObject& node = _nodes.GetNext()->Object();
        const std::string portrait = isFound ? Yaml::AnimalYaml::GetPortrait(type) : std::string();
        auto& picture = *node.FindBelow("Portrait")->Get<engine::ui::Sprite>();
        // The name is empty for an animal not yet found, and also if GetPortrait has none to give;
        // the picture is hidden in both cases.
        picture.Object().SetActive(!portrait.empty());
        picture.SetSpriteName(portrait);
        node.FindBelow("Bg")->Get<engine::ui::Sprite>()->SetColor(isFound ? Known : Unknown);
        node.FindBelow("Unknown")->SetActive(!isFound);
        cells.push_back(node.Get<engine::ui::Widget>());
    }
    _nodes.EndLoad();
    // The grid takes its cell size from the first cell, so there must be one.
    if (cells.empty())
        return;
    const engine::Rect room = _nodesWidget->LocalRect();
    UIUtility::WidgetsGridReposition(cells, {.Base = {room.X, room.Top(), 0},
                                             .Breadth = room.Width,
                                             .NodeSize = cells.front()->LocalSize(),
                                             .RowMargin = 5,
                                             .ColMargin = 5});
}

void DiscoverAnimalInfoWidget::ShowName(Selectable& node) {
    constexpr float Duration = 60;
    const int index = _nodes.IndexOf(&node);
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    // A negative index has to be caught here, before the cast below would turn it into a huge one.
    if (index < 0 || !tooltip)
        return;
    const auto& [type, isFound] = _animals[static_cast<std::size_t>(index)];
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Set(isFound ? engine::Concat("<em>", Yaml::AnimalYaml::GetName(type), "</em>")
                         : std::string(T::_("아직 찾지 못한 동물입니다.")),
                 std::string(), UIManager::SafeWidth());
    // The tooltip may finish when this widget is already gone, so the callback holds a Ref and
    // tests it before it hides the selector.
    tooltip->AddOnFinished([self = engine::Ref(this)] {
        if (self)
            self->_selector->Object().SetActive(false);
    });
    tooltip->Show(&node.Object(), engine::Vec2(0), Duration);
    _selector->Object().SetActive(true);
    _selector->SetAnchor(&node.Object());
}
