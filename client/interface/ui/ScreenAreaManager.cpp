/*
 * Keeps track of the interface parts that cover the screen and answers two questions: where the
 * free area ends in a given direction, and where something can go without lying on others. For the
 * first, visible Hud masks cut into the safe area, the remaining corners form an outline, and
 * curves round it off. For the second, a list of taken rectangles is searched for the nearest free
 * place. Both results are built only when asked for after a change. Masks sign on and off as they
 * are enabled and disabled, and report changes once a frame.
 */
#include "ui/ScreenAreaManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Space.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widget.h"
#include "ui/UIManager.h"
#include "ui/UIRootAnchor.h"

using engine::Rect;
using engine::Vec2;
using engine::Vec3;

// The order of the kinds carries meaning: `FindRoom` avoids those up to the given kind and ignores
// later ones, and `Settle` steps down through them.
REFLECT_ENUM(ScreenAreaKind, Hud, Menu, News, Person, Speech, Sign)
REFLECT_COMPONENT(ScreenAreaMask, engine::Component, FIELDS(_kind), CALLS())

namespace {

float AngleOf(Vec2 point) {
    return Utils::Maths::PositiveAngDeg(glm::degrees(std::atan2(point.y, point.x)));
}

Rect Grown(const Rect& rect, float by) {
    return {rect.X - by, rect.Y - by, rect.Width + 2 * by, rect.Height + 2 * by};
}

// The corner of a rectangle that lies outermost in a quarter of the screen.
Vec2 OuterCorner(const Rect& rect, int quarter) {
    // Quarters count against the clock from the upper right: 1 is upper left, 2 lower left, 3
    // lower right. Two steps on lies the opposite one, and odd and even ones differ in how the
    // outline enters them.
    constexpr Vec2 Fractions[] = {{1, 1}, {0, 1}, {0, 0}, {1, 0}};
    return rect.At(Fractions[quarter]);
}
Vec2 InnerCorner(const Rect& rect, int quarter) {
    return OuterCorner(rect, (quarter + 2) % 4);
}

Rect Spanned(Vec2 a, Vec2 b) {
    return Rect::Between(glm::min(a, b), glm::max(a, b));
}

Rect OnScreen(const engine::ui::Widget& widget) {
    const engine::SceneObject& object = widget.Object();
    const auto* root = engine::ui::UiRoot::Of(object);
    const auto corners = widget.LocalCorners();
    const auto toRoot = [&](const Vec3& corner) {
        return Vec2(engine::ui::Convert(corner, &object, root ? &root->Object() : nullptr));
    };
    // Corners 0 and 2 lie opposite each other; sorting their coordinates keeps the rectangle's
    // size positive even if the widget is mirrored.
    return Spanned(toRoot(corners[0]), toRoot(corners[2]));
}

float WayBetween(Vec2 a, Vec2 b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}

// Its edges are outside.
bool IsInside(const Rect& rect, Vec2 point) {
    // `FindRoom` needs this, since the places it tries lie right on such edges.
    return point.x > rect.X && point.x < rect.Right() && point.y > rect.Y && point.y < rect.Top();
}
}

void ScreenAreaManager::OnAwake() {
    UIManager::ScreenResized.Add(*this, &ScreenAreaManager::SetDirty);
}

void ScreenAreaManager::Add(ScreenAreaMask& mask) {
    if (std::find(_masks.begin(), _masks.end(), &mask) == _masks.end())
        _masks.emplace_back(&mask);
    SetDirty();
}

void ScreenAreaManager::Remove(const ScreenAreaMask& mask) {
    // Goes before `Take`, which may rebuild the list of taken areas from the masks and would enter
    // this one again. References that have become empty leave along with it.
    std::erase_if(_masks, [&](const auto& known) { return !known || known == &mask; });
    Take(mask, {});
    SetDirty();
}

const std::vector<Vec2>& ScreenAreaManager::GetPoints() {
    if (std::exchange(_isDirty, false))
        RefreshPoints();
    return _results;
}

