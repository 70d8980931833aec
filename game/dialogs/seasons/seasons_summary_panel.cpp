/*
 * Shows a season at a glance: title, day, progress and heroes on the left, and on the right either
 * a reward with the pass's box or, for the season in postview, its closing summary. Show fills the
 * parts from the season's definition and the account's data. Layout has to follow it, because the
 * blog's visibility and the number of heroes decide the positions. Level and favor events update
 * only the progress part, while an enabled pass makes the dialog refresh the page.
 */
#include "game/dialogs/seasons/seasons_summary_panel.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/seasons/season_check_blog_display.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_pass_ad_display.h"
#include "game/dialogs/seasons/season_post_season_summary_display.h"
#include "game/dialogs/seasons/season_progress_display.h"
#include "game/dialogs/seasons/season_reward_preview_box.h"
#include "game/dialogs/seasons/seasons_dialog.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float edge = 16, pictureInset = 5, noteTop = 62, noteHeight = 196;
constexpr float leftWidth = 800, blogWidth = 284, rewardHeight = 360;
constexpr float heroWidth = 190, heroScale = 1.45f, heroGround = 566; // where they stand
// Up to this season a reward found on the bonus track can still be clicked to go to it; ShowReward
// decides by this.
constexpr std::int32_t lastSeasonWithBonusTracks = 4;

}

// The tip is built from *figure, so figure must be declared before tip in the class: members are
// initialised in the order of declaration.
SeasonsSummaryPanel::ValdrunItem::ValdrunItem(engine::Drawable& parent, std::int32_t graphicID)
    : figure(New<engine::Drawable>(graphicID)),
      tip(*figure)
{
    figure->UseRealTime = true;
    figure->gotoAndPlay(0);
    parent.addChild(figure);
}

SeasonsSummaryPanel::SeasonsSummaryPanel(SeasonsDialog& dialog)
    : SeasonsDialogPanel(dialog),
      picture(engine::AddGraphic(*this, "", {pictureInset, pictureInset})),
      title(engine::AddLabel(*this, "", "Zhavarr26", {.outlined = true, .color = Color::FromHex(0xFFF0B8)})),
      day(engine::AddLabel(*this, "", "Verdana16", {.outlined = true, .color = SeasonColors::Pale})),
      progress(New<SeasonProgressDisplay>()),
      blog(New<SeasonCheckBlogDisplay>()),
      reward(New<SeasonRewardPreviewBox>()),
      pass(New<SeasonPassAdDisplay>()),
      ended(New<SeasonPostSeasonSummaryDisplay>(dialog))
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{progress, blog, reward, pass, ended})
        addChild(part);
}

// --- Display

void SeasonsSummaryPanel::Show()
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    account(events.SeasonPassEnabled, Bind<&SeasonsSummaryPanel::PassEnabled>(this));
    account(events.SeasonLevelChanged, Bind<&SeasonsSummaryPanel::SeasonChanged>(this));
    account(events.SeasonLevelProgressChanged, Bind<&SeasonsSummaryPanel::SeasonChanged>(this));
    account(events.SeasonFavorChanged, Bind<&SeasonsSummaryPanel::SeasonChanged>(this));

    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(seasonID);
    if (season)
        picture->LoadFromGraphicID(season->SummaryGraphicID);
    engine::ChangeText(*title, season ? base::ToUpper(season->Name) : "");
    ShowDay();
    progress->Init(seasonID);
    const bool hasEnded = seasonID == seasons.PostviewSeasonID;
    // The blog is given null both for a season that has ended and for one without a definition.
    blog->Init(hasEnded ? nullptr : season);
    ShowHeroes();
    // The closing summary takes the same column as the reward and the pass, so only one side is
    // visible, and only that side is initialised below.
    ended->SetVisible(hasEnded);
    reward->SetVisible(!hasEnded);
    pass->SetVisible(!hasEnded);
    if (hasEnded) {
        ended->Init(seasonID);
    } else {
        ShowReward();
        pass->Init(seasonID, !isOpenOnCampaignMap);
    }
}

