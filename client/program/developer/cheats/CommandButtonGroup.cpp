/*
 * Runs the cheat window: it sets up the columns, lets the initializer fill them with panels, and
 * acts on button clicks by type. Simple commands go to Commands, some after a question, while menu
 * buttons open a panel in the column to the right and page buttons switch to the make-cheat
 * window. Buttons that depend on game data or on a reply are added at the first successful
 * opening. Toggle states come back in CheatFlags messages and are handed to all columns.
 */
#include "developer/cheats/CommandButtonGroup.h"

#include <algorithm>

#include "developer/cheats/CheatCommandInitializer.h"
#include "developer/cheats/CheatCommandPanel.h"
#include "developer/cheats/Commands.h"
#include "developer/cheats/MakeCheatGroup.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/TouchHandler.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Regions.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/ItemData.h"
#include "messages/world/Cheat.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/TextInputPopup.h"
#include "uikit/scroll/KScrollView.h"

using engine::Concat;
using Initializer = CheatCommandInitializer;

REFLECT_COMPONENT(CommandButtonGroup, UIBase, FIELDS(_mainScroll, _touchBox), CALLS())

void CommandButtonGroup::OnFirstFrame() {
    constexpr int Columns = 3;
    auto& columns = _mainScroll->Nodes();
    columns.Set(Columns);
    _mainScroll->Reposition();
    for (int i = 0; i < Columns; ++i) {
        // Borrowed pointers: the components belong to the column nodes. The place in this list
        // equals the index given to Init, and GetPanelContainer relies on that.
        _panelContainers.push_back(columns[i]->Get<CheatCommandPanelContainer>());
        _panelContainers.back()->Init(i);
    }
    engine::ui::EventListener::Get(*_touchBox).Pressed.Add(*this, [this](engine::SceneObject*, bool isDown) {
        // Closes on release, not on the press itself.
        if (!isDown)
            ForceClose();
    });
    Connections::Frontend().On<Messages::CheatFlags>(*this, &CommandButtonGroup::OnCheatFlags);
    OnOpenSucceed.Add(*this, &CommandButtonGroup::OpenSucceed);
    // Needs the columns to be initialised already, as it is handed the containers to fill.
    Initializer::Load(_panelContainers, [this](CheatCommandPanel& panel, CheatCommandButton& button, int) {
        Panel_ButtonClicked(panel, button);
    });
    RefreshPanelContainers(0, "");
    // Brings the panels and the children in line with the state the window has by now, open or
    // closed.
    SetActiveButtonPanels(IsOpened());
    SetChildrenActive(IsOpened());
}

bool CommandButtonGroup::TryOpen() {
    UIBase::TryOpen();
    SetActiveButtonPanels(true);
    _mainScroll->ResetPosition();
    return true;
}

bool CommandButtonGroup::TryClose() {
    // The panels are switched separately from the window, so they are turned off here before the
    // base class closes it.
    SetActiveButtonPanels(false);
    return UIBase::TryClose();
}

void CommandButtonGroup::SetActiveButtonPanels(bool activated) {
    _mainScroll->Object().Parent()->SetActive(activated);
    for (CheatCommandPanelContainer* container : _panelContainers)
        container->Object().SetActive(activated);
}

// Null for an index outside the columns. Callers use that to end a walk to the right or to learn
// that a panel is in the last column.
CheatCommandPanelContainer* CommandButtonGroup::GetPanelContainer(int containerIndex) const {
    const bool exists = containerIndex >= 0 && containerIndex < static_cast<int>(_panelContainers.size());
    return exists ? _panelContainers[static_cast<std::size_t>(containerIndex)] : nullptr;
}

// Searches from left to right, so the leftmost column wins if two have a panel of the same name.
CheatCommandPanel* CommandButtonGroup::GetPanel(std::string_view panelName) const {
    for (const CheatCommandPanelContainer* container : _panelContainers)
        if (CheatCommandPanel* panel = container->GetPanel(panelName))
            return panel;
    return nullptr;
}

// What was chosen in a panel the last time opens beside it again.
void CommandButtonGroup::RefreshPanelContainers(int containerIndex, std::string_view panelName) {
    // An own copy, since the name changes with each column. If the panel shown in column 1 has "b"
    // as its selected child, column 2 is asked for "b", and so on. Where a column shows no panel,
    // the next is asked for an empty name.
    std::string name(panelName);
    for (; auto* container = GetPanelContainer(containerIndex); ++containerIndex) {
        const CheatCommandPanel* panel = container->ShowPanel(name);
        name = panel ? panel->GetSelectedChildPanelName() : "";
    }
}

