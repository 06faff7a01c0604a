/*
 * Shows a random memo text and replaces it each time a countdown runs out. Opening clears the
 * warning and shows the first text, which also starts the countdown; the frame update does the
 * rest.
 */
#include "prologue/PrologueWaitDownloadGroup.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "progression/EncyclopediaSystem.h"
#include "title/TitleLoadingGroup.h"

REFLECT_COMPONENT(PrologueWaitDownloadGroup, UIBase, FIELDS(_prerequsiteLoader, _contentLabel, _downloadWarning, _term),
                  CALLS())

bool PrologueWaitDownloadGroup::TryOpen() {
    UIBase::TryOpen();
    SetDonwloadWarning("");
    ChangeContent();
    return true;
}

PrerequisiteLoader& PrologueWaitDownloadGroup::Loader() const {
    return *_prerequsiteLoader;
}

void PrologueWaitDownloadGroup::SetDonwloadWarning(std::string_view text) {
    _downloadWarning->SetText(text);
}

void PrologueWaitDownloadGroup::ChangeContent() {
    const int memo = EncyclopediaSystem::GetRandomMemo(EncyclopediaSystem::MemoType::Fiction, false);
    _contentLabel->SetText(memo < 0 ? ""
                                    : EncyclopediaSystem::GetMemoFullText(EncyclopediaSystem::MemoType::Fiction, memo));
    // Restarted even if no memo was found, so a blank text also stays for a full term.
    _timer = _term;
}

void PrologueWaitDownloadGroup::OnFrame() {
    // The countdown stands still while the group is closed.
    if (IsOpened() && (_timer -= engine::Time::Delta) <= 0)
        ChangeContent();
}
