/*
 * Plays a script such as "tap Node 2, see Shop if, picture a.png" as touches, keys and calls. Add
 * cuts it at the commas, and Read finds the kind of a step by its first word; the kind names the
 * function that parses the rest and the one that acts. Play works on the step at _step once per
 * frame: where the kind asks for it, LookFor first has to find the target, then the action runs
 * with _frame counted from 1. Actions may call GoOn or StayHere to decide themselves when they are
 * over. What can't be read or done throws.
 */
#include "developer/ScriptedHands.h"

#include <algorithm>
#include <cctype>
#include <limits>
#include <optional>
#include <sstream>
#include <stdexcept>

#include <malloc.h>
#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();  // not every compiler brings its header
#endif

#include <glm/geometric.hpp>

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
// A search is in vain when both its frames and its seconds are over.
constexpr double SecondsToWait = 60, SecondsToWaitIfOptional = 2;
constexpr int FramesToDraw = 10;  // before a picture, until everything has its place

std::string_view Trimmed(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(" \n\t");
    // For " tap A " the text begins at 1 and its last letter is at 5, so 5 + 1 - 1 = 5 letters
    // remain. Blanks alone give an empty text.
    return begin == std::string_view::npos ? std::string_view()
                                           : text.substr(begin, text.find_last_not_of(" \n\t") + 1 - begin);
}

void ListTouchables() {
    for (const Touchable& target : Touchables())
        engine::Log::Info(engine::Concat("Can be touched: ", target.Object->Name, " at ", target.Pixels.x, ' ',
                                         target.Pixels.y, " \"", TextOn(*target.Object), '"'));
}

// The nearest thing of the world that is called so: a person or an animal by its name, everything else by its object.
std::optional<Vec2> PlaceInWorld(std::string_view name) {
    const SceneObject* nearest = nullptr;
    const auto offer = [&](const SceneObject& object) {
        // Of two at the same distance the first one offered stays.
        if (!nearest || InteractionObject::GetDistance(&object) < InteractionObject::GetDistance(nearest))
            nearest = &object;
    };
    for (const CharacterBehavior* character : engine::World::Current().FindAll<CharacterBehavior>())
        if (character->GetName() == name)
            offer(character->Object());
    // The beginning of the name is enough here, so "Tree" also fits an object called "Tree_12";
    // characters above need their whole name.
    for (const ImmovableBase* immovable : engine::World::Current().FindAll<ImmovableBase>())
        if (immovable->Object().Name.starts_with(name))
            offer(immovable->Object());
    if (!nearest)
        return std::nullopt;
    return Vec2(MainCamera::WorldToScreenPos(InteractionObject::GetInteractionPosition(nearest, false)));
}

double HeldMegabytes() {
#ifdef __SANITIZE_ADDRESS__
    // The sanitizer brings its own allocator, of which mallinfo2 knows nothing.
    const std::size_t bytes = __sanitizer_get_current_allocated_bytes();
#else
    const auto heap = mallinfo2();
    // Large blocks are mapped outside the heap and counted apart, so both numbers are needed.
    const std::size_t bytes = heap.uordblks + heap.hblkhd;
#endif
    return static_cast<double>(bytes) / (1 << 20);
}

// A label fits when the text is any part of what it shows. If none does, the name is taken as that
// of an object.
bool IsOnScreen(std::string_view name) {
    for (Label* label : engine::World::Current().FindAll<Label>())
        if (IsSeen(*label) && label->Text().find(name) != std::string::npos)
            return true;
    // Screens that are closed may stay there, invisible.
    SceneObject* object = engine::World::Current().Find(name);
    if (const auto* screen = object ? object->Get<UIBase>() : nullptr)
        return screen->IsOpened();
    auto* rect = object ? object->GetInParent<engine::ui::RectBase>() : nullptr;
    // An object that no rectangle holds has no alpha and counts as seen as soon as it exists.
    return object && (!rect || rect->FinalAlpha() > 0.05f);
}
}

// How a step is written and what it does. Whoever adds one adds a line to the list below.
struct ScriptedHands::Kind {
    std::string_view Word;
    // A reader refuses a step by leaving the stream failed; where a word may be missing, it clears
    // the stream again.
    void (*Read)(std::istringstream& words, Step& step);
    void (ScriptedHands::*Do)(Step& step);  // once per frame of the step
    bool IsLookedFor = false;               // first, until what it names is on the screen
};

