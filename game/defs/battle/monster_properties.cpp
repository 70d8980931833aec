/*
 * Turns the JSON in Properties into the typed fields of a monster. ProcessProperties is the way
 * in: it calls one reader per subject, from health to attacks, and reads what is left itself. It
 * runs at loading, for some copies and after AddProperties, so the readers meet fields that are
 * already filled; they rebuild lists instead of adding to them, and many plain fields keep their
 * value when a key is absent. Two results reach past the JSON: the kind of health sets dynamic
 * tags, and a random graphic depends on the heroes the user owns.
 */
#include "engine/core/util/utils_random.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/additional_monster_effects.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_def.h"
#include "game/rules/byarea/allowed_heroes_info.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

// "key": true, or for how many seconds.
void ReadWithTimer(const Json& properties, Symbol key, bool& field, std::optional<double>& seconds)
{
    // An absent key leaves both alone. A bool sets the field and doesn't touch the seconds. A
    // number switches the field on, so 5 means on with 5 seconds, and 0 means on as well.
    if (!properties.Has(key))
        return;
    const bool plain = SafeRead::IsBool(properties, key);
    field = !plain || SafeRead::Bool(properties, key);
    if (!plain)
        seconds = SafeRead::Double(properties, key);
}

void ReadEffectDefs(std::span<const Json> records, std::vector<Ref<EffectDef>>& effects)
{
    // Replaces what was there, so a second run doesn't double the effects. Nulls are dropped, and
    // users of the list needn't test for them.
    effects = EffectDef::GetEffectDefsFromJSONObjectList(records);
    std::erase(effects, nullptr);
}

// A list of them wins over a single one.
void ReadEffectDefs(const Json& properties, Symbol several, Symbol one, std::vector<Ref<EffectDef>>& effects)
{
    // An empty list still counts as a list and leaves no effects. With neither key, the effects
    // stay as they were.
    if (properties[several].AsList())
        ReadEffectDefs(properties[several].Items(), effects);
    else if (properties.Has(one))
        ReadEffectDefs({&properties[one], 1}, effects);
}

std::vector<Hero*> OwnedHeroes(const Json& rule)
{
    std::vector<Hero*> heroes;
    // The heroes are asked for just after the user data has loaded. Before that the result is
    // empty, and RandomizeGraphic keeps the graphic.
    if (!UserData::Instance().Loaded())
        return heroes;
    // A hero has to pass all the conditions. If there are none, all_of is true and owning the hero
    // is enough.
    const auto allowed = GameRules::GetAllowInfo(rule, AllowedHeroesFlag::Allow);
    for (Hero* hero : UserData::Instance().HeroHandler().Heroes())
        if (hero->Owned && std::ranges::all_of(allowed, [&](const auto& info) { return info->IsHeroAvailable(*hero); }))
            heroes.push_back(hero);
    return heroes;
}

}

HealthRange::HealthRange(const Json& record)
{
    // An absent or unlisted word falls through to Normal or Default.
    const Symbol type = SafeRead::GetSymbol(record, "type"_sym), bar = SafeRead::GetSymbol(record, "bar"_sym);
    HealthType = type == "hits_based"_sym ? MonsterHealthType::HitsBased
        : type == "armor_based"_sym       ? MonsterHealthType::ArmorBased
        : type == "favor"_sym             ? MonsterHealthType::Favor
                                          : MonsterHealthType::Normal;
    Bar = bar == "normal"_sym ? HealthRangeBar::Normal
        : bar == "favor"_sym  ? HealthRangeBar::Favor
                              : HealthRangeBar::Default;
    // MaxHealth is still unset here, unlike after the default constructor. Without an amount it
    // stays so until SetAreaHealth fills it.
    const FieldReader read(record);
    read("amount"_sym, MaxHealth);
    read("armor_chunks"_sym, ArmorChunks);
    read("dont_override"_sym, DontOverrideMaxHealth);
}

