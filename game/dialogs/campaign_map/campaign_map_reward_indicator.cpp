/*
 * Shows a pointer with a number, which grows under the mouse and then goes through pictures of the
 * rewards. ScaleUp starts a tween whose end, ScaledUp, shows a picture; from there WaitForNext,
 * ShowNext and SlideEnded follow each other in a circle until ScaleDown or Init stops them. The
 * indexes shown and before point into pictures, so tweens and delay must be stopped before that
 * list changes.
 */
#include "game/dialogs/campaign_map/campaign_map_reward_indicator.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_reward_data.h"

namespace game
{

namespace
{

constexpr float smallScale = 0.5f, largeScale = 1, scaleTime = 0.2f;
constexpr float showTime = 2, slideTime = 0.5f, slideDistance = 20;
constexpr float middle = 57; // of the large pointer's face, above its tip
constexpr std::int32_t cardsOfFeats = 4; // sequence of the card's back

float PictureSize(RewardType type)
{
    return type == RewardType::Ostvar ? 75 : type == RewardType::Feat ? 50 : 45;
}

}

CampaignMapRewardIndicator::CampaignMapRewardIndicator()
    : pointer(engine::AddGraphic(*this, "Trials_LocationPointer")),
      count(engine::AddLabel(*this, "", "Zhavarr14", {.width = 40, .align = "center", .outlined = true}))
{
    pointer->SetScale(smallScale);
    pointer->Events().MouseEnter.Add(Bind<&CampaignMapRewardIndicator::ScaleUp>(this));
    pointer->Events().MouseExit.Add(Bind<&CampaignMapRewardIndicator::ScaleDown>(this));
}

void CampaignMapRewardIndicator::Init(std::span<AdventureRewardData* const> rewards)
{
    // A running slide, delay or scale tween would end in callbacks that index pictures, so all of
    // them stop before the list is emptied.
    StopAnimating();
    scaleTween.Stop();
    isScaledUp = false;
    shown = 0;
    for (const Ref<engine::UniformScaledGraphic>& old : std::exchange(pictures, {}))
        removeChild(old);
    for (const AdventureRewardData* const reward : rewards) {
        const float size = PictureSize(reward->Type);
        const auto picture = New<engine::UniformScaledGraphic>(size, size, 2);
        if (reward->Type == RewardType::Feat) {
            picture->SetGraphicByName("CardBack", 0);
            picture->Contents().SetSequence(cardsOfFeats);
        } else
            picture->SetGraphicByID(reward->GraphicID);
        // Centres the picture on the face of the large pointer: size 50 gives x -25 and y -57 - 25
        // = -82. It becomes a child only in Show.
        picture->SetPosition({-size / 2, -middle - size / 2});
        // Else a picture lying over the pointer could take the mouse from it, and the MouseExit
        // would make it small again.
        picture->SetMouseEnabled(false);
        picture->SetMouseChildren(false);
        pictures.push_back(picture);
    }
    engine::ChangeText(*count, base::Concat(pictures.size()));
    // The count is seen on the small pointer, whose middle is 57 * 0.5 = 28.5 above the tip.
    count->SetPosition({-20, -middle * smallScale - count->TextHeight() / 2});
    pointer->SetScale(smallScale);
    count->SetVisible(true);
}

void CampaignMapRewardIndicator::StopAnimating()
{
    slideTween.Stop();
    delay.Stop();
}

void CampaignMapRewardIndicator::ScaleUp()
{
    // Without pictures isScaledUp stays false, so that ScaleDown has nothing to undo either.
    if (pictures.empty() || std::exchange(isScaledUp, true))
        return;
    count->SetVisible(false);
    ScaleTo(largeScale);
    scaleTween.OnFinish = Bind<&CampaignMapRewardIndicator::ScaledUp>(this);
}

// Keeps shown, so the next ScaleUp begins with the picture that was last in view or sliding in. If
// the growing is cut short, ScaledDown replaces ScaledUp as the tween's end and no picture
// appears.
void CampaignMapRewardIndicator::ScaleDown()
{
    if (!std::exchange(isScaledUp, false))
        return;
    StopAnimating();
    HidePictures();
    ScaleTo(smallScale);
    scaleTween.OnFinish = Bind<&CampaignMapRewardIndicator::ScaledDown>(this);
}

void CampaignMapRewardIndicator::ScaleTo(float to)
{
    // Starts from the present scale, so that turning back halfway doesn't jump: left at 0.8, the
    // pointer goes from 0.8 to 0.5.
    scaleTween.Init(Bind<&CampaignMapRewardIndicator::ScaleChanged>(this), engine::SimpleTween::StrongEaseInOut,
        pointer->Scale(), to, scaleTime);
}

void CampaignMapRewardIndicator::ScaleChanged(float to)
{
    pointer->SetScale(to);
}

void CampaignMapRewardIndicator::ScaledDown()
{
    count->SetVisible(true);
}

// --- The rewards, one after the other

void CampaignMapRewardIndicator::ScaledUp()
{
    Show(shown);
    WaitForNext();
}

void CampaignMapRewardIndicator::Show(std::size_t picture)
{
    const Ref<engine::UniformScaledGraphic>& node = pictures[picture];
    // An earlier slide may have left this picture faded and moved aside, so alpha and x are set
    // anew.
    node->SetAlpha(1);
    node->SetX(-node->MaxWidth() / 2);
    addChild(node);
}

void CampaignMapRewardIndicator::HidePictures()
{
    // During a slide two pictures are attached, so removing only the shown one wouldn't do.
    for (const Ref<engine::UniformScaledGraphic>& picture : pictures)
        removeChild(picture);
}

void CampaignMapRewardIndicator::WaitForNext()
{
    // A single picture just stays. Sliding it would make before and shown equal, and SlideEnded
    // would remove the only picture.
    if (pictures.size() > 1)
        delay.Start(showTime, Bind<&CampaignMapRewardIndicator::ShowNext>(this));
}

void CampaignMapRewardIndicator::ShowNext()
{
    before = shown;
    shown = (shown + 1) % pictures.size();
    Show(shown);
    slideTween.Init(
        Bind<&CampaignMapRewardIndicator::Slide>(this), engine::SimpleTween::QuadEaseInOut, 0, 1, slideTime);
    slideTween.OnFinish = Bind<&CampaignMapRewardIndicator::SlideEnded>(this);
    // Show has put the new picture in the middle at full alpha; the forced update lets Slide move
    // it to its start at once.
    slideTween.ForceUpdateCall();
}

void CampaignMapRewardIndicator::Slide(float progress)
{
    // At progress 0.5 the old picture is 10 left of the middle with alpha 0, the new one 10 right
    // of it with alpha 0.5. The old one fades out in the first third and the new one fades in
    // during the second, so they are never seen together.
    engine::UniformScaledGraphic &old = *pictures[before], &next = *pictures[shown];
    const float way = slideDistance * std::clamp(progress, 0.f, 1.f);
    old.SetXYUnrounded(-old.MaxWidth() / 2 - way, old.Y());
    old.SetAlpha(std::max(1 - 3 * progress, 0.f));
    next.SetXYUnrounded(-next.MaxWidth() / 2 + slideDistance - way, next.Y());
    next.SetAlpha(std::clamp(3 * progress - 1, 0.f, 1.f));
}

void CampaignMapRewardIndicator::SlideEnded()
{
    removeChild(pictures[before]);
    WaitForNext();
}

}
