/*
 * Turns a familiar's assignment into the short text that names its job. The number that comes with
 * the type has no fixed meaning: it is a seat for heroes and ultimates, goes to the potion dialog
 * for a buff group, and is a buff ID for a single buff.
 */
#include "game/visuals/familiars/familiar_task.h"

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

std::string FamiliarTask(AssignmentType type, std::int32_t slot, QuellaneGameInstance& party)
{
    // This number skips the lookup, so hero is null and a Seat reads "Level Player Attack". For
    // other numbers the lookup comes before the switch, so buff IDs pass through it too; only Seat
    // and UltimateSpecific use the result.
    constexpr std::int32_t playersAttack = 99;
    const Hero* const hero = slot == playersAttack ? nullptr : party.HeroHandler().GetHeroInSeat(slot);
    switch (type) {
    case AssignmentType::Ultimates:
        return game::Text("roaming_ultimate"_sym, "Roaming Ultimate");
    case AssignmentType::Clicks:
        return game::Text("player_attack"_sym, "Player Attack");
    case AssignmentType::Seat:
        return hero ? game::Text("level_hero"_sym, "Level $hero_name", {{"$hero_name", hero->Def().Name()}})
                    : game::Text("level_player_attack"_sym, "Level Player Attack");
    case AssignmentType::UltimateSpecific:
        // Needs both a hero and its ultimate, since the text joins the two names; otherwise the
        // general words stand in.
        return hero && hero->UltimateAttack()
            ? base::Concat(hero->UltimateAttack()->Name, " (", hero->Def().Name(), ")")
            : game::Text("ultimate_attack"_sym, "Ultimate Attack");
    case AssignmentType::BuffType: {
        const BuffGroupDef* const group = PotionManagerDialog::GetBuffGroupForFamiliarAssignment(slot);
        return group ? group->Title : "error";
    }
    case AssignmentType::BuffSpecific: {
        const BuffDef* const buff = OstvarsGameDataSet::Instance().GetBuffDefByID(slot);
        return buff ? buff->Name : "error";
    }
    case AssignmentType::AutoProgress:
        return game::Text("auto_progress"_sym, "Auto Progress");
    case AssignmentType::None:
        break;
    }
    // Reached by None, and by a value that has no case above.
    return game::Text("NONE_TEXT"_sym, "None");
}

}
