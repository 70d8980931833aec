/*
 * Draws a text box with an arrow beside it and keeps the arrow moving to and fro. Show starts the
 * motion, and PulseOut and PulseIn then hand over to each other through OnFinish until Hide stops
 * the tween and notes the campaign's ID. Neither Show nor Hide changes visibility.
 */
#include "game/dialogs/campaign_map/alternate_map_display_notification.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float boxWidth = 120, padding = 8, bounceTime = 0.5f;

}

AlternateMapDisplayNotification::AlternateMapDisplayNotification() : arrowWay(engine::IsConsole() ? -15 : 15)
{
    const bool console = engine::IsConsole(); // on consoles the text stands right of the box
    const Ref<Drawable> background = engine::AddPanel(*this, "ContainerBox2");
    const Ref<Drawable> text = engine::AddLabel(*this,
        game::Text("ALTERNATEMAPDISPLAY_MORE_ADVENTURES_TEXT"_sym, "More Adventures Available Here!"), "Zhavarr16",
        {.width = boxWidth - 2 * padding, .align = "center"});
    const float height = text->TextHeight() + 2 * padding;
    arrow = engine::AddIcon(*this, "DivineFavorArrow", {30, 30});
    arrow->SetScaleX(console ? -1 : 1);
    // 120 + 8 + 30 + 15 = 173, room for the arrow at its farthest. Off consoles it runs from x 128
    // to 143 and so ends at 173; on consoles the box begins at 53 and the arrow, mirrored by its
    // negative scale, runs from 45 to 30.
    totalWidth = boxWidth + padding + 30 + std::abs(arrowWay);
    background->SetWidth(boxWidth);
    background->SetHeight(height);
    background->SetX(console ? totalWidth - boxWidth : 0);
    text->SetPosition(background->Position() + Vector2{padding, padding - 1});
    arrowStartX = console ? 30 - arrowWay : boxWidth + padding;
    arrow->SetPosition({arrowStartX, (height - 30) / 2});
}

void AlternateMapDisplayNotification::Show(const CampaignDef& campaign)
{
    // A campaign already noted doesn't set showing, and a second Show during the bounce leaves the
    // running tween alone.
    if (HasShown(campaign) || std::exchange(showing, true))
        return;
    PulseOut();
}

void AlternateMapDisplayNotification::Hide(const CampaignDef& campaign)
{
    showing = false;
    shownCampaigns.Add(campaign.ID);
    bounce.Stop();
}

bool AlternateMapDisplayNotification::HasShown(const CampaignDef& campaign) const
{
    return shownCampaigns.Contains(campaign.ID);
}

void AlternateMapDisplayNotification::PulseOut()
{
    bounce.Init(Bind<&AlternateMapDisplayNotification::MoveArrow>(this), engine::SimpleTween::EaseLinear, 0, arrowWay,
        bounceTime);
    bounce.OnFinish = Bind<&AlternateMapDisplayNotification::PulseIn>(this);
}

void AlternateMapDisplayNotification::PulseIn()
{
    bounce.Init(Bind<&AlternateMapDisplayNotification::MoveArrow>(this), engine::SimpleTween::EaseLinear, arrowWay, 0,
        bounceTime);
    bounce.OnFinish = Bind<&AlternateMapDisplayNotification::PulseOut>(this);
}

void AlternateMapDisplayNotification::MoveArrow(float by)
{
    arrow->SetXYUnrounded(arrowStartX + by, arrow->Y());
}

}
