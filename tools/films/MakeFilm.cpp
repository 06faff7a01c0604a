// Makes the film of the prologue out of the game's own world, as a list of shots tells:
//
//   SDL_VIDEODRIVER=offscreen build/debug/tools/make-film tools/films/prologue.json assets/films/prologue_movie.mp4
//   SDL_VIDEODRIVER=offscreen build/debug/tools/make-film tools/films/prologue.json stills 3 4
//
// The second writes the first and the last picture of some shots into a folder, to look at them. Both need "ffmpeg".

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "core/Maths.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/people/PersonBehavior.h"
#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "engine/sound/Voice.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"
#include "messages/entities/Movement.h"
#include "messages/entities/PlayerDisplay.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/appearance/CreateCharacterData.h"
#include "render/CameraController.h"
#include "shared/NetworkEnums.h"
#include "sound/SoundManager.h"
#include "tools/islands/Trip.h"
#include "world/TerrainA6.h"
#include "world/TimeGauge.h"
#include "world/WeatherManager.h"

using engine::Concat;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr int Rate = 24;      // pictures a second
constexpr int Dissolve = 14;  // pictures during which one shot turns into the next

// Places are tiles of the island.
struct View {
    Vec2 At{0};
    float Zoom = 0.5f;
    REFLECTED
};

// Somebody or something that only the film shows.
struct Actor {
    std::string Model;  // a prefab; "man" or "woman"
    Vec2 At{0};
    float Yaw = 0;
    std::string Motion;
    std::vector<Vec2> Way;  // from there on, in that motion
    float Speed = 150;      // units a second
    Vec2 Height{0};         // above the ground, when the shot begins and when it ends
    REFLECTED
};

struct Shot {
    std::string Name;
    float Seconds = 4;
    float Before = 2;  // seconds that the world has had to get going
    bool HasVillagers = false;
    float Hour = 12;
    std::string Weather = "sunny";
    View From, To;
    Vec2 Player{0};  // where he stands, unseen, else in the middle: trees become transparent around him
    std::vector<Actor> Actors;
    REFLECTED
};

struct Film {
    std::string Music;  // a sound file below "assets"
    float MusicVolume = 1;
    std::vector<Shot> Shots;
    REFLECTED
};
}

// Film::Reflection is what ReadJson goes by, so a field added to one of the structs has to be
// named in its list here too.
REFLECT(View, At, Zoom)
REFLECT(Actor, Model, At, Yaw, Motion, Way, Speed, Height)
REFLECT(Shot, Name, Seconds, Before, HasVillagers, Hour, Weather, From, To, Player, Actors)
REFLECT(Film, Music, MusicVolume, Shots)

