#pragma once

#include <string>

#include "login/accountkit/QPAccount.h"

// Opens the kit's account menu, in which guests link a real account and players change theirs.
class ZimSNSConnector : public IQPListener {
public:
    void ShowAccountMenu();
    void OnResult(const QPResult& result) override;

private:
    std::string _prevQPSN;  // who was signed in when the menu opened
};
