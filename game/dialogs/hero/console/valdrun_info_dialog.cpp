/*
 * Builds the gamepad hero sheet as one fixed-size body and keeps its parts on the same hero. The
 * constructor places the portrait rail above the body, the hero's scores, display box and swap
 * panel at the left, and the tabbed pages at the right. ShowHero() hands the base class's current
 * hero to the left side and reselects the tab to renew the page. Bumpers change the tab and
 * triggers change the hero, while other stick and button input goes to the page first. Layout()
 * then scales the whole body to the screen, so the measures here don't depend on it.
 */
#include "game/dialogs/hero/console/valdrun_info_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/tab_bar.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_look.h"
#include "game/console/panels/heroes/console_hero_display_box.h"
#include "game/console/panels/heroes/console_hero_info_stats_display.h"
#include "game/dialogs/hero/console/valdrun_info_biography_panel.h"
#include "game/dialogs/hero/console/valdrun_info_equipment_panel.h"
#include "game/dialogs/hero/console/valdrun_info_status_panel.h"
#include "game/dialogs/hero/console/valdrun_info_swap_panel.h"
#include "game/dialogs/hero/console/valdrun_info_upgrades_panel.h"
#include "game/dialogs/hero/hero_info_top_selector_box.h"
#include "game/dialogs/panel_holder.h"
#include "game/game_text.h"

namespace game
{

using engine::GamepadButton;

namespace
{

// In the body's own units, before Layout() scales it. The portrait rail and the bottom menu lie
// outside this height.
constexpr Vector2 size{1640, 790};
constexpr float padding = 20, gap = 10;
constexpr float railScale = 1.2f, railHeight = HeroInfoTopSelectorBox::FixedHeight * railScale;
constexpr float scoresWidth = 62, displayWidth = 340, displayHeight = 540;
// 20 + 62 + 10 + 340 + 16 = 448, so widening the scores or the display box pushes the pages to the
// right and narrows them.
constexpr float pagesX = padding + scoresWidth + gap + displayWidth + 16;
constexpr float tabHeight = 42, tabWidth = 200, pageEdge = 14, promptSize = 36;
// The frame begins 4 above the lower edge of the tabs, at 58 instead of 62, so that they join. It
// is 1172 by 712 and ends at 1620 and 770, one padding short of the body's edges.
constexpr Rect pageFrame{
    pagesX, padding + tabHeight - 4, size.x - padding - pagesX, size.y - 2 * padding - tabHeight + 4};

}

ValdrunInfoDialog::ValdrunInfoDialog(engine::Drawable* parentClip)
    : HeroSheetDialog(parentClip),
      body(New<engine::Drawable>()),
      portraits(New<HeroInfoTopSelectorBox>()),
      scores(New<ConsoleHeroInfoStatsDisplay>()),
      display(New<ConsoleHeroDisplayBox>()),
      swaps(New<ValdrunInfoSwapPanel>()),
      tabs(New<engine::TabBar>()),
      pages(New<PanelHolder>())
{
    addChild(body);
    portraits->SetScale(railScale);
    // The body's origin is the corner of the main panel, so the rail stands at a negative height
    // above it. Its 1160 units are 1392 when enlarged, which leaves 124 at either side.
    portraits->SetPosition({std::floor((size.x - 1160 * railScale) / 2), -railHeight});
    body->addChild(portraits);
    engine::AddPanel(*body, "BGStandard", {0, 0, size.x, size.y});
    engine::AddPanel(*body, "ContainerBox2", pageFrame);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{scores, display, swaps, tabs})
        body->addChild(part);

