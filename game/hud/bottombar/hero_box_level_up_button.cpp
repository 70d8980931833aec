/*
 * Shows what the next purchase of levels costs and whether it can be made, for a hero or, when
 * none is set, for the campaign's click level. Init chooses the target; ShowLevels then builds a
 * state from levels, gold and rules, and touches the widgets only if it differs from the one shown
 * last. That stored state also feeds the text layout, so a resize can place everything again
 * without new prices. For a hero, a change between enabled and disabled is passed on to the
 * tutorial as a flag.
 */
#include "game/hud/bottombar/hero_box_level_up_button.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/bottombar/unbaked.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

HeroBoxLevelUpButton::HeroBoxLevelUpButton(OstvarsGameController* controller)
    : controller(controller),
      button(engine::AddButton(*this, "Button_SimpleGreenLevelUp", "", {154, 48})),
      icon(engine::AddGraphic(*button, "Icon_GoldButton")),
      costText(engine::AddLabel(*button, "", costFont, {.outlined = true, .color = Color::White})),
      amountText(engine::AddLabel(*button, "", amountFont, {.outlined = true, .color = Color::White}))
{
    button->RepeatOnHold = true;
    button->OnClick = Bind<&HeroBoxLevelUpButton::Clicked>(this);
    // The icon lies on the button and must not take clicks away from it.
    icon->SetMouseEnabled(false);
    amountText->SetVisible(false);
}

void HeroBoxLevelUpButton::Init(ActiveCampaignData& to, Hero* of)
{
    campaign = &to;
    hero = of;
}

std::int32_t HeroBoxLevelUpButton::GetMaxAmountOfLevels(
    GameRules& rules, std::int32_t amount, Quad gold, Callback<Quad(std::int32_t levels, GameRules&)> costOf)
{
    // The full amount is tried first, which settles the common case with one price. Zero or a
    // negative amount gives 0 without asking for a price.
    if (amount <= 0 || costOf(amount, rules) <= gold)
        return std::max(amount, 0);
    std::int32_t affordable = 0, tooMany = amount;
    // Halves the range while keeping two facts: affordable can be paid (0 always counts as such)
    // and tooMany cannot. This needs a cost that never falls as levels rise. With an amount of 10
    // and gold for 6, it tries 5, 7 and 6, then stops at 6 and 7.
    while (tooMany - affordable > 1) {
        const std::int32_t middle = affordable + (tooMany - affordable) / 2;
        (costOf(middle, rules) > gold ? tooMany : affordable) = middle;
    }
    return affordable;
}

// --- State

bool HeroBoxLevelUpButton::CanBuy(const Hero& of, std::int32_t levels, Quad cost, Quad gold) const
{
    const UserInstanceHeroHandler& heroes = controller->GameInstance().HeroHandler();
    // Zero levels are refused whatever the gold, so a player who can afford nothing sees a
    // disabled button.
    return levels > 0 && gold >= cost && heroes.AvailableOrInInstance(of)
        && !controller->GetUserData().TrialsHandler().IsAssaultHero(of) && heroes.CanPurchaseHero(of.Def().ID, true);
}

void HeroBoxLevelUpButton::ShowLevels(std::int32_t levels, Quad gold)
{
    const GameRules* const rules = controller->CurrentRules();
    if (!campaign || !rules)
        return;
    State state{.levels = levels, .inFormation = inFormation, .fullLevel = fullLevel};
    Quad cost;
    if (hero) {
        cost = hero->FutureLevelCost(levels, *rules);
        // Decided with the price of the requested levels, before the price on display may be
        // replaced below.
        state.enabled = CanBuy(*hero, levels, cost, gold);
        // With 0 levels affordable the button still shows what a single level costs, so the player
        // knows what to save for.
        if (levels <= 1)
            cost = hero->LevelCost(*rules);
    } else {
        // Here 0 levels are priced as one, and gold alone decides.
        cost = campaign->FutureClickLevelCost(std::max(1, levels));
        state.enabled = gold >= cost;
    }
    state.cost = engine::Utils::FormatBigNumber(cost, true);
    // Nothing visible would change, so the layout work is skipped. Before the first call no state
    // is stored, so that call always goes through.
    if (shown == state)
        return;

    const Unbaked changing(*this);
    shown = state;
    button->SetEnabled(state.enabled);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{icon, costText, amountText})
        part->SetGreyscale(!state.enabled);
    const std::string_view background = inFormation ? "Button_SimpleGreenLevelUp" : "Button_SimpleBlueLevelUp";
    if (button->BackgroundGraphicName() != background)
        button->SetBackgroundGraphic(background);
    if (fullLevel)
        button->HideDelight();
    else
        button->ShowDelight();
    LayoutText();
    // Comes after SetEnabled, because it reads the state from the button itself.
    if (hero)
        TellTutorial();
}

