/*
 * Plays the results of an adventure as a chain in which the end of each tween or timer starts the
 * next step. Show fills in the texts, rewards and statistics and starts the title's fade; Finished
 * closes the chain by showing the button and calling OnShown. ShowAll breaks the chain off and
 * sets its final state directly. The steps share the stored size, slid and counted, and call
 * Layout again whenever something changes its size or place. Show has to run first, because the
 * steps read party and info.
 */
#include "game/resetscreen/reset_adventure_complete_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/sound_player.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/game_text.h"
#include "game/resetscreen/currency_box_display.h"
#include "game/resetscreen/objective_reward_box.h"
#include "game/resetscreen/reset_stats_display.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr float secondsToFade = 1, secondsToCount = 5, secondsForRewards = 1, secondsToSlide = 0.5f;
constexpr float secondsForChat = 5;
constexpr std::int32_t goldSound = 20, favorSound = 11;
constexpr float gap = 15, besideStats = 60;

// Gives null when the adventure has no campaign, so callers check the result before using it.
const ResetCurrencyDef* FavorOf(const ResetInfo& info)
{
    const CampaignDef* const campaign = info.AdventureBeforeReset->GetCampaignDef();
    return campaign ? campaign->GetResetCurrency() : nullptr;
}

}

ResetAdventureCompletePanel::ResetAdventureCompletePanel()
    : title(engine::AddLabel(*this, "", "Zhavarr36", {.outlined = true})),
      gold(New<CurrencyBoxDisplay>(CurrencyBoxDisplay::CurrencyType::Gold)),
      favor(New<CurrencyBoxDisplay>(CurrencyBoxDisplay::CurrencyType::Divine)),
      bonus(engine::AddLabel(*this, "", "Verdana16", {.align = "center", .outlined = true})),
      rewards(New<ObjectiveRewardBox>()),
      stats(New<ResetStatsDisplay>()),
      continueButton(engine::AddButton(*this, "Button_SimpleGreen", "", {200, 60}))
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{gold, favor, rewards, stats})
        addChild(part);
    continueButton->SetButtonText(game::Text("CONTINUE_TEXT"_sym, "Continue"), "Zhavarr26");
    continueButton->OnClick = Bind<&ResetAdventureCompletePanel::Continue>(this);
}

void ResetAdventureCompletePanel::Show(QuellaneGameInstance& of, const ResetInfo& result)
{
    party = &of;
    // Kept because Count reads the amounts again at every step of its tween, after this call has
    // returned.
    info = &result;
    // Hiding the button also makes CanContinue false, which lets ShowAll work during the new run.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{rewards, stats, continueButton})
        part->SetVisible(false);
    SetTexts(result);
    stats->Init(result);
    rewards->Show(party->ResetHandler().GetLastResetObjectiveRewards(), *party);
    // slid has to be 0 before Count(0), because Count lays the panel out and the column should
    // start in the middle. That call plays no sound, since the share doesn't rise.
    counted = slid = 0;
    Count(0);
    SetCurrenciesAlpha(0);
    title->SetAlpha(0);
    fade.Init(Bind<&engine::Drawable::SetAlpha>(title.Get()), SimpleTween::QuadEaseIn, 0, 1, secondsToFade);
    fade.OnFinish = Bind<&ResetAdventureCompletePanel::ShowCurrencies>(this);
}

void ResetAdventureCompletePanel::SetTexts(const ResetInfo& result)
{
    const bool isComplete = party->ResetHandler().WasLastResetObjectiveComplete();
    title->SetTextWithHighlightFormating(
        base::Concat(result.AdventureBeforeReset->DisplayName(*party), " ",
            isComplete ? game::Text("complete"_sym, "{Complete!}") : game::Text("incomplete"_sym, "{Incomplete!}")),
        isComplete ? Color{0, 1, 0, 1} : UIConstants::RedText, "Zhavarr36", "center");
    // The bonus is a fraction: 0.25 becomes 25. Rounding matters because a product such as 0.29 *
    // 100 can come out as 28.999… instead of 29.
    const double percent = std::round(double(result.ResetCurrencyPercentBonus) * 100);
    engine::ChangeText(*bonus,
        result.ResetCurrencyPercentBonus > 0
            ? game::Text("based_on_your_total_gold_bonus"_sym, "Based on your total gold earned, plus $percent% bonus.",
                  {{"$percent", engine::Utils::FormatBigNumber(percent)}})
            : game::Text("based_on_your_total_gold"_sym, "Based on your total gold earned."));
    // The favor box was made with graphic 0, so the campaign's own icon is set here.
    if (const ResetCurrencyDef* const currency = FavorOf(result))
        favor->SetGraphic(currency->GraphicID);
}

// --- One after another

void ResetAdventureCompletePanel::SetCurrenciesAlpha(float to)
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{gold, favor, bonus})
        part->SetAlpha(to);
}

void ResetAdventureCompletePanel::ShowCurrencies()
{
    // The same tween faded the title in and now serves the currencies. It runs together with the
    // count, so in the first of the count's five seconds the numbers are already rising while they
    // fade in.
    fade.Init(
        Bind<&ResetAdventureCompletePanel::SetCurrenciesAlpha>(this), SimpleTween::QuadEaseIn, 0, 1, secondsToFade);
    // Drops the handler set for the title's fade, which is this method. Called again at the end of
    // the second fade, it would start the count over.
    fade.OnFinish = nullptr;
    count.Init(Bind<&ResetAdventureCompletePanel::Count>(this), SimpleTween::QuadEaseIn, 0, 1, secondsToCount);
    count.OnFinish = Bind<&ResetAdventureCompletePanel::ShowRewards>(this);
}

