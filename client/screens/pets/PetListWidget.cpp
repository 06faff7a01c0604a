/*
 * Sorts pets into titled sections of rows and works out what can be done with the selected one.
 * PetListWidget::Set gives each filled PetType a PetListNodeWidget, which fills pooled
 * PetListInfoNodes with the pets that pass its filter. A click climbs back from row to section to
 * list as a signal carrying the pet; the owner answers by calling Select, which marks the row and
 * refreshes the action button. Rows are reused for other pets, so delayed answers and click
 * handlers must go by what a row shows at that moment.
 */
#include "pets/PetListWidget.h"

#include "core/Enums.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Animals.h"
#include "pets/PetAI.h"
#include "pets/PetManager.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "ui/PlayerText.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using PetAction = PetListWidget::PetAction;
using PetType = PetListWidget::PetType;

REFLECT_MEMBER_ENUM(PetListWidget, PetType, Spawned, Have, InCage)
REFLECT_MEMBER_ENUM(PetListWidget, PetAction, None, Spawn, Return)
REFLECT_COMPONENT(PetListInfoNode, SelectableWidget,
                  FIELDS(_portraitSprite, _portraitBg, _gaugeUpper, _nameLabel, _infoLabel, _deadMark), CALLS())
REFLECT_COMPONENT(PetListNodeWidget, engine::Component, FIELDS(_titleWidget, _titleLabel, _countLabel, _baseInfoNode),
                  CALLS())
REFLECT_COMPONENT(PetListWidget, engine::Component, FIELDS(_scrollView, _actionButton), CALLS())

namespace {
// Being spawned counts first, so a spawned pet is listed as such whatever its cage says; otherwise
// a filled RegionId means that it is in a cage.
PetType TypeOf(const Messages::Pet& pet) {
    return pet.IsSpawned ? PetType::Spawned : pet.CageInfo.RegionId.empty() ? PetType::Have : PetType::InCage;
}
}

// --- A pet

void PetListInfoNode::Set(const Messages::Pet& pet) {
    // Kept as a copy, because the gauge is redrawn from it on each frame and clicks and late
    // answers read it.
    Pet = pet;
    _portraitSprite->SetSpriteName(Yaml::AnimalYaml::GetPortrait(pet.AnimalEntityType));
    const std::string name = PlayerText(pet.Name);
    // A pet without a name goes by the name of its kind.
    _nameLabel->SetText(name.empty() ? Yaml::AnimalYaml::GetName(pet.AnimalEntityType) : name);
    UpdateGauge();
    // The player's own pets need no owner's name, so their text is ready at once; for others the
    // tamer must be looked up.
    if (pet.TamerEntityId == Session::PlayerId)
        _infoLabel->SetText(InfoText());
    else
        ShowTamer();
}

std::string PetListInfoNode::InfoText() const {
    // Without stats the text is still built, from default values.
    const Messages::PetStats stats = Pet.Stat.value_or(Messages::PetStats());
    std::string text = T::Format(
        "[FFFFFF96]{0:lv:}[-] [FFFFFF64][icon=bg_line_height][-] "
        "[FFFFFF64][icon=icon_bag][-] [FFFFFF96]{1}/{2}[-]",
        stats.Level, stats.InventoryUsage, stats.InventoryCapacity);
    if (stats.IsOld)
        text.append(" [FFFFFF64][icon=bg_line_height][-] ").append(T::_("<alert>노화</alert>"));
    return text;
}

void PetListInfoNode::ShowTamer() {
    // Cleared first, so that a reused row does not show the former pet's text while the tamer is
    // being looked up.
    _infoLabel->SetText("");
    PlayerInfoManager::AwaitPlayerInfo(Pet.TamerEntityId, [self = engine::Ref<PetListInfoNode>(this),
                                                           id = Pet.EntityId](const Player::PlayerInfo& tamer) {
        // By now the row may be gone or show another pet; writing then would put one pet's owner
        // on another's row.
        if (!self || self->Pet.EntityId != id)
            return;
        const std::string about = self->InfoText();
        // An unknown tamer gives the notice that the pet has no owner, in place of a name.
        self->_infoLabel->SetText(
            tamer.Valid
                ? T::Format("{0} [FFFFFF64][icon=bg_line_height][-] [FFD85BFF][icon=estate_private_s] {1}[-]", about,
                            tamer.Name)
                : T::_("{0} [FFFFFF64][icon=bg_line_height][-] [FFFFFF96][icon=icon_make_alert] 주인 없음[-]", about));
    });
}

void PetListInfoNode::UpdateGauge() {
    // Frames can pass before the first Set, when there is no pet to draw yet.
    if (Pet.EntityId.empty())
        return;
    const GaugePtr life = Pet.Stat ? Pet.Stat->Life : nullptr;
    const float ratio = life ? life->Ratio() : 0;
    // Death needs stats to prove it: a pet without them has an empty gauge but no mark, while one
    // with stats and a ratio of 0 is marked dead.
    const bool isDead = Pet.Stat && ratio <= 0;
    _deadMark->SetActive(isDead);
    _portraitBg->SetColor(isDead ? engine::Color::FromBytes(113, 43, 17) : engine::Color::FromBytes(130, 124, 102));
    _gaugeUpper->SetFillAmount(ratio);
}

// --- Pets under one title

