#pragma once

#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class PrerequisiteLoader;

// While the rest of the game is downloaded, players read what others have noted down.
class PrologueWaitDownloadGroup : public UIBase {
public:
    PrerequisiteLoader& Loader() const;
    void SetDonwloadWarning(std::string_view text);

    void OnFrame() override;

    REFLECTED_COMPONENT(PrologueWaitDownloadGroup)

protected:
    bool TryOpen() override;

private:
    void ChangeContent();

    engine::Ref<PrerequisiteLoader> _prerequsiteLoader;
    engine::Ref<engine::ui::Label> _contentLabel, _downloadWarning;
    float _term = 8;  // seconds for each text
    float _timer = 0;
};