Rect ScreenAreaManager::Bounds() const {
    if (const engine::ui::Widget* anchor = UIRootAnchor::GetRootAnchor(UIBase::AnchorType::Base))
        return OnScreen(*anchor);
    const Vec2 screen(UIManager::ScreenWidth(), UIManager::ScreenHeight());
    return Rect::Between(screen * -0.5f, screen * 0.5f);
}

void ScreenAreaManager::RefreshTaken() {
    // A full rebuild happens only when due; in between `Take` keeps single entries up to date.
    if (!std::exchange(_isTakenDue, false))
        return;
    _taken.clear();
    for (const auto& mask : _masks)
        if (mask && mask->Widget() && mask->Widget()->IsVisible())
            _taken.push_back({mask, mask->Kind(), mask->Area()});
}

void ScreenAreaManager::Take(const ScreenAreaMask& mask, const std::optional<Rect>& area) {
    // The rest of the list must be current before one entry is replaced. Whoever asks next then
    // sees the new area at once; without an area the mask just gives up its room.
    RefreshTaken();
    std::erase_if(_taken, [&mask](const Taken& taken) { return taken.Mask == &mask; });
    if (area)
        _taken.push_back({&mask, mask.Kind(), *area});
}

bool ScreenAreaManager::IsFree(Vec2 place, Vec2 size, const engine::SceneObject* asker) {
    RefreshTaken();
    // Each area grows by half the size, so that testing the middle is enough: one from 100 to 200
    // blocks a thing 40 wide from 80 to 220. Persons and signs don't count, nor does what belongs
    // to the asker.
    return std::ranges::none_of(_taken, [&](const Taken& taken) {
        return taken.Kind != ScreenAreaKind::Person && taken.Kind != ScreenAreaKind::Sign &&
               !(asker && taken.Mask->Object().IsBelow(*asker)) &&
               IsInside(Spanned(taken.Area.Min() - size * 0.5f, taken.Area.Max() + size * 0.5f), place);
    });
}

// The nearest place is the wished one, or it touches an edge of what is in the way: one edge, or two in a corner.
std::optional<Vec2> ScreenAreaManager::FindRoom(const Rect& wished, ScreenAreaKind kind, const ScreenAreaMask* asker,
                                                Vec2 from, float reach) {
    constexpr float Gap = 4, EdgeMargin = 4;
    RefreshTaken();
    // Half the size plus the gap: 100 by 40 gives 54 by 24. From here on only the place of the
    // middle is searched for.
    const Vec2 half = wished.Size() * 0.5f + Gap;
    const Rect bounds = Grown(Bounds(), -EdgeMargin);
    const Vec2 low = glm::max(bounds.Min() + half, wished.Center() - reach);
    const Vec2 high = glm::min(bounds.Max() - half, wished.Center() + reach);
    // Too large for the screen, or the screen is out of reach.
    if (low.x > high.x || low.y > high.y)
        return {};
    const Vec2 wish = glm::clamp(wished.Center(), low, high);
    std::vector<Rect> blocked;  // for the middle
    std::vector<float> columns{wish.x}, rows{wish.y};
    for (const Taken& taken : _taken) {
        const Rect around = Spanned(taken.Area.Min() - half, taken.Area.Max() + half);
        // Passes over the asker's own area, kinds that may be covered, and areas that no allowed
        // middle could lie in.
        if (taken.Mask == asker || taken.Kind > kind || around.Right() <= low.x || around.X >= high.x ||
            around.Top() <= low.y || around.Y >= high.y)
            continue;
        blocked.push_back(around);
        // For a half width of 54, an obstacle from 0 to 50 offers the columns -54 and 104.
        columns.insert(columns.end(), {around.X, around.Right()});
        rows.insert(rows.end(), {around.Y, around.Top()});
    }
    const auto isBlocked = [&blocked](Vec2 place) {
        return std::ranges::any_of(blocked, [place](const Rect& rect) { return IsInside(rect, place); });
    };
    if (!isBlocked(wish))
        return wish;
    std::optional<Vec2> best;
    float least = std::numeric_limits<float>::max();
    // Tries every column with every row. Three obstacles make 7 of each, thus 49 places, each
    // tested against all three.
    for (const float x : columns)
        for (const float y : rows) {
            constexpr float ShareOfWay = 0.5f;  // so that it doesn't change sides for a small gain
            const Vec2 place(x, y);
            // `from` is where the asker stands now. A place 20 from the wish but 60 from there
            // costs 50, while staying at 30 from the wish costs 30 and wins.
            const float cost = WayBetween(place, wish) + ShareOfWay * WayBetween(place, from);
            if (cost >= least || x < low.x || x > high.x || y < low.y || y > high.y || isBlocked(place))
                continue;
            best = place;
            least = cost;
        }
    return best;
}

