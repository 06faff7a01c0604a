/*
 * Walks through a screen as a state machine that Go advances once per frame. After an action it
 * lifts the finger or key, waits until the scene has settled, looks once for faults, and then
 * opens the screen, taps something new or steps back. The set _tapped makes the walk end, as a
 * kind of control is tapped once. The static questions about what is open or loading depend on no
 * walk and can be asked from elsewhere.
 */
#include "developer/ScreenWalk.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <utility>

#include "core/Question.h"
#include "core/Session.h"
#include "developer/Touchables.h"
#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "net/Connections.h"
#include "ui/TooltipBase.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IconTabList.h"
#include "uikit/LoadingIconControl.h"
#include "uikit/MessageBox.h"
#include "uikit/scroll/KScrollViewBase.h"

using engine::Concat;
using engine::SceneObject;

namespace {
constexpr int FramesToSettle = 24;
constexpr double SecondsToSettle = 0.12;  // for what servers say
// After this a loading sign no longer holds the walk up, and Look complains about it.
constexpr double SecondsToLoad = 10;
constexpr double SecondsToTravel = 60;  // a tap can lead to another island
constexpr int MostStepsBack = 12;
constexpr std::array<std::string_view, 2> NeedAPlace{"Explore", "Mission"};  // a port, somebody who gives them out

// Rows of a list are of one kind, tabs and buttons are not.
std::string KindOf(const SceneObject& object) {
    // In a scroll view the text is left out and digits are dropped everywhere, so "Row1" and
    // "Row2" at the same path are one kind, while two tabs with different words are two.
    const bool isRow = object.GetInParent<KScrollViewBase>() && !object.Get<UI::Control::IconTabWidget>();
    std::string kind = PathOf(object) + (isRow ? "" : " " + TextOn(object));
    std::erase_if(kind, [](unsigned char letter) { return std::isdigit(letter); });
    return kind;
}

// Controls right under a title bar are left untapped.
bool LeadsOut(const SceneObject& control) {
    return control.Parent() && control.Parent()->Name == "TitleBar";
}

bool IsAsked() {
    const MessageBox* question = UIManager::MessageBox();
    return question && question->IsShow();
}

bool HasPopup() {
    return std::ranges::any_of(engine::World::Current().FindAll<TooltipBase>(),
                               [](const TooltipBase* popup) { return popup->IsVisible() && popup->IsModal(); });
}

bool IsOnIsland() {
    return Session::IsMainScene() && !UIManager::IsLoadingCurtain() && Connections::Frontend().Connected();
}

bool IsLoading() {
    return std::ranges::any_of(engine::World::Current().FindAll<LoadingIconControl>(), [](LoadingIconControl* sign) {
        // An active sign may be faded out by what holds it, so its final alpha decides.
        auto* rect = sign->Object().GetInParent<engine::ui::RectBase>();
        return sign->Object().IsActive() && rect && rect->FinalAlpha() > 0.05f;
    });
}
}

std::vector<std::string> ScreenWalk::AllLinks() {
    // The set sorts the links and drops names that occur twice.
    std::set<std::string> links;
    for (const UIBase* screen : engine::World::Current().FindAll<UIBase>()) {
        const std::string_view name = screen->UriAttribute();
        if (!name.empty() && screen->Type() == UIBase::UIType::Openable &&
            std::ranges::find(NeedAPlace, name) == NeedAPlace.end())
            links.insert(Concat("ui://", name));
    }
    return {links.begin(), links.end()};
}

bool ScreenWalk::IsQuiet() {
    return IsOnIsland() && !IsLoading() && !Utils::Question::IsAnyRepeated();
}

bool ScreenWalk::IsAnythingOpen() {
    return UIBase::HasOpendUI() || HasPopup() || IsAsked();
}

bool ScreenWalk::HasTip() {
    return std::ranges::any_of(engine::World::Current().FindAll<TooltipBase>(), &TooltipBase::IsVisible);
}

