/*
 * Leads a report from its reason through its text to SendReportSystem. The OpenFor functions
 * differ only in type, title and target and meet in Open, which stores these for FillData to show.
 * From there SetCurrentStep moves between the pages: a tap on a reason leads to the text, Send
 * locks it, and OnAnswer tells the result and closes the popup. A server status report has no
 * reasons and starts at the text. _draft keeps what was typed across openings, and _report tells
 * which opening an answer belongs to.
 */
#include "social/SendReportPopup.h"

#include "clans/Clan.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Utf8.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "player/PlayerInfo.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(SendReportPopup, TooltipBase,
                  FIELDS(_textTitle, _textTargetName, _selectReason, _reasonBase, _inputReport, _textReason,
                         _textCharCount, _inputText, _buttonSend, _buttonCancel),
                  CALLS())

namespace {
constexpr int CharacterLimit = 500;
// N_ only marks the texts for translation; FillData translates them with T::_ when they are shown.
constexpr std::string_view Reasons[] = {T::N_("욕설, 음란한 내용 등으로 인해 불쾌합니다"),
                                        T::N_("부정 행위의 소지가 있습니다"), T::N_("광고입니다"), T::N_("기타")};
}

void SendReportPopup::Open(ReportType type, std::string_view title, std::string entityId, std::string targetName) {
    auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<SendReportPopup>() : nullptr;
    if (!popup)
        return;
    // The draft survives only if the very same thing is reported again. This is compared before
    // the fields below are overwritten.
    if (type != popup->_reportType || entityId != popup->_entityId)
        popup->_draft.clear();
    // Raised even when the same thing is opened again, so the answer to a report sent earlier will
    // not close this opening.
    ++popup->_report;
    popup->_reportType = type;
    popup->_title = title;
    popup->_entityId = std::move(entityId);
    popup->_targetName = std::move(targetName);
    popup->AutoPosition = false;
    popup->Show(engine::Vec2(0));
}

void SendReportPopup::OpenForPlayer(const Player::PlayerInfo& player) {
    Open(ReportType::Players, T::_("플레이어 신고"), player.EntityId, player.GetNameFreq(21, "FFFFFF7F"));
}

void SendReportPopup::OpenForClan(const Logic::Clan::Clan& clan) {
    Open(ReportType::Clans, T::_("부족 신고"), clan.Id, T::_("{0} 부족", clan.Name));
}

void SendReportPopup::OpenForScribbles(const std::string& ownerName, const std::string& entityId,
                                       const std::string& name) {
    Open(ReportType::Scribbles, T::_("그림 신고"), entityId, T::_("{0}의 {1}", ownerName, name));
}

void SendReportPopup::OpenForArtifactName(const std::string& ownerName, const std::string& entityId,
                                          const std::string& name, bool clanWarehouse) {
    Open(ReportType::Nameables, clanWarehouse ? T::_("부족 창고 신고") : T::_("이름 신고"), entityId,
         T::_("{0}의 {1}", ownerName, name));
}

void SendReportPopup::OpenForServerStatus() {
    // With no entity the type alone tells this report from the others, so its draft returns when
    // it is opened twice in a row.
    Open(ReportType::ServerStatus, T::_("서버 상황 제보"), {}, {});
}

void SendReportPopup::OnAwake() {
    constexpr int Gap = 8;
    _reasonWidgets.SetBase(_reasonBase);
    _reasonWidgets.SetUseBase(true);
    _reasonWidgets.Init([this](SelectableButton& button) {
        button.Clicked.Add(*this, [this, &button] {
            // Send reads the reason back from this label, so it is stored nowhere else.
            _textReason->SetText(button.Text());
            SetCurrentStep(Step::InputReport);
        });
    });
    _reasonWidgets.Set(static_cast<int>(std::size(Reasons)));
    _reasonWidgets.Reposition({0, -1, 0}, Gap);
    _inputText->CharacterLimit = CharacterLimit;
    _inputText->ReturnInsertsLine = true;
    _inputText->Changed.Add(*this, &SendReportPopup::OnInputTextChanged);
    _buttonSend->Clicked.Add(*this, &SendReportPopup::Send);
    _buttonCancel->Clicked.Add(*this, [this] {
        // While sending, this hides the popup but does not call the report back: its answer is
        // still announced by OnAnswer.
        if (_currentStep == Step::InputReport && _reportType != ReportType::ServerStatus)
            SetCurrentStep(Step::SelectReason);  // what was typed stays
        else
            Hide();
    });
}