void SeasonsSummaryPanel::Hide()
{
    account.Clear();
    reward->Clear();
}

void SeasonsSummaryPanel::PassEnabled(std::int32_t season)
{
    // Goes through the dialog rather than updating parts here, since the reward and the pass's box
    // are set up only in Show.
    if (season == seasonID)
        dialog.RefreshPage();
}

void SeasonsSummaryPanel::SeasonChanged(std::int32_t season)
{
    if (season != seasonID)
        return;
    progress->Init(seasonID);
    // The width must follow the same rule as in Layout: 800 - 284 - 16 = 500 beside the blog, or
    // the full 800 without it.
    progress->Layout(blog->Visible() ? leftWidth - blogWidth - edge : leftWidth, noteHeight);
}

void SeasonsSummaryPanel::ShowDay()
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const UserSeasonData* const season = seasons.GetUserSeasonData(seasonID);
    // The account may have no data for this season. The label is hidden then, so the check below
    // also keeps the null pointer from being used.
    day->SetVisible(season && seasonID == seasons.ActiveSeasonID);
    if (!day->Visible())
        return;
    constexpr std::int64_t secondsInDay = engine::Utils::OneDayInSeconds;
    const std::int64_t passed = std::int64_t(engine::Utils::NowTimeServer()) - season->StartTimeTimestamp;
    const std::int64_t whole = season->EndTimeTimestamp - season->StartTimeTimestamp;
    // Days count from 1 and integer division drops the rest. In a season of 60 days, 302400
    // seconds after its start, 302400 / 86400 gives 3, so the label reads 4/60.
    engine::ChangeText(
        *day, base::Concat(game::Text("day"_sym, "Day"), " ", passed / secondsInDay + 1, "/", whole / secondsInDay));
}

// Something that isn't claimed yet, from near the top of the list.
void SeasonsSummaryPanel::ShowReward()
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const auto find = [&](std::int32_t amongFirst, RewardQueryFlags track, RewardQueryFlags state) {
        return seasons.GetRandomCoolReward(seasonID, amongFirst, RewardQueryFlags(int(track) | int(state)));
    };
    // An unowned reward among the first 6 of the normal track is preferred. Failing that, seasons
    // up to 4 look for an unowned one among the first 6 of the bonus track, while later ones take
    // any among the first 15, owned or not.
    const UserSeasonRewardData* found = find(6, RewardQueryFlags::NormalTrack, RewardQueryFlags::Unowned);
    // Settled before the second search: a reward from the normal track can be clicked in any
    // season, one from the bonus track only up to season 4.
    const bool isOnTrack = found || seasonID <= lastSeasonWithBonusTracks;
    if (!found)
        found = isOnTrack ? find(6, RewardQueryFlags::BonusTrack, RewardQueryFlags::Unowned)
                          : find(15, RewardQueryFlags::BonusTrack, RewardQueryFlags::All);
    reward->Init(found ? &found->RewardDef() : nullptr,
        {.Note = game::Text("upcoming_reward"_sym, "Upcoming Reward"),
            .ShowName = true,
            .IsOpenOnCampaignMap = isOpenOnCampaignMap});
    // An empty callback also keeps the box out of the gamepad's elements.
    reward->OnClick = isOnTrack ? Bind<&SeasonsSummaryPanel::GoToReward>(this) : Callback<void()>();
}

void SeasonsSummaryPanel::GoToReward()
{
    // In seasons up to 4 the callback is set even if both searches found nothing, so a click may
    // come without a reward.
    if (reward->Reward())
        dialog.GoToRewardInRewardShop(reward->Reward()->ID);
}