namespace {
// --- How steps are written

template <class Step>
void ReadNothing(std::istringstream&, Step&) {}

template <class Step>
void ReadText(std::istringstream& words, Step& step) {
    // Takes the rest of the step with its blanks, and fails when there is none. A name can't hold
    // a comma, since Add cuts there.
    std::getline(words >> std::ws, step.Name);
}

template <class Step>
void ReadTextIfAny(std::istringstream& words, Step& step) {
    ReadText(words, step);
    words.clear();
}

// "Node", "Node 2", "Node 2 if"
template <class Step>
void ReadTarget(std::istringstream& words, Step& step) {
    std::string& name = step.Name;
    ReadText(words, step);
    // "Node 2 if" loses its " if" and becomes optional, then "2" becomes the number and "Node"
    // stays as the name. The ending has to go first, or the last word wouldn't be a number.
    if (step.IsOptional = name.ends_with(" if"); step.IsOptional)
        name.resize(name.size() - 3);
    if (const std::size_t last = name.rfind(' ');
        last != std::string::npos && name.find_first_not_of("0123456789", last + 1) == std::string::npos) {
        step.Number = std::stoi(name.substr(last + 1));
        name.resize(last);
    }
    // One frame to put the finger down and one to lift it.
    step.Frames = 2;
}

template <class Step>
void ReadPlace(std::istringstream& words, Step& step) {
    words >> step.From.x >> step.From.y;
    // With equal ends the finger of Touch stays in place; Walk reads its goal from To.
    step.To = step.From;
    step.Frames = 2;
}

template <class Step>
void ReadDrag(std::istringstream& words, Step& step) {
    words >> step.From.x >> step.From.y >> step.To.x >> step.To.y >> step.Frames;
    // Touch divides by the frames less one, and needs a first frame to go down and a last to go
    // up.
    if (step.Frames < 2)
        words.setstate(std::ios::failbit);
}

// A row or a tab needs no name.
template <class Step>
void ReadNumber(std::istringstream& words, Step& step) {
    // A failed read would block the next one, so the stream is cleared after both words. "row"
    // alone keeps the number that a step starts with.
    if (!(words >> step.Number))
        words.clear();
    std::string condition;
    words >> condition;
    step.IsOptional = condition == "if";
    words.clear();
    step.Frames = 2;
}

template <class Step>
void ReadPicture(std::istringstream& words, Step& step) {
    ReadText(words, step);
    // The frames before the last let the screen come to rest; TakePicture names the file in the
    // last one.
    step.Frames = FramesToDraw;
}

template <class Step>
void ReadFilm(std::istringstream& words, Step& step) {
    std::string keys;
    words >> step.Name >> step.Frames;
    if (step.Frames < 3)
        words.setstate(std::ios::failbit);
    else if (words >> keys)
        step.Keys.assign(keys.begin(), keys.end());
    else
        words.clear();
}

template <class Step>
void ReadGrowth(std::istringstream& words, Step& step) {
    // Without a limit the step reports the memory and can't fail.
    if (!(words >> step.MostGrowth))
        step.MostGrowth = std::numeric_limits<double>::max();
    words.clear();
}

std::vector<int> KeysOf(const std::string& word) {
    // No keys are held, so "wait 60" just lets 60 frames pass.
    if (word == "wait")
        return {};
    if (word == "Return" || word == "Escape")
        return {word == "Return" ? engine::Key::Return : engine::Key::Escape};
    // "F5" gives F1 - 1 + 5, the fourth key after F1. A single "F" is the letter.
    if (word.starts_with('F') && word.size() > 1)
        return {engine::Key::F1 - 1 + std::atoi(word.c_str() + 1)};
    // One key per letter: "WA 30" holds both at once.
    return {word.begin(), word.end()};
}
}

