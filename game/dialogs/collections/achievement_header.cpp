/*
 * Shows the heading row of a category, with its arrow, title and progress, and reports a click or
 * the A button through one callback. Init prepares the row for a category and clears that
 * callback, so the owner sets OnClick afterwards. ShowAmounts can then replace the share by two
 * numbers. Layout measures the texts, so it has to follow a change of title.
 */
#include "game/dialogs/collections/achievement_header.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float arrowScale = 0.5f, barHeight = 28, padding = 14; // the last two at full size

}

AchievementHeader::AchievementHeader()
    : background(engine::AddPanel(*this, "ContainerBox2")),
      arrow(engine::AddGraphic(*this, "ShopFilterArrow")),
      title(engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true})),
      caption(engine::AddLabel(*this,
          base::Concat(game::Text("collections_achievement_category_desc"_sym, "Total Complete"), ":"), "Verdana14",
          {.color = CollectionColors::BoxItemHighlightBlue})),
      progressBar(New<LabelledProgressBar>()),
      prompt(ConsoleLook::AddPrompt(*this, engine::ConsoleButtonData(engine::GamepadButton::A)))
{
    addChild(progressBar);
    progressBar->ShowRaw = true;
    progressBar->SetMouseChildren(false);
    arrow->SetScale(arrowScale);
    // The background listens for the pointer, so the arrow must not catch it.
    arrow->SetMouseEnabled(false);
    background->Events().MouseClick.Add(Bind<&AchievementHeader::Clicked>(this));
    background->Events().MouseEnter.Add(Bind<&AchievementHeader::Entered>(this));
    background->Events().MouseExit.Add(Bind<&AchievementHeader::Left>(this));
    Left();
}

void AchievementHeader::Init(std::string_view category, std::optional<float> progress, Opened opened)
{
    OnClick = nullptr;
    engine::ChangeText(*title, category);
    caption->SetVisible(progress.has_value());
    progressBar->SetVisible(progress.has_value());
    // Without progress the hidden bar goes back to 0 and keeps nothing of an earlier category.
    progressBar->Update(progress.value_or(0));
    arrow->SetRotation(opened == Opened::Yes ? 0 : 90);
    // A row that is used again may still have the tint from a pointer that stood on it.
    Left();
    // The list may have refilled the row.
    OnGamepadSelectionChanged(engine::GamepadManager::Instance().SelectedElement() == this);
}

void AchievementHeader::ShowAmounts(std::int32_t completed, std::int32_t total)
{
    // Init hides both when it gets no progress, so they are shown again here.
    caption->SetVisible(true);
    progressBar->SetVisible(true);
    progressBar->Update(completed, total);
}

void AchievementHeader::Layout(float width, float height)
{
    const float scale = DataSummaryUtils::ElementScale(1), edge = std::floor(padding * scale);
    DataSummaryUtils::ScaleFont(*title, "Zhavarr20");
    DataSummaryUtils::ScaleFont(*caption, "Verdana14");
    background->SetWidth(width);
    background->SetHeight(height);
    const float arrowSize = 32 * arrowScale;
    // The arrow is placed by its middle, so that it can turn on the spot. At scale 1 the edge is
    // 14 and the arrow 16 wide: its middle is at 22, and the title starts at 44.
    arrow->SetPosition({edge + arrowSize / 2, height / 2});
    title->SetPosition({2 * edge + arrowSize, std::floor((height - title->TextHeight()) / 2)});
    // Follows the title's measured width, so the title needs its font and place first.
    prompt->SetPosition(
        {title->X() + std::ceil(title->TextWidth()) + edge, std::floor((height - prompt->Height()) / 2)});
    // A fifth of the row, but at least 100: a row of 900 gets a bar of 180, one of 400 gets 100
    // instead of 80. The bar is set from the right edge, and the caption then ends one edge before
    // it.
    progressBar->SetSize(std::max(100.f, width / 5), barHeight * scale);
    progressBar->SetPosition({width - edge - progressBar->Width(), std::floor((height - progressBar->Height()) / 2)});
    caption->SetPosition(
        {progressBar->X() - edge - std::ceil(caption->TextWidth()), std::floor((height - caption->TextHeight()) / 2)});
}

void AchievementHeader::Entered()
{
    arrow->SetTint(CollectionColors::TextOrange);
}

void AchievementHeader::Left()
{
    arrow->SetTint(CollectionColors::BoxItemHighlightBlue);
}

bool AchievementHeader::OnGamepadSelectionChanged(bool selected)
{
    // Elsewhere than on a console the selection shows without the prompt.
    prompt->SetVisible(selected && engine::IsConsole());
    return true; // the usual ring shows it
}

bool AchievementHeader::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Acts on the press alone; the release of A and other buttons are reported as unused.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    OnClick();
    return true;
}

}
