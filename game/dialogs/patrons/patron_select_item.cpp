/*
 * Shows one patron, or the choice of none, with portrait, name, campaign progress and either a
 * label or a button. Whether Init got a callback decides between the two, and a click hands the
 * stored patron, which may be null, to that callback. Layout relies on the name and the bar's
 * visibility that Init has set.
 */
#include "game/dialogs/patrons/patron_select_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float padding = 6, activeHeight = 22;
constexpr std::int32_t barHeight = 20, buttonHeight = 26;
constexpr std::int32_t endlessCampaign = 17; // has no progress

}

PatronSelectItem::PatronSelectItem()
    : panel(engine::AddPanel(*this, "ContainerBox1")),
      portrait(engine::AddIcon(*this, "", {80, 80})),
      activeText(engine::AddLabel(*this, game::Text("PATRONSELECTDISPLAYITEM_ACTIVE_PATRON_TEXT"_sym, "Active Patron"),
          "Zhavarr16", {.outlined = true})),
      name(engine::AddLabel(*this, "", "Zhavarr14", {.align = "center", .color = UIConstants::LightYellow})),
      progress(New<engine::ProgressBar>("BlessingsDialog_ProgressBar", "QuestBar_QuestProgressBar")),
      activateButton(engine::AddButton(
          *this, "Button_SimpleGreen", game::Text("ACTIVATE_TEXT"_sym, "Activate"), {100, buttonHeight}))
{
    addChild(progress);
    activateButton->OnClick = Bind<&PatronSelectItem::ActivateClicked>(this);
}

void PatronSelectItem::Init(PatronDef* shown, CampaignDef* campaign, Callback<void(PatronDef*)> activate)
{
    patron = shown;
    onActivate = std::move(activate);
    const std::string noPatron = game::Text("PATRONSELECTDISPLAYITEM_NO_PATRON_TEXT"_sym, "No Patron");
    if (patron)
        portrait->SetGraphicByID(patron->PortraitGraphicID);
    else
        portrait->SetGraphicByName("NoPatronIcon");
    engine::ChangeText(*name, patron ? patron->Name : noPatron);
    // The name includes the patron's, so that the buttons of several items can be told apart.
    activateButton->SetName("activate " + (patron ? patron->Name : noPatron));
    // Tests the member, since the parameter has been moved from.
    activeText->SetVisible(!onActivate);
    // With a gamepad a trigger chooses the next one.
    activateButton->SetVisible(onActivate && !engine::IsConsole());
    // Without a campaign there is nothing to measure, and the bar stays hidden.
    const bool hasProgress = campaign && campaign->ID != endlessCampaign;
    progress->SetVisible(hasProgress);
    if (hasProgress) {
        // ID 0 asks for the progress made without a patron.
        const float done = campaign->GetCampaignProgress(patron ? patron->ID : 0);
        progress->UpdateBar(done, false);
        // The cast cuts off the fraction: 0.456 shows 45%, and 0.999 still shows 99%.
        progress->OverrideText(base::Concat(std::int32_t(done * 100), "%"), "Zhavarr10");
    }
}

void PatronSelectItem::Layout(std::int32_t width, std::int32_t height)
{
    const Vector2 size{float(width), float(height)};
    panel->SetWidth(size.x);
    panel->SetHeight(size.y);
    // The portrait is a square as high as the item allows: at a height of 100 its side is 88, the
    // texts start at 100, and a width of 300 leaves 194 for them.
    const float side = size.y - 2 * padding;
    portrait->SetSize(side, side);
    portrait->SetPosition({padding, padding});

    const float left = side + 2 * padding, inside = size.x - left - padding;
    activeText->ScaleTextToFit(inside, activeHeight, engine::Utils::GetFontList("Zhavarr16"));
    name->SetTextAreaWidth(inside);
    name->FitTextOnLines(2, engine::Utils::GetFontList("Zhavarr14"));
    activateButton->SetDimensions(std::int32_t(inside), buttonHeight);
    // The column holds only an empty space for the bar, of no height when the bar is hidden.
    const float barRoom = progress->Visible() ? barHeight : 0;
    const engine::Arrangement texts = engine::Column(2, {activeText, name}, engine::Across::Middle);
    const engine::Arrangement column
        = engine::Column(4, {texts, engine::Space({inside, barRoom}), activateButton}, engine::Across::Middle);
    column.PlaceInMiddleOf({left, 0, inside, size.y});
    progress->Layout(std::int32_t(inside), barHeight);
    // Needs the column to be placed already, as it reads the name's position. The 4 is the
    // column's own spacing, which puts the bar onto the space kept for it.
    progress->SetPosition({left, name->Y() + std::ceil(name->TextHeight()) + 4});
}

}