const ScriptedHands::Kind& ScriptedHands::KindOf(std::string_view word) {
    using Hands = ScriptedHands;
    // The last kind has no word and fits everything, so it has to stay last; thanks to it the
    // search below always finds something. An unknown first word is thus read as keys, and needs a
    // number of frames after it. The list is static because steps keep pointers into it.
    static const Kind kinds[] = {
        {"tap", ReadTarget, &Hands::Touch, true},
        {"touch", ReadTarget, &Hands::Touch, true},
        {"row", ReadNumber, &Hands::Touch, true},
        {"tab", ReadNumber, &Hands::Touch, true},
        {"see", ReadTarget, &Hands::HoldKeys, true},
        {"miss", ReadTarget, &Hands::HoldKeys, true},
        {"tile", ReadPlace, &Hands::TouchTile},
        {"drag", ReadDrag, &Hands::Touch},
        {"go", ReadPlace, &Hands::Walk},
        {"verb", ReadPlace, &Hands::TryVerb},
        {"open", ReadText, &Hands::Open},
        {"leave", ReadNothing, &Hands::GoBack},
        {"brush", ReadText, &Hands::Brush},
        {"type", ReadText, &Hands::Type},
        {"cheat", ReadText, &Hands::Cheat},
        {"turn", ReadNothing, &Hands::Turn},
        {"explore", ReadTextIfAny, &Hands::Explore},
        {"settle", ReadNothing, &Hands::Settle},
        {"note", ReadText, &Hands::Note},
        {"same", ReadText, &Hands::Compare},
        {"steady", ReadTextIfAny, &Hands::TryPages},
        {"trial", ReadNothing, &Hands::TryOpenPage},
        {"pages", ReadText, &Hands::TryPagesBehind},
        {"picture", ReadPicture, &Hands::TakePicture},
        {"film", ReadFilm, &Hands::Film},
        {"list", ReadNothing, &Hands::List},
        {"look", ReadNothing, &Hands::Look},
        {"weigh", ReadGrowth, &Hands::Weigh},
        {"end", ReadNothing, &Hands::End},
        {"", [](std::istringstream& words, Step& step) { words >> step.Frames; }, &Hands::HoldKeys},
    };
    return *std::ranges::find_if(kinds, [word](const Kind& kind) { return kind.Word == word || kind.Word.empty(); });
}

ScriptedHands::ScriptedHands(std::string_view script) {
    Add(script);
}

void ScriptedHands::Forget() {
    // The steps stay in the list but count as played, so Play rests until Add appends more.
    _step = _steps.size();
    _frame = _waited = 0;
    _found = false;
}

void ScriptedHands::Add(std::string_view script) {
    // Empty pieces are skipped, so a comma at the end does no harm. When a piece can't be read,
    // those before it have already been added.
    std::istringstream steps{std::string(script)};
    for (std::string text; std::getline(steps, text, ',');)
        if (!Trimmed(text).empty())
            _steps.push_back(Read(Trimmed(text)));
}

ScriptedHands::Step ScriptedHands::Read(std::string_view text) {
    std::istringstream words{std::string(text)};
    std::string word;
    words >> word;
    Step step{.Text = std::string(text), .What = &KindOf(word)};
    // The word of this kind is itself the keys, and its reader takes just the frames.
    if (step.What->Word.empty())
        step.Keys = KeysOf(word);
    // A place may be tapped as well as a name.
    const bool isPlace = word == "tap" && text.find_first_not_of("0123456789. ", word.size()) == std::string::npos &&
                         Trimmed(text.substr(word.size())).find(' ') != std::string::npos;
    // "tap 100 200" is a place and becomes a drag that doesn't move, which isn't looked for. "tap
    // 5" has no second number, so it stays a search for something called "5".
    if (isPlace)
        step.What = &KindOf("drag");
    (isPlace ? ReadPlace<Step> : step.What->Read)(words, step);
    // Play counts _frame from 1 and compares it with Frames, so a step of 0 frames would never
    // end.
    if (words.fail() || step.Frames < 1)
        throw std::invalid_argument(engine::Concat("can't play \"", text, '"'));
    return step;
}

bool ScriptedHands::Is(std::string_view word) const {
    return _step < _steps.size() && _steps[_step].What->Word == word;
}

std::string ScriptedHands::TakePictureName() {
    // The name is handed out once, so that one picture isn't written again in the next frame.
    return std::exchange(_picture, {});
}

// --- What is looked for

