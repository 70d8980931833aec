/*
 * Turns the inherited feat row into one that a gamepad can work. The inherited buttons are no
 * longer drawn, but they still hold the state: ShowPrompts copies their visibility, text and
 * enabled state into the prompts, and OnGamepadButton checks them before it calls the inherited
 * press methods. Layout sizes the row and its texts, while a change of selection only redoes the
 * prompts. The tip field records which tool tip is open, so that one closes before another opens.
 */
#include "game/console/panels/heroes/console_hero_feat_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr float edge = 12, textEdge = 4, textGap = 16, side = 24, rim = 9;
constexpr std::int32_t iconSize = 34;
constexpr float disabledAlpha = 0.4f;

}

ConsoleHeroFeatItem::ConsoleHeroFeatItem()
    : story(engine::AddLabel(*this, "", "Verdana17", {.color = ConsoleLook::Pale})),
      action(New<engine::ConsoleButton>()),
      shop(New<engine::ConsoleButton>()),
      info(New<engine::ConsoleButton>())
{
    background->LoadFromGraphicName("ConsoleCard");
    description->SetText("", "Verdana17");
    description->SetTint(ConsoleLook::Value);
    actionButton->RemoveFromParent(); // hidden, but the prompts still read its state
    shopButton->RemoveFromParent();
    for (engine::Drawable* const prompt : {action.Get(), shop.Get(), info.Get()})
        addChild(prompt);
    // ShowPrompts places the banner in the row's own coordinates, so it has to be a direct child
    // of the row.
    addChild(shopBanner);
}

// --- Places

void ConsoleHeroFeatItem::Layout(std::int32_t width, std::int32_t height, float)
{
    size = {float(width), float(height)};
    // The picture frame is a square as high as the row allows: a height of 100 gives a frame of
    // 76, and the texts start at 12 + 76 + 16 = 104.
    const float frameSize = size.y - 2 * edge, textX = edge + frameSize + textGap;
    // The row may have no feat. Then the frame, story and description are hidden, and the name and
    // the background change their look.
    frame->SetVisible(feat);
    frame->SetWidth(frameSize);
    frame->SetHeight(frameSize);
    frame->SetPosition({edge, edge});
    picture->SetSize(frameSize - 2 * rim, frameSize - 2 * rim, 8);
    picture->SetPosition({edge + rim, edge + rim});
    lock->SetSize(frameSize - 2 * side, frameSize - 2 * side, 8);
    lock->SetPosition({edge + side / 2, std::floor((size.y - lock->MaxHeight()) / 2)});
    sourceIcon->SetSize(frameSize, frameSize);
    sourceIcon->SetPosition({size.x - side - frameSize, edge});

    const bool wasSelected = std::exchange(isSelected, true); // measures the texts with all prompts shown
    ShowPrompts();
    // The texts end before whatever reaches furthest left. A hidden source icon counts as the
    // row's right edge and so takes no room.
    const float right = std::min({action->X(), shop->X(), sourceIcon->Visible() ? sourceIcon->X() : size.x});
    for (engine::Drawable* const text : {name.Get(), story.Get(), description.Get()})
        text->SetTextAreaWidth(right - textGap - textX);
    // Only the font changes. The text is copied first, so that the label is not set from a string
    // it is just replacing.
    name->SetText(std::string(name->Text()), feat ? "Zhavarr22" : "Verdana18");
    engine::ChangeText(*story, feat ? feat->Description : "");
    story->SetVisible(feat);
    description->SetVisible(feat);
    const engine::Arrangement texts = engine::Column(0, {name, story, description});
    const float textHeight = texts.Size().y;
    texts.PlaceAt({textX, std::max(textEdge, std::floor((size.y - textHeight) / 2))});
    // Texts that are too high make the row grow: with a height of 100 and texts of 120 they start
    // at 4 and the background becomes 128 high.
    fullHeight = std::max(size.y, textHeight + 2 * textEdge);
    background->SetSequence(feat ? 0 : 1);
    background->SetWidth(size.x);
    background->SetHeight(fullHeight);
    // Puts back the real selection after measuring; otherwise a row that is not selected would go
    // on naming its keys.
    isSelected = wasSelected;
    ShowPrompts();
}

