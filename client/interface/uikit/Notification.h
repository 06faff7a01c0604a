#pragma once

#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"

// Badges: the small marks that tell the player that something new is there, or how many things wait. Models set the
// leaves, containers add them up, and a change climbs to every container above it.
//
//   Logic::Notification::Container MenuBadge;
//   MenuBadge.AddChild(mailBadge);
//   MenuBadge.Changed.Add(*this, &MenuButton::DrawBadge);
namespace Logic::Notification {

// How urgent something new is.
enum class Type { Normal, Important };

// How a badge is drawn: as a dot, or with its number.
enum class ViewType { Toggle, Count };

constexpr engine::Color NormalColor = engine::Color::FromBytes(150, 153, 158);
constexpr engine::Color ImportantColor = engine::Color::FromBytes(184, 46, 46);

constexpr engine::Color GetTypeColor(Type type) {
    return type == Type::Normal ? NormalColor : type == Type::Important ? ImportantColor : engine::Color{1, 1, 1, 1};
}

class Container;

class Notification {
public:
    explicit Notification(Type type = Type::Normal, ViewType view = ViewType::Toggle) : View(view), _type(type) {}
    virtual ~Notification();
    Notification(const Notification&) = delete;
    Notification& operator=(const Notification&) = delete;

    engine::Signal<> Changed;
    ViewType View;

    virtual int Count() const = 0;
    bool On() const { return Count() > 0; }
    virtual Type GetType() const { return _type; }
    void SetType(Type type) { _type = type; }

    // Between the two, changes are held back; at the end there is one if anything differs.
    void BeginSetting();
    void EndSetting();

    virtual void Refresh() {}  // from what was saved

protected:
    void ExecuteOnChange();
    virtual void OnChange() {}

private:
    friend class Container;

    void OnPostChanged();

    std::vector<Container*> _parents;
    Type _type;
    bool _ignoreChangeEvent = false;
    int _prevCount = 0;
    Type _prevType = Type::Normal;
};

// Something that has a badge.
class INotificationable {
public:
    virtual ~INotificationable() = default;
    virtual Notification& GetNotification() = 0;
};

// A dot that is on or off. One with a key is still on when the game starts again.
class Toggle : public Notification {
public:
    using Notification::Notification;

    std::string Key;

    int Count() const override { return _on ? 1 : 0; }
    void SetOn(bool on);
    void Refresh() override;

private:
    bool _on = false;
};

// A number that its owner sets.
class Countable : public Notification {
public:
    using Notification::Notification;

    int Count() const override { return _count; }
    void SetCount(int count);

private:
    int _count = 0;
};

// The sum of others. It is as urgent as the most urgent of those that are on.
class Container : public Notification {
public:
    using Notification::Notification;
    ~Container() override;

    int Count() const override;
    Type GetType() const override;
    void Refresh() override;

    void AddChild(Notification& child);
    void AddChild(INotificationable& owner) { AddChild(owner.GetNotification()); }
    void ClearChild();
    const std::vector<Notification*>& Children() const { return _children; }

protected:
    void OnChange() override;

private:
    friend class Notification;
    void Forget(const Notification& child);

    std::vector<Notification*> _children;
    mutable int _count = -1;  // unknown
};
}
