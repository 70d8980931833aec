#include "game/dialogs/seasons/seasons_quests_panel2.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_quest_type_selector_display.h"
#include "game/dialogs/seasons/season_quests_display2.h"
#include "game/dialogs/seasons/season_quests_header.h"
#include "game/dialogs/seasons/seasons_dialog.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr float margin = 12, selectorWidth = 400;

Ref<engine::Drawable> AddGround(engine::Drawable& to)
{
    const Ref<engine::Drawable> ground = engine::AddPanel(to, "circle_16");
    ground->SetNineRect(engine::Drawable::CenterNineRect);
    ground->SetTint(SeasonColors::Night);
    return ground;
}

}

SeasonsQuestsPanel2::SeasonsQuestsPanel2(SeasonsDialog& dialog)
    : SeasonsDialogPanel(dialog),
      selectorGround(AddGround(*this)),
      questsGround(AddGround(*this)),
      selector(New<SeasonQuestTypeSelectorDisplay>()),
      quests(New<SeasonQuestsDisplay2>())
{
    selector->OnSelected = Bind<&SeasonsQuestsPanel2::ShowKind>(this);
    quests->OnGamepadMoved = Bind(this, [this](bool isAtQuests) {
        selector->SelectedButton()->SetPrompt(isAtQuests ? engine::GamepadButton::B : engine::GamepadButton::A);
    });
    addChild(selector);
    addChild(quests);
}

void SeasonsQuestsPanel2::Show()
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    account(events.ChallengeSetsReloaded, Bind<&SeasonsQuestsPanel2::Reload>(this));
    account(events.AvailableSeasonChallengesUpdated, Bind<&SeasonsQuestsPanel2::Reload>(this));
    account(events.ChallengeCompleted, Bind<&SeasonsQuestsPanel2::QuestCompleted>(this));
    account(events.TrackedGoalsBatchAdded, Bind<&SeasonsQuestsPanel2::GoalsTracked>(this));
    account(events.TrackedGoalsBatchRemoved, Bind<&SeasonsQuestsPanel2::GoalsTracked>(this));
    account(events.ChallengeChanged, Bind<&SeasonsQuestsPanel2::QuestChanged>(this));
    selector->Init(seasonID);
    quests->Header().SetShowsCompleted(false);
    ShowKind();
}

void SeasonsQuestsPanel2::Hide()
{
    account.Clear();
    TrackChallengeToggle::HideToolTip();
}

void SeasonsQuestsPanel2::ShowKind()
{
    quests->Init(seasonID, selector->Selected());
}

void SeasonsQuestsPanel2::Layout(std::int32_t width, std::int32_t height)
{
    const float high = float(height) - 2 * margin, left = 2 * margin + selectorWidth;
    const float wide = float(width) - left - margin;
    const std::pair<engine::Drawable*, Rect> grounds[]{
        {selectorGround, {margin, margin, selectorWidth, high}}, {questsGround, {left, margin, wide, high}}};
    for (const auto& [ground, area] : grounds) {
        ground->SetPosition(area.Position());
        ground->SetWidth(area.width);
        ground->SetHeight(area.height);
    }
    selector->SetPosition(selectorGround->Position());
    selector->Layout(selectorWidth, high);
    quests->SetPosition(questsGround->Position());
    quests->Layout(wide, high);
}

// --- What happens meanwhile

void SeasonsQuestsPanel2::Reload()
{
    const SeasonQuestTypeKey kind = selector->Selected();
    const float kindsScrolled = selector->ScrollPercent(), questsScrolled = quests->ScrollPercent();
    const bool showsCompleted = quests->Header().ShowsCompleted();
    dialog.RefreshPage();
    quests->Header().SetShowsCompleted(showsCompleted);
    selector->Select(kind);
    ShowKind();
    selector->SetScrollPercent(kindsScrolled);
    quests->SetScrollPercent(questsScrolled);
}

void SeasonsQuestsPanel2::QuestCompleted(ChallengeDef& quest)
{
    if (quest.ChallengeSet && quest.ChallengeSet->SeasonID == seasonID)
        Reload();
}

void SeasonsQuestsPanel2::GoalsTracked(TrackedGoalKind kind)
{
    if (kind == TrackedGoalKind::Challenge)
        Reload();
}

void SeasonsQuestsPanel2::QuestChanged(ChallengeDef& quest)
{
    quests->QuestChanged(quest);
}

// --- Gamepad

engine::GamepadElements SeasonsQuestsPanel2::GetAllGamepadElements() const
{
    engine::GamepadElements elements = selector->GetAllGamepadElements();
    std::ranges::copy(engine::GamepadManager::Instance().GetAllChildrenElements(*quests), std::back_inserter(elements));
    return elements;
}

engine::IGamepadElement* SeasonsQuestsPanel2::GetDefaultGamepadElement() const
{
    return selector->SelectedButton();
}

bool SeasonsQuestsPanel2::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    if (button == engine::GamepadButton::A)
        quests->TakeGamepad();
    else if (button == engine::GamepadButton::X)
        quests->Header().ToggleShowCompleted();
    else
        return false;
    return true;
}

}
