/*
 * Draws one patch of grid slightly larger than the view and moves it so that it seems endless.
 * ResetGrid builds the patch and notes the clip offset from which scrolling is measured;
 * OnLateFrame then shifts the container by the remainder of the way within one cell. Until the
 * container has been made, OnLateFrame does nothing.
 */
#include "uikit/scroll/ScrollViewGridBackground.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Space.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(ScrollViewGridBackground, engine::Component, FIELDS(_scrollView, _bgSprite, _separatorSprite),
                  CALLS())

using engine::Vec2;
using engine::Vec3;

void ScrollViewGridBackground::Init() {
    if (_container)
        return;
    _container = &Object().Owner().Create("Grid", &Object());
    _container->SetLayer(Object().Layer());
    if (_bgSprite) {
        _bgSprite->Object().SetParent(_container, false);
        _bgSprite->SetType(engine::ui::SpriteType::Tiled);
        _bgSprite->SetPivot(engine::ui::Pivot::BottomLeft);
        _bgSprite->Place().SetLocalPosition(Vec3(0));
    }
    if (_separatorSprite) {
        _separatorSprite->Object().SetParent(_container, false);
        _separators.SetBase(_separatorSprite);
        _separators.SetUseBase(true);
        _separators.Init();
    }
}

void ScrollViewGridBackground::ResetGrid(Vec2 gridSize, Vec2 offset, Horizontal horizontal, Vertical vertical) {
    _gridSize = gridSize;
    _hPivot = horizontal;
    _vPivot = vertical;
    const engine::ui::Panel* panel = _scrollView ? _scrollView->Panel() : nullptr;
    if (!panel || gridSize.x <= 0 || gridSize.y <= 0)
        return;
    Init();
    const engine::Rect view = panel->LocalRect();
    _baseClip = panel->ClipOffset() - offset;
    // Two spare cells per axis, since the container can start up to two cells before the corner of
    // the view.
    UIUtility::MakeGridBackground(Vec3(0), Vec2(0), std::trunc(view.Width + 2 * gridSize.x),
                                  std::trunc(view.Height + 2 * gridSize.y), gridSize, _bgSprite,
                                  {.List = &_separators});
    // A view 450 high with cells of 100 gives 50 for Top, which brings a cell border to the upper
    // edge.
    _offset = {horizontal == Horizontal::Right ? std::fmod(view.Width, gridSize.x) : 0,
               vertical == Vertical::Top ? std::fmod(view.Height, gridSize.y) : 0};
}

void ScrollViewGridBackground::OnLateFrame() {
    const engine::ui::Panel* panel = _scrollView && _container ? _scrollView->Panel() : nullptr;
    if (!panel)
        return;
    const Vec2 corner(engine::ui::Convert({panel->LocalRect().Min(), 0}, &panel->Object(), &Object()));
    const Vec2 way = panel->ClipOffset() - _baseClip - _offset;
    // fmod keeps the sign of the way: with cells of 100, 250 starts the container 150 before the
    // corner, and -250 starts it 50 before.
    _container->Place().SetLocalPosition(
        {corner - _gridSize - Vec2(std::fmod(way.x, _gridSize.x), std::fmod(way.y, _gridSize.y)), 0});
}
