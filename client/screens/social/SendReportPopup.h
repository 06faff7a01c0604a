#pragma once

#include <string>

#include "social/SendReportSystem.h"
#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

namespace Logic::Clan {
class Clan;
}
namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
class TextInput;
}
class SelectableButton;

// Tells the game's operators what is wrong: first why, then what happened. What was written stays until it is sent, or
// something else is reported.
class SendReportPopup : public TooltipBase {
public:
    using ReportType = SendReportSystem::ReportType;

    static void OpenForPlayer(const Player::PlayerInfo& player);
    static void OpenForClan(const Logic::Clan::Clan& clan);
    // Of a building: what was drawn on it, or how it is called.
    static void OpenForScribbles(const std::string& ownerName, const std::string& entityId, const std::string& name);
    static void OpenForArtifactName(const std::string& ownerName, const std::string& entityId, const std::string& name,
                                    bool clanWarehouse);
    static void OpenForServerStatus();  // needs no reason

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(SendReportPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    enum class Step { SelectReason, InputReport, Sending };

    static void Open(ReportType type, std::string_view title, std::string entityId, std::string targetName);
    void SetCurrentStep(Step step);
    void OnInputTextChanged();
    void Send();
    void OnAnswer(int report, bool isSent, std::string_view text);

    engine::Ref<engine::ui::Label> _textTitle;
    engine::Ref<engine::ui::Label> _textTargetName;
    engine::Ref<engine::SceneObject> _selectReason;
    engine::Ref<SelectableButton> _reasonBase;
    engine::Ref<engine::SceneObject> _inputReport;
    engine::Ref<engine::ui::Label> _textReason;
    engine::Ref<engine::ui::Label> _textCharCount;
    engine::Ref<engine::ui::TextInput> _inputText;
    engine::Ref<SelectableButton> _buttonSend;
    engine::Ref<SelectableButton> _buttonCancel;  // from the text back to the reasons

    ListObjectPool<SelectableButton> _reasonWidgets;
    Step _currentStep = Step::SelectReason;
    ReportType _reportType{};
    std::string _title;
    std::string _entityId;
    std::string _targetName;
    int _report = 0;  // counts what is reported, so that a late answer closes no other
    std::string _draft;
};
