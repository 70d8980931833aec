/*
 * Fires a beam at a random living hero at fixed intervals. The looping timer calls FireBeam, which
 * picks a slot and sends a projectile from Origin; when it arrives, Strike gives the hero an
 * effect drawn by ChooseEffect and then damage scaled from that of the area's monsters. Init must
 * have run first, as the timer starts only with a usable attack and a positive interval.
 */
#include "game/effects/generic/zapper_overload_handler.h"

#include "base/log.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/demon_zapper_companion_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/game_rules.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

using engine::Utils::GetRandom;

namespace
{

constexpr std::int32_t zapperMonster = 1196, beamSound = 57;

}

void ZapperOverloadHandler::Init(EffectKey& key)
{
    const Json& data = key.Data();
    damageMod = SafeRead::Float(data, "damage_mod"_sym);
    every = SafeRead::Float(data, "every"_sym);
    attack = OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(data, "attack_id"_sym));
    // Only logged: AddEffect repeats this test and starts no timer, which is why FireBeam can use
    // attack and its AnimationInfo without checking.
    if (!attack || !attack->AnimationInfo())
        base::Log::Error("zapper_overload: its attack is missing");
    effects.clear();
    // Entries that give no definition are left out, so the last effect means the last one that
    // could be read.
    for (const Json& one : data["additional_effects"_sym].Items())
        if (const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(one))
            effects.push_back(def);
}

// The timer has no play condition: it runs on while the party changes the area or is paused.
void ZapperOverloadHandler::AddEffect()
{
    listen(campaignEvents->AreaChanged, Bind<&ZapperOverloadHandler::AreaChanged>(this));
    if (every > 0 && attack && attack->AnimationInfo())
        timer.Start(every, Bind<&ZapperOverloadHandler::FireBeam>(this), engine::Repeat::Loop);
}

// --- The beam

void ZapperOverloadHandler::FireBeam()
{
    if (gameInstance->InOfflineMode())
        return;
    std::vector<FormationSlot*> possible;
    // Empty slots, escorts and dead heroes can't be chosen; with nobody left this shot is dropped
    // and the timer goes on.
    for (FormationSlot* const slot : formation->Slots())
        if (const Hero* const hero = slot->GetHero(); hero && !hero->IsEscort() && hero->Alive())
            possible.push_back(slot);
    if (possible.empty())
        return;
    FormationSlot& struck = **GetRandom(possible);
    if (gameInstance->IsForgroundInstance())
        engine::SoundPlayer::Instance().PlaySound(beamSound);
    const AttackAnimationInfo& info = *attack->AnimationInfo();
    const Vector2 offset = {static_cast<float>(info.ShootOffsetX()), static_cast<float>(info.ShootOffsetY())};
    // The beam aims at the figure of the slot, not at the hero himself, and leaves the effect and
    // the damage to Strike on arrival.
    ProjectileManager::Instance().FireProjectile(*controller, info.ProjectileName(), Origin() + offset,
        controller->GameScreen().CharacterLayer(), *New<CharacterTarget>(struck.HeroGraphic()),
        {.Source = activeCampaign,
            .Details = info.AllData["projectile_details"_sym],
            .DamageCallback = Bind(this, [this](Target& hit, float, Projectile& beam) { Strike(hit, beam); })});
}

// The companion, else a zapper among the monsters, else somewhere beyond the screen.
Vector2 ZapperOverloadHandler::Origin() const
{
    const FormationCharacter* zapper = nullptr;
    for (const EffectKey* const key : controller->GetArea().EffectKeys().GetEffectsByKey(
             "demon_zapper_companion"_sym, ParentMode::DontIncludeParents))
        if (const auto* const companion = key->GetActiveEffectKeyHandler<DemonZapperCompanionHandler>())
            zapper = companion->DemonZapper();
    if (zapper)
        return zapper->Position();
    for (const Ref<Monster>& monster : controller->GetArea().ActiveMonsters())
        if (!monster->Transitioning() && monster->Def().ID == zapperMonster)
            return monster->Position();
    const Rect field = controller->PlayAreaRect().PlayArea();
    // 50 beyond the right edge, so the beam comes in from outside the field.
    return {field.Right() + 50, field.Bottom()};
}

void ZapperOverloadHandler::Strike(Target& hit, Projectile& beam)
{
    AreaLevel* const level = controller->GetArea().GetAreaLevel();
    const GameRules* const rules = controller->CurrentRules();
    const auto* const target = dynamic_cast<CharacterTarget*>(&hit);
    FormationCharacter* const figure = target ? target->GetCharacter() : nullptr;
    // Looked up on arrival, so whoever stands in the figure's slot now is struck, even if another
    // hero stood there when the beam was fired.
    Hero* const hero = figure && figure->ParentSlot() ? figure->ParentSlot()->GetHero() : nullptr;
    // The beam takes time to fly, and meanwhile the effect may have ended, the level gone or the
    // slot been emptied.
    if (!Active() || !level || !rules || !hero)
        return;
    // The effect begins before the damage, so it is already under way when the hit lands.
    Begin(ChooseEffect(), *hero, {.Source = activeCampaign});
    // At a monster DPS of 100 and a damage_mod of 0.5 the hit is 100 * 5 * 0.5 = 250.
    const double damage = level->ComputeMonsterAttackDPS(
                              nullptr, rules->MonsterLevelOffsets.Damage, rules->MonsterLevelOffsets.LevelMultiplier)
        * 5 * damageMod;
    hit.Damage(damage, 1, activeCampaign, &beam, true);
}

// Draws an effect. The last of the list comes only once in each area, unless there is no other.
EffectDef* ZapperOverloadHandler::ChooseEffect()
{
    const auto count = static_cast<std::int32_t>(effects.size());
    if (count == 0)
        return nullptr;
    // The upper bound is exclusive. With 3 effects this draws 0 to 2, and once 2 has come up, 0 or
    // 1; with a single effect max keeps the range from being empty, so that one is drawn each
    // time.
    const std::int32_t chosen = GetRandom(0, std::max(1, choseLastEffect ? count - 1 : count));
    choseLastEffect |= chosen + 1 == count;
    return effects[static_cast<std::size_t>(chosen)];
}

}
