/*
 * Shows a film about the hero of an event's last year, with its description below, in a dialog of
 * its own. The constructor builds the frame and the panels once; Show fills them and keeps a
 * pointer to the event. Hide reads that event for its report to the server, so the event has to
 * live at least as long as the dialog is shown.
 */
#include "game/dialogs/event/hero_spotlight_dialog.h"

#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/kit.h"
#include "game/dialogs/event/event_description_box.h"
#include "game/dialogs/event/event_spotlight_panel.h"
#include "game/dialogs/flair_container.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 810, height = 490;
constexpr float side = 18, top = 17, innerWidth = width - 2 * side, descriptionHeight = 42, filmHeight = 392;
constexpr Vector2 plateSize{404, 76}, titleSize{390, 62}, closeSize{42, 42};
// Centred over the upper edge: x is (810 - 404) / 2 = 203, and of the plate's height of 76 the
// lower 16 reach into the frame.
constexpr Vector2 platePlace{(width - plateSize.x) / 2, -60};

}

HeroSpotlightDialog::HeroSpotlightDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      description(New<EventDescriptionBox>(Vector2{innerWidth, descriptionHeight})),
      spotlight(New<EventSpotlightPanel>())
{
    DialogWidth = width;
    DialogHeight = height;
    const auto background = engine::AddPanel(*this, "BGThick", {0, 0, width, height});
    const auto ornaments = New<FlairContainer>();
    ornaments->Init();
    ornaments->SetPositions(*background);
    ornaments->TopLeft().SetVisible(false);
    ornaments->TopRight().SetVisible(false);
    addChild(ornaments);
    engine::AddPanel(*this, "UI_Event_TitleBox", {platePlace.x, platePlace.y, plateSize.x, plateSize.y});
    // Made here and not among the initializers, since it has to be added after the plate to lie on
    // it.
    title = engine::AddIcon(*this, "", titleSize, platePlace + (plateSize - titleSize) / 2);
    addChild(description);
    description->SetPosition({side, height - top - descriptionHeight});
    addChild(spotlight);
    spotlight->SetPosition({side, top});
    const auto close = engine::AddButton(*this, "UI_CloseButton", "", closeSize, {width - closeSize.x - 4, 3});
    close->OnClick = Bind<&HeroSpotlightDialog::Close>(this);
}

void HeroSpotlightDialog::Show(SpecialEventHandler& shown)
{
    event = &shown;
    title->Clear();
    title->SetGraphicByID(shown.TitleGraphicID);
    // back is the year at size - 1, the index set below, so text and film belong together. The
    // event needs at least one year.
    description->Init(EventSpotlightPanel::Description(*shown.Years.back()),
        game::Text("spotlight_description"_sym, "SPOTLIGHT DESCRIPTION"));
    spotlight->SetYear(shown, std::int32_t(shown.Years.size()) - 1);
    spotlight->Show();
    spotlight->Layout(std::int32_t(innerWidth), std::int32_t(filmHeight));
    ShowDialog();
}

// However the player closes it, the server hears that it was seen, and doesn't ask for it again.
void HeroSpotlightDialog::Hide(bool instant)
{
    // A second Hide while the dialog is still hiding sends no second report. event is null before
    // the first Show, so it is read only behind these tests.
    if (Active() && !IsHiding() && !Transitioner->Dismisses) {
        Json report;
        report.Set("action"_sym, "spotlight_dialog_seen");
        report.Set("event_id"_sym, event->EventID);
        report.Set("event_instance"_sym, event->EventInstance);
        ServerRequests::Instance().RecordEvent(report);
    }
    Dialog::Hide(instant);
}

}
