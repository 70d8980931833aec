/*
 * Loads monsters and their attacks from JSON records, makes the copies that battles change, and
 * answers questions about tags and damage. ReadData fills the plain fields and hands the rest to
 * ProcessProperties, which Copy runs again when a member-wise copy won't do. Attacks begin as bare
 * values; AvailableAttacks ties them to an AttackDef at the first request and removes those
 * without one. Tag questions go through two caches, the merged set and the answers to expressions,
 * and TagsChanged drops both.
 */
#include "game/defs/battle/monster_def.h"

#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

void MonsterDef::ReadData(const Json& record)
{
    // ReadAttacks keeps base attacks, so without this a second ReadData would leave the old one
    // beside the new.
    attacks.clear();
    attacksFound = false;
    AnimationFrames.SetAsMonsterDefaults();
    Properties = Json(Json::Dictionary());

    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("graphic_id"_sym, Graphic);
    read("health_modifier"_sym, HealthMultiplier);
    read("gold_modifier"_sym, GoldMultiplier);
    read("damage_modifier"_sym, DamageMod);
    read("speed_modifier"_sym, SpeedMultiplier);
    read("scale"_sym, Scale);
    read("attack_id"_sym, BaseAttackID);
    read("properties"_sym, Properties);
    read("tags"_sym, DefaultTags);
    read("sounds"_sym, Sounds);
    if (record.Has("adventures"_sym)) {
        const std::vector<std::int32_t> ids = SafeRead::ListInt(record, "adventures"_sym);
        Adventures.assign(ids.begin(), ids.end());
    }
    // The base attack has to be in the list before ProcessProperties, since ReadAttacks fills its
    // frames and offsets from Properties.
    if (BaseAttackID > 0) {
        const auto base = New<MonsterAttack>(*this);
        base->AttackID = BaseAttackID;
        base->IsBaseAttack = true;
        attacks.push_back(base);
    }
    // DefaultTags was filled directly, not by AddDynamicTag, so the caches have to be dropped by
    // hand.
    TagsChanged();
    Boss = Boss || DefaultTags.Contains("boss"_sym);
    ProcessProperties();
}

// Dynamic tags stay behind: their sources take them from the original only. ProcessProperties reads most of the rest
// anew, but ordinary monsters of the registry already have what it would read, and they are copied all the time.
Ref<MonsterDef> MonsterDef::Copy() const
{
    const bool hasEffects = !MonsterEffects.empty() || !PreAliveMonsterEffects.empty() || !EffectsOnHit.empty()
        || !EffectsWhenHit.empty() || !EffectsWhenDamaged.empty() || !OtherMonsterEffects.empty();
    // Armor or hits based health comes with a dynamic tag whose source is the original. The short
    // way empties dynamicTags, so such monsters go the long way, where ReadHealth adds the tag
    // with the copy as its source.
    const bool hasUsualHealth
        = HealthRanges.size() == 1 && HealthRanges.front().HealthType == MonsterHealthType::Normal;
    // A Level above 0 also goes the long way, which leaves the copy at Level 0 with a fresh
    // default health range. A random graphic is drawn anew for the copy.
    if (Level == 0 && !hasEffects && hasUsualHealth && !Properties.Has("randomize_graphic_from_rule"_sym)) {
        auto known = std::exchange(answers, {}); // other tags will give other answers
        const auto copy = New<MonsterDef>(*this);
        answers = std::move(known);
        copy->dynamicTags = {};
        // CopyFor leaves the new attacks without an AttackDef, so the search has to be repeated
        // for them.
        copy->attacksFound = false;
        for (Ref<MonsterAttack>& attack : copy->attacks)
            attack = attack->CopyFor(*copy);
        return copy;
    }
    const auto copy = New<MonsterDef>();
    copy->ID = ID;
    copy->Name = Name;
    copy->Graphic = Graphic;
    copy->BaseAttackID = BaseAttackID;
    copy->HealthMultiplier = HealthMultiplier;
    copy->GoldMultiplier = GoldMultiplier;
    copy->Speed = Speed;
    copy->DamageMod = DamageMod;
    copy->Scale = Scale;
    copy->Properties = Properties;
    if (Properties["death_animation"_sym].AsText())
        copy->DeathAnimation = DeathAnimation; // saves a look-up of its text for each new monster
    copy->Boss = Boss;
    copy->PowerBoosts = PowerBoosts;
    copy->IsObjectiveGeneratedMonster = IsObjectiveGeneratedMonster;
    copy->DefaultTags = DefaultTags;
    copy->Sounds = Sounds;
    // ReadAttacks makes the other attacks again from Properties, so just the base one has to be
    // handed over.
    for (const Ref<MonsterAttack>& attack : AvailableAttacks())
        if (attack->IsBaseAttack)
            copy->attacks.push_back(attack->CopyFor(*copy));
    AnimationSequencesDef::CopyFromTo(AnimationFrames, copy->AnimationFrames);
    copy->ProcessProperties(); // may take a hero's graphic with its frames
    // From here on the original's present values win over what ProcessProperties has set. ZOffset,
    // for one, goes back to a default there when sort_offset_y is absent.
    copy->SpeedMultiplier = SpeedMultiplier;
    copy->AllowStun = AllowStun;
    copy->StaticMonster = StaticMonster;
    copy->StaticPosition = StaticPosition;
    copy->ZOffset = ZOffset;
    copy->UnlockHealthBarWhenStatic = UnlockHealthBarWhenStatic;
    copy->ProjectileDetails = ProjectileDetails;
    return copy;
}