namespace {

Vec3 PlaceOf(Vec2 tile) {
    return TerrainA6::TilePositionToClientPosition(tile, false);
}

// Turns the tiles of an actor's way into a timed path like those in movement messages, so that the
// game's own code walks it. An empty way gives an empty path, which is why Enter asks for the way
// first.
Messages::Move WayOf(const Actor& actor) {
    Messages::Movement movement{.MotionName = actor.Motion,
                                .MotionOption = NetworkEnums::LOOPING | NetworkEnums::SNAP_ANGLE_BEGIN,
                                .PlaybackRate = 1,
                                .RotSpeed = 200};
    // The path begins at the present server time, so the actor sets off as soon as the message is
    // handled.
    double time = Connections::Frontend().GetBufferedServerTime();
    Vec2 from = actor.At;
    for (const Vec2 to : actor.Way) {
        const Vec3 begin = TerrainA6::ClientPositionToWorldPosition(PlaceOf(from));
        const Vec3 end = TerrainA6::ClientPositionToWorldPosition(PlaceOf(to));
        const float yaw = Utils::Maths::CalcYaw(end - begin);
        // The starting point is added with the first leg, because only then is the direction known
        // in which the actor has to look.
        if (movement.Path.empty())
            movement.Path.push_back({.Position = {begin.x, begin.z}, .Yaw = yaw, .Time = time});
        // Times add up from leg to leg: 300 units at a speed of 150 take 2 seconds. The speed must
        // be above 0.
        time += glm::length(end - begin) / actor.Speed;
        movement.Path.push_back({.Position = {end.x, end.z}, .Yaw = yaw, .Time = time});
        from = to;
    }
    return {.Movements = {movement}};
}

// Builds people through PlayerManager and everything else from a prefab. The caller has to destroy
// the object that comes back, as Scene does.
engine::SceneObject& Enter(const Actor& actor) {
    if (actor.Model == "man" || actor.Model == "woman") {
        const bool isMale = actor.Model == "man";
        PlayerBehavior& person = PlayerManager::MakePlayerObject(isMale, Vec3(0), actor.Model, false, actor.Motion);
        PlayerManager::SetDisplay(person, CreateCharacterData::CreateRandom(isMale).DressedCostume());
        person.SetCurrentPosition(PlaceOf(actor.At));
        person.TurnToYaw(actor.Yaw, true);
        if (!actor.Way.empty())
            person.HandleMoveMsg(WayOf(actor));
        return person.Object();
    }
    const auto model = engine::Assets::Load<engine::Document>(actor.Model);
    // A missing prefab ends the whole run by way of the handler in main, instead of giving a film
    // that lacks an actor.
    if (!model)
        throw std::runtime_error(Concat("there is no ", actor.Model));
    engine::SceneObject& object = model->Build();
    object.Place().SetPosition(PlaceOf(actor.At));
    object.Place().SetLocalEulerAngles({0, actor.Yaw, 0});
    // A prefab without this behavior simply stands at its place; its Motion and Way have no
    // effect.
    if (auto* animal = object.Get<AnimalBehavior>()) {
        animal->SetServerSideRootMotionEnable(false);
        if (actor.Way.empty())
            animal->CrossFade(actor.Motion, 0, true, 0, 1);
        else
            animal->HandleMoveMsg(WayOf(actor));
    }
    return object;
}

// Puts the camera where it belongs at a share of the shot, from 0 at its beginning towards 1 at
// its end.
void Look(const Shot& shot, float share) {
    // The pace is half the average at both ends and one and a half times the average in the
    // middle. A quarter into the shot the camera has covered about 0.17 of the way, at half time
    // exactly half.
    const float eased = share - std::sin(2 * 3.14159f * share) / (2 * 3.14159f) * 0.5f;  // it sets off and stops softly
    // The zoom grows by equal factors rather than equal steps, which looks even: from 0.5 to 2 it
    // is 1 halfway, not 1.25. Both zooms must be above 0.
    const float zoom = shot.From.Zoom * std::pow(shot.To.Zoom / shot.From.Zoom, eased);
    using Ease = CameraController::Ease;
    // With a duration of 0 the camera is there at once, so each picture depends on its share and
    // not on an ease that still runs. Equal ends of the range pin the zoom.
    CameraController::Instance()
        ->Target(PlaceOf(glm::mix(shot.From.At, shot.To.At, eased)), 0, Ease::Linear)
        .ZoomRange(zoom, zoom, 0, Ease::Linear);
}

// Sets the world up for one shot and tidies it when it goes out of scope, so one has to end before
// the next begins. Shoot and Skip each move the world on by a picture's time, so they are called
// with rising numbers. The trip and the shot are held by reference and must outlive it.
class Scene {
public:
    Scene(Trip& trip, const Shot& shot) : _trip(trip), _shot(shot) {
        constexpr int UntilModelsAreThere = 30;
        // A player at (0, 0) counts as not given, and the middle of the camera's way is taken:
        // from (10, 20) to (14, 20) he stands at (12, 20).
        trip.GoTo(Point2(glm::round(shot.Player == Vec2(0) ? (shot.From.At + shot.To.At) * 0.5f : shot.Player)));
        PlayerBehavior::LocalPlayer->SetVisible(false);
        PlayerController::Instance()->IgnoreOcclusionCheck = true;  // nobody becomes transparent for him
        TimeGauge::SetTimeZone(shot.Hour, shot.Hour);
        // The camera is set before the world runs, so that the models around the first view are
        // the ones that get loaded. There are no actors yet, which Set allows for.
        Set(0);
        trip.Run(UntilModelsAreThere);
        for (const Actor& actor : shot.Actors)
            _actors.emplace_back(&Enter(actor));
        // With the usual 2 seconds this makes 48 steps without a picture. The actors are there
        // already, so their motions are under way when the shot begins. Set is repeated to keep
        // the weather and hide animals that turn up meanwhile.
        for (int i = 0; i < static_cast<int>(shot.Before * Rate); ++i) {
            Set(0);
            trip.Run(1, 1.0 / Rate);
        }
    }
    ~Scene() {
        for (const auto& actor : _actors)
            if (actor)
                engine::Destroy(*actor);
        // The next shot may want the villagers that this one has hidden. A reference may be empty
        // by now, hence the check.
        for (const auto& animal : _hidden)
            if (animal)
                animal->SetActive(true);
    }

