/*
 * Turns piano keys, sung pitches and drags on the sheet into begin and end notes in one list
 * sorted by tick. Input goes through BeginMakeNote and FinishMakeNote, which change the song and
 * the sheet together. The guide line gives new notes their tick, and is moved by OnFrame, by the
 * recording routine or by the preview. Set must run before anything else, since it wires the
 * controls and supplies the song, which OnDisable lets go again.
 */
#include "songs/MusicSheetEditor.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>

#include "accountkit/ZimAPI.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Label.h"
#include "songs/InstrumentSelector.h"
#include "songs/MusicKeyboard.h"
#include "songs/MusicNoteEditor.h"
#include "songs/MusicNoteSelector.h"
#include "songs/MusicSheet.h"
#include "sound/music/MusicManager.h"
#include "sound/music/PitchInput.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(MusicSheetEditor, engine::Component,
                  FIELDS(_musicSheet, _keyboard, _nameLabel, _timerLabel, _instrumentSelector, _recordButton,
                         _perviewButton, _playButton, _noteSelector),
                  CALLS())

namespace {
constexpr float WithoutEnd = std::numeric_limits<float>::max();

// With a term of 3, tick 4 becomes 6 and 6 stays 6. Negative ticks become 0.
int RoundUpToTerm(int tick) {
    const int term = MusicSheetEditor::TickCountPerTerm;
    return std::max((tick + term - 1) / term * term, 0);
}
}

void MusicSheetEditor::Init() {
    // Set calls this each time, but the handlers may be added only once, or a single click would
    // be answered twice.
    if (std::exchange(_isinit, true))
        return;
    _recordButton->Clicked.Add(*this, &MusicSheetEditor::RecordingToggle);
    _perviewButton->Clicked.Add(*this, &MusicSheetEditor::PrivewPlayToggle);
    _playButton->Clicked.Add(*this, &MusicSheetEditor::OnClickPlay);
    ListenToPreview();
    _instrumentSelector->InstrumentChanged.Add(*this, &MusicSheetEditor::OnSelectInstrument);
    _musicSheet->SheetClicked.Add(*this, &MusicSheetEditor::OnClickSheet);
    _musicSheet->NoteEditor().Changed = [this](const Note& begin, int beginTick, const Note& end, int endTick) {
        OnChangeNoteTick(begin, beginTick, end, endTick);
    };
    _noteSelector->NoteSelected.Add(*this, &MusicSheetEditor::SelectNote);
    if (const auto instruments = MusicManager::GetInstruments(); !instruments.empty())
        OnSelectInstrument(instruments.front());
    _keyboard->Init(MusicManager::NoteMin, MusicManager::NoteMax);
    _keyboard->KeyboardPressed = [this](int midi, bool press) { OnKeyboardPressed(midi, press); };
}

void MusicSheetEditor::Set(std::shared_ptr<Music> music) {
    Init();
    SetIsModified(false);
    _music = music ? std::move(music) : std::make_shared<Music>();
    _makingNotes.clear();
    // A division of 24 gives terms of 3 ticks. The lower bound of 1 keeps divisions below 8 from
    // giving 0, by which RoundUpToTerm would divide. The value is static, so all editors share it.
    TickCountPerTerm = std::max(_music->Division / MusicSheet::TermCountPerGroup, 1);
    _musicSheet->Set(_music);
    RefreshMusicName();
    RefreshRunningTime();
    ResetMusicSheet();
}

void MusicSheetEditor::SetIsModified(bool isModified) {
    _isModified = isModified;
    // The play button has two roles: it saves while there are changes and plays otherwise.
    // OnClickPlay reads the same flag.
    _playButton->SetText(isModified ? T::_("저장") : T::_("연주"));
}

bool MusicSheetEditor::SaveMusic() {
    try {
        if (RequestSave)
            RequestSave(*_music);
        // Reached only when the request did not throw. After a failure the song still counts as
        // modified, so the button goes on offering to save.
        SetIsModified(false);
        return true;
    } catch (const std::exception&) {
        engine::Log::CurrentException("A song was not saved");
        UIManager::MessageBox()->Show(T::_("악보를 저장하지 못했습니다."), [] {});
        return false;
    }
}