const Set<Symbol>& MonsterDef::Tags() const
{
    if (dynamicTags.Count() == 0)
        return DefaultTags;
    if (!tagsKnown) {
        tags = DefaultTags;
        for (const Symbol tag : dynamicTags.Keys())
            tags.Add(tag);
        tagsKnown = true;
    }
    return tags;
}

void MonsterDef::TagsChanged()
{
    tagsKnown = false;
    answers.Clear();
}

bool MonsterDef::ParseTagExpression(std::string_view expression, bool fallback) const
{
    // The same expression may get another answer with the other fallback, so the two have separate
    // keys, such as boss and boss?.
    const std::string question = base::Concat(expression, fallback ? "?" : "");
    if (const bool* known = answers.Find(question))
        return *known;
    return answers[question] = TagParser::Parse(expression, Tags(), fallback);
}

bool MonsterDef::AddDynamicTag(Symbol tag, base::Object& source)
{
    // A tag can have several sources. If A and B both give it, the first call returns true and the
    // second false; removing A then returns false, as B still holds it, and removing B returns
    // true.
    const bool there = dynamicTags.HasKey(tag);
    dynamicTags.AddKey(tag, &source);
    if (!there)
        TagsChanged();
    return !there;
}

bool MonsterDef::RemoveDynamicTag(Symbol tag, base::Object& source)
{
    const bool gone = dynamicTags.RemoveKey(tag, &source) && !dynamicTags.HasKey(tag);
    if (gone)
        TagsChanged();
    return gone;
}

bool MonsterDef::DropCorruptedGemOnDeath() const
{
    if (dropsCorruptedGem)
        return true;
    const SpecialEventHandler* event = UserData::Instance().SpecialEvents().GetActiveEmergenceEvent();
    const Symbol tag = event && event->EventGem ? event->EventGem->MonsterDropTag : Symbol();
    return !tag.IsEmpty() && HasTag(tag);
}

const base::SlabVector<Ref<MonsterAttack>>& MonsterDef::AvailableAttacks() const
{
    // FindAttackDef is more than a test here: it also fills in the attacks that stay, so
    // GetAttackDef() can be called on what is returned.
    if (!attacksFound) {
        std::erase_if(attacks, [](const Ref<MonsterAttack>& attack) { return !attack->FindAttackDef(); });
        attacksFound = true;
    }
    return attacks;
}

