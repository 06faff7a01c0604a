/*
 * Edits a character's costume through categories, the items in them and the choices of an item. A
 * table gives each item a function that turns the present data into Choices: how many there are,
 * which one is current, how to draw one and what picking it writes. Selecting a category filters
 * the items and then selects one, which rebuilds the choices. The panel keeps only a pointer to
 * the data, so Show must come before any input and the data must outlive its use here. Each edit
 * ends with the Changed signal.
 */
#include "prologue/creation/SelectCostumePanel.h"

#include <algorithm>
#include <functional>
#include <optional>

#include "core/ColorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Slider.h"
#include "player/PlayerManager.h"
#include "player/appearance/CreateCharacterData.h"
#include "player/appearance/PrologueCostumeTable.h"
#include "prologue/creation/CostumeChoice.h"
#include "prologue/creation/NodeChoice.h"
#include "render/materials/ColorTable.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KGridScrollView.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Messages::PlayerDisplay;
using Utils::Extensions::ToHex;

REFLECT_COMPONENT(SelectCostumePanel, engine::Component,
                  FIELDS(_categories, _items, _choices, _clothes, _bodySizeSelector, _randomButton), CALLS())

namespace {
// What one item offers, bound to the data it was made from. Draw and Pick may hold references into
// that data.
struct Choices {
    int Count = 0;
    // A value that matches no node, such as -1 or Count, shows nothing as selected.
    int Current = -1;
    std::function<void(CostumeChoice& choice, int index)> Draw;
    std::function<void(int index)> Pick;
};

struct Item {
    std::string_view Name;
    int Category;
    // Called anew whenever the item is selected, so it sees the sex and costume of that moment.
    Choices (*ChoicesOf)(CreateCharacterData& data);
    bool IsMaleOnly = false;
};

// --- Faces

Choices Faces(CreateCharacterData& data, int count, int PlayerDisplay::*field, int PortraitBuilder::Argument::*part) {
    // Each node shows the character's whole portrait with one part exchanged, so the player sees
    // the result and not just the part.
    const auto draw = [&data, part](CostumeChoice& choice, int index) {
        PortraitBuilder::Argument face = data.CreatePortraitArgument();
        face.*part = index;
        choice.ShowFace(face);
    };
    return {count, data.Costume().*field, draw, [&data, field](int index) { data.Costume().*field = index; }};
}

Choices Portraits(CreateCharacterData& data) {
    return Faces(data, PortraitBuilder::Instance().GetPortraitCount(data.IsMale()), &PlayerDisplay::Portrait,
                 &PortraitBuilder::Argument::Type);
}

Choices Patterns(CreateCharacterData& data) {
    return Faces(data, PortraitBuilder::Instance().GetPortraitBgCount(), &PlayerDisplay::PortraitBg,
                 &PortraitBuilder::Argument::Background);
}

// --- Models and voices

Choices Models(const std::vector<PrologueCostumeTable::PreviewableDatum>& models, const std::string& current,
               std::function<void(const std::string& path)> pick) {
    // If the current path is not in the list, found is the end, Current equals the count and no
    // node is marked.
    const auto found = std::ranges::find(models, current, &PrologueCostumeTable::PreviewableDatum::AssetBundlePathBase);
    // Refers to the vector without copying it, so the vector must live as long as the handlers on
    // the nodes.
    const auto at = [&models](int index) -> const auto& {
        return models[static_cast<std::size_t>(index)];
    };
    return {static_cast<int>(models.size()), static_cast<int>(found - models.begin()),
            [at](CostumeChoice& choice, int index) { choice.ShowPicture(at(index).PreviewTexture); },
            [at, pick = std::move(pick)](int index) { pick(at(index).AssetBundlePathBase); }};
}

Choices Hairs(CreateCharacterData& data) {
    return Models(PrologueCostumeTable::Instance().Hairs(data.IsMale()), data.Costume().Hair,
                  [&data](const std::string& path) { data.Costume().Hair = path; });
}

Choices Beards(CreateCharacterData& data) {
    // A beard that is not set is looked up as "none", so that an entry of that name can be marked.
    const std::string beard = data.Costume().Beard.value_or("");
    return Models(PrologueCostumeTable::Instance().Beards(), beard.empty() ? "none" : beard,
                  [&data](const std::string& path) { data.Costume().Beard = path; });
}

Choices Voices(CreateCharacterData& data) {
    // Voice types count from 1 and nodes from 0: type 3 is node 2, and its text again says 3.
    return {CreateCharacterData::VoiceTypeCount, data.Costume().VoiceType - 1,
            [](CostumeChoice& choice, int index) { choice.ShowText(T::_("{0} {1}", T::_("목소리"), index + 1)); },
            [&data](int index) {
                data.Costume().VoiceType = index + 1;
                // Played at once, so that picking a voice also lets the player hear it.
                SoundManager::PlayEvent("character_select", {},
                                        PlayerManager::GetVoiceSoundSwitch(data.IsMale(), index + 1));
            }};
}

// --- Colours

Choices Colors(std::string_view table, std::string& field) {
    const auto& colors = ColorTableLoader::GetAll(table);
    // The costume stores colours as hex text, so each table entry is converted before it is
    // compared.
    const auto found = std::ranges::find(colors, field, ToHex);
    const auto at = [&colors](int index) { return colors[static_cast<std::size_t>(index)]; };
    return {static_cast<int>(colors.size()), static_cast<int>(found - colors.begin()),
            [at](CostumeChoice& choice, int index) { choice.ShowColor(at(index)); },
            [at, &field](int index) { field = ToHex(at(index)); }};
}

// The field is a template argument so that each instance is a plain function the item table can
// point to.
template <std::optional<std::string> PlayerDisplay::*Field>
Choices ColorsOf(CreateCharacterData& data) {
    // Lips are the case left over, with a table for each sex. Another colour field needs its own
    // branch, or it would get the lip colours.
    const std::string_view table = Field == &PlayerDisplay::HairColor         ? ColorTableLoader::HairFile
                                   : Field == &PlayerDisplay::SkinColor       ? ColorTableLoader::SkinFile
                                   : Field == &PlayerDisplay::EyeColor        ? ColorTableLoader::EyeFile
                                   : Field == &PlayerDisplay::PortraitBgColor ? ColorTableLoader::PortraitBg
                                   : data.IsMale()                            ? ColorTableLoader::LipMaleFile
                                                                              : ColorTableLoader::LipFemaleFile;
    // The field must hold a value by now, because picking writes through this reference.
    return Colors(table, *(data.Costume().*Field));
}

template <std::size_t Index>
Choices ClothColors(CreateCharacterData& data) {
    return Colors(ColorTableLoader::ClothFile, data.Costume().BodyColor->at(Index));
}

// Names are stored untranslated and go through T::_ only when they are shown.
constexpr std::string_view Categories[] = {T::N_("초상화"), T::N_("외모"), T::N_("색상")};
// The number is an index into Categories, and the order here is the order on screen.
constexpr Item Items[] = {
    {T::N_("초상화"), 0, Portraits},
    {T::N_("패턴"), 0, Patterns},
    {T::N_("배경색"), 0, ColorsOf<&PlayerDisplay::PortraitBgColor>},
    {T::N_("머리"), 1, Hairs},
    {T::N_("수염"), 1, Beards, true},
    {T::N_("목소리"), 1, Voices},
    {T::N_("머리색"), 2, ColorsOf<&PlayerDisplay::HairColor>},
    {T::N_("피부색"), 2, ColorsOf<&PlayerDisplay::SkinColor>},
    {T::N_("의상색1"), 2, ClothColors<0>},
    {T::N_("의상색2"), 2, ClothColors<1>},
    {T::N_("의상색3"), 2, ClothColors<2>},
    {T::N_("눈색"), 2, ColorsOf<&PlayerDisplay::EyeColor>},
    {T::N_("입술색"), 2, ColorsOf<&PlayerDisplay::LipColor>},
};
}

