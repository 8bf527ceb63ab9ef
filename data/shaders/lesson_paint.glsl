{
    // Paint of lessons on the grass: whole areas, and lines of dashes, one a metre. "_uvx" lets a line draw itself, in
    // degrees of a circle.
    "properties": { "_Color": [1, 1, 1, 1], "_Dash": 1, "_Length": 1, "_uvx": 360 },
    "queue": 2502,
    "passes": [{ "blend": "alpha" }]
}
uniform vec4 _Color;
uniform float _Dash, _Length, _uvx;
out vec4 result;
void main() {
    float dash = step(fract(at.x), _Dash) * step(abs(at.y - 0.5), _Dash < 1.0 ? 0.2 : 1.0);
    float drawn = step(at.x / _Length, _uvx / 360.0);
    result = vec4(_Color.rgb, _Color.a * dash * drawn);
}
