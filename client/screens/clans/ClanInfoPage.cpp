/*
 * Fills the page of the player's own tribe and starts the changes that can be made there: name,
 * emblem, notice, introduction and gifts to the fund. UpdateData is the centre; it runs when the
 * page is enabled and on each ClanInfoUpdated, and works out the permission before anything that
 * depends on it. Emblem, fund and land arrive by callback, so those handlers hold a Ref to the
 * page and test it. Deadlines are compared with the server's time, and a routine reads the tribe
 * anew after the nearest one, so that what has expired disappears.
 */
#include "clans/ClanInfoPage.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "buildings/drawing/DrawPixelGroup.h"
#include "clans/ClanBulletinBoard.h"
#include "clans/ClanSystem.h"
#include "clans/EmblemAtlas.h"
#include "clans/EmblemTexture.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Pictures.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "estates/EstateGroup.h"
#include "estates/EstateSystem.h"
#include "items/InventorySystem.h"
#include "items/NumberInputPopup.h"
#include "items/WalletExtension.h"
#include "messages/buildings/Cost.h"
#include "messages/social/Clan.h"
#include "net/Connections.h"
#include "render/materials/ColorTable.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/labels/Countdown.h"
#include "uikit/popups/TextInputPopup.h"

using engine::Concat;
using engine::ui::EventListener;
using L10N::T;
using Logic::Clan::Clan;
using Logic::Item::Inventory;
using Shared::Economy::Currency;

REFLECT_COMPONENT(ClanInfoPage, ClanMenuPage,
                  FIELDS(_emblemSprite, _noEmblem, _emblemEditableMark, _emblemWarningLabel, _nameLabel,
                         _nameWarningLabel, _lvLabel, _numberLabel, _regionLabel, _textClanFund, _donateButton,
                         _noticeBulletinBoard, _introBulletinBoard),
                  CALLS())

namespace {
std::string Duration(double seconds, int units = 2) {
    return L10N::TimedeltaFormatter::FormatTimedelta(seconds, units, "sec");
}
}

void ClanInfoPage::OnCreate() {
    // The click belongs to the parent of the mark and not to the mark, which may be hidden;
    // OnEditEmblem therefore tests the right itself.
    EventListener::Get(*_emblemEditableMark->Parent()).Clicked.Add(*this, [this](auto*) { OnEditEmblem(); });
    EventListener::Get(_nameLabel->Object()).Clicked.Add(*this, [this](auto*) { ClanRenamingButton_Clicked(); });
    EventListener::Get(_regionLabel->Object()).Clicked.Add(*this, [this](auto*) { OnClickRegionLabel(); });
    _donateButton->Clicked.Add(*this, &ClanInfoPage::OnClickDonateButton);
    // A notice may have several lines, an introduction only one.
    _noticeBulletinBoard->Init(T::_("공지사항을 입력하세요."), Clan::MaxClanNoticeLength, true);
    _introBulletinBoard->Init(T::_("부족 소개글을 입력하세요."), Clan::MaxClanIntroLength, false);
    // Makes the answer handler for one board. It copies the text that was sent, so Keep shows that
    // and not what has been typed since. On failure it does nothing, which leaves the editor open
    // with the draft.
    const auto endEditing = [](ClanBulletinBoard& board, const std::string& text) {
        return [board = engine::Ref(&board), text](bool isSuccess) {
            if (board && isSuccess)
                board->Keep(text);
        };
    };
    // Captures endEditing by copy, because that local is gone when the signal comes.
    _noticeBulletinBoard->Submitted.Add(*this, [=, this](const std::string& text) {
        ClanSystem::SetClanNotice(text, endEditing(*_noticeBulletinBoard, text));
    });
    _introBulletinBoard->Submitted.Add(*this, [=, this](const std::string& text) {
        ClanSystem::SetClanIntro(text, endEditing(*_introBulletinBoard, text));
    });
}

void ClanInfoPage::OnEnable() {
    ClanSystem::Instance().ClanInfoUpdated.Add(*this, &ClanInfoPage::UpdateData);
    // Emblem and fund arrive later than the rest; they are cleared so that old values do not stand
    // there in the meantime.
    SetEmblem(EmblemAtlas::NoEmblem);
    _textClanFund->SetText("");
    UpdateData();
}

