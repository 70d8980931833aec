/*
 * Draws a card with the name, description, icon and effects of one specialization, and reports
 * when it is chosen. Init fills in the upgrade's own texts, lets ShowPreview replace some of them
 * by present values, and only then arranges the card, because Place and PlaceForGamepad choose
 * fonts and positions by the measured text. The button and the gamepad's A both end in Select,
 * which calls the callback first and announces the new specialization afterwards.
 */
#include "game/dialogs/features/specialization_option.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/specialization_preview.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr float padding = 10;
constexpr float iconSize = 64, iconInset = 4;
constexpr Vector2 buttonSize{120, 40};
constexpr float fadeTime = 0.1f;

// The room for text between the paddings: 230 - 20 = 210, or 360 - 20 = 340 on consoles.
float ColumnWidth()
{
    return SpecializationOption::FixedSize().x - 2 * padding;
}

// Tells whether an effect has a text for the preview. Init asks this first, because a preview
// applies the upgrade's effects to the hero for a moment.
bool HasNumbers(const Ref<EffectDef>& effect)
{
    return effect->Properties.Has("spec_option_post_apply_info"_sym);
}

}

Vector2 SpecializationOption::FixedSize()
{
    return engine::IsConsole() ? Vector2{360, 370} : Vector2{230, 344};
}

SpecializationOption::SpecializationOption()
    : background(engine::AddPanel(*this, "FancyInnerContainerBox")),
      selection(engine::AddPanel(*this, "UI_BorderGreenSelect")),
      title(engine::AddLabel(*this, "", "Zhavarr20",
          {.width = ColumnWidth(), .align = "center", .outlined = true, .color = Color::FromHex(0xFFD34A)})),
      description(engine::AddLabel(*this, "", "Verdana12", {.width = ColumnWidth(), .align = "center"})),
      iconBox(engine::AddPanel(*this, "ContainerBox2", {0, 0, iconSize + 2 * iconInset, iconSize + 2 * iconInset})),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      effects(engine::AddLabel(
          *this, "", "Verdana12", {.width = ColumnWidth(), .align = "center", .color = Color::FromHex(0xFFEB04)})),
      numbers(engine::AddLabel(*this, "", "Verdana10", {.width = ColumnWidth(), .align = "center"})),
      button(engine::AddButton(*this, "Button_SimpleGreen", game::Text("SELECT_TEXT"_sym, "Select"), buttonSize))
{
    selection->SetMouseEnabled(false);
    // Starts transparent; OnGamepadSelectionChanged fades it in and out.
    selection->SetAlpha(0);
    button->OnClick = Bind<&SpecializationOption::Select>(this);
    // PlaceForGamepad takes both lines by index, so they must exist before the first Init.
    if (engine::IsConsole())
        for (std::int32_t i = 0; i < 2; ++i)
            lines.push_back(engine::AddGraphic(*this, "ConsoleSeperatorLine"));
}

// May be called again on the same card, so whatever depends on the upgrade or the callback is set
// anew here.
void SpecializationOption::Init(
    UpgradeDef& to, Callback<void(UpgradeDef&)> onSelected, OstvarsGameController* controller)
{
    upgrade = &to;
    callback = std::move(onSelected);
    button->SetVisible(callback && !engine::IsConsole()); // on consoles a press on the card chooses it
    // Without a callback the card loses the button's height less one padding, 40 - 10 = 30: 344
    // becomes 314, and 370 on consoles becomes 340.
    height = FixedSize().y - (callback ? 0 : buttonSize.y - padding);
    title->SetText(upgrade->SpecializationName(), "Zhavarr20", "center", 0.9f);
    // A name that takes more than two lines is set again in a smaller font, to leave room for the
    // texts below.
    if (title->NumTextLines() > 2)
        title->SetText(upgrade->SpecializationName(), "Zhavarr18", "center", 0.9f);
    engine::ChangeText(*description, upgrade->SpecializationDescription());
    engine::ChangeText(*effects, upgrade->GetBaseDescription(controller));
    icon->SetGraphicByID(upgrade->SpecializationGraphic());
    // Removes the numbers of an earlier upgrade, as ShowPreview doesn't run for every one.
    engine::ChangeText(*numbers, "");
    if (controller && std::ranges::any_of(upgrade->EffectDefs, HasNumbers))
        ShowPreview(*controller);
    // Must come before the arranging, since PlaceForGamepad reserves room for the numbers only
    // when they are visible.
    numbers->SetVisible(!numbers->Text().empty());

    background->SetWidth(Width());
    background->SetHeight(height);
    // The border stands out by 4 on each side, so it is 238 wide around a card of 230.
    selection->SetPosition({-iconInset, -iconInset});
    selection->SetWidth(Width() + 2 * iconInset);
    selection->SetHeight(height + 2 * iconInset);
    if (engine::IsConsole())
        PlaceForGamepad();
    else
        Place();
    // The icon follows its box, which has its place only after one of the two methods above has
    // run.
    icon->SetPosition(iconBox->Position() + Vector2{iconInset, iconInset});
}

