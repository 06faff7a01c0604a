/*
 * Shows the prologue's tasks as a column of rows cloned from one template, following the signals
 * of PrologueToDoListSystem. When the list changes, rows whose keys remain are reused, new keys
 * get a clone, the other rows are destroyed, and the column is stacked anew. Changes of progress,
 * text or completion go straight to the row with that key. A row remembers its plain text, numbers
 * and tick, so that its labels can be rebuilt from them.
 */
#include "prologue/guide/PrologueToDoListGroup.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/Tweens.h"
#include "progression/todos/ToDoBase.h"
#include "sound/SoundManager.h"

using engine::ui::TweenAlpha;
using engine::ui::TweenScale;

REFLECT_COMPONENT(PrologueToDoCheckBoxControl, engine::Component,
                  FIELDS(_title, _titleIcon, _titleText, _portrait, _unchecked, _checked, _text, _progressText, _back,
                         _checkTextColor),
                  CALLS())
REFLECT_COMPONENT(PrologueToDoListGroup, UIBase, FIELDS(_itemBase, _todoAddedAudio, _todoRemovedAudio), CALLS())

void PrologueToDoCheckBoxControl::OnCreate() {
    // Keeps the label's original colour before a tick can replace it; unticking and the progress
    // text go back to it.
    _uncheckTextColor = _text->Color();
}

// It pops in.
void PrologueToDoCheckBoxControl::OnEnable() {
    for (engine::ui::Tweener* tween :
         std::initializer_list<engine::ui::Tweener*>{Object().Get<TweenScale>(), Object().Get<TweenAlpha>()})
        if (tween) {
            // Without the reset, a tween that has already run would stay at its end and show
            // nothing.
            tween->ResetToBeginning();
            tween->PlayForward();
        }
}

// The tick comes last because it clears the progress text that SetProgress has just written.
void PrologueToDoCheckBoxControl::Set(const ToDoBase& todo) {
    SetText(todo.LocalText);
    SetProgress(todo.CurrentProgress, todo.TargetProgress);
    SetChecked(todo.IsCompleted);
}

void PrologueToDoCheckBoxControl::SetText(std::string text) {
    // Stored without markup, so that unticking can show the text as it came.
    _realText = std::move(text);
    UpdateText();
}

void PrologueToDoCheckBoxControl::UpdateText() {
    constexpr int Margins = 22;
    _text->SetText(_isChecked ? engine::Concat("[s]", _realText) : _realText);
    // Measured after the new text is set: a text 40 high gives a back of 62. GetHeight reads this
    // back, so the spacing of the rows depends on it.
    _back->SetHeight(static_cast<int>(_text->PrintedSize().y) + Margins);
}

void PrologueToDoCheckBoxControl::SetProgress(int current, int total) {
    // Compared before the new values are stored. Going from 1 of 3 to 2 of 3 gives the pulse;
    // sending 2 of 3 again does not.
    const bool isChanged = current != _currentProgress || total != _totalProgress;
    _currentProgress = current;
    _totalProgress = total;
    SetProgressText(isChanged);
}

void PrologueToDoCheckBoxControl::SetProgressText(bool feedback) {
    // A total of 0 means that the entry has nothing to count, and the text stays empty; 2 of 5
    // reads "2 / 5".
    _progressText->SetText(_totalProgress > 0 ? engine::Concat(_currentProgress, " / ", _totalProgress) : "");
    _progressText->SetColor(_uncheckTextColor);
    if (feedback)
        ShowUpdatedFeedBack();
}

void PrologueToDoCheckBoxControl::ShowUpdatedFeedBack() {
    if (auto* tween = Object().Get<TweenScale>()) {
        tween->ResetToBeginning();
        tween->PlayForward();
    }
}

void PrologueToDoCheckBoxControl::SetChecked(bool isChecked) {
    // Only the step from unticked to ticked pulses here, so this test must precede the assignment
    // below.
    if (isChecked && !_isChecked)
        ShowUpdatedFeedBack();
    _isChecked = isChecked;
    _unchecked->SetActive(!isChecked);
    _checked->SetActive(isChecked);
    _text->SetColor(isChecked ? _checkTextColor : _uncheckTextColor);
    // A ticked row hides its numbers. Otherwise they are written again from the stored values,
    // with a pulse.
    if (isChecked)
        _progressText->SetText("");
    else
        SetProgressText(true);
    // Runs after _isChecked has changed, since that decides whether the text gets its "[s]"
    // prefix.
    UpdateText();
}

void PrologueToDoCheckBoxControl::SetTitle(std::string_view text, std::string_view icon) {
    _title->SetActive(!text.empty());
    _titleText->SetText(text);
    // The icon becomes a square as high as the printed title, so the text has to be set before it
    // is measured.
    const int size = static_cast<int>(_titleText->PrintedSize().y);
    _titleIcon->SetSpriteName(icon);
    _titleIcon->SetWidth(size);
    _titleIcon->SetHeight(size);
}

bool PrologueToDoCheckBoxControl::TitleVisible() const {
    return _title->OwnActive();
}

