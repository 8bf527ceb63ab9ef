/*
 * Makes OpenGL ES programs from shader sources and feeds them their values. `programOf` looks up a
 * variant among those kept with the shader. When it is missing there, `programOf` builds a
 * `Program` from defines, the prelude and the shader's source. The constructor lists the uniforms
 * that the materials fill, and `setValues` walks that list for each item. `keywordsOf` packs the
 * keywords into bits in the same order in which the constructor unpacks them. New variants are
 * noted in a text file, from which `compileUsual` builds them ahead in a later run.
 */
#include "engine/backends/gles_program.h"

#include <charconv>
#include <fstream>
#include <sstream>

#include "core/log.h"
#include "engine/device.h"

namespace engine::gles {

namespace {

// What every shader's source finds before it. `varying` passes values from the vertices to the pixels.
constexpr const char* prelude = R"(
precision highp float;
precision highp int;
precision highp sampler2DShadow;
layout(std140) uniform Camera { mat4 clipFromWorld; vec4 eye, clock, rayRight, rayUp, rayForward; };
layout(std140) uniform Light { vec4 towardsLight, lightColour, ambient, shadowPixel; mat4 shadowFromWorld; };
#ifdef VERTEX
#define varying out
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 tangent;
layout(location = 3) in vec4 colour;
layout(location = 4) in vec2 uv;
layout(location = 5) in vec2 uv2;
layout(location = 6) in vec2 uv3;
layout(location = 7) in vec2 uv4;
#if SKIN_WEIGHTS
layout(location = 8) in vec4 weights;
layout(location = 9) in uvec4 bones;
layout(std140) uniform Bones { vec4 boneRows[3 * 128]; };
mat3x4 bone(uint i) { return mat3x4(boneRows[3u * i], boneRows[3u * i + 1u], boneRows[3u * i + 2u]); }
#if SKIN_WEIGHTS == 1
mat3x4 placement() { return bone(bones.x); }
#elif SKIN_WEIGHTS == 2
mat3x4 placement() {
    float first = weights.x / (weights.x + weights.y);
    return bone(bones.x) * first + bone(bones.y) * (1.0 - first);
}
#else
mat3x4 placement() {
    return bone(bones.x) * weights.x + bone(bones.y) * weights.y
         + bone(bones.z) * weights.z + bone(bones.w) * weights.w;
}
#endif
#elif defined(INSTANCED)
layout(location = 10) in vec4 place0;
layout(location = 11) in vec4 place1;
layout(location = 12) in vec4 place2;
mat3x4 placement() { return mat3x4(place0, place1, place2); }
#else
uniform mat3x4 place;
mat3x4 placement() { return place; }
#endif
vec3 worldPosition() { return vec4(position, 1.0) * placement(); }
vec3 worldDirection(vec3 d) { return vec4(d, 0.0) * placement(); }
vec3 worldNormal() {                                             // also right for what is stretched
    mat3x4 p = placement();
    vec3 x = p[0].xyz, y = p[1].xyz, z = p[2].xyz;
    return normalize(vec3(dot(cross(y, z), normal), dot(cross(z, x), normal), dot(cross(x, y), normal)));
}
vec4 clip(vec3 world) { return clipFromWorld * vec4(world, 1.0); }
/// One triangle that covers the whole target, on which `at` goes from 0 to 1.
vec4 wholeTarget(out vec2 at) {
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    at = corner * 0.5 + 0.5;
    return vec4(corner, 0, 1);
}
/// The place in the shadow map, a little above the surface so that it does not shade itself.
vec3 shadowPlace(vec3 world, vec3 normal) { return (shadowFromWorld * vec4(world + normal * shadowPixel.z, 1.0)).xyz; }
#else
#define varying in
uniform sampler2DShadow shadowMap;
/// 1 in the light, 0 in the shadow.
#if SHADOW == 0
float sunlight(vec3 place) { return 1.0; }
#elif SHADOW == 1
float sunlight(vec3 place) { return texture(shadowMap, place); }
#else
float sunlight(vec3 place) {
    vec3 a = vec3(shadowPixel.xy * vec2(1.0, 0.4), 0), b = vec3(shadowPixel.xy * vec2(-0.4, 1.0), 0);
    return 0.25 * (texture(shadowMap, place + a) + texture(shadowMap, place + b)
                 + texture(shadowMap, place - a) + texture(shadowMap, place - b));
}
#endif
#endif
)";

/// For a source that speaks of pixels only.
constexpr const char* usualVertices = R"(
uniform vec4 _MainTex_ST, _Color;
varying vec4 tint;
varying vec2 at;
void main() {
    tint = colour * _Color;
    at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    gl_Position = clip(worldPosition());
}
)";

