/*
 * Drives the dialogs and server requests that tie a Twitch account to the player's account and
 * switch a drops stream. Linking runs as a chain: a question, the browser page, a second question,
 * a request for details, then perhaps an offer of rewards; each step is handed to the one before
 * it as a callback. Unlinking and streaming are shorter chains of the same kind. The results go
 * into UserData and GameSettings, which the queries read back, so this class holds no copy of its
 * own. OnChanged runs after those stores are written, so a listener that asks again sees the new
 * state.
 */
#include "game/dialogs/settings/twitch_link.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/twitch_benefits.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

void Ask(std::string_view message, std::string_view okText, Callback<void(bool)> answered)
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        message, okText, Text("CANCEL_TEXT"_sym, "Cancel"), std::move(answered), {.overLayer = true});
}

void Say(std::string_view message)
{
    GameDialogs::Instance().ShowPrettyMessageBox(message, Text("OK_TEXT"_sym, "Ok"), {}, {}, {.overLayer = true});
}

}

bool TwitchLink::IsLinked() const
{
    // Any details at all count as a link here, whereas LinkOrUnlink looks for the login name among
    // them.
    return !UserData::Instance().TwitchDetails.IsNothing();
}

bool TwitchLink::CanStream() const
{
    // The link is tested first, so can_stream is read only from details that exist.
    return IsLinked() && SafeRead::Int(UserData::Instance().TwitchDetails, "can_stream"_sym) > 0;
}

bool TwitchLink::IsStreaming() const
{
    return GameSettings::Instance().IsStreamingForDrops;
}

// --- The link

void TwitchLink::LinkOrUnlink()
{
    const Json& details = UserData::Instance().TwitchDetails;
    // Without a login name there is nothing to show in the unlink question, so its absence selects
    // the linking path.
    if (!details.Has("twitch_login_name"_sym))
        return Ask(game::Text("link_twitch_to_quellane"_sym,
                       "Link your Twitch account to your Quellane account? This will open a new window in your "
                       "browser."),
            game::Text("OK_TEXT"_sym, "Ok"), Bind<&TwitchLink::OpenPage>(this));
    Ask(base::Concat(game::Text("quellane_account_linked_twitch"_sym,
                         "Your Quellane account is currently linked to a Twitch account named "),
            " ", SafeRead::GetString(details, "twitch_login_name"_sym), ". ",
            game::Text("do_you_want_to_unlink_account"_sym, "\nDo you want to unlink from this account?")),
        game::Text("SETTINGSPANEL_UNLINK_TEXT"_sym, "Unlink"), Bind<&TwitchLink::Unlink>(this));
}

void TwitchLink::OpenPage(bool ok)
{
    if (!ok)
        return;
    Game::Instance().OpenTwitchURL();
    // The page opens outside the game and nothing here is told when the player is done with it, so
    // the details are fetched when the player presses Refresh.
    Ask(game::Text("SETTINGSPANEL_ONCE_YOU_TEXT"_sym,
            "Once you're done linking your account in the web browser, click here to refresh your account details."),
        game::Text("refresh"_sym, "Refresh"), Bind<&TwitchLink::AskForDetails>(this));
}

void TwitchLink::AskForDetails(bool ok)
{
    if (ok)
        ServerRequests::Instance().GetTwitchDetails(Bind<&TwitchLink::ReadDetails>(this));
}

