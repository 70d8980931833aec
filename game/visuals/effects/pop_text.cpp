/*
 * Shows numbers and words that pop up over a source, and takes them back into a pool when their
 * tween ends. Play asks PopTexts for a running text of the same source and category, and either
 * adds the amount to it or starts a pooled one. While the tween drives Move, FrameEnded gathers
 * the amounts of a frame into one new pop. Finished undoes what Start set up, and must clear the
 * PopTexts entry before the text goes back to the pool.
 */
#include "game/visuals/effects/pop_text.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/utils_number.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/battle_text.h"

namespace game
{

namespace
{

constexpr const char* Font = "Zhavarr36";
constexpr float LeastY = 20;
constexpr float LeastScale = 0.75f;
constexpr float FirstY = 50;
constexpr float FirstScale = 1;
constexpr float MoreY = 10; // with each joined amount
constexpr float MoreScale = 0.05f;
constexpr float NumbersHigher = 20;

class CritFlair : public engine::Drawable
{
public:
    CritFlair() : Drawable("UI_CriticalStrike") { }
};
using Flairs = engine::SharedPool<CritFlair, PopText>;

PopTextInfo Word(PopTextCategory category, Symbol key, std::string_view english)
{
    PopTextInfo info;
    info.GroupingCategory = category;
    info.Text = Text(key, english);
    return info;
}

}

// All texts: those that wait, and the running ones that others may join.
class PopTexts : public base::Object, public base::Singleton<PopTexts>
{
public:
    engine::ObjectPool<PopText> Pool;

    PopText* Find(IPopTextSource& source, PopTextCategory category) const
    {
        const Texts* texts = running.Find(&source);
        return texts ? (*texts)[std::size_t(category)].Get() : nullptr;
    }
    void Add(IPopTextSource& source, PopTextCategory category, PopText& text)
    {
        // The category is the index, so the array in Texts has to reach up to the last enumerator,
        // now Healing.
        running[&source][std::size_t(category)] = &text;
    }
    // Clears only slots that hold this very text: a text that others no longer join may end after
    // a newer one has taken its slot. The source's entry goes with its last text, because Has asks
    // only whether the entry exists.
    void Remove(const Weak<IPopTextSource>& source, const PopText& text)
    {
        Texts* texts = running.Find(source);
        if (!texts)
            return;
        for (Ref<PopText>& each : *texts)
            if (each == &text)
                each = nullptr;
        if (std::all_of(texts->begin(), texts->end(), [](const Ref<PopText>& each) { return !each; }))
            running.Remove(source);
    }
    bool Has(IPopTextSource& source) const { return running.Find(&source) != nullptr; }

