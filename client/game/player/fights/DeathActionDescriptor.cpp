/*
 * Builds the death sentence from two halves kept as finished text: the last action and the last
 * blow. Both are overwritten as the game goes on, and GetDeathMsg joins them when asked. The state
 * is static, so there is one sentence for the whole client.
 */
#include "player/fights/DeathActionDescriptor.h"

#include <array>

#include "core/ListExtensions.h"
#include "engine/text/Concat.h"
#include "player/PlayerBehavior.h"
#include "text/T.h"

using L10N::T;

void DeathActionDescriptor::SetLastAction(ActionType actionType, std::string_view targetName) {
    // Indexed by the number of the ActionType, so a new action needs its phrase at the same
    // position.
    static constexpr std::array<std::string_view, 16> phrases{
        T::N_("{0:을} 제작하려고 끄적대다가,"),
        T::N_("{0:을} 건설하려고 열심히 노동 하다가,"),
        T::N_("{0:을} 열심히 철거하다가,"),
        T::N_("{0} 하지만,"),
        T::N_("목이 타서 {0:을} 들이켰으나,"),
        T::N_("{0:을} 떴으나 써보지도 못한채,"),
        T::N_("잘 보이려고 깨끗이 몸을 씻었으나,"),
        T::N_("{0:과} 격렬한 전투를 벌이던 중,"),
        T::N_("{0:을} 간신히 따돌렸지만,"),
        T::N_("{0:을} 가까스로 격퇴했지만,"),
        T::N_("하염없이 걷다가 그만,"),
        T::N_("{0}에서 새 생명을 얻었는데,"),
        T::N_("{0:을} 채집하다가,"),
        T::N_("작살 낚시를 하다가,"),
        T::N_("잠시 앉아 졸다가,"),
        T::N_("{0}에 물을 주다가"),
    };
    // Without a name the target is called "something". Phrases without {0} don't show it.
    _lastAction = T::_(phrases[static_cast<std::size_t>(actionType)], targetName.empty() ? T::_("무언가") : targetName);
}

void DeathActionDescriptor::Attacked(const CharacterBehavior* attacker) {
    static constexpr std::array<std::string_view, 4> phrases{
        T::N_("{0}{1} 죽었습니다."),
        T::N_("숙적 {0}{1} 생을 마감했습니다."),
        T::N_("원수 {0}{1}, 죽어도 편히 눈을 못 감습니다."),
        T::N_("갑자기 {0}{1} 돌연사!!!"),
    };
    // The text is made at once, so the attacker need not exist any more when the player dies. An
    // unknown attacker leaves the earlier text standing.
    if (attacker)
        _deathMsg = T::_(Utils::Extensions::Random(phrases), attacker->GetName(), attacker->GetAttackNameForDeathMsg());
}

std::string DeathActionDescriptor::GetDeathMsg() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const GaugePtr fatigue = player ? player->GetSurvivalGauge("fatigue") : nullptr;
    // Full fatigue outranks any blow; the unknown cause is used only when no text was kept.
    if (fatigue && fatigue->Get() >= fatigue->Max())
        _deathMsg = T::_("피... 곤... 해...");
    else if (_deathMsg.empty())
        _deathMsg = T::_("알 수 없는 이유로 돌연사했습니다.");
    return engine::Concat(_lastAction, ' ', _deathMsg);
}
