#pragma once

#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "core/Point2.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweener.h"

namespace engine::ui {
class DragScrollView;
class Label;
class Panel;
}

template <class T>
class ListObjectPool;

// Small helpers for laying out widgets. A point of a widget's rectangle is given as fractions from its lower left
// corner; positions are local ones, in the space of the widget's parent, unless said otherwise.
namespace UIUtility {

using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using engine::ui::Sprite;
using engine::ui::Widget;

Vec3 GetPosition(const Widget& widget, Vec2 pivot);
void SetPosition(Widget& widget, const Vec3& position, Vec2 pivot);  // that point of it comes to lie there
void Resize(Widget& widget, Point2 size, Vec2 pivot);                // that point of it stays

// Into the space of the interface's root.
Vec3 ToRootPosition(const SceneObject& parent, const Vec3& position);
Vec3 ToRootPosition(const SceneObject& object);

// How long a size is along a direction, and across it.
float GetSize(Vec2 size, Vec2 direction);
float GetBreadth(Vec2 size, Vec2 direction);

// Shown, or about to fade in.
bool IsVisibleWidget(const Widget& widget);

// Places the visible widgets one behind the other from `base` on, centred across the direction. Without `instant` those
// that can be seen glide there. Answers the length that they cover.
float WidgetsReposition(std::span<Widget* const> widgets, const Vec3& base, const Vec3& direction, int margin,
                        bool instant = true);
// From the near edge of a container that holds them.
float WidgetsReposition(std::span<Widget* const> widgets, const Widget& container, const Vec3& direction, int margin,
                        bool instant = true);
// From where the first one is.
float WidgetsReposition(std::span<Widget* const> widgets, const Vec3& direction, int margin, bool instant = true);

// Rows that follow each other along Direction, each with as many nodes as fit; the nodes are scaled to fill Breadth.
struct Grid {
    Vec2 Direction{0, -1};
    Vec3 Base{0};
    float Breadth = 0;  // the room of a row
    Vec2 NodeSize{0};
    float RowMargin = 0;          // between the nodes of a row
    float ColMargin = 0;          // between rows
    float RowPivot = 0;           // where a short last row lies: 0.5 in the middle, 1 at the far end
    const Vec2* Pivot = nullptr;  // which point of the whole grid lies at Base; its first corner when null
    bool IsInstant = true;
    ListObjectPool<Sprite>* Separators = nullptr;  // lines between rows
};
struct GridSize {
    Vec2 Size{0};
    int RowItemCount = 0;
    float RowSize = 0;  // of a scaled node, along the row and across it
    float ColSize = 0;
};
GridSize WidgetsGridReposition(std::span<Widget* const> nodes, const Grid& grid);

// Lines of a grid's background, and which of its outer borders are drawn.
struct Separators {
    ListObjectPool<Sprite>* List = nullptr;
    bool Left = false, Right = false, Bottom = false, Top = false;
};
void MakeGridBackground(const Vec3& position, Vec2 pivot, float width, float height, Vec2 gridSize, Sprite* cells,
                        const Separators& separators);

// Fits every rectangle of the object and below it to its anchors, parents first.
void UpdateAnchors(SceneObject* target);
void ResetAndUpdateAnchors(SceneObject* target);

// As high as the label in it, with the room below it that there is above it.
void FitToLabel(Widget& container, engine::ui::Label& label);

Vec2 PanelInnerSize(const engine::ui::Panel& panel);  // without its soft border

// An invisible widget over exactly what can be seen of a scroll view: `box`, or a new one. Null without a view.
Widget* SetScrollViewInvisibleBox(engine::ui::DragScrollView* scrollView, Widget* box = nullptr);

// These keep the proportions of the sprite's picture.
void ResizeToSquare(Sprite& sprite);  // within the longer of its sides
void ResizeToSquare(Sprite& sprite, int length);
void ResizeWidth(Sprite& sprite, int width);
void ResizeHeight(Sprite& sprite, int height);

std::string GetSpriteName(const Sprite* sprite);
bool SetSpriteName(Sprite* sprite, std::string_view name);
std::string GetLabelText(const engine::ui::Label* label);
void SetLabelText(engine::ui::Label* label, std::string_view text);

// Lets tweens of one duration run in step, whenever each was started.
void SyncTweener(engine::ui::Tweener* tweener, float offset = 0);
void ShowPulse(engine::ui::Tweener& tweener, bool pulses);  // in step with all others, or not at all

bool IsUrl(std::string_view text);  // an address of the web
void OpenUrl(std::string_view title, std::string_view url);
bool OpenUri(std::string_view title, std::string_view link);  // also links into the interface; false for any others

engine::ui::Label* FindMouseOverLabel();  // the topmost one; null when the mouse is on none

template <class T>
T* FindComponentInParent(const SceneObject* object) {
    return object && object->Parent() ? object->Parent()->GetInParent<T>() : nullptr;
}

template <class T>
T* SetEnable(const engine::Component& component, bool enable) {
    T* found = component.Object().Get<T>();
    if (found)
        found->SetEnabled(enable);
    return found;
}

// The value of the first threshold that is reached; thresholds descend.
template <class T>
const T& GetValueByPercentage(float percentage, std::span<const float> percentages, std::span<const T> values) {
    const std::size_t count = std::min(percentages.size(), values.size());
    if (count == 0)
        throw std::invalid_argument("there are no thresholds");
    for (std::size_t i = 0; i < count; ++i)
        if (percentage >= percentages[i])
            return values[i];
    return values[count - 1];
}
}
