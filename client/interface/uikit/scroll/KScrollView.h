#pragma once

#include <vector>

#include "uikit/ListObjectPool.h"
#include "uikit/scroll/KScrollViewBase.h"

// A list of nodes that all exist, cloned from one template.
class KScrollView : public KScrollViewBase {
public:
    ListObjectPool<engine::SceneObject>& Nodes();

    REFLECTED_COMPONENT(KScrollView)

protected:
    float OnUpdateLayout(bool instant) override;
    engine::ui::Widget* GetNode(int index) override;
    int GetNodeCount() override { return Nodes().Count(); }

private:
    engine::Ref<engine::SceneObject> _baseObject;
    ListObjectPool<engine::SceneObject> _nodes;
};

// A list of widgets that the screen gives.
class KWidgetScrollView : public KScrollViewBase {
public:
    std::vector<engine::Ref<engine::ui::Widget>> Widgets;

    REFLECTED_COMPONENT(KWidgetScrollView)

protected:
    float OnUpdateLayout(bool instant) override;
    engine::ui::Widget* GetNode(int index) override;
    int GetNodeCount() override { return static_cast<int>(Widgets.size()); }
};