// The clock starts with the first call after _frames was set to 0. Frames and seconds both have to
// pass, as many short frames take little time; a loading sign or a missing island prolongs the
// wait up to its own limit.
bool ScreenWalk::IsSettled() {
    if (_frames++ == 0)
        _since = engine::RealTime();
    const double waited = engine::RealTime() - _since;
    return _frames > FramesToSettle && waited > SecondsToSettle && (!IsLoading() || waited > SecondsToLoad) &&
           (IsOnIsland() || waited > SecondsToTravel);
}

void ScreenWalk::Complain(const std::string& what) {
    // The same complaint is logged once per walk, after whichever tap came first.
    if (_complaints.insert(what).second)
        engine::Log::Error(Concat(_link.empty() ? "the screen" : _link, ", after ", _lastTap, ": ", what));
}

void ScreenWalk::Look() {
    if (IsLoading())
        Complain("something never stops loading");
    for (const CoveredControl& control : CoveredControls())
        Complain(control.Text());
}

// Answers whether it could.
bool ScreenWalk::OpenScreen() {
    // Opening by a link takes two calls: the first sends the link, and the second, once things
    // have settled, takes the current screen as the one to walk through. Without a link the first
    // call takes the screen that is already open. False ends the walk.
    const bool isHere = _link.empty();
    if (_screen && isHere)
        return false;  // something in it has closed it, and only steps before lead there
    if (_isOpening || isHere) {
        _screen = UIBase::CurrentUI();
        _isOpening = _hasLooked = false;
        if (!_screen)
            Complain("no screen is open");
        return _screen;
    }
    UIUtility::OpenUri("", _link);
    _isOpening = true;
    _frames = 0;
    return true;
}

bool ScreenWalk::StepBack() {
    // The count starts again with a tap, so it limits the steps back in a row.
    if (++_stepsBack > MostStepsBack) {
        Complain("there is no way back to the screen");
        return false;
    }
    engine::CurrentInput().Held.set(engine::Key::Escape, true);
    engine::CurrentInput().Pressed.set(engine::Key::Escape, true);
    _isEscaping = true;
    return true;
}

bool ScreenWalk::TapSomethingNew() {
    for (const Touchable& control : Touchables()) {
        const bool isHere = control.Object->IsBelow(_screen->Object()) || control.Object->GetInParent<TooltipBase>();
        // The insertion comes last, so that controls which are skipped for other reasons aren't
        // marked as tapped.
        if (!isHere || !IsControl(*control.Object) || LeadsOut(*control.Object) ||
            !_tapped.insert(KindOf(*control.Object)).second)
            continue;
        _lastTap = Concat("a tap on ", PathOf(*control.Object), " \"", TextOn(*control.Object), '"');
        engine::Log::Info(Concat("  ", _lastTap));
        _finger = control.Pixels;
        engine::CurrentInput().Touches = {{.Position = *_finger, .Phase = engine::TouchPhase::Began}};
        _stepsBack = 0;
        return true;
    }
    return false;
}

// What went down in the frame before goes up again.
bool ScreenWalk::LiftHands() {
    if (!_finger && !_isEscaping)
        return false;
    if (_finger)
        engine::CurrentInput().Touches = {{.Position = *_finger, .Phase = engine::TouchPhase::Ended}};
    engine::CurrentInput().Held.set(engine::Key::Escape, false);
    _finger.reset();
    // Whatever the tap or key has brought is waited for and looked at anew.
    _isEscaping = _hasLooked = false;
    _frames = 0;
    return true;
}

bool ScreenWalk::Go() {
    // Lifting comes first: a finger or key that stayed down through the wait would be a long
    // press.
    if (LiftHands() || !IsSettled())
        return false;
    if (!std::exchange(_hasLooked, true))
        Look();
    // A tap may have closed the screen; with a link it is opened again, and the kinds already
    // tapped stay known.
    if (!_screen || !_screen->IsOpened())
        return !OpenScreen();
    _isOpening = false;
    // Questions are asked before something is done that can't be undone.
    const bool isElsewhere = UIBase::CurrentUI() != _screen || IsAsked();
    if (!isElsewhere && TapSomethingNew())
        return false;
    // With nothing new to tap, a modal popup is closed before the walk ends. If StepBack gives up,
    // everything is closed below and the walk is over.
    if ((isElsewhere || HasPopup()) && StepBack())
        return false;
    UIBase::CloseAllUI();
    return true;
}