void ScreenAreaManager::RefreshPoints() {
    const Vec2 screen(UIManager::ScreenWidth(), UIManager::ScreenHeight());
    const Rect& safe = UIManager::SafeArea;
    // Fractions become places around the middle: on a screen 1280 wide, 0 to 1 turns into -640 to
    // 640.
    Rect free = Rect::Between((safe.Min() - 0.5f) * screen, (safe.Max() - 0.5f) * screen);
    _points.clear();
    for (const auto& mask : _masks) {
        if (mask && mask->IsVisible() && mask->Kind() == ScreenAreaKind::Hud)
            Cut(free, mask->Area());
    }
    // The corners of the free rectangle come last, as each mask may still have moved its sides.
    for (int quarter = 0; quarter < 4; ++quarter)
        _points.push_back({OuterCorner(free, quarter), true, quarter});
    DropCoveredPoints(free);
    // `BuildOutline` takes neighbours in the list for neighbours on the outline, so they must run
    // around the middle in order.
    std::stable_sort(_points.begin(), _points.end(),
                     [](const Point& a, const Point& b) { return AngleOf(a.Pos) < AngleOf(b.Pos); });
    BuildOutline(free);
}

// A mask within one quarter of the screen cuts out a corner; one across the middle of a side moves that side in.
void ScreenAreaManager::Cut(Rect& free, const Rect& mask) {
    const bool isAcrossX = mask.X <= 0 && mask.Right() > 0;
    const bool isAcrossY = mask.Y <= 0 && mask.Top() > 0;
    Vec2 low = free.Min();
    Vec2 high = free.Max();
    // A mask from (400, 200) to (640, 360) touches neither axis and leaves the inner corner (400,
    // 200) in quarter 0. One from -300 to 300 across and 300 to 360 up lowers the top side to 300.
    // One that lies over the middle changes nothing.
    if (!isAcrossX && !isAcrossY) {
        const int quarter = mask.Y > 0 ? (mask.X > 0 ? 0 : 1) : (mask.X > 0 ? 3 : 2);
        _points.push_back({InnerCorner(mask, quarter), false, quarter});
    } else if (!isAcrossY) {
        mask.Y > 0 ? high.y = std::min(high.y, mask.Y) : low.y = std::max(low.y, mask.Top());
    } else if (!isAcrossX) {
        mask.X > 0 ? high.x = std::min(high.x, mask.X) : low.x = std::max(low.x, mask.Right());
    }
    free = Rect::Between(low, high);
}

// Those that lie behind the corner that another mask cuts out, or outside the free rectangle.
void ScreenAreaManager::DropCoveredPoints(const Rect& free) {
    // One unit of play: corners right on the free rectangle's edge count as covered, and cuts less
    // than a unit deep are dropped.
    const Rect outer = Grown(free, 1);
    const Rect inner = Grown(free, -1);
    for (const Point& cutting : _points) {
        // A point that is covered no longer cuts, so two of them can't remove each other.
        if (cutting.Base || cutting.IsCovered)
            continue;
        const Rect covered = Spanned(cutting.Pos, OuterCorner(outer, cutting.Dir));
        for (Point& point : _points)
            point.IsCovered |=
                (!point.Base && !inner.Contains(point.Pos)) || (&point != &cutting && covered.Contains(point.Pos));
    }
    // Only now, since the loops above hold references into the list.
    std::erase_if(_points, [](const Point& point) { return point.IsCovered; });
}

