/*
 * Draws a feat as a tile with its icon, a dark banner for name and effects, the owning hero and a
 * mark for its state. Init reads the feat and whether the user has unlocked it, and Layout sizes
 * the parts. The tooltip hangs on the background and opens by mouse or by gamepad selection;
 * Describe fills it with the feat's card.
 */
#include "game/dialogs/collections/feat_item_box.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/hero_rarity_box.h"
#include "game/dialogs/collections/locked_chains.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float edge = 6, heroSize = 56, checkSize = 32; // the last two at full size
constexpr float bannerShare = 0.42f; // of the height
constexpr float rarityShare = 0.35f; // of the fill's colour

}

FeatItemBox::FeatItemBox() : background(New<SimpleSquare>()), tip(*background)
{
    addChild(background);
    icon = engine::AddIcon(*this, "", {});
    chains = New<LockedChains>();
    addChild(chains);
    banner = engine::AddBox(*this, {0, 0, 1, 1}, Color::Black);
    banner->SetAlpha(0.45f);
    name = engine::AddLabel(*this, "", "Zhavarr16", {.align = "center"});
    description = engine::AddLabel(*this, "", "Verdana12", {.align = "center", .color = CollectionColors::TextOrange});
    hero = New<HeroRarityBox>();
    checkmark = New<Checkmark>(std::int32_t(checkSize));
    addChild(hero);
    addChild(checkmark);
    // The tip listens on the background, so the other parts must not catch the mouse above it. The
    // loop comes after the last addChild, because a part added later would be missed.
    for (engine::Drawable* const part : GetAllChildren())
        if (part != background.Get()) {
            part->SetMouseEnabled(false);
            part->SetMouseChildren(false);
        }
    tip.OnShow = Bind<&FeatItemBox::Describe>(this);
}

void FeatItemBox::Init(HeroFeatDef& shown)
{
    // Kept for Describe, which dereferences it; Init therefore has to run before the tip can open.
    feat = &shown;
    const bool isUnlocked = UserData::Instance().FeatHandler().IsFeatUnlocked(shown);
    // Grey applies to the whole box, so a locked feat loses the colours of its icon and hero as
    // well.
    SetGreyscale(!isUnlocked);
    // The fill is mostly teal, moved 35% of the way to the colour of the rarity. Locked feats use
    // the plain locked colour instead.
    const Color fill
        = Lerp(CollectionColors::BoxFillTeal, UIConstants::RarityColors::GetRarityColor(shown.Rarity), rarityShare);
    background->SetFillColour(isUnlocked ? fill : CollectionColors::Locked, CollectionColors::Deep);
    icon->Clear();
    icon->SetGraphicByID(shown.GraphicID);
    engine::ChangeText(*name, shown.Name);
    engine::ChangeText(*description, DataSummaryUtils::EffectsOf(shown));
    HeroDef* const owner = OstvarsGameDataSet::Instance().GetHeroDefByID(shown.HeroID);
    // The owner is looked up by id and may not be found; the hero's box is then hidden and left
    // unfilled.
    hero->SetVisible(owner);
    if (owner)
        hero->Init(*owner);
    // Exactly one of the two shows: the checkmark when unlocked, the chains when locked.
    checkmark->SetVisible(isUnlocked);
    chains->SetVisible(!isUnlocked);
}

void FeatItemBox::Layout(float width, float height)
{
    const float scale = DataSummaryUtils::ElementScale(1);
    background->SetSize(std::int32_t(width), std::int32_t(height));
    // A height of 210 gives a banner of 88 that starts at 210 - 88 - 6 = 116, an edge above the
    // bottom.
    const float bannerHeight = std::floor(bannerShare * height), bannerTop = height - bannerHeight - edge;
    // Two edges stay free above the icon and two below: with the banner at 116 the icon is 92 high
    // and spans 12 to 104.
    const float iconSize = bannerTop - 4 * edge;
    icon->SetSize(iconSize, iconSize, 4);
    icon->SetPosition({std::floor((width - iconSize) / 2), 2 * edge});
    banner->Sprite().SetAsBox(std::int32_t(width - 2 * edge), std::int32_t(bannerHeight), Color::Black);
    banner->SetPosition({edge, bannerTop});

    const float textWidth = width - 4 * edge;
    name->SetTextAreaWidth(textWidth);
    name->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr16")));
    // The description gets the height that the name leaves in the banner, so the name has to be
    // fitted first.
    description->ScaleTextToFit(textWidth, bannerHeight - std::ceil(name->TextHeight()),
        engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Verdana13")));
    engine::Column(0, {name, description}).PlaceInMiddleOf({2 * edge, bannerTop, textWidth, bannerHeight});

    hero->SetSize(std::int32_t(heroSize * scale));
    hero->SetPosition({2 * edge, 2 * edge});
    const float check = std::floor(checkSize * scale);
    checkmark->SetSize(std::int32_t(check));
    // Mirrors the hero's box: both keep two edges from the top and from their own side.
    checkmark->SetPosition({width - 2 * edge - check, 2 * edge});
    chains->Layout({width, height});
}

// Runs as the tip opens. The side is chosen anew each time, because the box may have moved on the
// screen since.
void FeatItemBox::Describe(ToolTipData& toolTip)
{
    tip.Position = DataSummaryUtils::SideWithRoom(*background);
    toolTip.InitCard(*feat);
}

// Selection stands in for hovering: it opens the same tip and closes it when the selection moves
// on.
bool FeatItemBox::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        tip.Show();
    else
        tip.Hide();
    return true; // the usual ring shows it
}

}
