/*
 * Turns tag records of the design data and performance messages into what the client shows: names,
 * icons, visibility and colours. The static name lookups fall back to the id when there is no
 * record, while Create gives nothing. Names with a level all pass through one static
 * GetNameWithLevel, which decides whether the level is written.
 */
#include "items/TagData.h"

#include <array>

#include "engine/text/Concat.h"
#include "gamedata/Tags.h"
#include "items/ItemUtil.h"
#include "messages/items/Performance.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"

using L10N::T;
using Shared::Item::TagGrade;
using Yaml::TagYaml;

namespace Logic::Item {

std::optional<TagData> TagData::Create(std::string_view id, int level) {
    const auto record = TagYaml::Get(id);
    return record ? std::optional(TagData(id, level, *record)) : std::nullopt;
}

// A record that isn't visible is hidden whatever its VisibleLevel says; that flag only decides
// whether a visible tag shows its level.
TagData::TagData(std::string_view id, int level, const Yaml::Tag& record)
    : Id(id),
      Level(level),
      Icon(record.Icon),
      Group(record.Group),
      Display(record.Type == TypeNameMajor ? DisplayType::Major : DisplayType::Minor),
      Visible(!record.Visible       ? VisibleType::Hide
              : record.VisibleLevel ? VisibleType::ShowAll
                                    : VisibleType::HideLevel),
      Grade(record.Grade),
      LocalizedName(record.Name),
      Description(record.Description) {}

// There is no record behind such a tag. Being hidden, it gives its plain name from
// GetNameWithLevel(), without the level.
TagData::TagData(std::string_view id, int level, std::string_view name, std::string_view icon)
    : Id(id), Level(level), Icon(icon), Visible(VisibleType::Hide), LocalizedName(LocalizeSystem::Get(name)) {}

std::string TagData::GetTagName(std::string_view tagId) {
    const auto record = TagYaml::Get(tagId);
    return record ? std::string(record->Name) : std::string(tagId);
}

std::string TagData::GetTagNameAndPurpose(std::string_view tagId) {
    const auto record = TagYaml::Get(tagId);
    // Without a purpose the plain name is used, which avoids empty brackets.
    if (!record || record->Purpose.empty())
        return GetTagName(tagId);
    return engine::Concat(record->Name, " (", record->Purpose, ")");
}

std::string TagData::GetTagNameWithLevel(std::string_view id, int level) {
    const auto record = TagYaml::Get(id);
    return record ? GetNameWithLevel(record->Name, static_cast<float>(level)) : std::string(id);
}

// The fraction is cut off, so 2.7 is written as 2. Zero and below leave the name alone.
std::string TagData::GetNameWithLevel(std::string_view name, float level) {
    return level > 0 ? T::Format("{0} {1:lv:}", name, static_cast<int>(level)) : std::string(name);
}

std::string TagData::GetNameWithLevel() const {
    return Visible == VisibleType::ShowAll ? GetNameWithLevel(LocalizedName, static_cast<float>(Level)) : LocalizedName;
}

engine::Color TagData::GetGradeColor(TagGrade grade) {
    static constexpr std::array<std::array<float, 3>, 4> colors{
        {{128, 128, 128}, {255, 255, 255}, {255, 216, 91}, {19, 188, 103}}};
    // The grade's number picks the row, so the table must keep the order of TagGrade. A number
    // outside it, also a negative one, which turns huge here, gives white.
    const auto index = static_cast<std::size_t>(grade);
    if (index >= colors.size())
        return {1, 1, 1, 1};
    const auto& [red, green, blue] = colors[index];
    return {red / 255, green / 255, blue / 255, 1};
}

PerformanceData::PerformanceData(const Messages::Performance& record)
    : id(record.Id),
      name(record.Name),
      icon(record.Icon.empty() ? Util::UnknownIcon : std::string_view(record.Icon)),
      num_attrs(record.Nums),
      str_attrs(record.Strs) {}
}
