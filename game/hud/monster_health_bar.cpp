/*
 * Shows health as one or more bars lying on each other, with the lowest health in bar 0. The real
 * health changes at once and moves the fill; the displayed health trails behind and moves the
 * light fill. A loss runs from SetHealth through DropTo and DrainCurrentBar, then bar by bar
 * through DrainNextBar until Drained. Init has to come first, since it makes the bars and shares
 * out the health; until then SetHealth does nothing. Being hidden means that the frame has no
 * parent, and the placing of texts and counter depends on it.
 */
#include "game/hud/monster_health_bar.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/hud/health_bar_fill.h"

namespace game
{

using engine::Drawable;
using engine::SimpleTween;
using engine::SimpleTweenQuad;

namespace
{

constexpr float aboveBar = 4; // room for the name's outline
constexpr float shade = 0.65f; // of bars that lie under the current one
constexpr std::int32_t mostBars = 40; // on each other; more would only cost memory

std::int32_t CountChunks(const ChunkInfo& info, Quad health)
{
    // Without a given number there is one chunk for each point of health: 250 health makes 250
    // chunks, 5000 makes 1000, and less than 1 still makes one.
    constexpr std::int32_t most = 1000; // more are far narrower than a pixel
    return std::clamp(info.NumChunks.value_or(static_cast<std::int32_t>(health)), 1, most);
}

// Armor breaks part by part, and the rounded health of the parts that are left may lie a little above their end.
Quad RoundedDown(Quad health)
{
    // For 1000 health this takes off a millionth of a point: enough to keep a value on a border in
    // the lower part, too little to be seen.
    return health * (1 - 1e-9);
}

std::string Clip(std::string_view name)
{
    return base::Concat(engine::IsConsole() ? "Console" : "", name);
}

const char* TextFont()
{
    return engine::IsConsole() ? "Zhavarr18" : "Zhavarr14";
}

float Pulse(float part, float, float, float length)
{
    constexpr float rise = 0.3f, most = 0.15f;
    // The scale peaks at 1.15 after 30% of the time and then falls back, fast at first. For a
    // length of 0.8 that is 1.15 at 0.24, about 1.04 at 0.52 and 1 at the end.
    part /= length;
    if (part < rise)
        return 1 + most * part / rise;
    const float left = 1 - (part - rise) / (1 - rise);
    return 1 + most * left * left;
}

bool IsShownTag(Symbol tag)
{
    const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("enemy_hover_tags"_sym);
    if (!rule)
        return false;
    const std::vector<Symbol> shown = SafeRead::ListSymbol(rule->Rule, "tags"_sym);
    return std::ranges::find(shown, tag) != shown.end();
}

}

MonsterHealthBar::MonsterHealthBar(std::string_view outerBarClip, Vector2 outerPadding)
    : holder(New<Drawable>()),
      frame(New<Drawable>()),
      fills(New<Drawable>()),
      overChunks(New<Drawable>()),
      centeredOverlays(New<Drawable>()),
      nameText(engine::AddLabel(*this, "", TextFont(), {.outlined = true})),
      healthText(engine::AddLabel(*this, "", TextFont(), {.outlined = true})),
      tagText(engine::AddLabel(*this, "", TextFont(), {.outlined = true})),
      endWidth(engine::IsConsole() ? 11 : 8),
      innerPadding(engine::IsConsole() ? Vector2{6, 4} : Vector2{5, 3})
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    SetOuterBarClip(outerBarClip, outerPadding);
    // The labels are children already, so index 0 puts the bar below them.
    addChildAt(holder, 0);
    addChild(centeredOverlays);
}

// Init reads the bar's height from the frame, and SetHealth sets the frame's width and place.
// After a change of clip the new padding shows with the next SetHealth, the new height only with
// the next Init.
void MonsterHealthBar::SetOuterBarClip(std::string_view name, Vector2 outerPadding)
{
    frame->LoadFromGraphicName(name.empty() ? Clip("HealthBarBG") : name);
    frame->SetNineRect({0.45f, 0.4f, 0.55f, 0.6f});
    frame->ResetNineSliceSize();
    padding = outerPadding;
}

