#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

// A palette, read when it is first needed: a resource of three bytes for each colour. A name without ".raw" is itself
// the only colour: "FFD85B". A missing palette is magenta.
class ColorTable {
public:
    explicit ColorTable(std::string fileName) : _fileName(std::move(fileName)) {}

    const std::vector<engine::Color>& GetAll();
    engine::Color GetRandom();
    engine::Color GetRandom(int hashKey);  // the same for the same key, on every device
    engine::Color GetColor(float ratio);   // from 0, over and over

private:
    std::string _fileName;
    std::vector<engine::Color> _colors;
};

// All palettes, by name, and which of them the clothes of players use.
class ColorTableLoader {
public:
    static constexpr std::string_view ClothFile = "color_create.raw";
    static constexpr std::string_view SkinFile = "color_skin.raw";
    static constexpr std::string_view HairFile = "color_hair.raw";
    static constexpr std::string_view EyeFile = "color_eyes.raw";
    static constexpr std::string_view LipMaleFile = "color_lips_male.raw";
    static constexpr std::string_view LipFemaleFile = "color_lips_female.raw";
    static constexpr std::string_view LipMaleRandomFile = "color_lips_male_random.raw";
    static constexpr std::string_view LipFemaleRandomFile = "color_lips_female_random.raw";
    static constexpr std::string_view PortraitBg = "color_portrait_bg.raw";

    static ColorTable& Load(std::string_view tableName);
    static const std::vector<engine::Color>& GetAll(std::string_view tableName) { return Load(tableName).GetAll(); }
    static engine::Color GetRandom(std::string_view tableName) { return Load(tableName).GetRandom(); }
    static engine::Color GetRandom(std::string_view tableName, int hashKey) {
        return Load(tableName).GetRandom(hashKey);
    }

    // "models/people/m_head_farmer_02.prefab" is a "head_farmer".
    static std::string GetRepresentModelName(std::string_view modelPath);
    static ColorTable* GetColorTablesByPath(std::string_view modelPath, int slot);  // null for none
    static engine::Color GetRandomClothColor(std::string_view modelPath, int slot);
    static std::vector<engine::Color> GetAllClothColor(std::string_view modelPath, int slot);
};
