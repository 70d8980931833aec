/*
 * Turns a form into the JSON of a projectile attack animation, and a preset's animation back into
 * the form. Fill and FillTrail read an animation into the rows; Changed collects the rows through
 * Animation, Details and Trail and writes the text into result. While filling is set, Changed and
 * PresetChosen do nothing, so rows can be set one by one without a result from a half-filled form.
 * Whoever sets the flag to fill the form calls Changed once it is released.
 */
#include "game/debug/projectile_designer.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/number.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/simple_tween.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/lists/dropdown_box.h"
#include "engine/ui/widgets/numeric_text_field.h"
#include "engine/ui/widgets/text_field.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/labeled_control.h"
#include "game/debug/tool_box.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/visuals/projectiles/pd_generic_projectile.h"

namespace game
{

using engine::DropdownBox;
using engine::NumericTextField;
using Type = engine::NumericTextFieldType;

namespace
{

constexpr std::int32_t templateID = 603; // stands first among the presets
constexpr std::int32_t rowWidth = 335, rowHeight = 23;
// Fill assumes this value when the key is absent and Details leaves the key out at this value, so
// both must use the same constant.
constexpr std::int32_t usualTargetY = -48;
// Shown when a trail has no such entry. The one for the tint is also compared letter by letter in
// Trail, so its exact spelling matters.
constexpr std::string_view usualAlphaLerp = R"({"0":0,"0.1":0.75,"1":0})",
                           usualScaleLerp = R"({"0":{"x":1,"y":1},"1":{"x":0,"y":0}})",
                           usualTintLerp = R"({"0":"#FFFFFF"})";

std::vector<AttackDef*> Presets()
{
    // Attacks without an animation or with another kind of projectile are left out. The template
    // goes to the front and the rest keep their order: 12, 603, 700 becomes 603, 12, 700.
    std::vector<AttackDef*> found;
    for (const Ref<AttackDef>& attack : OstvarsGameDataSet::Instance().AttackDefines())
        if (attack->AnimationInfo()
            && SafeRead::GetString(attack->AnimationInfo()->AllData, "projectile"_sym) == "pd_generic_projectile")
            found.insert(attack->ID == templateID ? found.begin() : found.end(), attack);
    return found;
}

template <class T>
void SetUnless(Json& record, Symbol key, const T& value, const T& usual)
{
    // Keeps the JSON short. A key may be left out only where its reader assumes the same usual
    // value.
    if (value != usual)
        record.Set(key, value);
}

void SetColor(Json& record, Symbol key, const Color& tint)
{
    // HexDigits is used for red, green and blue only, so alpha is put in the place of red and its
    // two digits are cut out. Red with an alpha of 0 gives #FF000000; opaque white is the usual
    // value and is not written.
    const std::string alpha = Color{tint.a, 0, 0, 1}.HexDigits().substr(0, 2);
    SetUnless(record, key, base::Concat("#", tint.HexDigits(), alpha), std::string("#FFFFFFFF"));
}

void SetLerp(Json& record, Symbol key, std::string_view typed)
{
    // Text that does not parse is logged and its key stays unset; the other values are still
    // written.
    std::string mistake;
    if (const std::optional<Json> lerp = Json::Parse(typed, &mistake))
        record.Set(key, *lerp);
    else
        base::Log::Info(mistake);
}

// By place: a list counts as one with the places 0, 1, 2 …
std::string LerpText(const Json& trail, Symbol key, std::string_view usual)
{
    // A value that is neither a dictionary nor a list, as when the trail has no such key, gives
    // the usual text.
    const Json& lerp = trail[key];
    if (lerp.AsDictionary())
        return lerp.Write();
    if (!lerp.AsList())
        return std::string(usual);
    // The list [0, 0.75] becomes {"0":0,"1":0.75}, the form in which the rows are typed.
    Json places = Json::Dictionary();
    for (std::size_t i = 0; i < lerp.AsList()->size(); ++i)
        places.Set(std::string_view(std::to_string(i)), (*lerp.AsList())[i]);
    return places.Write();
}

}

void ProjectileDesigner::Show(OstvarsGameController& controller)
{
    ShowTool<ProjectileDesigner>(controller, controller.GameScreen().UILayer(), "Projectile Designer", {350, 710});
}

// C++ initializes members in the order of their declaration, not in the order written here. Each
// Add call appends to rows, so the declarations decide the order on the screen, and rows and
// numbers must be declared ahead of the members that fill them.
ProjectileDesigner::ProjectileDesigner(OstvarsGameController&)
    : preset(AddRow<Choice<AttackDef*>>()),
      shootFrame(AddNumber("Shoot Frame", Type::Int)),
      shootOffset(AddNumber("Shoot Offset", Type::Vector2Int)),
      targetOffset(AddNumber("Target Offset", Type::Vector2Int)),
      tweenFunction(AddRow<Choice<std::string>>()),
      speed(AddNumber("Speed", Type::Int)),
      rotationSpeed(AddNumber("Rot Speed", Type::Int)),
      arc(AddNumber("Arc Amount", Type::Int)),
      autoRotation(AddSwitch("Auto Rotate")),
      graphic(AddNumber("Projectile Id", Type::Int)),
      sequence(AddNumber("Sequence", Type::Int)),
      freezeFrame(AddNumber("Freeze Frame", Type::Int)),
      tint(AddNumber("Projectile Tint", Type::Color)),
      hitGraphic(AddNumber("Hit Graphic Id", Type::Int)),
      hasTrail(AddSwitch("Has Trail")),
      particles(AddText("Trail Particle Ids")),
      lifespan(AddNumber("Lifetime (ms)", Type::Int)),
      spawnRate(AddNumber("Spawn Rate (ms)", Type::Int)),
      spawnShape(AddNumber("Spawn Shape Scale", Type::Vector2)),
      alphaLerp(AddText("Trail Particle Alpha Lerp")),
      scaleLerp(AddText("Trail Particle Scale Lerp")),
      velocity(AddNumber("Velocity", Type::Vector2Int)),
      velocityJitter(AddNumber("Velocity Jitter", Type::Vector2Int)),
      rotationJitter(AddNumber("Rotation Jitter", Type::Float)),
      trailTint(AddNumber("Particle Tint", Type::Color)),
      tintLerp(AddText("Trail Tint Lerp")),
      result(New<engine::TextField>(0, "Projectile JSON", 3)),
      hitDetails(Json::Dictionary())
{
    // Not one of the rows: it gets the space they leave, and Init and Closed treat it separately.
    addChild(result);
}

// --- Rows

template <class T>
Ref<T> ProjectileDesigner::AddRow()
{
    const auto row = New<T>();
    addChild(row);
    rows.push_back(row);
    return row;
}

Ref<ProjectileDesigner::Number> ProjectileDesigner::AddNumber(std::string_view caption, Type type)
{
    const Ref<Number> row = AddRow<Number>();
    // The control is set up only in Init, so its caption and type are kept until then.
    numbers.push_back({row, caption, type});
    return row;
}

Ref<engine::TextField> ProjectileDesigner::AddText(std::string_view placeholder)
{
    const auto row = New<engine::TextField>(0, placeholder, 4);
    // Reports on Enter or when the field is left, not at each letter, so half-typed JSON is not
    // parsed.
    row->OnEnterPressed = row->OnExit = Bind<&ProjectileDesigner::Changed>(this);
    addChild(row);
    rows.push_back(row);
    return row;
}

Ref<TitledCheckbox> ProjectileDesigner::AddSwitch(std::string_view title)
{
    const Ref<TitledCheckbox> row = AddRow<TitledCheckbox>();
    // Switches are set up just once, here; Init only puts their state back.
    row->Init(title, "Zhavarr14");
    row->OnClick = Bind<&ProjectileDesigner::Changed>(this);
    return row;
}

void ProjectileDesigner::Layout(std::int32_t width, std::int32_t height)
{
    float y = 0;
    for (const Ref<engine::Drawable>& row : rows) {
        row->SetPosition({5, y});
        y += rowHeight;
        // The kinds with a Layout of their own are tried first. The last cast is to a reference
        // and throws std::bad_cast, so a new kind of row must be an ILayoutableDrawable or get its
        // own branch.
        if (auto* const box = dynamic_cast<TitledCheckbox*>(row.Get()))
            box->Layout(rowWidth, rowHeight);
        else if (auto* const field = dynamic_cast<engine::TextField*>(row.Get()))
            field->Layout(rowWidth, rowHeight);
        else
            dynamic_cast<engine::ILayoutableDrawable&>(*row).Layout(rowWidth, rowHeight);
    }
    // The result takes what is left: 26 rows of 23 make 598, which leaves 112 of a height of 710.
    result->SetPosition({0, y});
    result->Layout(float(width), float(height) - y);
}

// All rows but the switches and the tween function begin anew.
void ProjectileDesigner::Init()
{
    {
        // Held for this inner block only. It must be released before the call of Changed at the
        // end, which would otherwise return at once.
        const base::Scoped<bool> guard(filling, true);
        // Fill overwrites the switches and the tween function, so their state is read first and
        // put back after it.
        const bool rotates = autoRotation->Selected(), trails = hasTrail->Selected();
        const std::string tween = tweenFunction->InputField().SelectedItem();
        preset->Init(
            "Load Preset",
            [](DropdownBox<AttackDef*>& box) {
                // The presets are collected anew at each Init.
                box.Init({Presets(),
                             [](AttackDef* const& attack) {
                                 // An entry without an attack gets an empty caption.
                                 return attack ? base::Concat("(", attack->ID, ") ", attack->Name) : "";
                             }},
                    rowWidth, rowHeight);
            },
            Bind(this, [this](DropdownBox<AttackDef*>& box) { PresetChosen(box.SelectedItem()); }));
        tweenFunction->Init(
            "Tween Func",
            [](DropdownBox<std::string>& box) {
                box.Init({engine::SimpleTween::TweenFunctionNames(), [](const std::string& name) { return name; }},
                    rowWidth, rowHeight);
            },
            Bind<&ProjectileDesigner::Changed>(this));
        // The type is copied into the callback, which therefore does not depend on the loop's row.
        for (const NumberRow& row : numbers)
            row.control->Init(row.caption,
                Bind(this, [type = row.type](NumericTextField& field) { field.SetTextFieldType(type); }),
                Bind<&ProjectileDesigner::Changed>(this));
        for (engine::TextField* const field : {particles.Get(), alphaLerp.Get(), scaleLerp.Get(), tintLerp.Get()})
            field->Init();
        result->Init();
        // Keys missing here take the usual values of Fill, such as a speed of 1000 and a spawn
        // rate of 100. The target's y is given because its usual value is not 0. A lifespan of 0.1
        // shows as 100 ms.
        Fill(*Json::Parse(R"({"shoot_frame": 13, "shoot_offset_x": 0, "shoot_offset_y": 0, "projectile_details": {
            "target_offset_y": 0, "projectile_graphic_id": 1, "projectile_anim_seq": 0,
            "trail": {"particle_graphic_ids": ["1"], "lifespan": 0.1}}})"));
        autoRotation->SetSelected(rotates);
        hasTrail->SetSelected(trails);
        // Empty when nothing was chosen before; then the linear set by Fill stays.
        if (!tween.empty())
            tweenFunction->InputField().SetSelectedItem(tween);
    }
    Changed();
}

