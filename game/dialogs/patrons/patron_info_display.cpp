/*
 * Shows a patron's two currencies, its stats, its progress bars and the time until the next Free
 * Play cap reset in one framed column. Init replaces the rows with those of the given patron, and
 * Layout must follow to place them, since new rows have no position yet. A timer keeps the reset
 * text current while that text is active.
 */
#include "game/dialogs/patrons/patron_info_display.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game_settings.h"
#include "game/defs/progress.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/stat.h"
#include "game/dialogs/patrons/currency_display.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using engine::Utils::Replace;

namespace
{

constexpr float border = 16;
constexpr std::int32_t currencyHeight = 50, barWidth = 150, barHeight = 20;
// The countdown can therefore lag behind by up to this long.
constexpr float resetTextUpdates = 30; // seconds

// Long languages have smaller letters.
std::string_view RowFont()
{
    switch (GameSettings::Instance().Language()) {
    case GameLanguage::German:
    case GameLanguage::Russian:
    case GameLanguage::French:
        return "Verdana12";
    case GameLanguage::Portuguese:
    case GameLanguage::Spanish:
    case GameLanguage::Chinese:
        return "Verdana13";
    default:
        return "Verdana14";
    }
}

}

PatronInfoDisplay::PatronInfoDisplay()
    : frame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      currencyHeader(
          engine::AddLabel(*this, game::Text("CURRENCY_TEXT"_sym, "CURRENCY"), "Zhavarr20", {.outlined = true})),
      influence(New<CurrencyDisplay>()),
      currency(New<CurrencyDisplay>()),
      statsHeader(engine::AddLabel(*this, game::Text("STATS_TEXT"_sym, "STATS"), "Zhavarr20", {.outlined = true})),
      progressHeader(
          engine::AddLabel(*this, game::Text("PROGRESS_TEXT"_sym, "PROGRESS"), "Zhavarr20", {.outlined = true})),
      resetText(engine::AddLabel(*this, "", "Verdana16", {.align = "center", .color = UIConstants::LightYellow}))
{
    addChild(influence);
    addChild(currency);
    resetText->SetVisible(false);
    // Tying the timer to the text's own activation stops it whenever the text leaves the tree.
    // ShowTimeLeft reads the patron, so Init has to come before the text is activated.
    resetText->Events().Activated.Add(Bind<&PatronInfoDisplay::StartResetTimer>(this));
    resetText->Events().Deactivated.Add(Bind<&PatronInfoDisplay::StopResetTimer>(this));
}

void PatronInfoDisplay::Init(PatronDef& of)
{
    patron = &of;
    influence->Init(of.InfluenceGraphicID, game::Text("INFLUENCE_TEXT"_sym, "Influence"), of.InfluenceCurrentAmount);
    currency->Init(of.CurrencyGraphicID, of.CurrencyName, of.CurrencyCurrentAmount);
    // Init runs again for each patron shown, and without this the old rows would stay on screen
    // under the new ones.
    Remove(stats);
    for (const Stat* const stat : of.Stats)
        AddStat(*stat);
    Remove(progress);
    for (const Progress* const each : of.GetProgress())
        AddProgress(*each);
    statsHeader->SetVisible(!stats.empty());
    progressHeader->SetVisible(!progress.empty());

    // Without a reset ahead the text is hidden. One that runs out while on display is not hidden
    // but changes to the message that the cap was reset.
    const bool hasReset = of.NextFreeplayReset.TimeLeft() > 0;
    resetText->SetVisible(hasReset);
    if (hasReset)
        ShowTimeLeft();
}

void PatronInfoDisplay::Remove(std::vector<Row>& rows)
{
    // The exchange empties the member at once, and the loop then works through the old rows, which
    // hold the last references from this display.
    for (const Row& row : std::exchange(rows, {})) {
        row.label->RemoveFromParent();
        row.value->RemoveFromParent();
    }
}

