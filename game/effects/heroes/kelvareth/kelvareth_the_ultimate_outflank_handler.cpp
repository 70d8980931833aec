/*
 * When the hero's ultimate ends while he has a tracked effect from the outflank source, the
 * remaining ultimate cooldowns of the other heroes in the formation are multiplied by one common
 * factor. Heroes on a list in the data are left out. For each cooldown that is cut, the whole
 * seconds saved go into a stat, and two clips play over the hero's button if there is one.
 */
#include "game/effects/heroes/kelvareth/kelvareth_the_ultimate_outflank_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_collections.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/hud/ui_controller.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

void KelvarethTheUltimateOutflankHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackEnded, Bind<&KelvarethTheUltimateOutflankHandler::HeroAttackEnded>(this));
}

void KelvarethTheUltimateOutflankHandler::HeroAttackEnded(
    ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !attack.IsUltimate() || !hero->IncomingTrackedEffects().HasSource("outflank"_sym))
        return;
    // An amount of 25 leaves 0.75 of the cooldown. The lower bound keeps amounts over 100 from
    // making the time negative.
    const float part = std::max(0.f, 1 - static_cast<float>(effectKey->GetDefaultComputedAmount()) / 100);
    const std::vector<std::int32_t> except = SafeRead::ListInt(Data(), "hero_id_blacklist"_sym);
    for (Hero* const other : formation->GetHeroes())
        if (other != hero && !engine::Utils::Contains(except, other->Def().ID))
            Shorten(*other, part);
}

void KelvarethTheUltimateOutflankHandler::Shorten(Hero& other, float part)
{
    AttackDef* const ultimate = other.UltimateAttack();
    // An ultimate that is ready or has less than one second left is passed over, without a stat or
    // clips.
    if (!ultimate || ultimate->CooldownTimer() < 1)
        return;
    const float before = ultimate->CooldownTimer(), after = before * part;
    ultimate->SetCooldownTimer(after);
    // Rounded down for each hero separately: 30 seconds cut to 22.5 save 7.5 and add 7, while a
    // saving of 0.9 adds nothing.
    StatHandler().AddToStatValue(
        "KelvarethTheUltimateAchievement"_sym, std::max(0.f, std::floor(before - after)), gameInstance);
    ShowOnButton(other);
}

void KelvarethTheUltimateOutflankHandler::ShowOnButton(const Hero& other) const
{
    constexpr std::int32_t hitGraphic = 9534, flameGraphic = 4141;
    const OstvarsGameScreen& screen = controller->GameScreen();
    const UIController* const ui = screen.GetUIController(); // none in headless parties
    const engine::Drawable* const button = ui ? ui->FindUltimate(other) : nullptr;
    // Only the clips depend on the button; the cooldown and the stat have been changed before.
    if (!button)
        return;
    // The bounds are in screen coordinates, but the clips are placed in those of the UI layer.
    const Vector2 place = screen.UILayer().GlobalToLocal(button->ScreenBounds().Center());
    // Mirroring is drawn for each clip anew, so the two may face different ways.
    for (const std::int32_t graphic : {hitGraphic, flameGraphic})
        PlayOneTimeClip(graphic, place, screen.UILayer(), {.Mirrored = engine::LooksPart() < 0.5f, .Depth = 9999});
}

}
