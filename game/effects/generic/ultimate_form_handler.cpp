/*
 * Overrides the hero's graphic for as long as the effect lasts and follows changes of his skin. On
 * a normal end RemoveEffect plays the ultimate's frames backwards and puts the graphic back
 * afterwards; after Cancel, or without a figure to animate, it does so at once.
 */
#include "game/effects/generic/ultimate_form_handler.h"

#include "engine/display/play_with_callback.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void UltimateFormHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void UltimateFormHandler::Cancel()
{
    // RemoveEffect reads this flag, so it has to be cleared before the effect is taken down.
    returns = false;
    effect->UnApplyDestroy();
}

void UltimateFormHandler::AddEffect()
{
    returns = true;
    ShowForm();
    listen(campaignEvents->HeroSkinChanged, Bind<&UltimateFormHandler::HeroSkinChanged>(this));
}

// TakeForm isn't used: it would end the form before the hero has gone back.
void UltimateFormHandler::ShowForm()
{
    hero->SetOverrideHeroGraphic(GetPropertyValue(graphicName, usualGraphic));
}

void UltimateFormHandler::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        ShowForm();
}

void UltimateFormHandler::RemoveEffect()
{
    FormationCharacter* const figure = Character();
    if (!returns || !figure || !figure->HasGraphic())
        return hero->SetOverrideHeroGraphic(hero->GraphicOfEffect());
    // This value and the next go to the callback below, which must give them back, or the hero
    // would stay paused and marked as attacking.
    const std::uint32_t pause = hero->PauseAttacks(AttacksPausedFlags::All);
    const std::int32_t attack = figure->StartIsAttackingManually();
    engine::PlayWithCallback::Play(figure->HeroGraphic(), hero->AnimationFrames().Ultimate(),
        Bind(hero,
            [of = hero, figure = Weak<FormationCharacter>(figure), pause, attack] {
                of->ResumeAttacks(pause);
                // The figure is held weakly, as it can be gone by the time the animation ends.
                if (figure)
                    figure->StopIsAttackingManually(attack);
                of->SetOverrideHeroGraphic(of->GraphicOfEffect());
            }),
        engine::Drawable::PlayMode::Backwards);
}

}