    display->TellsGenderAndAge = true;
    scores->SetPosition({padding, padding});
    scores->Layout(std::int32_t(scoresWidth), std::int32_t(displayHeight), 1);
    display->SetPosition({padding + scoresWidth + gap, padding});
    // The swap panel gets what is left below the display box: it starts at 570 and is 412 wide and
    // 200 high.
    const float swapsY = padding + displayHeight + gap;
    swaps->SetPosition({padding, swapsY});
    swaps->Layout(std::int32_t(scoresWidth + gap + displayWidth), std::int32_t(size.y - padding - swapsY));
    pages->SetPosition(pageFrame.Position() + Vector2{pageEdge, pageEdge});
    // The edge is taken off on both sides, so a page is given 1144 by 684.
    pages->Layout(std::int32_t(pageFrame.width - 2 * pageEdge), std::int32_t(pageFrame.height - 2 * pageEdge));

    tabs->TabFont = "Zhavarr20";
    AddPage("status"_sym, "Status", New<ValdrunInfoStatusPanel>(*this));
    AddPage("EQUIPMENT_TEXT"_sym, "Equipment", New<ValdrunInfoEquipmentPanel>(*this));
    AddPage("BIOGRAPHY_TEXT"_sym, "Biography", New<ValdrunInfoBiographyPanel>(*this));
    AddPage("UPGRADES_TEXT"_sym, "Upgrades", New<ValdrunInfoUpgradesPanel>(*this));
    const auto addPrompt = [this](GamepadButton button) {
        return ConsoleLook::AddPrompt(
            *body, engine::ConsoleButtonData(button, "$", "Zhavarr20", std::int32_t(promptSize)));
    };
    const Ref<engine::ConsoleButton> previous = addPrompt(GamepadButton::LeftBump);
    const Ref<engine::ConsoleButton> next = addPrompt(GamepadButton::RightBump);
    tabs->Layout(tabWidth, std::int32_t(tabHeight), std::int32_t(gap));
    const float promptY = padding + std::floor((tabHeight - previous->Height()) / 2) - 2;
    previous->SetPosition({pagesX + pageEdge, promptY});
    // The tabs start where the left prompt ends, so that prompt must have been made and placed
    // before its width is used here.
    tabs->SetPosition({previous->X() + previous->Width() + gap, padding});
    // The 4 is the number of pages added above, each tab taking 200 + 10. Adding or removing a
    // page means changing it too, or the right prompt lands on a tab or away from them.
    next->SetPosition({tabs->X() + 4 * (tabWidth + gap), promptY});

    constexpr float portraitsLeft = 137, portraitsRight = 1026; // on the rail
    // `x` is in the rail's unscaled units and is enlarged here. That is why the width of the left
    // trigger's prompt, which isn't enlarged with the rail, is divided by railScale before it is
    // passed. The height centers a prompt in the strip between -railHeight and 0.
    const auto placeOnRail = [&](engine::ConsoleButton& prompt, float x) {
        prompt.SetPosition({portraits->X() + x * railScale, std::floor((-railHeight - prompt.Height()) / 2)});
    };
    const Ref<engine::ConsoleButton> previousHero = addPrompt(GamepadButton::LeftTrigger);
    placeOnRail(*previousHero, portraitsLeft - gap - previousHero->Width() / railScale);
    placeOnRail(*addPrompt(GamepadButton::RightTrigger), portraitsRight);
    body->addChild(pages); // a selected card reaches over the prompts
    SetBottomContextMenu({}, true, "ConsoleDialogBanner", false, game::Text("CLOSE_TEXT"_sym, "Close"));
    // As the first child the menu is drawn beneath the main panel, whose lower edge it overlaps by
    // 4.
    body->addChildAt(BottomContextMenu(), 0);
    BottomContextMenu()->Layout();
    BottomContextMenu()->SetPosition({size.x - 2 * padding - BottomContextMenu()->Width(), size.y - 4});

    const auto onPress = [this](GamepadButton button, auto action) { SetButtonAction(button, Bind(this, action)); };
    onPress(GamepadButton::LeftBump, [this] { tabs->ShiftSelectedTab(-1); });
    onPress(GamepadButton::RightBump, [this] { tabs->ShiftSelectedTab(1); });
    onPress(GamepadButton::LeftTrigger, [this] { ShiftHero(-1); });
    onPress(GamepadButton::RightTrigger, [this] { ShiftHero(1); });
    // Holding the button down swaps once only, since repeats are ignored.
    onPress(GamepadButton::Y, [this] {
        if (!engine::GamepadManager::Instance().IsRepeatedButtonHold())
            swaps->SwapNext();
    });
}

