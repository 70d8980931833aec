/*
 * Writes the texts of two debug reports, one about the formation and its slots, the other about
 * the active monsters. Each slot or monster becomes one line: its values go through Written to
 * become text, and Fill puts them into a pattern with numbered places. Joined then sets the lines
 * below each other, and also makes the short lists inside a monster's line.
 */
#include "base/number.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/features/debug_report_dialog.h"

namespace game
{

namespace
{

// Without this overload a bool would go to the template below. The longest word has five
// characters, which is why the places for bools are five wide.
std::string Written(bool value)
{
    return value ? "True" : "False";
}

std::string Written(const std::string& value)
{
    return value;
}

template <class T>
std::string Written(const T& value)
{
    return base::Concat(value);
}

// Replaces "{2,5}" by the third value, filled up to five characters on the left.
template <class... T>
std::string Fill(std::string_view pattern, const T&... values)
{
    // All values become text first, so the pattern can use them in any order: the monsters'
    // pattern has {5,1} after {7,5}.
    const std::string texts[] = {Written(values)...};
    std::string filled;
    while (!pattern.empty()) {
        // When no '{' is left, find gives npos and min turns it into the pattern's length: the
        // rest is copied and the loop ends.
        const std::size_t open = std::min(pattern.find('{'), pattern.size());
        filled += pattern.substr(0, open);
        pattern.remove_prefix(open);
        if (pattern.empty())
            break;
        // In "{9}  range:{10,5}" the next comma belongs to a later place. Min then makes comma
        // equal to close, which means that no width is given. Each '{' in a pattern needs its '}'.
        const std::size_t close = pattern.find('}'), comma = std::min(pattern.find(','), close);
        const auto number = [&](std::size_t from, std::size_t to) {
            return base::ParseInteger(pattern.substr(from, to - from)).value_or(0);
        };
        // Counted from 0 and not checked, so a pattern may only name values that are passed.
        const std::string& text = texts[std::size_t(number(1, comma))];
        const auto width = comma < close ? std::size_t(number(comma + 1, close)) : 0;
        // "True" at width 5 gets one space in front. A text longer than its width is kept whole:
        // min holds the subtraction at 0, where an unsigned one would wrap around.
        filled += std::string(width - std::min(width, text.size()), ' ') + text;
        pattern.remove_prefix(close + 1);
    }
    return filled;
}

template <class List, class Describe>
std::string Joined(const List& list, std::string_view between, Describe describe)
{
    std::vector<std::string> parts;
    // The lists hold pointers, and describe gets what they point to, so no entry may be null.
    for (const auto& one : list)
        parts.push_back(describe(*one));
    return base::Join(parts, between);
}

std::string DescribeSlot(FormationSlot& slot, const Monster* front)
{
    // The front monster has reached a slot whose x is greater than the monster's x less the slot
    // size and this. If the slot size were 40 and the monster stood at 500, that would be any slot
    // beyond 440. Without a front monster the answer is False.
    constexpr float reach = 20;
    const Hero* const hero = slot.GetHero();
    return Fill("Slot {0,2} (C:{1,2}): Hero {2,3}   Locked:{3,5}   HaveAttackingMonstersReached:{4,5}   "
                "frontMonsterReached:{5,5}   ContainsTargetableHero:{6,5}   attackingCount:{7,3}   rangedCount:{8,3}",
        slot.SlotID(), slot.Column(), hero ? Written(hero->Def().ID) : "N/A", slot.Locked(),
        slot.HaveAttackingMonstersReached(),
        front && slot.SlotBasePosition().x > front->X() - FormationSlot::SlotSize - reach,
        slot.ContainsTargetableHero(), slot.NumAttackingMonstersReached(), slot.NumRangedAttackingMonsters());
}

std::string DescribeMonster(Monster& monster)
{
    // Indexed by the number of the monster's state, so the order must be that of the enumeration.
    constexpr std::string_view states[] = {"Alive", "Dying", "Killed"};
    const auto& attacks = monster.Def().AvailableAttacks();
    const Symbol animation = monster.CurrentAnimationName();
    std::string current;
    if (const AttackDef* const attack = monster.CurrentAttack()) {
        // Whether the attack is enabled is kept in the monster's own list, not in the attack's
        // definition, so it is looked up by id. An attack that isn't in the list shows "N/A"; with
        // no current attack the text stays empty.
        const auto own = std::ranges::find(attacks, attack->ID, [](const auto& each) { return each->AttackID; });
        current = base::Concat(attack->ID, " (", own == attacks.end() ? "N/A" : Written((*own)->Enabled), "  ",
            monster.AttackCooldownTimer(), "/", monster.AttackCooldownTime(), ")");
    }
    // "N/A" unless the definition names a monster whose death this one waits for. Then it counts
    // as waiting for as long as it can't be attacked.
    const std::string waits = monster.Def().WaitForMonsterDeath.IsNothing() ? "N/A" : Written(!monster.Attackable());
    const std::string targets = Joined(monster.CurrentAttackTargets().Targets(), ",", [](const FormationSlot& slot) {
        return base::Concat(slot.SlotID(), "[", slot.SlotBasePosition().x, ",", slot.SlotBasePosition().y, "]");
    });
    // The places 0 to 29 follow the order of the arguments, so a value put in between shifts the
    // numbers of all later ones. Paused is cast to an integer to show as 0 or 1 in its narrow
    // place. Attacking is judged by the animation's name alone.
    return Fill("Monster {0,15}({1,4}) active(p):{2,5}({3,2})  static:{4,5}  {6,5}/{7,5}[{5,1}]  alive:{8,5}  "
                "targets:{9}  range:{10,5}  minRanged:{11,5}  ind:{12,5}  speed:{13,5}  anim:{14,10}  MPC:{15,5}  "
                "attacking:{16,5}  attackable:{17,5}  pb:{18,5}  attack:{19,3}  attackAct:{20,5}  "
                "currentAttack:{21,5}  waiting:{22,5}    at:({23,5},{24,5})  transitioning:{25,5}   "
                "stun:({26},{27},{28})    queued:{29}",
        monster.Def().Name, monster.Def().ID, monster.Active(), std::int32_t(monster.Paused()),
        monster.IsStaticMonster(), monster.CurrentHealthRangeIndex(), monster.Health().ToString(),
        monster.MaxHealth().ToString(), std::string(states[std::size_t(monster.State())]), targets,
        monster.IsInRangeOfAttackTarget(), monster.AtMinRangedDistance(), monster.Indestructable(),
        monster.GetCurrentSpeed(), std::string(animation.Text()), monster.MovePathComplete(),
        animation == "attack"_sym || animation == "shoot"_sym, monster.Attackable(), monster.IsPowerBoosting(),
        Joined(attacks, ",", [](const MonsterAttack& attack) { return Written(attack.AttackID); }),
        Joined(attacks, ",", [](const MonsterAttack& attack) { return Written(attack.Enabled); }), current, waits,
        monster.X(), monster.Y(), monster.Transitioning(), monster.Stunned(), monster.StunTimeLeft(),
        monster.StunStacks(), monster.GetQueuedDamageDebug());
}

}

std::string DescribeFormation(OstvarsGameController& controller)
{
    Formation& formation = controller.GetFormation();
    const Monster* const front = controller.GetArea().GetFrontMonster(
        {.IncludePushBackMonsters = true, .CheckQueuedDamage = true, .IncludeAttacklessMonsters = true});
    // Empty if no column can be targeted, which is written as "N/A".
    const std::optional<std::int32_t> column = formation.GetFrontmostTargetableColumn();
    // The heading is there even if no slot follows, so this report is never empty.
    return Fill("Formation: AllWiped:{0,5}   CanDropMoreOstvars:{1,5}   AttackingMonstersReached:{2,5}   "
                "frontmostColumn:{3,3}   numAttackingMonstersReached:{4,3}   numRangedAttackingMonsters:{5,3}\n\n",
               formation.AllWiped(), formation.CanDropMoreOstvars(), formation.AttackingMonstersReached(),
               column ? Written(*column) : "N/A", formation.NumAttackingMonstersReached(),
               formation.NumRangedAttackingMonsters())
        + Joined(formation.Slots(), "\n", [&](FormationSlot& slot) { return DescribeSlot(slot, front); });
}

std::string DescribeMonsters(OstvarsGameController& controller)
{
    return Joined(controller.GetArea().ActiveMonsters(), "\n", DescribeMonster);
}

}
