/*
 * Shows one tribe in a popup, with buttons that depend on how the player stands to it. Open hands
 * over the tribe and shows the popup, FillData writes the texts and picks the buttons, and
 * UpdateLayout makes room for as many as were picked, so it has to follow FillData. _buttonTypes
 * runs parallel to _buttons, which is how a click finds its action. The actions are passed on to
 * ClanGroup or SendReportPopup.
 */
#include "clans/ClanInfoPopup.h"

#include "clans/ClanGroup.h"
#include "clans/ClanSystem.h"
#include "clans/EmblemTexture.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "social/SendReportPopup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(ClanInfoPopup, TooltipBase,
                  FIELDS(_emblemTexture, _noEmblem, _nameLabel, _infoLabel, _introLabel, _buttonBase, _headHeight),
                  CALLS())

void ClanInfoPopup::Open(const ClanPtr& clan, bool hideJoin) {
    auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<ClanInfoPopup>() : nullptr;
    if (!popup)
        return;
    // Both are set before Show, because FillData reads them.
    popup->_clan = clan;
    popup->_hideJoin = hideJoin;
    popup->AutoPosition = false;
    popup->Show(engine::Vec2(0));
}

void ClanInfoPopup::OnAwake() {
    _buttons.SetBase(_buttonBase);
    _buttons.Init([this](SelectableButton& button) {
        button.Clicked.Add(*this, [this, &button] {
            // The index is looked up at the click, since a pooled button can stand for another
            // type after the next FillData. A negative index would become huge in the cast and
            // fail the test below.
            const auto index = static_cast<std::size_t>(_buttons.IndexOf(&button));
            if (index < _buttonTypes.size())
                DoButtonClick(_buttonTypes[index]);
        });
    });
}

void ClanInfoPopup::OnEnable() {
    TooltipBase::OnEnable();
    // News can change which buttons fit or what they say, for instance once an application is
    // waiting.
    ClanSystem::Instance().ClanInfoUpdated.Add(*this, [this] { MarkAsChanged(); });
}

void ClanInfoPopup::OnDisable() {
    if (ClanSystem::HasInstance())
        ClanSystem::Instance().ClanInfoUpdated.Remove(*this);
    TooltipBase::OnDisable();
}

bool ClanInfoPopup::IsWaiting() const {
    const auto& waiting = ClanSystem::Instance().WaitingClan();
    return waiting && waiting->Id == _clan->Id;
}

void ClanInfoPopup::FillData() {
    if (!_clan)
        return;
    // The popup is used for one tribe after another, so the last emblem is cleared before the new
    // one is asked for.
    EmblemTexture::Set(_emblemTexture, EmblemAtlas::NoEmblem, _noEmblem);
    ClanSystem::GetEmblem(_clan->Id, [self = engine::Ref(this), clan = _clan](const Point2& cell) {
        // The answer may come when another tribe is already shown; comparing the pointers keeps a
        // late emblem off it.
        if (self && self->_clan == clan)
            EmblemTexture::Set(self->_emblemTexture, cell, self->_noEmblem);
    });
    _nameLabel->SetText(_clan->Name);
    _infoLabel->SetText(
        T::Format("[icon=icon_align_lv] {0}   [icon=icon_person_big] {1} / {2}\n[icon=icon_social_location] {3}",
                  _clan->Level, _clan->MemberCount(), _clan->Capacity, _clan->Mainland));
    _introLabel->SetText(_clan->Intro.empty() ? T::_("부족 소개글이 없습니다") : std::string_view(_clan->Intro));

    // A player without a tribe gets Join, unless it is hidden, and Report. The chief of another
    // tribe gets SuggestAlly and Report, its other members only Report, and for one's own tribe
    // there are no buttons.
    const auto& own = ClanSystem::Instance().PlayerClan();
    _buttonTypes.clear();
    if (!own && !_hideJoin)
        _buttonTypes.push_back(ButtonType::Join);
    if (own && own->Id != _clan->Id && ClanSystem::IsPlayerChief())
        _buttonTypes.push_back(ButtonType::SuggestAlly);
    if (!own || own->Id != _clan->Id)
        _buttonTypes.push_back(ButtonType::Report);
    _buttons.Set(static_cast<int>(_buttonTypes.size()));
    for (int i = 0; i < _buttons.Count(); ++i) {
        const ButtonType type = _buttonTypes[static_cast<std::size_t>(i)];
        _buttons[i]->SetStyle(type == ButtonType::Join ? PresetButton::Style::Solid : PresetButton::Style::Border);
        _buttons[i]->SetText(TextOf(type));
    }
}

std::string ClanInfoPopup::TextOf(ButtonType type) const {
    // The button stays while the application is waiting and only its text changes; DoButtonClick
    // then answers with a message.
    if (type == ButtonType::Join)
        return std::string(IsWaiting() ? T::_("가입 대기") : T::_("가입 신청"));
    if (type == ButtonType::SuggestAlly)
        return std::string(T::_("동맹 맺기"));
    return engine::Concat("<alert>[icon=alarm_private] ", T::_("신고"), "</alert>");
}

void ClanInfoPopup::UpdateLayout() {
    // Counted once between buttons and twice in height, above and below the row. For buttons of
    // 100 by 40, width is 112 and height 64. Two of them stand at -56 and 56; with a head of 300
    // the total is 364, and they sit at (64 - 364) / 2 = -150, the middle of the lowest 64 units
    // measured from the centre.
    constexpr int Gap = 12;
    const int width = _buttonBase->Widget()->Width() + Gap;
    const int height = _buttonBase->Widget()->Height() + 2 * Gap;
    const int total = _headHeight + (_buttons.Count() > 0 ? height : 0);
    Widget().SetHeight(total);
    const float left = -static_cast<float>(width * (_buttons.Count() - 1)) / 2;
    for (int i = 0; i < _buttons.Count(); ++i)
        _buttons[i]->Object().Place().SetLocalPosition(
            {left + static_cast<float>(i * width), static_cast<float>(height - total) / 2, 0});
}

void ClanInfoPopup::DoButtonClick(ButtonType type) {
    // Keeps the tribe for the calls after Hide, whatever becomes of _clan.
    const ClanPtr clan = _clan;
    if (type == ButtonType::Report) {
        Hide();
        return SendReportPopup::OpenForClan(*clan);
    }
    auto* window = UIManager::FindScript<ClanGroup>();
    // Tested before Hide, so the popup stays open beside the message.
    if (type == ButtonType::Join && IsWaiting())
        return UIManager::SystemMsg(T::_("가입 대기 중입니다."), 3);
    // Hidden before the window is tested, so the popup goes away even when there is no ClanGroup
    // to act.
    Hide();
    if (!window)
        return;
    if (type == ButtonType::SuggestAlly)
        window->SuggestAlly(clan->Id);
    else
        window->JoinClan(clan);
}
}
