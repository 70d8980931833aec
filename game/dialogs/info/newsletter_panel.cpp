/*
 * Leads the player through signing up, changing the address and unsubscribing, as a sequence of
 * cards. There is one card object, which Show refills with texts, an optional field and buttons;
 * the buttons' actions bring the next card. Init picks the first by whether the user has signed
 * up. Requests go to UserData, and their answers come back to Submitted or Left, which end with a
 * closing card. ParentLayout and OnClose are called unchecked, so the owner binds them before
 * Init.
 */
#include "game/dialogs/info/newsletter_panel.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/dialogs/fancy_icon_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

// Show and Leave lay out the card with the same width and padding, so it keeps its width while a
// request runs.
constexpr std::int32_t iconID = 702, rewardID = 1027, width = 360, textPadding = 30;
constexpr Vector2 rewardBox{220, 104};

// A sentence with the address in it.
std::string WithAddress(Symbol key, std::string_view english, std::string_view address)
{
    // The address may be whatever the player typed, so its markup is taken out before it goes into
    // a label's text.
    return Text(key, english, {{"$email", engine::Drawable::WithoutMarkup(address)}});
}

}

NewsletterPanel::NewsletterPanel() : card(New<FancyIconDisplay>())
{
    addChild(card);
    IsGamepadTraversible = card->IsGamepadTraversible = true;
}

// Width and height are the card's, so they can change whenever it is laid out.
float NewsletterPanel::Width() const
{
    return card->Width();
}

float NewsletterPanel::Height() const
{
    return card->Height();
}

// Every new card passes through here. The order matters at the end: the card is laid out after its
// texts, field and buttons are set, and the owner is told last because it then reads the new size.
void NewsletterPanel::Show(
    std::string_view what, std::string_view more, Field field, const Choices& choices, Picture picture)
{
    card->Init(iconID, game::Text("newsletter_sign_up"_sym, "Newsletter Sign-Up"), what, more);
    card->SetFonts("Zhavarr20", "Verdana14", "Verdana12");
    if (picture == Picture::Reward)
        card->SetContent(rewardID, rewardBox);
    // The card object is reused, so a field from the card before has to be removed explicitly.
    if (field == Field::Address)
        card->AddTextField();
    else
        card->RemoveTextField();
    std::vector<FancyIconDisplay::Choice> buttons;
    for (const auto& [label, action] : choices)
        buttons.push_back({label, action});
    card->SetButtons(std::move(buttons));
    card->Layout(width, textPadding);
    ParentLayout();
}

void NewsletterPanel::EditAddress()
{
    card->EditTextField();
}

void NewsletterPanel::Close()
{
    // The field goes first, so that none is left on the card once the owner has hidden it.
    card->RemoveTextField();
    OnClose();
}

// A card that only informs: no field, and Close as its one button.
void NewsletterPanel::Say(std::string_view what, std::string_view more)
{
    Show(what, more, Field::None, {{game::Text("CLOSE_TEXT"_sym, "Close"), Bind<&NewsletterPanel::Close>(this)}});
}

// --- The cards

void NewsletterPanel::Init()
{
    const UserData& user = UserData::Instance();
    if (!user.SignedUpForNewsLetter())
        return AskForAddress();
    Show(WithAddress("already_signed_up_for_newsletter"_sym,
             "You have already signed up for the newsletter with \"$email\"", user.NewsletterEmail()),
        "", Field::None,
        {{game::Text("change_email"_sym, "Change Email"), Bind<&NewsletterPanel::AskForNewAddress>(this)},
            {game::Text("unsubscribe"_sym, "Unsubscribe"), Bind<&NewsletterPanel::AskWhetherToLeave>(this)},
            {game::Text("CLOSE_TEXT"_sym, "Close"), Bind<&NewsletterPanel::Close>(this)}});
}

void NewsletterPanel::AskForAddress()
{
    const std::string invitation
        = game::Text("sign_up_to_get_dakkel"_sym, "Keep up to date with exciting new content, events, and get Dakkel!");
    // A console without a configured page falls through to the card with the text field.
    if (engine::IsConsole() && !GameSettings::Instance().NewsletterURL.empty())
        return ShowSignUpPage(invitation);
    Show(invitation, game::Text("please_enter_email_below"_sym, "Please enter your email below"), Field::Address,
        {{game::Text("SUBMIT_TEXT"_sym, "Submit"), Bind(this, [this] { Submit(Goal::SignUp); })},
            {game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind<&NewsletterPanel::Close>(this)}},
        Picture::Reward);
}