void PetListNodeWidget::Init() {
    // Set calls this each time; a second pass would add the click handlers again and signal one
    // click twice.
    if (std::exchange(_isInit, true))
        return;
    _infoNodes.SetBase(_baseInfoNode);
    // The pet is read from the node at the click and not stored in the handler, so a reused row
    // reports the one that it shows now.
    _infoNodes.Init(
        [this](PetListInfoNode& node) { node.Clicked.Add(*this, [this, &node] { SelectedPet(node.Pet); }); });
}

// Fills the rows, then sizes the section to fit them. With no match it returns 0 before touching
// the layout, and the callers use that to give the same section to the next group.
int PetListNodeWidget::Set(std::string_view title, const Pets& pets, const Filter& filter) {
    Init();
    _titleLabel->SetText(title);
    _infoNodes.BeginLoad();
    for (const Messages::Pet& pet : pets)
        if (!filter || filter(pet))
            _infoNodes.GetNext()->Set(pet);
    _infoNodes.EndLoad();
    const int count = _infoNodes.Count();
    if (count == 0)
        return 0;
    if (_countLabel)
        _countLabel->SetText(T::_("{0} 마리", count));

    auto& node = *Object().Get<engine::ui::Widget>();
    // An empty title takes no room. A title 40 high over three rows of 100 makes 340; without it,
    // 300.
    const int titleHeight = title.empty() ? 0 : _titleWidget->Height();
    _titleWidget->Object().SetActive(!title.empty());
    std::vector<engine::ui::Widget*> rows;
    for (PetListInfoNode* row : _infoNodes)
        rows.push_back(row->Widget());
    // The front row exists, since a count of 0 has returned above. Its height stands for all of
    // them.
    const int rowHeight = rows.front()->Height();
    node.SetHeight(titleHeight + rowHeight * count);
    // Read after SetHeight, because the top edge depends on the height. Taking off the section's
    // own position turns it into local coordinates, from which the rows run downward below the
    // title.
    const engine::Vec3 top = UIUtility::GetPosition(node, {0.5f, 1}) - node.Place().LocalPosition();
    UIUtility::WidgetsReposition(rows, top - engine::Vec3(0, titleHeight, 0), {0, -1, 0}, 0);
    return count;
}

bool PetListNodeWidget::Select(std::string_view id) {
    bool isHere = false;
    for (PetListInfoNode* node : _infoNodes) {
        // An empty id matches no row, so passing one clears the marks.
        const bool isSelected = !id.empty() && node->Pet.EntityId == id;
        node->SetSelected(isSelected);
        isHere |= isSelected;
    }
    return isHere;
}

std::string PetListNodeWidget::GetFirstPetId() const {
    return _infoNodes.Count() > 0 ? _infoNodes[0]->Pet.EntityId : std::string();
}

// --- All pets

void PetListWidget::Init() {
    if (std::exchange(_isInit, true))
        return;
    _scrollView->Nodes().Init([this](engine::SceneObject& object) {
        object.Get<PetListNodeWidget>()->SelectedPet.Add(*this, [this](const Messages::Pet& pet) {
            const Messages::Pet chosen = pet;  // its row may show another one by then
            PetSelected(chosen);
        });
    });
    _actionButton->Clicked.Add(*this, [this] {
        if (!_actionButton->Suppressed() && _selected)
            PetActionClicked(_action, *_selected);
    });
}

void PetListWidget::Set(const Pets& pets) {
    Init();
    auto& sections = _scrollView->Nodes();
    int count = 0;
    // The index moves on only past a filled section. With one pet spawned, none at home and two in
    // cages, section 1 is tried for Have, comes back empty and is filled again for InCage; the
    // count ends at 2 and Set(2) settles the number of sections.
    for (const PetType type : Utils::Enums<PetType>::All()) {
        auto* section = sections.GetOrAdd(count)->Get<PetListNodeWidget>();
        const bool isFilled =
            section->Set(T::GetName(type), pets, [type](const Messages::Pet& pet) { return TypeOf(pet) == type; }) > 0;
        count += isFilled ? 1 : 0;
    }
    sections.Set(count);
    _scrollView->Reposition(false, true);
}

void PetListWidget::Select(const Messages::Pet& pet) {
    _selected.reset();
    // Goes through all sections even after a hit, since those without the pet must drop their old
    // mark. If none has it, _selected stays empty and the button is suppressed.
    for (engine::SceneObject* section : _scrollView->Nodes())
        if (section->Get<PetListNodeWidget>()->Select(pet.EntityId))
            _selected = pet;
    UpdateActionButton();
}

std::string PetListWidget::GetFirstPetId() {
    auto& sections = _scrollView->Nodes();
    return sections.Count() > 0 ? sections[0]->Get<PetListNodeWidget>()->GetFirstPetId() : std::string();
}

// A spawned pet can be sent home only if its PetAI is found and is not already returning. One that
// is not spawned can be called unless it sits in a cage. The rest, and no selection at all, give
// None.
PetAction PetListWidget::FindAction() const {
    if (!_selected)
        return PetAction::None;
    const PetAI* pet = PetManager::Exist() ? PetManager::Instance()->GetPet(_selected->EntityId) : nullptr;
    if (pet && pet->IsReturning())
        return PetAction::None;
    if (_selected->IsSpawned)
        return pet ? PetAction::Return : PetAction::None;
    return _selected->CageInfo.RegionId.empty() ? PetAction::Spawn : PetAction::None;
}

void PetListWidget::UpdateActionButton() {
    // Stored, so that a click sends the very action that the button's text names.
    _action = FindAction();
    _actionButton->SetSuppressed(_action == PetAction::None);
    if (auto* button = dynamic_cast<SelectableButton*>(_actionButton.Get()))
        button->SetText(T::GetName(_action));
}