InnerBarGraphics MonsterHealthBar::GraphicsOfLayer(std::int32_t layer) const
{
    // Own graphics serve every layer alike. Otherwise the bottom layer is red and those above it
    // are yellow. Layers below 0 count as the bottom one, since ShowCounter asks for the layer
    // under the front bar, which is -1 for bar 0.
    if (ownGraphics)
        return *ownGraphics;
    if (layer <= 0)
        return {Clip("HealthBarRed"), Clip("HealthBarRedLight"), {1, 0, 0, 1}};
    return {Clip("HealthBarYellow"), Clip("HealthBarYellowLight"), {1, 235 / 255.f, 4 / 255.f, 1}};
}

void MonsterHealthBar::Init(MonsterDef* monster, Quad fullHealth, std::optional<float> width, const ChunkInfo* chunks,
    std::int32_t numBars, const InnerBarGraphics* graphics, std::optional<std::int32_t> remainingBarsCounter,
    std::string_view name)
{
    // A bar can be used again for another monster. Overlay and tweens still work on the former
    // bars and health, so they end before either is replaced.
    CancelChunkOverlay();
    brighten.Stop();
    drain.Stop();
    if (counter)
        counter->RemoveFromParent();
    def = monster;
    // Kept as copies, because they are needed after Init: the graphics for the counter's colour,
    // the chunks whenever the maximum changes.
    ownGraphics = graphics ? std::optional(*graphics) : std::nullopt;
    chunkInfo = chunks ? std::optional(*chunks) : std::nullopt;
    countedBars = remainingBarsCounter;
    maxHealth = fullHealth;
    barWidth = width.value_or(DefaultBarWidth);
    endWidth = engine::IsConsole() ? 11 : 8;
    barHeight = frame->OriginalHeight() > 0 ? frame->OriginalHeight() : 25;
    chunkCount = chunks ? CountChunks(*chunks, fullHealth) : 1;

    bars.resize(static_cast<std::size_t>(std::clamp(numBars, 1, mostBars)));
    fills->RemoveAllChildren();
    separators.clear();
    for (std::size_t i = 0; i < bars.size(); ++i) {
        const InnerBarGraphics look = GraphicsOfLayer(static_cast<std::int32_t>(i));
        // Each light part is added before its fill, and each bar after the one below it. So a fill
        // covers its light part, which shows only where it is longer, and a higher bar covers the
        // lower ones.
        for (const auto& [part, graphic] :
            {std::pair{&bars[i].Light, &look.LightBar}, std::pair{&bars[i].Fill, &look.Bar}}) {
            if (!*part)
                *part = New<HealthBarFill>();
            (*part)->SetFill(*graphic);
            fills->addChild(*part);
        }
    }
    // Has to come before DivideHealth, which places the chunks within FillWidth.
    if (chunkInfo)
        WidenForChunks();
    DivideHealth();

    // The holder's origin is the middle of the bar, so that PulseHealthBar scales it evenly to all
    // sides. The layer over the chunks takes this shift back and counts from the bar's left edge.
    holder->SetPosition({barWidth / 2, padding.y + barHeight / 2});
    overChunks->SetPosition({-holder->X(), padding.y - holder->Y()});
    centeredOverlays->SetX(barWidth / 2);
    SetHealth(fullHealth, false, true);
    for (Drawable* const text : {nameText.Get(), healthText.Get(), tagText.Get()})
        text->SetVisible(true);
    SetName(name);
    UpdateMonsterTagDisplay();
    fadeDetails.Stop();
    SetDetailsAlpha(0);
    fadeTexts.Stop();
    textsCovered = false;
    SetTextsAlpha(1);
    // All is laid out by now, but the bar waits out of sight until a SetHealth with show or a call
    // of Show. The name stays visible.
    Hide();
}

void MonsterHealthBar::SetMaxHealth(Quad max, Quad now)
{
    // The overlay belongs to a chunk of the old division, so it goes before the health is divided
    // anew. The number of bars stays the same, and the new health is set without a tween.
    CancelChunkOverlay();
    maxHealth = max;
    if (chunkInfo)
        chunkCount = CountChunks(*chunkInfo, max);
    DivideHealth();
    SetHealth(now, false, false);
}

void MonsterHealthBar::ReturnInnerClips()
{
    if (bars.size() > 1)
        bars.resize(1);
}

// --- Which health lies where

