#pragma once

namespace engine::ui {
class Label;
}
class RectLayoutComponent;
namespace UI::Control {
class IconTabList;
}

namespace UI {

// Lays out a window of tabs and a page: tabs at the left of a wide screen, at the head of a tall one.
void FitTabbedPage(RectLayoutComponent& areas, Control::IconTabList& tabs);

// While a page waits for what was searched, `hint` says so under a turning ring. Whoever has the answer sets its text.
void ShowSearching(engine::ui::Label& hint);
void EndSearching(const engine::ui::Label& hint);
}