// Connected here and not in Show, which may run again for other data and would then add the
// handlers twice.
void SelectCostumePanel::OnFirstFrame() {
    _randomButton->Clicked.Add(*this, [this] {
        _data->CreateRandomCostume(_data->IsMale());
        ShowBodySize();
        // The choices still mark the old costume, so the open item is built again.
        SelectItem(_item);
        Changed();
    });
    _bodySizeSelector->Changed.Add(*this, [this] {
        using Limits = CreateCharacterData;
        // Maps the slider from 0 to 1 onto the allowed sizes: 0.5 gives the size halfway between
        // smallest and largest.
        _data->Costume().BodySize =
            Limits::SmallestBody + _bodySizeSelector->Value() * (Limits::LargestBody - Limits::SmallestBody);
        Changed();
    });
}

void SelectCostumePanel::Show(CreateCharacterData& data) {
    _data = &data;
    constexpr int Count{std::size(Categories)};
    NodeChoice::Fill(_categories->Nodes(), Count, [this](int index) {
        // Another category starts at its first item, whereas Show comes back to the item that was
        // open last.
        _item = 0;
        SelectCategory(index);
    });
    for (int i = 0; i < Count; ++i)
        NodeChoice::SetText(_categories->Nodes(), i, T::_(Categories[i]));
    _categories->ResetPosition();
    SelectCategory(_category);
    ShowBodySize();
    ShowClothes();
}