void MonsterHealthBar::DivideHealth()
{
    const auto count = static_cast<std::int32_t>(bars.size());
    // The last bar takes what the division leaves over. 10 chunks on 3 bars make 3, 3 and 4; with
    // 1000 health the bars hold 300, 300 and 400 and start at 0, 300 and 600. Without chunks all
    // bars hold the same.
    const std::int32_t chunksInBar = std::max(1, chunkCount / count);
    Quad start = 0;
    for (InnerBar& bar : bars) {
        const bool last = &bar == &bars.back();
        const std::int32_t chunks = !chunkInfo ? 1 : last ? chunkCount - chunksInBar * (count - 1) : chunksInBar;
        bar.Start = start;
        bar.Amount = chunkInfo ? maxHealth / chunkCount * chunks : maxHealth / count;
        DivideBar(bar, std::max(1, chunks));
        start += bar.Amount;
    }
}

// The parts at both ends are as wide as the ends of the graphic; the others share what is left.
void MonsterHealthBar::DivideBar(InnerBar& bar, std::int32_t chunks) const
{
    const float width = FillWidth(), gap = chunkInfo ? chunkInfo->Separator.Width : 0;
    bar.Chunks.resize(static_cast<std::size_t>(chunks));
    // Example: a width of 106, ends of 8, 5 chunks and a gap of 2. The inner chunks get 30 each,
    // so the borders lie at 8, 38, 68 and 98, and half a gap on each side makes the chunks 0 to 7,
    // 9 to 37, 39 to 67, 69 to 97 and 99 to 106. Two chunks just halve the width.
    const float atEnds = chunks > 2 ? endWidth : width / 2;
    const float between = chunks > 2 ? (width - 2 * endWidth) / static_cast<float>(chunks - 2) : 0;
    for (std::int32_t i = 0; i < chunks; ++i) {
        Chunk& chunk = bar.Chunks[static_cast<std::size_t>(i)];
        // End is an amount of health, From and To are places in the fill. Each End is worked out
        // from the bar's start, so rounding errors don't add up.
        chunk.End = bar.Start + bar.Amount * (i + 1) / chunks;
        const auto edge = [&](std::int32_t at) { return atEnds + between * static_cast<float>(at - 1); };
        chunk.From = i == 0 ? 0 : edge(i) + gap / 2;
        chunk.To = i == chunks - 1 ? width : edge(i + 1) - gap / 2;
    }
}

std::int32_t MonsterHealthBar::InnerBar::ChunkAt(Quad at) const
{
    // A border belongs to the chunk below it: with chunks that end at 25, 50 and 75, 50 lies in
    // chunk 1 and 51 in chunk 2. Health past the last end counts to the last chunk.
    const auto found
        = std::ranges::find_if(Chunks, [end = RoundedDown(at)](const Chunk& chunk) { return chunk.End >= end; });
    return static_cast<std::int32_t>(std::min<std::ptrdiff_t>(found - Chunks.begin(), std::ssize(Chunks) - 1));
}

std::int32_t MonsterHealthBar::BarAt(Quad at) const
{
    // Same rule as for chunks: with ends at 300, 600 and 1000, 600 is still in bar 1, and 0 is in
    // bar 0.
    const auto found
        = std::ranges::find_if(bars, [end = RoundedDown(at)](const InnerBar& bar) { return bar.End() >= end; });
    return static_cast<std::int32_t>(std::min<std::ptrdiff_t>(found - bars.begin(), std::ssize(bars) - 1));
}

float MonsterHealthBar::FillAt(const InnerBar& bar, Quad at) const
{
    // A bar without any health leaves by one of these two returns, so the division below doesn't
    // meet a zero.
    if (at >= bar.End())
        return FillWidth();
    if (at <= bar.Start)
        return 0;
    const Chunk& chunk = bar.Chunks[static_cast<std::size_t>(bar.ChunkAt(at))];
    const auto part = static_cast<float>(static_cast<double>((at - bar.Start) / (chunk.End - bar.Start)));
    return chunk.To * part + chunk.From * (1 - part);
}