void ConsoleHeroFeatItem::ShowPrompts()
{
    // The key is named only where pressing it would do something: a button "Use" reads "[A] Use"
    // while the row is selected and the button enabled, and just "Use" otherwise.
    const auto show = [this](engine::ConsoleButton& prompt, const engine::DrawableButton& button, std::string_view key,
                          std::string_view icon) {
        prompt.SetVisible(button.Visible());
        if (!button.Visible()) {
            prompt.Clear();
            return;
        }
        const std::string words = base::Concat(icon, button.GetText()->Text());
        prompt.Init(engine::ConsoleButtonData(
            isSelected && button.Enabled() ? base::Concat(key, " ", words) : words, "Zhavarr20", iconSize));
        prompt.SetAlpha(button.Enabled() ? 1 : disabledAlpha);
        prompt.SetTint(button.Enabled() && isSelected ? engine::LabelLook().color : ConsoleLook::Pale);
    };
    show(*action, *actionButton, "[A]", gem->Visible() ? "[GemIcon] " : "");
    show(*shop, *shopButton, "[X]", "");
    // With a source icon, A opens its tool tip instead of pressing the action button, so this
    // overrides what was just shown: the bare key beside the icon, and only while selected.
    if (sourceIcon->Visible()) {
        action->SetVisible(isSelected);
        action->Init(engine::ConsoleButtonData("[A]", "Zhavarr20", iconSize));
    }
    // The action stands above the shop prompt, both flush right and centred as a pair. In a row
    // 100 high with two prompts of 34 they start at 16 and 50.
    const float right = size.x - side - (sourceIcon->Visible() ? sourceIcon->MaxWidth() : 0);
    const float height = action->Height() + (shop->Visible() ? shop->Height() : 0);
    action->SetPosition({right - action->Width(), std::floor((size.y - height) / 2)});
    shop->SetPosition({right - shop->Width(), action->Y() + action->Height()});
    if (shop->Visible() && shopBanner->Visible()) {
        shopBanner->Layout(shop->Height() - 4, 4);
        shopBanner->SetPosition({size.x - shopBanner->Width(), shop->Y() + shop->Height() / 2});
        // The minimum moves the prompt only to the left, and only if it would come closer than 2
        // units to the banner.
        shop->SetX(std::min(shop->X(), shopBanner->X() - shop->Width() - 2));
    }
    info->SetVisible(isSelected && feat);
    info->Init(engine::ConsoleButtonData("[Y]", "Zhavarr20", iconSize));
    info->SetPosition({frame->X() + frame->Width() - info->Width() / 2, frame->Y() - info->Height() / 4});
}

// --- Gamepad

bool ConsoleHeroFeatItem::OnGamepadSelectionChanged(bool selected)
{
    isSelected = selected;
    ShowPrompts();
    if (!isSelected)
        ToggleTip(tip);
    return true;
}

// Asking for the open tip closes it, asking for the other one replaces it. With Card open, Card
// leads to None and Source hides the card before it shows the source. So ToggleTip(tip) closes
// whatever is open and does nothing if nothing is.
void ConsoleHeroFeatItem::ToggleTip(Tip wanted)
{
    if (tip != Tip::None)
        HideToolTip();
    tip = tip == wanted ? Tip::None : wanted;
    if (tip == Tip::Card)
        ShowFeatToolTip();
    else if (tip == Tip::Source)
        ShowSourceToolTip();
}

bool ConsoleHeroFeatItem::OnGamepadButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // Other buttons are left to whoever else handles them. These three count as handled even when
    // they have nothing to do.
    if (button != GamepadButton::A && button != GamepadButton::X && button != GamepadButton::Y)
        return false;
    // Releases and repeats are swallowed, so holding a button acts once.
    if (mode != engine::GamepadButtonMode::Down || engine::GamepadManager::Instance().IsRepeatedButtonHold())
        return true;
    if (button == GamepadButton::Y)
        ToggleTip(feat ? Tip::Card : Tip::None);
    else if (button == GamepadButton::X) {
        if (shopButton->Visible())
            ShopButtonPress();
    } else if (sourceIcon->Visible())
        ToggleTip(Tip::Source);
    else if (actionButton->Visible() && actionButton->Enabled()) {
        ToggleTip(tip); // the row may show another feat after that
        ButtonPress();
    }
    return true;
}

}