void SpecializationOption::Place()
{
    // The lower limit for the texts: 344 - 10 = 334, and 294 when the button takes its 40.
    float bottom = height - padding;
    if (button->Visible()) {
        bottom -= buttonSize.y;
        button->SetPosition({(Width() - buttonSize.x) / 2, bottom});
    }
    const float boxHeight = iconSize + 2 * iconInset;
    // Tries the fonts in turn until the whole stack fits above the limit. Description and effects
    // share one font. If none fits, the last one tried stays.
    for (const std::string& font : engine::Utils::GetFontList("Verdana12", "Verdana9")) { // long texts are smaller
        for (engine::Drawable* const text : {description.Get(), effects.Get()})
            text->SetText(std::string(text->Text()), font, "center");
        if (engine::Column(0, {title, description, iconBox, effects, numbers}).Size().y <= bottom - padding)
            break;
    }
    using engine::Spring;
    const engine::Arrangement above
        = engine::Column(0, {title, Spring(), description, Spring()}, engine::Across::Middle),
        below = engine::Column(0, {Spring(), effects, Spring(), numbers, Spring()}, engine::Across::Middle);
    // In the middle, level with the icons of the cards beside this one, unless a long text needs the room.
    const float highest = padding + above.Size().y, lowest = bottom - below.Size().y - boxHeight;
    // A card of 344 with a box of 72 would have the icon at 136. If the texts above end at 110 and
    // those below need it at 102 or higher, the upper limit is raised to 110 and the icon goes
    // there: the texts above win. Without that max, the limits would cross, which std::clamp
    // doesn't allow.
    const float iconTop = std::clamp(std::round((height - boxHeight) / 2), highest, std::max(highest, lowest));
    above.PlaceIn({padding, padding, ColumnWidth(), iconTop - padding});
    iconBox->SetPosition({(Width() - boxHeight) / 2, iconTop});
    below.PlaceIn({padding, iconTop + boxHeight, ColumnWidth(), bottom - iconTop - boxHeight});
}

// Larger, with a big icon on top: the player sits far from the screen.
void SpecializationOption::PlaceForGamepad()
{
    using engine::Column, engine::Spring, engine::Utils::GetFontList;
    constexpr float top = 2 * padding;
    const engine::Arrangement head = Column(padding,
        {iconBox, Column(padding / 2, {lines[0], title, lines[1]}, engine::Across::Middle)}, engine::Across::Middle);
    // The font changes before the room is computed, because the height of the numbers is part of
    // it.
    if (numbers->Visible())
        numbers->SetText(std::string(numbers->Text()), "Verdana16", "center");
    // What is left for description and effects. With a head of 130 and no numbers it is 370 - 20 -
    // 130 - 40 = 180: the description may take up to 90, and if it uses only 40, the effects get
    // the other 140.
    const float room = height - top - head.Size().y - 4 * padding - (numbers->Visible() ? numbers->TextHeight() : 0);
    description->SetText(std::string(description->Text()), ColumnWidth(), room / 2, GetFontList("Verdana16"), "center");
    effects->SetText(std::string(effects->Text()), ColumnWidth(), room - description->TextHeight(),
        GetFontList("Zhavarr18"), "center");
    Column(padding, {head, description, Spring(), effects, Spring(), numbers}, engine::Across::Middle)
        .PlaceIn({padding, top, ColumnWidth(), height - top - padding});
}

// Overrides only what the preview supplies; the icon and description that Init has set stay
// otherwise.
void SpecializationOption::ShowPreview(OstvarsGameController& controller)
{
    const SpecializationPreview preview(controller, *upgrade);
    engine::ChangeText(*numbers, preview.Numbers);
    if (preview.GraphicID > 0)
        icon->SetGraphicByID(preview.GraphicID);
    if (preview.Description)
        engine::ChangeText(*description, *preview.Description);
}

void SpecializationOption::Select()
{
    const Ref<UpgradeDef> chosen = upgrade; // the callback may show another one here
    callback(*chosen);
    // The event needs the hero's definition, so an upgrade with an unknown hero ID reaches the
    // callback but sends no event.
    if (HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(chosen->HeroID))
        UserData::Instance().EventDispatcher().FireHeroSpecChanged(*chosen, *hero);
}

bool SpecializationOption::OnGamepadSelectionChanged(bool selected)
{
    const float from = selection->Alpha(), to = selected ? 1 : 0;
    // Starts from the present alpha and shortens the time to match, so the speed is the same when
    // the selection changes in mid-fade. From 0.4 to 1 takes 0.6 * 0.1 = 0.06 seconds.
    fade.Init(Bind<&engine::Drawable::SetAlpha>(selection.Get()), engine::SimpleTween::EaseLinear, from, to,
        std::abs(to - from) * fadeTime);
    return true;
}

bool SpecializationOption::OnGamepadButton(engine::GamepadButton pressed, engine::GamepadButtonMode mode)
{
    // False leaves the press to others. A card without a callback is only for show and takes none.
    if (pressed != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || !callback)
        return false;
    Select();
    return true;
}

}
