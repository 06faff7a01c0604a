#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "messages/progression/ClanResearch.h"

class InteractionMenuList;
class InteractionObject;

namespace Logic {

// What the player's tribe finds out in its laboratories. Who touches one sees what it can research.
class ResearchSystem : public GameSystem<ResearchSystem> {
public:
    using OnList = std::function<void(const Messages::ClanResearchList&)>;

    ResearchSystem();
    ~ResearchSystem() override;

    // What is being researched or cools down. The list may be up to a minute old; with `lazeSync`, of any age.
    static void GetClanResearchList(OnList result, bool lazeSync);
    static void StartResearch(const std::string& laboratoryId, const Point2& tile, const std::string& researchId);

    void OnCreate() override;

private:
    struct Offers;

    void OnPostTouched(InteractionMenuList& menuList, const InteractionObject& target);
    void AddMenus(const std::string& laboratoryId, const std::vector<std::string>& researchIds);
    void ShowProgress(const std::string& laboratoryId, const Messages::ClanResearchList& list);

    const std::unique_ptr<Offers> _availableResearchs;  // by laboratory
    Messages::ClanResearchList _clanResearchList;
    float _clanResearchCachedUntil = 0;  // game time; 0 when there is none
    bool _isWaitClanResearchList = false;
    std::vector<OnList> _clanResearchListResult;  // who waits for it
};
}
