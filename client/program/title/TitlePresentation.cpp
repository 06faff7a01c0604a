// The film and the sound behind the title, and the curtain that falls before them.

#include "core/Session.h"
#include "engine/assets/Assets.h"
#include "engine/assets/FilesOnDisk.h"
#include "engine/documents/Scenes.h"
#include "engine/film/FilmPlayer.h"
#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "engine/render/Texture.h"
#include "engine/routines/Routine.h"
#include "engine/sound/SoundEngine.h"
#include "engine/text/Concat.h"
#include "engine/ui/TextureWidget.h"
#include "sound/SoundManager.h"
#include "title/AuthMenuGroup.h"
#include "title/TitleGameManager.h"
#include "title/TitleLoadingGroup.h"
#include "ui/UIManager.h"

TitleLoadingGroup& AuthMenuGroup::Curtain() {
    // Looked up on first use and then kept. The result is dereferenced, so the scene must have a
    // TitleLoadingGroup.
    if (!_loadingCurtain)
        _loadingCurtain = TitleGameManager::Find<TitleLoadingGroup>();
    return *_loadingCurtain;
}

void AuthMenuGroup::StartGame() {
    Object().SetActive(true);
    SoundManager::SetSfxVolume(SoundManager::VolumeForSfx);
    SoundManager::SetBgmVolume(SoundManager::VolumeForBgm);
    UIManager::AddOnScreenResized(*this, [this] { OnScreenResized(); });
    // Whoever comes with a character already chosen sees the curtain at once, and no film or sound
    // is started. ApplyEmigrationMode then runs only if UncoverTitle is called.
    if (Session::IsPlayerIdSelected)
        Curtain().HideTitleSceneWithCurtain();
    else
        ApplyEmigrationMode();
    SetCurState(State::Initial);
}

// What went wrong must be seen, also by those who came here behind the curtain.
void AuthMenuGroup::UncoverTitle() {
    // Has to come before the resets below: it chooses the title by Session::Emigrated. Without a
    // chosen character StartGame has applied it already.
    if (Session::IsPlayerIdSelected)
        ApplyEmigrationMode();
    Session::IsPlayerIdSelected = false;
    Session::Emigrated = Session::EmigratedType::None;
    Curtain().LoadingCurtain().SetActive(false);
}

void AuthMenuGroup::ApplyEmigrationMode() {
    // Everything is hidden before the chosen title is shown, so an object listed in several titles
    // ends up visible if the chosen one has it.
    for (const TitleOptions& title : _titleList)
        for (const auto& object : title.Objects)
            if (object)
                object->SetActive(false);
    // The enum's value is the index into the list. A value past its end leaves all listed objects
    // hidden and starts neither film nor sound.
    const auto index = static_cast<std::size_t>(Session::Emigrated);
    if (index >= _titleList.size())
        return;
    const TitleOptions& title = _titleList[index];
    for (const auto& object : title.Objects)
        if (object)
            object->SetActive(true);
    PlayVideo(title.VideoName);
    if (auto* listener = Object().Owner().Find<engine::SoundListener>())
        SoundManager::SetListenerObject(&listener->Object());
    if (title.SoundEvent.Path.empty())
        return;
    // Raised for this one event only and lowered right after it. The id is kept so that the fade
    // out can stop the sound.
    SoundManager::IgnorePreparedCheck = true;
    _soundInstanceId = SoundManager::PlayEvent(title.SoundEvent.Path, {}, SoundSwitch::Empty, true);
    SoundManager::IgnorePreparedCheck = false;
}

// Until the film is there, and when it can't be played, the picture is seen that it begins with.
void AuthMenuGroup::PlayVideo(const std::string& name) {
    if (!_videoWidget)
        return;
    _videoWidget->Object().SetActive(!name.empty());
    if (name.empty())
        return;
    _videoWidget->SetMainTexture(engine::Assets::Load<engine::Texture>(engine::Concat("pictures/", name)));
    if (!_videoPlayer)
        return;
    const auto play = [this, film = engine::Assets::FileOf(engine::Concat("films/", name, ".mp4"))] {
        _videoPlayer->Play(film);
    };
    // Playing again at each end makes the film loop. The old handler goes first, or a second call
    // would leave the former film's replay in place.
    _videoPlayer->Ended.Clear();
    _videoPlayer->Ended.Add(*this, play);
    play();
}

