#include "game/effects/heroes/marveth/marveth_ultimate_handler.h"

#include "engine/display/play_with_callback.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void MarvethUltimateHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void MarvethUltimateHandler::Cancel()
{
    returns = false;
    effect->UnApplyDestroy();
}

void MarvethUltimateHandler::AddEffect()
{
    constexpr std::int32_t strength = 332;
    returns = true;
    ShowForm();
    listen(campaignEvents->HeroSkinChanged, Bind<&MarvethUltimateHandler::HeroSkinChanged>(this));
    ActiveEffectKeyHandler::Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(strength), *hero, {.Source = hero});
}

// Not by TakeForm: he leaves it only after his way back.
void MarvethUltimateHandler::ShowForm()
{
    hero->SetOverrideHeroGraphic(GetPropertyValue("ultimate_graphic_id"_sym, 5275));
}

void MarvethUltimateHandler::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        ShowForm();
}

void MarvethUltimateHandler::RemoveEffect()
{
    FormationCharacter* const figure = Character();
    if (!returns || !figure || !figure->HasGraphic())
        return hero->SetOverrideHeroGraphic({});
    const std::uint32_t pause = hero->PauseAttacks(AttacksPausedFlags::All);
    const std::int32_t attack = figure->StartIsAttackingManually();
    engine::PlayWithCallback::Play(figure->HeroGraphic(), hero->AnimationFrames().Ultimate(),
        Bind(hero,
            [of = hero, figure = Weak<FormationCharacter>(figure), pause, attack] {
                of->ResumeAttacks(pause);
                if (figure)
                    figure->StopIsAttackingManually(attack);
                of->SetOverrideHeroGraphic({});
            }),
        engine::Drawable::PlayMode::Backwards);
}

}
