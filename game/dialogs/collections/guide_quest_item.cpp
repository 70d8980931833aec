/*
 * Draws a guide quest as a paper card with its texts, reward, tracking star and, at the bottom,
 * its progress, claim button or claim date. Init takes the user's data and decides what is
 * visible, and Layout sizes the card and places the parts inside it. A claim goes to the quest
 * handler by id. On the gamepad, A presses the claim button while it is visible and the tracking
 * star otherwise, and the prompt is placed beside the same one.
 */
#include "game/dialogs/collections/guide_quest_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/features/guide_quest_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/guide_quest_reward_item.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float margin = 20, padding = 20, textGap = 4;
constexpr Vector2 rewardSize{71, 92}, claimSize{148, 38};
constexpr float starSize = 34, barHeight = 32;
constexpr std::int32_t promptSize = 32;
// The sprigs reach 11 * 0.6 = 6.6 beyond the paper, while the inner line lies 7 inside it.
constexpr float sprigScale = 0.6f, sprigsOutside = 11 * sprigScale, innerLineInset = 7; // at any size

}

GuideQuestItem::GuideQuestItem()
    : paper(New<SimpleSquare>()),
      reward(New<GuideQuestRewardItem>()),
      trackToggle(New<TrackChallengeToggle>()),
      progressBar(New<LabelledProgressBar>()),
      prompt(New<engine::ConsoleButton>())
{
    addChild(paper);
    innerLine = engine::AddPanel(*this, "RoundBorderGold");
    innerLine->SetAlpha(0.7f);
    sprigs = engine::AddPanel(*this, "GuideQuests_GoldenBorderDecoration");
    sprigs->SetScale(sprigScale);
    title = engine::AddLabel(*this, "", "Zhavarr24", {.color = CollectionColors::Ink});
    hint = engine::AddLabel(*this, "", "Verdana16", {.color = CollectionColors::GuideQuestHighlightOrange});
    // Both frames cover the card, so they let the mouse through to the parts beneath.
    for (engine::Drawable* const part : {innerLine, sprigs})
        part->SetMouseEnabled(false);
    addChild(reward);
    addChild(trackToggle);
    addChild(progressBar);
    progressBar->ShowRaw = true;
    claimButton
        = engine::AddButton(*this, "Button_SimpleGreen", game::Text("collections_gq_claim"_sym, "CLAIM"), claimSize);
    claimButton->OnClick = Bind<&GuideQuestItem::Claim>(this);
    claimDate = engine::AddLabel(*this, "", "Verdana16", {.color = CollectionColors::GuideQuestHighlightOrange});
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::A, "$", "Zhavarr20", promptSize));
    prompt->Layout();
    prompt->SetVisible(false);
    addChild(prompt);
}

void GuideQuestItem::Init(const UserGuideQuestData& quest)
{
    GuideQuestDef& def = *quest.QuestDef;
    // The id is enough for a later claim; the quest's data need not be held until then.
    questID = def.ID;
    engine::ChangeText(*title, def.Name);
    engine::ChangeText(*hint, def.Hint);
    reward->Init(*def.Reward, GuideQuestRewardItem::Titled::Yes);
    trackToggle->Init(&def);
    if (engine::IsConsole())
        trackToggle->ShowToolTipOnHover = false;

    // One of three shows: the bar while the quest is open, the button once it is completed, the
    // date once it is claimed as well.
    progressBar->SetVisible(!quest.Completed);
    progressBar->Update(quest.RawProgress, def.RequiredAmount);
    claimButton->SetVisible(quest.Completed && !quest.Claimed);
    // Has to be set before the prompt is renewed further down, which checks whether the date is
    // visible.
    claimDate->SetVisible(quest.Completed && quest.Claimed);
    engine::ChangeText(
        *claimDate, game::Text("collections_gq_claim_date"_sym, "Claimed $date", {{"$date", quest.ClaimedString()}}));

    // Its list may fill it anew while it is selected.
    OnGamepadSelectionChanged(engine::GamepadManager::Instance().SelectedElement() == this);

    // The gild picks both the gradient of the paper and the colour of its lines.
    const auto [top, bottom] = CollectionColors::PaperFor(def.Gild);
    const Color line = CollectionColors::ForRarity(def.Gild);
    paper->SetFillColour(top, bottom);
    paper->SetBorderColour(line);
    // The decorations exclude each other: Shiny has the inner line, Gold has the sprigs, other
    // gilds have neither.
    innerLine->SetVisible(def.Gild == QuestRarity::Shiny);
    innerLine->SetTint(line);
    sprigs->SetVisible(def.Gild == QuestRarity::Gold);
}

