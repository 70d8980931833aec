/*
 * Shows the title and description of an event's buff above a row of figures, one for each of its
 * heroes. Init fills in the texts and makes the figures anew, and Layout then spreads them over
 * the given width. Call Layout after each Init, since new figures have no place yet and the texts
 * may differ in size.
 */
#include "game/dialogs/promo/buff_display.h"

#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/promo/valdrun_buff_display.h"
#include "game/game_text.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

BuffDisplay::BuffDisplay()
    : background(engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorderThin" : "FancyInnerContainerBox")),
      titleText(engine::AddLabel(
          *this, game::Text("BUFFDISPLAY_UNIQUE_CHEST_TEXT"_sym, "Unique Chest!"), "Zhavarr20", {.outlined = true})),
      explanation(engine::AddLabel(*this, "", "Verdana14", {.align = "center"})),
      hoverText(engine::AddLabel(*this, game::Text("mini_event_promo_dialog_hover_prompt"_sym), "Verdana12"))
{
    hoverText->SetVisible(!engine::IsConsole());
}

void BuffDisplay::Init(SpecialEventHandler& event)
{
    // Without a buff the former texts and figures stay, so the owner has to hide the display.
    if (!event.BuffInfo)
        return;
    titleText->SetText(event.BuffInfo->Title, "Zhavarr20");
    explanation->SetText(event.BuffInfo->Desc, "Verdana14", "center", 0.75f);
    for (const Ref<ValdrunBuffDisplay>& figure : std::exchange(heroes, {}))
        figure->RemoveFromParent();
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    for (HeroDef* const hero : event.Heroes()) {
        heroes.push_back(New<ValdrunBuffDisplay>(party ? party->Controller() : nullptr));
        heroes.back()->Init(event, *hero);
        // Taking the explanation's index puts the figures above the background but below the
        // explanation and the hover text.
        addChildAt(heroes.back(), getChildIndex(explanation));
    }
}

void BuffDisplay::Layout(float width, float height)
{
    constexpr float margin = 10;
    background->SetWidth(width);
    background->SetHeight(height);
    titleText->SetTextAreaWidth(width - 2 * margin);
    // The font has to fit before the title is centred by its text width.
    titleText->FitTextOnLines(1, engine::Utils::GetFontList(titleText->Font()));
    titleText->SetPosition({std::floor((width - titleText->TextWidth()) / 2), margin});
    explanation->SetTextAreaWidth(width - 2 * margin);
    explanation->SetPosition({margin, titleText->Y() + std::ceil(titleText->TextHeight()) + 5});
    hoverText->SetPosition(
        {std::floor((width - hoverText->TextWidth()) / 2), height - std::ceil(hoverText->TextHeight()) - 6});
    // Three heroes in a width of 410 stand 102 apart, at 102, 204 and 306. The extra one leaves
    // room at both ends and avoids dividing by zero without heroes.
    const float apart = std::trunc(width / float(heroes.size() + 1));
    for (std::size_t i = 0; i < heroes.size(); ++i)
        heroes[i]->SetPosition({apart * float(i + 1), hoverText->Y() - 30});
}

}
