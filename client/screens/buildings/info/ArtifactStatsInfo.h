/*
 * Declares a panel with a title, a head line and a scrolled body of two label columns, filled
 * through Set.
 */
#pragma once

#include <functional>
#include <string_view>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Widget;
}
namespace Messages {
struct ArtifactStats;
}
class Artifact;
class KWidgetScrollView;

// What makes a house comfortable, or clean: each piece of furniture in it with its share.
class ArtifactStatsInfo : public engine::Component {
public:
    using Selector = std::function<int(const Messages::ArtifactStats&)>;

    // Raised by a click on the title; the panel doesn't hide itself.
    engine::Signal<> Closed;

    // Both selectors are called during Set and not kept, so they may capture locals of the caller.
    void Set(const Artifact& house, std::string_view title, std::string_view head, const Selector& getFactor,
             const Selector& getComplexity);

    void OnCreate() override;

    REFLECTED_COMPONENT(ArtifactStatsInfo)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _statsHeadKeyLabel, _statsHeadValueLabel;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<engine::ui::Widget> _statsBody;
    engine::Ref<engine::ui::Label> _statsBodyKeyLabel, _statsBodyValueLabel;
};
