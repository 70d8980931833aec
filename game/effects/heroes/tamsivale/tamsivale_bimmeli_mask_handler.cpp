/*
 * Ties a mask and up to three charms to the attacks on the formation. Attack events put the mask
 * on or start the countdown that takes it off, and the charms live and end with it. Changes in the
 * formation or in the hero's effect keys lead to Update, which counts the neighbours, sets the
 * amounts of the running charms and refreshes the description. The texts use the same calculations
 * as the charms, so they can also tell what a charm would give while the mask is off.
 */
#include "game/effects/heroes/tamsivale/tamsivale_bimmeli_mask_handler.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

using engine::Utils::FormatBigNumber;

namespace
{

constexpr std::int32_t storyTime = 720, healingCharm = 721, damageCharm = 722; // effects
constexpr std::int32_t healingKey = 1, damageKey = 2, goldKey = 3, thresholdKey = 4; // of the ability's effect
constexpr std::int32_t maskedFigure = 9095, maskOverlay = 9096;
constexpr float secondsUnattacked = 10;

// Adds up the computed amounts of all keys under the handler, not just its first; a missing
// handler adds nothing.
Quad SumOf(const EffectKeyHandler* handler)
{
    Quad sum;
    if (handler)
        for (const Ref<EffectKey>& key : handler->AllEffectKeys())
            sum += key->GetDefaultComputedAmount();
    return sum;
}

}

void TamsivaleBimmeliMaskHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void TamsivaleBimmeliMaskHandler::AddEffect()
{
    using H = TamsivaleBimmeliMaskHandler;
    listen(campaignEvents->HeroKilled, Bind<&H::Update>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::Update>(this));
    listen(campaignEvents->FormationAttackersChanged, Bind<&H::AttackersChanged>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    listen(hero->EffectKeys(), "global_dps_multiplier_mult_per_target_tag"_sym, Bind<&H::Update>(this));
    // The description shows the seconds left, so it has to be refreshed whenever they change.
    unattacked.OnSecondsChanged = Bind<&Effect::FireDescriptionUpdated>(effect);
    Update();
    // The formation may already be under attack, and no event would tell of that.
    AttackersChanged();
}

// --- The mask

void TamsivaleBimmeliMaskHandler::AttackersChanged()
{
    // Monsters that have reached the formation and those that attack from afar count alike. A new
    // attack stops the countdown, so after it the full 10 seconds run again, even if 6 had already
    // passed.
    if (formation->NumAttackingMonstersReached() + formation->NumRangedAttackingMonsters() > 0) {
        unattacked.Stop();
        PutOn();
    } else if (maskOn && !unattacked.Active())
        StartTimer(unattacked, secondsUnattacked, Bind<&TamsivaleBimmeliMaskHandler::TakeOff>(this));
}

void TamsivaleBimmeliMaskHandler::PutOn()
{
    // Called at every change while the attack lasts, so only the first call may begin the charms.
    if (std::exchange(maskOn, true))
        return;
    TakeForm("bimmeli_graphic_id"_sym, maskedFigure);
    healing = BeginCharm(healingCharm);
    damage = BeginCharm(damageCharm);
    // The charms begin without amounts and get them here. The flag is already set by now, which
    // CountNeighbours needs to show the overlays.
    Update();
}

void TamsivaleBimmeliMaskHandler::TakeOff()
{
    // Reached from the countdown and from the removal of the effect; whichever comes second finds
    // nothing to do.
    if (!std::exchange(maskOn, false))
        return;
    // When the effect is removed the countdown may still be running.
    unattacked.Stop();
    LeaveForm();
    HideOverlay(mask);
    HideOverlay(tanks.shown);
    HideOverlay(supporters.shown);
    for (Ref<Effect>* const charm : {&healing, &damage, &gold})
        End(*charm);
    effect->FireDescriptionUpdated();
}

// Counts the living neighbours anew each time, so a hero who has died or moved away drops out.
// Without a slot both counts are 0. One neighbour can count as tank and as supporter.
void TamsivaleBimmeliMaskHandler::CountNeighbours()
{
    tanks.count = supporters.count = 0;
    if (hero->Slot())
        for (const FormationSlot* const slot : hero->Slot()->Neighbors())
            if (const Hero* const other = slot->GetHero(); other && other->Alive()) {
                tanks.count += other->HasTag("tanking"_sym);
                supporters.count += other->ParseTagExpression("healing|support|gold");
            }
    // The counts are needed without the mask, too, as the text for the inactive damage charm reads
    // the supporters. Only the overlays depend on it.
    if (!maskOn)
        return;
    // Made only if there is none, or each update would add another one.
    if (!mask) {
        OverlayDef look;
        look.OffsetY = -40;
        look.FramePercent = 0;
        mask = &ShowOverlay(*hero, maskOverlay, look);
    }
    Show(tanks);
    Show(supporters);
}

void TamsivaleBimmeliMaskHandler::Show(Counter& counter)
{
    // Nobody to count means no overlay; the frame below would otherwise be -1.
    if (counter.count == 0)
        return HideOverlay(counter.shown);
    if (!counter.shown) {
        OverlayDef look;
        look.OffsetY = -40;
        counter.shown = &ShowOverlay(*hero, counter.graphic, look);
    }
    // The first frame stands for one neighbour, so three neighbours show frame 2.
    counter.shown->Properties.Frame = counter.count - 1;
    hero->OverlayUpdated(*counter.shown);
}

// --- Charms

Ref<Effect> TamsivaleBimmeliMaskHandler::BeginCharm(std::int32_t effectID)
{
    EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(effectID);
    return Begin(def, *hero, {.Source = hero, .IsUserAction = true});
}

void TamsivaleBimmeliMaskHandler::AmountChanged(EffectKeyCollection& holder, EffectKey& key)
{
    const Effect* const changed = &key.ParentEffect();
    // UpdateCharms itself sets the amounts of the charms. If their keys counted here, each update
    // would set off the next one.
    if (&holder == &hero->EffectKeys() && changed != healing && changed != damage && changed != gold)
        Update();
}

void TamsivaleBimmeliMaskHandler::Update()
{
    CountNeighbours();
    UpdateCharms();
    effect->FireDescriptionUpdated();
}

void TamsivaleBimmeliMaskHandler::UpdateCharms()
{
    // There is no healing charm while the mask is off, and then nothing to set.
    if (healing)
        healing->BaseEffectKey().SetEffectAmount(HealPerSecond());
    const EffectKeyHandler* const base = effect->GetEffectKeyAtIndex(damageKey);
    if (!damage || !base)
        return;
    // The charm gets the bare amount, and what other effects add to it goes in as a multiplier.
    // With a base of 100 and a sum of 250 these are 100 and 2.5.
    damage->BaseEffectKey().SetEffectAmount(base->Amount());
    damage->SetStaticBonusMult(DamageFactor());
    // Gold also ends when the stacks fall below the threshold or the story is over, not just with
    // the mask.
    if (!StoryTime() || StoryStacks() < StacksForGold())
        return End(gold);
    // Begins with an amount of 0 and lies on the campaign instead of the hero; the real amount
    // follows at once.
    if (!gold)
        gold = Begin(EffectDef::GetEffectDefFromString("gold_multiplier_mult,0"), *activeCampaign, {.Source = hero});
    // Has to come after the damage charm has its amount and multiplier, since it is a part of
    // their result: 300 with a part of 0.1 gives 30.
    gold->BaseEffectKey().SetEffectAmount(damage->GetSampleEffectAmount() * GoldPart());
}

Quad TamsivaleBimmeliMaskHandler::HealPerSecond() const
{
    // Each stack of the story adds 2 %, so 10 stacks heal 1.2 times the sum.
    return SumOf(effect->GetEffectKeyAtIndex(healingKey)) * (1 + 2 * StoryStacks() / 100.);
}

Quad TamsivaleBimmeliMaskHandler::DamageFactor() const
{
    const EffectKeyHandler* const base = effect->GetEffectKeyAtIndex(damageKey);
    // A base of 0 can't be divided by and counts as unchanged, which is a factor of 1.
    return base && base->Amount() != 0 ? SumOf(base) / base->Amount() : 1;
}

float TamsivaleBimmeliMaskHandler::GoldPart() const
{
    const EffectKeyHandler* const percent = effect->GetEffectKeyAtIndex(goldKey);
    // The key holds a percentage: 25 becomes 0.25. Without the key it is a tenth.
    return percent ? static_cast<float>(percent->Amount()) / 100 : 0.1f;
}

std::int32_t TamsivaleBimmeliMaskHandler::StacksForGold() const
{
    const EffectKeyHandler* const threshold = effect->GetEffectKeyAtIndex(thresholdKey);
    return threshold ? static_cast<std::int32_t>(threshold->Amount()) : 15;
}

const EffectKey* TamsivaleBimmeliMaskHandler::StoryTime() const
{
    // Found by the ID of the effect that the key belongs to, and only among the hero's own keys,
    // not those of parents.
    return hero->EffectKeys().FindEffectKey(
        ParentMode::DontIncludeParents, [](const EffectKey& key) { return key.ParentEffect().Def().ID == storyTime; });
}

std::int32_t TamsivaleBimmeliMaskHandler::StoryStacks() const
{
    const EffectKey* const story = StoryTime();
    // Without the story there are 0 stacks, which leaves the healing at its plain sum.
    return story ? static_cast<std::int32_t>(story->ParentEffectKeyHandler().GetStackCount()) : 0;
}

// --- Texts

std::string TamsivaleBimmeliMaskHandler::GetHealingCharmDescription(bool shortForm) const
{
    if (shortForm)
        return "";
    std::string text;
    if (StoryTime()) {
        const std::int32_t stacks = StoryStacks();
        text = base::Concat(Text("story_time_bonus"_sym, "Story Time Bonus"), ": ", 2 * stacks, "% (",
            stacks == 1 ? Text("one_stack"_sym, "1 Stack")
                        : Text("amount_stacks"_sym, "$amount Stacks", {{"$amount", stacks}}),
            ")\n");
    }
    return text
        + Text("total_heal_amount"_sym, "Total Heal: $amount HP every second",
            {{"$amount", FormatBigNumber(HealPerSecond())}})
        + "\n";
}

std::string TamsivaleBimmeliMaskHandler::GetToolsCharmDescirption(bool shortForm) const
{
    if (shortForm)
        return "";
    std::string text = "\n";
    // A running charm describes itself through its keys. Without one the values are worked out
    // here, from the same factor that the charm would get.
    if (damage) {
        for (const Ref<EffectKey>& key : damage->BaseEffectKey().AllEffectKeys())
            text += key->GetBonusString(controller, true, HeroMultipliers::Included, false, true);
    } else {
        // Each supporter doubles the damage, and the buff is what exceeds the plain 100 %: three
        // supporters give 8 - 1, so 700 %. With a factor of 2.5 the total below is 1750 %.
        const Quad percent = (std::pow(2., supporters.count) - 1) * 100;
        const Quad factor = DamageFactor();
        text += base::Concat("\n", Text("stacks_multiplicatively"_sym, "Stacks Multiplicatively"), "\n",
            Text("current_stacks"_sym, "Current Stacks"), ": ", supporters.count, "\n",
            Text("post_stack_buff"_sym, "Post Stack Buff"), ": ", FormatBigNumber(percent), "%\n",
            Text("post_stack_multiplier"_sym, "Post Stack Multiplier"), ": ", FormatBigNumber(factor * 100), "%\n",
            Text("total_damage_buff_inactive"_sym, "Total Damage Buff: (inactive)"), " ",
            FormatBigNumber(factor * percent), "%");
    }
    if (StoryTime())
        text += base::Concat("\n",
            Text("story_time_desc_v2"_sym,
                "Story Time provides {goldPercent}% of the total bonus as a Gold Find modifier at {threshold} stacks "
                "or "
                "more",
                {{"{goldPercent}", std::nearbyint(GoldPart() * 100)}, {"{threshold}", StacksForGold()}}),
            "\n",
            gold ? Text("story_time_bonus_gold_find"_sym, "Story Time Bonus: +$amount% Gold Find",
                       {{"$amount", FormatBigNumber(gold->GetSampleEffectAmount())}})
                 : Text("story_time_bonus_inactive"_sym, "Story Time Bonus: (inactive)"));
    // The mask is still on during the countdown, so the timer has to be asked first. With the mask
    // off neither line appears.
    if (unattacked.Active())
        text += "\n\n"
            + Text("mask_will_remain_active_for"_sym, "Mask will remain active for: $timeInSeconds",
                {{"$timeInSeconds",
                    base::Concat(unattacked.TimeSecondsLeft(), Text("second_word_abbreviated"_sym, "s"))}});
    else if (maskOn)
        text += "\n\n" + Text("mask_active_formation_under_attack"_sym, "Mask active formation under attack");
    return text;
}

}
