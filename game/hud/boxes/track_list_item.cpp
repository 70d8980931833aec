/*
 * Draws one row of a track list and turns presses on it into two callbacks, one for the row and
 * one for playing. The owner pushes a whole State in through Show, from which the row derives its
 * colours and its arrow; it doesn't change its own selection. While its track plays, the row is
 * registered with the frame manager, so the owner has to call Clear when it takes the row back.
 */
#include "game/hud/boxes/track_list_item.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/features/music_track_def.h"
#include "game/hud/boxes/juke_box.h"

namespace game
{

namespace
{

constexpr float padding = 4, arrowSize = 12, fadePart = 0.05f; // of the width
constexpr Color album = Color::FromHex(0x33264d), hoveredAlbum = Color::FromHex(0x4b3a68),
                consoleSelectedAlbum{0.1f, 0.4f, 0.1f, 1};
constexpr Color normal{0.8f, 0.8f, 0.8f, 1}, disabled{0.5f, 0.5f, 0.5f, 1}, selected{0, 1, 0, 1};

}

// Members are initialised in the order the class declares them, so the children are added in that
// order too: the fade and cover after the name they hide, the arrow after the click region.
TrackListItem::TrackListItem(MusicTrackDef& track, float width)
    : def(&track),
      width(width),
      background(engine::AddBox(*this, {}, JukeBox::BoxColor)),
      name(engine::AddLabel(*this, track.Name, "Zhavarr12", {.at = {padding, padding}, .color = Color::White})),
      fade(engine::AddBox(*this, {}, Color::Clear)),
      cover(engine::AddBox(*this, {}, JukeBox::BoxColor)),
      length(engine::AddLabel(*this, track.IsAlbum ? "" : engine::Utils::FormatTimeAsTimer(track.Length), "Zhavarr12",
          {.color = Color::White})),
      clickRegion(engine::AddBox(*this, {0, 0, width, FixedHeight}, Color::Clear)),
      arrow(engine::AddGraphic(*this, "Icon_UI_ArrowHorz"))
{
    length->SetPosition({width - padding - length->TextWidth(), padding});
    // With a width of 300 and a length text 30 wide, the text starts at 266, the cover at 262 and
    // the fade at 247; a heading's cover starts at 280 and leaves room for the arrow.
    cover->SetX((track.IsAlbum ? width - padding - arrowSize : length->X()) - padding);
    fade->SetX(cover->X() - std::floor(width * fadePart));
    arrow->SetScale(arrowSize / std::max(1.f, arrow->OriginalWidth()));
    arrow->Events().MouseDown.Add(Bind<&TrackListItem::ArrowPressed>(this));
    ListenToPointer(*arrow);
    if (engine::IsConsole()) // the gamepad selects the row
        return;
    clickRegion->Events().MouseDown.Add(Bind<&TrackListItem::Pressed>(this));
    ListenToPointer(*clickRegion);
}

void TrackListItem::ListenToPointer(engine::Drawable& part)
{
    part.Events().MouseEnter.Add(Bind<&TrackListItem::MouseEntered>(this));
    part.Events().MouseExit.Add(Bind<&TrackListItem::MouseLeft>(this));
}

void TrackListItem::Show(const State& to)
{
    // Compares with the old state before it is replaced: Show runs on every repaint, and only the
    // change to playing may register the row and restart the swing.
    if (to.Playing && !state.Playing) {
        playingFor = 0;
        engine::EnterFrameManager::Instance().Add(this, Bind<&TrackListItem::Swing>(this), engine::FrameTime::Real);
    } else if (!to.Playing)
        Clear();
    state = to;
    // A disabled row ignores the pointer, so a hover kept here would outlast the pointer's
    // leaving.
    hovered = hovered && !state.Disabled;
    ShowColors();
}

void TrackListItem::Clear()
{
    if (std::exchange(state.Playing, false))
        engine::EnterFrameManager::Instance().Remove(this);
}

void TrackListItem::ShowColors()
{
    const bool onConsole = engine::IsConsole();
    const Color back = !def->IsAlbum  ? JukeBox::BoxColor
        : onConsole && state.Selected ? consoleSelectedAlbum
        : hovered                     ? hoveredAlbum
                                      : album;
    background->Sprite().SetAsBox(std::int32_t(width), FixedHeight, back);
    cover->Sprite().SetAsBox(std::int32_t(width - cover->X()), FixedHeight, back);
    fade->Sprite().SetAsBox(std::int32_t(cover->X() - fade->X()), FixedHeight, {back.r, back.g, back.b, 0}, back, true);
    const Color ink = def->IsAlbum ? normal
        : state.Disabled           ? disabled
        : state.Selected           ? selected
        : hovered                  ? Color::White
                                   : normal;
    name->SetTint(ink);
    length->SetTint(ink);
    arrow->SetVisible(def->IsAlbum || state.Playing || (hovered && state.CanPlay));
    length->SetVisible(!arrow->Visible());
    PlaceArrow(width - padding);
}

// An album's points at its tracks, a track's at its name. It turns round its corner.
void TrackListItem::PlaceArrow(float right)
{
    const bool isOpen = def->IsAlbum && !state.Collapsed;
    arrow->SetRotation(isOpen ? -90.f : def->IsAlbum ? 0.f : 180.f);
    const float top = (float(FixedHeight) - arrowSize) / 2;
    // Makes up for the turn round the corner. With a top of 9, a folded heading's arrow is placed
    // at right − 12, 9, an open one's at right, 9, and a track's at right, 21.
    arrow->SetXYUnrounded(def->IsAlbum && !isOpen ? right - arrowSize : right, def->IsAlbum ? top : top + arrowSize);
}

void TrackListItem::Swing(float elapsed)
{
    if (!HasParent())
        return Clear(); // its list is gone
    playingFor += elapsed;
    // Swings from 3 left of the resting place to 3 right of it and back, then waits on the left
    // while the sine is negative, for half of each cycle.
    PlaceArrow(width - padding - 3 + 6 * std::clamp(std::sin(3 * playingFor), 0.f, 1.f));
}

// --- The pointer

void TrackListItem::SetHovered(bool to)
{
    if (state.Disabled || std::exchange(hovered, to) == to)
        return;
    ShowColors();
}

void TrackListItem::ArrowPressed()
{
    if (def->IsAlbum)
        OnPressed(*this);
    else if (state.CanPlay && !state.Playing)
        OnPlayPressed(*this);
}

}
