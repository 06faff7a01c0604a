#pragma once

#include <memory>

#include "messages/items/PropKey.h"
#include "ui/UIBase.h"

namespace engine::ui {
class TextInput;
class Widget;
}
class Artifact;
class SelectableButton;

namespace UI {

class PinboardLineList;

// The public board of an island: what players have noted there, and room for a note of one's own.
class CampPinboardGroup : public UIBase {
public:
    using UIBase::Open;
    void Open(Artifact& board);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CampPinboardGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;

private:
    void RequestPinboardContents(bool clear);
    void ShowLoadingRing(bool isShown);
    void OnSubmit();

    engine::Ref<engine::ui::Widget> _mainWidget;
    engine::Ref<PinboardLineList> _pinboardLineList;
    engine::Ref<engine::SceneObject> _noData;
    engine::Ref<engine::ui::TextInput> _textInput;
    engine::Ref<SelectableButton> _submitButton;
    Messages::PropKey _board;  // notes are addressed to it
};
}
