/*
 * Lists the quest kinds of a season as buttons in a scrolling column, core kinds first and bonus
 * groups after them, and keeps one chosen. Init takes pooled buttons and fills them but gives them
 * no place, so Layout has to follow it. A click goes from the button through ButtonClicked to
 * Select, which marks the new choice and calls OnSelected. The order of the buttons vector also
 * decides where the bonus heading goes and how the gamepad elements are listed.
 */
#include "game/dialogs/seasons/season_quest_type_selector_display.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/bonus_challenge_group.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/season_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_heading.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

namespace
{

constexpr float margin = 12, gap = 10, headerGap = 14;

using Buttons = engine::SharedPool<SeasonQuestTypeButton>;

}

SeasonQuestTypeSelectorDisplay::SeasonQuestTypeSelectorDisplay()
    : scrollWindow(New<engine::ScrollWindow<std::int32_t, engine::Drawable>>()),
      contents(New<engine::Drawable>()),
      coreHeader(New<SeasonHeading>("Zhavarr20", game::Text("season_quests_header_core"_sym, "Core"))),
      bonusHeader(New<SeasonHeading>("Zhavarr20", game::Text("season_quests_header_bonus"_sym, "Bonus"))),
      infoIcon(engine::AddIcon(*contents, "White_Info_Icon", {24, 24})),
      infoTip(*infoIcon)
{
    contents->addChild(coreHeader);
    contents->addChild(bonusHeader);
    infoTip.CentresText = true;
    infoTip.SetText(game::Text("bonus_quests_blurb"_sym));
    // The window has one entry, so its number is ignored and the same contents are handed out;
    // giving them back just detaches them, as this class keeps its own Ref.
    scrollWindow->DisplayItemSource = Bind(this, [this](std::int32_t) { return contents; });
    scrollWindow->DisplayItemReturn = [](engine::Drawable* shown) { shown->RemoveFromParent(); };
    addChild(scrollWindow);
}

// --- What there is

void SeasonQuestTypeSelectorDisplay::Init(std::int32_t season)
{
    seasonID = season;
    // The vector is emptied before the buttons go back to the pool, so it doesn't list a button
    // that could be lent elsewhere.
    for (const Ref<SeasonQuestTypeButton>& button : std::exchange(buttons, {})) {
        button->RemoveFromParent();
        Buttons::Instance().ReturnObject(button);
    }
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const SeasonDef* const def = OstvarsGameDataSet::Instance().GetSeasonDefByID(seasonID);
    const auto addCore = [this](SeasonChallengeType type, std::int32_t graphic, Symbol key, std::string_view english) {
        Add({type}, {.graphicID = graphic, .title = game::Text(key, english), .color = SeasonColors::ForQuest(type)});
    };
    // Daily quests get a button just when some are offered; the next two kinds always get one, so
    // front() below has an element.
    if (!SeasonQuests::FindOffered(seasonID, {SeasonChallengeType::Daily}).empty())
        addCore(SeasonChallengeType::Daily, seasons.DailyQuestsIconGraphicID, "daily_quests"_sym, "Daily Quests");
    addCore(
        SeasonChallengeType::Weekly, def ? def->SeasonalQuestsGraphicID : 0, "seasonal_quests"_sym, "Seasonal Quests");
    addCore(SeasonChallengeType::Milestone, seasons.MilestoneQuestsIconGraphicID, "milestone_quests"_sym,
        "Milestone Quests");
    if (const ChallengeSet* const set = seasons.GetChallengeSetForSeason(seasonID))
        AddBonusQuests(*set);
    selected = buttons.front()->QuestType();
    ShowSelected();
    SetScrollPercent(0);
}

void SeasonQuestTypeSelectorDisplay::AddBonusQuests(const ChallengeSet& set)
{
    std::vector<BonusChallengeGroup*> groups;
    for (const auto& [name, group] : set.BonusChallengeGroupsByName)
        if (group->IsActive())
            groups.push_back(group);
    // The group that ends soonest comes first, and equal times keep the order they were found in:
    // 500, 90 and 90 seconds become 90, 90 and 500.
    std::ranges::stable_sort(groups, {}, &BonusChallengeGroup::TimeToEndSeconds);
    for (const BonusChallengeGroup* const group : groups)
        Add({SeasonChallengeType::Bonus, Symbol(group->Name)},
            {.graphicID = group->GraphicID,
                .title = group->Name,
                .color = group->GetColor(),
                .timeLeft = engine::SimpleTimeRemaining(group->TimeToEndSeconds())});
    // This key stands for the finished quests of all groups together. Its button comes last, and
    // is left out while there are none.
    const SeasonQuestTypeKey completed = SeasonQuestTypeKey::CompletedBonusQuests();
    if (!SeasonQuests::FindCompleted(seasonID, completed).empty())
        Add(completed,
            {.graphicID = UserSeasonsHandler::DailyQuestsIconGraphicID,
                .title = game::Text("completed_word"_sym, "Completed"),
                .color = Color::FromHex(0x4A5A94)});
}