void ScreenAreaManager::BuildOutline(const Rect& free) {
    _results.clear();
    const std::size_t count = _points.size();
    for (std::size_t i = 0; i < count; ++i) {
        const Point& point = _points[i];
        // Adding `count` first keeps the unsigned index from falling below zero.
        const Point& before = _points[(i + count - 1) % count];
        const Point& after = _points[(i + 1) % count];
        if (point.Base) {
            _results.push_back(point.Pos);
            continue;
        }
        // The outline turns inwards at the free rectangle's edge, or at the corner that the neighbour cut out.
        const Vec2 edge = OuterCorner(free, point.Dir);
        const auto isStair = [&](const Point& other) { return !other.Base && other.Dir == point.Dir; };
        const Vec2 from = isStair(before) ? before.Pos : edge;
        const bool entersAlongX = point.Dir % 2 == 0;
        // With free space up to (640, 360), the cut (400, 200) gives (640, 200), (400, 200), (400,
        // 360). In even quarters the outline comes in sideways and leaves upright or down; in odd
        // ones it is the other way round.
        _results.push_back(entersAlongX ? Vec2(from.x, point.Pos.y) : Vec2(point.Pos.x, from.y));
        _results.push_back(point.Pos);
        // Before another cut of the same quarter this corner is left out, because that cut adds
        // the step between both: (500, 100) and (400, 200) are joined by (500, 200).
        if (!isStair(after))
            _results.push_back(entersAlongX ? Vec2(point.Pos.x, edge.y) : Vec2(edge.x, point.Pos.y));
    }
}

void ScreenAreaManager::RefreshCurves() {
    const std::vector<Vec2>& outline = GetPoints();
    const std::size_t count = outline.size();
    _curvePoints.clear();
    _curves.clear();
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 edge = outline[(i + 1) % count] - outline[i];
        const float length = glm::length(edge);
        const Vec2 middle = outline[i] + edge / 2.0f;
        // An edge without length gets no direction, which avoids a division by zero.
        _curvePoints.push_back({middle, length > 0 ? edge / length : Vec2(0), length / 2, AngleOf(middle)});
    }
    for (std::size_t i = 0; i < count; ++i) {
        const CurvePoint& from = _curvePoints[i];
        const CurvePoint& to = _curvePoints[(i + 1) % count];
        // Each curve leads from the middle of one edge to the middle of the next. The shorter half
        // limits both handles, so neither reaches past the corner: edges of 200 and 80 give
        // min(100, 40) = 40.
        const float bend = std::min(from.Power, to.Power);
        _curves.push_back({from.Pos, from.Pos + from.Vector * bend, to.Pos - to.Vector * bend, to.Pos});
    }
}

Vec2 ScreenAreaManager::GetBorder(float angle) {
    // Has a flag of its own, because `GetPoints` may have been called since the change and have
    // cleared the other one.
    if (std::exchange(_isDirtyCurves, false))
        RefreshCurves();
    angle = Utils::Maths::PositiveAngDeg(angle);
    for (std::size_t i = 0; i < _curves.size(); ++i) {
        const float from = _curvePoints[i].Angle;
        const float to = _curvePoints[(i + 1) % _curves.size()].Angle;
        // A curve across 0 degrees has a smaller end than start. From 350 to 20, an angle of 5
        // belongs here: the span is 30, the way 15, and the curve is read at 0.5.
        const bool isHere = from < to ? from <= angle && angle < to : from <= angle || angle < to;
        if (!isHere)
            continue;
        const float span = to - from > 0 ? to - from : to - from + 360;
        const float way = angle - from >= 0 ? angle - from : angle - from + 360;
        return _curves[i].Get(way / span);
    }
    // Reached when no curve covers the angle, for instance when there is no outline.
    return Vec2(0);
}

engine::ui::Widget* ScreenAreaMask::Widget() const {
    return _widget;
}

Rect ScreenAreaMask::Area() const {
    return OnScreen(*_widget);
}

