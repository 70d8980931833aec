/*
 * Draws a small panel with a piece, an arrow, the upgraded piece and the cost, and a pointer at
 * its lower edge. InitTip fills it and centres the contents, and Show adds it to a layer and
 * places it above a given point. Neither calls the other, so both are needed for a filled tip on
 * screen.
 */
#include "game/dialogs/automation/tikkor_upgrade_tip.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 size{260, 138};
constexpr float gap = 8, pointerHeight = 6;

}

TikkorUpgradeTip::TikkorUpgradeTip() : before(New<TikkorPieceGraphic>()), after(New<TikkorPieceGraphic>())
{
    // The tip and its parts ignore the mouse, so it doesn't take the pointer away from what lies
    // beneath it.
    SetMouseEnabled(false);
    SetMouseChildren(false);
    background = engine::AddPanel(*this, "BGThin", {0, 0, size.x, size.y});
    // The console text leaves out the click, as there is no mouse to do it with.
    title = engine::AddLabel(*this,
        engine::IsConsole() ? game::Text("UPGRADE_TEXT"_sym, "Upgrade")
                            : game::Text("TIKKORUPGRADETIP_CLICK_TO_TEXT"_sym, "Click to Upgrade"),
        "Zhavarr14");
    addChild(before);
    arrow = engine::AddGraphic(*this, "BlessingsDialog_Convert_Arrow");
    addChild(after);
    costText = engine::AddLabel(*this, "", "Zhavarr14", {.color = Color::FromHex(0xffeb04)});
    engine::AddGraphic(*this, "BorderFlair_4", {-7, -9});
    // The same flair mirrored, so that both upper corners match.
    engine::AddGraphic(*this, "BorderFlair_4", {size.x + 7, -9})->SetScaleX(-1);
    pointer = engine::AddGraphic(*this, "ToolTip_AboveArrow", {size.x / 2, size.y - pointerHeight});
    pointer->SetScaleY(-1);
}

void TikkorUpgradeTip::InitTip(TikkorPieceDef& piece, TikkorPieceDef& upgraded, std::int32_t cost)
{
    before->Init(&piece);
    after->Init(&upgraded);
    engine::ChangeText(
        *costText, game::Text("cost_num_component_pieces"_sym, "Cost: $num Component Pieces", {{"$num", cost}}));
    engine::Column(gap, {title, engine::Row(24, {before, arrow, after}), costText}, engine::Across::Middle)
        .PlaceInMiddleOf({0, 0, size.x, size.y});
}

void TikkorUpgradeTip::Show(engine::Drawable& layer, Vector2 tip)
{
    layer.addChild(this);
    // Centred over the point, with room for the pointer: a tip at (500, 400) puts the panel at
    // (370, 256), and its lower edge at 394 is 6 above the point. The point is used as it is, so
    // it must be in the layer's coordinates.
    SetPosition({tip.x - size.x / 2, tip.y - size.y - pointerHeight});
}

}
