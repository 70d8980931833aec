/*
 * On top of what the base class does for the form, pushes the monsters back, begins a slowing
 * effect on the area and starts a looping timer that fires a projectile at a random monster each
 * second. The damage is a share of the party's damage per second, worked out at the moment of the
 * shot and carried by the projectile's callback, so changes during the flight don't alter it.
 */
#include "game/effects/heroes/kesperah/kesperah_ultimate_handler.h"

#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/party_share_of_clicks.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"
#include "game/visuals/projectiles/projectile_shot.h"

namespace game
{

void KesperahUltimateHandler::AddEffect()
{
    UltimateFormHandler::AddEffect();
    // An amount of 150 gives 1.5, so a shot does one and a half times the party's damage per
    // second. It is read once here and holds for all shots until the effect is added again.
    part = effectKey->GetDefaultComputedAmount() / 100;
    Area& area = controller->GetArea();
    area.PushBackMonsters(50);
    Begin(EffectDef::GetEffectDefFromString("monster_speed_reduce,50"), area, {.Source = hero});
    campaignEvents->FireThingsTransformed(1);
    StartTimer(timer, 1, Bind<&KesperahUltimateHandler::Shoot>(this), engine::Repeat::Loop);
}

void KesperahUltimateHandler::RemoveEffect()
{
    UltimateFormHandler::RemoveEffect();
    campaignEvents->FireThingsTransformed(1);
}

void KesperahUltimateHandler::Shoot()
{
    const FormationCharacter* const figure = Character();
    // Without a graphic, or with the hero benched, this second passes without a shot, but the
    // timer goes on and the next one tries again.
    if (!figure || !figure->HasGraphic() || hero->Benched())
        return;
    const MonsterList monsters = controller->GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS);
    const auto struck = engine::Utils::GetRandom(monsters);
    if (!struck)
        return;
    const Quad damage = PartyDamagePerSecond(*activeCampaign) * part;
    ProjectileManager::Instance().FireProjectile(*controller, "infernal_aspect"_sym,
        figure->Position() + Vector2{10, -58}, *CharacterLayer(), (*struck)->TargetReference(),
        {.Source = hero,
            .DamageCallback = Bind(
                hero, [from = hero, damage](Target& target, float, Projectile& shot, bool, ProjectileDamageType type) {
                    // The callback gets the type of damage with each call, and calls of other
                    // types than Real do nothing.
                    if (type == ProjectileDamageType::Real)
                        target.Damage(damage, 1, from, &shot, true);
                })});
}

}
