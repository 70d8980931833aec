/*
 * Holds the table of shaders, which is built on first use and doesn't change afterwards. An entry
 * joins a name and a kind with the default values of its properties and, for effects, the GLSL
 * text of a Shade function; the other kinds are added with an empty source. Lookups go through the
 * table in order and return pointers into it, or null for unknown names. A name used in an
 * effect's source must match the property listed beside it.
 */
#include "platform/graphics/shader.h"

namespace platform
{

using Number = std::array<float, 4>;

// All shaders by name. The source of an effect defines Shade, which returns the premultiplied colour at uv. Its values
// are vec4 uniforms. programs.cpp lists the functions that sources may use.
struct ShaderTable {
    // Plain data with a string view as name, so that shared entries can be constexpr; Add turns
    // the name into a Symbol. Numbers left out are 0: {0.5f, 0.5f} stands for 0.5, 0.5, 0, 0.
    struct Value {
        std::string_view name;
        Number value;
        bool isTexture = false;
    };

    std::vector<Shader> all;

    void Add(
        std::string_view name, Shader::Kind kind, std::string_view source, std::initializer_list<Value> values = {})
    {
        Shader& shader = all.emplace_back();
        shader.name = name;
        shader.kind = kind;
        // Only a view is stored, so the source must live as long as the table. The string literals
        // below do.
        shader.source = source;
        for (const Value& v : values)
            shader.properties.push_back({base::Symbol(v.name), v.value, v.isTexture});
    }

