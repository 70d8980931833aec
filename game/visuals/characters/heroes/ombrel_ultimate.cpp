/*
 * Changes the hero's graphic and applies an effect built from a randomly chosen variant. Start
 * picks the variant and first ends earlier ultimates still on the hero; if one has to return, its
 * callback continues the run, otherwise Transform follows at once. From there the steps are
 * Transform, ChangeGraphic and Act, with the ultimate sequence played before and after the change.
 * The ability field marks that Act has happened, and a timer stops runs that hang.
 */
#include "game/visuals/characters/heroes/ombrel_ultimate.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/ombrel/ombrel_ultimate_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/server/server_requests.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

const Json& UsualVariants()
{
    static const Json variants = *Json::Parse(R"([
        {"character_graphic": 2612, "effect_id": 116, "duration": 30},
        {"character_graphic": 2611, "effect_id": 117, "spawn_pomble": true, "num_attacks": 5,
            "attack_effect": "hero_dps_multiplier_mult,100"},
        {"character_graphic": 2610, "effect_id": 118, "duration": 30}])");
    return variants;
}

}

void FormationCharacterAnimationOmbrelUltimate::Start(const AttackRun& run)
{
    constexpr float longest = 20; // seconds
    FormationCharacterAnimation::Start(run);
    // Needed before ChooseVariant and EndFormerOnes, which both read the hero.
    hero = run.Attack->GetHero();
    ability = nullptr;
    ChooseVariant(run.Attack->GetAttackDef()->AnimationInfo()->AllData["options"_sym]);
    // The report comes before Stop, because Deactivate clears the two values it tells about.
    StartTimer(longest, Bind(this, [this] {
        ReportTimeout();
        Stop();
    }));
    waits = EndFormerOnes();
    if (!waits)
        Transform();
}

// This run of the game reports it three times at most.
void FormationCharacterAnimationOmbrelUltimate::ReportTimeout() const
{
    static std::int32_t reportsLeft = 3;
    if (reportsLeft < 1)
        return;
    --reportsLeft;
    const auto truth = [](bool value) { return value ? "True" : "False"; };
    // The first value tells whether a former ultimate still had to return, the second whether Act
    // had been reached. False and True together mean that the effect was applied but its
    // transformation did not end.
    ServerRequests::Instance().ReportException("ombrel_ultimate",
        base::Concat("FormationCharacterAnimationOmbrelUltimate failed with Timeout()\n\n(WaitingForCompletion: ",
            truth(waits), ") (calledDoEffect: ", truth(ability), ")"),
        {});
}

void FormationCharacterAnimationOmbrelUltimate::ChooseVariant(const Json& options)
{
    // The list in the attack's data replaces the usual one as a whole; the two are not merged.
    const auto variants = options.Items().empty() ? UsualVariants().Items() : options.Items();
    const auto index
        = static_cast<std::size_t>(engine::Utils::GetRandom(0, static_cast<std::int32_t>(variants.size())));
    variant = variants[index];
    graphic = SafeRead::Int(variant, "character_graphic"_sym);
    if (const HeroSkinDef* const skin = hero->SkinDef()) {
        // The skin's list runs parallel to the variants. With two graphics in it, index 2 keeps
        // the variant's own. Only the graphic is exchanged, and the effect still gets the variant
        // as it was.
        const auto graphics = SafeRead::ListInt(skin->Properties, "ultimate_override_graphics"_sym);
        if (index < graphics.size())
            graphic = graphics[index];
    }
}

bool FormationCharacterAnimationOmbrelUltimate::EndFormerOnes()
{
    bool returns = false;
    // Goes through a copy, since destroying or finishing an effect may change the hero's
    // collection during the loop.
    for (const Ref<EffectKey> key : engine::Utils::ToList(
             hero->EffectKeys().GetEffectsByKey("ombrel_ultimate"_sym, ParentMode::DontIncludeParents))) {
        const Ref<OmbrelUltimateHandler> former = key->GetActiveEffectKeyHandler<OmbrelUltimateHandler>();
        // An effect without an active handler has nobody to return, so it is removed without
        // waiting.
        if (!former) {
            key->ParentEffect().UnApplyDestroy();
            continue;
        }
        // Only the first former one gets the callback. With two of them both are finished, but
        // Transform still runs once.
        if (!std::exchange(returns, true))
            former->OnReturnedFromUltimate.Add(WhileRunning([this] {
                waits = false;
                Transform();
            }));
        former->FinishAttack();
    }
    return returns;
}

void FormationCharacterAnimationOmbrelUltimate::Play(void (FormationCharacterAnimationOmbrelUltimate::*then)())
{
    PlayWithManagedCallback(
        Graphic(), character->AniFrames().Ultimate(), Bind(this, [this, then](bool) { (this->*then)(); }));
}

void FormationCharacterAnimationOmbrelUltimate::Transform()
{
    Play(&FormationCharacterAnimationOmbrelUltimate::ChangeGraphic);
}

void FormationCharacterAnimationOmbrelUltimate::ChangeGraphic()
{
    SetExpectingHeroGraphicChange(true); // the change of graphic would otherwise end the run
    hero->SetOverrideHeroGraphic(graphic);
    // Lowered at once, so that only this change is excused.
    SetExpectingHeroGraphicChange(false);
    Play(&FormationCharacterAnimationOmbrelUltimate::Act);
}

void FormationCharacterAnimationOmbrelUltimate::Act()
{
    // Keeps the effect from being applied twice. The field is set before the effect is applied, so
    // a Deactivate caused by that does not act again either.
    if (ability)
        return;
    Json data;
    data.Set("variant"_sym, variant);
    ability = New<Effect>(
        &character->GameController(), hero, EffectDef::GetEffectDefFromString("ombrel_ultimate", data), hero);
    ability->SetOwner(hero);
    ability->RemoveOnFinish();
    ability->CheckRequirementsAndApply();
    // Without an active handler nothing would report the end of the transformation, and the run
    // would hang until the timer, so it completes right away.
    if (auto* const handler = ability->BaseEffectKey().GetActiveEffectKeyHandler<OmbrelUltimateHandler>())
        handler->WhenTransformed(WhileRunning([this] { Complete(); }));
    else
        Complete();
}

// Interrupted before she has acted, she acts now: the ultimate is not lost.
void FormationCharacterAnimationOmbrelUltimate::Deactivate(bool finished)
{
    waits = false;
    // Acts only for a hero that still has a controller. The fields are cleared afterwards, as Act
    // needs the hero and sets ability.
    if (!ability && hero && hero->Controller())
        Act();
    ability = nullptr;
    hero = nullptr;
    FormationCharacterAnimation::Deactivate(finished);
}

}
