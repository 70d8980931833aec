/*
 * Lays out a row with two square pictures on the left, a role and a hero, and three lines of text
 * beside them. ShowPictures fills the squares or marks them as empty, and Layout derives their
 * size from the row's height. Derived classes write the texts themselves and then call PlaceLines,
 * which relies on the size from the last Layout.
 */
#include "game/dialogs/trials/trials_seat_row.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/trials/trials_look.h"

namespace game
{

namespace
{

constexpr float edge = 6, slotEdge = 4;

}

TrialsSeatRow::TrialsSeatRow()
    : frame(engine::AddPanel(*this, "Trials_Row")),
      title(engine::AddLabel(*this, "", "Zhavarr12")),
      second(engine::AddLabel(*this, "", "Verdana10", {.color = TrialsLook::Pale})),
      third(engine::AddLabel(*this, "", "Verdana10", {.color = TrialsLook::Honey})),
      rolePicture(AddPicture()),
      heroPicture(AddPicture())
{
}

TrialsSeatRow::Picture TrialsSeatRow::AddPicture()
{
    // The ground is added first, so the icon is drawn over it.
    const Ref<engine::Drawable> ground = engine::AddPanel(*this, "Trials_Slot");
    const Ref<engine::UniformScaledGraphic> icon = engine::AddIcon(*this, "", {});
    // The icon takes no part in mouse handling, so a press on it is left to the rest of the row.
    icon->SetMouseEnabled(false);
    icon->SetMouseChildren(false);
    return {ground, icon};
}

void TrialsSeatRow::SetLook(Look look)
{
    // The value of Look is the frame number, so the order of the enum has to match the frames of
    // the panel's graphic.
    frame->gotoAndStop(std::int32_t(look));
}

void TrialsSeatRow::ShowPictures(const TrialsRoleDef* role, const HeroDef* hero)
{
    Show(rolePicture, role ? role->GraphicID : 0, "");
    // A missing hero becomes 0, which Show treats as an empty place with the substitute picture.
    Show(heroPicture, hero ? hero->PortraitGraphic : 0, "Trials_Nobody");
}

void TrialsSeatRow::Show(const Picture& picture, std::int32_t graphicID, std::string_view empty)
{
    // IDs of 0 or less count as empty: the ground shows its first frame and the icon fades to 0.3.
    const bool isFilled = graphicID > 0;
    picture.ground->gotoAndStop(isFilled ? 1 : 0);
    picture.icon->SetAlpha(isFilled ? 1 : 0.3f);
    if (isFilled)
        picture.icon->SetGraphicByID(graphicID);
    else
        picture.icon->SetGraphicByName(empty);
}

void TrialsSeatRow::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    // The pictures fill the height between the edges. In a row 60 high they are 48 wide and stand
    // at 6 and 60, with icons of 40 inside.
    const float side = size.y - 2 * edge;
    float x = edge;
    for (const Picture* const picture : {&rolePicture, &heroPicture}) {
        picture->ground->SetPosition({x, edge});
        picture->ground->SetWidth(side);
        picture->ground->SetHeight(side);
        picture->icon->SetSize(side - 2 * slotEdge, side - 2 * slotEdge, 2);
        picture->icon->SetPosition({x + slotEdge, edge + slotEdge});
        x += side + edge;
    }
    PlaceLines();
}

void TrialsSeatRow::PlaceLines()
{
    const engine::Arrangement lines = engine::Column(0, {title, second, third});
    // The left edge is where the loop in Layout ends, one edge behind the second picture: 2 * 60 -
    // 6 = 114 for a height of 60. The lines are centred by their present height, so a changed text
    // needs a new call.
    lines.PlaceAt({2 * size.y - edge, std::floor((size.y - lines.Size().y) / 2)});
}

}
