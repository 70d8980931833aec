/*
 * Shows one picture, animated and enlarged, in a square dialog with its name above. The public
 * Show methods pick the name, graphic, animation and largest scale for their kind and pass them to
 * the private one, which loads the picture, lays out and opens the dialog. Layout runs there and
 * again once the graphic has loaded.
 */
#include "game/dialogs/collections/detailed_item_popup.h"

#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float shareOfScreen = 0.65f; // of its height
constexpr float edge = 12, titleHeight = 48;
constexpr Vector2 closeSize{42, 42};

}

DetailedItemPopup::DetailedItemPopup(engine::Drawable* parentClip) : Dialog(parentClip), background(New<SimpleSquare>())
{
    addChild(background);
    background->SetFillColour(CollectionColors::BoxFillTeal, CollectionColors::Deep);
    picture = engine::AddGraphic(*this, "");
    picture->UseRealTime = true;
    picture->SetMouseEnabled(false);
    picture->SetMouseChildren(false);
    picture->OnGraphicLoaded.Add(Bind<&DetailedItemPopup::Layout>(this));
    title = engine::AddLabel(*this, "", "Zhavarr36", {.width = 1, .align = "center", .outlined = true});
    closeButton = engine::AddButton(*this, "UI_CloseButton", "", closeSize);
    closeButton->OnClick = Bind<&DetailedItemPopup::Close>(this);
    closeButton->SetVisible(!engine::IsConsole());
    // Consoles get a Close entry in the bottom menu in place of the button, which is hidden there.
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
}

void DetailedItemPopup::Show(HeroSkinDef& skin)
{
    // A skin borrows the walk sequence of its hero; without a hero definition it plays sequence 0.
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(skin.HeroID);
    isMirrored = false;
    Show(skin.Name, skin.XLGraphicID(), hero ? hero->AnimationFrames.Walk() : 0, 10);
}

void DetailedItemPopup::Show(MonsterDef& monster)
{
    // Set before the inner Show, because the Layout inside it already reads the flag.
    isMirrored = true;
    Show(monster.Name, monster.Graphic, monster.AnimationFrames.Idle(), 4);
}

void DetailedItemPopup::Show(FamiliarDef& familiar)
{
    isMirrored = false;
    Show(familiar.Name, familiar.XLGraphicID(), 0, 4);
}

void DetailedItemPopup::Show(std::string_view name, std::int32_t graphicID, std::int32_t sequence, float largest)
{
    largestScale = largest;
    engine::ChangeText(*title, name);
    picture->LoadFromGraphicID(graphicID);
    picture->SetSequence(sequence);
    picture->gotoAndPlay(0);
    Layout();
    ShowDialog();
}

// Again when the picture has come: only then is its size known.
void DetailedItemPopup::Layout()
{
    const float side = std::floor(float(engine::EngineSettings::Instance().ScreenHeight) * shareOfScreen);
    DialogWidth = DialogHeight = std::int32_t(side);
    background->SetSize(DialogWidth, DialogHeight);
    if (BottomContextMenu())
        LayoutBottomContextMenu();
    closeButton->SetPosition({side - closeSize.x - edge / 2, edge / 2});
    // Room for the close button is kept on both sides, so the title stays centred: a side of 700
    // leaves 592, starting at 54.
    const float textWidth = side - 2 * (closeSize.x + edge);
    title->SetTextAreaWidth(textWidth);
    title->FitTextOnLines(1, engine::Utils::GetFontList("Zhavarr36"));
    title->SetPosition({closeSize.x + edge, edge});

    // The scale of an earlier run is cleared first, so that the bounds are measured at 1.
    picture->SetScale(1);
    const Rect bounds = picture->GetBounds();
    // Until the graphic has loaded there may be nothing to fit. The frame and title are placed by
    // then, and the load event brings the rest.
    if (bounds.width <= 0 || bounds.height <= 0)
        return;
    const Rect room{2 * edge, edge + titleHeight, side - 4 * edge, side - titleHeight - 4 * edge};
    // A side of 700 leaves a room of 652 by 604. A picture of 100 by 200 gets min(6.52, 3.02,
    // limit) = 3.02, while one of 50 by 50 stops at the limit, 10 for skins and 4 for the others.
    const float scale = std::min({room.width / bounds.width, room.height / bounds.height, largestScale});
    picture->SetScale(scale);
    picture->SetScaleX(isMirrored ? -scale : scale);
    const Vector2 middle = bounds.Center() * scale;
    // A negative x scale flips the picture about its origin, which moves its middle to the other
    // side, so the sign of the offset changes too.
    picture->SetPosition(room.Center() - Vector2{isMirrored ? -middle.x : middle.x, middle.y});
}

}