void MonsterHealthBar::DrawFills(bool light, Quad upTo)
{
    const float width = FillWidth();
    for (std::size_t i = 0; i < bars.size(); ++i) {
        // Bars below the current one are drawn full even if the health has already fallen into
        // them. Their loss shows once DrainNextBar makes them current.
        const bool full = static_cast<std::int32_t>(i) < current;
        (light ? bars[i].Light : bars[i].Fill)->Draw(width, full ? width : FillAt(bars[i], upTo), endWidth);
    }
}

// --- Health changes

void MonsterHealthBar::SetHealth(Quad to, bool tween, bool show)
{
    if (bars.empty())
        return;
    to = Quad::Max(to, 0);
    if (show)
        Show();
    fills->SetPosition({innerPadding.x - barWidth / 2, innerPadding.y - barHeight / 2});
    frame->SetWidth(barWidth + 2 * padding.x);
    frame->SetPosition({-barWidth / 2 - padding.x, -barHeight / 2 - padding.y});
    health = to;
    if (detailsAlpha > 0)
        WriteHealth();
    drain.Stop();
    // Compared with the displayed health, not the last real one: a second hit during a drain goes
    // on from where the light fill is. A heal above that point jumps there at once.
    if (tween && to < displayed)
        return DropTo(to);
    displayed = to;
    // Comes before DrawFills, which draws by the current bar. It shades only when that bar
    // changes, so ShadeBars is called again below for the new health.
    MakeCurrent(BarAt(to), false);
    DrawFills(true, to);
    DrawFills(false, to);
    ShadeBars(false);
    UpdateChunks();
    AddChunkOverlay();
}

// The fill is there at once; the light one follows, bar by bar.
void MonsterHealthBar::DropTo(Quad to)
{
    constexpr double deathTime = 0.13;
    const auto part = [&] { return maxHealth > 0 ? static_cast<double>((displayed - to) / maxHealth) : 0; };
    // A death blow that takes more than half of the maximum skips the upper bars. From 900 of 1000
    // on bars of 300, 300 and 400, the drain starts at 300 in bar 0.
    if (to <= 0 && part() > 0.5 && displayed > bars.front().Amount) {
        displayed = bars.front().Amount;
        MakeCurrent(0, true);
    }
    // Bigger losses drain longer: from 900 to 500 of 1000 takes 0.2 + 0.2 * 0.4 = 0.28. Death
    // takes at most 0.13.
    drainTime = 0.2 + 0.2 * part();
    if (to <= 0)
        drainTime = std::min(drainTime, deathTime);
    MakeCurrent(BarAt(displayed), true);
    DrainCurrentBar();
    if (chunkInfo && Current().ChunkAt(health) != overlayChunk)
        ClearChunkOverlay();
}

void MonsterHealthBar::DrainCurrentBar()
{
    DrawFills(false, health);
    const Quad start = Current().Start;
    const auto update = Bind<&MonsterHealthBar::ShowDisplayedHealth>(this);
    // The time is split by the health lost in each bar. From 700 to 500 with a border at 600, a
    // drain of 0.24 spends 0.12 here and leaves 0.12 for the next bar. Only the last stretch eases
    // out, so that the drain doesn't slow down at each border.
    if (health < start && current > 0) {
        const double time = drainTime * static_cast<double>((displayed - start) / (displayed - health));
        drainTime -= time;
        drain.Init(update, SimpleTweenQuad::EaseLinear, displayed, start, static_cast<float>(time));
        drain.OnFinish = Bind<&MonsterHealthBar::DrainNextBar>(this);
    } else {
        drain.Init(update, SimpleTweenQuad::QuadEaseOut, displayed, health, static_cast<float>(drainTime));
        drain.OnFinish = Bind<&MonsterHealthBar::Drained>(this);
    }
    // ChunkAt(0) is chunk 0, so without the special case the count would start at chunk 1 even at
    // death.
    BreakChunks(health == 0 ? 0 : Current().ChunkAt(health) + 1);
}

void MonsterHealthBar::DrainNextBar()
{
    // -1 matches no chunk, so an index from the bar above isn't taken for one in this bar.
    overlayChunk = -1;
    MakeCurrent(std::max(0, current - 1), true);
    DrainCurrentBar();
}

void MonsterHealthBar::Drained()
{
    // Hiding waits for the end of the drain, so the last hit can still be seen.
    if (health <= 0)
        return Hide();
    ShadeBars(true);
    AddChunkOverlay();
}