void MusicSheetEditor::OnDisable() {
    _noteSelector->Hide();
    // Must come while _music is still set: a drag that ends here is written by OnChangeNoteTick,
    // which does nothing without a song.
    ClearSelectNote();
    StopRecording();
    _makingNotes.clear();
    _music = nullptr;
    _musicController->Reset();
    if (_isinit)
        _keyboard->AllUnpress();
    if (MusicManager::HasInstance())
        MusicManager::Instance()->PitchInput().Stop();
}

// --- Notes

// Of what happens at the same moment, ends come first. A note that is struck again begins right after its own end.
void MusicSheetEditor::Insert(const Note& note) {
    auto& notes = _music->Notes;
    auto place = std::ranges::find_if(notes, [&](const Note& other) { return other.Tick >= note.Tick; });
    // An end goes before everything at its tick. A begin goes behind all of it, or right behind
    // the end of its own pitch: among end 60, end 64 and begin 67, a new begin of 60 takes the
    // second place and one of 62 the last.
    if (note.IsOn())
        while (place != notes.end() && place->Tick == note.Tick) {
            const Note& other = *place++;
            if (!other.IsOn() && other.Midi == note.Midi)
                break;
        }
    // Asked before the insertion, which makes the iterator invalid. Only the last note decides the
    // running time.
    const bool isLast = place == notes.end();
    notes.insert(place, note);
    if (isLast)
        RefreshRunningTime();
}

void MusicSheetEditor::RemoveAtNote(std::size_t index) {
    auto& notes = _music->Notes;
    if (index >= notes.size())
        return;
    // Copied, because the erasure destroys the element while the held notes and the sheet still
    // have to be searched for it.
    const Note removed = notes[index];
    notes.erase(notes.begin() + static_cast<std::ptrdiff_t>(index));
    std::erase(_makingNotes, removed);
    _musicSheet->RemoveNote(removed);
    if (index == notes.size())
        RefreshRunningTime();
}

void MusicSheetEditor::BeginMakeNote(Note note, DuplicatedNoteProcess duplicatedProcess) {
    note.Tick = RoundUpToTerm(note.Tick);
    const auto& notes = _music->Notes;
    std::size_t last = notes.size(), next = notes.size();
    // Finds the last note of this pitch at or before the tick, and the first one after it. The
    // search ends as soon as the latter is known.
    for (std::size_t i = 0; i < notes.size() && next == notes.size(); ++i)
        if (notes[i].Midi == note.Midi)
            (notes[i].Tick > note.Tick ? next : last) = i;
    // The earlier note still sounds if it is a begin less than a beat back. With a beat of 24 and
    // a begin at 0, a new note at 12 falls within it, while one at 24 does not.
    if (last < notes.size() && notes[last].IsOn() && notes[last].Tick > note.Tick - _music->Division) {
        if (duplicatedProcess == DuplicatedNoteProcess::Noting)
            return;
        if (duplicatedProcess == DuplicatedNoteProcess::Select) {
            // Stops the line, so that the old note can be edited in place of making a new one.
            _targetGuideLineTime = 0;
            return SelectNote(Note(notes[last]));
        }
        // The end goes first because it has the higher index; removing the begin first would shift
        // it. A later begin is left alone, as it belongs to another note.
        if (next < notes.size() && !notes[next].IsOn())
            RemoveAtNote(next);
        RemoveAtNote(last);
    }
    // True only while the line stands. For a further key of a chord the line already runs, and the
    // keys shown are kept. This has to be tested before the target is moved below.
    if (_currentGuideLineTimer >= _targetGuideLineTime) {
        _keyboard->AllUnpress();
        _keyboard->PressKey(note.Midi, -1);
    }
    Insert(note);
    _makingNotes.push_back(note);
    _musicSheet->BeginMakeNote(note);
    // Lets the line run for as long as the key is held; FinishMakeNote gives it an end again.
    _targetGuideLineTime = WithoutEnd;
    ClearSelectNote();
    SetIsModified(true);
}