void ProjectileDesigner::Closed()
{
    const base::Scoped<bool> guard(filling, true); // a text that is being typed ends after other rows are cleared
    // Rows that are neither text fields nor clearable are left as they are.
    for (const Ref<engine::Drawable>& row : rows)
        if (auto* const field = dynamic_cast<engine::TextField*>(row.Get()))
            field->Clear();
        else if (auto* const control = dynamic_cast<engine::IClearableDrawable*>(row.Get()))
            control->Clear();
    result->Clear();
}

// --- From an animation to the form

void ProjectileDesigner::PresetChosen(AttackDef* attack)
{
    // Setting up the dropdown may report a choice as well, which must not start a second fill
    // inside the first. An empty choice arrives as null.
    if (filling || !attack || !attack->AnimationInfo())
        return;
    {
        const base::Scoped<bool> guard(filling, true);
        Fill(attack->AnimationInfo()->AllData);
    }
    // Outside the block, since the guard would stop it.
    Changed();
}

void ProjectileDesigner::Fill(const Json& animation)
{
    // An animation without details still fills the form, as each read below names what to use for
    // a missing key.
    const Json& details = animation["projectile_details"_sym];
    const auto number = [&](const Ref<Number>& row, Symbol key, std::int32_t usual) {
        row->InputField().SetInt(SafeRead::Int(details, key, usual));
    };
    const auto pair = [](const Json& from, Symbol x, Symbol y, Vector2 usual) {
        return Vector2{
            float(SafeRead::Int(from, x, std::int32_t(usual.x))), float(SafeRead::Int(from, y, std::int32_t(usual.y)))};
    };
    shootFrame->InputField().SetInt(SafeRead::Int(animation, "shoot_frame"_sym));
    shootOffset->InputField().SetVector2Int(pair(animation, "shoot_offset_x"_sym, "shoot_offset_y"_sym, {50, -25}));
    targetOffset->InputField().SetVector2Int(
        pair(details, "target_offset_x"_sym, "target_offset_y"_sym, {0, usualTargetY}));
    autoRotation->SetSelected(SafeRead::Bool(details, "use_auto_rotation"_sym));
    tweenFunction->InputField().SetSelectedItem(SafeRead::GetString(details, "tween_func"_sym, "linear"));
    number(speed, "projectile_speed"_sym, 1000);
    number(rotationSpeed, "rotation_speed"_sym, 0);
    number(arc, "percent_height_offset"_sym, 0);
    number(graphic, "projectile_graphic_id"_sym, 0);
    number(sequence, "projectile_anim_seq"_sym, -1);
    number(freezeFrame, "projectile_freeze_frame"_sym, -1);
    tint->InputField().SetColor(SafeRead::Color(details, "projectile_tint"_sym, Color::White));
    number(hitGraphic, "projectile_hit_graphic_id"_sym, 0);
    // These keys have no row. They are kept aside so that Details can write them back, and emptied
    // first so that none remains from the preset before.
    hitDetails = Json::Dictionary();
    for (const Symbol key :
        {"projectile_hit_anim_seq"_sym, "projectile_hit_freeze_frame"_sym, "projectile_hit_tint"_sym})
        if (details.Has(key))
            hitDetails.Set(key, details[key]);
    // The mere presence of a trail turns the switch on. The trail rows are filled even without
    // one, so turning the switch on later starts from the usual values.
    hasTrail->SetSelected(details.Has("trail"_sym));
    FillTrail(details["trail"_sym]);
}

