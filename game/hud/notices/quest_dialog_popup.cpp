/*
 * Shows what a character says about a quest, with a portrait and the quest's description on shaded
 * panels. The popup is built invisible; Init fills in the texts, Layout places them and FadeIn
 * brings it up. A click, or a timer on consoles, only asks the UIController to hide it, and
 * FadeOut reports through its callback when it has finished.
 */
#include "game/hud/notices/quest_dialog_popup.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/features/quest_def.h"
#include "game/hud/notices/cinematic_quest_pop_up.h"
#include "game/hud/ui_controller.h"

namespace game
{

namespace
{

constexpr float padding = 10, portraitSize = 128, fadeTime = 1, consoleTime = 10;

Ref<engine::Drawable> AddShade(engine::Drawable& to)
{
    const Ref<engine::Drawable> shade = engine::AddPanel(to, "circle_14");
    shade->SetNineRect(engine::Drawable::CenterNineRect);
    shade->SetTint(Color::Black);
    shade->SetAlpha(0.6f);
    return shade;
}

}

QuestDialogPopup::QuestDialogPopup(UIController& ui)
    : ui(ui),
      background(AddShade(*this)),
      portraitBackground(AddShade(*this)),
      portrait(engine::AddIcon(*this, "", {portraitSize, portraitSize}, {padding, padding})),
      text(engine::AddLabel(*this, "", "Zhavarr16", {.color = Color::White})),
      description(engine::AddLabel(*this, "", "Verdana16", {.color = Color::White}))
{
    SetAlpha(0);
    // Only the background listens for clicks, so the portrait and its shade, which lie over it,
    // must let the mouse through.
    portraitBackground->SetMouseEnabled(false);
    portrait->SetMouseEnabled(false);
    background->Events().MouseClick.Add(Bind<&QuestDialogPopup::Clicked>(this));
}

void QuestDialogPopup::Init(const QuestDef& quest)
{
    if (!quest.NPCText.empty()) {
        engine::ChangeText(*text, base::Concat('"', quest.NPCText, '"'));
        portrait->SetGraphicByID(quest.NPCGraphicID);
    }
    engine::ChangeText(*description, CinematicQuestPopUp::TextOf(quest));
    // The description stands below the spoken text, so a new text needs a new layout, here with
    // the size given last.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void QuestDialogPopup::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    portraitBackground->SetPosition({padding, padding});
    portraitBackground->SetWidth(portraitSize);
    portraitBackground->SetHeight(portraitSize);
    // That is 2 * 10 + 128 = 148; in a popup 500 wide the texts get 500 - 148 - 10 = 342.
    const float left = 2 * padding + portraitSize;
    for (engine::Drawable* const line : {text.Get(), description.Get()})
        line->SetTextAreaWidth(size.x - left - padding);
    text->SetPosition({left, padding});
    // TextHeight depends on the line breaks, so the text area's width has to be set before this.
    description->SetPosition({left, 2 * padding + text->TextHeight()});
}

void QuestDialogPopup::Clicked()
{
    ui.HideQuestDialogPopUp();
}

void QuestDialogPopup::FadeIn()
{
    // Starts from the present alpha, so that turning round in the middle of a fade makes no jump.
    fade.Init(Bind<&engine::Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, Alpha(), 1, fadeTime);
    // Drops the callback of a FadeOut that was cut short; otherwise it would run once the popup is
    // fully visible.
    fade.OnFinish = nullptr;
    // The ten seconds run from the start of the fade, so they include its one second.
    if (engine::IsConsole())
        hideTimer.Start(
            consoleTime, Bind<&QuestDialogPopup::Clicked>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void QuestDialogPopup::FadeOut(Callback<void()> done)
{
    fade.Init(Bind<&engine::Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, Alpha(), 0, fadeTime);
    fade.OnFinish = std::move(done);
}

}
