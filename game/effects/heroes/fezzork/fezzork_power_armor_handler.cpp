/*
 * Runs a store of armor stacks that grows by one a second while nobody attacks the hero and is
 * spent on two abilities when he is attacked. AddStacks is the one place that changes the count
 * after AddEffect; it also renews the health effect, the choice of ultimate and the texts. A gain,
 * a new attacker or the end of a cooldown makes him try the abilities, and Pay takes their cost.
 * Recharge fills the store and makes abilities free for a time, while Overcharge gives a buff and
 * stops gains. The timers pause while he is benched.
 */
#include "game/effects/heroes/fezzork/fezzork_power_armor_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

const Symbol& bulwarkKey = "tiny_bulwark"_sym;
const Symbol& launcherKey = "lightning_launcher"_sym;
const Symbol& anyAttacked = "power_armor_triggers_on_all"_sym; // he answers attacks on others, too
const Symbol& moreStacks = "power_armor_max_stacks_inc"_sym;
constexpr float ultimateTime = 30; // seconds, of both

EffectDef* Definition(std::int32_t id)
{
    return OstvarsGameDataSet::Instance().GetEffectDefByID(id);
}

}

FezzorkPowerArmorHandler::FezzorkPowerArmorHandler()
{
    // gaining is left out: it shows in no text, and AddStacks calls Describe itself.
    for (engine::SimpleTimer* const timer : {&recharged, &overcharged, &bulwark, &bulwarkCooldown, &launcherCooldown})
        timer->OnSecondsChanged = Bind<&FezzorkPowerArmorHandler::Describe>(this);
}

void FezzorkPowerArmorHandler::AddEffect()
{
    using H = FezzorkPowerArmorHandler;
    stacks = 0;
    if (!hero)
        return;
    listen(campaignEvents->NumAttackersChanged, Bind<&H::NumAttackersChanged>(this));
    listen(campaignEvents->HeroUltimateAttackChanged, Bind<&H::ChooseUltimate>(this));
    listen(hero->OnAttackEnded, Bind<&H::AttackEnded>(this));
    // A change of the maximum just renews the texts here; the stacks are fitted to it at the next
    // AddStacks.
    listen(hero->EffectKeys(), moreStacks, Bind<&H::Describe>(this));
    StartGaining();
}

const EffectKey* FezzorkPowerArmorHandler::KeyOf(Symbol key) const
{
    return hero->EffectKeys()
        .GetEffectsByKey(key, ParentMode::DontIncludeParents, &controller->ControllerQueryParams())
        .FirstOrDefault();
}

// Also while he is dead: he keeps his armor.
std::int32_t FezzorkPowerArmorHandler::MaxStacks() const
{
    // The cast drops fractions, so 62.5 becomes 62.
    return static_cast<std::int32_t>(
        hero->EffectKeys().GetEffectKeyValue(moreStacks, {}, SafeRead::Int(Data(), "max_stacks"_sym),
            EffectKeyCombineMode::Multiplicative, {.Controller = controller, .AlwaysAllowFrom = hero}));
}

// Attackers are counted per slot and not added up: with the key for all slots, two heroes with 3
// attackers each don't meet a count of 5.
bool FezzorkPowerArmorHandler::IsAttackedBy(std::int32_t count) const
{
    if (KeyOf(anyAttacked))
        return std::ranges::any_of(
            formation->Slots(), [count](const FormationSlot* slot) { return slot->NumAttackers() >= count; });
    return hero->Slot() && hero->Slot()->NumAttackers() >= count;
}

void FezzorkPowerArmorHandler::Start(
    engine::SimpleTimer& timer, float seconds, Callback<void()> then, engine::Repeat repeat)
{
    StartTimer(timer, seconds, std::move(then), repeat);
    // Has to follow StartTimer in every use, and StartGaining then replaces it by a stricter
    // condition.
    timer.PlayCondition = Bind<&FezzorkPowerArmorHandler::TimersRun>(this);
}

bool FezzorkPowerArmorHandler::TimersRun() const
{
    return controller->ShouldGameTimersRun() && !hero->Benched();
}

// --- Stacks

void FezzorkPowerArmorHandler::StartGaining()
{
    Start(gaining, 1, Bind(this, [this] { AddStacks(1); }), engine::Repeat::Loop);
    // TimersRun comes first, so the slot is read just for a hero who isn't benched.
    gaining.PlayCondition = Bind(this, [this] { return TimersRun() && hero->Slot()->NumAttackers() == 0; });
}

