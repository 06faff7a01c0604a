#pragma once

#include <optional>
#include <string>
#include <utility>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "ui/UnsavedWork.h"

namespace engine::ui {
class Label;
class TextInput;
}
class Selectable;
class SelectableButton;

// A text of the tribe that some of its members can change.
class ClanBulletinBoard : public engine::Component {
public:
    engine::Signal<const std::string&> Submitted;

    void Init(std::string_view defaultText, int wordLimit, bool isLineBreakable);
    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    void Keep(std::string text);  // that was submitted, once the server has it; ends the editing
    void SetEditable(bool isEditable);
    void SetEditMode(bool isEditing);
    bool Back();  // false when that ended the editing
    std::optional<UnsavedWork> Unsaved();

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ClanBulletinBoard)

private:
    std::string OnLines(std::string text) const;
    void UpdateWordLimitLabel();
    void Submit();

    engine::Ref<engine::ui::Label> _mainTextLabel;
    engine::Ref<engine::SceneObject> _contentsContainer;
    engine::Ref<engine::SceneObject> _editorContainer;
    engine::Ref<engine::ui::TextInput> _editorInput;
    engine::Ref<engine::ui::Label> _wordLimitLabel;
    engine::Ref<Selectable> _editorButton;
    engine::Ref<SelectableButton> _sendButton;

    std::string _text;
    std::string _defaultText;
    std::pair<int, float>
        _room;  // heights of the text and of what shows it, when it was last scrolled to its beginning
    int _wordLimit = 0;
    bool _isLineBreakable = true;
    bool _isEditing = false;
};