void ClanInfoPage::OnDisable() {
    // The page may be disabled after the system has gone, and then there is nothing to unsubscribe
    // from.
    if (ClanSystem::HasInstance())
        ClanSystem::Instance().ClanInfoUpdated.Remove(*this);
}

bool ClanInfoPage::Back() {
    // Ends one editor per call: if the introduction was being edited, && stops there and the
    // notice has its turn at the next call.
    return _introBulletinBoard->Back() && _noticeBulletinBoard->Back();
}

std::optional<UnsavedWork> ClanInfoPage::Unsaved() {
    // Reports one board at a time; a changed notice comes up only when the introduction has
    // nothing unsaved.
    auto work = _introBulletinBoard->Unsaved();
    return work ? work : _noticeBulletinBoard->Unsaved();
}

void ClanInfoPage::UpdateData() {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    if (!clan)
        return;
    // Without a role there is no permission. This has to precede SetInfos, SetEditable and
    // SetEmblem, which all depend on it.
    const Messages::MemberRole* role = ClanSystem::GetPlayerRole(*clan);
    _hasEditPermission = role && MemberRoleExtension::HasPermission(*role, Shared::Clan::Permissions::EditClanInfo);

    const double now = Times::ServerTime();
    // Finds the nearest deadline still ahead. With now at 100 and deadlines at 90 and 160, next
    // becomes 160 and the wait is 61 seconds; the extra second puts the refresh past the deadline.
    // If both have passed, next keeps its maximum and the binder is stopped.
    double next = std::numeric_limits<double>::max();
    for (const double deadline : {clan->RenameableUntil, clan->EmblemChangeableUntil})
        if (deadline > now)
            next = std::min(next, deadline);
    if (next < std::numeric_limits<double>::max())
        _binder.Start(ClanSystem::Instance(), CoRefreshPlayerClan(static_cast<float>(next - now + 1)));
    else
        _binder.Stop();

    if (std::exchange(_clanId, clan->Id) != clan->Id) {  // what he wrote for his last tribe is not for this one
        _introBulletinBoard->SetEditMode(false);
        _noticeBulletinBoard->SetEditMode(false);
    }
    SetInfos();
    // SetText changes what is shown and not the value of an open editor, so a draft survives an
    // update of the same tribe. SetEditable does end the editing if the permission has been lost.
    _introBulletinBoard->SetText(clan->Intro);
    _introBulletinBoard->SetEditable(_hasEditPermission);
    _noticeBulletinBoard->SetText(clan->Notice);
    _noticeBulletinBoard->SetEditable(_hasEditPermission);
    // The handler compares no tribe, only whether the page still exists; SetEmblem then reads the
    // current tribe for the deadline.
    ClanSystem::GetEmblem(clan->Id, [self = engine::Ref(this)](const Point2& cell) {
        if (self)
            self->SetEmblem(cell);
    });
    ClanSystem::GetClanFund([self = engine::Ref(this)](const Messages::Costs& costs) {
        if (self)
            self->SetClanCosts(costs);
    });
}

engine::Routine ClanInfoPage::CoRefreshPlayerClan(float seconds) {
    // Touches no member of the page after the wait. The refreshed tribe comes back through
    // ClanInfoUpdated, and UpdateData then plans for the next deadline.
    co_await engine::Seconds(seconds);
    ClanSystem::RefreshPlayerClan();
}

void ClanInfoPage::SetInfos() {
    // Relies on UpdateData having tested for a tribe; the pointer is not tested again.
    const Clan& clan = *ClanSystem::Instance().PlayerClan();
    const bool canRename = clan.RenameableUntil > Times::ServerTime() && _hasEditPermission;
    _lvLabel->SetText(T::Format("[icon=icon_align_lv] {0}", clan.Level));
    _numberLabel->SetText(
        T::Format("[icon=icon_person_big] <em>{0}</em> [FFFFFF7F]/[-] {1}", clan.MemberCount(), clan.Capacity));
    _nameLabel->SetText(canRename ? T::Format("<em>{0}</em> [icon=icon_chat_edit]", clan.Name)
                                  : T::Format("<em>{0}</em>", clan.Name));
    ShowDeadline(*_nameWarningLabel, canRename, clan.RenameableUntil, 2);

    // Used now and again in the callback, so it keeps its own copy of the region's name instead of
    // a reference into the tribe. The captured this is only used there after self has been tested.
    const auto showRegion = [this, mainland = clan.Mainland] {
        const std::string region = Concat("[icon=icon_social_location] ", mainland);
        _regionLabel->SetText(_canClickRegionLabel ? Concat(region, " [icon=img_market_arrowright]") : region);
    };
    // Taken back at each update, so the arrow shows only once the licenses have confirmed land,
    // and goes away if the land is lost.
    _canClickRegionLabel = false;
    showRegion();
    EstateSystem::GetEstateLicenses([self = engine::Ref(this), showRegion](const Messages::EstateLicenses& licenses) {
        if (!self || !licenses.ClanEstate)
            return;
        self->_canClickRegionLabel = true;
        showRegion();
    });
}

