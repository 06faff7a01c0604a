/*
 * Runs the character window and the two selectors that other code can open through static calls.
 * The first frame ties the touch boxes to the profile, the clan menu and the ability window, and
 * the flag button to the flag selector. Each opening lays out the areas and shows the flag that
 * the local player wears. A chosen flag goes to EquipSystem and straight onto the label, while the
 * static selectors themselves just hand the chosen id to their callback.
 */
#include "items/character/CharacterInfoGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "gamedata/Accessories.h"
#include "items/EquipSystem.h"
#include "items/character/CharacterStatusGroup.h"
#include "items/character/CharacterWidget.h"
#include "items/character/EquipWidget.h"
#include "menus/MenuSystem.h"
#include "player/PlayerBehavior.h"
#include "progression/rewards/CharacterTitleSelector.h"
#include "social/PlayerInfoPopup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/RectLayout.h"
#include "uikit/Selectable.h"
#include "uikit/popups/GenericSelector.h"

REFLECT_COMPONENT(CharacterInfoGroup, UIBase,
                  FIELDS(_titleWidget, _areas, _equip, _abilityWidget, _openProfileTouchBox, _openClanUITouchBox,
                         _openAbilityUITouchBox, _honorFlagSelector, _honorFlagLabel),
                  CALLS())

using engine::Concat;
using L10N::T;

namespace {
// Empty while there is no local player or he wears nothing, which the callers treat as no flag.
std::string WornFlag() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player ? player->Display.Accessory.value_or("") : std::string();
}

// Null if the table of accessories isn't there or doesn't know the id, so callers must test it.
const Yaml::Accessory* FindFlag(std::string_view id) {
    const auto& all = Yaml::Accessories::Instance();
    return all ? all->Find(id) : nullptr;
}
}

void CharacterInfoGroup::OnFirstFrame() {
    _titleWidget->SetTitle(T::_("캐릭터"));
    const auto onClick = [this](engine::SceneObject& object, std::function<void()> action) {
        engine::ui::EventListener::Get(object).Clicked.Add(*this, [action](engine::SceneObject*) { action(); });
    };
    onClick(*_openProfileTouchBox, [] {
        if (PlayerBehavior::LocalPlayer)
            UI::PlayerInfoPopup::RequestShow(PlayerBehavior::LocalPlayer->EntityId);
    });
    onClick(*_openClanUITouchBox, [] {
        if (UIBase* clan = MenuSystem::GetScript(MenuSystem::MenuType::Clan))
            clan->Open();
    });
    onClick(*_openAbilityUITouchBox, [] { UIManager::Open<CharacterStatusGroup>(); });
    _honorFlagSelector->Clicked.Add(*this, [this] {
        // The answer comes later, perhaps when this window is gone. The flag is attached all the
        // same, but the label is touched only if the window still exists.
        SetHonorFlagSelector([self = engine::Ref<CharacterInfoGroup>(this)](const std::string& id) {
            EquipSystem::AttachAccessory(id);
            if (self)
                self->SetHonorFlag(id);
        });
    });
}

bool CharacterInfoGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    // A resize is ignored while the window is closed, so the layout has to be made up for at each
    // opening.
    UpdateLayout();
    SetHonorFlag(WornFlag());
    return true;
}

void CharacterInfoGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        UpdateLayout();
}

void CharacterInfoGroup::UpdateLayout() {
    // The order matters: the areas get their sizes first, the anchors inside them follow, and the
    // ability widget is laid out last, within its final bounds.
    _areas->UpdateLayout();
    UIUtility::UpdateAnchors(&_areas->Object());
    _abilityWidget->UpdateLayout();
}

void CharacterInfoGroup::SetHonorFlag(std::string_view id) {
    const Yaml::Accessory* flag = FindFlag(id);
    _honorFlagLabel->SetText(flag ? std::string_view(flag->Name) : T::_("깃발 없음"));
    _honorFlagLabel->SetColor(flag ? PresetColor::UIYellow : engine::Color{1, 1, 1, 0.5f});
}

void CharacterInfoGroup::ShowTitleSelector(std::function<void(const std::string&)> onConfirmed) {
    auto* selector = UIManager::Popup()->Tooltip<CharacterTitleSelector>();
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    selector->Set(player ? player->Title.TitleId.value_or("") : std::string(), std::move(onConfirmed));
    selector->Show();
}

void CharacterInfoGroup::SetHonorFlagSelector(std::function<void(const std::string&)> onSelected) {
    auto* selector = UIManager::Popup()->Tooltip<GenericSelector>();
    selector->ResetArguments();
    selector->AddItem(Concat(T::_("깃발 없음"), "\n[size=4] [/size]\n[size=20][777163]",
                             T::_("거점을 점령해 깃발을 쟁취해 보세요!"), "[-][/size]"));
    // Runs parallel to the entries of the selector, starting with the one for no flag. Whoever
    // adds an entry must add its id too, or each later index means the wrong flag. An id without
    // data is skipped before either is added.
    std::vector<std::string> ids{""};
    for (const std::string& id : EquipSystem::Instance().AttachableAccessories()) {
        const Yaml::Accessory* flag = FindFlag(id);
        if (!flag)
            continue;
        ids.push_back(id);
        selector->AddItem(flag->Description.empty()
                              ? std::string(flag->Name)
                              : Concat(flag->Name, "\n[size=4] [/size]\n[size=20][777163][icon=icon_map_chat] ",
                                       flag->Description, "[-][/size]"));
    }
    // With ids of none, A and B, and B worn, the selector starts at 2. A worn id that isn't listed
    // starts it at 0.
    const auto worn = std::ranges::find(ids, WornFlag());
    const int before = worn == ids.end() ? 0 : static_cast<int>(worn - ids.begin());
    selector->DefaultSelectedIndex(before);
    selector->BlurOn();
    // The lambda outlives this function and so owns its copy of the ids. Confirming the entry that
    // was selected at the start calls nothing; the index is checked against the bounds before it
    // is used.
    selector->SetSelected([ids, before, onSelected = std::move(onSelected)](int index) {
        if (index != before)
            onSelected(index >= 0 && index < std::ssize(ids) ? ids[static_cast<std::size_t>(index)] : std::string());
    });
    selector->Show();
}