void CommandButtonGroup::Panel_ButtonClicked(CheatCommandPanel& panel, CheatCommandButton& button) {
    using enum CheatCommandButton::ButtonType;
    switch (button.Type()) {
        case Push:
            return Commands::Instance()->Cheat(button.Command());
        case Toggle:
            Commands::Instance()->Cheat(button.Command());
            // The button is not switched here. The flags are requested after the cheat, and the
            // reply sets the toggles through OnCheatFlags.
            Connections::Frontend().Send(Messages::GetCheatFlags{});
            return;
        case Confirm:
        case InputNumber:
            return AskAndRun(button);
        case ParentMenu:
            return DoParentMenuButton(panel, button);
        case Page:
            return DoPageButton(panel, button);
        case Macro:
            return DoMacroButton(button);
        // Neither kind has anything to run on a click.
        case Select:
        case Seperator:
            return;
    }
}

void CommandButtonGroup::AskAndRun(const CheatCommandButton& button) {
    // Copied because the answer comes later, and the callbacks should not depend on the button
    // still being there.
    const std::string command = button.Command();
    const auto run = [this](const std::string& cheat) {
        Commands::Instance()->Cheat(cheat);
        Close();
    };
    if (button.Type() == CheatCommandButton::ButtonType::Confirm)
        UIManager::MessageBox()->Show(button.Message(), [run, command](bool isOk) {
            if (isOk)
                run(command);
        });
    else
        UIManager::Popup()->Tooltip<TextInputPopup>()->Show(
            [run, command](const std::string& number) {
                std::string cheat = command;
                // Replaces each "{0}", which is three characters long, so "give {0}" with the
                // input "50" runs as "give 50". The search goes on behind the inserted text, so
                // input that itself contains "{0}" cannot make it loop. Empty input ends as well,
                // because the text gets shorter each time.
                for (std::size_t at = 0; (at = cheat.find("{0}", at)) != std::string::npos; at += number.size())
                    cheat.replace(at, 3, number);
                run(cheat);
            },
            button.Message());
    // Hides the button panels while the question is open.
    SetActiveButtonPanels(false);
}

void CommandButtonGroup::DoParentMenuButton(CheatCommandPanel& panel, CheatCommandButton& button) {
    const auto* next = GetPanelContainer(panel.ContainerIndex + 1);
    // A menu button in the last column has nowhere to open its panel.
    if (!next)
        return;
    const std::string child = button.GetChildPanelName();
    // A second click on the button whose panel is open closes that panel again.
    if ((next->CurrentPanel() ? next->CurrentPanel()->Name : "") == child)
        return ClosePanelAndRefresh(panel);
    RefreshPanelContainers(next->Index, child);
    // Passes the clicked button, so that it is the one marked as open among its neighbours.
    panel.RefreshParentMenuButtonToggleStates(&button);
}

// Refreshes the columns to the right of the panel with an empty name and then unmarks its menu
// buttons. The panel itself stays.
void CommandButtonGroup::ClosePanelAndRefresh(CheatCommandPanel& panel) {
    RefreshPanelContainers(panel.ContainerIndex + 1, "");
    panel.RefreshParentMenuButtonToggleStates(nullptr);
}

void CommandButtonGroup::DoPageButton(CheatCommandPanel& panel, const CheatCommandButton& button) {
    using Tab = MakeCheatGroup::Tab;
    // Built once, at the first use. The keys are the commands of the page buttons, so a new page
    // needs an entry here as well as its tab.
    static const engine::OrderedMap<std::string, Tab> PagePanelNames{
        {std::string(Initializer::BlueprintPanelName), Tab::Build},
        {std::string(Initializer::ItemPanelName), Tab::Item},
        {std::string(Initializer::CollectiblePanelName), Tab::Gathering},
        {std::string(Initializer::AnimalPanelName), Tab::Animal},
        {std::string(Initializer::MarketPanelName), Tab::Market}};
    if (!GetPanelContainer(panel.ContainerIndex + 1))
        return;
    const Tab* tab = PagePanelNames.Find(button.Command());
    // An unknown command is logged and leaves the window as it is, because the closing comes after
    // this test.
    if (!tab)
        return engine::Log::Error(Concat("Invalid cheat panel type : ", button.Command()));
    // Menu state is reset and this window closed before the other one opens, so the next opening
    // does not start with the old submenus.
    ClosePanelAndRefresh(panel);
    Close();
    if (auto* window = UIManager::FindScript<MakeCheatGroup>())
        window->OpenTab(*tab);
}

