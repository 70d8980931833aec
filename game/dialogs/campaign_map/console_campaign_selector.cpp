/*
 * Shows the campaigns as a row of cards between two bumper prompts and steps through them by
 * gamepad. Init builds items in step with showCampaigns, so the one index, selected, serves both
 * lists, and Layout places the row from it. A bumper press moves the index, then either explains a
 * locked campaign or reports an open one through OnSelected. The index can therefore rest on a
 * locked card while selectedDef still names another campaign.
 */
#include "game/dialogs/campaign_map/console_campaign_selector.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/console/menu/console_look.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/dialogs/campaign_map/console_campaign_selector_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float basePadding = 30, promptScale = 1.6f, itemScale = 1.2f; // at BaseWidth
constexpr std::int32_t toolTipPadding = 25;

}

ConsoleCampaignSelector::ConsoleCampaignSelector() : conditions(New<ToolTipData>())
{
    RemoveAllChildren(); // the banners
    mask = engine::AddBox(*this, {}, Color::Black);
    // The cards are masked by this box, so a row longer than the strip is cut off between the
    // prompts.
    mask->SetMask(1);
    leftBump = ConsoleLook::AddPrompt(*this, engine::ConsoleButtonData(engine::GamepadButton::LeftBump));
    rightBump = ConsoleLook::AddPrompt(*this, engine::ConsoleButtonData(engine::GamepadButton::RightBump));
}

void ConsoleCampaignSelector::Init(const Campaigns& all)
{
    campaigns = all;
    ChooseCampaigns();
    // The list is emptied as the old cards are taken out, so the loop below starts from none and
    // its indices match showCampaigns.
    for (const Ref<ConsoleCampaignSelectorItem>& old : std::exchange(items, {}))
        removeChild(old);
    for (const Ref<CampaignDef>& campaign : showCampaigns) {
        const auto item = New<ConsoleCampaignSelectorItem>();
        item->Init(*campaign, campaigns, 0, Bind<&ConsoleCampaignSelector::ItemSelected>(this));
        item->SetMaskedBy(mask);
        addChild(item);
        items.push_back(item);
    }
    // The index survives a new list if it still fits: 5 becomes 2 when three cards remain. An
    // empty list gives 0 rather than a size minus one that wraps around.
    selected = std::min(selected, items.empty() ? 0 : items.size() - 1);
    leftBump->SetVisible(!items.empty());
    rightBump->SetVisible(!items.empty());
    Layout(width, height);
}

void ConsoleCampaignSelector::SetSelectedItem(CampaignDef& campaign)
{
    selectedDef = &campaign;
    // A campaign that isn't in the row leaves the index where it was.
    for (std::size_t i = 0; i < items.size(); ++i)
        if (showCampaigns[i] == selectedDef)
            selected = i;
    Layout(width, height);
}

void ConsoleCampaignSelector::SetEnabled(bool to)
{
    enabled = to;
    for (const Ref<engine::ConsoleButton>& prompt : {leftBump, rightBump})
        prompt->SetEnabled(enabled);
}

void ConsoleCampaignSelector::Layout(float)
{
    Layout(width, height);
}