    ShaderTable()
    {
        // Properties that several shaders have in common, defined once so that their defaults
        // agree.
        static constexpr Value stencilRef{"_StencilRef", {0}}, compOp{"_CompOp", {8}}, readMask{"_ReadMask", {255}},
            writeMask{"_WriteMask", {255}}, greyscale{"_Greyscale", {0}}, highlight{"_Highlight", {0}},
            srcMode{"_SrcMode", {5}}, dstMode{"_DstMode", {10}}, srcModeA{"_SrcModeA", {1}}, dstModeA{"_DstModeA", {1}},
            zTest{"_ZTest", {4}};
        // Enough room for all entries below, so none has to be moved while the table fills.
        all.reserve(32);

        Add("Unlit/SpriteShaderB", Shader::Kind::Sprite, {},
            {greyscale, highlight, srcMode, dstMode, srcModeA, dstModeA, zTest});
        Add("UI/StencilMask", Shader::Kind::Mask, {}, {stencilRef, compOp, readMask, writeMask});
        Add("UI/StencilDrawInMask", Shader::Kind::MaskedSprite, {},
            {stencilRef, compOp, readMask, writeMask, greyscale, highlight, srcMode, dstMode, srcModeA, dstModeA,
                zTest});
        Add("Shaders/SignedDistanceFieldText", Shader::Kind::Text, {},
            {stencilRef, compOp, readMask, writeMask, greyscale, highlight});

        Add("Shaders/EffectPassThrough", Shader::Kind::Effect, "vec4 Shade(vec2 uv) { return texture(_MainTex, uv); }",
            {srcMode, dstMode, srcModeA, dstModeA});
        // Adjust returns early for factor 1 and offset 0, the defaults, so a plain tint is spared
        // the way to HSV and back. Hue wraps around, so 0.9 + 0.3 gives 0.2, while saturation is
        // clamped and brightness is only kept from going below 0. One adjustment comes before the
        // tint and one after, and their order changes the result. The final factor _Tint.a scales
        // all four channels because the colour is premultiplied.
        Add("Shaders/BasicTint", Shader::Kind::Effect, R"(
vec3 Adjust(vec3 c, vec3 factor, vec3 offset)
{
    if (factor == vec3(1.0) && offset == vec3(0.0))
        return c;
    vec3 hsv = ToHsv(c) * factor + offset;
    return FromHsv(vec3(fract(hsv.x), clamp(hsv.y, 0.0, 1.0), max(hsv.z, 0.0)));
}
vec4 Shade(vec2 uv)
{
    Pixel p = Load(uv);
    p.color = Adjust(p.color, _HSVPreMult.xyz, _HSVPreAdd.xyz) * _Tint.rgb;
    p.color = Adjust(p.color, _HSVPostMult.xyz, _HSVPostAdd.xyz);
    return Store(p) * _Tint.a;
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_Tint", {1, 1, 1, 1}}, {"_HSVPreMult", {1, 1, 1, 0}},
                {"_HSVPreAdd", {}}, {"_HSVPostMult", {1, 1, 1, 0}}, {"_HSVPostAdd", {}}});
        // The default weights add up to 1, so greys and white keep their brightness, while pure
        // red turns into a grey of 0.222. Weighted sums and mix are linear, so they work on
        // premultiplied colour without dividing by alpha first.
        Add("Shaders/Greyscale", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    vec4 t = texture(_MainTex, uv);
    return vec4(mix(t.rgb, vec3(dot(t.rgb, _Factor.rgb)), _Amount.x), t.a);
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_Amount", {1}}, {"_Factor", {0.222f, 0.707f, 0.071f, 0}}});
        Add("Shaders/Highlight", Shader::Kind::Effect,
            "vec4 Shade(vec2 uv) { return Highlighted(texture(_MainTex, uv), 1.0); }",
            {srcMode, dstMode, srcModeA, dstModeA});
        // Turns the place that is sampled around _Center, most in the middle and not at all from
        // _Radius outwards. Halfway out, closeness is 0.5 and the default falloff leaves about
        // 0.15 of _MaxRot. The sine of _InputTime swings the turn both ways, and at the default 0
        // the picture is unchanged. The lower limit for the radius avoids a division by 0, and pow
        // is only reached with a positive base. Distances are in uv, so the area is an ellipse on
        // a picture that isn't square.
        Add("Shaders/SwirlEffect", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    vec2 away = uv - _Center.xy;
    float closeness = 1.0 - length(away) / max(_Radius.x, 0.0001);
    if (closeness > 0.0) {
        float turn = _MaxRot.x * pow(closeness, _Falloff.x) * sin(_InputTime.x);
        uv = _Center.xy + mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * away;
    }
    return texture(_MainTex, uv);
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_Center", {0.5f, 0.5f}}, {"_Radius", {1}}, {"_Falloff", {2.7f}},
                {"_MaxRot", {1}}, {"_InputTime", {0}}});
        // The strength is the product of both factors: _ApplyPercent 0.5 and a target alpha of 0.5
        // move the colour a quarter of the way. The pixel's own alpha isn't changed, so
        // transparent parts don't light up.
        Add("Shaders/Flash", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    Pixel p = Load(uv);
    p.color = mix(p.color, _TargetColor.rgb, _ApplyPercent.x * _TargetColor.a);
    return Store(p);
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_TargetColor", {1, 1, 1, 1}}, {"_ApplyPercent", {0}}});
        // Pixels with a grey of 0.5 or less vanish, 0.75 keeps half and 1 keeps all. The factor
        // applies to alpha too, so the result stays premultiplied.
        Add("Shaders/BloomExtract", Shader::Kind::Effect,
            "vec4 Shade(vec2 uv) { return texture(_MainTex, uv) * smoothstep(0.5, 1.0, Grey(Load(uv).color)); }",
            {srcMode, dstMode, srcModeA, dstModeA});
        // Blurs along one axis only, so blurring both ways takes two passes with different
        // _Direction. A radius of 4 gives a narrowness of 0.125 and a weight of exp(-2), about
        // 0.14, for the outermost pixel. Dividing by the sum of weights keeps the brightness.
        // Fetches beyond the border repeat the border pixel, and radius 0 returns the pixel
        // itself. The reach ends at 64 pixels, which bounds the cost at 129 fetches.
        Add("Shaders/Blur", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    ivec2 size = textureSize(_MainTex, 0), at = ivec2(uv * vec2(size)), next = ivec2(_Direction.xy);
    float radius = _Radius.x * dot(_Direction.xy, uTexel * vec2(size)); // in pixels
    int reach = int(ceil(clamp(radius, 0.0, 64.0)));
    vec4 sum = texelFetch(_MainTex, at, 0);
    float weights = 1.0;
    float narrowness = 2.0 / max(radius * radius, 0.01); // standard deviation is half the radius
    for (int i = 1; i <= reach; ++i) {
        float weight = exp(-float(i * i) * narrowness);
        sum += weight * texelFetch(_MainTex, min(at + i * next, size - 1), 0);
        sum += weight * texelFetch(_MainTex, max(at - i * next, ivec2(0)), 0);
        weights += 2.0 * weight;
    }
    return sum / weights;
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_Direction", {1, 0}}, {"_Radius", {0}}});
        // Reads its two named textures instead of _MainTex. Bloom adds to the colour only; alpha
        // stays that of _BaseTex. BloomIntensity has no leading underscore, in the source as well
        // as in the property.
        Add("Shaders/BloomCombine", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    vec4 base = texture(_BaseTex, uv);
    return vec4(base.rgb + texture(_BloomTex, uv).rgb * BloomIntensity.x, base.a);
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_BaseTex", {}, true}, {"_BloomTex", {}, true},
                {"BloomIntensity", {1.25f}}});
        // Takes the greatest alpha in a square around the pixel, so corners of the outline are
        // square. The cost grows with the square of _Passes: 1 needs 9 samples, the limit of 12
        // needs 625. The factor 1 - t.a puts the outline behind the picture, so opaque pixels
        // don't change.
        Add("Shaders/Outline", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    int reach = int(clamp(_Passes.x, 0.0, 12.0));
    float grown = 0.0;
    for (int y = -reach; y <= reach; ++y)
        for (int x = -reach; x <= reach; ++x) {
            float a = texture(_MainTex, uv + vec2(x, y) * uTexel).a;
            grown = max(grown, a > _AlphaCutoff.x ? a : 0.0);
        }
    vec4 t = texture(_MainTex, uv);
    return t + vec4(_Color.rgb, 1.0) * _Color.a * grown * (1.0 - t.a);
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_Color", {1, 1, 1, 1}}, {"_Passes", {1}}, {"_AlphaCutoff", {0}}});
        // Distance from the edge of the covered area, up to eight pixels; 0.5 on the edge, more inside.
        Add("Shaders/SignedDistanceField", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    bool inside = texture(_MainTex, uv).a > 0.5;
    float nearest = 8.5;
    for (int y = -8; y <= 8; ++y)
        for (int x = -8; x <= 8; ++x)
            if ((texture(_MainTex, uv + vec2(x, y) * uTexel).a > 0.5) != inside)
                nearest = min(nearest, length(vec2(x, y)));
    return vec4(0.5 + (inside ? nearest - 0.5 : 0.5 - nearest) / 16.0);
})",
            {srcMode, dstMode, srcModeA, dstModeA});
        // Reverses the encoding of Shaders/SignedDistanceField, so one sample replaces the search
        // that Shaders/Outline does. A pixel right beside the covered area is stored as 0.5 - 0.5
        // / 16, which gives away = 0.5 and, with _Passes 1, full outline; one pixel further away
        // is 1.5 and the outline is gone. Stored distances end at 8, so a _Passes above 7.5 begins
        // to colour even pixels far from the shape.
        Add("Shaders/SDFOutline", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    float away = (0.5 - texture(_SDFTex, uv).r) * 16.0;
    vec4 t = texture(_BaseTex, uv);
    return t + vec4(_Color.rgb, 1.0) * _Color.a * clamp(_Passes.x + 0.5 - away, 0.0, 1.0) * (1.0 - t.a);
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_BaseTex", {}, true}, {"_SDFTex", {}, true},
                {"_Color", {1, 1, 1, 1}}, {"_Passes", {1}}});
        // Darkens dark parts and brightens light ones. Only brightens unless the limit is set.
        Add("Shaders/Lightning", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    Pixel p = Load(uv);
    vec3 c = p.color;
    float g = Grey(c);
    vec3 dark = mix(c, vec3(g), _DarkGreyScale.x) * _DarkScale.x;
    vec3 light = mix(c, vec3(g), _LightGreyScale.x)
        + max(0.0, min(g * _GlowFactor.x, _GlowLimit.x) - _GlowSubtract.x);
    p.color = mix(c, g < _DarkLimit.x ? dark : light, clamp(_ApplyPercent.x, 0.0, 1.0));
    return Store(p);
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_DarkScale", {0.37f}}, {"_DarkLimit", {0}},
                {"_DarkGreyScale", {1}}, {"_LightGreyScale", {0.56f}}, {"_GlowFactor", {2.12f}},
                {"_GlowLimit", {1.19f}}, {"_GlowSubtract", {1.02f}}, {"_ApplyPercent", {0}}});
        // Adds white to upper edges and to parts lit from above.
        Add("Shaders/GroundSnow", Shader::Kind::Effect, R"(
vec4 Shade(vec2 uv)
{
    Pixel p = Load(uv);
    float open = 0.0;
    for (int i = 1; i <= 4; ++i)
        open += p.alpha - texture(_MainTex, uv + vec2(0.0, float(i) * uTexel.y)).a;
    float lit = Grey(p.color) - Grey(Load(uv - vec2(0.0, 3.0 * uTexel.y)).color);
    float bed = clamp(max(open, 0.0) * 0.25 + smoothstep(0.25, 0.9, Grey(p.color)) * 0.8 + lit, 0.0, 1.0);
    float snow = smoothstep(1.0 - _SnowPercent.x, 1.3 - _SnowPercent.x, bed);
    p.color = mix(p.color, vec3(0.94, 0.96, 1.0), snow);
    return Store(p);
})",
            {srcMode, dstMode, srcModeA, dstModeA, {"_SnowPercent", {0}}});
    }
};

std::span<const Shader> Shader::All()
{
    // Built by the first call, and const from then on. That is why pointers from Find and
    // FindProperty can be kept.
    static const ShaderTable table;
    return table.all;
}

// Compares the whole name, including its folder and upper or lower case.
const Shader* Shader::Find(std::string_view name)
{
    for (const Shader& shader : All())
        if (shader.name == name)
            return &shader;
    return nullptr;
}

const Shader::Property* Shader::FindProperty(base::Symbol property) const
{
    for (const Property& p : properties)
        if (p.name == property)
            return &p;
    return nullptr;
}

}
