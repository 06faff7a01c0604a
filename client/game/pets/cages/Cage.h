#pragma once

#include <map>
#include <string>

#include "buildings/ArtifactComponent.h"
#include "messages/entities/Pet.h"

class AnimalBehavior;

// A building that keeps pets. They walk about in it.
class Cage : public ArtifactComponent {
public:
    Vec3 MinArea() const;  // corners of the ground that they walk on
    Vec3 MaxArea() const;

    bool OnUpdateState(double eventTime) override;
    void OnRemoved() override;

private:
    using Pets = std::vector<Messages::Pet>;

    void SetAnimals(const Pets& pets);
    void MakeAnimal(const Messages::Pet& pet);

    std::map<std::string, engine::Ref<AnimalBehavior>> _animals;  // null while the model loads
};
