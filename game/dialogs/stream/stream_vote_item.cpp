/*
 * Shows one answer of a day, with a vote button while the day is active and its percentage once it
 * is past. Init subscribes to the day and to the stream's available votes, then ShowResult sets up
 * everything that depends on the state of the day. Later events only reach VotesChanged, which
 * updates the button and the player's own count. Vote hands the choice to the user's stream
 * handler and changes nothing here itself.
 */
#include "game/dialogs/stream/stream_vote_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/widgets/border_flair.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_stream_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// This is the height of the frame alone. The banner starts at 119, one above its lower edge, and
// is 24 high, so it ends at 143, the height in size.
constexpr float height = 120, margin = 10;
constexpr Vector2 buttonSize{90, 40}, bannerSize{116, 24};
const Color won = Color::FromHex(0xFFD765), open = Color::FromHex(0x8A78AD);

}

// Members are built in the order of their declaration. The label ownVotes takes its place from
// banner, so banner has to stay declared before it.
StreamVoteItem::StreamVoteItem()
    : frame(engine::AddPanel(*this, "RoundedContainerBox", {0, 0, size.x, height})),
      stars(New<BorderFlair>()),
      banner(engine::AddPanel(
          *this, "Shop2ButtonBanner", {size.x - bannerSize.x - 4, height - 1, bannerSize.x, bannerSize.y})),
      ownVotes(engine::AddLabel(*this, "", "Zhavarr12",
          {.at = banner->Position() + Vector2{0, 4}, .width = bannerSize.x, .align = "center"})),
      text(engine::AddLabel(*this, "", "Zhavarr20", {.align = "center", .outlined = true})),
      voteButton(engine::AddButton(*this, "Button_SimpleGreen", game::Text("VOTE_TEXT"_sym, "Vote!"), buttonSize)),
      percent(engine::AddLabel(*this, "", "Zhavarr36", {.align = "center", .outlined = true}))
{
    addChildAt(stars, 1);
    stars->Layout(size.x, height);
    banner->SetTint(UIConstants::LightBlue);
    voteButton->OnClick = Bind<&StreamVoteItem::Vote>(this);
    voteButton->SetHold(engine::IsConsole()); // a vote can't be taken back
    voteButton->DoHoldOnRepeatedPress = false;
}

void StreamVoteItem::Init(StreamDayDef& asked, std::int32_t number)
{
    // An item is filled again for other days, and without this the events of the day before would
    // still arrive.
    Clear();
    day = &asked;
    answer = number;
    programme(day->OnEnd, Bind<&StreamVoteItem::VotesChanged>(this)); // the result comes with the next data
    programme(day->OnVotesChanged, Bind<&StreamVoteItem::VotesChanged>(this));
    programme(day->Week->Stream->OnAvailableVotesChanged, Bind<&StreamVoteItem::VotesChanged>(this));
    ShowResult();
}

void StreamVoteItem::Clear()
{
    // VotesChanged uses day without a check, so the subscriptions have to go before it becomes
    // null.
    programme.Clear();
    day = nullptr;
}

void StreamVoteItem::ShowResult()
{
    // A winner is asked for only when the day is past, so a running vote gives no hint of who
    // leads.
    const bool isOver = day->Past(), hasWon = isOver && day->GetVoteIndexIsWinner(answer);
    frame->SetTint(hasWon ? won : open);
    stars->SetVisible(hasWon);
    text->SetTint(hasWon ? won : isOver ? UIConstants::LightGrey : engine::LabelLook().color);
    percent->SetVisible(isOver);
    voteButton->SetVisible(day->Active());
    // With the usual rounding 12.5 becomes 12 and 13.5 becomes 14.
    engine::ChangeText(
        *percent, base::Concat(std::nearbyint(day->GetVoteIndexVotePercent(answer)), "%")); // half to even
    text->SetText(day->GetVoteIndexAnswer(answer), "Zhavarr20", "center");
    text->SetTextAreaWidth(size.x - 2 * margin);
    // The text is fitted before the column is built, so that the column is placed by its final
    // height.
    text->FitTextOnLines(2, engine::Utils::GetFontList("Zhavarr20"));
    percent->SetTextAreaWidth(size.x - 2 * margin);
    engine::Column(margin, {text, voteButton, percent}, engine::Across::Middle)
        .PlaceInMiddleOf({margin, 0, size.x - 2 * margin, height});
    text->SetX(margin);
    percent->SetX(margin);
    VotesChanged();
}

void StreamVoteItem::VotesChanged()
{
    // When the day ends this disables the button but doesn't hide it. The percentage and the
    // winner need ShowResult, which runs with the next Init.
    voteButton->SetEnabled(day->Active() && day->Week->Stream->AvailableVotes() > 0);
    engine::ChangeText(*ownVotes,
        base::Concat(
            game::Text("STREAMVOTEITEM_YOUR_VOTES_TEXT"_sym, "Your Votes:"), " ", day->GetVoteIndexVotes(answer)));
}

void StreamVoteItem::Vote()
{
    // After Clear there is no day, and a late press does nothing.
    if (day)
        UserData::Instance().StreamHandler().CastVote(*day->Week, *day, answer);
}

bool StreamVoteItem::OnGamepadSelectionChanged(bool selected)
{
    // The button has to know of the selection as well, since the item takes the selection in its
    // place.
    voteButton->OnGamepadSelectionChanged(selected);
    return true; // the usual ring shows it
}

bool StreamVoteItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return voteButton->Visible() && voteButton->Enabled() && voteButton->OnGamepadButton(button, mode);
}

}
