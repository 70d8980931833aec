/*
 * Shows the portrait and texts of a patron on the left, and on the right one of two displays, for
 * a locked or an unlocked patron. Show fills everything from the patron and picks the display, and
 * Layout then sizes only the one that is visible. Show therefore comes before Layout, and
 * unlocking runs both again. The patron has to be set before Show.
 */
#include "game/dialogs/patron_summary_panel.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "engine/ui/ui_colors.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/bullet_list.h"
#include "game/dialogs/patrons/patron_info_display.h"
#include "game/dialogs/patrons/patron_locked_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

namespace
{

constexpr float inset = 8, gap = 6;
constexpr float leastPortrait = 120;

// Long languages need more room for figures.
float RightShare()
{
    // The share of the right side: at a width of 1000 the default gives it 570 and leaves 430 for
    // the texts, while French gives it 670 and leaves 330.
    switch (GameSettings::Instance().Language()) {
    case GameLanguage::German:
    case GameLanguage::Portuguese:
    case GameLanguage::Spanish:
        return 0.63f;
    case GameLanguage::Russian:
        return 0.65f;
    case GameLanguage::French:
        return 0.67f;
    default:
        return 0.57f;
    }
}

}

PatronSummaryPanel::PatronSummaryPanel()
    : portrait(engine::AddIcon(*this, "", {})),
      descriptionFrame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      name(engine::AddLabel(*this, "", "Zhavarr18", {.color = engine::UIConstants::LightYellow})),
      description(engine::AddLabel(*this, "", "Verdana12")),
      restrictionsHeader(engine::AddLabel(*this, game::Text("RESTRICTIONS_TEXT"_sym, "RESTRICTIONS"), "Zhavarr20")),
      restrictionsFrame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      restrictions(New<BulletList>("AsterikIcon")),
      locked(New<PatronLockedDisplay>()),
      info(New<PatronInfoDisplay>())
{
    addChild(restrictions);
    addChild(locked);
    addChild(info);
}

void PatronSummaryPanel::Show()
{
    static_cast<engine::UniformScaledGraphic&>(*portrait).SetGraphicByID(patron->PortraitGraphicID);
    engine::ChangeText(*name, base::ToUpper(patron->Name));
    engine::ChangeText(*description, patron->Description);
    restrictions->Clear();
    restrictions->AddLine(patron->GetRestrictionsString(""), "Verdana16");
    // Exactly one of the two is visible after this, and Layout relies on it.
    locked->SetVisible(!patron->Unlocked());
    info->SetVisible(patron->Unlocked());
    if (patron->Unlocked())
        info->Init(*patron);
    else
        locked->Init(controller->GameInstance(), *patron, Bind<&PatronSummaryPanel::Unlock>(this));
}

void PatronSummaryPanel::Unlock()
{
    // Nothing changes on screen until the callback runs; the patron stays locked till then.
    UserData::Instance().PatronHandler().UnlockPatron(*patron, Bind<&PatronSummaryPanel::Unlocked>(this));
}

void PatronSummaryPanel::Unlocked()
{
    // Show makes info visible, which no Layout has sized while the patron was locked, so the last
    // size is used again.
    Show();
    Layout(width, height);
}

void PatronSummaryPanel::Layout(std::int32_t newWidth, std::int32_t newHeight)
{
    width = newWidth;
    height = newHeight;
    const float right = std::floor(RightShare() * float(width));
    const float left = float(width) - right;
    // With left at 430 the text is 398 wide. It starts at 16, one inset to the frame and one
    // inside it, and ends at 414.
    const float textWidth = left - 4 * inset;

    // The widths come before the column is built, since they decide how the text wraps and so how
    // tall the column is.
    for (engine::Drawable* const text : {name.Get(), description.Get()})
        text->SetTextAreaWidth(textWidth);
    restrictions->Layout(std::int32_t(textWidth));
    engine::Arrangement texts = engine::Column(gap,
        {engine::Framed(descriptionFrame, inset, engine::Column(2, {name, description}), {left - inset, 0}),
            restrictionsHeader, engine::Framed(restrictionsFrame, inset, restrictions, {left - inset, 0})},
        engine::Across::Middle);
    // The texts stand at the bottom, but leave the portrait at least 120. At a height of 600,
    // texts of 300 start at 292; texts of 500 would start at 92 and are moved to 120, so they run
    // past the bottom edge.
    const float top = std::max(leastPortrait, float(height) - inset - texts.Size().y);
    texts.PlaceAt({inset, top});
    // The portrait gets what is left above the texts, less an inset on each side: 414 by 276 for
    // left 430 and top 292.
    static_cast<engine::UniformScaledGraphic&>(*portrait).SetSize(left - 2 * inset, top - 2 * inset, 2);
    portrait->SetPosition({inset, inset});

    const Vector2 size{right - 2 * inset, float(height) - 2 * inset};
    locked->SetPosition({left + inset, inset});
    info->SetPosition({left + inset, inset});
    if (info->Visible()) // not yet while the server unlocks him
        info->Layout(std::int32_t(size.x), std::int32_t(size.y));
    else
        locked->Layout(std::int32_t(size.x), std::int32_t(size.y));
}

}
