/*
 * Puts the searching text on a page's label and hangs the popup group's loading ring there;
 * EndSearching needs that same label to take the ring off.
 */
#include "social/TabbedPage.h"

#include "engine/ui/Label.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"

void UI::ShowSearching(engine::ui::Label& hint) {
    hint.SetText(L10N::T::_("검색 중"));
    if (PopupGroup* popups = UIManager::Popup())
        popups->LoadingRing()->AttachToWidget(hint.Object(), {0, 70, 0});
}

void UI::EndSearching(const engine::ui::Label& hint) {
    if (PopupGroup* popups = UIManager::Popup())
        popups->LoadingRing()->DetachFromWidget(hint.Object());
}
