/*
 * Advertises the season's pass with a picture on the left, and a title, a line of text and a shop
 * button on the right. Init chooses picture, text and button from whether the player has the pass
 * and whether the season is still a preview. Layout remembers its size, so that a later Init can
 * place the changed parts again by itself.
 */
#include "game/dialogs/seasons/season_pass_ad_display.h"

#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

SeasonPassAdDisplay::SeasonPassAdDisplay()
    : ground(engine::AddPanel(*this, "Seasons_Wood")),
      picture(engine::AddIcon(*this, "", {})),
      title(engine::AddLabel(*this, game::Text("season_pass"_sym, "Season Pass"), "Zhavarr26",
          {.align = "center", .outlined = true, .color = Color::FromHex(0xFFF0B8)})),
      text(engine::AddLabel(*this, "", "Verdana14", {.align = "center"})),
      shopButton(engine::AddButton(*this, "Button_SimpleYellow", "", {88, 48}))
{
    shopButton->SetIcon("Icon_Store", 6);
    shopButton->OnClick = Bind<&SeasonPassAdDisplay::OpenShop>(this);
}

void SeasonPassAdDisplay::Init(std::int32_t seasonID, bool mayOpenShop)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(seasonID);
    const bool hasPass = seasons.HasSeasonPass(seasonID), isComing = seasonID == seasons.PreviewSeasonID;
    // The picture for owners needs a pass, a season that isn't the preview, and a graphic ID above
    // 0. Otherwise the season's own picture is taken, or 0 if the season has no definition.
    picture->SetGraphicByID(hasPass && !isComing && seasons.SeasonPassAdOwnedGraphicID > 0
            ? seasons.SeasonPassAdOwnedGraphicID
            : season ? season->SeasonPassAdGraphicID
                     : 0);
    // The preview is tested first, so "Coming Soon" wins even if the pass is already owned.
    engine::ChangeText(*text,
        isComing      ? game::Text("BLESSINGSSTOREDIALOG_COMING_SOON_TEXT"_sym, "Coming Soon")
            : hasPass ? game::Text("season_pass_owned"_sym, "You have it: two rewards at every level")
                      : game::Text("season_pass_ad"_sym, "One more reward at every level"));
    shopButton->SetVisible(mayOpenShop && !hasPass && !isComing);
    // The size is still zero before the first Layout, and then there is nothing to place anew.
    // Later the new text and the button's visibility can change the height of the column.
    if (size.x > 0)
        Layout(size.x, size.y);
}

engine::DrawableButton* SeasonPassAdDisplay::ShopButton() const
{
    return shopButton->Visible() ? shopButton.Get() : nullptr;
}

void SeasonPassAdDisplay::OpenShop()
{
    UserData::Instance().SeasonsHandler().OpenSeasonPassInShop("season_pass_ad_display");
}

void SeasonPassAdDisplay::Layout(float width, float height)
{
    size = {width, height};
    constexpr float edge = 20;
    // A width of 610 gives half = 256 and room = 610 - 256 - 20 = 334.
    const float half = std::floor(width * 0.42f), room = width - half - edge;
    ground->SetWidth(width);
    ground->SetHeight(height);
    picture->SetSize(half - edge, height - 2 * edge, 2);
    picture->SetPosition({edge, edge});
    // The widths come before the column, which needs the heights of the wrapped texts.
    title->SetTextAreaWidth(room);
    text->SetTextAreaWidth(room);
    engine::Column(10, {title, text, shopButton}, engine::Across::Middle).PlaceInMiddleOf({half, 0, room, height});
    // Both text areas are as wide as the room and centre their text themselves, so they have to
    // start at its left edge, wherever the column put them.
    title->SetX(half);
    text->SetX(half);
}

}
