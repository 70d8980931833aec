#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class CollectionColors
{
public:
    static inline Color GuideQuestOrange;
    static inline Color GuideQuestHighlightOrange;
    static inline Color BoxItemBlue;
    static inline Color BoxItemHighlightBlue;
    static inline Color BoxFillTeal;
    static inline Color BoxFillRed;
    static inline Color TextOrange;
    static Color ForRarity(QuestRarity rarity); // of guide quests
};

}
