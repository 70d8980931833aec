/*
 * Gives the hero a bonus that grows with a lifetime count of kills, and a blood rage that
 * multiplies it for a time. A counted kill raises the account's statistic, brings the bonuses up
 * to date and at every 50th stack starts a rage. While the rage timer runs, extra effects last and
 * the hero's attacks mark the monsters they target. Reaching certain numbers of stacks unlocks
 * more. The description methods at the end list the steps of the formulas by hand, so a changed
 * step has to be changed there too.
 */
#include "game/effects/heroes/vashkul/vashkul_zealot_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

using base::Concat;
using engine::Utils::FormatBigNumber;

namespace
{

constexpr std::int32_t ownBuffID = 694, partyBuffID = 695, widerAttackID = 696, fasterAttackID = 697, slownessID = 701;
constexpr std::int32_t killsForRage = 50;
// The numbers of stacks that unlock something
constexpr std::int32_t markStuns = 250, attackIsWider = 2500, markSlows = 25000, attackIsFaster = 250000,
                       markIsStronger = 2500000;

EffectDef* Def(std::int32_t id)
{
    return OstvarsGameDataSet::Instance().GetEffectDefByID(id);
}

// 2, 4, 8 … for numbers of two, three, four … digits
std::int32_t DoubledForDigits(std::int32_t number)
{
    std::int32_t result = 1;
    // The division drops one digit a turn: 1234 goes through 123 and 12 to 1, three turns, so 8.
    for (; number >= 10; number /= 10)
        result *= 2;
    return result;
}

}

VashkulZealotHandler::VashkulZealotHandler()
{
    rage.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void VashkulZealotHandler::AddEffect()
{
    using H = VashkulZealotHandler;
    hero = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    if (!hero)
        return;
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::KeyChanged>(this));
    // Lasts outside a rage too; later changes only set its amount, in UpdateBonuses.
    ownBuff = Begin(Def(ownBuffID), *hero, {.Amount = OwnBonus(), .Source = hero});
}

// --- What the stacks are worth

std::int32_t VashkulZealotHandler::Stacks() const
{
    // Read from the account each time, so no copy here can grow stale.
    return static_cast<std::int32_t>(
        StacksDataBinderHandler::GetAccountStat(*gameInstance, "VashkulZealotStacksLifetime"_sym));
}

Quad VashkulZealotHandler::GetZealotStackCount() const
{
    return Stacks();
}

// Also while he is dead: others go on killing for him.
const EffectKey* VashkulZealotHandler::FindOwn(Symbol key) const
{
    return hero ? hero->EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).FirstOrDefault() : nullptr;
}

double VashkulZealotHandler::ExtraRageSeconds() const
{
    Quad seconds;
    // Several keys of this kind add up, unlike those asked for through FindOwn, where the first
    // one counts.
    for (const EffectKey* const key :
        hero->EffectKeys().GetEffectsByKey("blood_rage_timeout_increase"_sym, ParentMode::DontIncludeParents))
        seconds += key->GetDefaultComputedAmount();
    return static_cast<double>(seconds);
}

bool VashkulZealotHandler::HasUnlocked(std::int32_t stacks) const
{
    return Stacks() >= stacks;
}

Quad VashkulZealotHandler::RageFactor() const
{
    // Below 100 stacks it's 2, from 100 on 4, from 1000 on 8, and from 1000000 on it stays at 64.
    return std::max(2, DoubledForDigits(std::min(Stacks(), 1000000)));
}

Quad VashkulZealotHandler::PartyBonus() const
{
    // Dividing by 5 moves the steps to 500, 5000 and so on: 499 / 5 is 99, two digits, giving 100
    // * (2 - 1) = 100, while 500 / 5 has three digits and gives 300. From 500000 stacks on it
    // stays at 3100.
    return Stacks() < 100 ? 2 : 100 * (DoubledForDigits(std::min(Stacks(), 500000) / 5) - 1);
}

Quad VashkulZealotHandler::OwnBonus() const
{
    // With 250 stacks and an amount of 2 this is 500, and during a rage four times that, 2000.
    return GetZealotStackCount() * effectKey->GetDefaultComputedAmount() * (rage.Active() ? RageFactor() : 1);
}

void VashkulZealotHandler::UpdateBonuses()
{
    if (ownBuff)
        ownBuff->BaseEffectKey().SetEffectAmount(OwnBonus());
    effect->FireDescriptionUpdated();
}

