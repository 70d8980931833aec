/*
 * Shows a hero who could take a seat, with portrait, level, equipment and a swap button. Init ties
 * the card to a hero and a party, subscribes to instance changes, fills the texts and then places
 * the parts; later changes to that hero redraw the button alone. The portrait handler calls back
 * into the card for the graphic and for the places of its overlays. A press on the button checks
 * with the party's hero handler before it runs the callback given to Init. Cards are reused, so
 * Clear has to cut these ties before the card waits in a pool.
 */
#include "game/dialogs/hero/hero_dialog_swap_seat_item2.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/graphic_def.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/cropped_console_portrait.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/hud/bottombar/multi_party_banner.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float height = 110, edge = 4;
// The frame is 110 - 2 * 4 = 102 wide and high, the portrait 102 - 2 * 4 = 94, so a rim of 4 stays
// around each.
constexpr float frameSize = height - 2 * edge, portraitSize = frameSize - 2 * edge;
constexpr float consolePortraitScale = 0.6f;
constexpr std::int32_t bannerRoom = 16;

bool IsGerman()
{
    return GameSettings::Instance().Language() == GameLanguage::German;
}

}

// Static, so that a panel can size its list before any card exists. Layout fills exactly this
// size.
Vector2 HeroDialogSwapSeatItem2::FixedSize()
{
    return {IsGerman() ? 230.f : 220.f, height};
}

// The swap button is floor(102 * 0.9) = 91 wide, or floor(102 * 1.1) = 112 in German, and
// floor(102 * 0.45) = 45 high.
HeroDialogSwapSeatItem2::HeroDialogSwapSeatItem2()
    : background(engine::AddPanel(*this, "ContainerBox1")),
      portraitFrame(engine::AddPanel(*this, "ContainerBox2", {edge, edge, frameSize, frameSize})),
      portrait(engine::AddIcon(*this, "", {portraitSize, portraitSize}, {2 * edge, 2 * edge})),
      name(engine::AddLabel(*this, "", "Zhavarr16", {.width = 100, .align = "center"})),
      level(engine::AddLabel(
          *this, "", "Zhavarr14", {.width = 100, .align = "center", .color = {0.85f, 0.85f, 0.85f, 1}})),
      swapButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("swap"_sym, "Swap"),
          {std::floor(frameSize * (IsGerman() ? 1.1f : 0.9f)), std::floor(frameSize * 0.45f)})),
      equipment(New<HeroEquipmentCompactDisplay>()),
      itemLevel(engine::AddLabel(*this, "", "Verdana10", {.width = frameSize, .align = "center", .outlined = true})),
      otherParty(New<MultiPartyBanner>(MultiPartyBannerMode::Icon, &swapButton->Background())),
      portraitHandler(*portrait, *this, Bind<&HeroDialogSwapSeatItem2::PositionOverlay>(this),
          Bind<&HeroDialogSwapSeatItem2::SetHeroGraphic>(this),
          Bind<&HeroDialogSwapSeatItem2::PositionFeatUnblockIcon>(this))
{
    addChild(equipment);
    // The banner lies on the swap button and must not catch the presses meant for it.
    otherParty->SetMouseEnabled(false);
    otherParty->SetMouseChildren(false);
    otherParty->SetPosition({3, 5});
    swapButton->OnClick = Bind<&HeroDialogSwapSeatItem2::SwapSeatedHero>(this);
}

