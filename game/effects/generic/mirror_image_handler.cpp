/*
 * Places timed images of one hero on others in the formation, each with a picture in the slot and
 * the effects that match the receiver's tags. Init maps tags to effect definitions, and AddEffect
 * hooks the frame-by-frame Update, which ages and fades images, removes ended ones, plays the cast
 * animation ahead of time and adds an image when the cooldown runs out. All this works on the
 * images table, where AddImage and RemoveImage keep effects and pictures together. Slot and skin
 * changes replace pictures through Show, and a stat records the most images seen next to the hero.
 */
#include "game/effects/generic/mirror_image_handler.h"

#include "base/number.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/game_text.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float mostAlpha = 0.5f; // of an image

// The placeholders stay unfilled, because the text goes into an effect definition; Describe below
// fills in a finished number instead. An empty result tells Init to set no override.
std::string DescribeOn(Symbol tag) // what the hero receives
{
    if (tag == "dps"_sym)
        return Text("mirror_image_dps_effect_desc"_sym, "DPS: Increases the Damage of $target by $amount%");
    if (tag == "support"_sym)
        return Text(
            "mirror_image_support_effect_desc"_sym, "Support: Increases the Damage of all Valdruns by $amount%");
    if (tag == "tanking"_sym)
        return Text(
            "mirror_image_tanking_effect_desc"_sym, "Tanking: Increases all healing received by $target by $amount HP");
    return {};
}

std::string Describe(Symbol tag, std::string_view amount)
{
    if (tag == "dps"_sym)
        return Text(
            "mirror_image_desc_dps"_sym, "DPS: Increases the Valdrun's Damage by $amount%", {{"$amount", amount}});
    if (tag == "support"_sym)
        return Text("mirror_image_desc_support"_sym, "Support: Increases the damage of all Valdruns by $amount%",
            {{"$amount", amount}});
    if (tag == "tanking"_sym)
        return Text("mirror_image_desc_tanking"_sym, "Tanking: Increases all incoming healing by $amount HP",
            {{"$amount", amount}});
    return {};
}

}

void MirrorImageHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // A repeated Init must not keep tags from the data before.
    defsByTag.Clear();
    const Json& effects = Data()["tagged_effects"_sym];
    // A dictionary in the data replaces the three default definitions entirely, even if it names
    // fewer tags. Values that are not text are passed over.
    if (const Json::Dictionary* const own = effects.AsDictionary()) {
        for (const auto& [name, value] : *own)
            if (const auto text = value.AsText()) {
                Json data;
                if (const std::string description = DescribeOn(name.AsSymbol()); !description.empty())
                    data.Set("override_key_desc"_sym, description);
                defsByTag[name.AsSymbol()] = EffectDef::GetEffectDefFromString(*text, data);
                defsByTag[name.AsSymbol()]->IsFormationAbility = true;
            }
        return;
    }
    for (const auto& [tag, id] : {std::pair("dps"_sym, 794), {"support"_sym, 795}, {"tanking"_sym, 796}})
        defsByTag[tag] = OstvarsGameDataSet::Instance().GetEffectDefByID(id);
}

