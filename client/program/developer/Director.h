#pragma once

#include <memory>
#include <string>

#include "developer/ScriptedHands.h"

class InputLines;
namespace engine {
class App;
class Window;
}

// Plays the game without hands and takes pictures of it, as the options of the program ask. With a tap, the world is
// what is looked at: all else waits for it.
class Director {
public:
    struct Script {
        std::string Link;     // to a screen
        std::string Picture;  // a file; the program ends with it
        int Frames = 60;      // until then
        bool TapsCurtain = false;
        ScriptedHands Hands{""};
        bool IsLed = false;  // by steps from the standard input

        bool IsPlayed() const { return TapsCurtain || IsLed || !Hands.IsEmpty(); }
    };

    explicit Director(const Script& script);
    ~Director();

    // Once per frame, in this order.
    void Act(const engine::Window& window);
    void BeginFrame(engine::App& app);
    void TakePictures();

    bool IsPosed() const { return _isPosed; }  // nobody waits for the frames
    bool IsFilming() const { return _hands.IsFilming(); }
    bool HasEnded() const { return _framesLeft <= 0 || _hands.HasEnded(); }

    static bool IsUnseen();  // the window of a machine without a screen

private:
    bool IsWorldThere() const;
    void FollowLines();

    const Script& _script;
    ScriptedHands _hands;
    const std::unique_ptr<InputLines> _lines;  // from the standard input; null for steps that are known
    int _framesLeft;                           // until the picture
    int _settledFrames = 0;
    bool _isPosed = false;
};
