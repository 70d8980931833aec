#pragma once

#include "base/object.h"
#include "engine/foundation/quad.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "tests/support/battle/battle_runner.h"

// Whether heroes who can choose become stronger themselves, or make all others so.
enum class Specializations : std::uint8_t { ForOneself, ForAll };

// A player who clicks, looks at the gold now and then, buys sensibly, and keeps ultimate attacks for bosses.
class SensiblePlayer : public base::Object
{
public:
    // Buys the heroes in this order, and only those who have a place in the formation. `battle` has begun, and
    // outlives the player.
    SensiblePlayer(BattleRunner& battle, std::vector<std::int32_t> heroes,
        Specializations specializations = Specializations::ForOneself);

    void PlaySecond(double clicks, std::int32_t secondsBetweenPurchases = 15);

    std::string TakeNews() { return std::exchange(news, {}); } // what opened and whom they met since the last call
    double TakeShareOfClicks(); // of the damage done since the last call
    std::int32_t Defeats() const { return defeats; }
    const std::string& SecondsWithBosses() const { return secondsWithBosses; } // of each area that was new: " 8 8 24"

private:
    void AreaFailed(game::ActiveCampaignData&, game::AreaLevel& area);
    void MonsterDamaged(game::ActiveCampaignData&, game::Monster& monster, engine::Quad, engine::Quad taken,
        game::IEffectSource* source);
    void AreaCompleted(game::ActiveCampaignData& campaign, game::AreaLevel& area);
    void Tell(std::string_view what);

    void Click();
    void UseUltimates();
    void Buy();
    bool BuyHero();
    bool BuyUpgrade();
    bool Raise(std::int32_t hero, std::int32_t levels);
    void TakeUpgrades(game::Hero& hero);
    std::int32_t NextUpgrade(std::int32_t hero) const; // level of the next upgrade; 0 when the hero has them all
    game::ActiveCampaignData& Campaign() const;
    bool Stands(std::int32_t hero) const; // in the formation; others fight nobody, and get no levels
    std::int32_t Levels(std::int32_t hero) const;
    engine::Quad Price(std::int32_t hero, std::int32_t levels) const;

    BattleRunner& battle;
    const std::vector<std::int32_t> heroes;
    const Specializations specializations;
    std::string news, secondsWithBosses;
    std::optional<double> bossMet;
    engine::Quad all, clicked; // damage
    double clicksDue = 0;
    std::int32_t seconds = 0, defeats = 0, lastBoss = 0;
};