void MirrorImageHandler::AddEffect()
{
    using H = MirrorImageHandler;
    if (!hero)
        return;
    listen(hero->EffectKeys(), "mirror_image_duration"_sym, Bind<&H::DurationChanged>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->HeroSkinChanged, Bind<&H::SkinChanged>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    // The first image also waits for a full cooldown, while untilShown at zero lets the countdown
    // appear with the first step of time.
    untilNext = SafeRead::Float(Data(), "cooldown"_sym);
    hasCast = false;
    untilShown = 0;
    // Called once by hand, since the listener reports only later changes and the description needs
    // a value now.
    DurationChanged();
}

void MirrorImageHandler::RemoveEffect()
{
    RemoveAll();
}

void MirrorImageHandler::RemoveAll()
{
    // Starts from the beginning each time, because RemoveImage takes the entry out of the table.
    // The key is copied so that it does not vanish with its entry.
    while (!images.IsEmpty())
        RemoveImage(Weak<Hero>((*images.begin()).key));
}

// --- Time

// The same while he is dead or benched.
float MirrorImageHandler::Duration() const
{
    return static_cast<float>(
        hero->EffectKeys().GetEffectKeyValue("mirror_image_duration"_sym, {}, SafeRead::Float(Data(), "duration"_sym),
            EffectKeyCombineMode::Multiplicative, {.Controller = controller, .AlwaysAllowFrom = hero}));
}

void MirrorImageHandler::DurationChanged()
{
    effect->CustomDescriptionData().Set("duration"_sym, Duration());
}

void MirrorImageHandler::Update(float elapsed)
{
    constexpr float fadeTime = 10; // from full alpha; the image starts at half
    // Cooldown, ages and fading all stand still while game timers are paused or this hero has no
    // slot.
    if (!controller->ShouldGameTimersRun() || !hero->Slot())
        return;
    untilNext -= elapsed;
    ShowCountdown(elapsed);
    // Read again in each update, so a changed duration also applies to images already out.
    const float duration = Duration();
    // Collected first and removed after the loop, because RemoveImage changes the table being
    // walked. An image whose hero no longer exists ends as well.
    std::vector<Weak<Hero>> ended;
    for (auto& [on, image] : images) {
        image.Age += elapsed;
        if (!on || image.Age >= duration) {
            ended.emplace_back(on);
            continue;
        }
        // With a duration of 30, an image aged 22 would get 0.8 and is held at 0.5; at 27 it has
        // 0.3. Fading is therefore visible in the last five seconds.
        if (image.Picture)
            image.Picture->SetAlpha(std::min(mostAlpha, (duration - image.Age) / fadeTime));
    }
    for (const Weak<Hero>& on : ended)
        RemoveImage(on);
    // Comes before the cooldown is reset, so a figure that is not loaded, whose lead time is zero,
    // still gets its cast in the update that ends the cooldown.
    Cast();
    if (untilNext <= 0) {
        // Restarts even when Choose finds nobody, so the next attempt is a full cooldown away.
        untilNext = SafeRead::Float(Data(), "cooldown"_sym);
        hasCast = false;
        if (Hero* const chosen = Choose())
            AddImage(*chosen);
    }
    CountNeighbours();
}

void MirrorImageHandler::ShowCountdown(float elapsed)
{
    if ((untilShown -= elapsed) >= 0)
        return;
    // Brings the value back into the range from 0 to 1 and keeps the fraction, so the display
    // refreshes about once a second without drifting: -0.02 becomes 0.98, and -2.3 after a long
    // frame becomes 0.7.
    untilShown -= std::floor(untilShown);
    effect->SetTimeRemainingOverride(base::ToInt32(base::RoundEven(untilNext)));
    effect->FireDescriptionUpdated();
}

void MirrorImageHandler::Cast()
{
    const engine::Drawable& figure = Character()->HeroGraphic();
    const std::int32_t sequence = SafeRead::Int(Data(), "anim_sequence"_sym, 4);
    const float frames = figure.Loaded() ? static_cast<float>(figure.GetSequenceLength(sequence)) : 0;
    // Starts early enough for the animation to end with the cooldown: 30 frames at 15 per second
    // begin 2 seconds before. The lower bound of 1 prevents a division by zero.
    if (hasCast || untilNext > frames / std::max(1.f, figure.Framerate()))
        return;
    // Set even if the hero is attacking, so a cast skipped for that reason is not made up for
    // later in the same cooldown.
    hasCast = true;
    if (!hero->Attacking())
        PlayAnimation(sequence, Bind(this, [] { return true; }), Bind(this, [this] {
            // Asked again, because the character may be gone by the time the animation ends.
            if (Character())
                Character()->SetNormalGraphicState();
        }));
}

// --- Images

Hero* MirrorImageHandler::Choose() const
{
    std::vector<Hero*> others = formation->GetNonEscortHeroes();
    // Heroes who already carry an image are left out, so nobody has two.
    std::erase_if(others, [this](Hero* one) { return one == hero || images.Contains(one); });
    // After the shuffle, the first hero to match a preference is a random one among those who
    // match, and the first of the list is a random substitute when none does. Matching a single
    // preference is enough.
    engine::Utils::Shuffle(others);
    std::vector<std::string> preferred;
    for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey(
             "mirror_image_preference"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams()))
        preferred.push_back(SafeRead::GetString(key->Data(), "tag"_sym));
    const auto found = std::ranges::find_if(others, [&](const Hero* one) {
        return std::ranges::any_of(
            preferred, [&](const std::string& tags) { return one->ParseTagExpression(tags, false, false); });
    });
    return found != others.end() ? *found : others.empty() ? nullptr : others.front();
}