void ProjectileDesigner::FillTrail(const Json& trail)
{
    // For rows that take whole numbers: the fraction is cut towards zero, so -2.5 becomes -2.
    const auto whole = [&](Symbol key, Vector2 usual) {
        const Vector2 value = SafeRead::Vector2(trail, key, usual);
        return Vector2{std::trunc(value.x), std::trunc(value.y)};
    };
    std::vector<std::string> ids;
    // The ids 4 and 7 become the text 4,7, which Trail splits again at the commas.
    for (const std::int32_t id : SafeRead::ListInt(trail, "particle_graphic_ids"_sym))
        ids.push_back(std::to_string(id));
    particles->SetText(base::Join(ids, ","));
    // From seconds to milliseconds. The cast cuts the fraction off, so a little is added first: a
    // product of 289.99997 would otherwise become 289 instead of 290.
    lifespan->InputField().SetInt(std::int32_t(SafeRead::Float(trail, "lifespan"_sym) * 1000 + 0.01f));
    spawnRate->InputField().SetInt(SafeRead::Int(trail, "spawn_rate"_sym, 100));
    spawnShape->InputField().SetVector2(SafeRead::Vector2(trail, "spawn_shape_scale"_sym));
    alphaLerp->SetText(LerpText(trail, "alpha_lerp"_sym, usualAlphaLerp));
    scaleLerp->SetText(LerpText(trail, "scale_lerp"_sym, usualScaleLerp));
    velocity->InputField().SetVector2Int(whole("initial_velocity"_sym, {}));
    velocityJitter->InputField().SetVector2Int(whole("velocity_jitter"_sym, {30, 30}));
    rotationJitter->InputField().SetFloat(SafeRead::Float(trail, "rotation_jitter"_sym));
    trailTint->InputField().SetColor(SafeRead::Color(trail, "tint"_sym, Color::White));
    tintLerp->SetText(LerpText(trail, "tint_lerp"_sym, usualTintLerp));
}

