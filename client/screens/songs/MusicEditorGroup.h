#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "ui/UIBase.h"

namespace MusicData {
class Music;
}

class MusicList;
class MusicSheetEditor;
class UITitleWidget;

// The player's own songs: he chooses one or begins one, writes it, and plays it with his avatar. Each is a MIDI file on
// the device.
class MusicEditorGroup : public UIBase {
public:
    static constexpr std::string_view MusicFolder = "Players/Music";

    std::string_view UriAttribute() const override { return "Music"; }

    void OpenMusicSheet(std::shared_ptr<MusicData::Music> song);  // null begins a new one

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MusicEditorGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;  // first from a song back to the list
    std::optional<UnsavedWork> Unsaved() override;

private:
    void ShowPage(bool isEditor);
    void MidiFileClicked(const std::string& path);
    void CreateNewMusic(std::string text);
    void RequestSave(const MusicData::Music& song);
    void PlayMusic(std::shared_ptr<const MusicData::Music> song, const std::string& instrument);

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<MusicList> _musicList;
    engine::Ref<MusicSheetEditor> _musicSheetEditor;
    std::string _filePath;  // of the song that is shown; empty for one that has no file yet
};
