/*
 * Checks how asset paths become bundle names and addresses, and how an index is read when parts
 * are absent or null.
 */
#include "assets/AssetBundleInfo.h"

#include "engine/types/Json.h"

using Item = AssetBundleItemInfo;

TEST(AssetBundleInfo, NamesAssetsBundlesAndAddresses) {
    const std::string clips = Item::GetUniqueName("Models/PC/Male/_Anim/m_reference_clips.asset");
    EXPECT_EQ(clips, "models$pc$male$_anim$m_reference_clips.asset.bundle");
    // Case and the kind of slash make no difference: both spellings must give one name.
    EXPECT_EQ(Item::GetUniqueName("MODELS\\PC/Male/_Anim/M_Reference_Clips.asset"), clips);
    EXPECT_EQ(Item::GetParentName(clips), "models$pc$male$_anim.bundle");
    EXPECT_EQ(Item::GetAssetName(clips), "m_reference_clips");
    EXPECT_EQ(Item::GetAssetName("m_reference_clips.asset.bundle"), "m_reference_clips");
    // The second argument goes in before .bundle; a name without that ending gets it at the end,
    // and the prefix is joined on without a slash.
    EXPECT_EQ(Item::GetCrcName("models$pc.bundle", "42", "http://host/"), "http://host/models$pc.42.bundle");
    EXPECT_EQ(Item::GetCrcName("ab", "42", "c"), "cab.42");
}

TEST(AssetBundleInfo, ReadsIndexesWithPartsMissing) {
    const engine::JsonDocument document(R"({
        "PreloadCrc": "7", "ItemList": [{"Name": "a$b.png.bundle", "SavePerDirectory": true}],
        "FileList": [{"Name": "a.bundle", "Size": 5, "Items": ["b"], "Dependencies": null},
                     {"Name": "c.bundle", "Dependencies": ["a.bundle"], "Priority": 501}]})");
    AssetBundleInfoHolder index;
    engine::ReadJson(AssetBundleInfoHolder::Reflection, document.Root(), &index,
                     {.Keys = engine::JsonOptions::KeyStyle::AsNamed});
    EXPECT_EQ(index.PreloadCrc, "7");
    EXPECT_TRUE(index.ItemList.at(0).SavePerDirectory);
    // A null list must read as an empty one, so that Dependencies can be walked without a check.
    EXPECT_TRUE(index.FileList.at(0).Dependencies.empty());
    EXPECT_THAT(index.FileList.at(1).Dependencies, testing::ElementsAre("a.bundle"));
    EXPECT_EQ(index.FileList.at(1).Priority, 501);
}
