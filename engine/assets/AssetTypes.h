#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

struct Type;

// A file of the game's content, before it becomes an asset.
struct AssetFile {
    std::string Path;
    std::string Bytes;
};

// An asset of any type, shared by all who use it.
class AnyAsset {
public:
    AnyAsset() = default;
    template <class T>
    AnyAsset(std::shared_ptr<T> asset) : _asset(std::move(asset)), _type(&typeid(T)) {}

    // Null when it is of another type.
    template <class T>
    std::shared_ptr<T> As() const {
        return _asset && *_type == typeid(T) ? std::static_pointer_cast<T>(_asset) : nullptr;
    }

    explicit operator bool() const { return _asset != nullptr; }
    bool IsUsedElsewhere() const { return _asset.use_count() > 1; }

private:
    std::shared_ptr<void> _asset;
    const std::type_info* _type = nullptr;
};

// How files become assets of one type.
struct AssetType {
    std::string Name;                           // in the lists of bundles, such as "texture"
    std::vector<std::string> Endings;           // of the files that are of this type, such as ".png"
    std::function<AnyAsset(AssetFile)> Decode;  // on any thread; throws what is wrong with the file
};

// Texts and raw bytes (std::string), JsonDocument and object templates (Document) are known from the start, and so is
// each record of the type table, which is read from JSON. The owner of any other type says in its source file how it
// is loaded:
//
//   const AssetLoader<Texture> Loader("texture", {".png", ".jpg"}, [](AssetFile file) { ... });
template <class T>
struct AssetLoader {
    AssetLoader(std::string name, std::vector<std::string> endings, std::shared_ptr<T> (*decode)(AssetFile file));
};

void RegisterAssetType(const std::type_info& type, AssetType loader);
const AssetType& FindAssetType(const std::type_info& type);  // throws std::logic_error when nobody loads it
const AssetType& FindAssetType(std::string_view name);       // the one for raw bytes when there is none
const AssetType& AssetTypeOfFile(std::string_view path);     // by its ending, likewise

// Reads a record of the type table from JSON: enumerations by name, keys in any case.
void ReadRecord(const AssetFile& file, const Type& type, void* record);

template <class T>
AssetLoader<T>::AssetLoader(std::string name, std::vector<std::string> endings,
                            std::shared_ptr<T> (*decode)(AssetFile file)) {
    RegisterAssetType(typeid(T), {std::move(name), std::move(endings),
                                  [decode](AssetFile file) -> AnyAsset { return decode(std::move(file)); }});
}

template <class T>
const AssetType& AssetTypeOf() {
    if constexpr (requires { T::Reflection; }) {
        static const AssetType type{"json", {}, [](AssetFile file) -> AnyAsset {
                                        auto record = std::make_shared<T>();
                                        ReadRecord(file, T::Reflection, record.get());
                                        return record;
                                    }};
        return type;
    } else {
        static const AssetType& type = FindAssetType(typeid(T));
        return type;
    }
}
}