// --- From the form to an animation

void ProjectileDesigner::Changed()
{
    if (filling)
        return;
    // What was read from earlier details is dropped before the new ones are written.
    PD_GenericProjectile::ClearDetailsCache();
    Json animation = Animation(), details = Details();
    // Put in without a hash first, so that the hash covers the whole animation, offsets and sounds
    // included, but not itself.
    animation.Set("projectile_details"_sym, details);
    // Projectiles with the same details share what was read of them.
    details.Set("hash"_sym, base::Md5(base::AsBytes(Json(Json::List{animation}).Write())));
    // Set a second time so that the written animation carries the hash.
    animation.Set("projectile_details"_sym, details);
    result->SetText(Json(Json::List{animation}).Write());
}

Json ProjectileDesigner::Animation() const
{
    // The projectile named here is the one Presets looks for, so the result is of the same kind as
    // the presets.
    Json animation = *Json::Parse(R"({"type": "ranged_attack", "projectile": "pd_generic_projectile"})");
    const Vector2 offset = shootOffset->InputField().GetVector2Int();
    SetUnless(animation, "shoot_offset_x"_sym, std::int32_t(offset.x), 0);
    SetUnless(animation, "shoot_offset_y"_sym, std::int32_t(offset.y), 0);
    animation.Set("shoot_frame"_sym, shootFrame->InputField().GetInt());
    // Both sounds are fixed numbers; no row holds them, and Fill does not read those of a preset.
    animation.Set("shoot_sound"_sym, 149);
    animation.Set("hit_sound"_sym, 133);
    return animation;
}

