/*
 * Keeps the look of an actor as texts in _costumeNames and carries it in both directions. Changes
 * of models and of equipment are written there on their way to PersonBehavior, while colours of
 * the body arrive through the ColorChanged event of the costume. ReloadCostumes and
 * UpdateStoredCostumeColors go the other way and put the stored look on him. OnCreate runs those
 * two first, then begins to listen, and only then may draw random colours.
 */
#include "creatures/people/NPCActorBehavior.h"

#include <array>

#include "core/ColorExtensions.h"
#include "core/Session.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Concat.h"
#include "render/materials/ColorTable.h"

using engine::Color;
using engine::Concat;
using CostumeType = CharacterCostume::CostumeType;

// Keys of the dictionary are made in the same way as plain strings. This has to stand before the
// first use that would instantiate the general template for TextIgnoreCase.
template <>
struct engine::TypeMaker<TextIgnoreCase> : engine::TypeMaker<std::string> {};

REFLECT_COMPONENT(NPCActorBehavior, PersonBehavior,
                  FIELDS(_npcDisplayName, _applyStoredColorsOnStart, _randomCostumeColor, _costumeNames), CALLS())

namespace {
constexpr const char* Equipment = "Equipment";

// The value of the type is the index, so the names must keep the order of CostumeType. They are
// also the beginnings of the keys in _costumeNames; with another spelling, looks already stored
// would no longer be found.
std::string_view NameOf(CostumeType type) {
    constexpr std::array<std::string_view, 7> Names{"Body", "Head", "Skin", "Hair", "Beard", "Eye", "Lip"};
    return Names[static_cast<std::size_t>(type)];
}
}

void NPCActorBehavior::OnCreate() {
    // The counter is shared by all actors: the first gets "50000", the next "50001". The id is set
    // before the base class is created, so it is there already during that call.
    EntityId = std::to_string(_nextNPCEntityId++);
    PersonBehavior::OnCreate();
    if (_npcDisplayName.empty())
        _npcDisplayName = Concat(IsMale() ? "Male" : "Female", engine::Random::Range(0, 99));
    ReloadCostumes();
    UpdateStoredCostumeColors();
    // The handler is added after the stored colours were put on, so it does not write those back.
    // Colours the costume reports from here on are stored, the random ones below among them.
    Costume().ColorChanged.Add(
        *this, [this](CostumeType type, const ItemColor& color) { StoreCostumeColor(NameOf(type), color); });
    // Stored colours have been applied above in either case. Without _applyStoredColorsOnStart the
    // random ones then take their place, except on the equipment, which RandomCostumeColors does
    // not touch.
    if (_randomCostumeColor && !_applyStoredColorsOnStart)
        RandomCostumeColors();
    SkipSelectedProcess = Session::IsPrologueMode();
    SetServerSideRootMotionEnable(false);
}

// --- What he wears

void NPCActorBehavior::ChangeCostume(CostumeType type, std::string_view fileName) {
    _costumeNames[TextIgnoreCase(NameOf(type))] = fileName;
    PersonBehavior::ChangeCostume(type, fileName);
}

// He remembers what he has put down.
void NPCActorBehavior::ChangeEquipment(const std::string& path) {
    // After "a/Sword" and then an empty path his hands are bare, but the dictionary still says
    // "a/Sword", and ReloadCostumes would give it back to him.
    if (!path.empty())
        _costumeNames[Equipment] = path;
    PersonBehavior::ChangeEquipment(path);
}

void NPCActorBehavior::ChangeEquipmentColor(const ItemColor& color) {
    StoreCostumeColor(Equipment, color);
    PersonBehavior::ChangeEquipmentColor(color);
}

// Calls the methods of the base class by name, since the overrides here would write into the
// dictionary that is being read. A part without a path keeps its present model; equipment is
// passed on even when empty, and then leaves him with bare hands.
void NPCActorBehavior::ReloadCostumes() {
    for (const CostumeType type : {CostumeType::Body, CostumeType::Head, CostumeType::Hair, CostumeType::Beard})
        if (const std::string path = GetCostumePath(NameOf(type)); !path.empty())
            PersonBehavior::ChangeCostume(type, path);
    PersonBehavior::ChangeEquipment(GetCostumePath(Equipment));
}

std::string NPCActorBehavior::GetCostumePath(std::string_view part) const {
    const std::string* path = _costumeNames.Find(part);
    return path ? *path : std::string();
}

std::string NPCActorBehavior::GetCostumeName(std::string_view part) const {
    const std::string path = GetCostumePath(part);
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole text is returned.
    // "a/b/Sword" gives "Sword".
    return path.substr(path.rfind('/') + 1);
}

