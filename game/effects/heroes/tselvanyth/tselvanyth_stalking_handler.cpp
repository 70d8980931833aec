/*
 * Lets the companion answer her hero's attacks: AddEffect subscribes to the hero's attack start,
 * and each such start makes her use the attack that the effect's data names by ID.
 */
#include "game/effects/heroes/tselvanyth/tselvanyth_stalking_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void TselvanythStalkingHandler::AddEffect()
{
    if (hero)
        listen(hero->OnAttackStarted, Bind<&TselvanythStalkingHandler::AttackStarted>(this));
}

void TselvanythStalkingHandler::AttackStarted()
{
    // Looked up at each attack; an unknown ID makes her skip it, as does an attack of hers that
    // still runs.
    AttackDef* const attack = OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(Data(), "attack_id"_sym));
    FormationCharacter* const panther = Companion();
    if (attack && panther && panther->HasGraphic() && !panther->IsAttacking())
        panther->Attack(*hero, *attack);
}

}
