#pragma once

#include <functional>
#include <string>

#include "player/EntityRef.h"
#include "ui/UIBase.h"

class Artifact;
class SelectableButton;

namespace UI {

// Where the player says how he leaves the second island: into the unknown, or to somebody whom he knows.
class LeaveTutorialIslandGroup : public UIBase {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(LeaveTutorialIslandGroup)

private:
    void FindPlayer();
    void FlyTo(const std::string& playerId);
    void TakeOff(std::function<void()> depart);

    engine::Ref<SelectableButton> _findPlayerButton;
    engine::Ref<SelectableButton> _exploreButton;
    EntityRef<Artifact> _portArtifact;
};
}
