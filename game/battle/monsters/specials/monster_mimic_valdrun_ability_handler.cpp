/*
 * Disguises the monster as one of the player's heroes. Activate first fills the lookup tables from
 * the details, because the choice of hero and the making of the attack both read them. It then
 * picks a hero, puts his graphic and frames on the monster, and gives it either a listed
 * replacement attack or one built from the hero's base attack. FiredProjectile mirrors the
 * monster's shots, and Deactivate puts back its own look, name and attacks.
 */
#include "game/battle/monsters/specials/monster_mimic_valdrun_ability_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/hud/monster_health_bar.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/projectiles/target_effect_projectiles.h"

namespace game
{

void MonsterMimicValdrunAbilityHandler::ReadTables(const Json& details)
{
    // The tables are cleared before filling, so a second activation keeps nothing from earlier
    // details.
    copiedProperties.Clear();
    for (const Symbol key :
        {"target_offset_x"_sym, "damage_frame"_sym, "projectile_graphic_id"_sym, "shoot_frame"_sym, "projectile"_sym,
            "projectile_count"_sym, "projectile_delay"_sym, "shoot_offset_y"_sym, "shoot_offset_x"_sym, "sequences"_sym,
            "animation_sequence_name"_sym, "hit_frames"_sym, "projectile_details"_sym})
        copiedProperties.Add(key);
    // The details can only add to the built-in keys, not take any away.
    for (const Symbol key : SafeRead::ListSymbol(details, "whitelist_properties"_sym))
        copiedProperties.Add(key);

    // The built-in pairs go in first, so an entry in the details with the same name overrides
    // them. Values that are not text are skipped.
    replacementProjectiles.Clear();
    replacementProjectiles["eldritch_blast"] = "ray_of_sickness";
    replacementProjectiles["random_chromatic_orb"] = "monster_chromatic_orb";
    if (const Json::Dictionary* const own = details["replacement_projectiles"_sym].AsDictionary())
        for (const auto& [from, to] : *own)
            if (to.AsText())
                replacementProjectiles[std::string(from.Text())] = std::string(*to.AsText());

    replacementAttacks.Clear();
    if (details.Has("replacement_attacks"_sym))
        replacementAttacks = SafeRead::DictIntInt(details, "replacement_attacks"_sym);
    // These pairs are written after the details and win over them: a details entry of 40 to 7
    // still ends as 40 to 21.
    for (const auto& [hero, attack] : {std::pair(39, -1), {40, 21}, {51, -1}, {29, -1}, {41, 21}})
        replacementAttacks[hero] = attack;
}

void MonsterMimicValdrunAbilityHandler::Activate(const Json& details)
{
    ReadTables(details);
    const std::int32_t graphic = ChooseMimic(
        SafeRead::Int(details, "copy_target_id"_sym, -1), SafeRead::Bool(details, "can_target_dead_heroes"_sym));
    if (!mimic)
        return;
    Wear(graphic, mimic->AnimationFrames);
    // The old override goes first, so that an unknown base attack or replacement ID leaves the
    // monster its own attacks under the new look.
    source->SetOverrideAttack(nullptr);
    const AttackDef* const heroAttack = OstvarsGameDataSet::Instance().GetAttackDefByID(mimic->BaseAttackID);
    if (!heroAttack)
        return;
    // A replacement takes precedence over an attack built from the hero's data; hero 40, for
    // instance, brings attack 21.
    if (const std::int32_t* const other = replacementAttacks.Find(mimic->ID)) {
        if (const AttackDef* const known = OstvarsGameDataSet::Instance().GetAttackDefByID(*other))
            source->SetOverrideAttack(known->Copy()); // else it keeps its own attacks
    } else
        source->SetOverrideAttack(MakeAttack(*heroAttack));
    source->ReevaluateAttacks();
    if (MonsterHealthBar* const bar = source->HealthBar())
        bar->SetName(mimic->Name());
}

// The first hero by seat who sits on the bench, else the first hero of all.
HeroDef* MonsterMimicValdrunAbilityHandler::BenchedHero() const
{
    HeroDef* first = nullptr;
    const UserInstanceHeroHandler& heroes = controller->GameInstance().HeroHandler();
    // The lowest seat wins in whatever order the heroes are listed: seats 7, 3 and 5 give 3. A
    // benched hero is passed over when his seat currently belongs to another.
    for (const Hero* const hero : heroes.HeroesAvailableOrInInstance())
        if (hero->Benched() && heroes.GetHeroInSeat(hero->Def().SeatID) == hero
            && (!first || hero->Def().SeatID < first->SeatID))
            first = &hero->Def();
    return first ? first : OstvarsGameDataSet::Instance().GetHeroDefByID(1);
}

// Sets mimic and returns the graphic to wear. The wanted hero ends the search at once, but must
// pass the same filter as the others.
std::int32_t MonsterMimicValdrunAbilityHandler::ChooseMimic(std::int32_t wantedID, bool deadToo)
{
    std::vector<const Hero*> heroes, rangedHeroes;
    const AttackTargetsHandler& targets = source->CurrentAttackTargets();
    for (const FormationSlot* const slot : controller->GetFormation().Slots()) {
        const Hero* const hero = slot->GetHero();
        // Besides empty slots, escorts, the dead and heroes marked −1, this drops everyone in the
        // column of the monster's current first target.
        if (!hero || hero->IsEscort() || (!hero->Alive() && !deadToo) || replacementAttacks.Get(hero->Def().ID) == -1
            || (targets.FirstTarget() && targets.FirstTarget()->Column() == slot->Column()))
            continue;
        heroes.push_back(hero);
        if (const AttackDef* const attack = hero->Def().BaseAttack();
            attack && attack->AnimationInfo() && attack->AnimationInfo()->Type == AttackType::RANGED)
            rangedHeroes.push_back(hero);
        if (wantedID == hero->Def().ID) {
            mimic = &hero->Def();
            return hero->GraphicID();
        }
    }
    // One ranged hero among five candidates is sure to be taken; melee heroes have a chance only
    // when no ranged one was found. If the filter left nobody, the bench decides, without that
    // filter.
    if (heroes.empty())
        mimic = BenchedHero();
    else
        mimic = &engine::Utils::GetRandomElement(rangedHeroes.empty() ? heroes : rangedHeroes)->Def();
    return mimic ? mimic->Graphic : 0;
}

// Serves both to put the disguise on and to take it off. The pose is set last, when the new
// graphic and frames are in place.
void MonsterMimicValdrunAbilityHandler::Wear(std::int32_t graphicID, const AnimationSequencesDef& sequences) const
{
    source->MonsterGraphic().LoadFromGraphicID(graphicID);
    AnimationSequencesDef::CopyFromTo(sequences, source->AnimationFrames());
    source->SetAnimation("walk"_sym);
}

// Writes a record in the form that AttackDef::ReadData parses, rather than setting fields. Without
// animation info the attack is melee, and its animation holds only the type.
Ref<AttackDef> MonsterMimicValdrunAbilityHandler::MakeAttack(const AttackDef& heroAttack) const
{
    const AttackAnimationInfo* const info = heroAttack.AnimationInfo();
    const std::string kind = info && info->Type == AttackType::RANGED ? "ranged" : "melee";
    Json animation;
    animation.Set("type"_sym, kind + "_attack");
    if (const Json::Dictionary* const data
        = info ? info->AttackFrameSequences.front()->AllData.AsDictionary() : nullptr)
        for (const auto& [key, value] : *data) {
            const Symbol name = key.AsSymbol();
            if (!copiedProperties.Contains(name))
                continue;
            // Some keys change on the way: "eldritch_blast" becomes "ray_of_sickness", graphic IDs
            // of 1 or less are left out, and a target offset of 40 becomes −40. Other whitelisted
            // values are copied as they are.
            if (name == "projectile"_sym) {
                const std::string projectile = value.To<std::string>("");
                const std::string* const other = replacementProjectiles.Find(projectile);
                animation.Set(name, other ? *other : projectile);
            } else if (name == "projectile_graphic_id"_sym) {
                if (value.To(0) > 1)
                    animation.Set(name, value);
            } else if (name == "target_offset_x"_sym)
                animation.Set(name, -value.To(0));
            else
                animation.Set(name, value);
        }
    // Only the name, the kind and the animation come from the hero. Target, number of targets and
    // cooldown are the same whomever the monster imitates.
    Json record;
    record.Set("id"_sym, 1);
    record.Set("name"_sym, heroAttack.Name);
    record.Set("target"_sym, "front");
    record.Set("num_targets"_sym, 1);
    record.Set("cooldown"_sym, 4);
    record.Set("tags"_sym, Json::List{kind});
    record.Set("damage_types"_sym, Json::List{kind});
    record.Set("animations"_sym, Json::List{animation});
    const auto made = New<AttackDef>();
    made->ReadData(record);
    return made;
}

void MonsterMimicValdrunAbilityHandler::FiredProjectile(Projectile& projectile)
{
    projectile.SetFlipImpactGraphic(true);
    // The cast yields null for other kinds of projectile, which only get the mirrored impact.
    if (auto* const flipped = dynamic_cast<TargetEffectProjectile*>(&projectile))
        flipped->FlipSide();
}

void MonsterMimicValdrunAbilityHandler::Deactivate()
{
    mimic = nullptr;
    // The look comes from the game data, since Wear has overwritten the frames held by the monster
    // itself.
    if (const MonsterDef* const own = OstvarsGameDataSet::Instance().GetMonsterDefByID(source->Def().ID)) {
        Wear(own->Graphic, own->AnimationFrames);
        if (MonsterHealthBar* const bar = source->HealthBar())
            bar->SetName(own->Name);
    }
    source->SetOverrideAttack(nullptr);
}

}