void AuthMenuGroup::OnScreenResized() {
    UpdateVideoLayout(UIManager::IsPortrait);
}

// The film is 16:9 and covers the whole screen. Upright screens show its left part.
void AuthMenuGroup::UpdateVideoLayout(bool isPortrait) {
    if (!_videoWidget)
        return;
    constexpr float PictureRatio = 1.7777778f;
    const auto width = static_cast<float>(UIManager::ScreenWidth());
    const auto height = static_cast<float>(UIManager::ScreenHeight());
    // The long side over the short one when the screen is held the usual way, so both layouts
    // compare with the same 16:9.
    const float ratio = isPortrait ? height / width : width / height;
    float scale = 1;
    // A screen longer than the film scales it up: 2:1 gives 1.125, about 1440 by 810 when wide. A
    // wide screen of 4:3 needs 1.333, about 1707 by 960, to fill its height. Upright screens below
    // 16:9 keep scale 1, as the film's height already fits.
    if (ratio > PictureRatio)
        scale = ratio / PictureRatio;
    else if (!isPortrait)
        scale = PictureRatio / ratio;
    const engine::Vec2 size = isPortrait ? engine::Vec2(2275.5557f, 1280) : engine::Vec2(1280, 720);
    _videoWidget->SetDimensions(static_cast<int>(size.x * scale), static_cast<int>(size.y * scale));
    const bool isCentred = !isPortrait || Session::Emigrated != Session::EmigratedType::None;
    // Half the surplus width moves the film right until the left edges meet. A film 2275 wide on a
    // screen 720 wide shifts by 777.5.
    const float shift = isCentred ? 0 : (static_cast<float>(_videoWidget->Width()) - width) * 0.5f;
    _videoWidget->Place().SetLocalPosition({shift, 0, 0});
    if (_shore)
        _shore->SetActive(!isCentred);
}

void AuthMenuGroup::ActiveFadeOutTweener() {
    // The sound fades as long as the curtain does. The exchange leaves the invalid id behind, so a
    // second call can't stop the same sound again.
    SoundManager::StopEvent(std::exchange(_soundInstanceId, SoundManager::InvalidInstanceId), Curtain().Duration());
    // The curtain is already down for these players, so the next state follows without a fade.
    if (Session::IsPlayerIdSelected)
        return FadeOutFinished();
    Curtain().Play([self = engine::Ref(this)] {
        if (self)
            self->FadeOutFinished();
    });
}

void AuthMenuGroup::FadeOutFinished() {
    // Cleared here so that the shortcut serves one pass only.
    Session::IsPlayerIdSelected = false;
    if (_curState == State::FadeOutLoading)
        SetCurState(State::Loading);
    else if (_curState == State::FadeOutPrologue)
        SetCurState(State::PrologueLoading);
}

// `scene` is taken by value because the routine outlives the call, and a reference could dangle
// after the first wait.
engine::Routine AuthMenuGroup::CoLoadingLevel(std::string scene) {
    constexpr float Loaded = 0.9f;  // it waits there to be let in
    if (_videoPlayer)
        _videoPlayer->Stop();
    // The film is stopped first and its player destroyed only once the frame has ended. The
    // pointer is tested again, as it may have changed during the wait.
    co_await engine::EndOfFrame();
    if (_videoPlayer)
        engine::Destroy(*_videoPlayer);
    const auto load = engine::LoadSceneAsync(scene);
    // A failed load may never reach the threshold, so failure also ends the wait; it then leads to
    // the error state instead of the new scene.
    while (load->Progress < Loaded && !load->HasFailed)
        co_await engine::NextFrame();
    if (load->HasFailed)
        SetCurState(State::Error);
    else
        load->Activate();
}