// Gives 0 when the source does not compile, with the first message in `errors`; otherwise `errors`
// is left alone. `firstLine` is where the shader's source begins in its file.
GLuint compile(GLenum stage, const std::string& source, int firstLine, std::string& errors) {
    const GLuint shader = glCreateShader(stage);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char log[1000] = "";
    glGetShaderInfoLog(shader, sizeof(log), nullptr, log);
    glDeleteShader(shader);
    // Drivers write "0:LINE(COLUMN): error: what". The lines count from the start of the shader's own source.
    std::string_view first = log;
    first = first.substr(0, first.find('\n'));
    if (first.starts_with("0:")) {
        first.remove_prefix(2);
        int line = 0;
        const char* rest = std::from_chars(first.data(), first.data() + first.size(), line).ptr;
        errors = std::to_string(line + firstLine - 1) + std::string(rest, first.data() + first.size());
    } else {
        errors = first;
    }
    return 0;
}

}  // namespace

Program::Program(const Shader& shader, const Variant& variant, std::string& errors) {
    // GLSL ES wants the version on the very first line, so all else is added behind it.
    std::string defines = "#version 300 es\n";
    const auto define = [&](const std::string& name, int value) {
        defines += "#define " + name + ' ' + std::to_string(value) + '\n';
    };
    // These two are defined even when 0, because the prelude compares their values. INSTANCED is
    // asked for by `defined` and so must be absent when off.
    define("SKIN_WEIGHTS", variant.skinWeights);
    define("SHADOW", static_cast<int>(variant.shadow));
    if (variant.instanced) define("INSTANCED", 1);
    const std::string& pass = shader.passes[static_cast<size_t>(variant.pass)].define;
    if (!pass.empty()) define(pass, 1);
    int bit = 0;
    // The lowest bit belongs to the first keyword. One named like a texture gets HAS in front, as
    // in HAS_MainTex: a define of the bare name would replace the uniform's own name by 1
    // throughout the source.
    for (const std::string& keyword : shader.keywords)
        if (variant.keywords >> bit++ & 1) define(keyword.starts_with('_') ? "HAS" + keyword : keyword, 1);

    // A source without this text describes pixels only. It gets the usual vertices, and the two
    // varyings that these write are declared for it.
    const bool hasVertices = shader.source.find("#ifdef VERTEX") != shader.source.npos;
    const std::string given = hasVertices ? "" : "varying vec4 tint;\nvarying vec2 at;\n";
    // The line count restarts behind the added declarations, so that they do not shift the lines
    // in error messages.
    const std::string source = given + "#line 1\n" + shader.source;
    const GLuint vertex = compile(GL_VERTEX_SHADER, defines + "#define VERTEX\n" + prelude +
                                  (hasVertices ? source : usualVertices), shader.firstLine, errors);
    // Not tried after a failed vertex stage, whose message then stays in `errors`.
    const GLuint pixel = vertex ? compile(GL_FRAGMENT_SHADER, defines + prelude + source, shader.firstLine, errors) : 0;
    if (!pixel) {
        // GL ignores a delete of 0, so this is right whichever of the two stages failed.
        glDeleteShader(vertex);
        return;
    }
    id = glCreateProgram();
    for (const GLuint stage : {vertex, pixel}) {
        glAttachShader(id, stage);
        // An attached shader is only marked here; GL frees it together with the program.
        glDeleteShader(stage);
    }
    glLinkProgram(id);
    GLint done = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &done);
    if (!done) {
        char log[1000] = "";
        glGetProgramInfoLog(id, sizeof(log), nullptr, log);
        errors = log;
        glDeleteProgram(id);
        // Back to 0, which is how `programOf` sees the failure; the destructor's delete then does
        // nothing.
        id = 0;
        return;
    }
    // GLSL ES 3.00 cannot name a block's binding in the source, so it is set here. A block that
    // the program does not use has no index and is passed over.
    for (const auto& [name, at] : {std::pair("Camera", cameraPlace), {"Light", lightPlace}, {"Bones", bonesPlace}})
        if (const GLuint block = glGetUniformBlockIndex(id, name); block != GL_INVALID_INDEX)
            glUniformBlockBinding(id, block, at);

    // `glUniform` writes to the program in use, so this must come before the texture units are set
    // below.
    use();
    GLint count = 0;
    int unit = shadowUnit + 1;
    glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char text[100];
        Uniform uniform{};
        glGetActiveUniform(id, static_cast<GLuint>(i), sizeof(text), nullptr, &uniform.count, &uniform.type, text);
        uniform.location = glGetUniformLocation(id, text);
        std::string_view name = text;
        if (uniform.location < 0) continue;                      // in a block
        if (name == "place") place = uniform.location;
        if (!name.starts_with('_')) continue;                    // the prelude's own
        // GL reports an array by its first element, as in "_Points[0]"; the property goes by the
        // name before the bracket.
        name = name.substr(0, name.find('['));
        // "_MainTex_ST" is filed under the property "_MainTex", because scale and offset are kept
        // in the slot of that texture.
        uniform.isPlacement = name.ends_with("_ST");
        if (uniform.isPlacement) name.remove_suffix(3);
        uniform.property = PropertyName(name).id;
        // Each texture keeps its unit for the program's whole life, so `setValues` only has to
        // bind to it.
        if (uniform.type == GL_SAMPLER_2D) glUniform1i(uniform.location, uniform.unit = unit++);
        uniforms.push_back(uniform);
    }
    if (const GLint map = glGetUniformLocation(id, "shadowMap"); map >= 0) glUniform1i(map, shadowUnit);
}