void HeroDialogSwapSeatItem2::Init(QuellaneGameInstance& to, Hero& shown, Callback<void(Hero&)> onSwapped)
{
    party = &to;
    hero = &shown;
    swapped = std::move(onSwapped);
    // Init may follow another Init without a Clear between them; the old subscription would then
    // remain beside the new one.
    listen.Clear();
    listen(UserData::Instance().EventDispatcher().HeroInstanceChanged,
        Bind<&HeroDialogSwapSeatItem2::InstanceChanged>(this));
    portraitHandler.Init(party, hero);
    engine::ChangeText(*name, hero->Def().Name());
    engine::ChangeText(
        *level, base::Concat(game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level"), " ", hero->Level()));
    equipment->Init(hero->Loot());
    ShowItemLevel();
    ShowButton();
    // Comes last, because the name is fitted and the column arranged by the texts set above.
    Layout();
}

// Drops the hero and the callback into the panel. The party pointer stays until the next Init
// replaces it.
void HeroDialogSwapSeatItem2::Clear()
{
    listen.Clear();
    portraitHandler.ClearHero();
    swapped = nullptr;
    hero = nullptr;
}

// Shown in adventures that restrict heroes by their equipment.
void HeroDialogSwapSeatItem2::ShowItemLevel()
{
    const GameRules* const rules = party->Controller()->CurrentRules();
    // Without rules there is nothing to restrict, and the label stays hidden although its text is
    // still set.
    itemLevel->SetVisible(rules && rules->ContainsBlockingRule("by_i_levels"_sym));
    engine::ChangeText(*itemLevel,
        game::Text("average_item_level"_sym, "Avg Item Lvl $i_levels", {{"$i_levels", hero->GetAverageILevels()}}));
}

void HeroDialogSwapSeatItem2::ShowButton()
{
    // True when several instances are in use and the hero is neither free nor in this party's
    // instance.
    const bool isElsewhere
        = GameSettings::Instance().MultiInstance && !party->HeroHandler().AvailableOrInInstance(*hero);
    otherParty->Init(*hero);
    if (isElsewhere)
        swapButton->addChild(otherParty);
    else
        otherParty->RemoveFromParent();
    // Asked separately from isElsewhere: a hero with the banner may still be able to swap in, and
    // then the banner keeps its colours.
    const bool canSwap = party->HeroHandler().HeroCanSwapIn(hero);
    otherParty->SetGreyscale(!canSwap);
    swapButton->TextOffsetX = isElsewhere ? bannerRoom : 0;
    swapButton->SetEnabled(canSwap);
    swapButton->SetButtonText(game::Text("swap"_sym, "Swap"));
}

void HeroDialogSwapSeatItem2::Layout()
{
    const Vector2 size = FixedSize();
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    equipment->Layout(portraitSize, -1, 2);
    // Set from the bottom up, so the equipment needs its own layout first. At a height of 30 it
    // lies at 4 + 102 - 4 - 30 = 72, and the item level above it at 57.
    equipment->SetPosition({2 * edge, edge + frameSize - 4 - equipment->Height()});
    itemLevel->SetPosition({edge, equipment->Y() - 15});

    // The text column starts at 4 + 102 = 106 and is 220 - 4 - 106 = 110 wide, or 120 in German.
    const float left = edge + frameSize, width = size.x - edge - left;
    // The name may take floor(110 / 3) = 36 of the height. It is fitted before the column is
    // arranged, since its size counts there.
    name->ScaleTextToFit(width, std::floor(height / 3), engine::Utils::GetFontList("Zhavarr16"), false);
    level->SetTextAreaWidth(width);
    const engine::Arrangement column = engine::Column(0,
        {engine::Spring(), name, engine::Spring(), level, engine::Spring(), swapButton, engine::Spring()},
        engine::Across::Middle);
    column.PlaceIn({left, edge, width, frameSize});
}

// --- Portrait

void HeroDialogSwapSeatItem2::SetHeroGraphic(Hero& of, engine::GraphicDef* other)
{
    // The setting may differ from the last time this card was filled, so a console portrait left
    // from then is taken off.
    if (!GameSettings::Instance().UseConsolePortraits) {
        if (consolePortrait)
            consolePortrait->RemoveFromParent();
        portrait->SetGraphicByID(other ? other->ID : of.Def().PortraitGraphic);
        return;
    }
    // Made when first needed and then kept for the heroes that the card shows later.
    if (!consolePortrait) {
        consolePortrait = New<engine::CroppedConsolePortrait>();
        consolePortrait->Layout(std::int32_t(portraitSize), std::int32_t(portraitSize), consolePortraitScale);
    }
    portrait->Clear();
    portrait->addChild(consolePortrait);
    consolePortrait->SetGraphicByID(of.Def().ConsolePortraitGraphic);
}

// In the card's own coordinates: 8 + 94 / 2 = 55 both ways.
Vector2 HeroDialogSwapSeatItem2::MiddleOfPortrait() const
{
    return portrait->Position() + Vector2{portraitSize, portraitSize} / 2;
}

void HeroDialogSwapSeatItem2::PositionOverlay(engine::Drawable& overlay)
{
    overlay.SetPosition(MiddleOfPortrait());
}

void HeroDialogSwapSeatItem2::PositionFeatUnblockIcon(engine::Drawable& icon)
{
    // At a screen scale of 1 the icon is drawn at 0.8 and moved by (-24, 12.8), from (55, 55) to
    // (31, 67.8).
    const float scale = GameSettings::Instance().ScreenHeightScale() * 0.8f;
    icon.SetScale(std::clamp(scale, 0.f, 1.f));
    icon.SetPosition(MiddleOfPortrait() + Vector2{-30, 16} * scale);
}

// --- Swapping

void HeroDialogSwapSeatItem2::SwapSeatedHero()
{
    // The answer may have changed since the button was last drawn, so it is asked for again.
    if (party->HeroHandler().HeroCanSwapIn(hero))
        swapped(*hero);
}

void HeroDialogSwapSeatItem2::InstanceChanged(Hero& changed)
{
    // The event tells of any hero's change, and other cards' heroes do not concern this one.
    if (&changed == hero)
        ShowButton();
}

}
