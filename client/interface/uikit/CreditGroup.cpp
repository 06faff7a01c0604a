/*
 * Shows a credits text in the player's language that scrolls by itself and then closes. TryOpen
 * loads the text and arms the timers; OnFrame uses them up in order: the wait at the start, the
 * pause after a touch, the scrolling, the wait at the end, the closing. A drag suspends all this
 * through _isScrolling, and taps go to Touched.
 */
#include "uikit/CreditGroup.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/assets/Assets.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tweens.h"
#include "text/LocalizeSystem.h"
#include "uikit/scroll/KScrollView.h"

REFLECT(CreditGroup::CreditFile, Locale, File)
REFLECT_COMPONENT(CreditGroup, UIBase,
                  FIELDS(_scrollView, _credits, _touchBox, _closeButton, _scrollSpeed, _waitStartDuration,
                         _waitFinishDuration, _touchPauseDuration, _creditFiles),
                  CALLS())

using engine::ui::TweenAlpha;

namespace {
constexpr float FadeTime = 0.3f;
}

void CreditGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    if (_touchBox)
        engine::ui::EventListener::Get(*_touchBox).Clicked.Add(*this, [this](engine::SceneObject*) { Touched(); });
    engine::ui::DragScrollView* drag = _scrollView ? _scrollView->ScrollView() : nullptr;
    if (!drag)
        return;
    // Clearing the start timer means that after a drag just the touch pause is waited for, not the
    // rest of the opening wait.
    drag->DragStarted.Add(*this, [this] {
        _isScrolling = true;
        _startTimer = 0;
    });
    const auto goOn = [this] {
        // A stop that no drag preceded leaves the pause timer alone.
        if (std::exchange(_isScrolling, false))
            _pauseTimer = _touchPauseDuration;
    };
    drag->Stopped.Add(*this, goOn);
}

void CreditGroup::Touched() {
    if (!_closeButton)
        return Close();
    // The alpha exceeds 0 as soon as the fade has begun, so a second tap closes even during the
    // fade.
    if (_closeButton->Alpha() > 0)
        return Close();
    TweenAlpha::Begin(_closeButton->Object(), FadeTime, 1);
}

std::string CreditGroup::Text() const {
    if (_creditFiles.empty())
        return {};
    // Without a file for the current locale the first entry serves.
    const auto found = std::find_if(_creditFiles.begin(), _creditFiles.end(),
                                    [](const CreditFile& file) { return file.Locale == LocalizeSystem::Locale; });
    const auto text =
        engine::Assets::Load<std::string>((found == _creditFiles.end() ? _creditFiles.front() : *found).File);
    return text ? *text : std::string();
}

bool CreditGroup::TryOpen() {
    const std::string text = Text();
    // Checked before the base opens anything; OnFrame uses _scrollView unchecked and relies on
    // this.
    if (text.empty() || !_credits || !_scrollView)
        return false;
    UIBase::TryOpen();
    if (_closeButton)
        TweenAlpha::Begin(_closeButton->Object(), 0, 0);
    _credits->SetText(text);
    _startTimer = _waitStartDuration;
    _finishTimer = _waitFinishDuration;
    _pauseTimer = 0;
    _isScrolling = false;
    _scrollView->ResetPosition();
    return true;
}

void CreditGroup::OnFrame() {
    if (!IsOpened() || _isScrolling)
        return;
    const float elapsed = engine::Time::Delta;
    // One stage runs per frame. At a speed of 100, a frame of 0.02 s moves the text by 2. A text
    // with nothing to scroll goes straight on to the finish timer.
    if (_startTimer > 0)
        _startTimer -= elapsed;
    else if (_pauseTimer > 0)
        _pauseTimer -= elapsed;
    else if (_scrollView->CurrentOffset() < _scrollView->MaxOffset())
        _scrollView->MoveTo(_scrollView->CurrentOffset() + elapsed * _scrollSpeed, true);
    else if (_finishTimer > 0)
        _finishTimer -= elapsed;
    else
        Close();
}
