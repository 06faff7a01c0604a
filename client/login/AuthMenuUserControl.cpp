/*
 * Fits the title menu into the safe part of the screen and fills its labels. A resize recomputes
 * the anchors, while the login flow sets the explanation and the version line from outside. Labels
 * or content that aren't set are skipped.
 */
#include "login/AuthMenuUserControl.h"

#include "core/GameManager.h"
#include "core/Preferences.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Widget.h"
#include "login/ZimAPI.h"
#include "ui/UIRootResizer.h"

using engine::Concat;

REFLECT_COMPONENT(AuthMenuUserControl, engine::Component, FIELDS(_mainContent, _explainLabel, _versionInfoLabel),
                  CALLS())

void AuthMenuUserControl::OnFirstFrame() {
    UIRootResizer::AddOnScreenResized(*this, [this] { OnScreenResized(); });
    // The server isn't known yet, so the line starts with the client's version alone.
    UpdateVersionInfo({});
}

void AuthMenuUserControl::OnScreenResized() {
    if (!_mainContent)
        return;
    const engine::Rect safe = UIRootResizer::GetSafeRect();
    const auto width = static_cast<float>(UIRootResizer::ScreenWidth);
    const auto height = static_cast<float>(UIRootResizer::ScreenHeight);
    engine::ui::Anchors& anchor = _mainContent->Anchor;
    // The safe rectangle is in fractions of the screen. If it spans 0.125 to 0.875 of a width of
    // 1600, the left offset is 200 and the right one -200; right and top are negative because they
    // count inwards from the far edges.
    anchor.Left.Absolute = static_cast<int>(width * safe.X);
    anchor.Bottom.Absolute = static_cast<int>(height * safe.Y);
    anchor.Right.Absolute = -static_cast<int>(width * (1 - safe.Right()));
    anchor.Top.Absolute = -static_cast<int>(height * (1 - safe.Top()));
    // Comes last, so that what lies below is laid out with all four new offsets.
    engine::ui::UpdateAnchorsBelow(_mainContent->Object());
}

void AuthMenuUserControl::SetExplainLabel(std::string_view text, bool important) {
    if (_explainLabel && (important || GameManager::Emigrated == GameManager::EmigratedType::None))
        _explainLabel->SetText(text);
}

void AuthMenuUserControl::UpdateVersionInfo(std::string_view serverVersion) {
    if (!_versionInfoLabel)
        return;
    // The text is built anew on each call, so a call without a server version removes one shown
    // before.
    std::string text = Concat("* Client: ", CurrentBundleVersion::GetClientVersion());
    if (!serverVersion.empty())
        text += Concat(" / Server: ", serverVersion);
    if (const std::string& account = ZimAPI::Login().QPA; !account.empty())
        text += Concat(" / QPA: ", account);
    _versionInfoLabel->SetText(text);
}
