/*
 * Wraps a visible button that is built from the template of a style and can be exchanged while
 * this object and its listeners stay. The wrapper keeps text, icon, colour and border itself, so
 * the setters work before a visible button exists and MakeButton can apply them to a new one.
 * States travel from Selectable's Update through OnRefresh to the visible button and its sub
 * button.
 */
#include "uikit/SelectableButton.h"

#include "engine/documents/Document.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButtonStyle.h"

using engine::SceneObject;

REFLECT(SelectableButton::Padding, Top, Bottom, Left, Right)
REFLECT_COMPONENT(SelectableButton, Selectable,
                  FIELDS(Value, MinWidth, MaxWidth, MinHeight, MaxHeight, _initText, _fontSize, _initIcon, _iconSize,
                         _padding, _style, _isIcon, _borderless, _color),
                  CALLS())

void SelectableButton::OnInit() {
    // A copy of a button brings the visible one that was made for the original.
    for (SceneObject* child : std::vector(Object().Children()))
        if (child->Get<PresetButton>())
            engine::Destroy(*child);
    // Text or an icon set before Init wins over the authored one.
    if (_text.empty() && _icon.empty()) {
        if (_isIcon)
            _icon = _initIcon;
        else if (!_initText.empty())
            _text = L10N::T::_(_initText);
    }
    MakeButton();
}

// A part of the button from its template: as large as this one but for the padding, above its widget.
SceneObject& SelectableButton::Build(const engine::Document& pattern) {
    SceneObject& made = pattern.Build(&Object());
    made.SetLayerOfAll(Object().Layer());
    if (auto* rect = made.Get<engine::ui::RectBase>())
        rect->SetAnchor(&Object(), _padding.Left, _padding.Bottom, -_padding.Right, -_padding.Top);
    return made;
}

void SelectableButton::MakeButton() {
    if (_prevStyle != static_cast<int>(_style)) {
        // The sub button lies below the visible one and may be gone with it, so each reference is
        // checked just before use.
        for (const engine::Ref<Selectable> old : {engine::Ref<Selectable>(_button), _subButton})
            if (old)
                engine::Destroy(old->Object());
        _button = nullptr;
        _subButton = nullptr;
        // Noted before the template is looked up: a style without one leaves no visible button and
        // is not looked up again until the style changes.
        _prevStyle = static_cast<int>(_style);
        const auto pattern = SelectableButtonStyle::GetStyle(_style);
        if (!pattern)
            return;
        SceneObject& made = Build(*pattern);
        _button = made.Get<PresetButton>();
        if (SceneObject* sub = made.FindBelow("Sub"))
            _subButton = sub->Get<Selectable>();
        if (_subButton) {
            // Raised in the wrapper's name, so Current is this button for those handlers and the
            // sub button again afterwards.
            _subButton->Clicked.Set([this] { RaiseAsCurrent(SubClicked); });
            _subButton->Object().SetActive(_hasSub);
        }
        // Depths in the template are relative: a part at 2 on a widget at 10 ends at 12.
        if (const engine::ui::Widget* widget = Widget())
            for (auto* part : made.GetAllInChildren<engine::ui::Widget>(true))
                part->SetDepth(part->Depth() + widget->Depth());
        // A new style replaces the click sound, so a sound of one's own has to be set after it.
        if (_button)
            ClickSound = _button->ClickSoundType();
    }
    if (!_button)
        return;
    _button->Init();
    // The icon wins here, which is why SetText clears the icon and SetIcon the text.
    if (_icon.empty())
        _button->SetText(_text, _fontSize);
    else
        _button->SetIcon(_icon, _iconSize);
    _button->SetTint(_color);
    _button->SetBorderless(_borderless);
    UIUtility::ResetAndUpdateAnchors(&_button->Object());
    // A newly built button starts with its own state and has to take over the current one.
    OnRefresh(_state);
}

void SelectableButton::OnRefresh(State state) {
    if (!_button)
        return;
    _button->SetState(state);
    if (_subButton && state != State::Press)  // that one hears of its own touches
        _subButton->SetState(state);
}

void SelectableButton::ShowSub(bool show) {
    // Remembered even without a sub button, for one that a later style brings.
    _hasSub = show;
    if (_subButton)
        _subButton->Object().SetActive(show);
}

void SelectableButton::SetText(std::string_view text) {
    _text = text;
    _icon.clear();
    if (_button)
        _button->SetText(_text);
}

void SelectableButton::SetIcon(std::string_view icon) {
    _text.clear();
    _icon = icon;
    if (_button)
        _button->SetIcon(_icon, _iconSize);
}

void SelectableButton::SetBorderless(bool isBorderless) {
    _borderless = isBorderless;
    if (_button)
        _button->SetBorderless(isBorderless);
}

void SelectableButton::SetColor(const engine::Color& color) {
    _color = color;
    if (_button)
        _button->SetTint(color);
}

void SelectableButton::SetStyle(PresetButton::Style style) {
    if (std::exchange(_style, style) == style)
        return;
    // If this is the first Init, it already builds the new style; MakeButton then finds it
    // unchanged and only applies the content again.
    Init();
    MakeButton();
}

void SelectableButton::SetEffect(PresetButton::Effect effect) {
    if (std::exchange(_effect, effect) == effect)
        return;
    if (_effectObject)
        engine::Destroy(*_effectObject);
    // Cleared before the lookup, so an effect without a template simply leaves none.
    _effectObject = nullptr;
    const auto pattern = SelectableButtonStyle::GetEffect(effect);
    if (!pattern)
        return;
    constexpr int AboveTheButton = 100;
    _effectObject = &Build(*pattern);
    // Counted from the button's widget: one at depth 10 puts the effect at 110.
    if (auto* widget = _effectObject->Get<engine::ui::Widget>())
        widget->SetDepth((Widget() ? Widget()->Depth() : 0) + AboveTheButton);
}

Point2 SelectableButton::GetPreferredSize() {
    // Init builds the visible button that is asked for its size; without one, the present size of
    // the widget is the answer.
    Init();
    if (_button)
        return _button->GetPreferredSize(MinWidth, MaxWidth, MinHeight, MaxHeight);
    return Widget() ? Point2{Widget()->Width(), Widget()->Height()} : Point2();
}

Point2 SelectableButton::ToPreferredSize() {
    const Point2 size = GetPreferredSize();
    SetDimensions(size.x, size.y);
    return size;
}

void SelectableButton::SetDimensions(int width, int height) {
    if (Widget())
        Widget()->SetDimensions(width, height);
    // The visible button is anchored to this object, so the anchors follow once the new size is
    // set.
    UIUtility::UpdateAnchors(&Object());
}

void SelectableButton::ShowLoadingRing(bool show, const engine::Vec3& offset) {
    PopupGroup* popup = UIManager::Popup();
    LoadingRingWidget* ring = popup ? popup->LoadingRing() : nullptr;
    // The ring belongs to the popup group, so without that group neither showing nor hiding does
    // anything.
    if (!ring)
        return;
    if (show)
        ring->AttachToWidget(Object(), offset);
    else
        ring->DetachFromWidget(Object());
}
