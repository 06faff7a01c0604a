#pragma once

#include <functional>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"

namespace Logic::Market {
class SearchOption;
}
class KScrollView;

namespace UI::Market {

// What the buyer is looking for, as a row of chips. A tap takes one of the conditions back.
class SearchInfoWidget : public engine::Component {
public:
    engine::Signal<> SearchClicked;  // the conditions have changed

    void Set(Logic::Market::SearchOption* option);  // hides itself when there is nothing to show

    REFLECTED_COMPONENT(SearchInfoWidget)

private:
    void Add(std::string_view text, std::function<void()> remove);

    engine::Ref<KScrollView> _scrollView;
};
}