void MonsterAttack::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("attack_id"_sym, AttackID);
    read("sequence"_sym, Sequence);
    read("weight"_sym, Weight);
    read("allow_in_melee"_sym, AllowInMelee);
    Enabled = SafeRead::Bool(record, "enabled"_sym, Enabled);
    read("shoot_frame"_sym, ShootFrame);
    read("extra_damage_frames"_sym, ExtraDamageFrames);
    const auto readCut = [&record](Symbol key, std::int32_t& field) {
        if (record.Has(key))
            field = static_cast<std::int32_t>(SafeRead::Quad(record, key));
    };
    // Two keys feed one field and the later read wins, so shoot_offset_x beats projectile_x, as
    // damage_frame beats attack_frame.
    readCut("projectile_x"_sym, ShootOffsetX);
    read("shoot_offset_x"_sym, ShootOffsetX);
    readCut("projectile_y"_sym, ShootOffsetY);
    read("shoot_offset_y"_sym, ShootOffsetY);
    read("attack_frame"_sym, DamageFrame);
    read("damage_frame"_sym, DamageFrame);
    read("jump_frame"_sym, JumpFrame);
    read("jump_distance"_sym, JumpDistance);
    read("jump_time"_sym, JumpTime);
    read("info_data"_sym, InfoData);
}

Ref<MonsterAttack> MonsterAttack::CopyFor(MonsterDef& other) const
{
    const auto copy = New<MonsterAttack>(*this);
    // With the old owner, GetAttackDamage would go on using the multipliers of the monster that
    // was copied.
    copy->owner = &other;
    copy->attack = nullptr;
    return copy;
}

bool MonsterAttack::FindAttackDef()
{
    const AttackDef* def = OstvarsGameDataSet::Instance().GetAttackDefByID(AttackID);
    if (!def)
        return false;
    // The writes below must not reach the definition in the data set, hence the copy.
    attack = def->Copy();
    AttackAnimationInfo* const info = attack->OwnAnimationInfo();
    if (!info)
        return true;
    AttackFrameSequence& frames = *info->AttackFrameSequences.front();
    // These replace the definition's values even if no record named them. Just ExtraDamageFrames
    // leaves the definition's own when empty.
    frames.ShootOffsetX = ShootOffsetX;
    frames.ShootOffsetY = ShootOffsetY;
    frames.SequenceName = Sequence;
    frames.DamageFrame = DamageFrame;
    frames.ShootFrame = ShootFrame;
    frames.JumpFrame = JumpFrame;
    frames.JumpDistance = JumpDistance;
    frames.JumpTime = JumpTime;
    if (!ExtraDamageFrames.empty())
        frames.ExtraDamageFrames = ExtraDamageFrames;
    if (!InfoData.IsNothing())
        info->ReadData(InfoData);
    return true;
}

double MonsterAttack::GetAttackDamage(AttackDef& made, Hero* target) const
{
    // Damage per second times cooldown: multipliers of 1 and 1.5, 10 DPS, a cooldown of 2 and a
    // modifier of 1 make 30.
    double damage = owner->AdditionalDamageMultiplier * owner->DamageMod * owner->AttackDPS
        * static_cast<double>(made.BaseCooldownTime) * static_cast<double>(made.DamageModifier);
    if (!target || !made.AnimationInfo())
        return damage;
    // A share of current health replaces the product and is at least 1; a share of full health can
    // just raise the result. For a hero with 200 of 1000 health, 25 percent of current gives 50,
    // and a minimum of 10 percent lifts that to 100.
    const Json& data = made.AnimationInfo()->AllData;
    if (data.Has("current_health_damage_percent"_sym))
        damage = std::max(1., SafeRead::Double(data, "current_health_damage_percent"_sym) / 100 * target->Health());
    if (data.Has("min_damage_percent"_sym))
        damage = std::max(damage, SafeRead::Double(data, "min_damage_percent"_sym) / 100 * target->MaxHealth());
    return damage;
}

}
