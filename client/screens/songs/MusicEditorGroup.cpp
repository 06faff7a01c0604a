/*
 * Switches one window between a list of songs and a sheet editor, and reads and saves the songs as
 * MIDI files. A clicked file and a new name both end in MidiFileClicked, which reads the song and
 * opens the editor, while a URL fetches a song that has no file yet. _filePath links opening and
 * saving: it holds the opened file, or is empty for a fetched song until RequestSave chooses a
 * name. The editor reaches this class through the two callbacks set in OnFirstFrame.
 */
#include "songs/MusicEditorGroup.h"

#include <algorithm>
#include <ctime>
#include <filesystem>

#include "core/Files.h"
#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/sound/MidiFile.h"
#include "engine/text/Concat.h"
#include "songs/MusicList.h"
#include "songs/MusicSheetEditor.h"
#include "songs/Musician.h"
#include "sound/music/Music.h"
#include "sound/music/MusicManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"

using L10N::T;
using MusicData::Music;

REFLECT_COMPONENT(MusicEditorGroup, UIBase, FIELDS(_titleWidget, _musicList, _musicSheetEditor), CALLS())

namespace {
std::string NameOfNow() {
    const std::time_t now = std::time(nullptr);
    // Fourteen digits and the terminator fit. Two calls within the same second give the same name.
    char text[24];
    std::strftime(text, sizeof(text), "%Y%m%d%H%M%S", std::localtime(&now));
    return text;
}

// Names lead into no other folder: the list would miss the song.
std::filesystem::path PathOf(std::string name) {
    // Both kinds of slash are replaced on every platform, so "a/b" becomes "a_b.mid".
    std::ranges::replace_if(
        name, [](char sign) { return sign == '/' || sign == '\\'; }, '_');
    return std::filesystem::path(MusicEditorGroup::MusicFolder) / (name + ".mid");
}

// A song of that name, empty when there is none yet.
std::filesystem::path FileOf(std::string name) {
    const std::filesystem::path path = PathOf(name.empty() ? NameOfNow() : std::move(name));
    // The stream is opened only to learn whether such a file can be had, and is closed again at
    // once. For a new song, a failure reaches the message in CreateNewMusic before the player has
    // written anything.
    if (!Utils::Files::GetFileStream(path.string()))
        throw std::runtime_error(engine::Concat("There can be no file ", path.string()));
    return Utils::Files::GetAppPath() / path;
}

// Null when the file is no song, which the player hears. A new one is still empty.
std::shared_ptr<Music> Read(const std::string& path) {
    // A file that cannot be read gives an empty string too, and so a new, empty song.
    const std::string bytes = engine::ReadFile(path).value_or("");
    if (bytes.empty())
        return std::make_shared<Music>();
    try {
        const auto sequence = engine::MidiSequence::Read(bytes);
        // A null song and an exception both fall through to the message below.
        if (auto song = Music::Create(&sequence))
            return song;
    } catch (const std::exception&) {
        engine::Log::CurrentException(engine::Concat("This is no song: ", path));
    }
    UIManager::SystemMsg(T::_("악보를 읽지 못했습니다."), 4);
    return nullptr;
}
}

void MusicEditorGroup::OnFirstFrame() {
    _musicList->MidiFileClicked.Add(*this, &MusicEditorGroup::MidiFileClicked);
    _musicList->CreatedNewMusic.Add(*this, &MusicEditorGroup::CreateNewMusic);
    _musicSheetEditor->OnPlayMusic = [this](const auto& song, const auto& instrument) { PlayMusic(song, instrument); };
    _musicSheetEditor->RequestSave = [this](const Music& song) { RequestSave(song); };
    _titleWidget->SetTitle(T::_("연주"));
    TryClose();
}

bool MusicEditorGroup::TryOpen() {
    const bool opens = UIBase::TryOpen();  // shows both pages
    ShowPage(false);
    return opens;
}

// From the editor this only goes back to the list and reports that the window has not closed; the
// next call closes it.
bool MusicEditorGroup::TryClose() {
    if (!_musicSheetEditor->Object().OwnActive())
        return UIBase::TryClose();
    ShowPage(false);
    return false;
}

std::optional<UnsavedWork> MusicEditorGroup::Unsaved() {
    if (!_musicSheetEditor->Object().OwnActive())
        return {};
    // Has to precede the check, so that a change made by letting go of the note still counts.
    _musicSheetEditor->ClearSelectNote();  // a note that was dragged belongs to this song
    if (!_musicSheetEditor->IsModified())
        return {};
    // The callbacks hold their own reference to the editor and do not need this group.
    const auto editor = _musicSheetEditor;
    return UnsavedWork{.Question = std::string(T::_("악보를 저장할까요?")),
                       .GiveUp = std::string(T::_("저장하지 않음")),
                       .Forget = [editor] { editor->SetIsModified(false); },
                       .Save = [editor] { return editor->SaveMusic(); }};
}

void MusicEditorGroup::ShowPage(bool isEditor) {
    _musicSheetEditor->Object().SetActive(isEditor);
    _musicList->Object().SetActive(!isEditor);
}

void MusicEditorGroup::OpenMusicSheet(std::shared_ptr<Music> song) {
    if (!IsOpened())
        Open();
    // Follows Open, since TryOpen turns to the list.
    ShowPage(true);
    _musicSheetEditor->Set(std::move(song));
}

void MusicEditorGroup::MidiFileClicked(const std::string& path) {
    _filePath = path;
    auto song = Read(path);
    if (!song)
        song = std::make_shared<Music>();
    // The title comes from the file's name: "songs/Waltz.mid" gives "Waltz".
    song->Name = std::filesystem::path(path).stem().string();
    OpenMusicSheet(std::move(song));
}

void MusicEditorGroup::CreateNewMusic(std::string text) {
    if (UIUtility::IsUrl(text)) {
        _filePath.clear();
        MusicManager::Instance()->RequestMidi(
            text, [self = engine::Ref<MusicEditorGroup>(this)](std::shared_ptr<Music> song) {
                if (!self)
                    return;
                self->OpenMusicSheet(std::move(song));
                // A fetched song is in no file yet, so it counts as changed and Unsaved asks about
                // it even when the player has not edited it.
                self->_musicSheetEditor->SetIsModified(true);
            });
        return;
    }
    try {
        MidiFileClicked(FileOf(std::move(text)).string());
    } catch (const std::exception&) {
        engine::Log::CurrentException("A new song has no file");
        UIManager::MessageBox()->Show(T::_("악보를 저장하지 못했습니다."), [] {});
    }
}

void MusicEditorGroup::RequestSave(const Music& song) {
    if (_filePath.empty()) {  // it was fetched; the player may have one of that name already
        std::string name = song.Name;
        // With "Waltz.mid" and "Waltz 2.mid" in the folder, the song gets "Waltz 3". An empty name
        // skips the search, as FileOf then names the file by the time.
        for (int number = 2; !name.empty() && exists(Utils::Files::GetAppPath() / PathOf(name)); ++number)
            name = engine::Concat(song.Name, ' ', number);
        // The path is kept, so later saves write to the same file instead of taking a new number
        // each time.
        _filePath = FileOf(std::move(name)).string();
    }
    song.Save(_filePath);
}

// The sheet lets its song go as it closes, so this one is held here.
void MusicEditorGroup::PlayMusic(std::shared_ptr<const Music> song, const std::string& instrument) {
    UIBase::CloseAllUI();
    Musician::PlayMusic(std::move(song), instrument);
}
