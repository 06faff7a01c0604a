/*
 * Turns a reward from the server into readable text of several lines. The first line tells what
 * earned it and is chosen by the type of the effect; the others list what was received, in a fixed
 * order, leaving out kinds that are missing or, for most, empty or zero. Names come from the game
 * data, with the raw id as a fallback for titles and skills.
 */
#include "hud/alarms/RewardSentence.h"

#include <vector>

#include "core/StringExtensions.h"
#include "gamedata/Animals.h"
#include "gamedata/Factions.h"
#include "items/Inventory.h"
#include "messages/progression/Rewarded.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/Title.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"

using L10N::T;
using Logic::SkillSystem;
using Strings = std::vector<std::string>;

namespace UI::Alarm {
namespace {

std::string NameOfTitle(const std::string& id) {
    // An id that the data doesn't know is shown as it is, so the line still says something.
    const StatisticsData::Title* title = StatisticsSystem::Instance().GetTitle(id);
    return title ? title->Name() : id;
}

std::string NameOfSkill(const Messages::Skill& skill) {
    const Logic::Skill::Node* node = SkillSystem::Instance().FindSkill(skill);
    return node ? node->Name() : skill.SkillId;
}

// The line for what earned the reward; none for an effect that nobody tells of.
struct EffectLine {
    // Catches the effect types that have no overload of their own, as an exact match is preferred
    // to this template. A new type in the variant therefore compiles without notice and gets no
    // first line.
    std::string operator()(const auto&) const { return {}; }
    std::string operator()(const Messages::HuntRewardEffect& effect) const {
        return T::_("{0} 사냥에 성공했습니다", effect.TargetAnimal);
    }
    std::string operator()(const Messages::LevelUpEffect& effect) const {
        return T::_("{0:lv:}{0:-이} 되었습니다", effect.Level);
    }
    std::string operator()(const Messages::SkillRewardEffect& effect) const {
        std::string text = T::_("{0:을} 배웠습니다", NameOfSkill(effect.LearnedSkill));
        // Each reward of the skill adds its own text on a new line. For an unknown skill only the
        // first sentence remains, with the id as its name.
        if (const Logic::Skill::Node* node = SkillSystem::Instance().FindSkill(effect.LearnedSkill))
            for (const Logic::Skill::Reward& reward : node->Rewards) {
                text += '\n';
                reward.ToReadableText(text);
            }
        return text;
    }
    std::string operator()(const Messages::CategoryLevelUpRewardEffect& effect) const {
        // Several categories can rise at once; they are joined by commas into a single sentence.
        Strings categories;
        for (const auto& [category, level] : effect.ChangedLevels)
            categories.push_back(T::_("{0} {1:lv:}", Logic::Skill::Util::CategoryLocalizeName(category), level));
        return T::_("{0:l:{}|, } 되었습니다", categories);
    }
    std::string operator()(const Messages::TamingCompletedEffect& effect) const {
        return T::_("{0:을} 포획했습니다", Yaml::AnimalYaml::GetName(effect.AnimalEntityType));
    }
    std::string operator()(const Messages::AdviceCompletedEffect& effect) const {
        return T::_("타이틀 {0:을} 얻었습니다", NameOfTitle(effect.TitleId));
    }
    std::string operator()(const Messages::FactionLevelUpEffect& effect) const {
        return T::_("{0:와} {1:이} 되었습니다", T::GetName(effect.FactionType), effect.LevelName);
    }
    std::string operator()(const Messages::MissionCompletedEffect& effect) const {
        return T::_("{0}의 임무를 완료했습니다", T::GetName(effect.FactionType));
    }
    std::string operator()(const Messages::DailyMissionCompletedEffect&) const {
        return std::string(T::_("다음의 보상을 받았습니다"));
    }
    std::string operator()(const Messages::ExplorePOIEffect& effect) const {
        // A place without a name gets a general term, since the sentence needs an object.
        const std::string place(effect.PoiName.empty() ? T::_("워프 에너지 불균형점")
                                                       : std::string_view(effect.PoiName));
        return T::_("{0:을} 발견했습니다", place);
    }
    std::string operator()(const Messages::RepairEffect& effect) const {
        using Shared::Item::Result;
        // Results other than the two successes get the neutral sentence that the repair is done.
        return std::string(effect.Result == Result::Success        ? T::_("수리에 성공하였습니다")
                           : effect.Result == Result::GreatSuccess ? T::_("수리에 대성공하였습니다")
                                                                   : T::_("수리를 완료했습니다"));
    }
};
}

std::string MakeRewardedComment(const Messages::Rewarded& rewarded) {
    const Messages::RewardInfo& reward = rewarded.Reward;
    // The effect decides the first line alone; it may be empty, which the final Trim takes care
    // of.
    std::string text = std::visit(EffectLine(), rewarded.Effect);
    // The break goes before each line, so the text never ends with one that was added here.
    const auto add = [&text](const std::string& line) { text += '\n' + line; };

    // A missing value counts as 0, so the value is read only when it is there. The pattern writes
    // the sign: 50 becomes +50.
    if (reward.Exp.value_or(0) >= 1)
        add(T::_("경험치 {0:+0;-0}", *reward.Exp));
    if (reward.Currency) {
        Strings amounts;
        // Amounts of 0 or less are skipped. If none is left, the whole line is dropped instead of
        // staying blank.
        for (const auto& [currency, amount] : *reward.Currency)
            if (amount > 0)
                amounts.push_back(Logic::Item::Inventory::CurrencyFormat(amount, currency));
        if (!amounts.empty())
            add(T::_("{0:l:{}|, }", amounts));
    }
    if (reward.SkillPoints.value_or(0) >= 1)
        add(T::_("스킬 포인트 {0:+0;-0}", *reward.SkillPoints));
    // The list can be missing or be there without entries; either way no heading without names
    // appears.
    if (reward.Titles && !reward.Titles->empty()) {
        Strings titles;
        for (const std::string& title : *reward.Titles)
            titles.push_back(NameOfTitle(title));
        add(T::_("칭호 획득: {0:l:{}|, }", titles));
    }
    if (reward.UnlockedSkills && !reward.UnlockedSkills->empty()) {
        Strings skills;
        for (const Messages::Skill& skill : *reward.UnlockedSkills)
            skills.push_back(NameOfSkill(skill));
        add(T::_("스킬 잠금 해제: {0:l:{}|, }", skills));
    }
    // Unlike experience, a change here can also be a loss: -2 is shown with its minus, and only 0
    // is left out. Each ability has its own line.
    if (reward.Abilities)
        for (const auto& [ability, change] : *reward.Abilities)
            if (change != 0)
                add(T::_("{0} {1:+0;-0}", T::GetName(ability), change));
    if (reward.FriendshipPoint)
        for (const auto& [faction, points] : *reward.FriendshipPoint)
            if (points != 0) {
                // The name in the faction table goes first; the general name of the value stands
                // in when there is no row.
                const auto row = Yaml::Factions::Get(faction);
                add(T::_("{0} 우호도 {1:+0;-0}", row ? std::string(row->Name) : T::GetName(faction), points));
            }
    // Items aren't filtered by count, so each entry of the list gives one line.
    if (reward.Items)
        for (const Messages::RewardItem& item : *reward.Items)
            add(T::_("{0} {1}개", item.NameGettext, item.Count));
    // Without a first line the text begins with a break, as in "\n경험치 +50"; trimming leaves "경험치
    // +50". If nothing was added at all, the result is empty.
    return std::string(Utils::Extensions::Trim(text));
}
}
