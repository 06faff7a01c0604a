/*
 * Helpers that place, size and time widgets, and open links. The layouts of rows and grids turn
 * sizes and pivots into local positions, leave out widgets that IsVisibleWidget rejects, and hand
 * the rest to Move, which glides or jumps. Positions are those of a widget's pivot, so most of the
 * arithmetic converts between a pivot and an edge or corner, with y growing upwards. Nothing is
 * remembered between calls; what lasts is in the widgets and pools passed in.
 */
#include "ui/UIUtility.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <optional>
#include <vector>

#include "core/StringExtensions.h"
#include "engine/app/Platform.h"
#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/objects/World.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Space.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/UiRoot.h"
#include "ui/InGamePage.h"
#include "ui/UIManager.h"
#include "ui/UriParser.h"
#include "uikit/ListObjectPool.h"
#include "uikit/TweenerPlayer.h"

namespace UIUtility {

using namespace engine::ui;

namespace {
constexpr float GlideTime = 0.2f;

// The way from the widget's own pivot to the given one: for a width of 100 and a centred pivot,
// asking for the left edge gives -50.
Vec3 Offset(const Widget& widget, Vec2 pivot) {
    return {(pivot - widget.PivotOffset()) * widget.LocalSize(), 0};
}

void Move(Widget& widget, const Vec3& position, bool isInstant) {
    SceneObject& object = widget.Object();
    // An inactive object jumps, since a glide needs an object that is running.
    if (!isInstant && object.IsActive()) {
        TweenPosition::Begin(object, GlideTime, position);
        return;
    }
    // A glide still under way would overwrite the position set below.
    if (auto* glide = object.Get<TweenPosition>())
        glide->SetEnabled(false);
    object.Place().SetLocalPosition(position);
}

// The widget's middle, moved back to the edge that faces against the direction.
Vec3 NearEdge(const Widget& widget, const Vec3& direction) {
    // For an area from -50 to 50, a direction of 1 gives -50, a direction of -1 gives 50 and 0
    // gives the middle.
    const engine::Rect area = widget.LocalRect();
    return {area.X + area.Width * (1 - direction.x) / 2, area.Y + area.Height * (1 - direction.y) / 2, 0};
}

// Halves go to the even neighbour in the default rounding mode: 2.5 becomes 2 and 3.5 becomes 4.
int Round(float value) {
    return static_cast<int>(std::nearbyint(value));
}
}

Vec3 GetPosition(const Widget& widget, Vec2 pivot) {
    return widget.Place().LocalPosition() + Offset(widget, pivot);
}

void SetPosition(Widget& widget, const Vec3& position, Vec2 pivot) {
    widget.Place().SetLocalPosition(position - Offset(widget, pivot));
}

void Resize(Widget& widget, Point2 size, Vec2 pivot) {
    // Read before the size changes, because the offset to the pivot depends on the size. The point
    // at `pivot` then stays where it was while the widget grows around it.
    const Vec3 kept = GetPosition(widget, pivot);
    widget.SetDimensions(size.x, size.y);
    SetPosition(widget, kept, pivot);
}

Vec3 ToRootPosition(const SceneObject& parent, const Vec3& position) {
    const auto* root = parent.GetInParent<UiRoot>();
    return Convert(position, &parent, root ? &root->Object() : nullptr);
}

Vec3 ToRootPosition(const SceneObject& object) {
    // An object without a parent counts as the root itself and gives zero.
    return object.Parent() ? ToRootPosition(*object.Parent(), object.Place().LocalPosition()) : Vec3(0);
}

float GetSize(Vec2 size, Vec2 direction) {
    // The sign of the direction doesn't matter: a size of 100 by 40 along (0, -1) gives 40.
    return std::abs(size.x * direction.x + size.y * direction.y);
}
float GetBreadth(Vec2 size, Vec2 direction) {
    // Swapping the axes measures across the direction: the same 100 by 40 along (0, -1) gives 100.
    return GetSize(size, {direction.y, direction.x});
}

bool IsVisibleWidget(const Widget& widget) {
    const SceneObject& object = widget.Object();
    // Only the object's own switch counts, so a layout can be made while a parent is still hidden.
    if (!object.OwnActive())
        return false;
    const auto isEnabled = [](const engine::Component* component) { return component && component->Enabled(); };
    // A widget at alpha 0 whose tween is enabled may be fading in, so it keeps its place in the
    // row.
    return widget.Alpha() > 0 || isEnabled(object.Get<TweenAlpha>()) || isEnabled(object.Get<TweenerPlayer>());
}

// Lines the visible widgets up from `base` and returns the length they take. Centred widgets of
// 100 and 60 with a margin of 10, going right from 0, land at 50 and 140 and give 170.
float WidgetsReposition(std::span<Widget* const> widgets, const Vec3& base, const Vec3& direction, int margin,
                        bool instant) {
    float length = 0;
    for (Widget* widget : widgets) {
        if (!widget || !IsVisibleWidget(*widget))
            continue;
        const Vec2 size = widget->LocalSize();
        const Vec2 pivot = widget->PivotOffset();
        Vec3 position = base;
        const float before = length;
        if (direction.x != 0) {
            // Going right, the widget's left edge touches the end of the row so far; going left,
            // its right edge does.
            position.x += direction.x * before + (direction.x > 0 ? pivot.x : pivot.x - 1) * size.x;
            // Centres the widget across the row, whatever its pivot.
            position.y += (pivot.y - 0.5f) * size.y;
            length += size.x + static_cast<float>(margin);
        }
        if (direction.y != 0) {
            position.y = base.y + direction.y * before + (direction.y > 0 ? pivot.y : pivot.y - 1) * size.y;
            position.x += (pivot.x - 0.5f) * size.x;
            length += size.y + static_cast<float>(margin);
        }
        Move(*widget, position, instant);
    }
    // Takes off the margin behind the last widget; without visible widgets the length would be
    // negative, hence the 0.
    return std::max(0.0f, length - static_cast<float>(margin));
}

float WidgetsReposition(std::span<Widget* const> widgets, const Widget& container, const Vec3& direction, int margin,
                        bool instant) {
    return WidgetsReposition(widgets, NearEdge(container, direction), direction, margin, instant);
}

float WidgetsReposition(std::span<Widget* const> widgets, const Vec3& direction, int margin, bool instant) {
    if (widgets.empty() || !widgets.front())
        return 0;
    const Widget& first = *widgets.front();
    // The row starts at the near edge of the first widget, so that one keeps its place along the
    // row. NearEdge is in the widget's own space, and adding its position brings it into the
    // parent's.
    Vec3 base = NearEdge(first, direction) + first.Place().LocalPosition();
    base.z = 0;
    return WidgetsReposition(widgets, base, direction, margin, instant);
}

namespace {
// How the nodes of a grid follow each other: along a row first, then from row to row.
struct GridSteps {
    Vec2 Origin;  // the corner where the grid begins, as a pivot
    Vec3 Base;    // and where that corner is
    Vec2 InRow, ToNextRow;
    // From one node to the next and from one row to the next, margins included.
    float RowStep = 0, ColStep = 0;
    int PerRow = 0;
};

// Right and down begin at the top left, left at the top right, up at the bottom left. Any other
// direction gives nothing, and the grid is then not laid out.
std::optional<Vec2> FirstCorner(Vec2 direction) {
    if (direction.x == 1 || direction.y == -1)
        return Vec2(0, 1);
    if (direction.x == -1)
        return Vec2(1, 1);
    if (direction.y == 1)
        return Vec2(0, 0);
    return {};
}

// `nodeSize` is the size after scaling; the nodes must be free of null, which the caller sees to.
void PlaceGridNodes(std::span<Widget* const> nodes, const Grid& grid, const GridSteps& steps, Vec2 nodeSize,
                    float scale) {
    const int count = static_cast<int>(nodes.size());
    for (int i = 0; i < count; ++i) {
        Widget& node = *nodes[static_cast<std::size_t>(i)];
        const int line = i / steps.PerRow;
        // The places left empty in the last row, 0 for full ones. With 5 nodes, 3 per row and a
        // RowPivot of 0.5, one is missing, so the last two stand at 0.5 and 1.5.
        const int missing = std::max(0, steps.PerRow * (line + 1) - count);
        const float place = static_cast<float>(i % steps.PerRow) + static_cast<float>(missing) * grid.RowPivot;
        const Vec2 at = steps.InRow * (steps.RowStep * place) +
                        steps.ToNextRow * (steps.ColStep * static_cast<float>(line)) +
                        nodeSize * (node.PivotOffset() - steps.Origin);
        node.Place().SetLocalScale(Vec3(scale));
        Move(node, steps.Base + Vec3(at, 0), grid.IsInstant);
    }
}

// In the middle of each gap between two rows.
void PlaceGridSeparators(int count, const Grid& grid, const GridSteps& steps) {
    const Vec2 along = steps.ToNextRow;
    grid.Separators->Set(count);
    for (int i = 0; i < count; ++i) {
        Sprite& line = *(*grid.Separators)[i];
        const float thickness = GetSize(line.LocalSize(), along);
        const Vec2 size = along.x == 0 ? Vec2(grid.Breadth, thickness) : Vec2(thickness, grid.Breadth);
        line.SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
        // The near edge of the line, so that it sits in the middle of the gap: with a step of 110,
        // a margin of 10 and a thickness of 2, the gap runs from 100 to 110 and the line from 104
        // to 106.
        const float at = steps.ColStep * static_cast<float>(i + 1) - (grid.ColMargin + thickness) / 2;
        Move(line, steps.Base + Vec3(along * at + line.LocalSize() * (line.PivotOffset() - steps.Origin), 0), true);
    }
}
}

// Fits as many nodes into the breadth as come closest to their natural size, scales them to fill
// it exactly, and returns the measures of the result. An unusable direction or node size gives an
// empty result and moves nothing.
GridSize WidgetsGridReposition(std::span<Widget* const> nodes, const Grid& grid) {
    const Vec2 along = grid.Direction;
    // Rows run across the direction: a grid that grows sideways fills its columns from top to
    // bottom.
    const Vec2 row = along.x != 0 ? Vec2(0, -1) : Vec2(1, 0);
    const std::optional<Vec2> origin = FirstCorner(along);
    const float nodeSize = GetSize(grid.NodeSize, row);
    if (!origin || nodeSize <= 0)
        return {};

    std::vector<Widget*> visible;
    std::ranges::copy_if(nodes, std::back_inserter(visible),
                         [](const Widget* node) { return node && IsVisibleWidget(*node); });
    const int count = static_cast<int>(visible.size());
    // Rounding lets nodes shrink or grow. A breadth of 300, nodes of 100 and a margin of 10 give
    // 310 / 110, so 3 nodes at a scale of 280 / 300, about 0.93.
    const int fitting = std::max(1, Round((grid.Breadth + grid.RowMargin) / (nodeSize + grid.RowMargin)));
    const float scale =
        (grid.Breadth - static_cast<float>(fitting - 1) * grid.RowMargin) / (nodeSize * static_cast<float>(fitting));
    // Filled in before the check for an empty grid, so that callers learn the size of a node even
    // without any.
    GridSize result{.RowItemCount = std::min(fitting, count),
                    .RowSize = nodeSize * scale,
                    .ColSize = GetSize(grid.NodeSize, along) * scale};
    // Must come before the division below, as RowItemCount is 0 here.
    if (count == 0)
        return result;

    // May be less than `fitting`, but the scale doesn't follow: 2 nodes where 3 fit are as large
    // as in a full row.
    const int perRow = result.RowItemCount;
    const int rows = (count + perRow - 1) / perRow;
    GridSteps steps{.Origin = *origin,
                    .InRow = row,
                    .ToNextRow = along,
                    .RowStep = result.RowSize + grid.RowMargin,
                    .ColStep = result.ColSize + grid.ColMargin,
                    .PerRow = perRow};
    const float rowLength = steps.RowStep * static_cast<float>(perRow) - grid.RowMargin;
    const float colLength = steps.ColStep * static_cast<float>(rows) - grid.ColMargin;
    result.Size = along.x != 0 ? Vec2(colLength, rowLength) : Vec2(rowLength, colLength);
    // Without a pivot, Base is the corner where the grid begins; with one, it is that point of the
    // whole grid. A centred grid of 320 by 200 from the top left begins at (-160, 100) from Base.
    steps.Base = grid.Base + (grid.Pivot ? Vec3((*origin - *grid.Pivot) * result.Size, 0) : Vec3(0));

    // The row or the direction may point to the negative side, but a size must not.
    PlaceGridNodes(visible, grid, steps, glm::abs(row * result.RowSize + along * result.ColSize), scale);
    if (grid.Separators && grid.Separators->BaseObject())
        PlaceGridSeparators(rows - 1, grid, steps);
    return result;
}

void MakeGridBackground(const Vec3& position, Vec2 pivot, float width, float height, Vec2 gridSize, Sprite* cells,
                        const Separators& separators) {
    if (const AtlasSprite* cell = cells ? cells->SpriteData() : nullptr; cell && cell->Width > 0 && cell->Height > 0) {
        // The pattern is scaled so that one cell fills one grid step, and its dimensions are
        // divided by the same factor. A cell of 50 for a step of 100 has scale 2, so a width of
        // 600 needs dimensions of 300.
        const Vec2 scale{gridSize.x / static_cast<float>(cell->Width), gridSize.y / static_cast<float>(cell->Height)};
        if (scale.x > 0 && scale.y > 0) {
            cells->SetDimensions(static_cast<int>(width / scale.x), static_cast<int>(height / scale.y));
            cells->Place().SetLocalScale({scale, 1});
            // Taken from the sprite again, since its dimensions were cut to whole numbers.
            const Vec2 size = cells->LocalSize() * scale;
            cells->Place().SetLocalPosition(position - Vec3((pivot - cells->PivotOffset()) * size, 0));
        }
    }
    if (!separators.List || !separators.List->BaseObject())
        return;
    const auto* pattern = separators.List->BaseObject()->Get<Sprite>();
    const AtlasSprite* picture = pattern ? pattern->SpriteData() : nullptr;
    if (!picture)
        return;
    const bool isTall = picture->Width < picture->Height;
    const int thickness = isTall ? picture->Width : picture->Height;
    // Counts the lines at both ends: a length of 300 with steps of 100 has 4. A step of 0 has
    // none, which also avoids the division.
    const auto lines = [](float length, float step) { return step > 0 ? std::max(0, Round(length / step) + 1) : 0; };
    const int columns = lines(width, gridSize.x);
    const int rows = lines(height, gridSize.y);
    const Vec3 corner = position - Vec3(pivot.x * width, pivot.y * height, 0);

    const auto draw = [&](const Vec3& at, float length, bool isVertical) {
        Sprite& line = *separators.List->GetNext();
        // The picture is stretched along its long side, starting at `at`. If it lies the other way
        // than the line, it is turned around that end: a wide one by 90 degrees to point up, a
        // tall one by -90 to point right.
        line.SetPivot(isTall ? engine::ui::Pivot::Bottom : engine::ui::Pivot::Left);
        line.SetDimensions(isTall ? thickness : static_cast<int>(length),
                           isTall ? static_cast<int>(length) : thickness);
        line.Place().SetLocalEulerAngles({0, 0, isVertical == isTall ? 0.0f : isVertical ? 90.0f : -90.0f});
        line.Place().SetLocalPosition(at);
    };
    // draw takes its lines from GetNext, so both loops have to stay between BeginLoad and EndLoad.
    separators.List->BeginLoad();
    // Without Left the first line is skipped, without Right the last: of 4 columns, only 1 and 2
    // remain.
    for (int i = separators.Left ? 0 : 1; i < (separators.Right ? columns : columns - 1); ++i)
        draw(corner + Vec3(static_cast<float>(i) * gridSize.x, 0, 0), height, true);
    for (int i = separators.Bottom ? 0 : 1; i < (separators.Top ? rows : rows - 1); ++i)
        draw(corner + Vec3(0, static_cast<float>(i) * gridSize.y, 0), width, false);
    separators.List->EndLoad();
}

void UpdateAnchors(SceneObject* target) {
    if (target)
        UpdateAnchorsBelow(*target);
}

void ResetAndUpdateAnchors(SceneObject* target) {
    if (!target)
        return;
    target->Visit([](const SceneObject& object) {
        if (auto* rect = object.Get<RectBase>())
            rect->ResetAnchors();
    });
    UpdateAnchorsBelow(*target);
}

void FitToLabel(Widget& container, engine::ui::Label& label) {
    // The label's distance from the top is used for the bottom, too: a printed height of 41.2 and
    // a top of -10 give 42 + 20 = 62. The anchors are updated afterwards, so that what hangs on
    // the container follows.
    container.SetHeight(static_cast<int>(std::ceil(label.PrintedSize().y)) + 2 * std::abs(label.Anchor.Top.Absolute));
    UpdateAnchors(&container.Object());
}

Vec2 PanelInnerSize(const Panel& panel) {
    const engine::Rect region = panel.LocalRect();
    // The soft border lies on both sides, so it is taken off twice.
    const Vec2 softness = panel.SoftBorderPadding ? panel.ClipSoftness * 2.0f : Vec2(0);
    return Vec2(region.Width, region.Height) - softness;
}

void ResizeToSquare(Sprite& sprite) {
    ResizeToSquare(sprite, std::max(sprite.Width(), sprite.Height()));
}

void ResizeToSquare(Sprite& sprite, int length) {
    const AtlasSprite* picture = sprite.SpriteData();
    if (!picture)
        return sprite.SetDimensions(length, length);
    const Vec2 full = picture->FullSize();
    const float longest = std::max(full.x, full.y);
    // The longer side gets the length and the other keeps the proportion: 200 by 100 at length 50
    // becomes 50 by 25. A length of 0 means the natural size.
    const float scale = length == 0 || longest <= 0 ? 1 : static_cast<float>(length) / longest;
    sprite.SetDimensions(Round(full.x * scale), Round(full.y * scale));
}

void ResizeWidth(Sprite& sprite, int width) {
    const AtlasSprite* picture = sprite.SpriteData();
    const Vec2 full = picture ? picture->FullSize() : Vec2(1);
    // A picture of 64 by 32 at width 100 gets the height 50. Without a picture the result is a
    // square.
    sprite.SetDimensions(width, full.x > 0 ? Round(static_cast<float>(width) * full.y / full.x) : width);
}

void ResizeHeight(Sprite& sprite, int height) {
    const AtlasSprite* picture = sprite.SpriteData();
    const Vec2 full = picture ? picture->FullSize() : Vec2(1);
    sprite.SetDimensions(full.y > 0 ? Round(static_cast<float>(height) * full.x / full.y) : height, height);
}

std::string GetSpriteName(const Sprite* sprite) {
    return sprite ? sprite->SpriteName() : "icon_question";
}

bool SetSpriteName(Sprite* sprite, std::string_view name) {
    if (sprite)
        sprite->SetSpriteName(name);
    // Tells whether there was a sprite to set, not whether its atlas knows the name.
    return sprite;
}

std::string GetLabelText(const Label* label) {
    return label ? label->Text() : std::string();
}

void SetLabelText(Label* label, std::string_view text) {
    if (label)
        label->SetText(text);
}

// Takes the progress from the global clock, so tweens of the same duration and offset run in step,
// whenever each of them was started.
void SyncTweener(Tweener* tweener, float offset) {
    if (!tweener || tweener->Duration <= 0)
        return;
    const float duration = tweener->Duration;
    const float now = engine::Time::Now + offset;
    if (tweener->Style != TweenStyle::PingPong) {
        tweener->Factor = std::fmod(now, duration) / duration;
        return tweener->PlayForward();
    }
    // There and back takes two durations. With a duration of 1 at time 3.25, this is 1.25, so the
    // tween is on its way back at 0.75.
    const float at = std::fmod(now, 2 * duration);
    if (at > duration) {
        tweener->Factor = 1 - (at - duration) / duration;
        tweener->PlayReverse();
    } else {
        tweener->Factor = at / duration;
        tweener->PlayForward();
    }
}

void ShowPulse(Tweener& tweener, bool pulses) {
    if (pulses)
        return SyncTweener(&tweener);
    tweener.Factor = 0;
    // Shows the starting state first; just disabling the tween would freeze it in the middle of a
    // pulse.
    tweener.Sample(0, false);
    tweener.SetEnabled(false);
}

// Lays a box over the visible part of a scroll view and returns it. Pass that box in again next
// time, since null makes a new one. Without a view or panel the result is null and the box is
// untouched.
Widget* SetScrollViewInvisibleBox(DragScrollView* scrollView, Widget* box) {
    Panel* panel = scrollView ? scrollView->Panel() : nullptr;
    if (!panel)
        return nullptr;
    if (box)
        box->Object().SetActive(false);  // it is no part of what scrolls
    // The view is enabled just for the reset and then gets its former state back.
    const bool wasEnabled = scrollView->Enabled();
    scrollView->SetEnabled(true);
    scrollView->ResetPosition();
    scrollView->SetEnabled(wasEnabled);
    if (!box) {
        SceneObject& object = scrollView->Object().Owner().Create("InvisibleBox", &scrollView->Object());
        object.SetLayer(scrollView->Object().Layer());
        box = &object.AddComponent<Widget>();
    }
    box->Object().SetActive(true);
    // Read after the reset, because scrolling may move the clip region.
    const engine::Vec4 region = panel->FinalClipRegion();
    const Vec2 size = PanelInnerSize(*panel);
    box->Place().SetLocalPosition({region.x, region.y, 0});
    box->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    box->SetDepth(0);
    return box;
}

bool IsUrl(std::string_view text) {
    // substr stops at the end of a shorter text, which then simply doesn't match. Capital letters
    // are accepted.
    for (const std::string_view scheme : {"http://", "https://"})
        if (Utils::Extensions::EqualsIgnoreCase(text.substr(0, scheme.size()), scheme))
            return true;
    return false;
}

Label* FindMouseOverLabel() {
    const Vec2 mouse = engine::CurrentInput().MousePosition;
    const auto isUnder = [mouse](Label* label) {
        return label->CurrentPanel() && label->IsVisible() &&
               label->LocalRect().Contains(TouchRouter::ScreenToLocal(mouse, label->Place()));
    };
    const auto isBelow = [](const Label* a, const Label* b) {
        // Relies on isUnder having removed the labels without a panel.
        const Panel& first = *a->CurrentPanel();
        const Panel& second = *b->CurrentPanel();
        // Depths are compared only within one panel; otherwise the order of the panels decides.
        return &first == &second ? a->Depth() < b->Depth() : first.LiesBelow(second);
    };
    std::vector<Label*> labels = engine::World::Current().FindAll<Label>();
    std::erase_if(labels, std::not_fn(isUnder));
    const auto top = std::ranges::max_element(labels, isBelow);
    return top == labels.end() ? nullptr : *top;
}

void OpenUrl(std::string_view title, std::string_view url) {
    if (!IsUrl(url))
        return;
    // Show may be unset; the platform then opens the address, as it does on desktops.
    if (InGamePage::Show && engine::Platform::Current().Is != engine::Platform::Kind::Desktop)
        InGamePage::Show(title, url);
    else
        engine::Platform::Current().OpenAddress(url);
}

bool OpenUri(std::string_view title, std::string_view link) {
    // A web address counts as handled once it is passed on. For other links the result is that of
    // UriParser, which gets a null manager if none exists, and the link without its prefix.
    if (IsUrl(link)) {
        OpenUrl(title, link);
        return true;
    }
    return link.starts_with(UriParser::Prefix) &&
           UriParser::OpenUri(UIManager::HasInstance() ? UIManager::Instance() : nullptr,
                              link.substr(UriParser::Prefix.size()));
}
}