Ref<engine::Drawable> PatronInfoDisplay::AddRowLabel(std::string_view key)
{
    // The key comes from the stat or progress data, so an unknown one shows the fallback text.
    // Labels use the plural currency name, unlike the reset text.
    const std::string text = game::Text(Symbol(key), "Text Not Found", {{"$currencyName", patron->CurrencyNamePlural}});
    return engine::AddLabel(*this, text + ":", RowFont());
}

void PatronInfoDisplay::AddStat(const Stat& stat)
{
    stats.push_back({AddRowLabel(stat.Label),
        engine::AddLabel(
            *this, engine::Utils::FormatBigNumber(stat.Value), RowFont(), {.color = UIConstants::LightYellow})});
}

void PatronInfoDisplay::AddProgress(const Progress& shown)
{
    const auto bar = New<engine::ProgressBar>("BlessingsDialog_ProgressBar", "QuestBar_QuestProgressBar");
    bar->Layout(barWidth, barHeight);
    bar->UpdateBar(shown.Percent, false);
    // Percent is a fraction: 0.456 becomes 45.6 and is shown as 46%.
    bar->OverrideText(base::Concat(std::int32_t(std::nearbyint(shown.Percent * 100)), "%"), "Zhavarr12");
    addChild(bar);
    progress.push_back({AddRowLabel(shown.Label), bar});
}

// Consoles take sections that are scrolled out of view from the tree, and put them back.
void PatronInfoDisplay::StartResetTimer()
{
    // The timer first fires after a full interval, so the text is brought up to date here.
    ShowTimeLeft();
    resetTextTimer.Start(resetTextUpdates, Bind<&PatronInfoDisplay::ShowTimeLeft>(this), engine::Repeat::Loop);
}

void PatronInfoDisplay::ShowTimeLeft()
{
    const float seconds = patron->NextFreeplayReset.TimeLeft();
    std::string text = seconds > 0
        ? game::Text("next_currency_cap_reset_in"_sym, "Next Free Play $currencyName cap reset in:") + "\n"
            + engine::Utils::FormatTime(std::int64_t(seconds), false)
        : game::Text("currency_cap_reset"_sym, "Free Play $currencyName cap reset!");
    // The placeholder is replaced after the choice, so both messages can contain it.
    engine::ChangeText(*resetText, Replace(text, "$currencyName", patron->CurrencyName));
}

void PatronInfoDisplay::Layout(std::int32_t width, std::int32_t height)
{
    frame->SetWidth(float(width));
    frame->SetHeight(float(height));
    influence->Layout(currencyHeight);
    currency->Layout(currencyHeight);
    const float inside = float(width) - 2 * border;
    // The width decides where the text wraps, so it is set before the text is placed.
    resetText->SetTextAreaWidth(inside);

    float y = border;
    // Places a row at y over the full inner width and moves y down by the row's height and the
    // gap. The calls must therefore stand in the order in which the sections appear.
    const auto place = [&](const engine::Arrangement& row, float gap) {
        row.PlaceIn({border, y, inside, row.Size().y});
        y += row.Size().y + gap;
    };
    place(engine::Spread({currencyHeader}), 8);
    place(engine::Spread({influence, currency}), 16);
    // Headers of empty sections take no space, matching their visibility from Init.
    if (!stats.empty())
        place(engine::Spread({statsHeader}), 6);
    for (const Row& row : stats)
        place(engine::Row(0, {row.label, engine::Spring(), row.value}), 6);
    y += 10;
    if (!progress.empty())
        place(engine::Spread({progressHeader}), 6);
    for (const Row& row : progress) {
        // Bars end at the right border: at a width of 400, inside is 368 and the bar runs from 16
        // + 368 - 150 = 234 to 384.
        row.value->SetPosition({border + inside - barWidth, y});
        // The box is just as wide as the text, so the label starts at the left border and is
        // centred only in height, beside its bar.
        engine::Arrangement(row.label).PlaceInMiddleOf({border, y, row.label->TextWidth(), barHeight});
        y += barHeight + 6;
    }
    // The reset text is centred in whatever height the rows leave above the bottom border.
    engine::Arrangement(resetText).PlaceInMiddleOf({border, y, inside, float(height) - border - y});
}

}
