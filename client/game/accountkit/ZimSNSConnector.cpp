/*
 * Opens the kit's account menu and turns the reply into the next step of the game. ShowAccountMenu
 * notes who is signed in, and OnResult compares the reply with that note to tell a newly linked
 * account from a change of player. Failures end in a message box.
 */
#include "accountkit/ZimSNSConnector.h"

#include <rapidjson/document.h>

#include "accountkit/ZimAPI.h"
#include "core/Json.h"
#include "core/Session.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using L10N::T;
using Tag = QPRequestTypeTag;

void ZimSNSConnector::ShowAccountMenu() {
    _prevQPSN = ZimAPI::Login().QPSN;
    QPAccount::Instance().ShowAccountMenu(this);
}

void ZimSNSConnector::OnResult(const QPResult& result) {
    const auto tell = [](const std::string& text) {
        // Without an interface or its box the text is dropped.
        if (MessageBox* box = UIManager::HasInstance() ? UIManager::MessageBox() : nullptr)
            box->Show(text, MessageBox::OnOk());
    };
    switch (result.requestTag) {
        case Tag::QPRequestTypeLoginWithOV:
        case Tag::QPRequestTypeLogin:
        case Tag::QPRequestTypeLoginWithGameCenter:
        case Tag::QPRequestTypeLoginWithTwitter:
        case Tag::QPRequestTypeLoginWithGPlus:
        case Tag::QPRequestTypeLoginWithFB:
        case Tag::QPRequestTypeLoginWithGuest: {
            if (result.errorCode != 0)
                return tell(T::_("계정 연동에 실패했습니다. 에러코드: {0}", result.errorCode));
            const rapidjson::Value& root = result.resultJson.Root();
            const auto content = root.FindMember("result");
            // With "100" noted, a reply of "100" raises Linked, while "200" goes back to the
            // title. A reply without a result counts as unchanged.
            const bool isSwitched = content != root.MemberEnd() &&
                                    Utils::JsonTreeExtensions::Get<std::string>(content->value, "qpSN") != _prevQPSN;
            if (isSwitched)
                Session::MoveToTitle();
            else
                Linked();
            return;
        }
        case Tag::QPRequestTypeMigrationForGcid:
            if (result.errorCode == 0)
                Session::MoveToTitle();
            else
                tell(T::_("기기 연동에 실패했습니다. 에러코드: {0}", result.errorCode));
            return;
        default:
            return;
    }
}
