/*
 * Turns the permissions dialog into a warning by its Look alone: other title and refusal, no note,
 * a wider margin.
 */
#include "game/dialogs/permissions_risks_dialog.h"

#include "game/game_text.h"

namespace game
{

PermissionsRisksDialog::PermissionsRisksDialog(engine::Drawable* parentClip)
    : PermissionsDialog(parentClip,
          {.title = game::Text("permissions_warning"_sym, "Are You Sure?"),
              .refusal = game::Text("permissions_understand"_sym, "I Understand"),
              .note = {},
              .margin = 300})
{
}

}
