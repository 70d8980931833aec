/*
 * Turns a press of the button into a claim and its answer into lines of text that rise and fade.
 * What is on offer sits in two fields, a pack or the id of a free item; an Init empties both
 * through Reset, fills one and decides which parts are visible. Layout comes after that, as it
 * gives room to visible parts alone. The answer to a claim may come late, so it is compared with
 * the two fields before anything is shown.
 */
#include "game/dialogs/shop3/claim_display.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_package_deals_handler.h"

namespace game
{

namespace
{

constexpr Color gold{1, 0.92156863f, 0.015686275f, 1};
// Unscaled; Layout multiplies it for the mouse button, while a console button gets a width of its
// own.
constexpr float buttonWidth = 88;

}

ClaimDisplay::ClaimDisplay()
    : background(engine::AddPanel(*this, "UIStarBox")),
      gift(engine::AddIcon(*this, "", {48, 48})),
      text(New<engine::ScalingText>()),
      claimButton(engine::AddButton(*this, "Button_Green", game::Text("claim"_sym, "Claim"), {buttonWidth, 48})),
      check(engine::AddIcon(*this, "WeeklyChallenge_Checkmark", {48, 48})),
      rewardHolder(New<engine::Drawable>()),
      rewardText(New<engine::ScalingText>())
{
    addChild(text);
    addChild(rewardHolder);
    rewardHolder->addChild(rewardText);
    // The lines float above the panel's upper edge, over whatever lies there, and must not take
    // clicks from it.
    rewardHolder->SetMouseEnabled(false);
    rewardHolder->SetMouseChildren(false);
    claimButton->SetName("claim");
    claimButton->OnClick = Bind<&ClaimDisplay::ClaimClicked>(this);
    if (engine::IsConsole()) {
        claimButton->SetDimensions(160, 48); // the most that its text may take
        claimButton->SetButtonText(claimButton->GetText()->Text(), "Zhavarr26");
        claimButton->SetConsoleButton(engine::GamepadButton::A, 0, false, false);
        claimButton->OnGamepadSelectionChanged(false); // its prompt comes with the selection
    }
    Reset();
}

// Leaves the reward's text, timer and tween alone, so that an Init doesn't cut off lines that are
// still rising. Clear is what ends those.
void ClaimDisplay::Reset()
{
    freeItemID = 0;
    pack = nullptr;
    for (engine::Drawable* const part :
        {static_cast<engine::Drawable*>(gift.Get()), static_cast<engine::Drawable*>(text.Get()),
            static_cast<engine::Drawable*>(claimButton.Get()), static_cast<engine::Drawable*>(check.Get())})
        part->SetVisible(false);
    text->Clear();
    // Claim disables the button while it waits. Each Init comes through here, so an answer or
    // another item makes it usable again.
    claimButton->SetEnabled(true);
}

// Shows the button or the check, never both: what can be claimed wins over what has been. With
// neither, both stay hidden.
void ClaimDisplay::ShowState(bool mayClaim, bool isClaimed)
{
    claimButton->SetVisible(mayClaim);
    check->SetVisible(!mayClaim && isClaimed);
}

void ClaimDisplay::Init(std::int32_t id)
{
    Reset();
    freeItemID = id;
    // A free item counts as claimed whenever no claim is available, so either the button or the
    // check shows.
    ShowState(UserData::Instance().ShopHandler().FreeClaimAvailable(), true);
}

void ClaimDisplay::Init(PremiumItemDef& bought)
{
    Reset();
    pack = &bought;
    // Just the first bonus item gets a picture. Without one the icon stays hidden and takes no
    // room.
    if (!bought.BonusItems.empty()) {
        gift->SetGraphicByID(bought.BonusItems.front()->CardGraphic);
        gift->SetVisible(true);
    }
    if (bought.BonusAvailable() || bought.BonusClaimed()) {
        text->SetText(
            game::Text(bought.BonusAvailable() ? "bonus_available"_sym : "bonus_claimed"_sym, "Bonus"), "Zhavarr26");
        text->SetTint(gold);
        text->SetVisible(true);
    }
    ShowState(bought.BonusAvailable(), bought.BonusClaimed());
}

// Reset empties both fields on the way, but the id is passed by value and the pack as a reference
// to its definition, so neither is lost.
void ClaimDisplay::Refresh()
{
    if (pack)
        Init(*pack);
    else
        Init(freeItemID);
}

// Lines up the visible parts from left to right and fits the panel around them. For a free item at
// height 72 and scale 1 the margin is 12 and the button 88 wide: x goes from 12 to 110, and the
// panel becomes 110 - 10 + 12 = 112 wide.
void ClaimDisplay::Layout(float height, float toScale)
{
    scale = toScale;
    const float margin = 12 * scale, gap = 10 * scale, icon = height - 2 * margin;
    float x = margin;
    const auto place = [&](engine::Drawable& part, float width, float partHeight) {
        if (!part.Visible())
            return;
        part.SetPosition({x, (height - partHeight) / 2});
        x += width + gap;
    };
    gift->SetSize(icon, icon, 4);
    check->SetSize(icon, icon, 4);
    Vector2 button{buttonWidth * scale, icon};
    // A console button keeps its dimensions and is scaled as a whole, so its width is read back
    // instead of computed.
    if (engine::IsConsole()) { // only its text
        claimButton->SetScale(scale);
        button = claimButton->Size();
    } else {
        claimButton->SetDimensions(std::int32_t(button.x), std::int32_t(button.y));
    }
    if (text->Visible())
        text->LayoutLine(0, scale, 1);
    place(*gift, icon, icon);
    place(*text, text->TextWidth(), text->TextHeight());
    place(*claimButton, button.x, button.y);
    place(*check, icon, icon);
    // Takes back the gap that followed the last part and puts the margin in its place.
    size = {x - gap + margin, height};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    rewardText->LayoutLine(0, scale, 99, "left");
    // The holder is centred above the panel, while the tween moves the text inside it. That way a
    // layout during the rise doesn't disturb the movement.
    rewardHolder->SetPosition({(size.x - rewardText->TextWidth()) / 2, -24 * scale - rewardText->TextHeight()});
}

// With both fields emptied, a claim that is still out no longer matches, and its loot goes to
// CreditUnshown without a call to OnClaimed.
void ClaimDisplay::Clear()
{
    Reset();
    OnClaimed = nullptr;
    rewardTimer.Stop();
    rewardTween.Stop();
    rewardText->Clear();
    rewardText->SetAlpha(0);
}

// --- Claiming

void ClaimDisplay::ClaimClicked()
{
    // The gamepad calls this without going through the button, so the check here keeps a second
    // claim from starting while one waits.
    if (!claimButton->Enabled())
        return;
    if (freeItemID > 0) {
        Claim(nullptr, freeItemID);
        return;
    }
    ConfirmationOptions options;
    options.yesText = game::Text("thanks"_sym, "Thanks!");
    options.instantShow = options.instantHide = true;
    // The pack is captured at the click, as the field may hold another one by the time of the
    // "yes".
    options.confirm = Bind(this, [this, asked = pack] { Claim(asked, 0); });
    GameDialogs::Instance().ShowGenericConfirmationDialog(game::Text("bonus_claim_description"_sym), options);
}

// Its card may show something else when the player or the server answers.
void ClaimDisplay::Claim(PremiumItemDef* ofPack, std::int32_t ofItem)
{
    // Compares with copies of what was asked for. It also matches when the display showed
    // something else in between and has come back.
    const auto isShown = [this, ofPack, ofItem] { return pack == ofPack && freeItemID == ofItem; };
    // If another item is shown by now, its button has nothing to do with this claim and stays
    // enabled.
    if (isShown())
        claimButton->SetEnabled(false);
    const auto claimed = Bind(this, [this, isShown](const ChestLootList& loot) {
        if (isShown())
            Claimed(loot);
        else
            UserData::Instance().LootHandler().CreditUnshown(loot);
    });
    UserData& user = UserData::Instance();
    if (ofPack)
        user.PackageDealsHandler().ClaimPremiumBonus(*ofPack, claimed);
    else
        user.ShopHandler().ClaimFreeItem(ofItem, claimed);
}

// Also gets the answer to a refused claim, as an empty list.
void ClaimDisplay::Claimed(const ChestLootList& loot)
{
    std::string lines;
    for (const Ref<ChestLootDetails>& item : loot) {
        if (!lines.empty())
            lines += '\n';
        // An item named "Potion" with an Amount of 3 gives "Potion: +3"; for soft currency the
        // name alone follows the plus.
        lines += item->AddSoftCurrencyAmount >= 1 ? base::Concat("+", item->CardName)
                                                  : base::Concat(item->CardName, ": +", item->Amount);
    }
    // Comes before the test for empty loot, so that a refusal enables the button again too.
    Refresh();
    if (loot.empty())
        return; // refused
    rewardText->SetTint(gold);
    rewardText->SetOutline(Color::Black);
    rewardText->SetText(lines, "Zhavarr26", "left");
    rewardText->SetAlpha(0);
    rewardTimer.Start(0.5f, Bind<&ClaimDisplay::RiseReward>(this), engine::Repeat::Once, engine::FrameTime::Real);
    UserData::Instance().LootHandler().CreditUnshown(loot);
    // The new lines are set by now, so a Layout made from this callback measures and centres them.
    OnClaimed();
}

// Second stage of the reward: a wait of 0.5, a rise of 2, a rest of 2 and a fade of 2 make 6.5 in
// all. The scale is read at each step, so a new layout takes effect during the rise.
void ClaimDisplay::RiseReward()
{
    rewardText->SetAlpha(1);
    rewardTween.Init(Bind(this, [this](float part) { rewardText->SetXYUnrounded(0, -20 * scale * part); }),
        engine::SimpleTween::QuadEaseOut, 0, 1, 2);
    rewardTween.OnFinish = Bind(this, [this] {
        rewardTimer.Start(2, Bind<&ClaimDisplay::FadeReward>(this), engine::Repeat::Once, engine::FrameTime::Real);
    });
}

void ClaimDisplay::FadeReward()
{
    rewardTween.Init(Bind<&engine::Drawable::SetAlpha>(rewardText), engine::SimpleTween::EaseLinear, 1, 0, 2);
    // Rise and fade share one tween. The follow-up set for the rise must not run at the end of the
    // fade, or it would start another one.
    rewardTween.OnFinish = nullptr;
}

// --- Gamepad

bool ClaimDisplay::OnGamepadSelectionChanged(bool selected)
{
    return claimButton->OnGamepadSelectionChanged(selected);
}

bool ClaimDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    // Asks the data and not the button, for the same condition by which Init showed it.
    if (pack ? pack->BonusAvailable() : UserData::Instance().ShopHandler().FreeClaimAvailable())
        ClaimClicked();
    // A press of A counts as handled even when there is nothing to claim.
    return true;
}

}
