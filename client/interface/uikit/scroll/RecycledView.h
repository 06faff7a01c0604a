#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <utility>
#include <vector>

#include "core/Point2.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Widget.h"

class KScrollViewBase;

// Shows a list of any length with few nodes: those whose items leave the view are used again for those that come into
// it. This part knows widgets and numbers of items alone; RecycledListView binds them to the items themselves.
class RecycledView {
public:
    RecycledView(KScrollViewBase& scroll, engine::ui::Widget& pattern);
    virtual ~RecycledView() = default;
    RecycledView(const RecycledView&) = delete;
    RecycledView& operator=(const RecycledView&) = delete;

    virtual int Count() const = 0;
    int Begin() const { return _begin; }                // the item that the first node shows; -1 for none
    int CurrentIndex() const { return _currentIndex; }  // the item that is being bound now

    virtual void Reset() { _begin = -1; }
    void Refresh();  // shows what lies in the view now
    void Redraw();   // binds all of it again
    void NodeResize(Point2 size);

protected:
    // Where items lie, counted from the start of the first one.
    virtual int GetOffsetIndex(float offset) = 0;  // the first item of the line at that offset
    virtual float GetNodeOffset(int index) = 0;
    virtual float GetLength(const engine::ui::Widget& node) const;  // along the list
    virtual void Place(const std::vector<engine::ui::Widget*>& nodes, float offset) = 0;
    // How many items from `index` on are needed to fill the view up to `end`; binds them with NodeAt.
    virtual int Fill(int index, float end) = 0;

    virtual void Bind(engine::ui::Widget& node, int index) = 0;
    virtual void InitNode(engine::ui::Widget& node) = 0;

    engine::ui::Widget& NodeAt(int number, int index);  // the bound node of that number; binds a new one to the item
    engine::ui::Widget& PopNode();
    void PushNode(engine::ui::Widget& node) { _pools.push_back(&node); }
    void SetNode(engine::ui::Widget& node, int index);
    KScrollViewBase& Scroll() const { return _scroll; }
    engine::ui::Widget& Pattern() const { return _pattern; }
    const std::deque<engine::ui::Widget*>& BoundNodes() const { return _nodes; }

private:
    void BeginAt(int index);
    void Release(std::size_t kept);

    KScrollViewBase& _scroll;
    engine::ui::Widget& _pattern;
    std::deque<engine::ui::Widget*> _nodes;  // node k shows item Begin + k
    std::vector<engine::ui::Widget*> _pools;
    int _begin = -1;
    int _currentIndex = -1;
    bool _hasChanged = false;
};

// The same with the items, and with nodes of a component's class. Kind is how the nodes are arranged.
template <class T, class TC, class Kind>
class RecycledListView : public Kind {
public:
    using Setter = std::function<void(TC& node, const T& item)>;
    using Initializer = std::function<void(TC& node)>;

    template <class Scroll>
    RecycledListView(Scroll& scroll, engine::ui::Widget& pattern, Setter setter, Initializer initFunc)
        : Kind(scroll, pattern), _setter(std::move(setter)), _initFunc(std::move(initFunc)) {}

    void SetList(std::vector<T> list) {
        _list = std::move(list);
        this->Reset();
        this->Refresh();
    }
    const std::vector<T>& Items() const { return _list; }
    int Count() const override { return static_cast<int>(_list.size()); }

    std::vector<TC*> List() const {  // the nodes that show something, in order
        std::vector<TC*> nodes;
        for (const engine::ui::Widget* node : this->BoundNodes())
            nodes.push_back(node->Object().template Get<TC>());
        return nodes;
    }
    int IndexOf(const TC& node) const {  // -1 for one that shows nothing
        const auto& nodes = this->BoundNodes();
        const auto found = std::find_if(nodes.begin(), nodes.end(), [&node](const engine::ui::Widget* bound) {
            return &bound->Object() == &node.Object();
        });
        return found == nodes.end() ? -1 : this->Begin() + static_cast<int>(found - nodes.begin());
    }

protected:
    void Bind(engine::ui::Widget& node, int index) override {
        if (TC* typed = node.Object().template Get<TC>())
            _setter(*typed, _list[static_cast<std::size_t>(index)]);
    }
    void InitNode(engine::ui::Widget& node) override {
        if (TC* typed = _initFunc ? node.Object().template Get<TC>() : nullptr)
            _initFunc(*typed);
    }

private:
    Setter _setter;
    Initializer _initFunc;
    std::vector<T> _list;
};
