#pragma once

#include "engine/display/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

// Base of half of the handlers. A subclass's Init calls BaseActiveEffectKeyHandler::Init(key) first, which sets the
// fields. Buffs, a pause, queued animations, overlays and a form end with the ability, too.
class BaseActiveEffectKeyHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void KeyRemoved(EffectKey&) override;
    const Json& Data() const;
    IEffectSource* EffectSource() const;
    std::vector<IEffectOwner*> EffectTargets() const;
    Hero* GetHero() const { return hero; }
    bool HasEffectStacks() const; // whether the key has stacks and they are active
    bool IsPermanentEffect() const; // source is a hero's permanent effect
    FormationCharacter* Character() const;
    FormationCharacter* Companion() const;
    FormationCharacter* GetCompanion(std::int32_t index) const;
    engine::Drawable* CharacterLayer() const; // none without slot or screen
    UserStatHandler& StatHandler(); // account
    UserInstanceStatHandler& StatHandlerInstanced(); // party
    UserEventDispatcher& UserEvents();
    // A value from the key's data; the hero's skin may override it.
    bool GetPropertyValue(Symbol name, bool fallback) const;
    std::int32_t GetPropertyValue(Symbol name, std::int32_t fallback) const;
    float GetPropertyValue(Symbol name, float fallback) const;
    double GetPropertyValue(Symbol name, double fallback) const;
    std::string GetPropertyValue(Symbol name, const char* fallback) const;
    Json GetPropertyValue(Symbol name, const Json& fallback) const;
    // The effect's key whose index the data have under this name, and its stacks; or none.
    EffectKeyHandler* KeyAt(Symbol name, std::int32_t usual = 0) const;
    EffectStacks* StacksAt(Symbol name, std::int32_t usual = 0) const;
    void ApplyBuffEffectKeys();
    void UnapplyBuffEffectKeys(); // the effect's keys at "buff_indicies"; nothing the second time
    void PauseAttacks(AttacksPausedFlags);
    void ResumeAttacks(); // one pause of the hero at a time
    void SetUltimateEnabled(bool); // enabled again when the ability ends
    // Another look for the hero: the graphic that his skin or the key's data have under this name, else the usual one;
    // 0 or less: his own. It changes with his skin.
    void TakeForm(Symbol property, std::int32_t usual);
    void LeaveForm();
    // Puts a graphic on a hero. After a change of the result: Hero::OverlayUpdated.
    OverlayGraphic& ShowOverlay(
        Hero& on, std::int32_t graphicID, const OverlayDef& look = {}, OverlayShowFlags where = OverlayShowFlags::Hero);
    void HideOverlay(Weak<OverlayGraphic>&); // nothing the second time
    // Plays the sequence now, or after the attack that runs. If `shouldPlay` is false by then, nothing is played and
    // onComplete isn't called.
    void PlayAnimation(std::int32_t sequence, Callback<bool()> shouldPlay, Callback<void()> onComplete);
    void ClearAnimationQueue();
    bool IsPlayingQueuedAnimation() const { return playing; }
    Json JSONReplacer(const Json&); // a copy with "$name" replaced from the data

protected:
    Weak<EffectKey> effectKey; // the last one; once it has left its target, another that is still there
    EffectKeyHandler* parentEffectKeyHandler = nullptr;
    EffectStacks* effectStacks = nullptr; // may be none
    Hero* hero = nullptr; // the effect's owner, may be none
    std::vector<std::int32_t> buffIndicies;

private:
    struct Animation {
        std::int32_t sequence;
        Callback<bool()> shouldPlay;
        Callback<void()> onComplete;
    };

    void EndWhatItBegan() override;
    void ShowForm();
    void HeroSkinChanged(ActiveCampaignData&, Hero&);
    const Json* FindProperty(Symbol name) const;
    template <class T>
    T ReadProperty(Symbol name, T fallback) const;
    void PlayNextAnimation();
    void AnimationEnded();
    void HeroAttackEnded(ActiveCampaignData&, Hero&);

    Ref<EffectKey> sharedKey; // effectKey of a shared handler, which outlives its keys; others belong to their key
    std::vector<Animation> animations; // animations that wait
    Callback<void()> complete; // of the one that plays
    bool playing = false;
    base::Subscriptions untilAttackEnds;
    std::optional<std::uint32_t> pause; // of the hero's attacks
    bool ultimateDisabled = false; // by this ability
    bool buffsApplied = false;
    struct Form {
        Symbol property;
        std::int32_t usual;
    };
    struct ShownOverlay {
        Weak<Hero> on;
        Weak<OverlayGraphic> graphic;
    };
    std::vector<ShownOverlay> overlays;
    std::optional<Form> form;
    base::Subscriptions inForm;
};

}