void SeasonsSummaryPanel::ShowHeroes()
{
    // The member is emptied before the old figures are removed, so an early return below leaves no
    // heroes for Layout to place.
    for (const Ref<ValdrunItem>& hero : std::exchange(heroes, {}))
        hero->figure->RemoveFromParent();
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const SeasonDef* const season = definitions.GetSeasonDefByID(seasonID);
    if (!season)
        return;
    // A copy, because sorting must not change the shared definition. Heroes with the same
    // DialogOrder keep their order from the definition.
    std::vector<std::int32_t> ids = season->KeyValdrunIDs;
    std::ranges::stable_sort(
        ids, {}, [season](std::int32_t id) { return season->GetValdrunLayoutData(id).DialogOrder; });
    for (const std::int32_t id : ids) {
        const HeroDef* const def = definitions.GetHeroDefByID(id);
        const SeasonLayoutData layout = season->GetValdrunLayoutData(id);
        const auto hero = New<ValdrunItem>(*this, def ? def->GraphicLarge() : 0);
        hero->offset = layout.Offset;
        hero->scale = layout.Scale;
        // Added even without a definition, so that Layout counts it when spacing the others.
        heroes.push_back(hero);
        if (!def) // its place stays empty
            continue;
        hero->tip.SetText(base::Concat(def->Name(), "\n",
            WithColor(Color::FromHex(0xCFCFCF),
                base::Concat(
                    "<size=80%>", game::Text("slot_x"_sym, "Seat $value", {{"$value", def->SeatID}}), "</size>"))));
    }
}

// --- Layout

void SeasonsSummaryPanel::Layout(std::int32_t width, std::int32_t height)
{
    title->SetPosition({edge, edge});
    // Aligned to the right edge of the left column, 16 + 800 = 816, with its bottom 4 above that
    // of the title.
    day->SetPosition({edge + leftWidth - day->TextWidth(), edge + title->TextHeight() - day->TextHeight() - 4});
    const float progressWidth = blog->Visible() ? leftWidth - blogWidth - edge : leftWidth;
    progress->SetPosition({edge, noteTop});
    progress->Layout(progressWidth, noteHeight);
    blog->SetPosition({2 * edge + progressWidth, noteTop});
    blog->Layout(blogWidth, noteHeight);

    // For a page of 1200 by 700, left is 832 and the column is 1200 - 832 - 16 = 352 wide. The
    // reward spans 16 to 376, and the pass starts at 392 with a height of 700 - 48 - 360 = 292,
    // ending 16 above the bottom like the closing summary.
    const float left = 2 * edge + leftWidth, columnWidth = float(width) - left - edge;
    reward->SetPosition({left, edge});
    reward->Layout(columnWidth, rewardHeight);
    pass->SetPosition({left, 2 * edge + rewardHeight});
    pass->Layout(columnWidth, float(height) - 3 * edge - rewardHeight);
    ended->SetPosition({left, edge});
    ended->Layout(columnWidth, float(height) - 2 * edge);

    // Spreads the heroes evenly about the middle of the left column, 416. Three of them start at
    // 16 + (800 - 380) / 2 = 226 and stand at 226, 416 and 606, before each one's own offset is
    // added.
    float x = edge + (leftWidth - float(heroes.size() - 1) * heroWidth) / 2;
    for (const Ref<ValdrunItem>& hero : heroes) {
        hero->figure->SetScaleX(heroScale * hero->scale.x);
        hero->figure->SetScaleY(heroScale * hero->scale.y);
        hero->figure->SetPosition(Vector2{x, heroGround} + hero->offset);
        x += heroWidth;
    }
}

// --- Gamepad

engine::GamepadElements SeasonsSummaryPanel::GetAllGamepadElements() const
{
    engine::GamepadElements elements;
    if (reward->Visible() && reward->OnClick)
        elements.push_back(reward);
    // The pass is asked for its button only while it is visible, and a null button is skipped too.
    if (engine::DrawableButton* const shop = pass->Visible() ? pass->ShopButton() : nullptr)
        elements.push_back(shop);
    return elements;
}

bool SeasonsSummaryPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Once the season has ended, reward and pass are hidden and the page offers no elements to
    // select, so X leads to the rewards directly.
    if (button != engine::GamepadButton::X || mode != engine::GamepadButtonMode::Down || !ended->Visible())
        return false;
    ended->GoToRewards();
    return true;
}

}