Program::~Program() {
    if (!lost()) glDeleteProgram(id);
}

// Sends the upper three rows of the matrix, the translation as the fourth number of each. The
// shader's `mat3x4` holds a row in each of its columns and is multiplied from the right. Skinned
// and instanced programs have no `place`, and for them nothing is sent.
void Program::setPlace(const mat4& m) const {
    const float rows[12] = {m.x.x, m.y.x, m.z.x, m.w.x, m.x.y, m.y.y, m.z.y, m.w.y, m.x.z, m.y.z, m.z.z, m.w.z};
    if (place >= 0) glUniformMatrix3x4fv(place, 1, GL_FALSE, rows);
}

void Program::setValues(const Values& values) const {
    for (const Uniform& uniform : uniforms) {
        // The first set that knows the property decides, and the later ones are not asked. Null
        // sets are passed over.
        const PropertyValue* value = nullptr;
        for (const Properties* from : values)
            if (from && !value) value = from->find(PropertyName(uniform.property));
        const auto* slot = value ? std::get_if<TextureSlot>(value) : nullptr;
        if (uniform.isPlacement) {
            // Without a texture slot the scale is 1 and the offset 0, which leaves the coordinates
            // as they are.
            const vec2 scale = slot ? slot->scale : vec2{1, 1}, offset = slot ? slot->offset : vec2{};
            glUniform4f(uniform.location, scale.x, scale.y, offset.x, offset.y);
            continue;
        }
        if (uniform.type == GL_SAMPLER_2D) {
            const Texture& texture = slot && slot->texture ? *slot->texture : *Texture::white();
            // The unit has to be chosen before `copyOf`: what that binds would otherwise displace
            // the texture of another unit.
            glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + uniform.unit));
            TextureCopy& copy = copyOf(texture);                 // a new one is bound while it is made
            glBindTexture(GL_TEXTURE_2D, copy.texture);
            copy.sampleAs(texture);
            continue;
        }
        // What no set gives is written as zeros, so that the value of the item drawn before does
        // not linger. Being a whole `vec4`, it has enough numbers for each of the vector types
        // below.
        static constexpr vec4 zero;
        const auto* list = value ? std::get_if<std::vector<vec4>>(value) : nullptr;
        const auto* matrices = value ? std::get_if<std::vector<mat4>>(value) : nullptr;
        const vec4* vector = value ? std::get_if<vec4>(value) : nullptr;
        const float* at = list && !list->empty() ? &list->front().x : vector ? &vector->x : &zero.x;
        // Never more than the shader's array holds or the list gives: 5 vectors for an array of 8
        // fill the first 5, and the other 3 keep what they had.
        const GLsizei count = list ? std::min(uniform.count, static_cast<GLsizei>(list->size())) : 1;
        switch (uniform.type) {
            case GL_FLOAT: glUniform1fv(uniform.location, 1, at); break;
            case GL_FLOAT_VEC2: glUniform2fv(uniform.location, 1, at); break;
            case GL_FLOAT_VEC3: glUniform3fv(uniform.location, 1, at); break;
            case GL_FLOAT_VEC4: glUniform4fv(uniform.location, count, at); break;
            case GL_INT: case GL_BOOL: glUniform1i(uniform.location, toInt(*at)); break;
            case GL_FLOAT_MAT4:
                // Unlike the vectors, matrices that nobody gives are not reset; the uniform keeps
                // its last value.
                if (matrices && !matrices->empty()) {
                    const auto most = std::min(uniform.count, static_cast<GLsizei>(matrices->size()));
                    glUniformMatrix4fv(uniform.location, most, GL_FALSE, &matrices->front().x.x);
                }
                break;
            default: break;
        }
    }
}

