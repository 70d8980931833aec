/*
 * Shows what a formation ability does to one hero: two portraits on the left, and name, giver and
 * description on the right. Init fills in the texts and pictures, and FadeIn makes the popup
 * visible and subscribes it to changes of the description. Each change runs ShowDescription, which
 * lays everything out again because the new text may need another height. FadeOut ends the
 * subscription and calls back when the fade is over, so the owner can remove the popup then.
 */
#include "game/hud/notices/hero_formation_ability_popup.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_text.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Rect textNine{0.475f, 0.25f, 0.525f, 0.35f};
constexpr float padding = 6, fadeTime = 0.5f;

// Keeps the order of the lines and puts a break only between two that are kept, so "a\n\nb"
// becomes "a\nb" and a text of empty lines becomes empty.
std::string WithoutEmptyLines(std::string_view text)
{
    std::string shown;
    for (const std::string_view line : engine::Utils::GetLines(text))
        if (!line.empty())
            shown += base::Concat(shown.empty() ? "" : "\n", line);
    return shown;
}

}

HeroFormationAbilityPopup::HeroFormationAbilityPopup()
    : ownerBackground(engine::AddPanel(*this, "FormationAbilityLeftTop")),
      targetBackground(engine::AddPanel(*this, "FormationAbilityLeftBottom")),
      textBackground(engine::AddPanel(*this, "FormationAbilityRight")),
      ownerIcon(engine::AddIcon(*this, "", {50, 50})),
      targetIcon(engine::AddIcon(*this, "", {50, 50})),
      name(engine::AddLabel(*this, "", "Zhavarr18", {.align = "center", .color = Color::White})),
      from(engine::AddLabel(*this, "", "Zhavarr14", {.align = "center", .color = {0.847f, 0.847f, 0.847f, 1}})),
      description(engine::AddLabel(*this, "", "Zhavarr14", {.align = "center", .color = {1, 0.80784315f, 0, 1}})),
      leftGarnish(engine::AddGraphic(*this, "BorderFlair_2")),
      rightGarnish(engine::AddGraphic(*this, "BorderFlair_2"))
{
    textBackground->SetNineRect(textNine);
    rightGarnish->SetScaleX(-1);
    SetMouseEnabled(false);
    SetMouseChildren(false);
    SetAlpha(0);
}

void HeroFormationAbilityPopup::Init(Effect& shown, Hero& on)
{
    // The popup can be given another effect while it still listens to the last one, whose changes
    // must no longer reach it. The new effect is not listened to before FadeIn.
    if (effect)
        effect->OnDescriptionUpdated.Remove(Bind<&HeroFormationAbilityPopup::ShowDescription>(this));
    effect = &shown;
    target = &on;
    const Hero* const owner = shown.Owner();
    ownerIcon->Clear(); // not every ability has a picture
    // An effect without an owner shows its own graphic in place of a portrait.
    ownerIcon->SetGraphicByID(owner ? owner->Def().PortraitGraphic : shown.Def().GraphicId);
    targetIcon->SetGraphicByID(on.Def().PortraitGraphic);
    engine::ChangeText(*name, shown.GetNameForTargetHero(on));
    const SimpleEffectSource* const source = shown.Source() ? shown.Source()->AsSimpleEffectSource() : nullptr;
    // The name of a simple source goes before that of the owner. If the name is empty, the whole
    // line is left blank, without a lone "From".
    const std::string giver = source ? source->Name() : shown.OwnerName();
    engine::ChangeText(*from,
        giver.empty() ? "" : base::Concat(game::Text("HEROFORMATIONABILITYPOPUP_FROM_TEXT"_sym, "From"), ' ', giver));
    ShowDescription();
}

void HeroFormationAbilityPopup::ShowDescription()
{
    // Both are weak references, so either may have ended since Init.
    if (!effect || !target)
        return;
    engine::ChangeText(*description, WithoutEmptyLines(effect->GetActiveDescriptionForHero(*target, true)));
    Layout();
}

void HeroFormationAbilityPopup::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    // The two icons share the height. At 110 each is 50 and left is 54: the upper panel takes 0 to
    // 54, the lower one 54 to 110, and with a width of 380 the texts get 326.
    const auto icon = float((height - 10) / 2);
    const float left = icon + 4, textWidth = size.x - left;
    const auto place = [](engine::Drawable& panel, const Rect& area) {
        panel.SetPosition(area.Position());
        panel.SetWidth(area.width);
        panel.SetHeight(area.height);
    };
    place(*ownerBackground, {0, 0, left, left});
    place(*targetBackground, {0, left, left, icon + 6});
    place(*textBackground, {left, 0, textWidth, size.y});
    for (engine::UniformScaledGraphic* const portrait : {ownerIcon.Get(), targetIcon.Get()})
        portrait->SetSize(icon, icon, 4);
    ownerIcon->SetPosition({4, 2});
    targetIcon->SetPosition({4, left});

    // The order matters from here on: a label needs its width before its TextHeight can be read,
    // and each position depends on the height of the text above.
    name->SetTextAreaWidth(textWidth);
    name->SetPosition({left, padding});
    from->SetTextAreaWidth(textWidth);
    from->SetPosition({left, padding + name->TextHeight()});
    // What is left below the two headings. If they end at 45 of 110, room is 110 - 45 - 6 = 59,
    // and a description 39 high is centred there at 55.
    const float top = std::floor(from->Y() + from->TextHeight()), room = size.y - top - padding;
    description->SetTextAreaWidth(textWidth - 2 * padding);
    description->SetText(
        std::string(description->Text()), {}, room, engine::Utils::GetFontList("Zhavarr14"), "center", 0.9f);
    description->SetPosition({left + padding, top + (room - description->TextHeight()) / 2});

    leftGarnish->SetPosition({-9, size.y - 33});
    rightGarnish->SetPosition({size.x + 7, size.y - 33});
}

// --- While it is shown it follows the ability

void HeroFormationAbilityPopup::FadeIn()
{
    if (effect) {
        // Removing first keeps it at one subscription when FadeIn is called twice.
        effect->OnDescriptionUpdated.Remove(Bind<&HeroFormationAbilityPopup::ShowDescription>(this));
        effect->OnDescriptionUpdated.Add(Bind<&HeroFormationAbilityPopup::ShowDescription>(this));
    }
    FadeTo(1, {});
}

void HeroFormationAbilityPopup::FadeOut(Callback<void()> done)
{
    if (effect)
        effect->OnDescriptionUpdated.Remove(Bind<&HeroFormationAbilityPopup::ShowDescription>(this));
    FadeTo(0, std::move(done));
}

void HeroFormationAbilityPopup::FadeTo(float alpha, Callback<void()> done)
{
    fade.Init(Bind<&engine::Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, Alpha(), alpha, fadeTime);
    // Replaces the callback of the fade before, so a FadeIn during a FadeOut also drops what that
    // one was to call at its end.
    fade.OnFinish = std::move(done);
}

}