void SendReportPopup::FillData() {
    const bool isServer = _reportType == ReportType::ServerStatus;
    // The pool was given one button for each entry of Reasons in OnAwake, so the index fits both.
    for (int i = 0; i < _reasonWidgets.Count(); ++i)
        _reasonWidgets[i]->SetText(T::_(Reasons[i]));
    _textTitle->SetText(_title);
    _textTargetName->SetText(isServer ? T::_("게임 서버가 느리거나 끊길 때 알려 주세요.")
                                      : std::string_view(_targetName));
    _textReason->SetText("");
    _inputText->SetPlaceholder(isServer ? T::_("예시) 전투를 하거나 채집할 때 랙, 튕김 현상이 발생해요.")
                                        : T::_("신고 사유를 자세히 입력해주세요."));
    // Has to come before SetCurrentStep, which copies the input's text into _draft; the other way
    // round, the old text would overwrite the draft.
    _inputText->SetValue(_draft);
    _buttonSend->SetText(isServer ? T::_("제보") : T::_("신고"));
    SetCurrentStep(isServer ? Step::InputReport : Step::SelectReason);
}

void SendReportPopup::UpdateLayout() {}

void SendReportPopup::SetCurrentStep(Step step) {
    _currentStep = step;
    _selectReason->SetActive(step == Step::SelectReason);
    // The text page stays visible while sending, with the ring on its button.
    _inputReport->SetActive(step != Step::SelectReason);
    _buttonSend->Object().SetActive(step != Step::SelectReason);
    _buttonSend->ShowLoadingRing(step == Step::Sending);
    _buttonCancel->SetText(step == Step::SelectReason || _reportType == ReportType::ServerStatus ? T::_("취소")
                                                                                                 : T::_("뒤로"));
    // The send button depends on the step as well as on the text, so it is worked out again here.
    OnInputTextChanged();
}

void SendReportPopup::OnInputTextChanged() {
    _draft = _inputText->Value();
    int length = 0;
    // Counts characters, not bytes: "가나" takes six bytes in UTF-8 but counts as 2 of the 500.
    // TakeCharacter shortens the view until it is empty; the input itself is not changed.
    for (std::string_view text = _inputText->Value(); !text.empty(); ++length)
        engine::TakeCharacter(text);
    _textCharCount->SetText(T::Format("<em>{0}</em> / {1}", length, CharacterLimit));
    _buttonSend->SetSuppressed(_currentStep == Step::Sending || length == 0);
}

void SendReportPopup::Send() {
    const std::string text = _inputText->Value();
    // Checked here as well as by the suppressed button, so an empty text or a second click during
    // sending sends nothing.
    if (text.empty() || _currentStep == Step::Sending)
        return;
    const auto self = engine::Ref(this);
    auto& reports = SendReportSystem::Instance();
    // Set before the request, so that an answer given at once finds the popup already in this step
    // and has the last word.
    SetCurrentStep(Step::Sending);
    if (_reportType == ReportType::ServerStatus)
        return reports.SendServerStatus(text, [self, report = _report](bool isSuccess) {
            if (self)
                self->OnAnswer(report, isSuccess,
                               isSuccess ? T::_("제보해 주셔서 감사합니다.\n서버 상황 제보 외 문의(결제, 플레이 등)는 "
                                                "게임 내 고객센터 1:1 문의를 통해 접수해 주세요.")
                                         : SendReportSystem::ToText(SendReportSystem::Response::Error));
        });
    reports.SendReport(_reportType, _entityId, _textReason->Text(), text,
                       [self, report = _report](SendReportSystem::Response response) {
                           if (self)
                               self->OnAnswer(report, response == SendReportSystem::Response::Done,
                                              SendReportSystem::ToText(response));
                       });
}

void SendReportPopup::OnAnswer(int report, bool isSent, std::string_view text) {
    // The result is told even if the popup has been opened for something else since; only the
    // steps below are kept to the report that was answered.
    UIManager::SystemMsg(text, 4);
    if (report != _report)
        return;
    // After a failure the text is left alone, so opening the same report again brings it back.
    if (isSent)
        _inputText->SetValue("");
    _buttonSend->ShowLoadingRing(false);
    Hide();
}
