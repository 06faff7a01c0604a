#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/OrderedMap.h"

namespace Logic::Item {

// What something must be to serve: as a material, as a tool, as what a buyer looks for.
class TagFilterBase {
public:
    struct Tag {
        std::string Id;
        int Level = 0;  // the lowest that will do
        std::string GetName() const;
    };

    virtual ~TagFilterBase() = default;
    virtual int Count() const = 0;
    virtual std::string GetName() const = 0;
    virtual int RequiredLevel() const = 0;
    virtual std::vector<std::string> GetIdArray() const = 0;
    virtual std::string FirstElementId() const = 0;
};

// Any one of several tags will do. Without tags it asks for nothing.
class OrTagFilter : public TagFilterBase {
public:
    OrTagFilter() = default;
    explicit OrTagFilter(std::vector<Tag> tags);
    explicit OrTagFilter(const engine::OrderedMap<std::string, int>& levels);  // by tag; bare hands ask for nothing
    OrTagFilter(std::span<const std::string> tags, int level);
    OrTagFilter(std::string id, int level) : Tags{{std::move(id), level}} {}

    std::vector<Tag> Tags;

    int Count() const override { return static_cast<int>(Tags.size()); }
    std::string GetName() const override;
    int RequiredLevel() const override { return Tags.empty() ? 0 : Tags.front().Level; }
    std::vector<std::string> GetIdArray() const override;
    std::string FirstElementId() const override { return Tags.empty() ? std::string() : Tags.front().Id; }

    static int GetLevelFromFirstTag(const OrTagFilter& tags, const OrTagFilter& materials);

    friend bool operator==(const OrTagFilter& a, const OrTagFilter& b);
};

// Exactly this tag.
class SingularTagFilter : public TagFilterBase {
public:
    SingularTagFilter(std::string id, int level) : Id(std::move(id)), _level(level) {}

    std::string Id;

    int Count() const override { return Id.empty() ? 0 : 1; }
    std::string GetName() const override;
    int RequiredLevel() const override { return _level; }
    std::vector<std::string> GetIdArray() const override { return {Id}; }
    std::string FirstElementId() const override { return Id; }

private:
    int _level;
};

// Tells filters apart where they are keys. One that asks for nothing is like none.
struct TagFilterComparer {
    static bool CheckEqual(const TagFilterBase* x, const TagFilterBase* y);
    static std::size_t GetHashCode(const TagFilterBase& filter);
};
}