// Whether what the step names is there, and where.
bool ScriptedHands::Find(Step& step) const {
    const std::string_view what = step.What->Word;
    if (what == "touch") {
        const std::optional<Vec2> place = PlaceInWorld(step.Name);
        step.From = step.To = place.value_or(Vec2(0));
        return place.has_value();
    }
    // "miss" is found when the name is not on the screen.
    if (what == "see" || what == "miss")
        return IsOnScreen(step.Name) == (what == "see");
    std::vector<Touchable> fitting = Touchables();
    std::erase_if(fitting, [&](const Touchable& target) {
        return what == "row"   ? !IsInList(*target.Object)
               : what == "tab" ? !IsTab(*target.Object)
                               : target.Object->Name != step.Name && !Reads(*target.Object, step.Name);
    });
    const auto holdsAnother = [&fitting](const Touchable& target) {  // a popup reads like each of its buttons
        return std::ranges::any_of(fitting, [&](const Touchable& other) {
            return other.Object != target.Object && other.Object->IsBelow(*target.Object);
        });
    };
    // Several targets may fit, and the number picks one in the order of Touchables: "tap Buy 2"
    // passes over the first. Whatever has the name itself counts even if it holds other fitting
    // targets.
    int number = step.Number;
    for (const Touchable& target : fitting)
        if ((target.Object->Name == step.Name || !holdsAnother(target)) && --number == 0) {
            step.From = step.To = target.Pixels;
            return true;
        }
    return false;
}

// True when the step can go on. Looking for something on the whole screen takes a while, so not in each frame.
bool ScriptedHands::LookFor(Step& step) {
    constexpr int FramesBetweenLooks = 6;
    // BrushAway or TouchAgain put a finger down in the frame before; it is lifted before the
    // search goes on.
    if (_brushedAt) {
        engine::CurrentInput().Touches = {{.Position = *std::exchange(_brushedAt, {}), .Phase = TouchPhase::Ended}};
        return false;
    }
    // Looks in the first frame, the seventh, the thirteenth and so on.
    if (_waited++ % FramesBetweenLooks != 0)
        return false;
    const Vec2 before = step.From;
    if (!Find(step)) {
        // The order is from mild to final: touch the tile again, brush something away while there
        // is time, then pass over an optional step or give up.
        if (TouchAgain(step))
            return false;
        if (!IsInVain(step))
            BrushAway();
        else if (!step.IsOptional)
            GiveUp(step);
        else {
            _isAtPage = false;
            GoOn();
        }
        return false;
    }
    if (step.What->Do == &ScriptedHands::HoldKeys) {  // it is only to be seen
        GoOn();
        return false;
    }
    // What still slides to its place would be missed. Animals never stand still.
    _found = glm::distance(before, step.From) < 1 || ++_looks == MostLooks;
    // The target is there, so an earlier touch of a tile needs no repetition.
    if (_found)
        _tile.reset();
    return _found;
}

// Somebody may have walked before what stands on the tile: when nothing comes of its touch, it is touched once more.
bool ScriptedHands::TouchAgain(const Step& step) {
    constexpr double SecondsToAnswer = 8;
    // Concerns a step that looks for something to touch after a "tile" step; the seconds count
    // from the start of this step, not of that one.
    if (!_tile || step.What->Do != &ScriptedHands::Touch || engine::RealTime() - _since < SecondsToAnswer)
        return false;
    // Taking the tile out limits this to one more touch. Its pixels are computed anew, as the
    // camera may have moved since.
    _brushedAt = PixelsOf(*std::exchange(_tile, {}));
    engine::CurrentInput().Touches = {{.Position = *_brushedAt, .Phase = TouchPhase::Began}};
    return true;
}

void ScriptedHands::BrushAway() {
    // What was just opened may still be on its way, and would close at a touch beside it.
    if (_brushed.empty() || engine::RealTime() - _since < SecondsToLook || _waited < FramesToDraw)
        return;
    for (const Touchable& target : Touchables())
        if (std::ranges::find(_brushed, target.Object->Name) != _brushed.end()) {
            // LookFor lifts this finger in the next frame. One thing is brushed away at a time.
            _brushedAt = target.Pixels;
            engine::CurrentInput().Touches = {{.Position = target.Pixels, .Phase = TouchPhase::Began}};
            return;
        }
}

bool ScriptedHands::IsInVain(const Step& step) const {
    const double waited = engine::RealTime() - _since;
    return step.IsOptional ? _waited > FramesToWaitIfOptional && waited > SecondsToWaitIfOptional
                           : _waited > FramesToWait && waited > SecondsToWait;
}

