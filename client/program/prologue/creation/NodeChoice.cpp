/*
 * Sizes a pooled list, tells its click handler which node was hit, and marks or labels nodes by
 * index.
 */
#include "prologue/creation/NodeChoice.h"

#include "engine/ui/Label.h"
#include "uikit/SelectableWidget.h"

void NodeChoice::Fill(ListObjectPool<engine::SceneObject>& nodes, int count, const std::function<void(int)>& clicked) {
    nodes.Set(count);
    for (int i = 0; i < count; ++i)
        nodes.Get<Selectable>(i)->Clicked.Set([clicked, i] { clicked(i); });
}

void NodeChoice::SelectOnly(const ListObjectPool<engine::SceneObject>& nodes, int index) {
    // Visits all nodes, so the former choice is cleared as well; an index outside the list leaves
    // none selected.
    for (int i = 0; i < nodes.Count(); ++i)
        nodes.Get<Selectable>(i)->SetSelected(i == index);
}

void NodeChoice::SetText(const ListObjectPool<engine::SceneObject>& nodes, int index, std::string_view text) {
    nodes[index]->GetInChildren<engine::ui::Label>(true)->SetText(text);
}
