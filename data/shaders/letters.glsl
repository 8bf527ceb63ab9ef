{
    // Letters that a second picture colours: over the whole text, or one of a sheet of emojis in place of a letter.
    "properties": { "_MainTex": "white", "_MaskTex": "white", "_EmojiTex": "white" },
    "keywords": ["EMOJIS"],
    "queue": 3000,
    "passes": [{ "blend": "alpha", "depthTest": false, "cull": "none" }]
}
uniform sampler2D _MainTex, _MaskTex, _EmojiTex;
varying vec4 tint;
varying vec2 at, second;
#ifdef VERTEX
void main() {
    tint = colour;
    at = uv;
    second = uv2;
    gl_Position = clip(worldPosition());
}
#else
out vec4 result;
void main() {
#ifdef EMOJIS
    result = second.x < 0.0 ? texture(_MainTex, at) * tint : texture(_EmojiTex, second) * vec4(1, 1, 1, tint.a);
#else
    result = texture(_MainTex, at) * tint * texture(_MaskTex, second);
#endif
    if (result.a < 0.002) discard;
}
#endif
