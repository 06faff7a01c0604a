/*
 * Hands two folders to PackAssets and prints how many assets and bundles the index lists, not
 * counting the preloaded ones. It exits with 2 for a wrong call and with 1 when packing throws.
 */
#include <cstdio>
#include <exception>

#include "tools/pack-assets/PackAssets.h"

int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("pack-assets <content folder> <target folder>: turns content into bundles and their index\n",
                   stderr);
        return 2;
    }
    try {
        const AssetBundleInfoHolder index = PackAssets(arguments[1], arguments[2]);
        std::printf("%zu assets in %zu bundles\n", index.ItemList.size(), index.FileList.size());
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
