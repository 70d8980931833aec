/*
 * Builds OpenGL programs by putting #define lines in front of shared GLSL text, and keeps them in
 * two maps: by feature bits for sprites, letters and masks, by shader address for effects. Both
 * Get methods run Compile for the two stages, then Link, which leaves the program in use so that
 * Get can set its sampler units. They also set a flag by which EndFrame knows that there was
 * something to compile. A current OpenGL context is needed throughout, and Drop ends the life of
 * the references that Get has returned.
 */
#include "platform/graphics/programs.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/graphics/shader.h"
#include "platform/graphics/vertex.h"

#include <epoxy/gl.h>

#include <map>

namespace platform
{

namespace
{

constexpr std::string_view version = "#version 330 core\n";
constexpr std::string_view colored = "#define COLORS\n";

// The projection is orthographic, so no division by w is needed.
constexpr std::string_view vertexSource = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 coordinates;
layout(location = 2) in vec4 color;
uniform vec4 uView; // scale and offset
noperspective out vec2 vUV;
#ifdef COLORS
noperspective out vec4 vColor;
#endif
#ifdef DEPTH
layout(location = 3) in float depth;
#else
const float depth = 0.0;
#endif
#ifdef MODES
layout(location = 4) in uint mode;
flat out uint vMode;
#endif
#ifdef LETTERS
layout(std140) uniform Looks { vec4 looks[1024]; };
flat out vec4 vOutline, vLetter, vUnderlay, vUnderlayPlace;
#endif
void main()
{
    gl_Position = vec4(place * uView.xy + uView.zw, depth, 1.0);
    vUV = coordinates;
#ifdef COLORS
    vColor = color;
#endif
#ifdef MODES
    vMode = mode;
#endif
#ifdef LETTERS
    int look = int(mode >> 8u) * 4;
    vOutline = looks[look];
    vLetter = looks[look + 1];
    vUnderlay = looks[look + 2];
    vUnderlayPlace = looks[look + 3];
#endif
}
)";

// Greyed works on premultiplied colours: light is the share of paper, alpha minus light the share
// of ink. The weights of Grey add up to 1, so opaque white gives paper, opaque black gives ink,
// and white at alpha 0.5 gives half of paper.
constexpr std::string_view commonSource = R"(
noperspective in vec2 vUV;
#ifdef COLORS
noperspective in vec4 vColor;
#else
const vec4 vColor = vec4(1.0);
#endif
out vec4 result;
float Grey(vec3 c) { return dot(c, vec3(0.222, 0.707, 0.071)); }
// The greys of the interface are violet, from ink to paper.
vec3 Greyed(vec4 t)
{
    float light = Grey(t.rgb);
    return vec3(0.06, 0.03, 0.13) * max(t.a - light, 0.0) + vec3(0.98, 0.95, 1.0) * light;
}
// Additive drawings leave colour with alpha 0, so the strongest channel counts too.
float Strength(vec4 t) { return max(t.a, max(t.r, max(t.g, t.b))); }
vec4 Highlighted(vec4 t, float on) { return vec4(mix(t.rgb, vec3(Strength(t)), 0.3 * on), t.a); }
)";

