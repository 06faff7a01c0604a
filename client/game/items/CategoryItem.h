#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "uikit/Notification.h"

// What players can make, by categories: recipes for items, blueprints for buildings. The server says which of them the
// player has, which he likes and which are new to him.
namespace Crafting {

class CategoryItem : public Logic::Notification::INotificationable {
public:
    std::string Id;
    std::string Name;
    std::string Category;  // the id of the one that holds it
    std::string Icon;
    std::string Season;
    bool Available = false;  // the player knows how
    bool Like = false;

    // On while it is new to the player.
    Logic::Notification::Toggle& GetNotification() override;

protected:
    virtual std::string_view KindName() const = 0;  // a part of the key under which its badge is saved

private:
    std::unique_ptr<Logic::Notification::Toggle> _notification;  // made on first use
};
using CategoryItemPtr = std::shared_ptr<CategoryItem>;

class Category : public Logic::Notification::INotificationable {
public:
    std::string Id;
    std::string Name;

    virtual int ItemCount() const = 0;
    virtual CategoryItemPtr GetItem(int index) const = 0;

    Logic::Notification::Container& GetNotification() override { return _notification; }
    void Init();               // adds up the badges of its items
    void ClearNotification();  // the player has seen them

    static std::string GetLocalizedName(std::string_view id);  // also of subcategories

private:
    Logic::Notification::Container _notification;
};
using CategoryPtr = std::shared_ptr<Category>;

template <class T>
class CategoryGeneric : public Category {
public:
    std::vector<std::shared_ptr<T>> Items;

    int ItemCount() const override { return static_cast<int>(Items.size()); }
    CategoryItemPtr GetItem(int index) const override { return Items[static_cast<std::size_t>(index)]; }
};

// The whole catalogue of one kind. New design data fills it anew; whoever keeps an item of the old one can still read
// it.
template <class T, class TCategory>
class GenericRecipeContainer : public Logic::Notification::INotificationable {
public:
    using ItemPtr = std::shared_ptr<T>;
    using Ids = std::vector<std::string>;

    const std::vector<std::shared_ptr<TCategory>>& Categories() const { return _categoryList; }
    std::shared_ptr<TCategory> GetCategory(std::string_view id) const {
        return FindCategory([id](const TCategory& category) { return category.Id == id; });
    }
    ItemPtr GetRecipe(std::string_view id) const {
        return Find([id](const T& item) { return item.Id == id; });
    }
    std::vector<ItemPtr> GetRecipes() const {
        std::vector<ItemPtr> all;
        for (const auto& category : _categoryList)
            all.insert(all.end(), category->Items.begin(), category->Items.end());
        return all;
    }
    // The first that passes, in the order in which they are shown; null for none.
    template <class Test>
    ItemPtr Find(Test test) const {
        for (const auto& category : _categoryList)
            for (const ItemPtr& item : category->Items)
                if (test(*item))
                    return item;
        return nullptr;
    }

    Logic::Notification::Container& GetNotification() override { return _notification; }

    // What the server says. Badges of what the player can't make any more go out.
    void SetAvailableList(const Ids& availableList, const Ids& newList);
    void SetLikeList(const Ids& likeList);

protected:
    void Clear() { _categoryList.clear(); }
    void Add(ItemPtr item);  // to its category, which follows the others when it is the first in it
    void OnInit();           // once everything is there

private:
    template <class Test>
    std::shared_ptr<TCategory> FindCategory(Test test) const {
        for (const auto& category : _categoryList)
            if (test(*category))
                return category;
        return nullptr;
    }

    std::vector<std::shared_ptr<TCategory>> _categoryList;
    Logic::Notification::Container _notification;
};

template <class T, class TCategory>
void GenericRecipeContainer<T, TCategory>::Add(ItemPtr item) {
    std::shared_ptr<TCategory> category = GetCategory(item->Category);
    if (!category) {
        category = std::make_shared<TCategory>();
        category->Id = item->Category;
        category->Name = Category::GetLocalizedName(item->Category);
        _categoryList.push_back(category);
    }
    category->Items.push_back(std::move(item));
}

template <class T, class TCategory>
void GenericRecipeContainer<T, TCategory>::OnInit() {
    _notification.BeginSetting();
    _notification.ClearChild();
    for (const auto& category : _categoryList) {
        category->Init();
        _notification.AddChild(*category);
    }
    _notification.EndSetting();
    _notification.Refresh();
}

template <class T, class TCategory>
void GenericRecipeContainer<T, TCategory>::SetAvailableList(const Ids& availableList, const Ids& newList) {
    const std::set<std::string_view> available(availableList.begin(), availableList.end());
    const std::set<std::string_view> isNew(newList.begin(), newList.end());
    _notification.BeginSetting();
    for (const auto& category : _categoryList) {
        category->GetNotification().BeginSetting();
        for (const ItemPtr& item : category->Items) {
            item->Available = available.contains(item->Id);
            if (isNew.contains(item->Id))
                item->GetNotification().SetOn(true);
            else if (!item->Available)
                item->GetNotification().SetOn(false);
        }
        category->GetNotification().EndSetting();
    }
    _notification.EndSetting();
}

template <class T, class TCategory>
void GenericRecipeContainer<T, TCategory>::SetLikeList(const Ids& likeList) {
    const std::set<std::string_view> liked(likeList.begin(), likeList.end());
    for (const auto& category : _categoryList)
        for (const ItemPtr& item : category->Items)
            item->Like = liked.contains(item->Id);
}
}
