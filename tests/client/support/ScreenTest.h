#pragma once

#include <map>
#include <string>

#include "tests/support/UiTest.h"

// The interface of a scene with its manager, which has made the screens of these layouts.
//
//   ScreenTest ui({{"ShopGroup", ""}});                             // from the assets
//   ScreenTest ui({{"Shop", R"({"components": {...}})"}});          // or given here
//   UIManager::Open<ShopGroup>();
class ScreenTest : public UiTest {
public:
    explicit ScreenTest(std::map<std::string, std::string> layouts, int width = 1280, int height = 720);
    ~ScreenTest() override;

    void PressBack();
};
