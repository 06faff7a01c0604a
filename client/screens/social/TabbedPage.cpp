#include "social/TabbedPage.h"

#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IconTabList.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"

void UI::FitTabbedPage(RectLayoutComponent& areas, Control::IconTabList& tabs) {
    using engine::ui::ScrollMovement;
    areas.UpdateLayout();
    UIUtility::UpdateAnchors(&areas.Object());
    tabs.SetScrollViewMovement(UIManager::IsPortrait ? ScrollMovement::Horizontal : ScrollMovement::Vertical);
}

void UI::ShowSearching(engine::ui::Label& hint) {
    hint.SetText(L10N::T::_("검색 중"));
    if (PopupGroup* popups = UIManager::Popup())
        popups->LoadingRing()->AttachToWidget(hint.Object(), {0, 70, 0});
}

void UI::EndSearching(const engine::ui::Label& hint) {
    if (PopupGroup* popups = UIManager::Popup())
        popups->LoadingRing()->DetachFromWidget(hint.Object());
}