void VashkulZealotHandler::KeyChanged(EffectKeyCollection&, EffectKey& key)
{
    // The amount of this handler's own key goes into OwnBonus; the other two bear on the rage that
    // the texts describe.
    if (&key == effectKey || key.Key() == "zealot_blood_rage"_sym || key.Key() == "blood_rage_timeout_increase"_sym)
        UpdateBonuses();
}

// --- Kills

bool VashkulZealotHandler::CountsKillsOf(Hero& killer) const
{
    if (!killer.Slot() || !hero->Slot())
        return false;
    // His own kills count, those of heroes in slots next to his, and with the extra key those of
    // evil heroes anywhere in the formation.
    return &killer == hero || engine::Utils::Contains(killer.Slot()->SlotDef()->Adjacent, hero->SlotID())
        || (FindOwn("all_evil_stack_zealot"_sym) && killer.ParseTagExpression("evil"));
}

void VashkulZealotHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    if (!blow.Hero || !CountsKillsOf(*blow.Hero))
        return;
    StatHandlerInstanced().CountForAccount("VashkulZealotStacksLifetime"_sym);
    campaignEvents->FireNumZealotStacksChanged();
    UpdateBonuses();
    // Comes after the new count, so the kill that makes 50, 100 or 150 starts the rage itself.
    if (Stacks() % killsForRage == 0)
        Rage();
}

// --- Blood rage

void VashkulZealotHandler::Rage()
{
    const EffectKey* const usual = FindOwn("zealot_blood_rage"_sym);
    if (!usual)
        return;
    // Must be asked before StartTimer, which makes the timer active in any case.
    const bool begins = !rage.Active();
    StartTimer(rage, static_cast<float>(static_cast<double>(usual->GetDefaultComputedAmount()) + ExtraRageSeconds()),
        Bind<&VashkulZealotHandler::CalmDown>(this));
    // A rage during a rage only sets the time anew; its effects aren't added twice. The party's
    // bonus and the unlocked attacks are fixed at the start, so a number reached in the middle
    // takes effect there with the next rage.
    if (begins) {
        rageEffects.push_back(
            Begin(Def(partyBuffID), *hero, {.Amount = PartyBonus(), .Source = hero, .IsUserAction = true}));
        if (HasUnlocked(attackIsWider))
            rageEffects.push_back(Begin(Def(widerAttackID), *hero, {.Source = hero, .IsUserAction = true}));
        if (HasUnlocked(attackIsFaster))
            rageEffects.push_back(Begin(Def(fasterAttackID), *hero, {.Source = hero, .IsUserAction = true}));
        TakeForm("blood_rage_graphic_id"_sym, 8782);
    }
    // Follows the start of the timer, because OwnBonus takes the rage factor only while it's
    // active.
    UpdateBonuses();
}

void VashkulZealotHandler::CalmDown()
{
    // Empties the member before the effects end, so the next rage starts with a list of its own.
    for (Ref<Effect>& ended : std::exchange(rageEffects, {}))
        End(ended);
    LeaveForm();
    UpdateBonuses();
}

void VashkulZealotHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !hero->Slot())
        return;
    // Comes before the marking below, so an ultimate that sets off a rage already marks its own
    // targets.
    if (attack.IsUltimate() && ExtraRageSeconds() > 0)
        Rage();
    if (rage.Active() && attack.TargetSource())
        for (Monster* const monster : attack.TargetSource()->GetMonsters())
            Mark(*monster);
}

void VashkulZealotHandler::Mark(Monster& monster)
{
    const std::int32_t percent = HasUnlocked(markIsStronger) ? 900 : 300;
    // Builds the definition only when the percentage differs from the last one, so marks of equal
    // strength share it and isMark can compare the definition itself.
    if (std::exchange(markPercent, percent) != percent) {
        Json look;
        look.Set("active_graphic_id"_sym, 8918);
        look.Set("active_graphic_y"_sym, -60);
        mark = EffectDef::GetEffectDefFromString(Concat("increase_monster_damage,", percent), look);
    }
    const auto isMark = [this](const EffectKey& key) { return &key.ParentEffect().Def() == mark; };
    // A monster that bears the mark is left alone, so further hits don't stun it again or add a
    // second mark.
    if (!monster.IsAlive() || monster.EffectKeys().FindEffectKey(ParentMode::DontIncludeParents, isMark))
        return;
    if (HasUnlocked(markStuns))
        monster.Stun(2, {}, true, nullptr, true);
    Begin(mark, monster, {.Source = hero});
    if (HasUnlocked(markSlows))
        Begin(Def(slownessID), monster, {.Source = hero});
}

