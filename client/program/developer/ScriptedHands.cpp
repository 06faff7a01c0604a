#include "developer/ScriptedHands.h"

#include <algorithm>
#include <cctype>
#include <limits>
#include <optional>
#include <set>
#include <sstream>
#include <stdexcept>
#include <tuple>

#include <malloc.h>
#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();  // not every compiler brings its header
#endif

#include <glm/geometric.hpp>

#include "buildings/Artifact.h"
#include "developer/ScreenWalk.h"
#include "developer/Touchables.h"
#include "developer/cheats/Commands.h"
#include "developer/console/DevelopmentConsole.h"
#include "engine/app/Time.h"
#include "engine/app/Window.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "interaction/InteractionObject.h"
#include "player/CharacterBehavior.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/scroll/KScrollViewBase.h"
#include "world/ImmovableBase.h"
#include "world/TerrainA6.h"

using engine::SceneObject;
using engine::TouchPhase;
using engine::Vec2;
using engine::Vec3;
using engine::ui::Label;

namespace {
// Frames may be far shorter than a player's, and servers take their time all the same.
constexpr int FramesToWait = 3600, FramesToWaitIfOptional = 120;
constexpr int MostLooks = 10;          // at something that moves
constexpr double SecondsToLook = 0.4;  // at a screen, until what servers say of it has come
constexpr double SecondsToWait = 60, SecondsToWaitIfOptional = 2;
constexpr int FramesToDraw = 10;  // before a picture, until everything has its place

std::string_view Trimmed(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(" \n\t");
    return begin == std::string_view::npos ? std::string_view()
                                           : text.substr(begin, text.find_last_not_of(" \n\t") + 1 - begin);
}

bool IsInList(const SceneObject& object) {
    return !object.Get<KScrollViewBase>() && object.GetInParent<KScrollViewBase>();
}

void ListTouchables() {
    for (const Touchable& target : Touchables())
        engine::Log::Info(engine::Concat("Can be touched: ", target.Object->Name, " at ", target.Pixels.x, ' ',
                                         target.Pixels.y, " \"", TextOn(*target.Object), '"'));
}

std::vector<std::string> WalksThroughAllScreens() {
    std::vector<std::string> steps;
    for (const std::string& link : ScreenWalk::AllLinks())
        steps.push_back("explore " + link);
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

void LookForCovered() {
    for (const CoveredControl& control : CoveredControls())
        engine::Log::Error(control.Text());
}

// The nearest thing of the world that is called so: a person or an animal by its name, everything else by its object.
std::optional<Vec2> PlaceInWorld(std::string_view name) {
    const SceneObject* nearest = nullptr;
    const auto offer = [&](const SceneObject& object) {
        if (!nearest || InteractionObject::GetDistance(&object) < InteractionObject::GetDistance(nearest))
            nearest = &object;
    };
    for (const CharacterBehavior* character : engine::World::Current().FindAll<CharacterBehavior>())
        if (character->GetName() == name)
            offer(character->Object());
    for (const ImmovableBase* immovable : engine::World::Current().FindAll<ImmovableBase>())
        if (immovable->Object().Name.starts_with(name))
            offer(immovable->Object());
    if (!nearest)
        return std::nullopt;
    return Vec2(MainCamera::WorldToScreenPos(InteractionObject::GetInteractionPosition(nearest, false)));
}

double HeldMegabytes() {
#ifdef __SANITIZE_ADDRESS__
    const std::size_t bytes = __sanitizer_get_current_allocated_bytes();
#else
    const auto heap = mallinfo2();
    const std::size_t bytes = heap.uordblks + heap.hblkhd;
#endif
    return static_cast<double>(bytes) / (1 << 20);
}

bool IsOnScreen(std::string_view name) {
    for (Label* label : engine::World::Current().FindAll<Label>())
        if (IsSeen(*label) && label->Text().find(name) != std::string::npos)
            return true;
    // Screens that are closed may stay there, invisible.
    SceneObject* object = engine::World::Current().Find(name);
    if (const auto* screen = object ? object->Get<UIBase>() : nullptr)
        return screen->IsOpened();
    auto* rect = object ? object->GetInParent<engine::ui::RectBase>() : nullptr;
    return object && (!rect || rect->FinalAlpha() > 0.05f);
}
}

ScriptedHands::ScriptedHands(std::string_view script) {
    Add(script);
}

void ScriptedHands::Forget() {
    _step = _steps.size();
    _frame = _waited = 0;
    _found = false;
}

void ScriptedHands::Add(std::string_view script) {
    std::istringstream steps{std::string(script)};
    for (std::string text; std::getline(steps, text, ',');)
        if (!Trimmed(text).empty())
            _steps.push_back(Read(Trimmed(text)));
}

ScriptedHands::Step ScriptedHands::Read(std::string_view text) {
    std::istringstream words{std::string(text)};
    Step step{.Text = std::string(text)};
    words >> step.What;
    std::string rest;
    std::getline(words, rest);
    rest = std::string(Trimmed(rest));
    std::istringstream numbers(rest);
    const auto fail = [&] { throw std::invalid_argument(engine::Concat("can't play \"", text, '"')); };

    const bool isPlace = !rest.empty() && rest.find_first_not_of("0123456789. ") == std::string::npos &&
                         rest.find(' ') != std::string::npos;
    if (step.What == "go") {
        numbers >> step.To.x >> step.To.y;
        if (!numbers)
            fail();
    } else if (step.What == "drag" || (step.What == "tap" && isPlace)) {
        numbers >> step.From.x >> step.From.y;
        step.To = step.From;
        step.Frames = 2;
        if (step.What == "drag")
            numbers >> step.To.x >> step.To.y >> step.Frames;
        if (!numbers || step.Frames < 2)
            fail();
    } else if (step.What == "tile" || step.What == "verb") {
        numbers >> step.From.x >> step.From.y;
        step.Frames = 2;
        if (!numbers)
            fail();
    } else if (step.What == "tap" || step.What == "touch" || step.What == "see" || step.What == "miss") {
        if (step.IsOptional = rest.ends_with(" if"); step.IsOptional)
            rest.resize(rest.size() - 3);
        if (const std::size_t last = rest.rfind(' ');
            last != std::string::npos && rest.find_first_not_of("0123456789", last + 1) == std::string::npos) {
            step.Number = std::stoi(rest.substr(last + 1));
            rest.resize(last);
        }
        step.Name = rest;
        step.Frames = 2;
        if (rest.empty())
            fail();
    } else if (step.What == "row") {
        step.IsOptional = rest == "if";
        step.Name = "any";
        step.Frames = 2;
    } else if (step.What == "open" || step.What == "type" || step.What == "cheat" || step.What == "picture" ||
               step.What == "brush" || (step.What == "explore" && !rest.empty())) {
        step.Name = rest;
        step.Frames = step.What == "picture" ? FramesToDraw : 1;
        if (rest.empty())
            fail();
    } else if (step.What == "film") {
        std::string keys;
        std::istringstream(rest) >> step.Name >> step.Frames >> keys;
        step.Keys.assign(keys.begin(), keys.end());
        if (step.Name.empty() || step.Frames < 3)
            fail();
    } else if (step.What == "weigh") {
        step.MostGrowth = rest.empty() ? std::numeric_limits<double>::max() : std::stod(rest);
    } else if (step.What != "list" && step.What != "look" && step.What != "explore" && step.What != "leave" &&
               step.What != "turn" && step.What != "end") {
        if (step.What == "Return" || step.What == "Escape")
            step.Keys = {step.What == "Return" ? engine::Key::Return : engine::Key::Escape};
        else if (step.What.starts_with('F') && step.What.size() > 1)
            step.Keys = {engine::Key::F1 - 1 + std::atoi(step.What.c_str() + 1)};
        else if (step.What != "wait")
            step.Keys.assign(step.What.begin(), step.What.end());
        numbers >> step.Frames;
        if (!numbers || step.Frames < 1)
            fail();
    }
    return step;
}

bool ScriptedHands::IsLooking() const {
    return !_picture.empty() || IsFilming() || (_step < _steps.size() && _steps[_step].What == "picture");
}

bool ScriptedHands::IsFilming() const {
    return _step < _steps.size() && _steps[_step].What == "film";
}

std::string ScriptedHands::TakePictureName() {
    return std::exchange(_picture, {});
}

// Whether what the step names is there, and where.
bool ScriptedHands::Find(Step& step) const {
    if (step.What == "touch") {
        const std::optional<Vec2> place = PlaceInWorld(step.Name);
        step.From = step.To = place.value_or(Vec2(0));
        return place.has_value();
    }
    if (step.What != "tap" && step.What != "row")
        return IsOnScreen(step.Name) == (step.What == "see");
    std::vector<Touchable> fitting = Touchables();
    std::erase_if(fitting, [&step](const Touchable& target) {
        return step.What == "row" ? !IsInList(*target.Object)
                                  : target.Object->Name != step.Name && !Reads(*target.Object, step.Name);
    });
    const auto holdsAnother = [&fitting](const Touchable& target) {  // a popup reads like each of its buttons
        return std::ranges::any_of(fitting, [&](const Touchable& other) {
            return other.Object != target.Object && other.Object->IsBelow(*target.Object);
        });
    };
    int number = step.Number;
    for (const Touchable& target : fitting)
        if ((target.Object->Name == step.Name || !holdsAnother(target)) && --number == 0) {
            step.From = step.To = target.Pixels;
            return true;
        }
    return false;
}

void ScriptedHands::Touch(Step& step) {
    if (step.What == "tile" && _frame == 1) {
        const Vec3 waist(0, 80, 0);  // what stands there is rarely lower
        const Vec3 place = TerrainA6::TilePositionToClientPosition(step.From, true) + waist;
        step.From = step.To = Vec2(MainCamera::Instance()->Eye()->WorldToScreen(place));
    }
    const float share = static_cast<float>(_frame - 1) / static_cast<float>(step.Frames - 1);
    engine::CurrentInput().Touches = {{.Position = step.From + (step.To - step.From) * share,
                                       .Phase = _frame == 1             ? TouchPhase::Began
                                                : _frame == step.Frames ? TouchPhase::Ended
                                                                        : TouchPhase::Moved}};
}

void ScriptedHands::BrushAway() {
    // What was just opened may still be on its way, and would close at a touch beside it.
    if (_brushed.empty() || engine::RealTime() - _waitsSince < SecondsToLook || _waited < FramesToDraw)
        return;
    for (const Touchable& target : Touchables())
        if (std::ranges::find(_brushed, target.Object->Name) != _brushed.end()) {
            _brushedAt = target.Pixels;
            engine::CurrentInput().Touches = {{.Position = target.Pixels, .Phase = TouchPhase::Began}};
            return;
        }
}

bool ScriptedHands::IsInVain(const Step& step) const {
    const double waited = engine::RealTime() - _waitsSince;
    return step.IsOptional ? _waited > FramesToWaitIfOptional && waited > SecondsToWaitIfOptional
                           : _waited > FramesToWait && waited > SecondsToWait;
}

void ScriptedHands::GoBack() {
    constexpr int FramesBetween = 12;
    if (engine::RealTime() - _waitsSince < SecondsToLook)
        return void(++_waited);
    const bool isPressed = _waited++ % FramesBetween == 0;
    engine::CurrentInput().Held.set(engine::Key::Escape, isPressed);
    engine::CurrentInput().Pressed.set(engine::Key::Escape, isPressed);
}

void ScriptedHands::GiveUp(const Step& step) {
    ListTouchables();
    throw std::runtime_error(engine::Concat("waited in vain to ", step.Text));
}

void ScriptedHands::Walk(const Step& step) {
    constexpr Vec2 Stick{150, 150};
    constexpr float Reach = 100, Near = 60;
    constexpr int LongestWalk = 1800, FramesToHold = 10;  // a finger that rests brings the stick
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const Vec3 place = player ? player->CurrentPosition() : Vec3(step.To.x, 0, step.To.y);
    const Vec2 way = step.To - Vec2(place.x, place.z);
    const Vec2 onScreen(way.x - way.y, way.x + way.y);  // the camera looks along the diagonal
    const bool isThere = glm::length(way) < Near;
    const bool isOver = isThere || ++_frame > LongestWalk;
    if (isOver && !isThere)
        engine::Log::Warning(
            engine::Concat("stands at ", place.x, ' ', place.z, " and can't go to ", step.To.x, ' ', step.To.y));
    engine::CurrentInput().Touches = {
        {.Position = _frame < FramesToHold || isOver ? Stick : Stick + glm::normalize(onScreen) * Reach,
         .Phase = isOver        ? TouchPhase::Ended
                  : _frame == 1 ? TouchPhase::Began
                                : TouchPhase::Moved}};
    if (isOver)
        GoOn();
}

void ScriptedHands::AddNext(const std::vector<std::string>& texts) {
    std::vector<Step> steps;
    for (const std::string& text : texts)
        steps.push_back(Read(text));
    _steps.insert(_steps.begin() + static_cast<std::ptrdiff_t>(_step), steps.begin(), steps.end());
}

void ScriptedHands::Explore(const Step& step) {
    ++_waited;
    if (step.Name.empty() || step.Name == "things") {
        GoOn();
        return AddNext(step.Name.empty() ? WalksThroughAllScreens() : VisitsToAllThings());
    }
    if (!_walk)
        _walk = std::make_shared<ScreenWalk>(step.Name == "here" ? std::string() : step.Name);
    if (_walk->Go()) {
        _walk.reset();
        GoOn();
    }
}

// Taps an entry of a thing's menu that no other thing had, looks at what that brings, and comes back for the next one.
void ScriptedHands::TryVerb(const Step& step) {
    std::vector<Touchable> entries = Touchables();
    std::erase_if(entries, [](const Touchable& target) { return !target.Object->Name.starts_with("Entry"); });
    const auto isKnown = [this](const Touchable& entry) { return !_triedVerbs.insert(TextOn(*entry.Object)).second; };
    const auto entry = std::ranges::find_if_not(entries, isKnown);
    GoOn();
    if (entry == entries.end())
        return;
    engine::Log::Info("  " + TextOn(*entry->Object));
    const std::string place = engine::Concat(step.From.x, ' ', step.From.y);
    AddNext({engine::Concat("tap ", entry->Pixels.x, ' ', entry->Pixels.y), "wait 40", "look", "leave", "tile " + place,
             "wait 30", "verb " + place});
}

void ScriptedHands::Weigh(const Step& step) {
    const double held = HeldMegabytes();
    const double grown = held - _weight.value_or(held);
    _weight = held;
    engine::Log::Info(engine::Concat("The program holds ", held, " MB, ", grown, " more than before"));
    if (grown > step.MostGrowth)
        throw std::runtime_error("memory doesn't come back");
}

void ScriptedHands::GoOn() {
    ++_step;
    _frame = _waited = _looks = 0;
    _found = false;
}

void ScriptedHands::Play() {
    if (_step == _steps.size())
        return;
    Step& step = _steps[_step];
    if (_frame == 0 && _waited == 0)
        engine::Log::Info(engine::Concat("> ", step.Text));
    if (_waited == 0)
        _waitsSince = engine::RealTime();
    if (step.What == "leave" && ScreenWalk::IsAnythingOpen())
        return IsInVain(step) ? GiveUp(step) : GoBack();
    if (!step.Name.empty() && step.Frames == 2 && !_found) {
        // Looking for something on the whole screen takes a while, so not in each frame.
        if (_brushedAt) {
            engine::CurrentInput().Touches = {{.Position = *std::exchange(_brushedAt, {}), .Phase = TouchPhase::Ended}};
            return;
        }
        if (_waited++ % 6 != 0)
            return;
        const Vec2 before = step.From;
        const bool isThere = Find(step);
        if (!isThere && IsInVain(step)) {
            if (step.IsOptional)
                return GoOn();
            GiveUp(step);
        }
        if (!isThere)
            return BrushAway();
        if (step.What != "tap" && step.What != "row" && step.What != "touch")
            return GoOn();
        // What still slides to its place would be missed. Animals never stand still.
        _found = glm::distance(before, step.From) < 1 || ++_looks == MostLooks;
        if (!_found)
            return;
    }
    if (step.What == "go")
        return Walk(step);
    if (step.What == "explore")
        return Explore(step);
    if (step.What == "verb")
        return TryVerb(step);
    engine::FrameInput& input = engine::CurrentInput();
    const bool isFirst = _frame == 0, isLast = ++_frame == step.Frames;
    for (int key : step.Keys) {
        input.Held.set(static_cast<std::size_t>(key), !isLast);
        input.Pressed.set(static_cast<std::size_t>(key), isFirst);
    }
    if (step.What == "tap" || step.What == "row" || step.What == "touch" || step.What == "drag" || step.What == "tile")
        Touch(step);
    else if (step.What == "open" && !UIUtility::OpenUri("", step.Name))
        throw std::runtime_error(engine::Concat("nothing is at ", step.Name));
    else if (step.What == "brush")
        _brushed.push_back(step.Name);
    else if (step.What == "turn" && engine::Window::Current())
        engine::Window::Current()->Turn();
    else if (step.What == "type")
        input.Typed = step.Name;
    else if (step.What == "cheat" && Commands::HasInstance() &&
             !UIManager::FindScript<DevelopmentConsole>()->Run(step.Name))
        Commands::Instance()->Cheat(step.Name);
    else if (step.What == "list")
        ListTouchables();
    else if (step.What == "look")
        LookForCovered();
    else if (step.What == "weigh")
        Weigh(step);
    else if (step.What == "end")
        _hasEnded = true;
    else if (step.What == "picture" && isLast)
        _picture = step.Name;
    else if (step.What == "film")
        _picture = engine::Concat(step.Name, _frame <= 10 ? "_0" : "_", _frame - 1, ".png");
    if (isLast)
        GoOn();
}
