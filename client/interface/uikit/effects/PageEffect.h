#pragma once

#include <array>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Panel;
class Widget;
}

// For books that others make: turns a page of an open book under the player's finger. Nothing is bent: along the fold,
// one panel cuts out the back of the page that is turned, another the page beneath it.
//
//   PageEffect::Begin(book, left, right, nextLeft, nextRight, 0, false);  // grabs the right page at its lower corner
//   PageEffect::End(book);                                                // the pages are where they were
class PageEffect : public engine::Component {
public:
    using Widget = engine::ui::Widget;

    // `ratio` is the height of the finger on the outer edge, from 0 to 1. The pages are children of `parent`.
    static void Begin(engine::SceneObject& parent, Widget& left, Widget& right, Widget& nextLeft, Widget& nextRight,
                      float ratio, bool leftToRight);
    static void End(engine::SceneObject& parent);

    void Begin(Widget& left, Widget& right, Widget& nextLeft, Widget& nextRight, float ratio, bool leftToRight);
    void End();
    void Drag(engine::Vec2 point);  // in the own object's space

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(PageEffect)

private:
    using Vec2 = engine::Vec2;

    // The corner of the page that the finger moves.
    struct Corner {
        Vec2 Now;
        Vec2 AtRest;
        bool IsTop = false;
    };
    Corner FindCornerPos(Vec2 touch) const;

    // A part of the picture: a panel that clips along the fold, and the page in it.
    struct Side {
        engine::Ref<engine::ui::Panel> Clip;
        engine::Ref<engine::SceneObject> Container;
        engine::Ref<Widget> Page;
        engine::Ref<engine::SceneObject> OriginParent;
        engine::Vec3 OriginPos{0};
        float Height = 0;  // the page's diagonal: the fold is never longer

        void Take(Widget& page);
        void GiveBack();
        void Lay(Vec2 place, float angle, Vec2 strip, float breadth, Vec2 pagePlace, float pageAngle) const;
    };
    static void PinCorner(const Side& side, int corner);

    std::array<engine::Ref<Widget>, 2> _origins;  // the left page and the right one
    Side _flap;                                   // the back of the page that is turned
    Side _revealed;                               // what comes to light beneath it
    float _ratio = 0;
    bool _leftToRight = false;
};
