/*
 * Looks up animals by entity type and answers with plain text even for unknown ones, so callers
 * need no check of their own. The template path is built on the model path, as is the test for
 * elites in the header; an unknown animal therefore never counts as one.
 */
#include "gamedata/Animals.h"

#include "engine/text/Concat.h"
#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Animal, Name, BoundRadius, Portrait, ModelPath)
REFLECT_MAP(AnimalYaml)

std::string AnimalYaml::GetName(int entityTypeId) {
    const Row animal = Get(entityTypeId);
    // An unknown type 1234 is called "1234".
    return animal ? std::string(animal->Name) : std::to_string(entityTypeId);
}

std::string AnimalYaml::GetPortrait(int entityTypeId) {
    const Row animal = Get(entityTypeId);
    return animal ? animal->Portrait : "";
}

std::string AnimalYaml::GetModelPath(int entityTypeId) {
    const Row animal = Get(entityTypeId);
    return animal ? animal->ModelPath : "";
}

std::string AnimalYaml::GetTemplatePath(int entityTypeId) {
    // The model path "wolf" leads to "Models/Animals/wolf.prefab".
    return engine::Concat("Models/Animals/", GetModelPath(entityTypeId), ".prefab");
}
}
