// What can be done with fields, from the menu around them.
#include <algorithm>

#include "buildings/Artifact.h"
#include "buildings/ArtifactInteractions.h"
#include "buildings/ArtifactWork.h"
#include "engine/text/Concat.h"
#include "interaction/InteractionSystem.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/LockQuestion.h"
#include "items/PopupItemSelector.h"
#include "items/WalletExtension.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Farming.h"
#include "messages/world/Timer.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/EntityRef.h"
#include "player/LostWork.h"
#include "player/PlayerController.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/IconMap.h"
#include "uikit/MessageBox.h"
#include "uikit/MessageBoxSlideSelector.h"
#include "uikit/PopupGroup.h"

using InteractionData::Interaction;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;
using Logic::Item::ItemPtr;
using Shared::Economy::Currency;
using BuildingRef = EntityRef<Artifact>;

namespace ArtifactInteractions {
namespace {
constexpr float SelectorTime = 3600;
constexpr const char *Gather = "Farming_Gather", *PourWater = "Farming_Water";

// Sets up the shared item selector to offer only items with the tag. The filter keeps the bare
// pointer, so the tag must outlive the selector; the callers pass string literals. The result may
// be null, which each caller checks before going on.
PopupItemSelector* Selector(const char* tag) {
    auto* selector = UIManager::Popup()->Tooltip<PopupItemSelector>();
    if (selector)
        selector->Filter([tag](const ItemData& item) { return item.HasTag(tag); });
    return selector;
}

// Builds the handler for a Timer answer, which shows the work for as long as the server says it
// takes. Everything is captured by value because the answer arrives after the caller has returned;
// motion is copied only as a pointer and so must be a constant string.
auto Work(std::string subject, std::string icon, const char* motion, const ItemColor& colors = {}) {
    return [=](const Messages::Timer& answer) {
        ArtifactWork::Show(subject, answer.Duration, icon, {motion, {}}, colors);
    };
}

// The given amount comes as text, not as a number, so that Give can wrap it in alert tags. A plain
// 3 of 5 becomes the verb's name followed by 3/5.
std::string Title(Interaction verb, std::string_view given, int needed) {
    return engine::Concat(T::GetName(verb), "  ", given, '/', needed);
}

void Plant(Artifact& artifact) {
    auto* selector = Selector("plantable");
    if (!selector)
        return;
    // Keeps the field's key, its entity id and tile, instead of a reference to the artifact,
    // because the player may take a long time to choose. Confirming without a seed sends nothing.
    const auto plant = [field = artifact.GetPropKey()](const ItemPtr& seed) {
        if (!seed)
            return;
        // The request is sent from inside the lock question's callback, so it waits for that
        // question to be settled.
        LockQuestion::ShowLockConfirm(*seed, [field, seed] {
            Connections::Frontend()
                .Send(Messages::PlantSeed{field.EntityId, field.Tile, seed->Id})
                .On<Messages::Timer>(Work("plant", seed->Icon, Gather, seed->Colors))
                .Rest(LostWork::Tell);
        });
    };
    selector->Title(T::GetName(Interaction::Plant)).OnConfirmed(PopupItemSelector::ItemDelegate(plant));
    selector->Show(SelectorTime);
}

void Uproot(Artifact& artifact) {
    Connections::Frontend()
        .Send(Messages::UprootPlant{artifact.EntityId, artifact.WorldTile})
        .On<Messages::Timer>(Work("uproot", "tool_bare_hands", Gather))
        .Rest(LostWork::Tell);
}

// Gives a field several things at once. The title counts them.
template <class Request>
void Give(Artifact& artifact, Interaction verb, const char* tag, int selectable, int needed, const char* subject,
          const char* motion, float (*worth)(const ItemData&)) {
    // Request decides which message is sent; the rest of the flow is the same for water and
    // fertilizer. Here worth tells how much one item adds to the total. It is a plain function
    // pointer, so only lambdas without captures can be passed for it.
    auto* selector = Selector(tag);
    if (!selector)
        return;
    // Runs whenever the selection changes and adds it up afresh; a null list counts as 0.
    const auto retitle = [=](const ItemDataList* items) {
        float total = 0;
        if (items)
            for (const ItemPtr& item : *items)
                total += worth(*item);
        // The shown number drops the fraction, but the comparison below uses the full total. With
        // 3 needed and 3.5 chosen, the title reads 3/3 with the first 3 marked as an alert. Going
        // over the need is only marked here, not prevented.
        std::string given = std::to_string(static_cast<int>(total));
        if (total > static_cast<float>(needed))
            given = engine::Concat("<alert>", given, "</alert>");
        selector->Title(Title(verb, given, needed));
    };
    const auto give = [=, field = artifact.GetPropKey()](const ItemDataList* items) {
        if (!items || items->empty())
            return;
        LockQuestion::ShowLockConfirm(*items, [=](const std::vector<std::string>& ids) {
            // The type of this chain depends on Request, so On needs the template keyword; without
            // it the compiler would take the angle bracket for a comparison. The ids sent are
            // those that the lock question hands back, not the selection itself.
            Connections::Frontend()
                .Send(Request{field.EntityId, field.Tile, ids})
                .template On<Messages::Timer>(Work(subject, IconMap::Get(verb), motion))
                .Rest(LostWork::Tell);
        });
    };
    // The title starts with "0" because retitle first runs when the selection changes.
    selector->SelectableCount(selectable)
        .Title(Title(verb, "0", needed))
        .OnConfirmed(PopupItemSelector::ItemListDelegate(give))
        .OnChanged(PopupItemSelector::ItemListDelegate(retitle));
    selector->Show(SelectorTime);
}

void Fertilize(Artifact& artifact) {
    const auto& farming = artifact.ArtifactState.Farming;
    // An item without performance data or without the attribute is worth 0, so it can be chosen
    // but adds nothing to the title's count.
    const auto worth = [](const ItemData& item) {
        const auto* performance = item.GetPerformanceData("fertilizer");
        const float* value = performance ? performance->num_attrs.Find("fertilizer") : nullptr;
        return value ? *value : 0;
    };
    // Only the missing part is asked for: with 100 required and 30 already given, the title counts
    // towards 70. A building without farming state opens no selector.
    if (farming)
        Give<Messages::FertilizePlant>(artifact, Interaction::Fertilize, "fertilizer", -1,
                                       farming->RequiredFertilizer - farming->Fertilizer, "fertilizing", Gather, worth);
}

void Watering(Artifact& artifact) {
    const auto& farming = artifact.ArtifactState.Farming;
    // Item1 is what the field has and Item2 what it should reach, so 2 and 5 leave 3. Each item
    // counts as one, and the same 3 limits how many can be selected. A full field, or one without
    // farming state, gives 0 and opens nothing.
    const int needed = farming ? farming->Water.Item2 - farming->Water.Item1 : 0;
    if (needed > 0)
        Give<Messages::WaterPlant>(artifact, Interaction::Watering, "water", needed, needed, "watering", PourWater,
                                   [](const ItemData&) { return 1.0f; });
}

void GrowRapidly(Artifact& artifact) {
    const auto& farming = artifact.ArtifactState.Farming;
    if (!farming || !farming->RapidGrowthCost)
        return;
    // The price question can stay open for a while, so the field is held by a reference that is
    // tested again once the player has agreed.
    const auto grow = [field = BuildingRef(&artifact)] {
        if (!field)
            return;
        // The place is read while the request is being sent, so the particles and the sound need
        // no field when the answer comes.
        Connections::Frontend()
            .Send(Messages::GrowRapidly{field->EntityId, field->WorldTile})
            .On<Messages::OK>([place = field->Center()](const Messages::OK&) {
                ParticleManager::Emit("Particle/FX_BuildingCom_01.prefab", {.Position = place});
                SoundManager::PlayEvent("UI_Building_Success_01", SoundPosition::Fix(place));
            });
    };
    AskToPay(static_cast<std::int64_t>(farming->RapidGrowthCost->Get()),
             T::_("<em>{0}</em>{0:-을} 즉시 성장시키시겠습니까?\n<alert>성공률에는 영향을 주지 않습니다.</alert>",
                  farming->PlantName),
             grow);
}

// --- Craters

void SendInvestment(const BuildingRef& crater, int amount, bool isLast) {
    constexpr float Reach = 10;
    // Runs on arrival, not at once, so the crater is tested again here even though it was tested
    // before the walk. The request has two handlers: Timer shows the work, and OK reports the
    // buried amount, adding the news of the opening if this was the last investment.
    const auto invest = [=] {
        if (!crater)
            return;
        Connections::Frontend()
            .Send(Messages::InvestToCrack{crater->EntityId, crater->WorldTile, amount})
            .On<Messages::Timer>(Work("Craft", IconMap::Get(Interaction::Invest), "Craft_Sit"))
            .On<Messages::OK>([=](const Messages::OK&) {
                UIManager::SystemMsg(T::_("<t_stone>{0:N0} 티스톤을 묻었습니다", amount), 3);
                if (isLast)
                    UIManager::SystemMsg(T::_("크레이터가 열렸습니다. 잠시 후 자연물이 워프되어 옵니다."), 3);
            });
    };
    if (crater)
        PlayerController::Instance()->MoveToTarget(&crater->Object(), invest, {}, Reach);
}

void Invest(Artifact& artifact) {
    const auto& crack = artifact.ArtifactState.Crack;
    if (!crack)
        return;
    const std::int64_t balance = WalletExtension::GetBalance(InventorySystem::Instance().Wallet(), Currency::TStone);
    // Leaving here when the wallet can't cover one unit also guarantees that the slider's upper
    // end, which is at least a unit, doesn't exceed the balance.
    if (balance < crack->InvestmentUnit)
        return UIManager::SystemMsg(T::_("돈이 부족합니다."), 3);
    const int remaining = crack->RequiredInvestment - crack->CurrentInvestment;
    // The unit is the lower end of the slider, and the upper end is never below it. With a unit of
    // 1000 and a balance of 5000, 3500 remaining gives an upper end of 3500, while 300 remaining
    // still gives 1000.
    const auto unit = static_cast<float>(crack->InvestmentUnit);
    // The last of it may be less than a unit.
    const float most = std::max(unit, static_cast<float>(std::min<std::int64_t>(balance, remaining)));
    MessageBox& box = *UIManager::MessageBox();
    MessageBoxSlideSelector* slider = box.SlideSelector();
    slider->Set(unit, most, unit, unit, [](float value) {
        return Logic::Item::Inventory::CurrencyFormat(static_cast<std::int64_t>(value), Currency::TStone);
    });
    box.SetCustomWidget(*slider->Widget(), MessageBox::Position::Center);
    box.SetCurrencyInfo(Currency::TStone);
    box.Show(
        T::_("이 곳에 묻을 티스톤의 양을 선택해주세요.\n필요한 티스톤이 전부 모이면 크레이터가 열립니다.\n티스톤을 "
             "묻으면 크레이터가 열릴 때 알림을 받을 수 있습니다."),
        [=, crater = BuildingRef(&artifact)](bool isOk) {
            // The value is read when the box is answered, so it is the slider's final position.
            // The remaining sum, by contrast, was captured when the box opened, and reaching it is
            // what marks the investment as the last.
            const int amount = static_cast<int>(slider->Value);
            if (isOk && crater && amount >= 1)
                SendInvestment(crater, amount, amount >= remaining);
        });
}

void ChargeEffect(Artifact& artifact) {
    auto* selector = Selector("incense_store");
    if (!selector)
        return;
    // Works like planting, with the burner's key kept for later, but sends the request directly on
    // confirming, without a lock question.
    const auto burn = [burner = artifact.GetPropKey()](const ItemPtr& incense) {
        if (incense)
            Connections::Frontend().Send(Messages::ChargeEffect{burner.EntityId, burner.Tile, incense->Id});
    };
    selector->Title(T::_("향 태우기")).OnConfirmed(PopupItemSelector::ItemDelegate(burn));
    selector->Show(SelectorTime);
}

// This constant hands its callback over during static initialization, before main runs. The
// handlers above are local to the file, so registering them here is what makes them reachable from
// the menu; a new verb needs its own line.
const InteractionSystem::Verbs farmVerbs([](InteractionSystem&) {
    Register(Interaction::Plant, Plant);
    Register(Interaction::Uproot, Uproot);
    Register(Interaction::Fertilize, Fertilize);
    Register(Interaction::Watering, Watering);
    Register(Interaction::GrowRapidly, GrowRapidly);
    Register(Interaction::Invest, Invest);
    Register(Interaction::ChargeEffect, ChargeEffect);
    // There is nothing to choose or confirm, so the request goes out at once.
    Register(Interaction::TakeEffect, [](Artifact& artifact) {
        Connections::Frontend().Send(Messages::TakeEffect{artifact.EntityId, artifact.WorldTile});
    });
});
}
}
