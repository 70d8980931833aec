/*
 * Gives the dialog its colours by quest type and by rarity, and darkens a colour for the start of
 * a background.
 */
#include "game/dialogs/seasons/season_colors.h"

#include "game/defs/items/rarity.h"
#include "game/defs/progress/challenge_def.h"

namespace game
{

Color SeasonColors::ForQuest(SeasonChallengeType type)
{
    switch (type) {
    case SeasonChallengeType::Daily:
        return Color::FromHex(0x3F8A55);
    case SeasonChallengeType::Weekly:
        return Color::FromHex(0xA8404A);
    case SeasonChallengeType::Milestone:
        return Color::FromHex(0x7D56A6);
    // Types without a case of their own end here, such as a Bonus quest that has no BonusData to
    // bring its colour.
    default:
        return Color::FromHex(0x3F72B8);
    }
}

Color SeasonColors::ForRarity(Rarity rarity)
{
    switch (rarity) {
    case Rarity::Uncommon:
        return Color::FromHex(0x7FC257);
    case Rarity::Rare:
        return Color::FromHex(0x4F9FE0);
    case Rarity::Epic:
        return Color::FromHex(0xB072E0);
    case Rarity::Legendary:
        return Color::FromHex(0xFFB52E);
    default:
        return Color::FromHex(0xB9A58C);
    }
}

Color SeasonColors::Shaded(const Color& color)
{
    // Goes 18% of the way to the dark violet: a red of 63 becomes 63 + (28 - 63) * 0.18, about 57.
    return Lerp(color, Color::FromHex(0x1C1330), 0.18f);
}

}
