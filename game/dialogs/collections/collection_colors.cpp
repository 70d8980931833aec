/*
 * Maps a guide quest's rarity to its frame colour and to the two colours of its paper.
 */
#include "game/dialogs/collections/collection_colors.h"

#include "game/defs/features/guide_quest_def.h"

namespace game
{

Color CollectionColors::ForRarity(QuestRarity rarity)
{
    switch (rarity) {
    case QuestRarity::Gold:
        return Color::FromHex(0xF2A92B);
    case QuestRarity::Shiny:
        return Color::FromHex(0x7FA3D6);
    // Every rarity other than Gold and Shiny ends up here, so a new one gets these colours until
    // it has its own case.
    default:
        return Color::FromHex(0xB98A58);
    }
}

std::pair<Color, Color> CollectionColors::PaperFor(QuestRarity rarity)
{
    switch (rarity) {
    case QuestRarity::Gold:
        return {GuideQuestOrange, GuideQuestOrangeBelow};
    case QuestRarity::Shiny:
        return {Color::FromHex(0xF3F7FD), Color::FromHex(0xBFD2EE)};
    default:
        return {Color::FromHex(0xFDEECB), Color::FromHex(0xECD3A0)};
    }
}

}
