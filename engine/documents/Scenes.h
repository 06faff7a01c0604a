#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/events/Signal.h"

namespace engine {

class Document;
class World;

// A scene that is on its way. It waits at 0.9 until it is let in.
struct SceneLoad {
    float Progress = 0;
    bool IsActivated = false;
    bool HasFailed = false;
    void Activate() { IsActivated = true; }
};

// Which scene is shown. A new one replaces it at the start of the next frame: the old objects go, those that are kept
// across scenes stay, the new ones are made, then `Loaded` is raised, then first frames run.
class Scenes {
public:
    explicit Scenes(World& world);
    ~Scenes();
    static Scenes& Current();

    const std::string& Name() const { return _name; }

    // The document "scenes/<name>". One that is missing or broken is logged, and the scene stays.
    void Load(std::string_view name);
    std::shared_ptr<SceneLoad> LoadAsync(std::string_view name);

    Signal<const std::string&> Loaded;

    void ReplaceIfDue();  // called by the App

private:
    void Replace(const Document& document);

    World& _world;
    std::string _name;
    std::string _next;
    std::shared_ptr<const Document> _document;
    std::shared_ptr<SceneLoad> _load;
};

inline void LoadScene(std::string_view name) {
    Scenes::Current().Load(name);
}
inline std::shared_ptr<SceneLoad> LoadSceneAsync(std::string_view name) {
    return Scenes::Current().LoadAsync(name);
}
}
