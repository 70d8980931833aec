/*
 * Draws a monster as a tile, with its picture on a glow and its texts on a dark banner, and opens
 * its details on a click or the gamepad's A. Init asks whether the player has seen the monster and
 * picks the colours, graphic and name accordingly. Layout must come after Init, because it hides
 * empty texts and shares out the banner's height by whether there are tags.
 */
#include "game/dialogs/collections/simple_monster_holder.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/collections/summaries/monster_summary_handler.h"
#include "game/dialogs/game_dialogs.h"

namespace game
{

namespace
{

constexpr std::int32_t unknownMonster = 22894;
// Layout divides by this to turn the wanted width into a scale, so it has to match the graphic's
// own size.
constexpr float glowSize = 128;

Ref<engine::Drawable> AddLine(engine::Drawable& to, std::string_view font, const Color& color)
{
    return engine::AddLabel(to, "", DataSummaryUtils::ScaledFont(font), {.align = "center", .color = color});
}

// The names of the first three main adventures with the monster.
std::string AdventureNames(const MonsterDef& monster)
{
    std::vector<std::string> names;
    // IDs without a definition, time gates, trials and variants are passed over and don't count
    // towards the three. After the third name the loop runs on but adds nothing.
    for (const std::int32_t id : monster.Adventures)
        if (const AdventureDef* const adventure = OstvarsGameDataSet::Instance().GetAdventureDefByID(id); adventure
            && !adventure->IsTimeGate && !adventure->IsTrials() && !adventure->IsVariant() && names.size() < 3)
            names.push_back(adventure->Name);
    return base::Join(names, ", ");
}

}

SimpleMonsterHolder::SimpleMonsterHolder() : background(New<SimpleSquare>())
{
    addChild(background);
    background->OnClick = Bind<&SimpleMonsterHolder::Clicked>(this);
    glow = engine::AddGraphic(*this, "RadialGlow");
    picture = engine::AddIcon(*this, "", {});
    banner = engine::AddBox(*this, {0, 0, 1, 1}, Color::Black);
    banner->SetAlpha(0.45f);
    name = AddLine(*this, "Zhavarr16", Color::White);
    attacks = AddLine(*this, "Verdana12", CollectionColors::BoxItemHighlightBlue);
    adventures = AddLine(*this, "Verdana12", CollectionColors::BoxItemHighlightBlue);
    tags = AddLine(*this, "Verdana12", CollectionColors::TextOrange);
    // These parts lie over the background, which holds the click handler, so they have to let the
    // mouse through.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{glow, picture, banner})
        part->SetMouseEnabled(false);
}

void SimpleMonsterHolder::Init(MonsterDef& shown, const AdventureDef* adventure)
{
    // Clicked dereferences this plain pointer, so Init has to come before any click, and the
    // definition must outlive the tile.
    monster = &shown;
    const bool isSeen = MonsterSummaryHandler::HasSeen(shown);
    SetGreyscale(!isSeen); // of pictures; colours and tints stay
    const Color ground = isSeen ? CollectionColors::BoxFillRed : CollectionColors::Locked;
    background->SetFillColour(ground, CollectionColors::Deep);
    // The greyscale doesn't reach tints, so the glow needs the locked colour itself.
    glow->SetTint(ground);
    picture->Clear();
    picture->SetGraphicByID(isSeen ? shown.Graphic : unknownMonster);
    engine::ChangeText(*name, isSeen ? shown.Name : "???");
    engine::ChangeText(*attacks, MonsterSummaryHandler::GetPrintableMonsterAttackList(shown));
    // The adventure is only tested for null here; nothing is read from it.
    engine::ChangeText(*adventures, adventure ? "" : AdventureNames(shown));
    engine::ChangeText(*tags, MonsterSummaryHandler::GetPrintableMonsterTagList(shown));
}

void SimpleMonsterHolder::Layout(float width, float height)
{
    background->SetSize(std::int32_t(width), std::int32_t(height));
    const float edge = float(background->Padding()) + 2, bannerTop = std::floor(0.62f * height);
    // With a width of 200 and an edge of 8 the scale is 184 / 128, about 1.44.
    glow->SetScale((width - 2 * edge) / glowSize);
    glow->SetPosition({width / 2, bannerTop / 2 + edge}); // its pivot is its middle
    // Monsters are drawn looking to the right, but look to the left everywhere.
    const Vector2 room{std::floor(0.7f * width), bannerTop - 4 * edge};
    picture->SetSize(room.x, room.y);
    picture->SetScaleX(-1);
    // Mirroring makes the picture extend to the left of its position, so this is the right edge of
    // a centred picture. A width of 200 gives a room of 140 and a position of 170, and the picture
    // covers 30 to 170.
    picture->SetPosition({(width + room.x) / 2, 2 * edge});
    banner->Sprite().SetAsBox(std::int32_t(width - 2 * edge), std::int32_t(height - bannerTop - edge), Color::Black);
    banner->SetPosition({edge, bannerTop});

    constexpr float lineGap = 2;
    const float textWidth = width - 4 * edge, textHeight = height - bannerTop - edge;
    // Four texts in a column have three gaps between them.
    const float lines = textHeight - 3 * lineGap; // shared by all texts
    const bool hasTags = !tags->Text().empty();
    name->ScaleTextToFit(
        textWidth, 0.3f * lines, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr16")));
    for (engine::Drawable* const line : {attacks.Get(), adventures.Get(), tags.Get()}) {
        line->SetVisible(!line->Text().empty());
        // The shares must not add up to more than 1, or the texts outgrow the banner. With tags
        // they are 0.3 for the name, 0.18 for the attacks, 0.34 for the adventures and 0.18 for
        // the tags, exactly 1; without tags 0.3, 0.24 and 0.44 make 0.98.
        const float oneLine = hasTags ? 0.18f : 0.24f, twoLines = hasTags ? 0.34f : 0.44f;
        line->ScaleTextToFit(textWidth, (line == adventures.Get() ? twoLines : oneLine) * lines,
            engine::Utils::GetFontList("Verdana12"));
    }
    engine::Column(lineGap, {name, attacks, adventures, tags})
        .PlaceInMiddleOf({2 * edge, bannerTop, textWidth, textHeight});
}

void SimpleMonsterHolder::Clicked()
{
    // Asked anew on each click, so a monster met since Init opens its details, while an unseen one
    // does nothing.
    if (MonsterSummaryHandler::HasSeen(*monster))
        GameDialogs::Instance().ShowDetailedItemPopup(*monster);
}

bool SimpleMonsterHolder::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Other buttons and the release of A are reported as not handled.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    // The press counts as handled even if the monster is unseen and nothing opened.
    return true;
}

const engine::Drawable* SimpleMonsterHolder::RingedPart() const
{
    // Layout gives the background exactly the size of the tile.
    return background;
}

}
