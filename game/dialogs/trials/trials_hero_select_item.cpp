/*
 * Draws one hero as a card with portrait, name, item level and the effect he has in the trials,
 * and passes a click or the A button on as OnItemSelected. The constructor builds the empty parts
 * once; Init then fills them and may run again for another hero, so it has to reset whatever the
 * last one left behind. Mouse and gamepad both end in Clicked, which needs the hero that Init
 * stored.
 */
#include "game/dialogs/trials/trials_hero_select_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float edge = 6, side = TrialsHeroSelectItem::CardSize.y - 2 * edge;
// On a card of 280 by 100 the portrait is 88 square, the text starts at 104 and is 170 wide,
// ending 6 short of the right edge.
constexpr float textLeft = side + 2 * edge + 4, textWidth = TrialsHeroSelectItem::CardSize.x - textLeft - edge;
constexpr std::int32_t promptSize = 24;
enum Frame { Resting, UnderPointer }; // of the card's picture

// Descriptions want a source; equipment strengthens the effect.
class EquippedHero : public base::Object, public IEffectSource, public IEffectHasStaticBonus
{
public:
    // Only a reference into the hero is kept, so this object must not outlive him. Init makes it
    // as a local for a single description.
    explicit EquippedHero(Hero& hero) : equipment(hero.GetTrialsEffectSource()) { }
    base::Object& AsObject() override { return *this; }
    double GetAdditiveBonus() const override { return equipment.GetAdditiveBonus(); }
    double GetMultBonus() const override { return equipment.GetMultBonus(); }
    HeroTrialsEffectSource* AsHeroTrialsEffectSource() override { return &equipment; } // "$target" is all heroes

private:
    HeroTrialsEffectSource& equipment;
};

}

TrialsHeroSelectItem::TrialsHeroSelectItem()
    : frame(engine::AddPanel(*this, "Trials_Row", {0, 0, CardSize.x, CardSize.y})),
      portrait(engine::AddIcon(*this, "", {side, side}, {edge, edge})),
      name(engine::AddLabel(*this, "", "Zhavarr16", {.width = textWidth, .align = "center", .outlined = true})),
      itemLevel(
          engine::AddLabel(*this, "", "Zhavarr10", {.width = textWidth, .align = "center", .color = TrialsLook::Pale})),
      effect(engine::AddLabel(
          *this, "", "Verdana10", {.width = textWidth, .align = "center", .color = TrialsLook::Butter}))
{
    // The pointer handlers sit on the frame, so the portrait that covers part of it must let the
    // mouse through.
    portrait->SetMouseEnabled(false);
    portrait->SetMouseChildren(false);
    frame->Events().MouseEnter.Add(Bind<&TrialsHeroSelectItem::Entered>(this));
    frame->Events().MouseExit.Add(Bind<&TrialsHeroSelectItem::Left>(this));
    frame->Events().MouseClick.Add(Bind<&TrialsHeroSelectItem::Clicked>(this));
    // Elsewhere the prompt stays null, which is why it is tested before use.
    if (!engine::IsConsole())
        return;
    prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::A, "$", "Zhavarr20", promptSize));
    prompt->SetPosition({CardSize.x - edge - prompt->Width(), edge});
    prompt->SetVisible(false);
    addChild(prompt);
}

void TrialsHeroSelectItem::Init(Hero& shown)
{
    hero = &shown;
    // A card that is filled again may still show the picture for the pointer over it.
    Left();
    portrait->SetGraphicByID(shown.Def().PortraitGraphic);
    engine::ChangeText(*name, shown.Def().Name());
    // The cast drops the fraction: an average of 412.9 is shown as 412, though the dialog sorts by
    // the full value.
    engine::ChangeText(*itemLevel, base::Concat(game::Text("ilvl"_sym, "iLvl"), ": ", std::int64_t(shown.AvgILvl())));
    const EffectDef* const trials = shown.Def().TrialsEffectDef();
    EquippedHero source(shown);
    engine::ChangeText(*effect, trials ? trials->GetEffectDescription(nullptr, &source) : std::string());
    // Stacked again after each change of text, because the heights of the three labels decide
    // where the middle is.
    engine::Column(2, {name, itemLevel, effect}, engine::Across::Middle)
        .PlaceInMiddleOf({textLeft, 0, textWidth, CardSize.y});
}

void TrialsHeroSelectItem::Entered()
{
    frame->gotoAndStop(UnderPointer);
}

void TrialsHeroSelectItem::Left()
{
    frame->gotoAndStop(Resting);
}

void TrialsHeroSelectItem::Clicked()
{
    OnItemSelected(*hero);
}

bool TrialsHeroSelectItem::OnGamepadSelectionChanged(bool isSelected)
{
    if (prompt)
        prompt->SetVisible(isSelected);
    return true; // the usual ring shows it
}

bool TrialsHeroSelectItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Other buttons and modes are reported as not handled.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    return true;
}

}
