/*
 * Marks a monster for a limited time and answers each hit on it with extra damage. AddEffect finds
 * the monster, shows the overlay and starts the timer; SingleHit counts and damages until TimeIsUp
 * ends the whole effect. RemoveEffect takes the mark away and, for one particular hero, reports
 * the number of hits to a stat.
 */
#include "game/effects/generic/monsters/monster_additional_bud_damage_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t bravannick = 126;

}

void MonsterAdditionalBUDDamageHandler::AddEffect()
{
    hits = 0;
    monster = OstvarsObjects::GetThisAs<Monster>(effect->DefaultTarget());
    listen(campaignEvents->HeroAttackSingleHit, Bind<&MonsterAdditionalBUDDamageHandler::SingleHit>(this));
    overlay = {};
    overlay.GraphicID = SafeRead::Int(Data(), "overlay_graphic_id"_sym);
    overlay.OffsetY = SafeRead::Int(Data(), "overlay_graphic_offset_y"_sym);
    // An id of zero or less means no overlay; RemoveEffect makes the same test, so it only removes
    // what was added.
    if (monster && overlay.GraphicID > 0)
        monster->AddOverlay(overlay);
    // The duration only runs down while the game's own timers run.
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    timer.Start(
        float(SafeRead::Int(Data(), "duration"_sym, 1)), Bind<&MonsterAdditionalBUDDamageHandler::TimeIsUp>(this));
}

void MonsterAdditionalBUDDamageHandler::RemoveEffect()
{
    timer.Stop();
    if (monster && overlay.GraphicID > 0)
        monster->RemoveOverlay(overlay, false);
    // From here on SingleHit returns at once, so the count is final before it is reported.
    monster = nullptr;
    if (hero && hero->Def().ID == bravannick)
        StatHandler().SetStatMax("bravannick_i_thought_i_told_you_to_yield"_sym, hits, gameInstance);
}

void MonsterAdditionalBUDDamageHandler::TimeIsUp()
{
    // Keeps the effect alive until UnApplyDestroy has returned, even if other references to it are
    // dropped on the way.
    const Ref<Effect> ended = effect;
    ended->UnApplyDestroy();
}

void MonsterAdditionalBUDDamageHandler::SingleHit(
    ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget& target)
{
    if (!monster || target.GetMonster() != monster)
        return;
    ++hits;
    std::optional<CritInstance> noCrit = CritInstance();
    // With an amount of 3 and an ultimate damage of 1000 each hit adds 3000, credited to the
    // attacking hero.
    monster->DamageMonster(effectKey->GetDefaultComputedAmount() * activeCampaign->UltimateDamageDPS(),
        MonsterDamageCategory::Other, attack.GetHero(), {.PopDamage = true, .IgnoreDebuffs = true, .Crit = &noCrit});
}

}
