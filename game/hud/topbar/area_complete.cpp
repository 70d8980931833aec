/*
 * Plays a banner in timed steps. Layout gives the size, then Show attaches the banner and starts a
 * tween that widens the band, a timer that brings in the words and another that starts the sweep
 * out, after which the banner leaves its parent. The same object can be shown again, so Show and
 * ShowWords reset what the last run left behind, such as positions, alphas and callbacks.
 */
#include "game/hud/topbar/area_complete.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Color bandColor{0, 0, 0, 0.6f};
constexpr float sweepTime = 0.3f;
constexpr std::array wordsScales{1.3f, 0.9f, 1.1f, 1.f};

}

AreaComplete::AreaComplete()
    : forConsole(engine::IsConsole()),
      isText(forConsole || GameSettings::Instance().Language() != GameLanguage::English),
      band(New<engine::Drawable>()),
      words(New<engine::Drawable>()),
      wordsHolder(New<engine::Drawable>())
{
    SetName("area complete");
    SetMouseEnabled(false);
    SetMouseChildren(false);
    addChild(band);
    wordsHolder->addChild(words);
    // A picture's size may be known only once it has loaded, so the words are centred again then.
    words->OnGraphicLoaded.Add(Bind<&AreaComplete::PlaceWords>(this));
    if (isText)
        words->SetText(game::Text("AREACOMPLETE_AREA_COMPLETE_TEXT"_sym, "AREA COMPLETE!"), "Zhavarr36");
    else
        words->LoadFromGraphicName("AreaCompleteText");
    if (!forConsole)
        return;
    band->LoadFromGraphicName("ConsoleQuestAnnounceBanner");
    band->SetNineRect(DefaultNineRect);
    iconBackground = New<engine::Drawable>("ConsoleQuestAnnounceIconBackground");
    icon = New<engine::Drawable>("AreaCompleteCheck");
    icon->SetStopAtEnd(true);
}

void AreaComplete::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = toWidth;
    height = toHeight;
    PlaceWords();
    wordsHolder->SetPosition({static_cast<float>(width / 2), static_cast<float>(height / 2)});
    if (!forConsole)
        return;
    icon->SetPosition({static_cast<float>(width) / 4, static_cast<float>(height) / 2});
    iconBackground->SetPosition(icon->Position() - iconBackground->Size() / 2);
}

void AreaComplete::PlaceWords()
{
    const Vector2 size = isText ? Vector2{words->TextWidth(), words->TextHeight()} : words->Size();
    // This puts the middle of the words on the holder's origin, so that the holder turns and
    // scales about it.
    words->SetPosition(-size / 2);
}

float AreaComplete::WordsWidth() const
{
    return isText ? words->TextWidth() : words->Width();
}

void AreaComplete::Show(engine::Drawable& parent)
{
    parent.addChild(this);
    if (forConsole) {
        // After an earlier run these are still children. They have to go until ShowWords adds them
        // again at their time.
        icon->RemoveFromParent();
        iconBackground->RemoveFromParent();
    }
    wordsHolder->RemoveFromParent();
    words->SetAlpha(1);
    band->SetX(0);
    // Draws the empty band at once, so that its state from the last run isn't seen before the
    // tween's first call.
    SweepIn(0);
    bandTween.Init(Bind<&AreaComplete::SweepIn>(this), engine::SimpleTween::QuadEaseIn, 0, 1, sweepTime);
    bandTween.OnFinish = {}; // the last sweep out has left its own
    wordsTimer.Start(0.15f, Bind<&AreaComplete::ShowWords>(this));
    // The time counts from Show, not from the end of the sweep in. Except on consoles, the band is
    // full from 0.3 s to 1 s and is gone at about 1.3 s.
    hideTimer.Start(forConsole ? 1.75f : 1, Bind(this, [this] {
        bandTween.Init(Bind<&AreaComplete::SweepOut>(this), engine::SimpleTween::QuadEaseIn, 0, 1, sweepTime);
        bandTween.OnFinish = Bind(this, [this] { RemoveFromParent(); });
    }));
}

void AreaComplete::SweepIn(float part)
{
    const float covered = static_cast<float>(width) * part;
    if (!forConsole)
        return band->Sprite().SetAsBox(static_cast<std::int32_t>(covered), height, bandColor);
    band->SetAlpha(part > 0 ? 1 : 0);
    if (part > 0) {
        band->SetWidth(covered);
        band->SetHeight(static_cast<float>(height));
    }
}

void AreaComplete::ShowWords()
{
    if (forConsole) {
        addChild(iconBackground);
        addChild(icon);
        icon->gotoAndPlay(0);
        iconTween.Init(Bind(this,
                           [this](float alpha) {
                               icon->SetAlpha(alpha);
                               iconBackground->SetAlpha(alpha);
                           }),
            engine::SimpleTween::QuadEaseOut, 0, 1, 0.1f);
        iconTween.ForceUpdateCall();
    }
    addChild(wordsHolder);
    rotationTween.Init(Bind<&Drawable::SetRotation>(wordsHolder.Get()), engine::SimpleTween::QuadEaseOut, 15, 0, 0.6f);
    rotationTween.ForceUpdateCall();
    ScaleWords(0);
}

void AreaComplete::ScaleWords(std::size_t step)
{
    const float seconds = step == 0 ? 0.3f : forConsole ? 0.05f : 0.1f;
    scaleTween.Init(Bind<&Drawable::SetScale>(wordsHolder.Get()), engine::SimpleTween::QuadEaseOut, wordsScales[step],
        wordsScales[step + 1], seconds);
    scaleTween.ForceUpdateCall();
    // Without this, the callback of step 1 would stay and start step 2 over and over. The steps go
    // from 1.3 to 0.9, to 1.1 and to 1; step 2 is the last, since 2 + 2 is not below the 4 scales.
    scaleTween.OnFinish = {};
    if (step + 2 < wordsScales.size())
        scaleTween.OnFinish = Bind(this, [this, step] { ScaleWords(step + 1); });
}

void AreaComplete::SweepOut(float part)
{
    words->SetAlpha(1 - part);
    // The left edge moves right while the box shrinks, so its right edge stays: with a width of
    // 1000 and a part of 0.25, the box starts at 250 and is 750 wide. On consoles the band keeps
    // its width and slides out whole.
    band->SetX(static_cast<float>(width) * part);
    if (!forConsole)
        return band->Sprite().SetAsBox(
            static_cast<std::int32_t>(static_cast<float>(width) - band->X()), height, bandColor);
    // The icon fades three times as fast as the words: at a part of 0.2 its alpha is 0.4, and from
    // a third on it is 0.
    icon->SetAlpha(std::max(0.f, 1 - 3 * part));
    iconBackground->SetAlpha(icon->Alpha());
}

}
