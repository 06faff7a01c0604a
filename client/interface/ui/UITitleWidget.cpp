/*
 * Runs a title bar: passes close and back to listeners or else to the parent screen, fits the
 * background and keeps a container right behind the title. OnFirstFrame finds the parent and
 * connects the buttons; until then UpdateLayout treats the screen as no clone area. SetTitle,
 * SetTitleNext and UpdateLayout all end in PlaceTitleNext, because each can change where that
 * container belongs.
 */
#include "ui/UITitleWidget.h"

#include <utility>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UiTypes.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/Selectable.h"

using engine::Vec3;

REFLECT_COMPONENT(UITitleWidget, engine::ui::Widget,
                  FIELDS(_closeButton, _backButton, _titleLabel, _taken, _background, _layout), CALLS())

void UITitleWidget::OnFirstFrame() {
    _parent = UIUtility::FindComponentInParent<UIBase>(&Object());
    if (_closeButton)
        _closeButton->Clicked.Add(*this, &UITitleWidget::CloseClicked);
    if (_backButton)
        _backButton->Clicked.Add(*this, &UITitleWidget::BackClicked);
    UIManager::AddOnScreenResized(*this, [this] { UpdateLayout(); });
}

void UITitleWidget::OnEnable() {
    Widget::OnEnable();
    UpdateLayout();
}

// Titles change with the language, too.
void UITitleWidget::OnLateFrame() {
    if (!_taken || !_titleLabel)
        return;
    // A title of 120, an offset of 10 and a container 40 wide give 170.
    float width = _titleLabel->PrintedSize().x;
    if (const auto* next = _titleNextContainer ? _titleNextContainer->Get<Widget>() : nullptr)
        width += _titleNextOffset.x + static_cast<float>(next->Width());
    _taken->SetWidth(static_cast<int>(width));
}

void UITitleWidget::CloseClicked() {
    if (!OnClose.IsEmpty())
        OnClose();
    else if (_parent)
        UIBase::CloseAllUI();
}

// A screen that closes has a sound of its own.
void UITitleWidget::BackClicked() {
    if (!OnBack.IsEmpty())
        OnBack();
    else if (_parent)
        _parent->Leave();
    // Asked only after the handlers ran, as they may have closed the screen.
    if (!_parent || _parent->IsOpened())
        UISound::PlayClick(UISound::ClickType::ButtonDefault);
}

void UITitleWidget::UpdateLayout() {
    const bool isCloneArea =
        UIManager::IsPortrait && _parent && _parent->Anchor() == UIBase::AnchorType::CloneFullscreen;
    // _isCloneArea starts empty and so differs from either value: the first call with a background
    // sets the anchors even for an ordinary screen.
    if (std::exchange(_isCloneArea, isCloneArea) != isCloneArea && _background) {
        engine::SceneObject* bar = isCloneArea ? &Object() : nullptr;
        _background->Anchor.Left = {bar, !isCloneArea, 0, 0};
        _background->Anchor.Right = {bar, !isCloneArea, 1, 0};
        _background->UpdateAnchors();
        UIUtility::UpdateAnchors(&_background->Object());
    }
    _layout.UpdateLayout();
    PlaceTitleNext();
}

void UITitleWidget::SetTitle(std::string_view text) {
    if (_titleLabel)
        _titleLabel->SetText(text);
    PlaceTitleNext();
}

void UITitleWidget::SetTitleNext(engine::SceneObject& container, engine::Vec2 offset) {
    if (!_titleLabel)
        return;
    _titleNextContainer = &container;
    _titleNextOffset = Vec3(offset, 0);
    // As a sibling of the label, the container shares its local space, which PlaceTitleNext relies
    // on.
    container.SetParent(_titleLabel->Object().Parent());
    PlaceTitleNext();
}

void UITitleWidget::PlaceTitleNext() {
    if (!_titleNextContainer || !_titleLabel)
        return;
    const Vec3 begin = UIUtility::GetPosition(*_titleLabel, {0, 0.5f});
    // A label that begins at 20 with 100 printed and an offset of 8 puts the container at 128.
    _titleNextContainer->Place().SetLocalPosition(begin + Vec3(_titleLabel->PrintedSize().x, 0, 0) + _titleNextOffset);
}
