/*
 * Shows the hit that ultimates are based on, as a short number in the readout and in detail in a
 * tooltip above it. UpdateUltDPS refreshes the number and, while tooltipShown is set, the tooltip
 * as well; ShowDamageTooltip and HideDamageTooltip switch that flag. The figures are read anew
 * from the active campaign on each call. FillDamageTooltip both builds the tooltip's content and
 * puts it on the screen, so it serves for opening and for refreshing.
 */
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/hud/bottombar/ultimates_bar.h"

// The damage that all ultimates are based on: the party's highest hit, which loses its worth with time.
namespace game
{

using engine::Utils::FormatBigNumber;
using engine::Utils::Replace;

std::string UltimatesBar::UltDPSDesc()
{
    return game::Text("base_ultimate_damage"_sym,
        "{Base Ultimate Damage}:\nYour \"{BUD}\" is based on the DPS of the highest hit that any Valdrun has recently "
        "achieved against a single enemy. This value slowly degrades over time until it is replaced with a bigger hit. "
        "Ultimate attacks and Fire Breath potions do damage based upon this number.");
}

void UltimatesBar::UpdateUltDPS()
{
    // Without a parent the holder is not on display, so neither the number nor the tooltip needs
    // any work.
    if (!ultDPSHolder->HasParent())
        return;
    engine::ChangeText(*ultDPSText, FormatBigNumber(controller->ActiveCampaign().UltimateDamageDPS()));
    if (tooltipShown)
        FillDamageTooltip();
}

void UltimatesBar::ShowDamageTooltip()
{
    tooltipShown = true;
    FillDamageTooltip();
}

void UltimatesBar::HideDamageTooltip()
{
    tooltipShown = false;
    tooltip->Hide();
}

void UltimatesBar::FillDamageTooltip()
{
    const ActiveCampaignData& campaign = controller->ActiveCampaign();
    const AreaLevel* const area = campaign.CurrentArea();
    // Between areas, when there is no current one, the line shows a health of 0.
    const std::string health = game::Text("area_base_monster_health"_sym, "Area Base Monster Health: {$health}",
        {{"$health", FormatBigNumber(area ? area->Health() : 0, true)}});
    // Both stay empty while no hero holds the highest hit. The tooltip then has just the
    // description and the area's health, without a portrait.
    std::string hit, bigger;
    const Hero* const hero = campaign.HighestHitHero();
    if (hero) {
        const Quad damage = campaign.HighestHitDamage();
        const double cooldown = campaign.HighestHitCooldown();
        // A percentage with two decimals: a decay factor of 0.8766 gives 1234 / 100 = 12.34. A
        // factor above 1 counts as no degradation. Only a value that rounds to 100 exceeds 99.99
        // below, and it is shown as "99.99+".
        const double degradation = std::nearbyint(std::max(0.0, 1 - campaign.HighestHitDecay()) * 10000) / 100;
        hit = game::Text("hit_amount_dmg_over_time"_sym, "{Hit}: $amount DMG / $timeInSeconds = $dps DPS");
        hit = Replace(hit, "$amount", FormatBigNumber(damage));
        hit = Replace(hit, "$timeInSeconds",
            base::Concat(FormatBigNumber(cooldown), game::Text("second_word_abbreviated"_sym, "s")));
        // 600 damage with a cooldown of 4 seconds reads as 150 DPS. With no cooldown the damage
        // itself stands in, which avoids a division by zero.
        hit = Replace(hit, "$dps", FormatBigNumber(cooldown > 0 ? damage / cooldown : damage));
        std::string by = game::Text("by_hero_time_ago"_sym, "{By}: $heroName $time ago ($amount% Degradation)");
        by = Replace(by, "$heroName", hero->Def().Name());
        by = Replace(by, "$time",
            engine::Utils::FormatTime2(std::int32_t(std::ceil(campaign.TimeSinceHighestHit())),
                engine::Utils::TimeResolution::Seconds, true, 2));
        by = Replace(by, "$amount", degradation > 99.99 ? "99.99+" : engine::Utils::FormatNumber(degradation, "0.##"));
        // Both lines have an $amount of their own, so they are joined only after each has been
        // filled in.
        hit = base::Concat(hit, "\n", by);
        bigger = base::Concat("{", game::Text("bud"_sym, "BUD"), "}: ", FormatBigNumber(campaign.UltimateDamageDPS()),
            " ", game::Text("DPS_TEXT"_sym, "DPS"));
    }
    tooltipData.Clear();
    tooltipData.BuildWithCornerPortrait(
        UltDPSDesc(), hit, bigger, hero ? &hero->Def() : nullptr, hero ? 440 : 400, health);
    tooltipData.DescriptionHasHighlight = tooltipData.BigDescriptionHasHighlight
        = tooltipData.BiggerDescriptionHasHighlight = tooltipData.LowerDescriptionHasHighlight = true;
    tooltip->Init(tooltipData, {.textAlignment = "left", .reduceSpacing = true});
    tooltip->Show(
        *engine::DialogManager::Instance().TooltipLayer(), ultDPSHolder->ScreenBounds(), ToolTipPosition::Above, 25);
}

}