Json ProjectileDesigner::Details() const
{
    // Begins with the hit values that Fill kept, then adds what the rows say.
    Json details = hitDetails;
    // Writes a number only if it is greater than the limit. A freeze frame has the limit -1, so
    // that frame 0 is still written; a graphic needs an id of at least 1.
    const auto above = [&](const Ref<Number>& row, Symbol key, std::int32_t limit) {
        if (const std::int32_t value = row->InputField().GetInt(); value > limit)
            details.Set(key, value);
    };
    const Vector2 offset = targetOffset->InputField().GetVector2Int();
    SetUnless(details, "target_offset_x"_sym, std::int32_t(offset.x), 0);
    SetUnless(details, "target_offset_y"_sym, std::int32_t(offset.y), usualTargetY);
    SetUnless(details, "tween_func"_sym, tweenFunction->InputField().SelectedItem(), std::string("linear"));
    // Written even at its usual value, unlike most of its neighbours.
    details.Set("projectile_speed"_sym, speed->InputField().GetInt());
    SetUnless(details, "rotation_speed"_sym, rotationSpeed->InputField().GetInt(), 0);
    SetUnless(details, "percent_height_offset"_sym, arc->InputField().GetInt(), 0);
    SetUnless(details, "use_auto_rotation"_sym, autoRotation->Selected(), false);
    above(graphic, "projectile_graphic_id"_sym, 0);
    above(sequence, "projectile_anim_seq"_sym, 0);
    above(freezeFrame, "projectile_freeze_frame"_sym, -1);
    SetColor(details, "projectile_tint"_sym, tint->InputField().GetColor());
    above(hitGraphic, "projectile_hit_graphic_id"_sym, 0);
    // With the switch off the trail is left out, but its rows keep what was typed.
    if (hasTrail->Selected())
        details.Set("trail"_sym, Trail());
    return details;
}

Json ProjectileDesigner::Trail() const
{
    Json trail = Json::Dictionary();
    // The ids stay texts, as in the data Init starts with.
    Json::List ids;
    for (const std::string_view id : base::Split(particles->Text(), ","))
        ids.push_back(id);
    trail.Set("particle_graphic_ids"_sym, std::move(ids));
    // Rounded to hundredths of a second, halves to the even side: 123 ms gives 0.12, 125 gives
    // 12.5 and so 0.12, 135 gives 13.5 and so 0.14.
    trail.Set("lifespan"_sym, base::RoundEven(lifespan->InputField().GetInt() / 10.0) / 100); // seconds
    trail.Set("spawn_rate"_sym, spawnRate->InputField().GetInt());
    trail.Set("spawn_shape_scale"_sym, spawnShape->InputField().GetAsDict());
    trail.Set("initial_velocity"_sym, velocity->InputField().GetAsDict());
    trail.Set("velocity_jitter"_sym, velocityJitter->InputField().GetAsDict());
    trail.Set("rotation_jitter"_sym, rotationJitter->InputField().GetFloat());
    // Alpha and scale are written even when their text is the usual one.
    SetLerp(trail, "alpha_lerp"_sym, alphaLerp->Text());
    SetLerp(trail, "scale_lerp"_sym, scaleLerp->Text());
    SetColor(trail, "tint"_sym, trailTint->InputField().GetColor());
    // Compared as text, so the same colours typed with other spacing count as a change and are
    // written.
    if (tintLerp->Text() != usualTintLerp)
        SetLerp(trail, "tint_lerp"_sym, tintLerp->Text());
    return trail;
}

}