void MonsterHealthBar::ShowDisplayedHealth(Quad now)
{
    // Called by the drain tween. Only the light fill moves here, since DrainCurrentBar has already
    // drawn the other at the real health.
    displayed = now;
    DrawFills(true, now);
    UpdateChunks();
}

void MonsterHealthBar::MakeCurrent(std::int32_t bar, bool tween)
{
    // The fills aren't drawn here; callers do that afterwards, when the current bar is right.
    if (std::exchange(current, bar) != bar)
        ShadeBars(tween);
}

void MonsterHealthBar::ShadeBars(bool tween)
{
    if (countedBars)
        ShowCounter();
    brighten.Stop();
    // Taken from the real health, so the bar where a drain will end lights up before the light
    // fill gets there.
    const std::int32_t front = BarAt(health);
    for (std::size_t i = 0; i < bars.size(); ++i) {
        HealthBarFill& fill = *bars[i].Fill;
        const float now = fill.Tint().r;
        // Bar 0 is never shaded, so at most one fill has to grow bright and a single tween is
        // enough. From 0.65 to 1 it takes 0.175.
        const bool bright = i == 0 || static_cast<std::int32_t>(i) == front;
        const auto paint = [&fill](float value) { fill.SetTint(Color{value, value, value, 1}); };
        if (!bright)
            paint(shade);
        else if (now != 1 && tween)
            brighten.Init(Bind(&fill, paint), SimpleTween::EaseLinear, now, 1, (1 - now) * 0.5f);
        else
            paint(1);
    }
}

void MonsterHealthBar::ShowCounter()
{
    // Needs countedBars to be set, which callers check. With a count of 1, front bar 2 shows 2 and
    // bar 1 shows 1; at bar 0 nothing is left and the counter goes.
    const std::int32_t front = BarAt(health), left = front - 1 + *countedBars;
    if (left < 1 || !frame->HasParent()) {
        if (counter)
            counter->RemoveFromParent();
        return;
    }
    if (!counter) {
        counter = New<Drawable>();
        const auto back = engine::AddGraphic(*counter, "HealthBarCounter");
        back->SetScale(engine::IsConsole() ? 0.75f : 0.5f);
        counterGlow = engine::AddGraphic(*back, "HealthBarCounterBG", {0, -2});
        counterText = engine::AddLabel(*counter, "", TextFont());
    }
    if (!counter->HasParent())
        addChildAt(counter, 0);
    // The glow has the colour of the bar that appears next.
    counterGlow->SetTint(GraphicsOfLayer(front - 1).Tint);
    engine::ChangeText(*counterText, base::Concat(left));
    counterText->SetPosition({-counterText->TextWidth() / 2, -counterText->TextHeight() / 2 - 1});
    counter->SetPosition({engine::IsConsole() ? -8.f : -4.f, barHeight / 2});
}

// --- Texts

void MonsterHealthBar::SetName(std::string_view name)
{
    std::string line(name);
    // With a monster, an empty name falls back to the monster's own, and the level is added.
    // Without one, the text stays as given.
    if (def)
        line = base::Concat(name.empty() ? def->Name : line, " ",
            game::Text("hero_list_item_level"_sym, "Lvl $(amount)", {{"$(amount)", def->Level}}));
    engine::ChangeText(*nameText, line);
    nameText->SetPosition({(barWidth - nameText->TextWidth()) / 2, -nameText->TextHeight() - aboveBar});
    nameText->SetVisible(true);
    PlaceTexts();
}

void MonsterHealthBar::HideName()
{
    // Hides all three texts. SetName brings back only the name, Init all of them.
    for (Drawable* const text : {nameText.Get(), healthText.Get(), tagText.Get()})
        text->SetVisible(false);
}

void MonsterHealthBar::WriteHealth()
{
    engine::ChangeText(*healthText,
        base::Concat(engine::Utils::FormatBigNumber(health), " / ", engine::Utils::FormatBigNumber(maxHealth), " ",
            game::Text("hp"_sym, "HP")));
    healthText->SetX((barWidth - healthText->TextWidth()) / 2);
}