uint32_t keywordsOf(const Shader& shader, const Material& material, const Values& values) {
    uint32_t bits = 0;
    int bit = 0;
    for (const std::string& keyword : shader.keywords) {
        // The material's own switch counts unless one of the sets has a property of that name.
        // Then the first such set decides alone: if its slot is without a texture, the keyword is
        // off, even when a later set has one.
        bool on = material.keyword(keyword);
        if (keyword.starts_with('_'))
            for (const Properties* from : values)
                if (const PropertyValue* value = from ? from->find(keyword) : nullptr) {
                    const auto* slot = std::get_if<TextureSlot>(value);
                    on = slot && slot->texture;
                    break;
                }
        // The bit moves on for keywords that are off too, which keeps it in step with the
        // constructor's count.
        bits |= uint32_t{on} << bit++;
    }
    return bits;
}

// ---- what this device has drawn with before ----

/// A line for each program: its shader and its variant.
static std::set<std::string> usual;
static std::string usualPrograms() { return app().saveFolder.empty() ? "" : app().saveFolder + "/programs.txt"; }

static void note(const Shader& shader, const Variant& variant) {
    const std::string line = formatText("{0} {1} {2} {3} {4} {5}", shader.name, variant.pass, variant.skinWeights, int(variant.instanced),
                                        int(variant.shadow), variant.keywords);
    // The line is remembered before the other checks, so each is dealt with once a run. Without a
    // save folder, or for a shader that `exists` does not find, nothing is written.
    if (!usual.insert(line).second || usualPrograms().empty() || !Shader::exists(shader.name)) return;
    std::ofstream(usualPrograms(), std::ios::app) << line << "\n";
}

void compileUsual() {
    std::ifstream lines(usualPrograms());
    for (std::string line, name; std::getline(lines, line);) {
        Variant variant;
        int shadow = 0;
        // The fields come in the order in which `note` writes them. The shadow goes through an
        // `int`, as it is written.
        std::istringstream(line) >> name >> variant.pass >> variant.skinWeights >> variant.instanced >> shadow >> variant.keywords;
        variant.shadow = Shadow(shadow);
        // Inserting the line here also keeps `note` from appending it again when `programOf`
        // compiles the program below.
        if (!usual.insert(line).second || !Shader::exists(name)) continue;
        const Asset<Shader> shader = Shader::find(name);
        // The shader may have changed since the line was written, so its pass is checked. A
        // negative number becomes huge by the cast and fails as well.
        if (size_t(variant.pass) < shader->passes.size()) programOf(*shader, variant);
    }
}

// The reference stays good while the shader's copy does, since a map does not move its entries
// when others are added.
const Program& programOf(const Shader& shader, const Variant& variant) {
    ShaderCopy& copy = shader.card.copy<ShaderCopy>([] { return std::make_unique<ShaderCopy>(); });
    std::unique_ptr<Program>& program = copy.programs[variant];
    if (!program) {
        note(shader, variant);
        std::string errors;
        program = std::make_unique<Program>(shader, variant, errors);
        if (!*program) {
            // One flag for the whole shader: further broken variants of it are replaced silently.
            if (!std::exchange(copy.complained, true))
                XLogger::LogErrorFormat("shaders/{0}.glsl:{1}", shader.name, errors);
            // Pass and keywords are numbers into the broken shader's own lists and mean nothing to
            // the plain one. Skinning, instancing and shadow stay, so that the replacement takes
            // the same vertices and places. It is stored under the broken variant and therefore
            // not built anew for each item.
            Variant plain = variant;
            plain.pass = 0, plain.keywords = 0;
            program = std::make_unique<Program>(*Shader::plain(), plain, errors);
        }
    }
    return *program;
}

}  // namespace engine::gles
