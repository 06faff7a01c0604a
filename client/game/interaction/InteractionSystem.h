#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "core/Observable.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "gamedata/InteractionVerbs.h"
#include "interaction/InteractionMenu.h"
#include "messages/world/Touch.h"

namespace Messages {
struct SearchedWarpholes;
}
class InteractionObject;
class VehicleBase;

// What a touched thing offers, and the verb that the player picks. The game server says which verbs there are; what a
// verb does is up to the feature that registers a handler for it:
//
//   InteractionSystem::Instance().AddInteractionHandler(Interaction::Wash, [](const InteractionObject& target) {...});
//
// Each feature registers its own verbs: a window those that open it, a system those that need it, and all others stand
// in the feature's folder and are registered by themselves:
//
//   const InteractionSystem::Verbs petVerbs([](InteractionSystem& interactions) { ... });
class InteractionSystem : public GameSystem<InteractionSystem> {
public:
    struct Verbs {
        explicit Verbs(void (*add)(InteractionSystem&));  // called whenever the system is made
    };

    using Interaction = InteractionData::Interaction;
    using Handler = std::function<void(const InteractionObject&)>;
    using Actions = std::vector<InteractionMenuData>;
    using Objects = std::vector<engine::SceneObject*>;
    using ObjectFilter = engine::SceneObject* (*)(engine::SceneObject&);

    static constexpr float MaxTargetDistance = 2000;  // farther away, a target is lost
    static constexpr float CheckDistanceProp = 800;

    // Reasons why the player can't choose anything at present.
    enum IgnoreInteractionFlags { HoveringAirBalloon = 1 };

    engine::Signal<const InteractionObject&, bool&> PreTouchTarget;              // set the flag to take the tap over
    engine::Signal<InteractionMenuList&, const InteractionObject&> PostTouched;  // time to add verbs of one's own
    engine::Signal<const InteractionObject*> InteractionTargetSelected;          // null for none
    engine::Signal<const std::string&> OnTouchItemSucceed;  // of what kind the thing is that told its verbs
    engine::Signal<Interaction> Executed;                   // just before its handler runs

    std::shared_ptr<InteractionObject> Target;  // null while the player does nothing with anything
    std::shared_ptr<InteractionObject> LastInteractionTarget;
    Messages::Touched LastTouched;
    InteractionMenuList& MenuList() { return _menuList; }
    const InteractionMenuData& CurrentMenu() const { return _currentMenu; }  // for handlers: the chosen entry

    void SetInteractionTarget(std::shared_ptr<InteractionObject> chosen);
    void VehicleTouched(VehicleBase& vehicle);
    void SendTouchMsg();  // asks again what the target offers
    void RefreshInteractionMenu();
    void ShowClientMenuList(engine::SceneObject* object);  // filled by the caller; null for the player himself
    void SelectInteractionMenu(const InteractionMenuData& entry);
    void DoNoneTargetAction(const InteractionMenuData& entry);
    void ToggleIgnoreInteraction(IgnoreInteractionFlags flag, bool isOn);

    // What a verb does once the player is near enough; it takes the place of the one before.
    void AddInteractionHandler(Interaction verb, Handler handler) { _handlers[verb] = std::move(handler); }

    Utils::Observable<double> WarpholeSearchedAt;  // server time
    void SearchWarpholes(std::function<void(const Messages::SearchedWarpholes&)> onSuccess);

    // What can be done where the player stands, without a target.
    void RegisterContextActionFinder(std::function<void(Actions&)> finder) { _finders.push_back(std::move(finder)); }
    Actions GetContextActionList() const;

    // Things around the player that he can touch, each once. A filter answers what an object belongs to, or null.
    static void SearchMovableObjects(Objects& found);
    static void SearchPropObjects(Objects& found);
    static void SearchCombatTargetObjects(Objects& found);
    static void GetNearObjects(const engine::Vec3& position, std::uint32_t layers, float distance, ObjectFilter filter,
                               Objects& found);
    static engine::SceneObject* MovableInteractionObjectFilter(engine::SceneObject& object);
    static engine::SceneObject* PropInteractionObjectFilter(engine::SceneObject& object);
    static engine::SceneObject* CombatTargetObjectFilter(engine::SceneObject& object);

    void OnCreate() override;
    void OnFrame() override;

private:
    bool Choose(const std::shared_ptr<InteractionObject>& target);
    static void DefaultContextActionFinder(Actions& actions);
    void AskForLastSearch();
    void TouchedReceived(const Messages::Touched& message);
    float TouchedValidTime(const Messages::Touched& message) const;
    void DoInteraction(const InteractionMenuData& entry, std::shared_ptr<InteractionObject> target);
    void Execute(const InteractionMenuData& entry, const InteractionObject& target);

    InteractionMenuList _menuList;
    InteractionMenuData _currentMenu;
    std::map<Interaction, Handler> _handlers;
    std::vector<std::function<void(Actions&)>> _finders{DefaultContextActionFinder};
    int _ignoreInteraction = 0;
    bool _targetChanged = false;  // its first answer has not come
    float _touchedValidTime = 0;  // the menu is out of date then; 0 for never
};
