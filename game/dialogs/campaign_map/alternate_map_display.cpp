/*
 * Previews another map of a campaign, with its name, minimap and a row of marks for open
 * adventures, and lets the player go there. Init picks the map, and the marks and the hint are
 * then worked out from it, so it must run before anything can be clicked. FitScreen adapts the
 * panel to the screen and sets textScale, which the name and the hint share.
 */
#include "game/dialogs/campaign_map/alternate_map_display.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/map_def.h"
#include "game/dialogs/campaign_map/alternate_map_display_notification.h"

#include <ranges>

namespace game
{

namespace
{

constexpr float titleHeight = 36, buttonSize = 40, padding = 8;
constexpr Vector2 minimapSize{252, 142};
constexpr std::size_t mostMarks = 15;
constexpr float markStep = 13, nameY = 10;
constexpr float leastText = 0.65f, mostTextScale = 1.4f; // smaller ones can't be read, larger ones need more room
constexpr std::int32_t colours = 1, moreFrame = 5; // as of the marks round places

}

AlternateMapDisplay::AlternateMapDisplay() : hint(New<AlternateMapDisplayNotification>())
{
    const bool console = engine::IsConsole();
    engine::AddPanel(*this, console ? "ConsoleBorder" : "BGStandard", {0, 0, FixedWidth, FixedHeight});
    nameText = engine::AddLabel(
        *this, "", "Zhavarr18", {.at = {0, nameY}, .width = FixedWidth, .align = "center", .outlined = true});
    const Vector2 corner{(FixedWidth - minimapSize.x) / 2, titleHeight + 2};
    minimap = engine::AddIcon(*this, "", minimapSize, corner);
    // The minimap acts like the button; both end in OnGoClicked, so CanGo is asked for either.
    minimap->Events().MouseClick.Add(Bind<&AlternateMapDisplay::OnGoClicked>(this));
    engine::AddPanel(
        *this, "AchievementIcon_Container", {corner.x - 4, corner.y - 4, minimapSize.x + 8, minimapSize.y + 8})
        ->SetMouseEnabled(false);
    if (console) {
        const auto prompt = New<engine::ConsoleButton>();
        prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::Y));
        goButton = prompt;
        addChild(prompt);
    } else {
        const auto button = engine::AddButton(*this, "Button_SimpleGreen", "", {buttonSize, buttonSize});
        button->SetIcon("Icon_SmallGoArrow_Green", 10);
        button->OnClick = Bind<&AlternateMapDisplay::OnGoClicked>(this);
        button->SetName("go to the other map");
        goButton = button;
    }
    goButton->SetPosition({FixedWidth - buttonSize - padding, FixedHeight - buttonSize - padding});
    // The hint lies beside the panel and must not catch clicks meant for what is under it.
    hint->SetMouseEnabled(false);
    hint->SetMouseChildren(false);
}

void AlternateMapDisplay::FitScreen(float scale)
{
    SetScale(scale);
    // Cancels the panel's scale, so the button keeps its size on the screen. Its position is
    // worked out afterwards, from its new width and height.
    goButton->SetScale(1 / scale);
    goButton->SetPosition({FixedWidth - goButton->Width() - padding, FixedHeight - goButton->Height() - padding});
    // At a scale of 0.5 the text grows by 0.65 / 0.5 = 1.3. At 0.8 the result would be below 1 and
    // is raised to 1, and at 0.4 it is held at 1.4.
    textScale = std::clamp(leastText / scale, 1.f, mostTextScale);
    nameText->SetScale(textScale);
    // Scaling widens the label to the right, so half of the excess is taken off on the left to
    // keep the name centered. It also moves up a little: at 1.3, y is 10 - 4.8 = 5.2.
    nameText->SetPosition({FixedWidth * (1 - textScale) / 2, nameY - 16 * (textScale - 1)});
    PlaceHint();
}