// Throws away everything in the bag that is no tool, no clothing and not locked.
void CommandButtonGroup::DoMacroButton(const CheatCommandButton& button) {
    constexpr std::string_view Kept[] = {"", "weapon/tool", "accessory", "clothing"};
    if (button.Command() != Initializer::ClearInventoryWithoutToolPanelName)
        return engine::Log::Error("Wrong input");
    const Logic::Item::Inventory& bag = InventorySystem::Instance().PlayerInventory();
    std::vector<std::string> ids;
    // Ids are gathered first and dropped in one call, so the bag is not changed while it is
    // walked. An item without a prototype stays, as its category is unknown. Categories must match
    // in full: "weapon/tool" is kept, but "weapon/sword" would go.
    for (const auto& item : bag.Items)
        if (!item->Locked() && item->Prototype &&
            std::ranges::count(Kept, std::string_view(item->Prototype->Category)) == 0)
            ids.push_back(item->Id);
    InventorySystem::DropItems(bag, ids);
}

void CommandButtonGroup::OpenSucceed() {
    // Sets the flag and tests its old value in one step, so that opening the window again does not
    // add the same buttons twice.
    if (std::exchange(_initializedDynamicMenuButtons, true))
        return;
    AddEmigrationButtons();
    // Asks for the skills only if there is a panel to put them in.
    if (GetPanel(Initializer::SkillLearningPanelName))
        Connections::Frontend()
            .Send(Messages::Cheat{"sc"})
            .On<Messages::Info>(*this, &CommandButtonGroup::AddSkillButtons);
    Connections::Frontend().Send(Messages::GetCheatFlags{});
}

void CommandButtonGroup::AddEmigrationButtons() {
    CheatCommandPanel* panel = GetPanel(Initializer::EmigratePanelName);
    const auto regions = Yaml::RegionTemplateDict::Instance();
    if (!panel || !regions)
        return;
    // Two passes over the regions: the active ones first, then a heading, then the inactive ones.
    for (const bool isActive : {true, false}) {
        for (const auto& [id, region] : *regions)
            if (region.Active == isActive)
                panel->AddPushButton(id, Concat("em ", id));
        if (isActive)
            panel->AddSeperatorButton("이하 비활성화 된 템플릿들");
    }
}

// A heading, then a line for each skill, which begins with two signs.
void CommandButtonGroup::AddSkillButtons(const Messages::Info& info) {
    CheatCommandPanel* panel = GetPanel(Initializer::SkillLearningPanelName);
    std::string_view text = info.Text;
    if (!panel || text.empty())
        return;
    panel->AddPushButton("모든 스킬 배우기", "scl all");
    // Each turn cuts the text behind the next line break, so the heading is never read as a skill.
    // From "Skills\n- Mining\n- Fishing" come the buttons "Mining" and "Fishing", with "scl
    // Mining" and "scl Fishing" as commands. The last line needs no break at its end.
    for (std::size_t end = text.find('\n'); end != text.npos; end = text.find('\n')) {
        text.remove_prefix(end + 1);
        const std::string_view line = text.substr(0, text.find('\n'));
        // Guards the substr calls, which throw if they start beyond the end of the line.
        if (line.size() >= 2)
            panel->AddPushButton(line.substr(2), Concat("scl ", line.substr(2)));
    }
}

void CommandButtonGroup::OnCheatFlags(const Messages::CheatFlags& message) {
    // A copy, because two of the toggles are states of this client. They are written over the
    // message's flags, so all toggles can be refreshed from one map.
    auto flags = message.Flags;
    flags[Commands::CheatClientDamageMeter] = Commands::GetDamageMeterState();
    flags[Commands::CheatClientAttackRange] = Commands::GetAttackRangeState();
    for (CheatCommandPanelContainer* container : _panelContainers)
        container->RefreshToggleButtonSelectStates(flags);
}