// --- Texts

std::string VashkulZealotHandler::DescribeNext(std::int32_t stacks) const
{
    return Concat(Text("next_blood_rage_bonus_increase_at"_sym, "Next Blood Rage Bonus Increase at $amount Stacks",
                      {{"$amount", engine::Utils::FormatNumber(stacks)}}),
        " (+100%)");
}

std::string VashkulZealotHandler::DescribeBonus(Quad percent) const
{
    std::string text
        = Text("blood_rage_bonus"_sym, "Blood Rage Bonus: $bonus", {{"$bonus", FormatBigNumber(percent) + "%"}});
    if (!rage.Active())
        text += Concat(" (", base::ToLower(Text("inactive"_sym, "Inactive")), ")");
    return text;
}

std::string VashkulZealotHandler::GetEffectDescription(bool shortForm) const
{
    if (shortForm)
        return "";
    std::string text
        = Concat("\n\n", Text("zealot_stacks"_sym, "Zealot Stacks"), ": ", engine::Utils::FormatNumber(Stacks()));
    if (FindOwn("zealot_blood_rage"_sym)) {
        // These are the steps of RageFactor, and only the first one not yet reached is named: 2500
        // stacks give 10000, and from 1000000 on there is no such line.
        for (const std::int32_t next : {100, 1000, 10000, 100000, 1000000})
            if (Stacks() < next) {
                text += "\n" + DescribeNext(next);
                break;
            }
        // A factor of 4 reads as a bonus of 300%.
        text += "\n" + DescribeBonus((RageFactor() - 1) * 100);
    }
    return text
        + Concat("\n", Text("current_dps_boost"_sym, "Current DPS Boost"), ": ", FormatBigNumber(OwnBonus()), "%");
}

std::string VashkulZealotHandler::GetSynergyDescription(bool shortForm) const
{
    if (shortForm)
        return "";
    std::string text = "\n";
    if (!FindOwn("zealot_blood_rage"_sym))
        return text;
    // The steps here are those of PartyBonus, which differ from those of RageFactor. The line
    // found replaces the single newline instead of following it.
    for (const std::int32_t next : {500, 5000, 50000, 500000})
        if (Stacks() < next) {
            text = Concat("\n\n", DescribeNext(next), "\n");
            break;
        }
    return text + DescribeBonus(PartyBonus());
}

std::string VashkulZealotHandler::GetBloodRageDescription(bool shortForm) const
{
    if (shortForm)
        return "";
    const std::pair<std::int32_t, std::string> bonuses[]
        = {{markStuns, Text("zealot_bonus_250"_sym, "Mark of Zhavarr Stuns Enemies for 2 seconds")},
            {attackIsWider, Text("zealot_bonus_2500"_sym, "Vashkul add a small AOE to his base attack at 50% damage")},
            {markSlows,
                Text("zealot_bonus_25000"_sym,
                    "Enemies with Mark of Zhavarr have their attack cooldown increased by 1 second")},
            {attackIsFaster, Text("zealot_bonus_250000"_sym, "Vashkul reduces his base attack cooldown by 1 second")},
            {markIsStronger,
                Text("zealot_bonus_2500000"_sym, "Damage bonus from mark of Zhavarr increased 200% (multiplicative)")}};
    std::string text = Concat("\n\n", Text("zealot_stack_bonuses"_sym, "Zealot Stack Bonuses"), ": ");
    for (const auto& [stacks, bonus] : bonuses) {
        text
            += "\n- " + Text("amount_stacks"_sym, "$amount Stacks", {{"$amount", engine::Utils::FormatNumber(stacks)}});
        if (!HasUnlocked(stacks))
            text += Concat(" (", base::ToLower(Text("LOCKED_TEXT"_sym, "Locked")), ")");
        text += ": " + bonus;
    }
    // The cast cuts the time left to whole seconds, so 9.8 shows as 9.
    if (rage.Active())
        text += Concat(
            "\n\n", Text("blood_rage_ends"_sym, "Blood Rage Ends"), ": ", static_cast<std::int32_t>(rage.TimeLeft()));
    return text;
}

}