std::string NPCActorBehavior::GetEquipmentModelName() const {
    const engine::SkinnedMeshRenderer* renderer = EquipmentRenderer();
    return renderer && renderer->Shape ? renderer->Shape->Name : std::string();
}

// --- In which colours

void NPCActorBehavior::StoreCostumeColor(std::string_view name, const ItemColor& color) {
    // Several colours go under numbered keys, such as "Body_color_0", and a single one under
    // "Hair_color". A colour without a value leaves what is stored as it was.
    if (color.IsMultiColor())
        for (int i = 0; i < color.Count(); ++i)
            _costumeNames[TextIgnoreCase(Concat(name, "_color_", i))] =
                Utils::Extensions::ToHex(color.GetColor(i, true));
    else if (color.HasValue())
        _costumeNames[TextIgnoreCase(Concat(name, "_color"))] = Utils::Extensions::ToHex(color.GetColor(0, true));
}

// For "Body_color" it looks up "Body_color_0" to "Body_color_2". One missing key makes the whole
// result empty, which callers see by HasValue().
ItemColor NPCActorBehavior::GetStoredThreeColors(std::string_view key) const {
    std::array<Color, 3> colors;
    for (int i = 0; i < 3; ++i) {
        const std::string* hex = _costumeNames.Find(Concat(key, "_", i));
        if (!hex)
            return {};
        colors[static_cast<std::size_t>(i)] = Utils::Extensions::ToColor(*hex);
    }
    return {colors[0], colors[1], colors[2]};
}

Color NPCActorBehavior::GetStoredColor(std::string_view key) const {
    const std::string* hex = _costumeNames.Find(key);
    return hex ? Utils::Extensions::ToColor(*hex) : Color{0, 0, 0, 0};
}

void NPCActorBehavior::UpdateStoredCostumeColors() {
    for (const CostumeType type : {CostumeType::Body, CostumeType::Head})
        if (const ItemColor colors = GetStoredThreeColors(Concat(NameOf(type), "_color")); colors.HasValue())
            ChangeCostumeColor(type, colors);
    // The key is looked for first, because GetStoredColor answers a missing one with clear black,
    // and that would be put on him like a real colour.
    for (const CostumeType type : {CostumeType::Skin, CostumeType::Hair})
        if (const std::string key = Concat(NameOf(type), "_color"); _costumeNames.Find(key))
            ChangeCostumeColor(type, ItemColor(GetStoredColor(key)));
    if (const ItemColor colors = GetStoredThreeColors(Concat(Equipment, "_color")); colors.HasValue())
        ChangeEquipmentColor(colors);
}

void NPCActorBehavior::RandomCostumeColors() {
    using enum CostumeType;
    for (const CostumeType type : {Body, Head, Skin, Hair, Eye, Lip})
        RandomCostumeColorWithPart(type);
}

void NPCActorBehavior::RandomClothColors() {
    for (const CostumeType type : {CostumeType::Body, CostumeType::Head})
        RandomCostumeColorWithPart(type);
}

// The costume tells how many colours the part needs, and each is drawn on its own. Nothing is
// applied until all are there, so leaving early keeps the old colours.
void NPCActorBehavior::RandomCostumeColorWithPart(CostumeType type) {
    ItemColor colors(CharacterCostume::ToRequiredColorCount(type));
    for (int i = 0; i < colors.Count(); ++i)
        switch (type) {
            case CostumeType::Skin:
                colors.SetColor(i, ColorTableLoader::GetRandom(ColorTableLoader::SkinFile));
                break;
            case CostumeType::Hair:
                colors.SetColor(i, ColorTableLoader::GetRandom(ColorTableLoader::HairFile));
                break;
            case CostumeType::Eye:
                colors.SetColor(i, ColorTableLoader::GetRandom(ColorTableLoader::EyeFile));
                break;
            case CostumeType::Lip:
                colors.SetColor(i, ColorTableLoader::GetRandom(IsMale() ? ColorTableLoader::LipMaleRandomFile
                                                                        : ColorTableLoader::LipFemaleRandomFile));
                break;
            // Body and Head end here. Their colours depend on the model and on the place of the
            // colour in it, so without a stored path there is nothing to draw from.
            default:
                if (const std::string path = GetCostumePath(NameOf(type)); !path.empty())
                    colors.SetColor(i, ColorTableLoader::GetRandomClothColor(path, i));
                else
                    return;
        }
    ChangeCostumeColor(type, colors);
}
