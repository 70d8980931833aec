/*
 * Shows one invited friend as a row with name, code, and the progress or claim button for the
 * reward at hand. Rows are reused by their list, so Init sets texts and visibility anew from the
 * referral, and Layout has to follow it because it centres the texts by their measured sizes. Both
 * buttons lead to Claim, which passes the referral to the callback given to Init; the request
 * itself is made by the list's owner.
 */
#include "game/dialogs/account/referral_list_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/game_text.h"
#include "game/user/features/referral.h"

namespace game
{

namespace
{

constexpr float inset = 4, margin = 15, gap = 20;
constexpr float nameWidth = 180, codeWidth = 190, statusWidth = 80;
constexpr std::int32_t barHeight = 23, oneLine = 24;
constexpr Vector2 buttonSize{70, 32};
constexpr Color grey{0.83f, 0.83f, 0.83f, 1};

}

ReferralListItem::ReferralListItem()
    : background(engine::AddPanel(*this, "ContainerBox3")),
      name(engine::AddLabel(*this, "", "Zhavarr16", {.width = nameWidth})),
      code(engine::AddLabel(*this, "", "Verdana14", {.width = codeWidth, .color = grey})),
      codeStatus(engine::AddLabel(*this, "", "Verdana14")),
      claimForCode(engine::AddButton(*this, "Button_SimpleGreen", game::Text("CLAIM_TEXT"_sym, "Claim"), buttonSize)),
      progress(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar")),
      claimForProgress(
          engine::AddButton(*this, "Button_SimpleGreen", game::Text("CLAIM_TEXT"_sym, "Claim"), buttonSize)),
      allClaimed(engine::AddLabel(*this, game::Text("CLAIMED_TEXT"_sym, "Claimed"), "Verdana14"))
{
    addChild(progress);
    progress->SetTextOffsetY(-1);
    claimForCode->OnClick = Bind<&ReferralListItem::Claim>(this);
    claimForProgress->OnClick = Bind<&ReferralListItem::Claim>(this);
}

void ReferralListItem::Init(const Ref<Referral>& of, Callback<void(Referral&)> claim)
{
    referral = of;
    onRewardClaim = std::move(claim);
    name->SetText(of->Email, nameWidth, oneLine, engine::Utils::GetFontList("Zhavarr16"), "left");
    engine::ChangeText(*code, of->RedeemCode);
    engine::ChangeText(*codeStatus, of->CodeRedeemed ? game::Text("CLAIMED_TEXT"_sym, "Claimed") : "Unused");

    const std::int32_t current = of->CurrentRewardIndex;
    // An index outside the list counts as not claimed.
    const auto isClaimed = [&](std::int32_t reward) {
        return reward >= 0 && reward < std::ssize(of->LocalRewardClaimed)
            && of->LocalRewardClaimed[std::size_t(reward)];
    };
    // At most one of the two buttons is visible, since codePays rules out isReached, which the
    // other one needs. While the code's reward waits, its button stands beside the progress bar.
    const bool codePays = of->CodeRedeemed && !isClaimed(0) && !of->IsComplete();
    const bool isUnderWay = of->CodeRedeemed && !of->IsComplete();
    const bool isReached = !codePays && of->GetProgress(current) >= of->GetMaxProgress(current);
    codeStatus->SetVisible(!codePays);
    claimForCode->SetVisible(codePays);
    allClaimed->SetVisible(of->CodeRedeemed && of->IsComplete());
    progress->SetVisible(isUnderWay && !isReached);
    // A current reward that is reached and already claimed shows neither bar nor button.
    claimForProgress->SetVisible(isUnderWay && isReached && !isClaimed(current));
    OnGamepadSelectionChanged(false); // it may have been selected when its list took it back

    // Reward 0 belongs to the code, so the bar starts with reward 1 even while the current index
    // is still 0.
    const std::int32_t shown = std::max(current, 1), needed = of->GetMaxProgress(shown);
    // Progress of 70 towards 50 is shown as 50 / 50. A goal of 0 gives an empty bar instead of a
    // division by zero.
    const std::int32_t reached = std::min(of->GetProgress(shown), needed);
    progress->UpdateBar(needed > 0 ? double(reached) / needed : 0, false);
    progress->OverrideText(base::Concat(reached, " / ", needed, " ", of->GetDisplayString(shown)), "Verdana9");
}

void ReferralListItem::Layout(float width)
{
    background->SetPosition({inset, inset});
    background->SetWidth(width - 2 * inset);
    background->SetHeight(FixedHeight - 2 * inset);
    // Centres a node vertically: a button 32 high in a row of 58 starts at 13.
    const auto place
        = [](engine::Drawable& node, float x, float height) { node.SetPosition({x, (FixedHeight - height) / 2}); };
    // The columns start at 15, 215, 425 and 525, so a row 740 wide leaves 740 - 525 - 15 = 200 for
    // the progress.
    const float codeX = margin + nameWidth + gap, statusX = codeX + codeWidth + gap;
    const float progressX = statusX + statusWidth + gap, progressWidth = width - progressX - margin;
    place(*name, margin, name->TextHeight());
    place(*code, codeX, code->TextHeight());
    place(*codeStatus, statusX, codeStatus->TextHeight());
    // Shares its place with codeStatus, as Init shows just one of the two.
    place(*claimForCode, statusX, buttonSize.y);
    progress->Layout(std::int32_t(progressWidth), barHeight);
    place(*progress, progressX, barHeight);
    place(*claimForProgress, progressX + (progressWidth - buttonSize.x) / 2, buttonSize.y);
    place(*allClaimed, progressX + (progressWidth - allClaimed->TextWidth()) / 2, allClaimed->TextHeight());
}

void ReferralListItem::Claim()
{
    // Asked at the click, because the referral may have changed since Init chose the buttons.
    if (referral->CanClaimCode(referral->CurrentRewardIndex))
        onRewardClaim(*referral);
}

// Also without a button: the stick goes through the list from friend to friend.
bool ReferralListItem::OnGamepadSelectionChanged(bool selected)
{
    // Both are told, visible or not, so that neither keeps an old state when Init switches between
    // them.
    claimForCode->OnGamepadSelectionChanged(selected);
    claimForProgress->OnGamepadSelectionChanged(selected);
    return true; // the usual ring shows it
}

bool ReferralListItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // If neither button is visible, the press is reported as not handled.
    engine::DrawableButton& shown = claimForCode->Visible() ? *claimForCode : *claimForProgress;
    return shown.Visible() && shown.OnGamepadButton(button, mode);
}

}
