/*
 * Takes a picture from the opening of the screen to the saved file as a chain of callbacks.
 * Opening asks for the storage permission, a grant starts the capture, and the result is shown and
 * handed to the gallery, whose answer comes last. The player may close the screen between these
 * steps, so the callbacks hold a Ref and test it, and the steps that need an open screen test
 * IsOpened too.
 */
#include "menus/ScreenCaptureGroup.h"

#include <algorithm>
#include <utility>

#include "accountkit/ZimAPI.h"
#include "core/AdvertisingKit.h"
#include "core/DeveloperMode.h"
#include "core/Preferences.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/World.h"
#include "engine/render/Texture.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/UiTypes.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "input/InputSystem.h"
#include "interaction/InteractionSystem.h"
#include "menus/DeveloperShots.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/PictureGallery.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "vehicles/VehicleAirBalloon.h"

using L10N::T;

REFLECT_COMPONENT(ScreenCaptureGroup, UIBase, FIELDS(_renderTexture, _cameraSound, _defaultEffects), CALLS())

namespace {
const InteractionSystem::Verbs captureVerbs([](InteractionSystem& interactions) {
    interactions.AddInteractionHandler(InteractionSystem::Interaction::CaptureScreenShot,
                                       [](const InteractionObject&) { UIManager::Open<ScreenCaptureGroup>(); });
});
}

void ScreenCaptureGroup::OnCreate() {
    if (_renderTexture)
        engine::ui::EventListener::Get(_renderTexture->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
            Close();
        });
    SoundManager::PrepareEvent(_cameraSound);
    ResetScreenEffects();
    OnOpenSucceed.Add(*this, &ScreenCaptureGroup::AskForPermission);
    // The result is told before the picture is dropped. If the save is still running there is
    // nothing to tell yet, and OnSaved does it later.
    OnCloseSucceed.Add(*this, [this] {
        TellWhetherSaved();
        if (_renderTexture)
            _renderTexture->SetMainTexture(nullptr);
    });
    TryClose();
}

void ScreenCaptureGroup::OnFirstFrame() {
    // On a balloon just the Tilt flag is taken out and other effects stay. A null balloon puts
    // back the whole default set, so effects toggled in between are lost.
    VehicleAirBalloon::HoveringChanged.Add(*this, [this](const VehicleAirBalloon* balloon) {
        if (balloon)
            ToggleScreenEffect(EffectEnum::Tilt, false);
        else
            ResetScreenEffects();
    });
    if (DeveloperMode::IsOn)
        InputSystem::Instance().On(InputCommand::ScreenCapture, *this, &TakeDeveloperShots);
}

void ScreenCaptureGroup::ToggleScreenEffect(EffectEnum effect, bool on) {
    // Effects are bit flags: with 0b01 set, switching 0b10 on gives 0b11, and switching 0b01 off
    // then leaves 0b10.
    const int before = static_cast<int>(_effect), flags = static_cast<int>(effect);
    _effect = static_cast<EffectEnum>(on ? before | flags : before & ~flags);
}

void ScreenCaptureGroup::AskForPermission() {
    ZimAPI::RequestAndroidPermission("android.permission.WRITE_EXTERNAL_STORAGE", "",
                                     [self = engine::Ref<ScreenCaptureGroup>(this)](bool isGranted) {
                                         // The answer may come after the screen was closed, and
                                         // then no picture is taken. A refusal closes the screen,
                                         // as there would be nothing to show.
                                         if (!self || !self->IsOpened())
                                             return;
                                         if (isGranted)
                                             self->TakePicture();
                                         else
                                             self->Close();
                                     });
    // Runs whatever the answer to the request will be, so refused openings count as well.
    CountOpening();
}

// The advertising kit wants to know of the first and the tenth picture.
void ScreenCaptureGroup::CountOpening() {
    constexpr std::string_view Key = "screen_capture_count_for_brisol";
    const int count = Preferences::GetInt(Key, Preferences::Level::User);
    // The stored number is that of earlier openings, so 0 means this is the first and 9 the tenth.
    // It stops at 10, and from then on nothing is written.
    if (count >= 10)
        return;
    if (count == 0)
        AdvertisingKit::CreatePlacement("Take1Screenshot");
    else if (count == 9)
        AdvertisingKit::CreatePlacement("Take10Screenshots");
    Preferences::SetInt(Key, count + 1, Preferences::Level::User);
}