// Writes the given share of both amounts: at 0.25, 2000 gold reads as 500. The tween calls it with
// shares from 0 to 1, and ShowAll calls it with 1 to jump to the totals.
void ResetAdventureCompletePanel::Count(float share)
{
    const auto written = [share](Quad amount) { return engine::Utils::FormatBigNumber(amount * double(share), true); };
    gold->SetEarnedText(base::Concat(written(info->GoldEarned), " ", game::Text("goober_gold_name"_sym, "Gold")));
    const ResetCurrencyDef* const currency = FavorOf(*info);
    const std::string earned = written(info->ResetCurrency);
    // The currency is asked for its name with the amount as written, so the name can follow the
    // number while it counts.
    favor->SetEarnedText(currency ? base::Concat("+", earned, " ", currency->NameFor(earned)) : "No Favor Granted");
    // The boxes grow with their text, so the column has to be centred again.
    Layout(width, height);
    // Stores the new share and compares it with the old one, so the sounds play just when the
    // count moves forward. Going from 0.4 to 1 plays them once; 1 after 1 is silent.
    if (std::exchange(counted, share) < share)
        for (const std::int32_t sound : {goldSound, favorSound})
            engine::SoundPlayer::Instance().PlaySound(sound);
}

void ResetAdventureCompletePanel::ShowRewards()
{
    // Without rewards to display, the statistics follow at once instead of after the pause.
    if (!rewards->HasAny())
        return ShowStats();
    rewards->SetVisible(true);
    // Puts the real box where Layout had reserved an empty space for it.
    Layout(width, height);
    next.Start(secondsForRewards, Bind<&ResetAdventureCompletePanel::ShowStats>(this));
}

void ResetAdventureCompletePanel::ShowStats()
{
    stats->SetVisible(true);
    stats->FadeIn();
    // The slide takes half a second and the frame's fade a full one, so the first lines appear
    // while the frame is still fading in.
    slide.Init(Bind<&ResetAdventureCompletePanel::Slide>(this), SimpleTween::EaseLinear, 0, 1, secondsToSlide);
    slide.OnFinish = Bind<&ResetAdventureCompletePanel::RevealStats>(this);
}

void ResetAdventureCompletePanel::Slide(float share)
{
    slid = share;
    Layout(width, height);
}

void ResetAdventureCompletePanel::RevealStats()
{
    stats->RevealLines(Bind<&ResetAdventureCompletePanel::Finished>(this));
}

// Reached from the last line of the statistics or straight from ShowAll, and so it must hold
// whatever both ways of ending need.
void ResetAdventureCompletePanel::Finished()
{
    continueButton->SetVisible(true);
    if (engine::IsConsole())
        continueButton->SetConsoleButton(engine::GamepadButton::A); // the screen hears it
    Layout(width, height);
    // Goes on by itself after five seconds. Continue stops this timer, so pressing the button
    // earlier doesn't lead to a second OnContinue.
    if (GameSettings::Instance().IsTwitchPlays)
        next.Start(secondsForChat, Bind<&ResetAdventureCompletePanel::Continue>(this));
    OnShown();
}

void ResetAdventureCompletePanel::ShowAll()
{
    // Once the button is there, running on would call OnShown a second time.
    if (CanContinue())
        return;
    // A tween or timer left running would carry on the chain and repeat steps that are completed
    // below.
    for (SimpleTween* const tween : {&fade, &count, &slide})
        tween->Stop();
    next.Stop();
    title->SetAlpha(1);
    SetCurrenciesAlpha(1);
    rewards->SetVisible(rewards->HasAny());
    stats->SetVisible(true);
    stats->ShowAll();
    // Set before Count, whose layout then puts the column and the statistics in their final
    // places. The rewards are made visible earlier for the same reason.
    slid = 1;
    Count(1);
    Finished();
}

// --- Layout

// What hasn't appeared yet has its place already, so that nothing jumps when it does.
void ResetAdventureCompletePanel::Layout(std::int32_t newWidth, std::int32_t newHeight)
{
    // Remembered for the steps that lay out again by themselves.
    width = newWidth;
    height = newHeight;
    constexpr float lastRow = 110;
    const Rect screen{0, 0, float(width), float(height)};
    // Rewards that are still to come are replaced by a space of their size. If there are none to
    // display, the hidden box itself goes in.
    const engine::Arrangement later
        = rewards->HasAny() && !rewards->Visible() ? engine::Space(rewards->Size()) : engine::Arrangement(rewards);
    const engine::Arrangement won = engine::Column(gap, {gold, favor, bonus, later}, engine::Across::Middle);
    const Vector2 size = won.Size();
    // Moves the column left as slid grows. On a screen 1280 wide, with a column of 400 and
    // statistics of 340, left is 440 at slid 0, 340 at 0.5 and 240 at 1, where both together are
    // centred.
    const float withStats = (besideStats + stats->Width()) * slid;
    const float left = (screen.width - size.x - withStats) / 2, top = (screen.height - size.y) / 2;
    won.PlaceAt({left, top});
    stats->SetPosition({left + size.x + besideStats, (screen.height - stats->Height()) / 2});
    title->SetTextAreaWidth(screen.width);
    // The title gets the room above the column or the statistics, whichever reaches higher, so the
    // statistics need their position first.
    engine::Arrangement(title).PlaceInMiddleOf({0, 0, screen.width, std::min(top, stats->Y())});
    engine::Arrangement(continueButton).PlaceInMiddleOf({0, screen.height - lastRow, screen.width, lastRow});
}

// --- The end

bool ResetAdventureCompletePanel::CanContinue() const
{
    return Visible() && continueButton->Visible(); // the button may still be there from last time
}

void ResetAdventureCompletePanel::Continue()
{
    // Keeps the timer from calling OnContinue again after the button was pressed.
    next.Stop();
    OnContinue();
}

}
