/*
 * Describes a group of effects in one box: an arrow for buff or debuff, a title, the giver if
 * there is one to name, a line and the joined texts. Init copies the group, writes the parts and
 * then lays them out, since the places depend on the measured text. With a callback it also
 * listens for new values; Update then rewrites the description and reports when the number of
 * lines has changed. A second class draws the headings for the two categories.
 */
#include "game/dialogs/hero/formation_description.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float left = 7, iconWidth = 18, giverIndent = 15, gap = 5;
constexpr float lineShare = 0.8f;
const Color gilt = Color::FromHex(0xffdf7e);
// Both have the same green and differ only in opacity, so the bands of a header fade without
// changing colour.
constexpr Color band{0, 0.8f, 0, 0.15f}, clearBand{0, 0.8f, 0, 0};

}

FormationDescription::FormationDescription()
    : buffIcon(engine::AddIcon(*this, "", {iconWidth, iconWidth})),
      line(engine::AddPanel(*this, "LineFade")),
      title(engine::AddLabel(*this, "", "Zhavarr16", {.color = gilt})),
      giver(engine::AddLabel(*this, "", "Zhavarr12", {.color = gilt})),
      description(engine::AddLabel(*this, "", "Verdana12"))
{
    line->SetNineRect({0.49f, 0.49f, 0.5f, 0.5f});
}

void FormationDescription::Init(const EffectGroup& shown, CategoryType as, OstvarsGameController& controller, Hero& to,
    std::int32_t width, Callback<void()> onHeightChanged)
{
    // Ends the subscriptions to the effects shown before, so a box can be filled again.
    Clear();
    effects = shown;
    // The group holds weak references. Those already gone are removed here, because the code below
    // uses each effect without a check.
    std::erase(effects, nullptr);
    category = as;
    hero = &to;
    heightChanged = std::move(onHeightChanged);
    // Without a callback the box is written once and does not follow later changes. Update relies
    // on this, as it calls heightChanged without testing it.
    if (heightChanged) {
        for (const Weak<Effect>& effect : effects)
            listen(effect->OnDescriptionUpdated, Bind<&FormationDescription::Update>(this));
        listen(controller.ActiveCampaign().EventDispatcher().DisplayValuesUpdated,
            Bind<&FormationDescription::Update>(this));
    }
    // The title takes the first effect in the order of the group as given, so it is written before
    // the sort by DescForcedOrder. Arrow and description use the sorted order.
    ShowTitle();
    std::ranges::stable_sort(effects, {}, [](const Weak<Effect>& effect) { return effect->Def().DescForcedOrder; });
    ShowArrow();
    ShowDescription();
    Layout(width);
}

void FormationDescription::Clear()
{
    listen.Clear();
    effects.clear();
    heightChanged = nullptr;
    hero = nullptr;
}

void FormationDescription::ShowTitle()
{
    giver->SetVisible(false);
    engine::ChangeText(*title, "");
    if (effects.empty())
        return;
    const Effect& first = *effects.front();
    // Several effects of one upgrade share the upgrade's name. A single effect, or a group from
    // some other source, is named after its first effect.
    const UpgradeDef* const upgrade
        = effects.size() > 1 ? OstvarsObjects::GetThisAs<UpgradeDef>(first.Source()) : nullptr;
    engine::ChangeText(*title, upgrade ? upgrade->Name() : first.GetNameForTargetHero(*hero));
    const std::string name = first.OwnerName();
    giver->SetVisible(category == CategoryType::Incoming && !name.empty());
    if (giver->Visible())
        engine::ChangeText(
            *giver, game::Text("incoming_effect_from"_sym, "from $valdrunName", {{"$valdrunName", name}}));
}

void FormationDescription::ShowArrow()
{
    buffIcon->SetVisible(!effects.empty());
    if (effects.empty())
        return;
    const bool isDebuff = effects.front()->GetBuffOrDebuffOn(*hero) == EffectBuffType::Debuff;
    // The cast relies on the constructor, which makes buffIcon with AddIcon.
    static_cast<engine::UniformScaledGraphic&>(*buffIcon).SetGraphicByName(
        isDebuff ? "UIPhone_BuffRedArrow" : "UIPhone_BuffGreenArrow");
}

void FormationDescription::ShowDescription()
{
    std::string words;
    // Update calls this long after Init, when an effect may have gone, so each one is tested
    // again. Texts are parted by a blank line; nothing is put in front while the words are still
    // empty.
    for (const Weak<Effect>& effect : effects)
        if (effect)
            words += base::Concat(words.empty() ? "" : "\n\n",
                category == CategoryType::Outgoing ? effect->GetDescription()
                                                   : effect->GetActiveDescriptionForHero(*hero, false));
    engine::ChangeText(*description, words);
}

void FormationDescription::Layout(std::int32_t width)
{
    // Widths come first, as they decide how the texts wrap and so the heights that PlaceParts
    // reads. A width of 300 gives the line and title 240 and the description 286.
    line->SetWidth(float(width) * lineShare);
    title->SetTextAreaWidth(float(width) * lineShare);
    description->SetTextAreaWidth(float(width) - 2 * left);
    PlaceParts();
}

void FormationDescription::PlaceParts()
{
    title->SetPosition({left + iconWidth + gap, 0});
    giver->SetPosition({title->X() + giverIndent, std::ceil(title->TextHeight())});
    // A hidden giver still stands at the lower edge of the title, so its Y ends the head. With a
    // title 20 high and no giver, the head ends at 20, the icon is at 1, the line at 25 and the
    // description at 30; a text 40 high makes the box 70.
    const float headEnd = giver->Visible() ? giver->Y() + std::ceil(giver->TextHeight()) : giver->Y();
    buffIcon->SetPosition({left, std::floor((headEnd - iconWidth) / 2)});
    line->SetPosition({left, headEnd + gap});
    description->SetPosition({left, line->Y() + gap});
    boxHeight = description->Y() + std::ceil(description->TextHeight());
}

void FormationDescription::Update()
{
    const std::int32_t lines = description->NumTextLines();
    ShowDescription();
    PlaceParts();
    // The callback comes after PlaceParts, so the new box height can already be read. A changed
    // number in a text of the same length in lines does not trouble the owner.
    if (description->NumTextLines() != lines)
        heightChanged();
}

// --- Headers

FormationDescriptionHeader::FormationDescriptionHeader()
    : upperBand(engine::AddBox(*this, {}, band)),
      lowerBand(engine::AddBox(*this, {}, band)),
      text(engine::AddLabel(*this, "", "Zhavarr20", {.at = {0, 1}, .width = 1, .align = "center"}))
{
}

void FormationDescriptionHeader::Init(std::int32_t width, FormationDescription::CategoryType category)
{
    text->SetTextAreaWidth(float(width));
    engine::ChangeText(*text,
        category == FormationDescription::CategoryType::Outgoing
            ? game::Text("formation_description_outgoing_text"_sym, "Gives")
            : game::Text("formation_description_incoming_text"_sym, "Receives"));
    // Whole numbers make the two bands equal and let them meet without a gap: a text 25 high gives
    // 31 / 2 = 15 for each, and a box of 30.
    const std::int32_t half = (std::int32_t(text->TextHeight()) + 6) / 2;
    upperBand->Sprite().SetAsBox(width, half, band, clearBand);
    lowerBand->Sprite().SetAsBox(width, half, clearBand, band);
    lowerBand->SetY(float(half));
    boxHeight = float(2 * half);
}

}
