/*
 * Keeps a fractional stack count that a repeating timer raises and the deeds of certain heroes
 * lower, and turns it into the strength of another key of the same effect. Changes go through Add,
 * which holds the count within the limits from the data and calls Update only if it moved. Update
 * then sets the other key's amount, the description text and the overlay's frame. The listeners
 * are attached only when there is a hero, and they rely on that.
 */
#include "game/effects/heroes/sodrek/sodrek_grumpy_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

// A null hero becomes ID 0, which matches none of the three, so a kill that has no hero can be
// passed in as it is.
bool IsFriend(const Hero* hero)
{
    const std::int32_t id = hero ? hero->Def().ID : 0;
    return id == 33 || id == 56 || id == 80;
}

}

void SodrekGrumpyHandler::AddEffect()
{
    using H = SodrekGrumpyHandler;
    if (!hero)
        return;
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(campaignEvents->HeroAttacked, Bind<&H::HeroAttacked>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    OverlayDef look;
    look.OffsetY = -100;
    look.Frame = 0;
    overlay = &ShowOverlay(*hero, 10516, look);
    // The tick rate is read once, here, but the gain is worked out anew at each tick, so a move to
    // another column counts from the next tick on.
    StartTimer(growing, SafeRead::Float(Data()["stack_add_data"_sym], "tick_rate"_sym, 1),
        Bind(this, [this] { Add(GetStacksPerTick()); }), engine::Repeat::Loop);
    Update();
}

// --- How grumpy he is

float SodrekGrumpyHandler::GetStacksPerTick() const
{
    // A gain of 0 leaves the count as it was, so on the bench he keeps his stacks but gains none.
    if (!hero || hero->Benched())
        return 0;
    const Json& growth = Data()["stack_add_data"_sym];
    const EffectKey* const pops = hero->EffectKeys()
                                      .GetEffectsByKey("sodrek_cheer_up_pops"_sym, ParentMode::DontIncludeParents)
                                      .FirstOrDefault();
    const std::int32_t more = pops ? static_cast<std::int32_t>(pops->GetDefaultComputedAmount()) : 0;
    // At least 1, or a formation of a single column would give an empty range to map from. With 5
    // columns it is 4: column 0 gains front_col, column 4 back_col, and the pops are added on top
    // whatever the column.
    const std::int32_t last = std::max(1, formation->ColumnCount() - 1);
    return static_cast<float>(more)
        + engine::Utils::MapFromToRange(static_cast<float>(hero->SlotColumn()), 0, static_cast<float>(last),
            SafeRead::Float(growth, "front_col"_sym, 1), SafeRead::Float(growth, "back_col"_sym, 5));
}

std::int32_t SodrekGrumpyHandler::Most() const
{
    return SafeRead::Int(Data()["stack_data"_sym], "max"_sym);
}

void SodrekGrumpyHandler::Add(float more)
{
    const auto least = static_cast<float>(SafeRead::Int(Data()["stack_data"_sym], "min"_sym));
    // While the breath timer runs only a tenth of a change counts, in both directions: 50 stacks
    // and a gain of 3 make 50.3. The lower limit is applied last and so wins if the two limits
    // conflict.
    const float to
        = std::max(least, std::min(stacks + more * (breath.Active() ? 0.1f : 1), static_cast<float>(Most())));
    if (std::exchange(stacks, to) != to)
        Update();
}

// Takes away a share of the present stacks, not a fixed number: at 80 stacks a share of 0.1 leaves
// 72, or 79.2 during the breath.
void SodrekGrumpyHandler::CheerUp(Symbol deed, float usual)
{
    Add(-stacks * SafeRead::Float(Data()["stack_remove_data"_sym], deed, usual));
}

void SodrekGrumpyHandler::StartLightningBreathEffect()
{
    // The order matters. A breath still running would shrink the 50 below to 5, and without the
    // zero the 50 would be added to the old stacks. The new timer starts last and has nothing to
    // call, as only its being active is asked for.
    breath.Stop();
    stacks = 0;
    Add(50);
    StartTimer(breath, 30, {});
}

void SodrekGrumpyHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker)
{
    if (IsFriend(&attacker))
        CheerUp("do_damage"_sym, 0.1f);
}

void SodrekGrumpyHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked)
{
    // The pause is shared by the friends: after one of them was attacked, attacks on the others
    // don't cheer him up either until it is over.
    if (!IsFriend(&attacked) || cheered.Active())
        return;
    CheerUp("take_damage"_sym, 0.1f);
    StartTimer(cheered, SafeRead::Float(Data()["stack_remove_data"_sym], "take_damage_cooldown"_sym, 4), {});
}

void SodrekGrumpyHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    // Kills without an attack def, and those by an ultimate, don't count.
    if (IsFriend(blow.Hero) && blow.AttackDef && !blow.AttackDef->IsUltimate())
        CheerUp("do_kill"_sym, 0.05f);
}

void SodrekGrumpyHandler::AreaCompleted()
{
    constexpr float nearMiddle = 10;
    // The half is a whole number. With a maximum of 100 it is 50, and 40 to 60 stacks count, both
    // ends included.
    if (hero->Benched() || std::abs(stacks - static_cast<float>(Most() / 2)) > nearMiddle)
        return;
    StatHandlerInstanced().CountForAccount("SodrekNoYoureGrumpy"_sym);
}

// --- What it does

std::int32_t SodrekGrumpyHandler::RoundedStacks() const
{
    return base::ToInt32(base::RoundEven(stacks));
}

float SodrekGrumpyHandler::Strength() const
{
    // Works on the rounded stacks, so the strength fits the number shown to the player and moves
    // in whole steps.
    const Json& curve = Data()["gaussian_data"_sym];
    return engine::Utils::GaussianFunction(static_cast<float>(RoundedStacks()), SafeRead::Float(curve, "a"_sym, 2),
        SafeRead::Float(curve, "b"_sym, 50), SafeRead::Float(curve, "c"_sym, 10),
        SafeRead::Float(curve, "d"_sym, 0.5f));
}

void SodrekGrumpyHandler::AmountChanged(EffectKeyCollection&, EffectKey& key)
{
    // Lets only its own key through, so the amount that Update gives to the other key can't start
    // Update again.
    if (&key == effectKey)
        Update();
}

void SodrekGrumpyHandler::Update()
{
    if (EffectKeyHandler* const buff = effect->GetEffectKeyByKey("hero_dps_multiplier_mult"_sym)) {
        const Quad amount = Quad::Round(effectKey->GetDefaultComputedAmount() * Strength());
        effect->CustomDescriptionData().Set("amount"_sym, amount.ToString());
        buff->SetAmount(amount);
    }
    if (overlay) {
        // One frame for ten stacks, with halves going to the even number: 45 stacks give frame 4,
        // 55 give frame 6.
        overlay->Properties.Frame = base::ToInt32(base::RoundEven(stacks / 10));
        hero->OverlayUpdated(*overlay);
    }
}

std::string SodrekGrumpyHandler::GetStackDisplayString() const
{
    // A strength of 0 gives white, 0.5 a pale green, and 1 or more full green.
    const float green = std::clamp(Strength(), 0.f, 1.f);
    return engine::Drawable::WithColor({1 - green, 1, 1 - green}, base::Concat(RoundedStacks()));
}

}
