#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "developer/PageNotes.h"
#include "engine/math/Vectors.h"

class ScreenWalk;

// Plays the game from a text, for pictures and for tests of the whole. Steps are separated by commas and follow each
// other; numbers are frames and pixels from the lower left. What is touched may be named by its text or by its object,
// and is waited for:
//
//   w 60                       holds that key; several letters hold several keys
//   F1 2                       the same with a function key, or with Return or Escape
//   wait 30
//   tap 640 300
//   tap 가방                   whatever can be touched and reads so, or whose object is called so
//   tap Node 2                 the second of these
//   tap Sort if                does without when it doesn't come within two seconds
//   row                        the first row of a list, whichever is there; "row if" does without
//   tab 2                      the second tab, whatever it is called
//   tile 80 45                 taps what stands on that tile
//   touch 하나                 the nearest person, animal or thing of the world that is called so
//   drag 200 200 260 230 60    a finger goes from one place to another, and lifts
//   go 3100 60                 walks there with the stick, in a straight line: a place in the world
//   see 가방                   waits until that is on the screen
//   miss 가방                  waits until it is not
//   brush Speech               from now on that is tapped away whenever it hides what is waited for
//   leave                      goes back, step by step, until no screen, popup or question is open
//   open ui://Inventory        follows a link
//   explore ui://Inventory     the same, and taps each kind of control in that screen once: see ScreenWalk
//   explore here               the same in the screen that is open
//   explore                    the same for every screen that has a link; "explore 2/4" for the second quarter of them
//   type 안녕                  into the field that was tapped last
//   cheat m 80 45              a developer's command: here to stand on another tile; "ga" ends the guide
//   turn                       the device: a wide screen becomes a high one
//   picture bag.png            of the screen as it is now
//   film fight 40 w            pictures of the next 40 frames as time really passes, with that key held or none
//   explore things             visits one of each kind of building in view, and tries each verb once
//   steady ui://Inventory      opens it again, turns the device, cuts the line: it shows the same each time, as do
//                              its tabs and what lies behind the first row of a list
//   steady                     the same for every screen that has a link; in shares, too
//   trial                      the same for the page that is open: part of steady
//   settle                     waits until nothing loads or moves on the open page
//   note bag                   keeps in mind what can be touched on the open page
//   same bag after a nap       fails when that is something else now; the rest says when, for whoever reads it
//   look                       fails when a control can be seen, but something else takes its touches
//   list                       logs what can be touched
//   weigh                      notes how much memory the program holds
//   weigh 8                    fails when that has grown by 8 MB since it was weighed last
//   end                        ends the program
class ScriptedHands {
public:
    explicit ScriptedHands(std::string_view script);  // throws when a step can't be read

    void Add(std::string_view script);  // to what is still to be done
    void Forget();                      // all that

    void Play();  // once per frame; throws when something that is waited for doesn't come

    bool IsEmpty() const { return _steps.empty(); }
    bool HasEnded() const { return _hasEnded; }
    bool IsLooking() const { return !_picture.empty() || IsFilming() || Is("picture"); }  // the screen has to be drawn
    bool IsFilming() const { return Is("film"); }  // frames last as long as they take, so that servers keep pace
    std::string TakePictureName();                 // of the picture to write now; empty for none

private:
    struct Kind;
    struct Step {
        std::string Text;  // as it was written
        const Kind* What = nullptr;
        std::string Name;  // what is touched, a link, a text or a file
        int Number = 1;    // of those that are called so
        bool IsOptional = false;
        std::vector<int> Keys;
        engine::Vec2 From{0};
        engine::Vec2 To{0};
        int Frames = 1;
        double MostGrowth = 0;  // of memory, in megabytes
    };

    static const Kind& KindOf(std::string_view word);
    static Step Read(std::string_view text);
    bool Is(std::string_view word) const;  // the step that is being played

    bool LookFor(Step& step);
    bool Find(Step& step) const;
    void BrushAway();
    bool TouchAgain(const Step& step);
    static engine::Vec2 PixelsOf(const engine::Vec2& tile);
    bool IsInVain(const Step& step) const;
    [[noreturn]] static void GiveUp(const Step& step);

    void HoldKeys(Step& step);
    void Touch(Step& step);
    void TouchTile(Step& step);
    void GoBack(Step& step);
    void Walk(Step& step);
    void Open(Step& step);
    void Brush(Step& step);
    void Type(Step& step);
    void Cheat(Step& step);
    void Turn(Step& step);
    void TakePicture(Step& step);
    void Film(Step& step);
    void List(Step& step);
    void Look(Step& step);
    void Weigh(Step& step);
    void End(Step& step);
    void Explore(Step& step);
    void TryVerb(Step& step);
    void Settle(Step& step);
    void Note(Step& step);
    void Compare(Step& step);
    void TryPages(Step& step);
    void TryOpenPage(Step& step);
    void TryPagesBehind(Step& step);

    void AddNext(const std::vector<std::string>& texts);
    void StayHere();  // the step isn't over
    void GoOn();

    std::vector<Step> _steps;
    std::size_t _step = 0;
    int _frame = 0;     // of the step, from 1 on
    int _waited = 0;    // frames, for something to be seen
    int _looks = 0;     // at what is to be touched
    double _since = 0;  // when the step began
    bool _found = false;
    std::optional<double> _weight;  // of the program, in megabytes
    std::vector<std::string> _brushed;
    std::optional<engine::Vec2> _tile;       // that was touched, until something comes of it
    std::optional<engine::Vec2> _brushedAt;  // where the finger is down for that
    bool _hasEnded = false;
    std::string _picture;
    std::set<std::string> _triedVerbs;
    std::string _page;                   // that is being tried
    std::vector<std::string> _wayThere;  // steps that open it
    bool _isAtPage = false;              // upright, some tabs lie beyond the edge
    std::map<std::string, PageNotes, std::less<>> _notes;
    PageNotes _settling;  // the page as it was a moment ago
    double _quietSince = 0;
    int _quietFrames = 0;
    std::shared_ptr<ScreenWalk> _walk;  // under way
};