void FezzorkPowerArmorHandler::NumAttackersChanged(
    ActiveCampaignData&, Hero* attacked, FormationSlot&, std::int32_t, AttackingMonsterChangeType change)
{
    if (!hero->Slot())
        return;
    if (hero->Slot()->NumAttackers() > 0)
        StartGaining(); // a whole second after the last one has stopped
    // Monsters that stop attacking or change the number otherwise don't set off abilities. An
    // attack on somebody else counts only with the key for it.
    if (change == AttackingMonsterChangeType::MonsterStartedAttacking && (attacked == hero || KeyOf(anyAttacked)))
        UseAbilities();
}

void FezzorkPowerArmorHandler::AddStacks(std::int32_t more)
{
    // Overcharge blocks gains but not payments, which come with a negative or zero amount.
    if (!Active() || (more > 0 && overcharged.Active()))
        return;
    // std::clamp needs a lower bound that isn't above the upper one, hence the inner max for a
    // negative maximum.
    stacks = std::clamp(stacks + more, 0, std::max(0, MaxStacks()));
    if (stacks > 0) {
        if (!health)
            health = Begin(Definition(683), *hero, {.Source = hero});
        // Sets the total instead of adding to it: at 5 per stack, 12 stacks give 60. The effect
        // begins with the first stack and ends with the last.
        if (health)
            health->BaseEffectKey().SetEffectAmount(effectKey->GetDefaultComputedAmount("amount"_sym) * stacks);
    } else
        End(health);
    ChooseUltimate();
    Describe();
    // More stacks may now cover a cost that was too high before. Payments are excluded; otherwise
    // paying for one ability would set off the next attempt from within.
    if (more > 0)
        UseAbilities();
}

// Takes the cost or changes nothing: with 9 stacks a cost of 10 fails. During Recharge the cost is
// 0, so it succeeds even without stacks, and the statistic counts just what was really spent.
bool FezzorkPowerArmorHandler::Pay(const EffectKey& ability)
{
    const std::int32_t cost = recharged.Active() ? 0 : SafeRead::Int(ability.Data(), "cost"_sym);
    if (stacks < cost)
        return false;
    AddStacks(-cost);
    if (cost > 0)
        StatHandlerInstanced().CountForAccount("FezzorkTotalPowerArmorConsumed"_sym, cost);
    return true;
}

// --- What he does when he is attacked

// Without a cooldown the ability waits for the next attacker: used in each pass it would cost all stacks at once.
void FezzorkPowerArmorHandler::StartCooldown(
    engine::SimpleTimer& cooldown, const EffectKey& ability, Callback<void()> then)
{
    if (const float seconds = SafeRead::Float(ability.Data(), "cooldown"_sym); seconds > 0)
        Start(cooldown, seconds, std::move(then));
}

void FezzorkPowerArmorHandler::UseAbilities()
{
    // The bulwark has the first claim on the stacks; the launcher gets what is left.
    UseBulwark();
    UseLauncher();
}

void FezzorkPowerArmorHandler::UseBulwark()
{
    const EffectKey* const ability = KeyOf(bulwarkKey);
    // Pay stands last because it takes stacks at once. Any earlier condition that fails costs
    // nothing.
    if (!ability || bulwarkCooldown.Active() || !IsAttackedBy(1) || !Pay(*ability))
        return;
    using H = FezzorkPowerArmorHandler;
    End(bulwarkBuff);
    bulwarkBuff = Begin(Definition(684), *hero, {.Source = hero});
    TakeForm("bulwark_graphic_id"_sym, 8612);
    Start(bulwark, SafeRead::Float(ability->Data(), "seconds"_sym), Bind<&H::EndBulwark>(this));
    // When the cooldown ends he tries again by himself, so attackers who are still there are
    // answered without a new one arriving.
    StartCooldown(bulwarkCooldown, *ability, Bind<&H::UseBulwark>(this));
}

void FezzorkPowerArmorHandler::EndBulwark()
{
    LeaveForm();
    End(bulwarkBuff);
}

void FezzorkPowerArmorHandler::UseLauncher()
{
    const EffectKey* const ability = KeyOf(launcherKey);
    // Five attackers on one slot are needed, or a single one with the key that lowers the
    // requirement. The character is checked before paying because it is used below.
    if (!ability || launcherCooldown.Active() || !Character()
        || !IsAttackedBy(KeyOf("power_armor_launcher_enemies_req"_sym) ? 1 : 5) || !Pay(*ability))
        return;
    StartCooldown(launcherCooldown, *ability, Bind<&FezzorkPowerArmorHandler::UseLauncher>(this));
    // Must come before the new effect begins: the end of the running attack calls AttackEnded,
    // which would take the launcher away again.
    Character()->Idle(); // ends the attack that runs
    End(launcher); // he may not have struck since the last time
    launcher = Begin(EffectDef::GetEffectDefFromString("change_base_attack,326"), *hero, {.Source = hero});
    // Read after Begin, so that it is the exchanged attack. Clearing its cooldown and queueing it
    // makes him strike without waiting.
    if (AttackDef* const attack = hero->BaseAttack()) {
        attack->SetCooldownTimer(0);
        attack->Queue();
    }
}

