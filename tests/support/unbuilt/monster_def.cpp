/*
 * Fills a monster definition from its JSON record, sets neutral values for what it does not read,
 * and builds the monster's attack on demand. Attacks and their AttackDef copies are kept in the
 * shared account under the address of their owner, which is how const methods can fill them in on
 * first use.
 */
#include "game/defs/battle/monster_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/ostvars_game_data_set.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT HealthRange::HealthRange(const Json&) { }

UNBUILT void MonsterDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Graphic = SafeRead::Int(record, "graphic_id"_sym);
    BaseAttackID = SafeRead::Int(record, "attack_id"_sym);
    // The last argument is the fallback, so a record without a modifier keeps a factor of 1.
    HealthMultiplier = SafeRead::Double(record, "health_modifier"_sym, 1);
    GoldMultiplier = SafeRead::Double(record, "gold_modifier"_sym, 1);
    SpeedMultiplier = DamageMod = Scale = 1;
    AdditionalHealthMultiplier = AdditionalGoldMultiplier = AdditionalDamageMultiplier = AdditionalSpeedMultiplier = 1;
    StartingHealthPercent = StartingAlpha = 1;
    KillQuestMultiplier = 1;
    AllowStun = CountsForQuests = Passable = BlocksSpawns = true;
    Footprint = {-32, -32, 64, 64};
    DefaultTags = SafeRead::SymbolSet(record, "tags"_sym);
    // Derived from the tags, so it must come after they are read.
    Boss = DefaultTags.Contains("boss"_sym);
    // DefaultHealthRange takes the front element unchecked, so the list must never be empty.
    HealthRanges.assign(1, HealthRange(Json()));
}

UNBUILT Ref<MonsterDef> MonsterDef::Copy() const
{
    return New<MonsterDef>(*this);
}

UNBUILT HealthRange& MonsterDef::DefaultHealthRange()
{
    return HealthRanges.front();
}

UNBUILT const Set<Symbol>& MonsterDef::Tags() const
{
    return DefaultTags;
}

UNBUILT bool MonsterDef::HasTag(Symbol tag) const
{
    return DefaultTags.Contains(tag);
}

// The expression is not looked at; the caller's fallback is the result.
UNBUILT bool MonsterDef::ParseTagExpression(std::string_view, bool fallback)
{
    return fallback;
}

UNBUILT void MonsterDef::StartModifyProperties() { }
UNBUILT void MonsterDef::ProcessProperties() { }

UNBUILT bool MonsterDef::DropCorruptedGemOnDeath() const
{
    return false;
}

UNBUILT const std::vector<Ref<MonsterAttack>>& MonsterDef::AvailableAttacks() const
{
    // The first call creates an empty list for this definition and the block below fills it once;
    // later calls return the same list. With a BaseAttackID of 0 or less it stays empty, so
    // callers must not assume a first attack.
    std::vector<Ref<MonsterAttack>>& attacks = UnbuiltAccount::Instance().MonsterAttacks[this];
    if (attacks.empty() && BaseAttackID > 0) {
        attacks.push_back(New<MonsterAttack>());
        attacks.back()->AttackID = BaseAttackID;
        attacks.back()->Weight = 100;
        attacks.back()->IsBaseAttack = attacks.back()->Enabled = true;
        attacks.back()->JumpFrame = -1;
    }
    return attacks;
}

UNBUILT AttackDef& MonsterAttack::GetAttackDef() const
{
    Ref<AttackDef>& own = UnbuiltAccount::Instance().AttackDefs[this];
    // Copied on first use, so that changes made through the returned reference do not reach the
    // definition in the data set. The AttackID must exist there, as the lookup is used unchecked.
    if (!own)
        own = OstvarsGameDataSet::Instance().GetAttackDefByID(AttackID)->Copy();
    return *own;
}

UNBUILT double MonsterAttack::GetAttackDamage(AttackDef& attack, Hero*) const
{
    // Damage equals the cooldown: an attack with a cooldown of 5 deals 5, so each attack averages
    // 1 per unit of cooldown.
    return attack.CooldownTime();
}

}
