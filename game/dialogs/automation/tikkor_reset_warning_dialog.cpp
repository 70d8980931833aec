/*
 * Puts up a short warning with a core's icon and the target area its party has reached, then hides
 * it again on a timer. Everything fixed is set in the constructor. Show looks the core up by
 * party, fills in the picture and text, centres them and starts the timer.
 */
#include "game/dialogs/automation/tikkor_reset_warning_dialog.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

// The text gets what the icon and three edges leave free: 500 - 64 - 3 * 20 = 376.
constexpr float width = 500, height = 100, iconSize = 64, edge = 20;
constexpr float secondsToRead = 3;

}

TikkorResetWarningDialog::TikkorResetWarningDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, "BGStandard", {0, 0, width, height})),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      notice(engine::AddLabel(*this, "", "Zhavarr18", {.width = width - iconSize - 3 * edge}))
{
    DialogWidth = std::int32_t(width);
    DialogHeight = std::int32_t(height);
    BlockerInfo = {};
    PlayGoesOn = true;
    DismissOnReload = false; // the next run begins before anybody could read it
}

void TikkorResetWarningDialog::Show(std::int32_t partyID)
{
    // The lookup has two steps, from party to core data and from its CoreID to the def. A miss in
    // either leaves def null, so past the check below core is known to be there too.
    const TikkorCoreData* const core = UserData::Instance().TikkorHandler().GetTikkorCoreDataByInstance(partyID);
    const TikkorCoreDef* const def = core ? OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(core->CoreID) : nullptr;
    if (!def)
        return; // without a core the warning is empty
    icon->SetGraphicByName("Icon_TikkorCore");
    icon->SetGraphicByID(def->GraphicID);
    engine::ChangeText(*notice,
        game::Text("tikkor_auto_area_reached"_sym, "Tikkor Automation target area of $areaNumber reached! Resetting...",
            {{"$areaNumber", core->TargetArea()}}));
    // Placed only now, since the row is centred by the size of its finished parts.
    engine::Row(edge, {icon, notice}).PlaceInMiddleOf({0, 0, width, height});
    ShowDialog();
    leaves.Start(secondsToRead, Bind(this, [this] { Hide(); }), engine::Repeat::Once, engine::FrameTime::Real);
}

}
