/*
 * Stacks a gate, its hero, an optional panel above him and a block of texts with a button below.
 * The constructor builds the parts that stay; Init fills in what depends on the gate, and SetText
 * the line that the dialog supplies. Both can change how much room the texts take, so both end in
 * PlaceTexts, which lays out the whole block again. A click on the button is passed on through
 * OnCloseClicked.
 */
#include "game/dialogs/timegate/time_gate_item.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/timegate/time_gate_hero_panel.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr Vector2 size = TimeGateItem::FixedSize;
// The figure's position, in the middle of the width and 12 above the text block, which starts at
// 238.
constexpr Vector2 feet{size.x / 2, 226};
constexpr float heroPanelWidth = 270, heroScale = 0.9f, iconSize = 24, nameGap = 8;
constexpr Rect texts{0, 238, size.x, size.y - 238};

}

TimeGateItem::TimeGateItem()
    : gate(engine::AddGraphic(*this, "TimeGate_Gate")),
      figure(engine::AddGraphic(*this, "", feet)),
      heroPanel(New<TimeGateHeroPanel>())
{
    gate->Events().AddMouseRollOver(Bind<&TimeGateItem::Dim>(this));
    gate->Events().AddMouseRollOut(Bind<&TimeGateItem::Undim>(this));
    // The figure stands in front of the gate. If it took the mouse, the gate would get a roll-out
    // and lose its dimming while the pointer is over the hero.
    figure->SetMouseEnabled(false);
    figure->SetScale(heroScale);
    figure->UseRealTime = true;
    addChild(heroPanel);
    heroPanel->Layout(heroPanelWidth);
    heroPanel->SetPosition({(size.x - heroPanelWidth) / 2, 6});
    engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorder" : "FancyInnerContainerBox", texts);
    eventIcon = engine::AddIcon(*this, "", {iconSize, iconSize});
    // Leaves room for the icon and three gaps, one between icon and name and one at either side:
    // 310 - 24 - 3 * 8 = 262.
    name = engine::AddLabel(*this, "", "Zhavarr18", {.width = texts.width - iconSize - 3 * nameGap, .outlined = true});
    text = engine::AddLabel(*this, "", "Zhavarr14", {.width = texts.width, .align = "center"});
    closeButton = engine::AddButton(*this, "Button_SimpleRed",
        engine::IsConsole() ? game::Text("close_gate"_sym, "Close Gate")
                            : game::Text("TIMEGATEITEM_CLOSE_GATE_TEXT"_sym, "Close Gate Early"),
        {160, 30});
    closeButton->SetHold(true);
    closeButton->OnClick = Bind<&TimeGateItem::CloseClicked>(this);
    holdText = engine::AddLabel(*this, game::Text("TIMEGATEITEM_CLICK_AND_TEXT"_sym, "Click and hold"), "Verdana10");
    // The hint speaks of clicking, so it is hidden where a gamepad button works the close button.
    if (engine::IsConsole()) {
        holdText->SetVisible(false);
        closeButton->SetConsoleButton(engine::GamepadButton::A, 0, true);
    }
}

void TimeGateItem::Init(const TimeGateData& shown)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // If the definition isn't found, the figure keeps the graphic it had.
    if (HeroDef* const def = definitions.GetHeroDefByID(shown.ValdrunID)) {
        const HeroDef& hero = def->GetQueryHeroDef(DefQueryType::Base);
        figure->LoadFromGraphicID(hero.Graphic);
        figure->SetSequence(hero.AnimationFrames.Idle());
        figure->gotoAndPlay(0);
    }
    eventIcon->SetGraphicByID(shown.EventTitleGraphicID);
    const AdventureDef* const adventure = shown.GetAdventureDef();
    // The adventure's name comes first; the hero's own name stands in when the gate has no
    // adventure.
    engine::ChangeText(*name, adventure ? adventure->Name : shown.ValdrunName());
    name->FitTextOnLines(1, engine::Utils::GetFontList("Zhavarr18"));
    const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(shown.ValdrunID);
    // The panel can only be visible if `hero` isn't null, so the check of Visible below also
    // guards the dereference.
    heroPanel->SetVisible(hero && GameSettings::Instance().QOLUpdate);
    if (heroPanel->Visible())
        heroPanel->Init(*hero);
    PlaceTexts();
}

void TimeGateItem::SetText(std::string_view shown)
{
    text->SetTextWithHighlightFormating(shown, Color::FromHex(0xffeb04), "Zhavarr14", "center");
    // Has to follow the new text, since the fit depends on it, and to precede PlaceTexts, which
    // needs the final size.
    text->FitTextOnLines(2, engine::Utils::GetFontList("Zhavarr14"));
    PlaceTexts();
}

void TimeGateItem::PlaceTexts()
{
    const float gap = engine::IsConsole() ? 6 : 2; // the ring around the selected button needs room
    engine::Column(gap, {engine::Row(nameGap, {eventIcon, name}), text, closeButton, holdText}, engine::Across::Middle)
        .PlaceInMiddleOf(texts);
}

}