void AlternateMapDisplay::Init(CampaignDef& of, QuellaneGameInstance& party, const MapDef* active, std::size_t next)
{
    campaign = &of;
    // A reference, so the insertion below changes the campaign's own list.
    std::vector<const MapDef*>& maps = of.AvailableMaps;
    auto place = std::ranges::find(maps, active);
    if (active && place == maps.end())
        place = maps.insert(place, active); // for good: the player may want to come back
    const auto base = std::size_t(place == maps.end() ? 0 : place - maps.begin());
    // next counts steps from the active map and wraps round: with three maps, the last one active
    // and next 1, the first is shown. Without an active map counting starts at the first. The list
    // must not be empty, which an active map ensures.
    map = maps[(base + next) % maps.size()];
    engine::ChangeText(*nameText, map->Name);
    minimap->SetGraphicByID(map->MinimapGraphicId);
    goButton->SetVisible(next == 1 || !engine::IsConsole()); // Y goes from one map to the next
    ShowMarks(party);
    ShowHint(party, next == 1);
}

void AlternateMapDisplay::ShowHint(QuellaneGameInstance& party, bool isFirst)
{
    // Only the first display shows the hint, and only while it hasn't been shown for this campaign
    // and the map still has an uncompleted adventure.
    if (!isFirst || hint->HasShown(*campaign) || !campaign->MapHasUncompletedAdventure(map->ID, party)) {
        removeChild(hint);
        hint->Hide(*campaign);
        return;
    }
    PlaceHint();
    addChild(hint);
    hint->Show(*campaign);
}

void AlternateMapDisplay::PlaceHint()
{
    hint->SetScale(textScale);
    // On consoles the hint stands to the right of the panel, otherwise to the left, ending 5
    // before its edge. There its scaled width counts: 200 at 1.3 gives x = -265.
    hint->SetPosition(
        {engine::IsConsole() ? FixedWidth + 5 : -5 - textScale * hint->TotalWidth(), FixedHeight - hint->Height()});
}

// The hardest first, before them the locked ones.
void AlternateMapDisplay::ShowMarks(QuellaneGameInstance& party)
{
    for (const Ref<engine::Drawable>& old : std::exchange(marks, {}))
        removeChild(old);
    std::vector<AdventureDef*> open = campaign->GetAdventuresAtMap(map->ID, party);
    std::erase_if(
        open, [&](const AdventureDef* adventure) { return adventure->IsRepeatable() || adventure->Completed(party); });
    // Sorts downwards, and 99999 puts locked adventures in front. Being stable, it keeps the
    // campaign's order among equals.
    std::ranges::stable_sort(open, std::greater(), [&](const AdventureDef* adventure) {
        return adventure->Locked(party) ? 99999 : std::int32_t(adventure->Difficulty(party));
    });
    for (const AdventureDef* const adventure : open | std::views::take(mostMarks)) {
        // marks.size() is the number already placed, so the first mark is at 16, the second at 29,
        // the third at 42.
        const Ref<engine::Drawable> mark = engine::AddGraphic(*this, "AdventureIndicator6",
            {2 * padding + markStep * float(marks.size()), FixedHeight - padding - buttonSize / 2});
        mark->SetMouseEnabled(false);
        mark->SetSequence(colours);
        // The fifteenth mark stands for the rest only if there are more than fifteen; with exactly
        // fifteen it shows its own difficulty.
        const bool isLast = marks.size() + 1 == mostMarks && open.size() > mostMarks;
        // Frame 0 is for adventures that are locked or whose cost the player can't meet, so
        // difficulties start at frame 1.
        mark->gotoAndStop(isLast ? moreFrame
                : adventure->Locked(party) || !adventure->UserSatisfiesCost()
                ? 0
                : std::int32_t(adventure->Difficulty(party)) + 1);
        marks.push_back(mark);
    }
}

void AlternateMapDisplay::OnGoClicked()
{
    if (!CanGo())
        return;
    // The hint is put away before the callback runs, so it doesn't stay up when the map changes.
    hint->Hide(*campaign);
    removeChild(hint);
    GotoNewMap(*campaign, map);
}

}
