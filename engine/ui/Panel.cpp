/*
 * Gathers widgets into meshes and draw calls and hands these to the cameras. In each frame
 * Interface::Update has the panel inspect its widgets and fill those that changed; BuildDrawCalls
 * then sorts them, groups neighbours of one material, copies geometry into the meshes and sets the
 * clipping values, and AddDraws passes the result on. Flags such as _areFillsDue, _isOrderDue,
 * _areGroupsDue and _hasStale tell each step whether it has work. _widgets is in drawing order,
 * _inHierarchy in that of depth and hierarchy. Adding or removing a widget raises _listChanges, by
 * which running loops notice that their index no longer holds.
 */
#include "engine/ui/Panel.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Shader.h"
#include "engine/ui/ActiveList.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Space.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/UiTypes.h"
#include "engine/ui/Widget.h"
#include "engine/ui/text/Font.h"

namespace engine::ui {

REFLECT_ENUM(Clipping, None, TextureMask, SoftClip, ConstrainOnly)
REFLECT_COMPONENT(Panel, RectBase,
                  FIELDS((_alpha, "Alpha"), Depth, Clip, (_region, "BaseClipRegion"), (_offset, "ClipOffset"),
                         ClipSoftness, SoftBorderPadding, ClipTexture, RenderQueueStart),
                  CALLS())

Signal<Panel*> Panel::Added;
Signal<Panel*> Panel::Removed;

Panel::Panel() = default;
Panel::~Panel() = default;

void Panel::SetBaseClipRegion(const Vec4& region) {
    if (region == _region)
        return;
    _region = region;
    ClipMoved(this);
}

void Panel::SetClipOffset(Vec2 offset) {
    if (offset == _offset)
        return;
    _offset = offset;
    ClipMoved(this);
}

Vec4 Panel::FinalClipRegion() const {
    const Rect rect = LocalRect();
    return {rect.Center(), rect.Size()};
}

// Center and half the size, the form that UpdateClipping divides by: a region 200 wide gives 100.
Vec4 Panel::DrawCallClipRange() const {
    const Vec4 region = FinalClipRegion();
    return {region.x, region.y, region.z / 2, region.w / 2};
}

// A region of positive size wins; otherwise it is the root's whole screen in this panel's space,
// and without a root an empty rectangle.
Rect Panel::LocalRect() const {
    if (_region.z > 0 && _region.w > 0)
        return {_region.x + _offset.x - _region.z / 2, _region.y + _offset.y - _region.w / 2, _region.z, _region.w};
    const UiRoot* root = UiRoot::Of(Object());
    if (!root)
        return {};
    const Rect screen = root->Screen();
    const Vec2 low = Vec2(Convert(Vec3(screen.Min(), 0), &root->Object(), &Object()));
    const Vec2 high = Vec2(Convert(Vec3(screen.Max(), 0), &root->Object(), &Object()));
    // A mirrored or turned panel can swap the corners, so they are put in order again.
    return Rect::Between(glm::min(low, high), glm::max(low, high));
}

// The region takes the anchors' place, the object stays: it may be scrolled.
void Panel::Fit(const Fitting& fitting) {
    // Takes off what is added again later, the object's position and the offset. For a target at
    // 300, an object at 100 and an offset of 50 the region's center is 150.
    const Vec2 center = fitting.To.Center() - Vec2(Place().LocalPosition()) - _offset;
    Vec4 region = _region;
    if (fitting.MovesX)
        region.x = center.x;
    if (fitting.MovesY)
        region.y = center.y;
    constexpr float Least = 1;  // 0 would stand for the whole screen
    if (fitting.ResizesX)
        region.z = std::max(Least, fitting.To.Width);
    if (fitting.ResizesY)
        region.w = std::max(Least, fitting.To.Height);
    SetBaseClipRegion(region);
}

// Begins at the parent, so that the search cannot end at this panel itself.
Panel* Panel::PanelAbove() const {
    const SceneObject* parent = Object().Parent();
    return parent ? parent->GetInParent<Panel>() : nullptr;
}

// Panels of equal depth go by their place in the hierarchy, which gives the sorting in
// Interface::Update a definite order.
bool Panel::LiesBelow(const Panel& other) const {
    return Depth != other.Depth ? Depth < other.Depth : IsBefore(Object(), other.Object());
}

void Panel::OnCreate() {
    // Widgets that were there before it belong to it now.
    if (!Object().Children().empty())
        for (Widget* widget : Object().GetAllInChildren<Widget>())
            widget->ParentHasChanged();
}

void Panel::OnEnable() {
    RectBase::OnEnable();
    ActiveList<Panel>::Enter(*this);
    Show(true);
    Added(this);
}

void Panel::OnDisable() {
    Show(false);
    ActiveList<Panel>::Leave(*this);
    Removed(this);
}

void Panel::OnDestroy() {
    // Goes over a copy, because Remove erases from _widgets.
    for (Widget* widget : std::vector(_widgets))
        Remove(*widget);
}

void Panel::Add(Widget& widget) {
    widget._panel = this;
    widget.CheckLayer();
    widget.MarkStale();
    _areFillsDue = true;
    widget._placeKey.reset();
    _widgets.push_back(&widget);
    _inHierarchy.push_back(&widget);
    // The widget is only appended to both lists; BuildDrawCalls sorts them once, however many were
    // added.
    _isOrderDue = true;
    ++_listChanges;
}

void Panel::Remove(Widget& widget) {
    widget._panel = nullptr;
    // Its geometry is still in the mesh: the draw call is made anew, even if nothing but this widget is missing.
    if (DrawCall* call = widget._call) {
        // An emptied list matches no group in Regroup, so the old mesh cannot be kept by mistake.
        // The other widgets let go of the call and get a new one there.
        for (Widget* drawn : std::exchange(call->Widgets, {}))
            drawn->_call = nullptr;
        _areGroupsDue = true;
    }
    std::erase(_widgets, &widget);
    std::erase(_inHierarchy, &widget);
    ++_listChanges;
}

// Listeners may add and remove widgets. Then it starts over: those already looked at cost little.
bool Panel::Inspect(int stamp) {
    if (AreAnchorsDue())
        UpdateAnchors();
    bool needsAnotherLook = false;
    _listeners.clear();
    for (std::size_t i = 0; i < _widgets.size(); ++i) {
        // A counter rather than the size, which would stay the same if one widget came and another
        // went.
        const std::uint32_t before = _listChanges;
        if (!_widgets[i]->BeforeRender.IsEmpty())
            _listeners.push_back(_widgets[i]);
        needsAnotherLook |= _widgets[i]->Inspect(stamp);
        if (_listChanges != before)
            return true;
    }
    return needsAnotherLook;
}

// These come first, because other widgets are placed by their geometry; the caller inspects again
// if any was filled. _areFillsDue stays set for FillWidgets, which does the rest.
bool Panel::FillThoseThatPlaceOthers() {
    bool hasFilled = false;
    for (std::size_t i = 0; _areFillsDue && i < _widgets.size(); ++i) {
        Widget& widget = *_widgets[i];
        if (!widget._isFillDue || widget._drawnAlpha <= FaintestAlpha || !widget.PlacesOthers())
            continue;
        // Cleared before the fill, so that a change made during it makes the widget due again.
        widget._isFillDue = false;
        const std::uint32_t before = _listChanges;
        widget.Fill();
        hasFilled = true;
        // The increment wraps this around to 0. Widgets already filled are passed over by their
        // flag.
        if (_listChanges != before)
            i = static_cast<std::size_t>(-1);
    }
    return hasFilled;
}

void Panel::FillWidgets() {
    // Cleared first, so that a widget added during the loop sets it again for the next call.
    if (!std::exchange(_areFillsDue, false))
        return;
    for (std::size_t i = 0; i < _widgets.size(); ++i) {
        Widget& widget = *_widgets[i];
        if (!widget._isFillDue)
            continue;
        if (widget._drawnAlpha <= FaintestAlpha) {  // it waits until it shows again
            // It is still in a draw call; being stale makes BuildDrawCalls check whether it
            // belongs there.
            if (widget._call)
                widget.MarkStale();
            continue;
        }
        widget._isFillDue = false;
        const std::uint32_t before = _listChanges;
        widget.Fill();
        if (_listChanges != before)
            i = static_cast<std::size_t>(-1);
    }
}

namespace {
bool IsWidgetBefore(const Widget* a, const Widget* b) {
    return a->Depth() != b->Depth() ? a->Depth() < b->Depth() : IsBefore(a->Object(), b->Object());
}
}

// By depth; within one depth those of one material lie together, in the place of the first of them.
void Panel::Sort() {
    // Often the order still holds, and checking it is cheaper than sorting.
    if (!std::is_sorted(_inHierarchy.begin(), _inHierarchy.end(), IsWidgetBefore))
        std::sort(_inHierarchy.begin(), _inHierarchy.end(), IsWidgetBefore);

    std::vector<Widget*> sorted;
    sorted.reserve(_inHierarchy.size());
    // Holds the materials of one depth in the order of their first widget. Materials A, B, A
    // become A, A, B and thus two draw calls instead of three. Widgets that must cover each other
    // therefore need different depths if their materials differ.
    std::vector<std::pair<const Material*, std::vector<Widget*>>> materials;
    for (std::size_t i = 0; i < _inHierarchy.size();) {
        const int depth = _inHierarchy[i]->Depth();
        materials.clear();
        for (; i < _inHierarchy.size() && _inHierarchy[i]->Depth() == depth; ++i) {
            const Material* material = _inHierarchy[i]->Material().get();
            auto found = std::find_if(materials.begin(), materials.end(),
                                      [&](const auto& entry) { return entry.first == material; });
            if (found == materials.end())
                found = materials.emplace(found, material, std::vector<Widget*>());
            found->second.push_back(_inHierarchy[i]);
        }
        for (const auto& [material, widgets] : materials)
            sorted.insert(sorted.end(), widgets.begin(), widgets.end());
    }
    // Draw calls are grouped anew only if the order really differs.
    if (sorted != _widgets) {
        _widgets = std::move(sorted);
        _areGroupsDue = true;
    }
}

// Neighbours of one material share a draw call. Draw calls whose widgets are the same as before keep their meshes.
void Panel::Regroup() {
    struct Group {
        std::shared_ptr<engine::Material> Material;
        std::vector<Widget*> Widgets;
        DrawCall* Call = nullptr;
    };
    std::vector<Group> groups;
    for (Widget* widget : _widgets) {
        // Widgets that draw nothing are left out before grouping, so they do not separate
        // neighbours of one material.
        if (widget->DrawnVerts() == 0)
            continue;
        auto material = widget->Material();
        if (!material)
            continue;
        if (groups.empty() || groups.back().Material != material)
            groups.push_back({std::move(material), {}});
        groups.back().Widgets.push_back(widget);
    }

    // All former calls start as spare. Those that match a group are claimed first, before any
    // other is reused, or a mesh that a later group could keep might be overwritten.
    std::vector<std::unique_ptr<DrawCall>> spare = std::exchange(_ownedCalls, {});
    for (Group& group : groups) {
        const auto same = std::find_if(spare.begin(), spare.end(), [&](const auto& call) {
            return call && call->Material == group.Material && call->Widgets == group.Widgets;
        });
        if (same != spare.end()) {
            group.Call = same->get();
            _ownedCalls.push_back(std::move(*same));
        }
    }
    // Claimed calls left null pointers behind, which the next loop would follow.
    std::erase(spare, nullptr);
    // Must come before the rebuilding below, which sets these pointers anew; afterwards it would
    // wipe out the new ones.
    for (const auto& call : spare)
        for (Widget* widget : call->Widgets)
            widget->_call = nullptr;

    const auto before = std::exchange(_calls, {});
    for (Group& group : groups) {
        if (!group.Call) {
            // A leftover call is reused with its mesh, and a new one is made only when none is
            // left.
            if (spare.empty())
                spare.push_back(std::make_unique<DrawCall>());
            group.Call = _ownedCalls.emplace_back(std::move(spare.back())).get();
            spare.pop_back();
            group.Call->Panel = this;
            group.Call->Place = &Place();
            group.Call->Material = std::move(group.Material);
            group.Call->Widgets = std::move(group.Widgets);
            if (!group.Call->Mesh)
                group.Call->Mesh = std::make_shared<Mesh>();
            Rebuild(*group.Call);
        }
        _calls.push_back(group.Call);
    }
    // Calls still in spare are freed when this function ends, so listeners hear of it while they
    // still exist.
    if (_calls != before || !spare.empty())
        DrawCallListUpdated(this);
}

namespace {

// Writes the widget's corners in the panel's space. The mesh must already have room for all of
// them from first on.
void CopyGeometry(const Widget& widget, const Panel& panel, bool isPixelExact, Mesh& mesh, std::size_t first) {
    glm::mat4 toPanel = MatrixBetween(&widget.Object(), &panel.Object());
    // Only the shift is rounded, to whole pixels: 10.3 at 2 pixels per unit becomes 10.5.
    // Otherwise the glyphs that Label put on whole pixels would lie between them again.
    if (isPixelExact) {
        const float pixels = Font::PixelsPerUnit();
        toPanel[3].x = std::round(toPanel[3].x * pixels) / pixels;
        toPanel[3].y = std::round(toPanel[3].y * pixels) / pixels;
    }
    const Geometry& geometry = widget.Geo;
    for (std::size_t i = 0; i < geometry.Verts.size(); ++i)
        mesh.Positions[first + i] = Vec3(toPanel * Vec4(geometry.Verts[i], 1));
    std::copy(geometry.Uvs.begin(), geometry.Uvs.end(), mesh.Uvs.begin() + first);
    std::copy(geometry.Colors.begin(), geometry.Colors.end(), mesh.Colors.begin() + first);
}
}

void Panel::Rebuild(DrawCall& call) {
    std::size_t count = 0;
    // Gives each widget its stretch of the mesh: 8 and 4 corners begin at 0 and 8, 12 in all or 3
    // quads. Clearing _isStale here spares BuildDrawCalls from copying the same widgets again.
    for (Widget* widget : call.Widgets) {
        widget->_call = &call;
        widget->_firstVert = count;
        widget->_vertCount = widget->DrawnVerts();
        widget->_isStale = false;
        count += widget->_vertCount;
    }
    Mesh& mesh = *call.Mesh;
    mesh.Positions.resize(count);
    mesh.Uvs.resize(count);
    mesh.Colors.resize(count);
    mesh.Uvs1.clear();
    mesh.Uvs2.clear();
    mesh.Uvs3.clear();
    for (const Widget* widget : call.Widgets)
        CopyGeometry(*widget, *this, widget->IsPixelExact(), mesh, widget->_firstVert);
    mesh.SetQuads(count / 4);
    mesh.Changed();
    ++Interface::Done.BuiltDrawCalls;
}

void Panel::BuildDrawCalls() {
    // A move matters only if it broke the order; the flag is used up either way.
    if (std::exchange(_hasMoved, false) && !std::is_sorted(_inHierarchy.begin(), _inHierarchy.end(), IsWidgetBefore))
        _isOrderDue = true;
    if (std::exchange(_isOrderDue, false))
        Sort();
    bool hasChanged = false;
    // The exchange stands first so that it runs in any case; _areGroupsDue is cleared only when
    // the groups are made.
    if (std::exchange(_hasStale, false) || _areGroupsDue) {
        // True for a changed widget that began or ceased to be drawn, or whose material is no
        // longer that of its draw call.
        const auto belongsElsewhere = [](const Widget* widget) {
            if (!widget->_isStale)
                return false;
            const auto material = widget->Material();
            const bool isDrawn = material && widget->DrawnVerts() > 0;
            return isDrawn != (widget->_call != nullptr) || (isDrawn && widget->_call->Material != material);
        };
        if (std::any_of(_widgets.begin(), _widgets.end(), belongsElsewhere)) {
            // Within one depth the order depends on the materials, so it must be settled before
            // grouping.
            Sort();
            _areGroupsDue = true;
        }
        if (std::exchange(_areGroupsDue, false)) {
            Regroup();
            hasChanged = true;
        }
        for (Widget* widget : _widgets) {
            if (!std::exchange(widget->_isStale, false) || !widget->_call)
                continue;
            hasChanged = true;
            // Another number of corners shifts all widgets behind it, so the whole mesh is made
            // anew. With the same number, its stretch is overwritten in place.
            if (widget->DrawnVerts() != widget->_vertCount) {
                Rebuild(*widget->_call);
                continue;
            }
            Mesh& mesh = *widget->_call->Mesh;
            CopyGeometry(*widget, *this, widget->IsPixelExact(), mesh, widget->_firstVert);
            mesh.Changed();
            ++Interface::Done.PatchedWidgets;
        }
    }
    if (hasChanged)
        GeometryUpdated(this);
    // Runs even if no geometry changed, since the values also depend on where the panels above lie
    // and on their regions.
    UpdateClipping();
}

// Each clipping panel, this one first and then those above it, as the shader wants it: positions in this panel's space
// come to lie between -1 and 1 on both axes, and fade out over the soft edge.
void Panel::UpdateClipping() {
    static const Property ranges[] = {"_ClipRange0", "_ClipRange1", "_ClipRange2", "_ClipRange4"};
    static const Property arguments[] = {"_ClipArgs0", "_ClipArgs1", "_ClipArgs2", "_ClipArgs3"};
    constexpr int Deepest = 4;

    std::array<Vec4, 2 * Deepest> values;
    int level = 0;
    for (const Panel* panel = this; panel && level < Deepest; panel = panel->PanelAbove()) {
        // Panels that do not clip take up no level, so the limit counts only those that do.
        if (!panel->IsClipping())
            continue;
        const Vec4 range = panel->DrawCallClipRange();
        // Keeps an empty region from dividing by zero.
        const float width = std::max(range.z, 0.001f);
        const float height = std::max(range.w, 0.001f);
        const glm::mat4 toPanel = MatrixBetween(&Object(), &panel->Object());
        const Vec2 across = Vec2(toPanel[0]);
        const float scale = std::max(glm::length(across), 0.00001f);
        // A shift and a scale that map the region to -1 to 1. With center 10 and half width 100 on
        // the panel itself they are -0.1 and 0.01, so the right edge at 110 gives 1.1 - 0.1 = 1.
        values[2 * level] = {(toPanel[3].x - range.x) / width, (toPanel[3].y - range.y) / height, scale / width,
                             scale / height};
        const Vec2& softness = panel->ClipSoftness;
        // How steep the fade is: half width 100 and softness 20 give 5, so it spans a fifth of
        // that half. Without softness, 1000 makes the edge practically hard. The last two are sine
        // and cosine of the turn between the panels.
        values[2 * level + 1] = {softness.x > 0 ? range.z / softness.x : 1000.0f,
                                 softness.y > 0 ? range.w / softness.y : 1000.0f, across.y / scale, across.x / scale};
        ++level;
        if (panel == this && Clip == Clipping::TextureMask)
            break;  // the mask is all that such a panel knows
    }
    for (DrawCall* call : _calls) {
        for (int i = 0; i < level; ++i) {
            call->Values.Set(ranges[i], values[2 * i]);
            call->Values.Set(arguments[i], values[2 * i + 1]);
        }
        // The call may still hold values from a time with more clipping panels, which would go on
        // cutting.
        for (int i = level; i < Deepest; ++i) {
            call->Values.Remove(ranges[i]);
            call->Values.Remove(arguments[i]);
        }
        if (Clip == Clipping::TextureMask)
            call->Values.Set("_ClipTex", ClipTexture);
        else
            call->Values.Remove("_ClipTex");
    }
}

// Cameras that look elsewhere may show the interface's layer too, such as those that draw single models.
bool Panel::IsDisplaySeen(const Camera& camera) const {
    const UiRoot* root = UiRoot::Of(Object());
    if (!root)
        return true;
    const Rect screen = root->Screen();
    // Begins as a single point at one corner and is then stretched to the opposite one.
    Bounds display{root->Place().ToWorld(Vec3(screen.Min(), 0)), root->Place().ToWorld(Vec3(screen.Min(), 0))};
    display.Include(root->Place().ToWorld(Vec3(screen.Max(), 0)));
    return camera.Sees(display);
}

void Panel::AddDraws(const Camera& camera, DrawList& list) {
    if (!camera.Shows(Object().Layer()) || !IsDisplaySeen(camera))
        return;
    // The values belong to the whole draw call: what a listener sets holds for all widgets in it.
    // Listeners are called once for each camera that gets this far.
    for (Widget* widget : _listeners)
        if (widget->_call)
            widget->BeforeRender(widget->_call->Values);
    // The materials' own queues would tear the order of the widgets apart.
    const int queue = RenderQueueStart.value_or(Queue::Transparent);
    // The meshes are in the panel's space, so its own matrix places them. _drawOrder comes from
    // Interface::Update, which numbers the panels from the lowest up.
    for (const DrawCall* call : _calls)
        list.Add({.Mesh = call->Mesh.get(),
                  .Material = call->Material.get(),
                  .World = Place().World(),
                  .OwnValues = &call->Values},
                 Place().Position(), _drawOrder, queue);
}
}