void MonsterHealthBar::UpdateMonsterTagDisplay()
{
    if (!def)
        return;
    std::vector<std::string> names;
    for (const Symbol tag : def->Tags())
        if (IsShownTag(tag))
            names.push_back(
                game::Text(Symbol(base::Concat("enemy_tag_", tag)), engine::Utils::Capitalized(tag.Text())));
    engine::ChangeText(*tagText, base::Join(names, ", "));
    tagText->SetX((barWidth - tagText->TextWidth()) / 2);
}

void MonsterHealthBar::PlaceTexts()
{
    // The overlays sit above the name, so each change of the name has to end here. While the bar
    // is hidden, health and tags move up into its place.
    centeredOverlays->SetY(nameText->Y() - nameText->TextHeight());
    const float below = frame->HasParent() ? barHeight : 0;
    healthText->SetY(below);
    tagText->SetY(below + healthText->TextHeight());
}

void MonsterHealthBar::SetDetailsAlpha(float to)
{
    detailsAlpha = to;
    // The alpha is a product of two fades: FadeTag moves one factor, CoverTexts the other. Both
    // can run at once without undoing each other; half of each gives 0.25.
    healthText->SetAlpha(detailsAlpha * textsAlpha);
    tagText->SetAlpha(detailsAlpha * textsAlpha);
}

void MonsterHealthBar::SetTextsAlpha(float to)
{
    textsAlpha = to;
    nameText->SetAlpha(to);
    SetDetailsAlpha(detailsAlpha);
}

Rect MonsterHealthBar::TextsOnScreen() const
{
    if (!nameText->Visible() || nameText->Text().empty())
        return {};
    // The lower end is that of the lowest text in sight: the name while the details are faded out,
    // otherwise the tags, or the health if there are no tags.
    const Drawable& lowest = detailsAlpha == 0 ? *nameText : tagText->Text().empty() ? *healthText : *tagText;
    const Vector2 from = LocalToGlobal(nameText->Position());
    const Vector2 to = LocalToGlobal({nameText->X() + nameText->TextWidth(), lowest.Y() + lowest.TextHeight()});
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

void MonsterHealthBar::CoverTexts(bool covered)
{
    constexpr float time = 0.2f;
    // Repeating the same state does nothing, so frequent calls don't start the fade over.
    if (std::exchange(textsCovered, covered) == covered)
        return;
    fadeTexts.Init(
        Bind<&MonsterHealthBar::SetTextsAlpha>(this), SimpleTween::EaseLinear, textsAlpha, covered ? 0 : 1, time);
}

void MonsterHealthBar::FadeTag(bool show)
{
    constexpr float time = 0.25f;
    // SetHealth doesn't write the text while it is invisible, so it may be out of date when it
    // fades in.
    WriteHealth();
    PlaceTexts();
    // A fade that turns round halfway takes only its share of the time: from 0.4 to 1 it is 0.15.
    const float now = detailsAlpha, to = show ? 1.f : 0.f;
    fadeDetails.Init(
        Bind<&MonsterHealthBar::SetDetailsAlpha>(this), SimpleTween::EaseLinear, now, to, time * std::abs(to - now));
}

// --- Show and hide

void MonsterHealthBar::Show()
{
    for (Drawable* const part : {frame.Get(), fills.Get(), overChunks.Get()})
        holder->addChild(part);
    PlaceTexts();
    if (countedBars)
        ShowCounter();
}

void MonsterHealthBar::Hide()
{
    for (Drawable* const part : {frame.Get(), fills.Get(), overChunks.Get()})
        part->RemoveFromParent();
    if (counter)
        counter->RemoveFromParent();
    drain.Stop();
    // A drain may have been cut off midway; without this the next hit would start from its old
    // value.
    displayed = health;
    PlaceTexts();
}

void MonsterHealthBar::AddOverlay(Drawable& child, std::int32_t index)
{
    centeredOverlays->addChildAt(&child, index);
}

void MonsterHealthBar::PulseHealthBar()
{
    // Pulse ignores the 0 and 1 and returns the scale itself. Only the holder is scaled, so texts,
    // counter and overlays keep their size.
    pulse.Init(Bind(holder, [holder = holder.Get()](float scale) { holder->SetScale(scale); }), &Pulse, 0, 1, 0.8f);
    pulse.OnFinish = Bind(holder, [holder = holder.Get()] { holder->SetScale(1); });
}

}
