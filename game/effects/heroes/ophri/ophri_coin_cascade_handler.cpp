/*
 * Sums up the base gold of the active monsters around a place, takes a percentage of it and lets
 * it fly out as coins. Each coin is a projectile to its own spot around that place, and its gold
 * is put down only where and when the projectile lands.
 */
#include "game/effects/heroes/ophri/ophri_coin_cascade_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/battle/area.h"
#include "game/battle/heroes/target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

void OphriCoinCascadeHandler::Begins(Vector2 place, float)
{
    const Area& area = controller->GetArea();
    const float radius = SafeRead::Float(Data(), "radius"_sym, 150);
    Quad gold;
    for (const Monster* const monster : area.GetActiveMonstersInArea(place, radius, {1, 1}))
        gold += area.GetMonsterDefBaseGoldValue(monster->Def());
    gold *= effectKey->GetDefaultComputedAmount() / 100;
    if (gold == 0)
        return;
    const auto share = static_cast<float>(GameSettings::Instance().PercentOfParticlesSpawned) / 100;
    // The particle setting can save at most half of the coins. With 0.4 from LooksPart, a setting
    // of 100 gives 7 coins, and one of 20 is raised to 0.5 and gives 3.
    const auto coins = static_cast<std::int32_t>((5 + 5 * engine::LooksPart()) * std::max(share, 0.5f));
    // The total is shared out, so the number of coins doesn't change it: 70 gold in 7 coins is 10
    // each.
    const auto landed = [this, worth = gold / coins](Target* at) {
        const Vector2 lies{std::trunc(at->Position().x), std::trunc(at->Position().y) - 50};
        controller->GetGooberManager().AddGoldGoobers(
            worth, lies, 1, 0, 0, 0, true, false, [](GooberData& coin) { coin.Animation = AnimationType::None; });
    };
    for (std::int32_t i = 0; i < coins; ++i)
        ProjectileManager::Instance().FireProjectile(*controller, "pd_generic_projectile"_sym, place,
            controller->GameScreen().CharacterLayer(), *New<Target>(place + engine::LooksInCircle(radius)),
            {.Details = Data()["projectile_details"_sym], .OnComplete = Bind(this, landed)});
}

}
