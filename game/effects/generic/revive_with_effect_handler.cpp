/*
 * Catches a hero's death before it is final, gives back some health and strengthens a bonus effect
 * for each hero so revived. The set revived is the centre: Remember and Forget change it together
 * with the overlay, and RevivedChanged then renews the bonus and saves the slots. A timer shared
 * by the heroes spaces the revivals. Saved slots are read when the effect begins but applied once
 * the campaign data are loaded, when the heroes stand in their slots.
 */
#include "game/effects/generic/revive_with_effect_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/revive_show.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t priority = 50; // before effects that pay for a life
// Slots are saved as bits of a 32-bit number, so this must stay below 32.
constexpr std::int32_t mostSlots = 20;
const Symbol& moreAfterStacks = "increase_revive_effect_post_stack"_sym;

}

void ReviveWithEffectHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    source = OstvarsObjects::GetThisAs<Hero>(EffectSource());
    mark.reset();
    // Without a graphic the revivals count as usual, but the heroes show no overlay.
    if (const std::int32_t graphic = SafeRead::Int(Data(), "revived_overlay_graphic_id"_sym); graphic > 0) {
        Json look;
        look.Set("active_graphic_id"_sym, graphic);
        look.Set("overlay_location"_sym, "hero");
        mark.emplace(look);
    }
}

void ReviveWithEffectHandler::AddEffect()
{
    timeLeft = 0;
    // Copied now, because SaveRevived writes to the same statistic and could replace it before
    // ReadRevived runs.
    savedSlots = StatHandlerInstanced().ThyvarnGenerousDjinnValdruns;
    campaignEvents->AddHeroPreKilledListener(priority, Bind<&ReviveWithEffectHandler::HeroDies>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&ReviveWithEffectHandler::HeroSlotChanged>(this));
    listen(campaignEvents->ActiveDataLoaded, Bind<&ReviveWithEffectHandler::ReadRevived>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&ReviveWithEffectHandler::Update>(this));
    if (EffectKeyCollection* const bonuses = effect->EffectBonuses()) {
        listen(*bonuses, moreAfterStacks, Bind<&ReviveWithEffectHandler::UpdateBonus>(this));
        listen(bonuses->EffectKeyAmountChanged, Bind<&ReviveWithEffectHandler::KeyChanged>(this));
    }
}

void ReviveWithEffectHandler::RemoveEffect()
{
    campaignEvents->RemoveHeroPreKilledListener(priority, Bind<&ReviveWithEffectHandler::HeroDies>(this));
    // Goes through a copy, since Forget removes from the set itself.
    for (const Weak<Hero>& one : Set(revived))
        if (one)
            Forget(*one);
    revived.Clear();
    // Ends the bonus, as the set is empty. RevivedChanged would also save the empty set and wipe
    // the stored slots.
    UpdateBonus();
}

void ReviveWithEffectHandler::HeroDies(ActiveCampaignData&, Hero& dying)
{
    FormationSlot* const slot = dying.Slot();
    if (gameInstance->InOfflineMode() || !slot || dying.IsEscort())
        return;
    // A hero who dies again loses the earlier revival first, even if the timer or the source then
    // prevents a new one.
    if (Forget(dying))
        RevivedChanged();
    const std::int32_t health = SafeRead::Int(Data(), "revived_hp"_sym);
    // The source can revive itself, but for others it must be alive and in the formation.
    if (timeLeft > 0 || health <= 0 || (&dying != source && (source->Benched() || !source->Alive())))
        return;
    dying.SetHealth(health);
    Remember(dying);
    RevivedChanged();
    for (const Ref<EffectDef>& def :
        EffectDef::GetEffectDefsFromJSONObjectList(SafeRead::ListObject(Data(), "apply_revived_effects"_sym))) {
        if (!def)
            continue;
        const auto added = New<Effect>(controller, source, def, &dying);
        added->RemoveOnFinish();
        added->CheckRequirementsAndApply();
    }
    // One wait for the whole party: with 60, no other hero is revived for 60 seconds of game time.
    timeLeft = SafeRead::Float(Data(), "wait_time"_sym);
    activeCampaign->DisplayValuesUpdated();
    effect->FireDescriptionUpdated();
    ShowRevival(*controller, *slot);
}

void ReviveWithEffectHandler::Remember(Hero& one)
{
    // Add fails for a hero who is in the set already, so the overlay isn't put on twice.
    if (!revived.Add(&one) || !mark)
        return;
    OverlayDef look;
    look.OffsetY = -60;
    one.AddOverlayGraphic(*mark, false, false, look);
}

bool ReviveWithEffectHandler::Forget(Hero& one)
{
    if (!revived.Remove(Weak<Hero>(&one)))
        return false;
    if (mark)
        one.RemoveOverlayGraphic(*mark);
    return true;
}

void ReviveWithEffectHandler::RevivedChanged()
{
    UpdateBonus();
    SaveRevived();
}

