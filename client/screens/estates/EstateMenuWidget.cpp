/*
 * Shows what can be done with an estate as rows of a pooled list. A load runs in three steps:
 * MenuLoadBegin notes the owner type and whether the paid time is nearly over, AddMenu fills a row
 * for an entry, and MenuLoadEnd hands the rows to the scroll view. AddMenu reads what
 * MenuLoadBegin has stored, so the order must be kept.
 */
#include "estates/EstateMenuWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/Connections.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;

REFLECT_COMPONENT(EstateMenuWidget, engine::Component,
                  FIELDS(_titleLabel, _confirmButton, _scrollView, _menuBase, _disableTitle, _estateWarningWidget,
                         _estateWarningText),
                  CALLS())
REFLECT_COMPONENT(EstateMenuItem, SelectableWidget, FIELDS(_iconSprite, _textLabel), CALLS())

namespace {
struct Entry {
    std::string_view Icon;
    std::string_view Text;
    std::string_view ClanText;
};

// Indexed by the value of Menu, so the rows must stand in the order of its enumerators. They hold
// untranslated texts; ToString translates them when asked.
constexpr Entry Entries[] = {
    {"act_history", T::N_("이력보기"), T::N_("이력보기")},
    {"action_extend_estate", T::N_("사유지 확장/축소"), T::N_("부족 영토 확장/축소")},
    {"action_manage_estate", T::N_("권한 조정"), T::N_("권한 조정")},
    {"act_cancel", T::N_("사유지 권한 포기"), T::N_("부족 영토 권한 포기")},
    {"act_renewal_home", T::N_("사유지 기간 연장"), T::N_("부족 영토 기간 연장")},
    {"act_send_clanestate", {}, T::N_("부족 정보")},
};
}

std::string_view EstateMenuWidget::ToString(OwnerType type, Menu menu) {
    const Entry& entry = Entries[static_cast<int>(menu)];
    const std::string_view text = type == OwnerType::Player       ? entry.Text
                                  : type == OwnerType::ClanEstate ? entry.ClanText
                                                                  : std::string_view();
    // ClanInfo has no text for a player, and owner types other than the two above have none at
    // all. Such an empty text goes back without a lookup.
    return text.empty() ? text : T::_(text);
}

std::string_view EstateMenuWidget::ToIcon(Menu menu) {
    return Entries[static_cast<int>(menu)].Icon;
}

void EstateMenuItem::Set(std::string_view icon, std::string_view text) {
    _iconSprite->SetSpriteName(icon);
    _textLabel->SetText(text);
}

void EstateMenuWidget::Init() {
    if (_isInit)
        return;
    _isInit = true;
    _menuList.SetBaseObject(_menuBase);
    _menuList.SetUseBase(true);
    _menuList.Init();
}

void EstateMenuWidget::SetTitle(std::string_view title) {
    _titleLabel->SetText(title);
}

void EstateMenuWidget::SetButtonText(std::string_view text, std::function<void()> onClick) {
    _confirmButton->SetText(text);
    _confirmButton->Clicked.Set(std::move(onClick));
}

void EstateMenuWidget::MenuLoadBegin(OwnerType type, const Messages::EstateLicense& license) {
    constexpr double Day = 86400;
    Init();
    _type = type;
    // Without a deposit this is 0 minus the present time, hence negative, and no warning appears.
    // With 3600 seconds left the estate counts as expiring, with 90000 it does not, nor once the
    // time has run out.
    const double left = license.DepositRunsOutAt.value_or(0) - Connections::Frontend().GetPredictedServerTime();
    _isExpiring = left > 0 && left < Day;
    _menuList.BeginLoad();
}

void EstateMenuWidget::AddMenu(Menu menu, std::function<void()> onClick) {
    EstateMenuItem& item = *_menuList.GetNext();
    item.Set(ToIcon(menu), ToString(_type, menu));
    item.SetSuppressed(!onClick);
    // The warning tells the player to extend, so it is dropped if that very entry is disabled.
    // This and SetSuppressed must come before the message below takes the place of an empty
    // onClick, which could not be told from a real action afterwards.
    _isExpiring = _isExpiring && (menu != Menu::Extend || onClick);
    if (!onClick)
        onClick = [] { UIManager::SystemMsg(T::_("부족장만 할 수 있습니다."), 3); };
    item.Clicked.Set(std::move(onClick));
}

void EstateMenuWidget::MenuLoadEnd() {
    _menuList.EndLoad();
    auto& widgets = _scrollView->Widgets;
    widgets.clear();
    bool hasDisabled = false;
    for (EstateMenuItem* item : _menuList) {
        // The exchange lets the title in once, before the first disabled row. An enabled row added
        // after a disabled one would end up below the title, so callers add the disabled ones
        // last.
        if (item->Suppressed() && !std::exchange(hasDisabled, true))
            widgets.emplace_back(_disableTitle);
        widgets.emplace_back(item->Widget());
    }
    _disableTitle->Object().SetActive(hasDisabled);

    _estateWarningWidget->Object().SetActive(_isExpiring);
    if (_isExpiring) {
        const std::string_view extend = ToString(_type, Menu::Extend);
        _estateWarningText->SetText(_type == OwnerType::Player
                                        ? T::_("사유지가 곧 만료됩니다!\n[{0}]으로 보호하세요!", extend)
                                        : T::_("부족 영토가 곧 만료됩니다!\n[{0}]으로 보호하세요!", extend));
        widgets.emplace_back(_estateWarningWidget);
    }
    _scrollView->ResetPosition();
    // The warning is the last widget: five rows and the warning make six, so the view moves to
    // index 5. This follows ResetPosition, which would otherwise undo it.
    if (_isExpiring)
        _scrollView->MoveToEnd(static_cast<int>(widgets.size()) - 1, false);
}
