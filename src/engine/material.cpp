/*
 * Stores shader properties by name, reads shaders from text, and joins the two in a Material.
 * Names become small numbers through one shared table, and these numbers are the keys of all
 * property values. `Shader::find` reads and parses a file once, and falls back to `lit` and then
 * to a built-in shader, so that a Material has a program from its construction on. `Material::get`
 * asks the material's own values first and the shader's defaults second. The shared tables are
 * filled without a lock.
 */
#include "engine/material.h"

#include <nlohmann/json.hpp>

#include "core/log.h"

namespace engine {
namespace {

// A name's number is its position in `names`. Entries are never removed, and a deque keeps its
// elements in place when it grows at the end, so a reference from `text` stays good.
struct PropertyNames {
    std::map<std::string, int, std::less<>> ids;
    std::deque<std::string> names;
};
PropertyNames& propertyNames() { static PropertyNames all; return all; }

/// For when not even the file of `lit` can be read.
constexpr std::string_view plainShader = R"({ "properties": { "_AlbedoColor": [0.8, 0.8, 0.8, 1] } }
uniform vec4 _AlbedoColor;
#ifdef VERTEX
void main() { gl_Position = clip(worldPosition()); }
#else
out vec4 result;
void main() { result = _AlbedoColor; }
#endif
)";

// A number fills x: 0.5 becomes (0.5, 0, 0, 0). A string other than "black" or "white" gives a
// slot without a texture. Of an array the first four numbers count, and the rest is ignored.
PropertyValue propertyOf(const nlohmann::json& value) {
    if (value.is_number()) return vec4{value.get<float>(), 0, 0, 0};
    if (value.is_string())                               // a texture: the plain one of that name
        return TextureSlot{value == "black" ? Texture::black() : value == "white" ? Texture::white() : nullptr};
    const auto parts = value.get<std::vector<float>>();
    vec4 vector;
    float* at = &vector.x;
    for (size_t i = 0; i < std::min<size_t>(parts.size(), 4); ++i) at[i] = parts[i];
    return vector;
}

// A missing key keeps the usual value, but a misspelt value throws. `read` then logs it and the
// whole shader counts as broken.
template <class E> E enumOf(const nlohmann::json& pass, const char* key, E usual) {
    if (!pass.contains(key)) return usual;
    const auto name = pass[key].get<std::string>();
    if (const auto value = valueOf<E>(name)) return *value;
    throw std::runtime_error("\"" + name + "\" is no value of \"" + key + "\"");
}

ShaderPass passOf(const nlohmann::json& json) {
    ShaderPass pass;
    pass.blend = enumOf(json, "blend", pass.blend);
    pass.cull = enumOf(json, "cull", pass.cull);
    pass.depthTest = json.value("depthTest", pass.depthTest);
    // Needs `blend` from above: unless the file says otherwise, only a pass without blending
    // writes depth. So a pass that gives just "blend": "alpha" gets false here.
    pass.depthWrite = json.value("depthWrite", pass.blend == Blend::none);
    pass.once = json.value("once", pass.once);
    pass.detail = json.value("detail", pass.detail);
    pass.define = json.value("define", pass.define);
    return pass;
}

/// The name of the file behind a name in game data.
std::string fileName(std::string_view wanted) {
    // Read once, so later changes to the file have no effect while the program runs. A missing
    // file counts as an empty table; a broken one parses to a discarded value instead of throwing,
    // which is no object, and names are then used as they are. An alias is followed for one step
    // only.
    static const nlohmann::json aliases = [] {
        const Asset<TextAsset> file = load<TextAsset>("shaders/aliases.json");
        return nlohmann::json::parse(file ? file->text : "{}", nullptr, false);
    }();
    const std::string name(wanted);
    return aliases.is_object() ? aliases.value(name, name) : name;
}

/// Null, and a log line that tells why, when it cannot be had.
Asset<Shader> read(const std::string& name) {
    const std::string path = "shaders/" + name + ".glsl";
    const Asset<TextAsset> file = load<TextAsset>(path);
    if (!file) return XLogger::LogErrorFormat("there is no shader {0}", name), nullptr;
    try {
        return Shader::parse(name, file->text);
    } catch (const std::exception& bad) {
        XLogger::LogErrorFormat("{0}: {1}", path, bad.what());
        return {};
    }
}

}  // namespace

// Looks the name up, and gives a new one the next free number, from 0 on. The numbers depend on
// the order of first use, so they may differ between runs and are not for saving.
PropertyName::PropertyName(std::string_view name) {
    PropertyNames& all = propertyNames();
    auto found = all.ids.find(name);
    if (found == all.ids.end()) {
        found = all.ids.emplace(name, static_cast<int>(all.names.size())).first;
        all.names.emplace_back(name);
    }
    id = found->second;
}
const std::string& PropertyName::text() const { return propertyNames().names.at(static_cast<size_t>(id)); }

void Properties::set(PropertyName name, const std::vector<Colour>& colours) {
    std::vector<vec4> vectors;
    for (const Colour& c : colours) vectors.push_back({c.r, c.g, c.b, c.a});
    put(name, std::move(vectors));
}

void Properties::set(PropertyName name, Asset<Texture> texture) {
    // Starts from scale 1 and offset 0, and takes over the old slot if there is one. An old value
    // of another kind is replaced altogether.
    TextureSlot slot;
    if (const PropertyValue* old = find(name))
        if (const auto* before = std::get_if<TextureSlot>(old)) slot = *before;
    slot.texture = std::move(texture);
    put(name, std::move(slot));
}