void MonsterDef::ProcessProperties()
{
    const FieldReader read(Properties);
    read("override_name"_sym, Name);
    ReadHealth();
    ReadVulnerability();
    ReadEffects();
    ReadDeath();
    ReadMovement();
    ReadLooks();
    ReadAttacks();

    read("power_boosts"_sym, PowerBoosts);
    read("blocks_spawns"_sym, BlocksSpawns);
    read("gold_multiplier"_sym, AdditionalGoldMultiplier);
    read("goober_count_max"_sym, GooberCountMax);
    read("counts_for_quests"_sym, CountsForQuests);
    read("kill_quest_multiplier"_sym, KillQuestMultiplier);
    read("wait_for_monster_death"_sym, WaitForMonsterDeath);
    read("wait_for_monster_spawn"_sym, WaitForMonsterSpawn);
    read("special_spawn"_sym, SpecialSpawn);
    read("special_ability"_sym, SpecialAbility);
    read("spawn_attached_monsters"_sym, SpawnAttachedMonsters);
    dropsCorruptedGem = SafeRead::Bool(Properties, "drop_gem_on_death"_sym);
}

void MonsterDef::AddProperties(const Json& added)
{
    // Merges top-level keys and goes no deeper: adding attacks [B] to a monster with a scale and
    // attacks [A] leaves the scale and replaces the list with [B]. A value that isn't a dictionary
    // adds nothing, but the properties are still processed.
    if (const Json::Dictionary* const fields = added.AsDictionary())
        for (const auto& [key, value] : *fields)
            Properties.Set(key.AsSymbol(), value);
    ProcessProperties();
}

void MonsterDef::ReadHealth()
{
    const FieldReader read(Properties);
    read("override_health"_sym, OverrideHealth);
    read("health_multiplier"_sym, AdditionalHealthMultiplier);
    // A floor for the multiplier: with a HealthMultiplier of 2, a least of 3 sets the override to
    // 3, and a least of 1.5 sets nothing. The explicit override is read afterwards and wins.
    const double least = SafeRead::Double(Properties, "override_min_health_multiplier"_sym);
    if (least > HealthMultiplier)
        OverrideHealthMultiplier = least;
    read("override_health_multiplier"_sym, OverrideHealthMultiplier);
    if (Properties.Has("starting_health_percent"_sym))
        StartingHealthPercent = SafeRead::Double(Properties, "starting_health_percent"_sym) / 100;

    // Keeps the amount that the default range has, perhaps from SetAreaHealth, because the list is
    // about to be rebuilt. The kind is found again by readKind.
    HealthRange usual = DefaultHealthRange();
    usual.HealthType = MonsterHealthType::Normal;
    // Takes back the monster's own tag before looking at the key, so a property switched off later
    // leaves no tag behind. The same tag from another source stays, as just *this is removed.
    const auto readKind = [&](Symbol key, Symbol tag, MonsterHealthType type) {
        RemoveDynamicTag(tag, *this);
        if (!SafeRead::Bool(Properties, key))
            return;
        usual.HealthType = type;
        AddDynamicTag(tag, *this);
    };
    // With both keys true the monster gets both tags, but the type is HitsBased, which is set
    // later.
    readKind("armor_based_damage"_sym, "armor_based"_sym, MonsterHealthType::ArmorBased);
    readKind("hits_based_damage"_sym, "hits_based"_sym, MonsterHealthType::HitsBased);

    HealthRanges.assign(1, usual);
    DefaultHealthRangeIndex = 0;
    const bool withoutUsual = SafeRead::Bool(Properties, "remove_default_healthbar"_sym);
    // Records go to the very front, so A and B end up as B, A, usual, and the index follows the
    // usual range from 0 to 2.
    for (const Json& record : SafeRead::ListObject(Properties, "first_health_ranges"_sym)) {
        HealthRanges.insert(HealthRanges.begin(), HealthRange(record));
        ++DefaultHealthRangeIndex;
    }
    // The usual range is still the last one here, so pop_back takes it and the index moves to its
    // neighbour: A, usual with index 1 becomes A with index 0. The size test keeps at least one
    // range, which DefaultHealthRange() needs.
    if (withoutUsual && HealthRanges.size() > 1) {
        HealthRanges.pop_back();
        --DefaultHealthRangeIndex;
    }
    const Json::List& last = SafeRead::ListObject(Properties, "last_health_ranges"_sym);
    for (const Json& record : last)
        HealthRanges.emplace_back(record);
    if (withoutUsual && !last.empty())
        HealthRanges.erase(HealthRanges.begin());
    if (Level > 0 && usual.MaxHealth) // a generator adds properties after the area has told the health
        SetAreaHealth(*usual.MaxHealth);
}

