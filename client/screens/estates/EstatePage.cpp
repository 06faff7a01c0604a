/*
 * Fills the page of one estate: with a licence it shows the details and the menu, without one a
 * comment and a button to declare land. Show stores type, licence and largest size, and the menu's
 * actions read them when they are clicked. Licences changed by the rights manager or by an
 * extension are passed to the EstateGroup above, not written into this page.
 */
#include "estates/EstatePage.h"

#include "clans/ClanGroup.h"
#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "estates/AccessRightsManageGroup.h"
#include "estates/EstateGridGroup.h"
#include "estates/EstateGroup.h"
#include "estates/EstateInfo.h"
#include "estates/EstateInfoWidget.h"
#include "estates/EstateLicenseExtension.h"
#include "estates/EstateMenuWidget.h"
#include "estates/EstateSystem.h"
#include "player/PlayerBehavior.h"
#include "social/TimelineLogGroup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Menu = EstateMenuWidget::Menu;

REFLECT_COMPONENT(EstatePage, engine::Component,
                  FIELDS(_emptyPage, _emptyIcon, _commentLabel, _declareButton, _estatePage, _infoWidget, _menuWidget),
                  CALLS())

void EstatePage::OnCreate() {
    // Type and size are read at the click, so this one subscription serves whatever Show has set
    // last.
    _declareButton->Clicked.Add(*this, [this] {
        if (auto* editor = UIManager::FindScript<EstateGridGroup>())
            editor->Open(_type, _largestSize);
    });
}

EstateGroup* EstatePage::Parent() const {
    return Object().GetInParent<EstateGroup>();
}

engine::SceneObject* EstatePage::DelcarePrivateEstateButton() const {
    return &_declareButton->Object();
}

void EstatePage::Hide() {
    Object().SetActive(false);
}

void EstatePage::Show(OwnerType type, const std::optional<Messages::EstateLicense>& info, int largestSize) {
    _type = type;
    // Must be stored before ShowMenu runs, which dereferences _license without a check.
    _license = info;
    _largestSize = largestSize;
    Object().SetActive(true);
    _estatePage->SetActive(info.has_value());
    _emptyPage->SetActive(!info);
    if (info) {
        _infoWidget->Set(*info, largestSize);
        return ShowMenu();
    }
    const bool isClan = type == OwnerType::ClanEstate;
    _emptyIcon->SetSpriteName(isClan ? "icon_clan_createclan" : "estate_private_s");
    _commentLabel->SetText(isClan
                               ? T::_("부족의 영토가 아직 없습니다.\n땅을 선언하면 부족이 함께 짓고 지킬 수 있습니다.")
                               : T::_("내 사유지가 아직 없습니다.\n땅을 선언하면 내가 지은 것과 둔 것을 아무도 "
                                      "가져가지 못합니다."));
    _declareButton->SetText(isClan ? T::_("부족 영토 선언") : T::_("사유지 선언"));
}

bool EstatePage::CanManageClanEstate() const {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    // Needs a licence, which ShowMenu's caller has made sure of. Only role 0 passes; a player of
    // another role, or without a clan, gets the disabled rows.
    return _license->AccessRights && _license->AccessRights->ForClanMembers && player && !player->Clan.ClanId.empty() &&
           player->Clan.RoleId == 0;
}

