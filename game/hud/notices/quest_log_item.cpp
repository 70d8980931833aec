/*
 * Draws one goal as a description with an icon in its first line and a progress bar below, plus a
 * button to remove it except on consoles. Init fills in the goal's values and Layout then fits
 * them to a width. Height depends on how the text wraps, so it is right only after both. QuestLog
 * uses such items as its visible rows and also as a spare one for measuring.
 */
#include "game/hud/notices/quest_log_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/graphic_def.h"
#include "engine/display/outline_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/game_text.h"
#include "game/user/stats/user_tracked_challenge_handler.h"

namespace game
{

namespace
{

constexpr float padding = 2, barHeight = 19, barGap = 5;
constexpr float iconGap = 4;

std::string Amount(Quad value)
{
    return engine::Utils::FormatBigNumber(value, true, 6);
}

std::string_view FontForScreen()
{
    // The icon's size and the spaces before the text are worked out from this font too, so they
    // all have to ask here.
    const std::int32_t height = engine::EngineSettings::Instance().ScreenHeight;
    return height <= 720 ? "Verdana11" : height <= 900 ? "Verdana12" : "Verdana13";
}

}

QuestLogItem::QuestLogItem()
    : description(engine::AddLabel(*this, "", "Verdana12", {.color = Color::White})),
      seasonBox(engine::AddBox(*this, {}, Color::White)),
      icon(engine::AddIcon(*this, "", {1, 1})),
      seasonLetter(New<engine::OutlineText>(1.5f)),
      progress(New<engine::ProgressBar>("UI_Event_ProgressBar", "UI_Event_ProgressBar_Fill"))
{
    description->tmpText().SetRichTextEnabled(true);
    addChild(seasonLetter);
    addChild(progress);
    progress->SetTextOffsetY(-1);
    if (engine::IsConsole())
        return;
    // Added before the button, so that it shines from behind it.
    untrackGlow = engine::AddGraphic(*this, "circle_32");
    untrackGlow->SetMouseEnabled(false);
    untrackGlow->SetVisible(false);
    untrackButton = engine::AddGraphic(*this, "MultiPlay_RemoveButton");
    untrackButton->SetScale(0.65f);
    untrackButton->Events().MouseClick.Add(Bind<&QuestLogItem::Untrack>(this));
    untrackButton->Events().MouseEnter.Add(Bind<&QuestLogItem::MouseEntered>(this));
    untrackButton->Events().MouseExit.Add(Bind<&QuestLogItem::MouseLeft>(this));
}

void QuestLogItem::Init(TrackedGoal& shown)
{
    goal = &shown;
    const engine::GraphicDef* const graphic = goal->GetQuestLogGraphic();
    // Decided first, because the season's mark and the indent of the text both depend on whether
    // the icon shows.
    icon->SetVisible(graphic && !graphic->Name().empty());
    if (icon->Visible())
        icon->SetGraphicByName(graphic->Name());
    ShowSeason();
    // RoomForIcon writes its samples into this same label, so the real text must be set after it
    // has returned.
    description->SetText(base::Concat(icon->Visible() ? RoomForIcon() : "", goal->GetQuestLogDescription(true)),
        FontForScreen(), "left", 0.9f);
    progress->OverrideText(goal->IsComplete() ? game::Text("completed_word"_sym, "Completed")
                                              : base::Concat(Amount(goal->Value()), " / ", Amount(goal->Goal())),
        "Verdana11");
    progress->UpdateBar(UserTrackedChallengeHandler::PercentComplete(*goal), false);
}

// The spaces before the description.
std::string QuestLogItem::RoomForIcon()
{
    const auto widthOf = [this](std::string_view text) {
        description->SetText(text, FontForScreen());
        return description->TextWidth();
    };
    // Spaces are measured between two bars, as they might not count at the end of a text. If the
    // samples are 46 and 6 wide, a space is (46 - 6) / 10 = 4. The minimum of 1 keeps the division
    // below from blowing up.
    const float space = std::max((widthOf("|          |") - widthOf("||")) / 10, 1.f);
    const float room = float(engine::Utils::GetFontLineHeight(FontForScreen())) + iconGap;
    return std::string(std::size_t(std::ceil(room / space)), ' ');
}

void QuestLogItem::ShowSeason()
{
    struct Mark {
        std::string_view letter;
        Color color;
    };
    const auto mark = [](SeasonChallengeType type) -> std::optional<Mark> {
        switch (type) {
        case SeasonChallengeType::Daily:
            return Mark{"D", {0.22f, 0.68f, 0.22f, 1}};
        case SeasonChallengeType::Weekly:
            return Mark{"S", {0.94f, 0.16f, 0.16f, 1}};
        case SeasonChallengeType::Milestone:
            return Mark{"M", {0.58f, 0.16f, 0.76f, 1}};
        case SeasonChallengeType::None:
        case SeasonChallengeType::Bonus:
            break;
        }
        return {};
    }(goal->GetSeasonChallengeType());
    // The mark is a coloured frame round the icon, so without an icon there is none. After the
    // return below, mark is sure to hold a value.
    seasonBox->SetVisible(mark && icon->Visible());
    seasonLetter->SetVisible(seasonBox->Visible());
    if (!seasonBox->Visible())
        return;
    seasonBox->SetTint(mark->color);
    seasonLetter->SetText(mark->letter, "Zhavarr9");
}

void QuestLogItem::Layout(float width)
{
    // The width must come first: it sets the line breaks, and so the text height from which the
    // bar's place follows.
    description->SetTextAreaWidth(width - 2 * padding);
    description->SetPosition({padding, padding});
    const auto line = float(engine::Utils::GetFontLineHeight(FontForScreen()));
    icon->SetSize(line, line);
    icon->SetPosition({padding, padding});
    // One unit larger than the icon on each side: for a line of 16 the box is 18 wide at 1, the
    // icon 16 wide at 2, and the rim shows as the frame.
    seasonBox->Sprite().SetAsBox(std::int32_t(line) + 2, std::int32_t(line) + 2);
    seasonBox->SetPosition({padding - 1, padding - 1});
    seasonLetter->SetPosition({padding + 2, padding - 2});

    const float barTop = padding + description->TextHeight() + barGap;
    // In a row 200 wide with a button of 20 the bar gets 200 - 4 - 24 = 172 and ends at 174; the
    // button starts at 178.
    const float button = untrackButton ? untrackButton->Width() + 2 * padding : 0;
    progress->Layout(std::int32_t(width - 2 * padding - button), std::int32_t(barHeight));
    progress->SetPosition({padding, barTop});
    if (!untrackButton)
        return;
    untrackButton->SetPosition(
        {width - untrackButton->Width() - padding, barTop + (barHeight - untrackButton->Height()) / 2});
    untrackGlow->SetScale(untrackButton->Width() * 1.2f / 32);
    // Centres the glow on the button, which works only after both have their scale and the button
    // its position.
    untrackGlow->SetXYUnrounded(untrackButton->Position() + (untrackButton->Size() - untrackGlow->Size()) / 2);
}

float QuestLogItem::Height() const
{
    // Must match where Layout puts the bar's lower edge: a text 30 high gives 2 + 30 + 5 + 19 =
    // 56. QuestLog adds the gap between rows itself.
    return padding + description->TextHeight() + barGap + barHeight;
}

void QuestLogItem::Untrack()
{
    if (goal)
        OnUntrack(*goal);
}

void QuestLogItem::SetHovered(bool to)
{
    // Needs the glow, which the constructor makes only where there is a button to hover over.
    untrackGlow->SetVisible(to);
}

}