    const PopTextInfo Taunt = Word(PopTextCategory::Taunt, "taunted_pop_text"_sym, "Taunted!");
    const PopTextInfo Evade = Word(PopTextCategory::Evade, "evaded_pop_text"_sym, "Evaded!");
    const PopTextInfo Immune = Word(PopTextCategory::Immune, "immune_pop_text"_sym, "Immune!");
    const PopTextInfo Miss = Word(PopTextCategory::Miss, "miss_pop_text"_sym, "Miss!");
    const PopTextInfo Dodge = Word(PopTextCategory::Dodge, "dodged"_sym, "Dodged!");

private:
    using Texts = std::array<Ref<PopText>, std::size_t(PopTextCategory::Healing) + 1>;
    Dictionary<Weak<IPopTextSource>, Texts> running;
};

const PopTextInfo& PopTextInfo::DefaultTaunt()
{
    return PopTexts::Instance().Taunt;
}
const PopTextInfo& PopTextInfo::DefaultEvade()
{
    return PopTexts::Instance().Evade;
}
const PopTextInfo& PopTextInfo::DefaultImmune()
{
    return PopTexts::Instance().Immune;
}
const PopTextInfo& PopTextInfo::DefaultMiss()
{
    return PopTexts::Instance().Miss;
}
const PopTextInfo& PopTextInfo::DefaultDodge()
{
    return PopTexts::Instance().Dodge;
}

// A taunt has its colours the other way round from an evade, miss, dodge or immunity on the same
// side. Style matters only for damage: a normal hit on the monster side gives Damage and on the
// other side Taken, while a critical one gives Critical on both.
Color PopText::GetTextTintColor(
    const IPopTextSource& source, const PopTextInfo& info, std::optional<PopTextStyle> otherStyle)
{
    const bool crit = otherStyle.value_or(info.StyleType) == PopTextStyle::Crit;
    switch (info.GroupingCategory) {
    case PopTextCategory::None:
        return BattleText::Healing;
    case PopTextCategory::Taunt:
        return source.IsOnMonsterSide() ? BattleText::Healing : BattleText::Taken;
    case PopTextCategory::Evade:
    case PopTextCategory::Immune:
    case PopTextCategory::Miss:
    case PopTextCategory::Dodge:
        return source.IsOnMonsterSide() ? BattleText::Taken : BattleText::Healing;
    case PopTextCategory::Healing:
        return BattleText::Healing;
    case PopTextCategory::Refusal:
        return BattleText::Taken;
    case PopTextCategory::CritDamage:
    case PopTextCategory::NormalDamage:
        break;
    }
    return crit ? BattleText::Critical : source.IsOnMonsterSide() ? BattleText::Damage : BattleText::Taken;
}

void PopText::Play(IPopTextSource& source, const PopTextInfo& info)
{
    if (!source.GetPopTextParentClip())
        return;
    PopTexts& all = PopTexts::Instance();
    PopTextCategory category = info.GroupingCategory;
    const PopText* from = nullptr;
    // A critical hit may come in as NormalDamage; it moves to CritDamage so that both kinds add up
    // separately. The running normal text, if there is one, tells the new critical text where to
    // begin. Only the local category changes: the info passed on still says NormalDamage.
    if (category == PopTextCategory::NormalDamage && info.StyleType == PopTextStyle::Crit) {
        from = all.Find(source, category);
        category = PopTextCategory::CritDamage;
    }
    if (category != PopTextCategory::None)
        if (PopText* running = all.Find(source, category))
            return running->AddAmount(info.Amount);
    const Ref<PopText> text = all.Pool.GetNextObject();
    if (category != PopTextCategory::None)
        all.Add(source, category, *text);
    text->Start(source, info, from);
}

// Texts of category None are never registered, and those with UseNewPopTextEachFrame only until
// their first frame ends, so neither counts after that.
bool PopText::IsPopTextUsingSource(IPopTextSource& source)
{
    return PopTexts::Instance().Has(source);
}

PopText::PopText() : holder(New<engine::Drawable>()), text(New<engine::DropShadowText>())
{
    holder->SetName("PopText");
    holder->SetMouseEnabled(false);
    holder->SetMouseChildren(false);
    holder->addChild(text);
}

Ref<engine::Drawable> PopText::AddFlair(float scaleX)
{
    const Ref<CritFlair> flair = Flairs::Instance().GetNextObject();
    flair->SetScaleX(scaleX);
    holder->addChildAt(flair, 0); // behind the number
    return flair;
}

// Must overwrite whatever the pooled object kept from its last use. The flairs are made before
// ShowText, which places them by the width of the text.
void PopText::Start(IPopTextSource& over, const PopTextInfo& newInfo, const PopText* from)
{
    source = &over;
    info = newInfo;
    hasAmountChanged = false;
    isFirstRun = true;
    begunWith = from;
    const bool crit = info.StyleType == PopTextStyle::Crit;
    holder->SetZ(crit ? 1 : 0);
    if (crit) {
        flairLeft = AddFlair(1);
        flairRight = AddFlair(-1);
    }
    text->SetColors(GetTextTintColor(over, info));
    BattleText::AddEdge(*text); // in place of the shadow
    ShowText(true);
    over.GetPopTextParentClip()->addChild(holder);
    GrowTo(FirstY, FirstScale);
    // A critical text goes on from the height and scale of the normal one. If that has already
    // popped twice, at 60 and 1, the copied isFirstRun is false and StartTween grows this one to
    // 70 and 1.05.
    if (from) {
        GrowTo(from->maxY, from->maxScale);
        isFirstRun = from->isFirstRun;
    }
    StartTween();
    engine::EnterFrameManager::Instance().AddPostFrame(this, Bind<&PopText::FrameEnded>(this));
}

void PopText::GrowTo(float height, float scale)
{
    const bool crit = info.StyleType == PopTextStyle::Crit;
    // A normal number starts at its largest scale, 1, so joined amounts only raise it: 50, 60 and
    // so on up to 150. A critical one also widens, by 0.05 a time up to 1.5.
    maxY = std::clamp(height, LeastY, crit ? 200.0f : 150.0f);
    maxScale = std::clamp(scale, LeastScale, crit ? 1.5f : 1.0f);
}

// Only collects; FrameEnded shows the sum, so ten hits in one frame make one pop.
void PopText::AddAmount(Quad amount)
{
    info.Amount += amount;
    hasAmountChanged = true;
}

void PopText::ShowText(bool force)
{
    // Part of a point shows as one: "0" would say that the hit did nothing.
    const Quad amount = info.Amount > 0 ? Quad::Max(info.Amount, 1) : info.Amount;
    const std::string shown = info.Text.empty() ? engine::Utils::FormatBigNumber(amount, true) : info.Text;
    if (!force && shown == text->Text())
        return;
    text->SetText(shown, Font);
    const float width = text->TextWidth();
    // Centred on the holder's origin, so that scaling and tilting happen around the middle of the
    // text.
    text->SetXYUnrounded(-width / 2, -text->TextHeight() / 2);
    if (flairLeft)
        flairLeft->SetXYUnrounded(text->X(), 0);
    if (flairRight)
        flairRight->SetXYUnrounded(text->X() + width, 0);
}

void PopText::StartTween()
{
    if (!isFirstRun)
        GrowTo(maxY + MoreY, maxScale + MoreScale);
    tilt = UserOptions::Instance().EnableBouncyDamageText ? engine::LooksJitter(20) : 0;
    tween.UseRealTime = info.UseRealTimeTweens;
    // A repeated pop starts at 0.075, where Move already gives a rise of about 0.64, so that the
    // number doesn't vanish between two pops.
    tween.Init(Bind<&PopText::Move>(this), engine::SimpleTween::EaseLinear, isFirstRun ? 0 : 0.075f, 1,
        isFirstRun ? 1.25f : 1.0f);
    tween.OnFinish = Bind<&PopText::Finished>(this);
    Move(isFirstRun ? 0 : 0.075f);
}

// Risen goes from 0 to 1 and back to 0, with its peak at a time of about 0.29, and drives alpha,
// tilt, scale and height together. At the peak of a first run a normal number stands 70 above its
// source: 50 for maxY and 20 for NumbersHigher.
void PopText::Move(float time)
{
    if (const IPopTextSource* over = source)
        lastPlace = over->GetPopTextSourcePosition();
    const float left = std::clamp(1 - time, 0.0f, 1.0f);
    constexpr float pi = 3.1415926f;
    const float risen = std::sin(std::sin(pi * left * left) * pi / 2);
    const bool isCrit = info.StyleType == PopTextStyle::Crit;
    // The style has to be checked too, since a critical text can still carry the NormalDamage
    // category.
    const float higher = info.GroupingCategory == PopTextCategory::NormalDamage && !isCrit ? NumbersHigher : 0;
    holder->SetAlpha(risen);
    holder->SetRotation(risen * tilt);
    holder->SetScale(LeastScale + (maxScale - LeastScale) * risen);
    const float y = lastPlace.y - higher - LeastY - (maxY - LeastY) * risen;
    // The scale must be set by now, because OverlapWithNormal measures the digits with it.
    holder->SetXYUnrounded(lastPlace.x, y - OverlapWithNormal(y));
}

// How far a critical number gives way to the normal one of its source, whose digits would else join its own.
float PopText::OverlapWithNormal(float y) const
{
    IPopTextSource* const over = source;
    const PopText* normal = begunWith;
    if (!normal && over && info.StyleType == PopTextStyle::Crit)
        normal = PopTexts::Instance().Find(*over, PopTextCategory::NormalDamage);
    if (!normal)
        return 0;
    const float apart = (DigitHeight() + normal->DigitHeight()) / 2;
    // With apart 30, the normal number at -60 and y at -70, the overlap is 20, and the critical
    // number moves up to -90. Multiplying by alpha lets it slide back as the normal one fades,
    // instead of jumping.
    return std::max(0.0f, y + apart - normal->holder->Y()) * normal->holder->Alpha();
}

float PopText::DigitHeight() const
{
    constexpr float partOfLine = 0.7f;
    return text->TextHeight() * holder->Scale() * partOfLine;
}

void PopText::FrameEnded()
{
    if (hasAmountChanged) {
        // Cleared before StartTween, which grows the text only on later runs.
        hasAmountChanged = isFirstRun = false;
        ShowText(false);
        StartTween();
    }
    // Once out of the registry, the text plays on, but the next Play no longer finds it and starts
    // another.
    if (info.UseNewPopTextEachFrame)
        PopTexts::Instance().Remove(source, *this);
}

void PopText::Finished()
{
    // The steps below drop references to this text; without one of its own it could be destroyed
    // in the middle of the method.
    const Ref<PopText> self = this;
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    holder->RemoveFromParent();
    for (Ref<engine::Drawable>* flair : {&flairLeft, &flairRight}) {
        if (!*flair)
            continue;
        (*flair)->RemoveFromParent();
        // The cast holds because AddFlair is the only source of these two fields.
        Flairs::Instance().ReturnObject(static_cast<CritFlair*>(flair->Get()));
        *flair = nullptr;
    }
    PopTexts& all = PopTexts::Instance();
    all.Remove(source, *this);
    all.Pool.ReturnObject(this);
}

}
