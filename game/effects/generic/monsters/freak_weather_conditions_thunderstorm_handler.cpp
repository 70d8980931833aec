/*
 * Strikes a random hero with lightning at a regular interval while the effect is active. A looping
 * timer calls StrikeHero, which plays the one shared lightning graphic in two parts, and between
 * them HitHero applies the effects listed in the key's data. RemoveEffect stops the timer and
 * cancels the animation, but leaves the effects that heroes already have.
 */
#include "game/effects/generic/monsters/freak_weather_conditions_thunderstorm_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FreakWeatherConditionsThunderstormHandler::AddEffect()
{
    lightning->LoadFromGraphicID(SafeRead::Int(Data(), "lightning_strike_graphic_id"_sym, 2478));
    timer.Start(SafeRead::Float(Data(), "lightning_strike_time"_sym, 5),
        Bind<&FreakWeatherConditionsThunderstormHandler::StrikeHero>(this), engine::Repeat::Loop);
}

void FreakWeatherConditionsThunderstormHandler::RemoveEffect()
{
    timer.Stop();
    plays.Cancel();
    lightning->RemoveFromParent();
}

void FreakWeatherConditionsThunderstormHandler::StrikeHero()
{
    const FormationSlot* const slot = formation->GetRandomSlotWithHero(true);
    if (!slot)
        return;
    const Vector2 place = slot->HeroGraphic().Position();
    lightning->SetPosition(place);
    lightning->SetZ(place.y + 5);
    controller->GameScreen().CharacterLayer().addChild(lightning);
    // The lightning hits in the middle of its animation.
    const std::int32_t frame = SafeRead::Int(Data(), "strike_frame"_sym, 4);
    // The hero is remembered weakly, as it may be gone before the strike frame. Whoever stood in
    // the slot at the start is hit, not whoever stands there later.
    const auto hit = [this, frame, struck = Weak<Hero>(slot->GetHero())] {
        // Goes on from the strike frame to the end; with the default, the first part covers frames
        // 0 to 4 and this one the rest.
        plays.PlayNew(*lightning, 0, Bind(this, [this] { lightning->RemoveFromParent(); }),
            engine::Drawable::PlayMode::Forwards, frame);
        if (struck)
            HitHero(*struck);
    };
    plays.PlayNew(*lightning, 0, Bind(this, hit), engine::Drawable::PlayMode::Forwards, 0, frame);
}

void FreakWeatherConditionsThunderstormHandler::HitHero(Hero& struck)
{
    for (const Ref<EffectDef>& def :
        EffectDef::GetEffectDefsFromJSONObjectList(SafeRead::ListObject(Data(), "lightning_hit_effects"_sym))) {
        if (!def)
            continue;
        const auto added = New<Effect>(controller, EffectSource(), def, &struck);
        // No reference is kept here, so the effect has to clear itself away when it finishes.
        added->RemoveOnFinish();
        added->CheckRequirementsAndApply();
    }
}

}
