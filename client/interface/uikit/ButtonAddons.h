#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/objects/SceneObject.h"
#include "uikit/ButtonActions.h"
#include "uikit/Selectable.h"

namespace engine {
class Material;
class Texture;
}
namespace engine::ui {
class Label;
class TextureWidget;
}

class SelectableWidget;

// Base of what gives a button a role without a class of its own.
class ButtonAddonBase : public engine::Component {
public:
    bool IsSelected = false;

    SelectableWidget* Button() const;
    void Activate(Selectable::State state);
    void SetSelection(bool isSelected);
    void SetClickSound(UISound::ClickType type);

    REFLECTED_COMPONENT(ButtonAddonBase)

private:
    engine::Ref<SelectableWidget> _button;
};

// Makes buttons a group in which the one clicked last looks selected.
class ButtonToToggleAddonBase : public ButtonAddonBase {
public:
    using Members = std::vector<engine::Ref<ButtonToToggleAddonBase>>;

    // Without a group, all of the kind T beside this one are meant, as they are when it is clicked.
    template <class T>
    void Init(const std::vector<T*>* group, std::shared_ptr<IButtonAction> action,
              bool deactiveViewOnSelection = false) {
        std::optional<Members> members;
        if (group)
            members.emplace(group->begin(), group->end());
        InitToggle(std::move(members), &FindBeside<T>, std::move(action), deactiveViewOnSelection);
    }

    REFLECTED_COMPONENT(ButtonToToggleAddonBase)

protected:
    void SetClicked(std::function<void()> handler);

private:
    using Finder = Members (*)(const engine::SceneObject& parent);

    template <class T>
    static Members FindBeside(const engine::SceneObject& parent) {
        const std::vector<T*> found = parent.GetAllInChildren<T>();
        return {found.begin(), found.end()};
    }
    void InitToggle(std::optional<Members> group, Finder find, std::shared_ptr<IButtonAction> action,
                    bool deactiveViewOnSelection);

    int _eventRaisedFrame = -1;  // one click a frame
};

// For scenes that others make: a button that only takes part in its group.
class BlankButtonToToggleAddon : public ButtonToToggleAddonBase {
public:
    void Init(const std::vector<BlankButtonToToggleAddon*>* buttonData, std::shared_ptr<IButtonAction> clicked,
              bool wantDeactiveViewWithSelect) {
        ButtonToToggleAddonBase::Init(buttonData, std::move(clicked), wantDeactiveViewWithSelect);
    }

    REFLECTED_COMPONENT(BlankButtonToToggleAddon)
};

// For scenes that others make: one with a title.
class TextButtonToToggleAddon : public ButtonToToggleAddonBase {
public:
    engine::Ref<engine::ui::Label> Text;

    void Init(std::string_view title, const std::vector<ButtonToToggleAddonBase*>* group,
              std::shared_ptr<IButtonAction> clicked);

    REFLECTED_COMPONENT(TextButtonToToggleAddon)
};

// For scenes that others make: one with a picture.
class TextureButtonToToggleAddon : public ButtonToToggleAddonBase {
public:
    using Group = std::vector<TextureButtonToToggleAddon*>;

    void Init(std::shared_ptr<engine::Texture> texture, const Group* group, std::shared_ptr<IButtonAction> clicked);
    void Init(std::shared_ptr<engine::Material> material, const Group* group, std::shared_ptr<IButtonAction> clicked);
    engine::ui::TextureWidget* GetTexture() const;

    REFLECTED_COMPONENT(TextureButtonToToggleAddon)

private:
    engine::Ref<engine::ui::TextureWidget> _texture;
};

// For scenes that others make: only runs its action.
class TriggerButtonAddon : public ButtonToToggleAddonBase {
public:
    void Init(std::shared_ptr<IButtonAction> buttonAction);

    REFLECTED_COMPONENT(TriggerButtonAddon)
};
