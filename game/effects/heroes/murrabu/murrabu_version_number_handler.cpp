/*
 * Handles beaten bosses in one of two ways. A spirit is revived and his saved version number goes
 * up, which his name then shows in Roman numerals; for a living hero the boss is added to the
 * count that the ability A Life Well Lived turns into stacks. Areas completed offline go only to
 * that count.
 */
#include "game/effects/heroes/murrabu/murrabu_version_number_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/heroes/murrabu/murrabu_a_life_well_lived_handler.h"
#include "game/effects/heroes/murrabu/murrabu_spirit_carries_on_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t areasPerBoss = 5;

std::string RomanNumeral(std::int32_t number)
{
    // Sorted from the largest down, with pairs such as IV as values of their own, so plain
    // subtraction is enough: 14 gives X, and the remaining 4 gives IV. Zero gives an empty text.
    constexpr std::pair<std::int32_t, const char*> numerals[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"},
        {100, "C"}, {90, "XC"}, {50, "L"}, {40, "XL"}, {10, "X"}, {9, "IX"}, {5, "V"}, {4, "IV"}, {1, "I"}};
    std::string text;
    for (const auto& [value, numeral] : numerals)
        for (; number >= value; number -= value)
            text += numeral;
    return text;
}

}

void MurrabuVersionNumberHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // Done here and not in AddEffect, so the name has its number without waiting for the effect to
    // be added.
    ShowVersion();
}

void MurrabuVersionNumberHandler::AddEffect()
{
    using H = MurrabuVersionNumberHandler;
    listen(campaignEvents->BossLootSackOpened, Bind<&H::BossBeaten>(this));
    listen(campaignEvents->BossAreaSkipped, Bind<&H::BossBeaten>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::AreasCompletedOffline>(this));
}

std::int32_t MurrabuVersionNumberHandler::Version()
{
    // A saved number below 1 counts as the first life, so the first revival stores 2.
    return std::max(1, StatHandlerInstanced().MurrabuVersionNumber);
}

void MurrabuVersionNumberHandler::ShowVersion()
{
    if (hero)
        hero->Def().SetNamePostfix(RomanNumeral(Version()));
}

void MurrabuVersionNumberHandler::BossBeaten()
{
    // Must be tested before Revive, which can end the spirit form at once.
    if (!MurrabuSpiritCarriesOnHandler::IsInSpiritForm(hero)) {
        if (hero && hero->Slot() && gameInstance->FullUI())
            CountBosses(1);
        return;
    }
    if (auto* const spirit = GetHandler<MurrabuSpiritCarriesOnHandler>(hero))
        spirit->Revive();
    StatHandlerInstanced().SetStatValue("MurrabuVersionNumber"_sym, Version() + 1);
    // Version reads the statistic again, so the account is given the number that was just raised.
    StatHandlerInstanced().RaiseForAccount("MurrabuMeetTheMurrabus"_sym, Version());
    ShowVersion();
}

void MurrabuVersionNumberHandler::AreasCompletedOffline(
    ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t count)
{
    // Integer division counts whole groups of 5 areas: 12 areas are 2 bosses.
    if (hero && hero->Slot())
        CountBosses(count / areasPerBoss);
}

void MurrabuVersionNumberHandler::CountBosses(std::int32_t more)
{
    // Raised first, because the other ability reads this statistic when it sets its stacks.
    StatHandlerInstanced().AddToStatValue("MurrabuBossLevelsCompleteWhileAlive"_sym, more);
    if (auto* const life = GetHandler<MurrabuALifeWellLivedHandler>(hero))
        life->CountBosses();
}

}
