#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
enum class TransitionType;
}

namespace game
{

class HeroDPSDetailsEntry;

// The share of each hero on the field in the party's damage. It slides out beside the damage readout, and closes when
// the pointer leaves both or a dialog opens. Popped out, it stays, and can be moved.
class DPSDetailsPanel : public engine::Drawable
{
public:
    explicit DPSDetailsPanel(std::span<engine::Drawable* const> additionalHoverAreas); // keep it open
    void Init(ActiveCampaignData& party);
    void Show();
    void Hide(bool animate);
    void Layout(); // at the frame's end
    bool Showing() const { return showing; }

private:
    void LayoutNow();
    void DamageChanged() { UpdateDPSNumbers(true); }
    void NotationChanged() { UpdateDPSNumbers(false); }
    void UpdateDPSNumbers(bool animate);
    void AddRow();
    void AddToolTip(engine::Drawable& part, HoverTip& tip);
    void SlideTo(float x, Callback<void()> done);
    void Remove();
    void DialogMoves(engine::Dialog& dialog, engine::TransitionType type);

    void PinClicked();
    void PointerMoved(Vector2 to);
    void Pressed();
    void Released() { isDragged = false; }
    void Drag(Vector2 to);

    std::vector<Weak<engine::Drawable>> hoverAreas;
    Ref<engine::Drawable> mask; // of the content, unless it is popped out
    Ref<engine::Drawable> content; // slides, and moves when it is dragged
    Ref<engine::Drawable> frame;
    Ref<FlairContainer> flair;
    Ref<engine::Drawable> title;
    Ref<engine::DrawableButton> pinButton;
    Ref<engine::Drawable> pinArrow;
    Ref<engine::Drawable> baseHeader;
    Ref<engine::Drawable> averageHeader;
    std::vector<Ref<HeroDPSDetailsEntry>> rows;
    Ref<engine::Drawable> totalHeader;
    Ref<CountingText> baseTotal;
    Ref<engine::Drawable> averageTotal;
    HoverTip baseTip;
    HoverTip averageTip;
    Quad shownBaseTotal;
    engine::SimpleTween slide;
    ActiveCampaignData* party = nullptr;
    base::Subscriptions listen; // to the party
    bool showing = false;
    bool isPoppedOut = false;
    bool isDragged = false;
    bool layoutWaits = false;
    Vector2 lastPointer;
    Vector2 size;
};

}
