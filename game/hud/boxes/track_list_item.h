#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A row of the jukebox's lists: a track with its length, or the heading of an album.
class TrackListItem : public engine::Drawable
{
public:
    struct State {
        bool Selected = false;
        bool Disabled = false;
        bool Collapsed = false; // a heading whose tracks are hidden
        bool Playing = false;
        bool CanPlay = false; // an arrow plays it
    };
    static constexpr std::int32_t FixedHeight = 30;

    TrackListItem(MusicTrackDef&, float width);
    void Show(const State&);
    void Clear(); // call when the item leaves the list
    MusicTrackDef& Def() const { return *def; }
    Callback<void(TrackListItem&)> OnPressed;
    Callback<void(TrackListItem&)> OnPlayPressed;

private:
    void Pressed() { OnPressed(*this); }
    void ArrowPressed();
    void ListenToPointer(engine::Drawable&);
    void MouseEntered() { SetHovered(true); }
    void MouseLeft() { SetHovered(false); }
    void SetHovered(bool);
    void ShowColors();
    void PlaceArrow(float right);
    void Swing(float elapsed);

    Ref<MusicTrackDef> def;
    float width;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> fade; // of a long name's end
    Ref<engine::Drawable> cover; // of what is left of it
    Ref<engine::Drawable> length;
    Ref<engine::Drawable> clickRegion;
    Ref<engine::Drawable> arrow;
    State state;
    bool hovered = false;
    float playingFor = 0;
};

}
