#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The palette of the collections' pages.
class CollectionColors
{
public:
    // Fills of boxes, at their top. They fade into Deep.
    static constexpr Color BoxItemBlue = Color::FromHex(0x55447C);
    static constexpr Color BoxItemGreen = Color::FromHex(0x35603F); // familiars that no money buys
    static constexpr Color BoxFillTeal = Color::FromHex(0x45356A);
    static constexpr Color BoxFillRed = Color::FromHex(0x8A2F45);
    static constexpr Color Locked = Color::FromHex(0x413C4A); // what the player lacks
    static constexpr Color Deep = Color::FromHex(0x251B3F);
    static constexpr Color Night = Color::FromHex(0x1C1330); // behind the pages

    // Guide quests stand on paper.
    static constexpr Color GuideQuestOrange = Color::FromHex(0xFFF3B8);
    static constexpr Color GuideQuestOrangeBelow = Color::FromHex(0xF7CD6C);
    static constexpr Color GuideQuestHighlightOrange = Color::FromHex(0x6B4A48); // marks and small texts on it
    static constexpr Color Ink = Color::FromHex(0x35203F); // titles of guide quests
    static Color ForRarity(QuestRarity rarity); // frames of guide quests
    static std::pair<Color, Color> PaperFor(QuestRarity rarity); // from the top down

    static constexpr Color Line = Color::FromHex(0x8A78AD); // frames of boxes
    static constexpr Color BoxItemHighlightBlue = Color::FromHex(0xCDBFE0); // marks and small texts in boxes
    static constexpr Color BoxItemHighlightGreen = Color::FromHex(0xB9E6B0);
    static constexpr Color TextOrange = Color::FromHex(0xFFD765); // numbers, and what the pointer is over
};

}
