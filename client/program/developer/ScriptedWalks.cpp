// ScriptedHands on their own ways: through all screens, to all things, and through pages that have to stay the same.

#include <algorithm>
#include <cstdio>
#include <set>
#include <tuple>

#include "buildings/Artifact.h"
#include "developer/ScreenWalk.h"
#include "developer/ScriptedHands.h"
#include "developer/Touchables.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "notices/Announcer.h"

using engine::SceneObject;

namespace {
constexpr std::string_view PageSeparator = " > ";

// The same for every screen, or for a share of them: "2/4" is the second quarter. Empty when that names one of them.
std::vector<std::string> ForAllScreens(const std::string& what, const std::string& share) {
    int number = 1, shares = 1;
    if (!share.empty() && std::sscanf(share.c_str(), "%d/%d", &number, &shares) != 2)
        return {};
    std::vector<std::string> steps;
    const std::vector<std::string> links = ScreenWalk::AllLinks();
    for (std::size_t i = number - 1; i < links.size(); i += shares)
        steps.push_back(what + links[i]);
    return steps;
}

// To one of each kind that is in view, in each state.
std::vector<std::string> VisitsToAllThings() {
    std::vector<std::string> steps;
    std::set<std::tuple<std::string, int, int>> kinds;
    for (const Artifact* artifact : engine::World::Current().FindAll<Artifact>()) {
        const auto state = static_cast<int>(artifact->BuildState()), condition = static_cast<int>(artifact->Condition);
        if (!kinds.emplace(artifact->BlueprintId, state, condition).second)
            continue;
        const Point2 tile = artifact->WorldTile;
        const std::string place = engine::Concat(tile.x, ' ', tile.y);
        steps.insert(steps.end(), {engine::Concat("cheat m ", tile.x, ' ', tile.y - 1), "wait 60", "tile " + place,
                                   "wait 30", "verb " + place});
    }
    return steps;
}
}

void ScriptedHands::Explore(Step& step) {
    const std::vector<std::string> steps = _walk                   ? std::vector<std::string>()
                                           : step.Name == "things" ? VisitsToAllThings()
                                                                   : ForAllScreens("explore ", step.Name);
    if (!steps.empty()) {
        GoOn();
        return AddNext(steps);
    }
    if (!_walk)
        _walk = std::make_shared<ScreenWalk>(step.Name == "here" ? std::string() : step.Name);
    if (!_walk->Go())
        return StayHere();
    _walk.reset();
    GoOn();
}

// Taps an entry of a thing's menu that no other thing had, looks at what that brings, and comes back for the next one.
void ScriptedHands::TryVerb(Step& step) {
    std::vector<Touchable> entries = Touchables();
    std::erase_if(entries, [](const Touchable& target) { return !target.Object->Name.starts_with("Entry"); });
    const auto isKnown = [this](const Touchable& entry) { return !_triedVerbs.insert(TextOn(*entry.Object)).second; };
    const auto entry = std::ranges::find_if_not(entries, isKnown);
    const std::string place = engine::Concat(step.From.x, ' ', step.From.y);
    GoOn();
    if (entry == entries.end())
        return;
    engine::Log::Info("  " + TextOn(*entry->Object));
    AddNext({engine::Concat("tap ", entry->Pixels.x, ' ', entry->Pixels.y), "wait 40", "look", "leave", "tile " + place,
             "wait 30", "verb " + place});
}

// --- Pages that stay the same

namespace {
bool IsBehindRow(std::string_view page) {
    return page.ends_with("row");
}

bool IsNewsShown() {
    return std::ranges::any_of(
        Touchables(), [](const Touchable& target) { return target.Object->GetInParent<UI::Alarm::Announcer>(); });
}
}

// Until nothing loads, no news lies over the page, and all of it stands still.
void ScriptedHands::Settle(Step&) {
    constexpr double SecondsOfQuiet = 0.4, SecondsToWait = 60;  // for servers
    constexpr int FramesOfQuiet = 40, FramesBetweenLooks = 8;   // for what moves
    const double now = engine::RealTime();
    bool isQuiet = _waited > 0 && ScreenWalk::IsQuiet() && !IsNewsShown();
    if (_waited++ % FramesBetweenLooks == 0) {
        PageNotes present = PageNotes::OfOpenPage();
        isQuiet &= present.DifferencesFrom(_settling).empty();
        _settling = std::move(present);
    }
    if (!isQuiet) {
        _quietSince = now;
        _quietFrames = 0;
    }
    const bool hasSettled = ++_quietFrames > FramesOfQuiet && now - _quietSince > SecondsOfQuiet;
    if (!hasSettled && now - _since < SecondsToWait)
        StayHere();
}

