/*
 * Shows one favourite slot as a button with its number on a badge, a title, a summary and a word
 * for what pressing it does. The constructor builds the parts once, with the summary and the
 * action blank. Init looks up the save by number and fills them in, and it can be repeated
 * whenever the saves change.
 */
#include "game/dialogs/formation_save/console_formation_item.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

namespace
{

constexpr float badgeSize = 72, textLeft = 110, edge = 16;
constexpr float actionWidth = 130, actionRight = 338, actionY = 67; // left of the sign in the lower right corner

}

ConsoleFormationItem::ConsoleFormationItem(std::int32_t number) : DrawableButton("Button_TinyDarkGray"), number(number)
{
    MatchTextSize = false;
    SetDimensions(FullWidth, FullHeight);
    badge = engine::AddIcon(*this, "WeeklyChallenge_Star", {badgeSize, badgeSize}, {edge, edge});
    // Without this the badge could take the pointer from the button it lies on.
    badge->SetMouseEnabled(false);
    badge->SetMouseChildren(false);
    // Same left edge and width as the badge, so the centred number sits in its middle.
    engine::AddLabel(*this, base::Concat(number), "Zhavarr26",
        {.at = {edge, 36}, .width = badgeSize, .align = "center", .outlined = true});
    engine::AddLabel(*this, base::Concat(game::Text("favorite_slot"_sym, "Favorite Slot"), " ", number), "Zhavarr16",
        {.at = {textLeft, 12}});
    summary = engine::AddLabel(*this, "", "Zhavarr12", {.at = {textLeft, 36}});
    // The field runs from 338 - 130 = 208 to 338 and is aligned right, so words of different
    // lengths end at the same place.
    action = engine::AddLabel(*this, "", "Zhavarr16",
        {.at = {actionRight - actionWidth, actionY}, .width = actionWidth, .align = "right", .outlined = true});
    action->SetVisible(false);
}

void ConsoleFormationItem::Init(OstvarsGameController& controller)
{
    const FormationSaveV2Def* const save
        = controller.GameInstance().FormationSaveHandler().GetFavoriteFormation(number);
    // Null means that the slot is empty. The dialog later reads this flag to choose between
    // loading and saving.
    hasFormation = save;
    badge->SetGreyscale(!hasFormation);
    engine::ChangeText(*summary, save ? Summary(*save) : game::Text("OPEN_TEXT"_sym, "Open"));
    engine::ChangeText(*action, save ? game::Text("LOAD_TEXT"_sym, "Load") : game::Text("new"_sym, "New"));
    // Set on each Init, since a slot can be filled after the item was made.
    SetHold(hasFormation);
}

bool ConsoleFormationItem::OnGamepadSelectionChanged(bool selected)
{
    action->SetVisible(selected);
    return DrawableButton::OnGamepadSelectionChanged(selected);
}

std::string ConsoleFormationItem::Summary(const FormationSaveV2Def& save)
{
    const UserData& user = UserData::Instance();
    std::int32_t heroes = 0, featSlots = 0, feats = 0;
    // Ids of zero or less are places without a hero: {5, 0, 7} counts two heroes and adds the feat
    // slots of 5 and 7 only.
    for (const std::int32_t id : save.Formation)
        if (id > 0) {
            ++heroes;
            featSlots += user.FeatHandler().GetHeroFeatSlotCount(id);
        }
    // Counts the chosen feats in the same way: {3, 0, 8} adds 2.
    for (const auto& [hero, ids] : save.Feats)
        feats += std::int32_t(std::ranges::count_if(ids, [](std::int32_t id) { return id > 0; }));
    std::string text = base::Concat(
        heroes, " ", heroes == 1 ? game::Text("VALDRUN_TEXT"_sym, "Valdrun") : game::Text("valdruns"_sym, "Valdruns"));
    // The line is left out for a player who owns no familiars.
    if (const std::int32_t owned = user.FamiliarHandler().FamiliarsByID().Count(); owned > 0)
        text += base::Concat(
            "\n", save.GetFamiliarCount(), " / ", owned, " ", game::Text("FAMILIARS_TEXT"_sym, "Familiars"));
    // With six slots among the heroes and four feats chosen, this reads "4 / 6" before the word.
    return text + base::Concat("\n", feats, " / ", featSlots, " ", game::Text("FEATS_TEXT"_sym, "Feats"));
}

}
