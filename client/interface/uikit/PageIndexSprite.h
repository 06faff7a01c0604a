#pragma once

#include "uikit/CustomFillSprite.h"

namespace UI::Util {

// A row of dots that tells which page of several is shown. Between two pages, both dots light up in part.
class PageIndexSprite : public CustomFillSprite {
public:
    void Make(int count);
    void Set(float index);

    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(PageIndexSprite)

private:
    struct ViewPram {
        engine::Color Color;
        float Scale = 1;
        REFLECTED
    };

    float _pivot = 0.5f;  // the share of the row that lies before the widget's middle
    engine::Vec2 _direction{1, 0};
    float _margin = 20;  // from one dot to the next
    ViewPram _selected;
    ViewPram _normal{.Color = {1, 1, 1, 0.5f}};
    int _pageCount = 0;
    float _index = 0;
};
}
