#pragma once

#include "engine/objects/Component.h"

class KScrollViewBase;
namespace engine::ui {
class Widget;
}

// What is told in the middle of the room that a short list leaves free. It goes when there is too little of that, and
// where nothing is listed the page has a word of its own.
class BelowList : public engine::Component {
public:
    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(BelowList)

private:
    engine::Ref<engine::ui::Widget> _widget;
    engine::Ref<KScrollViewBase> _list;
};
