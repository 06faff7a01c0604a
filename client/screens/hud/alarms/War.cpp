/*
 * Plays a full-screen effect with a subject, a comment and a sound for each turn of the war.
 * OnCreate subscribes to Landowner's signal, which leads to Show; Show can also be called directly
 * with a tribe's name.
 */
#include "hud/alarms/War.h"

#include "core/ListExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "uikit/TweenerPlayer.h"

using L10N::T;

namespace UI::Alarm {

REFLECT_COMPONENT(War, engine::Component, FIELDS(_effect, _subject, _comment, _sounds), CALLS())

std::pair<std::string_view, std::string_view> War::GetEffectText(Type type) {
    switch (type) {
        case Type::Occupied:
            return {T::_("거점 점령"), T::_("거점을 점령했습니다!")};
        case Type::Unoccupied:
            return {T::_("방어 실패"), T::_("거점을 빼앗겼습니다.")};
        case Type::ProtectedEnded:
            return {T::_("전쟁 시작"), T::_("보호기간이 종료되었습니다.")};
        case Type::DefenceSuccess:
            return {T::_("방어 성공"), T::_("성공적으로 거점을 방어했습니다.")};
        case Type::AttackFail:
            return {T::_("전쟁 종료"), T::_("이 거점의 전쟁 기간이 종료되었습니다.")};
        case Type::OtherOccupied:
            return {T::_("전쟁 종료"), T::_("<em>{0}</em> 부족이 거점 점령에 성공하였습니다.")};
    }
    // A value outside the cases gives two empty texts.
    return {};
}

void War::OnCreate() {
    if (_effect)
        _effect->Object().SetActive(false);
    Landowner::WarTurned.Add(*this, [this](WarTurn turn) { Show(turn); });
}

void War::Show(Type type, std::string_view tribe) {
    if (!_effect)
        return;
    const auto [subject, comment] = GetEffectText(type);
    _subject->SetText(subject);
    // The text is formatted only when there is a tribe, whose name takes the place of {0}.
    _comment->SetText(tribe.empty() ? std::string(comment) : T::Format(comment, tribe));
    _effect->Object().SetActive(true);
    // The object must be on before it plays, and the callback switches it off again at the end.
    _effect->Play([this] { _effect->Object().SetActive(false); });
    // The number of the type is the index, so the order of _sounds has to follow that of WarTurn.
    SoundManager::PlayEvent(Utils::Extensions::Get(_sounds, static_cast<int>(type)));
}
}
