#pragma once

namespace engine::ui {
class Label;
}

namespace UI {

// While a page waits for what was searched, `hint` says so under a turning ring. Whoever has the answer sets its text.
void ShowSearching(engine::ui::Label& hint);
void EndSearching(const engine::ui::Label& hint);
}
