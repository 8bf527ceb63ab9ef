{
    // A shaft of light: soft at its sides, and fading towards the ground.
    "properties": { "_Color": [0.25, 0.5, 1, 0.22] },
    "queue": 2550,
    "passes": [{ "blend": "add", "cull": "none" }]
}
uniform vec4 _Color;
out vec4 result;
void main() {
    float across = 1.0 - abs(at.x * 2.0 - 1.0);
    result = vec4(_Color.rgb, _Color.a * across * across * at.y * (0.85 + 0.15 * sin(clock.x * 0.7 + at.y * 4.0)));
}