void ConsoleCampaignSelector::Layout(std::int32_t newWidth, std::int32_t newHeight)
{
    width = newWidth;
    height = newHeight;
    // The strip is too low for wider cards on very wide screens.
    const float scale = std::min(float(width) / BaseWidth, float(height) / BaseHeight), gap = basePadding * scale;
    for (const Ref<engine::ConsoleButton>& prompt : {leftBump, rightBump}) {
        prompt->SetScale(promptScale * scale);
        prompt->SetY((float(height) - prompt->Height()) / 2);
    }
    leftBump->SetX(gap);
    rightBump->SetX(float(width) - gap - rightBump->Width());
    const float left = leftBump->X() + leftBump->Width() + gap;
    mask->SetX(left);
    // On a narrow strip the prompts and gaps can take up more than the width, so the box stops at
    // zero instead of going negative.
    mask->Sprite().SetAsBox(std::max(0, std::int32_t(rightBump->X() - gap - left)), height, Color::Black);

    float x = 0, middle = 0;
    for (std::size_t i = 0; i < items.size(); ++i) {
        ConsoleCampaignSelectorItem& item = *items[i];
        // The selection has to be set before the card is laid out and measured, because the arrows
        // make the selected one wider.
        item.OnGamepadSelectionChanged(i == selected);
        item.Layout();
        item.SetScale(itemScale * scale);
        const Vector2 size = Vector2{item.ActualWidth(), item.ActualHeight()} * item.Scale();
        item.SetPosition({x, (float(height) - size.y) / 2});
        if (i == selected)
            middle = x + size.x / 2;
        x += size.x + gap;
    }
    // The middle is measured with the row starting at 0. At a width of 1728, a middle of 1000
    // gives a shift of -136, which centres the card at 864; a middle of 300 lets the row start
    // right after the left prompt.
    const float shift = middle >= float(width) / 2 ? float(width) / 2 - middle : left;
    for (const Ref<ConsoleCampaignSelectorItem>& item : items)
        item->SetX(item->X() + shift);
}

void ConsoleCampaignSelector::Update(float elapsed)
{
    if (!enabled)
        SetEnabled(false); // a dialog that closes above the map lights all prompts
    if (selected < items.size())
        items[selected]->UpdateAnimations(elapsed);
}

engine::Drawable* ConsoleCampaignSelector::EnsureCampaignVisible(const CampaignDef& campaign)
{
    // Campaigns are matched by ID, not by object, and the position found also applies to items.
    const auto found
        = std::ranges::find(showCampaigns, campaign.ID, [](const Ref<CampaignDef>& shown) { return shown->ID; });
    return found == showCampaigns.end() ? nullptr : items[std::size_t(found - showCampaigns.begin())].Get();
}

// --- Gamepad

bool ConsoleCampaignSelector::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const bool isLeft = button == engine::GamepadButton::LeftBump;
    if (mode != engine::GamepadButtonMode::Down || (!isLeft && button != engine::GamepadButton::RightBump))
        return false;
    // The press counts as handled even if the step is refused because the strip is disabled or
    // empty.
    ShiftSelected(isLeft ? -1 : 1);
    return true;
}

void ConsoleCampaignSelector::ShiftSelected(std::int32_t shift)
{
    if (items.empty() || !enabled)
        return;
    // The -1 becomes a huge unsigned number, but the sum wraps back: from 0 of five cards, 0 + 5 -
    // 1 gives 4, the last one. From 4, a step right gives 10 % 5, the first.
    selected = (selected + items.size() + std::size_t(shift)) % items.size();
    HideToolTip();
    // The cards must be in their new places before the tool tip reads the bounds of the selected
    // one.
    Layout(width, height);
    // A locked campaign is not reported, and selectedDef stays as it is.
    if (showCampaigns[selected]->IsLocked)
        return ShowToolTip();
    OnSelected(*showCampaigns[selected]);
    if (selectedDef)
        SetSelectedItem(*selectedDef); // the map refuses others during some lessons
}

void ConsoleCampaignSelector::ShowToolTip()
{
    DescribeConditions(*conditions, *showCampaigns[selected], campaigns, "ConsoleCheckboxSelect", "ConsoleBulletCross");
    GameDialogs& dialogs = GameDialogs::Instance();
    dialogs.InitColoredToolTip(*conditions, {.showArrow = true, .reduceSpacing = true});
    dialogs.ShowColoredToolTip(
        items[selected]->ScreenBounds(), ToolTipPosition::Below, toolTipPadding, ToolTipAlignment::Center);
}

void ConsoleCampaignSelector::HideToolTip()
{
    GameDialogs::Instance().HideColoredToolTip(*conditions);
}

}
