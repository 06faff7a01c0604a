#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

// Plays the game from a text, for pictures and for tests of the whole. Steps are separated by commas and follow each
// other; numbers are frames and pixels from the lower left. What is touched may be named by its text or by its object,
// and is waited for:
//
//   w 60                       holds that key; several letters hold several keys
//   wait 30
//   tap 640 300
//   tap 가방                   whatever can be touched and reads so, or whose object is called so; "tap Node 2": the
//   second tap Sort if               does without when it doesn't come within two seconds row taps the first row of a
//   list, whichever is there; "row if" leave                      goes back, step by step, until no screen is open drag
//   200 200 260 230 60    a finger goes from one place to another, and lifts see 가방                   waits until
//   that is on the screen miss 가방                  waits until it is not brush Speech               from now on that
//   is tapped away whenever it is there while something else is waited for open ui://Inventory        follows a link
//   type 안녕                  into the field that was tapped last
//   picture bag.png            of the screen as it is now
//   list                       logs what can be touched
//   end                        ends the program
class ScriptedHands {
public:
    explicit ScriptedHands(std::string_view script);  // throws when a step can't be read

    void Play();  // once per frame; throws when something that is waited for doesn't come

    bool IsEmpty() const { return _steps.empty(); }
    bool HasEnded() const { return _hasEnded; }
    bool IsLooking() const;         // a picture is due: the screen has to be drawn
    std::string TakePictureName();  // of the picture to write now; empty for none

private:
    struct Step {
        std::string Text;  // as it was written
        std::string What;
        std::string Name;  // what is touched, a link, a text or a file
        int Number = 1;    // of those that are called so
        bool IsOptional = false;
        std::vector<int> Keys;
        engine::Vec2 From{0};
        engine::Vec2 To{0};
        int Frames = 1;
    };

    static Step Read(std::string_view text);
    bool Find(Step& step) const;
    bool IsInVain(const Step& step) const;
    void Touch(const Step& step);
    void BrushAway();
    void GoBack();
    [[noreturn]] static void GiveUp(const Step& step);
    void GoOn();

    std::vector<Step> _steps;
    std::size_t _step = 0;
    int _frame = 0;   // of the step
    int _waited = 0;  // frames, for something to be seen
    int _looks = 0;   // at what is to be touched
    double _waitsSince = 0;
    bool _found = false;
    std::vector<std::string> _brushed;
    std::optional<engine::Vec2> _brushedAt;  // where the finger is down for that
    bool _hasEnded = false;
    std::string _picture;
};
