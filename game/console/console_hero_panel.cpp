/*
 * Combines a hero box, gamepad controls and an attack box into one bottom bar panel. SetHero
 * passes the hero to all three, and Layout scales a design 1920 wide to the given width.
 */
#include "game/console/console_hero_panel.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_hero_info_damage_box_item.h"
#include "game/hud/bottombar/display_hero_box.h"
#include "game/hud/bottombar/hero_controls_panel.h"

namespace game
{

ConsoleHeroPanel::ConsoleHeroPanel(OstvarsGameController* controller)
    : BottomBarPanel(controller),
      heroBox(New<DisplayHeroBox>(controller)),
      controls(New<HeroControlsPanel>(controller)),
      attack(New<ConsoleHeroInfoDamageBoxItem>())
{
    addChild(heroBox);
    addChild(controls);
    addChild(attack);
}

void ConsoleHeroPanel::SetHero(Hero& to, bool isDragged)
{
    hero = &to;
    heroBox->Init(GameController(), to, GameController()->ActiveCampaign().Gold());
    controls->Init(hero, isDragged);
    attack->Init(*GameController(), to);
}

void ConsoleHeroPanel::Layout(std::int32_t width, std::int32_t height)
{
    constexpr float unsafeSide = 96, unsafeEnd = 54, boxWidth = 1340; // of 1920 x 1080
    // Height doesn't affect the scale: a width of 1280 gives two thirds, and the hero box becomes
    // 893 wide after truncation.
    const float scale = float(width) / 1920;
    const auto scaled = [scale](float size) { return std::int32_t(size * scale); };
    heroBox->Layout(scaled(boxWidth), scaled(292));
    controls->Layout(scaled(740), scaled(110));
    // Measured up from the lower edge; the controls are 110 high, which leaves 10 above the unsafe
    // end.
    controls->SetPosition({692 * scale, float(height) - (unsafeEnd + 120) * scale});
    // The width is 388, so the box runs from 1436 to 1824, where the right unsafe side begins.
    attack->Layout(scaled(1920 - boxWidth - 2 * unsafeSide), scaled(184));
    attack->SetPosition(Vector2{boxWidth + unsafeSide, 52} * scale);
}

void ConsoleHeroPanel::Update(float elapsed)
{
    heroBox->Update(elapsed);
}

void ConsoleHeroPanel::DPSChanged()
{
    // The attack's share depends on the party's damage, too; before SetHero there is nothing to
    // refresh.
    if (hero)
        attack->Init(*GameController(), *hero);
}

}