void ValdrunInfoDialog::AddPage(Symbol key, std::string_view english, Ref<DialogPanel> page)
{
    // The action holds a reference to the page, so the page lives as long as its tab can show it.
    // The elements for the gamepad change with the page, but its owner is refreshed only while
    // this dialog is active, since a tab can also be reselected by ShowHero().
    tabs->AddTab(game::Text(key, english), Bind(this, [this, page] {
        pages->Show(*page);
        if (Active())
            engine::GamepadManager::Instance().RefreshOwner();
    }));
}

// --- Showing

void ValdrunInfoDialog::ShowHero()
{
    Hero& hero = *GetHero();
    scores->Init(hero);
    display->Init(hero);
    display->Layout(std::int32_t(displayWidth), std::int32_t(displayHeight), 1);
    swaps->Init(Controller(), hero);
    // This comes last because the pages aren't handed the hero: they ask the sheet for him when
    // they are shown.
    tabs->ReselectTab();
}

void ValdrunInfoDialog::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    DialogWidth = screen.ScreenWidth;
    DialogHeight = screen.ScreenHeight;
    // The height to be centered includes the rail above the body and the bar below it.
    const float scale = ConsoleLook::Scale(), height = railHeight + size.y + float(BottomContextMenu()->BarHeight);
    const Vector2 room = ConsoleLook::ScreenSize();
    body->SetScale(scale);
    // The room is measured in unscaled units, so the place is found there and then scaled. In a
    // room 1920 wide the body starts at 140, which is 70 on the screen at a scale of 0.5. The
    // rail's height is added because the body's origin lies below the rail.
    body->SetPosition(
        Vector2{std::floor((room.x - size.x) / 2), std::floor((room.y - height) / 2) + railHeight} * scale);
}

void ValdrunInfoDialog::Update(float elapsed)
{
    HeroSheetDialog::Update(elapsed);
    pages->Update(elapsed);
}

void ValdrunInfoDialog::FinishHide()
{
    HeroSheetDialog::FinishHide();
    // Closed only now, so the page is still there while the sheet is being hidden.
    pages->Close();
}

// --- Gamepad

// One who has no seat stands before the first.
void ValdrunInfoDialog::ShiftHero(std::int32_t by)
{
    const std::vector<Hero*> heroes = SeatedHeroes();
    const auto place = std::ranges::find(heroes, GetHero());
    // Signed, so that one step before the first gives -1 and is refused below. There is no
    // wrapping: from the last of 3, a step right gives 3 and nothing happens. An unseated hero
    // leads to the first one in either direction, and with no seated heroes 0 is refused as well.
    const std::ptrdiff_t to = place == heroes.end() ? 0 : place - heroes.begin() + by;
    if (to >= 0 && to < std::ssize(heroes))
        SelectHero(*heroes[std::size_t(to)]);
}

engine::GamepadElements ValdrunInfoDialog::GetAllGamepadElements() const
{
    return pages->GetAllGamepadElements();
}

engine::IGamepadElement* ValdrunInfoDialog::GetDefaultGamepadElement() const
{
    // The order of the page's list decides this. On the equipment page it is the first visible
    // card, or a button if nothing is worn.
    const engine::GamepadElements elements = GetAllGamepadElements();
    return elements.empty() ? nullptr : elements.front();
}

bool ValdrunInfoDialog::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // The page has the first claim, and a button that it handles doesn't reach the base class.
    return pages->OnGamepadOwnerButton(button, mode) || HeroSheetDialog::OnGamepadOwnerButton(button, mode);
}

bool ValdrunInfoDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return pages->OnGamepadOwnerAxis(axis, mode, stick);
}

}
