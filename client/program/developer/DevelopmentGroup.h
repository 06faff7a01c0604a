#pragma once

#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

class DevelopmentConsole;
class SelectableButton;

// The developers' bar: the cheat buttons, the command console, and a panel of numbers. Shaking the device shows and
// hides it, and so does F1 where there is a keyboard.
class DevelopmentGroup : public UIBase {
public:
    void Show();
    void Hide();
    void Toggle();

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(DevelopmentGroup)

private:
    void OnCommands();
    void OnConsole();
    void OnStats();

    engine::Ref<engine::ui::Widget> _container;
    engine::Ref<engine::SceneObject> _stats;
    engine::Ref<SelectableButton> _button;  // the first of the three
    ListObjectPool<SelectableButton> _buttons;
    engine::Ref<DevelopmentConsole> _consoleGui;
    bool _isShow = false;
};
