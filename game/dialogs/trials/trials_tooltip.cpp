/*
 * Builds a tooltip of one row for each active hero or potion effect of a party. Init throws the
 * old rows away, looks up the effects by the party's instance id, adds rows through AddHeroes and
 * AddBuffs and lays them out at the end. AddRow also writes down each row as plain data in lines,
 * from which AddConsoleBoxes makes its boxes. Both are a picture of the moment of Init, and later
 * changes of the effects need another call.
 */
#include "game/dialogs/trials/trials_tooltip.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "engine/ui/ui_colors.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/game_text.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/user/features/user_trials_handler.h"

#include <ranges>

namespace game
{

namespace
{

constexpr float rowWidth = 270;
constexpr float padding = 6;
constexpr float iconSize = 48;
constexpr float columnGap = 10;
constexpr float rowGap = 5;
constexpr Color descriptionColor{1, 0.92156863f, 0.015686275f, 1};

// A row's first child is its background, which is as high as the row.
float HeightOf(const engine::Drawable& row)
{
    // AddRow has to add the background before the icon and the texts, or this measures something
    // else.
    return row.getChildAt(0)->Height();
}

float PlaceColumn(std::span<const Ref<engine::Drawable>> rows, float x, float y)
{
    for (const Ref<engine::Drawable>& row : rows) {
        row->SetPosition({x, y});
        y += HeightOf(*row) + rowGap;
    }
    // Returns the lower end without the gap after the last row. An empty column gives 0, so it
    // doesn't count in the maximum that Layout takes.
    return rows.empty() ? 0 : y - rowGap;
}

}

TrialsTooltip::TrialsTooltip()
    : title(engine::AddLabel(*this, game::Text("trials"_sym, "Trials"), "Zhavarr16",
          {.width = rowWidth, .align = "center", .color = Color::White}))
{
    Layout();
}

void TrialsTooltip::Init(const UserTrialsHandler& handler, QuellaneGameInstance& party)
{
    // Rows must leave the display tree as well as the vectors, or the old ones would stay visible
    // under the new.
    for (Rows* const rows : {&heroes, &buffs}) {
        for (const Ref<Drawable>& row : *rows)
            removeChild(row);
        rows->clear();
    }
    lines.clear();
    // A party without an entry gets no rows, and only the title remains.
    if (const auto* const effects = handler.HeroEffects.Find(party.GameInstanceId()))
        AddHeroes(*effects);
    if (const auto* const effects = handler.BuffEffects.Find(party.GameInstanceId()))
        AddBuffs(*effects, party);
    Layout();
}

void TrialsTooltip::AddHeroes(const Dictionary<std::int32_t, Ref<Effect>>& effects)
{
    for (const auto& [id, effect] : effects)
        if (const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id);
            hero && effect->EffectActive())
            AddRow(heroes, hero->PortraitGraphic, hero->Name(), effect->GetDescription());
}

void TrialsTooltip::AddBuffs(const Dictionary<std::int32_t, Ref<Effect>>& effects, QuellaneGameInstance& party)
{
    for (const auto& [id, effect] : effects) {
        BuffDef* const buff = OstvarsGameDataSet::Instance().GetBuffDefByID(id);
        if (!buff || !effect->EffectActive())
            continue;
        // Each of the potions counts for itself.
        const EffectDef& def = *buff->GetEffectDef();
        // Changes a copy, since the definition is shared by all uses of this potion. The number of
        // potions comes from the running effect.
        Json data = def.DescriptionData;
        data.Set("amount"_sym,
            EffectKeyCollection::MultAmount(SafeRead::Quad(data, "amount"_sym), effect->Count()).ToString());
        AddRow(buffs, buff->Graphic, buff->Name,
            def.GetEffectDescription(party.Controller(), buff, {.overrideData = &data}));
    }
}

void TrialsTooltip::AddRow(Rows& rows, std::int32_t graphicID, std::string_view name, std::string_view description)
{
    const auto row = New<Drawable>();
    const Ref<Drawable> background = engine::AddPanel(*row, "circle_16");
    background->SetNineRect(CenterNineRect);
    background->SetTint(engine::UIConstants::DarkGrey);
    const Ref<engine::UniformScaledGraphic> icon = engine::AddIcon(*row, {}, {iconSize, iconSize}, {padding, padding});
    icon->SetGraphicByID(graphicID);
    // The text starts at 6 + 48 + 6 = 60, which leaves a description 270 - 6 - 60 = 204 to wrap
    // in.
    const float textX = padding + iconSize + padding;
    const Ref<Drawable> heading
        = engine::AddLabel(*row, name, "Verdana12", {.at = {textX, padding}, .color = Color::White});
    const float textY = padding + heading->TextHeight();
    const Ref<Drawable> text = engine::AddLabel(*row, description, "Verdana10",
        {.at = {textX, textY}, .width = rowWidth - padding - textX, .color = descriptionColor});
    background->SetWidth(rowWidth);
    // Can only be set once the description has wrapped. With a heading 15 high the text starts at
    // 21; if it is 50 high it ends at 71 and the row gets 77. A short text gives 60, from the icon
    // and its padding.
    background->SetHeight(std::max(padding + iconSize, textY + text->TextHeight()) + padding);
    addChild(row);
    rows.push_back(row);
    // Keeps its own strings, because the views may end with the call.
    lines.push_back({graphicID, std::string(name), std::string(description)});
}

void TrialsTooltip::AddConsoleBoxes(ActiveBuffsBar2& bar, base::Object& owner) const
{
    for (const Line& line : std::views::reverse(lines)) { // the bar lists the newest first
        ActiveBuffBoxInfo info;
        info.Name = line.Name;
        info.GraphicID = line.GraphicID;
        info.EffectDescription = line.Description;
        info.HideInTopBuffsBar = true;
        // Filled before the bar places it.
        const auto fill = [info](ActiveBuffBox& box) { box.Init(info); };
        // The callback holds a copy of info, so it doesn't depend on the loop variable. The owner
        // is passed along with each box.
        bar.AddBuffBox({BuffBoxType::Trials, "effect"_sym}, Bind(&bar, fill), &owner);
    }
}

void TrialsTooltip::Layout()
{
    const float top = title->TextHeight() + columnGap;
    // Two columns are needed only if both kinds have rows: buffs then start at 280 and the width
    // is 550. Otherwise both start at 0 and the width is 270.
    const float buffX = heroes.empty() || buffs.empty() ? 0 : rowWidth + columnGap;
    const float heroesEnd = PlaceColumn(heroes, 0, top);
    const float buffsEnd = PlaceColumn(buffs, buffX, top);
    // The title's height is in the maximum for the case of no rows, where both ends are 0.
    size = {buffX + rowWidth, std::max({title->TextHeight(), heroesEnd, buffsEnd})};
    title->SetTextAreaWidth(size.x);
}

}