void ScriptedHands::GiveUp(const Step& step) {
    // The log then shows what could have been touched instead.
    ListTouchables();
    throw std::runtime_error(engine::Concat("waited in vain to ", step.Text));
}

// --- What hands do

void ScriptedHands::HoldKeys(Step& step) {
    engine::FrameInput& input = engine::CurrentInput();
    for (int key : step.Keys) {
        // "W 30" holds the key in frames 1 to 29 and lets go in frame 30, so no key stays down for
        // the next step. Pressed is set in the first frame alone.
        input.Held.set(static_cast<std::size_t>(key), _frame < step.Frames);
        input.Pressed.set(static_cast<std::size_t>(key), _frame == 1);
    }
}

void ScriptedHands::Touch(Step& step) {
    // Runs from 0 in the first frame to 1 in the last: with 5 frames it is 0, 0.25, 0.5, 0.75 and
    // 1.
    const float share = static_cast<float>(_frame - 1) / static_cast<float>(step.Frames - 1);
    engine::CurrentInput().Touches = {{.Position = step.From + (step.To - step.From) * share,
                                       .Phase = _frame == 1             ? TouchPhase::Began
                                                : _frame == step.Frames ? TouchPhase::Ended
                                                                        : TouchPhase::Moved}};
}

// Of what stands on a tile.
Vec2 ScriptedHands::PixelsOf(const Vec2& tile) {
    const Vec3 waist(0, 80, 0);  // it is rarely lower
    return Vec2(
        MainCamera::Instance()->Eye()->WorldToScreen(TerrainA6::TilePositionToClientPosition(tile, true) + waist));
}

void ScriptedHands::TouchTile(Step& step) {
    // From is a tile up to here and pixels afterwards, so it is converted once. The tile itself is
    // kept for TouchAgain, which a later step may need.
    if (_frame == 1) {
        _tile = step.From;
        step.From = step.To = PixelsOf(step.From);
    }
    Touch(step);
}

void ScriptedHands::GoBack(Step& step) {
    constexpr int FramesBetween = 12;
    // The key may still be down from the frame before, and has to be up before the next step.
    if (!ScreenWalk::IsAnythingOpen()) {
        engine::CurrentInput().Held.set(engine::Key::Escape, false);
        engine::CurrentInput().Pressed.set(engine::Key::Escape, false);
        return GoOn();
    }
    if (IsInVain(step))
        GiveUp(step);
    // Escape is down for one frame in twelve, which makes separate presses of it, and not before
    // what was just opened had time to appear.
    const bool isPressed = engine::RealTime() - _since >= SecondsToLook && _waited % FramesBetween == 0;
    ++_waited;
    engine::CurrentInput().Held.set(engine::Key::Escape, isPressed);
    engine::CurrentInput().Pressed.set(engine::Key::Escape, isPressed);
    StayHere();
}

void ScriptedHands::Walk(Step& step) {
    constexpr Vec2 Stick{150, 150};
    constexpr float Reach = 100, Near = 60;
    constexpr int LongestWalk = 1800, FramesToHold = 10;  // a finger that rests brings the stick
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Without a player the goal counts as reached, and the step ends at once.
    const Vec3 place = player ? player->CurrentPosition() : Vec3(step.To.x, 0, step.To.y);
    const Vec2 way = step.To - Vec2(place.x, place.z);
    const Vec2 onScreen(way.x - way.y, way.x + way.y);  // the camera looks along the diagonal
    const bool isThere = glm::length(way) < Near;
    // Frames are counted while the goal is still away; after 1800 of them the walk ends with a
    // warning, and the script goes on.
    const bool isOver = isThere || ++_waited > LongestWalk;
    if (isOver && !isThere)
        engine::Log::Warning(
            engine::Concat("stands at ", place.x, ' ', place.z, " and can't go to ", step.To.x, ' ', step.To.y));
    // The finger rests on the stick for the first nine frames, then is held 100 pixels from it in
    // the direction of the goal. At the end it returns to the middle, which also keeps a way of
    // length zero from being normalized.
    engine::CurrentInput().Touches = {
        {.Position = _waited < FramesToHold || isOver ? Stick : Stick + glm::normalize(onScreen) * Reach,
         .Phase = isOver         ? TouchPhase::Ended
                  : _waited == 1 ? TouchPhase::Began
                                 : TouchPhase::Moved}};
    isOver ? GoOn() : StayHere();
}

