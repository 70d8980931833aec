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
constexpr float textWidth = SpecializationOption::FixedSize.x - 2 * padding;
constexpr float iconSize = 64, iconInset = 4;
constexpr Vector2 buttonSize{120, 40};
constexpr float fadeTime = 0.1f;

bool HasNumbers(const Ref<EffectDef>& effect)
{
    return effect->Properties.Has("spec_option_post_apply_info"_sym);
}

}

SpecializationOption::SpecializationOption()
    : background(engine::AddPanel(*this, "FancyInnerContainerBox")),
      selection(engine::AddPanel(*this, "UI_BorderGreenSelect")),
      title(engine::AddLabel(*this, "", "Zhavarr20",
          {.width = textWidth, .align = "center", .outlined = true, .color = Color::FromHex(0xFFD34A)})),
      description(engine::AddLabel(*this, "", "Verdana12", {.width = textWidth, .align = "center"})),
      iconBox(engine::AddPanel(*this, "ContainerBox2", {0, 0, iconSize + 2 * iconInset, iconSize + 2 * iconInset})),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      effects(engine::AddLabel(
          *this, "", "Verdana12", {.width = textWidth, .align = "center", .color = Color::FromHex(0xFFEB04)})),
      numbers(engine::AddLabel(*this, "", "Verdana10", {.width = textWidth, .align = "center"})),
      button(engine::AddButton(*this, "Button_SimpleGreen", game::Text("SELECT_TEXT"_sym, "Select"), buttonSize))
{
    selection->SetMouseEnabled(false);
    selection->SetAlpha(0);
    button->OnClick = Bind<&SpecializationOption::Select>(this);
}

void SpecializationOption::Init(
    UpgradeDef& to, Callback<void(UpgradeDef&)> onSelected, OstvarsGameController* controller)
{
    upgrade = &to;
    callback = std::move(onSelected);
    button->SetVisible(callback && !engine::IsConsole()); // on consoles a press on the card chooses it
    height = FixedSize.y - (callback ? 0 : buttonSize.y - padding);
    title->SetText(upgrade->SpecializationName(), "Zhavarr20", "center", 0.9f);
    if (title->NumTextLines() > 2)
        title->SetText(upgrade->SpecializationName(), "Zhavarr18", "center", 0.9f);
    engine::ChangeText(*description, upgrade->SpecializationDescription());
    engine::ChangeText(*effects, upgrade->GetBaseDescription(controller));
    icon->SetGraphicByID(upgrade->SpecializationGraphic());
    engine::ChangeText(*numbers, "");
    if (controller && std::ranges::any_of(upgrade->EffectDefs, HasNumbers))
        ShowPreview(*controller);
    numbers->SetVisible(!numbers->Text().empty());

    background->SetWidth(FixedSize.x);
    background->SetHeight(height);
    float bottom = height - padding;
    if (button->Visible()) {
        bottom -= buttonSize.y;
        button->SetPosition({(FixedSize.x - buttonSize.x) / 2, bottom});
    }
    const float boxHeight = iconSize + 2 * iconInset;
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
    const float iconTop = std::clamp(std::round((height - boxHeight) / 2), highest, std::max(highest, lowest));
    above.PlaceIn({padding, padding, textWidth, iconTop - padding});
    iconBox->SetPosition({(FixedSize.x - boxHeight) / 2, iconTop});
    below.PlaceIn({padding, iconTop + boxHeight, textWidth, bottom - iconTop - boxHeight});
    icon->SetPosition(iconBox->Position() + Vector2{iconInset, iconInset});
    selection->SetPosition({-iconInset, -iconInset});
    selection->SetWidth(FixedSize.x + 2 * iconInset);
    selection->SetHeight(height + 2 * iconInset);
}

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
    if (HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(chosen->HeroID))
        UserData::Instance().EventDispatcher().FireHeroSpecChanged(*chosen, *hero);
}

bool SpecializationOption::OnGamepadSelectionChanged(bool selected)
{
    const float from = selection->Alpha(), to = selected ? 1 : 0;
    fade.Init(Bind<&engine::Drawable::SetAlpha>(selection.Get()), engine::SimpleTween::EaseLinear, from, to,
        std::abs(to - from) * fadeTime);
    return true;
}

bool SpecializationOption::OnGamepadButton(engine::GamepadButton pressed, engine::GamepadButtonMode mode)
{
    if (pressed != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || !callback)
        return false;
    Select();
    return true;
}

}
