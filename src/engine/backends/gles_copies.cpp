/*
 * Turns meshes, textures and targets into OpenGL objects, which needs a current context. copyOf()
 * is the way in: it asks the resource's `card` for the copy and passes along a function that
 * builds one. A TargetCopy is a TextureCopy that adds storage and framebuffers to the texture its
 * base has made. After drawing into a target with several samples, resolve() must run before its
 * texture is read.
 */
#include "engine/backends/gles_copies.h"

#include "core/log.h"

namespace engine::gles {

namespace {

/// Four floats become four bytes.
std::vector<uint32_t> bytesOf(const std::vector<Colour>& colours) {
    std::vector<uint32_t> packed;
    packed.reserve(colours.size());
    // Red goes into the lowest byte, so a little-endian machine stores r, g, b, a in that order,
    // as the four GL_UNSIGNED_BYTE parts of the attribute are read. Alpha is widened first because
    // a shift by 24 could reach the sign bit of an int.
    for (const Colour& c : colours)
        packed.push_back(toByte(c.r) | toByte(c.g) << 8 | toByte(c.b) << 16 | uint32_t{toByte(c.a)} << 24);
    return packed;
}

}  // namespace

MeshCopy::MeshCopy(const Mesh& mesh) {
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);

    // One list after the other in one buffer. A list that the mesh lacks reads as the attribute's constant value.
    const std::vector<uint32_t> colours = bytesOf(mesh.colours);
    std::vector<std::byte> all;
    // Appends a list and points its attribute at the place where it starts. For 100 vertices with
    // a 12-byte vec3, positions fill bytes 0 to 1199 and normals start at 1200. The pointer calls
    // record the buffer bound to GL_ARRAY_BUFFER, so `vertices` must be bound by now; its contents
    // may follow later.
    const auto add = [&](int attribute, const void* list, size_t count, size_t size, GLint parts, GLenum type) {
        if (count == 0) return;
        const size_t start = all.size();
        const auto* bytes = static_cast<const std::byte*>(list);
        all.insert(all.end(), bytes, bytes + count * size);
        glEnableVertexAttribArray(attribute);
        const auto* offset = reinterpret_cast<const void*>(start);
        const auto stride = static_cast<GLsizei>(size);
        // Bone numbers must reach the shader as integers; the other call would turn them into
        // floats. There, bytes are normalised, so a colour's 255 reads as 1.
        if (attribute == atBones) glVertexAttribIPointer(attribute, parts, type, stride, offset);
        else glVertexAttribPointer(attribute, parts, type, type == GL_UNSIGNED_BYTE, stride, offset);
    };
    add(atPosition, mesh.vertices.data(), mesh.vertices.size(), sizeof(vec3), 3, GL_FLOAT);
    add(atNormal, mesh.normals.data(), mesh.normals.size(), sizeof(vec3), 3, GL_FLOAT);
    add(atTangent, mesh.tangents.data(), mesh.tangents.size(), sizeof(vec4), 4, GL_FLOAT);
    add(atColour, colours.data(), colours.size(), sizeof(uint32_t), 4, GL_UNSIGNED_BYTE);
    for (int i = 0; i < 4; ++i) add(atUv + i, mesh.uv[i].data(), mesh.uv[i].size(), sizeof(vec2), 2, GL_FLOAT);
    if (!mesh.weights.empty()) {
        std::vector<std::array<float, 4>> weights;
        std::vector<std::array<uint8_t, 4>> bones;
        for (const BoneWeight& weight : mesh.weights) {
            weights.push_back(weight.weights), bones.push_back(weight.bones);
            const auto& w = weight.weights;
            // The most weights that any vertex needs: {0.7, 0.3, 0, 0} gives 2, and {0.5, 0.3,
            // 0.2, 0} gives 4, as there is no step for three.
            skinWeights = std::max(skinWeights, w[2] != 0 || w[3] != 0 ? 4 : w[1] != 0 ? 2 : 1);
        }
        add(atWeights, weights.data(), weights.size(), sizeof(weights[0]), 4, GL_FLOAT);
        add(atBones, bones.data(), bones.size(), sizeof(bones[0]), 4, GL_UNSIGNED_BYTE);
    }
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(all.size()), all.data(), GL_STATIC_DRAW);

    std::vector<uint32_t> corners;
    for (const auto& section : mesh.sections) corners.insert(corners.end(), section.begin(), section.end());
    // 65536 vertices are numbered 0 to 65535, which still fits 16 bits.
    const bool isShort = mesh.vertices.size() <= 65536;
    const size_t size = isShort ? 2 : 4;
    size_t start = 0;
    for (const auto& section : mesh.sections) {
        // `start` counts corners, while GL wants bytes: after a section of 300 short indices the
        // next begins at byte 600.
        sections.push_back({static_cast<GLsizei>(section.size()), reinterpret_cast<const void*>(start * size)});
        start += section.size();
    }
    indexType = isShort ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT;
    // Empty when the indices are 32 bits wide, since the range then begins at its end.
    const std::vector<uint16_t> shorts(isShort ? corners.begin() : corners.end(), corners.end());
    // The vertex array remembers this binding, so it is made while `array` is bound, and the array
    // is released before anything else can change it.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * size),
                 isShort ? static_cast<const void*>(shorts.data()) : corners.data(), GL_STATIC_DRAW);
    glBindVertexArray(0);
}

