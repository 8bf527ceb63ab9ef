{
    // A picture that crumbles away: what is darker in the second picture goes first, and glows before it does.
    "properties": { "_MainTex": "white", "_DissTex": "white", "_Color": [1, 1, 1, 1], "_Clip": 0 },
    "queue": 3000,
    "passes": [{ "blend": "alpha", "depthTest": false, "cull": "none" }]
}
uniform sampler2D _MainTex, _DissTex;
uniform vec4 _Color;
uniform float _Clip;                                             // 0: all of it, 1: nothing is left
varying vec4 tint;
varying vec2 at, second;
#ifdef VERTEX
void main() {
    tint = colour * _Color;
    at = uv;
    second = uv2;
    gl_Position = clip(worldPosition());
}
#else
out vec4 result;
void main() {
    const float glow = 0.08;
    float left = texture(_DissTex, second).r - _Clip * (1.0 + glow) + glow;
    if (left <= 0.0) discard;
    result = texture(_MainTex, at) * tint;
    result.rgb += vec3(1.0, 0.6, 0.2) * (1.0 - smoothstep(0.0, glow, left)) * step(0.001, _Clip);
}
#endif