void MonsterDef::SetAreaHealth(Quad health)
{
    // The default range takes the health even if it has an amount, the others just if they have
    // none. An unset range, a default one of 0 and one of 300 become 1000, 1000 and 300 for an
    // area health of 1000. Addresses are compared, since two ranges may hold equal values.
    for (HealthRange& range : HealthRanges)
        if (range.HealthType != MonsterHealthType::Favor && (!range.MaxHealth || &range == &DefaultHealthRange()))
            range.MaxHealth = health;
}

void MonsterDef::ReadVulnerability()
{
    const FieldReader read(Properties);
    // The word until_attack sets the start flag alone, and other words change nothing. Values that
    // aren't text go to ReadWithTimer, which expects a bool or a number.
    const auto word = Properties["indestructible"_sym].AsText();
    if (word == "until_attack")
        StartIndestructible = true;
    else if (!word)
        ReadWithTimer(Properties, "indestructible"_sym, Indestructible, RemoveIndestructibleTimer);
    ReadWithTimer(Properties, "start_invisible"_sym, StartInvisible, RemoveInvisibleTimer);
    StartTranslucent = SafeRead::Bool(Properties, "start_translucent"_sym);
    read("click_only"_sym, ClickDamageOnly);
    read("start_click_only"_sym, StartClickDamageOnly);
    read("click_immune"_sym, ClickImmune);
    read("only_damage_from"_sym, OnlyDamageFrom);
    read("hit_stuns"_sym, HitStuns);
    read("allow_stun"_sym, AllowStun);
}

void MonsterDef::ReadEffects()
{
    ReadEffectDefs(Properties, "effects_on_hit"_sym, "effect_on_hit"_sym, EffectsOnHit);
    ReadEffectDefs(Properties, "effects_when_hit"_sym, "effect_when_hit"_sym, EffectsWhenHit);
    ReadEffectDefs(Properties, {}, "effect_when_damaged"_sym, EffectsWhenDamaged);
    ReadEffectDefs(Properties, "monster_effects"_sym, {}, MonsterEffects);
    ReadEffectDefs(Properties, "pre_alive_monster_effects"_sym, {}, PreAliveMonsterEffects);
    NoMonsterActiveEffects = SafeRead::Bool(Properties, "no_active_monster_effects"_sym);

    // Cleared first, since the pushes below would otherwise pile up at each run.
    OtherMonsterEffects.clear();
    if (Properties.Has("protects_other_monsters"_sym))
        OtherMonsterEffects.push_back(
            New<MonsterEffectProtection>(SafeRead::DictStrObj(Properties, "protects_other_monsters"_sym)));
    if (Properties.Has("effects_on_other_monsters"_sym))
        OtherMonsterEffects.push_back(New<AllMonsterAdditionalEffects>(
            SafeRead::ListObject(Properties, "effects_on_other_monsters"_sym), false, false));

    const FieldReader read(Properties);
    read("heal_monsters_percent"_sym, HealsAllMonstersPercent);
    read("kills_decrease_favor"_sym, KillsDecreaseFavor);
    read("effects_on_death"_sym, EffectsOnDeath);
    read("effects_on_attack"_sym, EffectsOnAttack);
}

