/*
 * Runs a one-second spell whose flash, blow and fog come at fixed moments of its own clock, not at
 * frames of a graphic. Update finds the moments that the last step has crossed. Cast doesn't call
 * WaitFor, so the attack completes with the figure, whether or not the spell has ended.
 */
#include "game/visuals/characters/heroes/bazzoon_ultimate_fireworks.h"

#include "engine/core/simple_tween.h"
#include "engine/core/sound_player.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/light_flash_effect.h"

namespace game
{

using engine::Drawable;

namespace
{

class Firework : public BazzoonSpell
{
public:
    Firework(HeroAttackInstance& attack, Quad damage) : BazzoonSpell(attack, "firework_data"_sym, damage)
    {
        if (!IsDrawn())
            return;
        const auto node = New<Drawable>(22055);
        node->SetMouseEnabled(false);
        node->SetPosition(SafeRead::Vector2(data, "firework_position"_sym));
        Party().GameScreen().CharacterLayer().addChild(node); // a long graphic outlasts the spell
        engine::PlayWithCallback::Play(*node, 0, Bind<&Drawable::RemoveFromParent>(node.Get()));
    }

    static constexpr float Seconds = 1;

protected:
    void Update(float elapsed) override
    {
        constexpr float flashAt = 4 / 30.f, strikeAt = 7 / 30.f, fogAt = 0.9f;
        const float before = std::exchange(passed, passed + elapsed);
        // True in the one step that crosses the moment. From 0.10 to 0.15 crosses flashAt (about
        // 0.133); a long step from 0 to 0.25 crosses strikeAt (about 0.233) as well, and both
        // happen in order.
        const auto comes = [&](float moment) { return before < moment && passed >= moment; };
        if (IsDrawn() && comes(flashAt))
            Flash();
        if (comes(strikeAt))
            StrikeAll();
        if (comes(fogAt))
            BringWeather("fog_effect"_sym, WeatherType::Fog);
    }
    void Ended() override
    {
        // Stopped before the light is removed, so that the fade no longer writes to it.
        fade.Stop();
        if (flash)
            Party().GameScreen().GameWorldLayer().RemoveLiveEffect(flash);
        BazzoonSpell::Ended();
    }

private:
    void Flash()
    {
        flash = New<LightFlashEffect>();
        Party().GameScreen().GameWorldLayer().AddLiveEffect(flash);
        // By itself: the light would otherwise stay when this kills the last monsters, and the party leaves.
        fade.Init(Bind<&Firework::Shine>(this), engine::SimpleTween::EaseLinear, 0.5f, 0, 0.5f);
        // Gives the light its starting strength now instead of at the fade's next update.
        fade.ForceUpdateCall();
        if (Party().GameInstance().IsForgroundInstance())
            engine::SoundPlayer::Instance().PlaySound(57, 0.5f);
    }
    // The option is read at each update, so a change also affects a flash that is already fading.
    void Shine(float strength) { flash->ApplyPercent = UserOptions::Instance().DisableFlashingEffects ? 0 : strength; }
    void StrikeAll()
    {
        Party().GameScreen().ShakeScreen(20, 0.1f);
        for (Monster* const monster :
            Party().GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS, 0.f)) {
            // If this blow ends the spell, the Give after it finds it no longer running and
            // applies nothing.
            Strike(*monster);
            Give("stun_effect"_sym, monster);
        }
    }

    float passed = 0; // seconds
    Ref<LightFlashEffect> flash; // none in headless parties
    engine::SimpleTween fade;
};

}

void FormationCharacterAnimationBazzoonUltimateFireworks::Cast()
{
    New<Firework>(*attackInstance, dmg)->Begin(Firework::Seconds, AftermathLimit::Adventure);
}

}
