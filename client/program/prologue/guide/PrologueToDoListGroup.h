#pragma once

#include <memory>
#include <string>
#include <vector>

#include "prologue/guide/PrologueToDoListSystem.h"
#include "ui/UIBase.h"

namespace engine {
class Material;
}
namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
class TweenAlpha;
class TweenScale;
}

// One entry: a box to tick, the text, and how far it is.
class PrologueToDoCheckBoxControl : public engine::Component {
public:
    void Set(const ToDoBase& todo);
    bool Checked() const { return _isChecked; }
    void SetChecked(bool isChecked);
    void SetText(std::string text);
    void SetProgress(int current, int total);
    void SetTitle(std::string_view text, std::string_view icon);  // a row above it; none for an empty text
    bool TitleVisible() const;
    int GetHeight() const;
    // Somebody's face in place of the box; none hides both.
    void SetNotifyMode(std::shared_ptr<engine::Material> material);

    void OnCreate() override;
    void OnEnable() override;

    REFLECTED_COMPONENT(PrologueToDoCheckBoxControl)

private:
    void ShowUpdatedFeedBack();
    void SetProgressText(bool feedback);
    void UpdateText();

    engine::Ref<engine::SceneObject> _title;
    engine::Ref<engine::ui::Sprite> _titleIcon;
    engine::Ref<engine::ui::Label> _titleText;
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::SceneObject> _unchecked, _checked;
    engine::Ref<engine::ui::Label> _text, _progressText;
    engine::Ref<engine::ui::Sprite> _back;
    engine::Color _checkTextColor;
    engine::Color _uncheckTextColor;
    bool _isChecked = false;
    int _currentProgress = 0, _totalProgress = 0;
    std::string _realText;
};

// The list on the screen. It opens with its first entry and closes when it is empty.
class PrologueToDoListGroup : public UIBase {
public:
    void HideToDoList();
    void RestoreToDoList();

    REFLECTED_COMPONENT(PrologueToDoListGroup)

    void OnCreate() override;

private:
    struct Item {
        std::string Key;
        engine::Ref<PrologueToDoCheckBoxControl> Control;
    };
    void ToDoSystem_ListUpdated(const PrologueToDoListSystem::ToDos& sources, bool added);
    PrologueToDoCheckBoxControl* FindItem(std::string_view key) const;
    void RePosition();
    static void PlayToDoSound(const std::string& sound, float& playTime);

    engine::Ref<PrologueToDoCheckBoxControl> _itemBase;
    std::string _todoAddedAudio, _todoRemovedAudio;
    std::vector<Item> _itemList;
    float _addedAudioPlayTime = 0, _removedAudioPlayTime = 0;
};
