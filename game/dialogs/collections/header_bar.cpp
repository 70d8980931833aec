/*
 * Lays out a bar with the breadcrumb on the left, a title over a progress bar in the middle, and
 * the premium switch and close button on the right. Layout works inwards from the right, fits the
 * middle into what remains, and gives the breadcrumb the rest. Changes to the title or the
 * breadcrumbs therefore run Layout again, while progress just updates its bar. Clicks on close and
 * flips of the switch are passed on through callbacks.
 */
#include "game/dialogs/collections/header_bar.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/breadcrumb.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/flip_switch.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float padding = 16, buttonSize = 40, iconSize = 68, barHeight = 36, titleGap = 2;
constexpr Vector2 switchSize{76, 38};
constexpr float switchGap = 32, labelGap = 12;

}

HeaderBar::HeaderBar()
    : background(engine::AddPanel(*this, "BGStandard")),
      backButton(engine::AddButton(*this, "Collections_BackButton", "", {buttonSize, buttonSize})),
      icon(engine::AddIcon(*this, "Collections_album", {iconSize, iconSize})),
      breadcrumb(New<Breadcrumb>()),
      title(engine::AddLabel(*this, "", "Zhavarr26", {.outlined = true})),
      progressBar(New<LabelledProgressBar>()),
      switchLabel(engine::AddLabel(*this, game::Text("collections_header_switch_label"_sym, "Premium Progress:"),
          "Verdana16", {.color = CollectionColors::BoxItemHighlightBlue})),
      premiumSwitch(New<FlipSwitch>()),
      closeButton(engine::AddButton(*this, "UI_CloseButton", "", {buttonSize, buttonSize})),
      switchTip(*premiumSwitch, ToolTipPosition::Below)
{
    IsGamepadTraversible = true;
    // These were made without a parent, unlike the parts from the engine's Add functions.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{breadcrumb, progressBar, premiumSwitch})
        addChild(part);
    backButton->OnClick = Bind<&HeaderBar::GoBack>(this);
    closeButton->SetName("close");
    closeButton->SetVisible(!engine::IsConsole());
    if (engine::IsConsole()) {
        // Exists on consoles alone, so Layout tests for it.
        switchPrompt = New<engine::ConsoleButton>();
        switchPrompt->Init(engine::ConsoleButtonData(engine::GamepadButton::Y));
        switchPrompt->Layout();
        addChild(switchPrompt);
    }
    // The lambdas look up the callbacks when they run, so the owner may set or replace them after
    // construction.
    closeButton->OnClick = Bind(this, [this] { OnCloseClicked(); });
    premiumSwitch->OnToggle = Bind(this, [this](bool premium) { OnSwitched(premium); });
    switchTip.HasArrow = true;
    switchTip.SetText(game::Text("premium_switch"_sym,
        "When enabled, your completion percentages will include items that can currently only be obtained through "
        "in-app purchases."));
}

// A width or height that isn't above zero keeps the last one. That is how the bar lays itself out
// again when its content changes.
void HeaderBar::Layout(float width, float height)
{
    size = {width > 0 ? std::floor(width) : size.x, height > 0 ? std::floor(height) : size.y};
    const float scale = DataSummaryUtils::ElementScale(1), edge = padding * scale;
    DataSummaryUtils::ScaleFont(*title, "Zhavarr26");
    DataSummaryUtils::ScaleFont(*switchLabel, "Verdana16");
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    const auto place = [&](engine::Drawable& part, float x, float itsHeight) {
        part.SetPosition({std::floor(x), std::floor((size.y - itsHeight) / 2)});
    };

    // From here, right is the left edge of the part placed last. The close button's room is kept
    // even where it is hidden.
    float right = size.x - edge - buttonSize * scale;
    closeButton->SetScale(scale);
    place(*closeButton, right, buttonSize * scale);
    right -= (switchGap + switchSize.x) * scale;
    premiumSwitch->SetScale(scale);
    place(*premiumSwitch, right, switchSize.y * scale);
    right -= labelGap * scale + switchLabel->TextWidth();
    place(*switchLabel, right, switchLabel->TextHeight());
    if (switchPrompt) {
        right -= labelGap * scale + switchPrompt->Width();
        place(*switchPrompt, right, switchPrompt->Height());
    }

    // The bar is centred, so its width is twice the room between the middle and the parts on the
    // right, and at most half of the whole. On a large screen, with a width of 1200 and a label of
    // 150, right ends at 874. That gives min(600, 2 * 858 - 1200) = 516, so the bar runs from 342
    // to 858, an edge short of the label.
    const float barWidth = std::floor(std::min(size.x / 2, 2 * (right - edge) - size.x));
    progressBar->SetSize(barWidth, barHeight * scale);
    engine::Column(titleGap * scale, {title, progressBar}, engine::Across::Middle)
        .PlaceInMiddleOf({0, 0, size.x, size.y});

    float left = edge;
    // With a single breadcrumb there is nothing to go back to, and the icon moves into the
    // button's place.
    backButton->SetVisible(breadcrumb->Depth() > 1);
    backButton->SetScale(scale);
    place(*backButton, left, buttonSize * scale);
    if (backButton->Visible())
        left += buttonSize * scale + edge;
    icon->SetSize(iconSize * scale, iconSize * scale);
    place(*icon, left, iconSize * scale);
    left += (iconSize + 12) * scale;
    // The breadcrumb may reach to an edge before the progress bar. In the example above, without a
    // back button, that is 342 - 96 - 16 = 230.
    breadcrumb->Layout((size.x - barWidth) / 2 - left - edge);
    place(*breadcrumb, left, breadcrumb->Height());
}

void HeaderBar::SetTitle(std::string_view to)
{
    engine::ChangeText(*title, to);
    // The title is centred, so new words need a new position.
    Layout();
}

void HeaderBar::SetProgress(float fraction)
{
    progressBar->Update(fraction);
}

void HeaderBar::AddBreadcrumb(std::string_view name, Callback<void()> open)
{
    breadcrumb->Push(name, std::move(open));
    // The depth may have changed whether the back button shows, and with it where the icon and
    // breadcrumb start.
    Layout();
}

void HeaderBar::ClearBreadcrumbs()
{
    breadcrumb->Clear();
    Layout();
}

void HeaderBar::GoBack()
{
    breadcrumb->GoBack();
    Layout();
}

bool HeaderBar::IsPremium() const
{
    return premiumSwitch->State();
}

void HeaderBar::ToggleSwitch()
{
    premiumSwitch->Toggle();
}

}
