/*
 * Sets off the first spore handler found for the hero's upgrades, then plays the ultimate
 * sequence, whose end completes the run. The handler gets this run's attack, so the base class has
 * to start first.
 */
#include "game/visuals/characters/heroes/ombrisca_ultimate.h"

#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/heroes/ombrisca/ombrisca_spore_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationOmbriscaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const UserInstanceHeroHandler& heroes = character->GameController().GameInstance().HeroHandler();
    // The break keeps a party that has both handlers from infesting twice in one run. 3440 is
    // asked first, and with neither the sequence still plays.
    for (const std::int32_t upgrade : {3440, 13250}) // the ability's two versions
        if (auto* const spores = heroes.GetUpgradeHandler<OmbriscaSporeHandler>(upgrade)) {
            spores->InfestSoon(*attackInstance);
            break;
        }
    PlayWithManagedCallback(Graphic(), character->AniFrames().Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

}
