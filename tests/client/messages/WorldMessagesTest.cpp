#include <gtest/gtest.h>

#include "messages/world/Chunk.h"
#include "messages/world/Weather.h"
#include "net/WireTypes.h"
#include "tests/client/messages/WireBytes.h"

namespace {

TEST(WorldMessages, KeepTheLowBitsOfTilesAndChunks) {
    EXPECT_EQ(PackedHex(Messages::SetChunk{{300, 5}}), "91922c05");
    EXPECT_EQ(PackedHex(Messages::TerrainDebug{{{{300, 5}, "camp"}}}), "918192cd012c05a463616d70");
    EXPECT_EQ(UnpackedHex<Messages::Weather>("92 a5 7261696e79 01").WeatherRatio, 1.0f);
}
}
