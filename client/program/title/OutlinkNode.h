#pragma once

#include <string_view>

#include "engine/ui/Widget.h"
#include "login/Clusters.h"

namespace engine::ui {
class Label;
class Sprite;
}

class Selectable;

// A way to a page outside the game, offered while the servers rest.
class OutlinkNode : public engine::ui::Widget {
public:
    void Set(const Clusters::Urls& link, std::string_view locale);  // hidden when it has no title
    void SetBorder(bool isPortrait, bool isLast);

    REFLECTED_COMPONENT(OutlinkNode)

private:
    engine::Ref<Selectable> _button;
    engine::Ref<engine::ui::Label> _content;
    engine::Ref<engine::ui::Sprite> _verticalBorder;
    engine::Ref<engine::ui::Sprite> _horizontalBorder;
};