void MirrorImageHandler::AddImage(Hero& on)
{
    Image image;
    // A hero with several known tags receives an effect for each; one with none still gets the
    // picture.
    for (const Symbol tag : on.Tags())
        if (const Ref<EffectDef> def = defsByTag.Get(tag)) {
            image.Effects.push_back(Begin(def, on, {.Owner = hero}));
            image.Effects.back()->SetName(effect->Name());
        }
    // Stored before Show, which sets Picture on the image it is given; on the local copy that
    // picture would be lost to the table.
    images[&on] = image;
    Show(on, images[&on]);
}

void MirrorImageHandler::RemoveImage(const Weak<Hero>& on)
{
    // Copied and taken out before its effects end, so code that runs meanwhile no longer counts
    // this image.
    Image ended = images.Get(on);
    images.Remove(on);
    if (ended.Picture)
        ended.Picture->RemoveFromParent();
    for (Ref<Effect>& one : ended.Effects)
        End(one);
}

void MirrorImageHandler::Show(const Hero& on, Image& image)
{
    if (!on.Slot())
        return;
    const auto picture = New<engine::Drawable>(GetPropertyValue("mirror_graphic"_sym, 0));
    picture->SetMouseEnabled(false);
    picture->SetPosition({-50, -100});
    // A replacement takes over the alpha of the picture before it, so a fading image does not
    // flash back to half.
    picture->SetAlpha(image.Picture ? image.Picture->Alpha() : mostAlpha);
    picture->gotoAndPlay(0);
    // At index 0 it lies behind whatever else the slot's graphic holds.
    on.Slot()->HeroGraphic().addChildAt(picture, 0);
    if (const Ref<engine::Drawable> before = std::exchange(image.Picture, picture))
        before->RemoveFromParent();
}

void MirrorImageHandler::SlotChanged(ActiveCampaignData&, Hero& changed, FormationSlot*, FormationSlot* to)
{
    if (&changed == hero) {
        // Leaving the formation ends all images, but a move to another slot keeps them.
        if (!to)
            RemoveAll();
        return;
    }
    if (!images.Contains(&changed))
        return;
    if (!to)
        return RemoveImage(&changed);
    // Never cleared for this image, so a hero moved next to this one does not count in
    // CountNeighbours.
    images[&changed].HasMoved = true;
    Show(changed, images[&changed]);
}

void MirrorImageHandler::SkinChanged(ActiveCampaignData&, Hero& changed)
{
    // Only this hero's skin matters, since the pictures are of him and not of those who carry
    // them.
    if (&changed == hero)
        for (auto& [on, image] : images)
            if (on)
                Show(*on, image);
}

std::int32_t MirrorImageHandler::CountActiveEffectsOn(const Hero& on) const
{
    const Image* const image = images.Find(const_cast<Hero*>(&on));
    return image ? static_cast<std::int32_t>(std::ranges::count_if(
                       image->Effects, [](const Ref<Effect>& one) { return one && one->EffectActive(); }))
                 : 0;
}

void MirrorImageHandler::CountNeighbours()
{
    // Only a full formation counts, which also means that each adjacent slot has a hero to look
    // up.
    if (!std::ranges::all_of(formation->Slots(), &FormationSlot::HasHero))
        return;
    const auto count = std::ranges::count_if(hero->AdjSlots(), [this](const FormationSlot* slot) {
        const Image* const image = images.Find(slot->GetHero());
        return image && !image->HasMoved;
    });
    // The stat is a record: after a 3, a later count of 2 or 3 changes nothing.
    if (count <= StatHandler().TolvekAdjacentMirrors)
        return;
    StatHandler().TolvekAdjacentMirrors = static_cast<std::int32_t>(count);
    StatHandler().StatChanged("TolvekAdjacentMirrors"_sym);
}

std::string MirrorImageHandler::GetMirrorEffectDetailsDesc() const
{
    const Quad percent = effectKey->GetDefaultComputedAmount("amount"_sym);
    std::string text;
    for (const auto& [tag, def] : defsByTag) {
        // The effect's own amount scaled by this key's percentage: 200 at 50 percent shows 100. A
        // definition without key parameters shows 0.
        const Quad amount = def && def->BaseEffectKeyParams
            ? SafeRead::Quad(def->BaseEffectKeyParams->Data(), "amount"_sym) * percent / 100
            : 0;
        text += Describe(tag, engine::Utils::FormatBigNumber(amount)) + "\n";
    }
    return text;
}

}
