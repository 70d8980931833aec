/*
 * Answers calls that need little or no work of their own: some are just accepted, some always
 * denied because this server lacks the service, and a few give fixed, empty answers. The rest keep
 * the newsletter's state in the account's details, look up dialogs in a hidden table, or hand
 * developers chests, currencies and parties. The developers' calls ask for NeedAdmin before they
 * touch the account, since the helpers that they share don't ask themselves.
 */
#include "base/text.h"
#include "playserver/calls.h"
#include "playserver/details.h"
#include "playserver/rewards.h"
#include "playserver/votes.h"

namespace playserver
{

Json Noted(Visit&)
{
    return Accept();
}

// --- Calls that would need other servers

Json NoStreams(Visit&)
{
    throw Denial("There are no streams here");
}

// On this server the page of a clip is the file itself. The client opens other pages without asking.
Json GetVideoUrl(Visit& visit)
{
    const std::string page = visit.request.Text("url");
    // The page must begin with this server's address and the video folder, and goes back to the
    // client unchanged.
    if (!page.starts_with(base::Concat(visit.world.address, videoFolder)))
        throw Denial("This server has no such video");
    Json answer = Accept();
    answer.Set("video_url"_sym, page);
    return answer;
}

Json NoChat(Visit&)
{
    throw Denial("There is no chat here");
}

Json AllServerStatus(Visit&)
{
    Json answer = Accept();
    answer.Set("total_connections"_sym, 0);
    answer.Set("max_connections"_sym, 0);
    answer.Set("rooms"_sym, Json::List());
    return answer;
}

// Invitations travel by mail, and this server sends none.
Json GetReferralStatus(Visit&)
{
    Json answer = Accept();
    answer.Set("referrals"_sym, Json::Dictionary());
    return answer;
}

Json SendReferralEmails(Visit&)
{
    throw Denial("This server sends no mail");
}

Json ClaimReferralRewards(Visit&)
{
    throw Denial("There is nothing to claim");
}

// --- The newsletter. Nobody gets mail, but the gifts for its readers are real.

Json SubmitNewsletterEmail(Visit& visit)
{
    const std::string email = visit.request.Text("email");
    const std::size_t at = email.find('@');
    // Denies "@b", "a@", a text without an @ and one of more than 254 bytes, while "a@b" passes.
    // The account is changed only after this.
    if (at == 0 || at == std::string::npos || at + 1 == email.size() || email.size() > 254)
        throw Denial("This is no email address");
    Json& details = visit.Change().details;
    details.Set("signed_up_for_newsletter"_sym, true);
    details.Set("newsletter_email"_sym, email);
    return Accept();
}

Json UnsubscribeNewsletterEmail(Visit& visit)
{
    Json& details = visit.Change().details;
    details.Set("signed_up_for_newsletter"_sym, false);
    details.Set("newsletter_email"_sym, "");
    return Accept();
}

// The client asks again after a week, and then no more.
Json NewsletterDialogShown(Visit& visit)
{
    Json& details = visit.Change().details;
    Gain(At(details, "shown_newsletter_dialog"_sym), 1);
    // The time is counted in seconds played, not by the clock. SaveUserDetails moves that count
    // on.
    details.Set("last_newsletter_dialog_time"_sym, details["seconds_played"_sym]);
    return Accept();
}

// --- Dialogs that the server designs: the hidden table "dialog"

Json GetDynamicDialog(Visit& visit)
{
    // Kept as Json so that it can be compared with the dialog_name of each record. The first match
    // is taken.
    const Json name = visit.request.Text("dialog");
    const Json::List& dialogs = Items(visit.world.hidden.Records("dialog"));
    const auto dialog = std::ranges::find(dialogs, name, [](const Json& one) { return one["dialog_name"_sym]; });
    if (dialog == dialogs.end())
        throw Refusal("There is no such page");
    Json answer = Accept();
    answer.Set("dialog_data"_sym, *dialog);
    return answer;
}

// --- Developers

namespace
{

constexpr std::int64_t silverChest = 1, goldChest = 2;

Json GiveChests(Visit& visit)
{
    Account& account = visit.Change();
    Json answer = Accept();
    for (const std::int64_t type : {silverChest, goldChest}) {
        Gain(ChestCount(account, type), 10);
        Json update;
        update.Set("action"_sym, "update_chest_count");
        update.Set("chest_type_id"_sym, type);
        // Tells the total after the gain, not the gain: who had 3 chests gets 13 here.
        update.Set("count"_sym, ChestCount(account, type));
        ListAt(answer, "actions"_sym).push_back(std::move(update));
    }
    return answer;
}

// Raises what each purse holds and what it has ever earned by the same 1000, so the two stay in
// step. A missing amount counts as 0. The answer doesn't name the new amounts.
Json GiveCurrencies(Visit& visit)
{
    for (Json& purse : RecordsAt(visit.Change().details, "reset_currencies"_sym))
        for (const base::Symbol key : {"current_amount"_sym, "total_earned"_sym})
            purse.Set(key, purse.Read(key, 0.0) + 1000);
    return Accept();
}

}

Json AlphaChests(Visit& visit)
{
    visit.NeedAdmin();
    Json answer = GiveChests(visit);
    answer.Set("alpha_chest_seconds_remaining"_sym, 0);
    return answer;
}

Json AdminCheats(Visit& visit)
{
    visit.NeedAdmin();
    const std::string action = visit.request.Text("admin_action");
    if (action == "give_chests")
        return GiveChests(visit);
    if (action == "give_idols")
        return GiveCurrencies(visit);
    if (action != "create_user_game_instance")
        throw Refusal("There is no such cheat");
    constexpr std::size_t mostParties = 4;
    // Counted before the new party is added: with three a fourth is made, with four the call is
    // denied.
    if (visit.GetAccount().parties.size() >= mostParties)
        throw Denial("There are enough parties");
    AddParty(visit.Change());
    return Accept();
}

}