// The low three bits of vMode are the texture slot; the values 8, 16 and 32 mark letters, grey and
// highlight. The bits from 256 up are a look's index for letters, otherwise a texture level in
// 64ths (32 means level 0.5), which is why Sample uses level 0 for letters. In Shown, uCutout 0
// gives the mask's coverage and 1 its inverse, so 0.25 becomes 0.75.
constexpr std::string_view batchSource = R"(
uniform sampler2D t0;
#ifdef SLOTS
uniform sampler2D t1;
#if SLOTS > 2
uniform sampler2D t2, t3;
#endif
#if SLOTS > 4
uniform sampler2D t4, t5, t6, t7;
#endif
#endif
#ifdef MODES
flat in uint vMode;
#endif
vec4 Sample(vec2 uv)
{
#ifdef SMALL
    float level = (vMode & 8u) != 0u ? 0.0 : float(vMode >> 8u) / 64.0;
#else
    const float level = 0.0;
#endif
#ifdef SLOTS
    uint slot = vMode & 7u;
    if (slot == 0u)
        return textureLod(t0, uv, level);
#if SLOTS > 2
    if (slot == 2u)
        return textureLod(t2, uv, level);
    if (slot == 3u)
        return textureLod(t3, uv, level);
#endif
#if SLOTS > 4
    if (slot == 4u)
        return textureLod(t4, uv, level);
    if (slot == 5u)
        return textureLod(t5, uv, level);
    if (slot == 6u)
        return textureLod(t6, uv, level);
    if (slot == 7u)
        return textureLod(t7, uv, level);
#endif
    return textureLod(t1, uv, level);
#else
    return textureLod(t0, uv, level);
#endif
}
#ifdef MASKED
uniform sampler2D mask;
uniform vec4 uMaskArea; // in pixels; a texture that is smaller repeats its edge
uniform float uCutout;
float Shown()
{
    vec2 at = gl_FragCoord.xy - uMaskArea.xy;
    vec2 inside = clamp(at + 0.5, 0.0, 1.0) * clamp(uMaskArea.zw - at + 0.5, 0.0, 1.0);
    ivec2 texel = clamp(ivec2(at), ivec2(0), textureSize(mask, 0) - 1);
    return abs(uCutout - inside.x * inside.y * texelFetch(mask, texel, 0).r);
}
#else
float Shown() { return 1.0; }
#endif
#ifdef LETTERS
flat in vec4 vOutline, vLetter, vUnderlay, vUnderlayPlace;
// Share of the pixel that the letter covers; `dilation` makes it bolder, `ramp` is half a pixel in units of the field.
float Cover(float field, float dilation, float softness, float ramp)
{
    float edge = 0.5 - dilation * 0.5, width = ramp + softness * 0.5;
    return smoothstep(edge - width, edge + width, field);
}
// Outlines and shadows are drawn before all letters, otherwise each letter's outline would cover the letter before it. The part that the letter itself covers is left out.
vec4 Letter(vec4 texel, float ramp)
{
    float field = texel.r;
    float face = Cover(field, vLetter.x - vLetter.y, 0.0, ramp);
    if (vLetter.w == 0.0)
        return vColor * face;
    float ring = max(Cover(field, vLetter.x + vLetter.y, 0.0, ramp) - face, 0.0) * vOutline.a;
    vec4 drawn = vec4(vOutline.rgb, 1.0) * ring * vColor.a;
#ifdef UNDERLAY
    if (vUnderlay.a > 0.0) {
        float below = Cover(Sample(vUV - vUnderlayPlace.xy).r, vUnderlayPlace.z, vUnderlayPlace.w, ramp);
        drawn += vec4(vUnderlay.rgb, 1.0) * vUnderlay.a * below * vColor.a * (1.0 - face - ring);
    }
#endif
    return drawn / max(1.0 - face * vColor.a, 0.001);
}
#endif
void main()
{
    vec4 texel = Sample(vUV);
#ifdef MASK
    // Opaque where alpha is above 0.5, with an edge one pixel wide.
    result = vec4(clamp((texel.a - 0.5) / max(fwidth(texel.a), 0.001) + 0.5, 0.0, 1.0) * Shown());
#else
#ifdef LETTERS
    vec2 dx = dFdx(vUV), dy = dFdy(vUV);
    float ramp = clamp(0.5 * sqrt(abs(dx.x * dy.y - dx.y * dy.x)) * vLetter.z, 0.0001, 0.5);
#endif
#ifdef SPRITES
    vec4 shown = texel;
#ifdef SHADES
    if ((vMode & 16u) != 0u)
        shown.rgb = Greyed(shown);
    if ((vMode & 32u) != 0u)
        shown = Highlighted(shown, 1.0);
#endif
    result = shown * vColor;
#endif
#if defined(SPRITES) && defined(LETTERS)
    if ((vMode & 8u) != 0u)
        result = Letter(texel, ramp);
#elif defined(LETTERS)
    result = Letter(texel, ramp);
#endif
#ifdef MASKED
    result *= Shown();
#endif
#ifdef DEPTH
    if (Strength(result) <= 0.0)
        discard;
#endif
#endif
}
)";

