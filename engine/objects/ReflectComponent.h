#pragma once

// Lists a component's fields and the operations that others may call by name, in its source file:
//
//   REFLECT_COMPONENT(HarborNotesGroup, UIBase, FIELDS(_list, (_margin, Required)), CALLS(OnRowTapped))
//
// From then on documents can name the class. Private members may be listed.

#include "engine/objects/Component.h"
#include "engine/objects/SceneObject.h"
#include "engine/types/Reflect.h"

namespace engine {

// References travel in documents as "@name"; the field's type says what they are to.
template <class T>
struct TypeMaker<Ref<T>> {
    static constexpr ReferenceForm MakeForm() {
        const Type* target = nullptr;
        if constexpr (!std::is_same_v<T, SceneObject>)
            target = &T::Reflection;
        return {target,
                [](const void* reference) -> Referable* { return static_cast<const Ref<T>*>(reference)->Get(); },
                [](void* reference, Referable* to) { *static_cast<Ref<T>*>(reference) = static_cast<T*>(to); }};
    }
    static constexpr ReferenceForm Form = MakeForm();
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Reference, sizeof(Ref<T>), "reference");
        type.Reference = &Form;
        return type;
    }
};

template <class T>
constexpr Type MakeComponentType(std::string_view name, const Type& base, std::span<const Field> fields,
                                 std::span<const Operation> operations) {
    Type type = MakePlain(Kind::Record, sizeof(T), name);
    type.Info = &typeid(T);
    type.Base = &base;
    type.Fields = fields;
    type.Operations = operations;
    return type;
}

template <class T, std::size_t Count>
constexpr std::span<const T> WithoutLast(const T (&list)[Count]) {
    return {list, Count - 1};
}

struct ComponentRegistration {
    ComponentRegistration(std::string_view name, const ComponentClass& listed);
};
}

#define FIELDS(...) ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__)
#define CALLS(...) ENGINE_EACH(ENGINE_OPERATION, __VA_ARGS__)

// Both lists end with an empty entry, since an array may not be empty.
#define REFLECT_COMPONENT(T, BaseClass, fields, calls)                                                       \
    struct T::Listing {                                                                                      \
        using Self = T;                                                                                      \
        using enum ::engine::FieldOption;                                                                    \
        static constexpr ::engine::Field Fields[] = {fields ::engine::Field{}};                              \
        static constexpr ::engine::Operation Operations[] = {calls ::engine::Operation{}};                   \
        static const ::engine::ComponentRegistration Registration;                                           \
    };                                                                                                       \
    constinit const ::engine::Type T::Reflection =                                                           \
        ::engine::MakeComponentType<T>(#T, BaseClass::Reflection, ::engine::WithoutLast(T::Listing::Fields), \
                                       ::engine::WithoutLast(T::Listing::Operations));                       \
    const ::engine::ComponentRegistration T::Listing::Registration{#T, ::engine::ClassOf<T>};
