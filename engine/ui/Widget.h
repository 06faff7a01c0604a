#pragma once

#include <memory>
#include <optional>

#include "engine/events/Signal.h"
#include "engine/ui/Geometry.h"
#include "engine/ui/RectBase.h"

namespace engine {
class Material;
class MaterialValues;
}

namespace engine::ui {

class Panel;
struct DrawCall;

enum class Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
REFLECTED_ENUM(Pivot)

Vec2 FractionsOf(Pivot pivot);  // from the lower left

enum class Aspect {
    Free,
    ByWidth,   // the height follows the width
    ByHeight,  // the width follows the height
};
REFLECTED_ENUM(Aspect)

// A rectangle that a panel draws. This class draws nothing: plain widgets hold places, catch touches and carry others.
class Widget : public RectBase {
public:
    ~Widget() override;

    int Width() const { return _width; }
    int Height() const { return _height; }
    void SetWidth(int width) { SetDimensions(width, _height); }
    void SetHeight(int height) { SetDimensions(_width, height); }
    virtual void SetDimensions(int width, int height);
    Vec2 LocalSize() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

    // The point of the rectangle that lies on the object's position. The rectangle stays where it is.
    engine::ui::Pivot Pivot() const { return _pivot; }
    void SetPivot(engine::ui::Pivot pivot);
    Vec2 PivotOffset() const { return FractionsOf(_pivot); }
    Rect LocalRect() const override;

    const engine::Color& Color() const { return _color; }
    virtual void SetColor(const engine::Color& color);
    float Alpha() const override { return _color.A; }
    void SetAlpha(float alpha) override { _color.A = alpha; }

    // Higher widgets of a panel lie on top; those of one depth go by material, then by hierarchy.
    int Depth() const { return _depth; }
    virtual void SetDepth(int depth);

    // The panel that draws it: the nearest above, unless code gives another. Null gives it back to the nearest.
    Panel* DrawPanel() const;
    void SetDrawPanel(Panel* panel);
    Panel* CurrentPanel() const { return _panel; }
    bool IsVisible();

    Signal<Widget*> Changed;  // its size, its place in the panel or its visibility

    // What is drawn. OnFill makes it whenever something that it depends on changed; with FillGeometry off, only code
    // writes it, then calls MarkChanged.
    Geometry Geo;
    bool FillGeometry = true;
    void MarkChanged();
    virtual void OnFill(Verts& verts, Uvs& uvs, Colors& colors);
    // After OnFill, to change what it made. The number is where the picture proper begins: before it lie shadows.
    Signal<Widget*, int, Verts&, Uvs&, Colors&> PostFill;

    virtual std::shared_ptr<engine::Material> Material() const { return nullptr; }
    // Before each picture; the values are those of its draw call alone.
    Signal<MaterialValues&> BeforeRender;

    void ParentHasChanged() override;
    void CheckLayer();  // takes on the layer of its panel

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(Widget)

protected:
    void Fit(const Fitting& fitting) override;
    engine::Color DrawnColor() const { return {_color.R, _color.G, _color.B, _drawnAlpha}; }
    float DrawnAlpha() const { return _drawnAlpha; }  // the final alpha, for OnFill

    virtual bool PlacesOthers() const { return false; }  // while it fills; so it is filled before the others
    virtual bool IsPixelExact() const { return false; }  // is drawn only at whole pixels, so that it stays sharp
    virtual void SettleSize() {}  // before listeners hear of changes: a size that follows from the contents
    virtual std::size_t PictureBegin(const Verts& /*verts*/) const { return 0; }  // behind its shadows
    virtual void Fill();

private:
    friend class Panel;
    friend Rect AreaOf(const SceneObject& object, const SceneObject& space);
    friend class Interface;

    void UpdatePanel();
    void MarkStale();
    static std::vector<Ref<Widget>>& Homeless();
    bool Inspect(int stamp);  // true when something else may have changed through it
    std::optional<std::uint32_t> PlaceKey() const;
    std::size_t DrawnVerts() const { return _drawnAlpha > FaintestAlpha ? Geo.Verts.size() : 0; }

    int _width = 100;
    int _height = 100;
    engine::ui::Pivot _pivot = engine::ui::Pivot::Center;
    Aspect _keepAspect = Aspect::Free;
    float _aspectRatio = 1;  // width / height
    engine::Color _color;
    int _depth = 0;
    Ref<Panel> _drawPanel;

    Panel* _panel = nullptr;
    DrawCall* _call = nullptr;
    std::size_t _firstVert = 0;  // in the draw call
    std::size_t _vertCount = 0;
    std::optional<std::uint32_t> _placeKey;
    float _drawnAlpha = 0;
    bool _isChangeDue = true;  // listeners wait for it
    bool _isFillDue = true;
    bool _isStale = true;  // the draw call shows another geometry or place
};

using UIWidget = Widget;

// All that the widgets of the object and below it cover, in the space of another. Texts take on their sizes first.
Rect AreaOf(const SceneObject& object, const SceneObject& space);
}
