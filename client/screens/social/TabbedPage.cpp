#include "social/TabbedPage.h"

#include "engine/ui/DragScrollView.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IconTabList.h"
#include "uikit/RectLayout.h"

void UI::FitTabbedPage(RectLayoutComponent& areas, Control::IconTabList& tabs) {
    using engine::ui::ScrollMovement;
    areas.UpdateLayout();
    UIUtility::UpdateAnchors(&areas.Object());
    tabs.SetScrollViewMovement(UIManager::IsPortrait ? ScrollMovement::Horizontal : ScrollMovement::Vertical);
}