void PrologueToDoCheckBoxControl::SetNotifyMode(std::shared_ptr<engine::Material> material) {
    constexpr float BesidePortrait = 64;
    // The null test has to come before the next line moves the pointer away.
    _portrait->Object().SetActive(material != nullptr);
    _portrait->SetMaterial(std::move(material));
    // A later SetChecked switches one of the boxes on again, so notify mode has to be set after
    // it.
    _unchecked->SetActive(false);
    _checked->SetActive(false);
    engine::Vec3 place = _text->Place().LocalPosition();
    // With the back at x = 0 and 300 wide, the text goes to -236. Its y and z stay as they were.
    place.x = _back->Place().LocalPosition().x - static_cast<float>(_back->Width()) + BesidePortrait;
    _text->Place().SetLocalPosition(place);
}

int PrologueToDoCheckBoxControl::GetHeight() const {
    return _back->Height();
}

void PrologueToDoListGroup::OnCreate() {
    _itemBase->Object().SetActive(false);
    SetChildrenActive(false);
    auto& system = PrologueToDoListSystem::Instance();
    system.ListUpdated.Add(*this, &PrologueToDoListGroup::ToDoSystem_ListUpdated);
    // Signals about a key without a row are ignored, here and in the handlers below.
    system.ProgressUpdated.Add(*this, [this](const ToDoBase& todo) {
        if (auto* control = FindItem(todo.Key))
            control->SetProgress(todo.CurrentProgress, todo.TargetProgress);
    });
    system.TextUpdated.Add(*this, [this](const ToDoBase& todo) {
        if (auto* control = FindItem(todo.Key))
            control->SetText(todo.LocalText);
    });
    system.CompletionUpdated.Add(*this, [this](const ToDoBase& todo) {
        auto* control = FindItem(todo.Key);
        if (!control)
            return;
        if (todo.IsCompleted)
            PlayToDoSound(_todoRemovedAudio, _removedAudioPlayTime);
        control->SetChecked(todo.IsCompleted);
    });
}

void PrologueToDoListGroup::PlayToDoSound(const std::string& sound, float& playTime) {
    // A sound plays at most about once a second, so several changes together make one sound.
    // Played at 10, it is silent until the clock has passed 11. The caller's playTime keeps added
    // and removed sounds apart.
    if (engine::Time::Now <= playTime)
        return;
    playTime = engine::Time::Now + 1;
    SoundManager::PlayEvent(sound);
}

PrologueToDoCheckBoxControl* PrologueToDoListGroup::FindItem(std::string_view key) const {
    const auto found = std::ranges::find(_itemList, key, [](const Item& item) { return std::string_view(item.Key); });
    return found == _itemList.end() ? nullptr : found->Control.Get();
}

void PrologueToDoListGroup::ToDoSystem_ListUpdated(const PrologueToDoListSystem::ToDos& sources, bool added) {
    if (sources.empty()) {
        Close();
    } else {
        if (added)
            PlayToDoSound(_todoAddedAudio, _addedAudioPlayTime);
        Open();
    }
    // Built in the order of the sources, while FindItem still searches the old _itemList. With
    // rows A and B and sources B and C, B keeps its row, C gets a clone and A is destroyed.
    std::vector<Item> items;
    for (const auto& todo : sources) {
        auto* control = FindItem(todo->Key);
        if (!control) {
            control =
                engine::Clone(_itemBase->Object(), _itemBase->Object().Parent()).Get<PrologueToDoCheckBoxControl>();
            // The template is kept inactive, so its copy has to be switched on.
            control->Object().SetActive(true);
            control->Set(*todo);
        }
        items.push_back({todo->Key, control});
    }
    // Has to run before _itemList is replaced, as that is the only place that still names the
    // dropped rows.
    for (const Item& item : _itemList)
        if (std::ranges::none_of(items, [&](const Item& kept) { return kept.Control.Get() == item.Control.Get(); }))
            engine::Destroy(item.Control->Object());
    _itemList = std::move(items);
    RePosition();
}

// Each row starts below the height of the one before it, plus 30 if it has a title itself. Rows
// 40, 60 and 50 high without titles stand at -55, -95 and -155; a title on the second moves it to
// -125 and the third to -185. A title on the first row adds nothing.
void PrologueToDoListGroup::RePosition() {
    constexpr float Top = -55, TitleHeight = 30;
    float offset = 0;
    for (std::size_t i = 0; i < _itemList.size(); ++i) {
        const PrologueToDoCheckBoxControl& control = *_itemList[i].Control;
        if (i > 0)
            offset +=
                static_cast<float>(_itemList[i - 1].Control->GetHeight()) + (control.TitleVisible() ? TitleHeight : 0);
        engine::Vec3 place = control.Place().LocalPosition();
        place.y = Top - offset;
        control.Place().SetLocalPosition(place);
    }
}

// Only the opacity changes; the rows stay in place for RestoreToDoList to show again.
void PrologueToDoListGroup::HideToDoList() {
    TweenAlpha::Begin(Object(), 0.2f, 0);
}

void PrologueToDoListGroup::RestoreToDoList() {
    TweenAlpha::Begin(Object(), 0.2f, 1);
}
