/*
 * Turns the red gems that a hero collects into damage and lasting bonuses. Opened boss sacks send
 * gems flying to him, and each that arrives raises two counters: one for this adventure, which
 * compounds his damage, and one for all adventures, which unlocks the thresholds. GemCollected
 * then starts newly reached bonuses, rewrites the amount of the damage effect and refreshes the
 * description.
 */
#include "game/effects/generic/jewel_thief_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr std::int32_t gemGraphic = 5063;
constexpr float aboveFigure = 60;
constexpr std::array bonusEffects{291, 292, 293}; // one for each of the first three thresholds
// Must stay in ascending order, since the loops below stop at the first threshold that isn't
// reached.
constexpr std::array thresholds{10, 50, 300, 800, 1500, 2500, 3500, 4500, 5500, 6500}; // the others double his damage
const Symbol& moreDamage = "increase_jewel_thief_damage_bonus"_sym;

std::string BonusText(std::size_t threshold)
{
    // The first three cases must match the order of bonusEffects; later thresholds share one text
    // because they all double.
    switch (threshold) {
    case 0:
        return Text("jewel_thief_bonus_desc_1"_sym, "Aura of Infamy now also affects buffs from Rangers and Warlocks");
    case 1:
        return Text("jewel_thief_bonus_desc_2"_sym,
            "Increase max stacks of Distracted Foes by 5, and increase the damage per stack by 100%");
    case 2:
        return Text("jewel_thief_bonus_desc_3"_sym, "Effect of Drevaskel's gear +25% (excluding cooldown)");
    default:
        return Text("jewel_thief_bonus_desc_4"_sym, "Drevaskel damage x2");
    }
}

}

void JewelThiefHandler::AddEffect()
{
    using H = JewelThiefHandler;
    hero = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    if (!hero)
        return;
    // Begun once with the present amount; afterwards GemCollected only changes that amount.
    damage = Begin(EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,0"), *hero,
        {.Amount = DamagePercent(), .IsUserAction = true});
    UnlockBonuses();
    for (const Symbol key : {"increase_jewel_thief_drop_rate"_sym, moreDamage})
        listen(hero->EffectKeys(), key, Bind<&H::ValuesChanged>(this));
    listen(controller->GetArea().OnBossSackOpened, Bind<&H::SackOpened>(this));
    effect->FireDescriptionUpdated();
}

std::int32_t JewelThiefHandler::Gems() const
{
    return gameInstance->StatHandler().DrevaskelCurrentAdventureGems;
}

std::int32_t JewelThiefHandler::TotalGems() const
{
    return UserData::Instance().StatHandler().DrevaskelTotalGems;
}

Quad JewelThiefHandler::GemFactor() const
{
    // The bonus per gem starts from "damage_bonus" in the key's data, and keys on the hero
    // multiply it.
    const Quad percent
        = hero->EffectKeys().GetEffectKeyValue(moreDamage, {}, SafeRead::Double(Data(), "damage_bonus"_sym),
            EffectKeyCombineMode::Multiplicative, {.Controller = controller, .AlwaysAllowFrom = hero});
    // Gems compound: at 2 percent each, three gems give 1.02 * 1.02 * 1.02, about 1.061. Without
    // gems the factor is 1.
    return Quad::Pow(1 + percent / 100, Gems());
}

Quad JewelThiefHandler::DamagePercent() const
{
    Quad percent = GemFactor() * 100;
    // Starts behind the thresholds that have effects of their own. With a factor of 1.5 and 1600
    // gems in total, 800 and 1500 are reached, so 150 is doubled twice to 600.
    for (std::size_t i = bonusEffects.size(); i < thresholds.size() && TotalGems() >= thresholds[i]; ++i)
        percent *= 2;
    return percent;
}

bool JewelThiefHandler::PermaUpgradeUnlocked(std::int32_t index) const
{
    // The index counts from zero; one outside the table is simply not unlocked.
    return index >= 0 && index < std::ssize(thresholds) && TotalGems() >= thresholds[static_cast<std::size_t>(index)];
}

// Only the description changes now; the damage follows with the next gem.
void JewelThiefHandler::ValuesChanged()
{
    effect->FireDescriptionUpdated();
}

void JewelThiefHandler::UnlockBonuses()
{
    // Runs at the start and again after each gem, and skips bonuses that have begun. With 60 gems
    // in total the first two run; the third waits for 300.
    for (std::size_t i = 0; i < bonuses.size() && TotalGems() >= thresholds[i]; ++i) {
        const bool forAll = i == 2; // his gear
        // The third is placed on the whole campaign, the others on the hero.
        if (!bonuses[i])
            bonuses[i] = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(bonusEffects[i]),
                forAll ? static_cast<IEffectOwner&>(*activeCampaign) : *hero, {.IsUserAction = true});
    }
}

void JewelThiefHandler::SackOpened(Goober& sack, const ChestLootList& loot)
{
    // The place is copied, as the sack may be gone while its gems are still flying.
    const Vector2 from{std::trunc(sack.X()), std::trunc(sack.Y())};
    const auto toHero = [this, from] {
        // Looks up the hero's slot when it is called, so a move in the meantime is taken into
        // account. If he has left the formation, the gem's goal is where it started.
        return hero->Slot() ? hero->Slot()->GetHeroGlobalPosition() - Vector2{0, aboveFigure} : from;
    };
    for (const Ref<ChestLootDetails>& details : loot)
        if (details->AddDrevaskelRedGemsAmount > 0)
            controller->GetGooberManager().AddGenericGoober(
                gemGraphic, gemGraphic, from, Bind(this, toHero), Bind<&JewelThiefHandler::GemCollected>(this));
}

void JewelThiefHandler::GemCollected()
{
    // Gems count when they arrive, not when the sack opens, and the effect may have ended by then.
    if (!Active())
        return;
    // Both counters must rise before the calls below, which work out the unlocked bonuses and the
    // damage from them.
    ++StatHandlerInstanced().DrevaskelCurrentAdventureGems;
    ++StatHandler().DrevaskelTotalGems;
    StatHandler().StatChanged("DrevaskelTotalGems"_sym);
    UnlockBonuses();
    damage->BaseEffectKey().SetEffectAmount(DamagePercent());
    effect->FireDescriptionUpdated();
}

std::string JewelThiefHandler::GetDescription() const
{
    // Shows only what this adventure's gems add, without the doublings: a factor of 1.061 reads as
    // about 6.1 percent.
    const std::string bonus = engine::Utils::FormatBigNumber((GemFactor() - 1) * 100, false, 4, 4, 3);
    std::string text = base::Concat(Text("gems_collected_this_adventure"_sym, "Gems Collected This Adventure"), ": ",
        Gems(), "\n", Text("bonus_amount_damage"_sym, "Bonus: $amount% Damage", {{"$amount", bonus}}), "\n\n",
        Text("total_gems_collected"_sym, "Total Gems Collected All Adventures"), ": ", TotalGems(), "\n");
    for (std::size_t i = 0; i < thresholds.size(); ++i) {
        // Lists the thresholds reached and then names the next. With 60 gems these are 10 and 50,
        // followed by 300; once all are reached, no next one is named.
        if (TotalGems() < thresholds[i])
            return text + Text("next_bonus_at_x_gems"_sym, "Next Bonus at $amount Gems", {{"$amount", thresholds[i]}});
        text += base::Concat(thresholds[i], ": ", BonusText(i), "\n");
    }
    return text;
}

}
