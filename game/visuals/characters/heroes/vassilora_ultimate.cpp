/*
 * Picks the active monster that carries the most effects put on by heroes, makes it the base
 * target and hands over to the ranged attack. The target has to be replaced before the base Start,
 * which receives the same run.
 */
#include "game/visuals/characters/heroes/vassilora_ultimate.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

std::int32_t CountEffectsOfHeroes(const Monster& monster)
{
    // Keys from other sources, such as monsters, don't count.
    return static_cast<std::int32_t>(std::ranges::count_if(
        const_cast<Monster&>(monster).EffectKeys().GetAllEffectKeys(ParentMode::DontIncludeParents),
        [](const EffectKey* key) { return OstvarsObjects::IsThis<Hero>(key->Source()); }));
}

}

void FormationCharacterAnimationVassiloraUltimate::Start(const AttackRun& run)
{
    const OstvarsGameController& party = character->GameController();
    Monster* chosen = nullptr;
    // Starting at -1 lets a monster without effects be chosen too. Among equals the first wins: of
    // 2, 5 and 5 it is the second monster.
    std::int32_t most = -1;
    for (const Ref<Monster>& monster : party.GetArea().ActiveMonsters())
        if (const std::int32_t count = CountEffectsOfHeroes(*monster); count > most) {
            most = count;
            chosen = monster;
        }
    // With no active monster the run keeps the targets it came with, and nothing is counted.
    if (chosen) {
        run.Targets->ClearTargets();
        run.Targets->AddManualBaseTarget(*chosen, 1);
        party.GameInstance().StatHandler().CountForAccount("VassiloraMasterTracker"_sym, most);
    }
    FormationCharacterAnimationRangedAttack::Start(run);
}

}
