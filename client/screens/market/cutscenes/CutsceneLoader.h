#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace Cutscene {

enum class Type { RandomBox };
enum class RandomBoxType {
    X1,
    X10,  // for more than nine things
};

// On the root of a cut-scene: plays it.
class SceneBase : public engine::Component {
public:
    using OnEnd = std::function<void()>;

    virtual void Play(OnEnd callback, const std::vector<std::string>& args) = 0;

    REFLECTED_COMPONENT(SceneBase)
};

// Plays one cut-scene at a time over the world: a small stage with a camera of its own, which is thrown away at the
// end.
class Loader {
public:
    using OnEnd = std::function<void()>;

    static void LoadRandomBoxCutscene(OnEnd cutsceneEnded, RandomBoxType randomBoxType);
    // While another one plays, nothing happens, and nobody hears of an end.
    static void LoadCutscene(Type cutsceneType, OnEnd cutsceneEnded, std::vector<std::string> args);
    static void UnloadCutscene();  // its end, and what the player does who skips it
    static SceneBase* CurrentScene();
};
}
