/*
 * Holds the interface's colours as compile-time constants, which code uses directly and TryGet
 * finds by their names as text. Each is given in bytes from 0 to 255 as red, green and blue, with
 * alpha as a fourth where it is set. The names are no reliable guide to brightness or opacity, so
 * compare the numbers before swapping one colour for another. Some values appear under two names;
 * these are separate constants, and changing one leaves the other as it is.
 */
#pragma once

#include <string_view>

#include "engine/math/Vectors.h"

// The interface's palette, by name.
class PresetColor {
public:
    static constexpr engine::Color UIYellow = engine::Color::FromBytes(255, 216, 91);
    static constexpr engine::Color UIDarkOrange = engine::Color::FromBytes(226, 109, 51);
    static constexpr engine::Color UISunglowYellow = engine::Color::FromBytes(251, 193, 52);
    static constexpr engine::Color UIGreen = engine::Color::FromBytes(17, 114, 62);
    static constexpr engine::Color UILightGreen = engine::Color::FromBytes(50, 180, 70);
    // An alpha of 195 out of 255 is about 76 percent.
    static constexpr engine::Color UITransparentForestGreen = engine::Color::FromBytes(43, 178, 61, 195);
    static constexpr engine::Color UIRed = engine::Color::FromBytes(158, 11, 15);
    static constexpr engine::Color UILightRed = engine::Color::FromBytes(228, 34, 34);
    // Darker than UIRed in its red part, 134 against 158, but less saturated, as green and blue
    // are at 45.
    static constexpr engine::Color UIDarkRed = engine::Color::FromBytes(134, 45, 45);
    static constexpr engine::Color UIPaleRed = engine::Color::FromBytes(255, 81, 81);
    static constexpr engine::Color UIBlue = engine::Color::FromBytes(51, 51, 255);
    static constexpr engine::Color UISkyBlue = engine::Color::FromBytes(43, 129, 201);
    static constexpr engine::Color UIGrass = engine::Color::FromBytes(149, 190, 60);
    // Darker than UIDarkGray below: 57 against 75. From there the greys rise through 113 to 132,
    // all with slightly less blue, which makes them a little warm.
    static constexpr engine::Color UIGray = engine::Color::FromBytes(57, 57, 53);
    static constexpr engine::Color UIDarkGray = engine::Color::FromBytes(75, 75, 70);
    static constexpr engine::Color UILightGray = engine::Color::FromBytes(113, 113, 107);
    static constexpr engine::Color UIMoreLightGray = engine::Color::FromBytes(132, 132, 125);
    // An off-white, so it can be told from the full white that TryGet gives for an unknown name.
    static constexpr engine::Color UIWhite = engine::Color::FromBytes(232, 229, 223);
    // Unlike the greys above, this one and the next have three equal parts and so no tint.
    static constexpr engine::Color UISilverGray = engine::Color::FromBytes(189, 189, 189);
    static constexpr engine::Color UILightSilverGray = engine::Color::FromBytes(205, 205, 205);
    static constexpr engine::Color UIBlack = engine::Color::FromBytes(0, 0, 0);
    // The alpha is 100 of 255, about 39 percent, not 50.
    static constexpr engine::Color UIBlackAlpha50 = engine::Color::FromBytes(0, 0, 0, 100);
    static constexpr engine::Color UIButtonNormal = engine::Color::FromBytes(143, 143, 133);
    static constexpr engine::Color UIPurple = engine::Color::FromBytes(142, 28, 69);
    static constexpr engine::Color UIBrown = engine::Color::FromBytes(162, 145, 102);
    static constexpr engine::Color UILightBrown = engine::Color::FromBytes(216, 212, 202);
    // Lighter than UIMoreLightBrown below, which is (124, 113, 88).
    static constexpr engine::Color UIDarkBrown = engine::Color::FromBytes(132, 124, 102);
    static constexpr engine::Color UIDarkBrownGray = engine::Color::FromBytes(75, 66, 43);
    static constexpr engine::Color UIDeepDarkBrown = engine::Color::FromBytes(30, 28, 22);
    static constexpr engine::Color UIGrayBrown = engine::Color::FromBytes(154, 150, 142);
    static constexpr engine::Color UIRedBrown = engine::Color::FromBytes(201, 173, 105);
    static constexpr engine::Color UIMoreLightBrown = engine::Color::FromBytes(124, 113, 88);
    static constexpr engine::Color UINomad = engine::Color::FromBytes(182, 177, 161);
    // Almost the same as UIDeepDarkBrown: red is one higher and blue one lower.
    static constexpr engine::Color UIZeus = engine::Color::FromBytes(31, 28, 21);
    static constexpr engine::Color UILightZeus = engine::Color::FromBytes(39, 35, 25);
    // The same value as UIRedBrown.
    static constexpr engine::Color UILaser = engine::Color::FromBytes(201, 173, 105);
    static constexpr engine::Color UIFriendlyPink = engine::Color::FromBytes(255, 122, 207);
    static constexpr engine::Color UIBuff = engine::Color::FromBytes(61, 163, 192);
    static constexpr engine::Color UIDebuff = engine::Color::FromBytes(211, 54, 41);
    static constexpr engine::Color LoadingColor = engine::Color::FromBytes(76, 68, 59);
    static constexpr engine::Color TryConnectColor = engine::Color::FromBytes(181, 33, 39);
    static constexpr engine::Color ConnectingColor = engine::Color::FromBytes(217, 121, 50);
    static constexpr engine::Color ConnectedColor = engine::Color::FromBytes(47, 174, 39);
    static constexpr engine::Color ClanFlag = engine::Color::FromBytes(241, 209, 90);
    static constexpr engine::Color PlayerClanFlag = engine::Color::FromBytes(70, 220, 30);
    static constexpr engine::Color ClanTerritory = engine::Color::FromBytes(255, 167, 0);
    static constexpr engine::Color PlayerClanTerritory = engine::Color::FromBytes(77, 233, 0);
    // The same value as ClanTerritory, so the two cannot be told apart by colour; the player's own
    // variants do differ, green against blue.
    static constexpr engine::Color EstateArea = engine::Color::FromBytes(255, 167, 0);
    static constexpr engine::Color PlayerEstateArea = engine::Color::FromBytes(0, 176, 255);
    static constexpr engine::Color EnemyEstateArea = engine::Color::FromBytes(255, 0, 0);
    static constexpr engine::Color MarketColumnColor = engine::Color::FromBytes(183, 178, 167);
    // A neutral grey between UIDarkGray at 75 and UILightGray at 113.
    static constexpr engine::Color QuestGray = engine::Color::FromBytes(91, 91, 91);
    static constexpr engine::Color PlayerClan = engine::Color::FromBytes(102, 232, 56);
    static constexpr engine::Color PlayerAlliance = engine::Color::FromBytes(15, 217, 186);
    // Differs from UILightRed only in the red part, 255 against 228.
    static constexpr engine::Color PlayerHostile = engine::Color::FromBytes(255, 34, 34);
    static constexpr engine::Color PlayerParty = engine::Color::FromBytes(92, 219, 255);

    // False, with opaque white, for a name that no colour has.
    static bool TryGet(std::string_view key, engine::Color& color);
};
