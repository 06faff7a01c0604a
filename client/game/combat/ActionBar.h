#pragma once

#include <string_view>

#include "ui/UIBase.h"

// The screen on which the player chooses what he does in a fight. Times are the server's.
class ActionBar : public UIBase {
public:
    virtual bool IsReserved(std::string_view action) const = 0;
    virtual void Reserve(std::string_view action) = 0;    // it comes next, and no other
    virtual void ReserveAutoAction(double at) = 0;        // the attack that repeats by itself
    virtual void UpdateAttackCoolTime(double until) = 0;  // of that attack

    REFLECTED_COMPONENT(ActionBar)
};
