/*
 * Arranges the progress of an event year for the console: adventures and achievements side by side
 * on top, below them the hero's figure with his items and the progress bar to its right. Show
 * decides whether there is a hero to see before the base class does its part, and ShowHero fills
 * his figure and texts. Layout measures those texts, so it needs them in place to put the figure
 * right above them.
 */
#include "game/console/panels/events/console_event_progress_panel.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/battle/heroes/hero.h"
#include "game/console/menu/console_look.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/event/event_content_display.h"
#include "game/game_text.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr float edge = 12, gap = 8, rowHeight = 137, heroWidth = 170, heroScale = 0.85f, tickSize = 26, barHeight = 36;
constexpr float captionY = 6; // like those of the other boxes

}

ConsoleEventProgressPanel::ConsoleEventProgressPanel()
    : who(New<engine::Drawable>()),
      figure(engine::AddGraphic(*who, "")),
      name(engine::AddLabel(*who, "", "Zhavarr18",
          {.width = heroWidth, .align = "center", .outlined = true, .color = ConsoleLook::Title})),
      details(
          engine::AddLabel(*who, "", "Verdana10", {.width = heroWidth, .align = "center", .color = ConsoleLook::Pale})),
      tick(engine::AddIcon(*who, "Collections_Checkmark", {tickSize, tickSize}))
{
    engine::ChangeText(*title, game::Text("progress"_sym, "Progress"));
    addChild(who);
    figure->SetScale(heroScale);
    // Set once here, as ShowHero reuses the same figure for whichever hero comes.
    figure->UseRealTime = true;
    for (const Ref<EventContentDisplay>& row : {adventures, achievements, hero})
        row->HasTitles = true;
    hero->HideTitle(); // his name stands beside it
}

void ConsoleEventProgressPanel::Show()
{
    // Figure, name, details and tick are children of who, so a year without heroes hides them
    // together.
    who->SetVisible(!Year().Heroes.empty());
    EventSummaryPanel::Show();
}

void ConsoleEventProgressPanel::ShowHero(HeroDef& shown)
{
    figure->LoadFromGraphicID(shown.GraphicLarge());
    figure->SetSequence(shown.AnimationFrames.Idle());
    figure->gotoAndPlay(0);
    engine::ChangeText(*name, shown.Name());
    engine::ChangeText(*details, Describe(shown));
    // OwnHero can be null, which counts as not owned.
    tick->SetVisible(OwnHero() && OwnHero()->Owned);
}

void ConsoleEventProgressPanel::Layout(std::int32_t width, std::int32_t height)
{
    PlaceFrame(width, height);
    title->SetY(captionY);
    const float begin = captionY + std::ceil(title->TextHeight());
    // For a width of 774 each half is (774 - 24 - 8) / 2 = 371, and the second one begins at 12 +
    // 371 + 8 = 391.
    const float half = std::floor((float(width) - 2 * edge - gap) / 2);
    adventures->Layout(half, rowHeight);
    adventures->SetPosition({edge, begin});
    achievements->Layout(half, rowHeight);
    achievements->SetPosition({edge + half + gap, begin});

    // The right part begins at 12 + 170 + 8 = 190 and has 572 left of a width of 774.
    const float top = begin + rowHeight + gap, bottom = float(height) - edge, right = edge + heroWidth + gap;
    // Stacked from the bottom up, so that longer texts push the figure higher instead of running
    // out of the panel. With bottom at 388, details 20 high and a name 22 high, they begin at 368
    // and 346, and the figure is placed at 338.
    details->SetPosition({edge, bottom - std::ceil(details->TextHeight())});
    name->SetPosition({edge, details->Y() - std::ceil(name->TextHeight())});
    figure->SetPosition({edge + heroWidth / 2, name->Y() - gap});
    // Ends where the hero's column does: 190 - 8 - 26 = 156, plus its own 26, is 182, or 12 + 170.
    tick->SetPosition({right - gap - tickSize, top});
    hero->Layout(float(width) - right - edge, rowHeight);
    hero->SetPosition({right, top});
    // Takes the width the hero's row has after its own Layout, so it must come after it.
    progress->Layout(std::int32_t(hero->Width()), std::int32_t(barHeight));
    progress->SetPosition({right, top + rowHeight + gap});
}

engine::GamepadElements ConsoleEventProgressPanel::GetAllGamepadElements() const
{
    engine::GamepadElements all;
    for (const Ref<EventContentDisplay>& row : {hero, adventures, achievements})
        std::ranges::copy(engine::GamepadManager::Instance().GetAllChildrenElements(*row), std::back_inserter(all));
    return all;
}

}