MeshCopy::~MeshCopy() {
    if (lost()) return;
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &vertices);
    glDeleteBuffers(1, &indices);
}

MeshCopy& copyOf(const Mesh& mesh) {
    // A faulty mesh is not uploaded: one log line names the fault, and a sphere takes its place so
    // that the caller still has something to draw.
    return mesh.card.copy<MeshCopy>([&] {
        const std::string fault = mesh.fault();
        if (fault.empty()) return std::make_unique<MeshCopy>(mesh);
        XLogger::LogErrorFormat("mesh {0}: {1}", mesh.name, fault);
        return std::make_unique<MeshCopy>(*Mesh::sphere());
    });
}

TextureCopy::TextureCopy(const Texture& texture) {
    glGenTextures(1, &this->texture);
    glBindTexture(GL_TEXTURE_2D, this->texture);
    const std::span<const uint8_t> bytes = texture.bytes();
    if (bytes.empty()) return;                                   // a target brings its own storage
    const bool isAlpha = texture.format() == PixelFormat::alpha;
    // Rows follow each other without gaps. With GL's default alignment of 4, an alpha picture 5
    // pixels wide would be read as if each row took 8 bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, isAlpha ? GL_R8 : GL_RGBA8, texture.width(), texture.height(), 0,
                 isAlpha ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
    // The single channel is stored as red and sampled as white with that opacity: a byte of 51
    // reads as (1, 1, 1, 0.2).
    if (isAlpha) {
        for (const GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    }
    if (texture.mips) glGenerateMipmap(GL_TEXTURE_2D);
    texture.uploaded();
}

TextureCopy::~TextureCopy() {
    if (!lost()) glDeleteTextures(1, &texture);
}

// Works on whichever texture is bound, so the caller binds this one first. The settings stay with
// the texture, and a call that changes none returns early. Stored sharpness is at least 1, so 0
// means that nothing has been set yet.
void TextureCopy::sampleAs(const Texture& as) {
    if (sharpness && wrap == as.wrap && filter == as.filter && sharpness == as.sharpness) return;
    wrap = as.wrap, filter = as.filter, sharpness = std::max(as.sharpness, 1);
    const GLint edge = wrap == Wrap::repeat ? GL_REPEAT : wrap == Wrap::clamp ? GL_CLAMP_TO_EDGE : GL_MIRRORED_REPEAT;
    const bool isPoint = filter == Filter::point;
    // A filter that reads mip levels would leave a texture without them incomplete, and it would
    // sample as black.
    const GLint smaller = !as.mips ? (isPoint ? GL_NEAREST : GL_LINEAR)
                          : isPoint ? GL_NEAREST_MIPMAP_NEAREST
                          : filter == Filter::bilinear ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smaller);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isPoint ? GL_NEAREST : GL_LINEAR);
    constexpr GLenum maxAnisotropy = 0x84FE;                     // of an extension that every card here has
    if (sharpness > 1) glTexParameteri(GL_TEXTURE_2D, maxAnisotropy, sharpness);
    // Takes the error away, so that a later check does not blame another call for it.
    glGetError();                                                // and if not, the surface is a little softer
}

// With several samples, `drawn` holds a multisampled buffer and `smooth` holds the texture. With
// one, `drawn` writes straight into the texture and `smooth` stays unused. The base constructor
// leaves the texture bound, which glTexStorage2D() relies on.
TargetCopy::TargetCopy(const Target& target) : TextureCopy(target), width(target.width()), height(target.height()) {
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glGenFramebuffers(1, &drawn);
    if (target.samples > 1) {
        glGenFramebuffers(1, &smooth);
        glBindFramebuffer(GL_FRAMEBUFFER, smooth);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        glGenRenderbuffers(1, &samples);
        glBindRenderbuffer(GL_RENDERBUFFER, samples);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, target.samples, GL_RGBA8, width, height);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, drawn);
    if (samples) glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, samples);
    else glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    if (target.depth) {
        glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        // Depth needs as many samples as colour, or the framebuffer is incomplete; 0 gives plain
        // storage.
        const GLsizei each = samples ? target.samples : 0;
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, each, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
    }
}

TargetCopy::~TargetCopy() {
    if (lost()) return;
    // GL ignores the name 0, so parts that were never made need no check.
    for (const GLuint buffer : {drawn, smooth}) glDeleteFramebuffers(1, &buffer);
    for (const GLuint buffer : {depth, samples}) glDeleteRenderbuffers(1, &buffer);
}

void TargetCopy::resolve() const {
    if (!smooth) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, smooth);
    // Averages the samples into the texture. Both sides need the same format and rectangle for
    // this. The framebuffer bindings stay changed, so whoever draws next must bind its own.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

TextureCopy& copyOf(const Texture& texture) {
    // A target may arrive as a plain Texture. It must get a TargetCopy, since a TextureCopy alone
    // would have neither storage nor framebuffer.
    if (const auto* target = dynamic_cast<const Target*>(&texture)) return copyOf(*target);
    return texture.card.copy<TextureCopy>([&] { return std::make_unique<TextureCopy>(texture); });
}
TargetCopy& copyOf(const Target& target) {
    return target.card.copy<TargetCopy>([&] { return std::make_unique<TargetCopy>(target); });
}

}  // namespace engine::gles