void SeasonQuestTypeSelectorDisplay::Add(const SeasonQuestTypeKey& kind, const SeasonQuestTypeButton::Look& look)
{
    const Ref<SeasonQuestTypeButton> button = Buttons::Instance().GetNextObject();
    button->Init(kind, look);
    // Has to follow Init, which sets the count to 0.
    button->SetIncompleteQuests(kind.IsCompletedBonusQuests() ? 0 : SeasonQuests::CountIncomplete(seasonID, kind));
    button->OnClick = Bind<&SeasonQuestTypeSelectorDisplay::ButtonClicked>(this);
    contents->addChild(button);
    buttons.push_back(button);
}

// --- Selection

void SeasonQuestTypeSelectorDisplay::Select(const SeasonQuestTypeKey& kind)
{
    // The gamepad clicks a button whenever it moves onto it, even the one chosen already, so an
    // equal kind must not call OnSelected again.
    if (kind == selected || std::ranges::find(buttons, kind, &SeasonQuestTypeButton::QuestType) == buttons.end())
        return;
    // Set before the call, so that OnSelected can read the new kind from Selected().
    selected = kind;
    ShowSelected();
    OnSelected();
}

void SeasonQuestTypeSelectorDisplay::ButtonClicked(SeasonQuestTypeButton& button)
{
    Select(button.QuestType());
}

void SeasonQuestTypeSelectorDisplay::ShowSelected()
{
    for (const Ref<SeasonQuestTypeButton>& button : buttons)
        button->SetSelected(button->QuestType() == selected);
}

// --- Layout

void SeasonQuestTypeSelectorDisplay::Layout(float width, float height)
{
    bool hasBonus = false;
    coreHeader->SetPosition({0, 0});
    float y = coreHeader->Height() + headerGap;
    // The bonus heading goes before the first bonus button, which works because Init adds the core
    // kinds first. With headings 30 high and three core buttons, those are at 44, 146 and 248, the
    // bonus heading at 350 and the first bonus button at 394.
    for (const Ref<SeasonQuestTypeButton>& button : buttons) {
        if (!hasBonus && button->QuestType().Type == SeasonChallengeType::Bonus) {
            hasBonus = true;
            bonusHeader->SetPosition({0, y});
            infoIcon->SetPosition({button->Width() - 28, y + 2});
            y += bonusHeader->Height() + headerGap;
        }
        button->SetPosition({0, y});
        y += button->Height() + gap;
    }
    bonusHeader->SetVisible(hasBonus);
    infoIcon->SetVisible(hasBonus && !engine::IsConsole());

    constexpr std::int32_t entry = 0;
    scrollWindow->SetPosition({margin, margin});
    scrollWindow->Layout(std::int32_t(width - margin - gap), std::int32_t(height - 2 * margin));
    // By now y is the height of everything, with a gap after the last button.
    scrollWindow->SetItems({&entry, 1}, std::int32_t(SeasonQuestTypeButton::size.x), std::int32_t(y));
}

float SeasonQuestTypeSelectorDisplay::ScrollPercent() const
{
    return scrollWindow->GetScrollPercent();
}

void SeasonQuestTypeSelectorDisplay::SetScrollPercent(float to)
{
    scrollWindow->SetScrollPercent(to, true);
}

// --- Gamepad

engine::GamepadElements SeasonQuestTypeSelectorDisplay::GetAllGamepadElements() const
{
    return {buttons.begin(), buttons.end()};
}

// Null before Init, when there are no buttons.
SeasonQuestTypeButton* SeasonQuestTypeSelectorDisplay::SelectedButton() const
{
    const auto found = std::ranges::find(buttons, selected, &SeasonQuestTypeButton::QuestType);
    return found == buttons.end() ? nullptr : found->Get();
}

}