void MusicSheetEditor::FinishMakeNote(const Note& note, bool stop) {
    // No held begin is a normal case: the note may have been finished at a full beat before its
    // key was let go.
    const auto making = std::ranges::find(_makingNotes, note.Midi, &Note::Midi);
    if (making == _makingNotes.end())
        return;
    const Note begin = *making;
    // Erased before the removals below, since RemoveAtNote changes this list too and would leave
    // the iterator invalid.
    _makingNotes.erase(making);
    const int beat = _music->Division;
    Note end = note;
    // At least one term long. With a beat of 24 and terms of 3, a begin at 6 released at 13 ends
    // at 15, and one released at 6 ends at 9. Released at 29 it would end at 30, a whole beat, so
    // no end is written.
    end.Tick = std::max(RoundUpToTerm(note.Tick), begin.Tick + TickCountPerTerm);
    const bool isWritten = stop && end.Tick < begin.Tick + beat;  // a whole beat needs no end
    if (!isWritten)
        end.Tick = begin.Tick + beat;
    // The line runs on for one beat after a release. A target of 0 means that it was stopped or is
    // being moved by a recording, and stays so.
    if (_targetGuideLineTime > 0)
        _targetGuideLineTime = _currentGuideLineTimer + _music->TickToTimer(beat);

    // What else of its pitch lies within it gives way, and the end of what began there.
    const auto& notes = _music->Notes;
    bool isPast = false;
    for (std::size_t i = 0; i < notes.size() && !isPast;) {
        const Note& other = notes[i];
        // An end at the very tick of the begin is spared, as it closes the note before.
        const bool isWithin = other.Midi == end.Midi && other != begin && other.Tick >= begin.Tick &&
                              !(other.Tick == begin.Tick && !other.IsOn());
        // Marks the first event of this pitch beyond the new note, after which the search stops.
        // For a note from 6 to 15, an old begin at 12 is removed, and so is its end at 18, which
        // would otherwise be left without a begin. A begin at 18 stays.
        isPast = isWithin && (other.Tick > end.Tick || (other.Tick == end.Tick && other.IsOn()));
        if (isWithin && (!isPast || !other.IsOn()))
            RemoveAtNote(i);
        else
            ++i;
    }
    // Only after the clearing, which would take an end at this tick for an old one and remove it.
    if (isWritten)
        Insert(end);
    _musicSheet->FinishMakeNote(end, isWritten);
}

void MusicSheetEditor::ClearMakeNote() {
    // Handing over the begin itself is enough, since without `stop` the length is a beat anyway.
    // It is copied because FinishMakeNote erases the element; that also ends the loop.
    while (!_makingNotes.empty())
        FinishMakeNote(Note(_makingNotes.back()), false);
    _musicSheet->ClearMakeNotes();
}

void MusicSheetEditor::SelectNote(const Note& note) {
    _noteSelector->Hide();
    _musicSheet->EditNote(note);
}

void MusicSheetEditor::ClearSelectNote() {
    _musicSheet->ClearEditNote();
}

// A negative beginTick leaves the note deleted, and a negative endTick leaves it without a written
// end, so it is drawn a beat long. Moved to 12 and 21, it is drawn with a length of 9.
void MusicSheetEditor::OnChangeNoteTick(const Note& begin, int beginTick, const Note& end, int endTick) {
    if (!_music)
        return;
    const auto remove = [this](const Note& note) {
        const auto found = std::ranges::find(_music->Notes, note);
        if (found != _music->Notes.end())
            RemoveAtNote(static_cast<std::size_t>(found - _music->Notes.begin()));
    };
    // Both old events leave before the new ones enter, because Insert finds places by tick and the
    // list has to stay sorted. An end that was never written is simply not found.
    remove(end);
    remove(begin);
    Note changed = begin;
    if (beginTick >= 0) {
        changed.Tick = beginTick;
        Insert(changed);
    }
    if (endTick >= 0) {
        Note changedEnd = end;
        changedEnd.Tick = endTick;
        Insert(changedEnd);
    }
    if (beginTick >= 0)
        _musicSheet->AddNote(changed, endTick < 0 ? _music->Division : endTick - beginTick);
    SetIsModified(true);
}

// --- The line

void MusicSheetEditor::ResetMusicSheet() {
    SetGuideLine(0, true, true, false);
    _targetGuideLineTime = 0;
    _perviewButton->SetSelected(false);
    ClearSelectNote();
}