// The bonus is the key's amount in percent for each living hero that it has revived.
void ReviveWithEffectHandler::UpdateBonus()
{
    if (revived.IsEmpty()) {
        if (const Ref<Effect> ended = std::exchange(bonus, nullptr))
            ended->UnApplyDestroy();
        return;
    }
    const Quad amount = effectKey->GetDefaultComputedAmount();
    // The effect is made once, with the first revived hero; later changes just give it a new
    // amount. If its data are missing or unusable, heroes are still revived but bring no bonus.
    if (!bonus) {
        Json text = Data()["apply_source_until_death"_sym];
        if (!text.AsDictionary())
            return;
        text.Set("effect_string"_sym,
            base::Replace(SafeRead::GetString(text, "effect_string"_sym), "$replace", amount.ToString()));
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(text);
        if (!def)
            return;
        IEffectOwner* target = source;
        // The bonus goes to the source hero unless the data ask for the whole campaign.
        if (SafeRead::GetString(text, "override_target"_sym) == "global")
            target = activeCampaign;
        bonus = New<Effect>(controller, source, def, target, true);
        bonus->CheckRequirementsAndApply();
    }
    // The key's amount goes in once for each revived hero, so three heroes pass it three times to
    // be combined.
    const std::vector<Quad> each(revived.Count(), amount);
    bonus->BaseEffectKey().SetEffectAmount(EffectKeyCollection::MultAmounts(each));
    bonus->SetStaticBonusMult(PostStackBonus());
    effect->FireDescriptionUpdated();
}

void ReviveWithEffectHandler::KeyChanged(EffectKeyCollection&, EffectKey& key)
{
    if (key.Key() == moreAfterStacks)
        UpdateBonus();
}

Quad ReviveWithEffectHandler::PostStackBonus() const
{
    const EffectKeyCollection* const bonuses = effect->EffectBonuses();
    // The values multiply, so 1 stands for no bonus.
    return bonuses ? bonuses->GetEffectKeyValue(moreAfterStacks, "amount"_sym, 1, EffectKeyCombineMode::Multiplicative,
                         controller->ControllerQueryParams())
                   : Quad(1);
}

void ReviveWithEffectHandler::ReadRevived()
{
    // Emptied as it is read, so that a second load event doesn't bring old revivals back.
    const std::int32_t slots = std::exchange(savedSlots, 0);
    // Bit n stands for slot n: 5 is binary 101 and marks the heroes in slots 0 and 2.
    for (const FormationSlot* const slot : formation->Slots())
        if (Hero* const one = slot->GetHero(); one && !one->IsEscort() && slot->SlotID() >= 0
            && slot->SlotID() < mostSlots && (slots >> slot->SlotID() & 1) != 0)
            Remember(*one);
    // Called once after the loop, so that the bonus and the statistic are renewed for the whole
    // set.
    if (slots > 0)
        RevivedChanged();
}

void ReviveWithEffectHandler::SaveRevived() const
{
    std::int32_t slots = 0;
    // Heroes in slots 0 and 3 give 1 + 8 = 9. A hero without a slot in the range stays in the set
    // but isn't saved.
    for (const Weak<Hero>& one : revived)
        if (one && one->SlotID() >= 0 && one->SlotID() < mostSlots)
            slots |= 1 << one->SlotID();
    gameInstance->StatHandler().SetStatValue("ThyvarnGenerousDjinnValdruns"_sym, slots);
}

void ReviveWithEffectHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (!controller->Inited())
        return;
    // When the source leaves the formation, the heroes it has revived lose their marks and the
    // bonus ends.
    if (&moved == source && source->Benched()) {
        for (const Weak<Hero>& one : Set(revived))
            if (one)
                Forget(*one);
        RevivedChanged();
    } else if (revived.Contains(Weak<Hero>(&moved))) {
        if (moved.Benched())
            Forget(moved);
        // Needed also for a hero who just changes places, because the saved bits name slots and
        // not heroes.
        RevivedChanged();
    }
}

void ReviveWithEffectHandler::Update(float elapsed)
{
    if (timeLeft <= 0 || !controller->ShouldGameTimersRun())
        return;
    const auto before = static_cast<std::int32_t>(timeLeft);
    timeLeft = std::max(0.f, timeLeft - elapsed);
    // The text shows whole seconds, so it is renewed when that number changes: from 5.1 to 4.9,
    // but not from 4.9 to 4.7.
    if (static_cast<std::int32_t>(timeLeft) != before)
        effect->FireDescriptionUpdated();
}

std::string ReviveWithEffectHandler::GetDjinnDescription(bool shortForm) const
{
    if (shortForm)
        return "";
    std::string text = "\n";
    const auto add = [&text](Symbol key, std::string_view english, const auto&... value) {
        text += base::Concat("\n", Text(key, english), ": ", value...);
    };
    const Quad factor = PostStackBonus();
    // A factor of 1.5 is shown as 50%.
    add("post_stack_bonus"_sym, "Post Stack Bonus", ((factor - 1) * 100).ToString(), "%");
    if (bonus) {
        add("current_revived_valdruns"_sym, "Current revived Valdruns", revived.Count());
        // The effect's own amount lacks the factor, which is set apart as a static multiplier, so
        // it is multiplied in for the text.
        add("total_dps_buff"_sym, "Total DPS Buff",
            engine::Utils::FormatBigNumber(bonus->BaseEffectKey().Amount() * factor), "%");
    }
    if (timeLeft > 0)
        add("cooldown_time_left"_sym, "Cooldown time left", static_cast<std::int32_t>(timeLeft));
    return text;
}

}