void MonsterDef::ReadDeath()
{
    const FieldReader read(Properties);
    read("die_after_damage_hero"_sym, DieAfterDamageHero);
    read("die_after_damage_hero_immediate"_sym, DieAfterDamageHeroImmediate);
    read("die_after_damage_graphic_id"_sym, DieAfterDamageGraphicID);
    read("die_if_attack_ids"_sym, DieAfterAttackIDs);
    read("dies_at_formation"_sym, DiesAtFormation);
    read("spawns_monster_on_death"_sym, SpawnsOnDeath);
    read("kills_monster_on_death"_sym, KillsOnDeath);

    read("undead_respawn_time"_sym, UndeadRespawnTime);
    read("undead_respawn_chance"_sym, UndeadRespawnChance);
    read("undead_respawn_exceptions"_sym, UndeadRespawnExceptions);
    read("undead_respawn_animation"_sym, UndeadRespawnAnimation);
    read("respawn_count"_sym, RespawnCount);
    read("respawn_increases_every"_sym, RespawnIncreasesEvery);

    if (const auto death = Properties["death_animation"_sym].AsText()) {
        if (*death != DeathAnimation.Text()) // a copy has it already
            read("death_animation"_sym, DeathAnimation);
        static const Json none = Json::Dictionary(); // shared: each copy of a monster comes here
        // A plain word has no details, so those from an earlier record must not stay beside it.
        DeathAnimationDetails = none;
    }
    // Either key may hold a record of details, whose type names the animation: a type of fade
    // makes DeathAnimation fade. It replaces a word read above, and if both keys hold a record,
    // the second wins.
    for (const Symbol key : {"death_animation"_sym, "death_animation_details"_sym})
        if (Properties.Has(key) && !Properties[key].AsText()) {
            read(key, DeathAnimationDetails);
            DeathAnimation = SafeRead::GetSymbol(DeathAnimationDetails, "type"_sym);
        }
    if (!DeathAnimation.IsEmpty())
        read("death_animation_replaces_hit"_sym, DeathAnimationReplacesHit);

    // The property is a word or a bool, so its form is tested before its value. With false,
    // another word or no key, the mode stays as it was.
    const Json& transition = Properties["die_after_area_transition"_sym];
    if (transition.AsText() == "animate_first")
        DieAfterAreaTransition = DeathAreaTransitionMode::AfterTransitionAnimateFirst;
    else if (SafeRead::IsBool(Properties, "die_after_area_transition"_sym) && transition.To(false))
        DieAfterAreaTransition = DeathAreaTransitionMode::AfterTransition;
    KillWhenAreaChanges = SafeRead::Bool(Properties, "kill_when_area_changes"_sym);

    if (Properties.Has("spawn_doodad_on_death"_sym)) {
        const Json& doodad = SafeRead::DictStrObj(Properties, "spawn_doodad_on_death"_sym);
        SpawnDoodadOnDeath = {SafeRead::Int(doodad, "graphic_id"_sym), SafeRead::Int(doodad, "sequence"_sym)};
    }
    if (Properties.Has("special_goober_drop"_sym)) {
        const Json& drop = SafeRead::DictStrObj(Properties, "special_goober_drop"_sym);
        // A drop that names no odds or place gets 100 and gold. CompleteEffect starts as an empty
        // dictionary, so it is one even if the record has no effect.
        SpecialGoober = {.Name = SafeRead::GetString(drop, "name"_sym),
            .GraphicId = SafeRead::Int(drop, "graphic_id"_sym),
            .Odds = SafeRead::Int(drop, "odds"_sym, 100),
            .FlyLocation = SafeRead::GetSymbol(drop, "fly_location"_sym, "gold"_sym),
            .CompleteEffect = Json::Dictionary()};
        const FieldReader readDrop(drop);
        readDrop("effect"_sym, SpecialGoober->CompleteEffect);
    }
}

void MonsterDef::ReadMovement()
{
    const FieldReader read(Properties);
    read("speed_multiplier"_sym, AdditionalSpeedMultiplier);
    read("target_offset_x"_sym, TargetOffset.x);
    read("target_offset_y"_sym, TargetOffset.y);
    read("attack_offset_x"_sym, AttackOffset.x);
    read("attack_offset_y"_sym, AttackOffset.y);
    read("attack_offset_include_scale"_sym, AttackOffsetIncludeScale);
    read("static_attack_offset"_sym, StaticAttackOffset);
    read("ranged_uses_attack_offset"_sym, RangedUsesAttackOffset);
    if (Properties.Has("footprint"_sym))
        Footprint = SafeRead::GetRect(Properties, "footprint"_sym);
    read("passable"_sym, Passable);
    read("passable_by"_sym, PassableBy);
    read("walk_around"_sym, WalkAround);
    read("go_to_target_immediately"_sym, GoToTargetImmediately);
    read("force_spawn_y"_sym, ForceSpawnY);
    read("spawn_offset_x"_sym, SpawnOffsetX);

    // The present value is the default, so a monster made static in code stays static when the key
    // is absent.
    StaticMonster = SafeRead::Bool(Properties, "static"_sym, StaticMonster);
    // One coordinate is enough to set the position; the other is then what SafeRead::Int gives for
    // an absent key.
    if (Properties.Has("static_position_x"_sym) || Properties.Has("static_position_y"_sym))
        StaticPosition = Vector2{float(SafeRead::Int(Properties, "static_position_x"_sym)),
            float(SafeRead::Int(Properties, "static_position_y"_sym))};
    read("is_screen_static"_sym, IsScreenStatic);
    read("become_static_at"_sym, BecomeStaticAt);
    // The key's presence counts here, not its value, and a flag once on stays on.
    MeleeWhileStatic = MeleeWhileStatic || Properties.Has("melee_while_static"_sym);
}

