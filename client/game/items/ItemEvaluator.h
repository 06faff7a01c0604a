#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Logic::Item {

struct ItemData;

// A condition that an item meets or not. Nothing meets none.
class IItemEvaluator {
public:
    virtual ~IItemEvaluator() = default;
    virtual bool Evaluate(const ItemData* item) const = 0;
};

// A condition written as text, such as "axe & !(broken | wet)". What the names mean is up to the kind of evaluator.
// A text that can't be read is taken as one name. Build it once for many items.
class ItemEvaluator : public IItemEvaluator {
public:
    using Predicate = bool (*)(const ItemData&, std::string_view name);

    ItemEvaluator(std::string text, Predicate predicate);
    bool Evaluate(const ItemData* item) const override;

    static int Priority(std::string_view op);  // throws for what is no operator

private:
    bool Convert();

    std::string _value;
    Predicate _predicate;
    std::vector<std::string> _expression;  // in postfix order; empty for a single name
};

// The names are tags, of the item or of what is in it.
class TagEvaluator : public ItemEvaluator {
public:
    explicit TagEvaluator(std::string text);
};

// The names are what kinds of items are called.
class PrototypeEvaluator : public ItemEvaluator {
public:
    explicit PrototypeEvaluator(std::string text);
};

class AndEvaluator : public IItemEvaluator {
public:
    using Part = std::shared_ptr<const IItemEvaluator>;
    AndEvaluator(Part left, Part right) : _left(std::move(left)), _right(std::move(right)) {}
    bool Evaluate(const ItemData* item) const override { return _left->Evaluate(item) && _right->Evaluate(item); }

private:
    Part _left, _right;
};

class OrEvaluator : public IItemEvaluator {
public:
    using Part = std::shared_ptr<const IItemEvaluator>;
    OrEvaluator(Part left, Part right) : _left(std::move(left)), _right(std::move(right)) {}
    bool Evaluate(const ItemData* item) const override { return _left->Evaluate(item) || _right->Evaluate(item); }

private:
    Part _left, _right;
};
}