    // A shot is taken longer than it lasts, because its last pictures are mixed into the next one:
    // 4 seconds give 96 + 14 = 110.
    int Pictures() const { return static_cast<int>(_shot.Seconds * Rate) + Dissolve; }

    const engine::Texture& Shoot(int i) {
        Set(static_cast<float>(i) / static_cast<float>(Pictures()));
        return _trip.Shoot(1.0 / Rate);
    }
    // Moves camera and world on just as Shoot does, but without taking a picture.
    void Skip(int i) {
        Set(static_cast<float>(i) / static_cast<float>(Pictures()));
        _trip.Run(1, 1.0 / Rate);
    }

private:
    void Set(float share) {
        Look(_shot, share);
        // The servers have a weather of their own.
        if (auto& weather = *WeatherManager::Instance();
            weather.CurWeather() != WeatherManager::GetWeatherFromString(_shot.Weather))
            weather.SetWeather(_shot.Weather);
        // Actors are stored in the order of the shot's list, so one index serves both. The loop
        // goes by _actors because that list is still empty or partly filled while the scene is set
        // up.
        for (std::size_t i = 0; i < _actors.size(); ++i)
            if (const Vec2 height = _shot.Actors[i].Height; height != Vec2(0) && _actors[i]) {
                Vec3 place = _actors[i]->Place().Position();
                // The height replaces y rather than being added to it, and follows the plain share
                // without the camera's easing: from 20 to 60 it is 40 halfway.
                place.y = glm::mix(height.x, height.y, share);
                _actors[i]->Place().SetPosition(place);
            }
        // Animals of the island, and those that follow the player, stay out of the picture.
        for (auto* animal : engine::World::Current().FindAll<AnimalBehavior>()) {
            // This runs for every picture, since animals may appear while the world goes on.
            // Actors that are animals have to be spared by comparing the objects.
            const bool isActor = std::find(_actors.begin(), _actors.end(), &animal->Object()) != _actors.end();
            if (!isActor && !(_shot.HasVillagers && animal->Object().Get<PersonBehavior>())) {
                animal->Object().SetActive(false);
                _hidden.emplace_back(&animal->Object());
            }
        }
    }

