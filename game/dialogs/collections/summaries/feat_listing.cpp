/*
 * Shows one feat as a row with icon, name, effects and a checkmark if it is unlocked, and its card
 * as a tool tip. Init sets the feat and must come before the tip is shown, since Describe uses the
 * feat unchecked. Layout fits the texts that Init has set, so it belongs after Init.
 */
#include "game/dialogs/collections/summaries/feat_listing.h"

#include "engine/core/util/utils_font.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float edge = 10, checkSize = 28; // the last at full size

}

// The tip is given the background object, so background must be declared before tip in the class:
// members are initialized in that order.
FeatListing::FeatListing() : background(New<SimpleSquare>()), tip(*background, ToolTipPosition::Left)
{
    addChild(background);
    icon = engine::AddIcon(*this, "", {});
    name = engine::AddLabel(*this, "", "Zhavarr16");
    description = engine::AddLabel(*this, "", "Verdana13", {.color = CollectionColors::TextOrange});
    checkmark = New<Checkmark>(std::int32_t(checkSize));
    addChild(checkmark);
    // Both lie on the background, where the tip hangs, and must not take the mouse from it.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{icon, checkmark}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    tip.OnShow = Bind<&FeatListing::Describe>(this);
}

void FeatListing::Init(HeroFeatDef& shown)
{
    // Only the address is kept, so the definition must outlive its time in this row.
    feat = &shown;
    icon->Clear();
    icon->SetGraphicByID(shown.GraphicID);
    engine::ChangeText(*name, shown.Name);
    engine::ChangeText(*description, DataSummaryUtils::EffectsOf(shown));
    // Looked up once; a feat unlocked later gets its mark at the next Init.
    checkmark->SetVisible(UserData::Instance().FeatHandler().IsFeatUnlocked(shown));
}

void FeatListing::Layout(float width, float height)
{
    background->SetSize(std::int32_t(width), std::int32_t(height));
    const float check = std::floor(checkSize * DataSummaryUtils::ElementScale(1)), iconSize = height - 2 * edge;
    checkmark->SetSize(std::int32_t(check));
    checkmark->SetPosition({width - edge - check, edge});
    icon->SetSize(iconSize, iconSize, 4);
    icon->SetPosition({edge, edge});
    // The texts start at the height because the icon is a square with an edge on both sides: at
    // height 80, 10 + 60 + 10. With width 400 and a checkmark of 28, its x is 362 and the room is
    // 362 - 80 - 5 = 277.
    const float left = height, room = checkmark->X() - left - edge / 2;
    name->SetTextAreaWidth(room);
    name->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr16")));
    // Needs the name fitted first, as the description gets the height that the name leaves.
    description->ScaleTextToFit(room, height - edge - std::ceil(name->TextHeight()),
        engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Verdana13")));
    const engine::Arrangement texts = engine::Column(0, {name, description});
    texts.PlaceAt({left, std::floor((height - texts.Size().y) / 2)});
}

void FeatListing::Describe(ToolTipData& toolTip)
{
    toolTip.InitCard(*feat);
}

bool FeatListing::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        tip.Show();
    else
        tip.Hide();
    return true; // the usual ring shows it
}

}
