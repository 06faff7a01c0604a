#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Tweener.h"

namespace engine::ui {

template <class T>
T Mix(const T& from, const T& to, float factor) {
    return from + (to - from) * factor;
}
inline Color Mix(const Color& from, const Color& to, float factor) {
    return {Mix(from.R, to.R, factor), Mix(from.G, to.G, factor), Mix(from.B, to.B, factor), Mix(from.A, to.A, factor)};
}

// A tween between two values of its object. `Begin` takes the object's tween of that kind, or adds one, and plays it
// from the current value; a duration of 0 shows the end at once.
template <class Kind, class T>
class TweenOf : public Tweener {
public:
    T From{};
    T To{};

    static Kind& Begin(SceneObject& object, float duration, const T& to) {
        Kind& tween = object.GetOrAdd<Kind>();
        tween.Start(duration);
        tween.To = to;
        if (duration <= 0) {
            tween.Factor = 1;
            tween.Sample(1, true);
            tween.SetEnabled(false);
        }
        return tween;
    }

    void SetStartToCurrentValue() override { From = static_cast<Kind*>(this)->Value(); }
    void SetEndToCurrentValue() override { To = static_cast<Kind*>(this)->Value(); }

protected:
    void Apply(float factor, bool) override { static_cast<Kind*>(this)->SetValue(Mix(From, To, factor)); }
};

class TweenAlpha : public TweenOf<TweenAlpha, float> {  // of a panel or a widget
public:
    TweenAlpha() { From = To = 1; }
    float Value() const;
    void SetValue(float alpha);
    REFLECTED_COMPONENT(TweenAlpha)
};

class TweenPosition : public TweenOf<TweenPosition, Vec3> {  // beside the parent
public:
    Vec3 Value() const;
    void SetValue(const Vec3& position);
    REFLECTED_COMPONENT(TweenPosition)
};

class TweenRotation : public TweenOf<TweenRotation, Vec3> {  // in degrees
public:
    Vec3 Value() const;
    void SetValue(const Vec3& degrees);
    REFLECTED_COMPONENT(TweenRotation)
};

class TweenScale : public TweenOf<TweenScale, Vec3> {
public:
    TweenScale() { From = To = Vec3(1); }
    Vec3 Value() const;
    void SetValue(const Vec3& scale);
    REFLECTED_COMPONENT(TweenScale)
};

class TweenSize : public TweenOf<TweenSize, Vec2> {  // a widget's width and height
public:
    Vec2 Value() const;
    void SetValue(const Vec2& size);
    REFLECTED_COMPONENT(TweenSize)
};

class TweenColor : public TweenOf<TweenColor, Color> {  // of a widget, alpha included
public:
    Color Value() const;
    void SetValue(const Color& color);
    REFLECTED_COMPONENT(TweenColor)
};

// Moves, turns and scales from one object's place to another's.
class TweenTransform : public Tweener {
public:
    Ref<SceneObject> From;  // none for where it is when it starts
    Ref<SceneObject> To;

    static TweenTransform& Begin(SceneObject& object, float duration, SceneObject* to);

    REFLECTED_COMPONENT(TweenTransform)

protected:
    void SetStartToCurrentValue() override;
    void Apply(float factor, bool isFinished) override;

private:
    Vec3 _position{0};
    Quat _rotation{1, 0, 0, 0};
    Vec3 _scale{1};
};
}