void ScreenCaptureGroup::HideInGameUI(bool hide) {
    const engine::SceneObject* inGameUI = Object().Owner().Find("InGameUI");
    // Works through the alpha, so the object itself stays active.
    if (auto* panel = inGameUI ? inGameUI->Get<engine::ui::Panel>() : nullptr)
        panel->SetAlpha(hide ? 0 : 1);
}

void ScreenCaptureGroup::TakePicture() {
    HideInGameUI(true);
    // Kept in a member so that ShowPicture turns on the lines of this same estate, even if the
    // current one has changed by then.
    _currentEstate = EstateSystem::Instance().CurrentEstate;
    if (_currentEstate)
        _currentEstate->SetActiveEstateLines(false);
    ScreenCapture::Capture({.NoUI = true,
                            .Effect = _effect,
                            .Logo = true,
                            .OnResult = [self = engine::Ref<ScreenCaptureGroup>(this)](auto picture) {
                                if (self)
                                    self->ShowPicture(std::move(picture));
                            }});
    SoundManager::PlayEvent(_cameraSound);
}

void ScreenCaptureGroup::ShowPicture(std::shared_ptr<engine::Texture> picture) {
    HideInGameUI(false);
    // Both restorations come before the IsOpened test; otherwise closing the screen during the
    // capture would leave the UI and the estate lines hidden. The exchange also lets go of the
    // estate.
    if (const auto estate = std::exchange(_currentEstate, nullptr))
        estate->SetActiveEstateLines(true);
    if (!IsOpened())
        return;
    // The widget gets a copy of the pointer, because the save below moves the original away.
    if (_renderTexture)
        _renderTexture->SetMainTexture(picture);
    FitPicture();
    PictureGallery::Save(std::move(picture), PictureGallery::NameOfNow(),
                         [self = engine::Ref<ScreenCaptureGroup>(this)](bool isSaved) {
                             if (self)
                                 self->OnSaved(isSaved);
                         });
}

void ScreenCaptureGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    FitPicture();
}

// As large as it goes below the title, in its own shape.
void ScreenCaptureGroup::FitPicture() {
    constexpr float Share = 0.82f;  // of the screen
    const engine::Texture* picture = _renderTexture ? _renderTexture->MainTexture().get() : nullptr;
    // Resizing can call this with no picture on show, and a size of zero would break the division
    // below.
    if (!picture || picture->Width() <= 0 || picture->Height() <= 0)
        return;
    const engine::Vec2 size(picture->Width(), picture->Height());
    const engine::Vec2 room = engine::Vec2(UIManager::ScreenWidth(), UIManager::ScreenHeight()) * Share;
    // The smaller ratio fits both ways. A picture of 2000 by 1000 on a screen of 1000 by 1000 has
    // 820 by 820 of room, so the ratios are 0.41 and 0.82, and 0.41 makes it about 820 by 410.
    const float scale = std::min(room.x / size.x, room.y / size.y);
    const int halfWidth = static_cast<int>(size.x * scale / 2), halfHeight = static_cast<int>(size.y * scale / 2);
    engine::ui::Anchors& anchor = _renderTexture->Anchor;
    // Opposite sides share one relative point, so the absolute offsets alone give the size, half
    // of it to each side.
    anchor.Left.Relative = anchor.Right.Relative = 0.5f;
    anchor.Bottom.Relative = anchor.Top.Relative = 0.44f;
    anchor.Left.Absolute = -halfWidth;
    anchor.Right.Absolute = halfWidth;
    anchor.Bottom.Absolute = -halfHeight;
    anchor.Top.Absolute = halfHeight;
    UIUtility::ResetAndUpdateAnchors(&Object());  // the paper around it, too
}

// The player hears of it when the picture is closed, which may be before it is saved.
void ScreenCaptureGroup::OnSaved(bool isSaved) {
    // While the screen is open the result waits in _saving until closing tells it.
    _saving = isSaved ? Saving::Done : Saving::Failed;
    if (!IsOpened())
        TellWhetherSaved();
}

void ScreenCaptureGroup::TellWhetherSaved() {
    constexpr float MessageTime = 2;
    // Closing and OnSaved both come here; taking the value out leaves None, so one result is not
    // told twice.
    const Saving saving = std::exchange(_saving, Saving::None);
    if (saving == Saving::Done)
        UIManager::SystemMsg(T::_("스크린샷이 저장되었습니다."), MessageTime);
    else if (saving == Saving::Failed)
        UIManager::SystemMsg(T::_("스크린샷을 저장하지 못했습니다."), MessageTime);
}
