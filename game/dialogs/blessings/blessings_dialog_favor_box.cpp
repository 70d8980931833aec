/*
 * Shows one favor's amount and name, and next to them either the controls of a lasting favor or a
 * text about conversion. Init picks the favor and which of the two sets is visible, then hands
 * over to UpdateCurrentCurrency for everything that changes later. Clicks aren't handled here but
 * passed on through the two callbacks, which the owner has to set.
 */
#include "game/dialogs/blessings/blessings_dialog_favor_box.h"

#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/blessings/favor_text.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float padding = 12;
constexpr float convertTextLeft = 270;
constexpr Vector2 resetButtonSize{150, 46};

}

BlessingsDialogFavorBox::BlessingsDialogFavorBox(Vector2 size) : size(size)
{
    engine::AddPanel(*this, "FancyInnerContainerBox", {0, 0, size.x, size.y});
    icon = engine::AddIcon(*this, "", {60, 60});
    amount = engine::AddLabel(*this, "", "Zhavarr26", {.outlined = true});
    name = engine::AddLabel(*this, "", "Zhavarr18", {.color = UIConstants::LightBlue});
    spent = engine::AddLabel(*this, "", "Zhavarr22", {.outlined = true});
    spentTitle = engine::AddLabel(
        *this, game::Text("SPENT_TEXT"_sym, "Spent"), "Zhavarr14", {.color = UIConstants::LightBlue});
    warnings = New<TitledCheckbox>();
    warnings->Init(game::Text("warnings_enabled"_sym, "Warnings Enabled: "), "Zhavarr18");
    warnings->Layout();
    warnings->OnClick = Bind<&BlessingsDialogFavorBox::ToggleClicked>(this);
    addChild(warnings);
    resetButton = engine::AddButton(*this, "Button_SimpleBlue",
        game::Text("BLESSINGSDIALOGFAVORBOX_RESET_BLESSINGS_TEXT"_sym, "Reset Blessings"), resetButtonSize);
    resetButton->OnClick = Bind<&BlessingsDialogFavorBox::ResetClicked>(this);
    // The tip is tied to the button, so it can be made only now that the button exists.
    resetTip.emplace(*resetButton)
        .SetText(game::Text(
            "BLESSINGSDIALOGFAVORBOX_RESET_ALL_TEXT"_sym, "Reset all upgrades and get divine favor back for a price."));
    // The text gets what is left to the right of its fixed start: a box 935 wide leaves 935 - 270
    // - 12 = 653.
    convertText = engine::AddLabel(*this, "", "Verdana14", {.width = size.x - convertTextLeft - padding});
}

void BlessingsDialogFavorBox::Init(const OstvarsGameController* controller, const ResetCurrencyDef& shown)
{
    favor = &shown;
    icon->SetGraphicByID(FavorIcon(shown));
    engine::ChangeText(*name, shown.Name);
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{spent, spentTitle, warnings, resetButton})
        part->SetVisible(shown.IsPermanent);
    // The exact opposite of the parts above, as both sets use the same area of the box.
    convertText->SetVisible(!shown.IsPermanent);
    const GameRules* const rules = controller ? controller->CurrentRules() : nullptr;
    // Without a controller or without rules there is no adventure to reset in, so the button stays
    // disabled.
    mayReset = rules && !rules->NoAbandon;
    UpdateCurrentCurrency();
}

void BlessingsDialogFavorBox::UpdateCurrentCurrency()
{
    // Needs the favor from Init, which must therefore have run before any call of this method.
    engine::ChangeText(*amount, FavorAmount(favor->CurrentAmount));
    engine::ChangeText(*spent, FavorAmount(favor->AmountSpent));
    // Both are needed: the adventure must permit a reset, and something must have been spent that
    // can be given back.
    resetButton->SetEnabled(mayReset && favor->AmountSpent > 0);
    // The setting is stored the other way round, so a ticked box means that it is false.
    warnings->SetSelected(!GameSettings::Instance().DontShowUpgradeWarning);
    const Rect inner{padding, 0, size.x - 2 * padding, size.y};
    // Placed anew each time, because a change from 999 to 1000 can widen a label and shift its
    // neighbours. The spring takes up the spare width and pushes the checkbox and the button to
    // the right edge.
    engine::Row(padding,
        {icon, engine::Column(3, {amount, name}), engine::Space({10, 0}),
            engine::Column(3, {spent, spentTitle}, engine::Across::Middle), engine::Spring(), warnings, resetButton})
        .PlaceIn(inner);
}

void BlessingsDialogFavorBox::SetConvertString(std::string_view text)
{
    convertText->SetTextWithHighlightFormating(text, UIConstants::RarityColors::Rare, std::string(convertText->Font()));
    // Only valid once the text is set, since its height decides the position: 40 in a box of 83
    // gives 21.
    convertText->SetPosition({convertTextLeft, std::floor((size.y - convertText->TextHeight()) / 2)});
}

void BlessingsDialogFavorBox::ToggleClicked()
{
    WarningsToggled(warnings->Selected());
}

}
