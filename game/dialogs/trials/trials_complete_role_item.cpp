/*
 * Fills a row with one player's role, name, hero and total damage, on top of what TrialsSeatRow
 * provides. Init sets the content and Layout the places; the damage has a box of its own at the
 * right end.
 */
#include "game/dialogs/trials/trials_complete_role_item.h"

#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"

namespace game
{

// The members are initialized in declared order, so the box is added before the two labels that
// lie on it.
TrialsCompleteRoleItem::TrialsCompleteRoleItem()
    : damageGround(engine::AddPanel(*this, "Trials_Box")),
      damage(engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true, .color = TrialsLook::Butter})),
      damageTitle(engine::AddLabel(*this, game::Text("damage"_sym, "Damage"), "Verdana12", {.color = TrialsLook::Pale}))
{
}

void TrialsCompleteRoleItem::Init(const TrialsPlayerDef& player)
{
    // May be null: the row then says "None", and ShowPictures gets the null as well.
    const HeroDef* const hero = player.GetHeroDef();
    engine::ChangeText(*title, player.RoleDef ? player.RoleDef->Name : std::string());
    TrialsLook::ShowPlayerName(*second, player.Name());
    engine::ChangeText(*third, hero ? hero->Name() : game::Text("none"_sym, "None"));
    ShowPictures(player.RoleDef, hero);
    SetLook(player.IsActivePlayer() ? Look::Own : Look::Taken);
    engine::ChangeText(*damage, engine::Utils::FormatBigNumber(player.AllDaysTotalZhavarrDamage));
}

void TrialsCompleteRoleItem::Layout(std::int32_t width, std::int32_t height)
{
    TrialsSeatRow::Layout(width, height);
    constexpr float edge = 6;
    // The box is sized by the row's height: a row of 540 x 80 gives 2 * 80 - 18 = 142 wide and 68
    // high, at x = 540 - 142 - 6 = 392.
    const float wide = 2 * size.y - 3 * edge;
    const Rect area{size.x - wide - edge, edge, wide, size.y - 2 * edge};
    damageGround->SetPosition(area.Position());
    damageGround->SetWidth(area.width);
    damageGround->SetHeight(area.height);
    engine::Column(0, {damage, damageTitle}, engine::Across::Middle).PlaceInMiddleOf(area);
}

}