void EstatePage::ShowMenu() {
    // Makes a callback out of a member function. The inner lambda copies action, since the
    // parameter is gone by the time of the click.
    const auto call = [this](void (EstatePage::*action)()) { return [this, action] { (this->*action)(); }; };
    const bool isClan = _type == OwnerType::ClanEstate;
    _menuWidget->SetTitle(isClan ? T::_("부족 메뉴") : T::_("사유지 메뉴"));
    _menuWidget->SetButtonText(isClan ? T::_("부족 영토로 귀환") : T::_("사유지로 귀환"), [isClan] {
        // The clan is looked up at the click, as the player may have left it since the menu was
        // built. Without one nothing happens and the windows stay open.
        const std::string clanId =
            isClan && ClanSystem::Instance().PlayerClan() ? ClanSystem::Instance().PlayerClan()->Id : std::string();
        if (isClan && clanId.empty())
            return;
        UIBase::CloseAllUI();
        if (isClan)
            EstateSystem::VisitEstate(OwnerType::ClanEstate, clanId, {});
        else
            EstateSystem::ReturnToEstate();
    });
    _menuWidget->MenuLoadBegin(_type, *_license);
    if (isClan)
        _menuWidget->AddMenu(Menu::ClanInfo, [] { UIManager::Open<ClanGroup>(); });
    _menuWidget->AddMenu(Menu::Timeline, [this] {
        if (auto* timeline = UIManager::FindScript<TimelineLogGroup>())
            timeline->OpenForEstate(*_license);
    });
    // Whoever sees the page may read the entries above, while these four need the right to manage.
    // They come last because MenuLoadEnd puts its title before the first disabled row.
    if (!isClan || CanManageClanEstate()) {
        _menuWidget->AddMenu(Menu::Expand, call(&EstatePage::EstateExpand));
        _menuWidget->AddMenu(Menu::Licenses, call(&EstatePage::EstateLicenses));
        _menuWidget->AddMenu(Menu::Remove, call(&EstatePage::EstateRemove));
        _menuWidget->AddMenu(Menu::Extend, call(&EstatePage::EstateExtend));
    } else {
        // An empty function is what makes AddMenu disable the row.
        for (const Menu menu : {Menu::Expand, Menu::Licenses, Menu::Remove, Menu::Extend})
            _menuWidget->AddMenu(menu, {});
    }
    _menuWidget->MenuLoadEnd();
}

void EstatePage::EstateExpand() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    // The estate is looked up by the tile the player stands on and must be the one on this page.
    // Standing on no estate or on another one, like a missing player or editor, ends in the same
    // message.
    const auto estate = player ? EstateSystem::GetEstateInfo(player->CurrentTile) : nullptr;
    auto* editor = UIManager::FindScript<EstateGridGroup>();
    if (!estate || !_license || estate->Id != _license->EstateId || !editor)
        return UIManager::SystemMsg(T::_("사유지에 있어야 합니다"), 3);
    editor->Open(estate, _largestSize);
}

void EstatePage::EstateLicenses() {
    if (auto* manager = UIManager::FindScript<AccessRightsManageGroup>())
        manager->Open(
            _type,
            [parent = engine::Ref(Parent())](const Messages::EstateLicense& license) {
                if (parent)
                    parent->OnEstateLicenseChange(license.Type, license);
            },
            {}, 0);
}

void EstatePage::EstateRemove() {
    if (!_license)
        return;
    const bool isClan = _type == OwnerType::ClanEstate;
    const auto again = isClan ? T::_("부족 영토 포기 후 다시 확장할 때 비용이 들지 않습니다.")
                              : T::_("사유지 포기 후 다시 확장할 때 비용이 들지 않습니다.");
    const auto refund = isClan ? T::_("부족 영토의 예치금은 부족 자금으로 돌려받습니다.")
                               : T::_("사유지의 예치금은 소지금으로 돌려받습니다.");
    const auto warning = T::_("[icon=icon_make_alert] 즉시 소유권을 잃게 되므로 건물을 미리 포장하는 것이 좋습니다.");
    // Giving up an estate takes two confirmations, and only the first mentions the refund. The id
    // and the second text are copied into the callbacks, so they need neither this page nor its
    // _license to last until the answer.
    UIManager::MessageBox()->Show(
        isClan ? T::_("모든 부족 영토의 권한을 포기합니다.") : T::_("모든 사유지의 권한을 포기합니다."),
        engine::Concat(again, '\n', refund, '\n', warning),
        [id = _license->EstateId, last = engine::Concat(again, '\n', warning)](bool isOk) {
            if (!isOk)
                return;
            UIManager::MessageBox()->Show(T::_("모든 건물의 소유권을 잃습니다. 정말 포기하시겠습니까?"), last,
                                          [id](bool isSure) {
                                              if (!isSure)
                                                  return;
                                              EstateSystem::RemoveEstate(id);
                                              UIBase::CloseAllUI();
                                          });
        });
}

void EstatePage::EstateExtend() {
    if (!_license)
        return;
    // The popup stays open for as long as the player likes, so page and licence are tested again
    // when he agrees. The cost is worked out then too, from the licence the page holds at that
    // moment.
    EstateGroup::ShowEstateExtendPopup(*_license, [self = engine::Ref(this)] {
        if (!self || !self->_license)
            return;
        EstateSystem::ExtendEstate(self->_license->EstateId, EstateLicenseExtension::ExtensionCost(*self->_license),
                                   [parent = engine::Ref(self->Parent())](const Messages::EstateLicense& license) {
                                       if (parent)
                                           parent->OnEstateLicenseChange(license.Type, license);
                                   });
    });
}
