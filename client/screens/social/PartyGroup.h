/*
 * Declares a screen that lists the party through a scroll view, with shared member pointers as its
 * items and PartyPlayerInfoWidget as its cells. Such a cell takes a member, or null for a free
 * place, and a flag for handing over the lead. Kick and Elect name their target by entity id,
 * which is also what the cell's signals carry.
 */
#pragma once

#include <memory>

#include "ui/UIBase.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace Logic::Party {
class Member;
}
namespace engine::ui {
class Label;
}
class SelectableButton;

namespace UI {

class PartyPlayerInfoWidget;

// The player's party: who is in it, and what its leader can do.
class PartyGroup : public UIBase {
public:
    static constexpr int MaxPartyCount = 5;

    std::string_view UriAttribute() const override { return "Party"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PartyGroup)

protected:
    bool TryOpen() override;
    void OnScreenResized() override;

private:
    using MemberPtr = std::shared_ptr<Logic::Party::Member>;

    void Refresh();
    void ShowPlaces();
    void OnInvited();
    void InviteParty();
    void Leave();
    void Kick(const std::string& entityId);
    void Elect(const std::string& entityId);

    engine::Ref<engine::ui::Label> _partyName;
    engine::Ref<engine::ui::Label> _partyCount;
    engine::Ref<engine::ui::Label> _noPartyLabel;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<SelectableButton> _makeParty;
    engine::Ref<SelectableButton> _acceptParty;
    engine::Ref<SelectableButton> _rejectParty;
    engine::Ref<SelectableButton> _leaveParty;
    engine::Ref<SelectableButton> _electLeader;  // while it is selected, the places offer it
    engine::Ref<SelectableButton> _inviteParty;
    // A plain pointer that starts as null, unlike the Ref fields above, so it must be set before
    // anything goes through it.
    KInfiniteScrollView::View<MemberPtr, PartyPlayerInfoWidget>* _view = nullptr;
    bool _electsLeader = false;
};
}
