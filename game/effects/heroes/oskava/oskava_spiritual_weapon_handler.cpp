/*
 * Lets a companion weapon repeat a hero's attacks with their damage, one strike at a time.
 * HeroAttacks notes the damage, StrikeNext makes it the current strike if none runs, and Strike
 * performs it on a timer and calls StrikeNext again at its end. WeaponHits then raises the damage
 * of the weapon's own hits by the hero's bonuses.
 */
#include "game/effects/heroes/oskava/oskava_spiritual_weapon_handler.h"

#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void OskavaSpiritualWeaponHandler::Init(EffectKey& key)
{
    AttackingCompanionHandler::Init(key);
    attack = OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(Data(), "attack_id"_sym));
}

void OskavaSpiritualWeaponHandler::AddEffect()
{
    // A strike left from before would otherwise look as if it still ran, and StrikeNext would
    // start no other.
    damage = waiting = 0;
    AttackingCompanionHandler::AddEffect();
    if (attack)
        listen(campaignEvents->PreAttemptingMonsterHit, Bind<&OskavaSpiritualWeaponHandler::WeaponHits>(this));
}

std::optional<AttackingCompanionHandler::Look> OskavaSpiritualWeaponHandler::OwnCompanion() const
{
    const std::int32_t graphic = SafeRead::Int(Data(), "graphic_id"_sym);
    if (graphic <= 0)
        return {};
    return Look{graphic, {SafeRead::Float(Data(), "offset_x"_sym, 45), SafeRead::Float(Data(), "offset_y"_sym, 40)}};
}

void OskavaSpiritualWeaponHandler::HeroAttacks(Hero& attacker, AttackDef& leading)
{
    if (!attack)
        return;
    // Not a queue: if several attacks come during one strike, the damage of the last replaces the
    // others.
    waiting = attacker.AttackDamage(leading);
    StrikeNext();
}

void OskavaSpiritualWeaponHandler::StrikeNext()
{
    if (damage != 0 || waiting == 0)
        return;
    damage = std::exchange(waiting, 0);
    StartTimer(nextPass, 0, Bind<&OskavaSpiritualWeaponHandler::Strike>(this));
}

void OskavaSpiritualWeaponHandler::Strike()
{
    if (!companion || !companion->HasGraphic()) {
        damage = waiting = 0;
        return;
    }
    Hero* const wielder = slot->GetHero();
    const Quad wanted = damage;
    const auto ended = [this] {
        damage = 0;
        StrikeNext();
    };
    // The end callback may run inside Attack and clear the damage, hence the copy. If it then is
    // 0, nothing newer waited and the same strike is tried again; otherwise StrikeNext has already
    // scheduled the newer damage.
    if (!wielder || (!companion->Attack(*wielder, *attack, false, Bind(this, ended), wanted) && damage == 0)) {
        damage = wanted; // waits for a hero, or for a monster to strike
        StartTimer(nextPass, 0, Bind<&OskavaSpiritualWeaponHandler::Strike>(this));
    }
}

void OskavaSpiritualWeaponHandler::WeaponHits(
    ActiveCampaignData&, Hero&, Monster& monster, HeroAttackInstance& striking, Quad& dealt)
{
    if (!hero || striking.Character() != companion || !striking.GetAttackDef()
        || striking.GetAttackDef()->ID != attack->ID)
        return;
    // Changes the event's damage in place. Bonuses multiply one another, and one without a tag
    // applies to all monsters.
    for (const EffectKey* const bonus :
        hero->EffectKeys().GetEffectsByKey("oskava_spiritual_weapon_damage_bonus"_sym, ParentMode::DontIncludeParents))
        if (const std::string tag = SafeRead::GetString(bonus->Data(), "tag"_sym);
            tag.empty() || monster.Def().ParseTagExpression(tag))
            dealt *= engine::Utils::BonusToPercent(bonus->GetDefaultComputedAmount());
}

}
