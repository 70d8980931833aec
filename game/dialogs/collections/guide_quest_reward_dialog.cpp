/*
 * Shows the rewards of claimed guide quests in a scrolling grid, with a button to accept them. The
 * constructor makes the parts once; Show measures and places them at the current scale, hands the
 * rewards to the list and opens the dialog. The list calls FillItem to dress its pooled items. The
 * button and A on a gamepad both end in Close.
 */
#include "game/dialogs/collections/guide_quest_reward_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/guide_quest_reward_item.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr Vector2 dialogSize{640, 500}, boxSize{620, 350}, itemSize{78, 103}, acceptSize{192, 48};
// The list's top is measured from the box's top, which leaves room for the box's title above it.
constexpr float boxTop = 66, itemsTop = 36, itemGap = 4;
// On a large screen 7 items and 6 gaps take 7 * 78 + 6 * 4 = 570 of the list's 592.
constexpr std::int32_t columns = 7;

}

GuideQuestRewardDialog::GuideQuestRewardDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, "DPSBar_BGBottom")),
      box(New<SimpleSquare>()),
      list(New<engine::ConsoleScrollWindow<Ref<ChestLootDetails>, GuideQuestRewardItem>>())
{
    SetClickBackgroundToClose(true);
    title = engine::AddLabel(*this, game::Text("collections_gq_claimed_title"_sym, "GUIDE QUEST(S) COMPLETED!"),
        "Zhavarr30", {.outlined = true, .color = CollectionColors::TextOrange});
    addChild(box);
    boxTitle = engine::AddLabel(*this, game::Text("collections_gq_rewards"_sym, "Rewards"), "Verdana16",
        {.color = CollectionColors::BoxItemHighlightBlue});
    list->LendFromPool(Bind<&GuideQuestRewardDialog::FillItem>(this));
    list->SnaplessScroll = true;
    list->Reactive = true;
    addChild(list);
    acceptButton = engine::AddButton(*this, "Button_SimpleGreen", "Accept", acceptSize);
    acceptButton->OnClick = Bind<&GuideQuestRewardDialog::Close>(this);
    // The prompt on the button is for consoles, while the action below is set on every platform.
    if (engine::IsConsole())
        acceptButton->SetConsoleButton(engine::GamepadButton::A);
    SetButtonAction(engine::GamepadButton::A, Bind<&GuideQuestRewardDialog::Close>(this));
}

// Works out all sizes anew, so the same dialog can be shown again with other rewards or after a
// change of scale.
void GuideQuestRewardDialog::Show(const ChestLootList& rewards)
{
    const float scale = DataSummaryUtils::ElementScale(1);
    // Rounds down to whole pixels.
    const auto scaled = [&](float length) { return std::floor(length * scale); };
    DataSummaryUtils::ScaleFont(*title, "Zhavarr30");
    DataSummaryUtils::ScaleFont(*boxTitle, "Verdana16");
    const Vector2 size{scaled(dialogSize.x), scaled(dialogSize.y)};
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    const float left = scaled((dialogSize.x - boxSize.x) / 2), boxBottom = scaled(boxTop + boxSize.y);
    engine::Arrangement(title).PlaceInMiddleOf({0, 0, size.x, scaled(boxTop)});
    box->SetPosition({left, scaled(boxTop)});
    box->SetSize(std::int32_t(scaled(boxSize.x)), std::int32_t(scaled(boxSize.y)));
    boxTitle->SetPosition({left + scaled(14), scaled(boxTop + 10)});
    acceptButton->SetDimensions(std::int32_t(scaled(acceptSize.x)), std::int32_t(scaled(acceptSize.y)));
    // Centred in what is left beneath the box: on a large screen that is 500 - 416 = 84, so a
    // button of 48 has 18 above and below.
    engine::Arrangement(acceptButton).PlaceInMiddleOf({0, boxBottom, size.x, size.y - boxBottom});

    list->SetPosition({left + scaled(14), scaled(boxTop + itemsTop)});
    // The list is 304 high on a large screen. Two rows take 210 and three would take 317, so it
    // needs scrolling from the 15th reward on.
    list->Layout(std::int32_t(scaled(boxSize.x - 28)), std::int32_t(scaled(boxSize.y - itemsTop - 10)), columns,
        {scaled(itemGap), scaled(itemGap)}, false);
    list->SetItems(rewards, std::int32_t(scaled(itemSize.x)), std::int32_t(scaled(itemSize.y)));
    // An earlier showing may have left the list scrolled down.
    list->SetScrollPercent(0, true);
    ShowDialog();
}

// The item's size must be worked out as in Show, or it wouldn't fit its cell. Init comes before
// Layout, which measures the amount's text. The items go untitled, since the box has a title for
// all.
void GuideQuestRewardDialog::FillItem(GuideQuestRewardItem& item, const Ref<ChestLootDetails>& reward)
{
    const float scale = DataSummaryUtils::ElementScale(1);
    item.Init(*reward, GuideQuestRewardItem::Titled::No);
    item.Layout(std::floor(itemSize.x * scale), std::floor(itemSize.y * scale));
}

bool GuideQuestRewardDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Goes straight to the list, as no selected element could pass the stick on.
    return list->OnGamepadAxis(axis, mode, stick);
}

}
