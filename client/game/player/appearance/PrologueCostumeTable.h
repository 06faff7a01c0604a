#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/ResourceSingleton.h"
#include "engine/types/Reflected.h"
#include "shared/Player.h"

namespace engine {
class Texture;
}

// What a new player can look like: hair and beards to choose from, and the clothes of each job.
class PrologueCostumeTable : public ResourceSingleton<PrologueCostumeTable> {
public:
    static constexpr std::string_view ResourcePath = "prologue_costume_table";
    static constexpr std::string_view NullCostumeKeyword = "none";  // in place of a model, where none is worn

    enum class ClothState { Normal, Torn, Nothing };  // nothing but what is worn below

    // By job.
    static constexpr std::string_view NormalBodyModels[] = {"body_engineer", "body_officelook", "body_school",
                                                            "body_farmer",   "body_waiter",     "body_soldier",
                                                            "body_house",    "body_hoody"};

    struct PreviewableDatum {
        std::shared_ptr<engine::Texture> PreviewTexture;
        std::string AssetBundlePathBase;  // as the look of a player names it
        REFLECTED
    };

    const std::vector<PreviewableDatum>& Hairs(bool isMale) const { return isMale ? _maleHairs : _femaleHairs; }
    const std::vector<PreviewableDatum>& Beards() const { return _maleBeards; }
    // The path of the model.
    static std::string BodyOf(Shared::Player::Job job, bool isMale, ClothState state = ClothState::Normal);

    REFLECTED

private:
    std::vector<PreviewableDatum> _maleHairs, _femaleHairs, _maleBeards;
};
