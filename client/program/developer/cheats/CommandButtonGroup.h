/*
 * Links the columns of cheat buttons to the actions behind them. A click enters at
 * Panel_ButtonClicked, which either runs the command, asks first, or changes the columns to the
 * right. OnFirstFrame must have filled the list of columns before the other methods can find a
 * panel.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ui/UIBase.h"

namespace Messages {
struct CheatFlags;
struct Info;
}
class CheatCommandButton;
class CheatCommandPanel;
class CheatCommandPanelContainer;
class KScrollView;

// The developers' window of cheat buttons: three columns, in which one panel opens the next.
class CommandButtonGroup : public UIBase {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CommandButtonGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;

private:
    void SetActiveButtonPanels(bool activated);
    CheatCommandPanelContainer* GetPanelContainer(int containerIndex) const;
    CheatCommandPanel* GetPanel(std::string_view panelName) const;
    void RefreshPanelContainers(int containerIndex, std::string_view panelName);
    void Panel_ButtonClicked(CheatCommandPanel& panel, CheatCommandButton& button);
    void DoParentMenuButton(CheatCommandPanel& panel, CheatCommandButton& button);
    void ClosePanelAndRefresh(CheatCommandPanel& panel);
    void DoPageButton(CheatCommandPanel& panel, const CheatCommandButton& button);
    static void DoMacroButton(const CheatCommandButton& button);
    // Not static, unlike the macro handler, because the window closes itself once the command has
    // run.
    void AskAndRun(const CheatCommandButton& button);
    void OnCheatFlags(const Messages::CheatFlags& message);
    void OpenSucceed();
    void AddEmigrationButtons();
    void AddSkillButtons(const Messages::Info& info);

    engine::Ref<KScrollView> _mainScroll;
    engine::Ref<engine::SceneObject> _touchBox;
    // Not owned. The position in the list is the column number, counted from the left.
    std::vector<CheatCommandPanelContainer*> _panelContainers;
    // Set at the first successful opening and never cleared.
    bool _initializedDynamicMenuButtons = false;
};
