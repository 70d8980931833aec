/*
 * Draws one row in a list of adventures: picture, name, difficulty, and an icon for locked,
 * completed or ready. Init takes an adventure and works out its status for the party, and Layout
 * then places the parts for a given size; they must run in this order, because Layout reads what
 * Init stored. Selecting and hovering only set flags, from which ShowLook derives the background
 * frame and the tints. Clicks end in the callback given to Init, while gamepad focus merely fades
 * a frame in or out.
 */
#include "game/dialogs/campaign_map/location_adventure_list_item.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float rim = 4, textGap = 10, iconGap = 5, statusSize = 24, statusGap = 12;
constexpr float fadeTime = 0.2f;

// Frames of the background.
constexpr std::int32_t lockedLook = 0, normalLook = 1, hoverLook = 2, selectedLook = 3;

// The colours of the marks on the map.
const std::array difficultyColors{
    Color::FromHex(0xa6e05e), Color::FromHex(0xffd765), Color::FromHex(0xff9a4a), Color::FromHex(0xf0525a)};
const Color freePlayColor = Color::FromHex(0x7cc4ff);
// Comes right after frames 0 to 3, which ShowDifficulty takes directly from the value of the
// difficulty.
constexpr std::int32_t freePlayFrame = 4;

const Color dim = Color::FromHex(0x8f82a6), pale = Color::FromHex(0xe8dcc8), cream = Color::FromHex(0xfff3d2);

std::int32_t BoxHeight()
{
    return engine::IsConsole() ? 140 : 85;
}

// A repeatable adventure can be a variant too, but it stands as a full row of its own, so being a
// variant isn't enough for the indent.
bool HangsBelow(const AdventureDef& adventure)
{
    return adventure.IsVariant() && !adventure.IsRepeatable();
}

}

std::int32_t LocationAdventureListItem::HeightOf(const AdventureDef& adventure)
{
    // In whole numbers: 85 * 3 / 4 gives 63, and 140 * 3 / 4 gives 105 on consoles. Layout gets
    // the indent from the difference to the full height.
    return HangsBelow(adventure) ? BoxHeight() * 3 / 4 : BoxHeight();
}

