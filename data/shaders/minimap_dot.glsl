{
    // A round mark on the small map: its colour, and a rim by which dark kits stand out from the grass. One that is clear
    // has only the rim.
    "properties": { "_Color": [1, 1, 1, 1], "_RimColor": [0.95, 0.97, 1, 1], "_Rim": 0.3 },
    "queue": 3000,
    "passes": [{ "blend": "alpha", "cull": "none" }]
}
uniform vec4 _RimColor;
uniform float _Rim;                                              // its width, as a share of the radius
out vec4 result;
void main() {
    float away = 2.0 * distance(at, vec2(0.5)), pixel = fwidth(away);
    result = mix(tint, _RimColor, clamp((away - 1.0 + _Rim) / pixel + 0.5, 0.0, 1.0));
    result.a *= clamp((1.0 - away) / pixel, 0.0, 1.0);
}
