/*
 * Keeps the state that links the page's updates to its clicks: flags are set as data arrives and
 * read when the player presses something. The Refs are the widgets listed in the reflection of the
 * class.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "clans/ClanMenuPage.h"
#include "core/CoroutineBinder.h"
#include "core/Point2.h"

namespace Messages {
struct Costs;
}
namespace engine::ui {
class Label;
class TextureWidget;
class Widget;
}
class ClanBulletinBoard;
class SelectableButton;

// The player's tribe: its name and emblem, where it lives, what it owns and what it says of itself.
class ClanInfoPage : public ClanMenuPage {
public:
    // False when a board has ended its editing instead, which keeps the window open.
    bool Back() override;
    std::optional<UnsavedWork> Unsaved() override;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ClanInfoPage)

private:
    void UpdateData();
    // Needs a tribe.
    void SetInfos();
    void ShowDeadline(engine::ui::Label& label, bool isShown, double deadline, int units) const;
    // Also works out whether the emblem may be changed, so it is called again whenever a cell
    // arrives.
    void SetEmblem(const Point2& cell);
    void OnEditEmblem();
    void SetClanCosts(const Messages::Costs& costs);
    void ClanRenamingButton_Clicked();
    void SubmitClanName(const std::string& name);
    void OnClickRegionLabel();
    void OnClickDonateButton();
    void DonateToClanFund(std::int64_t amount);
    engine::Routine CoRefreshPlayerClan(float seconds);

    engine::Ref<engine::ui::TextureWidget> _emblemSprite;
    engine::Ref<engine::SceneObject> _noEmblem;
    engine::Ref<engine::SceneObject> _emblemEditableMark;
    engine::Ref<engine::ui::Label> _emblemWarningLabel;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _nameWarningLabel;
    engine::Ref<engine::ui::Label> _lvLabel;
    engine::Ref<engine::ui::Label> _numberLabel;
    engine::Ref<engine::ui::Label> _regionLabel;
    engine::Ref<engine::ui::Label> _textClanFund;
    engine::Ref<SelectableButton> _donateButton;
    engine::Ref<ClanBulletinBoard> _noticeBulletinBoard;
    engine::Ref<ClanBulletinBoard> _introBulletinBoard;

    // Compared at each update; another id ends the editing on both boards.
    std::string _clanId;  // that is shown
    // Set in UpdateData from the player's role, before the parts that read it.
    bool _hasEditPermission = false;
    // Narrower than the permission: a present emblem must also still be within its time.
    bool _isEditableEmblem = false;
    bool _canClickRegionLabel = false;  // the tribe has land
    CoroutineBinder _binder;            // reads the tribe anew when a deadline has passed
};