void SelectCostumePanel::ShowClothes() {
    constexpr std::string_view States[] = {T::N_("새 옷"), T::N_("찢어진 옷"), T::N_("속옷")};
    constexpr int Count{std::size(States)};
    NodeChoice::Fill(_clothes->Nodes(), Count, [this](int index) {
        // The index is cast directly, so the order of States must match the values of ClothState.
        _data->BodyModelType = static_cast<PrologueCostumeTable::ClothState>(index);
        NodeChoice::SelectOnly(_clothes->Nodes(), index);
        Changed();
    });
    for (int i = 0; i < Count; ++i)
        NodeChoice::SetText(_clothes->Nodes(), i, T::_(States[i]));
    NodeChoice::SelectOnly(_clothes->Nodes(), static_cast<int>(_data->BodyModelType));
    _clothes->ResetPosition();
}

void SelectCostumePanel::SelectCategory(int index) {
    _category = index;
    NodeChoice::SelectOnly(_categories->Nodes(), index);
    _shown.clear();
    // _shown maps a row on screen to its place in Items. In category 1 a man gets 3, 4, 5 and a
    // woman 3, 5, without the beard.
    for (int i = 0; i < int{std::size(Items)}; ++i)
        if (Items[i].Category == index && (_data->IsMale() || !Items[i].IsMaleOnly))
            _shown.push_back(i);
    NodeChoice::Fill(_items->Nodes(), static_cast<int>(_shown.size()), [this](int item) { SelectItem(item); });
    for (int i = 0; i < _items->Nodes().Count(); ++i)
        NodeChoice::SetText(_items->Nodes(), i, T::_(Items[_shown[static_cast<std::size_t>(i)]].Name));
    _items->ResetPosition();
    // The list may be shorter than before. If row 2 was open for a man and a woman has two rows,
    // min(2, 1) opens row 1, the voices in both cases. Every category has an item for either sex,
    // so this never falls below 0.
    SelectItem(std::min(_item, _items->Nodes().Count() - 1));
}

void SelectCostumePanel::SelectItem(int index) {
    _item = index;
    NodeChoice::SelectOnly(_items->Nodes(), index);
    const Choices choices = Items[_shown[static_cast<std::size_t>(index)]].ChoicesOf(*_data);
    // Only Pick is copied into the handler, as it is needed after this method returns; Draw is
    // used up right below.
    NodeChoice::Fill(_choices->Nodes(), choices.Count, [this, pick = choices.Pick](int chosen) {
        pick(chosen);
        NodeChoice::SelectOnly(_choices->Nodes(), chosen);
        Changed();
    });
    for (int i = 0; i < choices.Count; ++i)
        choices.Draw(*_choices->Nodes().Get<CostumeChoice>(i), i);
    NodeChoice::SelectOnly(_choices->Nodes(), choices.Current);
    _choices->ResetPosition();
}

void SelectCostumePanel::ShowBodySize() {
    using Limits = CreateCharacterData;
    // The reverse of the slider's handler: the smallest body gives 0, the largest 1.
    _bodySizeSelector->SetValue(
        (_data->Costume().BodySize - Limits::SmallestBody) / (Limits::LargestBody - Limits::SmallestBody), false);
}
