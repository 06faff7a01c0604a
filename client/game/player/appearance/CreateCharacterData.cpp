/*
 * Holds and changes the looks of a character in the making, one costume for a man and one for a
 * woman, with _isMale telling which of them Costume() returns. CreateRandom rolls a job and then
 * both costumes, SetGender carries shared traits from one to the other, and OverwriteData fills
 * the current one from a dictionary of texts. The clothes of the job are put on a copy in
 * DressedCostume, so the stored costume keeps its own Body.
 */
#include "player/appearance/CreateCharacterData.h"

#include <algorithm>

#include "core/ColorExtensions.h"
#include "core/ListExtensions.h"
#include "core/StringExtensions.h"
#include "engine/math/Random.h"
#include "engine/text/Concat.h"
#include "engine/text/Utf8.h"
#include "player/appearance/PrologueCostumeTable.h"
#include "render/materials/ColorTable.h"

using engine::Color;
using engine::Concat;
using Utils::Extensions::ToHex;

namespace {
constexpr std::size_t ClothColorCount = 3;

std::string Pick(std::string_view table) {
    return ToHex(ColorTableLoader::GetRandom(table));
}

std::vector<std::string> ThreeOf(std::string_view table) {
    return {Pick(table), Pick(table), Pick(table)};
}

// Such as players can choose, too.
std::string NearestClothColor(const Color& wanted) {
    // Compares squared distances of red, green and blue; alpha does not count. For a wanted (0.5,
    // 0, 0), the colour (0.4, 0, 0) at 0.01 beats (0.5, 0.2, 0) at 0.04. The palette must not be
    // empty, as std::ranges::min needs at least one element.
    return ToHex(std::ranges::min(ColorTableLoader::GetAll(ColorTableLoader::ClothFile), {}, [&](const Color& color) {
        return Utils::Extensions::SqrMagnitude({color.R - wanted.R, color.G - wanted.G, color.B - wanted.B});
    }));
}

std::vector<std::string> GetSuitableClothColor(Shared::Player::Job job) {
    const std::string body = PrologueCostumeTable::BodyOf(job, true);
    std::vector<std::string> colors;
    for (std::size_t i = 0; i < ClothColorCount; ++i)
        colors.push_back(NearestClothColor(ColorTableLoader::GetRandomClothColor(body, static_cast<int>(i))));
    return colors;
}
}

CreateCharacterData CreateCharacterData::CreateRandom(bool isMale) {
    CreateCharacterData data;
    data._isMale = isMale;
    // The index of a body model is also the number of its job. The job has to be set before the
    // costumes are rolled, because their cloth colours depend on it.
    data.Job = static_cast<Shared::Player::Job>(
        engine::Random::Range(0, int{std::size(PrologueCostumeTable::NormalBodyModels)}));
    for (const bool each : {true, false})
        data.CreateRandomCostume(each);
    return data;
}

void CreateCharacterData::CreateRandomCostume(bool isMale) {
    const auto& table = PrologueCostumeTable::Instance();
    const auto& faces = PortraitBuilder::Instance();
    const auto anyOf = [](const std::vector<PrologueCostumeTable::PreviewableDatum>& models) {
        return models.empty() ? std::string() : Utils::Extensions::Random(models).AssetBundlePathBase;
    };
    // Writes to the costume of the gender asked for, which need not be the current one, so
    // Costume() would not do here.
    Messages::PlayerDisplay& costume = _costumes[isMale ? 0 : 1];
    costume.Hair = anyOf(table.Hairs(isMale));
    costume.Beard = isMale ? anyOf(table.Beards()) : std::string();
    costume.BodySize = engine::Random::Range(SmallestBody, LargestBody);
    costume.BodyColor = GetSuitableClothColor(Job);
    costume.HeadColor = ThreeOf(ColorTableLoader::ClothFile);
    costume.HairColor = Pick(ColorTableLoader::HairFile);
    costume.SkinColor = Pick(ColorTableLoader::SkinFile);
    costume.EyeColor = Pick(ColorTableLoader::EyeFile);
    costume.LipColor = Pick(isMale ? ColorTableLoader::LipMaleFile : ColorTableLoader::LipFemaleFile);
    // A count of zero is raised to 1 so that the range is never empty and the portrait becomes 0.
    costume.Portrait = engine::Random::Range(0, std::max(faces.GetPortraitCount(isMale), 1));
    costume.PortraitBg = engine::Random::Range(0, std::max(faces.GetPortraitBgCount(), 1));
    costume.PortraitBgColor = Pick(ColorTableLoader::PortraitBg);
    costume.VoiceType = engine::Random::Range(1, VoiceTypeCount + 1);
}

void CreateCharacterData::SetGender(bool isMale) {
    if (isMale == _isMale)
        return;
    // Has to be a copy taken before _isMale changes, since Costume() returns the other entry
    // afterwards. The new gender then gets all of the old look except the five fields restored
    // below: a new skin colour goes along, while the hair stays with each gender.
    const Messages::PlayerDisplay before = Costume();
    _isMale = isMale;
    const Messages::PlayerDisplay own = Costume();
    Messages::PlayerDisplay& costume = Costume() = before;
    costume.Body = own.Body;
    costume.Hair = own.Hair;
    costume.Beard = own.Beard;
    costume.Portrait = own.Portrait;
    costume.VoiceType = own.VoiceType;
}

