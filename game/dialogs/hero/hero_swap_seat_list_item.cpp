/*
 * Builds a row of 300 by 100 with a hero's portrait, name, level and equipment, and a button that
 * seats him. The constructor makes the parts once, while Init fills them for one hero and Clear
 * lets go of him, so the same row can serve one hero after another. The portrait is left to
 * portraitHandler, which calls back into PositionOverlay and SetHeroGraphic. A click passes the
 * hero to the callback from Init, so there must be no click before Init or after Clear.
 */
#include "game/dialogs/hero/hero_swap_seat_list_item.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/graphic_def.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float width = HeroSwapSeatListItem::FixedWidth, height = HeroSwapSeatListItem::FixedHeight;
// The frame gets 100 - 2 * 6 = 88 and the portrait 82, which leaves the 3 on each side that the
// constructor adds to the margin.
constexpr float margin = 6, frameSize = height - 2 * margin, portraitSize = frameSize - 6;
constexpr float buttonSize = 58, equipmentWidth = 105;
// From 6 + 88 = 94 to 300 - 6 - 58 = 236, a strip 142 wide.
constexpr float left = margin + frameSize, right = width - margin - buttonSize; // the texts stand between them

}

HeroSwapSeatListItem::HeroSwapSeatListItem()
    : background(engine::AddPanel(*this, "ContainerBox1", {0, 0, width, height})),
      gradient(engine::AddBox(*this, {2, 2}, Color::Clear)),
      portraitFrame(engine::AddPanel(*this, "ContainerBox2", {margin, margin, frameSize, frameSize})),
      portrait(engine::AddIcon(*this, "", {portraitSize, portraitSize}, {margin + 3, margin + 3})),
      name(engine::AddLabel(*this, "", "Zhavarr18", {.color = Color::White})),
      level(engine::AddLabel(*this, "", "Zhavarr14", {.color = {0.85f, 0.85f, 0.85f, 1}})),
      swapButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("swap"_sym, "Swap"), {buttonSize, buttonSize},
          {right, (height - buttonSize) / 2})),
      equipment(New<HeroEquipmentCompactDisplay>()),
      portraitHandler(*portrait, *this, Bind<&HeroSwapSeatListItem::PositionOverlay>(this),
          Bind<&HeroSwapSeatListItem::SetHeroGraphic>(this))
{
    gradient->Sprite().SetAsBox(296, 95, {0.4f, 0, 0, 0}, {0.4f, 0, 0, 0.3f});
    swapButton->SetUseDropShadow(true);
    swapButton->SetDropShadowTint(UIConstants::ButtonColors::BlueShadow);
    swapButton->OnClick = Bind<&HeroSwapSeatListItem::Clicked>(this);
    equipment->Layout(equipmentWidth, -1, 2);
    addChild(equipment);
}

void HeroSwapSeatListItem::Init(QuellaneGameInstance& party, Hero& shown, Callback<void(Hero&)> onSwapped)
{
    // A plain pointer that keeps nobody alive: the hero has to last until Clear or the next Init.
    hero = &shown;
    swapped = std::move(onSwapped);
    portraitHandler.Init(&party, hero);
    engine::ChangeText(*name, hero->Def().Name());
    engine::ChangeText(
        *level, base::Concat(game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level"), " ", hero->Level()));
    equipment->Init(hero->Loot());
    // Asked only here, so after a change in the party the button keeps its state until Init runs
    // again.
    swapButton->SetEnabled(party.HeroHandler().HeroCanSwapIn(hero));
    Layout();
}

void HeroSwapSeatListItem::Clear()
{
    portraitHandler.ClearHero();
    hero = nullptr;
    swapped = nullptr;
}

void HeroSwapSeatListItem::Layout()
{
    engine::Column(3, {name, level, engine::Spring(), equipment}, engine::Across::Middle)
        .PlaceIn({left, margin + 5, right - left, frameSize - 10});
    portraitHandler.Layout();
}

void HeroSwapSeatListItem::PositionOverlay(engine::Drawable& overlay)
{
    // The middle of the portrait: it starts at 9 and is 82 wide, so the overlay goes to 50, 50.
    overlay.SetPosition(portrait->Position() + Vector2{portraitSize, portraitSize} / 2);
}

void HeroSwapSeatListItem::SetHeroGraphic(Hero& of, engine::GraphicDef* other)
{
    const HeroDef& def = of.Def();
    // A graphic that comes with the call wins over both portraits of the definition.
    portrait->SetGraphicByID(other                         ? other->ID
            : GameSettings::Instance().UseConsolePortraits ? def.ConsolePortraitGraphic
                                                           : def.PortraitGraphic);
}

}