void ScriptedHands::Open(Step& step) {
    _isAtPage = true;
    if (!UIUtility::OpenUri("", step.Name))
        throw std::runtime_error(engine::Concat("nothing is at ", step.Name));
}

void ScriptedHands::Brush(Step& step) {
    // The name stays for all later steps: whenever one of them looks in vain for its target,
    // BrushAway may touch what is called so.
    _brushed.push_back(step.Name);
}

void ScriptedHands::Type(Step& step) {
    engine::CurrentInput().Typed = step.Name;
}

void ScriptedHands::Cheat(Step& step) {
    // The console gets the text first, and Commands what it didn't run.
    if (Commands::HasInstance() && !UIManager::FindScript<DevelopmentConsole>()->Run(step.Name))
        Commands::Instance()->Cheat(step.Name);
}

void ScriptedHands::Turn(Step&) {
    if (engine::Window* window = engine::Window::Current())
        window->Turn();
}

// --- What is looked at

void ScriptedHands::TakePicture(Step& step) {
    // The step lasts several frames so that everything is in place by the last, the one that
    // becomes the picture.
    if (_frame == step.Frames)
        _picture = step.Name;
}

void ScriptedHands::Film(Step& step) {
    HoldKeys(step);
    // The numbers start at 0 and have at least two digits, so the files sort in order: frame 1
    // gives "_00", frame 10 "_09" and frame 11 "_10".
    _picture = engine::Concat(step.Name, _frame <= 10 ? "_0" : "_", _frame - 1, ".png");
}

void ScriptedHands::List(Step&) {
    ListTouchables();
}

void ScriptedHands::Look(Step&) {
    for (const CoveredControl& control : CoveredControls())
        engine::Log::Error(control.Text());
}

void ScriptedHands::Weigh(Step& step) {
    const double held = HeldMegabytes();
    // The first weighing has nothing to compare with and counts as no growth. Later ones compare
    // with the weighing just before, not with the first.
    const double grown = held - _weight.value_or(held);
    _weight = held;
    engine::Log::Info(engine::Concat("The program holds ", held, " MB, ", grown, " more than before"));
    if (grown > step.MostGrowth)
        throw std::runtime_error("memory doesn't come back");
}

void ScriptedHands::End(Step&) {
    _hasEnded = true;
}

void ScriptedHands::AddNext(const std::vector<std::string>& texts) {
    // All texts are read before any is inserted, so one that can't be read leaves the script as it
    // was.
    std::vector<Step> steps;
    for (const std::string& text : texts)
        steps.push_back(Read(text));
    // They go in front of the step at _step, in their own order. A step that wants them after
    // itself has to call GoOn first.
    _steps.insert(_steps.begin() + static_cast<std::ptrdiff_t>(_step), steps.begin(), steps.end());
}

// --- Steps follow each other

void ScriptedHands::StayHere() {
    // Play makes this 1 again in the next frame, so the step doesn't reach its last frame. With
    // _waited at least 1 it isn't taken for a new step, which would be logged again and restart
    // _since.
    _frame = 0;
    _waited = std::max(_waited, 1);
}

void ScriptedHands::GoOn() {
    ++_step;
    // Both at 0 are the sign by which Play knows a new step.
    _frame = _waited = _looks = 0;
    _found = false;
}

void ScriptedHands::Play() {
    if (_step == _steps.size())
        return;
    Step& step = _steps[_step];
    if (_frame == 0 && _waited == 0) {
        engine::Log::Info(engine::Concat("> ", step.Text));
        _since = engine::RealTime();
    }
    // Once found, the target isn't looked for again while the finger goes down and up.
    if (step.What->IsLookedFor && !_found && !LookFor(step))
        return;
    // Copied beforehand: the action may insert steps, which can move the list in memory and leave
    // the reference behind.
    const auto [current, frames] = std::pair(_step, step.Frames);
    ++_frame;
    (this->*step.What->Do)(step);  // may go on by itself, or stay
    // After GoOn the step differs and after StayHere the frame is 0, so this ends just the steps
    // that ran through their frames.
    if (_step == current && _frame == frames)
        GoOn();
}