// The counterpart of setting a texture: here the texture stays and the placement changes. If none
// was set before, the slot is stored with a null texture.
void Properties::place(PropertyName name, vec2 scale, vec2 offset) {
    TextureSlot slot{{}, scale, offset};
    if (const PropertyValue* old = find(name))
        if (const auto* before = std::get_if<TextureSlot>(old)) slot.texture = before->texture;
    put(name, std::move(slot));
}

const PropertyValue* Properties::find(PropertyName name) const {
    const auto found = values.find(name.id);
    return found == values.end() ? nullptr : &found->second;
}

Properties& globalProperties() {
    static Properties all;
    return all;
}

Asset<Shader> Shader::parse(std::string name, std::string_view text) {
    Asset<Shader> shader = makeAsset<Shader>();
    shader->name = std::move(name);
    // The head ends where its first brace closes; what follows is the source.
    size_t end = 0;
    int depth = 0;
    bool quoted = false;
    // Braces inside quotes do not count. The loop stops on the closing brace itself, so `end`
    // reaches the text's size only when the head never closes, or the text is empty.
    for (; end < text.size(); ++end) {
        const char c = text[end];
        if (c == '"') quoted = !quoted;
        if (quoted) continue;
        if (c == '{') ++depth;
        if (c == '}' && --depth == 0) break;
    }
    if (end == text.size()) throw std::runtime_error("the JSON head has no end");
    const std::string_view head = text.substr(0, end + 1);
    // The last two arguments make errors throw, and allow comments in the head.
    const auto json = nlohmann::json::parse(head, nullptr, true, true);
    shader->source = text.substr(end + 1);
    shader->firstLine = 1 + static_cast<int>(std::count(head.begin(), head.end(), '\n'));
    shader->queue = json.value("queue", 2000);
    const auto properties = json.value("properties", nlohmann::json::object());
    for (const auto& [property, value] : properties.items()) shader->defaults.put(property, propertyOf(value));
    for (const auto& keyword : json.value("keywords", std::vector<std::string>())) shader->keywords.insert(keyword);
    if (json.contains("passes")) {
        // A shader has one pass with default settings until its head lists passes; the list
        // replaces that one instead of adding to it.
        shader->passes.clear();
        for (const auto& pass : json["passes"]) shader->passes.push_back(passOf(pass));
    }
    return shader;
}

Asset<Shader> Shader::find(std::string_view wanted) {
    static std::map<std::string, Asset<Shader>> known;
    const std::string name = fileName(wanted);
    // A reference into the map, which stays valid although the inner `find` may add an entry.
    Asset<Shader>& shader = known[name];
    if (!shader) shader = read(name);
    // The replacement is stored under the failed name, so the file is not read, nor its error
    // logged, at each request. If `lit` itself fails, the built-in shader ends the chain.
    if (!shader) shader = name == "lit" ? plain() : find("lit");
    return shader;
}

// True for aliases too. It tells only that the file can be loaded, not that it parses.
bool Shader::exists(std::string_view name) {
    return load<TextAsset>("shaders/" + fileName(name) + ".glsl") != nullptr;
}

Asset<Shader> Shader::plain() {
    static const Asset<Shader> shader = parse("plain", plainShader);
    return shader;
}

Material::Material(Asset<Shader> shader) { setShader(std::move(shader)); }

void Material::setShader(Asset<Shader> shader) {
    // `program` is not null after this, which `has` and `get` rely on.
    program = shader ? std::move(shader) : Shader::find("lit");
    // Overwrites a queue that was set by hand, so set an own one after the shader. Properties and
    // keywords stay.
    queue = program->queue;
}

// Asks the shader's defaults only; a value set on the material does not count if the shader lacks
// the property.
bool Material::has(PropertyName property) const { return program->defaults.find(property) != nullptr; }

void Material::keyword(std::string_view keyword, bool on) {
    if (on) words.emplace(keyword);
    else if (const auto found = words.find(keyword); found != words.end()) words.erase(found);
}

// Global values and the overrides of a drawn thing play no part here. The first value found
// decides: if the material's own is of the wrong kind, the result is the type's default, not the
// shader's value.
template <class T> T Material::get(PropertyName property) const {
    const PropertyValue* value = find(property);
    if (!value) value = program->defaults.find(property);
    if (!value) return {};
    if constexpr (std::is_same_v<T, Asset<Texture>>) {
        const auto* slot = std::get_if<TextureSlot>(value);
        return slot ? slot->texture : nullptr;
    } else if constexpr (std::is_same_v<T, std::vector<vec4>> || std::is_same_v<T, std::vector<mat4>>) {
        const T* list = std::get_if<T>(value);
        return list ? *list : T();
    } else {
        const vec4* vector = std::get_if<vec4>(value);
        if (!vector) return {};
        // float, int, vec4 and Colour are all kept as a vec4. An int has passed through a float,
        // so beyond 16777216 not every whole number survives.
        if constexpr (std::is_same_v<T, vec4>) return *vector;
        else if constexpr (std::is_same_v<T, Colour>) return {vector->x, vector->y, vector->z, vector->w};
        else if constexpr (std::is_same_v<T, int>) return toInt(vector->x);
        else return vector->x;
    }
}
// The template's body is in this file alone, so other files can use just the types listed here. A
// further type needs its own line, and a branch above unless x alone is its value.
template float Material::get(PropertyName) const;
template int Material::get(PropertyName) const;
template vec4 Material::get(PropertyName) const;
template Colour Material::get(PropertyName) const;
template Asset<Texture> Material::get(PropertyName) const;
template std::vector<vec4> Material::get(PropertyName) const;
template std::vector<mat4> Material::get(PropertyName) const;

}  // namespace engine
