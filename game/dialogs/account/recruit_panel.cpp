/*
 * Builds the panel with the address field, the texts about the rewards and the countdown, and
 * keeps it up to date. Init takes the programme and the optional promotion; Update, which the
 * owner calls repeatedly, compares the promotion's state with wasRecruiting and lays the panel out
 * again when it has changed. That flag decides which texts and parts are shown, so they stay in
 * step with each other between two updates. An entered address leaves through OnInvite, which the
 * owner has to set.
 */
#include "game/dialogs/account/recruit_panel.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/gamepad_text_field.h"
#include "game/defs/campaigns/account_requirement_names.h"
#include "game/defs/condition_util.h"
#include "game/defs/features/marketing_promotion_def.h"
#include "game/defs/features/referral_reward_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float margin = 16, gap = 10;
constexpr Vector2 fieldSize{286, 30}, sendSize{121, 36};
constexpr std::int32_t longestAddress = 254;
constexpr std::string_view placeholder = "somebody@example.com";

std::string Marked(std::string text)
{
    // "GOLD" becomes "{GOLD}", since the highlight formatting goes by the braces.
    for (const std::string_view word : {"GOLD", "SHINY"})
        text = base::Replace(text, word, base::Concat("{", word, "}"));
    return text;
}

std::string TimeText(double seconds)
{
    // Negative time counts as zero and fractions are cut off, so 59.9 becomes 59.
    const auto whole = std::int64_t(std::max(0.0, seconds));
    // The other form of the call is used if this one gives an empty text, and "0 seconds" if both
    // do, so there is always something between the braces.
    std::string text = engine::Utils::FormatTime(whole, false);
    if (text.empty())
        text = engine::Utils::FormatTime(whole);
    return base::Concat("{", text.empty() ? "0 seconds" : text, "}.");
}

}

RecruitPanel::RecruitPanel(float width)
    : width(width),
      background(engine::AddPanel(*this, "ContainerBox4")),
      email(engine::MakeTextField(longestAddress, placeholder, 4))
{
    IsGamepadTraversible = true;
    const engine::LabelLook centred{.width = width - 2 * margin, .align = "center"};
    description = engine::AddLabel(*this, "", "Verdana14", centred);
    emailLabel = engine::AddLabel(
        *this, game::Text("RECRUITPANEL_FRIEND_EMAIL_TEXT"_sym, "Friend's email address: "), "Verdana14");
    addChild(email);
    email->Layout(fieldSize.x, fieldSize.y);
    email->OnEnterPressed = Bind<&RecruitPanel::InvitePlayer>(this);
    send = engine::AddButton(*this, "Button_SimpleGreen", game::Text("SEND_TEXT"_sym, "Send"), sendSize);
    send->OnClick = Bind<&RecruitPanel::InvitePlayer>(this);
    forCode = engine::AddLabel(*this, "", "Verdana12", centred);
    forProgress = engine::AddLabel(*this, "", "Verdana12", centred);
    countDown = engine::AddLabel(*this, "", "Verdana12", centred);
    referralsLeft = engine::AddLabel(*this, "", "Verdana12", centred);
}

void RecruitPanel::Init(ReferralRewardDef& of, MarketingPromotionDef* during)
{
    programme = &of;
    promotion = during;
    email->Init();
    email->SetText(placeholder);
    const std::vector<ReferralReward>& rewards = of.Rewards;
    const auto write = [](engine::Drawable& label, const std::string& text) {
        label.SetTextWithHighlightFormating(text,
            std::array{UIConstants::ShininessColors::BrightGold, UIConstants::ShininessColors::BrightSilver},
            "Verdana12", "center");
    };
    write(*forCode,
        rewards.empty() ? ""
                        : Marked(base::Concat(
                              "When they redeem the code in game you both get ", rewards.front().Description, "!")));
    // A text here proves that there is a second reward, since ConditionText gives nothing for an
    // index out of range. That makes rewards[1] below valid.
    const std::string condition = ConditionText(of, 1);
    write(*forProgress,
        !condition.empty()
            ? Marked(base::Concat("When they ", condition, " you both get ", rewards[1].Description, "!"))
            : "");
    SetReferralsLeft(of.MaxReferrals);
    // Set beforehand so that Update finds no change and just writes the countdown; the layout
    // follows once all texts are there to be measured.
    wasRecruiting = IsRecruiting();
    Update();
    Layout();
}

