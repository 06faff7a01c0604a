#pragma once

#include <functional>
#include <string>

#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

class SelectableButton;
class TooltipBase;

// A list for developers that opens every screen of the scene, and samples of what appears over them. The link
// "ui://Development/ShopGroup" opens a screen by its name, "ui://Development/Press/..." presses a button of the list.
class DevelopmentScreens : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Development"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(DevelopmentScreens)

protected:
    void AddUriMethods(UriMethods& methods) override;

private:
    void OpenScreen(std::string_view name);
    void Press(std::string_view text);
    void AddScreens();
    void AddCurtains();
    void AddQuestions();
    void AddPopups();
    void AddWork();
    void AddSamples();
    void Add(const std::string& text, std::function<void(SelectableButton&)> call);

    engine::Ref<SelectableButton> _button;  // the first of the list
    engine::Ref<TooltipBase> _note;
    ListObjectPool<SelectableButton> _buttons;
};
