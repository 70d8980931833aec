/*
 * Shows one reward of a day: picture, name and either a claim button or a line about its state.
 * Init subscribes to the day's changes, and each change runs ShowState, which reads the day anew
 * and then calls Place. Claiming only asks the stream handler; the display changes when the day
 * reports it. Init may come before the first Layout, as Place does nothing until there is a size.
 */
#include "game/dialogs/stream/stream_reward_display.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_day_def.h"
#include "game/dialogs/stream/stream_notification.h"
#include "game/dialogs/widgets/border_flair.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_stream_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float edge = 14, narrowestText = 130;
constexpr Vector2 buttonSize{120, 48};
const Color pale = Color::FromHex(0xCDBFE0), done = Color::FromHex(0xA6E05E), missed = Color::FromHex(0xF07A5A);

}

StreamRewardDisplay::StreamRewardDisplay()
    : frame(engine::AddPanel(*this, "BGStandard")),
      stars(New<BorderFlair>()),
      picture(engine::AddIcon(*this, "", {})),
      name(engine::AddLabel(*this, "", "Zhavarr20", {.align = "center", .outlined = true})),
      state(engine::AddLabel(*this, "", "Verdana14", {.align = "center"})),
      claimButton(engine::AddButton(*this, "Button_SimpleGreen", "", buttonSize)),
      notification(New<StreamNotification>())
{
    IsGamepadTraversible = true;
    // Index 1 lies just above the frame and behind the picture, the texts and the button.
    addChildAt(stars, 1);
    addChild(notification);
    claimButton->OnClick = Bind<&StreamRewardDisplay::Claim>(this);
    if (engine::IsConsole())
        claimButton->SetConsoleButton(engine::GamepadButton::Y);
}

void StreamRewardDisplay::Init(StreamDayDef& shown, std::int32_t number)
{
    // Ends the subscription to the former day, which could otherwise still redraw this display.
    Clear();
    day = &shown;
    index = number;
    programme(day->OnRewardChanged, Bind<&StreamRewardDisplay::ShowState>(this));
    ShowState();
}

void StreamRewardDisplay::Clear()
{
    // ShowState uses day without a check, so the subscription has to end before day is emptied.
    programme.Clear();
    notification->StopPulse();
    day = nullptr;
}

void StreamRewardDisplay::ShowState()
{
    const auto at = std::size_t(index);
    const bool isForAnswer = day->RewardTexts.size() > 1; // a single reward is for everybody who answers
    const bool hasLost = isForAnswer && day->GetVoteIndexIsLoser(index);
    const bool hasWon = isForAnswer && day->GetVoteIndexIsWinner(index);
    // Where each answer has its reward, only the winner's can be claimed; a single reward needs no
    // winner.
    const bool isWaiting = day->RewardIsWaiting() && (hasWon || !isForAnswer);
    // The claim is kept for the day and not for each reward, so a losing one must be left out.
    const bool isClaimed = day->RewardIsClaimed && !hasLost;
    const bool isRolled = isClaimed && day->RewardDiceRoll > 0; // the last frame of a roll shows its face
    stars->SetVisible(hasWon);
    engine::ChangeText(*name, at < day->RewardTexts.size() ? day->RewardTexts[at] : "");
    name->SetTint(hasLost ? UIConstants::LightGrey : engine::LabelLook().color);
    picture->Clear();
    if (at < day->RewardGraphicIDs.size())
        picture->SetGraphicByID(day->RewardGraphicIDs[at], isRolled ? -1 : 0);
    // Sequences count from 0: a roll of 4 shows sequence 3.
    picture->Contents().SetSequence(isRolled ? day->RewardDiceRoll - 1 : 0, isRolled ? -1 : 0);
    picture->SetGreyscale(hasLost);
    claimButton->SetVisible(isWaiting);
    claimButton->SetButtonText(
        day->RewardIsDiceRoll ? game::Text("ROLL_TEXT"_sym, "Roll!") : game::Text("claim_exclamation"_sym, "Claim!"),
        "Zhavarr20");
    notification->SetVisible(isWaiting);
    if (isWaiting)
        notification->Pulse(0.4f, 0.6f, 1);
    state->SetVisible(!isWaiting);
    // A lost reward is pale even when the day is past, since it was not the player who missed it.
    state->SetTint(isClaimed ? done : day->Past() && !hasLost ? missed : pale);
    engine::ChangeText(*state, StateText(isForAnswer, hasLost));
    Place();
}

// The first match decides, so the order matters: when answer 0 has lost and the day's reward is
// claimed, the display of answer 0 says that it lost and the winner's says "Claimed".
std::string StreamRewardDisplay::StateText(bool isForAnswer, bool hasLost) const
{
    const std::string answer = day->GetVoteIndexAnswer(index);
    if (hasLost)
        return game::Text("stream_vote_reward_lost"_sym, "$vote did not win the vote.", {{"$vote", answer}});
    if (day->RewardIsClaimed)
        return game::Text("CLAIMED_TEXT"_sym, "Claimed");
    if (day->Past())
        return game::Text("MISSED_TEXT"_sym, "Missed");
    if (isForAnswer)
        return game::Text("STREAMDAYREWARDPANEL_CHECK_BACK_TEXT"_sym,
            "Come back once the voting has ended to claim this prize if $vote wins!", {{"$vote", answer}});
    return game::Text("stream_reward_for_voting"_sym, "For everybody who answers");
}

void StreamRewardDisplay::Claim()
{
    if (day)
        UserData::Instance().StreamHandler().ClaimReward(*day);
}

bool StreamRewardDisplay::ClaimWaiting()
{
    // The visible button stands for a reward that waits. Clear does not hide it, so day is checked
    // as well.
    if (!day || !claimButton->Visible())
        return false;
    Claim();
    return true;
}

void StreamRewardDisplay::Layout(float width, float height)
{
    size = {width, height};
    Place();
}

void StreamRewardDisplay::Place()
{
    if (size.x <= 0)
        return;
    // At 400 by 160 the height decides: the side is 132 and the text gets 226. At 280 by 160 the
    // width does: 280 - 42 - 130 = 108, which leaves the text its least width of 130.
    const float side = std::min(size.y - 2 * edge, size.x - 3 * edge - narrowestText);
    const float left = 2 * edge + side, room = size.x - left - edge;
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    stars->Layout(size.x, size.y);
    picture->SetSize(side, side, 2);
    picture->SetPosition({edge, std::floor((size.y - side) / 2)});
    name->SetTextAreaWidth(room);
    state->SetTextAreaWidth(room);
    state->FitTextOnLines(5, {"Verdana14", "Verdana12", "Verdana11"});
    engine::Column(10, {name, claimButton, state}, engine::Across::Middle).PlaceInMiddleOf({left, 0, room, size.y});
    name->SetX(left);
    state->SetX(left);
    // The mark grows round its own origin, so it stays centred on the button's top right corner.
    notification->SetPosition(claimButton->Position() + Vector2{buttonSize.x, 0});
}

}