    Trip& _trip;
    const Shot& _shot;
    std::vector<engine::Ref<engine::SceneObject>> _actors, _hidden;
};

void WriteStills(Trip& trip, const Film& film, const std::string& folder, const std::set<int>& wanted) {
    std::filesystem::create_directories(folder);
    for (int number = 0; number < static_cast<int>(film.Shots.size()); ++number) {
        // An empty set means every shot.
        if (!wanted.empty() && !wanted.contains(number))
            continue;
        Scene scene(trip, film.Shots[static_cast<std::size_t>(number)]);
        const auto write = [&](int i, const char* which) {
            scene.Shoot(i);  // sees what comes into view
            engine::ReplaceFile(Concat(folder, '/', number, which, ".png"), engine::WritePng(scene.Shoot(i)));
        };
        write(0, "a");
        // Each still takes two steps of the world, so the loop leaves out two at either end. Of
        // 110 pictures it skips 106, and 2 + 106 + 2 brings the last still to the moment it has in
        // the film.
        for (int i = 2; i < scene.Pictures() - 2; ++i)
            scene.Skip(i);
        write(scene.Pictures() - 1, "b");
    }
}

// Pictures go to the encoder as they are taken; what was heard is written beside them first, and then joined.
void WriteFilm(Trip& trip, const Film& film, const std::string& file) {
    const std::string silent = Concat(file, ".silent.mp4"), heard = Concat(file, ".wav");
    std::FILE* encoder = nullptr;
    std::vector<std::vector<std::uint8_t>> last;  // pictures of the shot before, which are still to be seen
    std::string sound;
    float seconds = 0;
    // The recording runs on over all shots and is never reset, so each shot cuts its own part out
    // by position.
    engine::SoundOutput::Record();

    for (const Shot& shot : film.Shots) {
        Scene scene(trip, shot);
        std::vector<std::vector<std::uint8_t>> rest;
        // Taken after the scene is set up, which keeps the sounds of loading and of the seconds
        // before out of the film.
        const std::size_t soundBegin = engine::SoundOutput::Recording().size();
        for (int i = 0; i < scene.Pictures(); ++i) {
            const engine::Texture& picture = scene.Shoot(i);
            // The encoder starts with the first picture, because raw pictures carry no size and
            // ffmpeg has to be told it. All later ones must have the same size. This file is only
            // an intermediate one, so it is compressed lightly; the joining step compresses it
            // harder.
            if (!encoder)
                encoder = popen(Concat("ffmpeg -v error -y -f rawvideo -pix_fmt rgba -s ", picture.Width(), 'x',
                                       picture.Height(), " -r ", Rate, " -i - -vf vflip,scale=1280:-2:flags=lanczos",
                                       " -c:v libx264 -preset fast -crf 12 -pix_fmt yuv420p '", silent, '\'')
                                    .c_str(),
                                "w");
            std::vector<std::uint8_t> pixels(picture.Bytes().begin(), picture.Bytes().end());
            // The weights add up to 15: the first picture is 1 part new and 14 parts old, the
            // fourteenth 14 parts new and 1 old. With 30 over 180 the first gives (30 + 2520) / 15
            // = 170. In the first shot there is nothing to mix in.
            if (const auto place = static_cast<std::size_t>(i); place < last.size())
                for (std::size_t byte = 0; byte < pixels.size(); ++byte)
                    pixels[byte] = static_cast<std::uint8_t>(
                        (pixels[byte] * (i + 1) + last[place][byte] * (Dissolve - i)) / (Dissolve + 1));
            // The last 14 are held back for the next shot, so a shot of 4 seconds writes 96
            // pictures and the film lasts as long as the sum of its shots. Those of the final shot
            // are not written.
            if (i >= scene.Pictures() - Dissolve)
                rest.push_back(std::move(pixels));
            else
                std::fwrite(pixels.data(), 1, pixels.size(), encoder);
        }
        last = std::move(rest);
        seconds += shot.Seconds;
        const std::string all = engine::SoundOutput::Recording();
        // Sound is cut at the shot's own length, without the dissolve, so it stays in step with
        // the pictures. A frame is 4 bytes, two channels of 16 bits, so 4 seconds are 352,800
        // bytes. Multiplying after the cast keeps the length in whole frames.
        sound += all.substr(soundBegin, static_cast<std::size_t>(shot.Seconds * 22'050) * 4);
        std::printf("%s\n", shot.Name.c_str());
    }
    // Waits until the encoder has finished its file, which the joining step reads.
    pclose(encoder);
    engine::ReplaceFile(heard, sound);

    const float fadeAt = seconds - 2;
    // The recorded sound has no header, so its format is spelled out before its name. The mix ends
    // with the recorded sound, however long the music is, and normalize=0 keeps the volumes as
    // given. The music's path is relative, so the tool has to be started in the folder that holds
    // "assets".
    const std::string join =
        Concat("ffmpeg -v error -y -i '", silent, "' -f s16le -ar 22050 -ac 2 -i '", heard, "' -i 'assets/", film.Music,
               "' -filter_complex \"[0]fade=in:d=1.5,fade=out:st=", fadeAt,
               ":d=2[v];[1]volume=1.6,afade=in:d=1.5[a];[2]volume=", film.MusicVolume,
               "[b];[a][b]amix=duration=first:normalize=0,afade=out:st=", fadeAt, ":d=2[s]\"",
               " -map [v] -map [s] -c:v libx264 -preset veryslow -crf 27 -pix_fmt yuv420p -c:a aac -b:a 96k -ar 44100",
               " -movflags +faststart -map_metadata -1 '", file, '\'');
    // After a failure both intermediate files stay, since they are removed only below.
    if (std::system(join.c_str()) != 0)
        throw std::runtime_error("ffmpeg has failed");
    std::filesystem::remove(silent);
    std::filesystem::remove(heard);
}
}

int main(int count, char** arguments) {
    if (count < 3) {
        std::puts("make-film FILM.json FILE.mp4 | make-film FILM.json FOLDER [SHOT...]");
        return EXIT_FAILURE;
    }
    try {
        Film film;
        engine::ReadJson(Film::Reflection, engine::JsonDocument(engine::ReadFile(arguments[1]).value()).Root(), &film);
        Trip trip(1920, 1080);
        // The game's own music would otherwise be recorded along with the sounds and lie under the
        // film's music.
        SoundManager::SetBgmVolume(0);
        const std::string result = arguments[2];
        // The ending of the second argument alone chooses between a film and stills; shot numbers
        // are read only for stills.
        if (result.ends_with(".mp4")) {
            WriteFilm(trip, film, result);
        } else {
            std::set<int> wanted;
            for (int i = 3; i < count; ++i)
                wanted.insert(std::atoi(arguments[i]));
            WriteStills(trip, film, result, wanted);
        }
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        engine::Log::Error(error.what());
        return EXIT_FAILURE;
    }
}