void GuideQuestItem::Layout(float width, float height)
{
    size = {width, height};
    DataSummaryUtils::ScaleFont(*title, "Zhavarr24");
    DataSummaryUtils::ScaleFont(*hint, "Verdana16");
    DataSummaryUtils::ScaleFont(*claimDate, "Verdana16");
    const float scale = DataSummaryUtils::ElementScale(1);
    // The margin is taken off on both sides: at full size a width of 400 leaves a card of 360 that
    // starts at 20.
    const Rect card{std::floor(margin * scale), std::floor(margin * scale), std::floor(width - 2 * margin * scale),
        std::floor(height - 2 * margin * scale)};
    // Fits a part around the card; a negative inset reaches outside. The size is divided by the
    // part's own scale, which is applied on top: sprigs around a card of 360 need 373.2 / 0.6 =
    // 622.
    const auto frame = [&](engine::Drawable& part, float inset) {
        part.SetPosition({card.x + inset, card.y + inset});
        part.SetWidth((card.width - 2 * inset) / part.ScaleX());
        part.SetHeight((card.height - 2 * inset) / part.ScaleY());
    };
    paper->SetPosition(card.Position());
    paper->SetSize(std::int32_t(card.width), std::int32_t(card.height));
    frame(*innerLine, innerLineInset);
    frame(*sprigs, -sprigsOutside);

    const float inside = std::floor(padding * scale), left = card.x + inside, right = card.Right() - inside;
    const Vector2 rewardRoom{std::floor(rewardSize.x * scale), std::floor(rewardSize.y * scale)};
    reward->Layout(rewardRoom.x, rewardRoom.y);
    // The reward stands in the lower right corner. It is placed before the texts and the bar
    // because their widths end at its left side.
    reward->SetPosition({right - rewardRoom.x, card.Bottom() - inside - rewardRoom.y});
    // Corrects the current scale so that the star becomes 34 wide at full size: a width of 68 at
    // scale 1 gives 0.5. A width of 0 cannot be divided by, so the plain scale is used then.
    trackToggle->SetScale(
        trackToggle->Width() > 0 ? trackToggle->ScaleX() * starSize * scale / trackToggle->Width() : scale);
    trackToggle->SetPosition({right - starSize * scale, card.y + std::floor(12 * scale)});
    // The title may run up to the star and the hint up to the reward, so both need their positions
    // first.
    title->SetTextAreaWidth(trackToggle->X() - left);
    hint->SetTextAreaWidth(reward->X() - left - inside);
    engine::Column(textGap * scale, {title, hint}).PlaceAt({left, card.y + std::floor(14 * scale)});

    // The area below the texts, at the left of the reward.
    const Rect below{left, card.Bottom() - inside - barHeight * scale, reward->X() - inside - left, barHeight * scale};
    // Bar, button and date share this area, which works because no two of them are visible
    // together.
    progressBar->SetSize(below.width, below.height);
    progressBar->SetPosition({below.x, std::floor(below.y)});
    claimButton->SetDimensions(std::int32_t(claimSize.x * scale), std::int32_t(claimSize.y * scale));
    engine::Arrangement(claimButton).PlaceInMiddleOf(below);
    engine::Arrangement(claimDate).PlaceInMiddleOf(below);
    // The same choice as in OnGamepadButton, so the prompt points at what A will press. It depends
    // on what Init made visible, so Layout has to follow Init.
    const engine::Drawable& pressed
        = claimButton->Visible() ? static_cast<engine::Drawable&>(*claimButton) : *trackToggle;
    prompt->SetPosition({pressed.X() - promptSize - textGap, pressed.Y()});
}

// Passes the claim on and changes nothing in the item itself; the date appears with the next Init
// that brings claimed data.
void GuideQuestItem::Claim()
{
    // Without an existing handler the claim does nothing.
    if (GuideQuestHandler* const quests = GuideQuestHandler::Existing())
        quests->Claim(questID);
}

bool GuideQuestItem::OnGamepadSelectionChanged(bool selected)
{
    // The prompt needs a console and a selected item, and disappears once the reward is claimed.
    prompt->SetVisible(selected && engine::IsConsole() && !claimDate->Visible());
    return true; // the usual ring shows it
}

bool GuideQuestItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Reacts to the press of A; its release and other buttons give false, as not handled here.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    // The button is visible exactly while a reward waits, so claiming comes before tracking.
    if (claimButton->Visible())
        Claim();
    else
        trackToggle->OnGamepadButton(button, mode);
    return true;
}

}