// Load splits a texel into colour and strength and Store joins them again, so effects can also
// recolour additive drawings, whose alpha is 0. Hue runs from 0 to 1: pure green gives 2.0 / 6.0,
// or 1/3, and FromHsv turns that back into (0, 1, 0).
constexpr std::string_view effectSource = R"(
uniform sampler2D _MainTex;
uniform vec2 uTexel; // one unit in texture coordinates
struct Pixel { vec3 color; float strength; float alpha; };
Pixel Load(vec2 uv)
{
    vec4 t = texture(_MainTex, uv);
    float strength = Strength(t);
    return Pixel(strength > 0.0 ? t.rgb / strength : vec3(0.0), strength, t.a);
}
vec4 Store(Pixel p) { return vec4(p.color * p.strength, p.alpha); }
vec3 ToHsv(vec3 c)
{
    float most = max(c.r, max(c.g, c.b)), least = min(c.r, min(c.g, c.b)), range = most - least;
    if (range <= 0.0)
        return vec3(0.0, 0.0, most);
    float hue = most == c.r ? (c.g - c.b) / range : most == c.g ? 2.0 + (c.b - c.r) / range : 4.0 + (c.r - c.g) / range;
    return vec3(fract(hue / 6.0), range / most, most);
}
vec3 FromHsv(vec3 c)
{
    vec3 hue = clamp(abs(fract(c.x + vec3(0.0, 2.0, 1.0) / 3.0) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    return c.z * mix(vec3(1.0), hue, c.y);
}
)";

// Joins the parts in order into one shader. It returns the shader even when compiling fails, after
// logging the driver's reason, and the caller must delete it, which Link does.
std::uint32_t Compile(GLenum kind, std::initializer_list<std::string_view> parts, std::string_view name)
{
    const GLuint shader = glCreateShader(kind);
    std::vector<const char*> texts;
    std::vector<GLint> lengths;
    for (const std::string_view part : parts) {
        texts.push_back(part.data());
        lengths.push_back(GLint(part.size()));
    }
    glShaderSource(shader, GLsizei(texts.size()), texts.data(), lengths.data());
    glCompileShader(shader);
    GLint sound = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &sound);
    if (!sound) {
        char reason[1000] = "";
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        base::Log::Error(base::Concat("shader ", name, " isn't sound: ", reason));
    }
    return shader;
}

// Takes over both shaders and returns a program that is in use. A failure is logged, but the id
// stays set, so Get won't build the same program again for each draw.
ShaderProgram Link(std::uint32_t vertex, std::uint32_t fragment, std::string_view name)
{
    ShaderProgram program;
    program.id = glCreateProgram();
    glAttachShader(program.id, vertex);
    glAttachShader(program.id, fragment);
    glLinkProgram(program.id);
    // Deleting only marks the shaders; they live on while attached and go with the program.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint sound = 0;
    glGetProgramiv(program.id, GL_LINK_STATUS, &sound);
    if (!sound)
        base::Log::Error(base::Concat("shader ", name, " can't be linked"));
    // Uniforms that this variant lacks, such as uMaskArea without MASKED, get location -1, which
    // OpenGL ignores when a value is set.
    program.view = glGetUniformLocation(program.id, "uView");
    program.texel = glGetUniformLocation(program.id, "uTexel");
    program.maskArea = glGetUniformLocation(program.id, "uMaskArea");
    program.cutout = glGetUniformLocation(program.id, "uCutout");
    glUseProgram(program.id);
    return program;
}

bool compiled = false; // in this frame
// A std::map never moves its elements, so references from Get stay valid while other programs are
// added.
std::map<std::uint32_t, ShaderProgram> batchPrograms;
std::map<const Shader*, ShaderProgram> effectPrograms;

}