void ClanInfoPage::ShowDeadline(engine::ui::Label& label, bool isShown, double deadline, int units) const {
    if (!isShown)
        return label.SetText("");
    // The text is made from the time left on each call, with units limiting how finely that time
    // is written.
    Countdown::Until(deadline, [units](double left) {
        std::string text = T::_("[icon=icon_make_alert]\n{0} 동안 수정 가능", Duration(left, units));
        std::ranges::replace(text, '\n', ' ');  // there is room for both on one line
        return text;
    }).ShowIn(label);
}

void ClanInfoPage::SetEmblem(const Point2& cell) {
    // A negative coordinate stands for no emblem.
    const bool hasEmblem = cell.x >= 0 && cell.y >= 0;
    EmblemTexture::Set(_emblemSprite, cell, _noEmblem);
    const auto& clan = ClanSystem::Instance().PlayerClan();
    const double until = clan ? clan->EmblemChangeableUntil : 0;
    // With the permission, a first emblem can be set at any time, but a present one only until its
    // deadline. Without a tribe the deadline is 0, which has long passed.
    _isEditableEmblem = _hasEditPermission && (!hasEmblem || until > Times::ServerTime());
    _emblemEditableMark->SetActive(_isEditableEmblem);
    // A first emblem has no deadline to warn of, so the countdown needs both the right and an
    // emblem.
    ShowDeadline(*_emblemWarningLabel, _isEditableEmblem && hasEmblem, until, 1);
}

// It begins with the present one, and stays as it is once it has been sent and its time is over.
void ClanInfoPage::OnEditEmblem() {
    constexpr Point2 Size{EmblemAtlas::EmblemSize, EmblemAtlas::EmblemSize};
    auto* editor = UIManager::FindScript<DrawPixelGroup>();
    const auto& clan = ClanSystem::Instance().PlayerClan();
    // Clicks arrive whether or not the emblem may be changed, so a click without the right ends
    // here.
    if (!_isEditableEmblem || !editor || !clan)
        return;
    const std::string warning(T::_("부족 문양은 한번 정하면 바꿀 수 없습니다."));
    // The id is copied as the editor opens, so the fetch after saving does not depend on what
    // PlayerClan holds by then.
    const auto save = [self = engine::Ref(this), id = clan->Id, warning](const DrawPixelGroup::Frames& frames) {
        // Only the first frame becomes the emblem; front needs at least one to be there.
        const auto& picture = frames.front();
        const std::string question = Concat("[size=32]", T::_("수정하시겠습니까?"),
                                            "[/size]\n[size=25]<alert>[icon=icon_make_alert]", warning, "</alert>");
        // The handler keeps its own copy of picture, because the frames are only lent to save
        // while it runs.
        UIManager::MessageBox()->Show(question, [self, id, picture](bool isSure) {
            if (!isSure)
                return;
            const std::string png = engine::WritePng(*picture);
            // The emblem's cell is asked for only in the handler of the sending, since before that
            // it would still be the old one.
            ClanSystem::SetClanEmblem({png.begin(), png.end()}, [self, id] {
                ClanSystem::GetEmblem(
                    id,
                    [self](const Point2& cell) {
                        if (self)
                            self->SetEmblem(cell);
                    },
                    true);
            });
            // Looked up again because the answer comes later, when the editor may be gone. It is
            // closed right after the sending and does not wait for the handler above.
            if (auto* screen = UIManager::FindScript<DrawPixelGroup>())
                screen->ForceClose();
        });
    };
    editor->Open(
        {.Size = Size,
         .Colors = ColorTableLoader::GetAll("color_board_L05.raw"),
         .ExitWarning = std::string(T::_("정말 그리기를 종료하시겠습니까?\n저장되지 않은 부족 문양은 사라집니다.")),
         .IsOnDark = true},
        save);
    editor->SetWarningText(Concat("<alert>[icon=icon_make_alert]", warning, "</alert>"));
    // The present emblem reaches the canvas after the editor has opened. Without an emblem or an
    // atlas, the canvas stays as Open made it.
    ClanSystem::GetEmblem(clan->Id, [editor = engine::Ref(editor)](const Point2& cell) {
        const EmblemAtlas* atlas = ClanSystem::EmblemAtlas();
        if (editor && atlas && cell.x >= 0 && cell.y >= 0)
            editor->SetTexture(*atlas->Texture(), atlas->GetUvRect(cell));
    });
}