void MonsterDef::ReadLooks()
{
    const FieldReader read(Properties);
    // These three are set at each run, to the default given here if the key is absent, so a value
    // set in code doesn't last.
    StartingAlpha = SafeRead::Float(Properties, "starting_alpha"_sym, 1);
    ReappearTime = SafeRead::Float(Properties, "reappear_time"_sym, 0.25f);
    ZOffset = SafeRead::Float(Properties, "sort_offset_y"_sym);
    read("scale"_sym, Scale);
    read("ignore_scale_limit"_sym, IgnoreScaleLimit);
    read("use_wobble"_sym, UseWobble);
    read("visual_effects"_sym, VisualEffects);
    read("health_bar_bottom_offset_y"_sym, HealthBarBottomOffsetY);
    read("health_bar_offset_x"_sym, HealthBarOffsetX);
    read("health_bar_offset_y"_sym, HealthBarOffsetY);
    read("health_bar_offset_z"_sym, HealthBarOffsetZ);
    read("health_bar_range_y"_sym, HealthBarRangeY);
    UnlockHealthBarWhenStatic = SafeRead::Bool(Properties, "unlock_healthbar_when_static"_sym);
    read("gold_drop_offset_y"_sym, GoldDropOffsetY);

    DefaultOverlays.clear();
    for (const Json& record : SafeRead::ListObject(Properties, "overlays"_sym))
        DefaultOverlays.emplace_back().ReadData(record);
    // Unlike the overlays above, layers stay when their key is absent.
    if (Properties.Has("additional_layers"_sym))
        AdditionalLayers.clear();
    for (const Json& record : SafeRead::ListObject(Properties, "additional_layers"_sym))
        AdditionalLayers.push_back({
            .GraphicID = SafeRead::Int(record, "graphic_id"_sym),
            .XOffset = SafeRead::Float(record, "x_offset"_sym),
            .YOffset = SafeRead::Float(record, "y_offset"_sym),
            .ZOffset = SafeRead::Float(record, "z_offset"_sym),
            .StaticPosition = SafeRead::Bool(record, "static_position"_sym),
            .FlipGraphic = SafeRead::Bool(record, "flip_graphic"_sym),
            .UseScale = SafeRead::Bool(record, "use_Scale"_sym), // spelled so
        });

    if (Properties.Has("sequences"_sym))
        AnimationFrames.ReadData(SafeRead::DictStrObj(Properties, "sequences"_sym));
    if (Properties.Has("alternate_walk_sequence"_sym)) {
        read("alternate_walk_sequence"_sym, AlternateWalkSequence);
        AlternateWalkEvery = SafeRead::Int(Properties, "alternate_walk_every"_sym, 1);
    }
    // Has to come after the sequences are read, as a drawn hero brings its own frames, which must
    // replace them.
    if (Properties["randomize_graphic_from_rule"_sym].AsDictionary())
        RandomizeGraphic(Properties["randomize_graphic_from_rule"_sym]);
}

// Takes the graphic of an owned hero whom the rule allows, or the rule's other graphic, all with equal odds.
void MonsterDef::RandomizeGraphic(const Json& rule)
{
    const std::vector<Hero*> heroes = OwnedHeroes(rule);
    // With no fitting hero the rule's other graphic isn't used either, and the monster keeps its
    // own.
    if (heroes.empty())
        return;
    const std::int32_t other = SafeRead::Int(rule, "include_graphic"_sym, -1);
    const auto count = static_cast<std::int32_t>(heroes.size());
    // The upper bound is exclusive. With 3 heroes and another graphic the call is GetRandom(0, 4):
    // 0 to 2 pick a hero and 3 the other graphic. If that one is 0 or absent, the bound is 3 and
    // drawn can't equal count.
    const std::int32_t drawn = engine::Utils::GetRandom(0, other > 0 ? count + 1 : count);
    if (drawn == count) {
        Graphic = other;
        return;
    }
    const Hero& hero = *heroes[static_cast<std::size_t>(drawn)];
    Graphic = hero.GraphicID();
    AnimationSequencesDef::CopyFromTo(hero.Def().AnimationFrames, AnimationFrames);
}

