/*
 * Lays a smoke area where a monster stands when the hero is about to hit it directly with a
 * non-ultimate attack. Init reads the area's effects from the key's data once, and Hit hands the
 * same list to each area it makes. The area takes its radius from the attack.
 */
#include "game/effects/heroes/tuppard/tuppard_smoky_bombs_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/ground/ground_effect_area.h"

namespace game
{

void TuppardSmokyBombsHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    smoke = EffectDef::GetEffectDefsFromJSONObjectList(Data()["area_effects"_sym].Items());
    // Entries that gave no definition go out here, so Hit can pass the list on without checking
    // it.
    std::erase(smoke, nullptr);
}

void TuppardSmokyBombsHandler::AddEffect()
{
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&TuppardSmokyBombsHandler::Hit>(this));
}

void TuppardSmokyBombsHandler::Hit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack, Quad&, HitType hit)
{
    const AttackDef* const def = attack.GetAttackDef();
    if (&attacker != hero || !def || def->IsUltimate() || hit != HitType::Direct)
        return;
    const std::vector<std::string> clouds{"Effect_FluffyCloud3", "Effect_FluffyCloud4"};
    GroundEffectArea::Create(*controller, EffectSource(), "tuppard_smoky_bombs"_sym, monster.Position(),
        static_cast<float>(def->AOERadius), SafeRead::Float(Data(), "duration"_sym, 1), {smoke.begin(), smoke.end()},
        {.Clouds = clouds, .Debris = {"Effect_Firebolt_Smoke"}, .Primary = clouds, .Density = 5});
}

}