// With neither keyboardSync nor selectNote it only moves the line, and skips the search through
// the song that would otherwise run on each frame.
void MusicSheetEditor::SetGuideLine(float seconds, bool keyboardSync, bool scrollSync, bool selectNote) {
    _currentGuideLineTimer = seconds;
    _musicSheet->SetGuideLine(seconds, scrollSync);
    // Comes before the search, as closing the edited note can still change the song.
    if (selectNote)
        ClearSelectNote();
    else if (!keyboardSync)
        return;

    _currentTimerNotes.clear();
    const int now = _music ? TickOfLine() : 0;
    if (_music)
        for (const Note& note : _music->Notes) {
            if (note.Tick > now)
                break;
            // No note lasts longer than a beat, so older events cannot matter. With a beat of 24
            // and the line at 48, ticks 24 to 48 count. An end exactly at 48 does not silence its
            // note yet.
            if (note.Tick < now - _music->Division)
                continue;
            if (note.IsOn())
                _currentTimerNotes[note.Midi] = note;
            else if (note.Tick < now)
                _currentTimerNotes.erase(note.Midi);
        }
    if (keyboardSync) {
        _keyboard->AllUnpress();
        for (const auto& [midi, note] : _currentTimerNotes)
            _keyboard->PressKey(midi, -1);
    }
    if (!selectNote)
        return;
    _noteSelector->Hide();
    // A single note is opened at once, while several are offered in the selector. With none, it
    // stays hidden.
    if (_currentTimerNotes.size() == 1)
        return SelectNote(Note(_currentTimerNotes.begin()->second));
    _noteSelector->Clear();
    for (const auto& [midi, note] : _currentTimerNotes)
        _noteSelector->Add(note);
    if (!_currentTimerNotes.empty())
        _noteSelector->Show();
}

// Runs the line towards its target and stands still once it is there. Held notes are finished from
// a copy of their list, because FinishMakeNote erases from it.
void MusicSheetEditor::OnFrame() {
    // CoRecording moves the line itself. Each sung note sets an endless target, so it is taken
    // back here on every frame, or the line would advance twice.
    if (_isRecording)
        _targetGuideLineTime = 0;
    if (!_music || _currentGuideLineTimer >= _targetGuideLineTime)
        return;
    const float next = _currentGuideLineTimer + engine::Time::Delta;
    if (next < _targetGuideLineTime) {
        SetGuideLine(next, false, true, false);
    } else {
        // The last step lands on the target exactly, however long the frame was, and shows the
        // keys that sound there.
        SetGuideLine(_targetGuideLineTime, true, true, false);
        ClearMakeNote();
        _musicSheet->UpdateMusicRunningTime();
    }
    // A key that is held for more than a beat makes a note of a beat.
    for (const Note& making : std::vector<Note>(_makingNotes.rbegin(), _makingNotes.rend()))
        if (making.Tick < TickOfLine() - _music->Division)
            FinishMakeNote(making, false);
}

void MusicSheetEditor::OnClickSheet(int tick) {
    if (_musicController->IsPlay())
        return;
    // Goes to the nearest term, unlike the rounding up of new notes: with terms of 3, tick 4
    // becomes 3 and tick 5 becomes 6. The sheet is not scrolled, so the clicked place stays under
    // the pointer.
    const auto terms = std::nearbyint(static_cast<float>(tick) / static_cast<float>(TickCountPerTerm));
    SetGuideLine(_music->TickToTimer(static_cast<int>(terms) * TickCountPerTerm), true, false, true);
    _targetGuideLineTime = 0;
}

void MusicSheetEditor::OnKeyboardPressed(int midi, bool press) {
    const Note note{.Midi = midi, .Tick = TickOfLine(), .Volume = press ? 1.0f : 0.0f};
    // On a running line a repeated key replaces the note it falls into; on a standing one it
    // selects that note.
    if (!press)
        FinishMakeNote(note, true);
    else if (_currentGuideLineTimer >= 0)
        BeginMakeNote(note, _targetGuideLineTime > 0 ? DuplicatedNoteProcess::Replace : DuplicatedNoteProcess::Select);
}

// --- Listening to it

