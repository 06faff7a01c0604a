#pragma once

#include <functional>
#include <iterator>
#include <vector>

#include "engine/objects/SceneObject.h"

// The nodes of a list, cloned from one template node of the layout. Nodes are made when they are first needed and kept
// in reserve when they are not: the first Count() are shown, the rest waits, hidden.
//
//   _rows.BeginLoad();
//   for (const Item& item : items)
//       _rows.GetNext()->Show(item);
//   _rows.EndLoad();
//
// This part knows objects alone; ListObjectPool<T> hands out their components.
class ListObjectPoolBase {
public:
    ListObjectPoolBase() = default;
    ListObjectPoolBase(const ListObjectPoolBase&) = delete;
    ListObjectPoolBase& operator=(const ListObjectPoolBase&) = delete;

    engine::SceneObject* BaseObject() const { return _base; }
    void SetBaseObject(engine::SceneObject* base) { _base = base; }
    bool UseBase() const { return _useBase; }  // the template itself is the first node
    void SetUseBase(bool useBase) { _useBase = useBase; }
    engine::SceneObject* Parent() const;

    int Count() const { return _count; }
    void Set(int count);  // exactly the first `count` nodes are shown
    void Clear() { Set(0); }
    void Remove(int index);  // a shown node goes to the reserve
    bool Swap(int first, int second);

    // Lays the shown nodes in a row along `direction`, from the edge of the template on; answers the row's length.
    float Reposition(const engine::Vec3& direction, int margin);

    // Nodes that a pass has handed out keep their state until its end, which shows exactly them.
    void BeginLoad() { _loadCount = 0; }
    void EndLoad() { Set(_loadCount); }

protected:
    // Sets up once; later calls change nothing.
    void Init(std::function<void(engine::SceneObject&)> initialize, engine::SceneObject* parent);

    engine::SceneObject* AddObject();
    engine::SceneObject* NextObject();
    engine::SceneObject* ObjectAt(int index) const;  // throws for one that is not held
    engine::SceneObject* GetOrAddObject(int index);
    engine::SceneObject* GetNodeObject(int index);  // null for a negative index and without a template
    int IndexOfObject(const engine::SceneObject* object) const;

private:
    std::function<void(engine::SceneObject&)> _initialize;
    std::vector<engine::Ref<engine::SceneObject>> _list;
    engine::Ref<engine::SceneObject> _base;
    engine::Ref<engine::SceneObject> _parent;
    bool _useBase = false;
    bool _initialized = false;
    int _count = 0;
    int _loadCount = 0;
};

template <class T>
class ListObjectPool : public ListObjectPoolBase {
public:
    // `initialize` runs once for every node that joins.
    void Init(std::function<void(T&)> initialize = {}, engine::SceneObject* parent = nullptr) {
        std::function<void(engine::SceneObject&)> forObject;
        if (initialize)
            forObject = [initialize = std::move(initialize)](engine::SceneObject& object) {
                if (T* node = As(&object))
                    initialize(*node);
            };
        ListObjectPoolBase::Init(std::move(forObject), parent);
    }
    void SetBase(T* base) { SetBaseObject(base ? ObjectOf(*base) : nullptr); }

    T* Add() { return As(AddObject()); }
    T* GetNext() { return As(NextObject()); }
    T* GetOrAdd(int index) { return As(GetOrAddObject(index)); }
    T* GetNode(int index) { return As(GetNodeObject(index)); }
    T* operator[](int index) const { return As(ObjectAt(index)); }
    int IndexOf(const T* node) const { return node ? IndexOfObject(ObjectOf(const_cast<T&>(*node))) : -1; }

    // Another component of a node.
    template <class Other>
    Other* Get(int index) const {
        engine::SceneObject* object = ObjectAt(index);
        return object ? object->template Get<Other>() : nullptr;
    }

    // The nodes in use.
    class Iterator {
    public:
        using iterator_category = std::input_iterator_tag;
        using value_type = T*;
        using difference_type = std::ptrdiff_t;
        using pointer = void;
        using reference = T*;

        Iterator(const ListObjectPool& pool, int index) : _pool(&pool), _index(index) {}
        T* operator*() const { return (*_pool)[_index]; }
        Iterator& operator++() {
            ++_index;
            return *this;
        }
        friend bool operator==(const Iterator&, const Iterator&) = default;

    private:
        const ListObjectPool* _pool;
        int _index;
    };
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, Count()}; }

private:
    static T* As(engine::SceneObject* object) {
        if constexpr (std::is_same_v<T, engine::SceneObject>)
            return object;
        else
            return object ? object->template Get<T>() : nullptr;
    }
    static engine::SceneObject* ObjectOf(T& node) {
        if constexpr (std::is_same_v<T, engine::SceneObject>)
            return &node;
        else
            return &node.Object();
    }
};
