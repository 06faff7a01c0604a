#include "uikit/ReconnectLoadingCurtain.h"

#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "ui/text/T.h"

void ReconnectLoadingCurtain::Connected() {
    engine::Log::Info(L10N::T::_("게임 서버와 연결 되었습니다"));
    engine::Destroy(Object());
}
