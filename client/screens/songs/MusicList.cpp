/*
 * Fills a scroll view with one row for each MIDI file in the music folder and a last row that
 * begins a new song. The folder is read again whenever the list is enabled. A row carries its
 * file's path in Value, and OnClickNode goes by that alone: a path is passed to MidiFileClicked,
 * an empty one asks for a name and passes it to CreatedNewMusic.
 */
#include "songs/MusicList.h"

#include "core/Files.h"
#include "engine/objects/ReflectComponent.h"
#include "songs/MusicEditorGroup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/TextInputPopup.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;

REFLECT_COMPONENT(MusicList, engine::Component, FIELDS(), CALLS())

void MusicList::OnCreate() {
    _scrollView = Object().Get<KScrollView>();
    _scrollView->Nodes().Init([this](engine::SceneObject& node) {
        if (auto* button = node.Get<SelectableButton>())
            button->Clicked.Add(*this, &MusicList::OnClickNode);
    });
}

void MusicList::OnEnable() {
    Utils::Files::MakeDirectory(MusicEditorGroup::MusicFolder);
    const auto files = Utils::Files::GetDirectoryFiles(MusicEditorGroup::MusicFolder, "*.mid");
    auto& nodes = _scrollView->Nodes();
    nodes.Set(static_cast<int>(files.size()) + 1);
    for (int i = 0; i < nodes.Count(); ++i) {
        auto* button = nodes.Get<SelectableButton>(i);
        // With three files there are four rows: 0 to 2 are songs, and row 3 gets an empty path.
        const bool isSong = i < static_cast<int>(files.size());
        const auto file = isSong ? files[static_cast<std::size_t>(i)] : std::filesystem::path();
        button->Value = file.string();
        button->SetText(isSong ? file.stem().string() : std::string(T::_("[CCCC22][icon=icon_plus][-] 새 악보 추가")));
    }
    _scrollView->Reposition(false, true);
}

void MusicList::OnClickNode() {
    const auto* button = dynamic_cast<SelectableButton*>(Selectable::Current);
    if (!button)
        return;
    if (!button->Value.empty())
        return MidiFileClicked(button->Value);
    if (auto* popup = UIManager::Popup()->Tooltip<TextInputPopup>())
        popup->Show(
            [self = engine::Ref(this)](const std::string& name) {
                // The answer comes later, when the list may be gone.
                if (self)
                    self->CreatedNewMusic(name);
            },
            std::string(T::_("새 악보의 이름을 적어주세요")));
}
