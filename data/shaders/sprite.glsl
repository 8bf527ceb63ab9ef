{
    // Flat pictures in the world: see-through, seen from both sides, not lit.
    "properties": { "_MainTex": "white", "_Color": [1, 1, 1, 1] },
    "queue": 3000,
    "passes": [{ "blend": "alpha", "cull": "none" }]
}
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color;
varying vec4 tint;
varying vec2 at;
#ifdef VERTEX
void main() {
    tint = colour * _Color;
    at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    gl_Position = clip(worldPosition());
}
#else
out vec4 result;
void main() { result = texture(_MainTex, at) * tint; }
#endif