void MonsterDef::ReadAttacks()
{
    const FieldReader read(Properties);
    read("damage_multiplier"_sym, AdditionalDamageMultiplier);
    read("one_shot_damage"_sym, OneShotDamage);
    // A word is taken as it is, while plain true means hero.
    if (Properties["insta_kill"_sym].AsText())
        read("insta_kill"_sym, InstaKill);
    else if (SafeRead::Bool(Properties, "insta_kill"_sym))
        InstaKill = "hero"_sym;
    InstaWipe = InstaWipe || Properties.Has("insta_wipe"_sym);
    InstaWipeAfterAttack = InstaWipeAfterAttack || Properties.Has("insta_wipe_after_attack"_sym);
    read("attack_at_center"_sym, AttackAtCenter);
    read("wait_for_attack_timer"_sym, WaitForAttackTimer);
    read("allow_ranged_attacks_in_melee"_sym, AllowRangedAttacksInMelee);
    read("cycle_available_attacks"_sym, CycleAvailableAttacks);
    read("projectile_details"_sym, ProjectileDetails);
    // One key fills both offsets, then each can be replaced by its own: a sort offset of 10 and a
    // backmost offset of 4 give 10 for the front and 4 for the back.
    read("attack_sort_offset"_sym, FrontmostOffset);
    read("attack_sort_offset"_sym, BackmostOffset);
    read("attack_frontmost_offset"_sym, FrontmostOffset);
    read("attack_backmost_offset"_sym, BackmostOffset);

    // Everything but the base attack is dropped and made again below. The new attacks have no
    // AttackDef yet, so AvailableAttacks must search once more.
    attacksFound = false;
    std::erase_if(attacks, [](const Ref<MonsterAttack>& attack) { return !attack->IsBaseAttack; });
    // The base attack has no record of its own; its values stand among the monster's properties,
    // and an attack_id there changes its AttackID.
    for (const Ref<MonsterAttack>& base : attacks)
        base->ReadData(Properties);
    for (const Json& record : SafeRead::ListObject(Properties, "attacks"_sym))
        AddAttack(record);
    // Without allow_repeat_attacks an id already in the list is passed over: if 7 is there,
    // records for 7 and 9 add just 9. The base attack and those added by this loop count too.
    const bool mayRepeat = SafeRead::Bool(Properties, "allow_repeat_attacks"_sym);
    for (const Json& record : SafeRead::ListObject(Properties, "more_attacks"_sym)) {
        const std::int32_t id = SafeRead::Int(record, "attack_id"_sym);
        if (mayRepeat || std::ranges::find(attacks, id, &MonsterAttack::AttackID) == attacks.end())
            AddAttack(record);
    }
    // Comes after the base attack's ReadData, so this weight wins over a general one.
    for (const Ref<MonsterAttack>& attack : attacks)
        if (attack->IsBaseAttack)
            read("base_attack_weight"_sym, attack->Weight);
    // Done last, so that it reaches attacks from all the steps above. A base attack removed here
    // doesn't come back at the next run, as this method makes none.
    if (Properties.Has("remove_attack"_sym))
        std::erase_if(
            attacks, [id = SafeRead::Int(Properties, "remove_attack"_sym, -1)](const Ref<MonsterAttack>& attack) {
                return attack->AttackID == id;
            });
}

// Common values of all attacks stand among the monster's own properties.
void MonsterDef::AddAttack(const Json& record)
{
    const auto attack = New<MonsterAttack>(*this);
    // General values first, then the record's, so the record wins: a shoot_frame of 10 in the
    // properties and 15 in the record gives 15.
    attack->ReadData(Properties);
    attack->ReadData(record);
    attacks.push_back(attack);
}

}
