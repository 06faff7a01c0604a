/*
 * Keeps a table from type codes to types and their optional readers. Pack enters a type that it
 * meets for the first time, while Unpack and Handle serve only types that are in the table.
 */
#include "net/MessagePacking.h"

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/MessagePack.h"
#include "engine/types/TextForm.h"

void MessagePacking::Register(const engine::Type& type, Reader handler) {
    // A later registration replaces the earlier one together with its reader, even when the new
    // reader is empty.
    if (type.HasCode)
        _packingsByTypeCode.insert_or_assign(type.Code, Packing{&type, std::move(handler)});
}

bool MessagePacking::Pack(const engine::Type& type, const void* message, engine::PackWriter& writer,
                          std::uint32_t& typeCode) {
    typeCode = type.Code;
    if (!type.HasCode) {
        engine::Log::Error(engine::Concat("Cannot pack ", engine::TextForm(type, message)));
        return false;
    }
    // Only when it is absent, since registering with an empty reader would remove a handler that
    // is there.
    if (!_packingsByTypeCode.contains(type.Code))
        Register(type, {});
    try {
        engine::Pack(writer, type, message);
        return true;
    } catch (...) {
        engine::Log::CurrentException(engine::Concat("Packing a ", type.Name));
        return false;
    }
}

void MessagePacking::Read(const engine::Type& type, engine::PackReader& reader, void* message) {
    engine::Unpack(reader, type, message);
}

void MessagePacking::Unpack(const engine::Type& type, engine::PackReader& reader, void* message) const {
    if (type.HasCode && _packingsByTypeCode.contains(type.Code))
        Read(type, reader, message);
}

bool MessagePacking::Handle(std::uint32_t typeCode, engine::PackReader& reader, const engine::Type*& type) const {
    const auto packing = _packingsByTypeCode.find(typeCode);
    // Set before the handler is looked for, so after a false result null means an unknown code and
    // anything else a type without a handler.
    type = packing == _packingsByTypeCode.end() ? nullptr : packing->second.Type;
    if (!type || !packing->second.Handler)
        return false;
    packing->second.Handler(reader);
    return true;
}
