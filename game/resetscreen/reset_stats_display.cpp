/*
 * Lists the statistics of a run as pairs of label and value in a frame. Init writes the values,
 * measures the box with every line visible and then hides it all. After that FadeIn brings in the
 * frame and title, while RevealLines shows the lines one at a time on a timer and reports when the
 * last is there. ShowAll skips to the end of both. Init has to come before the others, because it
 * makes the lines and resets the count of those shown.
 */
#include "game/resetscreen/reset_stats_display.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/party/reset_info.h"

namespace game
{

namespace
{

constexpr float padding = 20, columnGap = 10, lineGap = 3;
constexpr float secondsPerLine = 0.15f;
constexpr std::string_view font = "Verdana16";

// An ID without a hero gives the "not applicable" text, so the line still has a value.
std::string HeroName(std::int32_t id)
{
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id);
    return hero ? hero->Name() : Text("not_applicable"_sym, "N/A");
}

std::string Amount(Quad value)
{
    return engine::Utils::FormatBigNumber(value);
}

// The order here is the order on screen. Init matches the entries to its lines by index.
std::vector<std::pair<std::string, std::string>> Describe(const ResetInfo& info)
{
    return {{Text("completion_time_text"_sym, "Completion Time"),
                engine::Utils::FormatTime(std::int64_t(info.TimeSinceReset), false)},
        {Text("monsters_killed_text"_sym, "Monsters Killed"), Amount(info.MonstersKilled)},
        {Text("bosses_killed_text"_sym, "Bosses Killed"), Amount(info.BossesKilled)},
        {Text("distractions_destroyed_text"_sym, "Distractions Destroyed"), Amount(info.DistractionsClicked)},
        {Text("silver_chests_found_text"_sym, "Silver Chests Found"), Amount(info.SilverChestsFound)},
        {Text("gold_chests_found_text"_sym, "Gold Chests Found"), Amount(info.GoldChestsFound)},
        {Text("gems_found_text"_sym, "Gems Found"), Amount(info.GemsEarned)},
        {Text("damage_dealt_text"_sym, "Damage Dealt"), Amount(info.DamageDealt)},
        {Text("damage_taken_text"_sym, "Damage Taken"), Amount(info.DamageTaken)},
        {Text("damage_healed_text"_sym, "Damage Healed"), Amount(info.DamageHealed)},
        {Text("highest_attack_damage_text"_sym, "Highest Attack Damage"), Amount(info.HighestDamageDealt)},
        {Text("highest_attack_dealt_valdrun_text"_sym, "Highest Attack Dealt Valdrun"),
            HeroName(info.HighestDamageDealtHeroID)},
        {Text("highest_base_attack_damage_text"_sym, "Highest Base Attack Damage"),
            Amount(info.HighestBaseDamageDealt)},
        {Text("highest_base_attack_damage_valdrun_text"_sym, "Highest Base Attack Damage Valdrun"),
            HeroName(info.HighestBaseDamageDealtHeroID)}};
}

}

ResetStatsDisplay::ResetStatsDisplay()
    : frame(engine::AddPanel(*this, "ContainerBox1")),
      title(engine::AddLabel(
          *this, game::Text("completion_stats_text"_sym, "Completion Stats"), "Zhavarr26", {.outlined = true}))
{
}

void ResetStatsDisplay::Init(const ResetInfo& info)
{
    // A timer left from an earlier run would go on revealing lines of the new one.
    fade.Stop();
    nextLine.Stop();
    std::vector<engine::Arrangement> labels, values;
    const auto texts = Describe(info);
    lines.resize(texts.size());
    for (std::size_t i = 0; i < texts.size(); ++i) {
        Line& line = lines[i];
        // Labels get their text just once, when the line is made, and later calls change the
        // values alone. Describe therefore has to return the same lines in the same order each
        // time.
        if (!line.label) {
            line.label = engine::AddLabel(*this, texts[i].first, font);
            line.value = engine::AddLabel(*this, "", font, {.color = Color::FromHex(0xFFD34A)});
        }
        engine::ChangeText(*line.value, texts[i].second);
        line.label->SetVisible(true); // hidden nodes take no room
        line.value->SetVisible(true);
        labels.emplace_back(line.label);
        values.emplace_back(line.value);
    }
    // The labels are aligned at their ends, so that each stands next to its value across the gap.
    const engine::Arrangement columns = engine::Row(columnGap,
        {engine::Column(lineGap, labels, engine::Across::End), engine::Column(lineGap, values)}, engine::Across::Start);
    // Measured while all lines are visible, so the frame has its full size from the start and
    // doesn't grow as they appear. The owner can reserve the right room before anything is seen.
    size = engine::Framed(frame, padding, engine::Column(columnGap, {title, columns}, engine::Across::Middle))
               .PlaceAt({});
    // Hidden only now, after each line has been given its place.
    for (const Line& line : lines) {
        line.label->SetVisible(false);
        line.value->SetVisible(false);
    }
    linesShown = 0;
    SetFrameAlpha(0);
}

// Fades the frame and title; the lines are switched by visibility instead and keep their alpha.
void ResetStatsDisplay::SetFrameAlpha(float to)
{
    frame->SetAlpha(to);
    title->SetAlpha(to);
}

void ResetStatsDisplay::FadeIn()
{
    fade.Init(Bind<&ResetStatsDisplay::SetFrameAlpha>(this), engine::SimpleTween::EaseLinear, 0, 1, 1);
}

// Shows the first line at once and the others 0.15 seconds apart, so 14 lines take 13 waits, or
// 1.95 seconds. done is stored first because RevealNext calls it after the last line.
void ResetStatsDisplay::RevealLines(Callback<void()> done)
{
    onDone = std::move(done);
    RevealNext();
}

void ResetStatsDisplay::RevealNext()
{
    // Needs a line that is still to be shown. Init ensures this by starting from 0 with a list
    // that is never empty, and the check below starts no timer after the last line.
    const Line& line = lines[linesShown++];
    line.label->SetVisible(true);
    line.value->SetVisible(true);
    if (linesShown == lines.size())
        return onDone();
    nextLine.Start(secondsPerLine, Bind<&ResetStatsDisplay::RevealNext>(this));
}

// Doesn't call onDone: the caller that skips ahead goes on by itself, and with the timer stopped
// the callback can't follow later.
void ResetStatsDisplay::ShowAll()
{
    fade.Stop();
    nextLine.Stop();
    SetFrameAlpha(1);
    for (const Line& line : lines) {
        line.label->SetVisible(true);
        line.value->SetVisible(true);
    }
}

}
