/*
 * Puts together the template path for a new player's clothes, with the job's number as an index
 * into NormalBodyModels, so the two must keep the same order.
 */
#include "player/appearance/PrologueCostumeTable.h"

#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/types/AssetType.h"

REFLECT(PrologueCostumeTable::PreviewableDatum, (PreviewTexture, "PreviewTexture"),
        (AssetBundlePathBase, "AssetBundlePathBase"))
REFLECT(PrologueCostumeTable, (_maleHairs, "MaleHairs"), (_femaleHairs, "FemaleHairs"), (_maleBeards, "MaleBeards"))

std::string PrologueCostumeTable::BodyOf(Shared::Player::Job job, bool isMale, ClothState state) {
    // This set is the same for each job, so it is settled before the job's range is checked.
    if (state == ClothState::Nothing)
        return engine::Concat("models/people/costumes/", isMale ? "Male" : "Female", "_inner_01.prefab");
    const auto index = static_cast<std::size_t>(job);
    // A job without an entry gives an empty path. Index 1, female and torn, gives
    // "models/people/costumes/f_body_officelook_torn_01.prefab".
    return index < std::size(NormalBodyModels)
               ? engine::Concat("models/people/costumes/", isMale ? "m_" : "f_", NormalBodyModels[index],
                                state == ClothState::Torn ? "_torn_01.prefab" : "_01.prefab")
               : std::string();
}