// Moves the mask toward the free place nearest to the wish and enters its area as taken. `_aside`
// remembers how far from the wish it stands, so a moving wish carries it along at once and only
// the way around obstacles is smoothed. Meant to be called again each frame while it should
// follow.
bool ScreenAreaMask::Settle(Vec2 wished, float reach) {
    constexpr float Calm = 12, Hasty = 40;  // a second, of the way that is left
    if (!ScreenAreaManager::HasInstance())  // the scene closes
        return false;
    auto& areas = *ScreenAreaManager::Instance();
    const Vec2 now(Place().LocalPosition());
    const Rect here = Area();  // whose middle need not be its place
    const Vec2 toWish = wished - now;
    const Rect there{here.X + toWish.x, here.Y + toWish.y, here.Width, here.Height};
    const Vec2 from = there.Center() + _aside.value_or(Vec2(0));
    std::optional<Vec2> room = areas.FindRoom(there, _kind, this, from, reach);
    // Who has to be somewhere lies on what matters least.
    for (int kind = static_cast<int>(_kind) - 1; !room && reach == Anywhere && kind >= 0; --kind)
        room = areas.FindRoom(there, static_cast<ScreenAreaKind>(kind), this, from, reach);
    // Without room it keeps its last distance from the wish.
    const Vec2 aside = room ? *room - there.Center() : _aside.value_or(Vec2(0));
    if (_aside && *_aside != aside) {
        const Rect before{there.X + _aside->x, there.Y + _aside->y, there.Width, there.Height};
        // A reach of 0 asks about the present place alone.
        const bool isCovered = !areas.FindRoom(before, _kind, this, from, 0);
        // Independent of the frame rate. At 60 frames a second it covers 18 percent of the
        // remaining way each frame, or 49 percent when it lies on something.
        _aside = glm::mix(*_aside, aside, 1 - std::exp(-(isCovered ? Hasty : Calm) * engine::Time::Delta));
    } else {
        // The first time it goes straight to its place.
        _aside = aside;
    }
    Place().SetLocalPosition({glm::round(wished + *_aside), 0});
    const bool hasRoom = room || reach == Anywhere;
    // A mask without room gives its area up, so that it blocks nobody.
    areas.Take(*this, hasRoom ? std::optional(Area()) : std::nullopt);
    return hasRoom;
}

void ScreenAreaMask::Cover(const Rect& area) {
    _widget->SetDimensions(static_cast<int>(area.Width), static_cast<int>(area.Height));
    Place().SetLocalPosition({area.Center(), 0});
    // Entered at once, so that others can already avoid it; an inactive mask takes no room.
    if (_widget->IsActive() && ScreenAreaManager::HasInstance())
        ScreenAreaManager::Instance()->Take(*this, Area());
}

void ScreenAreaMask::OnCreate() {
    _widget = Object().Get<engine::ui::Widget>();
    // Only marks the change. However many come in a frame, `OnLateFrame` passes them on as one.
    if (_widget)
        _widget->Changed.Add(*this, [this](engine::ui::Widget*) { _isDirty = true; });
}

void ScreenAreaMask::OnEnable() {
    // Buttons may still appear while a scene closes. Nobody makes a manager for them then.
    if (_widget && (ScreenAreaManager::HasInstance() || !KSingletonHelper::IsSceneClosing))
        ScreenAreaManager::Instance()->Add(*this);
}

void ScreenAreaMask::OnDisable() {
    // When it is shown again it starts at its place and doesn't glide there from an old one.
    _aside.reset();
    if (ScreenAreaManager::HasInstance())
        ScreenAreaManager::Instance()->Remove(*this);
}

void ScreenAreaMask::OnLateFrame() {
    if (!_widget)
        return;
    const bool isVisible = _widget->IsVisible();
    // Appearing and vanishing count as changes too; the exchange stores the new state and compares
    // the old one.
    _isDirty |= std::exchange(_isVisible, isVisible) != isVisible;
    if (std::exchange(_isDirty, false) && ScreenAreaManager::HasInstance())
        ScreenAreaManager::Instance()->SetDirty();
}