// With a gamepad nobody types an address: the page knows the account by its code.
void NewsletterPanel::ShowSignUpPage(std::string_view invitation)
{
    // Serves as the visible text and as the button's target. The action captures a copy, because
    // this string is gone by the time of the click.
    const std::string page = base::Concat(
        GameSettings::Instance().NewsletterURL, "?page=newsletter&link=", UserData::Instance().NewsletterLinkCode());
    Show(base::Concat(invitation, " ", game::Text("sign_up_at_link_below"_sym, "Sign-up at the link below!")), page,
        Field::None,
        {{game::Text("open_link_in_browser"_sym, "Open Link In Browser"),
            Bind(this, [page] { Game::Instance().OpenURL(page); })}},
        Picture::Reward);
}

void NewsletterPanel::AskForNewAddress()
{
    Show(game::Text("please_enter_new_email"_sym, "Please enter a new email."), "", Field::Address,
        {{game::Text("SUBMIT_TEXT"_sym, "Submit"), Bind(this, [this] { Submit(Goal::ChangeAddress); })},
            {game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind<&NewsletterPanel::Close>(this)}});
}

// Reads the field of the card on show, so it is meant for the buttons of cards that have one.
// Spaces around the address are cut off before the check. An address that fails it isn't sent; the
// next card quotes it and offers a field again.
void NewsletterPanel::Submit(Goal goal)
{
    const std::string address(base::Trim(card->TextFieldText()));
    if (engine::Utils::IsValidEmail(address))
        return UserData::Instance().SubmitNewsletterEmail(
            address, Bind(this, [this, goal](const Json& answer) { Submitted(answer, goal); }));
    Show(WithAddress("email_not_valid"_sym, "\"$email\" does not appear to be a valid email address", address),
        game::Text("try_reentering_email"_sym, "Try re-entering your email"), Field::Address,
        {{game::Text("RETRY_TEXT"_sym, "Retry"), Bind(this, [this] { Submit(Goal::SignUp); })},
            {game::Text("CLOSE_TEXT"_sym, "Close"), Bind<&NewsletterPanel::Close>(this)}});
}

void NewsletterPanel::SayFailed()
{
    Say(game::Text("something_went_wrong"_sym, "Something went wrong please try again later."));
}

// An answer whose "okay" doesn't read as true counts as a failure, whatever else it holds.
void NewsletterPanel::Submitted(const Json& answer, Goal goal)
{
    if (!SafeRead::Bool(answer, "okay"_sym))
        SayFailed();
    else if (goal == Goal::SignUp)
        Say(game::Text("thank_you_for_signing_up"_sym, "Thank you for signing up!"));
    else
        Say(game::Text("successfully_changed_email"_sym, "You have successfully changed your email."),
            game::Text(
                "we_hope_you_enjoy"_sym, "We hope you enjoy the exclusive content and updates on new contents!"));
}

// Nothing is sent yet; only the first button goes on to Leave.
void NewsletterPanel::AskWhetherToLeave()
{
    Show(game::Text("are_you_sure_unsubscribe"_sym, "Are you sure you would like to unsubscribe?"),
        game::Text("no_longer_receive_notifications"_sym,
            "You will no longer receive notifications for new events and exclusive content."),
        Field::None,
        {{game::Text("unsubscribe"_sym, "Unsubscribe"), Bind<&NewsletterPanel::Leave>(this)},
            {game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind<&NewsletterPanel::Close>(this)}});
}

// Changes the card in place while the request runs, with the buttons disabled so that it can't be
// sent twice. The request comes last: an answer that arrived at once would otherwise have its card
// overwritten by "Processing...".
void NewsletterPanel::Leave()
{
    card->SetDescription(game::Text("processing"_sym, "Processing..."));
    card->DisableButtons();
    // The new description may take another height, so the card and its owner are laid out again.
    card->Layout(width, textPadding);
    ParentLayout();
    UserData::Instance().UnsubscribeNewsletter(Bind<&NewsletterPanel::Left>(this));
}

// Either outcome replaces the waiting card with one that has a working Close button.
void NewsletterPanel::Left(const Json& answer)
{
    if (SafeRead::Bool(answer, "okay"_sym))
        Say(game::Text("successfully_unsubscribed"_sym, "You have successfully unsubscribed."));
    else
        SayFailed();
}

}
