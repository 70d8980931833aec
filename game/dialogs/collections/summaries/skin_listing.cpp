/*
 * Shows one skin as a clickable tile: its picture on a square, a checkmark if the player has it, a
 * mark if it is premium, and its name below. The constructor builds the parts once, Init fills
 * them for a skin and Layout sizes them, so a listing can be given another skin later. Mouse
 * clicks and the gamepad's A button both end in Clicked.
 */
#include "game/dialogs/collections/summaries/skin_listing.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collections_buyable_origin_indicator.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float edge = 8;
constexpr float nameHeight = 40, checkSize = 28; // at full size

}

SkinListing::SkinListing() : background(New<SimpleSquare>())
{
    addChild(background);
    // The square takes the clicks for the tile. The picture and the checkmark lie on top of it, so
    // the mouse is turned off for them below.
    background->OnClick = Bind<&SkinListing::Clicked>(this);
    picture = engine::AddIcon(*this, "", {});
    name = engine::AddLabel(*this, "", "Verdana14", {.align = "center"});
    checkmark = New<Checkmark>(std::int32_t(checkSize));
    addChild(checkmark);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{picture, checkmark}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    premium = New<CollectionsBuyableOriginIndicator>();
    premium->Init(BuyableOrigin::Premium);
    premium->SetPosition({edge, edge});
    addChild(premium);
}

void SkinListing::Init(HeroSkinDef& shown)
{
    skin = &shown;
    // Drops the callback of the skin shown before, so the owner has to set OnClick after Init, not
    // before.
    OnClick = nullptr;
    SetName("skin " + skin->Name);
    picture->Clear();
    picture->SetGraphicByID(skin->BaseGraphicID());
    engine::ChangeText(*name, skin->Name);
    checkmark->SetVisible(UserData::Instance().HeroHandler().GetUnlockedHeroSkins(skin->HeroID).Contains(skin->ID));
    premium->SetVisible(skin->IsPremium);
}

void SkinListing::Layout(float width, float height)
{
    // The name's strip is cut from the height and the box gets the rest. At scale 1, a tile of 200
    // by 300 has a box 260 high, a picture of 184 by 244 and its checkmark at x = 200 - 8 - 28 =
    // 164. The edge isn't scaled.
    const float scale = DataSummaryUtils::ElementScale(1), forName = std::floor(nameHeight * scale);
    const float boxHeight = height - forName, check = std::floor(checkSize * scale);
    background->SetSize(std::int32_t(width), std::int32_t(boxHeight));
    picture->SetSize(width - 2 * edge, boxHeight - 2 * edge, 8);
    picture->SetPosition({edge, edge});
    checkmark->SetSize(std::int32_t(check));
    checkmark->SetPosition({width - edge - check, edge});
    name->ScaleTextToFit(width, forName, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Verdana14")));
    name->SetPosition({0, boxHeight + 2});
}

void SkinListing::Clicked()
{
    // Needs a skin from Init and a callback set since then.
    OnClick(*skin);
}

bool SkinListing::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Only the press of A counts; its release is not handled, so one push gives one click.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    return true;
}

}
