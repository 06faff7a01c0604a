/*
 * Holds the sections of each building's store in memory and answers the requests that look into,
 * fill, empty, order and rename them. The constructor registers the handlers, and On asks for the
 * right at the building before a handler runs. A handler looks its section up by name through Find
 * or Of, which also set up a store at its first use, and checks everything before it moves things
 * between section and bag. Changes of stock are told to the home through Tell, after the change,
 * because Tell measures the section anew.
 */
#include "testservers/rules/WarehouseRules.h"

#include <algorithm>

#include "gamedata/InteractionVerbs.h"
#include "messages/items/Warehouse.h"
#include "messages/items/WarehouseSections.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/rules/Refusals.h"

namespace TestServers {
namespace {
// The limit is compared with what Belongings::SizeOf yields, and goes to the clients as MaxSize.
constexpr int SectionSize = 50;
constexpr const char* HasNoShelf = "사라진 칸입니다.";
constexpr const char* HasName = "이미 있는 이름입니다.";

// Gives an iterator, because RemoveSection needs one to erase, and end() where no section has the
// name. The first match is the only one, as making and renaming both refuse a name in use.
template <class Sections>
auto Named(Sections& sections, const std::string& name) {
    return std::ranges::find(sections, name, [](const auto& section) { return section.first; });
}
}

// The handlers registered here capture this, so the rules must live as long as the server may call
// them.
WarehouseRules::WarehouseRules(GameServer& server) : _server(server) {
    AnswerItems();
    AnswerSections();
}

void WarehouseRules::OnTouch(Session&, const Messages::Touch& touch, Messages::Touched& touched) {
    constexpr int Store = 6047;
    if (touch.EntityType == Store)
        touched.Interactions.push_back(static_cast<int>(InteractionData::Interaction::UseWarehouse));
}

// Never fails: an owner asked about for the first time gets a store there and then. The entry
// stays in the map even when its sections are emptied or removed, so the first stock is given
// once. Being a map's element, the result stays valid while stores of other owners are added.
WarehouseRules::Sections& WarehouseRules::Of(const std::string& owner) {
    const auto [warehouse, isNew] = _warehouses.try_emplace(owner);
    if (isNew) {
        warehouse->second = {{"재료", {}}, {"먹을 것", {}}};
        // The stock goes to index 0, so it depends on the order of the two sections in the line
        // above.
        for (const char* thing : {"stone", "clay", "brick", "iron"})
            warehouse->second[0].second.push_back(_server.Things().Make(thing));
    }
    return warehouse->second;
}

// The pointer leads into the vector of sections. It must not be kept across adding, removing or
// sorting sections, which move the elements.
WarehouseRules::Items* WarehouseRules::Find(const std::string& owner, const std::string& section) {
    Sections& sections = Of(owner);
    const auto found = Named(sections, section);
    return found == sections.end() ? nullptr : &found->second;
}

void WarehouseRules::Tell(const std::string& owner, const std::string& section, const Items& added,
                          const Belongings::Ids& removed) {
    // The section is looked up again so that UsedSize tells its state after the change. With 10 in
    // it and 3 more put in, a call after the insertion sends 13, a call before it would send 10. A
    // section that is gone counts as 0.
    const Items* there = Find(owner, section);
    _server.TellHome(Messages::WarehouseUpdated{.EntityId = owner,
                                                .Items = added,
                                                .RemovedItemIds = removed,
                                                .SectionName = section,
                                                .UsedSize = there ? Belongings::SizeOf(*there) : 0,
                                                .MaxSize = SectionSize});
}

// The sections go out in the order of the vector, which is the order that SetSectionOrder leaves,
// with their sizes but without their items.
Messages::Warehouse WarehouseRules::SectionsOf(const std::string& owner) {
    Messages::Warehouse warehouse{.EntityId = owner};
    for (const auto& [name, items] : Of(owner))
        warehouse.SectionInfos.push_back({name, Belongings::SizeOf(items), SectionSize});
    return warehouse;
}

void WarehouseRules::Dump(Session& session, const std::string& owner, const std::string& section,
                          const Belongings::Ids& ids, std::uint32_t request) {
    Items* there = Find(owner, section);
    if (!there)
        return session.Refuse(HasNoShelf, request);
    // What Remove hands back is dropped, and so the things end here instead of going to a bag.
    Belongings::Remove(*there, ids);
    session.Send(Messages::OK{}, request);
    Tell(owner, section, {}, ids);
}

void WarehouseRules::AnswerItems() {
    On<Messages::GetSectionItems>(
        Buildings::GiveOrTake, [this](Session& session, const Messages::GetSectionItems& request, const auto& header) {
            if (const Items* section = Find(request.EntityId, request.SectionName))
                session.Send(Messages::SectionItems{*section, {}}, header.Seq);
            else
                session.Refuse(HasNoShelf, header.Seq);
        });
    On<Messages::AddItemsToWarehouse>(Buildings::Rights::Give, [this](Session& session,
                                                                      const Messages::AddItemsToWarehouse& request,
                                                                      const auto& header) {
        Items* section = Find(request.EntityId, request.SectionName);
        if (!section)
            return session.Refuse(HasNoShelf, header.Seq);
        Belongings& things = _server.Things();
        // Checked before Take, since a refusal after it would leave the things in neither place.
        // With 48 on the shelf, things of size 2 fill it to exactly 50 and are let in, while a
        // size of 3 makes 51 and is refused.
        if (Belongings::SizeOf(*section) + Belongings::SizeOf(things.Of(session).Bag, request.ItemIds) > SectionSize)
            return session.Refuse(Refusals::IsFull, header.Seq);
        // What Take returns is stored and told, not the ids of the request.
        const Items added = things.Take(session, request.ItemIds);
        section->insert(section->end(), added.begin(), added.end());
        session.Send(Messages::OK{}, header.Seq);
        Tell(request.EntityId, request.SectionName, added, {});
    });
    On<Messages::PopItemsFromWarehouse>(
        Buildings::Rights::Take,
        [this](Session& session, const Messages::PopItemsFromWarehouse& request, const auto& header) {
            Items* section = Find(request.EntityId, request.SectionName);
            if (!section)
                return session.Refuse(HasNoShelf, header.Seq);
            // A size of 0 means that none of the wanted things lies here any more, as when
            // somebody else was quicker.
            const int size = Belongings::SizeOf(*section, request.ItemIds);
            if (size == 0)
                return session.Refuse(Refusals::IsTaken, header.Seq);
            // Asked before Remove, so that a bag without room leaves the shelf as it was. HasRoom
            // gets the number of the request, and no further answer follows here.
            if (!_server.Things().HasRoom(session, header.Seq, size))
                return;
            _server.Things().Give(session, Belongings::Remove(*section, request.ItemIds));
            session.Send(Messages::OK{}, header.Seq);
            Tell(request.EntityId, request.SectionName, {}, request.ItemIds);
        });
    On<Messages::MoveItemsInWarehouse>(
        Buildings::Rights::Take,
        [this](Session& session, const Messages::MoveItemsInWarehouse& request, const auto& header) {
            // Both pointers may be held together: the second Find meets a store that the first has
            // already set up, and adds no section.
            Items *from = Find(request.EntityId, request.SourceSectionName),
                  *to = Find(request.EntityId, request.TargetSectionName);
            if (!from || !to)
                return session.Refuse(HasNoShelf, header.Seq);
            // Within one section nothing grows, so the sum is left out; it would count the moved
            // things twice. Moving 25 of 30 would give 55 and be refused.
            if (from != to && Belongings::SizeOf(*to) + Belongings::SizeOf(*from, request.ItemIds) > SectionSize)
                return session.Refuse(Refusals::IsFull, header.Seq);
            // The things are out of the old section before they are appended, so a move within one
            // section brings them to its end.
            const Items moved = Belongings::Remove(*from, request.ItemIds);
            to->insert(to->end(), moved.begin(), moved.end());
            session.Send(Messages::OK{}, header.Seq);
            // Both messages follow both changes, so their sizes are final. The removal goes first:
            // within one section the same ids are in both, and whoever applies them in turn must
            // end with the things there.
            Tell(request.EntityId, request.SourceSectionName, {}, request.ItemIds);
            Tell(request.EntityId, request.TargetSectionName, moved, {});
        });
    On<Messages::SetSectionItemOrder>(Buildings::GiveOrTake,
                                      [this](Session&, const Messages::SetSectionItemOrder& request, const auto&) {
                                          // A section that is gone is passed over without an
                                          // answer, and a new order is not told to the others.
                                          if (Items* section = Find(request.EntityId, request.SectionName))
                                              Belongings::Reorder(*section, request.ItemOrder);
                                      });
}

void WarehouseRules::AnswerSections() {
    On<Messages::GetWarehouse>(Buildings::GiveOrTake,
                               [this](Session& session, const Messages::GetWarehouse& request, const auto&) {
                                   session.Send(SectionsOf(request.EntityId));
                               });
    On<Messages::MakeSection>(Buildings::Rights::Give,
                              [this](Session& session, const Messages::MakeSection& request, const auto& header) {
                                  // Find sets up a new store first, so the names of its two first
                                  // sections are refused from the start.
                                  if (Find(request.EntityId, request.SectionName))
                                      return session.Refuse(HasName, header.Seq);
                                  Of(request.EntityId).emplace_back(request.SectionName, Items());
                                  _server.TellHome(Messages::SectionUpdated{
                                      .EntityId = request.EntityId,
                                      .Tile = request.Tile,
                                      .Added = Messages::InventorySectionInfos{request.SectionName, 0, SectionSize}});
                              });
    On<Messages::RemoveSection>(
        Buildings::Rights::Take, [this](Session& session, const Messages::RemoveSection& request, const auto& header) {
            const Items* section = Find(request.EntityId, request.SectionName);
            if (!section)
                return session.Refuse(HasNoShelf, header.Seq);
            // Only an empty section may go, because erasing it would destroy what lies in it.
            if (!section->empty())
                return session.Refuse("비어 있지 않은 칸입니다.", header.Seq);
            Sections& sections = Of(request.EntityId);
            // The check above has shown that the name is there; erasing end() would be undefined.
            // The pointer from Find is dead after this.
            sections.erase(Named(sections, request.SectionName));
            _server.TellHome(Messages::SectionUpdated{
                .EntityId = request.EntityId, .Tile = request.Tile, .Removed = request.SectionName});
        });
    On<Messages::SetSectionOrder>(
        Buildings::GiveOrTake, [this](Session&, const Messages::SetSectionOrder& request, const auto&) {
            // Each section is sorted by its place in the requested list. A name missing there gets
            // the list's length, so it goes to the end, and the stable sort keeps such sections in
            // their old order. With A, B, C and the request C, A the keys are 1, 2, 0, which gives
            // C, A, B.
            std::ranges::stable_sort(Of(request.EntityId), {}, [&](const auto& section) {
                return std::ranges::find(request.SectionOrder, section.first) - request.SectionOrder.begin();
            });
            _server.TellHome(SectionsOf(request.EntityId));
        });
    On<Messages::RenameWarehouseSection>(Buildings::GiveOrTake, [this](Session& session,
                                                                       const Messages::RenameWarehouseSection& request,
                                                                       const auto& header) {
        Sections& sections = Of(request.EntityId);
        const auto section = Named(sections, request.SectionName);
        if (section == sections.end())
            return session.Refuse(HasNoShelf, header.Seq);
        // This also refuses a section's own present name, since the search finds the section
        // itself.
        if (Named(sections, request.NewName) != sections.end())
            return session.Refuse(HasName, header.Seq);
        // Only the name changes; the items and the place in the order stay.
        section->first = request.NewName;
        _server.TellHome(Messages::SectionUpdated{
            .EntityId = request.EntityId, .Tile = request.Tile, .Renamed = {{request.SectionName, request.NewName}}});
    });
}
}
