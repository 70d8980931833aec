/*
 * Draws one favourite formation as a small panel that can be filled again and again. The
 * constructor builds every part once, and Init then looks up the save and switches between the
 * placed heroes and the "no save" text. The familiar count is added last, and just for a filled
 * save.
 */
#include "game/hud/bottombar/formation_preview.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/dialogs/formation_save/formation_save_dialog_preview.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/user_familiar_handler.h"

namespace game
{

FormationPreview::FormationPreview(OstvarsGameController* controller)
    : controller(controller),
      background(engine::AddPanel(*this, "BGStandard", {0, 0, Width, Height})),
      places(New<FormationSaveDialogPreview>()),
      previewText(engine::AddLabel(*this, "", "Zhavarr16", {.at = {0, 8}, .width = Width, .align = "center"})),
      noSaveText(engine::AddLabel(*this, game::Text("no_save_data_found_text"_sym, "No Save Data Found"), "Zhavarr18",
          {.at = {0, Height / 2}, .width = Width, .align = "center"})),
      familiarText(engine::AddLabel(*this, "", "Verdana14", {.width = Width, .align = "center"}))
{
    // Index 1 puts the places right above the panel and beneath the labels, which were added
    // earlier.
    addChildAt(places, 1);
    engine::AddGraphic(*this, "BorderFlair_2", {-9, 5});
    engine::AddGraphic(*this, "BorderFlair_2", {Width + 9, 5})->SetScaleX(-1);
    // The preview takes no pointer events, so it cannot come between the pointer and what lies
    // under it.
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void FormationPreview::Init(std::int32_t favourite)
{
    const UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    const FormationSaveV2Def* const save = saves.GetFavoriteFormation(favourite);
    engine::ChangeText(
        *previewText, save ? save->Name : game::Text("unassigned_formation_text"_sym, "Unassigned Formation"));
    // A missing save and a save without heroes both count as unfilled, but the latter still shows
    // its own name above.
    const bool isFilled = save && !save->Formation.empty();
    noSaveText->SetVisible(!isFilled);
    // Hidden first because ShowFamiliarCount may return without touching it; otherwise the count
    // of the previous favourite would remain.
    familiarText->SetVisible(false);
    places->SetVisible(isFilled);
    if (isFilled) {
        places->Init(*controller, save->Formation, {Width, Height}); // above the familiars
        ShowFamiliarCount(save->GetFamiliarCount());
    }
}

void FormationPreview::ShowFamiliarCount(std::int32_t count)
{
    const std::int32_t owned = UserData::Instance().FamiliarHandler().FamiliarsByID().Count();
    // Without any familiar owned, the label stays hidden, as Init left it.
    if (owned == 0)
        return;
    familiarText->SetVisible(true);
    engine::ChangeText(*familiarText,
        base::Concat(count, " / ", owned, " ",
            game::Text("FORMATIONSAVEDIALOGPREVIEW_FAMILIARS_ASSIGNED_TEXT"_sym, "Familiars Assigned")));
    // Placed after the text is set, since the height depends on it: a text 20 high goes to y = 225
    // - 15 - 20 = 190.
    familiarText->SetY(Height - 15 - familiarText->TextHeight());
}

}
