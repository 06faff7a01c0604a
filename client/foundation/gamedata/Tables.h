#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

// What holds the design data: the rules of the world, which the gateway serves and the Loader installs. Everybody reads
// it through the classes of the documents:
//
//   if (const auto tag = Yaml::TagYaml::Get("wood")) label.SetText(tag->Name);
//   const auto& constants = Yaml::Constants::Instance();
//
// Rows and records are read-only and shared: who keeps one keeps its whole table, so that it can still be read after
// the data has been loaded anew.
namespace Yaml {

// Base of the documents that are one record.
template <class T>
class Singleton {
public:
    static const std::shared_ptr<const T>& Instance() { return _instance; }  // null until the data has been loaded
    static void Initialize(std::shared_ptr<T> document) { _instance = std::move(document); }

private:
    static inline std::shared_ptr<const T> _instance;
};

// Base of the documents that are tables. Their rows keep the order of the document.
template <class K, class V>
class SingletonDict : public engine::OrderedMap<K, V> {
public:
    using Row = std::shared_ptr<const V>;
    using typename engine::OrderedMap<K, V>::Asked;

    static const std::shared_ptr<const SingletonDict>& Instance() { return _instance; }
    static Row Get(Asked key) {  // null for an unknown key, and before the data has been loaded
        const V* row = _instance ? _instance->Find(key) : nullptr;
        return row ? Row(_instance, row) : nullptr;
    }

    template <class Document>
    static void Initialize(std::shared_ptr<Document> document) {
        document->OnInitalized();
        _instance = std::move(document);
    }
    void OnInitalized() {}  // a table that has something to prepare says so with an operation of this name

private:
    static inline std::shared_ptr<const SingletonDict> _instance;
};

// A table of plain values: an unknown key gives an empty one.
template <class K, class V>
class ValueDict : public SingletonDict<K, V> {
public:
    using typename SingletonDict<K, V>::Row;
    using typename SingletonDict<K, V>::Asked;

    static Row Get(Asked key) {
        static const Row Empty = std::make_shared<V>();
        const Row row = SingletonDict<K, V>::Get(key);
        return row ? row : Empty;
    }
};

// A table that has several rows for one id, each for the levels from its MinLevel to its MaxLevel.
template <class V>
class LevelDict : public SingletonDict<std::string, std::vector<V>> {
protected:
    static std::shared_ptr<const V> ForLevel(std::string_view id, int level) {
        const auto rows = LevelDict::Get(id);
        if (rows)
            for (const V& row : *rows)
                if (row.MinLevel <= level && level <= row.MaxLevel)
                    return {rows, &row};
        return nullptr;
    }
};
}