std::string RecruitPanel::ConditionText(const ReferralRewardDef& of, std::int32_t reward)
{
    // An index outside the list or a reward without requirements has no condition. Of several
    // requirements, the first one alone is put into words.
    if (reward < 0 || reward >= std::ssize(of.Rewards) || of.Rewards[std::size_t(reward)].Requirements.empty())
        return {};
    return ConditionUtil::GetShortConditionString(of.Rewards[std::size_t(reward)].Requirements.front(),
        AccountRequirementNames(OstvarsGameDataSet::Instance().CampaignDefines()))
        .value_or("");
}

bool RecruitPanel::IsRecruiting() const
{
    // True also means that there is a promotion, which Update relies on when it reads the
    // remaining time.
    return promotion && promotion->GetTimeUntilEnd() > 0;
}

void RecruitPanel::Layout()
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{emailLabel, email, send})
        part->SetVisible(wasRecruiting);
    description->SetText(wasRecruiting
            ? game::Text("RECRUITPANEL_INPUT_A_TEXT"_sym,
                  "Input a friend's email who doesn't have the game and we will send them a code.")
            : game::Text("RECRUITPANEL_THE_RECRUITMENT_TEXT"_sym,
                  "The recruitment weekend is over, but your invited friends can still participate!"),
        wasRecruiting ? "Verdana14" : "Zhavarr18", "center");
    // An empty text is handed to the column as null instead of as a label without content.
    const auto written = [](engine::Drawable* text) { return text->Text().empty() ? nullptr : text; };
    // The owner reads this through Height() and places its list by it.
    height = engine::Framed(background, margin,
        engine::Column(gap,
            {description, engine::Row(gap, {emailLabel, email, send}), written(forCode), written(forProgress),
                countDown, referralsLeft},
            engine::Across::Middle),
        {width, 0})
                 .PlaceAt({})
                 .y;
}

void RecruitPanel::SetReferralsLeft(std::int32_t count)
{
    // The count is negative if there are more friends than the maximum: 5 - 7 = -2 is shown as 0.
    engine::ChangeText(*referralsLeft, base::Concat("Recruits Left: ", std::max(0, count)));
}

void RecruitPanel::Update()
{
    if (wasRecruiting != IsRecruiting()) {
        wasRecruiting = !wasRecruiting;
        // The field is about to be hidden or shown, so typing ends first.
        Deactivate();
        Layout();
    }
    // Checked at each update, because typing and the reset in InvitePlayer both change the text.
    send->SetEnabled(IsAddress(email->Text()));
    // The second text already ends in a brace, so substr(1) drops the one from TimeText: "Offer
    // expires in: {" and "{2 days}." give "Offer expires in: {2 days}."
    const std::string text = wasRecruiting
        ? base::Concat(game::Text("RECRUITPANEL_RECRUITMENT_ENDS_TEXT"_sym, "Recruitment ends in:"), " ",
              TimeText(promotion->GetTimeUntilEnd()))
        : base::Concat(game::Text("RECRUITPANEL_OFFER_EXPIRES_TEXT"_sym, "Offer expires in: {"),
              TimeText(programme->GetTimeLeft()).substr(1));
    // Formats the label only when the text differs from the last one, not at each update.
    if (std::exchange(shownTime, text) != text)
        countDown->SetTextWithHighlightFormating(text, UIConstants::ShininessColors::BrightGold, "Verdana12", "center");
}

void RecruitPanel::Deactivate()
{
    email->Deactivate();
}

bool RecruitPanel::IsAddress(std::string_view text)
{
    // The placeholder is real text in the field and looks like an address, so it has to be ruled
    // out by comparison.
    return text != placeholder && engine::Utils::IsValidEmail(text);
}

void RecruitPanel::InvitePlayer()
{
    // Copied before the reset, which would otherwise overwrite the address to be sent.
    const std::string address = email->Text();
    email->SetText(placeholder);
    OnInvite(address);
}

}
