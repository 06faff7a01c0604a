#pragma once

class RectLayoutComponent;
namespace UI::Control {
class IconTabList;
}

namespace UI {

// Lays out a window of tabs and a page: tabs at the left of a wide screen, at the head of a tall one.
void FitTabbedPage(RectLayoutComponent& areas, Control::IconTabList& tabs);
}
