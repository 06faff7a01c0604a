#pragma once

#include <string>

#include "engine/objects/Component.h"

// A place in a scene that notices players who walk into it or out of it: by default only the one who plays here, and
// once for each direction.
class PlayerTriggerBase : public engine::Component {
public:
    bool Activated = true;

    bool IsEnabled(bool isEnter) const { return Activated && !(_onlyOnce && (isEnter ? _isEntered : _isExited)); }

    void OnContactBegin(engine::Collider& other) override;
    void OnContactEnd(engine::Collider& other) override;

    REFLECTED_COMPONENT(PlayerTriggerBase)

protected:
    virtual void DoTriggerEnter(engine::Collider& other) = 0;
    virtual void DoTriggerExit(engine::Collider&) {}

private:
    bool CanBeTriggered(const engine::Collider& other, bool isEnter) const;

    bool _localPlayerOnly = true;
    bool _onlyOnce = true;
    bool _isEntered = false;
    bool _isExited = false;
};

// For scenes that others make: begins flows of the guide.
class PlayerTriggerGuide : public PlayerTriggerBase {
public:
    REFLECTED_COMPONENT(PlayerTriggerGuide)

protected:
    void DoTriggerEnter(engine::Collider&) override;
    void DoTriggerExit(engine::Collider&) override;

private:
    std::string _flowNameEntered;
    std::string _flowNameExited;
};

// For scenes that others make: whoever comes here has done what the list asks for.
class PlayerTriggerToDo : public PlayerTriggerBase {
public:
    REFLECTED_COMPONENT(PlayerTriggerToDo)

protected:
    void DoTriggerEnter(engine::Collider&) override;

private:
    std::string _todoName;
};

// From now on the player returns to here.
class PlayerTriggerMakeCheckPoint : public PlayerTriggerBase {
public:
    REFLECTED_COMPONENT(PlayerTriggerMakeCheckPoint)

protected:
    void DoTriggerEnter(engine::Collider& other) override;
};

// Calls an operation of something else in the scene.
class PlayerTriggerCustomCommand : public PlayerTriggerBase {
public:
    REFLECTED_COMPONENT(PlayerTriggerCustomCommand)

protected:
    void DoTriggerEnter(engine::Collider&) override;

private:
    std::string _objectName;
    std::string _methodName;
};
