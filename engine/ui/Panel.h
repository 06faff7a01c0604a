#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/render/DrawList.h"
#include "engine/ui/DrawCall.h"
#include "engine/ui/RectBase.h"

namespace engine {
class Texture;
}

namespace engine::ui {

class Widget;

enum class Clipping {
    None,
    TextureMask,    // by the alpha of ClipTexture, stretched over the region
    SoftClip,       // at the region's edges, over the breadth of ClipSoftness
    ConstrainOnly,  // has a region, which confines what scrolls in it, but draws everything
};
REFLECTED_ENUM(Clipping)

// Draws the widgets below its object, up to the next panel. Scrolling moves the object one way and ClipOffset the
// other; nothing is built anew for it.
class Panel : public RectBase, private Drawable {
public:
    Panel();
    ~Panel() override;

    float Alpha() const override { return _alpha; }
    void SetAlpha(float alpha) override { _alpha = alpha; }

    // Higher panels lie on top. One order for all panels: it is not added to that of a panel above in the hierarchy.
    int Depth = 0;

    // The panel draws within this region of its own space: the middle and the size. A size of 0 stands for the screen.
    Clipping Clip = Clipping::None;
    const Vec4& BaseClipRegion() const { return _region; }
    void SetBaseClipRegion(const Vec4& region);
    Vec2 ClipOffset() const { return _offset; }
    void SetClipOffset(Vec2 offset);
    Vec2 ClipSoftness{0};
    bool SoftBorderPadding = true;  // contents that scroll rest inside the soft edge
    std::shared_ptr<Texture> ClipTexture;

    Vec4 FinalClipRegion() const;    // with the offset
    Vec4 DrawCallClipRange() const;  // the same with half the size, as shaders want it
    bool IsClipping() const { return Clip == Clipping::TextureMask || Clip == Clipping::SoftClip; }
    Panel* PanelAbove() const;  // the next panel above in the hierarchy

    // A fixed place among the transparent things of the world; none for panels of the interface.
    std::optional<int> RenderQueueStart;

    const std::vector<Widget*>& Widgets() const { return _widgets; }  // in the order in which they are drawn
    const std::vector<DrawCall*>& DrawCalls() const { return _calls; }

    Signal<Panel*> ClipMoved;            // region or offset
    Signal<Panel*> DrawCallListUpdated;  // other draw calls, or others of their materials
    Signal<Panel*> GeometryUpdated;      // a mesh was built or changed
    static Signal<Panel*> Added, Removed;

    bool LiesBelow(const Panel& other) const;
    int DrawOrder() const { return _drawOrder; }  // its place among all panels; what is drawn with one takes it

    Rect LocalRect() const override;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(Panel)

protected:
    void Fit(const Fitting& fitting) override;

private:
    friend class Widget;
    friend class Interface;

    void Add(Widget& widget);
    void Remove(Widget& widget);

    // The steps of Interface::Update.
    bool Inspect(int stamp);  // true when another look is needed
    bool FillThoseThatPlaceOthers();
    void FillWidgets();
    void BuildDrawCalls();

    void Sort();
    void Regroup();
    void Rebuild(DrawCall& call);
    void UpdateClipping();
    bool IsDisplaySeen(const Camera& camera) const;
    void AddDraws(const Camera& camera, DrawList& list) override;

    float _alpha = 1;
    Vec4 _region{0};
    Vec2 _offset{0};

    std::vector<Widget*> _widgets;
    std::vector<Widget*> _inHierarchy;  // the same by depth, then by hierarchy
    std::vector<std::unique_ptr<DrawCall>> _ownedCalls;
    std::vector<DrawCall*> _calls;
    std::vector<Widget*> _listeners;  // those that want to know before they are drawn
    std::uint32_t _listChanges = 0;   // grows when a widget joins or leaves
    bool _areFillsDue = false;
    bool _hasStale = false;
    bool _isOrderDue = false;
    bool _hasMoved = false;  // some widget, perhaps before or behind others
    bool _areGroupsDue = false;
    int _drawOrder = 0;
};
}
