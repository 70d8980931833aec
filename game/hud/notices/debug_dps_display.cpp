/*
 * Puts a movable table of heroes' damage rates on the UI layer and keeps it up to date. While it
 * is shown, a looping timer has Update throw away all labels and build them anew, row by row
 * through AddRow, with bottom carrying the height from one row to the next. A press on the table
 * starts a drag, which listens to the shared pointer until the release. Hiding undoes all of this,
 * including a drag that is still under way.
 */
#include "game/hud/notices/debug_dps_display.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/ui_controller.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 800, height = 500;
constexpr float padding = 10, refreshTime = 0.5f;

}

DebugDPSDisplay::DebugDPSDisplay(OstvarsGameController* controller) : controller(*controller)
{
    // The labels are replaced at every Update, so the table itself takes the presses.
    SetMouseChildren(false);
}

void DebugDPSDisplay::SetShown(bool to)
{
    // A repeated call must stop here, or the handler for presses would be added again.
    if (shown == to)
        return;
    UIController* const ui = controller.GameScreen().GetUIController();
    // Without a UI controller there is no layer to stand on. The flag stays false, so a later call
    // can try again.
    if (to && !ui)
        return;
    shown = to;
    if (!shown) {
        timer.Stop();
        RemoveFromParent();
        // The pointer is shared and outlives a drag, so its handlers have to be taken off even if
        // the button is still held.
        EndDrag();
        Events().MouseDown.Remove(Bind<&DebugDPSDisplay::BeginDrag>(this));
        return;
    }
    Sprite().SetAsBox(width, height, {0, 0, 0, 0.3f});
    ui->UILayer().addChild(this);
    // Fills the table now rather than after the timer's first half second.
    Update();
    timer.Start(refreshTime, Bind<&DebugDPSDisplay::Update>(this), engine::Repeat::Loop);
    Events().MouseDown.Add(Bind<&DebugDPSDisplay::BeginDrag>(this));
}

// --- The table

void DebugDPSDisplay::Update()
{
    RemoveAllChildren();
    // AddRow starts each row at this height, so it goes back to the top along with the removal of
    // the old rows.
    bottom = padding;
    AddRow(std::array<std::string, 5>{"Valdrun", "Static", "Filtered AVG", "Plain AVG", "Low Pass"}, "Zhavarr18");
    const InstrumentationHandler& measured = controller.ActiveCampaign().GetInstrumentationHandler();
    for (const FormationSlot* const slot : controller.GetFormation().Slots()) {
        const Hero* const hero = slot->GetHero();
        if (!hero || hero->IsEscort())
            continue;
        // Two cells here and three from the loop make five, as in the heading. AddRow gets the
        // column width from the number of texts, so another count would put the row out of line
        // with the heading.
        std::vector<std::string> row{hero->Def().Name(), engine::Utils::FormatBigNumber(hero->StaticBaseAttackDPS())};
        for (const InstrumentedDPSType type :
            {InstrumentedDPSType::FilteredAvg, InstrumentedDPSType::PlainAvg, InstrumentedDPSType::LowPass}) {
            const std::optional<Quad> rate = measured.GetHeroInstrumentedOnlyDPS(hero->Def(), type);
            // A dash tells a missing measurement from a measured zero.
            row.push_back(rate ? engine::Utils::FormatBigNumber(*rate) : "-");
        }
        AddRow(row, "Zhavarr14");
    }
}

// Shares the width evenly among the texts: five of them get (800 - 20) / 5 = 156 each. The row's
// top is kept apart from bottom, which grows with the tallest cell while the row is being built;
// the later cells must still start at the same height as the first.
void DebugDPSDisplay::AddRow(std::span<const std::string> texts, std::string_view font)
{
    const float top = bottom, column = (float(width) - 2 * padding) / float(texts.size());
    for (std::size_t i = 0; i < texts.size(); ++i) {
        const Ref<engine::Drawable> cell = engine::AddLabel(
            *this, texts[i], font, {.at = {padding + column * float(i), top}, .color = Color::White});
        bottom = std::max(bottom, std::floor(top + cell->TextHeight() + 2));
    }
}

// --- Dragging

void DebugDPSDisplay::BeginDrag()
{
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    // Where the table was grabbed, measured from its corner. Drag takes this off the pointer's
    // position, so the table doesn't jump to bring its corner under the pointer.
    grabbedAt = pointer.MousePos - Position();
    pointer.MouseMove.Add(Bind<&DebugDPSDisplay::Drag>(this));
    pointer.MouseUp.Add(Bind<&DebugDPSDisplay::EndDrag>(this));
}

void DebugDPSDisplay::Drag(Vector2 pointer)
{
    SetPosition(pointer - grabbedAt);
}

void DebugDPSDisplay::EndDrag()
{
    engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&DebugDPSDisplay::Drag>(this));
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&DebugDPSDisplay::EndDrag>(this));
}

}
