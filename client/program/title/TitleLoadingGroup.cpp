/*
 * Shows the progress of the first download and plays the curtain over the title. The loader hands
 * its callbacks to AssetBundleManager, which drives it from then on: counts and file progress end
 * up in the same label, and the last callback hides the loader. The curtain either fades in and
 * then calls back, or is put at its end state at once.
 */
#include "title/TitleLoadingGroup.h"

#include "assets/AssetBundleManager.h"
#include "core/DeveloperMode.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Tweens.h"
#include "text/T.h"

using engine::Concat;
using L10N::T;

REFLECT_COMPONENT(PrerequisiteLoader, engine::Component, FIELDS(_loadingSlider, _loadingProgress), CALLS())
REFLECT_COMPONENT(TitleLoadingGroup, engine::Component, FIELDS(_prerequisiteLoader, _loadingCuratin, _tweener), CALLS())

void PrerequisiteLoader::Download(std::function<void(int megabytes)> found, std::function<void(bool isDone)> finished) {
    AssetBundleManager& assets = *AssetBundleManager::Instance();
    TotalCount = assets.PrerequsitesCount();
    // The callbacks can outlive this component, so each holds a Ref and tests it before use.
    const engine::Ref self(this);
    assets.StartPrerequisiteLoading(
        [self](int number, int retryCount, const std::string& file) {
            if (self)
                self->ProgressChanged(number, retryCount, file);
        },
        [self](float progress) {
            if (self)
                self->DetailedProgressChanged(progress);
        },
        [self, finished = std::move(finished)](bool isDone) {
            if (!self)
                return;
            self->Object().SetActive(false);
            finished(isDone);
        },
        [self, found = std::move(found)](int megabytes, int filesLeft) {
            if (!self)
                return;
            // The number of files left replaces the first count as the total. With none left the
            // loader stays hidden and `found` is not called.
            self->TotalCount = filesLeft;
            self->Object().SetActive(filesLeft > 0);
            if (filesLeft > 0)
                found(megabytes);
        });
}

void PrerequisiteLoader::ProgressChanged(int count, int retryCount, std::string_view fileName) {
    _lastFileProgress = 0;
    // Keeps what follows the last '$': "a$b" gives "b". Without a '$', npos + 1 wraps to 0 and the
    // whole name stays.
    _lastFileName = fileName.substr(fileName.rfind('$') + 1);
    // The dots show that retries go on: retry 1 adds two, retry 4 five, retry 5 one again.
    if (retryCount > 0)
        _lastFileName.append(static_cast<std::size_t>(retryCount % 5 + 1), '.');
    _lastCount = count;
    // An empty total counts as full, which also avoids dividing by zero; 3 of 12 files give 0.25.
    _loadingSlider->SetValue(TotalCount < 1 ? 1 : static_cast<float>(count) / static_cast<float>(TotalCount));
    UpdateLabel();
}

void PrerequisiteLoader::DetailedProgressChanged(float progress) {
    _lastFileProgress = progress;
    UpdateLabel();
}

void PrerequisiteLoader::UpdateLabel() {
    std::string text = T::_("다운로드 중: {0} / {1}", _lastCount, TotalCount);
    if (DeveloperMode::IsOn)
        text += Concat(" (", _lastFileName, ' ', engine::Fixed(_lastFileProgress * 100, 1), "%)");
    _loadingProgress->SetText(text);
}

float TitleLoadingGroup::Duration() const {
    return _tweener->Duration;
}

engine::SceneObject& TitleLoadingGroup::LoadingCurtain() const {
    return _loadingCuratin->Object();
}

void TitleLoadingGroup::Play(std::function<void()> finished) {
    Object().SetActive(true);
    LoadingCurtain().SetActive(true);
    _tweener->Finished.Set(std::move(finished));
    _tweener->PlayForward();
    _tweener->ResetToBeginning();
}

void TitleLoadingGroup::HideTitleSceneWithCurtain() {
    Object().SetActive(true);
    LoadingCurtain().SetActive(true);
    // The tween is switched off and sampled at 1, its end, so no fade is seen.
    _tweener->SetEnabled(false);
    _tweener->Sample(1, true);
}