void FezzorkPowerArmorHandler::AttackEnded()
{
    // The exchange lasts for one attack; after it his former base attack returns.
    End(launcher);
}

// --- Ultimates

void FezzorkPowerArmorHandler::ChooseUltimate()
{
    constexpr std::int32_t recharge = 324, overcharge = 325; // attacks
    constexpr std::int32_t enough = 20; // stacks
    const std::int32_t now = hero->UltimateAttack() ? hero->UltimateAttack()->ID : 0;
    // At 20 stacks it is still recharge, from 21 on overcharge.
    const std::int32_t wanted = stacks > enough ? overcharge : recharge;
    // An ultimate that is neither of the two is left alone, as is a hero without one. The test
    // against wanted also matters because this method listens to changes of the ultimate, its own
    // included.
    if (now != wanted && (now == recharge || now == overcharge))
        hero->SetNewUltimateAttack(wanted, true);
}

void FezzorkPowerArmorHandler::Recharge()
{
    // Started before the stacks are added, because AddStacks goes on to UseAbilities, and these
    // shall already be free then.
    Start(recharged, ultimateTime, Bind<&FezzorkPowerArmorHandler::Describe>(this));
    AddStacks(MaxStacks());
}

void FezzorkPowerArmorHandler::Overcharge()
{
    // A second use replaces the buff, so he doesn't hold two of them at once.
    End(overchargeBuff);
    overchargeBuff = Begin(Definition(688), *hero, {.Source = hero});
    Start(overcharged, ultimateTime, Bind(this, [this] {
        End(overchargeBuff);
        Describe();
    }));
}

// --- Texts

namespace
{

// Describe is also called at the last second's end, when the timer is still active.
bool HasTimeLeft(const engine::SimpleTimer& timer)
{
    return timer.Active() && timer.TimeLeft() > 0;
}

std::string Left(const engine::SimpleTimer& timer, const std::string& what)
{
    // The cast cuts 4.7 seconds to 4. A timer without time left gives an empty string, so callers
    // can join the results without checks.
    return HasTimeLeft(timer) ? base::Concat("\n\n", what, ": ", static_cast<std::int32_t>(timer.TimeLeft())) : "";
}

}

void FezzorkPowerArmorHandler::Describe()
{
    // Timers call this as well, and may do so when the handler isn't active.
    if (!Active())
        return;
    effect->FireDescriptionUpdated();
    // The cooldowns stand in the texts of the abilities' own effects, so those have to be told
    // separately.
    for (const Symbol key : {bulwarkKey, launcherKey})
        if (const EffectKey* const ability = KeyOf(key))
            ability->ParentEffect().FireDescriptionUpdated();
}

std::string FezzorkPowerArmorHandler::GetEffectDescription(bool shortForm) const
{
    if (shortForm)
        return {};
    std::string text
        = base::Concat("\n\n", Text("current_power_armor_stacks"_sym, "Current Power Armor Stacks"), ": ", stacks);
    // Adds a line per timer that still runs, so outside of both ultimates the text ends with the
    // stacks.
    const auto add = [&](const engine::SimpleTimer& timer, const std::string& what) {
        if (HasTimeLeft(timer))
            text += base::Concat("\n", what, ": ", static_cast<std::int32_t>(timer.TimeLeft()),
                Text("second_word_abbreviated"_sym, "s"));
    };
    add(recharged, Text("recharge_time_left"_sym, "Recharge time left"));
    add(overcharged, Text("overcharge_time_left"_sym, "Overcharge time left"));
    return text;
}

std::string FezzorkPowerArmorHandler::GetTinyBulwarkCooldown(bool shortForm) const
{
    return shortForm ? ""
                     : Left(bulwark, Text("active_buff_remaining"_sym, "Active Buff Remaining"))
            + Left(bulwarkCooldown, Text("cooldown_remaining"_sym, "Cooldown Remaining"));
}

std::string FezzorkPowerArmorHandler::GetLightningLauncherCooldown(bool shortForm) const
{
    return shortForm ? "" : Left(launcherCooldown, Text("cooldown_remaining"_sym, "Cooldown Remaining"));
}

std::string FezzorkPowerArmorHandler::GetPowerArmorMaxStacks() const
{
    return base::Concat(MaxStacks());
}

}
