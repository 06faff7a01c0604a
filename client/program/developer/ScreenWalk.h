#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

class UIBase;

// Goes through one screen like somebody curious: opens it, taps each kind of control in it once, looks at what that
// brings, and steps back. Whatever can be seen but not touched, and whatever never stops loading, is logged as an
// error.
class ScreenWalk {
public:
    explicit ScreenWalk(std::string link) : _link(std::move(link)) {}  // none for the screen that is open

    bool Go();  // once per frame, until it is true

    static std::vector<std::string> AllLinks();  // one for each screen of the scene that can be opened so

    static bool IsQuiet();  // nothing loads, and there is a line

    static bool IsAnythingOpen();  // a screen, a popup or a question
    static bool HasTip();          // beside what was touched

private:
    bool LiftHands();
    bool IsSettled();
    void Look();
    void Complain(const std::string& what);
    bool OpenScreen();
    bool StepBack();
    bool TapSomethingNew();

    std::string _link;
    engine::Ref<UIBase> _screen;
    std::set<std::string> _tapped;
    std::set<std::string> _complaints;
    std::string _lastTap = "opening it";
    std::optional<engine::Vec2> _finger;  // where it is down
    bool _isOpening = false;
    bool _hasLooked = true;
    bool _isEscaping = false;
    int _stepsBack = 0;
    int _frames = 0;  // since something was done
    double _since = 0;
};
