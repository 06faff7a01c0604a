#pragma once

#include <array>

#include "engine/math/Rect.h"
#include "engine/objects/Component.h"
#include "engine/ui/Anchors.h"

namespace engine::ui {

// Something of the interface that has a rectangle and can fade: a Panel or a Widget. An object has at most one.
//
// Units are those of the interface, 1280 x 720 on the whole screen (see UiRoot); y points up.
class RectBase : public Component {
public:
    virtual float Alpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;

    // A second factor, for hiding without forgetting the alpha.
    float VisibleRatio() const { return _visibleRatio; }
    void SetVisibleRatio(float ratio) { _visibleRatio = ratio; }
    bool Visible() const { return _visibleRatio > FaintestAlpha; }
    void SetVisible(bool isVisible) { _visibleRatio = isVisible ? 1.0f : 0.0f; }

    // Alpha x VisibleRatio x the same of the next rect above in the hierarchy, so that fading something fades all that
    // lies in it. The result is kept for further calls with the same number.
    virtual float CalculateFinalAlpha(int frame);
    float FinalAlpha();  // as of now

    // Set by code or a document, then UpdateAnchors.
    Anchors Anchor;
    AnchorMode Anchoring = AnchorMode::OnEnable;

    // Ties all four sides to the same sides of `to`, with offsets, and fits at once. Null frees them all.
    void SetAnchor(SceneObject* to, int left = 0, int bottom = 0, int right = 0, int top = 0);
    void SetAnchorToScreen();
    bool IsAnchored() const;
    void UpdateAnchors();                           // fits the rectangle now
    void ResetAnchors() { _areAnchorsDue = true; }  // fits it again when this frame is laid out

    // In the object's own space.
    virtual Rect LocalRect() const = 0;
    // Lower left, upper left, upper right, lower right.
    std::array<Vec3, 4> LocalCorners() const;
    std::array<Vec3, 4> WorldCorners() const;

    // The next rect above in the hierarchy; null at the top.
    RectBase* Above() const;

    // Sent below an object that got another parent. What is drawn finds out by itself before the next picture.
    virtual void ParentHasChanged() { _isAboveKnown = false; }

    void OnEnable() override;

    static constexpr float FaintestAlpha = 0.001f;  // what is fainter is neither drawn nor touched

    REFLECTED

protected:
    // Takes on a rectangle given in the parent's space. Axes without an anchored side are left alone.
    struct Fitting {
        Rect To;
        bool MovesX = false, MovesY = false;
        bool ResizesX = false, ResizesY = false;
    };
    virtual void Fit(const Fitting& fitting) = 0;

    bool AreAnchorsDue() const { return _areAnchorsDue || Anchoring == AnchorMode::EveryFrame; }

    // Numbers for CalculateFinalAlpha, none of which was used before.
    static int NextStamp();

private:
    void FitToAnchors();

    float _visibleRatio = 1;
    float _finalAlpha = 1;
    int _alphaStamp = 0;
    mutable Ref<RectBase> _above;
    mutable bool _isAboveKnown = false;
    bool _areAnchorsDue = true;
    bool _isFitting = false;
};

// Fits every rect of the object and below it, parents first.
void UpdateAnchorsBelow(SceneObject& object);
}
