#pragma once

#include <string>

#include "accountkit/QPAccount.h"
#include "engine/events/Signal.h"

// Opens the kit's account menu, in which guests link a real account and players change theirs.
class ZimSNSConnector : public IQPListener {
public:
    engine::Signal<> Linked;  // the guest has a real account now

    void ShowAccountMenu();
    void OnResult(const QPResult& result) override;

private:
    std::string _prevQPSN;  // who was signed in when the menu opened
};