// Sprites (1) and Mask (16) keep their bits, while Sprites | Shades (9) becomes 73 with Colors, so
// 9 and 73 give the same program. At most one of the Slots bits may be set, since each defines
// SLOTS with a different number.
const ShaderProgram& Programs::Get(std::uint32_t features)
{
    // Only the simplest programs have variants without colours, to limit the number of programs.
    if (features != Sprites && features != Mask)
        features |= Colors;
    ShaderProgram& program = batchPrograms[features];
    if (program.id)
        return program;
    compiled = true;
    std::string defines;
    // The last entry has several bits: one of them is enough to define MODES, because slots,
    // shades, looks and levels all come from the mode of the vertex.
    for (const auto& [feature, line] : std::initializer_list<std::pair<std::uint32_t, std::string_view>>{
             {Sprites, "#define SPRITES\n"},
             {Letters, "#define LETTERS\n"},
             {Underlay, "#define UNDERLAY\n"},
             {Shades, "#define SHADES\n"},
             {Mask, "#define MASK\n"},
             {Depth, "#define DEPTH\n"},
             {Colors, "#define COLORS\n"},
             {Slots2, "#define SLOTS 2\n"},
             {Slots4, "#define SLOTS 4\n"},
             {Slots8, "#define SLOTS 8\n"},
             {Masked, "#define MASKED\n"},
             {Small, "#define SMALL\n"},
             {Shades | Letters | Slots2 | Slots4 | Slots8 | Small, "#define MODES\n"},
         })
        if (features & feature)
            defines += line;
    const std::string name = base::Concat("for features ", features);
    program = Link(Compile(GL_VERTEX_SHADER, {version, defines, vertexSource}, name),
        Compile(GL_FRAGMENT_SHADER, {version, defines, commonSource, batchSource}, name), name);
    // Sampler units are stored in the program, so setting them once is enough. Names that the
    // variant lacks are skipped, as their location is -1.
    for (int slot = 0; slot < 8; ++slot)
        glUniform1i(glGetUniformLocation(program.id, base::Concat("t", slot).c_str()), slot);
    glUniform1i(glGetUniformLocation(program.id, "mask"), MaskSlot);
    // The block reads from binding point 0, where the buffer with the looks has to be bound before
    // letters are drawn.
    if (features & Letters)
        glUniformBlockBinding(program.id, glGetUniformBlockIndex(program.id, "Looks"), 0);
    return program;
}

// Builds a program around the effect's source, which has to define Shade for a vec2. The
// properties are declared as uniforms ahead of the source, so it can use them by name without
// declaring them.
const ShaderProgram& Programs::Get(const Shader& effect)
{
    ShaderProgram& program = effectPrograms[&effect];
    if (program.id)
        return program;
    compiled = true;
    std::string values;
    for (const Shader::Property& p : effect.Properties())
        values += base::Concat(p.isTexture ? "uniform sampler2D " : "uniform vec4 ", p.name.Text(), ";\n");
    program = Link(Compile(GL_VERTEX_SHADER, {version, colored, vertexSource}, effect.Name()),
        Compile(GL_FRAGMENT_SHADER,
            {version, colored, commonSource, effectSource, values, effect.Source(),
                "\nvoid main() { result = Shade(vUV) * vColor; }\n"},
            effect.Name()),
        effect.Name());
    glUniform1i(glGetUniformLocation(program.id, "_MainTex"), 0);
    // Unit 0 is the main texture, so the effect's own textures start at 1: for a texture, a vector
    // and another texture, the units are 1 and 2.
    int slot = 1;
    for (const Shader::Property& p : effect.Properties()) {
        // Added for vectors and for unused names (-1) as well, so that indices match those of
        // Properties().
        program.properties.push_back(glGetUniformLocation(program.id, std::string(p.name.Text()).c_str()));
        if (p.isTexture)
            glUniform1i(program.properties.back(), slot++);
    }
    return program;
}

void Programs::EndFrame()
{
    if (std::exchange(compiled, false)
        && (epoxy_gl_version() >= 41 || epoxy_has_gl_extension("GL_ARB_ES2_compatibility")))
        glReleaseShaderCompiler();
}

// Needs the context that made the programs. Emptying the maps makes the next Get build its program
// afresh.
void Programs::Drop()
{
    for (const auto& [features, program] : batchPrograms)
        glDeleteProgram(program.id);
    for (const auto& [effect, program] : effectPrograms)
        glDeleteProgram(program.id);
    batchPrograms.clear();
    effectPrograms.clear();
}

}
