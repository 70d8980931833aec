/*
 * Shows falling snow over a monster while it is stunned by an attack of the hero.
 * MonsterStunnedChanged starts the snow and keeps it in a table by monster, which also prevents a
 * second one. StopSnow takes it away when the stun finishes, the monster is deactivated or the
 * ability is removed.
 */
#include "game/effects/heroes/shorvick/shorvick_stun_helper_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

// Wraps a particle system so that it can serve as the graphic of an overlay. It starts in the
// constructor and spawns flakes within the given box until Stop.
class ShorvickStunHelperHandler::Snow : public engine::Drawable
{
public:
    Snow(QuellaneGameInstance& party, const Rect& where)
    {
        const std::string flakes[] = {"Effect_SnowflakeParticle", "Effect_Snowflake1", "Effect_Snowflake2"};
        snow->SetParticleGraphics(flakes);
        snow->SpawnShape = ParticleSystem::GetBoxSpawnShape(where);
        snow->RemoveDrawablesWhenDone = false;
        snow->SpawnRate = 100;
        snow->InitialVelocity = {0, 30};
        snow->VelocityJitter = {10, 20};
        snow->SetTimeToLive(1);
        // A flake grows from nothing to three quarters of its size in the first tenth of its life,
        // then shrinks to nothing. Its alpha does the same with a peak of one half, so flakes
        // neither pop up nor vanish suddenly.
        snow->ScaleLerp.Add({0, 0}, 0);
        snow->ScaleLerp.Add({0.75f, 0.75f}, 0.1f);
        snow->ScaleLerp.Add({0, 0}, 1);
        snow->AlphaLerp.Add(0, 0);
        snow->AlphaLerp.Add(0.5f, 0.1f);
        snow->AlphaLerp.Add(0, 1);
        snow->TintLerp.SetOverride(Color::FromHsv({200.f / 360, 0.35f, 1}));
        addChild(snow);
        addChild(&snow->ParticleLayer());
        snow->Activate(&party);
    }
    void Stop() { snow->Deactivate(); }

private:
    const Ref<ParticleSystem> snow = New<ParticleSystem>();
};

ShorvickStunHelperHandler::ShorvickStunHelperHandler()
{
    // One definition serves all monsters, and RemoveOverlay is given the same one again.
    overlay.ManualGraphic = "shorvick_stun_overlay";
    overlay.OffsetY = -15;
    overlay.SortOffset = -9999;
}

void ShorvickStunHelperHandler::AddEffect()
{
    listen(campaignEvents->MonsterStunnedChanged, Bind<&ShorvickStunHelperHandler::MonsterStunnedChanged>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&ShorvickStunHelperHandler::StopSnow>(this));
}

void ShorvickStunHelperHandler::RemoveEffect()
{
    // The loop runs over a copy because StopSnow removes entries.
    for (const auto& [monster, snow] : Dictionary(snows))
        if (monster)
            StopSnow(*activeCampaign, *monster);
    snows.Clear();
}

void ShorvickStunHelperHandler::MonsterStunnedChanged(
    ActiveCampaignData& campaign, Monster& monster, IEffectSource* source, MonsterStunState state)
{
    // The end of a stun stops the snow whoever caused it. A monster without snow is no problem, as
    // StopSnow looks it up first.
    if (state == MonsterStunState::Finished)
        return StopSnow(campaign, monster);
    // The source has to be an attack and the hero's own, so stuns that come from other kinds of
    // sources bring no snow. A further stun leaves the snow that is there.
    if (state != MonsterStunState::Added || !hero || !OstvarsObjects::GetThisAs<AttackSource>(source)
        || source->AsHero() != hero || snows.Contains(&monster) || gameInstance->IsHeadless())
        return;
    const auto snow = New<Snow>(*gameInstance, monster.GetBounds());
    snows[&monster] = snow;
    monster.AddOverlay(overlay).SetManualGraphic(*snow);
}

void ShorvickStunHelperHandler::StopSnow(ActiveCampaignData&, Monster& monster)
{
    const Ref<Snow> snow = snows.Get(&monster);
    if (!snow)
        return;
    snows.Remove(Weak<Monster>(&monster));
    snow->Stop();
    monster.RemoveOverlay(overlay, false);
}

}
