/*
 * Arranges the objects of a pool inside a widget or an anchored panel and can fit that area to the
 * result. UpdateLayout lets Arrange place them, either flowing into lines or as a stretched grid,
 * and passes the size it returns to ResizeAnchoredPanel. AvailableWidth remembers the width from
 * before the last fitting, so that one fitting doesn't narrow the next layout.
 */
#include "uikit/VerticalLayoutWidget.h"

#include <algorithm>
#include <cmath>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "ui/UIUtility.h"

using engine::Vec2;
using engine::Vec3;
using engine::ui::Widget;

REFLECT(VerticalLayoutWidget::Padding, Left, Right, Up, Down)
REFLECT_MEMBER_ENUM(VerticalLayoutWidget, ChildAlignment, Left, Center)
REFLECT_COMPONENT(VerticalLayoutWidget, Widget,
                  FIELDS(_anchoredPanel, _template, _padding, _spacing, _childAlignment, _childForceExpandWidth,
                         _resizeWidgetWidth, _resizeWidgetHeight),
                  CALLS())

ListObjectPool<engine::SceneObject>& VerticalLayoutWidget::Subjects() {
    // Set up at the first use; once the pool has its base object, later calls skip this.
    if (!_subjectItems.BaseObject()) {
        _subjectItems.SetBaseObject(_template);
        _subjectItems.Init();
    }
    return _subjectItems;
}

// Rows always get the room that the area had before the last contents made it narrower.
float VerticalLayoutWidget::AvailableWidth() {
    const float width = _anchoredPanel ? _anchoredPanel->LocalRect().Width : static_cast<float>(Width());
    // A width other than the last fitted one was set from outside and becomes the new full width.
    // After 400 was fitted to 250, reading 250 still gives 400, but reading 300 gives 300.
    if (_fittedWidth < 0 || static_cast<int>(width) != _fittedWidth)
        _fullWidth = width;
    return _fullWidth;
}

Vec2 VerticalLayoutWidget::Arrange() {
    const float available = AvailableWidth();
    return _childForceExpandWidth ? UpdateAsStretched(available) : UpdateAsAligned(available);
}

Vec2 VerticalLayoutWidget::UpdateAsAligned(float available) {
    std::vector<Widget*> entries;
    for (const engine::SceneObject* node : Subjects())
        if (auto* widget = node->Get<Widget>(); widget && UIUtility::IsVisibleWidget(*widget))
            entries.push_back(widget);
    // The corner where the lines start, as an offset from this widget's own position; y falls from
    // there with each line.
    const Vec3 corner = UIUtility::GetPosition(*this, {0, 1}) - Place().LocalPosition();
    const float room = available - _padding.Left - _padding.Right;
    float x = _padding.Left, y = -_padding.Up, widest = 0;
    std::vector<Widget*> row;
    for (std::size_t i = 0; i < entries.size(); ++i) {
        Widget& entry = *entries[i];
        entry.Place().SetLocalPosition({corner.x + x, corner.y + y, 0});
        row.push_back(&entry);
        const float right = x + static_cast<float>(entry.Width());
        const bool isLast = i + 1 == entries.size();
        // The next entry stays in the line if it fits with its spacing and the right padding. With
        // 300 available, right at 200, spacing 5 and padding 10, one of 80 stays (295 < 301) and
        // one of 90 starts a new line (305).
        if (!isLast &&
            right + _spacing.x + static_cast<float>(entries[i + 1]->Width()) + _padding.Right < available + 1) {
            x = right + _spacing.x;
            continue;
        }
        SetAlignment(row, right - _spacing.x - _padding.Left, room);
        row.clear();
        widest = std::max(widest, right + _padding.Right);
        x = _padding.Left;
        y -= static_cast<float>(entry.Height()) + (isLast ? 0 : _spacing.y);
    }
    // y has run below zero, so -y is the height used, with the top padding in it. Without visible
    // entries the height is just the two paddings and widest is 0.
    return {_resizeWidgetWidth ? widest : available, -y + _padding.Down};
}

void VerticalLayoutWidget::SetAlignment(const std::vector<Widget*>& row, float contentWidth, float room) const {
    // Half of what the line leaves free: a room of 280 and a content of 200 shift it by 40.
    const float shift = _childAlignment == ChildAlignment::Center ? (room - contentWidth) / 2 : 0;
    for (Widget* entry : row) {
        // The entries were placed by their top left corners, and this moves each to where its
        // pivot belongs. A pivot offset of (0.5, 0.5) on a size of 100 by 40 adds (50, -20).
        const Vec2 pivot = entry->PivotOffset() - Vec2(0, 1);
        entry->Place().SetLocalPosition(entry->Place().LocalPosition() +
                                        Vec3(pivot * entry->LocalSize() + Vec2(shift, 0), 0));
    }
}

Vec2 VerticalLayoutWidget::UpdateAsStretched(float available) {
    std::vector<Widget*> entries;
    for (const engine::SceneObject* node : Subjects())
        entries.push_back(node->Get<Widget>());
    const auto* pattern = _template ? _template->Get<Widget>() : nullptr;
    const Vec3 corner = UIUtility::GetPosition(*this, {0, 1}) - Place().LocalPosition();
    const UIUtility::GridSize grid =
        UIUtility::WidgetsGridReposition(entries, {.Base = corner + Vec3(_padding.Left, -_padding.Up, 0),
                                                   .Breadth = available - _padding.Left - _padding.Right,
                                                   .NodeSize = pattern ? pattern->LocalSize() : Vec2(0),
                                                   .RowMargin = _spacing.x,
                                                   .ColMargin = _spacing.y});
    // The grid was laid out without the paddings, so they are added to its height. The width is
    // returned unchanged: fitting never narrows stretched entries.
    return {available, grid.Size.y + _padding.Up + _padding.Down};
}

void VerticalLayoutWidget::ResizeAnchoredPanel(int width, int height) {
    // A widget takes the size itself, a panel takes it as its clip region; with no anchor nothing
    // is resized.
    if (auto* widget = dynamic_cast<Widget*>(_anchoredPanel.Get()))
        widget->SetDimensions(width, height);
    else if (auto* panel = dynamic_cast<engine::ui::Panel*>(_anchoredPanel.Get()))
        panel->SetBaseClipRegion({0, 0, width, height});
}

Vec2 VerticalLayoutWidget::UpdateLayout() {
    const Vec2 size = Arrange();
    if (_resizeWidgetWidth || _resizeWidgetHeight) {
        // Cut to an int just like the width that is set below, so that AvailableWidth can
        // recognise it; -1 if the width isn't fitted.
        _fittedWidth = _resizeWidgetWidth ? static_cast<int>(size.x) : -1;
        ResizeAnchoredPanel(_resizeWidgetWidth ? static_cast<int>(size.x) : Width(),
                            _resizeWidgetHeight ? static_cast<int>(size.y) : Height());
    }
    return size;
}

Vec2 VerticalLayoutWidget::UpdateLayout(float width, float height) {
    const Vec2 size = Arrange();
    // A height near 0 asks for the height to be fitted, and only otherwise is the width looked at:
    // (0, 0) fits the height alone, and two real sizes resize nothing.
    if (std::abs(height) < 0.01f)
        ResizeAnchoredPanel(Width(), static_cast<int>(size.y));
    else if (std::abs(width) < 0.01f)
        ResizeAnchoredPanel(static_cast<int>(size.x), Height());
    return size;
}