void ClanInfoPage::SetClanCosts(const Messages::Costs& costs) {
    _textClanFund->SetText(
        Inventory::CurrencyFormat(costs._Costs.Get(Currency::TStone), Inventory::ClanFundIcon, 1.2f));
}

// His tribe's land.
void ClanInfoPage::OnClickRegionLabel() {
    // Before the licenses have confirmed land the window is not even looked up, and the click does
    // nothing.
    auto* estates = _canClickRegionLabel ? UIManager::FindScript<EstateGroup>() : nullptr;
    if (estates)
        estates->Open(EstateGroup::Menu::Clan);
}

void ClanInfoPage::OnClickDonateButton() {
    constexpr std::int64_t Most = 99'999'999;
    UIManager::Popup()->Tooltip<NumberInputPopup>()->Show(
        0, Currency::TStone, T::_("기부할 금액 입력"),
        [self = engine::Ref(this)](std::int64_t amount) {
            if (self)
                self->DonateToClanFund(amount);
        },
        Most);
}

void ClanInfoPage::DonateToClanFund(std::int64_t amount) {
    // Zero or less is dropped without a message. A balance equal to the amount is enough: with 500
    // one can give 500, but not 501.
    if (amount <= 0)
        return;
    if (WalletExtension::GetBalance(InventorySystem::Wallet(), Currency::TStone) < amount)
        return UIManager::SystemMsg(T::_("돈이 없습니다."), 3);
    // The answer carries the fund itself, so the label is set from it without another request.
    Connections::Frontend()
        .Send(Messages::DonateToClanFund{{{Currency::TStone, amount}}})
        .On<Messages::Costs>(*this, &ClanInfoPage::SetClanCosts);
}

void ClanInfoPage::ClanRenamingButton_Clicked() {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    // Measured at the click and not at the last update, so a label that still looks editable opens
    // nothing once the time is over.
    const double left = clan ? clan->RenameableUntil - Times::ServerTime() : 0;
    if (left <= 0 || !_hasEditPermission)
        return;
    // The time left is written once, as the popup opens, and does not run down in it.
    const std::string comment =
        Concat(T::_("부족의 이름을 입력해주세요"), "\n[size=22]<alert>[icon=icon_make_alert] ",
               T::_("{0} 이내에 변경하지 않으면, 이대로 고정됩니다.", Duration(left)), "</alert>[/size]");
    UIManager::Popup()->Tooltip<TextInputPopup>()->Show(
        [self = engine::Ref(this)](const std::string& name) {
            if (self)
                self->SubmitClanName(name);
        },
        comment, clan->Name);
}

void ClanInfoPage::SubmitClanName(const std::string& name) {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    // The tribe is read again, as it may have changed while the popup was open. An unchanged name
    // ends here, and so does one that is empty or made only of spaces, tabs and line breaks.
    if (!clan || name == clan->Name || name.find_first_not_of(" \t\n") == std::string::npos)
        return;
    UIManager::MessageBox()->Show(T::_("부족 이름을 <em>{0}</em>{0:-으로} 변경하시겠습니까?", name),
                                  [name](bool isSure) {
                                      // The name is a copy, as the reference passed in need not
                                      // last until the answer.
                                      if (isSure)
                                          ClanSystem::RenameClan(name);
                                  });
}
