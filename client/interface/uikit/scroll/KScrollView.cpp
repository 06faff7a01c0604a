/*
 * Lays out nodes that all exist, one after the other, and gives the base class the length they
 * take. KScrollView clones its nodes from a template, KWidgetScrollView uses the widgets put into
 * its vector.
 */
#include "uikit/scroll/KScrollView.h"

#include "engine/objects/ReflectComponent.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(KScrollView, KScrollViewBase, FIELDS(_baseObject), CALLS())
REFLECT_COMPONENT(KWidgetScrollView, KScrollViewBase, FIELDS((Widgets, "_widgets")), CALLS())

using engine::ui::Widget;

// The pool gets its template at the first call, so use this and not _nodes until then. The
// template itself is switched off and serves for cloning only.
ListObjectPool<engine::SceneObject>& KScrollView::Nodes() {
    if (!_nodes.BaseObject() && _baseObject) {
        _nodes.SetBaseObject(_baseObject);
        _baseObject->SetActive(false);
    }
    return _nodes;
}

// Null outside the range; the base class counts such an index as hidden.
Widget* KScrollView::GetNode(int index) {
    return index >= 0 && index < Nodes().Count() ? _nodes[index]->Get<Widget>() : nullptr;
}

float KScrollView::OnUpdateLayout(bool instant) {
    std::vector<Widget*> widgets;
    for (const engine::SceneObject* node : Nodes())
        widgets.push_back(node->Get<Widget>());
    return UIUtility::WidgetsReposition(widgets, GetBasePosition(), Vector(), Margin(), instant);
}

Widget* KWidgetScrollView::GetNode(int index) {
    return index >= 0 && index < GetNodeCount() ? Widgets[static_cast<std::size_t>(index)].Get() : nullptr;
}

float KWidgetScrollView::OnUpdateLayout(bool instant) {
    const std::vector<Widget*> widgets(Widgets.begin(), Widgets.end());
    return UIUtility::WidgetsReposition(widgets, GetBasePosition(), Vector(), Margin(), instant);
}