void MusicSheetEditor::OnSelectInstrument(const std::string& name) {
    _instrumentSelector->Set(name);
    _instrument = name;
    _keyboard->Instrument = name;
}

void MusicSheetEditor::ListenToPreview() {
    _musicController->OnPlay.Add(*this, [this] { _keyboard->Disable = true; });
    _musicController->OnStop.Add(*this, [this] {
        ResetMusicSheet();
        _keyboard->Disable = false;
    });
    _musicController->OnTick.Add(*this, [this] {
        // A tick that arrives after the stop would move the line away from the start, where
        // ResetMusicSheet has put it. Keys are not synced here, as OnPlayNote presses them.
        if (_musicController->IsPlay())
            SetGuideLine(_musicController->Timer(), false, true, false);
    });
    _musicController->OnPlayNote.Add(*this, [this] {
        const Note& note = _musicController->LastNote();
        if (note.IsOn())
            _keyboard->PressKey(note.Midi);
        else
            _keyboard->UnpressKey(note.Midi);
    });
}

void MusicSheetEditor::PrivewPlayToggle() {
    if (_musicController->IsPlay())
        return _musicController->SetIsPlay(false);
    // Held notes and a pending drag are written into the song first, so that the preview plays
    // them.
    ClearMakeNote();
    ClearSelectNote();
    MusicManager::Play(_musicController, _music, _instrument, false);
    _perviewButton->SetSelected(true);
}

void MusicSheetEditor::OnClickPlay() {
    // Before the flag is read: finishing a drag can mark the song as modified, and then this click
    // saves instead of playing.
    ClearSelectNote();
    if (_isModified)
        SaveMusic();
    else if (OnPlayMusic)
        OnPlayMusic(_music, _instrument);
}

// --- Singing

void MusicSheetEditor::RecordingToggle() {
    if (_isRecording)
        return StopRecording();
    ZimAPI::RequestAndroidPermission("android.permission.RECORD_AUDIO", "", [self = engine::Ref(this)](bool isGranted) {
        // The answer can come after the editor is gone or has been disabled, which clears _music.
        if (self && self->_music && isGranted)
            self->StartRecording();
    });
}

void MusicSheetEditor::StartRecording() {
    _musicController->SetIsPlay(false);
    _recordButton->SetSelected(true);
    // Set before the routine starts, since its loop runs only while this holds.
    _isRecording = true;
    StartRoutine(CoRecording(std::max(_currentGuideLineTimer, 0.0f)));
}

void MusicSheetEditor::StopRecording() {
    _recordButton->SetSelected(false);
    _isRecording = false;
}

engine::Routine MusicSheetEditor::CoRecording(float start) {
    co_await engine::NextFrame();
    PitchInput& input = MusicManager::Instance()->PitchInput();
    const bool hears = input.Listen([this](int midi) {
        // Sung notes begin at the line, which the loop below moves on each frame.
        BeginMakeNote({.Midi = midi, .Tick = TickOfLine(), .Volume = 1}, DuplicatedNoteProcess::Replace);
    });
    if (!hears) {
        StopRecording();
        UIManager::MessageBox()->Show(T::_("마이크를 찾을 수 없습니다."), [] {});
        co_return;
    }
    for (float timer = start; _isRecording; timer += engine::Time::Delta) {
        SetGuideLine(timer, false, true, false);
        co_await engine::NextFrame();
    }
    // Listening ends first, so that no new note begins while the open ones are finished.
    input.Stop();
    ClearMakeNote();
    // Rebuilds the sheet from the song and puts the line back at the start. It also clears the
    // modified flag, which is why that is set afterwards.
    Set(_music);
    SetIsModified(true);
}

// --- What it is

void MusicSheetEditor::RefreshMusicName() {
    _nameLabel->SetText(_music->Name.empty() ? std::string(T::_("새 악보")) : _music->Name);
}

void MusicSheetEditor::RefreshRunningTime() {
    const int seconds = _music->Notes.empty() ? 0 : static_cast<int>(_music->TickToTimer(_music->Notes.back().Tick));
    char text[24];
    // Whole seconds, rounded down: 3725.8 becomes 01:02:05.
    std::snprintf(text, sizeof(text), "%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
    _timerLabel->SetText(text);
}