void ScriptedHands::Note(Step& step) {
    _notes.insert_or_assign(step.Name, PageNotes::OfOpenPage());
}

// Servers may take a while, so a difference counts only when it stays.
void ScriptedHands::Compare(Step& step) {
    if (!_isAtPage)
        return;
    constexpr double SecondsToBecomeSame = 4;
    constexpr int FramesBetweenLooks = 10;
    if (++_waited % FramesBetweenLooks != 1)
        return StayHere();
    const auto space = std::min(step.Name.find(' '), step.Name.size());
    const std::vector<std::string> differences =
        PageNotes::OfOpenPage().DifferencesFrom(_notes.at(step.Name.substr(0, space)));
    if (!differences.empty() && engine::RealTime() - _since < SecondsToBecomeSame)
        return StayHere();
    for (const std::string& difference : differences)
        engine::Log::Error(engine::Concat(_page, step.Name.substr(space), ": ", difference));
}

// A page is a link and the taps that lead on from there: "ui://Shop > tab 2 > row".
void ScriptedHands::TryPages(Step& step) {
    const std::string page = step.Name;
    GoOn();
    if (const std::vector<std::string> all = ForAllScreens("steady ", page); !all.empty())
        return AddNext(all);
    _page = page;
    std::vector<std::string> open;
    for (std::size_t from = 0; from < page.size();) {
        const std::size_t to = std::min(page.find(PageSeparator, from), page.size());
        if (!open.empty())
            open.push_back("settle");  // tabs are made anew when their contents come
        open.push_back((open.empty() ? "open " : "") + page.substr(from, to - from));
        from = to + PageSeparator.size();
    }
    std::vector<std::string> steps = open;
    if (IsBehindRow(page)) {  // the first touch may read a letter or take a gift
        steps.insert(steps.end(), {"settle", "leave"});
        steps.insert(steps.end(), open.begin(), open.end());
    }
    steps.insert(steps.end(), {"settle", "trial"});
    _wayThere = std::move(open);
    AddNext(steps);
}

// A tip belongs to the place that was touched, and goes when the device is turned: there is no page to be tried then.
void ScriptedHands::TryOpenPage(Step&) {
    GoOn();
    if (!_isAtPage || PageNotes::OfOpenPage().IsEmpty() || ScreenWalk::HasTip())
        return AddNext({"leave"});
    std::vector<std::string> steps;
    const auto then = [&steps](const std::vector<std::string>& more) {
        steps.insert(steps.end(), more.begin(), more.end());
    };
    then({"note wide", "leave"});
    then(_wayThere);
    then({"settle", "same wide when opened again", "turn", "settle"});
    if (!IsBehindRow(_page)) {  // upright, another row may be the first
        then({"note turned", "leave"});
        then(_wayThere);
        then({"settle", "same turned when opened upright"});
    }
    then({"turn", "settle", "same wide when turned back", "leave"});
    then(_wayThere);
    then({"cheat close", "wait 10", "settle", "same wide after the line was cut", "pages " + _page});
    AddNext(steps);
}

// What lies behind the page that is open: its tabs, and the first row of a list.
void ScriptedHands::TryPagesBehind(Step& step) {
    const std::string page = step.Name;
    std::vector<std::string> steps{"leave"};
    const std::vector<Touchable> targets = Touchables();
    const auto is = [](bool (*fits)(const SceneObject&)) {
        return [fits](const Touchable& target) { return fits(*target.Object); };
    };
    if (page.find(PageSeparator) == std::string::npos)
        for (int tab = 1; tab <= std::ranges::count_if(targets, is(IsTab)); ++tab)
            steps.push_back(engine::Concat("steady ", page, PageSeparator, "tab ", tab, " if"));
    if (!IsBehindRow(page) && std::ranges::any_of(targets, is(IsInList)))
        steps.push_back(engine::Concat("steady ", page, PageSeparator, "row"));
    GoOn();
    AddNext(steps);
}