void TwitchLink::ReadDetails(const Json& answer)
{
    // An answer that is no dictionary is the one failure that the player is told of; it leaves the
    // stored details and rewards as they were.
    if (!answer.AsDictionary())
        return Say(game::Text("CONSOLESETTINGSPANEL_THERE_WAS_TEXT"_sym,
            "There was a problem while linking your account. Please try again later."));
    UserData& user = UserData::Instance();
    // Rewards are emptied before success is tested, so an unsuccessful answer leaves none from an
    // earlier one, while the account details stay.
    user.TwitchRewards.clear();
    const Json& details = answer["details"_sym];
    if (!SafeRead::Bool(answer, "success"_sym) || !details.AsDictionary())
        return;
    user.TwitchDetails = details["twitch_account_details"_sym];
    user.TwitchRewards = ReadTwitchRewards(details["twitch_benefits"_sym]);
    // The address is replaced when the answer brings one; otherwise the stored one stays in use.
    if (details.Has("twitch_link_url"_sym))
        GameSettings::Instance().TwitchLinkURL = SafeRead::GetString(details, "twitch_link_url"_sym);
    // Listeners are told before the offer, because OfferRewards begins by hiding the active
    // dialogs.
    OnChanged();
    if (!user.TwitchRewards.empty())
        OfferRewards();
}

void TwitchLink::OfferRewards()
{
    engine::DialogManager::Instance().HideAllActiveDialogs();
    GameDialogs::Instance().ShowPrettyMessageBox(game::Text("CONSOLESETTINGSPANEL_YOU_HAVE_TEXT"_sym,
                                                     "You have unclaimed rewards from watching a Twitch Stream!"),
        game::Text("REDEEM_TEXT"_sym, "Redeem"), {},
        [](bool) {
            // The instance is looked up when the button is pressed, not when the box is shown,
            // since the active one may have changed by then. With no instance or no controller no
            // claim is sent, as the controller is what handles the answer.
            const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
            if (party && party->Controller())
                ServerRequests::Instance().ClaimTwitchBenefits(
                    Bind<&OstvarsGameController::ProcessTwitchBenefitCallback>(party->Controller()));
        },
        {.overLayer = true});
}

void TwitchLink::Unlink(bool ok)
{
    if (ok)
        ServerRequests::Instance().UnlinkTwitchAccount(Bind<&TwitchLink::Unlinked>(this));
}

void TwitchLink::Unlinked(const Json& answer)
{
    // This answer reports success under "okay", where ReadDetails looks for "success". A refusal
    // changes nothing and shows no message.
    if (!answer.AsDictionary() || !SafeRead::Bool(answer, "okay"_sym))
        return;
    UserData::Instance().TwitchDetails = {};
    GameSettings::Instance().TwitchLinkURL = SafeRead::GetString(answer, "twitch_link_url"_sym);
    OnChanged();
}

// --- The stream

void TwitchLink::StartOrStopStream()
{
    // The wish is fixed before the request goes out and travels with the callback, because
    // StreamAnswered overwrites the flag that IsStreaming reads.
    const bool starts = !IsStreaming();
    ServerRequests::Instance().ToggleDropsStream(
        starts, Bind(this, [this, starts](const Json& answer) { StreamAnswered(answer, starts); }));
}

void TwitchLink::StreamAnswered(const Json& answer, bool wasStarted)
{
    if (!answer.AsDictionary())
        return;
    // The server decides whether the stream runs, not the request: is_streaming_live of 1 sets the
    // flag and 0 clears it. Without a status the flag keeps its value.
    if (answer.Has("current_drop_stream_status"_sym))
        GameSettings::Instance().IsStreamingForDrops
            = SafeRead::Int(answer["current_drop_stream_status"_sym], "is_streaming_live"_sym) > 0;
    OnChanged();
    // This must follow the update of the flag. A stop answered with is_streaming_live 0 ends here
    // without a message, while a start answered with 0 goes on to the explanations below.
    if (!wasStarted && !IsStreaming())
        return; // as the player wished
    if (IsStreaming())
        Say(game::Text("SETTINGSPANEL_SUCCESSFULLY_STARTED_TEXT"_sym, "Successfully started a Twitch Drops Stream!"));
    else if (SafeRead::Int(answer, "can_stream"_sym, 1) != 0)
        Say(game::Text("SETTINGSPANEL_WE_DID_TEXT"_sym,
            "We did not detect your stream. Please ensure that you are live on Twitch."));
    else
        Say(game::Text("SETTINGSPANEL_YOU_ARE_TEXT"_sym,
            "You are not authorized to by Brindlewick to start a Twitch Drops Stream"));
}

}