void HeroBoxLevelUpButton::TellTutorial()
{
    // The exchange returns the old value while storing the new one, so the tutorial hears only of
    // changes.
    if (std::exchange(toldTutorial, button->Enabled()) == button->Enabled())
        return;
    TutorialEvents& tutorial = controller->GetTutorialEvents();
    if (toldTutorial)
        tutorial.AddTutorialFlag("level_up_available"_sym);
    else
        tutorial.RemoveTutorialFlag("level_up_available"_sym);
}

// --- Layout

void HeroBoxLevelUpButton::ChooseFonts()
{
    struct Fonts {
        float above;
        std::string_view cost, amount;
    };
    static constexpr std::array choices{Fonts{0.9f, "Zhavarr20", "Zhavarr16"}, Fonts{0.8f, "Zhavarr18", "Zhavarr14"},
        Fonts{0.7f, "Zhavarr16", "Zhavarr10"}, Fonts{0.6f, "Zhavarr14", "Zhavarr10"}};
    float size = scale;
    // Narrow boxes have less room for the same height, so they choose as if they were smaller, and
    // more so on low screens.
    if (GameSettings::Instance().NarrowHeroBoxes)
        size -= engine::EngineSettings::Instance().ScreenHeight <= 899 ? 0.4f : 0.2f;
    // The choices run from large to small and the first one below the size wins. Scale 0.95 in a
    // narrow box on a screen 1080 high counts as 0.75 and gets Zhavarr16 and Zhavarr10; at 0.6 or
    // less both fonts are Zhavarr10.
    const auto* const fonts = std::ranges::find_if(choices, [=](const Fonts& one) { return size > one.above; });
    costFont = fonts == choices.end() ? "Zhavarr10" : fonts->cost;
    amountFont = fonts == choices.end() ? "Zhavarr10" : fonts->amount;
}

void HeroBoxLevelUpButton::Layout(std::int32_t width, std::int32_t height, float toScale)
{
    scale = toScale;
    ChooseFonts();
    icon->SetScale(1.1f * scale);
    button->SetDimensions(width, height);
    // Comes last, since it measures texts in the chosen fonts against the button's new size.
    LayoutText();
}

// Icon and cost stand side by side in the middle, the number of levels above the cost.
void HeroBoxLevelUpButton::LayoutText()
{
    // Until ShowLevels has run there is no cost to place.
    if (!shown)
        return;
    const bool several = shown->levels > 1;
    amountText->SetVisible(several);
    // With two rows the cost takes the smaller font as well, so that both fit on the face.
    costText->SetText(shown->cost, several ? amountFont : costFont);

    const float width = button->Background().Width(), iconWidth = icon->Width();
    const auto faceHeight = float(button->FaceHeight());
    // The icon is positioned by its centre. On a button 130 wide, an icon of 25 and a cost of 40
    // make 70 with the gap, leaving 30 on each side: the icon's centre is at 42.5 and the text
    // starts at 60.
    icon->SetPosition({(width - (iconWidth + 5 + costText->TextWidth())) / 2 + iconWidth / 2, faceHeight / 2});
    const float x = icon->X() + iconWidth / 2 + 5;
    if (!several) {
        costText->SetPosition({x, icon->Y() - costText->TextHeight() / 2});
        return;
    }
    amountText->SetText(base::Concat("(", shown->levels, ")"), amountFont);
    // Three pixels less than the text's height bring the two rows closer together. With a face of
    // 40, an amount 15 high and a cost 16 high, the rows start at 6 and 18.
    const float amountHeight = amountText->TextHeight() - 3;
    const float y = (faceHeight - (amountHeight + costText->TextHeight())) / 2;
    amountText->SetPosition({x + (costText->TextWidth() - amountText->TextWidth()) / 2, y});
    costText->SetPosition({x, y + amountHeight});
}

}
