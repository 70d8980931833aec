/*
 * Puts one random hero out of action per area, from minArea on. AreaReached runs at the game's
 * start and after each area transition and has TimeOutRandomHero disable a hero, lock its slot and
 * float its figure up and down. ReleaseHero undoes all this when a transition starts, when the
 * rule ends and before another hero is chosen. The fields slot and disableHeroEffect hold the
 * state of that one pause.
 */
#include "game/rules/active/time_out_game_rule.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// Over the hero's usual place.
constexpr float floatBottom = -25;
constexpr float floatTop = -50;
constexpr float floatTime = 2;

// Built anew for adding and for removing the overlay. Both must describe the same source, as
// ReleaseHero finds the overlay by it.
OverlaySource TimeOutOverlay()
{
    Json data = Json::Dictionary();
    data.Set("active_graphic_id"_sym, 20785);
    return OverlaySource(data);
}

}

TimeOutGameRule::TimeOutGameRule(const Json& details) : minArea(SafeRead::Int(details, "min_area"_sym)) { }

void TimeOutGameRule::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    ActiveCampaignEventDispatcher& events = to.ActiveCampaign().EventDispatcher();
    listen(events.GameStarted, Bind<&TimeOutGameRule::AreaReached>(this));
    listen(events.AreaChangedTransitionStart, Bind<&TimeOutGameRule::ReleaseHero>(this));
    listen(events.AreaChangedTransitionComplete, Bind<&TimeOutGameRule::AreaReached>(this));
}

void TimeOutGameRule::RemoveEffects()
{
    listen.Clear();
    ReleaseHero();
}

void TimeOutGameRule::AreaReached(ActiveCampaignData& campaign)
{
    // There is room for one paused hero; a second choice without this would overwrite the slot and
    // leave the first one locked.
    ReleaseHero();
    if (campaign.CurrentAreaID() >= minArea && !controller->Transitioning()) // the party may go on at once
        TimeOutRandomHero();
}

void TimeOutGameRule::TimeOutRandomHero()
{
    slot = controller->GetFormation().GetRandomSlotWithHero(false);
    if (!slot)
        return;
    Hero& hero = *slot->GetHero();
    disableHeroEffect = New<Effect>(controller, &controller->ActiveCampaign(),
        EffectDef::GetEffectDefFromString("disable_hero_properties,1,0,0,1"), &hero);
    disableHeroEffect->CheckRequirementsAndApply();
    slot->SetLocked(true);
    // Offline the hero is disabled and locked without any visuals, which is why ReleaseHero asks
    // for the overlay before removing it.
    if (controller->GameInstance().InOfflineMode())
        return;
    OverlayDef looks;
    looks.OffsetY = -60;
    looks.SortOffset = 9999;
    looks.PlayMode = OverlayPlayMode::PlayAlways;
    looks.Additive = true;
    looks.Sequence = 0;
    hero.AddOverlayGraphic(TimeOutOverlay(), false, false, looks);
    slot->HeroGraphic().Idle();
    slot->HeroGraphic().HeroGraphic().gotoAndStop(0);
    Float(floatBottom, floatTop);
}

void TimeOutGameRule::ReleaseHero()
{
    if (const Ref<Effect> ended = std::exchange(disableHeroEffect, nullptr))
        ended->UnApplyDestroy();
    // The tween's step reads slot, which is null from the next line on, so it has to stop first.
    floatTween.Stop();
    FormationSlot* const released = std::exchange(slot, nullptr);
    if (!released)
        return;
    // The slot may have lost its hero meanwhile; its figure and lock are reset all the same.
    if (Hero* const hero = released->GetHero())
        if (const OverlaySource overlay = TimeOutOverlay(); hero->HasOverlayGraphic(overlay))
            hero->RemoveOverlayGraphic(overlay);
    released->HeroGraphic().RestoreDefaultPosition();
    released->HeroGraphic().SetNormalGraphicState();
    released->HeroGraphic().RestoreAnimation();
    released->SetLocked(false);
}

void TimeOutGameRule::Float(float from, float to)
{
    floatTween.Init(Bind(this,
                        [this](float y) {
                            // The offset is added to the default position, not the current one, so
                            // the steps don't add up.
                            FormationCharacter& figure = slot->HeroGraphic();
                            figure.SetHeroPos({figure.X(), figure.DefaultPosition.y + y}, true);
                        }),
        engine::SimpleTween::QuadEaseInOut, from, to, floatTime);
    // Starts again with the ends swapped: from -25 to -50 in 2 seconds, then back in 2 more. This
    // goes on until ReleaseHero stops the tween.
    floatTween.OnFinish = Bind(this, [this, from, to] { Float(to, from); });
}

}