Messages::PlayerDisplay CreateCharacterData::DressedCostume() const {
    Messages::PlayerDisplay costume = Costume();
    costume.Body = PrologueCostumeTable::BodyOf(Job, _isMale, BodyModelType);
    return costume;
}

PortraitBuilder::Argument CreateCharacterData::CreatePortraitArgument() const {
    return PortraitBuilder::MakeArgument(Costume(), _isMale);
}

void CreateCharacterData::OverwriteData(bool isMale, const DictionaryIgnoreCase<std::string>& costumes) {
    _isMale = isMale;
    Messages::PlayerDisplay& look = Costume();
    // A key that is missing leaves its field as it was. Beard and Invisible are the exceptions:
    // they are reset in any case, so nothing of the former look remains in them.
    const auto read = [&](std::string_view key, auto&& set) {
        if (const std::string* value = costumes.Find(key))
            set(*value);
    };
    const auto text = [&](std::string_view key, auto& field) {
        read(key, [&](const std::string& value) { field = value; });
    };
    const auto number = [&](std::string_view key, int& field) {
        read(key, [&](const std::string& value) { field = Utils::Extensions::ToInt(value); });
    };
    const auto colors = [&](std::string_view key, std::optional<std::vector<std::string>>& field) {
        // The list must have exactly three entries before they are written by index. If there was
        // none and only "body_color_1" is given, the result is "000000", the given value,
        // "000000"; a list that already has three keeps the entries without a key.
        if (!field || field->size() != ClothColorCount)
            field.emplace(ClothColorCount, "000000");
        for (std::size_t i = 0; i < ClothColorCount; ++i)
            text(Concat(key, i), (*field)[i]);
    };
    read("body", [this](const std::string& body) {
        const auto& bodies = PrologueCostumeTable::NormalBodyModels;
        // The body is a longer text that contains the name of a model. The first match gives the
        // job by its index, and without a match the job stays.
        const auto* found =
            std::ranges::find_if(bodies, [&](std::string_view model) { return body.find(model) != std::string::npos; });
        if (found != std::end(bodies))
            Job = static_cast<Shared::Player::Job>(found - bodies);
    });
    text("default_body", look.DefaultBody);
    text("default_inner", look.DefaultInner);
    text("body", look.Body);
    text("head", look.Head);
    text("hair", look.Hair);
    text("equip", look.Equip);
    look.Beard = "";
    read("body_size", [&](const std::string& size) { look.BodySize = Utils::Extensions::ToFloat(size); });
    number("portrait", look.Portrait);
    number("portrait_bg", look.PortraitBg);
    text("portrait_bg_color", look.PortraitBgColor);
    look.Invisible = false;
    read("invisible",
         [&](const std::string& value) { look.Invisible = Utils::Extensions::EqualsIgnoreCase(value, "true"); });
    colors("body_color_", look.BodyColor);
    colors("head_color_", look.HeadColor);
    text("skin_color", look.SkinColor);
    text("hair_color", look.HairColor);
    text("eye_color", look.EyeColor);
    text("lip_color", look.LipColor);
}

// Letters without a large and a small form: one of them takes as much room as two others.
bool CreateCharacterData::IsNotAlphabet(char32_t sign) {
    constexpr std::pair<char32_t, char32_t> scripts[] = {
        {0x05D0, 0x10A0},                    // from Hebrew over Indian and Thai letters to Burmese ones
        {0x1100, 0x13A0},                    // Korean parts, Ethiopian
        {0x1401, 0x1AAE},                    // Inuit, Khmer, Mongolian
        {0x2D30, 0x2DDF},                    // Berber
        {0x3005, 0x3007}, {0x3041, 0xA4CF},  // Japanese, Chinese
        {0xA840, 0xAB2F}, {0xABC0, 0xFAFF},  // Korean
        {0xFB1D, 0xFDFF}, {0xFF66, 0xFFDC}, {0x20000, 0x3FFFF},  // rare Chinese signs
    };
    // Both ends of a range belong to it. The Korean syllable U+AC00 lies between 0xABC0 and 0xFAFF
    // and counts, while a Latin A at U+0041 is below all ranges.
    return std::ranges::any_of(scripts,
                               [sign](const auto& range) { return range.first <= sign && sign <= range.second; });
}

std::string CreateCharacterData::CleanName(std::string_view typed) {
    constexpr int LongestWithoutAlphabet = 10;
    std::string name;
    int count = 0;
    bool isShort = false, wasSpace = false;
    std::string cut;  // the first ten signs
    while (!typed.empty()) {
        const char32_t sign = engine::TakeCharacter(typed);
        const bool isSpace = sign == ' ' || sign == '\t';
        // A sign that is dropped does not touch wasSpace, so spaces on both sides of a bracket
        // still merge: "a [ b" becomes "a b". One space at the beginning or the end is kept.
        if (sign == '[' || sign == '|' || sign == ']' || (isSpace && wasSpace))
            continue;
        wasSpace = isSpace;
        isShort |= IsNotAlphabet(sign);
        engine::AppendUtf8(name, isSpace ? U' ' : sign);
        // Counts whole characters that were kept, where the size of name would count bytes. The
        // cut is stored for every name, because a sign that makes it necessary may come after the
        // tenth.
        if (++count == LongestWithoutAlphabet)
            cut = name;
    }
    // A single such sign is enough: eleven Latin letters stay whole, but ten of them followed by a
    // Korean one lose that last sign. Exactly ten signs are never cut.
    return isShort && count > LongestWithoutAlphabet ? cut : name;
}