LocationAdventureListItem::LocationAdventureListItem()
    : background(engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorder" : "UI_AdventureItemBox_Right")),
      shine(engine::AddBox(*this, {}, Color::White)),
      picture(engine::AddIcon(*this, "", {1, 1})),
      nameText(engine::AddLabel(*this, "", "Zhavarr18")),
      difficultyIcon(engine::AddGraphic(*this, engine::IsConsole() ? "GamepadDifficultyMarker" : "UI_DifficultyIcon")),
      difficultyText(engine::AddLabel(*this, "", "Verdana14", {.color = Color::White})),
      statusIcon(engine::AddIcon(*this, "", {statusSize, statusSize})),
      indentArrow(engine::AddGraphic(*this, engine::IsConsole() ? "GamepadVariantIndicator" : "UI_DropIndentArrow"))
{
    // These parts lie over the background, which alone listens for the pointer, so they must let
    // the mouse through to it.
    for (const Ref<engine::Drawable>& part :
        {shine, difficultyIcon, indentArrow, Ref<engine::Drawable>(picture), Ref<engine::Drawable>(statusIcon)}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    indentArrow->SetNineRect({0.25f, 0.1f, 0.4f, 0.7f});
    background->Events().MouseClick.Add(Bind<&LocationAdventureListItem::Clicked>(this));
    background->Events().MouseEnter.Add(Bind<&LocationAdventureListItem::MouseOver>(this));
    background->Events().MouseExit.Add(Bind<&LocationAdventureListItem::MouseExit>(this));
    if (engine::IsConsole()) {
        focusFrame = engine::AddPanel(*this, "UI_BorderGreenSelect");
        focusFrame->SetAlpha(0);
    }
}

// The status and isVariant must be set before ShowDifficulty, which greys the icon by the one and
// picks the font by the other. The selected flag is left as it was, so a row that is used again
// needs SetSelected afterwards.
void LocationAdventureListItem::Init(
    QuellaneGameInstance& party, AdventureDef& shown, Callback<void(AdventureDef&)> selectedBy, bool isNotFirstVariant)
{
    adventure = &shown;
    onSelect = std::move(selectedBy);
    isVariant = HangsBelow(shown);
    isFirstVariant = !isNotFirstVariant;
    hovered = false;
    // Locked is tested first and so wins over completed. A repeatable adventure stays Ready after
    // it was completed, as it can be played again.
    status = shown.Locked(party)                          ? Status::Locked
        : shown.Completed(party) && !shown.IsRepeatable() ? Status::Complete
                                                          : Status::Ready;
    statusIcon->SetGraphicByName(status == Status::Locked ? (engine::IsConsole() ? "ConsoleTipLocked" : "Icon_UI_Lock")
            : status == Status::Complete
            ? (engine::IsConsole() ? "ConsoleCheckboxSelect" : "CheckIcon")
            : (engine::IsConsole() ? "ConsoleModalSectionArrow" : "UI_AdventureItemBox_Arrow"));
    picture->SetGraphicByID(shown.GraphicID);
    picture->SetGreyscale(status == Status::Locked);
    indentArrow->SetVisible(isVariant);
    ShowDifficulty(shown.Difficulty(party));
    SetName(shown.Name);
}

void LocationAdventureListItem::ShowDifficulty(AdventureDifficulty difficulty)
{
    const bool freePlay = adventure->IsRepeatable();
    // The table is read only when it isn't free play, and then the difficulty must be within its
    // four entries, 0 to 3.
    difficultyColor = freePlay ? freePlayColor : difficultyColors[std::size_t(difficulty)];
    difficultyIcon->gotoAndStop(freePlay ? freePlayFrame : std::int32_t(difficulty));
    difficultyIcon->SetGreyscale(status == Status::Locked);
    difficultyText->SetText(freePlay ? game::Text("CAMPAIGNOBJECTIVEDETAILSPANEL_FREE_PLAY_TEXT"_sym, "Free Play")
                                     : base::Concat(game::Text("DIFFICULTY_TEXT"_sym, "Difficulty"), ": ",
                                           AdventureDef::DifficultyString(difficulty)),
        engine::IsConsole() ? "Verdana18"
            : isVariant     ? "Verdana12"
                            : "Verdana14");
}

// --- Layout

void LocationAdventureListItem::Layout(std::int32_t width, std::int32_t height)
{
    // A variant loses in width what it lacks in height. With a height of 63 instead of 85 the
    // indent is 22 and the picture 63 - 8 = 55 wide, while the right edge stays in line with that
    // of the full rows.
    const float indent = isVariant ? float(BoxHeight() - height) : 0, side = float(height) - 2 * rim;
    const Rect box{indent, 0, float(width) - indent, float(height)};
    background->SetPosition(box.Position());
    background->SetWidth(box.width);
    background->SetHeight(box.height);
    if (focusFrame) {
        focusFrame->SetPosition(box.Position());
        focusFrame->SetWidth(box.width);
        focusFrame->SetHeight(box.height);
    }
    picture->SetSize(side, side, 2);
    picture->SetPosition({indent + rim, rim});
    statusIcon->SetPosition({float(width) - statusGap - statusSize, (float(height) - statusSize) / 2});

    const float left = indent + rim + side + textGap;
    // The name ends before the status icon, so that icon has to be placed first. The texts must be
    // set before the column is built, because their heights decide how it is centred.
    nameText->SetTextAreaWidth(statusIcon->X() - left - textGap);
    difficultyText->SetTextAreaWidth(nameText->TextAreaWidth() - difficultyIcon->Width() - iconGap);
    ShowTexts();
    const auto texts = engine::Column(3, {nameText, engine::Row(iconGap, {difficultyIcon, difficultyText})});
    texts.PlaceAt({left, std::floor((float(height) - texts.Size().y) / 2)});

    // The arrow ends about 4 below the middle of the row. For the first variant, 63 high, it is
    // 35.5 long and starts at the top, at 0. For later ones it is 66 long and starts at -31, so it
    // reaches across the gap up to the arrow of the row above.
    const float arrowHeight = isFirstVariant ? float(height) / 2 + 4 : float(height) + 3;
    indentArrow->SetHeight(arrowHeight);
    indentArrow->SetPosition({std::floor(indent / 2) - 2, std::floor(float(height) / 2 - arrowHeight + 4)});
    shine->SetPosition({picture->X() + side, rim});
    shine->Sprite().SetAsBox(std::int32_t(float(width) - shine->X() - rim), std::int32_t(side), Color::White);
    ShowLook();
}

// Long names get a smaller font.
void LocationAdventureListItem::ShowTexts()
{
    const std::string name = adventure->IsRepeatable() ? adventure->BaseName() : adventure->Name;
    const bool isLarge = engine::IsConsole();
    const float room = isLarge ? 72 : isVariant ? 40 : 56;
    const auto [font, smaller] = isLarge && isVariant ? std::pair("Zhavarr20", "Zhavarr16")
        : isLarge                                     ? std::pair("Zhavarr26", "Zhavarr20")
        : isVariant                                   ? std::pair("Zhavarr14", "Zhavarr12")
                                                      : std::pair("Zhavarr18", "Zhavarr16");
    // The height is known only once the text is set, so the larger font is tried first and then
    // measured. The smaller one is taken without measuring again.
    nameText->SetText(name, font, "left", 0.85f);
    if (nameText->TextHeight() > room)
        nameText->SetText(name, smaller, "left", 0.8f);
}

// --- Look

void LocationAdventureListItem::SetSelected(bool to)
{
    selected = to;
    ShowLook();
}

// Works everything out from the status and both flags, so it can be called after any change.
// Selected goes before hovered and hovered before locked: a locked row lights up too when it is
// pointed at.
void LocationAdventureListItem::ShowLook()
{
    const bool isLocked = status == Status::Locked, isLit = selected || hovered;
    background->gotoAndStop(selected ? selectedLook : hovered ? hoverLook : isLocked ? lockedLook : normalLook);
    nameText->SetTint(isLit ? cream : isLocked ? dim : pale);
    difficultyText->SetTint(isLocked && !isLit ? dim : difficultyColor);
    if (status != Status::Ready)
        statusIcon->SetTint(Color::White);
    else
        statusIcon->SetTint(selected ? Color::FromHex(0xffd765) : Color::FromHex(0xcdbfe0));
    shine->SetTint(difficultyColor);
    shine->SetAlpha(selected ? 0.16f : 0.05f);
}

// --- Pointer

bool LocationAdventureListItem::WithinBounds() const
{
    // A row scrolled halfway out of the list still has its full area, so the pointer may be on the
    // row and yet outside the visible list. Without bounds, and on consoles, everything counts as
    // inside.
    return engine::IsConsole() || !bounds || bounds->ScreenBounds().Contains(engine::MouseUpdater::Instance().MousePos);
}

void LocationAdventureListItem::Clicked()
{
    if (adventure && WithinBounds())
        onSelect(*adventure);
}

void LocationAdventureListItem::MouseOver()
{
    hovered = WithinBounds();
    ShowLook();
}

void LocationAdventureListItem::MouseExit()
{
    hovered = false;
    ShowLook();
}

// --- Gamepad

bool LocationAdventureListItem::OnGamepadSelectionChanged(bool focused)
{
    if (!focusFrame)
        return false;
    const float from = focusFrame->Alpha(), to = focused ? 1 : 0;
    // The time shrinks with the way left to go, so that the speed stays the same when focus
    // changes during a fade: from 0.5 to 1 takes 0.1 seconds instead of 0.2.
    focusFade.Init(Bind<&Drawable::SetAlpha>(focusFrame.Get()), engine::SimpleTween::EaseLinear, from, to,
        std::abs(to - from) * fadeTime);
    return true;
}

void LocationAdventureListItem::StopHighlightInstant()
{
    // The fade has to stop first, or it would go on and overwrite the alpha set here.
    focusFade.Stop();
    if (focusFrame)
        focusFrame->SetAlpha(0);
}

}
